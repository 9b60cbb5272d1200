/*
 * Plays music and sound effects through SDL_mixer. Once `open` has the device, `playMusic` loads a
 * track afresh, while `play` looks its effect up in a cache before starting it on a voice. The
 * music, the effects and the places where music stopped are held in `Loaded`, which has to go
 * before the device closes. The pause flag for voices stands outside the class, so it holds with
 * or without a mixer.
 */
#include "engine/media/Mixer.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <cmath>
#include <map>

#include "engine/base/Files.h"
#include "engine/base/Log.h"

namespace engine {
namespace {

constexpr int kSamplesPerSecond = 44100;
constexpr int kStereo = 2;
// About 23 ms: a click is heard with the press, and a busy machine still keeps up.
constexpr int kBufferSamples = 1024;
constexpr int kAllVoices = -1;
constexpr int kEndless = -1;
constexpr int kFadeInMilliseconds = 600;

bool voicesPaused = false;

struct Free {
  void operator()(Mix_Chunk* effect) const { Mix_FreeChunk(effect); }
  void operator()(Mix_Music* music) const { Mix_FreeMusic(music); }
};

// Full volume, 1, becomes 128, the maximum of SDL_mixer; 0.5 becomes 64.
int level(float volume) { return static_cast<int>(std::lround(volume * MIX_MAX_VOLUME)); }

bool refuse(const std::string& path) {
  reportBadFile(path, "the sound cannot be decoded");
  return false;
}

}  // namespace

struct Mixer::Loaded {
  std::unique_ptr<Mix_Music, Free> music;
  std::string musicPath;
  // By path, in seconds.
  std::map<std::string, double> musicLeftAt;
  // Null for a file that could not be decoded.
  std::map<std::string, std::unique_ptr<Mix_Chunk, Free>> effects;
};

std::unique_ptr<Mixer> Mixer::open(int voices) {
  if (SDL_InitSubSystem(SDL_INIT_AUDIO) == 0) {
    std::unique_ptr<Mixer> mixer(new Mixer);
    if (Mix_OpenAudio(kSamplesPerSecond, MIX_DEFAULT_FORMAT, kStereo, kBufferSamples) == 0) {
      Mix_AllocateChannels(voices);
      return mixer;
    }
  }
  log(LogLevel::Info, "sound", "playing without sound: %s", SDL_GetError());
  return nullptr;
}

Mixer::Mixer() : loaded_(std::make_unique<Loaded>()) {}

Mixer::~Mixer() {
  // Music and chunks must be freed while the audio is still open, so this comes before
  // `Mix_CloseAudio`.
  loaded_.reset();
  Mix_CloseAudio();
  Mix_Quit();
  SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

bool Mixer::playMusic(const std::string& path, bool loop) {
  Loaded& now = *loaded_;
  now.music.reset(Mix_LoadMUS(path.c_str()));
  now.musicPath = path;
  // Only `stopMusic` notes a place. A track without one starts at 0 with no fade; one left at 12.5
  // seconds fades in from there.
  const double start = loop ? now.musicLeftAt[path] : 0;
  return (now.music && Mix_FadeInMusicPos(now.music.get(), loop ? kEndless : 1,
                                          start > 0 ? kFadeInMilliseconds : 0, start) == 0) ||
         refuse(path);
}

void Mixer::pauseMusic() { Mix_PauseMusic(); }
void Mixer::resumeMusic() { Mix_ResumeMusic(); }

void Mixer::stopMusic() {
  // The position must be read before the halt, which ends the playback it belongs to.
  if (hasMusic()) loaded_->musicLeftAt[loaded_->musicPath] = Mix_GetMusicPosition(loaded_->music.get());
  Mix_HaltMusic();
}

bool Mixer::hasMusic() const { return Mix_PlayingMusic() != 0; }
void Mixer::setMusicVolume(float volume) { Mix_VolumeMusic(level(volume)); }

bool Mixer::play(int voice, const std::string& path, bool loop) {
  // A file that fails keeps its null entry, so later calls refuse it without decoding it again,
  // until `unload`.
  const auto [entry, isNew] = loaded_->effects.try_emplace(path);
  if (isNew) entry->second.reset(Mix_LoadWAV(path.c_str()));
  Mix_Chunk* effect = entry->second.get();
  // This call counts repeats, so 0 plays once; the one for music counts plays, so there it is 1.
  if (!effect || Mix_PlayChannel(voice, effect, loop ? kEndless : 0) != voice) return refuse(path);
  // Starting a channel clears its pause, so pausing has to come after.
  if (voicesPaused) Mix_Pause(voice);
  return true;
}

void Mixer::stop(int voice) { Mix_HaltChannel(voice); }
bool Mixer::isPlaying(int voice) const { return Mix_Playing(voice) != 0; }
void Mixer::setEffectsVolume(float volume) { Mix_Volume(kAllVoices, level(volume)); }

void Mixer::setVoicesPaused(bool paused) {
  voicesPaused = paused;
  paused ? Mix_Pause(kAllVoices) : Mix_Resume(kAllVoices);
}

// Freeing a sound also stops it.
void Mixer::unload() { *loaded_ = {}; }

}  // namespace engine
