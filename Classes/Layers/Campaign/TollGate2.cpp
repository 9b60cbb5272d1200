/*
 * Runs the stage panel for `now_fuben` and the two ways on from it: the sweep, which is settled by
 * one request, and the road to the line-up. That road goes through requests step by step: the
 * guests, the player's `HEROUSED` bag, the check of full bags, level, stamina and entries, then
 * the friends. Replies may arrive after the player has moved on, so the steps are static and look
 * up the map and panel again. A purchase gets the refused step as its callback, so that the checks
 * can run again from there.
 */
#include "Classes/Layers/Campaign/TollGate2.h"

#include "Classes/Bridge/AnalyticsHelper.h"
#include "Classes/Core/Hooks/Campaign.h"
#include "Classes/Core/Hooks/MainScreen.h"
#include "Classes/Core/InfoLog.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Campaign/Gate2Tableview.h"
#include "Classes/Layers/Campaign/TollGate1.h"
#include "Classes/Layers/Campaign/TollGate3.h"
#include "Classes/Layers/Common/Dialogs/BuyLayer.h"
#include "Classes/Layers/Common/Dialogs/ConfirmDialog.h"
#include "Classes/Layers/Common/Maps/MapNode.h"
#include "Classes/Layers/Common/Toolkit/Handlers.h"
#include "Classes/Layers/Common/Toolkit/LayerManager.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Common/Toolkit/Reply.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/My_Buy.h"
#include "Classes/Object/Player/Payment.h"
#include "Classes/Object/Player/PlayerFights.h"
#include "Classes/Rules/Stages.h"
#include "Classes/Scene/Fight/EnterFight.h"
#include "Classes/Scene/Fight/FightResultLayer.h"
#include "Classes/Scene/Fight/ResultEffects.h"
#include "engine/base/Notices.h"
#include "engine/scene/Director.h"

