#pragma once

#include <functional>
#include <string>

#include "engine/draw/Sprite.h"
#include "engine/scene/Layer.h"
#include "engine/ui/TableView.h"

namespace game {

// One server of the list: its name and the sign of its state, on a ground that marks the chosen one.
class ServerListNode : public engine::Node {
 public:
  static constexpr int kStateRow = 25;

  static engine::Ref<ServerListNode> create(int priority, std::function<void()> onTap) {
    return engine::make<ServerListNode>(priority, std::move(onTap));
  }
  bool init(int priority, std::function<void()> onTap);

  void setServerName(const std::string& name);
  void setServerState(int status);

  bool onTouchBegan(engine::Touch& touch) override { return isHitAt(touch.location); }
  void onTouchEnded(engine::Touch& touch) override;

 private:
  engine::Ref<engine::Sprite> background_;
  std::function<void()> onTap_;
};

// The directory's servers, two to a row. A tap chooses one and returns to the screen that opened the list.
class ServerListLayer : public engine::Layer, public engine::TableSource {
 public:
  static engine::Ref<ServerListLayer> create(int priority) { return engine::make<ServerListLayer>(priority); }
  bool init(int priority);

  void setAccountLayer(bool returnsToAccount) { returnsToAccount_ = returnsToAccount; }
  void goBackLogonLayer();

  int rowCount(engine::TableView&) override;
  engine::Size rowSize(engine::TableView&, int row) override;
  engine::Ref<engine::TableCell> cellFor(engine::TableView&, int row, engine::TableCell* spare) override;

 private:
  void callBackServerListNodeClick(const std::string& name);

  bool returnsToAccount_ = false;
};

}  // namespace game
