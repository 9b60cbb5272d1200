/*
 * Lists the buildings that a player can put up as cards that turn over. A tap on a card goes
 * through `callBackBuildListNodeClick`, which turns a flipped card back, asks first about a priced
 * house, or goes on to `_clickBuildNode`. That one checks the conditions again, hands the building
 * to the city map and removes the page. The info button instead leads through the card's `onMark_`
 * to `turnCard`. Which side shows is kept in the list's `flipped_`, not in the cards, because a
 * refresh builds those anew.
 */
#include "Classes/Scene/City/BuildListLayer.h"

#include <algorithm>

#include "Classes/Core/Durations.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/Hooks/City.h"
#include "Classes/Core/Hooks/MainScreen.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "Classes/Data/TableHelper.h"
#include "Classes/Layers/City/HomeLayerHelper.h"
#include "Classes/Layers/Common/Dialogs/ConfirmDialog.h"
#include "Classes/Layers/Common/Items/ItemIcon.h"
#include "Classes/Layers/Common/Maps/BuildingPicture.h"
#include "Classes/Layers/Common/ResourceBar/MissionMark.h"
#include "Classes/Layers/Common/Toolkit/Handlers.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Object/Building/Construction.h"
#include "Classes/Object/Building/HomeBuildingContainer.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Rules/Buildings.h"
#include "Classes/Scene/City/HomeLayer.h"
#include "engine/base/Notices.h"
#include "engine/scene/Actions.h"

