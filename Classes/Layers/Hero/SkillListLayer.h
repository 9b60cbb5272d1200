#pragma once

#include <functional>

#include "Classes/Layers/Common/Toolkit/LayoutLayer.h"

class DBItem;

namespace game {

// The drill ground's page on which the player picks a hero and sees which of his skills can rise.
class SkillListLayer : public engine::Layer {
 public:
  using OpenDetails =
      std::function<void(int64_t heroId, int heroTableId, int slot, int currentSkillId, int touchedSkillId)>;

  // It shows no hero yet, and the same at any level of the drill ground.
  static engine::Ref<SkillListLayer> create(int drillGroundLevel, int priority) {
    return engine::make<SkillListLayer>(priority);
  }
  bool init(int priority);

  // Runs for a tap on a skill's next level.
  void setOpenDetailsCallback(OpenDetails open) { openDetails_ = std::move(open); }
  // Null shows no hero.
  void loadSkillInfo(const DBItem* hero);

 private:
  void onSelectHeroClick();
  void openPicker();

  engine::Ref<LayoutLayer> layout_;
  OpenDetails openDetails_;
  int64_t heroId_ = -1;
};

}  // namespace game
