// How a fight opens: a hero's voice, the cards of the player's heroes that fly to their places, and the
// music.
#include <cstdlib>

#include "Classes/Core/Global.h"
#include "Classes/Core/SoundSystem.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Common/Items/HeroCard.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Scene/Fight/FightLayer.h"
#include "Classes/Scene/Fight/ScriptedFights.h"
#include "engine/base/PropertyList.h"
#include "engine/scene/Actions.h"

namespace game {
namespace {

namespace act = engine::act;
using engine::Action;
using engine::Point;

// The ordinary battle music is drawn from `kBattle` and the number after it; the first name here
// fixes that second piece.
enum Music { kSecondBattleMusic = sound_id::kBattle + 1, kBossMusic = 189 };
enum Sound { kCardLandsSound = 69, kLastShowVoice = 162 };
// The icons of the stages that have a boss.
constexpr int kBossIcons[] = {173, 175};

constexpr char kLandingShake[] = "skillEffect/shake2.plist";
// The fifth card opens a second row. One row stands at y 350; two rows stand at 450 and 225, since
// the step leads downwards.
constexpr int kCardsPerRow = 4;
constexpr Point kFirstCard{240, 350}, kCardStep{160, -225};
constexpr float kFirstOfTwoRowsY = 450;
constexpr double kFirstCardDelay = 0.8, kCardInterval = 0.25, kPauseAfterCards = 0.8;
constexpr int kFirstCardTag = 100;

// Gives 0 to `count` - 1. `count` must not be 0, as it is the divisor.
int randomBelow(size_t count) { return static_cast<int>(lrand48() % count); }

}  // namespace

// Needs the units on the battlefield already, since it looks them up by number. The first round is
// started from the end of the action built here.
void FightLayer::playIntroduction() {
  std::vector<Hero*> own;
  std::vector<int> voices;
  for (const HeroInfo& info : fightResult_.herolist()) {
    Hero* hero = unit(info.heroid());
    // Leaves out unknown units, those of other owners and repeated entries, so that a hero listed
    // twice gets one card.
    if (!hero || hero->getOwnerType() != Player || std::ranges::count(own, hero) > 0) continue;
    own.push_back(hero);
    // A hero without a voice still gets a card, but takes no part in the draw.
    if (const int voice = GetTable().hero.row(hero->getHeroDataId()).voiceSound; voice != kNone) {
      voices.push_back(voice);
    }
  }
  int voice = voices.empty() ? kNone : voices[randomBelow(voices.size())];
  if (fightResult_.fightid() == scripted_fight::kSecond) voice = kNone;
  if (fightResult_.fightid() == scripted_fight::kLast) voice = kLastShowVoice;

  // Made before the cards, because `flyCardToUnit` puts each of them on it.
  introductionTimeline_ = engine::Timeline::create();
  const auto introduction = Node::create();
  introduction->setTimeline(introductionTimeline_);
  add(introduction, 0, kIntroductionTag);

  const Point first(kFirstCard.x, std::ssize(own) > kCardsPerRow ? kFirstOfTwoRowsY : kFirstCard.y);
  // After the loop, `delay` is one interval past the last card's start. With five cards they start
  // at 0.8, 1.05, 1.3, 1.55 and 1.8, `delay` ends at 2.05 and the round begins at 2.85. Without
  // cards it begins at 1.6.
  double delay = kFirstCardDelay;
  for (int i = 0; i < std::ssize(own); ++i, delay += kCardInterval) {
    // With six heroes the last card has i = 5, thus column 1 of row 1: x is 240 + 160 = 400 and y
    // is 450 - 225 = 225.
    const Point place = first + Point(i % kCardsPerRow * kCardStep.x, i / kCardsPerRow * kCardStep.y);
    flyCardToUnit(*introduction, *own[i], place, delay);
  }
  introduction->run(act::seq{act::call([voice] { playSound(voice); }), act::wait(delay + kPauseAfterCards),
                             step([this] { runFightAction(0); }), act::removeSelf()});
}

void FightLayer::flyCardToUnit(Node& cards, Hero& hero, Point start, double delay) {
  // The unit stays hidden until its card lands. Whoever breaks off the introduction has to show it
  // again, as `completeFight` does.
  hero.setVisible(false);
  // Without an item for this hero, the card shows experience 0 and level 1.
  const DBItem* item = GetPlayer()->GetUpHeroItem(hero.getHeroDataId());
  const auto card =
      create_hero_card(kHeroCardRow, hero.getHeroDataId(), item ? itemExNumber(*item, HEDT_EXPERIENCE) : 0,
                       item ? levelOf(*item) : 1);
  card->setScale(0.25f);
  card->setTimeline(introductionTimeline_);
  // Added in 64 bits and then limited to an int, since the number comes from the record and could
  // overflow the sum.
  addAt(cards, card, start, {0.5f, 0.5f}, 0, saturate(int64_t{kFirstCardTag} + hero.getHeroIndex()));

  const auto script = engine::Property::read(kLandingShake);
  const Action shake = script ? act::seq(hero.createSkillEditorAction(*script, {})) : Action();
  // Worked out once, before the flight, so a camera that moves meanwhile does not redirect the
  // card.
  const Point landing = battlefieldNode_->toWorld(hero.position());
  // From its delay on, a card takes 0.6 seconds: 0.15 to swell, 0.05 of rest and 0.4 to fly while
  // it shrinks to nothing. Only then do the sound, the unit and the shake follow.
  card->run(act::seq{act::wait(delay), act::sineOut(act::scaleTo(0.15, 0.3f)), act::wait(0.05),
                     act::sineIn(act::together{act::moveTo(0.4, landing), act::scaleTo(0.4, 0)}),
                     act::call([] { playSound(kCardLandsSound); }), act::on(&hero, act::show()), shake});
}

// One of two battle pieces by chance, unless the fight has a fixed one. Fights of the introduction
// come first in that choice, before the last scripted fight and the boss stages. A stage that the
// table does not know simply has no boss icon.
void FightLayer::startMusic() {
  const int fightId = fightResult_.fightid();
  const fubenRecord* stage = GetTable().stage.find(stageId_);
  int music = sound_id::kBattle + randomBelow(2);
  if (scripted_fight::isOfIntroduction(fightId)) {
    music = kSecondBattleMusic;
  } else if (fightId == scripted_fight::kLast || (stage && std::ranges::count(kBossIcons, stage->icon) > 0)) {
    music = kBossMusic;
  }
  global().sound().playMusic(music, true, false);
}

}  // namespace game
