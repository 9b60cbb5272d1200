/*
 * Builds the campaign map for the chapter in `now_look` and answers taps on it. `init` settles the
 * chapter, lays out the strip of tabs and calls `resetBK`, which throws the background away and
 * rebuilds it with geese, stage markers, buttons, stamina ring and progress bar. A tapped tab
 * changes `now_look`; a tapped marker changes `now_fuben` and opens the stage panel. Other code
 * can reach the shown map through hooks and by its tag in the scene. The panel and line-up hang on
 * the map itself, so a rebuilt background leaves them in place.
 */
#include "Classes/Layers/Campaign/TollGate1.h"

#include "Classes/Core/Global.h"
#include "Classes/Core/Hooks/Campaign.h"
#include "Classes/Core/Hooks/MainScreen.h"
#include "Classes/Core/Hooks/Mission.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/RenderHelpers.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Core/SoundSystem.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Campaign/TollGate2.h"
#include "Classes/Layers/Campaign/TollGateProgress.h"
#include "Classes/Layers/Chat/Chatmini.h"
#include "Classes/Layers/Common/Items/ItemIcon.h"
#include "Classes/Layers/Common/Maps/MapScene.h"
#include "Classes/Layers/Common/ResourceBar/HeadUp.h"
#include "Classes/Layers/Common/ResourceBar/MissionMark.h"
#include "Classes/Layers/Common/Toolkit/Handlers.h"
#include "Classes/Layers/Common/Toolkit/LayerManager.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/PlayerFights.h"
#include "Classes/Rules/FixedIds.h"
#include "Classes/Rules/Stages.h"
#include "Classes/Util/Format.h"
#include "engine/base/Notices.h"
#include "engine/draw/Animation.h"
#include "engine/draw/DrawActions.h"
#include "engine/scene/Actions.h"

