/*
 * Puts a speaker's name on a small panel with its buttons and carries out the one that is tapped.
 * The name given to init is all that it knows of him, and both the private talk and the request go
 * by it.
 */
#include "Classes/Layers/Chat/AdFriend.h"

#include "Classes/Core/RenderHelpers.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Core/Toast.h"
#include "Classes/Layers/Chat/ChatLayer.h"
#include "Classes/Layers/Common/Texts/TypedText.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "analytics/Analytics.h"

namespace game {
namespace {

using namespace engine;

enum Row { kPanel = 294, kTalk = 295, kBefriend = 296, kClose = 297 };
constexpr int kTextAlreadyFriends = 1756;
constexpr float kNameHeight = 90;

const Handlers<AdFriend> handlers{{"AdFriend::Miyu", &AdFriend::Miyu},
                                  {"AdFriend::Addfriend", &AdFriend::Addfriend},
                                  {"AdFriend::close", &AdFriend::close}};

}  // namespace

bool AdFriend::init(const std::string& name, int priority) {
  Layer::init();
  name_ = name;
  setTouchPriority(priority);
  const Rows rows(this);
  const auto panel = rows.add(kPanel);
  panel->setCover(Cover::Box);
  const auto label = Label::create("", {.font = getDefaultFont(),
                                        .size = 30,
                                        .outline = {.width = 3},
                                        .box = {300, 0},
                                        .hAlign = HAlign::Center});
  showWithinBox(*label, name);
  addAt(*panel, label, {panel->size().width / 2, kNameHeight});
  rows.addAll({kTalk, kBefriend, kClose}, panel);
  return true;
}

void AdFriend::Miyu() {
  // Comes before close, which takes the layer from its parent. Under a parent that is no
  // ChatLayer, the pop-up just closes.
  if (auto* window = as<ChatLayer>(parent())) window->talkTo(name_);
  close();
}

void AdFriend::Addfriend() {
  if (GetPlayer()->GetFriendbyName(name_)) {
    toast(kTextAlreadyFriends);
  } else {
    // The pop-up closes without waiting for the reply, so the callback captures nothing of it.
    // Only a request that succeeded is counted.
    server().SendFriendRequestByName(name_, [](const ErrorCodes& error) {
      if (error == ERR_OK) analytics::AnalyticsSdk::onEvent("friend-invite", {{"from", "0"}});
    });
  }
  close();
}

}  // namespace game
