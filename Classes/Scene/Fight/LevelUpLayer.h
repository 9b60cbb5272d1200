#pragma once

#include <functional>

#include "engine/scene/Layer.h"

namespace game {

struct levelguideRecord;

// Celebrates the player's new level and lists what it opens. Once the show is over, a tap closes it.
class LevelUpLayer : public engine::Layer {
 public:
  static constexpr int kPriority = -9000;

  static engine::Ref<LevelUpLayer> create(int touchPriority = kPriority) {
    return engine::make<LevelUpLayer>(touchPriority);
  }
  bool init(int touchPriority);

  // The next player does not hear of this one's level.
  static void forget();

  void setCallback(std::function<void()> run) { onClose_ = std::move(run); }

  bool onTouchBegan(engine::Touch& touch) override;
  void onTouchEnded(engine::Touch& touch) override;

 private:
  engine::Ref<engine::Node> addNumber(int level);
  void addUnlocks(const levelguideRecord& notes);

  // Null for a level without notes.
  engine::Ref<engine::Node> unlocks_;
  std::function<void()> onClose_;
};

}  // namespace game
