/*
 * Turns sound ids into files through the sound table and passes them to the engine if the player's
 * settings allow it. Music goes by id to the path overload, and the current and paused ids decide
 * later whether to resume or start anew. Effects that loop are kept by id until they are stopped,
 * while hero voices replace one another. The free functions also work before the tables are
 * loaded.
 */
#include "Classes/Core/SoundSystem.h"

#include <cstdlib>

#include "Classes/Core/Global.h"
#include "Classes/Core/SettingKeys.h"
#include "Classes/Data/Table.h"
#include "Classes/Data/TableHelper.h"
#include "engine/base/Settings.h"
#include "engine/media/Sound.h"

namespace game {
namespace {

using engine::settings;
using engine::sound;

// Two recordings of the line that many heroes share.
constexpr int kCommonVoice = 125;
constexpr int kCommonVoiceVariant = 162;
constexpr long kHalfOfRandomRange = 1L << 30;

// One key holds either a switch or a volume, whichever was stored last: a volume of 0.4 reads as
// on and 0 as off.
bool isOn(const char* key) {
  const bool isVolume = settings().kind(key) == engine::Settings::Kind::Real;
  return isVolume ? settings().real(key) > 0 : settings().flag(key, true);
}

// The boot's buttons are pressed before the tables are there, or while a worker fills them.
std::string pathDuringBoot(int soundId) {
  CTableInstance<soundinfoRecord> sounds;
  Table_Init("soundinfo.txt", sounds);
  const soundinfoRecord* row = sounds.find(soundId);
  return row ? TableHelper::soundFile(*row) : "";
}

int commonVoiceAfter(int last) {
  if (last == kCommonVoice) return kCommonVoiceVariant;
  if (last == kCommonVoiceVariant) return kCommonVoice;
  // lrand48 gives 0 to 2^31 - 1, so comparing with 2^30 makes both recordings equally likely.
  return lrand48() >= kHalfOfRandomRange ? kCommonVoiceVariant : kCommonVoice;
}

}  // namespace

SoundSystem::~SoundSystem() { sound().end(); }

void SoundSystem::playMusic(int soundId, bool loop, bool force) {
  if (soundId == kNoSound || (soundId == currentMusic_ && !force)) return;
  const char* path = TableHelper::SoundPath(soundId);
  if (!path) return;
  playMusic(path, loop);
  // Noted only now, because the path overload has just reset it to kNoSound.
  currentMusic_ = soundId;
}

void SoundSystem::playMusic(std::string_view path, bool loop) {
  // Whatever was current has been replaced, and must start again when it is next asked for.
  currentMusic_ = kNoSound;
  if (getMusicOn()) {
    sound().playMusic(path, loop);
  } else {
    // Marks that nothing is there to resume: if id 6 is asked for while music is off, resumeMusic
    // later starts 6 from its beginning.
    pausedMusic_ = kNoSound;
  }
}

void SoundSystem::pauseMusic() {
  pausedMusic_ = currentMusic_;
  sound().pauseMusic();
}

void SoundSystem::resumeMusic() {
  if (pausedMusic_ == kNoSound && currentMusic_ != kNoSound) return playMusic(currentMusic_, true, true);
  sound().resumeMusic();
}

void SoundSystem::stopMusic() { sound().stopMusic(); }

bool SoundSystem::getMusicOn() const { return isOn(setting::kMusicOn); }

bool SoundSystem::getSoundOn() const { return isOn(setting::kEffectsOn); }

void SoundSystem::setMusicOn(bool on) { settings().setFlag(setting::kMusicOn, on); }

void SoundSystem::setSoundOn(bool on) { settings().setFlag(setting::kEffectsOn, on); }

void SoundSystem::setBackgroundMusicVolume(float volume) {
  sound().setMusicVolume(volume);
  settings().setReal(setting::kMusicOn, volume);
}

void SoundSystem::setEffectsVolume(float volume) {
  sound().setEffectsVolume(volume);
  settings().setReal(setting::kEffectsOn, volume);
}

float SoundSystem::getBackgroundMusicVolume() const { return sound().musicVolume(); }

float SoundSystem::getEffectsVolume() const { return sound().effectsVolume(); }

int SoundSystem::playSound(int soundId, bool keep) {
  const char* path = TableHelper::SoundPath(soundId);
  if (!path || !getSoundOn()) return 0;
  // Only one loop of an id is remembered, and a forgotten one could never be stopped.
  if (keep) stopSound(soundId);
  const int handle = sound().playEffect(path, keep);
  if (keep) loopingEffects_[soundId] = handle;
  return handle;
}

void SoundSystem::stopSound(int soundId) {
  // Extracting also forgets the handle, so a second stop for the same id does nothing.
  if (const auto looping = loopingEffects_.extract(soundId)) sound().stopEffect(looping.mapped());
}

void SoundSystem::playHeroSound(int soundId) {
  if (heroVoice_ > 0) sound().stopEffect(heroVoice_);
  heroVoice_ = playSound(soundId, false);
}

void SoundSystem::playVoiceOfHero(int heroId) {
  const heroRecord* hero = GetTable().hero.find(heroId);
  if (!hero) return;
  const int voice = hero->voiceSound == kCommonVoice ? commonVoiceAfter(lastHeroSound_) : hero->voiceSound;
  // A repeat becomes kNoSound, which plays nothing but clears the memory: a hero with voice 40
  // tapped three times speaks, stays silent, then speaks again. The shared line instead alternates
  // between 125 and 162.
  lastHeroSound_ = voice == lastHeroSound_ ? kNoSound : voice;
  game::playSound(lastHeroSound_);
}

void playSound(int soundId) {
  if (soundId < 0) return;
  if (GetTable().isLoaded()) {
    global().sound().playSound(soundId, false);
  } else if (const std::string path = pathDuringBoot(soundId);
             !path.empty() && global().sound().getSoundOn()) {
    sound().playEffect(path);
  }
}

// Only kNoSound turns into the click; kSilent stays negative, and playSound drops it.
void playClickSound(int soundId) { playSound(soundId == SoundSystem::kNoSound ? sound_id::kClick : soundId); }

void playHeroSound(int heroId) { global().sound().playVoiceOfHero(heroId); }

}  // namespace game
