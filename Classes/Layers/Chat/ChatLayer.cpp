/*
 * Runs the chat window: it lists the lines held in the player's model, filters them by tab and
 * sends what is typed. A change of channel or tab goes through turnTo, which rebuilds the rows and
 * renews the partner's name. New lines arrive by refreshChat, which marks the open window for one
 * update and has the strips redraw at once. cells_ mirrors the model's lines and shown_ picks the
 * table's rows from it, so shown_ must be rebuilt before the table is reloaded.
 */
#include "Classes/Layers/Chat/ChatLayer.h"

#include "Classes/Core/Global.h"
#include "Classes/Core/Hooks/Chat.h"
#include "Classes/Core/Hooks/MainScreen.h"
#include "Classes/Core/RenderHelpers.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/TableHelper.h"
#include "Classes/Layers/Chat/AdFriend.h"
#include "Classes/Layers/Chat/ChatCell.h"
#include "Classes/Layers/Chat/Chatmini.h"
#include "Classes/Layers/Common/Texts/TypedText.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Rules/Levels.h"
#include "Classes/Rules/Limits.h"

namespace game {
namespace {

using namespace engine;

enum Tag {
  kBackgroundTag = 1,
  kHintTag = 2,
  kMarkerTag = 748,
  kNamePopUpTag = 10003,
  kPartnerTag = 10006,
  kBoxTag = 10007,
};
// How far each is ahead of the window, so that the tabs of a screen beneath get no finger.
enum Lead { kTableLead = 1, kLinkLead = 2, kBoxLead = 3, kButtonLead = 4, kNamePopUpLead = 32 };
enum TextId {
  kTextLevelTooLow = 1414,
  kTextNoLeague = 1415,
  kTextNothingWritten = 1755,
  kTextNoPartner = 1759
};

constexpr std::string_view kCommandMark = "!!";
constexpr int kTabStep = ChatLayer::kWorldTab - ChatLayer::kAllTab;
constexpr int kFrontZ = 100;
constexpr int kNoPage = -1;
constexpr Rect kTableBox{10, 8, 850, 330};
constexpr Size kRowMargin{30, 3};
constexpr float kFirstRowMargin = 6;
constexpr Point kPartnerPlace{10, 45};
constexpr float kPartnerFontSize = 25;

const Handlers<ChatLayer> handlers{{"ChatLayer::shuru", &ChatLayer::shuru},
                                   {"ChatLayer::closechat", &ChatLayer::closechat},
                                   {"ChatLayer::AllCallBack", &ChatLayer::AllCallBack},
                                   {"ChatLayer::WordCallBack", &ChatLayer::WordCallBack},
                                   {"ChatLayer::GuildCallBack", &ChatLayer::GuildCallBack},
                                   {"ChatLayer::MiyuCallBack", &ChatLayer::MiyuCallBack}};

// The screens that have a strip; either may be null.
std::array<Node*, 2> stripHolders(const Node* scene) {
  if (!scene) return {};
  return {scene->child(scene_tag::kMainLayer), scene->child(scene_tag::kCampaignMap)};
}

const Node* openButtonOf(const Node* scene) {
  const auto [main, campaign] = stripHolders(scene);
  const Node* holder = main ? main : campaign ? campaign->child(head_up_tag::kCampaignBackground) : nullptr;
  return holder ? holder->child(head_up_tag::kChat) : nullptr;
}

void refreshChat() {
  if (auto* window = sceneChild<ChatLayer>(scene_tag::kChat)) window->chatupdate();
  for (const Node* holder : stripHolders(director().running())) {
    if (auto* strip = holder ? holder->child<Chatmini>(scene_tag::kChatStrip) : nullptr)
      strip->showNewestLine();
  }
}

const FillHooks fill([] { hook::refreshChat = &refreshChat; });

// The speaker is not compared: two lines that agree in time, channel and text count as the same.
bool shows(const Ref<ChatCell>& cell, const ChatLine& line) {
  return cell->line().time == line.time && cell->line().channel == line.channel &&
         cell->line().text == line.text;
}

}  // namespace

ChatLayer::ChatLayer() = default;
ChatLayer::~ChatLayer() = default;

Ref<ChatLayer> ChatLayer::create(int channel, int tab, const std::string& partner, int priority) {
  return make<ChatLayer>(channel, tab, partner, priority);
}

void ChatLayer::openPrivateTalk(const std::string& partner) {
  if (!sceneChild(scene_tag::kChat))
    showOnScene(create(CHANNEL_PRIVATE, kPrivateTab, partner), scene_z::kPage, scene_tag::kChat);
}

// A lower number is further ahead. With the usual -128 the table gets -129, the name links -130,
// the box -131 and the tab and send buttons -132.
bool ChatLayer::init(int channel, int tab, const std::string& partner, int priority) {
  Layer::init();
  speakTo_ = partner;
  makeModal(*this, priority);
  addShade(*this);
  const auto background = rows_.add(kBackground, {.tag = kBackgroundTag});
  box_ = rows_.add<EditBox>(kBox, {.tag = kBoxTag, .priority = priority - kBoxLead});
  box_->setInputMode(InputMode::SingleLine);
  box_->setMaxLength(kLongestChatLine);
  for (int place = 0; place < std::ssize(tabs_); ++place)
    tabs_[place] =
        rows_.add<Button>(kFirstTab + place, {.tag = place + 1, .priority = priority - kButtonLead});
  rows_.add(kClose, {.priority = touch_priority::kHeadUp});
  rows_.add(kSend, {.priority = priority - kButtonLead});

  table_ = TableView::create(kTableBox.size(), this);
  table_->setTouchPriority(priority - kTableLead);
  addAt(*background, table_, kTableBox.origin(), {});
  rows_.add(kNoPrivateTalk, background, {.tag = kHintTag});
  // Has to come last, since it works on the box, the tabs, the table and the hint made above.
  turnTo(channel, tab);
  return true;
}

// The head-up buttons are ahead of every page, and would take the fingers meant for the box.
void ChatLayer::onEnter() {
  Layer::onEnter();
  scene_ = parent();
  const Node* openButton = openButtonOf(parent());
  // Only buttons that were visible are hidden here and shown again in onExit, so closing the
  // window does not reveal what something else had hidden.
  restoresButtons_ = openButton && openButton->isVisible();
  if (restoresButtons_) global().SetFunBtnVisible(false, as<Scene>(parent()));
  chatupdate();
}

void ChatLayer::onExit() {
  Layer::onExit();
  auto* scene = as<Scene>(scene_.get());
  if (restoresButtons_ && scene && Global::exists()) global().SetFunBtnVisible(true, scene);
}

void ChatLayer::closechat() {
  hook::claimMainPage(kNoPage);
  remove();
}

void ChatLayer::AllCallBack() {
  // This tab shows each channel but writes to the world, so a switch between it and the world tab
  // keeps the text in the box. A second tap is ignored and leaves the reader's place in the list.
  if (tab_ != kAllTab) turnTo(CHANNEL_WORLD, kAllTab);
}

void ChatLayer::WordCallBack() {
  if (tab_ != kWorldTab) turnTo(CHANNEL_WORLD, kWorldTab);
}

void ChatLayer::GuildCallBack() { turnTo(CHANNEL_GUILD, kLeagueTab); }

void ChatLayer::MiyuCallBack() {
  turnTo(CHANNEL_PRIVATE, kPrivateTab);
  // turnTo has reduced shown_ to private lines, so the last one is the newest of them. Its speaker
  // becomes the partner; if the player wrote it himself, or there is none, the former partner
  // stays.
  if (!shown_.empty() && shown_.back()->line().name != GetPlayer()->GetName())
    speakTo_ = shown_.back()->line().name;
  showPartner();
}

void ChatLayer::talkTo(const std::string& partner) {
  speakTo_ = partner;
  turnTo(CHANNEL_PRIVATE, kPrivateTab);
}

void ChatLayer::turnTo(int channel, int tab) {
  // What was meant for one audience is not sent to another.
  if (channel != channel_) box_->setText("");
  // Channel and tab come first because resetChildCell filters by them, and the reload then asks
  // for the rows it has picked.
  setChatId(channel);
  SetChanalBk(tab);
  resetChildCell();
  table_->reload();
  showEnd();
  box_->setColor(ChatCell::colorOf(channel));
  showPartner();
}

void ChatLayer::SetChanalBk(int tab) {
  tab_ = tab;
  for (int place = 0; place < std::ssize(tabs_); ++place) {
    // Tab 30 is found at place 2, as 10 + 10 * 2 = 30, and its marker is row 8035.
    const bool isChosen = tab == kAllTab + kTabStep * place;
    tabs_[place]->removeChild(kMarkerTag);
    // A tap on the private tab while it is chosen would run MiyuCallBack again and could replace a
    // partner set by talkTo.
    tabs_[place]->setEnabled(!(isChosen && tab == kPrivateTab));
    if (isChosen) rows_.add(kFirstMarker + place, tabs_[place], {.tag = kMarkerTag});
  }
}

void ChatLayer::showPartner() {
  box_->removeChild(kPartnerTag);
  if (channel_ != CHANNEL_PRIVATE) return;
  const auto hint = Label::create("", {.font = getDefaultFont(),
                                       .size = kPartnerFontSize,
                                       .color = ChatCell::colorOf(CHANNEL_PRIVATE),
                                       .box = {box_->size().width - kPartnerPlace.x, 0}});
  showWithinBox(*hint, localText("vlmgxcmf") + speakTo_);
  addAt(*box_, hint, kPartnerPlace, {}, kFrontZ, kPartnerTag);
}

void ChatLayer::showNamePopUp(const std::string& name) {
  removeChild(kNamePopUpTag);
  add(AdFriend::create(name, touchPriority() - kNamePopUpLead), kFrontZ, kNamePopUpTag);
}

void ChatLayer::resetChildCell() {
  // The model drops lines at the front and adds them at the back.
  const auto& lines = GetPlayer()->commonChatData;
  // With cells A B C and lines B C D, A is dropped, B C then matches the start of the lines, and
  // only D is laid out below. The size test keeps std::equal from reading past the lines. If
  // nothing matches, the loop ends with no cells and all are made anew.
  while (cells_.size() > lines.size() || !std::equal(cells_.begin(), cells_.end(), lines.begin(), shows))
    cells_.pop_front();
  while (cells_.size() < lines.size())
    cells_.push_back(ChatCell::create(lines[cells_.size()], touchPriority() - kLinkLead));

  shown_.clear();
  for (const Ref<ChatCell>& cell : cells_) {
    if (tab_ == kAllTab || cell->line().channel == channel_) shown_.push_back(cell);
  }
  child(kBackgroundTag)->child(kHintTag)->setVisible(tab_ == kPrivateTab && shown_.empty());
}

// However many lines a frame brings, the table is loaded once.
void ChatLayer::chatupdate() { everyFrame(); }

void ChatLayer::update(float) {
  everyFrame(false);
  showNewLines();
}

void ChatLayer::showNewLines() {
  // Taken before the reload changes the range. Less than 30 short of the end still counts as the
  // end.
  const bool wasAtEnd = table_->offset().y > table_->maxOffset().y - ChatCell::kFontSize;
  // Held as a Ref, so that the cell outlives its removal from cells_ and no new cell can take its
  // address while the loop below compares.
  const Ref<ChatCell> lastBefore = shown_.empty() ? nullptr : shown_.back();
  resetChildCell();
  float added = 0;
  // Adds up the rows behind the former last one. If that one is gone, or there was none, each row
  // counts.
  for (int row = rowCount(*table_) - 1; row >= 0 && shown_[row].get() != lastBefore.get(); --row)
    added += rowSize(*table_, row).height;
  table_->reload(KeepOffset);
  if (wasAtEnd) return showEnd();
  // New rows of 33 and 63 lower the offset by 96, which makes up for the height added at the end;
  // the minimum offset is the limit.
  table_->setOffset({0, std::max(table_->offset().y - added, table_->minOffset().y)});
}

void ChatLayer::showEnd() { table_->setOffset({0, table_->maxOffset().y}); }

Size ChatLayer::rowSize(TableView&, int row) {
  // A text of 400 by 30 gives 430 by 39 in row 0 and 430 by 33 in the others.
  const Size text = shown_[row]->textSize();
  return {text.width + kRowMargin.width, text.height + kRowMargin.height + (row == 0 ? kFirstRowMargin : 0)};
}

// The cell offered for reuse is ignored, because each line keeps its own finished cell in cells_.
Ref<TableCell> ChatLayer::cellFor(TableView&, int row, TableCell*) { return shown_[row]; }

void ChatLayer::shuru() {
  const std::string typed = box_->text();
  if (typed.empty()) return toast(kTextNothingWritten);
  // The mark is cut off, so "!!abc" arrives as "abc". This comes before the level test and the
  // filter, and the box keeps its text.
  if (typed.starts_with(kCommandMark)) return server().DoCommand(typed.substr(kCommandMark.size()));
  const GamePlayer& player = *GetPlayer();
  if (player.level() < kChatLevel) return toast(kTextLevelTooLow);
  std::string filtered;
  // The filtered text is used only if strFilter returns true. followUp gets the unfiltered one, so
  // a line that is put back reads as it was typed.
  const std::string& text =
      TableHelper::strFilter(typed, filtered, TableHelper::kFilterChat) ? filtered : typed;

  if (channel_ == CHANNEL_PRIVATE) {
    if (speakTo_.empty() || speakTo_ == player.GetName()) return toast(kTextNoPartner);
    server().SendByUserName(speakTo_, CHANNEL_PRIVATE, text);
  } else {
    if (channel_ == CHANNEL_GUILD && player.GetLeagueId() < 1) return toast(kTextNoLeague);
    server().Speak(text, channel_, player.GetLeagueId());
  }
  box_->setText("");
  followUp(typed);
}

// A line has no answer. The one to a short question behind it says whether the server knew the speaker; if
// not, the line stands in the box again.
void ChatLayer::followUp(const std::string& line) {
  const auto putBack = [this, line] {
    // Whatever the player has typed in the meantime is left alone.
    if (box_->text().empty()) box_->setText(line);
  };
  const auto onAnswer = [putBack](const Int32ArrayResult& reply) {
    if (!acceptedOrToast(reply.error())) putBack();
  };
  const auto onSilence = [putBack] {
    putBack();
    return true;
  };
  server().GetPlayerExFlag(0, guard(this, onAnswer), guard(this, onSilence));
}

}  // namespace game
