/*
 * Answers the client's raid calls: it offers targets, checks that a raid may start, has fightRaid
 * play it out and books the outcome. While the tent is at the practice level, GetAttackHomeList
 * and FightHome deal with the practice camps, afterwards with the cities of other lords;
 * HomeFightRevenge and RevengeHome need an unavenged raid on record. Both kinds of raid end in
 * comeHome, which pays out the loot. Progress against the camps is kept in slots of the player's
 * tent, city raids in world().raids, from which the two record calls read.
 */
#include "peer/calls/RaidCalls.h"

#include "Classes/Rules/Raids.h"
#include "peer/Server.h"
#include "peer/calls/Reply.h"
#include "peer/rules/City.h"
#include "peer/rules/Rivals.h"

namespace peer {
namespace {

// The targets are drawn from so many lords, those nearest to the player's level.
constexpr size_t kTargetsConsidered = 16;

bool isPractising(const PlayerState& player) {
  return highestLevel(player, BT_TENT) == game::kPracticeTentLevel;
}

// A rival stays on offer even with empty stores; any other lord needs some wood or stone to take.
bool isWorthRaiding(const PlayerState& lord) {
  return isRival(lord.id()) || lootOf(lord).wood > 0 || lootOf(lord).stone > 0;
}

// The slot holds the time at which the shield ends. An end equal to now no longer protects, which
// is why writing the current time into the slot drops a shield. A lord without a tent has none.
bool isShielded(PlayerState& lord, int64_t now) {
  const DBBuild* tent = firstBuildingOf(lord, BT_TENT);
  return tent && slotOf(*tent, HF_EDF_SHIELD) > now;
}

// A camp is not restocked: the tent remembers what the player has taken from it.
Loot lootLeftIn(const PlayerState& camp, int number, const DBBuild& tent) {
  // Slots of one kind follow each other in camp order, so firstSlot + number belongs to this camp.
  // Of 500 wood, a noted 200 leaves 300, a noted 700 leaves 0, and a negative slot counts as
  // nothing taken.
  const auto left = [&](int whole, int firstSlot) {
    return saturate(whole - std::clamp<int64_t>(slotOf(tent, firstSlot + number), 0, whole));
  };
  const Loot whole = lootOf(camp);
  return {left(whole.wood, HFPVE_WOOD_1), left(whole.stone, HFPVE_STONE_1)};
}

void offer(List_PlayerHomeFight& list, const PlayerState& lord, Loot loot) {
  One_PlayerHomeFight& target = *list.add_playerlist();
  target.set_id(lord.id());
  target.set_name(lord.name());
  target.set_level(lord.attribute(PDT_LEVEL));
  target.set_wood(loot.wood);
  target.set_stone(loot.stone);
  target.set_point(lord.exData(HomeFightPoint));
  target.mutable_homedata()->set_error(ERR_OK);
  *target.mutable_homedata()->mutable_citydata() = lord.record.city();
}

// Tells one record from the player's side. If 300 wood was taken, the attacker reads 300 and the
// defender -300, and the name and face shown are those of the other party. The result and the
// stars are passed on as recorded to either side.
NET_Fight_Home_One summaryFor(uint64_t playerId, const CityFightRecord& raid) {
  const bool attacked = raid.attack_id() == playerId;
  const int sign = attacked ? 1 : -1;
  NET_Fight_Home_One line;
  line.set_type(attacked ? raid.type() : raid.type() == HFRT_REVENGE ? HFRT_BEREVENGE : HFRT_DEFENCE);
  line.set_id(attacked ? raid.defence_id() : raid.attack_id());
  line.set_name(attacked ? raid.defence_name() : raid.attack_name());
  line.set_faceid(attacked ? raid.defence_faceid() : raid.attack_faceid());
  line.set_modifywood(sign * raid.nowwood());
  line.set_modifystone(sign * raid.nowstone());
  line.set_modifypoint(attacked ? raid.attack_point() : raid.defence_point());
  line.set_nowpoint(attacked ? raid.nowattackpoint() : raid.nowdefencepoint());
  line.set_time(raid.time());
  line.set_fightresult(raid.win());
  line.set_star(raid.star());
  line.set_canrevenge(!attacked && raid.canrevenge());
  // The two lists are parallel; stopping at the shorter one keeps both indexes in range.
  for (int i = 0; i < std::min(raid.heroidlist_size(), raid.herolevellist_size()); ++i) {
    FightHeroSimple& hero = *line.add_herolist();
    hero.set_herotableid(raid.heroidlist(i));
    hero.set_herolevel(raid.herolevellist(i));
  }
  return line;
}

CityFightMsg raidReply(const CityFightRecord& raid) {
  auto reply = replyWith<CityFightMsg>();
  *reply.mutable_fightdata() = raid;
  return reply;
}

std::span<const int> placesIn(const Int32Array& list) {
  return {list.values().data(), static_cast<size_t>(list.values_size())};
}

}  // namespace

// A tent whose lasttime lies after now is still resting; one equal to now is ready. Practising
// lifts only the daily limit, not the rest. ERR_OK also tells the callers that the player has a
// tent, which they then dereference unchecked.
ErrorCodes RaidCalls::checkReady() {
  const DBBuild* tent = firstBuildingOf(player(), BT_TENT);
  if (!tent) return ERR_BUILDING_NOT_EXIST;
  if (static_cast<int64_t>(tent->lasttime()) > world().now()) return ERR_FIGHT_HOME_IN_COOL_DOWN;
  const bool usedUp =
      game::raidsLeft(player().exData(DayHomeFightTimes), player().exData(BuyHomeFightTimes)) < 1;
  return usedUp && !isPractising(player()) ? ERR_FIGHT_HOME_COUNT_ERR : ERR_OK;
}

// ERR_OK proves the pointer is not null. The target is restocked before its shield is read and
// before callers look at its loot, so this check may change the target, even for a lord who is
// merely considered for the list.
ErrorCodes RaidCalls::checkTarget(PlayerState* target) {
  if (!target || target == &player() || !firstBuildingOf(*target, BT_BASE)) return ERR_FIGHTHOME_TARGET_ERR;
  if (server().linkOf(*target)) return ERR_FIGHTHOME_TARGET_ONLINE;
  restockDaily(*target, world().now());
  return isShielded(*target, world().now()) ? ERR_CAN_NOT_REVENGE_PLAYER_ON_SHIELD : ERR_OK;
}

// The tent must be above the practice level, so the daily limit in checkReady applies to revenge
// as well. ERR_OK also means that unavenged finds a record, on which RevengeHome relies.
ErrorCodes RaidCalls::checkRevenge(PlayerState* target) {
  if (highestLevel(player(), BT_TENT) <= game::kPracticeTentLevel) return ERR_REVENGE_NEED_TWO_LEVEL_TENT;
  if (!target || !world().raids.unavenged(player().id(), target->id())) return ERR_FIGHTHOME_TARGET_ERR;
  if (const ErrorCodes error = checkReady()) return error;
  return checkTarget(target);
}

List_PlayerHomeFight RaidCalls::GetAttackHomeList(Int) {
  DBBuild* tent = firstBuildingOf(player(), BT_TENT);
  if (!tent) return replyWith<List_PlayerHomeFight>(ERR_BUILDING_NOT_EXIST);
  auto reply = replyWith<List_PlayerHomeFight>();
  if (isPractising(player())) {
    for (int number = 0; const PlayerState& camp : world().raids.camps) {
      offer(reply, camp, lootLeftIn(camp, number++, *tent));
    }
  } else {
    std::vector<PlayerState*> lords;
    for (auto& [id, each] : world().players) {
      if (checkTarget(&each) == ERR_OK && isWorthRaiding(each)) lords.push_back(&each);
    }
    // For a player of level 20, lords of level 22, 19 and 35 come out as 19, 22, 35. Lords equally
    // far away keep their order.
    std::ranges::stable_sort(lords, {}, [&](const PlayerState* lord) {
      return std::abs(int64_t{lord->attribute(PDT_LEVEL)} - player().attribute(PDT_LEVEL));
    });
    // The cut to the nearest comes before the shuffle, so chance picks only among them; the second
    // cut then leaves at most kRaidTargets.
    lords.resize(std::min(lords.size(), kTargetsConsidered));
    std::ranges::shuffle(lords, world().dice);
    lords.resize(std::min(lords.size(), size_t{game::kRaidTargets}));
    for (const PlayerState* lord : lords) offer(reply, *lord, lootOf(*lord));
  }
  // An empty list returns here, before the shield is given up, so a search without result costs
  // nothing.
  if (reply.playerlist().empty()) return replyWith<List_PlayerHomeFight>(ERR_NO_FIGHTHOME);
  // Whoever looks for a target gives up his shield.
  setSlot(*tent, HF_EDF_SHIELD, world().now());
  return reply;
}

// checkReady has to come first: raidCamp dereferences the tent without asking again.
CityFightMsg RaidCalls::FightHome(PlayerId targetId, const Int32Array& places) {
  if (const ErrorCodes error = checkReady()) return replyWith<CityFightMsg>(error);
  if (!isValidPlacement(player(), placesIn(places))) return replyWith<CityFightMsg>(ERR_FIGHT_POS_ERROR);
  if (isPractising(player())) return raidCamp(targetId, placesIn(places));
  PlayerState* target = world().findPlayer(targetId);
  if (const ErrorCodes error = checkTarget(target)) return replyWith<CityFightMsg>(error);
  return raidCity(*target, placesIn(places), HFRT_ATTACK);
}

List_PlayerHomeFight RaidCalls::HomeFightRevenge(PlayerId targetId) {
  PlayerState* target = world().findPlayer(targetId);
  if (const ErrorCodes error = checkRevenge(target)) return replyWith<List_PlayerHomeFight>(error);
  // Asking for the target of a revenge already ends the player's own shield, as GetAttackHomeList
  // does. RevengeHome itself does not touch it.
  setSlot(*firstBuildingOf(player(), BT_TENT), HF_EDF_SHIELD, world().now());
  auto reply = replyWith<List_PlayerHomeFight>();
  offer(reply, *target, lootOf(*target));
  return reply;
}

CityFightMsg RaidCalls::RevengeHome(PlayerId targetId, const Int32Array& places) {
  PlayerState* target = world().findPlayer(targetId);
  if (const ErrorCodes error = checkRevenge(target)) return replyWith<CityFightMsg>(error);
  if (!isValidPlacement(player(), placesIn(places))) return replyWith<CityFightMsg>(ERR_FIGHT_POS_ERROR);
  // The right to revenge is used up whether the raid is won or lost. It goes only after the
  // placement was accepted, so a bad placement does not cost it.
  world().raids.unavenged(player().id(), targetId)->set_canrevenge(0);
  return raidCity(*target, placesIn(places), HFRT_REVENGE);
}

CityFightMsg RaidCalls::raidCamp(uint64_t campId, std::span<const int> places) {
  const std::vector<PlayerState>& camps = world().raids.camps;
  const PlayerState* camp = findBy(camps, campId, &PlayerState::id);
  DBBuild& tent = *firstBuildingOf(player(), BT_TENT);
  const int number = camp ? static_cast<int>(camp - camps.data()) : 0;
  // The first camp is open to everyone, each later one once the camp before it is beaten: camp 2
  // needs a 1 in slot HFPVE_BE_WIN_1 + 1.
  if (!camp || (number > 0 && slotOf(tent, HFPVE_BE_WIN_1 + number - 1) != 1)) {
    return replyWith<CityFightMsg>(ERR_FIGHTHOME_TARGET_ERR);
  }
  // Every player finds the camp with full towers.
  PlayerState garrison = *camp;
  CityFightRecord raid =
      fightRaid(player(), places, garrison, lootLeftIn(*camp, number, tent), world().now(), world().dice);
  // Cut before the slots are written, so that what the player could not carry remains in the camp
  // for another raid. Points are then set to zero, as camps give none.
  leaveWhatDoesNotFit(raid);
  raid.set_attack_point(0);
  raid.set_defence_point(0);
  // A slot may be negative; without the lower bound of 0, a first loot of 100 on top of -1 would
  // be noted as 99.
  const auto noted = [&](int firstSlot) { return std::max<int64_t>(slotOf(tent, firstSlot + number), 0); };
  setSlot(tent, HFPVE_WOOD_1 + number, noted(HFPVE_WOOD_1) + raid.nowwood());
  setSlot(tent, HFPVE_STONE_1 + number, noted(HFPVE_STONE_1) + raid.nowstone());
  setSlot(tent, HFPVE_STAR_1 + number, std::max<int64_t>(noted(HFPVE_STAR_1), raid.star()));
  if (raid.win()) setSlot(tent, HFPVE_BE_WIN_1 + number, 1);
  return comeHome(raid);
}

CityFightMsg RaidCalls::raidCity(PlayerState& target, std::span<const int> places, HomeFightRecType type) {
  CityFightRecord raid = fightRaid(player(), places, target, lootOf(target), world().now(), world().dice);
  // Must precede keep and both ledgers: the record, the victim's loss and the player's gain then
  // show the same amounts.
  leaveWhatDoesNotFit(raid);
  raid.set_type(type);
  // A revenge cannot be avenged in turn, which ends the chain after one answer.
  raid.set_canrevenge(type != HFRT_REVENGE);
  world().raids.keep(raid);

  Ledger victim(world(), target, nullptr, Ledger::kPushed);
  victim.pay(PDT_WOOD, raid.nowwood());
  victim.pay(PDT_STONE, raid.nowstone());
  victim.setExData(HomeFightPoint, raid.nowdefencepoint());
  victim.count(CityDefenseCount);
  pushed().setExData(HomeFightPoint, raid.nowattackpoint());
  // Counted here and not in comeHome, so raids on camps do not use up the day's raids.
  booked().count(DayHomeFightTimes);
  return comeHome(raid);
}

void RaidCalls::leaveWhatDoesNotFit(CityFightRecord& raid) {
  // With a limit of 1000 and 900 in store, a loot of 300 shrinks to 100. Stores already above the
  // limit give a negative room, which becomes 0. The loot itself must not be negative, as it is
  // the upper bound of the clamp.
  const auto fitting = [this](PlayerDataType type, int loot) {
    return std::clamp(attributeLimit(player(), type) - player().attribute(type), 0, loot);
  };
  raid.set_nowwood(fitting(PDT_WOOD, raid.nowwood()));
  raid.set_nowstone(fitting(PDT_STONE, raid.nowstone()));
}

// Pays exactly what the record says, so leaveWhatDoesNotFit must have run before.
// AllHomeFightCount rises for camps and cities alike, won or lost.
CityFightMsg RaidCalls::comeHome(const CityFightRecord& raid) {
  pushed().gain(PDT_WOOD, raid.nowwood());
  pushed().gain(PDT_STONE, raid.nowstone());
  pushed().count(AllHomeFightCount);
  // The practice camps can be raided without a rest.
  if (!isPractising(player())) game::restAfterRaid(*firstBuildingOf(player(), BT_TENT), world().now());
  return raidReply(raid);
}

NET_Fight_Home_List RaidCalls::GetFightHomeVideoInfo(Int) {
  auto reply = replyWith<NET_Fight_Home_List>();
  for (const CityFightRecord* raid : world().raids.recordsOf(player().id())) {
    *reply.add_fighthomevideo() = summaryFor(player().id(), *raid);
  }
  // raidCity raises this count for the victim; reading the list sets it back to zero.
  booked().setExData(CityDefenseCount, 0);
  return reply;
}

// The index is a position in what recordsOf gives, the same order in which GetFightHomeVideoInfo
// lists the raids.
CityFightMsg RaidCalls::GetFightHomeVideo(Int index) {
  const std::vector<CityFightRecord*> raids = world().raids.recordsOf(player().id());
  if (index < 0 || index >= std::ssize(raids)) return replyWith<CityFightMsg>(ERR_FUBEN_VIDEO_DO_NOT_EXIST);
  return raidReply(*raids[index]);
}

}  // namespace peer
