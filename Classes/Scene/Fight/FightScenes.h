#pragma once

#include "Classes/Core/PopUpHold.h"
#include "Classes/Scene/Fight/FightResourceLoadingLayer.h"
#include "Classes/Scene/Fight/FightSteps.h"
#include "engine/scene/Director.h"

class FriendInfo;

// The scenes and the steps that the chains around several kinds of fight are made of.
namespace game {

// When the player may skip the fight, and how fast he may play it.
enum class FightMenuKind { SkipLater, SkipAtOnce, NoSkip, Scripted };

// The battlefield under its menu.
engine::Ref<engine::Scene> createFightScene(FightLayer* fight, FightMenuKind menu);
// The doors, which give way to the fight's scene by themselves.
engine::Ref<engine::Scene> createFightLoadingScene(const FightResult& record,
                                                   FightResourceLoadingLayer::Factory factory,
                                                   FightMenuKind menu);

// Goes back to the campaign's map, with the day's sign-in award over it, if that is still to be taken.
void returnToMap();

namespace fight_step {

// Adds a layer that has `setCallback` to the scene that is coming or running; without one the chain goes on.
template <class Screen>
void show(const engine::Ref<Screen>& screen, const NextFightStep& next, int z = 0) {
  engine::Scene* scene = engine::director().top();
  if (!screen || !scene) return next();
  screen->setCallback(next);
  scene->add(screen, z);
}

FightStep story(int storyId);
// Goes on at once unless `fightFriend` is a stranger. It may be null.
FightStep offerFriendship(const FriendInfo* fightFriend);
// Celebrates a level that the player has gained since this was called.
FightStep levelUp();
// Lets the pop-ups come that have waited for the fight's end.
FightStep queuedPopUps(std::shared_ptr<PopUpHold> hold);
void releaseResources(const NextFightStep& next);

}  // namespace fight_step
}  // namespace game
