#pragma once

#include <cstdint>
#include <functional>

#include "Classes/Layers/League/BeaconContainLayer.h"

namespace game {

// The column of buttons beside a member: what the player's post lets him do with that member, or on his own
// row, leaving. A finger elsewhere takes it away.
class AllianceMemberOperLayer : public engine::Layer {
 public:
  // Fails unless both are members.
  bool init(BeaconContainLayer& container, uint64_t targetId);

  // Adds the pointer at the member.
  void setPointPos(engine::Point point);

  bool onTouchBegan(engine::Touch& touch) override;

 private:
  using Action = void (AllianceMemberOperLayer::*)();

  void addButtons(int viewerPost);
  void createBtn(int row, Action action);
  void confirm(const char* questionKey, std::function<void()> send);
  bool checkPostLimit() const;
  // The handler of a request that moves the member to that post.
  std::function<void(const ErrorCodes&)> postChange(int newPost, const char* event);

  void touchQuit();
  void touchFriend();
  void touchSpeak();
  void touchPromChief();
  void touchProm();
  void touchKickOut();
  void touchDown();

  const Rows rows_{this};
  BeaconContainLayer* container_ = nullptr;
  LeagueMemberInfo target_;
  int buttonCount_ = 0;
  // Each request moves the member one post, so a second tap must send none.
  bool postIsChanging_ = false;
};

}  // namespace game
