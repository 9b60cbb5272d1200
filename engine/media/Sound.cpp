/*
 * Keeps the state of one music stream and a fixed table of effect voices, and passes requests on
 * to a listener and, once a device is open, to the mixer. The state lives here and not in the
 * mixer, so the same calls work while `mixer_` is null. What the mixer alone knows is whether a
 * sound has run out, so questions about what is playing ask both.
 */
#include "engine/media/Sound.h"

#include <algorithm>

#include "engine/base/Files.h"
#include "engine/media/Mixer.h"

namespace engine {
namespace {

constexpr int kNoVoice = -1;

bool isThere(std::string_view file) {
  if (files().exists(file)) return true;
  reportBadFile(file, "the sound is missing");
  return false;
}

// Volumes come from the stored settings; what is no number counts as silence.
float clampVolume(float volume) { return volume > 0 ? std::min(volume, 1.0f) : 0; }

}  // namespace

Sound& sound() {
  static Sound* const instance = new Sound;
  return *instance;
}

Sound::Sound() = default;
// Defined here, where `Mixer` is complete; the header only declares it, and `unique_ptr` cannot
// delete an incomplete type.
Sound::~Sound() = default;

bool Sound::openDevice() {
  if (!mixer_) mixer_ = Mixer::open(kVoices);
  // Volumes set while there was no mixer reach it now.
  setMusicVolume(musicVolume_);
  setEffectsVolume(effectsVolume_);
  return mixer_ != nullptr;
}

void Sound::reset() {
  // Has to come before the mixer goes, as it unloads through it. `lastHandle_` is left alone, so
  // handles from before stay unused.
  end();
  mixer_.reset();
  musicVolume_ = effectsVolume_ = 1;
}

void Sound::announce(SoundRequest::Kind kind, std::string_view file, bool loop) const {
  if (listener_) listener_({kind, std::string(file), loop});
}

void Sound::playMusic(std::string_view file, bool loop) {
  announce(SoundRequest::Music, file, loop);
  if (mixer_) mixer_->stopMusic();
  // Without a device, a file that exists is enough to count as playing.
  const bool started = isThere(file) && (!mixer_ || mixer_->playMusic(files().find(file), loop));
  music_ = started ? MusicState::Playing : MusicState::Stopped;
}

void Sound::pauseMusic() {
  announce(SoundRequest::PauseMusic);
  if (music_ != MusicState::Playing) return;
  music_ = MusicState::Paused;
  if (mixer_) mixer_->pauseMusic();
}

void Sound::resumeMusic() {
  announce(SoundRequest::ResumeMusic);
  if (music_ != MusicState::Paused) return;
  music_ = MusicState::Playing;
  if (mixer_) mixer_->resumeMusic();
}

void Sound::stopMusic() {
  announce(SoundRequest::StopMusic);
  music_ = MusicState::Stopped;
  if (mixer_) mixer_->stopMusic();
}

bool Sound::isMusicPlaying() const {
  // `music_` stays at Playing when a piece runs out by itself, so the mixer has the last word.
  return music_ == MusicState::Playing && (!mixer_ || mixer_->hasMusic());
}

// Without a device nothing tells when an effect is over, so it lasts until it is stopped or makes way.
bool Sound::isBusy(int voice) const {
  return voices_[voice].handle != 0 && (!mixer_ || mixer_->isPlaying(voice));
}

int Sound::voiceOf(int handle) const {
  for (int voice = 0; voice < kVoices; ++voice) {
    // A voice keeps its handle after its effect has run out, hence the second test. It also
    // rejects 0, the handle of a free voice.
    if (voices_[voice].handle == handle && isBusy(voice)) return voice;
  }
  return kNoVoice;
}

int Sound::voiceForNewEffect() const {
  int oldest = kNoVoice;
  for (int voice = 0; voice < kVoices; ++voice) {
    if (!isBusy(voice)) return voice;
    if (voices_[voice].loop) continue;
    // Handles only grow, so the lowest is the oldest: of 40, 12 and 35, 12 makes way. If all
    // voices loop, none is found.
    if (oldest == kNoVoice || voices_[voice].handle < voices_[oldest].handle) oldest = voice;
  }
  return oldest;
}

int Sound::playEffect(std::string_view file, bool loop) {
  announce(SoundRequest::Effect, file, loop);
  const int voice = voiceForNewEffect();
  if (!isThere(file) || voice == kNoVoice) return kNoEffect;
  if (mixer_ && !mixer_->play(voice, files().find(file), loop)) return kNoEffect;
  voices_[voice] = {++lastHandle_, std::string(file), loop};
  return lastHandle_;
}

void Sound::stopEffect(int handle) {
  const int voice = voiceOf(handle);
  if (voice == kNoVoice) return;
  // Announced before the voice is cleared, since the file name is read from it.
  announce(SoundRequest::StopEffect, voices_[voice].file, voices_[voice].loop);
  voices_[voice] = {};
  if (mixer_) mixer_->stop(voice);
}

bool Sound::isEffectPlaying(int handle) const { return voiceOf(handle) != kNoVoice; }

void Sound::setMusicVolume(float volume) {
  musicVolume_ = clampVolume(volume);
  if (mixer_) mixer_->setMusicVolume(musicVolume_);
}

void Sound::setEffectsVolume(float volume) {
  effectsVolume_ = clampVolume(volume);
  if (mixer_) mixer_->setEffectsVolume(effectsVolume_);
}

void Sound::end() {
  announce(SoundRequest::End);
  music_ = MusicState::Stopped;
  std::fill(std::begin(voices_), std::end(voices_), Voice());
  if (mixer_) mixer_->unload();
}

}  // namespace engine
