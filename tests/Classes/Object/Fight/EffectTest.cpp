/*
 * Checks what each kind of effect does to a fight by comparing the recorded text. Most tests are
 * lists of duels: expectAll() hands each to fightOut(), which loads the tables, sets up the same
 * four units, plays the players' turns and returns the record. Brackets in it hold what the result
 * before them set off, as in "1 hit 98 (1 die)". All duels start from the same seed, so a
 * difference from the plain exchange comes from the effects and the HP given. The later tests
 * build fights of their own for chains, movement and revival.
 */
#include <gmock/gmock.h>

#include "engine/base/Log.h"
#include "tests/Classes/Object/Fight/SmallFight.h"

namespace game::test {
namespace {

// Unit 0 attacks unit 1, its neighbour, which strikes back. Unit 2 stands behind unit 1, unit 3 is an idle
// friend.
//   3 . . . .
//   . 0 1 2 .     the attacker stands in a forest
struct Duel {
  const char* name;
  // Buff 1 is on the attacker and buff 2 on the target; the others are there to be put on.
  std::string buffs;
  // Without any effect: "1 hit 98, 0 hit 61".
  const char* expected;
  int attackerHp = 800;
  int targetHp = 800;
};

std::string fightOut(const Duel& duel) {
  // A later row replaces an earlier one with the same id, so these empty rows count only where a
  // duel brings none of its own.
  loadSmallTables({.field = "..... .f... .....", .buffs = buffRow(1, {}) + buffRow(2, {}) + duel.buffs});
  SmallFight fight;
  HeroFight& attacker = fight.add(kSoldier, {1, 1}, Player, 20);
  HeroFight& target = fight.add(kRider, {1, 2}, Enemy);
  fight.add(kSoldier, {1, 3}, Enemy);
  // At 100 HP this friend can take healing, which shows whether an effect reaches the whole side.
  fight.add(kRider, {0, 0}, Friend, kIdle).SetDataValue(HP, 100);
  attacker.buffs.AddBuff(1, attacker);
  target.buffs.AddBuff(2, target);
  attacker.SetDataValue(HP, duel.attackerHp);
  target.SetDataValue(HP, duel.targetHp);
  // The enemies get no turn, so all they do in the record is strike back or answer through their
  // buffs.
  fight.playPlayersTurns();
  return told(fight.record);
}

void expectAll(const std::vector<Duel>& duels) {
  for (const Duel& duel : duels) EXPECT_EQ(fightOut(duel), duel.expected) << duel.name;
}

std::string attackerHas(const std::vector<Effect>& effects) { return buffRow(1, effects); }
std::string targetHas(const std::vector<Effect>& effects) { return buffRow(2, effects); }

// With all bits set this fits every mask.
constexpr int kAny = -1;
// Masks hold one bit for each terrain or troop class. 1 << 1 is the forest in one parameter and
// the soldiers in another, so the place in the list decides.
constexpr int kForest = 1 << 1;
constexpr int kRiders = 1 << 3;
constexpr int kAtTurnEnd = on(kActionEnd);

TEST(Effects, ModifyValues) {
  // The values change before the hit is worked out: (100 + 100) * 1.5 = 300 gives 295, not three
  // times the truncated 98. The fixed part is added before the share is applied. A tenth of MAXHP
  // is 80, and 100 + 20 + 80 gives the same 196 as 50 points of FORCE. Only the attacker stands in
  // the forest, so the counter stays at 61.
  expectAll({
      {"none", "", "1 hit 98, 0 hit 61"},
      {"own class: (100 + 100) * 1.5", attackerHas({{kModifyByTroop, kNone, {1 << 1, DAMAGE, 100, 5000}}}),
       "1 hit 295, 0 hit 61"},
      {"another class", attackerHas({{kModifyByTroop, kNone, {kRiders, DAMAGE, 100, 5000}}}),
       "1 hit 98, 0 hit 61"},
      {"terrain under the one, not the other",
       attackerHas({{kModifyByTerrain, kNone, {kForest, DAMAGE, 100, 0}}}) +
           targetHas({{kModifyByTerrain, kNone, {kForest, DAMAGE, 100, 0}}}),
       "1 hit 196, 0 hit 61"},
      {"100 + 20 + a tenth of the maximum", attackerHas({{kModifyByValue, kNone, {DAMAGE, 20, MAXHP, 1000}}}),
       "1 hit 196, 0 hit 61"},
      {"force counts twice", attackerHas({{kModifyByValue, kNone, {FORCE, 50, kNone}}}),
       "1 hit 196, 0 hit 61"},
  });
}

TEST(Effects, HealAndHurt) {
  // Shares count in ten-thousandths. The attacker has lost 61 HP when its turn ends, so a heal of
  // half its maximum, 400, stops at 61. Ranges leave out their upper end. The exchange uses five
  // draws, three for the blow and two for the counter, and effects at the end of the turn go on
  // with the sixth, 5627. The physical sum is 100 / 2 + 800 / 8 = 150. The drain takes 20 + 800 /
  // 20 = 60 but gives back no more than the 25 HP that were there.
  expectAll({
      {"fixed heal", attackerHas({{kHealRandom, kAtTurnEnd, {30, 30}}}), "1 hit 98, 0 hit 61, 0 heal 30"},
      {"drawn heal: 10 + 5627 % 20", attackerHas({{kHealRandom, kAtTurnEnd, {10, 30}}}),
       "1 hit 98, 0 hit 61, 0 heal 17"},
      {"heal by value", attackerHas({{kHealByValue, kAtTurnEnd, {SPIRITS, 2500}}}),
       "1 hit 98, 0 hit 61, 0 heal 25"},
      {"heal up to the maximum", attackerHas({{kHealShare, kAtTurnEnd, {5000, 5000}}}),
       "1 hit 98, 0 hit 61, 0 heal 61"},
      {"nothing to heal", attackerHas({{kHealRandom, on(kRoundBegin), {30, 30}}}), "1 hit 98, 0 hit 61"},
      {"one sum for each type, physical first",
       attackerHas({{kDamageRandom, kAtTurnEnd, {kMagicDamage, 7, 7}},
                    {kDamageByValue, kAtTurnEnd, {kPhysicalDamage, DAMAGE, 5000}},
                    {kDamageShare, kAtTurnEnd, {kPhysicalDamage, 1250, 1250}}}),
       "1 hit 98, 0 hit 61, 0 hurt 150, 0 hurt 7"},
      {"no damage is a miss", attackerHas({{kDamageRandom, kAtTurnEnd, {0, 0, 0}}}),
       "1 hit 98, 0 hit 61, 0 miss"},
      {"a mask of -1 never reacts", attackerHas({{kDamageRandom, kNone, {0, 9, 9}}}), "1 hit 98, 0 hit 61"},
      {"half of the damage back to the striker",
       attackerHas({{kHealFromDamage, on(kGivePhyDamage), {5000, 0}}}), "1 hit 98 (0 heal 49), 0 hit 61",
       500},
      {"... or to all of its side", attackerHas({{kHealFromDamage, on(kGivePhyDamage), {5000, 2}}}),
       "1 hit 98 (0 heal 49, 3 heal 49), 0 hit 61", 500},
      {"drain 20 + 5 %", attackerHas({{kDrain, on(kAttackBegin), {20, 500}}}),
       "1 hurt 60, 0 heal 60, 1 hit 98, 0 hit 61", 500},
      {"drain only what is there", attackerHas({{kDrain, on(kAttackBegin), {20, 500}}}),
       "1 hurt 60 (1 die), 0 heal 25", 500, 25},
  });
}

TEST(Effects, Factors) {
  // Even tripled to 60 this heal stays below the 61 HP lost to the counter, so the maximum does
  // not hide the factors.
  const Effect regeneration{kHealRandom, kAtTurnEnd, {20, 20}};
  // Factors work on the finished hit and truncate each time: 98 * 1.25 becomes 122 and 122 * 1.25
  // becomes 152, where one step of 1.5625 would give 153. Healing given and taken multiply as
  // well, 20 * 1.5 * 2 = 60, instead of adding up to 50. A factor below zero leaves a hit at 1 but
  // turns the damage of an effect into a miss. In the forest duel only the counter doubles,
  // because the target stands in the open.
  expectAll({
      {"dealt", attackerHas({{kDamageDealtFactor, kNone, {1, kForest, kRiders, 5000}}}),
       "1 hit 147, 0 hit 61"},
      {"dealt, magic only", attackerHas({{kDamageDealtFactor, kNone, {2, kAny, kAny, 5000}}}),
       "1 hit 98, 0 hit 61"},
      {"taken", targetHas({{kDamageTakenFactor, kNone, {kAny, 1, 1 << 1, -5000}}}), "1 hit 49, 0 hit 61"},
      {"a hit does at least 1", targetHas({{kDamageTakenFactor, kNone, {kAny, kAny, kAny, -20000}}}),
       "1 hit 1, 0 hit 61"},
      {"protection never heals",
       attackerHas(
           {{kDamageTakenFactor, kNone, {2, kAny, kAny, -20000}}, {kDamageRandom, kAtTurnEnd, {1, 9, 9}}}),
       "1 hit 98, 0 hit 61, 0 miss"},
      {"against units in a forest",
       attackerHas({{kDamageDealtByTerrain, kNone, {kAny, kAny, kForest, 10000}}}) +
           targetHas({{kDamageDealtByTerrain, kNone, {kAny, kAny, kForest, 10000}}}),
       "1 hit 98, 0 hit 122"},
      {"each pass truncates: 98, 122, 152",
       attackerHas({{kDamageDealtFactor, kNone, {kAny, kAny, kAny, 2500}},
                    {kDamageDealtByTerrain, kNone, {kAny, kAny, kAny, 2500}}}),
       "1 hit 152, 0 hit 61"},
      {"in double precision 100 * 1.15 falls short of 115",
       attackerHas(
           {{kDamageTakenFactor, kNone, {2, kAny, kAny, 1500}}, {kDamageRandom, kAtTurnEnd, {1, 100, 100}}}),
       "1 hit 98, 0 hit 61, 0 hurt 114"},
      {"healing given and taken",
       attackerHas({regeneration,
                    {kHealGivenFactor, kNone, {0, kForest, kAny, 5000}},
                    {kHealTakenFactor, kNone, {0, kAny, 1 << 1, 10000}},
                    {kHealTakenFactor, kNone, {0, kAny, kRiders, 10000}}}),
       "1 hit 98, 0 hit 61, 0 heal 60"},
  });
}

TEST(Effects, ChangeTheExchange) {
  // A second hit spends draws of its own, so the counter after a pierce does 60 instead of 61. A
  // death is recorded under the last hit of the strike, even if the first one was deadly. An
  // immune target gets no kPhyDamage, so its heal stays out although it is down to 500 HP. The
  // stronger counter is doubled before it is truncated and gives 123, not twice 61.
  expectAll({
      {"pierce", attackerHas({{kPierce}}), "1 hit 98, 2 hit 51, 0 hit 60"},
      {"the death hangs on the strike's last hit", attackerHas({{kPierce}}), "1 hit 98, 2 hit 51 (1 die)",
       800, 50},
      {"nobody in reach to chase", attackerHas({{kChase}}), "1 hit 98 (1 die)", 800, 50},
      {"disarmed attacker", attackerHas({{kDisable, kNone, {2}}}), ""},
      {"disarmed target", targetHas({{kDisable, kNone, {2}}}), "1 hit 98"},
      {"immune", targetHas({{kDamageImmunity, kNone, {1}}, {kHealRandom, on(kPhyDamage), {5, 5}}}),
       "1 immune, 0 hit 61", 800, 500},
      {"immune to magic only", targetHas({{kDamageImmunity, kNone, {2}}}), "1 hit 98, 0 hit 61"},
      {"a confused target spares its enemy", targetHas({{kConfusion}}), "1 hit 98"},
      {"counter to the counter", attackerHas({{kCounterTheCounter}}), "1 hit 98, 0 hit 61, 1 hit 60"},
      {"stronger counter", targetHas({{kCounterFactor, kNone, {10000}}}), "1 hit 98, 0 hit 123"},
      {"no counter", attackerHas({{kNoCounter}}), "1 hit 98"},
  });
}

TEST(Effects, PutBuffsOnAndTakeThemOff) {
  const std::string plain = buffRow(5, {}) + buffRow(6, {}, "duration=-1 category=3");
  // Each unit gets buff 5 if its draw % 10000 is at most chance, otherwise buff 6. With 3010 the
  // draw 5627 gives buff 6 and 23010 gives buff 5. So 9999 always holds and -1 never does.
  const auto spread = [&](int chance, int whom) {
    return plain + attackerHas({{kSpreadBuffs, kAtTurnEnd, {chance, 5, 6, whom}}});
  };
  // Underdog wants less HP than the enemy has: 799 against 800 will do, 800 will not. The
  // threshold is half of 800: 450 - 61 = 389 puts the buff on, and 389 + 11 = 400 is already
  // enough to take it off. A buff refused by immunity is recorded as *0. Buff 6 has category 3 and
  // outlasts the clearing. The aura is up before the first blow and is withdrawn before the death
  // of its bearer is recorded.
  expectAll({
      {"always, on its side", spread(9999, 2), "1 hit 98, 0 hit 61, 0 spread (0 +5, 3 +5)"},
      {"never, on the enemies", spread(-1, 5), "1 hit 98, 0 hit 61, 0 spread (1 +6, 2 +6)"},
      {"a draw each: 5627, then 3010", spread(3010, 3), "1 hit 98, 0 hit 61, 0 spread (1 +6, 2 +5)"},
      {"the other allies", spread(9999, 6), "1 hit 98, 0 hit 61, 0 spread (3 +5)"},
      {"enemies of group 1", spread(9999, 13), "1 hit 98, 0 hit 61, 0 spread (1 +5)"},
      {"immune to the category", spread(-1, 5) + targetHas({{kBuffImmunity, kNone, {1 << 3}}}),
       "1 hit 98, 0 hit 61, 0 spread (1 *0, 2 +6)"},
      {"underdog", plain + attackerHas({{kUnderdog, on(kAttackBegin), {5}}}), "0 +5, 1 hit 98, 0 hit 61",
       799},
      {"no underdog", plain + attackerHas({{kUnderdog, on(kAttackBegin), {5}}}), "1 hit 98, 0 hit 61"},
      {"below half and back",
       plain + attackerHas({{99, on(kHpChange), {0, 5000, 5}}, {kHealRandom, kAtTurnEnd, {11, 11}}}),
       "1 hit 98, 0 hit 61 (0 +5), 0 heal 11 (0 -5)", 450},
      {"clearing spares other categories, but not itself",
       plain + attackerHas({{kUnderdog, on(kAttackBegin), {6}}, {kClearBuffs, kAtTurnEnd, {1}}}),
       "0 +6, 1 hit 98, 0 hit 61, 0 -1", 799},
      {"an aura against the enemy, gone with its bearer",
       plain + attackerHas({{kAura, on(kWillDie), {5, kCross, 0}}}), "1 +5, 1 hit 98, 0 hit 61 (1 -5, 0 die)",
       50},
  });
}

TEST(Effects, AroundDeath) {
  // The unit rises with a share and a fixed part, 800 / 4 + 7 = 207, in its old cell: 10002 is row
  // 1, column 2. It does not strike back after that. A heal on kWillDie does not have to make up
  // for 50 - 98 = -48; 5 HP are enough to live and to counter. In the last duel the hit leaves 2
  // HP and the effect takes them, yet one death is recorded.
  expectAll({
      {"rise again", targetHas({{kRevive, on(kRealDie), {2500, 7}}}), "1 hit 98 (1 die, 1 rise 207 at 10002)",
       800, 50},
      {"saved at the last moment", targetHas({{kHealRandom, on(kWillDie), {5, 5}}}),
       "1 hit 98 (1 heal 5), 0 hit 61", 800, 50},
      {"the killer feeds", attackerHas({{kHealRandom, on(kGiveDie), {5, 5}}}), "1 hit 98 (1 die, 0 heal 5)",
       500, 50},
      {"survived", targetHas({{kHealRandom, on(kDamageNoDie), {5, 5}}}), "1 hit 98 (1 heal 5), 0 hit 61"},
      {"killed by an effect of the hit, it dies once",
       targetHas({{kDamageRandom, on(kPhyDamage), {1, 50, 50}}}), "1 hit 98 (1 hurt 50 (1 die))", 800, 100},
  });
}

TEST(Effects, BuffsThatSetEachOtherOffRunOnce) {
  // The damage of 10 is physical like the hit, so it would set off its own buff again. A buff that
  // has run for one hit stays quiet until the next, and the attacker's answer to the counter is
  // such a next hit.
  expectAll({
      {"hurt by being hurt", targetHas({{kDamageRandom, on(kPhyDamage), {0, 10, 10}}}),
       "1 hit 98 (1 hurt 10), 0 hit 61"},
      {"healed by damage and hurt by healing",
       targetHas({{kHealRandom, on(kPhyDamage), {10, 10}}, {kDamageRandom, on(kHealth), {0, 10, 10}}}),
       "1 hit 98 (1 heal 10 (1 hurt 10)), 0 hit 61"},
      {"but again for the next hit",
       attackerHas({{kCounterTheCounter}}) + targetHas({{kDamageRandom, on(kPhyDamage), {0, 10, 10}}}),
       "1 hit 98 (1 hurt 10), 0 hit 61, 1 hit 60 (1 hurt 10)"},
  });
}

TEST(Effects, EndlessChainsAreCutAndTheRecordStaysReadable) {
  // Each of these buffs either causes the event it reacts to or puts itself on again, so without a
  // limit the chain would not end. The cut is logged once, not for every link.
  const std::vector<Effect> cases[] = {
      {{kSpreadBuffs, on(kFightBegin) | on(kBuffPutOn), {9999, 1, kNone, 4}}},
      {{kSpreadBuffs, on(kFightBegin), {9999, 1, kNone, 1}}},
      {{kClearBuffs, on(kFightBegin) | on(kBuffRemoved), {1}}},
      {{kDamageRandom, on(kFightBegin), {0, 1, 1}}, {99, on(kHpChange), {0, kWhole, 1}}},
  };
  for (const auto& effects : cases) {
    loadSmallTables({.fight = "maxRounds=1", .buffs = buffRow(1, effects)});
    SmallFight fight;
    HeroFight& unit = fight.add(kSoldier, {0, 0}, Player, kIdle);
    fight.add(kSoldier, {0, 1}, Player, kIdle);
    unit.buffs.AddBuff(1, unit);
    const engine::LogRecorder log;
    fight.playRounds(1);
    // Results set off by other results are nested messages. Protobuf writes them at any depth, but
    // its parser gives up beyond 100 levels by default, so a record cut too late could be sent but
    // not read.
    EXPECT_TRUE(FightResult().ParseFromString(fight.completeRecord().SerializeAsString()));
    EXPECT_EQ(log.count("Buff.txt row 1 is part of a chain"), 1);
  }
}

TEST(Effects, ALongFightIsNoEndlessChain) {
  constexpr int kRounds = 300;
  constexpr int kBusyBuffs = 700;
  loadSmallTables({.fight = "maxRounds=" + std::to_string(kRounds),
                   .buffs = buffRow(1, {{kModifyByValue, on(kRoundBegin), {FORCE, 0, kNone}}}) +
                            buffRow(2, {{kDamageRandom, on(kRoundEnd), {kMagicDamage, 1, 1}}})});
  SmallFight fight;
  HeroFight& unit = fight.add(kSoldier, {0, 0}, Player, kIdle);
  // 700 buffs over 300 rounds make 210,000 effects in one fight, none of them set off by another.
  // Adding 0 to FORCE changes nothing but still counts as a run.
  for (int i = 0; i < kBusyBuffs; ++i) unit.buffs.AddBuff(1, unit);
  unit.buffs.AddBuff(2, unit);
  fight.playRounds(kRounds);
  // Buff 2 takes 1 HP at the end of each round, so a loss of 300 shows that effects still ran in
  // the last one. The unit has 800 HP and survives it.
  EXPECT_EQ(unit.missingHp(), kRounds);
}

TEST(Effects, ChaseStrikesTheFirstEnemyInReach) {
  loadSmallTables({.buffs = buffRow(1, {{kChase}})});
  SmallFight fight;
  HeroFight& attacker = fight.add(kSoldier, {1, 1}, Player, 20);
  fight.add(kSoldier, {1, 2}, Enemy).SetDataValue(HP, 50);
  // Comes before unit 3 in the list but stands four cells from the attacker, so the chase passes
  // it over.
  fight.add(kSoldier, {2, 4}, Enemy);
  fight.add(kSoldier, {0, 1}, Enemy);
  attacker.buffs.AddBuff(1, attacker);
  fight.playPlayersTurns();
  EXPECT_EQ(told(fight.record), "1 hit 98 (1 die), 3 hit 41");
}

TEST(Effects, AConfusedUnitAttacksItsOwnSide) {
  loadSmallTables({.buffs = buffRow(1, {{kConfusion}})});
  SmallFight fight;
  HeroFight& attacker = fight.add(kSoldier, {1, 1}, Player, 20);
  // With 1 HP left, a blow at this enemy would show up as a death.
  fight.add(kSoldier, {1, 2}, Enemy).SetDataValue(HP, 1);
  fight.add(kSoldier, {0, 1}, Friend, kIdle);
  attacker.buffs.AddBuff(1, attacker);
  fight.playPlayersTurns();
  EXPECT_EQ(told(fight.record), "2 hit 98");
}

TEST(Effects, AnAuraMovesWithItsBearerAndIsLeftBehindByOthers) {
  loadSmallTables(
      {.field = "......... .........",
       .buffs = buffRow(1, {{kAura, on(kMoveBegin) | on(kMoveEnd), {5, kCross, 1}}}) + buffRow(5, {})});
  SmallFight fight;
  HeroFight& bearer = fight.add(kSoldier, {0, 0}, Player);
  fight.add(kSoldier, {1, 0}, Player);
  fight.add(kSoldier, {0, 8}, Enemy);
  bearer.buffs.AddBuff(1, bearer);
  fight.playPlayersTurns();
  // The aura goes off before its bearer moves and on again where it stops. Unit 1 is then outside
  // the cross and gets nothing until its own move, with which the compared part ends.
  EXPECT_THAT(told(fight.record),
              testing::StartsWith("0 +5, 1 +5, 0 -5, 1 -5, to 0,1, to 0,2, to 0,3, 0 +5, to"));

  SmallFight second;
  HeroFight& post = second.add(kSoldier, {0, 0}, Friend, kIdle);
  HeroFight& next = second.add(kSoldier, {0, 3}, Friend, kIdle);
  second.add(kSoldier, {1, 0}, Player);
  second.add(kSoldier, {1, 8}, Enemy);
  post.buffs.AddBuff(1, post);
  next.buffs.AddBuff(1, next);
  second.playPlayersTurns();
  // Unit 2 starts in the cross around 0,0, loses buff 5 when it sets out and gets it again at 1,3,
  // below the bearer at 0,3. The bearers stay where they are, so their own buffs do not change.
  EXPECT_EQ(told(second.record), "0 +5, 2 +5, 1 +5, 2 -5, to 1,1, to 1,2, to 1,3, 2 +5");
}

TEST(Effects, TheRevivedTakeAFreeCellNearbyOrStayDead) {
  // In a single row all three cells are taken once another enemy stands where the unit fell, so it
  // stays dead. The second row offers 1,0, recorded as 10000, and the unit rises there with no
  // share and 9 fixed HP.
  for (const auto& [field, expected] : {std::pair{"...", "0 die"}, {"... ...", "0 die, 0 rise 9 at 10000"}}) {
    loadSmallTables({.field = field, .buffs = buffRow(1, {{kRevive, on(kBuffPutOn), {0, 9}}})});
    SmallFight fight;
    HeroFight& fallen = fight.add(kSoldier, {0, 0}, Player);
    HeroFight& healer = fight.add(kSoldier, {0, 1}, Player);
    fight.add(kSoldier, {0, 2}, Enemy);
    BuffResults list;
    fight.die(fallen, list);
    fight.add(kSoldier, {0, 0}, Enemy);
    healer.AddBuff(list, 1, healer);
    // Between the death and the rising the list holds the buff going on the healer, which is left
    // out of the comparison.
    list.erase(list.begin() + 1);
    EXPECT_EQ(told(list), expected);
  }
}

}  // namespace
}  // namespace game::test
