#pragma once

#include <vector>

#include "Classes/Layers/Common/Toolkit/ListView.h"
#include "DataContract.pb.h"

namespace game {

// The ladder screen's third page: the player's latest ladder fights, each with a button that plays it again.
class ChallengeRecordLayer : public engine::Layer {
 public:
  static engine::Ref<ChallengeRecordLayer> create(int touchPriority) {
    return engine::make<ChallengeRecordLayer>(touchPriority);
  }
  bool init(int touchPriority);

  void loadData();
  // The page asks again when it is next shown.
  void needReloadData() { loaded_ = false; }
  void onEnter() override;

 private:
  // The index is the record's in the server's list.
  engine::Ref<engine::Node> createRecordInfoNode(int index, const NetPVPLadder_One* record,
                                                 engine::Size size);
  void onWatchFightClick(int index);

  std::vector<NetPVPLadder_One> records_;
  engine::Ref<ListView> list_;
  engine::Ref<engine::Node> emptyHint_;
  bool loaded_ = false;
};

}  // namespace game
