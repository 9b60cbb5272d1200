/*
 * Draws the line-up's figures from the HEROUSED bag and turns drops into moves of heroes.
 * takeFinger may lift a figure, and `lifted_` then tells dropHero and cancelFinger whether the
 * dragged hero came from the board or from the list. The figures are only a picture of the bag: a
 * move is made on the player, and refresh_group then brings the screen in line.
 */
#include "Classes/Layers/Hero/LineupPage.h"

#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Layers/Guide/YindaoLayer.h"
#include "Classes/Layers/Hero/GroupLayer.h"
#include "Classes/Layers/Hero/HeroItems.h"
#include "Classes/Layers/Hero/HeroSelectLayer.h"
#include "Classes/Object/Unit/Hero.h"
#include "Classes/Rules/Formation.h"
#include "Classes/Rules/GuideSteps.h"
#include "engine/base/Notices.h"

namespace game {
namespace {

using namespace engine;

constexpr int kNamePlateQualities = 4;
constexpr int kLeastPlaces = 3;

constexpr int kBoardZ = 3, kFigureZ = 4, kToolTipZ = 4;
// Plus his place in `onBoard_`.
constexpr int kFigureTagBase = 10000;
constexpr float kFigureScale = 2.15f, kDraggedScale = 2;
// In the figure's space, where a cell of the narrowest board is 48 wide.
constexpr float kNamePlateWidth = 46;
// In the frame.
constexpr float kToolTipLeft = 80, kToolTipRight = 490, kToolTipTop = 80;

// The guide's hand ends near the border of these two cells.
constexpr GridPos kCellBesideGuide{1, 1}, kCellOfGuide{1, 2};

// What is moved on the board shows at once, unless the slots are known to be wrong.
void onceSlotsHold(std::function<void()> move) {
  // A delayed move may run long after the finger is gone, so it should hold ids and cells, and
  // look its hero up when it runs.
  StateReader& reader = GetPlayer()->stateReader;
  reader.areSlotsInDoubt() ? reader.onceSettled(std::move(move)) : move();
}

// Nothing for a point off the board. Its lower and right edges give a cell that the model refuses.
std::optional<GridPos> cellAt(const Node& board, const Touch& touch) {
  // Rows count down from the upper edge while y grows upwards: with cells of 48 on a board 144
  // high, the point (100, 130) gives row 0, column 2.
  const Point at = touch.in(&board);
  const Size size = board.size();
  const float height = std::trunc(size.height / kFormationRows);
  const float width = std::trunc(size.width / kFormationColumns);
  if (!Rect({}, size).contains(at) || height <= 0 || width <= 0) return std::nullopt;
  return GridPos{static_cast<int>((size.height - at.y) / height), static_cast<int>(at.x / width)};
}

Ref<Node> createFigure(const DBItem& hero, float scale) {
  const Ref<Hero> figure = Hero::create(heroRowOf(hero).id);
  figure->playDefaultAnimate(kLeft);
  figure->setScale(scale);
  return figure;
}

std::string ratioText(int part, int whole) { return std::to_string(part) + "/" + std::to_string(whole); }

}  // namespace

void LineupPage::addNamePlate(const itemRecord* item, int index, Node* figure, int level) {
  if (!item || !figure) return;
  const Rows rows;
  // Qualities 1 to 4 pick the rows 2131 to 2134; any other falls back on the first.
  const int style = item->quality >= 1 && item->quality <= kNamePlateQualities ? item->quality - 1 : 0;
  const auto plate = rows.add(kFirstNamePlate + style, figure,
                              {.text = "Lv." + std::to_string(level) + " " + item->name.utf8()});
  shrinkToFit(*plate, kNamePlateWidth);
  rows.add(index == kNone ? kFriendMark : saturate(int64_t{kFirstNumber} + index),
           rows.add(kNumberGround, figure));
}

void LineupPage::build() {
  const Rows& rows = screen_.rows();
  Node* frame = screen_.frame();
  const GamePlayer& player = *GetPlayer();
  const auto board = rows.add(kBoard, {.z = kBoardZ, .tag = GroupLayer::kBoardTag});
  const float pitch = board->size().width / kFormationColumns;
  onBoard_.clear();
  for (const DBItem& hero : player.getBag(HEROUSED)->items()) {
    // Place in `onBoard_`, figure tag and number on the plate share this index; liftFigure finds
    // the hero by it.
    const auto index = static_cast<int>(onBoard_.size());
    onBoard_.push_back(uuidOf(hero));
    const GridPos cell = cellOfKey(itemExData(hero, HEDT_POSITION));
    const auto figure = createFigure(hero, kFigureScale);
    // The cell's row is turned round and the figure hung by its upper left corner: with three rows
    // and a pitch of 48, row 0, column 1 comes to (48, 144).
    addAt(*board, figure, Point(cell.col, kFormationRows - float(cell.row)) * pitch, {0, 1}, kFigureZ,
          kFigureTagBase + index);
    addNamePlate(&itemRowOf(hero), index, figure, levelOf(hero));
  }

  rows.addAll({kListHint, kLeadershipGround, kLeadershipCaption, kCountGround, kCountCaption}, frame);
  rows.add(kLeadership, frame, {.text = ratioText(player.GetTotleCost(), player.GetCost())});
  rows.add(kCount, frame,
           {.text = ratioText(player.GetBagItemsCount(HEROUSED), player.GetBagNowCount(HEROUSED))});
}

bool LineupPage::takeFinger(const Touch& touch) {
  // Cleared before anything else, or a drag from the list could be taken for the figure lifted
  // last.
  lifted_ = kNone;
  if (liftFigure(touch)) return true;
  const Point at = touch.in(screen_.frame());
  if (at.x < kToolTipLeft || at.x > kToolTipRight || at.y < 0 || at.y > kToolTipTop) return false;
  openToolTip();
  return true;
}

bool LineupPage::liftFigure(const Touch& touch) {
  for (int index = 0; index < std::ssize(onBoard_); ++index) {
    const DBItem* hero = GetPlayer()->GetBagItem(HEROUSED, onBoard_[index]);
    Node* figure = screen_.child(GroupLayer::kBoardTag)->child(kFigureTagBase + index);
    // Heroes who have left the bag and figures already gone are passed over. Where figures
    // overlap, the earlier in the bag wins.
    if (!hero || !figure || !figure->isHitAt(touch.location)) continue;
    // Only the picture goes; the hero stays in the bag until the drop, so a refresh can bring him
    // back.
    figure->remove();
    lifted_ = onBoard_[index];
    screen_.drag(lifted_, createFigure(*hero, kDraggedScale), touch);
    return true;
  }
  return false;
}

void LineupPage::openToolTip() {
  const Rows& rows = screen_.rows();
  const auto tip = rows.add(kToolTip, {.z = kToolTipZ, .tag = GroupLayer::kToolTipTag});
  const int open = GetPlayer()->GetBagNowCount(HEROUSED);
  // With 4 places open, 3 and 4 use the open rows 2152 and 2153, and 5 would use the locked row
  // 2164.
  for (int places = kLeastPlaces; places <= kMostFormationHeroes; ++places)
    rows.add(places + (open < places ? kLockedPlacesBase : kOpenPlacesBase), tip);
}

void LineupPage::tapHero(int64_t heroId) {
  const auto* guide = sceneChild<YindaoLayer>(scene_tag::kGuide);
  if (guide && guide->step() != kHeroCardStep) return;
  // The card waits for the equipment bag, and the hero is looked up only then.
  GetPlayer()->getBagItems(EQUIP, [heroId] { create_heroselectWithitem(ownHero(heroId), 0, true, true); });
  if (guide) notices().post(notice::kGuideClose);
}

void LineupPage::dropHero(int64_t heroId, const Touch& touch) {
  if (heroId == lifted_) return dropFigure(touch);
  std::optional<GridPos> cell = cellAt(*screen_.child(GroupLayer::kBoardTag), touch);
  if (!cell) return;
  const auto* guide = sceneChild<YindaoLayer>(scene_tag::kGuide);
  if (guide && guide->step() == kDraggingStep && cell == kCellBesideGuide) cell = kCellOfGuide;
  onceSlotsHold([heroId, cell] {
    const DBItem* card = GetPlayer()->GetBagItem(HERO, heroId);
    // A refused hero needs no refresh here: he came from the list, and no figure has left the
    // board.
    if (card && GetPlayer()->Up_Hero(slotOf(*card), cell->row, cell->col)) refresh_group(true);
  });
}

void LineupPage::dropFigure(const Touch& touch) const {
  // Hero and cell are copied now, since the next finger may reset `lifted_` before a delayed move
  // runs.
  onceSlotsHold([heroId = lifted_, cell = cellAt(*screen_.child(GroupLayer::kBoardTag), touch)] {
    const DBItem* hero = GetPlayer()->GetBagItem(HEROUSED, heroId);
    if (hero && cell)
      GetPlayer()->Swap_Hero(slotOf(*hero), cell->row, cell->col);
    else if (hero)
      GetPlayer()->Down_Hero(slotOf(*hero), true);
    // Also after a refusal, which puts the figure back on the board.
    refresh_group(true);
  });
}

void LineupPage::cancelFinger() {
  if (lifted_ != kNone) refresh_group(true);
}

}  // namespace game
