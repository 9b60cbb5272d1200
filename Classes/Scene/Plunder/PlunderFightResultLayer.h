#pragma once

#include "engine/scene/Layer.h"

class CityFightMsg;

namespace game {

// The end of a raid: both lords, what was carried off, the points and the stars. Its button leads home.
class PlunderFightResultLayer : public engine::Layer {
 public:
  static engine::Ref<PlunderFightResultLayer> create(const CityFightMsg* msg) {
    return engine::make<PlunderFightResultLayer>(msg);
  }
  bool init(const CityFightMsg* msg);
};

}  // namespace game
