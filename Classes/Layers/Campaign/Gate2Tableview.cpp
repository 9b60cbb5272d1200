/*
 * Shows the open stages of one chapter as pages of a horizontal list and turns one page at a time.
 * The list's own touch is off: the layer takes the touch, passes it on, and settles the list on a
 * whole page when the finger lifts. Settling writes that page's stage to `now_fuben` and, a moment
 * later, has the campaign map build the stage panel anew, which replaces this layer too.
 * `dragging_` and the scheduled "rebuild" keep a swipe and that replacement apart.
 */
#include "Classes/Layers/Campaign/Gate2Tableview.h"

#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Campaign/TollGate1.h"
#include "Classes/Layers/Common/Items/ItemNodeWithTouch.h"
#include "Classes/Layers/Common/Toolkit/LayerManager.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/PlayerFights.h"
#include "Classes/Rules/Stages.h"

namespace game {
namespace {

using namespace engine;

constexpr std::initializer_list<int> kOrnamentRows{8051, 8052, 8053, 8054};
constexpr int kTierBadgeRows[] = {Gate2Tableview::kRowFirstBadge, Gate2Tableview::kRowSecondBadge,
                                  Gate2Tableview::kRowThirdBadge};
constexpr int kPriority = 9997;
constexpr Point kPlace{15, 20};
constexpr float kTierStep = 62, kAwardRoom = 60, kAwardScale = 0.5f;
// The rebuild waits longer than the page takes to turn, 0.25 against 0.2 seconds, so the turn ends
// before the panel is replaced.
constexpr double kTurnSeconds = 0.2, kRebuildDelay = 0.25;

}  // namespace

bool Gate2Tableview::init() {
  Layer::init();
  setTouchPriority(kPriority);
  setTouch(TouchMode::Single);
  stages_ = openStagesOf(GetTable().stage.row(now_fuben).sceneId);
  const Size page = UIComponent::GetUISize(kRowPage);
  pages_ = ListView::create(
      {.size = page, .entrySize = page, .direction = Direction::Horizontal},
      [this] { return static_cast<int>(stages_.size()); },
      [this](Node& cell, int index) { fillPage(cell, GetTable().stage.row(stages_[index])); });
  pages_->setTouch(TouchMode::Off);
  addAt(*this, pages_, kPlace, {});
  // A `now_fuben` that is not open has no page here; the list then keeps its starting place.
  if (const auto chosen = std::ranges::find(stages_, now_fuben); chosen != stages_.end())
    pages_->scrollTo(static_cast<int>(chosen - stages_.begin()));
  return true;
}

void Gate2Tableview::fillPage(Node& cell, const fubenRecord& stage) const {
  const auto page = rows_.add(kRowPage, &cell);
  rows_.add(kRowDescription, page, {.text = stageDescription(stage).utf8()});
  rows_.add(kRowDivider, page);
  rows_.add(kRowStamina, page, {.text = formatText(localText("xingdongli"), stage.staminaCost)});
  rows_.addAll(kOrnamentRows, page);
  const int entries = std::max(entriesLeft(stage, GetPlayer()->figures()), 0);
  rows_.add(kRowEntries, page,
            {.text = hasEntryLimit(stage) ? formatText(localText("entertimes2"), entries)
                                          : localText("entertimes")});
  rows_.add(kRowLevel, page, {.text = formatText(localText("enterlevel"), stage.minLevel)});
  rows_.addAll({kRowFirstValueCaption, kRowSecondValueCaption}, page);
  rows_.add(kRowFirstValue, page, {.text = std::to_string(stageExperience(stage))});
  rows_.add(kRowSecondValue, page, {.text = std::to_string(stageSilver(stage))});

  for (int star = 0; star < std::ssize(stage.starFlag); ++star) CreateHardLevelInfo(*page, stage, star);
  // The three rating rows follow each other, so two stars pick 8087 + 2 - 1 = 8088; without stars
  // no rating is shown.
  if (const int stars = starsOf(stage); stars > 0) rows_.add(kRowOneStarRating + stars - 1, page);
}

void Gate2Tableview::CreateHardLevelInfo(Node& page, const fubenRecord& stage, int star) const {
  const auto block = rows_.add(kRowTier, &page);
  // The tiers all come from one row and would lie on each other: for star 2 the y falls by 2 * 62
  // = 124.
  block->setY(block->position().y - kTierStep * static_cast<float>(star));
  block->setSize(UIComponent::GetUISize(kRowTier));
  const float middle = block->size().height / 2;
  const auto badge = rows_.add(kTierBadgeRows[star], block);
  badge->setY(middle);
  const auto ground = rows_.add(kRowConditionGround, block);
  ground->setY(middle);
  rows_.add(kRowCondition, ground, {.text = GetTable().star.row(stage.starCondition[star]).text.utf8()});
  if (hasStar(stage, star)) rows_.add(kRowStarWon, ground);

  if (stage.starAwardItem[star] >= 0) {
    const auto award =
        ItemNodeWithTouch::create(stage.starAwardItem[star], kPriority, stage.starAwardCount[star]);
    award->setScale(kAwardScale);
    addAt(*block, award, {block->size().width - kAwardRoom, middle}, {0, 0.5});
  }
  // The first clear may win the third star without the second.
  if (star == 0 || hasStar(stage, star - 1) || hasStar(stage, star)) return;
  LayerManager::LayerGray(block);
  LayerManager::LayerGray(badge);
}

bool Gate2Tableview::onTouchBegan(Touch& touch) {
  if (dragging_ || stages_.empty() || !pages_->window().contains(touch.location)) return false;
  dragging_ = true;
  // A rebuild left from the last turn would remove this layer under the finger.
  unschedule("rebuild");
  pages_->onTouchBegan(touch);
  return true;
}

void Gate2Tableview::onTouchEnded(Touch& touch) {
  // Read before the list gets the end of the touch. On pages 400 wide an offset of -500 is 1.25
  // pages: a finger that went left turns to page 2, one that went right back to page 1.
  const float pagesPassed = -pages_->offset().x / std::max(pages_->size().width, 1.0f);
  pages_->onTouchEnded(touch);
  const bool forwards = touch.start.x >= touch.location.x;
  turnTo(static_cast<int>(forwards ? std::ceil(pagesPassed) : std::floor(pagesPassed)));
}

void Gate2Tableview::onTouchCancelled(Touch& touch) {
  pages_->onTouchCancelled(touch);
  // Back to the page of `now_fuben`; if it has none, the index is one past the end and `turnTo`
  // brings it to the last page.
  turnTo(static_cast<int>(std::ranges::find(stages_, now_fuben) - stages_.begin()));
}

void Gate2Tableview::turnTo(int page) {
  dragging_ = false;
  // Needs at least one stage, as the upper bound would otherwise be -1; `onTouchBegan` refuses
  // touches when there are none.
  page = std::clamp(page, 0, static_cast<int>(stages_.size()) - 1);
  pages_->setOffset({-static_cast<float>(page) * pages_->size().width, pages_->offset().y}, kTurnSeconds);
  now_fuben = stages_[page];
  once("rebuild", kRebuildDelay, [] {
    if (TollGate1* map = TollGate1::shown()) map->updatatollgate2();
  });
}

}  // namespace game
