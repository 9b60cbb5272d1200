/*
 * Checks that skeleton nodes share loaded data through a cache and that playing and removing one
 * can be steps of an action sequence.
 */
#include <gmock/gmock.h>

#include "Classes/Layers/Common/Toolkit/SkeletonAnimation.h"
#include "engine/scene/Actions.h"
#include "tests/support/TestGame.h"

namespace game {
namespace {

using namespace engine;
using testing::IsEmpty, testing::Not;

TEST(SkeletonAnimation, NodesShareTheirFilesAndOutliveTheCache) {
  TestGame game;
  const std::string base = "ui/layers/NoTouchLayer_Dialog/effect_zhuangchang";
  const auto create = [&] {
    return SkeletonAnimation::createPlaying(base + "_01.json", base + ".atlas", false);
  };
  const auto first = create();
  EXPECT_EQ(create()->data(), first->data());
  // The first node still holds its data, so emptying the cache cannot free it; the next node loads
  // anew and gets a different address.
  SkeletonAnimation::Dispose();
  EXPECT_NE(create()->data(), first->data());
  game.show(first);
  game.advance(1);
  EXPECT_TRUE(first->IsAnimationComplete());
  EXPECT_THAT(first->pieces(), Not(IsEmpty()));
  // A missing file gives null instead of a node.
  EXPECT_FALSE(SkeletonAnimation::create(base + "_01.json", "missing.atlas"));
}

TEST(SkeletonAnimation, PlaysAndLeavesAsAStepOfASequence) {
  TestGame game;
  const std::string base = "ui/layers/NoTouchLayer_Dialog/effect_zhuangchang";
  const auto doors = SkeletonAnimation::create(base + "_01.json", base + ".atlas");
  game.show(doors);
  // The playing step lasts two seconds, so the node is still there after 1.5 and removed by 2.5.
  doors->run(act::seq{SkeletonAnimationOperator::CreateAnimationActionNOReset("animation", 2, true),
                      SkeletonAnimationOperator::createAniRemove()});
  game.advance(1.5);
  EXPECT_EQ(doors->getAnimationName(), "animation");
  EXPECT_TRUE(doors->parent());
  game.advance(1);
  EXPECT_FALSE(doors->parent());
}

}  // namespace
}  // namespace game
