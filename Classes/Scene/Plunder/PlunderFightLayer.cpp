/*
 * Runs a raid from the placing of the heroes to the result, and replays stored ones. A new raid
 * builds the city, lets the player place heroes against a countdown, sends their cells and waits
 * for the reply; a loading layer then leads to initFightData() and runFightAction(). A stored raid
 * goes straight to those two. initFightData() swaps the placement city for the record's units and
 * sums the damage done to buildings. During play, each loss of a building's hit points moves the
 * loot counters by its share of that sum.
 */
#include "Classes/Scene/Plunder/PlunderFightLayer.h"

#include "Classes/Core/Global.h"
#include "Classes/Core/Hooks/Common.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/SoundSystem.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Common/Dialogs/ConfirmDialog.h"
#include "Classes/Layers/Common/Maps/BuildingPicture.h"
#include "Classes/Layers/Common/Maps/HomeGlobal.h"
#include "Classes/Layers/Common/Maps/MapNode.h"
#include "Classes/Layers/Common/Maps/MapScene.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Common/Toolkit/Reply.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/Payment.h"
#include "Classes/Object/Player/PlayerFights.h"
#include "Classes/Object/Unit/BuildNode.h"
#include "Classes/Scene/Fight/FightMenuLayer.h"
#include "Classes/Scene/Fight/FightResourceLoadingLayer.h"
#include "Classes/Scene/Plunder/FlunderSelectHeroLayer.h"
#include "Classes/Scene/Plunder/PlunderFightResultLayer.h"
#include "Classes/Scene/Plunder/RaidWidgets.h"
#include "engine/base/Notices.h"
#include "engine/scene/Actions.h"
#include "engine/scene/Director.h"

namespace game {
namespace {

using namespace engine;

enum Tag { kLandTag = 1, kLoadingTag = 300, kMenuTag = 2000 };
enum Z { kLandZ = -1, kLayoutZ = 1, kMenuZ = 101, kLoadingZ = 300, kResultZ = 300 };
constexpr int kPlacementSeconds = 60;
constexpr int kMusicChoices = 2;
constexpr double kSecondsBeforeLeaving = 1;
constexpr char kCountdown[] = "countdown";

// Sums what the record's hits take from buildings.
class BuildingDamage {
 public:
  // Keeps a reference and looks targets up through it, so the field must outlive this object and
  // already hold its units when in() is called.
  explicit BuildingDamage(const FightLayer& field) : field_(field) {}

  int64_t in(const FightResult& record) const {
    int64_t sum = in(record.fightstartlist());
    for (const Round& round : record.roundlist()) {
      sum +=
          in(round.roundbegin1()) + in(round.roundbegin2()) + in(round.roundbegin3()) + in(round.roundend());
      sum += in(round.actionlist1()) + in(round.actionlist2()) + in(round.actionlist3());
    }
    return sum;
  }

 private:
  // The element type picks the overload, so lists of turns, skills and single entries share this
  // loop, each going one level deeper.
  template <class Entry>
  int64_t in(const google::protobuf::RepeatedPtrField<Entry>& list) const {
    int64_t sum = 0;
    for (const Entry& entry : list) sum += in(entry);
    return sum;
  }
  int64_t in(const HeroAction& turn) const {
    return in(turn.movebeginlist()) + in(turn.moveendlist()) + in(turn.skilllist()) +
           in(turn.attackbeginlist()) + in(turn.attacklist()) + in(turn.attackendlist());
  }
  int64_t in(const HeroSkill& cast) const { return in(cast.bufflist()); }
  // Only normal and critical hits on buildings count. Nested entries are followed even when the
  // outer one adds nothing: a hit of 30 on a hero that holds one of 50 on a building gives 50.
  int64_t in(const BuffResult& entry) const {
    const Hero* target = field_.unit(entry.heroindex());
    const bool isHit = entry.hittype() == HT_NORMAL || entry.hittype() == HT_CRITICAL;
    return (isHit && target && target->isBuilding() ? entry.damage() : 0) + in(entry.newbuff());
  }

