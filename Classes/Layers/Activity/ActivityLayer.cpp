/*
 * Shows a horizontal strip of activity buttons and opens a page beside the pressed one. A tap goes
 * through onMenuItemClick to Expand, which refuses, opens a page at once or asks the server first;
 * AddExpandLayer then starts the slide and FinishAddLayer ends it. The next tap runs Restore and
 * RemoveExpandLayer, which undo the same moves with the opposite sign, using the distances
 * measured at opening. state_ stays Animating through requests and slides, so each way out of them
 * has to reach Expanded or becomeIdle, or the buttons stay dead.
 */
#include "Classes/Layers/Activity/ActivityLayer.h"

#include "Classes/Core/Global.h"
#include "Classes/Core/Hooks/Activity.h"
#include "Classes/Core/Hooks/MainScreen.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Core/SoundSystem.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/TableHelper.h"
#include "Classes/Layers/Activity/ActiveBarbarianLayer.h"
#include "Classes/Layers/Activity/ActiveEightLayer.h"
#include "Classes/Layers/Activity/ActiveNotify.h"
#include "Classes/Layers/Activity/ActiveRankingListLayer.h"
#include "Classes/Layers/Activity/ActiveStoreLayer.h"
#include "Classes/Layers/Activity/ActivityRecruit.h"
#include "Classes/Layers/Activity/ActivitySaveStarLayer.h"
#include "Classes/Layers/Activity/Astrology.h"
#include "Classes/Layers/Activity/CardPrizeLayer.h"
#include "Classes/Layers/Activity/Monthsign.h"
#include "Classes/Layers/Boss/WorldBossLayer.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Common/Toolkit/Reply.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Layers/Common/Toolkit/UIComponent.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "engine/base/Notices.h"
#include "engine/scene/Actions.h"

