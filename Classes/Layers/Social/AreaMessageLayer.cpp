/*
 * Shows the talk with one nearby player and sends what the player writes. The messages themselves
 * belong to GamePlayer; AreaMessageTable keeps copies with their measured text heights, because
 * the table view asks for row sizes apart from the cells. Create_Area_Message() is the way in: it
 * refreshes the dialog found on the scene by its tag or, if asked, opens one. OK() sends the text,
 * adds it to the model and empties the box.
 */
#include "Classes/Layers/Social/AreaMessageLayer.h"

#include "Classes/Core/Global.h"
#include "Classes/Core/Hooks/Social.h"
#include "Classes/Core/RenderHelpers.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Data/Table.h"
#include "Classes/Data/TableHelper.h"
#include "Classes/Layers/Common/Items/ItemNodeWithTouch.h"
#include "Classes/Layers/Common/Texts/TypedText.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "analytics/Analytics.h"
#include "engine/base/Utf8.h"

namespace game {
namespace {

using namespace engine;

using enum AreaMessageLayer::Row;
// Equal values do not clash, because they are used under different parents. The two that share the
// panel, kBoxTag and kTableTag, are 1 and 2.
enum Tag { kPanelTag = 1, kBoxTag = 1, kViewTag = 1, kTableTag = 2, kTextTag = 2 };
constexpr int kDialogPriority = -129, kControlPriority = -130, kHeadPriority = 10000;
constexpr Point kTablePlace{50, 50};
constexpr Rect kViewBox{0, 30, 500, 335};
constexpr float kRowWidth = 400, kRowMargin = 35;
constexpr float kTextWidth = 307, kBubbleMargin = 25;
constexpr float kHeadScale = 0.6f, kHeadAboveText = 32, kOwnHeadX = 10, kPartnerHeadShift = 35;
constexpr size_t kMostCharacters = 1000;

const Handlers<AreaMessageLayer> handlers{{"AreaMessageLayer::OK", &AreaMessageLayer::OK},
                                          {"AreaMessageLayer::CloseSelf", &AreaMessageLayer::CloseSelf}};

const FillHooks fill([] {
  // False keeps an incoming message from opening a dialog by itself; it only refreshes one that is
  // already open.
  hook::refreshAreaMessages = [](const PlayerAreaData& partner) { Create_Area_Message(partner, false); };
});

bool isReceived(const AreaMessage& message) { return message.kind == AreaMessage::kReceived; }

const UIComponentRecord& textRowOf(const AreaMessage& message) {
  return GetTable().component.row(isReceived(message) ? kReceivedText : kSentText);
}

// Both the measuring in reload() and the cell build their label here. A change made to only one of
// them would leave rows that do not fit their text.
Ref<Label> createText(const AreaMessage& message) {
  const std::string text = asOneLine(utf8::prefix(message.text, kMostCharacters));
  // An empty one keeps the height of a line.
  return Label::create(text.empty() ? " " : text,
                       {.font = getDefaultFont(),
                        .size = static_cast<float>(textRowOf(message).fontSize),
                        .color = {0, 0, 0},
                        .box = {kTextWidth, 0},
                        .hAlign = isReceived(message) ? HAlign::Right : HAlign::Left});
}

// A message in its bubble, beside the head of who wrote it.
class AreaMessageTable_CELL : public TableCell {
 public:
  // Everything is placed from the height of the text. A text 40 high gets a bubble of 307 + 25 =
  // 332 by 40, and the head hangs down from 40 + 32 = 72. A partner's head stands 35 to the right
  // of his text's position, the player's own at a fixed 10.
  bool init(const AreaMessage& message) {
    const UIComponentRecord& row = textRowOf(message);
    const bool received = isReceived(message);
    const auto text = createText(message);
    addAt(*this, text, {row.xOffset, row.yOffset}, {row.anchorX, row.anchorY}, 2, kTextTag);
    const float height = text->size().height;
    Rows(this)
        .add<NineSlice>(received ? kReceivedBubble : kSentBubble)
        ->setSize({kTextWidth + kBubbleMargin, height});

    const auto head =
        ItemNodeWithTouch::create(received ? message.face : GetPlayer()->GetAvatarId(), kHeadPriority);
    head->setScale(kHeadScale);
    addAt(*this, head,
          {received ? text->position().x + kPartnerHeadShift : kOwnHeadX, height + kHeadAboveText}, {0, 1});
    return true;
  }
};

}  // namespace

bool AreaMessageTable::init(int64_t partnerId) {
  Layer::init();
  partnerId_ = partnerId;
  table_ = TableView::create(kViewBox.size(), this);
  table_->setTouchPriority(kControlPriority);
  addAt(*this, table_, kViewBox.origin(), {}, 1, kViewTag);
  // Comes last, since it needs both the partner's id and the view.
  reload();
  return true;
}

void AreaMessageTable::reload() {
  // Gives the reference something to bind to when there is no talk yet. As it is a named list of
  // the same type, the real list is not copied either.
  static const std::vector<AreaMessage> none;
  const AreaMessageList* talk = GetPlayer()->GetAreaMessageListById(partnerId_);
  const std::vector<AreaMessage>& messages = talk ? talk->messages : none;
  // What is restored from the device goes before the messages of this session.
  const auto isSame = [](const Measured& known, const AreaMessage& message) {
    // Kind and text are all that createText() reads, so where both agree the measured height still
    // holds.
    return known.message.kind == message.kind && known.message.text == message.text;
  };
  // Keeps the leading messages that still agree and drops the rest. If A, B becomes A, B, C, only
  // C is measured; if it becomes X, A, B, nothing agrees from the start and all three are measured
  // again.
  messages_.erase(
      std::mismatch(messages_.begin(), messages_.end(), messages.begin(), messages.end(), isSame).first,
      messages_.end());
  for (size_t next = messages_.size(); next < messages.size(); ++next)
    messages_.push_back({messages[next], createText(messages[next])->size().height});
  table_->reload();
  // The offset can only be set after the reload, because its limit depends on the new rows.
  table_->setOffset({0, table_->maxOffset().y});
}

void AreaMessageTable::onEnter() {
  Layer::onEnter();
  GetPlayer()->areaChatPartner = partnerId_;
}

void AreaMessageTable::onExit() {
  // GamePlayer has a single field for the partner, so no more than one such column should be on
  // show at a time.
  GetPlayer()->areaChatPartner = GamePlayer::kNoPartner;
  Layer::onExit();
}

Size AreaMessageTable::rowSize(TableView&, int row) {
  // A text 40 high makes a row of 75, which leaves room for the head whose top is at 72.
  return {kRowWidth, messages_[row].textHeight + kRowMargin};
}

Ref<TableCell> AreaMessageTable::cellFor(TableView&, int row, TableCell*) {
  // The cell offered for reuse is ignored and a new one is built, as side, bubble and height
  // differ from message to message.
  return make<AreaMessageTable_CELL>(messages_[row].message);
}

bool AreaMessageLayer::init(const PlayerAreaData& partner, int priority) {
  Layer::init();
  partner_ = partner;
  makeModal(*this, kControlPriority);
  addShade(*this);
  const Rows rows(this);
  const auto panel = rows.add(kPanel, {.z = 1, .tag = kPanelTag});
  rows.addAll({kClose, kBoxCaption, kSend}, panel);
  addWithinBox(kTitle, panel, partner.gameName + " " + partner.serverName + "  " + partner.name);
  box_ = rows.add<EditBox>(kBox, panel, {.tag = kBoxTag});
  table_ = AreaMessageTable::create(partner.id);
  table_->setPosition(kTablePlace);
  panel->add(table_, 2, kTableTag);
  return true;
}

void AreaMessageLayer::Close() {
  if (Node* dialog = sceneChild(scene_tag::kNearbyTalk)) dialog->remove();
}

void AreaMessageLayer::OK() {
  const std::string typed = box_->text();
  if (typed.empty()) return;
  std::string filtered;
  const bool isFiltered = TableHelper::strFilter(typed, filtered, TableHelper::kFilterChat);
  // The partner gets the filtered words, while the player's own column shows what he typed. The
  // message is added below without waiting for the server's answer.
  server().SendMessage2WorkerByAreaPlayer(partner_.id, isFiltered ? filtered : typed);
  analytics::AnalyticsSdk::onEvent("talking-global-player");
  Add_Message(AreaMessage::kSent, typed, global().now(), partner_);
  box_->setText("");
}

AreaMessageLayer* Create_Area_Message(const PlayerAreaData& partner, bool open) {
  if (auto* dialog = sceneChild<AreaMessageLayer>(scene_tag::kNearbyTalk))
    dialog->refresh();
  else if (open)
    showOnScene(AreaMessageLayer::create(partner, kDialogPriority), scene_z::kNearbyTalk,
                scene_tag::kNearbyTalk);
  // Looked up again so that one line serves a refreshed, a new and a missing dialog. The scene
  // owns the dialog, so the pointer is not to be kept.
  return sceneChild<AreaMessageLayer>(scene_tag::kNearbyTalk);
}

}  // namespace game
