#pragma once

#include <functional>

#include "Classes/Layers/Common/Toolkit/NumInCircleNode.h"
#include "Classes/Layers/Common/Toolkit/TabRow.h"
#include "DataContract.pb.h"

namespace game {

class BeaconContainLayer;

// A page of the league's screens. It keeps no record of its own, but reads its container's.
class BeaconChildLayer : public engine::Layer {
 public:
  using Layer::init;
  using Layer::update;
  virtual bool init(BeaconContainLayer& container);
  // The container's records have changed.
  virtual void update() {}

 protected:
  BeaconContainLayer& container() const { return *container_; }

  const Rows rows_{this};

 private:
  BeaconContainLayer* container_ = nullptr;
};

// The league's screens, in a building's frame: it fetches all leagues and the player's own, and shows one
// page of them at a time.
class BeaconContainLayer : public engine::Layer {
 public:
  enum Page {
    kRanking = 10,
    kSearch = 11,
    kFounding = 12,
    kOwnLeague = 13,
    kApplications = 14,
    kTechnology = 15
  };

  static engine::Ref<BeaconContainLayer> create(int priority) {
    return engine::make<BeaconContainLayer>(priority);
  }
  // The one that is open, or null.
  static BeaconContainLayer* sharedMediator();
  bool init(int priority);

  // The leagues are ranked; among the members the player comes first, then the others by post.
  const LeagueMsg& leagues() const { return leagues_; }
  LeagueDetailInfo& league() { return league_; }
  // Null for anyone who is no member.
  LeagueMemberInfo* member(uint64_t id);
  LeagueMemberInfo* getMyLeagueInfo();
  bool mayAcceptMembers();
  bool isApply(int leagueId) const;

  void switchToLayer(int page);
  // Shows a change that was made to the stored records.
  void updatePage();
  // Over the page, centred, and with nothing beneath it in reach. It is to have `popUpPriority`.
  void showPopUp(engine::Node* popUp);
  int popUpPriority() const { return touchPriority() - 2; }

  // Each fetches the records again and then shows the page that it concerns.
  void onCreateLeague() { reloadAt(kRanking, true); }
  void onQuitLeague() { reloadAt(kRanking, true); }
  void onAcceptMember() { reloadAt(kApplications, false); }
  void onLeagueMemberChange() { reloadAt(kOwnLeague, false); }
  void onRefreshTec() { reloadAt(kTechnology, false); }
  void onApplyLeague(int leagueId, bool applied);

  // The reply handler of a page's request. A refusal is shown, and the records are fetched again once the
  // model's state has been read. `onAccepted` gets null when the screens have closed.
  static std::function<void(const ErrorCodes&)> whenAccepted(
      std::function<void(BeaconContainLayer*)> onAccepted);

  void onEnter() override;

 private:
  void reloadAt(Page page, bool rebuildTabs);
  void loadData(bool rebuildTabs);
  void buildTabs();
  void onTabClick(int page);
  bool hasTab(int page) const;
  bool isShown(int page) const;
  void requestLeagueMsg();
  void storeList(const LeagueMsg& reply);
  void storeDetail(const LeagueDetailMsg& reply);
  void showStored();
  void setLeagueRank();
  void setMyLeagueInfo();
  void setCheckNum();

  LeagueMsg leagues_;
  LeagueDetailInfo league_;
  // What has become of the two requests last sent.
  bool detailIsBack_ = false, failureWasShown_ = false;

  engine::Ref<engine::Menu> menu_;
  TabRow tabs_;
  bool hasMembersTabs_ = false;
  engine::Ref<BeaconChildLayer> page_;
  int pageToShow_ = kRanking;
  engine::Ref<NumInCircleNode> badge_;
};

// Tells the model which league the reply says that the player is in.
void bookMembership(const LeagueDetailMsg& reply);

}  // namespace game
