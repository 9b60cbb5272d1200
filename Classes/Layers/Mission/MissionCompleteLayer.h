#pragma once

#include <functional>
#include <vector>

#include "engine/scene/Layer.h"

namespace game {

class LayoutLayer;

// Tells the player that a mission is done and what it has paid, for two seconds or until he taps it. When it
// goes, the next queued pop-up may show. A show or a fight that begins meanwhile has the stage: the notice
// goes at once and comes again afterwards.
class MissionCompleteLayer : public engine::Layer {
 public:
  // Show one after the other on the top scene. `done` runs after the last, and may be empty.
  static void show(int missionId, std::function<void()> done = {});
  static void show(std::vector<int> missionIds, std::function<void()> done);

  static engine::Ref<MissionCompleteLayer> create(int missionId) {
    return engine::make<MissionCompleteLayer>(missionId);
  }
  bool init(int missionId);
  ~MissionCompleteLayer() override;

  void OnClickLayer() { OnClose(); }
  void OnClose();

 private:
  static void describe(int missionId, LayoutLayer& layout);
  void giveWay(int missionId);

  std::function<void()> closeAction_;
};

}  // namespace game
