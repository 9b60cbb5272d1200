#pragma once

#include <array>
#include <optional>

#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "DataContract.pb.h"
#include "engine/ui/TableView.h"

namespace game {

// The line-up before the fight of `now_fuben`: the battlefield with the enemy on it, the board on which the
// heroes are dragged to their places, and the players of whom one may lend his hero as a guest.
class TollGate3 : public engine::Layer, public engine::TableSource {
 public:
  enum Row {
    kRowBoard = 240,
    kRowSlot = 256,
    kRowClose = 260,
    kRowBoardFrame = 8055,
    kRowFriendPanel = 8057,
    kRowPanelTitle = 8058,
    kRowFoldPanel = 8059,
    kRowChosenFriend = 8062,
    kRowFight = 21000,
  };
  static constexpr int kSlots = 12;
  // Of the guest's figure, in his slot.
  static constexpr int kGuestTag = 100;

  TollGate3();
  ~TollGate3() override;
  static engine::Ref<TollGate3> create() { return engine::make<TollGate3>(); }
  bool init() override;
  // The running scene's line-up, or null.
  static TollGate3* shown();

  void enter_fuben();
  void close() { remove(); }
  // Opens or closes the panel of guests, and zooms the board with it.
  void ShowfrinedAnimation();
  void ShowMiniBk();

  // Draws the heroes and the guest on the board again.
  void tollgateupdate();
  void updateFightHeros() { tollgateupdate(); }
  void updateFriendsListView() { friends_->reload(); }
  // The guest's position in the list of fight friends, or -1.
  int GetSelectedCellidx() const;
  void dropGuest();
  // Counted row by row.
  engine::Node* slot(int index) const { return slots_[index]; }

  int rowCount(engine::TableView&) override;
  engine::Size rowSize(engine::TableView&, int row) override;
  engine::Ref<engine::TableCell> cellFor(engine::TableView&, int row, engine::TableCell*) override;

  void onEnter() override;
  void onExit() override;
  bool onTouchBegan(engine::Touch& touch) override;
  void onTouchMoved(engine::Touch& touch) override;
  void onTouchEnded(engine::Touch& touch) override;
  void onTouchCancelled(engine::Touch& touch) override;

 private:
  static constexpr int kNoSlot = -1;
  struct Guest {
    FriendInfo lender;
    int slot;
  };
  // What the finger that is down has picked up: a player out of the list, or a slot of the board.
  struct Drag {
    std::optional<FriendInfo> lender;
    engine::Ref<engine::Node> icon;
    int slot = kNoSlot;
  };

  void addBattlefield();
  void addCorner();
  void addFriendPanel();
  void addBoard();
  void _UpdateAllHeroUsed();
  void addFigure(int slot, const DBItem& hero, int index, int tag);

  engine::Point homeOf(int slot) const;
  int slotAt(engine::Point point) const;
  bool holdsGuest(int slot) const { return guest_ && guest_->slot == slot; }
  void chooseGuest(int row);
  void seatGuest(const FriendInfo& lender, int slot);
  void moveSlot(int from, int to);
  void endDrag();

  void Fight_type(const FightFriends& friends);

  const Rows rows_{this};
  int stage_ = -1;
  // The upper left corner of the player's area on the battlefield, and the scale that this is shown at.
  engine::Point areaCorner_;
  float fieldScale_ = 1;
  engine::Ref<engine::Node> foreground_, friendPanel_, boardFrame_, board_;
  engine::Ref<engine::TableView> friends_;
  std::array<engine::Ref<engine::Node>, kSlots> slots_;
  std::optional<Guest> guest_;
  std::optional<Drag> drag_;
  bool boardOnField_ = true;
};

}  // namespace game
