/*
 * Holds no state: what it says about the boss is fixed, and each create gives a new plain layer
 * whatever the number.
 */
#pragma once

#include <functional>

#include "DataContract.pb.h"
#include "engine/scene/Layer.h"

namespace game {

// AWAITS(arena): Layers/Boss/WorldBossLayer.h in ActivityLayer.cpp
struct AwaitedBoss {
  static std::string GetNoticeText(int) { return "13:00"; }
  static bool IsLayerExit() { return false; }
  static engine::Ref<engine::Layer> create(int) { return engine::Layer::create(); }
};

}  // namespace game
