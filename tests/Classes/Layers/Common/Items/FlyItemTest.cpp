/*
 * Checks the icons that fly from where an item was shown to its place on the screen. A group
 * collects items, notes where they start and sends them off, by tag or all together. In flight
 * they are children of one shared layer, which drops them on landing.
 */
#include "Classes/Data/Table.h"
#include "Classes/Layers/Common/Items/FlyItemLayer.h"
#include "Classes/Layers/Common/Items/ItemNode.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "tests/Classes/Layers/Common/WidgetGame.h"

namespace game {
namespace {

using namespace engine;
using testing::IsEmpty;

constexpr int kBun = 201;

const std::vector<Ref<Node>>& inFlight() { return FlyItemLayer::shareFly()->children(); }

TEST(FlyingItems, CurveFromTheirSourcesToTheirTargetsAndGo) {
  WidgetGame game;
  const auto panel = Node::create();
  panel->setPosition({100, 50});
  showOnScene(panel);
  auto icon = Node::create();
  icon->setScale(0.8f);
  addAt(*panel, icon, {20, 30});
  FlyItemGroup& group = FlyItemLayer::shareFly()->getGroup(1);
  // The -1 stands for no item, so three pushes make two icons.
  for (const int itemId : {int{PDT_MONEY}, -1, kBun}) group.pushItem(itemId, icon);
  // Notes the start while the source still exists. The later call with false, after the source is
  // gone, must keep it: (100, 50) + (20, 30) = (120, 80).
  group.calLocation(true);
  panel->removeAll();
  icon.reset();
  game.step();
  group.calLocation(false);
  group.flyAllItem();

  ASSERT_EQ(inFlight().size(), 2u);
  // These Refs keep the icons alive after landing, so that their final places can be read.
  const Ref<Node> silver = inFlight()[0], bun = inFlight()[1];
  EXPECT_TRUE(as<Sprite>(silver.get()) && as<ItemNode>(bun.get()));
  EXPECT_EQ(silver->position(), Point(120, 80));
  // The group makes one sound, not one per icon.
  EXPECT_EQ(game.sounds().size(), 1u);
  game.advance(1.1);
  EXPECT_THAT(inFlight(), IsEmpty());
  EXPECT_LT(silver->position().distanceTo(UIComponent::GetUIPoint(10085)), 0.01);
  EXPECT_LT(bun->position().distanceTo(UIComponent::GetUIPoint(10083)), 0.01);
  EXPECT_FLOAT_EQ(bun->scaleX(), 0.4f);
}

TEST(FlyingItems, ComeFromAnAwardRowAndAreFoundByTag) {
  WidgetGame game;
  GetTable().award.loadNamed("id=1 awardItem0=5 awardItem2=2 awardItem5=0");
  FlyItemGroup group;
  group.pushItemByAward(1, nullptr);
  group.pushItemByAward(2, nullptr);
  // Changes the item under tag 2 before it flies, so the icon must be the bun.
  group.setItemId(2, kBun);
  group.flyItemByTag(2);
  // No item has tag 7, so nothing more takes off.
  group.flyItemByTag(7);
  ASSERT_EQ(inFlight().size(), 1u);
  EXPECT_EQ(as<ItemNode>(inFlight()[0].get())->getItemId(), kBun);
  group.flyAllItem();
  EXPECT_EQ(inFlight().size(), 4u);
}

}  // namespace
}  // namespace game
