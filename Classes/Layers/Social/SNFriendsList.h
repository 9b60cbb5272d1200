// The three lists of the friends' tab. Their actions name a player by his id, as a list may change under an
// open card or a request on its way.
#pragma once

#include <cstdint>

#include "Classes/Layers/Common/Toolkit/ListView.h"
#include "Classes/Layers/Social/UserDetailLayer.h"
#include "DataContract.pb.h"
#include "engine/ui/EditBox.h"

namespace game {

// Players' cards, two to a row.
class SNFriendsList : public engine::Layer {
 public:
  using Layer::init;
  virtual bool init(int priority);

  virtual void initFriendData() { list_->refresh(); }

 protected:
  virtual const FriendListMsg& getFrendList() const = 0;
  virtual engine::Ref<engine::Node> createShot(const FriendInfo& entry, engine::Size size, int priority) = 0;

  const Rows rows_{this};
  engine::Ref<ListView> list_;
};

// The player's friends.
class SNFriendsListGift : public SNFriendsList {
 public:
  static engine::Ref<SNFriendsListGift> create(int priority) {
    return engine::make<SNFriendsListGift>(priority);
  }
  bool init(int priority) override;

  void initFriendData() override;

 private:
  const FriendListMsg& getFrendList() const override;
  engine::Ref<engine::Node> createShot(const FriendInfo& entry, engine::Size size, int priority) override;

  void onHead(uint64_t id);
  void onDetailLayerClose(uint64_t id, SNFriendDetailLayer::CloseState choice);
  void homeFriend(uint64_t id);
};

// Strangers: some that the server suggests, or those found by name.
class SNFriendsListAdd : public SNFriendsList {
 public:
  static engine::Ref<SNFriendsListAdd> create(int priority) {
    return engine::make<SNFriendsListAdd>(priority);
  }
  bool init(int priority) override;

  void onEnter() override;

 private:
  const FriendListMsg& getFrendList() const override { return found_; }
  engine::Ref<engine::Node> createShot(const FriendInfo& entry, engine::Size size, int priority) override;

  void touchFind();
  void search();
  void showFound(const FriendListMsg& reply);
  void onAdd(uint64_t id);

  FriendListMsg found_;
  // The name last searched for. While it is empty, the server suggests somebody.
  std::string name_;
  engine::Ref<engine::EditBox> nameBox_;
};

// Those who ask for the player's friendship.
class SNFriendsListPass : public SNFriendsList {
 public:
  static engine::Ref<SNFriendsListPass> create(int priority) {
    return engine::make<SNFriendsListPass>(priority);
  }
  bool init(int priority) override;

  void initFriendData() override;

 private:
  const FriendListMsg& getFrendList() const override;
  engine::Ref<engine::Node> createShot(const FriendInfo& entry, engine::Size size, int priority) override;
};

}  // namespace game
