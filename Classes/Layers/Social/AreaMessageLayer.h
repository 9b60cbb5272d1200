#pragma once

#include <cstdint>
#include <vector>

#include "Classes/Object/Player/PlayerChat.h"
#include "engine/ui/EditBox.h"
#include "engine/ui/TableView.h"

namespace game {

// The messages exchanged with one player nearby, as a column of speech bubbles. While it is shown, what he
// writes does not count as unread.
class AreaMessageTable : public engine::Layer, public engine::TableSource {
 public:
  static engine::Ref<AreaMessageTable> create(int64_t partnerId) {
    return engine::make<AreaMessageTable>(partnerId);
  }
  bool init(int64_t partnerId);

  // Reads the model again and shows the newest.
  void reload();

  void onEnter() override;
  void onExit() override;

  int rowCount(engine::TableView&) override { return static_cast<int>(messages_.size()); }
  engine::Size rowSize(engine::TableView&, int row) override;
  engine::Ref<engine::TableCell> cellFor(engine::TableView&, int row, engine::TableCell*) override;

 private:
  struct Measured {
    AreaMessage message;
    float textHeight;
  };

  int64_t partnerId_ = 0;
  std::vector<Measured> messages_;
  engine::Ref<engine::TableView> table_;
};

// The dialog around that column, with a box to write in. Nothing beneath it reacts.
class AreaMessageLayer : public engine::Layer {
 public:
  enum Row {
    kPanel = 7000,
    kBox = 7002,
    kBoxCaption = 7003,
    kSend = 7004,
    kSentText = 7005,
    kReceivedText = 7006,
    kTitle = 7007,
    kClose = 7008,
    kSentBubble = 8074,
    kReceivedBubble = 8075,
  };

  static engine::Ref<AreaMessageLayer> create(const PlayerAreaData& partner, int priority) {
    return engine::make<AreaMessageLayer>(partner, priority);
  }
  bool init(const PlayerAreaData& partner, int priority);
  // Closes the running scene's dialog, if it has one.
  static void Close();

  // Sends what is in the box.
  void OK();
  void CloseSelf() { Close(); }
  void refresh() { table_->reload(); }

 private:
  PlayerAreaData partner_;
  engine::Ref<engine::EditBox> box_;
  engine::Ref<AreaMessageTable> table_;
};

// Refreshes the open dialog, whoever it is with; without one, `open` opens the talk with that player. Null
// when there is no dialog afterwards.
AreaMessageLayer* Create_Area_Message(const PlayerAreaData& partner, bool open);

}  // namespace game
