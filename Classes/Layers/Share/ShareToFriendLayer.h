#pragma once

#include <deque>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "Classes/Bridge/ShareToFriend.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "engine/scene/Scene.h"

namespace game {

enum enmShareType {
  kShareLevel = 2,
  kSharePurpleHero = 3,
  kSharePurpleEquip = 4,
  kShareEvolution = 5,
  kShareRank = 6,
  kShareBuilding = 7,
};

// Offers to tell the player's friends of a success, with a text and a picture of this pop-up. It waits,
// empty, on its scene until the queue of pop-ups comes to it.
class ShareToFriendLayer : public engine::Layer {
 public:
  enum Row {
    kAvatarGround = 317,
    kCardPlace = 1222,
    kPanel = 1223,
    kClose = 1224,
    kSinaButton = 1226,
    kTencentButton = 1227,
    kSinaCaption = 1228,
    kTencentCaption = 1229,
    kText = 1230,
    kPlace = 1231,
    kWeChatButton = 1328,
    kWeChatCaption = 1329,
    kAwardsClaimed = 1333,
    kLevelGround = 10076,
    kLevel = 10077,
    kLevelPlace = 10078,
    kBuildingPlace = 10079,
    kPictureGround = 10080,
    kTextGround = 10081,
    kEquipmentPlace = 10082,
    kLogo = 10129,
  };
  static constexpr int kDefPriority = -9050;

  // Only a purple hero or piece of equipment is offered.
  static void shareItem(int itemId, int priority = kDefPriority);
  // The same for each item of a row of the award table; the pop-ups have the default priority.
  static void shareAward(int awardId, int priority = kDefPriority);
  static void sharePurpleHero(int itemId, int priority = kDefPriority);
  static void sharePurpleEquip(int itemId, int priority = kDefPriority);
  static void shareEvolution(int itemId, int priority = kDefPriority);
  static void shareRank(int rank, int priority = kDefPriority);
  // Closing this one brings the main screen's buttons back.
  static void shareBuild(int buildingId, int priority = kDefPriority);
  // Goes to the host at once, without pop-up or picture.
  static void shareInviteCode(ShareToFriend::EPlatform platform);

  static engine::Ref<ShareToFriendLayer> create(int priority, enmShareType type) {
    return engine::make<ShareToFriendLayer>(priority, type);
  }
  bool init(int priority, enmShareType type);
  ~ShareToFriendLayer() override;

  static void addToScene(ShareToFriendLayer* layer, int z);
  // The queue's turn has come: builds the oldest pop-up that is on the running scene.
  static void showShareLayer();
  void loadData();
  bool isShowEnable() const { return true; }

  // Rich text.
  void setLabel(std::string text) { text_ = std::move(text); }
  // What the picture shows.
  void showCard(int itemId) { heroItemId_ = itemId; }
  void setItem(int itemId) { equipmentId_ = itemId; }
  void setLvl(int level) { level_ = level; }
  void setBuild(int buildingId) { buildingId_ = buildingId; }

  // Runs when the player declines.
  void setCloseCallBack(std::function<void()> run) { onClose_ = std::move(run); }
  void Close();

 private:
  void addControls();
  void showAwardsClaimed();
  void addText();
  void addPicture();
  engine::Ref<engine::Node> createLevelPicture() const;
  void addBuildingPicture();

  void share(ShareToFriend::EPlatform platform);
  std::string getShareContent() const;
  // The name of the screenshot; empty when it could not be saved.
  std::string getFile();
  void showControls(bool shown);

  // Oldest first. An entry dies with its scene.
  static std::deque<engine::Weak<ShareToFriendLayer>> _lstQueueNode;

  const Rows rows_{this};
  enmShareType type_ = kShareLevel;
  std::string text_;
  int heroItemId_ = -1, equipmentId_ = -1, level_ = -1, buildingId_ = -1;
  std::function<void()> onClose_;
  std::vector<engine::Ref<engine::Node>> controls_;
  engine::Ref<engine::Label> awardsClaimed_;
  // Takes the controls' place in the screenshot.
  engine::Ref<engine::Node> logo_;
  bool holdsQueue_ = false;
};

// The text as a network is to get it: without colour tags and percent signs.
std::string shareContentFilter(std::string_view text);

}  // namespace game
