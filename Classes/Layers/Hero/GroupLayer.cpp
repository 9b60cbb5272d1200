// What the three pages of the hero screen share: frame, tabs, list and fingers. Each page has a file of its
// own.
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
#include "engine/base/Notices.h"

namespace game {
namespace {

using namespace engine;

enum Row {
  kFrame = 428,
  kTitle = 444,
  kListGround = 446,
  kListCaption = 400,
  kTabRule = 445,
  kClose = 427,
  kLineupTab = 404,
  kStrengthenTab = 405,
  kEvolutionTab = 2009,
  kFirstOpenTabFace = 8077,
  kUnsortedButton = 429,
  kFirstSortButton = 1701,
  kUnfilteredButton = 430,
  kFirstFilterButton = 1800,
};
// The line-up page asks for this flag, the evolution page for ex_flag::kStrengtheningUnlocked.
constexpr int kFlagStrengthenTab = 305;

constexpr float kScale = 1.1f;
constexpr Point kShift{-5, -75};
constexpr int kFrameZ = 1, kListZ = 2;
// From the frame's lower right corner.
constexpr Point kListMargin{21, 77};
// In the frame: the list's side begins here, and the materials' column before it.
constexpr float kListSideX = 490, kMaterialsX = 300;

const Handlers<GroupLayer> handlers{
    {"GroupLayer::Click_zhenrong", &GroupLayer::Click_zhenrong},
    {"GroupLayer::Click_qianghua", &GroupLayer::Click_qianghua},
    {"GroupLayer::Click_jinjie", &GroupLayer::Click_jinjie},
    {"GroupLayer::Click_Close", &GroupLayer::Click_Close},
    {"GroupLayer::Click_Paixu", &GroupLayer::Click_Paixu},
    {"GroupLayer::Click_Shaixuan", &GroupLayer::Click_Shaixuan},
};

const FillHooks fill([] { hook::clearHeroScreensForRelogin = [] { groupState() = {}; }; });

void turnTo(GamePlayer::HeroPage page) {
  GetPlayer()->heroPage = page;
  refresh_group(false);
}

}  // namespace

void refresh_group(bool keepScrollOffset) {
  auto* screen = sceneChild<GroupLayer>(scene_tag::kHeroes);
  if (!screen) return;
  if (keepScrollOffset) groupState().now_look_point = static_cast<int>(screen->list_->offset().y);
  screen->build();
}

Ref<GroupLayer> GroupLayer::create(int) {
  Ref<GroupLayer> screen = make<GroupLayer>();
  placeLikeScreen(*screen);
  SetVisible(false);
  return screen;
}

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
  isStale_ = finger_.has_value();
  if (!isStale_) refresh_group(true);
}

void GroupLayer::build() {
  finger_.reset();
  isStale_ = false;
  for (const int tag : {kFrameTag, kListTag, kBoardTag, kToolTipTag, kDraggedTag}) removeChild(tag);
  page_ = GetPlayer()->heroPage;
  if (page_ != GamePlayer::kLineupPage && page_ != GamePlayer::kStrengthenPage)
    page_ = GamePlayer::kEvolutionPage;

  GroupState& state = groupState();
  if (page_ != GamePlayer::kStrengthenPage) state.clearStrengthening();
  if (page_ != GamePlayer::kEvolutionPage) state.clearEvolution();
  state.dropVanished();
  state.now_GroupData = GroupData(state.now_sorttype, state.now_filter, page_, state.jinjie_hero);

  addFrame();
  addTabs();
  if (page_ != GamePlayer::kEvolutionPage) addListButtons();
  if (page_ == GamePlayer::kLineupPage) init_zhenrong();
  if (page_ == GamePlayer::kStrengthenPage) init_qianghua();
  if (page_ == GamePlayer::kEvolutionPage) init_jinjie();
  addButton(kClose);
  const Attribute* mark = attribute(kMissionMarkName);
  if (const auto* name = mark ? std::get_if<std::string>(mark) : nullptr)
    attachMissionIcon(this, kMarkHeroScreen, *name);
}

void GroupLayer::addFrame() {
  frame_ = rows_.add(kFrame, {.z = kFrameZ, .tag = kFrameTag});
  rows_.addAll({kTitle, kListGround, kListCaption, kTabRule}, frame_);

  const Ref<Hero_TableLayer> list =
      page_ == GamePlayer::kLineupPage ? Hero_TableLayer::create() : QHero_TableLayer::create();
  list->onHeroTapped = [this](int64_t heroId) { tapInList(heroId); };
  list->onHeroDragged = [this](int64_t heroId, const Touch& touch) { dragOutOfList(heroId, touch); };
  const Size size = frame_->size();
  list->setPosition(frame_->position() +
                    Point(size.width - list->size().width - kListMargin.x, kListMargin.y - size.height / 2));
  add(list, kListZ, kListTag);
  list_ = list;
}

