/*
 * Builds the scenes a fight is shown in and the ready-made steps that are queued around it. Each
 * step is given `next` and either calls it at once or hands it to a layer as its callback, so the
 * chain moves on when that layer reports back. The loading scene swaps itself for the fight's
 * scene as soon as its layer delivers a FightLayer.
 */
#include "Classes/Scene/Fight/FightScenes.h"

#include "Classes/Core/Global.h"
#include "Classes/Core/Hooks/Campaign.h"
#include "Classes/Core/RenderHelpers.h"
#include "Classes/Layers/Common/Maps/MapScene.h"
#include "Classes/Layers/Common/Toolkit/LayerManager.h"
#include "Classes/Layers/Guide/StoryLayer.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Scene/Fight/AddFriendLayer.h"
#include "Classes/Scene/Fight/FightLayer.h"
#include "Classes/Scene/Fight/FightMenuLayer.h"
#include "Classes/Scene/Fight/LevelUpLayer.h"
#include "engine/scene/Actions.h"

namespace game {
namespace {

using engine::Ref;
using engine::Scene;

}  // namespace

Ref<Scene> createFightScene(FightLayer* fight, FightMenuKind kind) {
  const auto scene = MapScene::create();
  const auto menu = FightMenuLayer::create(fight, kind == FightMenuKind::Scripted);
  // SkipLater passes both tests and keeps the button as create left it.
  if (kind == FightMenuKind::SkipAtOnce) menu->enableSkipButton();
  if (kind == FightMenuKind::NoSkip) menu->removeSkipButton();
  scene->add(fight);
  scene->add(menu);
  return scene;
}

Ref<Scene> createFightLoadingScene(const FightResult& record, FightResourceLoadingLayer::Factory factory,
                                   FightMenuKind menu) {
  const auto scene = MapScene::create();
  scene->add(FightResourceLoadingLayer::createWithFightResult(
      &record, std::move(factory),
      [menu](FightLayer* fight) { ReplaceScene(createFightScene(fight, menu)); }));
  return scene;
}

void returnToMap() {
  const Ref<Scene> scene = hook::createCampaignScene();
  if (!scene) return LayerManager::EnterMainLayer();
  LayerManager::showSignInAwardIfDue(*scene);
  ReplaceScene(scene);
}

namespace fight_step {

FightStep story(int storyId) {
  return [storyId](const NextFightStep& next) {
    // False counts as no story to wait for, so the step moves on itself; otherwise `next` is left
    // to the story.
    if (!create_story(storyId, next)) next();
  };
}

FightStep offerFriendship(const FriendInfo* fightFriend) {
  if (!fightFriend) return [](const NextFightStep& next) { next(); };
  // Copied, because the step runs later, when the caller's pointer may no longer be good.
  return [helper = *fightFriend](const NextFightStep& next) {
    GetPlayer()->GetFriend(helper.info().id()) ? next() : show(AddFriendLayer::create(&helper), next);
  };
}

FightStep levelUp() {
  // The level is read when the step is built, so build it before the gain is booked: 9 here and 10
  // at the run shows the page, 10 and 10 goes straight on.
  return [before = GetPlayer()->level()](const NextFightStep& next) {
    Scene* scene = engine::director().top();
    if (GetPlayer()->level() <= before || !scene) return next();
    scene->run(engine::act::call([next] { show(LevelUpLayer::create(), next, getSceneMaxZorder()); }));
  };
}

FightStep queuedPopUps(std::shared_ptr<PopUpHold> hold) {
  return [hold = std::move(hold)](const NextFightStep& next) {
    // Copies of this step share one hold, so it is released outright and not by dropping a
    // pointer.
    hold->release();
    global().showQueueUi();
    next();
  };
}

void releaseResources(const NextFightStep& next) {
  ResourceLoadingLayer::releaseResource();
  next();
}

}  // namespace fight_step
}  // namespace game
