#pragma once

#include <map>
#include <string_view>

namespace game {

// Some rows of the sound table.
namespace sound_id {
inline constexpr int kPeace = 1, kBattle = 6;
// A control without a sound of its own clicks; lists, books and the question whether to befriend somebody
// tap.
inline constexpr int kClick = 19, kTap = 21;
inline constexpr int kCardTurns = 22;
}  // namespace sound_id

// Music and effects by their id in the sound table, as far as the player's settings allow. An id without a
// row plays nothing. Reach it as `global().sound()`.
class SoundSystem {
 public:
  static constexpr int kNoSound = -1;
  // The id of a control whose handler plays a sound itself.
  static constexpr int kSilent = -2;

  ~SoundSystem();

  // The music that is current already plays on, unless `force` starts it again.
  void playMusic(int soundId, bool loop, bool force);
  void playMusic(std::string_view path, bool loop);
  void pauseMusic();
  // Starts the current music if it never began because music was off.
  void resumeMusic();
  void stopMusic();

  // Stored on the device. A volume of 0 reads as off.
  bool getMusicOn() const;
  bool getSoundOn() const;
  void setMusicOn(bool on);
  void setSoundOn(bool on);
  void setBackgroundMusicVolume(float volume);
  void setEffectsVolume(float volume);
  float getBackgroundMusicVolume() const;
  float getEffectsVolume() const;

  // With `keep` the effect loops until `stopSound`. Gives the engine's handle, or 0 when nothing was started.
  int playSound(int soundId, bool keep);
  void stopSound(int soundId);
  // Cuts the voice before it short.
  void playHeroSound(int soundId);
  // A hero's own line, but never the same line twice in a row.
  void playVoiceOfHero(int heroId);

 private:
  std::map<int, int> loopingEffects_;
  int currentMusic_ = kNoSound;
  int pausedMusic_ = kNoSound;
  int heroVoice_ = 0;
  int lastHeroSound_ = kNoSound;
};

// One effect; a negative id is none.
void playSound(int soundId);
// The engine's hook. A control that was given no sound clicks as usual, unless it is `kSilent`.
void playClickSound(int soundId);
void playHeroSound(int heroId);

}  // namespace game
