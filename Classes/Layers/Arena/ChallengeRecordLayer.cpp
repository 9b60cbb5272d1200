/*
 * Loads the player's ladder fights when the page is first shown and again after needReloadData,
 * then lets the list draw its lines from the copy in records_. A record's index ties the steps
 * together: it picks the record for a line, travels in the button's handler and names the fight
 * when the server is asked for its replay.
 */
#include "Classes/Layers/Arena/ChallengeRecordLayer.h"

#include "Classes/Core/Durations.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Layers/Common/Texts/WordRow.h"
#include "Classes/Layers/Common/Toolkit/LayoutLayer.h"
#include "Classes/Layers/Common/Toolkit/Reply.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Rules/Kinds.h"
#include "Classes/Scene/Fight/EnterFight.h"
#include "analytics/Analytics.h"
#include "engine/base/Notices.h"

namespace game {
namespace {

using namespace engine;

enum Text {
  kTextYouChallenged = 1461,
  kTextBeforeChallenger = 1462,
  kTextChallengedYou = 1463,
  kTextBeforeOutcome = 1464,
  kTextAfterOutcome = 1465,
  kTextWon = 1466,
  kTextLost = 1467,
};
constexpr int kLinesInView = 5;
constexpr float kFontSize = 20;
constexpr Color kNameColor{0, 255, 0}, kWonColor{255, 127, 0}, kLostColor{255, 0, 0};
// From the page's right edge.
constexpr float kButtonInset = 260;

// The list keeps fingers from a button that has scrolled out of it.
class ChallengeRecordButton : public Button {
 public:
  bool init() override {
    Button::init({}, "ui/layers/ChallengeLayer/watch_fight_button_bk.png");
    setBackground("ui/layers/ChallengeLayer/watch_fight_button_bk2.png", Highlighted);
    setZoomOnPress(false);
    return true;
  }
};

}  // namespace

bool ChallengeRecordLayer::init(int touchPriority) {
  Layer::init();
  setTouchPriority(touchPriority);
  const auto layout = LayoutLayer::create("ui/layers/CommonRes/challenge_record_layer.json", touchPriority);
  add(layout);
  Widget& panel = layout->widget("tableview_panel");
  // Both callbacks read records_ when they are called, so new records need nothing but a reload of
  // the list.
  list_ = ListView::create(
      {.size = panel.size(),
       .entrySize = {panel.size().width, panel.size().height / kLinesInView},
       .priority = touchPriority},
      [this] { return std::ssize(records_); },
      [this](Node& entry, int line) {
        // The server's first record is the lowest line.
        const int index = static_cast<int>(records_.size()) - 1 - line;
        // Of ten records the top line, 0, shows index 9 and the bottom line, 9, shows index 0.
        entry.add(createRecordInfoNode(index, &records_[index], entry.size()));
      });
  panel.add(list_);
  emptyHint_ = &layout->widget("empty_hint");
  // Until the server has answered, an empty list doesn't mean that there are no records.
  emptyHint_->setVisible(false);
  // A server that knew nobody has answered as if there were no records.
  notices().observe(this, notice::kSignedInAgain, [this] {
    if (isOnStage())
      loadData();
    else
      needReloadData();
  });
  return true;
}

void ChallengeRecordLayer::onEnter() {
  Layer::onEnter();
  // The flag goes up with the request, so turning pages doesn't ask twice; needReloadData takes it
  // down.
  if (!std::exchange(loaded_, true)) loadData();
}

void ChallengeRecordLayer::loadData() {
  server().GetPvPLadderVideoInfo(0, onReply(this, [this](const NetPVPLadder_List& reply) {
                                   // Copied, because lines scrolled into view later are built
                                   // after the reply is gone. The reload has to follow, as the
                                   // list takes its length from records_.
                                   records_.assign(reply.pvpladderinfo().begin(),
                                                   reply.pvpladderinfo().end());
                                   list_->reload();
                                   emptyHint_->setVisible(records_.empty());
                                 }));
}

Ref<Node> ChallengeRecordLayer::createRecordInfoNode(int index, const NetPVPLadder_One* record, Size line) {
  const bool challenged = record->type() == kWasChallenger;
  // One sentence serves both directions. If the player challenged, it runs age, name, outcome; if
  // he was challenged, the words after the name also say that the other began it.
  const Words sentence[] = {
      {ageText(record->time()) + localText(challenged ? kTextYouChallenged : kTextBeforeChallenger)},
      {record->name(), kNameColor, 1},
      {(challenged ? "" : localText(kTextChallengedYou)) + localText(kTextBeforeOutcome)},
      record->win() ? Words{localText(kTextWon), kWonColor} : Words{localText(kTextLost), kLostColor},
      {localText(kTextAfterOutcome)}};
  const auto node = Node::create();
  node->setSize(line);
  const auto button = make<ChallengeRecordButton>();
  button->on(Button::Release, [this, index] { onWatchFightClick(index); });
  addAt(*node, button, {size().width - kButtonInset, line.height / 2});
  const auto words = createWordRow(sentence, kFontSize);
  // The button is placed first because its left edge limits the words: on a page 800 wide it
  // stands at 540, and a long name shrinks the row instead of running under it.
  shrinkToFit(*words, button->boundingBox().x);
  addAt(*node, words, {0, line.height / 2}, {0, 0.5});
  return node;
}

void ChallengeRecordLayer::onWatchFightClick(int index) {
  const auto report = [](const FubenResult& reply) {
    analytics::AnalyticsSdk::onEvent("watch-ladder-video", {{"result", std::to_string(reply.error())}});
  };
  // Whose side to show is settled now, as a reload may have replaced records_ by the time the
  // replay arrives.
  const auto watch = [ownDefence = records_[index].type() != kWasChallenger](const FubenResult& reply) {
    if (acceptedOrToast(reply.error())) WatchEnterFight(&reply, ownDefence);
  };
  server().GetPvPLadderVideo(index, onReply(this, report, watch));
}

}  // namespace game