void GroupLayer::addTabs() {
  const auto addTab = [this](int page, int row, const char* missionMark) {
    const auto tab = rows_.add<Button>(row, frame_, {.priority = kButtonPriority});
    if (missionMark) tab->setAttribute(kMissionMark, missionMark);
    if (page != page_) return;
    tab->setEnabled(false);
    tab->setTitle("");
    rows_.add(kFirstOpenTabFace + page, tab);
  };
  const GamePlayer& player = *GetPlayer();
  const int flag = page_ == GamePlayer::kLineupPage ? kFlagStrengthenTab : ex_flag::kStrengtheningUnlocked;

  addTab(GamePlayer::kLineupPage, kLineupTab, "阵容");
  if (page_ == GamePlayer::kStrengthenPage || player.hasExFlag(flag))
    addTab(GamePlayer::kStrengthenPage, kStrengthenTab, "强化");
  if (page_ == GamePlayer::kEvolutionPage || player.level() >= kEvolutionLevel)
    addTab(GamePlayer::kEvolutionPage, kEvolutionTab, nullptr);
}

void GroupLayer::addListButtons() {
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
  add(PaixuLayer::create(touchProtity - 1, frame_->child<Button>(kSortButtonTag)), kPopUpZ, kPopUpTag);
}

void GroupLayer::Click_Shaixuan() {
  add(ShaixuanLayer::create(touchProtity - 1, frame_->child<Button>(kFilterButtonTag)), kPopUpZ, kPopUpTag);
}

void GroupLayer::onExit() {
  if (Node* question = sceneChild(scene_tag::kEvolutionNotice)) question->remove();
  finger_.reset();
  Layer::onExit();
}

bool GroupLayer::onTouchBegan(Touch& touch) {
  if (finger_) return true;
  finger_ = touch.id;
  fingerHolder_ = nullptr;
  dragged_ = kNone;
  draggedOffBoard_ = false;
  if (page_ == GamePlayer::kLineupPage && (pickUpFigure(touch) || OpenToolTip(touch))) return true;

  const float x = touch.in(frame_).x;
  Node* list = x >= kListSideX ? list_ : x >= kMaterialsX ? frame_->child(kMaterialsTag) : nullptr;
  if (list && list->onTouchBegan(touch)) fingerHolder_ = list;
  return true;
}

void GroupLayer::onTouchMoved(Touch& touch) {
  if (finger_ != touch.id) return;
  if (dragged_ != kNone) return moveDragged(touch);
  if (fingerHolder_) fingerHolder_->onTouchMoved(touch);
}

void GroupLayer::onTouchEnded(Touch& touch) {
  if (finger_ != touch.id) return;
  finger_.reset();
  CleanToolTip();
  removeChild(kDraggedTag);
  if (fingerHolder_) fingerHolder_->onTouchEnded(touch);
  if (draggedOffBoard_) {
    dropFigure(touch);
  } else if (dragged_ == kNone) {
    if (!fingerHolder_ && page_ == GamePlayer::kStrengthenPage) openTargetAt(touch);
  } else if (page_ == GamePlayer::kLineupPage) {
    dropForLineup(dragged_, touch);
  } else if (page_ == GamePlayer::kStrengthenPage) {
    dropForStrengthening(dragged_, touch);
  } else {
    dropForEvolution(dragged_, touch);
  }
  if (isStale_) refresh_group(true);
}

void GroupLayer::onTouchCancelled(Touch& touch) {
  if (finger_ != touch.id) return;
  finger_.reset();
  CleanToolTip();
  removeChild(kDraggedTag);
  if (fingerHolder_) fingerHolder_->onTouchCancelled(touch);
  if (draggedOffBoard_ || isStale_) refresh_group(true);
}

void GroupLayer::tapInList(int64_t heroId) {
  if (page_ == GamePlayer::kLineupPage) return tapForLineup(heroId);
  if (page_ == GamePlayer::kStrengthenPage) return tapForStrengthening(heroId);
  tapForEvolution(heroId);
}

void GroupLayer::dragOutOfList(int64_t heroId, const Touch& touch) {
  const DBItem* hero = ownHero(heroId);
  if (!hero) return;
  dragged_ = heroId;
  addAt(*this, createIconSprite(itemRowOf(*hero).icon), touch.in(this), {0.5, 0.5}, kDraggedZ, kDraggedTag);
}

void GroupLayer::moveDragged(const Touch& touch) {
  if (Node* dragged = child(kDraggedTag)) dragged->setPosition(touch.in(this));
}

}  // namespace game