  const FightLayer& field_;
};

// The pointer leads into the message and is valid only as long as that lives.
const FightResult* recordOf(const CityFightMsg& msg) { return &msg.fightdata().video().fightreturn(); }

}  // namespace

// Defined here, where FlunderSelectHeroLayer is a complete type; the header only declares it.
PlunderFightLayer::PlunderFightLayer() = default;
PlunderFightLayer::~PlunderFightLayer() = default;

Ref<PlunderFightLayer> PlunderFightLayer::createWithHomeInfo(const One_PlayerHomeFight* target, Mode mode) {
  const auto layer = make<PlunderFightLayer>(target->wood(), target->stone());
  layer->mode_ = mode;
  layer->initWithHomeInfo(target);
  return layer;
}

Ref<PlunderFightLayer> PlunderFightLayer::createWithResult(const CityFightMsg* msg) {
  const auto layer = make<PlunderFightLayer>(msg->fightdata().canwood(), msg->fightdata().canstone());
  // The side is settled before initWithResult() creates units and menu.
  if (msg->fightdata().defence_id() == static_cast<uint64_t>(GetPlayer()->GetUUID()))
    layer->watchAsDefender();
  layer->initWithResult(msg);
  return layer;
}

bool PlunderFightLayer::init(int wood, int stone) {
  Layer::init();
  createBattlefield(kCityGridSize, {kCityCell, kCityCell});
  if (const auto land = Sprite::create(HomeGlobal::getInstance()->mapPicture())) {
    land->add(MapNode::create("home.tmx"));
    addAt(*battlefieldNode(), land, kCityGridSize.center(), {0.5, 0.5}, kLandZ, kLandTag);
    // Fits the land to the layer's width, and all that stands on it scales along: a land 2000 wide
    // in a layer of 1000 gives 0.5.
    battlefieldNode()->setScale(size().width / land->size().width);
    addStillGround(Sprite::create(land->picture()));
  }
  layout_ = LayoutLayer::create("ui/layers/PlunderLayer/plunder_fight_layer.json");
  add(layout_, kLayoutZ);
  // The labels' own texts are the formats, so they must be read before the first setText()
  // replaces them.
  countdownFormat_ = layout_->widget<LabelWidget>("info_number_label_1").text();
  roundFormat_ = layout_->widget<LabelWidget>("info_number_label_2").text();
  showCountdown(true);
  canWood_ = wood;
  canStone_ = stone;
  updatePlayerResource(0, 0);
  return true;
}

void PlunderFightLayer::initWithHomeInfo(const One_PlayerHomeFight* target) {
  targetId_ = target->id();
  std::vector<DBBuild> city(target->homedata().citydata().buildings().begin(),
                            target->homedata().citydata().buildings().end());
  // The roofs of the nearer ones cover those behind them.
  std::ranges::stable_sort(city, {}, &DBBuild::row);
  for (const DBBuild& building : city) {
    // Buildings off the grid are left out. The others become direct children of the battlefield,
    // where canPlaceHero() looks for them.
    if (FlunderSelectHeroLayer::isOnGrid(building.row(), building.col()))
      battlefieldNode()->add(
          BuildNode::create(building.id(), building.row(), building.col(), battlefieldNode(), kCityCell));
  }
  // The answer has gone with the old link.
  notices().observe(this, notice::kSignedInAgain, [this] {
    // True only between the request and its reply, which clears placement_; before the request
    // there is no answer to lose.
    if (requested_ && placement_) giveUp();
  });
  placement_ = FlunderSelectHeroLayer::create(battlefieldNode(), touchPriority());
  placement_->addBeginFightTouchEventListener([this] { askToBegin(); });
  placement_->addEndFightTouchEventListener([this] { onEndFightClick(); });
  add(placement_, kLayoutZ);
  secondsLeft_ = kPlacementSeconds;
  schedule(kCountdown, 1, [this] { onComputeLeftTime(); });
  onComputeLeftTime();
}

void PlunderFightLayer::initWithResult(const CityFightMsg* msg) {
  initFightData(msg);
  // The menu exists only after initFightData() has added it.
  child<FightMenuLayer>(kMenuTag)->enableSkipButton();
  runFightAction(0);
}

// Shows the number and then lowers it: 60 at once, 59 a second later, 0 after a minute. At 0 the
// raid is requested if anybody is placed, otherwise the screen is left.
void PlunderFightLayer::onComputeLeftTime() {
  layout_->setText("info_number_label_1", formatText(countdownFormat_, secondsLeft_));
  if (secondsLeft_-- > 0) return;
  unschedule(kCountdown);
  hasPlacedHero() ? onBeginFightClick() : onEndFightClick();
}

bool PlunderFightLayer::hasPlacedHero() const {
  return placement_ &&
         std::ranges::any_of(placement_->getFightHeroRowCols(), [](int key) { return key >= 0; });
}

// With 5 heroes of whom 3 are placed, idle is 2 and the player is asked. With nobody placed there
// is no question, and onBeginFightClick() turns the call down.
void PlunderFightLayer::askToBegin() {
  const auto idle = std::ranges::count(placement_->getFightHeroRowCols(), kNone);
  if (idle == 0 || !hasPlacedHero()) return onBeginFightClick();
  const Ref<Node> question =
      ConfirmDialog::create(formatText(localText("raid_without_some"), static_cast<int>(idle)),
                            ConfirmDialog::kLatestPriority, guard(this, [this] { onBeginFightClick(); }));
  showOnTop(question);
  // Held weakly because the player may close the dialog himself; if the countdown ends first,
  // onBeginFightClick() removes it.
  question_ = question.get();
}

void PlunderFightLayer::onBeginFightClick() {
  // requested_ is set last, so a refusal by the first two checks leaves a later attempt open,
  // while a second call after the request stops here.
  if (!hasPlacedHero() || !mayPay() || std::exchange(requested_, true)) return;
  unschedule(kCountdown);
  if (const Ref<Node> question = question_.lock()) question->remove();
  Int32Array places;
  // One value for each hero offered, in that order, with kNone for those not placed.
  for (const int key : placement_->getFightHeroRowCols()) places.add_values(key);
  PlayerFights::FightHome(targetId_, places, mode_ == kRevenge,
                          onReply(this, &PlunderFightLayer::onFightReply), guard(this, [this] { giveUp(); }));
}

void PlunderFightLayer::giveUp() {
  toast(localText("your_network_is_unavailable"));
  goHomeSoon();
}

void PlunderFightLayer::goHomeSoon() {
  once("leave", kSecondsBeforeLeaving, [] { director().popToRoot(); });
}

void PlunderFightLayer::onEndFightClick() {
  // Pops only while this layer is in the top scene, since otherwise another screen would be
  // closed.
  if (director().top() && isWithin(*director().top())) director().pop();
}

void PlunderFightLayer::onFightReply(const CityFightMsg& reply) {
  if (reply.error() != ERR_OK) return goHomeSoon();
  // A reply that arrives after placement has ended, or when the layer has left its parent, is
  // dropped.
  if (!placement_ || !parent()) return;
  // The placed heroes stay on the battlefield until initFightData() clears it.
  std::exchange(placement_, nullptr)->remove();
  // This runs after the handler has returned, so it owns a copy of the reply and holds the layer
  // weakly. If the layer is gone it returns null, and play stops on null.
  const auto setUp = [layer = Weak<PlunderFightLayer>(this), reply]() -> Ref<FightLayer> {
    if (layer) layer->initFightData(&reply);
    return layer.lock();
  };
  const auto play = [](FightLayer* fight) {
    if (!fight) return;
    fight->parent()->removeChild(kLoadingTag);
    fight->runFightAction(0);
  };
  parent()->add(FightResourceLoadingLayer::createWithFightResult(recordOf(reply), setUp, play), kLoadingZ,
                kLoadingTag);
  // Adds 0 or 1 to the first track's id, so the ids of the battle tracks must be consecutive.
  global().sound().playMusic(sound_id::kBattle + lrand48() % kMusicChoices, true, false);
}

void PlunderFightLayer::initFightData(const CityFightMsg* msg) {
  const CityFightRecord& raid = msg->fightdata();
  resetCamera();
  nowWood_ = raid.nowwood();
  nowStone_ = raid.nowstone();
  // The record's stock replaces the figures that init() was given.
  canWood_ = raid.canwood();
  canStone_ = raid.canstone();
  updatePlayerResource(0, 0);

  removeUnits();
  // Walks a copy because remove() changes the list of children. The placement city and the heroes'
  // overlay go; the land and the node with the mask tag stay.
  for (const Ref<Node>& node : std::vector(battlefieldNode()->children())) {
    if (node->tag() != kLandTag && node->tag() != Hero::kMaskTag) node->remove();
  }
  initCommon(&raid.video());
  for (const HeroInfo& info : fightResult().herolist()) addRaidUnit(info);
  // Needs the units just added: without them no target would be found, the total would be 0 and
  // the counters would not move during the fight.
  totalDamage_ = BuildingDamage(*this).in(fightResult());
  add(FightMenuLayer::create(this, false), kMenuZ, kMenuTag);
  // The message is copied, as the caller's may be gone when the fight ends.
  setCompletion([this, outcome = *msg](int, bool) {
    // A fight that was skipped has not counted to its end.
    updatePlayerResource(nowWood_, nowStone_);
    removeChild(kMenuTag);
    add(PlunderFightResultLayer::create(&outcome), kResultZ);
  });
  showRoundInfo(1);
  showCountdown(false);
}

// An entry that admit() refuses gets no unit. A negative figureBuilding means a hero; the others
// become buildings, which report changes of their hit points to the loot counters.
void PlunderFightLayer::addRaidUnit(HeroInfo info) {
  if (!admit(info)) return;
  if (GetTable().hero.row(info.dataid()).figureBuilding < 0)
    return addUnit(BuildHeroNode::create(&info, cellSize(), battlefieldNode()));
  const auto building = BuildNode::create(&info, battlefieldNode(), kCityCell);
  building->onHpChanged = guard(this, [this](int change) { onBuildingHpChanged(change); });
  addUnit(building);
}

// Damage of other kinds than hits is not in the total, so the counters stop at what the raid really takes.
void PlunderFightLayer::onBuildingHpChanged(int change) {
  // Gains are ignored, and a total of 0 would be a division by zero below.
  if (change >= 0 || totalDamage_ <= 0) return;
  damageSoFar_ = std::min(damageSoFar_ - change, totalDamage_);
  // Taking the share of the running sum keeps cut-off fractions from piling up. With a total of
  // 1000 and nowWood_ at 500, damage of 250 shows 125 and damage of 1000 shows 500.
  const auto share = [this](int whole) {
    return truncated(static_cast<double>(whole) * static_cast<double>(damageSoFar_) /
                     static_cast<double>(totalDamage_));
  };
  updatePlayerResource(share(nowWood_), share(nowStone_));
}

void PlunderFightLayer::updatePlayerResource(int wood, int stone) {
  showLoot("wood", wood, canWood_);
  showLoot("stone", stone, canStone_);
}

void PlunderFightLayer::showLoot(const std::string& resource, int taken, int stock) {
  constexpr double kBounceSeconds = 0.1;
  constexpr float kBouncePeriod = 0.3f, kBounceScale = 1.2f;
  LabelWidget& counter = layout_->widget<LabelWidget>(resource + "_resource_label");
  Widget* image = layout_->find(resource + "_image");
  // Compared before the new text is set, so the picture bounces only when the number changes.
  if (image && counter.text() != std::to_string(taken)) {
    // A hit may land during the last bounce; without the reset the new one would start from a
    // half-grown picture.
    image->stopActions();
    image->setScale(1);
    image->run(act::seq{act::elasticInOut(kBouncePeriod, act::scaleTo(kBounceSeconds, kBounceScale)),
                        act::elasticOut(kBouncePeriod, act::scaleTo(kBounceSeconds, 1))});
  }
  counter.setText(std::to_string(taken));
  // Subtracted in 64 bits to rule out overflow and held at 0 or above: a stock of 300 less 120
  // shows 180.
  layout_->setText(resource + "_number_label", std::to_string(std::max<int64_t>(int64_t{stock} - taken, 0)));
}

void PlunderFightLayer::showCountdown(bool counting) {
  // Labels ending in 1 belong to the countdown and those ending in 2 to the round, so one pair is
  // visible at a time.
  for (const std::string label : {"info_title_label_", "info_number_label_"}) {
    layout_->widget(label + "1").setVisible(counting);
    layout_->widget(label + "2").setVisible(!counting);
  }
}

void PlunderFightLayer::showRoundInfo(int number) {
  layout_->setText("info_number_label_2", formatText(roundFormat_, number));
}

// The loading scene is pushed and later replaced by the fight's, so the stack grows by one scene
// and a single pop leads back.
void WatchPlunderFight(const CityFightMsg* msg) {
  // Loading outlasts this call, so the raid is copied.
  const auto setUp = [raid = *msg]() -> Ref<FightLayer> {
    return PlunderFightLayer::createWithResult(&raid);
  };
  const auto play = [](FightLayer* fight) {
    const auto field = MapScene::create();
    field->add(fight);
    director().replace(field);
  };
  const auto loading = MapScene::create();
  loading->add(FightResourceLoadingLayer::createWithFightResult(recordOf(*msg), setUp, play));
  director().push(loading);
}

}  // namespace game
