/*
 * Shows a tree that the player can pay to have felled, and has the city's container follow the
 * model once the felling is answered.
 */
#include "Classes/Object/Building/SpecialBuildingTree.h"

#include "Classes/Object/Building/BuildingEntityFactory.h"
#include "Classes/Object/Building/BuildingPanel.h"
#include "Classes/Object/Building/HomeBuildingContainer.h"
#include "Classes/Object/Player/GamePlayer.h"

namespace game {
namespace {

const BuildingClass<SpecialBuildingTree> kind{BT_ITEM};

}  // namespace

engine::Ref<BuildingPanel> SpecialBuildingTree::initPanel() { return TreeBuildingPanel::createPanel(this); }

void SpecialBuildingTree::removeBuild() {
  if (!canPayFelling(tableId(), true)) return showPanel();
  // The tree may be gone when the answer comes, so it is held weakly and its panel reopens only if
  // it still exists.
  const auto onAnswer = [tree = engine::Weak<BuildingEntity>(this), city = data().container](bool isFelled) {
    if (!isFelled && tree) tree->showPanel();
    // The main scene may have been made anew meanwhile, with the tree in it.
    if (auto* container = city ? city.get() : HomeBuildingContainer::running()) container->followModel();
  };
  GetPlayer()->BuildingDelete(key(), onAnswer);
}

}  // namespace game
