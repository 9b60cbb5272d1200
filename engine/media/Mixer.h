#pragma once

#include <memory>
#include <string>

namespace engine {

// The sound device: it decodes files and mixes numbered voices with the music. Only `Sound` plays on it.
class Mixer {
 public:
  // Null, with the reason in the log, where there is no device.
  static std::unique_ptr<Mixer> open(int voices);
  ~Mixer();

  // Both `play` functions answer false for a damaged file. Music that loops goes on where it was stopped.
  bool playMusic(const std::string& path, bool loop);
  void pauseMusic();
  void resumeMusic();
  void stopMusic();
  // Paused music counts.
  bool hasMusic() const;
  void setMusicVolume(float volume);

  // Replaces what the voice plays. Each file is decoded once.
  bool play(int voice, const std::string& path, bool loop);
  void stop(int voice);
  bool isPlaying(int voice) const;
  void setEffectsVolume(float volume);
  // While the program is in the background all voices wait, also one that starts meanwhile.
  static void setVoicesPaused(bool paused);

  // Stops everything and frees what was decoded.
  void unload();

 private:
  struct Loaded;
  Mixer();

  std::unique_ptr<Loaded> loaded_;
};

}  // namespace engine
