/*
 * Turns a fight's result into scenes and the steps around them. EnterFight books a chain of steps,
 * each of which calls `next` when it is done, and starts it only at the end; the fight itself is
 * one of these steps, and its completion resumes the chain. The other entrances need no such
 * chain: they push the fight over the running scene, or replace that scene with a layer that owns
 * a fight computed on the device. Results are held in shared pointers, because the steps and
 * layers that use them run long after the caller has returned.
 */
#include "Classes/Scene/Fight/EnterFight.h"

#include "Classes/Core/Global.h"
#include "Classes/Core/Hooks/Campaign.h"
#include "Classes/Core/Hooks/Fight.h"
#include "Classes/Core/RenderHelpers.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Common/Toolkit/LayerManager.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Object/Fight/NewFight.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/PlayerFights.h"
#include "Classes/Rules/FixedIds.h"
#include "Classes/Rules/GuideSteps.h"
#include "Classes/Rules/Stages.h"
#include "Classes/Scene/Fight/FightResultLayer.h"
#include "Classes/Scene/Fight/FightScenes.h"
#include "Classes/Scene/Fight/LevelUpLayer.h"
#include "Classes/Scene/Fight/SelfFightLayer.h"
#include "Classes/Scene/Fight/StarFightLayer.h"
#include "Classes/Util/Charset.h"

