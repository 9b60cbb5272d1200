/*
 * Makes skeleton nodes from files that are read once, and wraps their control into steps for
 * action sequences. Two static caches, keyed by path, hold the atlases and the skeleton data;
 * `create` fills them through `loadSkeletonAnimationCache` and builds each node on the shared
 * data. The operator's actions do not keep a node: each step receives the one it runs on and finds
 * its skeleton through `skeletonOf`.
 */
#include "Classes/Layers/Common/Toolkit/SkeletonAnimation.h"

#include <source_location>

#include "Classes/Core/Hooks/Common.h"
#include "engine/base/Log.h"
#include "engine/scene/Actions.h"

namespace game {
namespace {

namespace act = engine::act;
using engine::Node;
using engine::Ref;

constexpr char kRestAnimation[] = "default";
constexpr float kRestSeconds = 0.1f;

// The default argument is evaluated where the function is called, so the log names the operation
// that failed and not this helper. A null node ends here as well, since `dynamic_cast` turns null
// into null.
SkeletonAnimation* skeletonOf(Node* node, std::source_location caller = std::source_location::current()) {
  if (auto* skeleton = dynamic_cast<SkeletonAnimationProtocol*>(node))
    return skeleton->GetSkeletonAnimation();
  engine::log(engine::LogLevel::Warning, "skeleton",
              "SkeletonAnimation.cpp, %s, line %u: no skeleton to act on", caller.function_name(),
              caller.line());
  return nullptr;
}

// Hands `Dispose` to the hook, so that code which knows only the hook can empty the caches.
const FillHooks fill([] { hook::disposeSkeletons = &SkeletonAnimation::Dispose; });

}  // namespace

SkeletonAnimation::Cache<engine::SkeletonAtlas> SkeletonAnimation::sAtlasCache;
SkeletonAnimation::Cache<engine::SkeletonData> SkeletonAnimation::sSkeletonDataCache;

// The atlas comes first because the skeleton data is read against it. A failed read is stored too,
// as null, which keeps a missing file from being read at each call. The data is keyed by the JSON
// path alone, so a JSON file belongs with one atlas. The result tells only of the atlas, and the
// cache owns it.
engine::SkeletonAtlas* SkeletonAnimation::loadSkeletonAnimationCache(std::string_view jsonPath,
                                                                     std::string_view atlasPath) {
  auto atlas = sAtlasCache.find(atlasPath);
  if (atlas == sAtlasCache.end()) {
    atlas = sAtlasCache.emplace(atlasPath, engine::SkeletonAtlas::read(atlasPath)).first;
  }
  if (atlas->second && !sSkeletonDataCache.contains(jsonPath)) {
    sSkeletonDataCache.emplace(jsonPath, engine::SkeletonData::read(jsonPath, atlas->second));
  }
  return atlas->second;
}

Ref<SkeletonAnimation> SkeletonAnimation::create(std::string_view jsonPath, std::string_view atlasPath,
                                                 std::string_view skin) {
  if (!loadSkeletonAnimationCache(jsonPath, atlasPath)) return nullptr;
  // The lookup cannot miss: once the atlas is there, the loader has made an entry for this JSON
  // path.
  const auto node = engine::make<SkeletonAnimation>(sSkeletonDataCache.find(jsonPath)->second);
  if (node && !skin.empty()) node->SetSkin(skin);
  return node;
}

Ref<SkeletonAnimation> SkeletonAnimation::createPlaying(std::string_view jsonPath, std::string_view atlasPath,
                                                        bool loop) {
  const auto node = create(jsonPath, atlasPath);
  if (node) node->PlayAnimation(kEffect, loop);
  return node;
}

// This also forgets the failed reads, so those files are tried again.
void SkeletonAnimation::Dispose() {
  sSkeletonDataCache.clear();
  sAtlasCache.clear();
}

SkeletonAnimationOperator* SkeletonAnimationOperator::sharedOperator() {
  static SkeletonAnimationOperator shared;
  return &shared;
}

// The rest comes on top of `seconds`: with 2 the whole sequence lasts 2.1.
engine::Action SkeletonAnimationOperator::CreateAnimationAction(std::string_view name, float seconds,
                                                                bool loop) {
  return act::seq{CreateAnimationActionNOReset(kRestAnimation, kRestSeconds, false),
                  CreateAnimationActionNOReset(name, seconds, loop)};
}

// The name is copied, as the text behind the view may be gone when the action runs. Playing starts
// without a loop, so the loop must be set after it. The wait lasts `seconds` whatever the
// animation's real length.
engine::Action SkeletonAnimationOperator::CreateAnimationActionNOReset(std::string_view name, float seconds,
                                                                       bool loop) {
  return act::seq{act::call([name = std::string(name), loop](Node& node) {
                    sharedOperator()->PlayAnimationND(&node, name);
                    sharedOperator()->SetLoopND(&node, loop);
                  }),
                  act::wait(seconds)};
}

engine::Action SkeletonAnimationOperator::createAniRemove() {
  return act::call([](Node& node) { sharedOperator()->removeAni(&node); });
}

void SkeletonAnimationOperator::PlayAnimationND(Node* node, std::string_view name) const {
  if (auto* skeleton = skeletonOf(node)) skeleton->PlayAnimation(name, false);
}

void SkeletonAnimationOperator::SetLoopND(Node* node, bool loop) const {
  if (auto* skeleton = skeletonOf(node)) skeleton->SetLoop(loop);
}

// Removes the skeleton that the node names as its own, which need not be the node itself.
void SkeletonAnimationOperator::removeAni(Node* node) const {
  if (auto* skeleton = skeletonOf(node)) skeleton->remove();
}

}  // namespace game
