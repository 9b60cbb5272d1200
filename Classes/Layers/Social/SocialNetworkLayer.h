#pragma once

#include <string>

#include "Classes/Layers/Common/Toolkit/TabRow.h"

namespace game {

// The social screen: friends, mail, the players nearby and the records of raids, each behind a tab that shows
// whether there is news.
class SocialNetworkLayer : public engine::Layer {
 public:
  enum Row {
    kPanel = 1020,
    kClose = 1021,
    kFriendsTab = 1022,
    kMailTab = 1023,
    kPlace = 1289,
    kMailBadge = 1332,
    kNearbyBadge = 1335,
    kNearbyTab = 6016,
    kRaidsTab = 10120,
    kRaidBadgePlace = 10121,
  };
  enum Page { kFriends = 0, kMail = 1, kNearby = 2, kRaids = 3 };
  static constexpr int kUsualPriority = -128;

  // Fills the screen and hides the head-up buttons. The caller adds it with scene_tag::kSocial. Whatever the
  // priority, its pages work at 0.
  static engine::Ref<SocialNetworkLayer> create(int priority = kUsualPriority);
  // The same, but open at the search for friends.
  static engine::Ref<SocialNetworkLayer> createWithFind(int priority = kUsualPriority);
  // The one that is open, or null.
  static SocialNetworkLayer* sharedMediator();
  bool init() override;

  void switchToLayer(int page);
  // Null when another one is shown.
  template <class T>
  T* page() const {
    return engine::as<T>(page_.get());
  }
  // Gives way to the private chat with that player, if the main screen runs.
  void chatFriend(const std::string& name);
  void refreshNearbyBadge();

  void onCloseClick();
  void onExit() override;

 private:
  void onLableChange(int page);
  void refreshMailBadge();
  void refreshRaidBadge();

  const Rows rows_{this};
  TabRow tabs_;
  int shownPage_ = -1;
  engine::Ref<engine::Node> page_;
};

// Adds the row to `parent` under that tag, or takes it away.
void showBadge(engine::Node& parent, int row, int tag, bool shown, int z = 0);

}  // namespace game
