#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Layer.h"

namespace game {

// The base of screens that load pictures and skeletons ahead, on a worker. Fill both lists and `onFinished_`,
// add a LoadingProgerssBar with the tag `kBarTag` to show the progress, and call `_start`.
class ResourceLoadingLayer : public engine::Layer {
 public:
  static constexpr int kBarTag = 2;

  // Whether the picture is there, or its compressed twin.
  static bool isPngExist(std::string_view path);
  // Empties the caches of pictures, frames, animations and skeletons. Living nodes keep what they show.
  static void releaseResource();

 protected:
  // A missing file counts as loaded, so `onFinished_` always runs, once.
  void _start();

  std::vector<std::string> pictureNames_;
  std::vector<std::string> animationNames_;
  std::function<void()> onFinished_;

 private:
  void addCallback();

  int loadedCount_ = 0;
  int totalCount_ = 0;
};

}  // namespace game
