#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/Picture.h"

namespace engine {

// Pictures that a sprite shows one after another; the action `play` runs it.
class Animation : public Object {
 public:
  static Ref<Animation> create(std::vector<Ref<Picture>> frames, float delay, int loops = 1);
  // Cells `first` to `last` of a picture of equal cells, counted from 0, row by row from the top left. Cells
  // that the picture does not have are left out; null for a null picture or one smaller than a cell.
  static Ref<Animation> fromCells(const Ref<Picture>& picture, Size cell, int first, int last, float delay);

  const std::vector<Ref<Picture>>& frames() const { return frames_; }
  // Seconds for one frame.
  float delay() const { return delay_; }
  void setDelay(float seconds) { delay_ = seconds; }
  int loops() const { return loops_; }
  // Seconds for all loops.
  float duration() const { return delay_ * frames_.size() * loops_; }
  // Frames `first` to `last`, as far as they exist, at the same speed, once.
  Ref<Animation> slice(int first, int last) const;

 private:
  std::vector<Ref<Picture>> frames_;
  float delay_ = 0;
  int loops_ = 1;
};

// Animations by name.
class AnimationCache {
 public:
  // Reads an "_animate.plist" file, whose frames must be in `frames()` by now. A missing or damaged file adds
  // nothing, logs one warning and gives false.
  bool load(std::string_view name);
  // Null until loaded or added.
  Ref<Animation> get(std::string_view animationName) const;
  void add(std::string_view animationName, Ref<Animation> animation);
  void remove(std::string_view animationName);
  void clear();

 private:
  std::map<std::string, Ref<Animation>, std::less<>> animations_;
};

AnimationCache& animations();

}  // namespace engine
