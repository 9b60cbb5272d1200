/*
 * Draws a chapter's star bar and sets a box at each threshold, which is either shaded, marked as
 * received or open to a tap. init first stores the chapter, by which the table rows and the star
 * count are looked up, and works out the most stars it can give, the scale for both the filling
 * and the boxes. A tap reaches DoAward, which knows the box by the sender's tag and requests the
 * award that showAward then displays.
 */
#include "Classes/Layers/Campaign/TollGateProgress.h"

#include "Classes/Core/Hooks/Campaign.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/RenderHelpers.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Common/Dialogs/AwardLayer.h"
#include "Classes/Layers/Common/Items/ItemNodeWithTouch.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/PlayerFights.h"
#include "engine/base/Notices.h"
#include "engine/draw/ColorLayer.h"
#include "engine/draw/Gauge.h"
#include "engine/scene/Actions.h"

namespace game {
namespace {

using namespace engine;

constexpr int kFillZ = 1, kThresholdZ = 90, kReceivedZ = 99, kBoxZ = 100;
constexpr int kDetailsPriority = 9999, kTakePriority = 9998;
constexpr int kStarsAStage = 3;
constexpr Point kFillPlace{0, 3}, kCountPlace{5, 0};
constexpr float kBoxScale = 0.55f, kTotalFontSize = 20, kBoxFontSize = 25;
constexpr int kUnreachedShade = 150;

Ref<Label> numberLabel(int number, float size) {
  return Label::create(std::to_string(number),
                       {.font = getDefaultFont(), .size = size, .outline = {{0, 0, 0}, 3}});
}

// A chapter without stages has no stars to gain, and the 0 keeps the bar empty instead of dividing
// by zero.
float share(int part, int whole) {
  return whole > 0 ? static_cast<float>(part) / static_cast<float>(whole) : 0;
}

void showAward(const AwardList& award) {
  if (award.itemlist().empty()) return;
  hook::redrawCampaignMap();
  AwardLayer::show(award, scene_z::kAward);
}

}  // namespace

bool TollGateProgress::init(int chapter) {
  Layer::init();
  chapter_ = chapter;
  // Ten stages make 30 stars, so a player with 15 sees the bar half full.
  const int mostStars =
      kStarsAStage * static_cast<int>(std::ranges::count(GetTable().stage, chapter, &fubenRecord::sceneId));
  const auto frame = rows_.add(kRowFrame, {.anchor = Point()});
  if (const auto fill = Gauge::create(GetTable().component.row(kRowFill).image)) {
    fill->setScaleX(frame->size().width / fill->size().width);
    fill->setPercent(share(stars(), mostStars) * 100);
    addAt(*frame, fill, kFillPlace, {}, kFillZ);
  }
  const auto total = rows_.add(kRowTotal);
  addAt(*total, numberLabel(stars(), kTotalFontSize), total->size().center());
  for (int box = 0; box < std::ssize(this->chapter().boxStars); ++box) addBox(*frame, box, mostStars);
  return true;
}

const sceneRecord& TollGateProgress::chapter() const { return GetTable().chapter.row(chapter_); }

int TollGateProgress::stars() const { return GetPlayer()->GetExData(chapter().starExData); }

void TollGateProgress::addBox(Node& frame, int box, int mostStars) {
  const sceneRecord& row = chapter();
  const int threshold = row.boxStars[box];
  // A negative threshold or item marks a place in the row that holds no box.
  if (threshold < 0 || row.boxItem[box] < 0) return;
  const auto icon =
      ItemNodeWithTouch::create(row.boxItem[box], kDetailsPriority, ItemNode::kNone, row.boxItemLevel[box]);
  icon->setScale(kBoxScale);
  // The box ends where the filling reaches its threshold: 15 of 30 stars on a frame 400 wide puts
  // its right edge at 200.
  addAt(frame, icon, {share(threshold, mostStars) * frame.size().width, frame.size().height / 2}, {1, 0.5},
        kBoxZ);
  if (row.boxItemCount[box] > 1)
    addAt(*icon, numberLabel(row.boxItemCount[box], kBoxFontSize), kCountPlace, {}, kBoxZ);

  // The stars are checked before the flag, so only a box that is reached and not yet received gets
  // a tap area.
  if (stars() < threshold)
    icon->add(ColorLayer::create({0, 0, 0}, kUnreachedShade, icon->size()), kBoxZ);
  else if (GetPlayer()->hasExFlag(row.boxFlag[box]))
    markReceived(*icon);
  else
    offer(*icon, box);

  const auto star = rows_.add(kRowStar, icon, {.z = kThresholdZ});
  addAt(*icon, numberLabel(threshold, kBoxFontSize), {star->size().width + 2, star->position().y - 3}, {},
        kThresholdZ);
}

void TollGateProgress::markReceived(Node& icon) const {
  rows_.add(kRowReceived, &icon, {.position = icon.size().center(), .z = kReceivedZ});
}

void TollGateProgress::offer(Node& icon, int box) {
  const auto area = PictureItem::create([this](Node& sender) { DoAward(sender); });
  area->setSize(icon.size());
  // The tag carries the number of the box to DoAward: box 2 is tagged 102.
  addAt(*addMenu(&icon, kTakePriority), area, {}, {}, 0, kFirstBoxTag + box);
  const Action hop = act::elasticIn(0.2f, act::moveBy(1.6, {0, 15}));
  // The reversed hop brings the box back to its place, or it would climb by 15 in each round.
  icon.run(act::forever(act::seq{hop, act::reverse(hop), act::wait(5)}));
}

void TollGateProgress::DoAward(Node& sender) {
  notices().post(notice::kGuideClose);
  const int box = sender.tag() - kFirstBoxTag;
  if (stars() >= chapter().boxStars[box]) PlayerFights::ReceiveStageStarAward(chapter_, box, showAward);
  Node& menu = *sender.parent();
  // The tap area hangs in the menu and the menu in the box, so the box is reached through them
  // before the menu is removed. Without the menu a second tap can't ask for the award again.
  markReceived(*menu.parent());
  menu.remove();
}

}  // namespace game
