/*
 * Builds the hero screen for one page at a time and routes a single finger between the hero list,
 * the page's own lists and a dragged picture. A button or a page changes groupState() or the
 * player's heroPage and calls refresh_group, which finds the open screen and has build() replace
 * the frame, the list and the page's content. The choices therefore outlive the nodes, and a
 * pointer to the frame or the list is good only until the next build. A model update goes the same
 * way, but waits while a finger is down.
 */
#include "Classes/Layers/Hero/GroupLayer.h"

#include "Classes/Core/Hooks/Hero.h"
#include "Classes/Core/Hooks/MainScreen.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Layers/Common/Items/ItemIcon.h"
#include "Classes/Layers/Common/ResourceBar/HeadUp.h"
#include "Classes/Layers/Common/ResourceBar/MissionMark.h"
#include "Classes/Layers/Common/Toolkit/Handlers.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Hero/GroupMenus.h"
#include "Classes/Layers/Hero/GroupState.h"
#include "Classes/Layers/Hero/HeroItems.h"
#include "Classes/Layers/Hero/HeroTables.h"
#include "Classes/Rules/FixedIds.h"
#include "Classes/Rules/Levels.h"
#include "engine/base/Notices.h"

namespace game {
namespace {

using namespace engine;

constexpr float kScale = 1.1f;
constexpr Point kShift{-5, -75};
constexpr int kFrameZ = 1, kListZ = 2, kDraggedZ = 1000, kPopUpZ = 2004;
constexpr int kPopUpTag = 2004;
// Children of the frame.
enum ButtonTag { kSortButtonTag = 10001, kFilterButtonTag = 10002 };
// From the frame's lower right corner.
constexpr Point kListMargin{21, 77};
// In the frame: the list's side begins here.
constexpr float kListSideX = 490;

const Handlers<GroupLayer> handlers{
    {"GroupLayer::Click_zhenrong", &GroupLayer::Click_zhenrong},
    {"GroupLayer::Click_qianghua", &GroupLayer::Click_qianghua},
    {"GroupLayer::Click_jinjie", &GroupLayer::Click_jinjie},
    {"GroupLayer::Click_Close", &GroupLayer::Click_Close},
    {"GroupLayer::Click_Paixu", &GroupLayer::Click_Paixu},
    {"GroupLayer::Click_Shaixuan", &GroupLayer::Click_Shaixuan},
    {"GroupLayer::Click_Yulan", &GroupLayer::Click_Yulan},
    {"GroupLayer::Click_SelectAll", &GroupLayer::Click_SelectAll},
    {"GroupLayer::Click_SelectAllSenior", &GroupLayer::Click_SelectAllSenior},
    {"GroupLayer::Click_QhHero", &GroupLayer::Click_QhHero},
    {"GroupLayer::Click_JinjieYulan", &GroupLayer::Click_JinjieYulan},
    {"GroupLayer::Click_jinjieGO", &GroupLayer::Click_jinjieGO},
};
const MenuHandlers<GroupLayer> menuHandlers{
    {"GroupLayer::Click_jinjieBK", &GroupLayer::Click_jinjieBK},
    {"GroupLayer::Click_jinjiecailiaoBK", &GroupLayer::Click_jinjiecailiaoBK},
};

// groupState() lives as long as the program, so a new login would otherwise start with the
// previous player's hero ids, filter and order.
const FillHooks fill([] { hook::clearHeroScreensForRelogin = [] { groupState() = {}; }; });

void turnTo(GamePlayer::HeroPage page) {
  // build() picks the page by this value, so it is set before the refresh.
  GetPlayer()->heroPage = page;
  refresh_group(false);
}

}  // namespace

void refresh_group(bool keepScrollOffset) {
  auto* screen = sceneChild<GroupLayer>(scene_tag::kHeroes);
  if (!screen) return;
  // Read before build(), which removes the list that holds the offset.
  if (keepScrollOffset) groupState().now_look_point = static_cast<int>(screen->list().offset().y);
  screen->build();
}

Ref<GroupLayer> GroupLayer::create(int) {
  Ref<GroupLayer> screen = make<GroupLayer>();
  placeLikeScreen(*screen);
  SetVisible(false);
  return screen;
}

// The scale is set outright but the shift is added to the present position, so a second call would
// move the layer again: from 0, 0 to -5, -75 and then to -10, -150.
void GroupLayer::placeLikeScreen(Layer& layer) {
  layer.setScale(kScale);
  layer.setPosition(layer.position() + kShift);
}

bool GroupLayer::init() {
  Layer::init();
  makeModal(*this, touchProtity);
  setTouch(TouchMode::Single);
  addShade(*this);
  build();
  notices().observe(this, notice::kStateRead, [this] { followModel(); });
  return true;
}

void GroupLayer::followModel() {
  // A build in mid-touch would drop the finger and the dragged picture, so it is put off until the
  // touch ends or is cancelled.
  isStale_ = finger_.has_value();
  if (!isStale_) refresh_group(true);
}

void GroupLayer::build() {
  switch (GetPlayer()->heroPage) {
    case GamePlayer::kLineupPage:
      return init_zhenrong();
    case GamePlayer::kStrengthenPage:
      return init_qianghua();
    default:
      return init_jinjie();
  }
}

void GroupLayer::init_zhenrong() { buildPage(GamePlayer::kLineupPage, lineup_); }
void GroupLayer::init_qianghua() { buildPage(GamePlayer::kStrengthenPage, strengthening_); }
void GroupLayer::init_jinjie() { buildPage(GamePlayer::kEvolutionPage, evolution_); }

void GroupLayer::buildPage(int kind, GroupPage& page) {
  finger_.reset();
  isStale_ = false;
  for (const int tag : {kFrameTag, kListTag, kBoardTag, kToolTipTag, kDraggedTag}) removeChild(tag);
  page_ = &page;

  GroupState& state = groupState();
  // Choices belong to their page and are forgotten on turning to another. Vanished cards go next,
  // before GroupData takes the evolution target to decide whom to list.
  if (kind != GamePlayer::kStrengthenPage) state.clearStrengthening();
  if (kind != GamePlayer::kEvolutionPage) state.clearEvolution();
  state.dropVanished();
  state.now_GroupData = GroupData(state.now_sorttype, state.now_filter, kind, state.jinjie_hero);

  addFrame(kind);
  addTabs(kind);
  if (kind != GamePlayer::kEvolutionPage) addListButtons();
  page.build();
  addButton(kClose);
  const Attribute* mark = attribute(kMissionMarkName);
  if (const auto* name = mark ? std::get_if<std::string>(mark) : nullptr)
    attachMissionIcon(this, kMarkHeroScreen, *name);
}

void GroupLayer::addFrame(int kind) {
  frame_ = rows_.add(kFrame, {.z = kFrameZ, .tag = kFrameTag});
  rows_.addAll({kTitle, kListGround, kListCaption, kTabRule}, frame_);

  const Ref<Hero_TableLayer> list =
      kind == GamePlayer::kLineupPage ? Hero_TableLayer::create() : QHero_TableLayer::create();
  list->onHeroTapped = [this](int64_t heroId) { page_->tapHero(heroId); };
  list->onHeroDragged = [this](int64_t heroId, const Touch& touch) {
    if (const DBItem* hero = ownHero(heroId)) drag(heroId, createIconSprite(itemRowOf(*hero).icon), touch);
  };
  // The frame's position is taken as the middle of its left edge. With a frame of 900 by 600 and a
  // list 380 wide, the list is offset by 900 - 380 - 21 = 499 and 77 - 300 = -223.
  const Size size = frame_->size();
  list->setPosition(frame_->position() +
                    Point(size.width - list->size().width - kListMargin.x, kListMargin.y - size.height / 2));
  add(list, kListZ, kListTag);
  list_ = list;
}

void GroupLayer::addTabs(int kind) {
  const auto addTab = [&](int page, int row, const char* missionMark) {
    const auto tab = rows_.add<Button>(row, frame_, {.priority = kButtonPriority});
    if (missionMark) tab->setAttribute(kMissionMark, missionMark);
    if (page != kind) return;
    // The open page's tab can't be pressed, and its title gives way to a face from row 8077 +
    // page.
    tab->setEnabled(false);
    tab->setTitle("");
    rows_.add(kFirstOpenTabFace + page, tab);
  };
  const GamePlayer& player = *GetPlayer();
  const int flag =
      kind == GamePlayer::kLineupPage ? ex_flag::kStrengtheningShown : ex_flag::kStrengtheningUnlocked;

  addTab(GamePlayer::kLineupPage, kLineupTab, "阵容");
  if (kind == GamePlayer::kStrengthenPage || player.hasExFlag(flag))
    addTab(GamePlayer::kStrengthenPage, kStrengthenTab, "强化");
  if (kind == GamePlayer::kEvolutionPage || player.level() >= kEvolutionLevel)
    addTab(GamePlayer::kEvolutionPage, kEvolutionTab, nullptr);
}

void GroupLayer::addListButtons() {
  // Order kByLevel, which is 1, gives row 1701 + 1 = 1702, and growth filter 101 gives 1800 + 5 =
  // 1805. By their tags the buttons are found again as openers of the two menus.
  const int sort = groupState().now_sorttype, filter = groupState().now_filter;
  addButton(sort == kUnsorted ? kUnsortedButton : kFirstSortButton + sort, kSortButtonTag);
  addButton(filter == kUnfiltered ? kUnfilteredButton : kFirstFilterButton + filterRowOffset(filter),
            kFilterButtonTag);
}

void GroupLayer::addButton(int row, int tag) const {
  rows_.add(row, frame_, {.tag = tag, .priority = kButtonPriority});
}

void GroupLayer::Click_zhenrong() {
  notices().post(notice::kGuideClose);
  turnTo(GamePlayer::kLineupPage);
}

void GroupLayer::Click_qianghua() {
  notices().post(notice::kGuideClose);
  groupState().clearStrengthening();
  turnTo(GamePlayer::kStrengthenPage);
}

void GroupLayer::Click_jinjie() {
  // GroupData tests who suits evolution only when unfiltered, and this page has no filter button
  // to undo an earlier choice.
  groupState().now_filter = kUnfiltered;
  turnTo(GamePlayer::kEvolutionPage);
}

void GroupLayer::Click_Close() {
  notices().post(notice::kGuideClose);
  if (onClose_) onClose_();
  hook::closeMainPage(scene_tag::kHeroes);
  // The main screen closes only the page that it knows to be open.
  if (!parent()) return;
  remove();
  SetVisible(true);
}

void GroupLayer::Click_Paixu() {
  openPopUp(PaixuLayer::create(touchProtity - 1, frame_->child<Button>(kSortButtonTag)));
}

void GroupLayer::Click_Shaixuan() {
  openPopUp(ShaixuanLayer::create(touchProtity - 1, frame_->child<Button>(kFilterButtonTag)));
}

void GroupLayer::openPopUp(Node* popUp) { add(popUp, kPopUpZ, kPopUpTag); }

// From here on onTouchMoved moves the picture and no longer feeds the list, and onTouchEnded drops
// the hero on the page.
void GroupLayer::drag(int64_t heroId, Node* picture, const Touch& touch) {
  dragged_ = heroId;
  addAt(*this, picture, touch.in(this), {0.5, 0.5}, kDraggedZ, kDraggedTag);
}

void GroupLayer::onExit() {
  // The notice hangs on the scene, not on this layer, so it wouldn't go with the screen by itself.
  if (Node* question = sceneChild(scene_tag::kEvolutionNotice)) question->remove();
  finger_.reset();
  Layer::onExit();
}

bool GroupLayer::onTouchBegan(Touch& touch) {
  // A further finger is claimed here and then ignored, as its id doesn't match finger_.
  if (finger_) return true;
  finger_ = touch.id;
  fingerHolder_ = nullptr;
  dragged_ = kNone;
  if (page_->takeFinger(touch)) return true;

  // From x = 490 in the frame the finger goes to the hero list, and left of that to the list that
  // the page has there, if any.
  Node* list = touch.in(frame_).x >= kListSideX ? list_ : page_->listUnder(touch);
  if (list && list->onTouchBegan(touch)) fingerHolder_ = list;
  return true;
}

void GroupLayer::onTouchMoved(Touch& touch) {
  // An empty finger_ is unequal to every id, so the rest of a touch is ignored once a build has
  // reset it.
  if (finger_ != touch.id) return;
  if (dragged_ == kNone) {
    if (fingerHolder_) fingerHolder_->onTouchMoved(touch);
  } else if (Node* picture = child(kDraggedTag)) {
    picture->setPosition(touch.in(this));
  }
}

void GroupLayer::onTouchEnded(Touch& touch) {
  if (finger_ != touch.id) return;
  // Freed first, so that a model update during the drop isn't put off for a finger that has
  // already gone.
  finger_.reset();
  CleanToolTip();
  removeChild(kDraggedTag);
  if (fingerHolder_) fingerHolder_->onTouchEnded(touch);
  if (dragged_ != kNone)
    page_->dropHero(dragged_, touch);
  else if (!fingerHolder_)
    page_->tapBesideLists(touch);
  // A drop that rebuilt the page has cleared the mark, so there is no second build.
  if (isStale_) refresh_group(true);
}

// A cancelled drag drops no one, yet a build that waited for the finger still runs.
void GroupLayer::onTouchCancelled(Touch& touch) {
  if (finger_ != touch.id) return;
  finger_.reset();
  CleanToolTip();
  removeChild(kDraggedTag);
  if (fingerHolder_) fingerHolder_->onTouchCancelled(touch);
  page_->cancelFinger();
  if (isStale_) refresh_group(true);
}

}  // namespace game
