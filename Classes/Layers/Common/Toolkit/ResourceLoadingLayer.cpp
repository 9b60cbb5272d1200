/*
 * Empties the shared caches, then loads the listed pictures and animations and reports progress to
 * a bar, if the layer has one. Each name ends in one counting method, either when its load calls
 * back or at once when its file is absent, so absent files do not hold up the end.
 */
#include "Classes/Layers/Common/Toolkit/ResourceLoadingLayer.h"

#include "Classes/Layers/Common/Toolkit/LoadingProgerssBar.h"
#include "engine/base/Files.h"
#include "engine/draw/Animation.h"
#include "engine/draw/Sheet.h"
#include "engine/media/SkeletonData.h"
#include "engine/scene/Actions.h"

namespace game {
namespace {

using engine::files;

constexpr double kFinishDelay = 0.01;

// Only neighbours are compared: A, A, B, A becomes A, B, A.
void dropAdjacentRepeats(std::vector<std::string>& names) {
  names.erase(std::unique(names.begin(), names.end()), names.end());
}

}  // namespace

bool ResourceLoadingLayer::isPngExist(std::string_view path) {
  if (files().exists(path)) return true;
  const size_t ending = path.find(".png");
  // A picture also counts as present when a .ctex file of the same name stands in for the .png.
  return ending != std::string_view::npos && files().exists(std::string(path.substr(0, ending)) + ".ctex");
}

void ResourceLoadingLayer::releaseResource() {
  engine::armatures().clear();
  engine::animations().clear();
  engine::frames().clear();
  // Comes last, so that pictures held only by the caches above are no longer in use.
  engine::pictures().removeUnused();
}

void ResourceLoadingLayer::_start() {
  releaseResource();
  dropAdjacentRepeats(pictureNames_);
  dropAdjacentRepeats(animationNames_);
  // Both counts are set before the first request, because absent files are counted while the loops
  // still run.
  loadedCount_ = 0;
  totalCount_ = static_cast<int>(pictureNames_.size() + animationNames_.size());
  if (totalCount_ == 0) return addCallback();

  const auto onLoaded = engine::guard(this, [this](const auto&) { addCallback(); });
  for (const std::string& name : pictureNames_) {
    isPngExist(name) ? engine::pictures().getLater(name, onLoaded) : addCallback();
  }
  for (const std::string& name : animationNames_) {
    files().exists(name) ? engine::armatures().getLater(name, onLoaded) : addCallback();
  }
}

void ResourceLoadingLayer::addCallback() {
  ++loadedCount_;
  if (auto* bar = child<LoadingProgerssBar>(kBarTag)) {
    bar->updatePercent(totalCount_ > 0 ? static_cast<float>(loadedCount_) / totalCount_ : 1);
  }
  // With nothing to load, the single call from _start() makes the count 1 and finishes too. The
  // equality holds for one call per run, so the listener is called once.
  if (loadedCount_ == std::max(totalCount_, 1) && onFinished_) {
    run(engine::act::seq{engine::act::wait(kFinishDelay), engine::act::call(onFinished_)});
  }
}

}  // namespace game
