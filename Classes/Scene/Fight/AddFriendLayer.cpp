/*
 * Builds a modal card with two buttons from a layout file. Both buttons end in close(), which runs
 * the callback given by setCallback() and then removes the layer; the add button first sends the
 * friend request by the name that init() stored.
 */
#include "Classes/Scene/Fight/AddFriendLayer.h"

#include "Classes/Core/RenderHelpers.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Core/SoundSystem.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Scene/Fight/Fightfriend.h"
#include "engine/ui/WidgetLayer.h"

namespace game {
namespace {

constexpr char kLayout[] = "ui/layers/FightResultLayer/add_friend_layer.json";
// Ahead of the fight's menu.
constexpr int kPriority = -2;
constexpr int kCancelSound = 20;

}  // namespace

bool AddFriendLayer::init(const FriendInfo* friendInfo) {
  Layer::init();
  name_ = friendInfo->info().name();
  const auto layout = engine::WidgetLayer::create(createWidgetFromJsonFile(kLayout));
  engine::Widget* addButton = layout->find("add_button");
  engine::Widget* cancelButton = layout->find("cancel_button");
  // Both buttons are required, since there would be no way out of a modal layer without them. A
  // layout without the panel merely shows no card.
  if (!addButton || !cancelButton) return false;

  makeModal(*this, kPriority);
  addShade(*this);
  add(layout);
  if (engine::Widget* panel = layout->find("friend_info_panel")) {
    addAt(*panel, Fightfriend::create(friendInfo), panel->size().center());
  }
  // Not as clicks, for each has a sound of its own.
  addButton->onTouch([this](engine::Widget&, int event) {
    if (event == engine::Widget::Ended) onAddFriendClick();
  });
  cancelButton->onTouch([this](engine::Widget&, int event) {
    if (event == engine::Widget::Ended) onCancelClick();
  });
  return true;
}

void AddFriendLayer::onAddFriendClick() {
  server().SendFriendRequestByName(name_, [](const ErrorCodes&) {});
  close();
  playSound(sound_id::kTap);
}

void AddFriendLayer::onCancelClick() {
  close();
  playSound(kCancelSound);
}

void AddFriendLayer::close() {
  // The member is emptied before the call, so a callback that leads back here does not run again.
  if (const auto run = std::exchange(onClose_, nullptr)) run();
  remove();
}

}  // namespace game
