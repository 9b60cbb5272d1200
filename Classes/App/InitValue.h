#pragma once

#include <bitset>

#include "Classes/Object/Player/LoginFetch.h"
#include "engine/scene/Layer.h"
#include "engine/scene/Scene.h"

namespace game {

// The screen between signing in and the city: a hint and a bar that fills while the player's state arrives.
// It never gives up, and asks again for whatever is still missing.
class InitValue : public engine::Layer {
 public:
  static engine::Ref<engine::Scene> scene();
  static engine::Ref<InitValue> create() { return engine::make<InitValue>(); }

  bool init() override;
  void onEnter() override;
  void onExit() override;

  void GetNetData(NETWORKMESSAGEBAGTYPE group);
  // Asks for every group that has not answered.
  void ReApplyMessagebag();
  // Opens the main scene when the last awaited group is in.
  void updateprogess(int count);

 private:
  void countAnswer(NETWORKMESSAGEBAGTYPE group);
  void showFailure(NETWORKMESSAGEBAGTYPE group);

  std::bitset<kFetchGroupCount> answered_;
};

}  // namespace game
