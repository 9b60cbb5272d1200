/*
 * Loads a tile map and brings it to life. `init` first sets the sea tiles flickering, then turns
 * each map object into a `ConfigData` and lets `addProp` choose by its name what to build: a
 * looping animation, a wandering butterfly, an animal with pauses or a skeleton effect. The
 * sprites become children of the tile map, with the index of their object group as z. Animations
 * are looked up by name in the engine's shared cache, and their files are loaded when the name
 * isn't found there.
 */
#include "Classes/Layers/Common/Maps/MapNode.h"

#include <cstdlib>

#include "Classes/Layers/Common/Toolkit/SkeletonAnimation.h"
#include "Classes/Util/Strings.h"
#include "engine/draw/ClipNode.h"
#include "engine/draw/DrawActions.h"
#include "engine/draw/Sheet.h"
#include "engine/media/TileLayer.h"
#include "engine/scene/Actions.h"

namespace game {
namespace {

namespace act = engine::act;
using engine::Animation;
using engine::Point;
using engine::Ref;
using engine::Sprite;

constexpr char kMapFolder[] = "scene/map/";
constexpr char kPropFolder[] = "scene/animate/";
constexpr char kWaterAtlas[] = "scene/animate/effect_shuichi.atlas";
constexpr char kSeaLayer[] = "Till-Sea";
// A full round of the sea takes 8 * 0.15 = 1.2 seconds.
constexpr int kSeaFrames = 8;
constexpr float kSeaFrameSeconds = 0.15f;

// At scale 1: how far a butterfly keeps from the edges of its rectangle, and the span of one hop.
constexpr float kButterflySize = 24;
constexpr float kButterflyHopSeconds = 0.5f;
// The tag of an animal that never rests in the middle of its animation.
constexpr int kPlaysWhole = -1;

constexpr std::string_view kCommonProps[] = {"gouhuo", "canhaihuo", "comp", "wave",
                                             "wave1",  "songshu",   "huo"};
constexpr std::string_view kWaterEffects[] = {"shuichi1", "shuichi2", "shuichi3", "shuichi4"};

// The object's name is the direction followed by the animal.
struct Animal {
  const char* direction;
  const char* animal;
};
constexpr Animal kAnimals[] = {{"front", "bianselong"}, {"back", "bianselong"},  {"front", "huanxiong"},
                               {"front", "laoshu"},     {"front", "maotouying"}, {"left", "maotouying"},
                               {"back", "qingwa"},      {"left", "qingwa"}};

bool isOneOf(std::string_view name, std::span<const std::string_view> names) {
  return std::ranges::find(names, name) != names.end();
}

int frameCount(const Animation& animation) { return static_cast<int>(animation.frames().size()); }

// Null unless it has frames.
Ref<Animation> findAnimation(const std::string& name, const std::string& fileBase) {
  // One file can hold several animations, as "hudie" does for the butterflies, so the test is for
  // the animation's name and not for the file. The frames are loaded first because the animations
  // are made up of them.
  if (!engine::animations().get(name)) {
    engine::frames().load(kPropFolder + fileBase + ".plist");
    engine::animations().load(kPropFolder + fileBase + "_animate.plist");
  }
  const Ref<Animation> animation = engine::animations().get(name);
  return animation && !animation->frames().empty() ? animation : nullptr;
}

}  // namespace

MapNode::ConfigData::ConfigData(const engine::TileMap::MapObject& object) {
  const auto text = [&](std::string_view key) {
    const auto found = object.find(key);
    return found == object.end() ? std::string() : found->second;
  };
  const auto number = [&](std::string_view key, float fallback) {
    // Values of a million or more in either direction fall back to the default, and so does NaN,
    // since it fails the comparison. This keeps the later casts to float and int within range.
    constexpr double kLimit = 1e6;
    const double value = object.contains(key) ? Convert_Double(text(key)) : fallback;
    return std::abs(value) < kLimit ? static_cast<float>(value) : fallback;
  };
  // The member initialisers have already run, so each field passes its own default as the
  // fallback.
  x = number("x", x);
  y = number("y", y);
  width = number("width", width);
  height = number("height", height);
  flipX = text("flipX") == "1";
  flipY = text("flipY") == "1";
  rotation = static_cast<int>(number("rotation", 0));
  scale = number("scale", scale);
  name = text("name");
  delay = number("delay", delay);
}

Ref<MapNode> MapNode::create(std::string_view mapName) {
  const auto node = engine::construct<MapNode>();
  // The result of `init` is ignored on purpose of the contract: a failure leaves an empty node and
  // not a null one.
  node->init(mapName);
  return node;
}

Ref<engine::Object> MapNode::loadAhead(std::string_view mapName) {
  return engine::TileMap::loadAhead(kMapFolder + std::string(mapName));
}

bool MapNode::init(std::string_view mapName) {
  if (mapName.find(".tmx") == std::string_view::npos) return false;
  tileMap_ = engine::TileMap::create(kMapFolder + std::string(mapName));
  if (!tileMap_) return false;
  tileSize_ = tileMap_->tileSize();
  setSize(tileMap_->size());

  animateSea();
  for (const auto& group : tileMap_->objectGroups()) {
    for (const auto& object : group.objects) addProp(ConfigData(object), group.index);
  }

  // A map of the screen's proportions fills it; any other would show what sticks out over its edges.
  if (2 * tileMap_->columns() == 3 * tileMap_->rows()) {
    // For example, 30 columns by 20 rows qualify, as 2 * 30 equals 3 * 20.
    add(tileMap_);
  } else {
    const auto window = engine::ClipNode::create({{}, size()});
    window->setSize(size());
    window->add(tileMap_);
    add(window);
  }
  return true;
}

void MapNode::animateSea() {
  for (const auto& child : tileMap_->children()) {
    auto* layer = engine::as<engine::TileLayer>(child);
    if (!layer || layer->name() != kSeaLayer) continue;
    std::vector<Ref<engine::Picture>> frames;
    for (int frame = 0; frame < kSeaFrames; ++frame) {
      // The frames are the pictures of eight consecutive ids from the layer's first one. Ids
      // without a picture are skipped, which makes the round shorter.
      if (auto picture = layer->picture(layer->firstId() + frame)) frames.push_back(std::move(picture));
    }
    if (frames.empty()) continue;
    const engine::Action flicker = act::forever(act::play(Animation::create(frames, kSeaFrameSeconds)));
    for (int row = 0; row < layer->rows(); ++row) {
      for (int column = 0; column < layer->columns(); ++column) {
        // All tiles start together on the first frame, whatever picture the map gave them, so the
        // sea moves in step. Empty cells have no tile.
        if (Sprite* tile = layer->tile(column, row)) tile->run(flicker);
      }
    }
  }
}

// Names are compared exactly and case matters; an object with any other name adds nothing to the
// map. The sitting butterflies share the "hudie" files but have animations of their own.
void MapNode::addProp(const ConfigData& config, int z) {
  const std::string& name = config.name;
  if (isOneOf(name, kCommonProps)) return addCommonAnimate(name, name, config, z);
  if (name == "honghudie") return addCommonAnimate("hudie_hong", "hudie", config, z);
  if (name == "lanhudie") return addCommonAnimate("hudie_lan", "hudie", config, z);
  if (name == "feihonghudie" || name == "feilanhudie") return addFeiHuDieAnimate(config, z);
  if (isOneOf(name, kWaterEffects)) {
    return addSkeletonAnimate(config, "scene/animate/effect_" + name + ".json", kWaterAtlas, z);
  }
  for (const auto& [direction, animal] : kAnimals) {
    // The two parts are joined without a separator, so "left" and "qingwa" match an object named
    // "leftqingwa".
    if (name == std::string(direction) + animal) return addCommonAnimalAnimate(animal, direction, config, z);
  }
}

Ref<Sprite> MapNode::createAniamteSprite(const ConfigData& config, const Animation& animation) {
  const auto sprite = Sprite::create(animation.frames().front());
  sprite->setPosition(config.center());
  sprite->setFlipX(config.flipX);
  sprite->setFlipY(config.flipY);
  sprite->setRotation(config.rotation);
  // The scale applies to the sprite before it is turned, so for a wave on its side the rectangle's
  // width and height change places. A frame of 60 by 20 in a rectangle of 40 by 120 is scaled by
  // 120 / 60 = 2 and 40 / 20 = 2, and covers the rectangle once it is turned.
  const bool turnedWave = (config.name == "wave" || config.name == "wave1") && config.rotation == 90;
  const engine::Size frame = sprite->size();
  if (frame.width > 0 && frame.height > 0) {
    sprite->setScale((turnedWave ? config.height : config.width) / frame.width,
                     (turnedWave ? config.width : config.height) / frame.height);
  }
  return sprite;
}

void MapNode::addCommonAnimate(const std::string& animationBase, const std::string& fileBase,
                               const ConfigData& config, int z) {
  const auto animation = findAnimation(animationBase + "_animate", fileBase);
  if (!animation) return;
  const auto sprite = createAniamteSprite(config, *animation);
  // With a delay the sprite shows its first frame until the time is up. Without one it plays from
  // a random frame to the end, then loops whole, so equal props don't move in step.
  sprite->run(
      act::seq{config.delay >= 0 ? act::wait(config.delay) : act::play(randomStartAnimation(*animation)),
               act::forever(act::play(animation))});
  tileMap_->add(sprite, z, z);
}

void MapNode::addFeiHuDieAnimate(const ConfigData& config, int z) {
  const auto animation = findAnimation(
      config.name == "feihonghudie" ? "hudie_hongfei_animate" : "hudie_lanfei_animate", "hudie");
  if (!animation) return;
  const auto sprite = Sprite::create(animation->frames().front());
  sprite->run(act::seq{act::play(randomStartAnimation(*animation)), act::forever(act::play(animation))});
  sprite->setScale(config.scale);
  tileMap_->add(sprite, z, z);

  const float span = kButterflySize * config.scale;
  // The margin is taken off on both sides. In a rectangle narrower than two margins the box
  // shrinks to zero width or height and not below, because `std::clamp` further down needs its
  // lower bound to be no greater than the upper.
  const engine::Rect box(config.x + span, config.y + span, std::max(config.width - 2 * span, 0.0f),
                         std::max(config.height - 2 * span, 0.0f));
  sprite->setPosition(box.origin() + Point(_random() * box.width, _random() * box.height));
  sprite->schedule("hop", kButterflyHopSeconds, [sprite = sprite.get(), span, box] {
    // A hop goes at most half a span each way on each axis: 12 units at scale 1. The clamp then
    // holds the butterfly in the box, and it is mirrored when it heads left.
    const Point hop(span * (_random() - 0.5f), span * (_random() - 0.5f));
    const Point to = sprite->position() + hop;
    sprite->setFlipX(hop.x < 0);
    sprite->setPosition({std::clamp(to.x, box.x, box.right()), std::clamp(to.y, box.y, box.top())});
  });
}

void MapNode::addCommonAnimalAnimate(const std::string& animal, const std::string& direction,
                                     const ConfigData& config, int z) {
  const auto animation = findAnimation(animal + "_" + direction, animal);
  if (!animation) return;
  const auto sprite = createAniamteSprite(config, *animation);
  // `runAnimalAnimate` is static and gets only the sprite, so the animation travels with it as its
  // value.
  sprite->setValue(animation);
  sprite->run(act::seq{act::play(randomStartAnimation(*animation)), act::call(&runAnimalAnimate)});
  // The first run ends on the last frame, so a tag of 0 lets the next cycle start from the
  // beginning.
  tileMap_->add(sprite, z, animal == "laoshu" || animal == "huanxiong" ? kPlaysWhole : 0);
}

// The sprite's tag is the frame with which its next cycle begins.
void MapNode::runAnimalAnimate(Node& sprite) {
  const auto animation = sprite.value<Ref<Animation>>();
  const engine::Action again = act::call(&runAnimalAnimate);
  // A negative tag means the whole animation repeats without slices or pauses.
  if (sprite.tag() < 0) return sprite.run(act::seq{act::play(animation), again});

  const int count = frameCount(*animation);
  // The tag has to be read before it is overwritten below with the start of the next cycle.
  const int first = sprite.tag();
  // With 10 frames and a draw of 0.5, `rest` is 4: the animal plays from `first` to 9, then up to
  // two whole rounds, then 0 to 4, and rests there for less than a second. The next cycle begins
  // with frame 5, so the movement goes on where it stopped.
  const int rest = static_cast<int>((count - 1) * _random());
  const int rounds = static_cast<int>(3 * _random());
  // With a single frame `rest` is 0, and the remainder turns the next start from 1 back into 0.
  sprite.setTag((rest + 1) % count);
  sprite.run(act::seq{act::play(sliceAnimation(first, count - 1, *animation)),
                      act::times(rounds, act::play(animation)),
                      act::play(sliceAnimation(0, rest, *animation)), act::wait(_random()), again});
}

void MapNode::addSkeletonAnimate(const ConfigData& config, std::string_view jsonPath,
                                 std::string_view atlasPath, int z) {
  const auto effect = SkeletonAnimation::createPlaying(jsonPath, atlasPath, true);
  if (!effect) return;
  // Only the centre of the rectangle is used here; unlike the sprites, the effect isn't stretched
  // to its size.
  effect->setPosition(config.center());
  tileMap_->add(effect, z);
}

Ref<Animation> MapNode::randomStartAnimation(const Animation& animation) {
  const int count = frameCount(animation);
  // With 10 frames and a draw of 0.75 this plays frames 7 to 9. The draw stays below 1, so the
  // start never passes the last frame; `findAnimation` has already ruled out animations without
  // frames.
  return sliceAnimation(static_cast<int>(count * _random()), count - 1, animation);
}

Ref<Animation> MapNode::sliceAnimation(int from, int to, const Animation& animation) {
  return animation.slice(from, to);
}

float MapNode::_random() {
  // `lrand48` gives whole numbers from 0 to 2^31 - 1, and the shift by 31 bits brings them below
  // 1. A float holds only 24 bits, though, so the largest numbers round up to 2^31 and would give
  // exactly 1, which callers would turn into an index past the end; those become 0.
  const float drawn = std::ldexp(static_cast<float>(lrand48()), -31);
  return drawn < 1 ? drawn : 0;
}

}  // namespace game
