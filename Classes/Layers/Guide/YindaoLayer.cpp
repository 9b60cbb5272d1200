/*
 * Shows the guide one step at a time, each as its own layer built from a row of the guide table.
 * openOn() replaces the step on a scene and takes over its hold on the pop-up queue. A step ends
 * through its button, the notice kGuideClose or NextYindao(), which all reach goOn(): it removes
 * the layer and opens the row's next step with the same GuideChain. When no further step opens,
 * the queue goes on and the chain's callback runs. Skip() ends the whole chain at once.
 */
#include "Classes/Layers/Guide/YindaoLayer.h"

#include "Classes/Core/Global.h"
#include "Classes/Core/Hooks/Guide.h"
#include "Classes/Core/InfoLog.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/RenderHelpers.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "Classes/Data/TableHelper.h"
#include "Classes/Layers/Common/Items/ItemIcon.h"
#include "Classes/Layers/Common/Toolkit/Handlers.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Common/Toolkit/ResourceLoadingLayer.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Rules/FixedIds.h"
#include "Classes/Rules/GuideSteps.h"
#include "analytics/Analytics.h"
#include "engine/base/Notices.h"
#include "engine/scene/Actions.h"

namespace game {
namespace {

using namespace engine;

// Higher than the 8000 of a story, so a guide step is drawn over a story on the same scene.
constexpr int kSceneZ = 9000;
constexpr int kBackgroundTag = 1, kBackgroundZ = 1, kControlsZ = 2;
constexpr int kControlPriority = touch_priority::kGuide - 1;

constexpr float kTextMargins = 60;
constexpr Size kGoOnSize{120, 100};
// The arrows that bob, by icon from the first on: down, up, right, left.
constexpr int kFirstArrow = 2302;
constexpr Point kBobs[] = {{0, -30}, {0, 30}, {30, 0}, {-30, 0}};
constexpr double kBobOutSeconds = 0.3, kBobBackSeconds = 0.5;
constexpr Point kDragStart{727, 308};

const Handlers<YindaoLayer> handlers{{"YindaoLayer::Skip", &YindaoLayer::Skip}};

// What the queue opens starts with the duty to release it, so further pop-ups wait until this
// chain ends.
const FillHooks fill([] {
  hook::showGuide = [](int step, int) {
    GuideChain chain = GuideChain::fromQueue();
    YindaoLayer::open(step, chain);
  };
});

// Takes a null scene as well, so callers can pass on whatever scene they have and need only test
// the result.
YindaoLayer* guideOn(const Scene* scene) {
  return scene && director().running() ? scene->child<YindaoLayer>(scene_tag::kGuide) : nullptr;
}

Ref<Sprite> pictureOrNone(int icon) { return icon < 0 ? nullptr : createIconSprite(icon); }

}  // namespace

// The chain starts empty, with no callback and no hold on the queue. A caller that wants to hear
// of the end sets the callback on the returned step.
YindaoLayer* Create_yindao(int step, int) {
  GuideChain chain;
  return YindaoLayer::open(step, chain);
}

void SetYindaoVisible(bool visible) {
  if (YindaoLayer* guide = guideOn(director().top())) guide->setStandingAside(!visible);
}

void NextYindao(Scene* scene) {
  YindaoLayer* const last = guideOn(director().top());
  // A step already on `scene` leads. Otherwise the top scene's step does, and its successor is
  // then opened on `scene`.
  YindaoLayer* const guide = guideOn(scene) ? guideOn(scene) : last;
  if (!guide || !scene) return;
  // With a step on both scenes, one has to go. Its duty to the queue is moved first, since its
  // destructor would otherwise release the queue while the guide continues.
  if (last && last != guide) {
    guide->chain_.inheritQueue(last->chain_);
    last->remove();
  }
  guide->goOn(scene);
}

Ref<YindaoLayer> YindaoLayer::create(int step, int) {
  logInfo("YindaoLayer::create=" + std::to_string(step));
  return make<YindaoLayer>(step);
}

YindaoLayer* YindaoLayer::open(int step, GuideChain& chain) {
  return director().running() ? openOn(*director().top(), step, chain) : nullptr;
}

// Both refusals come before the chain is moved, so on null the caller still holds it and can run
// its callback and release the queue.
YindaoLayer* YindaoLayer::openOn(Scene& scene, int step, GuideChain& chain) {
  if (step == kStepBeforeReinforcements && GetPlayer()->hasExFlag(ex_flag::kReinforcementsTaught))
    return nullptr;
  // A step without a row would only block the screen.
  if (!GetTable().guide[step]) return nullptr;
  const Ref<YindaoLayer> layer = create(step);
  layer->chain_ = std::move(chain);
  // Only the queue is taken from the replaced step; its callback is dropped with it.
  if (YindaoLayer* shown = guideOn(&scene)) layer->chain_.inheritQueue(shown->chain_);
  scene.removeChild(scene_tag::kGuide);
  scene.add(layer, kSceneZ, scene_tag::kGuide);
  // Lets go of a queue that was borrowed for a story, now that the guide is up. A queue held
  // because it opened the chain itself keeps waiting until the guide ends.
  layer->chain_.returnBorrowedQueue();
  return layer;
}

bool YindaoLayer::init(int step) {
  Layer::init();
  step_ = step;
  makeModal(*this, touch_priority::kGuide);

  Ref<Sprite> background = pictureOrNone(row().background);
  // The dialog, pointers and button hang on the background, and coversAt() measures the hole in
  // its coordinates, so a step without a picture needs an empty sprite in its place.
  if (!background) background = Sprite::create();
  addAt(*this, background, {}, {}, kBackgroundZ, kBackgroundTag);
  addDialog(*background);
  addPointers(*background);
  // The steps on reinforcements have no skip button.
  if (step < kFirstReinforcementStep || step > kLastReinforcementStep)
    Rows(this).add(kRowSkip, {.z = kControlsZ, .priority = kControlPriority});
  addGoOnButton(*background);
  if (step == kDraggingStep) addDraggingHand();
  // Unlike setStandingAside(), this leaves standsAside_ false, so coversAt() still claims the
  // screen while the step waits unseen.
  setVisible(row().startHidden == 0);
  return true;
}

const guideRecord& YindaoLayer::row() const { return GetTable().guide.row(step_); }

void YindaoLayer::addDialog(Node& background) {
  const Ref<Sprite> dialog = pictureOrNone(row().framePicture);
  // A step without a frame picture shows no words either, since the text is laid out inside the
  // frame.
  if (!dialog) return;
  addAt(background, dialog, {row().frameX, row().frameY}, {});
  const UIComponentRecord& look = GetTable().component.row(kRowText);
  const auto text = Label::create(localText(row().text), {.font = getDefaultFont(),
                                                          .size = static_cast<float>(look.fontSize),
                                                          .color = {look.colorR, look.colorG, look.colorB},
                                                          .box = {dialog->size().width - kTextMargins, 0}});
  // The offset counts from the dialog's upper edge: with a height of 200 and a yOffset of -30 the
  // text is placed at y = 170.
  addAt(*dialog, text, {look.xOffset, dialog->size().height + look.yOffset}, {0, 1});
}

void YindaoLayer::addPointers(Node& background) {
  const guideRecord& step = row();
  // The pictures and their coordinates are parallel arrays. A negative picture marks an unused
  // entry and does not end the list.
  for (size_t i = 0; i < step.pictures.size(); ++i) {
    const Ref<Sprite> pointer = pictureOrNone(step.pictures[i]);
    if (!pointer) continue;
    const Point place{step.pictureX[i], step.pictureY[i]};
    addAt(background, pointer, place, {});
    // Icon 2304 gives index 2, so it moves 30 to the right in 0.3 seconds and back in 0.5.
    // Pictures outside 2302 to 2305 stand still.
    const int arrow = step.pictures[i] - kFirstArrow;
    if (arrow < 0 || arrow >= std::ssize(kBobs)) continue;
    pointer->run(act::forever(
        act::seq{act::moveTo(kBobOutSeconds, place + kBobs[arrow]), act::moveTo(kBobBackSeconds, place)}));
  }
}

void YindaoLayer::addGoOnButton(Node& background) {
  if (row().buttonPicture < 0) return;
  const auto button = Button::create({}, TableHelper::IconPath(row().buttonPicture));
  button->setSize(kGoOnSize);
  button->setTouchPriority(kControlPriority);
  // Next() is the same as Close(), so the button has the effect of the notice kGuideClose.
  button->on(Button::Release, [this] { Next(); });
  addAt(background, button, {row().buttonX, row().buttonY}, {});
}

// Shows the drag again and again: the hand appears at the start, glides to kDragEnd in 1.2 seconds
// and vanishes. With the pauses a round takes 2.1 seconds.
void YindaoLayer::addDraggingHand() {
  Rows(this)
      .add(kRowHand, {.z = kControlsZ})
      ->run(act::forever(act::seq{act::place(kDragStart), act::show(), act::wait(0.2),
                                  act::moveTo(1.2, kDragEnd), act::wait(0.2), act::hide(), act::wait(0.5)}));
}

void YindaoLayer::setStandingAside(bool aside) {
  standsAside_ = aside;
  setVisible(!aside);
}

// The step listens only while it is on a scene; onExit() takes all its observers away again.
void YindaoLayer::onEnter() {
  Layer::onEnter();
  notices().observe(this, notice::kGuideClose, [this] { Close(); });
  notices().observe(this, notice::kGuideShow, [this] { setStandingAside(false); });
  // A step that starts hidden waits for a reply, which may have gone with the connection.
  notices().observe(this, notice::kStateRead, [this] { setVisible(!standsAside_); });
}

void YindaoLayer::onExit() {
  notices().removeAll(this);
  ResourceLoadingLayer::releaseResource();
  Layer::onExit();
}

// The hole is given in the background's coordinates, hence the conversion. With a hole at (100,
// 100) of 50 by 50, a touch at (120, 120) passes through and one at (200, 120) is kept. A step
// that stands aside covers nothing.
bool YindaoLayer::coversAt(Point world) const {
  const Node* background = child(kBackgroundTag);
  if (!background || standsAside_) return false;
  const guideRecord& step = row();
  return !Rect(step.holeX, step.holeY, step.holeWidth, step.holeHeight).contains(background->toLocal(world));
}

void YindaoLayer::Close() { goOn(director().top()); }

void YindaoLayer::goOn(Scene* scene) {
  // A step that has already been removed must not go on a second time, as its chain has been
  // handed over.
  if (!parent()) return;
  // The next step and the chain are taken out before remove(), which may free this layer.
  const int next = row().nextStep;
  GuideChain chain = std::move(chain_);
  remove();
  if (next >= 0 && scene && openOn(*scene, next, chain)) return;
  // Reached when there is no next step, no scene, or the next step was refused. Here the queue
  // goes on before the callback runs, the reverse of the order in Skip().
  chain.releaseQueue();
  global().showQueueUi();
  chain.runCallback();
}

// Ignores the row's next step and ends the chain here. The callback runs while this step is still
// on the scene and the queue still waits.
void YindaoLayer::Skip() {
  GuideChain chain = std::move(chain_);
  chain.runCallback();
  remove();
  analytics::AnalyticsSdk::onEvent("skip-guide");
  chain.releaseQueue();
  global().showQueueUi();
}

}  // namespace game
