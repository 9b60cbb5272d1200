/*
 * Asks the server for the player's home fight records and lists them, one cell per record. onEnter
 * calls request, whose reply fills records_ and reloads the list; the list then calls fillCell,
 * which hands the record to showHeroes, showFigures and showOutcome. A cell's buttons start
 * further server calls: the video button passes the record's index, the revenge button its id.
 * requested_ stops a fetch on every entry until a new sign-in or a revenge reply clears it.
 */
#include "Classes/Scene/Plunder/PlunderFightRecordLayer.h"

#include "Classes/Core/Durations.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Layers/Common/Dialogs/ConfirmDialog.h"
#include "Classes/Layers/Common/Items/FacePanel.h"
#include "Classes/Layers/Common/Items/ItemIcon.h"
#include "Classes/Layers/Common/Maps/MapScene.h"
#include "Classes/Layers/Common/Texts/WordRow.h"
#include "Classes/Layers/Common/Toolkit/LayoutLayer.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Common/Toolkit/Reply.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/PlayerFights.h"
#include "Classes/Scene/Plunder/PlunderFightLayer.h"
#include "Classes/Scene/Plunder/RaidWidgets.h"
#include "engine/base/Notices.h"
#include "engine/scene/Director.h"

namespace game {
namespace {

using namespace engine;

// The values are ids for localText; say catches kNoText, so -1 is not looked up.
enum Text {
  kNoText = -1,
  kTextYouRaided = 1556,
  kTextAttack = 1557,
  kTextBeforeRaider = 1558,
  kTextDefence = 1559,
  kTextRaidedYou = 1839,
  kTextYouAvenged = 1861,
  kTextAvengedOnYou = 1862,
  kTextGiveUpShield = 2058,
};
constexpr Size kCellSize{820, 145};
// Both the most heroes drawn and the number of columns that the panel's width is divided into.
constexpr int kHeroesAcross = 8;
constexpr Point kLevelCorner{10, 5};
constexpr Color kNameColor{0, 255, 0};

// How a HomeFightRecType reads; the other lord's name stands between the two texts.
struct Wording {
  // True when the player was the one raided; it picks the marks, the background and the type text.
  bool defended;
  Text beforeName, afterName;
};
// Indexed by the record's type, so the rows must follow the enum's values from 0, and a new value
// needs a row here. Type 0 reads as text 1558, the lord's name, then text 1839.
constexpr Wording kWordings[] = {{true, kTextBeforeRaider, kTextRaidedYou},
                                 {false, kTextYouRaided, kNoText},
                                 {false, kTextYouAvenged, kNoText},
                                 {true, kNoText, kTextAvengedOnYou}};

std::string say(Text text) { return text == kNoText ? "" : localText(text); }

// Tiles are squares as high as the panel, but their spacing comes from its width: in a panel 640
// wide, the hero at index 3 stands at x = 240. Heroes after the eighth are not drawn.
void showHeroes(Widget& panel, const NET_Fight_Home_One& record) {
  const float side = panel.size().height;
  for (int i = 0; i < std::min(record.herolist_size(), kHeroesAcross); ++i) {
    const auto tile = Node::create();
    tile->setSize({side, side});
    showFaceIn(*tile, record.herolist(i).herotableid());
    addAt(*tile,
          Label::create("Lv" + std::to_string(record.herolist(i).herolevel()), {.outline = kInkOutline}),
          kLevelCorner, {0, 0});
    addAt(panel, tile, {i * panel.size().width / kHeroesAcross, 0}, {0, 0});
  }
}

void showFigures(LayoutLayer& cell, const NET_Fight_Home_One& record) {
  cell.setText("wood_number_label", std::to_string(record.modifywood()));
  cell.setText("stone_number_label", std::to_string(record.modifystone()));
  cell.setText("time_label", ageText(record.time()));
  cell.setText("cup_label", std::to_string(record.nowpoint()));
  // to_string brings its own minus, so only the plus is added: 12 gives "+12", 0 gives "+0" and -5
  // gives "-5".
  cell.setText("modify_cup_label",
               (record.modifypoint() >= 0 ? "+" : "") + std::to_string(record.modifypoint()));
  // Each place has a won and a lost widget, and exactly one of them is shown. With 2 stars these
  // are stars_1, stars_2 and stars2_3.
  for (int star = 1; star <= kRaidStars; ++star) {
    cell.widget("stars_" + std::to_string(star)).setVisible(record.star() >= star);
    cell.widget("stars2_" + std::to_string(star)).setVisible(record.star() < star);
  }
}

// A record of an unknown type has no title and no marks.
void showOutcome(LayoutLayer& cell, const NET_Fight_Home_One& record) {
  // The check must come before the lookup, as a type outside the enum would index past the table.
  const Wording* wording = HomeFightRecType_IsValid(record.type()) ? &kWordings[record.type()] : nullptr;
  const bool attacked = wording && !wording->defended, defended = wording && wording->defended;
  // Stars belong to the raider, whoever that was. A defence with 0 stars therefore shows
  // you_defence_win, and one with 1 star you_defence_fail.
  const bool raiderWon = record.star() >= 1;
  cell.widget("you_win").setVisible(attacked && raiderWon);
  cell.widget("you_fail").setVisible(attacked && !raiderWon);
  cell.widget("you_defence_win").setVisible(defended && !raiderWon);
  cell.widget("you_defence_fail").setVisible(defended && raiderWon);
  // Returns only after the four marks are set, so that an unknown type hides them all.
  if (!wording) return;

  cell.widget<ImageWidget>("background_panel")
      .setPicture(defended ? "ui/layers/PlunderLayer/player_info_bkg2.png"
                           : "ui/layers/PlunderLayer/player_info_bkg.png");
  LabelWidget& type = cell.widget<LabelWidget>("type_label");
  type.setText(say(defended ? kTextDefence : kTextAttack));
  // A missing text becomes an empty piece, so the name may begin or end the row.
  const Words title[] = {
      {say(wording->beforeName)}, {record.name(), kNameColor, 2}, {say(wording->afterName)}};
  const auto words = createWordRow(title, type.style().size);
  Widget& panel = cell.widget("title_panel");
  // A long name can make the row wider than its panel, so it is fitted before it is placed.
  shrinkToFit(*words, panel.size().width);
  addAt(panel, words, {0, panel.size().height / 2}, {0, 0.5});
}

// Opens nothing on an error or an empty list; the first entry may be read only after that check.
void openRevenge(const List_PlayerHomeFight& reply) {
  if (reply.error() != ERR_OK || reply.playerlist().empty()) return;
  const auto scene = MapScene::create();
  scene->add(PlunderFightLayer::createWithHomeInfo(&reply.playerlist(0), PlunderFightLayer::kRevenge));
  director().push(scene);
}

}  // namespace

bool PlunderFightRecordLayer::init(int priority) {
  Layer::init();
  setTouchPriority(priority);
  const auto layout = LayoutLayer::create("ui/layers/PlunderLayer/plunder_record_layer.json", priority);
  add(layout);
  Widget& panel = layout->widget("tableview_panel");
  list_ = ListView::create(
      {.size = panel.size(), .entrySize = kCellSize, .priority = priority},
      [this] { return std::ssize(records_); },
      // The server's first record is the lowest cell.
      [this](Node& cell, int line) { fillCell(cell, static_cast<int>(records_.size()) - 1 - line); });
  panel.add(list_);
  emptyHint_ = &layout->widget("empty_hint");
  // Hidden until a reply has come, so that waiting does not look like an empty list.
  emptyHint_->setVisible(false);
  // Off the stage, clearing the flag is enough, because the next onEnter fetches. On the stage no
  // onEnter is due, so the request is made here.
  notices().observe(this, notice::kSignedInAgain, [this] {
    requested_ = false;
    if (isOnStage()) request();
  });
  return true;
}

void PlunderFightRecordLayer::onEnter() {
  Layer::onEnter();
  request();
}

void PlunderFightRecordLayer::request() {
  // Tests and sets the flag in one step, so a second call also returns while the first reply is
  // still awaited.
  if (std::exchange(requested_, true)) return;
  // Captures nothing of the layer, as it only zeroes a count that the player object keeps.
  const auto markSeen = [](const NET_Fight_Home_List&) { GetPlayer()->SetExData(CityDefenseCount, 0); };
  server().GetFightHomeVideoInfo(0, onReply(this, markSeen, [this](const NET_Fight_Home_List& reply) {
                                   if (!acceptedOrToast(reply.error())) return;
                                   // Must come before the reload, which counts and draws from
                                   // records_.
                                   records_.assign(reply.fighthomevideo().begin(),
                                                   reply.fighthomevideo().end());
                                   list_->reload();
                                   emptyHint_->setVisible(records_.empty());
                                 }));
}

void PlunderFightRecordLayer::fillCell(Node& cell, int index) {
  const NET_Fight_Home_One& record = records_[index];
  const auto layout = LayoutLayer::create("ui/layers/PlunderLayer/plunder_record_cell.json", touchPriority());
  cell.add(layout);
  showHeroes(layout->widget("head_panel"), record);
  showFigures(*layout, record);
  showOutcome(*layout, record);
  // The server finds the video by this index, so records_ must keep the server's order; only the
  // list's line mapping is reversed.
  layout->onClick("watch_video_button", [this, index] { onWatchVideoClick(index); });
  layout->onClick("revenge_button", [this, id = record.id()] { onRevengeClick(id); });
  layout->widget("revenge_button").setVisible(record.type() == HFRT_DEFENCE && record.canrevenge() == 1);
}

void PlunderFightRecordLayer::onWatchVideoClick(int index) {
  server().GetFightHomeVideo(index, onReply(this, [](const CityFightMsg& reply) {
                               if (acceptedOrToast(reply.error())) WatchPlunderFight(&reply);
                             }));
}

void PlunderFightRecordLayer::onRevengeClick(uint64_t attackerId) {
  // A shield time of 0 goes straight to the revenge; from 1 on, the player must confirm first.
  if (GetPlayer()->getShieldTime() < 1) return OnRevenge(attackerId);
  showOnTop(ConfirmDialog::create(say(kTextGiveUpShield), ConfirmDialog::kLatestPriority,
                                  guard(this, [this, attackerId] { OnRevenge(attackerId); })));
}

// When the player comes back, the list has a new record and one revenge less.
void PlunderFightRecordLayer::OnRevenge(uint64_t attackerId) {
  PlayerFights::HomeFightRevenge(attackerId, onReply(this, [this](const List_PlayerHomeFight& reply) {
                                   // Cleared before the fight scene is pushed, and for a failed
                                   // reply too, so that the next onEnter fetches again.
                                   requested_ = false;
                                   openRevenge(reply);
                                 }));
}

}  // namespace game
