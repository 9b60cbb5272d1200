#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

namespace engine {

class Mixer;

// What the game has asked to be heard.
struct SoundRequest {
  enum Kind { Music, PauseMusic, ResumeMusic, StopMusic, Effect, StopEffect, End };

  Kind kind;
  // As it was asked for; empty for the kinds that name no file.
  std::string file;
  bool loop = false;

  bool operator==(const SoundRequest&) const = default;
};

// One stream of music and any effects over it. Without a device everything succeeds silently, unless the file
// is missing.
class Sound {
 public:
  static constexpr int kNoEffect = -1;
  static constexpr int kVoices = 32;

  Sound();
  ~Sound();

  // Replaces the music that plays; a missing or damaged file leaves silence. A piece that loops fades in
  // where it was left, so that its later parts are heard too.
  void playMusic(std::string_view file, bool loop = false);
  void pauseMusic();
  void resumeMusic();
  void stopMusic();
  bool isMusicPlaying() const;

  // A handle from 1 up that is never given again, or `kNoEffect`. With all voices taken, the oldest effect
  // that does not loop makes way.
  int playEffect(std::string_view file, bool loop = false);
  // A handle of an effect that is over changes nothing.
  void stopEffect(int handle);
  bool isEffectPlaying(int handle) const;

  // From 0 to 1.
  float musicVolume() const { return musicVolume_; }
  void setMusicVolume(float volume);
  float effectsVolume() const { return effectsVolume_; }
  void setEffectsVolume(float volume);

  // Stops everything and frees what was decoded.
  void end();

  // The host's side. `openDevice` answers false, and the game stays silent, where there is none.
  bool openDevice();
  // Ends, closes the device and turns both volumes up again.
  void reset();
  void setListener(std::function<void(const SoundRequest&)> listener) { listener_ = std::move(listener); }

 private:
  enum class MusicState { Stopped, Playing, Paused };
  struct Voice {
    int handle = 0;
    std::string file;
    bool loop = false;
  };

  void announce(SoundRequest::Kind kind, std::string_view file = {}, bool loop = false) const;
  bool isBusy(int voice) const;
  int voiceOf(int handle) const;
  int voiceForNewEffect() const;

  std::unique_ptr<Mixer> mixer_;
  std::function<void(const SoundRequest&)> listener_;
  Voice voices_[kVoices];
  int lastHandle_ = 0;
  MusicState music_ = MusicState::Stopped;
  float musicVolume_ = 1, effectsVolume_ = 1;
};

Sound& sound();

}  // namespace engine
