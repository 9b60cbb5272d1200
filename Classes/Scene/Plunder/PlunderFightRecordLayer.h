#pragma once

#include <cstdint>
#include <vector>

#include "Classes/Layers/Common/Toolkit/ListView.h"
#include "DataContract.pb.h"

namespace game {

// The raids that the player has made and suffered, each with its replay and, where it is open, revenge.
class PlunderFightRecordLayer : public engine::Layer {
 public:
  static engine::Ref<PlunderFightRecordLayer> create(int priority) {
    return engine::make<PlunderFightRecordLayer>(priority);
  }
  bool init(int priority);

  void onEnter() override;

 private:
  // Once, unless the list has grown old.
  void request();
  // The index is the record's in the server's list.
  void fillCell(engine::Node& cell, int index);
  void onWatchVideoClick(int index);
  // Asks first when revenge would end the player's shield.
  void onRevengeClick(uint64_t attackerId);
  void OnRevenge(uint64_t attackerId);

  std::vector<NET_Fight_Home_One> records_;
  engine::Ref<ListView> list_;
  engine::Ref<engine::Node> emptyHint_;
  bool requested_ = false;
};

}  // namespace game
