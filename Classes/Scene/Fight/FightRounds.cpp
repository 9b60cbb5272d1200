// How the battlefield turns one round of the record into one sequence of actions.
#include <set>

#include "Classes/Core/RenderHelpers.h"
#include "Classes/Core/SoundSystem.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Common/Items/ItemIcon.h"
#include "Classes/Layers/Common/Items/ItemNode.h"
#include "Classes/Layers/Common/Maps/BuildingPicture.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Scene/Fight/FightLayer.h"
#include "Classes/Scene/Fight/ScriptedFights.h"
#include "analytics/Analytics.h"
#include "engine/base/Log.h"
#include "engine/scene/Actions.h"
#include "engine/scene/Director.h"

namespace game {
namespace {

namespace act = engine::act;
using engine::Action;
using engine::Label;
using engine::Node;
using engine::Ref;

// The names of the factions follow each other: faction 0 has text 1789 and faction 3 has 1792.
enum Text {
  kTextPlayerActs = 1555,
  kTextOwnSideActs = 1762,
  kTextEnemyActs = 1763,
  kTextFirstFaction = 1789
};
enum PlainAttack { kArrowAttack = 2002, kPolicyAttack = 2003, kSeekAttack = 2004, kStoneAttack = 2006 };
enum CardTag { kNameTag = 1, kAreaTag = 2 };
constexpr int kFactions = 4;
// What is heard after the second scripted fight.
constexpr int kFirstClosingSound = 133, kSecondClosingSound = 154;

constexpr char kOwnBanner[] = "ui/layers/FightLayer/player_round.png";
constexpr char kEnemyBanner[] = "ui/layers/FightLayer/enemy_round.png";
constexpr int kBannerZ = 200;
constexpr double kBannerSeconds = 0.5;
constexpr double kHitDelay = 0.2, kCriticalHitDelay = 1.2;
constexpr double kPauseBeforeEnd = 0.5;
constexpr float kCardMargin = 20;

// Gives the flight of whatever the attack throws, or nothing for a skill outside these four. The
// cases must match those of attackKindOf, or a strike would fly as one kind and land as another.
Actions missileOf(int skillId, const AttackModel& model) {
  Hero& attacker = *model.attacker;
  switch (skillId) {
    case kArrowAttack:
      return attacker.createArrowAction(model);
    case kPolicyAttack:
      return attacker.createPolicyAction(model);
    case kSeekAttack:
      return attacker.createSeekAction(model);
    case kStoneAttack:
      return attacker.createStoneAction(model);
    default:
      return {};
  }
}

AttackKind attackKindOf(int skillId) {
  switch (skillId) {
    case kArrowAttack:
      return AttackKind::Arrow;
    case kPolicyAttack:
      return AttackKind::LightBall;
    case kSeekAttack:
      return AttackKind::FireBall;
    case kStoneAttack:
      return AttackKind::Stone;
    default:
      return AttackKind::Melee;
  }
}

// The units whose hit points or life this entry changes, by itself or by what it causes.
void collectHurtOrHealed(const BuffResult& entry, std::set<int>& units) {
  const HitType hit = entry.hittype();
  if (hit == HT_NORMAL || hit == HT_CRITICAL || hit == HT_HEALTH || hit == HT_DIE || hit == HT_RELIVE) {
    units.insert(entry.heroindex());
  }
  // Goes into the caused entries as well, because they play as part of this one and their units
  // are busy for as long.
  for (const BuffResult& caused : entry.newbuff()) collectHurtOrHealed(caused, units);
}

Ref<Label> cardLabel(std::string_view text) {
  return Label::create(text, {.font = getDefaultFont(), .size = 18, .outline = {.width = 3}});
}

// Builds the card for the unit whose turn it is: the icon gives the size, the name hangs below it
// and the area stands to its right. The area label carries a tag so that createHeroMoveAction can
// find it and change the text.
Ref<Node> createActingCard(const Hero& hero) {
  const auto card = Node::create();
  const auto icon = ItemNode::createWithHeroId(hero.getHeroDataId());
  const engine::Size size = icon->size();
  card->setSize(size);
  addAt(*card, icon, {}, {0, 0});

  std::string name = hero.getName();
  if (const int faction = GetTable().hero.row(hero.getHeroDataId()).group;
      faction >= 0 && faction < kFactions) {
    name += "(" + localText(kTextFirstFaction + faction) + ")";
  }
  const auto nameLabel = cardLabel(name);
  // The name may be 32 wider than the icon, 16 on each side. As the card stands 20 from the left
  // edge of the screen, 4 remain free there.
  shrinkToFit(*nameLabel, size.width + 2 * kCardMargin - 8);
  addAt(*card, nameLabel, {size.width / 2, -2}, {0.5f, 1}, 0, kNameTag);
  addAt(*card, cardLabel(hero.getCurrAreaConfig().name), {size.width + 4, size.height / 2}, {0, 0.5f}, 0,
        kAreaTag);
  return card;
}

}  // namespace

// Builds a whole round before any of it plays, and ends it with roundComplete, which builds the
// next. Look-ups made while building therefore see the units as they are before the round plays,
// and what must be checked at playing time has to sit inside a step. Rounds count from 0 here and
// from 1 on the screen. A record without rounds still shows the opening and the fight's starting
// effects, and then goes to the end.
void FightLayer::runFightAction(int round) {
  Actions actions{step([this, round] { showRoundInfo(round + 1); })};
  actions += createBeginRoundAction(round, kRoundOpens);
  if (round == 0) actions += createHeroBuffAction(fightResult_.fightstartlist());
  if (round >= 0 && round < fightResult_.roundlist_size()) {
    actions += createRoundActions(round, fightResult_.roundlist(round));
  }
  actions.push_back(step([this, round] { roundComplete(round); }));
  run(act::seq(actions));
}

Actions FightLayer::createRoundActions(int index, const Round& round) {
  engine::log(engine::LogLevel::Debug, "fight", "round=%d,newherocount=%d", index, round.herolist_size());
  // New units must exist before the actions are built, since the builders below look them up by
  // index and leave out those they cannot find.
  for (const HeroInfo& info : round.herolist()) addRecordUnit(info, false);

  Actions actions;
  const auto addPhase = [&](const BuffList& opening, const auto& turns) {
    actions += createHeroBuffAction(opening);
    for (const HeroAction& turn : turns) actions += createTurnActions(turn);
  };
  // Phases 1 and 2 share one banner, and phase 3 has the other. A phase in which nobody acts gets
  // no banner, but its opening effects still play.
  if (!round.actionlist1().empty() || !round.actionlist2().empty()) {
    actions += createBeginRoundAction(index, kOwnSideActs);
  }
  addPhase(round.roundbegin1(), round.actionlist1());
  addPhase(round.roundbegin2(), round.actionlist2());
  if (!round.actionlist3().empty()) actions += createBeginRoundAction(index, kEnemySideActs);
  addPhase(round.roundbegin3(), round.actionlist3());
  return actions += createHeroBuffAction(round.roundend());
}

// Puts a turn in the order of the record: skills, movement, attacks, with the effects before and
// after movement and attacks in their places. The menu is told after the skills and after the
// attacks, the two points at which units may have fallen.
Actions FightLayer::createTurnActions(const HeroAction& turn) {
  const Action tellMenu = step([this] {
    // The hook is tested when the step plays, so one that is set or cleared after the round was
    // built still counts.
    if (actionHook) actionHook();
  });
  Actions actions = createBeginHeroAction(turn.heroid());
  for (const HeroSkill& cast : turn.skilllist()) actions += createHeroSkillAction(cast);
  actions.push_back(tellMenu);
  actions += createHeroBuffAction(turn.movebeginlist());
  for (const TerrainCell& cell : turn.movelist()) actions += createHeroMoveAction(turn.heroid(), cell);
  actions += createHeroBuffAction(turn.moveendlist());
  actions += createHeroBuffAction(turn.attackbeginlist());
  for (const HeroSkill& strike : turn.attacklist()) actions += createHeroAttackAction(strike);
  actions.push_back(tellMenu);
  return actions += createHeroBuffAction(turn.attackendlist());
}

Actions FightLayer::createBeginRoundAction(int round, RoundBanner type) {
  // A hidden label switches off the whole announcement, banner and waiting time included.
  if (infoLabel_ && !infoLabel_->isVisible()) return {};
  // The record calls the attacking side its own. For a player who watches as the defender the two
  // sides change places, so the phase of the own side is announced as the enemy's.
  if (isDefending_ && type == kOwnSideActs)
    type = kEnemySideActs;
  else if (isDefending_ && type == kEnemySideActs)
    type = kOwnSideActs;
  const int textId = type == kOwnSideActs  ? kTextOwnSideActs
                     : type == kPlayerActs ? kTextPlayerActs
                                           : kTextEnemyActs;
  Actions actions{step([this, text = localText(textId, round + 1)] { showInfo(text); })};
  if (type == kRoundOpens) return actions;

  const auto showBanner = [this, picture = type == kEnemySideActs ? kEnemyBanner : kOwnBanner] {
    hideActingUnit();
    const auto banner = engine::Sprite::create(picture);
    if (!banner) return;
    banner->setTimeline(fightTimeline_);
    banner->setScale(0);
    banner->run(act::seq{act::scaleTo(kBannerSeconds, 1), act::wait(kBannerSeconds), act::removeSelf()});
    addAt(*this, banner, size().center(), {0.5f, 0.5f}, kBannerZ);
  };
  // The banner runs its actions on itself, so the sequence has to wait for it: 0.5 seconds to grow
  // and 0.5 to stand make 2 * 0.5.
  return actions += {step(showBanner), act::wait(2 * kBannerSeconds)};
}

// The entries of a list play at the same time. Only those that change the same unit's hit points or life wait
// for each other, or a unit that falls and rises in one list would rise first.
Actions FightLayer::createHeroBuffAction(const BuffList& list) {
  // Three groups are played in this order: buffs are added, all effects run together, and ended
  // buffs are removed last, so that an effect still finds them in place.
  Actions additions, effects, removals;
  // Holds for each unit the time, counted from the start of the list, at which its last change is
  // over. Units not seen yet count as 0.
  std::map<int, double> busyUntil;
  for (const BuffResult& entry : list) {
    const auto change = [&](void (Hero::*member)(int)) {
      return step([this, member, index = entry.heroindex(), buffId = entry.buffid()] {
        // Looked up again when the step plays, because the unit may be gone by then.
        if (Hero* hero = unit(index)) (hero->*member)(buffId);
      });
    };
    if (entry.hittype() == HT_DELBUFF) {
      removals.push_back(change(&Hero::removeBuff));
      continue;
    }
    // There is no skip here as there is for removals: an added buff may have an effect to show
    // too.
    if (entry.hittype() == HT_ADDBUFF) additions.push_back(change(&Hero::addBuff));

    const Actions shown = createBuffEntryAction(entry);
    if (shown.empty()) continue;
    std::set<int> changed;
    collectHurtOrHealed(entry, changed);
    double start = 0;
    // Starts when the last of the units concerned is free. If two entries of 0.6 seconds hit unit
    // 3, the second starts at 0.6; an entry for unit 5 alone starts at 0.
    for (int index : changed) start = std::max(start, busyUntil[index]);
    Actions delayed{act::wait(start)};
    effects.push_back(act::seq(delayed += shown));
    // The duration includes the wait in front, so it is already the time of the end: 0.6 + 0.6 =
    // 1.2 in that example.
    for (int index : changed) busyUntil[index] = effects.back().duration();
  }
  if (!effects.empty()) additions.push_back(act::together(effects));
  return additions += removals;
}

Actions FightLayer::createBuffEntryAction(const BuffResult& entry) {
  Actions actions;
  // Without the unit its own part is left out, but the entries it causes still play.
  if (Hero* hero = unit(entry.heroindex())) {
    BuffModel model{{hero, hero, entry.hittype(), entry.damage()}, entry.buffid(), entry.param()};
    if (entry.hittype() == HT_RELIVE) {
      // For a revival the parameter is the key of a cell. The cell is brought onto the field first
      // and its key written back, so both actions below use the corrected place.
      GridPos cell = cellOfKey(entry.param());
      moveOntoField(cell.row, cell.col);
      model.param = cellKey(cell);
      actions += hero->createReviveAction(model, battlefieldNode_);
    }
    actions += hero->createBuffAction(model);
  }
  // Caused entries follow their cause. This calls back into createHeroBuffAction, so they may
  // cause others in turn.
  return actions += createHeroBuffAction(entry.newbuff());
}

Actions FightLayer::createBeginHeroAction(int heroIndex) {
  return {step([this, heroIndex] { showActingUnit(heroIndex); })};
}

void FightLayer::showActingUnit(int heroIndex) {
  hideActingUnit();
  Hero* hero = unit(heroIndex);
  // The previous card and mark are gone by now, so during a building's turn neither is shown.
  if (!hero || hero->isBuilding()) return;
  // Cards are made on a unit's first turn and kept, because the map's reference outlives the
  // removal from the screen.
  Ref<Node>& card = heroCards_[heroIndex];
  if (!card) card = createActingCard(*hero);
  addAt(*this, card, {kCardMargin, size().height - kCardMargin}, {0, 1});

  // The ground of the unit whose turn it is.
  actingMark_ = createIconSprite(onPlayerSide(hero->getOwnerType()) != isDefending_ ? kGreenMark : kRedMark);
  if (actingMark_) stretchTo(*actingMark_, hero->size());
  // As a child of the unit at depth -1 the mark moves with it and lies beneath it.
  addAt(*hero, actingMark_, {}, {0, 0}, -1);
}

void FightLayer::hideActingUnit() {
  // Takes the cards off the screen but leaves them in the map for the next turn. Every entry must
  // hold a card, since none is tested for null.
  for (const auto& [index, card] : heroCards_) card->remove();
  if (const Ref<Node> mark = std::exchange(actingMark_, nullptr)) mark->remove();
}

Actions FightLayer::createHeroMoveAction(int heroIndex, const TerrainCell& cell) {
  Hero* hero = unit(heroIndex);
  if (!hero || !isOnField(cell.row(), cell.col())) return {};
  Actions actions = hero->createMoveToAction({cell.row(), cell.col()});
  // The area is read while building, right after the move was created, and carried by the step.
  // With two cells in one movement, each step thus shows the name read for its own cell.
  actions.push_back(step([this, heroIndex, area = hero->getAreaConfig().name] {
    // Uses find because operator[] would add an empty entry for a unit without a card, and
    // hideActingUnit would then dereference null.
    if (const auto card = heroCards_.find(heroIndex); card != heroCards_.end()) {
      card->second->child<Label>(kAreaTag)->setText(area);
    }
  }));
  return actions;
}

Actions FightLayer::createHeroAttackAction(const HeroSkill& strike) {
  Hero* attacker = unit(strike.heroid());
  // One critical hit makes the whole strike critical, for the attacker's animation as well as for
  // the delay before the landing.
  const bool critical = std::ranges::count(strike.bufflist(), HT_CRITICAL, &BuffResult::hittype) > 0;
  bool struck = false;
  Actions actions;
  for (const BuffResult& hit : strike.bufflist()) {
    if (Hero* target = unit(hit.heroindex())) {
      // If the attacker is unknown the target takes its place in the model, so the damage can
      // still be shown.
      const AttackModel model{attacker ? attacker : target, target, hit.hittype(), hit.damage(),
                              attackKindOf(strike.skillid())};
      Actions attack, landing;
      // Only the first hit with a known target gets the attacker's animation and the missile. In a
      // strike on three units, the second and third just take their damage, one after the other.
      if (attacker && !std::exchange(struck, true)) {
        attack = attacker->createAttackAction(model, critical);
        const Actions missile = missileOf(strike.skillid(), model);
        // A building may have no attack animation and still shoot. For other units without one,
        // the missile and the delay are dropped and the damage shows at once.
        if (!attack.empty() || (attacker->isBuilding() && !missile.empty())) {
          landing.push_back(act::wait(critical ? kCriticalHitDelay : kHitDelay));
          landing += missile;
        }
      }
      landing += target->createDamageAction(model);
      // The landing runs beside the attack and not after it: its wait of 0.2 seconds, or 1.2 for a
      // critical strike, places the hit within the animation.
      actions.push_back(act::together{act::seq(attack), act::seq(landing)});
    }
    actions += createHeroBuffAction(hit.newbuff());
  }
  return actions;
}

Actions FightLayer::createHeroSkillAction(const HeroSkill& cast) {
  Actions actions;
  if (Hero* caster = unit(cast.heroid())) {
    SkillModel model{.skillId = cast.skillid()};
    for (const BuffResult& entry : cast.bufflist()) {
      Hero* target = unit(entry.heroindex());
      // A unit may have several entries in one cast, but it is listed as a target once.
      if (target && std::ranges::count(model.targets, target) == 0) model.targets.push_back(target);
    }
    if (caster->beforeCardHook) actions += caster->beforeCardHook();
    const Actions card = caster->createCardAction(model);
    actions += card;
    if (caster->afterCardHook) actions += caster->afterCardHook();
    // Learns whether a card was shown before it, as some skills have none.
    actions += caster->createSkillAction(model, !card.empty());
  }
  // Stands outside the condition, so the effects of the cast play even when the caster is unknown.
  return actions += createHeroBuffAction(cast.bufflist());
}

void FightLayer::roundComplete(int round) {
  // With 3 rounds, round 1 leads to round 2 because 2 < 3, and after round 2 the end follows.
  if (round + 1 < fightResult_.roundlist_size()) return runFightAction(round + 1);
  // The scene plays the end, so that it takes its time at any speed.
  if (engine::Scene* scene = engine::director().running()) scene->run(act::seq(createEndFightAction()));
}

Actions FightLayer::createEndFightAction() {
  Actions actions{act::wait(kPauseBeforeEnd)};
  const int fightId = fightResult_.fightid();
  if (scripted_fight::isScripted(fightId)) {
    // Sent while the end is being built, before the pause plays. The result is the offset from the
    // first scripted fight, which itself reports "0".
    analytics::AnalyticsSdk::onEvent("fight-demo",
                                     {{"result", std::to_string(fightId - scripted_fight::kFirst)}});
  }
  if (fightId == scripted_fight::kSecond) {
    actions += {act::call([] { playSound(kFirstClosingSound); }), act::wait(0.8),
                act::call([] { playSound(kSecondClosingSound); }), act::wait(1)};
  }
  return actions += {step([this] {
           completeFight();
           showOutcome();
         })};
}

void FightLayer::showOutcome() {
  // The field isWin_ tells whether the player side of the record won. A defender watches from the
  // other side, so for him a lost record is a victory.
  const char* outcome = isWin_ != isDefending_ ? "mywin" : "mylost";
  // He is never beaten in one fight; the result tells what was done to him.
  showInfo(localText(bossFight_ ? "boss_fight_over" : outcome));
  for (const auto& [index, hero] : heroesByIndex_) {
    // Here the sides are compared as recorded, without isDefending_: the units of the winning side
    // cheer, whoever is watching.
    onPlayerSide(hero->getOwnerType()) == isWin_ ? hero->playSuccessAnimate() : hero->playFailAnimate();
  }
  hideActingUnit();
}

}  // namespace game
