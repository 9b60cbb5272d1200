/*
 * Lets the player arrange his heroes on a board of twelve slots, seat one friend's hero among them
 * and start the fight. His own heroes stand in the HEROUSED bag and are read from it at each
 * redraw, while the guest exists only in `guest_` and is drawn on top by tollgateupdate. A touch
 * fills `drag_`, and its end leads to moveSlot or seatGuest, which change the bag or the guest and
 * redraw. enter_fuben runs the checks, then Fight_type hands a cleared stage to star_fight and
 * sends any other to the server, whose reply goes to onFought.
 */
#include "Classes/Layers/Campaign/TollGate3.h"

#include "Classes/Bridge/AnalyticsHelper.h"
#include "Classes/Core/Hooks/Campaign.h"
#include "Classes/Core/InfoLog.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/PopUpHold.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Core/SoundSystem.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Campaign/TollGate1.h"
#include "Classes/Layers/Campaign/TollGate2.h"
#include "Classes/Layers/Common/Maps/MapNode.h"
#include "Classes/Layers/Common/Toolkit/Handlers.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Hero/GroupLayer.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Fight/HeroFormulas.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/Payment.h"
#include "Classes/Object/Player/PlayerFights.h"
#include "Classes/Object/Unit/Hero.h"
#include "Classes/Rules/Formation.h"
#include "Classes/Scene/Fight/EnterFight.h"
#include "Classes/Scene/Fight/Fightfriend.h"
#include "engine/base/Notices.h"
#include "engine/draw/ColorLayer.h"
#include "engine/scene/Actions.h"

