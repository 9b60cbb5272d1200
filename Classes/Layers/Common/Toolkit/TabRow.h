#pragma once

#include <functional>
#include <vector>

#include "Classes/Layers/Common/Toolkit/Rows.h"

namespace game {

// Toggle rows of which at most one is on. Each has the number of its page as its tag.
class TabRow {
 public:
  // A tap hands that number to `onTap`, which is to call `choose`.
  void addTab(int row, int page, engine::Menu& menu, std::function<void(int page)> onTap);
  void clear();

  // With `lock` the chosen tab takes no further taps. A page without a tab turns all off.
  void choose(int page, bool lock);

 private:
  std::vector<engine::Ref<engine::ToggleItem>> tabs_;
};

}  // namespace game
