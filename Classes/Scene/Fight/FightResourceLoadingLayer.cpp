/*
 * Covers the change from the old scene to a fight with a pair of doors. On creation it walks the
 * fight records and gathers the pictures and animations they need into the name lists of its base
 * class, without repeats. Entering a scene starts a chain in which each step triggers the next:
 * the doors close, the inherited _start begins the loading, onLoadingEnd makes the battlefield,
 * the doors open, and onLoaded_ receives the layer. A snapshot stands behind the doors throughout,
 * first of the old scene and then of the battlefield.
 */
#include "Classes/Scene/Fight/FightResourceLoadingLayer.h"

#include "Classes/Core/RenderHelpers.h"
#include "Classes/Core/SoundSystem.h"
#include "Classes/Data/Table.h"
#include "Classes/Data/TableHelper.h"
#include "Classes/Layers/Common/Toolkit/BlockLayer.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Layers/Common/Toolkit/SkeletonAnimation.h"
#include "Classes/Object/Unit/SkillCard.h"
#include "Classes/Scene/Fight/FightLayer.h"
#include "Classes/Util/Strings.h"
#include "engine/base/Files.h"
#include "engine/base/PropertyList.h"
#include "engine/scene/Actions.h"
#include "engine/scene/Director.h"

namespace game {
namespace {

namespace act = engine::act;
using engine::Ref;

constexpr char kDoorsClosing[] = "ui/layers/NoTouchLayer_Dialog/effect_zhuangchang_01.json";
constexpr char kDoorsOpening[] = "ui/layers/NoTouchLayer_Dialog/effect_zhuangchang_02.json";
constexpr char kDoorsAtlas[] = "ui/layers/NoTouchLayer_Dialog/effect_zhuangchang.atlas";
enum Sound { kOpeningSound = 190, kClosingSound = 194 };
constexpr int kBlockerPriority = -100000;

// Empty names are dropped, and the order in which names were first seen is kept.
void addOnce(std::vector<std::string>& names, std::string_view name) {
  if (!name.empty() && std::ranges::count(names, name) == 0) names.emplace_back(name);
}

}  // namespace

FightResourceLoadingLayer::FightResourceLoadingLayer() = default;
FightResourceLoadingLayer::~FightResourceLoadingLayer() = default;

Ref<FightResourceLoadingLayer> FightResourceLoadingLayer::createWithFightResult(const FightResult* record,
                                                                                Factory factory,
                                                                                OnLoaded onLoaded) {
  return createWithFightResults({record}, std::move(factory), std::move(onLoaded));
}

Ref<FightResourceLoadingLayer> FightResourceLoadingLayer::createWithFightResults(
    const std::vector<const FightResult*>& records, Factory factory, OnLoaded onLoaded) {
  const auto layer = engine::construct<FightResourceLoadingLayer>();
  layer->initWithFightResults(records);
  // Setting the callbacks after the records are read is early enough, since the first of them is
  // used when the loading ends.
  layer->factory_ = std::move(factory);
  layer->onLoaded_ = std::move(onLoaded);
  return layer;
}

void FightResourceLoadingLayer::initWithFightResults(const std::vector<const FightResult*>& records) {
  Layer::init();
  add(BlockLayer::create(kBlockerPriority));
  // Taken at creation, before the caller adds this layer, so the picture shows the scene without
  // the doors.
  showSnapshot(engine::director().running());
  onFinished_ = [this] { onLoadingEnd(); };
  for (const FightResult* record : records) {
    if (record) listFiles(*record);
  }
}

void FightResourceLoadingLayer::addPicture(std::string_view file) {
  // An effect may also be a skeleton.
  if (!file.ends_with(".json")) addOnce(pictureNames_, file);
}

void FightResourceLoadingLayer::listFiles(const FightResult& record) {
  const Table& tables = GetTable();
  // Maps a unit's index in the fight to the id of its hero record. Skills name their caster by
  // index, while the card tables need the record id.
  std::map<int, int> heroIdByIndex;
  const auto addUnits = [&](const auto& units) {
    for (const HeroInfo& info : units) {
      const heroRecord* hero = tables.hero[info.dataid()];
      if (!hero) continue;
      // A unit that turns up again in a later round keeps its first entry, because emplace does
      // not overwrite.
      heroIdByIndex.emplace(info.heroid(), hero->id);
      // A negative figureBuilding marks a unit drawn with its own icon; otherwise the picture
      // comes from the look of the building it names.
      if (hero->figureBuilding < 0) {
        addPicture(TableHelper::IconPath(hero->figureIcon));
      } else {
        addPicture(tables.buildingLook.row(tables.building.row(hero->figureBuilding).resId).picture);
      }
    }
  };
  const auto addPhase = [&](const auto& opening, const auto& turns) {
    for (const BuffResult& entry : opening) _addBuffEffectImage(entry);
    for (const HeroAction& turn : turns) {
      for (const HeroSkill& cast : turn.skilllist()) _addSkillCardImage(cast, heroIdByIndex);
    }
  };

  addUnits(record.herolist());
  for (const Round& round : record.roundlist()) {
    // The newcomers of a round go into the map before its phases are read, or the cards of their
    // skills would be missed.
    addUnits(round.herolist());
    addPhase(round.roundbegin1(), round.actionlist1());
    addPhase(round.roundbegin2(), round.actionlist2());
    addPhase(round.roundbegin3(), round.actionlist3());
  }
  listMapPictures(record.fightid());
}

void FightResourceLoadingLayer::listMapPictures(int fightId) {
  const fightRecord* fight = GetTable().fight.find(fightId);
  // A fight that is not in the table is treated like a map name without the ending: nothing is
  // listed.
  const size_t ending = fight ? fight->mapFile.find(".tmx") : std::string_view::npos;
  if (ending == std::string_view::npos) return;
  // For example, a mapFile of "m1.tmx" leads to "scene/data/m1.plist".
  const std::string listFile = "scene/data/" + std::string(fight->mapFile.substr(0, ending)) + ".plist";
  const auto list = engine::files().exists(listFile) ? engine::Property::read(listFile) : std::nullopt;
  if (!list) return;
  for (const engine::Property& entry : list->items()) {
    // Paths are listed with forward slashes, and only if string_replace reports success.
    if (std::string path = entry.text(); string_replace(path, "\\", "/")) addPicture(path);
  }
}

void FightResourceLoadingLayer::_addBuffEffectImage(const BuffResult& entry) {
  if (const buffRecord* buff = GetTable().buff.find(entry.buffid())) {
    if (const effectRecord* effect = GetTable().effect.find(buff->effectAnim)) addPicture(effect->file);
  }
  // Follows effects caused by effects to any depth, even when the entry's own buff is not in the
  // table.
  for (const BuffResult& caused : entry.newbuff()) _addBuffEffectImage(caused);
}

void FightResourceLoadingLayer::_addSkillCardImage(const HeroSkill& cast,
                                                   const std::map<int, int>& heroIdByIndex) {
  // Comes before the card, because the method returns early for a skill that has none.
  for (const BuffResult& entry : cast.bufflist()) _addBuffEffectImage(entry);
  const auto caster = heroIdByIndex.find(cast.heroid());
  const auto card =
      caster == heroIdByIndex.end() ? std::nullopt : SkillCard::of(cast.skillid(), caster->second);
  if (!card || card->animation.empty()) return;
  for (const std::string& name : {std::string(SkillCard::kFlash), card->animation, card->background}) {
    addPicture(SkillCard::picture(name));
  }
  // The row exists, since listFiles puts only ids of found heroes into the map.
  addPicture(TableHelper::IconPath(GetTable().hero.row(caster->second).cardIcon));
  addOnce(animationNames_, card->armature);
}

void FightResourceLoadingLayer::showSnapshot(Node* node) {
  const Ref<Node> picture = getRenderTexture(node);
  // If no picture could be made, the former snapshot stays.
  if (!picture) return;
  if (snapshot_) snapshot_->remove();
  snapshot_ = picture;
  addAt(*this, snapshot_, size().center());
}

void FightResourceLoadingLayer::playDoors(const char* file, int soundId, std::function<void()> done) {
  if (doors_) doors_->remove();
  const auto doors = SkeletonAnimation::createPlaying(file, kDoorsAtlas, false);
  doors_ = doors;
  // Stands one level above the snapshot, so a snapshot exchanged later still lies behind the
  // doors.
  addAt(*this, doors, size().center(), {0.5f, 0.5f}, 1);
  playSound(soundId);
  // The layer runs the wait, not the doors, so `done` is called even when the animation could not
  // be created; the wait is then 0.
  run(act::seq{act::wait(doors ? doors->length(SkeletonAnimation::kEffect) : 0), act::call(std::move(done))});
}

void FightResourceLoadingLayer::onEnter() {
  Layer::onEnter();
  // A layer can enter a scene more than once; the flag keeps the loading from starting again.
  if (!std::exchange(begun_, true)) onLoadingBegin();
}

void FightResourceLoadingLayer::onLoadingBegin() {
  once("playInAnimate", 0, [this] { playInAnimate(); });
}

void FightResourceLoadingLayer::playInAnimate() {
  playDoors(kDoorsClosing, kClosingSound, [this] { _start(); });
}

// The doors open a frame later, so that the time that all this takes is not taken from their animation.
void FightResourceLoadingLayer::onLoadingEnd() {
  // The doors are shut at this point, which hides the time spent building. The member keeps the
  // battlefield alive until it is handed over, as it is in no scene yet.
  if (factory_) fightLayer_ = factory_();
  showSnapshot(fightLayer_);
  once("playOutAnimate", 0, [this] { playOutAnimate(); });
}

void FightResourceLoadingLayer::playOutAnimate() {
  playDoors(kDoorsOpening, kOpeningSound, [this] {
    // The exchanged reference lasts just for this call, so a receiver that wants the layer must
    // take its own, for instance by adding it to a scene.
    if (onLoaded_) onLoaded_(std::exchange(fightLayer_, nullptr));
  });
}

}  // namespace game
