#include "Classes/Object/Building/SpecialBuildingTree.h"

#include "Classes/Core/ServerLink.h"
#include "Classes/Layers/City/HomeLayerHelper.h"
#include "Classes/Layers/Common/ValueLayer.h"
#include "Classes/Object/Building/BuildingEntityFactory.h"
#include "Classes/Object/Building/BuildingPanel.h"
#include "Classes/Object/Building/HomeBuildingContainer.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/ModelHelpers.h"

namespace game {
namespace {

constexpr int kTextGained = 2144;
constexpr int kRewardSlot = 1;

const BuildingClass<SpecialBuildingTree> kind{BT_ITEM};

// The server takes the price by a push of its own.
bool bookFelling(const BuildingOperateResult& reply, int createId, int tableId) {
  GamePlayer& player = *GetPlayer();
  if (reply.error() != ERR_OK || !player.deleteBuilding(createId)) return false;
  const int reward = functionRow(tableId).storeType[kRewardSlot];
  const int amount = functionRow(tableId).storeAmount[kRewardSlot];
  if (reward >= 0) {
    player.addAttribute(reward, amount, /*clamp=*/true);
    toastText(kTextGained, amount, itemName(reward));
  }
  ValueLayer::refresh();
  return true;
}

}  // namespace

engine::Ref<BuildingPanel> SpecialBuildingTree::initPanel() { return TreeBuildingPanel::createPanel(this); }

void SpecialBuildingTree::removeBuild() {
  if (!canPayFelling(tableId(), true)) return showPanel();
  const std::optional<int> key = keyOrToast();
  if (!key) return;
  server().BuildingDelete(*key, [tree = data()](const BuildingOperateResult& reply) {
    if (!bookFelling(reply, tree.createId, tree.tableId)) return;
    // The city may have been shown anew meanwhile, with the tree in it.
    if (auto* container = tree.container ? tree.container.get() : HomeBuildingContainer::running())
      container->resetContainer();
  });
}

}  // namespace game