namespace game {
namespace {

using namespace engine;

enum Row { kNoticeLine = 5061, kStatusLine = 5062 };
// Values may repeat because a tag is looked up under its own parent: the layout in the centre, the
// strip in the layout, the menu in the strip's container.
enum Tag { kLayoutTag = 0, kStripTag = 1, kMenuTag = 0, kStatusTag = 100, kNoticeTag = 101 };
enum Text { kTextOpensAtLevel = 1706, kTextLevelNeeded = 1713, kTextDone = 1743, kTextWaiting = 1747 };
constexpr int kNoBoss = -1;

constexpr int kPriority = 0, kBlockerPriority = 5;
constexpr int kGiftCodePriority = -7700, kGiftCodeZ = 7700;

constexpr float kScale = 1.1f;
constexpr Point kPlace{5, 10};
constexpr float kGap = 20, kPageY = 20, kOutOfView = 1000, kFarthestSlip = 10;
constexpr double kSlideSeconds = 0.3;
// A little longer than a request may take.
constexpr double kPatienceSeconds = 10.5;
// Names the timer, so that stopAwaiting can cancel it.
constexpr std::string_view kPatienceKey = "await";

const FillHooks fill([] {
  hook::createActivityCentre = [] { return Ref<Node>(ActivityLayer::create()); };
  hook::expandActivity = [](Node& node, int type) {
    if (auto* centre = as<ActivityLayer>(&node)) centre->pressButton(type);
  };
  hook::redrawActivityButton = [](int type) {
    if (ActivityLayer* centre = ActivityLayer::GetMySelf()) centre->UpdateBtn(type);
  };
});

// addButtons tags an item with its entry's index, and here the tag is the place in the list. The
// button method looks up the same tag by activity type, so index, place and type have to agree.
const ActButtonUnit& entryOf(const Node& item) { return ActButtonData::getInstance().buttons()[item.tag()]; }

bool isAbsentBoss(const ActButtonUnit& entry) {
  return entry.type == kActivityWorldBoss && !GetPlayer()->worldBossOpen;
}

// Touches only the player's data and needs no centre. A refused reply leaves the former list in
// place.
void bookRankings(const RankListMsg& reply) {
  if (reply.error() == ERR_OK) GetPlayer()->InitRankList(reply);
}

}  // namespace

// A finger that went down at x = 200 and lifts at 210 still taps, while at 211 it has dragged and
// the press is dropped.
void ActivityLayer::ActivityMenu::onTouchEnded(Touch& touch) {
  if (std::abs(touch.location.x - touch.start.x) > kFarthestSlip) return cancelPress();
  Menu::onTouchEnded(touch);
}

Ref<ActivityLayer> ActivityLayer::create() {
  Ref<ActivityLayer> centre = make<ActivityLayer>();
  global().SetFunBtnVisible(false);
  return centre;
}

ActivityLayer* ActivityLayer::GetMySelf() { return sceneChild<ActivityLayer>(scene_tag::kActivityCentre); }

bool ActivityLayer::init() {
  Layer::init();
  setScale(kScale);
  setPosition(kPlace);
  makeModal(*this, kPriority);
  layout_ = LayoutLayer::create("ui/Activity_Main.json", kPriority);
  add(layout_, 0, kLayoutTag);
  layout_->onClick("close", [this] { onCloseClick(); });
  ShowChildBK(false);

  // The panel in the layout only marks a place: the strip takes over its position and size.
  const Widget& place = layout_->widget("Panel_ScrollView");
  strip_ = ScrollViewEx::create(place.size());
  UIWidgetHelper::setNodePos(&place, strip_);
  strip_->setDirection(Direction::Horizontal);
  strip_->setTouchPriority(kPriority - 2);
  layout_->add(strip_, 0, kStripTag);
  addButtons();
  notices().observe(this, notice::kStateRead, [this] { followModel(); });
  // The world boss comes and goes meanwhile, and his announcement changes with the hour.
  schedule("boss", 1, [this] { UpdateBtn(kActivityWorldBoss); });
  return true;
}

void ActivityLayer::followModel() {
  // The entries are refreshed first because UpdateMenuItem reads them.
  ActButtonData::getInstance().refresh();
  for (Node* item : menu_->children()) UpdateMenuItem(*item);
  // Emptied before the call, because the repeated request may itself have to be stored here again.
  if (const auto ask = std::exchange(askAgain_, nullptr)) ask();
}

// Builds the buttons from left to right in the order of the entries, and leaves the strip scrolled
// to its start.
void ActivityLayer::addButtons() {
  menu_ = ActivityMenu::create();
  menu_->setTouchPriority(kPriority - 1);
  addAt(*strip_->container(), menu_, {}, {}, 0, kMenuTag);
  ActButtonData::getInstance().refresh();
  const float height = strip_->viewSize().height;
  float x = 0;
  for (const ActButtonUnit& entry : ActButtonData::getInstance().buttons()) {
    const auto item = PictureItem::create(TableHelper::IconPath(entry.normalIconId),
                                          TableHelper::IconPath(entry.selectedIconId),
                                          [this](Node& sender) { onMenuItemClick(sender); });
    item->setSoundId(sound_id::kTap);
    // Anchored at the left edge, so an item's x is where it begins. AddExpandLayer measures from
    // that.
    addAt(*menu_, item, {x, height / 2}, {0, 0.5}, 0, entry.index);
    Rows(this).add(kNoticeLine, item, {.tag = kNoticeTag});
    Rows(this).add(kStatusLine, item, {.tag = kStatusTag});
    UpdateMenuItem(*item);
    // Keeps the positions whole: after a button 90.5 wide at 0 the next one stands at 110, not
    // 110.5. The content ends one gap behind the last button.
    x = std::trunc(x + item->size().width + kGap);
  }
  strip_->setContentSize({x, height});
  menu_->setSize({x, height});
  strip_->setOffset({});
}

void ActivityLayer::onCloseClick() {
  // The main screen's hook gets the first chance to close the page, and the centre removes itself
  // only if that reports false.
  if (!hook::closeMainPage(scene_tag::kActivityCentre)) remove();
}

Node* ActivityLayer::button(int type) const { return type >= 0 ? menu_->child(type) : nullptr; }

// Passes the same checks as a finger's tap, so it does nothing while the centre is animating.
void ActivityLayer::pressButton(int type) {
  if (Node* item = button(type)) onMenuItemClick(*item);
}

void ActivityLayer::UpdateBtn(int type) {
  ActButtonData::getInstance().UpdateData(type);
  if (Node* item = button(type)) UpdateMenuItem(*item);
}

// Both texts start empty, so a line that no longer applies is cleared. For a player below the
// required level the level text replaces the boss's announcement, and no status is shown.
void ActivityLayer::UpdateMenuItem(Node& item) {
  const ActButtonUnit& entry = entryOf(item);
  const bool tooLow = GetPlayer()->level() < entry.minLevel;
  std::string notice, status;
  if (isAbsentBoss(entry)) notice = WorldBossLayer::GetNoticeText(WorldBossLayer::kBannerNotice);
  if (tooLow)
    notice = localText(kTextLevelNeeded, entry.minLevel);
  else if (entry.state != kActivityStateless)
    status = localText(entry.state == kActivityWaiting ? kTextWaiting : kTextDone);

  const auto& button = static_cast<PictureItem&>(item);
  for (Node* picture : {button.normalPicture(), button.selectedPicture()}) {
    if (picture) picture->setGrey(tooLow || isAbsentBoss(entry));
  }
  if (auto* line = item.child<Label>(kNoticeTag)) line->setText(notice);
  if (auto* line = item.child<Label>(kStatusTag)) line->setText(status);
}

void ActivityLayer::onMenuItemClick(Node& item) {
  // AddExpandLayer measures where the button stands in the window, so a tap is ignored while the
  // strip moves or lies beyond its ends.
  if (state_ == State::Animating || strip_->isGliding() || strip_->isBeyondEnds() || strip_->hasMoved())
    return;
  // The state is locked before anything else happens, and the exchange still tells whether a page
  // was open. If Expand then opens nothing, the lock is taken off at once.
  if (std::exchange(state_, State::Animating) == State::Expanded) return Restore(item);
  if (!Expand(item)) becomeIdle();
}

// Refusals come first and leave the strip untouched. The gift code also returns false, because its
// window lies on the scene and not in the centre.
bool ActivityLayer::Expand(Node& item) {
  const ActButtonUnit& entry = entryOf(item);
  if (GetPlayer()->level() < entry.minLevel) {
    toast(kTextOpensAtLevel, entry.minLevel);
    return false;
  }
  if (isAbsentBoss(entry)) {
    toast(WorldBossLayer::GetNoticeText(WorldBossLayer::kToastNotice));
    return false;
  }
  if (entry.type == kActivityGiftCode) {
    showOnScene(CardPrizeLayer::createCardPrizeLayer(kGiftCodePriority), kGiftCodeZ, scene_tag::kGiftCode);
    return false;
  }
  // The strip must hold still from here until becomeIdle, since the distances measured for opening
  // are used again for closing.
  strip_->setTouch(TouchMode::Off);
  // Rankings and the world boss need the server's data before their page can be built. The other
  // pages open at once, and only astrology goes without the frame.
  if (entry.type == kActivityRanking)
    askForRankings(item);
  else if (entry.type == kActivityWorldBoss)
    askForWorldBoss(item);
  else
    AddExpandLayer(createPage(entry.type), &item, entry.type != kActivityAstrology);
  return true;
}

template <class Page>
Ref<Page> ActivityLayer::createLoaded() const {
  Ref<Page> page = Page::create();
  page->setTouchPriority(touchPriority());
  page->loadData();
  return page;
}

Ref<Layer> ActivityLayer::createPage(ActivityType type) const {
  switch (static_cast<int>(type)) {
    case kActivityMonthSign:
      return Monthsign::create();
    case kActivitySaveStar:
      return ActivitySaveStarLayer::create();
    case kActivityAstrology: {
      const Ref<Layer> page = Astrology::create();
      page->setTag(scene_tag::kAstrology);
      return page;
    }
    case kActivityStore:
      return createLoaded<ActiveStoreLayer>();
    case kActivityRecruit:
      return ActivityRecruit::create();
    case kActivityGossip:
      return createLoaded<ActiveEightLayer>();
    case kActivitySouthernerIntrusion:
      return createLoaded<ActiveBarbarianLayer>();
    // An activity without a case of its own gets the general notice page.
    default:
      return ActiveNotify::create();
  }
}

// The centre stays Animating until an answer settles the matter. ERR_NOT_LOGIN settles nothing:
// the question is kept, and followModel puts it again after the next state read, unless patience
// has run out by then.
void ActivityLayer::askForRankings(Node& item) {
  awaitServer(item);
  server().GetRankingList(0, onReply(this, bookRankings, [this, &item](const RankListMsg& reply) {
                            if (reply.error() == ERR_NOT_LOGIN)
                              return waitForSignIn(item, [this, &item] { askForRankings(item); });
                            if (!stopAwaiting(item)) return;
                            if (!acceptedOrToast(reply.error())) return becomeIdle();
                            AddExpandLayer(createLoaded<ActiveRankingListLayer>(), &item, true);
                          }));
}

void ActivityLayer::askForWorldBoss(Node& item) {
  awaitServer(item);
  server().GetWorldBoss(0, onReply(this, [this, &item](const WorldBoss& boss) {
                          // Three answers are told apart: index -1 means that there is no boss,
                          // another index with a maximum of less than 1 hit point is an empty
                          // answer and is asked again, and anything else is a real boss.
                          const bool isEmpty = boss.bossindex() != kNoBoss && boss.maxhp() < 1;
                          if (isEmpty) return waitForSignIn(item, [this, &item] { askForWorldBoss(item); });
                          if (!stopAwaiting(item)) return;
                          if (boss.bossindex() == kNoBoss) toastError(ERR_WORLD_BOSS_NOT_HAVE);
                          // IsLayerExit also keeps the page from opening, but without a message.
                          if (boss.bossindex() == kNoBoss || WorldBossLayer::IsLayerExit())
                            return becomeIdle();
                          GetPlayer()->InitWorldBoss(boss);
                          const Ref<Layer> page = WorldBossLayer::create(kPriority);
                          page->setTag(scene_tag::kWorldBoss);
                          AddExpandLayer(page, &item, true);
                        }));
}

// Remembers the button for which the request is made. If the timer fires first, becomeIdle forgets
// the button and frees the strip, so a reply that comes later finds nobody waiting.
void ActivityLayer::awaitServer(Node& item) {
  awaitedFor_ = &item;
  once(kPatienceKey, kPatienceSeconds, [this] { becomeIdle(); });
}

// The server knew nobody on this connection.
void ActivityLayer::waitForSignIn(const Node& item, std::function<void()> askAgain) {
  // A request that was given up must not come back to life through a late reply.
  if (awaitedFor_ == &item) askAgain_ = std::move(askAgain);
}

// Gives true once for a request: it clears the button, so a second reply or a late one is turned
// away.
bool ActivityLayer::stopAwaiting(const Node& item) {
  if (awaitedFor_ != &item) return false;
  awaitedFor_.reset();
  unschedule(kPatienceKey);
  return true;
}

// The one way back to Idle. It also drops a waiting request and its stored repetition, and lets
// the strip scroll again.
void ActivityLayer::becomeIdle() {
  awaitedFor_.reset();
  askAgain_ = nullptr;
  state_ = State::Idle;
  strip_->setTouch(TouchMode::Single);
}

void ActivityLayer::AddExpandLayer(Layer* layer, Node* item, bool showFrame) {
  if (!layer || !item) return;
  const float viewWidth = strip_->viewSize().width, width = item->size().width;
  const float x = item->position().x + strip_->offset().x;
  const float right = x + std::trunc(width) + 2 * kGap;
  // In a window 600 wide, a button 100 wide at x = 520 gives right = 520 + 100 + 40 = 660 and a
  // shift of 660 - 600 - 20 = 40. It then stands at 480, with 600 - 480 - 100 = 20 to its right. A
  // button that already fits needs no shift.
  listShift_ = std::max(right - viewWidth - kGap, 0.0f);
  expandItemX_ = x - listShift_;
  expandRightSpace_ = viewWidth - expandItemX_ - width;
  shiftStrip(1);
  slideButtons(*item, 1);

  if (expandLayer_) expandLayer_->remove();
  expandLayer_ = layer;
  // Page and frame grow from the same corner.
  layer->setAnchor({});
  layer->setTouchPriority(touchPriority() - 1);
  for (Node* part : std::initializer_list<Node*>{layer, &frame()}) {
    // Page and frame start at 660 - 40 = 620 in that example and move left by 480 to 140, which is
    // the button's width and two gaps from the window's edge.
    part->setPosition({right - listShift_, kPageY});
    // Flat at first, so that the scaling below unfolds them to full width.
    part->setScaleX(0);
  }
  add(layer);
  ShowChildBK(showFrame);
  const act::together grow{act::moveBy(kSlideSeconds, {-expandItemX_, 0}), act::scaleTo(kSlideSeconds, 1)};
  frame().run(grow);
  layer->run(grow);
  // On the centre, so that a page which stops its own actions cannot leave it waiting.
  run(act::seq{act::wait(kSlideSeconds), act::call([this] { FinishAddLayer(); })});
}

// Runs when the slide is over. Only now can a tap close the page or AddSecondLayer take effect.
void ActivityLayer::FinishAddLayer() {
  widenStrip(1);
  state_ = State::Expanded;
}

// Shrinks the page that is in front. If a second one covers the first, the first stays hidden and
// is removed without an animation.
void ActivityLayer::Restore(Node& item) {
  slideButtons(item, -1);
  const act::together shrink{act::scaleTo(kSlideSeconds, 0, 1),
                             act::moveBy(kSlideSeconds, {expandItemX_, 0})};
  (secondLayer_ ? secondLayer_ : expandLayer_)->run(shrink);
  frame().run(shrink);
  run(act::seq{act::wait(kSlideSeconds), act::call([this] { RemoveExpandLayer(); })});
}

void ActivityLayer::RemoveExpandLayer() {
  // Has to come first, because it moves the first page back and so needs expandLayer_ still set.
  RemoveSecondLayer();
  std::exchange(expandLayer_, nullptr)->remove();
  shiftStrip(-1);
  widenStrip(-1);
  ShowChildBK(false);
  becomeIdle();
}

void ActivityLayer::slideButtons(const Node& item, float direction) {
  for (Node* button : menu_->children()) {
    // The pressed button and those before it move left until it stands at the edge, and those
    // behind it move right by the room that was left there.
    const float distance = button->tag() <= item.tag() ? -expandItemX_ : expandRightSpace_;
    button->run(act::moveBy(kSlideSeconds, {direction * distance, 0}));
  }
}

void ActivityLayer::shiftStrip(float direction) {
  // The time grows with the distance: a shift of 40 in a window of 600 takes 0.3 * 40 / 600 = 0.02
  // seconds. The lower bound of 1 prevents a division by zero.
  const double seconds = kSlideSeconds * listShift_ / std::max(strip_->viewSize().width, 1.0f);
  strip_->container()->run(act::moveBy(seconds, {-direction * listShift_, 0}));
}

// Adds or takes away one window's width, so a call with 1 has to be matched by one with -1.
void ActivityLayer::widenStrip(float direction) {
  const auto [width, height] = strip_->contentSize();
  strip_->setContentSize({width + direction * strip_->viewSize().width, height});
}

// Works only while a page is fully open, otherwise the layer is not added. A second page that is
// already there gives way to the new one.
void ActivityLayer::AddSecondLayer(Layer* layer) {
  if (!layer || state_ != State::Expanded) return;
  RemoveSecondLayer();
  secondLayer_ = layer;
  layer->setAnchor(expandLayer_->anchor());
  layer->setPosition(expandLayer_->position());
  add(layer);
  // The first page is moved away and hidden but not removed, so it is still there when the second
  // one goes.
  expandLayer_->setX(expandLayer_->position().x + kOutOfView);
  expandLayer_->setVisible(false);
}

void ActivityLayer::RemoveSecondLayer() {
  // Without a second page nothing was moved, and going on would shift the first page by 1000.
  if (!secondLayer_) return;
  std::exchange(secondLayer_, nullptr)->remove();
  expandLayer_->setX(expandLayer_->position().x - kOutOfView);
  expandLayer_->setVisible(true);
}

}  // namespace game
