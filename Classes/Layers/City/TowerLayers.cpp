/*
 * Shows a tower's attack and ammunition, what its next level brings, and the choice of the hero
 * who guards it. TowerHelper works out the figures for these pages. The main page and the hero
 * page keep the tower's createid, not a pointer, and look the tower up again at each state notice;
 * the level page is filled once. A choice of guard lives in chosenId_ until OK sends it to the
 * player object.
 */
#include "Classes/Layers/City/TowerLayers.h"

#include "Classes/Core/Hooks/Hero.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/City/HomeLayerHelper.h"
#include "Classes/Layers/City/ServiceHelpers.h"
#include "Classes/Layers/Common/Items/BagItem.h"
#include "Classes/Layers/Common/Items/HeroItemNode.h"
#include "Classes/Layers/Common/Maps/BuildingPicture.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/ModelHelpers.h"
#include "Classes/Rules/Stores.h"
#include "engine/base/Notices.h"
#include "engine/scene/Director.h"

namespace game {
namespace {

using namespace engine;

using enum TowerMainLayer::Row;
enum Text {
  kTextNextBonus = 1533,
  kTextGuardSet = 1801,
  kTextGuardRelieved = 1802,
  kTextNextHealth = 1803,
  kTextStock = 2082
};
constexpr int kChosenTag = 100, kHeroesAcross = 3;

// The rows and texts in which the two kinds of tower differ.
struct Kind {
  int refill, trough, bar, attackCaption;
  int textAttack, textNextAttack, textGuardRule;
};
constexpr Kind kArrows{10067, 10068, 10069, 10056, 1531, 1532, 1530};
constexpr Kind kStones{10066, 10071, 10072, 10075, 1543, 1545, 1544};

// Whatever isn't an arrow tower is treated as a stone tower, in the rows and texts as well as in
// the attack type.
const Kind& kindOf(const DBBuild& tower) { return TowerHelper::isArrowTower(tower.id()) ? kArrows : kStones; }
int ammoCapacityOf(const DBBuild& tower) { return functionRow(tower.id()).ammoCapacity; }
// Whole percents, with the rest cut off: 1550 gives 15.
int bonusPercent(int tableId) { return functionRow(tableId).towerBonus / 100; }

// Ids below 1 stand for nobody and give null without a search, so an empty guard slot can be
// passed in as it is.
const DBItem* heroWithId(int64_t id) { return id > 0 ? GetPlayer()->GetBagItemInAllHero(id) : nullptr; }
// HERO is also the answer for an id that is in neither bag, so make sure that the hero exists
// before relying on it.
PlayerBagType bagOfHero(int64_t id) { return GetPlayer()->GetBagItem(HEROUSED, id) ? HEROUSED : HERO; }

}  // namespace

bool TowerHelper::isArrowTower(int tableId) { return GetTable().building.row(tableId).buildType == BT_TOWER; }

int64_t TowerHelper::getNowHero(const DBBuild& tower) {
  // A tower whose data ends before the guard slot has no guard; -1 then reads as nobody in
  // heroWithId.
  return tower.exdata_size() > kGuardSlot ? tower.exdata(kGuardSlot) : -1;
}

int TowerHelper::getNowResource(const DBBuild& tower) {
  // A negative stock counts as empty, and one too large for int is held at the limit of int.
  return saturate(std::max<int64_t>(slotOf(tower, kAmmunitionSlot), 0));
}

int TowerHelper::getResourceType(const DBBuild& tower) { return resourceOf(tower); }

// The tower's own force and the guard's bonus must both use this type, because refreshAttack adds
// them up.
HeroDataType TowerHelper::getAttackUpType(int tableId) { return isArrowTower(tableId) ? DAMAGE : SPIRITS; }

int TowerHelper::getForce(int tableId) {
  // A tower fights with the value of the hero that its table row names, taken at the player's
  // level. The tower's own level counts through tableId, as each level has its own row.
  return GetHeroData(GetTable().building.row(tableId).fighterHeroId, GetPlayer()->level(),
                     getAttackUpType(tableId));
}

int TowerHelper::getUp(const DBBuild& tower, HeroDataType type, int64_t heroId) {
  const DBItem* hero = heroWithId(heroId);
  if (!hero) return 0;
  const int kind = static_cast<int>(hero->tableid());
  const float share = static_cast<float>(functionRow(tower.id()).towerBonus) / kWhole;
  // The guard lends a share of his own value, cut to a whole number: 805 at a share of 0.15 is
  // 120.75 and adds 120. Without a hero the bonus is 0.
  return truncated(static_cast<float>(GetHeroData(kind, levelOf(*hero), type, hero)) * share);
}

bool TowerMainLayer::init(const DBBuild& tower, int priority) {
  Layer::init();
  setTouchPriority(priority);
  createId_ = tower.createid();
  showBuildingOn(*rows_.add<Sprite>(kPicture), tower.id());
  HomeLayerHelper::CreateBuildingDesc(tower.id(), kDescription, this, this);
  attack_ = rows_.add<Label>(kAttack);
  // Makes the bar and the stock label that follow writes to, so it has to run before follow, as
  // does the line that makes attack_.
  setResource(tower);
  follow();
  notices().observe(this, notice::kStateRead, [this] { follow(); });
  return true;
}

void TowerMainLayer::follow() {
  refreshAttack();
  if (const DBBuild* tower = GetPlayer()->GetBuildingByCreateId(createId_)) showStock(*tower);
}

void TowerMainLayer::refreshAttack() {
  const DBBuild* tower = GetPlayer()->GetBuildingByCreateId(createId_);
  // If the tower can't be found, the last text stays.
  if (!tower) return;
  const int byGuard =
      TowerHelper::getUp(*tower, TowerHelper::getAttackUpType(tower->id()), TowerHelper::getNowHero(*tower));
  // A force of 300 and a guard's 120 show as 420.
  attack_->setText(localText(kindOf(*tower).textAttack, TowerHelper::getForce(tower->id()) + byGuard));
}

void TowerMainLayer::setResource(const DBBuild& tower) {
  const Kind& kind = kindOf(tower);
  rows_.add(kind.refill, {.onTap = [this] { touchResource(); }});
  rows_.add(kind.trough);
  // This sprite just lends its picture, position and anchor to the gauge that takes its place.
  const auto fill = rows_.make<Sprite>(kind.bar, this);
  bar_ = Gauge::create(fill->picture());
  addAt(*this, bar_, fill->position(), fill->anchor());
  rows_.add(kStockCaption, {.text = localText(kTextStock)});
  stock_ = rows_.add<Label>(kStock);
}

void TowerMainLayer::showStock(const DBBuild& tower) {
  const int stock = TowerHelper::getNowResource(tower), capacity = ammoCapacityOf(tower);
  // The test for a capacity above 0 avoids a division by zero. 30 of 120 fill the bar to 25
  // percent.
  if (bar_)
    bar_->setPercent(capacity > 0 ? 100.0f * static_cast<float>(stock) / static_cast<float>(capacity) : 0);
  stock_->setText(stock == capacity ? "MAX" : formatText("%d/%d", stock, capacity));
}

void TowerMainLayer::touchResource() {
  // The numbers are drawn again at once if the refill was accepted, without waiting for the next
  // state notice.
  if (GetPlayer()->TowerFillRes(GetPlayer()->getBuildKeyByCreateId(createId_))) follow();
}

bool TowerLevelLayer::init(const DBBuild& tower) {
  Layer::init();
  const int now = tower.id(), next = buildingRow(tower).nextLevelId;
  // At the top level the page stays empty but still counts as created. The check has to come
  // before the rows below, which look up `next` in the tables.
  if (next < 1) return true;
  const Rows rows(this);
  showBuildingOn(*rows.add<Sprite>(kPicture), next);
  // Compares the towers' own force at both levels, without the guard's bonus that the main page
  // adds.
  rows.add(kNextAttack, {.text = localText(kindOf(tower).textNextAttack, TowerHelper::getForce(now),
                                           TowerHelper::getForce(next))});
  rows.add(kNextBonus, {.text = localText(kTextNextBonus, bonusPercent(now), bonusPercent(next))});
  rows.add(kNextHealth,
           {.text = localText(kTextNextHealth, GetPlayer()->GetBuildHp(now), GetPlayer()->GetBuildHp(next))});
  return true;
}

bool TowerHeroLayer::init(const DBBuild& tower, int priority) {
  Layer::init();
  setTouchPriority(priority);
  createId_ = tower.createid();
  const Kind& kind = kindOf(tower);
  rows_.addAll({kListGround, kBonusGround, kBonusHeading, kind.attackCaption, kHealthCaption}, this);
  rows_.add(kGuardRule,
            {.text = localText(kind.textGuardRule, buildingRow(tower).level, bonusPercent(tower.id()))});
  attackBonus_ = rows_.add<Label>(kAttackBonus);
  healthBonus_ = rows_.add<Label>(kHealthBonus);
  rows_.add(kOk, {.onTap = [this] { touchOk(); }});

  // The list and the two bonus labels must exist before follow, which ends in setCurHero and
  // writes to them all.
  list_ = ListView::create(
      {.size = UIComponent::GetUISize(kListPlace),
       .entrySize = UIComponent::GetUISize(kEntrySize),
       .priority = priority,
       .across = kHeroesAcross},
      [this] { return static_cast<int>(heroIds_.size()); },
      [this](Node& entry, int index) { fillEntry(entry, heroIds_[index]); });
  // A tap on the chosen hero drops the choice, which is how a guard is relieved.
  list_->onEntryTapped(
      [this](int index) { setCurHero(heroIds_[index] == chosenId_ ? kNobody : heroIds_[index]); });
  list_->setPositionByAnchor(true);
  addAtRow(kListPlace, this, list_);
  // Starts from the present guard, so OK without another choice sends nothing.
  chosenId_ = TowerHelper::getNowHero(tower);
  follow();
  notices().observe(this, notice::kStateRead, [this] { follow(); });
  return true;
}

// Heroes in HEROUSED come first in the list. The choice outlasts the refresh as long as that hero
// is still in a bag; otherwise it falls back to nobody.
void TowerHeroLayer::follow() {
  heroIds_.clear();
  readHero(HEROUSED);
  readHero(HERO);
  setCurHero(heroWithId(chosenId_) ? chosenId_ : kNobody);
}

// Cards that are only there to be fed to others don't guard, nor does the guard of another tower.
void TowerHeroLayer::readHero(PlayerBagType bag) {
  for (const DBItem& hero : GetPlayer()->getBag(bag)->items()) {
    const int kind = GetTable().item.row(static_cast<int>(hero.tableid())).linkId;
    const int64_t post = PlayerBags::GetItemExData(&hero, HEDT_DEFENCE);
    // The test of `kind` must come first, since a negative link has no row in the hero table. A
    // post below 1 means that the hero guards nothing: for tower 7, heroes with post 0 or 7 are
    // listed and one with post 9 isn't.
    if (kind >= 0 && GetTable().hero.row(kind).feedExp < 1 && (post < 1 || post == createId_))
      heroIds_.push_back(static_cast<int64_t>(hero.id()));
  }
}

void TowerHeroLayer::fillEntry(Node& entry, int64_t heroId) const {
  const auto node = HeroItemNode::create(heroWithId(heroId));
  if (!node) return;
  node->setBattleTag(bagOfHero(heroId) == HEROUSED);
  node->setGuardTag(heroId == chosenId_);
  addAt(entry, node, entry.size().center());
}

void TowerHeroLayer::setCurHero(int64_t heroId) {
  // Set before the refresh, because fillEntry compares each hero with chosenId_ to place the guard
  // tag.
  chosenId_ = heroId;
  list_->refresh();
  // The old head goes before the early returns below, so none is left behind when nobody is
  // chosen. Both bonuses then read 0.
  removeChild(kChosenTag);
  const DBBuild* tower = GetPlayer()->GetBuildingByCreateId(createId_);
  if (!tower) return;
  healthBonus_->setText(std::to_string(TowerHelper::getUp(*tower, HP, heroId)));
  attackBonus_->setText(
      std::to_string(TowerHelper::getUp(*tower, TowerHelper::getAttackUpType(tower->id()), heroId)));
  const DBItem* hero = heroWithId(heroId);
  if (!hero) return;
  const auto cell = BagItem::create({{}, director().visibleSize()}, touchPriority());
  cell->setItemId(static_cast<int>(hero->tableid()));
  cell->setBagId(HERO);
  cell->setLevel(levelOf(*hero));
  cell->setTarget(this, [this] { touchHead(); });
  cell->updateInfo();
  addAtRow(kChosenPlace, this, cell, 0, kChosenTag);
}

void TowerHeroLayer::touchHead() const {
  // Bag and index are looked up at the tap, as the hero may have moved since the head was drawn.
  // The details get a priority one ahead of this page.
  if (const DBItem* hero = heroWithId(chosenId_))
    hook::showOwnHeroDetails(bagOfHero(chosenId_), static_cast<int>(hero->bagindex()), touchPriority() - 1);
}

void TowerHeroLayer::touchOk() {
  GamePlayer& player = *GetPlayer();
  const DBBuild* tower = player.GetBuildingByCreateId(createId_);
  const int64_t guardId = tower ? TowerHelper::getNowHero(*tower) : kNobody;
  // With hero 12 on guard, choosing 15 sends 15, choosing nobody relieves 12, and leaving 12
  // chosen sends nothing. onOk_ runs in all three cases.
  if (const DBItem* hero = heroWithId(chosenId_); tower && hero && chosenId_ != guardId) {
    player.CityGuard(buildingKeyOf(*tower), bagOfHero(chosenId_), static_cast<int>(hero->bagindex()));
    toastOnceDone(kTextGuardSet, itemName(static_cast<int>(hero->tableid())));
  } else if (tower && !hero && heroWithId(guardId)) {
    // To relieve a guard, the call names the bag he is in and passes kNobody in place of his
    // index.
    player.CityGuard(buildingKeyOf(*tower), bagOfHero(guardId), kNobody);
    toastOnceDone(kTextGuardRelieved);
  }
  if (onOk_) onOk_();
}

}  // namespace game