namespace game {

// Geese that circle about a point beyond the screen's corner.
struct TollGate1::Flock {
  engine::Point center;
  float extent, secondsATurn;
  bool reverse, flipX, flipY;
};

namespace {

using namespace engine;

enum TabTag { kNewestTag = 8, kTabTag = 123, kTabNameTag = 456, kTabChosenTag = 789 };
constexpr int kSceneZ = 100, kFrameZ = 10, kStageZ = 1, kHeadUpZ = 1, kCloseZ = 2, kStaminaHolderZ = 103;
constexpr int kStarBarZ = 100, kPageSound = 22;
// The map takes what its stages leave.
constexpr int kStagePriority = 9999, kOwnPriority = kStagePriority + 1, kStripPriority = -128;

constexpr char kOpenTab[] = "ui/layers/Tollgate/topbtn.png", kLockedTab[] = "ui/layers/Tollgate/topbtn2.png";
constexpr char kChosenTab[] = "ui/layers/Tollgate/topbtn3.png";
constexpr Size kStripSize{770, 48}, kTabSize{175, 48};
constexpr Point kStripPlace{10, 5};
constexpr float kTabNameWidth = 200;
// From this chapter on the strip starts scrolled, with two tabs before it.
constexpr int kFirstScrolledChapter = 4, kTabsBefore = 2;

constexpr int kGooseFrames = 11;
constexpr Rect kGooseFrame{0, 0, 96, 96};
constexpr int kPositionUnit = 100000;
constexpr float kPlateMargins = 50;
constexpr int kKindWithoutMark = 4;

const MenuHandlers<TollGate1> menuHandlers{{"TollGate1::openTollGate2", &TollGate1::openTollGate2},
                                           {"TollGate1::close", &TollGate1::close}};
const Handlers<TollGate1> handlers{{"TollGate1::tableviewMoveLeft", &TollGate1::tableviewMoveLeft},
                                   {"TollGate1::tableviewMoveRight", &TollGate1::tableviewMoveRight}};

// The two hooks that refresh look the map up at each call and do nothing when none is shown.
const FillHooks fill([] {
  hook::createCampaignScene = TollGate1::scene;
  // `get_jump_fuben` may put another stage in place of the wanted one, or -1, which opens just the
  // map; `jumpToStage` below takes its stage as given.
  hook::createStageScene = [](int stage) { return TollGate1::scene_task_jump(get_jump_fuben(stage)); };
  hook::jumpToStage = [](int stage) { ReplaceScene(TollGate1::scene_task_jump(stage)); };
  // With -1 the next map starts at the last open chapter, unless it is opened for a stage.
  hook::forgetCampaignPosition = [] { now_look = now_fuben = -1; };
  hook::refreshCampaignStamina = [] {
    if (TollGate1* map = TollGate1::shown()) map->updatePhysicalView();
  };
  hook::redrawCampaignMap = [] {
    if (TollGate1* map = TollGate1::shown()) map->redraw();
  };
});

Ref<Scene> sceneWith(TollGate1* map) {
  Ref<Scene> scene = MapScene::create();
  scene->add(map, kSceneZ, scene_tag::kCampaignMap);
  return scene;
}

// The final chapter counts as newest once open, since the one after it has no row and so is not
// open.
bool isNewestChapter(int chapter) { return isChapterOpen(chapter) && !isChapterOpen(chapter + 1); }

}  // namespace

Ref<Scene> TollGate1::scene() { return sceneWith(create()); }

Ref<Scene> TollGate1::scene_task_jump(int stage) {
  LayerManager::onCloseStageChildLayer();
  // The order matters: the map is built first, its `init` taking the chapter from the stage, and
  // `now_fuben` is set before the panel, which reads it. The map is addressed directly, as it is
  // not in a scene yet and `shown` would not find it.
  const Ref<TollGate1> map = task_jump_create(stage);
  now_fuben = stage;
  if (GetTable().stage[stage]) map->updatatollgate2();
  return sceneWith(map);
}

TollGate1* TollGate1::shown() { return sceneChild<TollGate1>(scene_tag::kCampaignMap); }

bool TollGate1::init(int jumpStage) {
  Layer::init();
  setTouchPriority(kOwnPriority);
  setTouch(TouchMode::Single);
  // `smallgate` compares with this while `resetBK` builds the markers, so it is set first.
  jumpStage_ = jumpStage;
  if (const fubenRecord* stage = GetTable().stage[jumpStage]) now_look = stage->sceneId;
  // Chapter 0 stands in when none is open, as `resetBK` needs a row to show.
  const int lastOpen = std::max(lastOpenChapter(), 0);
  if (now_look < 0) now_look = lastOpen;
  addStrip();
  // Chapter 5 scrolls to tab 3. A jump to a chapter beyond the last open one scrolls only if the
  // last open one is itself 4 or later.
  if (std::min(lastOpen, now_look) >= kFirstScrolledChapter) strip_->scrollTo(now_look - kTabsBefore);
  resetBK();
  add(Chatmini::create(), kHeadUpZ, scene_tag::kChatStrip);
  notices().observe(this, notice::kStateRead, [this] {
    redraw();
    updatePhysicalView();
  });
  return true;
}

// The map rebuilds its background and the panel its own content, so an open panel stays open.
void TollGate1::redraw() {
  resetBK();
  if (auto* panel = child<TollGate2>(scene_tag::kStagePanel)) panel->redraw();
}

void TollGate1::onEnter() {
  Layer::onEnter();
  global().sound().playMusic(sound_id::kPeace, true, false);
}

void TollGate1::addStrip() {
  const auto frame = rows_.add(kRowFrame, {.z = kFrameZ});
  strip_ = ListView::create(
      {.size = kStripSize, .entrySize = kTabSize, .direction = Direction::Horizontal},
      [] { return static_cast<int>(GetTable().chapter.size()); },
      [this](Node& cell, int chapter) { fillTab(cell, chapter); });
  strip_->setTouchPriority(kStripPriority);
  strip_->setTouchClaim(Swallow);
  strip_->onEntryTapped([this](int chapter) { chooseChapter(chapter); });
  addAt(*rows_.add(kRowTabBar, frame), strip_, kStripPlace, {});
  rows_.addAll({kRowLeftArrow, kRowRightArrow}, frame);
}

void TollGate1::fillTab(Node& cell, int chapter) const {
  const bool open = isChapterOpen(chapter);
  addAt(cell, Sprite::create(open ? kOpenTab : kLockedTab), {}, {}, 0, kTabTag);
  if (chapter == now_look) addAt(cell, Sprite::create(kChosenTab), {}, {}, 0, kTabChosenTag);
  const auto name = Label::create(GetTable().chapter.row(chapter).name.utf8(),
                                  {.font = getDefaultFont(),
                                   .size = 20,
                                   .color = open ? Color() : Color(225, 185, 123),
                                   .outline = {open ? Color(187, 73, 26) : Color(0, 0, 0), 3}});
  shrinkToFit(*name, kTabNameWidth);
  addAt(cell, name, kTabSize.center(), {0.5, 0.5}, 0, kTabNameTag);
  if (!isNewestChapter(chapter)) return;
  const auto mark = rows_.add(kRowNewestChapter, &cell, {.tag = kNewestTag});
  if (chapter != now_look) mark->run(act::forever(act::blink(1, 2)));
}

void TollGate1::chooseChapter(int chapter) {
  playSound(kPageSound);
  // Comes before the check, so a tap on a locked tab or the current one also closes the stage's
  // child layers.
  TollGate2::opengate1();
  if (!isChapterOpen(chapter) || chapter == now_look) return;
  now_look = chapter;
  strip_->refresh();
  resetBK();
  notices().post(notice::kGuideClose);
}

void TollGate1::moveStrip(float tabs) {
  // Offsets go down as the strip advances: from 0, a step of -1 gives -175 and brings the next tab
  // in. The clamp stops it at either end.
  const float x = strip_->offset().x + tabs * kTabSize.width;
  strip_->setOffset({std::clamp(x, strip_->minOffset().x, strip_->maxOffset().x), 0});
}

void TollGate1::resetBK() {
  // Read before the old background goes, since its buttons go with it. The bag button is asked
  // because `addHeadUp` adds it each time, while the heroes button depends on a flag.
  const Node* old = child(head_up_tag::kCampaignBackground);
  const bool headUpHidden =
      old && old->child(head_up_tag::kBag) && !old->child(head_up_tag::kBag)->isVisible();
  removeChild(head_up_tag::kCampaignBackground);
  Ref<Node> background = createIconSprite(GetTable().chapter.row(now_look).background);
  // Without a picture an empty node of the map's size still carries the markers and buttons.
  if (!background) {
    background = Node::create();
    background->setSize(size());
  }
  // The tag must be in place before `updatePhysicalView`, which finds the background by it.
  addAtRow(kRowBackgroundPlace, this, background, 0, head_up_tag::kCampaignBackground);

  static constexpr Flock kFlocks[] = {{{995, 795}, 745, 13, true, false, true},
                                      {{-45, -165}, 745, 15, false, true, false},
                                      {{795, -355}, 795, 19, true, false, false},
                                      {{45, 695}, 645, 17, false, true, true}};
  for (const Flock& flock : kFlocks) add_animation_bird(*background, flock);
  for (const int stage : openStagesOf(now_look)) smallgate(*background, GetTable().stage.row(stage));
  addHeadUp(*background);
  updatePhysicalView();
  background->add(TollGateProgress::create(now_look), kStarBarZ);
  // A page that covers the map has hidden the buttons, and shows them again itself.
  if (headUpHidden) SetVisible(false);
}

// A spinning node carries the geese round. One random number from 0 to 9 alters its size, place
// and pace together: for the first flock, 5 gives an extent of 750, the centre (1000, 800) and
// 13.5 seconds a turn.
void TollGate1::add_animation_bird(Node& background, const Flock& flock) const {
  const auto jitter = static_cast<float>(lrand48() % 10);
  const float seconds = flock.secondsATurn + jitter / 10;
  const auto circle = Node::create();
  circle->setSize({flock.extent + jitter, flock.extent + jitter});
  addAt(background, circle, flock.center + Point(jitter, jitter));
  circle->run(act::forever(act::rotateBy(seconds, flock.reverse ? -360 : 360)));

  std::vector<Ref<Picture>> frames;
  for (int frame = 0; frame < kGooseFrames; ++frame) {
    if (const auto picture = pictures().get(formatText("ui/layers/Tollgate/dayan_%05d.png", frame)))
      frames.push_back(picture->part(kGooseFrame));
  }
  const auto geese = rows_.add<Sprite>(kRowGeese, circle);
  geese->setFlipX(flock.flipX);
  geese->setFlipY(flock.flipY);
  // A slower turn gets slower frames: 13.5 seconds give 13.5 / 150 - 0.03 = 0.06. The result is
  // positive only for turns longer than 4.5 seconds.
  geese->run(act::forever(act::play(Animation::create(std::move(frames), seconds / 150 - 0.03f))));
}

void TollGate1::smallgate(Node& background, const fubenRecord& stage) {
  Ref<Sprite> marker = createIconSprite(stage.icon);
  if (!marker) marker = Sprite::create();
  // One number holds both coordinates: 32000450 is x 320 and y 450, so y must stay below 100000.
  addAt(background, marker, {stage.mapPosition / kPositionUnit, stage.mapPosition % kPositionUnit},
        {0.5, 0.5}, kStageZ);
  const auto menu = addMenu(marker, kStagePriority);
  const auto area = PictureItem::create([this](Node& sender) { openTollGate2(sender); });
  // `openTollGate2` plays its own sound.
  area->setSoundId(SoundSystem::kSilent);
  area->setSize(marker->size());
  // The tag carries the stage's id to `openTollGate2`.
  addAt(*menu, area, {}, {}, 0, stage.id);

  const auto plate =
      rows_.add(kRowNamePlate, menu,
                {.anchor = Point(0.5, 0.5), .position = Point(marker->size().width / 2, 0), .tag = stage.id});
  const auto name = rows_.add(
      kRowStageName, plate,
      {.text = stageName(stage).utf8(), .anchor = Point(0.5, 0.5), .position = plate->size().center()});
  if (plate->size().width > 0) {
    // The plate is widened to the name plus 50. The name is the plate's child and would be
    // stretched along, so it gets the inverse: a plate of 100 and a name of 150 give 2 for the
    // plate and 0.5 for the name.
    const float stretch = (name->size().width + kPlateMargins) / plate->size().width;
    plate->setScaleX(stretch);
    name->setScaleX(1 / stretch);
  }

  const int stars = starsOf(stage);
  // The star rows follow each other from 237, so two stars use 237 and 238.
  for (int star = 0; star < stars; ++star) rows_.add(kRowFirstStar + star, marker);
  if (stars == 0 && stage.kind != kKindWithoutMark)
    rows_.add(kRowUnplayedMark, marker)->run(act::blink(5, 10));
  if (stage.id == jumpStage_) attachMissionIcon(marker, kMarkStage);
  if (const EntryOffer offer = IsFubenCanBuy(stage.id))
    rows_.add(offer == kEntryForSale ? kRowEntryForSale : kRowNoPurchaseLeft, marker);
}

void TollGate1::addHeadUp(Node& background) {
  // Each rebuild makes a new button; the member must follow it, since `setCloseEnabled` and
  // `blinkPhysicalView` act on it.
  closeButton_ = rows_.add<MenuItem>(
      kRowClose, addMenu(&background, touch_priority::kHeadUp, kCloseZ, head_up_tag::kCampaignCorner),
      {.tag = kCornerButtonTag});
  const auto addButton = [&](int row, int tag) {
    rows_.add(row, &background, {.z = kHeadUpZ, .tag = tag, .priority = touch_priority::kHeadUp});
  };
  if (GetPlayer()->hasExFlag(ex_flag::kHeroesUnlocked)) addButton(kRowHeroes, head_up_tag::kHeroes);
  addButton(kRowSystem, head_up_tag::kMenu);
  addButton(kRowChat, head_up_tag::kChat);
  addButton(kRowBag, head_up_tag::kBag);
}

void TollGate1::openTollGate2(Node& sender) {
  playSound(kPageSound);
  notices().post(notice::kGuideClose);
  // A sender without a tag opens the stage chosen before.
  if (sender.tag() != kNoTag) now_fuben = sender.tag();
  updatatollgate2();
}

// `now_fuben` must be a stage in the table by now, since the new panel reads its row.
void TollGate1::updatatollgate2() {
  removeChild(scene_tag::kLineUp);
  removeChild(scene_tag::kStagePanel);
  add(TollGate2::create(), kPanelZ, scene_tag::kStagePanel);
}

void TollGate1::showStamina(Node& parent) {
  refreshStaminaRing(parent, kHeadUpZ, head_up_tag::kCampaignStaminaHolder, kStaminaHolderZ);
}

void TollGate1::updatePhysicalView() {
  // The line-up covers the map, so its ring comes first and is the one that moves.
  for (const Node* screen : {child(scene_tag::kLineUp), static_cast<Node*>(this)})
    if (Node* corner = screen ? screen->child(head_up_tag::kCampaignBackground) : nullptr)
      showStamina(*corner);
}

void TollGate1::blinkPhysicalView() {
  const Node& background = *child(head_up_tag::kCampaignBackground);
  for (Node* part :
       {background.child(head_up_tag::kStaminaRing), background.child(head_up_tag::kCampaignStaminaHolder),
        static_cast<Node*>(closeButton_)}) {
    // A blink still running is stopped first, so two never overlap, and `show` leaves the part
    // visible whatever phase the old one was in.
    part->stopActions();
    part->run(act::seq{act::blink(2, 4), act::show()});
  }
}

void TollGate1::close(MenuItem& sender) {
  // A second tap must not leave the map again while the main layer comes up.
  sender.setEnabled(false);
  LayerManager::EnterMainLayer();
  notices().post(notice::kGuideClose);
  hook::claimMainPage(-1);
}

}  // namespace game
