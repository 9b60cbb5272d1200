#pragma once

#include <functional>
#include <vector>

#include "Classes/Layers/Common/Toolkit/LayoutLayer.h"
#include "DataContract.pb.h"

namespace game {

class SkillListIconNode;
struct skillRecord;

// The drill ground's page for raising one skill by a level. Cards that know the same skill are used up for
// it, whether or not the attempt succeeds.
class SkillDetailsLayer : public engine::Layer {
 public:
  // The level of the drill ground is the number of cards that an attempt can take.
  static engine::Ref<SkillDetailsLayer> create(int drillGroundLevel, int64_t heroId, int heroTableId,
                                               int slot, int currentSkillId, int targetSkillId,
                                               int priority) {
    return engine::make<SkillDetailsLayer>(drillGroundLevel, heroId, slot, targetSkillId, priority);
  }
  bool init(int drillGroundLevel, int64_t heroId, int slot, int targetSkillId, int priority);

  // Runs when a success has been shown.
  void setBackCallback(std::function<void()> run) { onBack_ = std::move(run); }

 private:
  // The level below the target.
  const skillRecord& skillToRaise() const;
  engine::Widget& materialPanel(int index) const;
  std::vector<int> materialLevels() const;
  float computeSuccessRate() const;
  int compluteMoneyCost() const;
  std::vector<DBItem> getSameSkillItems() const;

  void showSkillLevels();
  void loadMaterialHeroInfo(std::vector<DBItem> materials);
  void onSelectHeroClick();
  void openPicker();
  void onUpSkillClick();
  void showResult(int error);
  void playEffectForSuccess();
  void playEffectForFail();
  // Where the tile of a material's panel is, in the layer.
  engine::Point placeOfMaterial(int index) const;

  engine::Ref<LayoutLayer> layout_;
  engine::Weak<SkillListIconNode> column_;
  std::function<void()> onBack_;
  std::vector<DBItem> materials_;
  int openPanels_ = 0;
  uint64_t heroId_ = 0;
  int slot_ = 0;
  int targetSkillId_ = -1;
};

}  // namespace game
