#pragma once

#include <vector>

#include "Classes/Layers/Common/Toolkit/ListView.h"
#include "DataContract.pb.h"

namespace game {

// The cards of the heroes with whom a lord of the top list fights. A tap on one opens his details.
class PlayerUsedHeroLayer : public engine::Layer {
 public:
  static constexpr int kCloseRow = 2215;

  static engine::Ref<PlayerUsedHeroLayer> create(int touchPriority) {
    return engine::make<PlayerUsedHeroLayer>(touchPriority);
  }
  bool init(int touchPriority);

  // Fewer than four heroes narrow the panel.
  void loadData(const LadderTopUserInfo* info);
  void onCloseClick() { remove(); }

 private:
  void showDetails(int index) const;

  std::vector<FriendInfo> heroes_;
  engine::Ref<engine::Node> background_, title_, closeButton_;
  engine::Ref<ListView> list_;
};

}  // namespace game
