#pragma once

#include <optional>

#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Scene/City/MapView.h"
#include "DataContract.pb.h"
#include "engine/draw/Label.h"
#include "engine/scene/Layer.h"
#include "engine/scene/Scene.h"

namespace game {

// A visit to a friend's city. The player looks around, and may take a share from each lumber yard and quarry,
// a few times a day.
class FriendHomeLayer : public engine::Layer {
 public:
  // With the resource bar and the player's own avatar. Both records are copied.
  static engine::Ref<engine::Scene> scene(const FriendInfo& host, const CityInfoResult& city);
  static engine::Ref<FriendHomeLayer> create(const FriendInfo& host, const CityInfoResult& city) {
    return engine::make<FriendHomeLayer>(host, city);
  }
  bool init(const FriendInfo& host, const CityInfoResult& city);

  // A building's tag in it is its create id.
  engine::Node* getHomeContainer() const { return container_; }
  // Null for none.
  const DBBuild* getFriendBuildingByCreateId(int createId) const;
  // The key of the building that covers the cell, and that of the cell at a point of the container; -1 for
  // none.
  int getBuildingKeyByPosIndex(int row, int col) const;
  int getTouchPointGridIndex(engine::Point point) const;

  // Tells the player if there is nothing to collect.
  void clientFriendCollect(int createId);

  // Whether one of its buildings, or its sign, lies at this point of the screen.
  bool hasBuildingAt(engine::Point place) const { return buildingAt(place).has_value(); }

  void controlCallBackGoBack();
  void controlCallBackNextFriend();
  void controlCallBackMyFriend();

  void onExit() override;
  void onTouchesBegan(engine::Touches touches) override;
  void onTouchesMoved(engine::Touches touches) override { view_.follow(touches); }
  void onTouchesEnded(engine::Touches touches) override;
  void onTouchesCancelled(engine::Touches touches) override;

 private:
  uint64_t hostId() const { return host_.info().id(); }
  void InitFriendInfoUI();
  void freshHomeLayer();
  engine::Ref<engine::Node> createBuildingNode(const DBBuild& building);
  engine::Point getpointbyindex(int row, int col) const;
  // The create id.
  std::optional<int> buildingAt(engine::Point place) const;

  // The position in the friend list that was last visited by the button; it outlives the visit.
  static inline int nextFriendIndex_ = 0;

  const Rows rows_{this};
  FriendInfo host_;
  CityInfoResult city_;
  engine::Ref<engine::Node> container_;
  engine::Ref<engine::Label> collectionsLeft_;
  MapView view_;
  // The building on which a single finger has landed.
  std::optional<int> touched_;
};

}  // namespace game
