/*
 * Builds the decorations that results and level-ups lay over a screen. The node that `add` returns
 * goes back into `play` and `lengthOf`, which look at its real type, so callers make the same
 * calls whether or not the skeleton could be created.
 */
#include "Classes/Scene/Fight/ResultEffects.h"

#include "Classes/Layers/Common/Toolkit/SkeletonAnimation.h"
#include "engine/draw/ColorLayer.h"
#include "engine/media/SkeletonAtlas.h"
#include "engine/scene/Director.h"

namespace game::result_effects {
namespace {

using namespace engine;

constexpr char kAtlas[] = "effect_hit/skeleton.atlas";
constexpr int kCoverOpacity = 128;
constexpr Point kFigurePlace{100, 0};

}  // namespace

void loadAhead(const Node& screen) {
  const std::optional<AtlasFile> atlas = AtlasFile::read(kAtlas);
  if (!atlas) return;
  // Runs once the picture has arrived, so that the skeleton cache is filled from a picture already
  // decoded; the parameter itself is not needed.
  const auto keep = [](const Ref<Picture>&) { SkeletonAnimation::loadSkeletonAnimationCache(kGlow, kAtlas); };
  pictures().getLater(atlas->image, guard(&screen, keep));
}

void addCover(Node& layer) {
  layer.add(ColorLayer::create({0, 0, 0}, kCoverOpacity));
  layer.setCover(Cover::Screen);
}

void addFigure(Node& layer, bool happy, int tag) {
  const std::string name = happy ? "npc/girl_daxiao" : "npc/girl_daku";
  const auto figure = SkeletonAnimation::createPlaying(name + ".json", name + ".atlas", true);
  // Without a skeleton the layer goes without a figure, and no child gets `tag`.
  if (!figure) return;
  figure->setPosition(kFigurePlace);
  layer.add(figure, 0, tag);
}

Node& add(Node& layer, std::string_view file, int tag) {
  Ref<Node> effect = SkeletonAnimation::create(file, kAtlas);
  if (!effect) effect = Node::create();
  effect->setPosition(director().visibleSize().center());
  layer.add(effect, 0, tag);
  return *effect;
}

void play(Node& effect, bool loop) {
  if (auto* skeleton = as<SkeletonAnimation>(&effect))
    skeleton->PlayAnimation(SkeletonAnimation::kEffect, loop);
}

float lengthOf(const Node& effect) {
  const auto* skeleton = as<SkeletonAnimation>(&effect);
  return skeleton ? skeleton->length(SkeletonAnimation::kEffect) : 0;
}

}  // namespace game::result_effects