namespace game {
namespace {

using namespace engine;
using Checks = BuildListLayerFunction;

using enum BuildListLayer::Row;
enum Icon { kIconCard = 2425, kIconCostGround = 2426, kIconLock = 2427 };
enum Text { kTextTitle = 1850, kTextFirstCategory = 1890, kTextHousePrice = 2115 };
constexpr int kCategoryCount = 5;
constexpr int kCardTag = 0, kListTag = 1;
constexpr int kListZ = 1000, kQuestionZ = 10000;
constexpr int kMarkPriority = -5011;

constexpr float kScale = 1.1f;
constexpr Point kShift{-5, -70}, kListCorner{35, 24};
constexpr Size kListSize{780, 348}, kEntrySize{260, 174};

// The tag by which `isTurning` recognizes the turn.
constexpr int kTurnAction = 1;
// A whole turn has two such halves and takes 0.4 seconds.
constexpr double kHalfTurnSeconds = 0.2;

const Handlers<BuildListMainLayer> handlers{{"BuildListMainLayer::ControlButtonCallBackBuildListMainClose",
                                             &BuildListMainLayer::ControlButtonCallBackBuildListMainClose}};
// Through this hook other code can refresh the open list without knowing its class.
const FillHooks fill([] { hook::refreshBuildList = &BuildListMainLayer::fresh; });

// Between an index of the list's rows and its entry in the view: each column is filled from the bottom.
int otherInColumn(int index) { return index ^ 1; }

int typeOf(int tableId) { return GetTable().building.row(tableId).buildType; }

int builtOf(int tableId) { return GetPlayer()->getBuildCountByType(typeOf(tableId)); }

// The limit at the hall's present level.
bool isAtHallLimit(int tableId) {
  return builtOf(tableId) >= GetPlayer()->getBuildMaxCountByIndex(typeOf(tableId));
}

// The limit that no level of the hall raises.
bool isAtMaximum(int tableId) {
  return builtOf(tableId) >= TableHelper::getMaxCanBuildCountByType(typeOf(tableId));
}

}  // namespace

bool Checks::isAchieveBuildCount(int tableId) { return isAtHallLimit(tableId) && isAtMaximum(tableId); }

int Checks::newBuildCheckBaseLevel(int tableId, bool notify) {
  // At the maximum the answer is -1 too, since a higher hall wouldn't help. Callers that need to
  // tell this from a free place must test the maximum themselves.
  if (!isAtHallLimit(tableId) || isAtMaximum(tableId)) return -1;
  const int level = TableHelper::getUnLockBaseBuildLevel(typeOf(tableId), builtOf(tableId));
  if (notify) toast(unlockText(level));
  return level;
}

Checks::Condition Checks::newBuildConditionCheck(int tableId, bool notify) {
  // This must come before the question about the hall, which answers -1 at the maximum and would
  // let the building pass.
  if (isAtMaximum(tableId)) {
    if (notify) toast(HomeBuildingContainer::kTextMostBuilt);
    return kAtMaximum;
  }
  if (newBuildCheckBaseLevel(tableId, notify) >= 1) return kNeedsHigherHall;
  // Without `notify` a lack of resources still answers `kMayBuild`, so such a card gets no lock,
  // only a coloured price. `all_of` stops at the first cost that fails, so the costs after it are
  // not asked about.
  return !notify || std::ranges::all_of(costsOfNew(tableId), affordsOrOffer) ? kMayBuild : kLacksResources;
}

bool BuildNodeUI::init(int tableId, std::function<void()> onMark) {
  tableId_ = tableId;
  onMark_ = std::move(onMark);
  setSize(kSize);
  return true;
}

void BuildNodeUI::setBuildUIInfo(bool flipped) {
  // The mission's marker stays on the card.
  if (face_) face_->remove();
  face_ = Node::create();
  face_->setSize(kSize);
  // Below the card's other children, as each new face is added after them.
  add(face_, -1);
  addAt(*face_, createIconSprite(kIconCard), {0, 0}, {0, 0});
  if (!flipped) return showFront();
  const Rows rows(this);
  const buildingRecord& building = GetTable().building.row(tableId_);
  rows.add(kNameOnBack, face_, {.text = GetTable().buildingRules.row(building.buildType).name.utf8()});
  rows.add(kDescription, face_, {.text = building.description.utf8(), .box = Size(kSize.width, 0)});
}

void BuildNodeUI::showFront() {
  const Rows rows(this);
  const int type = typeOf(tableId_);
  const buildingrulesRecord& rules = GetTable().buildingRules.row(type);
  // A category outside the five falls back to the first, because the number of its text is derived
  // from it.
  const int category = rules.category >= 0 && rules.category < kCategoryCount ? rules.category : 0;
  const int allowed = std::max(GetPlayer()->getBuildMaxCountByIndex(type), 0);
  rows.add<Sprite>(kPicture, face_)->setPicture(buildingPicture(tableId_));
  rows.add(kName, face_, {.text = rules.name.utf8()});
  rows.add(kCategory, face_, {.text = localText(kTextFirstCategory + category)});
  rows.add(kCount, face_, {.text = formatText("%d/%d", builtOf(tableId_), allowed)});
  showCost();
  Node* lock = showLock();
  // On a locked card the button is a child of the lock, so that it is drawn over it and the card
  // can still be turned to read its back.
  rows.add(kMark, lock ? lock : face_.get(), {.priority = kMarkPriority, .onTap = onMark_});
}

void BuildNodeUI::showCost() {
  const Rows rows(this);
  const buildingRecord& building = GetTable().building.row(tableId_);
  const auto ground = rows.add(kCostGround, face_, {.picture = TableHelper::IconPath(kIconCostGround)});
  // A negative type means that there is no cost to show, and `front` needs a list that isn't
  // empty. The card shows just the first cost, while a tap to build checks all of them.
  if (building.costType[0] >= 0) {
    const BuildCost cost = costsOfNew(tableId_).front();
    rows.add(kCostIcon, ground, {.picture = itemIconPath(cost.attribute)});
    const auto amount = rows.add(kCostAmount, ground, {.text = std::to_string(cost.amount)});
    if (GetPlayer()->GetAttribute(cost.attribute) < cost.amount) amount->setColor(kLackingColor);
  }
  const int rest = GetPlayer()->getBuildRecTime(tableId_, GetPlayer()->getHouseAccRate());
  // A rest of less than a second gets no clock.
  if (rest >= 1) {
    rows.add(kClock, ground, {.picture = kClockIcon});
    rows.add(kTime, ground, {.text = durationText(rest)});
  }
}

// Null for a building that is not locked.
Node* BuildNodeUI::showLock() {
  // Drawing a card must not raise messages, hence no `notify`. It also means that
  // `kLacksResources` can't come back here, so a locked card is either at the maximum or waits for
  // a higher hall.
  const Checks::Condition condition = Checks::newBuildConditionCheck(tableId_, false);
  const Ref<Sprite> lock = condition == Checks::kMayBuild ? nullptr : createIconSprite(kIconLock);
  if (!lock) return nullptr;
  addAt(*face_, lock, {0, 0}, {0, 0});
  const std::string reason = condition == Checks::kAtMaximum
                                 ? localText(HomeBuildingContainer::kTextMostBuilt)
                                 : unlockText(Checks::newBuildCheckBaseLevel(tableId_, false));
  Rows(this).add(kLockText, lock, {.text = reason, .box = Size(kSize.width, 0)});
  return lock;
}

// The card turns by 90 degrees until only its edge shows, changes its face at that moment, and
// goes on from 270 to 360, so that the new face ends upright and not mirrored.
void BuildNodeUI::rotateBuildNode(bool flipped) {
  run(act::seq{act::turnOver(kHalfTurnSeconds, 0, 90),
               act::call([this, flipped] { setBuildUIInfo(flipped); }),
               act::turnOver(kHalfTurnSeconds, 270, 90)}
          .tagged(kTurnAction));
}

bool BuildNodeUI::isTurning() const { return isRunning(kTurnAction); }

bool BuildListLayer::init(int missionTarget) {
  Layer::init();
  // The target and the rows must be set before the list is created, as its callbacks read them.
  missionTarget_ = missionTarget;
  initData();
  // The count is rounded up to an even number, because `otherInColumn` swaps the two entries of a
  // column. With 5 rows the view has 6 entries: row 4 stands in entry 5, and entry 4 asks for row
  // 5, which doesn't exist and stays empty.
  list_ = ListView::create(
      {.size = kListSize,
       .entrySize = kEntrySize,
       .priority = kMarkPriority,
       .direction = Direction::Horizontal,
       .across = 2},
      [this] { return static_cast<int>(tableIds_.size() + tableIds_.size() % 2); },
      [this](Node& entry, int index) { addCard(entry, otherInColumn(index)); });
  list_->onEntryTapped([this](int index) { callBackBuildListNodeClick(otherInColumn(index)); });
  addAt(*this, list_, kListCorner, {0, 0}, kListZ);
  return true;
}

void BuildListLayer::initData() {
  for (const buildingRecord& row : GetTable().building) {
    // Higher levels are left out, so that a building is offered once, as it is first built.
    if (row.level <= 1 && TableHelper::isCanBuildType(row.id)) tableIds_.push_back(row.id);
  }
  // False sorts before true, so types that are fully built go to the end. Among the others, -1
  // puts those that the hall allows now first, then come the locked ones by the level they need.
  // Equal ones keep the table's order. `fresh` doesn't sort again, so cards keep their places
  // while the list is open.
  std::ranges::stable_sort(tableIds_, {}, [](int tableId) {
    return std::pair(Checks::isAchieveBuildCount(tableId), Checks::newBuildCheckBaseLevel(tableId, false));
  });
}

void BuildListLayer::addCard(Node& entry, int index) {
  if (index >= std::ssize(tableIds_)) return;
  const int tableId = tableIds_[index];
  const auto card = BuildNodeUI::create(tableId, guard(this, [this, index] { turnCard(index); }));
  // A card that is built again shows the side on which the player left it.
  card->setBuildUIInfo(flipped_.contains(tableId));
  addAt(entry, card, {kEntrySize.width / 2, BuildNodeUI::kSize.height / 2}, {0.5, 0.5}, 0, kCardTag);
  if (tableId == missionTarget_) attachMissionIcon(card, kMarkBuildList);
}

BuildNodeUI* BuildListLayer::cardAt(int index) const {
  const Node* entry = list_->entry(otherInColumn(index));
  return entry ? entry->child<BuildNodeUI>(kCardTag) : nullptr;
}

void BuildListLayer::turnCard(int index) {
  BuildNodeUI* card = cardAt(index);
  // A second turn during the first would change `flipped_` while the card is still on its way to
  // the other side.
  if (!card || card->isTurning()) return;
  // `erase` returns how many it removed. With 1 the back was showing and the front returns; with 0
  // the row is added and the back comes up. The set changes before the animation ends, so a
  // refresh in between already shows the new side.
  const bool toBack = !flipped_.erase(tableIds_[index]);
  if (toBack) flipped_.insert(tableIds_[index]);
  card->rotateBuildNode(toBack);
}

void BuildListLayer::callBackBuildListNodeClick(int index) {
  if (index >= std::ssize(tableIds_)) return;
  const int tableId = tableIds_[index];
  // During a turn `flipped_` already names the coming side, not the one that the player sees.
  if (const BuildNodeUI* card = cardAt(index); card && card->isTurning()) return;
  if (flipped_.contains(tableId)) return turnCard(index);
  // The question about gold comes only for a house, and only while at most `kPricedHouses` of them
  // stand. Everything else goes straight on.
  if (typeOf(tableId) != BT_HOMES || builtOf(tableId) > kPricedHouses) return _clickBuildNode(tableId);
  const std::string question = localText(kTextHousePrice, GetPlayer()->getCreateBuildNeedGoldCount(tableId));
  showOnScene(ConfirmDialog::create(question, ConfirmDialog::kLatestPriority,
                                    guard(this, [this, tableId] { _clickBuildNode(tableId); })),
              kQuestionZ);
}

void BuildListLayer::_clickBuildNode(int tableId) {
  HomeLayer* city = sceneChild<HomeLayer>(scene_tag::kCityMap);
  if (!city) return toast(localText("homelayer_home_is_not_exit"));
  // Conditions may have changed since the card was drawn, and resources are tested only now. With
  // `notify` the player also learns the reason.
  if (Checks::newBuildConditionCheck(tableId, true) != Checks::kMayBuild) return;
  notices().post(notice::kGuideClose);
  // The page holds this list, so its removal has to stay the last step, after which no member is
  // used.
  city->placeNewBuilding(tableId);
  // Not through the main screen, whose buttons stay hidden while the ghost is out.
  if (Node* page = sceneChild(scene_tag::kBuildList)) page->remove();
}

bool BuildListMainLayer::init(int priority, int missionTarget) {
  Layer::init();
  makeModal(*this, priority);
  addShade(*this);
  const Rows rows(this);
  const auto root = rows.add(kRoot);
  rows.add(kDecoration, root);
  rows.add(kTitle, root, {.text = localText(kTextTitle)});
  list_ = BuildListLayer::create(missionTarget);
  addAt(*root, list_, {0, 0}, {0, 0}, 0, kListTag);
  notices().post(notice::kGuideClose);
  // One below the page's own priority, so that the button gets a touch before the modal page takes
  // it.
  rows.add(kClose, root, {.priority = priority - 1});

  // When a building is picked, these buttons stay hidden beyond the life of this page.
  global().SetFunBtnVisible(false);
  setScale(kScale);
  setPosition(position() + kShift);
  return true;
}

void BuildListMainLayer::fresh() {
  if (auto* page = sceneChild<BuildListMainLayer>(scene_tag::kBuildList)) page->list_->fresh();
}

void BuildListMainLayer::ControlButtonCallBackBuildListMainClose() {
  // Here no ghost is out, so the page can close through the main screen, unlike after a pick.
  hook::closeMainPage(scene_tag::kBuildList);
}

}  // namespace game