namespace game {
namespace {

using engine::director;
using engine::Ref;
using engine::Scene;
using SharedResult = std::shared_ptr<const FubenResult>;

constexpr int kWalkOverResultZ = 100000;
constexpr int kNoStars = -1;

// The guide step that follows the first win of a stage.
struct StageGuide {
  int stageId, step;
};
constexpr StageGuide kStageGuides[] = {{4, kForgeTip}, {8, kStarsTip}};
// kFriendsTip comes after any fight once a counter has reached a value, until its flag is set.
constexpr int kFriendsTipExData = 110, kFriendsTipValue = 2, kFriendsTipSeenFlag = 1754;

constexpr char kMissionId[] = "missionId";
constexpr char kMissionTimes[] = "missionTimes";

// A mission has sent the player to a stage, and wants it won so many more times.
struct MissionErrand {
  int missionId = kNone;
  int times = 0;
  int stageId = kNone;
};

MissionErrand errandOfRunningScene() {
  const auto read = [](const char* key, int fallback) {
    const Scene* scene = director().running();
    // No running scene, no such attribute and an attribute that is not an int all end in the
    // fallback, since get_if accepts null and then gives null.
    const int* value = std::get_if<int>(scene ? scene->attribute(key) : nullptr);
    return value ? *value : fallback;
  };
  MissionErrand errand{read(kMissionId, kNone), read(kMissionTimes, 0)};
  if (const missionRecord* mission =
          errand.missionId >= 1 ? GetTable().mission.find(errand.missionId) : nullptr) {
    errand.stageId = mission->jumpTarget;
  }
  return errand;
}

void returnToCampaign(const MissionErrand& errand) {
  // With no wins left to fetch the way leads to the map. Otherwise the mission's stage opens
  // again, and the new scene has to carry both attributes, or the next fight would know nothing of
  // the errand.
  if (errand.times < 1) return returnToMap();
  const Ref<Scene> scene = hook::createStageScene(errand.stageId);
  if (!scene) return LayerManager::EnterMainLayer();
  scene->setAttribute(kMissionId, errand.missionId);
  scene->setAttribute(kMissionTimes, errand.times);
  ReplaceScene(scene);
}

int damageToBoss() { return GetPlayer()->getWorldBoss().selfdamage(); }

// The boss's page has asked for him again when the fight began.
FightStep bossResultStep(const SharedResult& result, bool win) {
  // `before` is read when the step is made, ahead of the fight, and the second reading when it
  // runs. With 500 at first and 800 later the title names 300; without a gain there is no title.
  return [=, before = damageToBoss()](const NextFightStep& next) {
    const int damage = damageToBoss() - before;
    const std::string title = Utf8ToGBK(formatText(localText("boss_fight_damage"), damage));
    fight_step::show(
        FightResultLayer::create(win, &result->award(), damage > 0 ? title.c_str() : nullptr, kNoStars),
        next);
  };
}

FightStep resultStep(const SharedResult& result, const fubenRecord* stage, bool win) {
  // The stars are read inside the step, so they are those that the player has when the result
  // appears, not those from before the fight.
  return [=](const NextFightStep& next) {
    fight_step::show(
        FightResultLayer::create(win, &result->award(), stage ? stageName(*stage).c_str() : nullptr,
                                 stage ? starsOf(*stage) : 0),
        next);
  };
}

void addGuideSteps(int stageId, bool firstWin) {
  for (const auto& [stage, step] : kStageGuides) {
    if (!firstWin || stage != stageId) continue;
    // The step only queues the guide and goes on at once, so the chain does not wait until the
    // player has closed it.
    addPendingFightCallback([step](const NextFightStep& next) {
      global().queuePopUp(PopUpKind::Guide, step);
      next();
    });
  }
  // This is checked when the fight is entered, not when the step runs.
  if (GetPlayer()->GetExData(kFriendsTipExData) != kFriendsTipValue ||
      GetPlayer()->hasExFlag(kFriendsTipSeenFlag)) {
    return;
  }
  addPendingFightCallback([](const NextFightStep& next) {
    global().queuePopUp(PopUpKind::Guide, kFriendsTip);
    next();
  });
}

// Callers may pass a local record, as client_fight does, so the steps must not keep its address.
// Null becomes an empty result, which spares the rest any null check.
SharedResult copyOf(const FubenResult* result) {
  return std::make_shared<FubenResult>(result ? *result : FubenResult::default_instance());
}

void pushFight(const SharedResult& result, FightMenuKind menu, FightLayer::Completion completion,
               bool ownDefence = false) {
  // The layer is made later, from the bare pointer. The captured shared pointer keeps the result
  // alive until then.
  const auto createLayer = [=] {
    const auto fight = FightLayer::create(FightLayer::kNoStage, result.get(), completion, false);
    if (ownDefence) fight->watchAsDefender();
    return fight;
  };
  director().push(createFightLoadingScene(result->fightreturn(), createLayer, menu));
}

void leavePushedFight() {
  director().pop();
  ResourceLoadingLayer::releaseResource();
}

// The layer owns the fight from when it is made; until then the doors do.
template <class FightScreen, class Fight, class... More>
void enterSteppedFight(int stageId, std::shared_ptr<Fight> fight, More... more) {
  // The lambda captures a shared pointer because one that held a unique_ptr could not be copied.
  ReplaceScene(createFightLoadingScene(
      fight->record, [=]() -> Ref<FightLayer> { return FightScreen::create(stageId, fight, more...); },
      FightMenuKind::NoSkip));
}

const FillHooks fill([] {
  // Steps that are still booked hold the old fight's result and would otherwise run on into
  // whatever comes next.
  hook::forgetFight = [] {
    clearPendingFightCallbacks();
    LevelUpLayer::forget();
  };
});

}  // namespace

void EnterFight(int stageId, const FubenResult* reply, const FriendInfo* fightFriend, bool bossFight) {
  const SharedResult result = copyOf(reply);
  // The boss's number is that of a battlefield.
  const fubenRecord* stage = bossFight ? nullptr : GetTable().stage.find(stageId);
  const bool win = result->fightreturn().resulttype() == kFightWon;
  // This is false without a stage, and so it also guards each `stage->` further down. It has to be
  // read before the fight is booked, because a win sets the flag.
  const bool uncleared = stage && !GetPlayer()->hasExFlag(stage->starFlag[0]);
  // The errand is read while the old scene still runs, since its attributes go with it. A win at
  // the mission's stage counts down: 3 becomes 2 and leads back there, 1 becomes 0 and leads to
  // the map. A defeat leaves the number as it is.
  MissionErrand errand = errandOfRunningScene();
  if (win && errand.stageId == stageId && errand.times > 0) --errand.times;

  // Taken before the last fight lets go.
  const auto popUpHold = std::make_shared<PopUpHold>();
  clearPendingFightCallbacks();
  if (uncleared && stage->storyBefore >= 0) addPendingFightCallback(fight_step::story(stage->storyBefore));
  // The fight's end calls `next`, whatever its outcome; the win was already decided by the record.
  addPendingFightCallback([=](const NextFightStep& next) {
    const auto createLayer = [=] {
      return FightLayer::create(
          bossFight ? FightLayer::kNoStage : stageId, result.get(), [next](int, bool) { next(); }, bossFight);
    };
    ReplaceScene(createFightLoadingScene(result->fightreturn(), createLayer, FightMenuKind::SkipLater));
  });
  addPendingFightCallback(bossFight ? bossResultStep(result, win) : resultStep(result, stage, win));
  addPendingFightCallback(fight_step::offerFriendship(fightFriend));
  // The way back comes before the closing story, the level-up and the guides, so these belong to
  // the screen to which the player returns and not to the finished fight.
  addPendingFightCallback([=](const NextFightStep& next) {
    bossFight ? LayerManager::EnterMainLayerAndOpenBoss() : returnToCampaign(errand);
    next();
  });
  if (win && uncleared && stage->storyAfter >= 0)
    addPendingFightCallback(fight_step::story(stage->storyAfter));
  addPendingFightCallback(fight_step::levelUp());
  addPendingFightCallback(fight_step::queuedPopUps(popUpHold));
  addGuideSteps(stageId, win && uncleared);
  addPendingFightCallback(fight_step::releaseResources);
  // Up to here the steps were only booked. The first one starts now, when those behind it are all
  // in place.
  runPendingFightCallbacks();
}

void EnterSelfFight(int stageId, std::unique_ptr<Fight_Self> fight) {
  // The fight's type is named because it cannot be deduced from a unique_ptr; once it is named,
  // the pointer converts to a shared one.
  enterSteppedFight<SelfFightLayer, Fight_Self>(stageId, std::move(fight));
}

void EnterStarFight(int stageId, std::unique_ptr<Fight_Star> fight) {
  clearPendingFightCallbacks();
  enterSteppedFight<StarFightLayer, Fight_Star>(stageId, std::move(fight), fight_step::levelUp());
}

void PkEnterFight(const FubenResult* reply) {
  const SharedResult result = copyOf(reply);
  const FightResult& record = result->fightreturn();
  // The level-up step is made before the fight but runs last, after the result has been closed and
  // the pushed scene has gone.
  const auto celebrate = [levelUp = fight_step::levelUp()] { levelUp([] {}); };
  // An opponent without heroes loses without a fight.
  if (record.herolist_size() <= GetPlayer()->GetBagItemsCount(HEROUSED)) {
    const auto walkOver = PkFightResultLayer::create(record.resulttype() >= kFightWon, &result->award());
    walkOver->setCallback(celebrate);
    return showOnScene(walkOver, kWalkOverResultZ);
  }
  pushFight(result, FightMenuKind::SkipLater, [result, celebrate](int, bool win) {
    fight_step::show(PkFightResultLayer::create(win, &result->award()), [celebrate] {
      leavePushedFight();
      celebrate();
    });
  });
}

void WatchEnterFight(const FubenResult* result, bool ownDefence) {
  pushFight(
      copyOf(result), FightMenuKind::SkipAtOnce, [](int, bool) { leavePushedFight(); }, ownDefence);
}

void ActiveEnterFight(const FubenResult* result, std::function<void()> onEnd) {
  pushFight(copyOf(result), FightMenuKind::SkipLater, [onEnd = std::move(onEnd)](int, bool) {
    // The caller's function comes first because it pops the scene; resources are released after
    // that, in the same order as in leavePushedFight.
    if (onEnd) onEnd();
    ResourceLoadingLayer::releaseResource();
  });
}

// The inner call has two arguments and so picks the overload that computes the fight; this is no
// recursion. The same holds for client_fight below.
void self_fight(int fightId) { EnterSelfFight(fightId, self_fight(fightId, GetPlayer()->lineup())); }

void client_fight(int fightId) {
  const FubenResult result = client_fight(fightId, GetPlayer()->lineup());
  EnterFight(fightId, &result, nullptr, false);
}

}  // namespace game
