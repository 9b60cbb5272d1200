/*
 * Checks sound in two ways: by the requests that are recorded while no device is open, and by the
 * bytes that a device would play. For the second, SoundDevice opens SDL's disk driver, and the
 * tests step the app until the file "heard" shows sound or has grown far enough. Output piles up
 * in that file during a test, so a test that asks about later sound first notes a byte offset and
 * searches from there.
 */
#include "engine/media/Sound.h"

#include "tests/engine/media/MediaFixture.h"

namespace engine {
namespace {

constexpr const char* kChime = "sound_android/gallery.ogg";

using Sounds = MediaFixture;

TEST_F(Sounds, AreRecordedAndSucceedWithoutADevice) {
  sound().pauseMusic();
  sound().resumeMusic();
  EXPECT_FALSE(sound().isMusicPlaying());
  // Drops whatever the two calls above recorded, because the exact list below must hold just the
  // three requests that follow.
  app.sounds().clear();

  sound().playMusic(kChime, true);
  const int effect = sound().playEffect(kChime, true);
  sound().stopEffect(effect);
  // Stopping a finished handle or 0 does nothing: the list below has a single StopEffect.
  sound().stopEffect(effect);
  sound().stopEffect(0);
  EXPECT_EQ(effect, 1);
  EXPECT_TRUE(sound().isMusicPlaying());
  EXPECT_THAT(app.sounds(), testing::ElementsAre(SoundRequest{SoundRequest::Music, kChime, true},
                                                 SoundRequest{SoundRequest::Effect, kChime, true},
                                                 SoundRequest{SoundRequest::StopEffect, kChime, true}));

  EXPECT_EQ(sound().playEffect("gone.ogg"), Sound::kNoEffect);
  expectOneWarningAbout("gone.ogg");
}

TEST_F(Sounds, TheOldestEffectThatDoesNotLoopMakesWay) {
  const int looping = sound().playEffect(kChime, true);
  const int oldest = sound().playEffect(kChime);
  // Starts at 2 because two voices are already taken. Afterwards all kVoices are busy, so the next
  // effect needs one of them.
  for (int i = 2; i < Sound::kVoices; ++i) sound().playEffect(kChime);
  const int newest = sound().playEffect(kChime);
  EXPECT_FALSE(sound().isEffectPlaying(oldest));
  sound().stopEffect(oldest);
  // Handles are handed out in sequence, so oldest + 1 is the first effect that the loop started.
  for (const int handle : {looping, oldest + 1, newest}) EXPECT_TRUE(sound().isEffectPlaying(handle));

  sound().end();
  // end() frees the voices but does not restart the handles, so an old handle can't come to mean a
  // new effect. With every voice looping, none can make way and the next effect is refused.
  for (int i = 0; i < Sound::kVoices; ++i) EXPECT_GT(sound().playEffect(kChime, true), newest);
  EXPECT_EQ(sound().playEffect(kChime), Sound::kNoEffect);
}

// SDL's "disk" device writes what a loudspeaker would play into a file.
struct SoundDevice : MediaFixture {
  // SDL reads these variables when the device is opened, so they must be set before openDevice().
  // The short delay lets the file fill faster than real time.
  SoundDevice() {
    setenv("SDL_AUDIODRIVER", "disk", 1);
    setenv("SDL_DISKAUDIOFILE", (app.writableFolder() + "heard").c_str(), 1);
    setenv("SDL_DISKAUDIODELAY", "1", 1);
    EXPECT_TRUE(sound().openDevice());
  }
  // A missing file reads as empty and an offset past the end finds nothing, so both count as
  // silence.
  static bool hasSounded(size_t since = 0) {
    return files().read("heard").value_or("").find_first_not_of('\0', since) != std::string::npos;
  }
};

TEST_F(SoundDevice, PlaysAnEffectToItsEndAtItsVolume) {
  // The silent pass must come first, since hasSounded() searches the file from its beginning.
  for (const float volume : {0.0f, 0.5f}) {
    sound().setEffectsVolume(volume);
    const int effect = sound().playEffect(kChime);
    app.runUntil([&] { return !sound().isEffectPlaying(effect); });
    EXPECT_EQ(hasSounded(), volume > 0);
  }
}

TEST_F(SoundDevice, PlaysNewMusicAlthoughTheOldWasPaused) {
  sound().setMusicVolume(0);
  sound().playMusic(kChime, true);
  sound().pauseMusic();
  sound().pauseMusic();
  // Volumes are clamped to 1. The old piece was silent until it was paused, so what is heard later
  // comes from the new one.
  sound().setMusicVolume(7);
  EXPECT_EQ(sound().musicVolume(), 1);
  sound().playMusic(kChime);
  app.runUntil([] { return !sound().isMusicPlaying(); });
  EXPECT_TRUE(hasSounded());
}

TEST_F(SoundDevice, EffectsWaitWhileTheProgramIsInTheBackground) {
  sound().playEffect(kChime, true);
  app.runUntil([] { return hasSounded(); });
  app.toBackground();
  sound().playEffect(kChime, true);
  // The device still writes what it had mixed.
  const auto heardSoFar = [] { return files().read("heard").value_or("").size(); };
  const auto pass = [&](size_t bytes) {
    app.runUntil([&, end = heardSoFar() + bytes] { return heardSoFar() > end; });
  };
  constexpr size_t kSecond = 4 * 44100;
  // Lets 17640 bytes go by for what was already mixed. The 352800 bytes after that mark must be
  // silent.
  pass(kSecond / 10);
  const size_t left = heardSoFar();
  pass(2 * kSecond);
  EXPECT_FALSE(hasSounded(left));
  app.toForeground();
  app.runUntil([&] { return hasSounded(left); });
}

// A piece that is silent for its first 10 of 120 seconds sounds at once when it goes on.
TEST_F(SoundDevice, AMusicLoopGoesOnWhereItWasLeft) {
  constexpr uint32_t kRate = 8000, kLength = 120 * kRate;
  const auto number = [](uint32_t value) {
    return std::string(reinterpret_cast<char*>(&value), sizeof value);
  };
  // Each constant packs two 16-bit header fields, the first in the low half: format 1 (PCM) with 1
  // channel, then 1 byte a frame with 8 bits a sample.
  constexpr uint32_t kPlainMono = 1 | 1 << 16, kOneByteASample = 1 | 8 << 16;
  // The RIFF size leaves out its own first 8 bytes: 4 for "WAVE", 24 for the format chunk and 8
  // for the data header make the 36.
  std::string piece = "RIFF" + number(kLength + 36) + "WAVEfmt " + number(16) + number(kPlainMono) +
                      number(kRate) + number(kRate) + number(kOneByteASample) + "data" + number(kLength);
  // Unsigned 8-bit samples rest at 0x80, so that is silence, while a constant 0xC0 gives bytes
  // other than zero.
  piece.append(10 * kRate, '\x80').append(kLength - 10 * kRate, '\xC0');
  files().write("late.wav", piece);

  sound().playMusic("late.wav", true);
  app.runUntil([] { return hasSounded(); });
  sound().stopMusic();
  const size_t stopped = files().read("heard")->size() + 8 * 1024;
  app.runUntil([&] { return files().read("heard")->size() > stopped; });
  sound().playMusic("late.wav", true);
  constexpr size_t kSecond = 4 * 44100;
  // A restart from the beginning would bring ten silent seconds, so sound within one second proves
  // that the loop went on.
  const size_t soon = files().read("heard")->size() + kSecond;
  app.runUntil([&] { return hasSounded(stopped); });
  EXPECT_LT(files().read("heard")->find_first_not_of('\0', stopped), soon);
}

TEST_F(SoundDevice, PlaysMp3Music) {
  sound().playMusic("sound_android/login.mp3", true);
  ASSERT_TRUE(sound().isMusicPlaying());
  app.runUntil([] { return hasSounded(); });
}

TEST_F(SoundDevice, RefusesADamagedFile) {
  files().write("cut.ogg", files().read(kChime)->substr(0, 100));
  EXPECT_EQ(sound().playEffect("cut.ogg"), Sound::kNoEffect);
  sound().playMusic("cut.ogg");
  EXPECT_FALSE(sound().isMusicPlaying());
  expectOneWarningAbout("cut.ogg");
}

}  // namespace
}  // namespace engine
