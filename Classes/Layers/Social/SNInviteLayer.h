#pragma once

#include <functional>
#include <vector>

#include "Classes/Layers/Common/Items/FlyItemGroup.h"
#include "Classes/Layers/Common/Toolkit/ListView.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "engine/ui/EditBox.h"

namespace game {

// One award for inviting friends: what it asks, what it gives, and the button that takes it.
class SNInviteAwardLayer : public engine::Node {
 public:
  static engine::Ref<SNInviteAwardLayer> create() { return engine::make<SNInviteAwardLayer>(); }

  // `rowId` is a row of the table of sign-in awards.
  void initActive(int rowId, int priority);
  // Runs when the award is taken.
  void setReceiveAwardCallBack(std::function<void()> run) { onReceived_ = std::move(run); }

 private:
  void initItem(int slot, int itemId, int count, int priority);
  void touchReceive();

  int rowId_ = 0;
  FlyItemGroup icons_;
  std::function<void()> onReceived_;
};

// The player's invitation code to share, a box for that of whoever invited him, and the awards still to come.
class SNInviteLayer : public engine::Layer {
 public:
  enum Row {
    kCode = 1052,
    kSina = 1078,
    kTencent = 1079,
    kWeChat = 1080,
    kInviterBox = 1081,
    kConfirm = 1082,
    kAwardText = 1151,
    kReceive = 1152,
    kAwardGround = 1273,
    kFirstItemPlace = 1274,
    kGround = 1275,
    kList = 1280,
    kEntry = 1284,
    kIconPlace = 1300,
    kListGround = 10118,
  };

  static engine::Ref<SNInviteLayer> create(int priority) { return engine::make<SNInviteLayer>(priority); }
  bool init(int priority);

  void initScrollView();

 private:
  void touchConfirm();
  void refresh();

  const Rows rows_{this};
  std::vector<int> awardRows_;
  engine::Ref<ListView> list_;
  engine::Ref<engine::EditBox> inviterBox_;
  engine::Ref<engine::Button> confirm_;
};

}  // namespace game
