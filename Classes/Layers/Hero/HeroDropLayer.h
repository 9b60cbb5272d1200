#pragma once

#include <vector>

#include "Classes/Layers/Common/Toolkit/Rows.h"

namespace game {

// The pop-up that lists the open stages in which a hero or item can be won. A tap on one leads there.
class HeroDropLayer : public engine::Layer {
 public:
  enum Row { kBackground = 5504, kTitle = 5505, kChapterName = 5506, kStageName = 5507, kClose = 5508 };
  enum Text { kTextDropsNowhere = 2080, kTextNoStageOpen = 2081 };

  // Null, after a toast that says why, when there is no such stage. The caller places and adds it.
  static engine::Ref<HeroDropLayer> create(int itemId, int touchPriority);
  bool init(std::vector<int> stages, int touchPriority);

  // Whether any stage drops the item; if none does, a toast says so.
  static bool checkDrop(int itemId);
  // In ascending order.
  static std::vector<int> getopenTollGate(int itemId);

  void close() { remove(); }

 private:
  void fillRow(engine::Node& row, int index) const;

  const Rows rows_{this};
  std::vector<int> stages_;
  // The last stage that has entries left today; -1 for none.
  int marked_ = -1;
};

}  // namespace game