namespace game {
namespace {

using namespace engine;

constexpr int kTextSweepLocked = 1863;
constexpr int kPanelTag = 1;
constexpr int kPanelZ = -1, kDialogZ = 100;
// The menu must be asked before its own modal layer, and the lower number comes first.
constexpr int kMenuPriority = TollGate2::kPriority - 1,
              kLevelDialogPriority = ConfirmDialog::kLatestPriority - 1;
constexpr int kFullBagPriority = TollGate2::kPriority - 10000;
// With fewer guests the list is fetched again.
constexpr int kEnoughGuests = 4;

const MenuHandlers<TollGate2> menuHandlers{
    {"TollGate2::opengate3", [](TollGate2&) { TollGate2::opengate3(); }},
    {"TollGate2::opengate1", [](TollGate2&) { TollGate2::opengate1(); }},
    {"TollGate2::saodang", [](TollGate2&) { TollGate2::Saodang_type(); }},
    {"TollGate2::NoSaodang", [](TollGate2&) { TollGate2::NoSaodang(); }}};
const Handlers<TollGate2> handlers{{"TollGate2::WatchMovie", [](TollGate2&) { TollGate2::WatchMovie(); }}};

// Needs `now_fuben` to be in the table; `Check_OpenGate3` and `Saodang_type` test that before they
// get here.
const fubenRecord& chosenStage() { return GetTable().stage.row(now_fuben); }

Node* openPanel() {
  const TollGate1* map = TollGate1::shown();
  return map ? map->child(scene_tag::kStagePanel) : nullptr;
}

void removeSceneHint() {
  if (Scene* scene = director().running()) scene->removeChild(scene_tag::kStageHint);
}

// The level from before the request is compared with the present one to tell the result window of
// a level-up. The report to the statistics is sent even if the map has closed; the window and the
// redraw are not.
void onSwept(int stageId, int levelBefore, const FubenResult& reply) {
  if (reply.error() != ERR_OK) return;
  const int level = GetPlayer()->level();
  AnalyticsHelper::onStage(1, stageId, level, kFightWon);
  if (!TollGate1::shown()) return;
  showOnScene(PassFightResultLayer::create(&reply.award(), level > levelBefore), scene_z::kAward);
  hook::redrawCampaignMap();
}

// However the road to the line-up ends, a guide's step that waits for it hidden must show its skip button.
void endRoad() { notices().post(notice::kGuideShow); }

// As a request's time-out handler.
bool giveUpRoad() {
  endRoad();
  return true;
}

// Fetches the bag only if it is out of date. A negative result from `InitBag` ends the road here.
void checkWithFormation() {
  removeSceneHint();
  if (!GetPlayer()->NeedUpdateBag(HEROUSED)) return TollGate2::Check_OpenGate3();
  const auto goOn = [](const BagMsg& reply) {
    GetPlayer()->InitBag(&reply) >= 0 ? TollGate2::Check_OpenGate3() : endRoad();
  };
  server().GetBagInfo(HEROUSED, goOn, giveUpRoad);
}

void openLineUp() {
  TollGate1* map = TollGate1::shown();
  if (!map) return;
  LayerManager::onCloseStageChildLayer();
  map->add(TollGate3::create(), TollGate1::kPanelZ, scene_tag::kLineUp);
}

// The line-up marks the guests who are friends.
void openLineUpWithFriends() {
  LayerManager::onCloseStageChildLayer();
  if (!GetPlayer()->NeedUpdate(kUpdateFriends)) return openLineUp();
  server().GetFriendList(0, [](const FriendListMsg& reply) {
    // A failed reply costs only the marks; the line-up opens all the same.
    if (reply.error() == ERR_OK) GetPlayer()->InitFriends(reply);
    openLineUp();
  });
}

}  // namespace

// True means that the question has been put up and the caller must stop. The lambda copies `bag`
// after the check, so it opens the bag the check left there.
bool askToClearFullBag(Node& parent, int z, int priority) {
  PlayerBagType bag = CARRY;
  if (!GetPlayer()->IsHaveFullBag(bag)) return false;
  parent.add(ConfirmDialog::create(localText("bag_is_full_please_sort_your_bag_before_fight"), priority,
                                   [bag] { hook::showBag(bag); }),
             z);
  return true;
}

TollGate2::TollGate2() { logInfo("TollGate2 has create!"); }

TollGate2::~TollGate2() { logInfo("TollGate2 has Destroy!"); }

bool TollGate2::init() {
  Layer::init();
  makeModal(*this, kPriority);
  // Next comes the line-up, which shows the battlefield, or the result of a sweep.
  if (const fightRecord* fight = GetTable().fight.find(chosenStage().fightId))
    battlefieldPictures_ = MapNode::loadAhead(fight->mapFile);
  if (maySweep(chosenStage())) result_effects::loadAhead(*this);
  redraw();
  return true;
}

// The whole content sits under one tagged node, so removing it takes pages, title and buttons
// together, and the new ones read `now_fuben` afresh. On the first call, from `init`, there is
// nothing to remove.
void TollGate2::redraw() {
  removeChild(kPanelTag);
  const auto panel = rows_.add(kRowPanel, {.z = kPanelZ, .tag = kPanelTag});
  panel->add(Gate2Tableview::create());
  const auto plate = rows_.add(kRowTitlePlate, panel);
  rows_.add(kRowTitle, plate, {.text = stageName(chosenStage()).utf8()});

  const auto menu = addMenu(panel, kMenuPriority);
  addEntryButton(kRowFight, *menu);
  rows_.add(kRowClose, menu);
  if (maySweep(chosenStage()))
    addEntryButton(kRowSweep, *menu);
  else
    rows_.add(kRowSweepLocked, menu);
}

void TollGate2::addEntryButton(int row, Node& menu) const {
  const auto button = rows_.add(row, &menu);
  if (const EntryOffer offer = IsFubenCanBuy(now_fuben))
    rows_.add(offer == kEntryForSale ? kRowEntryForSale : kRowNoPurchaseLeft, button);
}

// True only when the stage can be entered at once. Otherwise it shows the reason or offers a
// purchase, and returns false; `retry` goes to the purchase, so the caller just stops.
bool TollGate2::admits(Retry retry) {
  const fubenRecord& stage = chosenStage();
  switch (entryState(stage)) {
    case EntryState::Ready:
      return true;
    case EntryState::StaminaShort:
      BugTili(retry);
      break;
    case EntryState::LevelTooLow:
      if (Node* panel = openPanel()) {
        panel->add(ConfirmDialog::create(formatText(localText("weidadaodengji"), stage.minLevel),
                                         kLevelDialogPriority));
      }
      break;
    case EntryState::NoEntriesLeft:
      if (IsFubenCanBuy(stage.id) == kEntryForSale)
        BugCishu(retry);
      else
        toast(kTextNoPurchaseLeft);
      break;
  }
  return false;
}

void TollGate2::BugTili(Retry retry) {
  if (!GetPlayer()->BuyPhysic(retry)) return;
  if (TollGate1* map = TollGate1::shown()) map->blinkPhysicalView();
}

void TollGate2::BugCishu(Retry retry) {
  const fubenRecord& stage = chosenStage();
  My_Buy purchase(BT_FUBEN, stage.entryCurrency, stage.entryPrice, stage.id, 1, -1);
  purchase.setCallback(retry);
  create_buy(purchase, formatText(localText("buy_tiaozhancishu"), stage.entryPrice, 1));
}

void TollGate2::Saodang_type() {
  // The stage is looked up before `admits`, which reads its row. The function hands itself over as
  // the retry, so a retry repeats all the checks.
  if (!TollGate1::shown() || !GetTable().stage[now_fuben] || !admits(Saodang_type)) return;
  if (askToClearFullBag(*director().running(), scene_z::kQuestion, kFullBagPriority)) return;
  if (!mayPay()) return;
  // Stage and level are bound now, since both may have changed when the reply comes.
  PlayerFights::PassFuben(now_fuben, std::bind_front(onSwept, now_fuben, GetPlayer()->level()));
}

void TollGate2::NoSaodang() { toast(kTextSweepLocked); }

void TollGate2::WatchMovie() {
  server().GetFubenVideo(now_fuben, [](const FubenResult& reply) {
    // A reply that comes after the map was left starts no replay.
    if (acceptedOrToast(reply.error()) && TollGate1::shown()) WatchEnterFight(&reply);
  });
}

void TollGate2::opengate1() {
  removeSceneHint();
  LayerManager::onCloseStageChildLayer();
}

// The guide moves on first: its next step may start hidden, and wait for the end of the road.
void TollGate2::opengate3() {
  notices().post(notice::kGuideClose);
  normalopengate3();
}

// With three guests the list is fetched again even if it is not marked as out of date; with four
// it is used as it stands unless marked. A retry starts here and not in `opengate3`, so the guide
// is not moved on twice.
void TollGate2::normalopengate3() {
  const GamePlayer& player = *GetPlayer();
  if (player.GetFightFriendsCount() >= kEnoughGuests && !player.NeedUpdate(kUpdateFightFriends))
    return checkWithFormation();
  const auto goOn = [](const FriendListMsg& reply) {
    if (reply.error() != ERR_OK) return endRoad();
    GetPlayer()->InitFightFriends(reply);
    checkWithFormation();
  };
  server().GetFightFriendList(0, goOn, giveUpRoad);
}

void TollGate2::Check_OpenGate3() {
  Node* panel = openPanel();
  // The order counts: the panel must exist to hold the question, and the stage must be in the
  // table before `admits` reads it.
  const bool hasRoom =
      panel && GetTable().stage[now_fuben] && !askToClearFullBag(*panel, kDialogZ, kFullBagPriority);
  if (hasRoom && admits(normalopengate3)) openLineUpWithFriends();
  // Sent after a refusal too, and without waiting for a friends' list still on its way.
  endRoad();
}

}  // namespace game
