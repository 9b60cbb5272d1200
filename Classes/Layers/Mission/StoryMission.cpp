/*
 * Shows the story missions in a list whose window fits one cell, with the details of the chosen
 * one beside it. reloadMission() asks the player object for the missions, and showMissions()
 * rebuilds models_ from them and restores the choice. Taps and scrolling both end in select(),
 * which moves the highlight and redraws the details. The list reads models_ through callbacks, so
 * it must be refreshed whenever models_ changes.
 */
#include "Classes/Layers/Mission/StoryMission.h"

#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/SettingKeys.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Common/Items/ItemIcon.h"
#include "Classes/Layers/Common/Items/RoundAvatar.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "engine/base/Notices.h"
#include "engine/base/Settings.h"

namespace game {
namespace {

using namespace engine;

using enum StoryMission::Row;
enum Tag { kListTag = 0, kCellTag = 0, kDetailTag = 1, kPortraitTag = 19 };
enum Text { kTextDescription = 1398, kTextGoal = 1399, kTextAwards = 1400, kTextUnnamed = 1680 };
constexpr int kControlPriority = -1;

constexpr char kDoneIcon[] = "ui/layers/MissionLayer/mission_icon.png";
constexpr char kOpenIcon[] = "ui/layers/MissionLayer/mission_icon_1.png";
constexpr char kChosenGround[] = "ui/layers/MissionLayer/touch_now.png";
constexpr char kPlainGround[] = "ui/layers/MissionLayer/touch_bk.png";
constexpr char kCellFrame[] = "ui/layers/MissionLayer/hyperlink.png";
constexpr char kNoPortrait[] = "ui/icon/item/head_brisan.png";

// 300, measured upwards from the cell's lower edge.
constexpr float kTitleY = MissionCell::sContentSize.height - 20;
constexpr Rect kListBox{25, 5, 205, 330};
constexpr Rect kDetailBox{250, 25, 550, 330};
constexpr Point kLeft{0, 0.5}, kTopLeft{0, 1};
constexpr float kTitleX = 30, kTextX = 40, kSectionGap = 10, kLineGap = 5;
constexpr float kTitleSize = 22, kTextSize = 18;
constexpr Color kTitleColor{56, 24, 8}, kTextColor{88, 46, 24};
constexpr Size kAwardIcon{40, 40}, kAwardSlot{120, 45};
constexpr int kAwardsAcross = 3;

const Handlers<MissionCell> handlers{
    {"StoryMission::OnClickGoTo", [](MissionCell&, Node& sender) { StoryMission::OnClickGoTo(sender); }}};

Ref<Sprite> addSprite(Node& parent, std::string_view file, Point position, Point anchor) {
  const auto sprite = Sprite::create();
  sprite->setPicture(pictures().get(file));
  addAt(parent, sprite, position, anchor);
  return sprite;
}

}  // namespace

bool MissionCell::init() {
  setSize(sContentSize);
  background_ = addSprite(*this, kPlainGround, {25, kTitleY}, kLeft);
  stateIcon_ = addSprite(*this, kOpenIcon, {10, kTitleY}, kLeft);
  titleLabel_ = Label::create(localText(kTextUnnamed), {.size = kTitleSize, .outline = kInkOutline});
  // Starts 5 to the right of the background's left edge, at x = 30.
  addAt(*this, titleLabel_, {background_->position().x + kLineGap, kTitleY}, kLeft);
  const auto frame = addSprite(*this, kCellFrame, sContentSize.center(), {0.5, 0.5});
  goToButton_ =
      Rows(this).add(kGoTo, frame, {.position = frame->size().center(), .priority = kControlPriority});
  return true;
}

void MissionCell::setMission(const MissionModel& model) {
  // The button keeps its own copy of the model, which outlasts a rebuilt models_. OnClickGoTo()
  // casts it back, so the stored type must remain MissionModel.
  goToButton_->setValue(model);
  titleLabel_->setText(model.name);
  // Comes after the text, whose width it depends on. The room is 200 - 30 - 5 = 165.
  shrinkToFit(*titleLabel_, sContentSize.width - titleLabel_->position().x - kLineGap);
  stateIcon_->setPicture(pictures().get(model.completed ? kDoneIcon : kOpenIcon));
  const missionRecord& row = GetTable().mission.row(model.missionId);
  // A mission that leads nowhere gets the blank portrait, and so does one whose portrait can't be
  // made.
  const auto portrait = row.jumpKind < 0 ? nullptr : createRoundPortrait(row.icon);
  showPortrait(portrait ? portrait : Sprite::create(kNoPortrait));
}

void MissionCell::showPortrait(Node* portrait) {
  // The tag finds the portrait from an earlier call, so that setting a cell again doesn't stack
  // them.
  goToButton_->removeChild(kPortraitTag);
  addAt(*goToButton_, portrait, goToButton_->size().center(), {0.5, 0.5}, 0, kPortraitTag);
}

void MissionCell::setTouchStatus(bool selected) {
  background_->setPicture(pictures().get(selected ? kChosenGround : kPlainGround));
}

bool StoryMission::init() {
  Layer::init();
  setTouchPriority(0);
  Rows(this).add(kPage);
  list_ = ListView::create(
      {.size = kListBox.size(), .entrySize = MissionCell::sContentSize, .priority = kControlPriority},
      [this] { return std::ssize(models_); },
      [this](Node& entry, int index) {
        const auto cell = MissionCell::create();
        // A cell built after the choice was made gets its highlight here, since select() reaches
        // only the entries that exist.
        cell->setTouchStatus(index == selectedIndex_);
        cell->setMission(models_[index]);
        entry.add(cell, 0, kCellTag);
      });
  list_->setEmptyHint(Rows(this).add(kEmptyHint));
  list_->onEntryTapped([this](int index) { select(index); });
  // One mission fills the window, and its details stand beside it.
  list_->onScroll([this](ScrollView&) { select(indexInView()); });
  addAt(*this, list_, kListBox.origin(), {0, 0}, 0, kListTag);
  detail_ = Node::create();
  detail_->setSize(kDetailBox.size());
  addAt(*this, detail_, kDetailBox.origin(), {0, 0}, 0, kDetailTag);
  // Comes last, because the missions may arrive at once and showMissions() uses list_ and detail_.
  reloadMission();
  return true;
}

void StoryMission::reloadMission() {
  // The guard drops an answer that comes after the page has gone.
  GetPlayer()->getMyMissions(guard(this, [this] { showMissions(); }));
}

void StoryMission::showMissions() {
  // Cleared before the notice goes out, so that its observers read the new value.
  settings().setFlag(setting::kMissionStatus, false);
  notices().post(notice::kMissionStatus);
  // The choice is remembered by mission id, since its index may change in the new list. It must be
  // read before models_ is replaced.
  const int chosen = selectedIndex_ == kNoRow ? kNone : models_[selectedIndex_].missionId;
  models_ = MissionModel::ofType(kStoryMissionType);
  // A completed mission leaves the list unless its row has keepListed at 1.
  std::erase_if(models_, [](const MissionModel& model) {
    return model.completed && GetTable().mission.row(model.missionId).keepListed != 1;
  });
  // Completed missions move to the front, and both groups keep their order: open A, done B, open
  // C, done D become B, D, A, C.
  std::ranges::stable_partition(models_, &MissionModel::completed);
  const auto kept = std::ranges::find(models_, chosen, &MissionModel::missionId);
  // When the chosen mission is gone, or none was chosen, the first one is taken.
  const int index = kept == models_.end() ? 0 : static_cast<int>(kept - models_.begin());
  // The list must know the new number of entries before it can be scrolled to one of them.
  list_->refresh();
  if (indexInView() != index) list_->scrollTo(index);
  // Without this reset select() would return early for an unchanged index and leave the new
  // details undrawn. With no missions it rejects index 0, and the panel stays empty.
  selectedIndex_ = kNoRow;
  detail_->removeAll();
  select(index);
}

// Subtracting the offset turns the window's centre into a point of the list's content: with a
// centre at y = 165 and an offset of -320, that is 485.
int StoryMission::indexInView() const { return list_->rowAt(list_->viewSize().center() - list_->offset()); }

void StoryMission::select(int index) {
  // Scrolling calls this over and over, so an unchanged index must return before anything is
  // redrawn.
  if (index == selectedIndex_ || index < 0 || index >= std::ssize(models_)) return;
  selectedIndex_ = index;
  for (int each = 0; each < std::ssize(models_); ++each) {
    // An entry may be null when its cell has not been built.
    if (Node* entry = list_->entry(each)) entry->child<MissionCell>(kCellTag)->setTouchStatus(each == index);
  }
  updateContent(models_[index]);
}

void StoryMission::updateContent(const MissionModel& model) {
  detail_->removeAll();
  // y runs upwards, so the first title's top is at 330 - 30 = 300. Each step returns where its
  // text ended: a title 26 high gives 274, and the paragraph starts at 269.
  float y = addTitle(kTextDescription, kDetailBox.height - kTitleX);
  y = addParagraph(model.description, y - kLineGap);
  y = addTitle(kTextGoal, y - kSectionGap);
  y = addParagraph(model.goalText, y - kLineGap);
  y = addTitle(kTextAwards, y - kSectionGap);
  addAwards(model, y - kLineGap);
}

float StoryMission::addTitle(int textId, float top) {
  const auto title = Label::create(localText(textId), {.size = kTitleSize, .color = kTitleColor});
  addAt(*detail_, title, {kTitleX, top}, kTopLeft);
  return top - title->size().height;
}

float StoryMission::addParagraph(const std::string& text, float top) {
  // The text wraps at 550 - 60 = 490. The box height of 0 leaves the label as tall as its lines,
  // and the returned value relies on that height.
  const auto paragraph = Label::create(
      text, {.size = kTextSize, .color = kTextColor, .box = {kDetailBox.width - 2 * kTitleX, 0}});
  addAt(*detail_, paragraph, {kTextX, top}, kTopLeft);
  return top - paragraph->size().height;
}

void StoryMission::addAwards(const MissionModel& model, float top) {
  for (int slot = 0; slot < std::ssize(model.awards); ++slot) {
    const auto [itemId, count] = model.awards[slot];
    // An empty slot is skipped but keeps its place, because the position comes from the slot
    // number.
    if (itemId < 0 || count < 0) continue;
    const int line = slot / kAwardsAcross;
    // With three to a line, slot 4 is the second on the second line: x = 40 + 120 = 160, and 45
    // below `top`.
    const Point corner{kTextX + slot % kAwardsAcross * kAwardSlot.width, top - line * kAwardSlot.height};
    if (const auto icon = createIconSprite(GetTable().item.row(itemId).icon)) {
      stretchTo(*icon, kAwardIcon);
      addAt(*detail_, icon, corner, kTopLeft);
    }
    // Added even when there is no icon. It starts at the icon's right edge, halfway down: for a
    // corner at (160, 100) that is (200, 80).
    addAt(*detail_, Label::create("*" + std::to_string(count), {.size = kTextSize, .color = kTextColor}),
          corner + Point{kAwardIcon.width, -kAwardIcon.height / 2}, kLeft);
  }
}

}  // namespace game