namespace game {
namespace {

using namespace engine;

enum Tag { kForegroundTag = 9, kFriendPanelTag = 10, kBoardTag = 13, kListTag = 123, kChosenTag = 9001 };
constexpr int kCornerZ = 1, kMenuZ = 2, kForegroundZ = 10, kBoardZ = 10, kFigureZ = 100, kDialogZ = 100;
constexpr int kBlockPriority = -7498, kPriority = -7500, kFoldPriority = -7501, kButtonPriority = -7502;
constexpr int kTextNoHeroes = 1784;

constexpr Point kFigurePlace{49.5, 49.5};
constexpr float kFigureScale = 2;
constexpr Point kBoardOffset{-7, 12}, kZoomedPlace{360, 573};
constexpr float kZoomedScale = 1.4f;
constexpr int kFieldOpacity = 100;
constexpr double kZoomSeconds = 0.5;

constexpr Size kListSize{285, 550}, kFirstCell{300, 75}, kCell{300, 85};
constexpr Point kListPlace{13, 560};
// A finger that moves further sideways pulls the hero out of the list.
constexpr float kPullDistance = 2;

const MenuHandlers<TollGate3> menuHandlers{{"TollGate3::enter_fuben", &TollGate3::enter_fuben},
                                           {"TollGate3::close", &TollGate3::close}};
const Handlers<TollGate3> handlers{{"TollGate3::Showfrined", &TollGate3::ShowfrinedAnimation},
                                   {"TollGate3::MiniBk", &TollGate3::ShowMiniBk}};

// With no line-up open the hook does nothing, and the update flag stays as it was.
const FillHooks fill([] {
  hook::dropAssistingFriend = [] {
    TollGate3* lineUp = TollGate3::shown();
    if (!lineUp) return;
    lineUp->dropGuest();
    GetPlayer()->SetUpdate(kUpdateFightFriends, true);
  };
});

// Slots count row by row, so slot kFormationColumns + 1 is row 1, column 1.
GridPos cellOfSlot(int slot) { return {slot / kFormationColumns, slot % kFormationColumns}; }

int heroIdOf(const DBItem& hero) { return GetTable().item.row(static_cast<int>(hero.tableid())).linkId; }

// The player's own hero who stands there, or null.
const DBItem* heroOn(int slot) {
  // The bag stores a position as the key of its cell, so the slot is converted before the
  // comparison. Nothing is cached: each call sees the bag as it stands.
  for (const DBItem& hero : GetPlayer()->getBag(HEROUSED)->items())
    if (PlayerBags::GetItemExData(&hero, HEDT_POSITION) == cellKey(cellOfSlot(slot))) return &hero;
  return nullptr;
}

// The hero is named by his bag index and the target by its cell. What becomes of another hero on
// that cell is left to Swap_Hero, so moveSlot moves only one of the two.
void moveHero(const DBItem& hero, int slot) {
  const GridPos cell = cellOfSlot(slot);
  GetPlayer()->Swap_Hero(static_cast<int>(hero.bagindex()), cell.row, cell.col);
}

void setMapCloseEnabled(bool enabled) {
  if (TollGate1* map = TollGate1::shown()) map->setCloseEnabled(enabled);
}

// He has fought for the player, and must rest.
void dismiss(const FriendInfo& guest) {
  // The caller must pass a copy and not a row of the list, because the id is read again after a
  // row has been deleted.
  GamePlayer& player = *GetPlayer();
  // Runs from the last row to the first, so that a deletion can't shift a row that is still to be
  // checked.
  for (int row = player.GetFightFriendsCount() - 1; row >= 0; --row)
    if (player.GetFightFriend(row)->info().id() == guest.info().id()) player.DeleteFightFriend(row);
}

// Only an error about the guest is dealt with here. The list of friends is fetched anew and the
// guest dropped, so that the next attempt starts from a current list. If the fetch fails too, both
// stay as they are.
void onFightRefused(ErrorCodes error) {
  if (error != ERR_FIGHT_FRIEND_ERROR) return;
  server().GetFightFriendList(0, [](const FriendListMsg& reply) {
    if (reply.error() != ERR_OK) return;
    GetPlayer()->InitFightFriends(reply);
    if (TollGate3* lineUp = TollGate3::shown()) lineUp->dropGuest();
  });
}

// Runs when the server answers, by which time the line-up may be closed, so it works from the
// values the callback kept and not from the layer.
void onFought(int stageId, const std::optional<FriendInfo>& guest, const FubenResult& reply) {
  const bool accepted = reply.error() == ERR_OK;
  // An accepted fight locks the map's close button, and a refused one frees it.
  setMapCloseEnabled(!accepted);
  if (!accepted) return onFightRefused(reply.error());
  // The guest is used up only by a fight that was accepted. `guest` is the callback's own copy, so
  // it remains valid for EnterFight after his row is gone.
  if (guest) dismiss(*guest);
  EnterFight(stageId, &reply, guest ? &*guest : nullptr, false);
  AnalyticsHelper::onStage(0, stageId, GetPlayer()->level(), reply.fightreturn().resulttype());
}

}  // namespace

TollGate3::TollGate3() { logInfo("TollGate3 has create!"); }

TollGate3::~TollGate3() { logInfo("TollGate3 has Destroy!"); }

// The line-up is looked up as a child of the map, so it has to be added to TollGate1 under this
// tag to be found.
TollGate3* TollGate3::shown() {
  const TollGate1* map = TollGate1::shown();
  return map ? map->child<TollGate3>(scene_tag::kLineUp) : nullptr;
}

bool TollGate3::init() {
  Layer::init();
  // Taken once, so that the field, the checks and the fight speak of the same stage even if
  // `now_fuben` changes.
  stage_ = now_fuben;
  add(ColorLayer::create({0, 0, 0}));
  makeModal(*this, kPriority);
  setTouch(TouchMode::Single);
  // The order matters: addBattlefield finds the corner and scale that addBoard needs, and both the
  // board and the friend panel are hung into `foreground_`.
  addBattlefield();
  addCorner();
  foreground_ = Node::create();
  foreground_->setSize(size());
  add(foreground_, kForegroundZ, kForegroundTag);
  addBoard();
  addFriendPanel();
  notices().observe(this, notice::kStateRead, [this] { tollgateupdate(); });
  return true;
}

void TollGate3::addBattlefield() {
  const int fightId = GetTable().stage.row(stage_).fightId;
  const fightRecord& fight = GetTable().fight.row(fightId);
  const auto map = MapNode::create(fight.mapFile);
  const auto field = Node::create();
  field->setSize(map->size());
  field->add(map);
  // The smaller ratio makes the whole map fit: 1000 by 500 in a layer of 800 by 600 gives min(0.8,
  // 1.2) = 0.8. A map without a size keeps the scale of 1, which avoids a division by zero.
  if (map->size().width > 0 && map->size().height > 0)
    fieldScale_ = std::min(size().width / map->size().width, size().height / map->size().height);
  field->setScale(fieldScale_);
  addAt(*this, field, size().center());

  const Size cell = map->getHeroContentSize();
  for (const PreviewUnit& unit : GetFightHero(fightId))
    field->add(Hero::create(unit.heroId, unit.row, unit.col, unit.owner, cell, field, fightId));

  // An origin that lacks one of its two numbers counts as row 0, column 0.
  const GridPos origin =
      fight.playerOrigin.size() < 2 ? GridPos{} : GridPos{fight.playerOrigin[0], fight.playerOrigin[1]};
  // Has to follow the scaling and placing of the field, which toWorld takes into account. Rows
  // count downwards from the map's upper edge: with a height of 600, cells of 100 by 100 and an
  // origin at row 2, column 3, the point on the field is 300, 400.
  areaCorner_ = field->toWorld({cell.width * static_cast<float>(origin.col),
                                map->size().height - cell.height * static_cast<float>(origin.row)});
}

void TollGate3::addCorner() {
  const auto corner = Layer::create();
  add(corner, kCornerZ, head_up_tag::kCampaignBackground);
  rows_.add(kRowFight, addMenu(corner, kButtonPriority, kMenuZ, head_up_tag::kCampaignCorner),
            {.tag = TollGate1::kCornerButtonTag});
  TollGate1::showStamina(*corner);
  // The holder is there only after showStamina has filled the corner. Its parts get the priority
  // of the buttons beside them.
  for (Node* part : corner->child(head_up_tag::kCampaignStaminaHolder)->children())
    part->setTouchPriority(kButtonPriority);
  rows_.add(kRowClose, addMenu(corner, kButtonPriority, kMenuZ));
}

void TollGate3::addFriendPanel() {
  friendPanel_ = rows_.add(kRowFriendPanel, foreground_, {.tag = kFriendPanelTag});
  // The horizontal scale is also the panel's state: 0 means closed, and onEnter,
  // ShowfrinedAnimation and onTouchBegan all read it.
  friendPanel_->setScaleX(0);
  // The height that the friends don't fill is cut from the panel and the list alike. Three friends
  // take 3 * 85 = 255 of 550, so 295 is cut; seven would take 595, and nothing is.
  const float unused = std::max(
      kListSize.height - static_cast<float>(GetPlayer()->GetFightFriendsCount()) * kCell.height, 0.0f);
  friendPanel_->setSize({friendPanel_->size().width, friendPanel_->size().height - unused});
  rows_.add(kRowFoldPanel, friendPanel_, {.priority = kFoldPriority})->setRotation(90);
  rows_.add(kRowPanelTitle, friendPanel_)->setRotation(270);

  friends_ = TableView::create({kListSize.width, kListSize.height - unused}, this);
  // The layer receives the touches and passes them on, because it must tell a hero being pulled
  // out from a list being scrolled.
  friends_->setTouch(TouchMode::Off);
  friends_->onCellTouched([this](TableCell& cell) { chooseGuest(cell.row()); });
  // The list hangs by its upper left corner, so it moves down by as much as the panel has lost,
  // and its distance from the panel's top stays the same.
  addAt(*friendPanel_, friends_, kListPlace - Point(0, unused), {0, 1}, kFigureZ, kListTag);
}

void TollGate3::addBoard() {
  boardFrame_ = rows_.add(kRowBoardFrame, foreground_, {.position = areaCorner_ + kBoardOffset});
  boardFrame_->setOpacity(0);
  boardFrame_->setScale(fieldScale_);
  board_ = rows_.add(kRowBoard, boardFrame_, {.z = kBoardZ, .tag = kBoardTag});
  _UpdateAllHeroUsed();
}

void TollGate3::onEnter() {
  Layer::onEnter();
  // Opens the panel on the first entry; one that is already open would be closed by this toggle.
  if (friendPanel_->scaleX() == 0) ShowfrinedAnimation();
}

void TollGate3::onExit() {
  // The end of the touch may not arrive once the layer has left, and a drag left behind would make
  // onTouchBegan refuse the next finger.
  endDrag();
  Layer::onExit();
}

// The columns share the board's width less a margin of 15 on either side, and row 0 is the
// topmost. On a board 330 wide with four columns, column 1 would begin at 1 * 300 / 4 + 15 = 90.
Point TollGate3::homeOf(int slot) const {
  const auto [width, height] = board_->size();
  const GridPos cell = cellOfSlot(slot);
  return {static_cast<float>(cell.col) * (width - 30) / kFormationColumns + 15,
          height - static_cast<float>(cell.row + 1) * (height - 28) / kFormationRows - 9};
}

void TollGate3::_UpdateAllHeroUsed() {
  // The front row is laid first, or its plumes would cover the names of those behind.
  for (int slot = kSlots; slot-- > 0;) {
    // The nodes are replaced together with the figures in them, so a slot should be remembered by
    // its number, as `drag_` does, and not by its node.
    if (slots_[slot]) slots_[slot]->remove();
    slots_[slot] = rows_.add(kRowSlot, board_, {.position = homeOf(slot), .z = kFigureZ, .tag = slot});
    if (const DBItem* hero = heroOn(slot)) {
      const int index = static_cast<int>(hero->bagindex());
      addFigure(slot, *hero, index, index);
    }
  }
}

void TollGate3::tollgateupdate() {
  // A refused move may have brought a hero back to the guest's place.
  if (guest_ && heroOn(guest_->slot)) guest_.reset();
  _UpdateAllHeroUsed();
  // Comes after the slots are made anew, since the figure hangs in one of them. The guest has no
  // index in the player's bag, hence the -1.
  if (guest_) addFigure(guest_->slot, guest_->lender.hero(), -1, kGuestTag);
}

void TollGate3::addFigure(int slot, const DBItem& hero, int index, int tag) {
  // A hero without a table row or a figure leaves his slot looking empty, though heroOn still
  // finds him there.
  const itemRecord* item = GetTable().item[static_cast<int>(hero.tableid())];
  const Ref<Hero> figure = item ? Hero::create(item->linkId) : nullptr;
  if (!figure) return;
  // The enemy stands on the left.
  figure->playDefaultAnimate(kLeft);
  figure->setScale(kFigureScale);
  addAt(*slots_[slot], figure, kFigurePlace, {0.5, 0.5}, kFigureZ, tag);
  GroupLayer::zhengrongname(item, index, figure, levelOf(hero));
}

void TollGate3::ShowfrinedAnimation() {
  // In mid-animation the scale lies between 0 and 1 and would be read as open, so a call during
  // that time is dropped.
  if (friendPanel_->hasActions()) return;
  const bool open = friendPanel_->scaleX() > 0;
  if (open) notices().post(notice::kGuideClose);
  // The open panel would cover nothing of a zoomed board, and the closed one nothing of the field.
  boardOnField_ = !open;
  // ShowMiniBk turns `boardOnField_` round, so the value set just before decides the direction: an
  // opening panel sets true and zooms the board in, wherever the player had put it.
  ShowMiniBk();
  friendPanel_->run(
      act::expOut(open ? act::scaleTo(kZoomSeconds, 0, 1) : act::backOut(act::scaleTo(kZoomSeconds, 1, 1))));
}

void TollGate3::ShowMiniBk() {
  const bool zoomIn = boardOnField_;
  boardOnField_ = !zoomIn;
  board_->stopActions();
  board_->run(act::fadeTo(kZoomSeconds, zoomIn ? 255 : kFieldOpacity));
  // Stops an earlier zoom before both new actions start. Between the two, the stop would cancel
  // the move.
  boardFrame_->stopActions();
  boardFrame_->run(
      act::expOut(act::moveTo(kZoomSeconds, zoomIn ? kZoomedPlace : areaCorner_ + kBoardOffset)));
  boardFrame_->run(act::expOut(act::scaleTo(kZoomSeconds, zoomIn ? kZoomedScale : fieldScale_)));
}

int TollGate3::rowCount(TableView&) { return GetPlayer()->GetFightFriendsCount(); }

Size TollGate3::rowSize(TableView&, int row) { return row == 0 ? kFirstCell : kCell; }

Ref<TableCell> TollGate3::cellFor(TableView&, int row, TableCell*) {
  const auto cell = TableCell::create();
  cell->add(Fightfriend::create(GetPlayer()->GetFightFriend(row)), 1);
  // The mark is part of the cell, so a change of guest shows in the list only after a reload.
  if (row == GetSelectedCellidx()) rows_.add(kRowChosenFriend, cell, {.z = kForegroundZ, .tag = kChosenTag});
  return cell;
}

int TollGate3::GetSelectedCellidx() const {
  // The lender is sought by id, because a row number would go stale when the list is fetched again
  // or a friend is dismissed.
  for (int row = 0; guest_ && row < GetPlayer()->GetFightFriendsCount(); ++row)
    if (GetPlayer()->GetFightFriend(row)->info().id() == guest_->lender.info().id()) return row;
  return -1;
}

void TollGate3::chooseGuest(int row) {
  const FriendInfo* lender = GetPlayer()->GetFightFriend(row);
  if (!lender) return;
  // Tapping the chosen friend again sends the guest away.
  if (row == GetSelectedCellidx()) {
    guest_.reset();
    tollgateupdate();
    return friends_->reload(KeepOffset);
  }
  // Takes the first slot without a hero of the player's own. The present guest's slot counts as
  // free, since a new guest replaces him. On a full board the tap changes nothing.
  for (int slot = 0; slot < kSlots; ++slot)
    if (!heroOn(slot)) return seatGuest(*lender, slot);
}

void TollGate3::seatGuest(const FriendInfo& lender, int slot) {
  guest_ = Guest{lender, slot};
  tollgateupdate();
  friends_->reload(KeepOffset);
  // The guest was picked from the open panel, so the toggle closes it.
  ShowfrinedAnimation();
  playHeroSound(heroIdOf(guest_->lender.hero()));
}

void TollGate3::dropGuest() {
  // Cleared first, because the list and the board both read `guest_` while they are redrawn.
  guest_.reset();
  updateFriendsListView();
  tollgateupdate();
}

int TollGate3::slotAt(Point point) const {
  for (int slot = 0; slot < kSlots; ++slot) {
    // The carried slot follows the finger and would hide the one beneath it, so it is passed over.
    // A hero dropped on his own place therefore has no target and simply goes home.
    const bool carried = drag_ && drag_->slot == slot;
    if (!carried && slots_[slot]->worldBox().contains(point)) return slot;
  }
  return kNoSlot;
}

bool TollGate3::onTouchBegan(Touch& touch) {
  if (drag_) return false;
  Drag drag;
  if (friendPanel_->scaleX() > 0 && friends_->window().contains(touch.location)) {
    friends_->onTouchBegan(touch);
    // Copied, because the list may be fetched anew while the finger is down. Where there is no
    // friend under the finger, only the list gets the touch.
    if (const FriendInfo* lender =
            GetPlayer()->GetFightFriend(friends_->rowAt(touch.in(friends_->container()))))
      drag.lender = *lender;
  } else if (const int slot = slotAt(touch.location); slot != kNoSlot && (holdsGuest(slot) || heroOn(slot))) {
    drag.slot = slot;
    slots_[slot]->setZ(kFigureZ + 1);
  }
  // Kept even if nothing was picked up, since its presence is what turns a second finger away.
  drag_ = std::move(drag);
  return true;
}

void TollGate3::onTouchMoved(Touch& touch) {
  if (!drag_) return;
  // The list scrolls until a hero has been pulled out, and after that only while the finger is
  // over it.
  if (!drag_->icon || friends_->window().contains(touch.location)) friends_->onTouchMoved(touch);
  // The way is measured in the board's own coordinates because the board is scaled: at 1.4, a
  // finger that moves 14 on the screen moves the slot by 10.
  if (drag_->slot != kNoSlot)
    slots_[drag_->slot]->setPosition(homeOf(drag_->slot) + touch.in(board_)-board_->toLocal(touch.start));

  const Point way = touch.location - touch.start;
  // The pull must be more sideways than upright: 5 across and 3 up takes the hero out, 5 across
  // and 8 up goes on scrolling.
  if (drag_->lender && !drag_->icon && std::abs(way.x) > std::max(kPullDistance, std::abs(way.y))) {
    drag_->icon = rows_.add(kRowSlot, foreground_, {.anchor = Point(0.5, 0.5), .z = kFigureZ});
    if (const Ref<Hero> figure = Hero::create(heroIdOf(drag_->lender->hero()))) {
      figure->setScale(kFigureScale);
      addAt(*drag_->icon, figure, kFigurePlace);
    }
  }
  if (drag_->icon) drag_->icon->setPosition(touch.in(foreground_));
}

void TollGate3::onTouchEnded(Touch& touch) {
  if (!drag_) return;
  // The drag is copied and the target found before endDrag, which clears `drag_`: slotAt needs it
  // to pass over the carried slot.
  const Drag drag = *drag_;
  const int target = slotAt(touch.location);
  endDrag();
  // A plain tap on a row gets to chooseGuest through this call.
  friends_->onTouchEnded(touch);
  if (target == kNoSlot) return;
  if (drag.slot != kNoSlot) {
    moveSlot(drag.slot, target);
  } else if (drag.icon && !heroOn(target)) {
    // A friend's hero can't push out one of the player's own, but dropped on the present guest he
    // takes his place.
    notices().post(notice::kGuideClose);
    seatGuest(*drag.lender, target);
  }
}

void TollGate3::onTouchCancelled(Touch& touch) {
  friends_->onTouchCancelled(touch);
  endDrag();
}

// May be called with no drag under way. It only takes back what the finger moved; who stands where
// is changed by moveSlot and seatGuest.
void TollGate3::endDrag() {
  if (!drag_) return;
  if (drag_->icon) drag_->icon->remove();
  if (drag_->slot != kNoSlot) slots_[drag_->slot]->setPosition(homeOf(drag_->slot));
  drag_.reset();
}

void TollGate3::moveSlot(int from, int to) {
  // The two change places: a guest dragged from slot 2 to a hero in slot 5 sends the hero to 2 and
  // stands in 5 himself.
  if (holdsGuest(from)) {
    if (const DBItem* hero = heroOn(to)) moveHero(*hero, from);
    guest_->slot = to;
  } else if (const DBItem* hero = heroOn(from)) {
    moveHero(*hero, to);
    // The bag knows nothing of the guest, so he is moved here to the slot that the hero has left.
    if (holdsGuest(to)) guest_->slot = from;
  }
  tollgateupdate();
}

void TollGate3::enter_fuben() {
  if (GetPlayer()->GetBagItemsCount(HEROUSED) < 1) return toast(kTextNoHeroes);
  // A full bag puts its question on this layer and ends the attempt before payment is looked at.
  if (askToClearFullBag(*this, kDialogZ, kPriority - 10000)) return;
  if (!mayPay()) return;
  notices().post(notice::kGuideClose);
  FightFriends friends;
  // Without a guest the message stays empty; with one it names the lender and the cell of his
  // hero.
  if (guest_) {
    FightFriendUnit& unit = *friends.add_friends();
    unit.set_id(guest_->lender.info().id());
    unit.set_row(cellOfSlot(guest_->slot).row);
    unit.set_col(cellOfSlot(guest_->slot).col);
  }
  Fight_type(friends);
}

void TollGate3::Fight_type(const FightFriends& friends) {
  // Copied, since `guest_` may be dropped or replaced before the reply comes.
  std::optional<FriendInfo> guest;
  if (guest_) guest = guest_->lender;
  if (isCleared(GetTable().stage.row(stage_))) {
    // This way has no reply to wait for, so the guest is used up at once. His copy and the key of
    // his cell go along, or null and -1.
    if (guest) dismiss(*guest);
    return star_fight(stage_, guest ? &*guest : nullptr, guest ? cellKey(cellOfSlot(guest_->slot)) : -1);
  }
  // What the fight brings is told before it is answered. Pop-ups don't wait for a fight that may never come.
  const auto popUpHold = std::make_shared<PopUpHold>();
  // Neither callback uses the layer, so it may close in the meantime. Once this function returns,
  // the reply's callback keeps the hold alive, while the other has only a weak reference and
  // releases the hold if it is still there.
  PlayerFights::FubenFight(
      stage_, friends,
      [stage = stage_, guest, popUpHold](const FubenResult& reply) { onFought(stage, guest, reply); },
      [waiting = std::weak_ptr(popUpHold)] {
        if (const auto overdue = waiting.lock()) overdue->release();
      });
}

}  // namespace game
