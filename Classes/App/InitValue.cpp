/*
 * Fetches the player's state group by group and opens the main scene once enough groups are in.
 * init() asks for all of them, and a repeating schedule asks again for those whose bit in
 * answered_ is unset. Each first answer raises the shared count in global() and moves the bar; a
 * failure only writes a line on the background, and the schedule takes care of the rest.
 */
#include "Classes/App/InitValue.h"

#include <cstdlib>

#include "Classes/Core/Global.h"
#include "Classes/Core/Hooks/App.h"
#include "Classes/Core/RenderHelpers.h"
#include "Classes/Layers/Common/Toolkit/LayerManager.h"
#include "Classes/Layers/Common/Toolkit/LoadingProgerssBar.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "engine/draw/Label.h"
#include "engine/scene/Director.h"

namespace game {
namespace {

// Rows of the component table.
enum Row { kBackground = 301, kFirstHint = 15000 };
constexpr int kHintCount = 40;

enum Tag { kBackgroundTag = 1, kBarTag = 2 };
constexpr float kBarY = 50;

// Longer than a request's time-out, so that a group is asked again only when its last request is over.
constexpr double kSecondsBetweenTries = 11;
constexpr char kRetrySchedule[] = "ReApplyMessagebag";

// By group; each has a line of its own, from the bottom up.
constexpr const char* kFailures[] = {
    "fail to GetBagInfo() of CARRY", "fail to GetBagInfo() of HERO",   "fail to GetBagInfo() of HEROUSED",
    "fail to GetBagInfo() of EQUIP", "fail to GetBagInfo() of PIECE,", "fail to GetCityInfo",
    "fail to GetPlayerExData",       "fail to GetPlayerExFlag",
};
// showFailure() indexes the table by group, so a new group needs a text here, in the order of the
// enum.
static_assert(std::size(kFailures) == kFetchExFlags + 1);
constexpr float kFailureX = 480;
constexpr float kFailureLineHeight = 50;
constexpr float kFailureFontSize = 30;

const FillHooks fill([] { hook::enterPlayerFetch = [] { ReplaceScene(InitValue::scene()); }; });

}  // namespace

engine::Ref<engine::Scene> InitValue::scene() {
  const auto scene = engine::Scene::create();
  scene->add(create());
  return scene;
}

bool InitValue::init() {
  Layer::init();
  schedule(kRetrySchedule, kSecondsBetweenTries, [this] { ReApplyMessagebag(); });
  const Rows rows{this};
  rows.add(kBackground, {.tag = kBackgroundTag});

  const auto bar = LoadingProgerssBar::create();
  bar->updatePercent(0);
  bar->setAnchor({0.5f, 0});
  bar->setPosition({engine::director().visibleSize().width / 2, kBarY});
  add(bar, 0, kBarTag);
  // Picks one of the rows 15000 to 15039, so the table must hold kHintCount hints without a gap.
  rows.add(kFirstHint + static_cast<int>(lrand48() % kHintCount));

  // The count outlives this layer while answered_ starts empty with each one, so it has to go back
  // to 0 before the first request.
  global().dataGroupsReceived = 0;
  ReApplyMessagebag();
  return true;
}

void InitValue::onEnter() {
  Layer::onEnter();
  global().setLoadingLayerVisible(false);
}

void InitValue::onExit() {
  unschedule(kRetrySchedule);
  Layer::onExit();
  global().setLoadingLayerVisible(true);
}

void InitValue::GetNetData(NETWORKMESSAGEBAGTYPE group) {
  fetchGroup(group, this, [this, group](bool usable) { usable ? countAnswer(group) : showFailure(group); });
}

void InitValue::ReApplyMessagebag() {
  for (int group = 0; group < kFetchGroupCount; ++group) {
    if (!answered_[group]) GetNetData(static_cast<NETWORKMESSAGEBAGTYPE>(group));
  }
}

void InitValue::countAnswer(NETWORKMESSAGEBAGTYPE group) {
  // A group that answers twice must not stand in for one that has not answered at all.
  if (answered_[group]) return;
  answered_.set(group);
  // Counts up first and passes the new value on: the first answer gives 1.
  updateprogess(++global().dataGroupsReceived);
}

void InitValue::showFailure(NETWORKMESSAGEBAGTYPE group) {
  const auto label =
      engine::Label::create(kFailures[group], {.font = getDefaultFont(), .size = kFailureFontSize});
  // Group 0 stands at a height of 50, group 7 at 400.
  label->setPosition({kFailureX, kFailureLineHeight * static_cast<float>(group + 1)});
  child(kBackgroundTag)->add(label);
}

void InitValue::updateprogess(int count) {
  child<LoadingProgerssBar>(kBarTag)->updatePercent(static_cast<float>(count) / kAwaitedFetchGroups);
  // The count grows by one for each new group, so equality is met once; with >= a later answer
  // would enter the main scene again.
  if (count != kAwaitedFetchGroups) return;
  GetPlayer()->refreshActivity();
  LayerManager::EnterMainLayerBylogin();
  GetPlayer()->startClocks();
}

}  // namespace game
