// A new player's introduction, the film, the back key and loading ahead.
#include "Classes/App/IntroductionLayer.h"
#include "Classes/Core/Hooks/App.h"
#include "Classes/Core/Hooks/Fight.h"
#include "Classes/Core/SoundSystem.h"
#include "Classes/Data/TableHelper.h"
#include "Classes/Layers/Common/Toolkit/BackKeyControl.h"
#include "Classes/Layers/Common/Toolkit/LoadingProgerssBarThreadSafe.h"
#include "Classes/Layers/Common/Toolkit/ResourceLoadingLayer.h"
#include "Classes/Layers/Common/Toolkit/VideoPlayerLayer.h"
#include "engine/base/Files.h"
#include "engine/base/Settings.h"
#include "engine/media/Sound.h"
#include "tests/support/TestGame.h"

namespace game {
namespace {

using engine::files;
using engine::Ref;
using testing::IsEmpty;

// Puts a file where downloads lie. Its content is a mere "x", so it serves only tests that need
// the file to exist.
void download(const std::string& name) {
  files().makeFolder("tempData/" + engine::folderOf(name));
  files().write("tempData/" + name, "x");
}

// `game` is built before the body of the constructor runs, so the counting hook is set last and
// stays in force.
struct Introduction : testing::Test {
  Introduction() {
    hook::firstLoginEnterFight = [this] { ++firstFights; };
  }

  TestGame game;
  int firstFights = 0;
};

TEST_F(Introduction, StartsTheFirstFightOnTheNewSceneWithSoundOn) {
  // Held by a strong reference, so that the old scene's address cannot be used again for the new
  // one and upset the comparison in the hook.
  const engine::Ref<engine::Scene> before = engine::director().running();
  hook::firstLoginEnterFight = [&] { firstFights += engine::director().running() != before; };
  global().sound().setBackgroundMusicVolume(0);

  hook::enterIntroduction();
  game.advance(1);
  EXPECT_EQ(firstFights, 1);
  EXPECT_TRUE(global().sound().getMusicOn());
  EXPECT_EQ(engine::settings().integer("FightSpeed"), 1);
}

// Without a film the text scrolls instead. It must end between 12.5 and 14.5 seconds, and its end
// starts the fight.
TEST_F(Introduction, ScrollsItsTextToTheEndWhereThereIsNoFilm) {
  game.show(IntroductionLayer::VideoLayer());
  game.advance(12.5);
  EXPECT_EQ(firstFights, 0);
  game.advance(2);
  EXPECT_EQ(firstFights, 1);
  EXPECT_THAT(game.warnings(), IsEmpty());
}

TEST_F(Introduction, CanBeSkipped) {
  game.show(IntroductionLayer::create());
  game.tapNode(game.withText("跳过"));
  EXPECT_EQ(firstFights, 1);
  // Longer than the text takes to scroll, so its regular end would have come by now and must not
  // start a second fight.
  game.advance(15);
  EXPECT_EQ(firstFights, 1);
}

// Creating the film silences the music at once. One step later the film is over, the music plays
// again and the first fight has started.
TEST_F(Introduction, LetsTheMusicWaitForTheFilm) {
  download(TableHelper::VideoPath(0));
  global().sound().playMusic("sound_android/login.mp3", true);
  Ref<engine::Layer> film = IntroductionLayer::VideoLayer();
  EXPECT_FALSE(engine::sound().isMusicPlaying());
  game.step();
  EXPECT_TRUE(engine::sound().isMusicPlaying());
  EXPECT_EQ(firstFights, 1);

  film.reset();
  // A notice of the end that comes after the layer is gone must not start the fight again.
  global().HandleVideoPlayFinished();
  EXPECT_EQ(firstFights, 1);
}

TEST(BackKey, AsksTheHostToLeave) {
  TestGame game;
  game.show(BackKeyControl::create());
  // The menu key comes first, so whatever it changes is already part of `before` and the
  // difference is due to the back key alone.
  game.menu();
  game.step();
  const std::string before = game.dump();
  game.back();
  game.step();
  EXPECT_NE(game.dump(), before);
}

class Preloader : public ResourceLoadingLayer {
 public:
  bool init(std::vector<std::string> pictures, std::vector<std::string> animations, int& finished) {
    // The bar and the lists have to be in place before `_start`, which begins the work on them.
    add(LoadingProgerssBar::create(), 0, kBarTag);
    pictureNames_ = std::move(pictures);
    animationNames_ = std::move(animations);
    onFinished_ = [&finished] { ++finished; };
    _start();
    return true;
  }
  float shown() const { return child<LoadingProgerssBar>(kBarTag)->getPercent(); }
};

using Names = std::vector<std::string>;

TEST(Preloading, CountsMissingFilesAndFinishesOnce) {
  TestGame game;
  int finished = 0;
  const Names pictures{"gallery/wine.png", "gallery/wine.png", "absent.png", "gallery/wine.png"};
  const auto layer = engine::make<Preloader>(pictures, Names{"absent.json"}, finished);
  // The bar stands at a half before a frame has run. It can reach 1 only because files that do not
  // exist count as done.
  EXPECT_FLOAT_EQ(layer->shown(), 0.5f);
  game.show(layer);
  game.advance(1);
  EXPECT_EQ(layer->shown(), 1);
  EXPECT_EQ(finished, 1);
  EXPECT_THAT(game.warnings(), IsEmpty());

  // With nothing to load the layer must still report that it has finished, and only once.
  game.show(engine::make<Preloader>(Names{}, Names{}, finished));
  game.advance(1);
  EXPECT_EQ(finished, 2);

  // Gone before its picture arrives.
  engine::make<Preloader>(Names{"gallery/sword.png"}, Names{}, finished);
  game.advance(1);
  EXPECT_EQ(finished, 2);
}

// Only x.ctex exists. It stands in for a name that contains ".png", even with something after it,
// but not for a ".jpg" and not for another picture.
TEST(Preloading, TakesACompressedTwinForThePicture) {
  TestGame game;
  download("x.ctex");
  EXPECT_TRUE(ResourceLoadingLayer::isPngExist("x.png"));
  EXPECT_TRUE(ResourceLoadingLayer::isPngExist("x.png.bak"));
  EXPECT_FALSE(ResourceLoadingLayer::isPngExist("x.jpg"));
  EXPECT_FALSE(ResourceLoadingLayer::isPngExist("y.png"));
}

TEST(ThreadSafeBar, ShowsAWorkersValueInTheNextFrameIfItDiffersEnough) {
  TestGame game;
  const auto bar = LoadingProgerssBarThreadSafe::create();
  game.show(bar);
  // A step from 0.5 to 0.50001 is too small to be shown, while one to 0.5002 is shown. A value far
  // beyond the range ends at 1.
  const std::pair<float, float> setAndShown[] = {
      {0.5f, 0.5f}, {0.50001f, 0.5f}, {0.5002f, 0.5002f}, {1e30f, 1}};
  for (const auto& [set, shown] : setAndShown) {
    // Joining the thread first makes sure that the value has been handed over before the frame
    // that is to show it.
    std::jthread([&, set = set] { bar->updatePercent(set); }).join();
    game.step();
    EXPECT_EQ(bar->getPercent(), shown);
  }
}

}  // namespace
}  // namespace game
