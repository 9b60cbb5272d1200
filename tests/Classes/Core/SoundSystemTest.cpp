/*
 * Checks the sound system by the requests that the test game collects, not by what can be heard.
 * The fixture fills the sound and hero tables with a few named rows, and the tests then play,
 * pause, mute or stop by those ids. started() empties the list as it reads it, so its next call
 * reports only what came later.
 */
#include "Classes/Core/SoundSystem.h"

#include "Classes/Data/Table.h"
#include "engine/media/Sound.h"
#include "engine/ui/ClickSound.h"
#include "tests/support/TestGame.h"

namespace game {
namespace {

using engine::SoundRequest;
using testing::AnyOf;
using testing::ElementsAre;
using testing::IsEmpty;

class Sounds : public testing::Test {
 protected:
  Sounds() {
    GetTable().sound.loadNamed(
        "id=7 fileName=click\nid=19 fileName=cancel\nid=8 fileName=page\nid=125 fileName=wood\nid=162 "
        "fileName=stone");
    GetTable().hero.loadNamed("id=1 voiceSound=7\nid=2 voiceSound=125");
  }

  // The names of the files started since the last call.
  std::vector<std::string> started() {
    std::vector<std::string> names;
    for (const SoundRequest& request : std::exchange(game.sounds(), {})) {
      if (!request.file.empty()) names.push_back(std::filesystem::path(request.file).stem());
    }
    return names;
  }

  // Declared before sound, since members are initialised in this order and the game has to exist
  // when global() is asked for its sound system.
  TestGame game;
  SoundSystem& sound = global().sound();
};

TEST_F(Sounds, MusicThatPlaysStartsAgainOnlyWhenForcedOrReplaced) {
  sound.playMusic(7, true, false);
  // The last argument forces a new start. Without it, asking for the music that is already playing
  // changes nothing.
  sound.playMusic(7, true, false);
  EXPECT_THAT(started(), ElementsAre("click"));
  sound.playMusic(7, true, true);
  sound.playMusic("sound_android/login.mp3", true);
  sound.playMusic(7, true, false);
  EXPECT_THAT(started(), ElementsAre("click", "login", "click"));

  sound.pauseMusic();
  EXPECT_FALSE(engine::sound().isMusicPlaying());
  sound.resumeMusic();
  EXPECT_TRUE(engine::sound().isMusicPlaying());
  EXPECT_THAT(started(), IsEmpty());
}

TEST_F(Sounds, MusicAskedForWhileOffStartsWhenItIsTurnedUp) {
  sound.playMusic(7, true, false);
  sound.setBackgroundMusicVolume(0);
  sound.pauseMusic();
  EXPECT_FALSE(sound.getMusicOn());
  // Nothing starts at volume 0, yet the request is remembered: turning the music up brings page,
  // not the click that played before.
  sound.playMusic(8, true, false);
  EXPECT_THAT(started(), ElementsAre("click"));

  sound.setBackgroundMusicVolume(0.2f);
  sound.resumeMusic();
  EXPECT_THAT(started(), ElementsAre("page"));
}

TEST_F(Sounds, EffectsFollowTheSettingAndTheClickHook) {
  engine::playClickSound(7);
  engine::playClickSound(engine::kNoSound);
  engine::playClickSound(SoundSystem::kSilent);
  // The table has no row 999. Row 8 exists, but is asked for only after effects are switched off.
  playSound(999);
  sound.setSoundOn(false);
  playSound(8);
  EXPECT_THAT(started(), ElementsAre("click", "cancel"));
}

TEST_F(Sounds, NoLoopIsLeftThatCannotBeStopped) {
  // Both loops share id 7 but have handles of their own. Stopping by id must end the two of them,
  // or the earlier one would play on with nobody able to reach it.
  const int first = sound.playSound(7, true);
  const int second = sound.playSound(7, true);
  EXPECT_TRUE(engine::sound().isEffectPlaying(second));
  sound.stopSound(7);
  EXPECT_FALSE(engine::sound().isEffectPlaying(first));
  EXPECT_FALSE(engine::sound().isEffectPlaying(second));
}

TEST_F(Sounds, AHeroNeverSaysOneLineTwiceInARow) {
  for (int i = 0; i < 3; ++i) playHeroSound(1);
  EXPECT_THAT(started(), ElementsAre("click", "click"));
  for (int i = 0; i < 3; ++i) playHeroSound(2);
  // With two lines and no repeats only these two orders are possible, and which line comes first
  // is left open.
  EXPECT_THAT(started(), AnyOf(ElementsAre("wood", "stone", "wood"), ElementsAre("stone", "wood", "stone")));
}

}  // namespace
}  // namespace game
