/*
 * Brings a new player to the scripted first fight. EnterIntroductionLayer() writes his settings
 * and shows a map scene that starts the fight by an action. VideoLayer() is the other way in: it
 * plays the opening film, or falls back on this layer, whose update() scrolls a text until it has
 * passed or the player skips it. Both end in startFirstFight().
 */
#include "Classes/App/IntroductionLayer.h"

#include "Classes/Core/Global.h"
#include "Classes/Core/Hooks/App.h"
#include "Classes/Core/Hooks/Fight.h"
#include "Classes/Core/RenderHelpers.h"
#include "Classes/Core/SettingKeys.h"
#include "Classes/Core/SoundSystem.h"
#include "Classes/Data/TableHelper.h"
#include "Classes/Layers/Common/Maps/MapScene.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Layers/Common/Toolkit/VideoPlayerLayer.h"
#include "Classes/Util/Charset.h"
#include "engine/base/Files.h"
#include "engine/base/Settings.h"
#include "engine/scene/Actions.h"
#include "engine/scene/Director.h"

namespace game {
namespace {

using engine::Ref;

// Rows of the component table.
enum Row { kSkipButton = 8, kBackground = 11 };

constexpr int kOpeningFilm = 208;
constexpr char kOpeningTextFile[] = "brisan.txt";
constexpr int kNormalFightSpeed = 1;

constexpr float kTextFontSize = 40;
constexpr engine::Size kTextBox{600, 1300};
constexpr engine::Point kTextStart{210, 0};
constexpr float kPointsPerFrame = 2;
// The text is over when its foot has come this close to the top of the screen.
constexpr float kTopMargin = 400;

void startFirstFight() { hook::firstLoginEnterFight(); }

const MenuHandlers<IntroductionLayer> handlers{
    {"IntroductionLayer::onMenuSkip", &IntroductionLayer::onMenuSkip}};

const FillHooks fill([] { hook::enterIntroduction = &IntroductionLayer::EnterIntroductionLayer; });

}  // namespace

void IntroductionLayer::EnterIntroductionLayer() {
  global().sound().setMusicOn(true);
  global().sound().setSoundOn(true);
  engine::settings().setInteger(setting::kFightSpeed, kNormalFightSpeed);
  engine::settings().setFlag(setting::kIdleTimerDisabled, true);
  ReplaceScene(scene());
}

Ref<engine::Scene> IntroductionLayer::scene() {
  const auto scene = MapScene::create();
  // Handed to the scene as an action, because ReplaceScene() has not received the scene yet when
  // this runs.
  scene->run(engine::act::call(&startFirstFight));
  return scene;
}

Ref<engine::Layer> IntroductionLayer::VideoLayer() {
  const std::string film = TableHelper::VideoPath(kOpeningFilm);
  if (!engine::files().exists(film)) return create();
  const auto layer = VideoPlayerLayer::create();
  layer->setOverCallBack(&startFirstFight);
  layer->playFile(film);
  return layer;
}

bool IntroductionLayer::init() {
  Layer::init();
  const Rows rows(this);
  const auto background = rows.add(kBackground);
  rows.add(kSkipButton, addMenu(this));

  // The file is in GBK and the label wants UTF-8. If the file can't be read the text is empty, and
  // the layer still runs to its end.
  text_ = engine::Label::create(GBK2Utf8(engine::files().read(kOpeningTextFile).value_or("")),
                                {.font = getDefaultFont(), .size = kTextFontSize, .box = kTextBox});
  // Anchored by its top left corner, so the y of the label is the top of the text and starts at
  // the background's lower edge.
  text_->setAnchor({0, 1});
  text_->setPosition(kTextStart);
  background->add(text_);
  everyFrame();
  return true;
}

void IntroductionLayer::update(float) {
  const float top = text_->position().y;
  // The foot of the text is at top minus height. With a text 1300 high and a screen 640 high, this
  // holds once top exceeds 1540, which is after 771 steps of 2 points.
  if (top + kTopMargin > text_->size().height + engine::director().visibleSize().height) return onMenuSkip();
  text_->setY(top + kPointsPerFrame);
}

void IntroductionLayer::onMenuSkip() {
  // Without this, update() would find the text over again in the next frame and start the fight a
  // second time.
  everyFrame(false);
  startFirstFight();
}

}  // namespace game
