#pragma once

#include "Classes/Layers/Hero/GroupPage.h"

namespace game {

// The hero screen's evolution page: a hero at his highest level and a second card of his become the next
// form.
class EvolutionPage : public GroupPage {
 public:
  enum Row {
    kPage = 2011,
    kTargetSlot = 2010,
    kTargetHint = 2013,
    kMaterialSlot = 2012,
    kMaterialHint = 2014,
    kFirstTargetCard = 2050,
    kFirstMaterialCard = 2060,
    kPreview = 2111,
    kEvolve = 2015,
    kPrice = 410,
  };

  using GroupPage::GroupPage;

  void build() override;
  void tapHero(int64_t heroId) override;
  void dropHero(int64_t heroId, const engine::Touch& touch) override;

  void openPreview();
  // Without its target the page forgets the material, too.
  void removeTarget();
  void removeMaterial();
  void evolve();

 private:
  void evolveChosen();
};

}  // namespace game
