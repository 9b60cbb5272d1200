/*
 * Changes who stands on the field and improves heroes by feeding, evolution and skill attempts.
 * The heroes are kept in two bags, HERO for cards in reserve and HEROUSED for those on the field,
 * whose cell is stored in the card itself. A move, a feeding or an evolution is checked first,
 * then booked in the bags, and then sent with the slots as they were before the change. A skill
 * attempt is booked only in the reply, as the server's draw decides what it brings.
 */
#include "Classes/Object/Player/PlayerLineup.h"

#include "Classes/Core/Hooks/Common.h"
#include "Classes/Core/Hooks/Hero.h"
#include "Classes/Core/Hooks/MainScreen.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Core/SoundSystem.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/Table.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Fight/HeroTraining.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/HeroValues.h"
#include "Classes/Object/Player/ModelHelpers.h"
#include "Classes/Object/Player/Payment.h"
#include "Classes/Object/Player/RecordLists.h"
#include "Classes/Rules/Buildings.h"
#include "Classes/Rules/Formation.h"
#include "analytics/Analytics.h"
#include "engine/base/Log.h"
#include "engine/base/Notices.h"

namespace game {
namespace {

// Dictionary texts.
constexpr int kTextHeroBagFull = 1436;
constexpr int kTextSameHeroOnField = 1437;
constexpr int kTextFieldFull = 1438;
constexpr int kTextNoLeadership = 1439;
constexpr int kTextHighestLevel = 1440;  // "level %d of %d"
constexpr int kTextEvolutionFailed = 1421;
constexpr int kTextSkillRaised = 1426;
constexpr int kTextNoTarget = 1770, kTextNoMaterial = 1771;

// While the field can still grow, the player hears at which level it does.
struct NextPlace {
  int level;
  int text;
};
// Must stay in ascending order, as fieldFullText takes the first entry above the player's level.
// At level 12 the entry for 10 is passed over and 15 matches, so the text is 1777; from level 55
// on nothing matches and kTextFieldFull is left.
constexpr NextPlace kNextPlaces[] = {{10, 1776}, {15, 1777}, {25, 1778}, {35, 1779}, {45, 1780}, {55, 1781}};

int fieldFullText(int playerLevel) {
  for (const NextPlace& place : kNextPlaces) {
    if (playerLevel < place.level) return place.text;
  }
  return kTextFieldFull;
}

// -1 for a cell outside the formation.
int positionKey(int row, int col) { return isFormationCell(row, col) ? cellKey({row, col}) : kNone; }

const heroRecord& heroRow(const DBItem& card) { return GetTable().hero.row(linkedId(tableIdOf(card))); }

const DBItem* heroStandingOn(int key) { return heroAtCell(playerData().lineup.heroes, key); }

// The text that says why the card can't take that cell; -1 when it can.
int whyNotOnField(const DBItem& card, int key) {
  const GamePlayer& player = *GetPlayer();
  switch (fieldObstacle(playerData().lineup.heroes, card, key, player.GetCost())) {
    case FieldObstacle::SameHero:
      return kTextSameHeroOnField;
    case FieldObstacle::NoPlace:
      return fieldFullText(player.level());
    case FieldObstacle::Leadership:
      return kTextNoLeadership;
    case FieldObstacle::None:
      break;
  }
  return kNone;
}

// Expects a card and a cell that whyNotOnField has passed. The cell is written first, so that the
// copy taken next carries it. On an occupied cell the two heroes trade slots, and the copy is
// needed because the card's own slot is overwritten before the card reaches the field. On a free
// cell the card is added to one bag and deleted from the other.
void putOnField(int heroSlot, int key) {
  GamePlayer& player = *GetPlayer();
  player.SetBagItemExData(HERO, heroSlot, HEDT_POSITION, key);
  const DBItem card = *player.GetBagItemByBagIndex(HERO, heroSlot);
  if (const DBItem* replaced = heroStandingOn(key)) {
    player.UpdateBagItem(HERO, heroSlot, replaced);
    player.UpdateBagItem(HEROUSED, saturate(replaced->bagindex()), &card);
    return;
  }
  player.AddBagItem(HEROUSED, &card);
  player.DeleteBagItem(HERO, card.id(), false);
  engine::notices().post(notice::kGuideClose);
}

void reportResult(const char* event, int error) {
  analytics::AnalyticsSdk::onEvent(event, {{"result", std::to_string(error)}});
}

// The answer only goes to the analytics. The bags have changed before the request, and an error
// does not touch them again.
net::OnResult<HeroOperateResult> lineupReply(const char* event) {
  return [event](const HeroOperateResult& reply) { reportResult(event, reply.error()); };
}

// Here kStrengthenSent means that no fault was found. The two bags number their slots separately,
// so a fed slot equal to the hero's is his own card only when he is in the hero bag too. With {3,
// 5, 3} the second 3 can't be inserted into the set, which gives kStrengthenCardTwice.
PlayerLineup::StrengthenResult checkFedCards(int bag, int slot, const std::vector<int>& fedSlots) {
  std::set<int> seen;
  for (int fed : fedSlots) {
    if (!GetPlayer()->GetBagItemByBagIndex(HERO, fed)) return PlayerLineup::kStrengthenCardMissing;
    if (bag == HERO && fed == slot) return PlayerLineup::kStrengthenFedItself;
    if (!seen.insert(fed).second) return PlayerLineup::kStrengthenCardTwice;
  }
  return PlayerLineup::kStrengthenSent;
}

// Needs slots that checkFedCards has passed, as a missing card is not caught here. The sum runs in
// 64 bits and becomes an int only at the end.
int experienceOf(const std::vector<int>& fedSlots) {
  int64_t sum = 0;
  for (int fed : fedSlots) sum += GetProvideExp(GetPlayer()->GetBagItemByBagIndex(HERO, fed));
  return saturate(sum);
}

bool refuseEvolution(int text) {
  toast(text);
  return false;
}

int bagOf(uint64_t heroId) { return GetPlayer()->GetBagItem(HEROUSED, heroId) ? HEROUSED : HERO; }

// Bad luck costs the materials and the silver just as success does, but leaves the skill alone;
// other errors book nothing. The hero is looked up by id again, since he may have changed bags
// while the request was under way.
void bookSkill(const PlayerLineup::SkillAttempt& attempt, int error) {
  GamePlayer& player = *GetPlayer();
  if (error != ERR_OK && error != ERR_SKILL_LVUP_BAD_LUCK) return;
  if (error == ERR_OK) {
    player.SetBagItemExData(bagOf(attempt.heroId), attempt.heroId, HEDT_SKILL + attempt.slot,
                            attempt.targetSkillId);
  }
  for (const uint64_t material : attempt.materials) player.DeleteBagItem(HERO, material, true);
  spend(PDT_MONEY, attempt.price);
  if (const DBItem* hero = player.GetBagItemInAllHero(attempt.heroId))
    engine::notices().post(notice::kSkillUpComplete, *hero);
}

void sendStrengthening(int bag, int slot, const std::vector<int>& fedSlots) {
  Int32Array fed;
  fed.mutable_values()->Add(fedSlots.begin(), fedSlots.end());
  server().QiangHua(bag, slot, fed, [](const ErrorCodes& error) {
    if (error != ERR_OK) toastError(error);
    reportResult("hero-enhance", error);
  });
}

}  // namespace

int PlayerLineup::GetCost() const { return leadershipLimit(GetPlayer()->buildings(), GetPlayer()->level()); }

int PlayerLineup::GetTotleCost() const {
  return GetPlayer()->NeedUpdateBag(HEROUSED) ? 0 : leadershipOf(lineup().heroes);
}

bool PlayerLineup::Up_Hero(int heroSlot, int row, int col) {
  const DBItem* card = GetPlayer()->GetBagItemByBagIndex(HERO, heroSlot);
  const int key = positionKey(row, col);
  if (!card || key == kNone) return false;
  if (const int text = whyNotOnField(*card, key); text != kNone) {
    toast(text);
    return false;
  }
  // Read before putOnField, after which the slot may hold the replaced hero or nothing at all.
  const int heroId = heroRow(*card).id;
  putOnField(heroSlot, key);
  server().HeroOnFight(heroSlot, row, col, lineupReply("hero-on-fight"), keepWaiting);
  playHeroSound(heroId);
  return true;
}

bool PlayerLineup::Down_Hero(int usedSlot, bool send) {
  GamePlayer& player = *GetPlayer();
  const DBItem* hero = player.GetBagItemByBagIndex(HEROUSED, usedSlot);
  if (!hero || usedSlot >= player.GetBagNowCount(HEROUSED)) return false;
  if (player.IsBagFull(HERO)) {
    toast(kTextHeroBagFull);
    return false;
  }
  player.AddBagItem(HERO, hero);
  player.DeleteBagItem(HEROUSED, hero->id(), false);
  // The field's bag has no gaps, so those behind move down by one. If slot 2 of 0 to 4 is vacated,
  // 3 becomes 2 and 4 becomes 3; the first slot without a hero ends the loop.
  for (int slot = usedSlot + 1; DBItem* behind = player.GetBagItemByBagIndex(HEROUSED, slot); ++slot) {
    behind->set_bagindex(slot - 1);
  }
  if (send) server().HeroReset(usedSlot, lineupReply("hero-reset"), keepWaiting);
  return true;
}

bool PlayerLineup::Swap_Hero(int usedSlot, int row, int col) {
  GamePlayer& player = *GetPlayer();
  const DBItem* mover = player.GetBagItemByBagIndex(HEROUSED, usedSlot);
  const int key = positionKey(row, col);
  if (!mover || key == kNone) return false;
  // Only the cells change, not the bag slots. The other hero must get the mover's cell before that
  // is overwritten below, or both would stand on the same one.
  if (const DBItem* other = heroStandingOn(key)) {
    player.SetBagItemExData(HEROUSED, other->id(), HEDT_POSITION, itemExData(*mover, HEDT_POSITION));
  }
  player.SetBagItemExData(HEROUSED, usedSlot, HEDT_POSITION, key);
  server().HeroSwap(usedSlot, row, col, lineupReply("hero-swap"), keepWaiting);
  return true;
}

PlayerLineup::StrengthenResult PlayerLineup::Qianghua(int bag, int slot, const std::vector<int>& fedSlots) {
  GamePlayer& player = *GetPlayer();
  if (bag != HERO && bag != HEROUSED) return kStrengthenWrongBag;
  if (fedSlots.empty()) return kStrengthenNoCards;
  const DBItem* hero = player.GetBagItemByBagIndex(bag, slot);
  if (!hero) return kStrengthenNoHero;
  const int level = levelOf(*hero), highest = strengtheningCap(*hero, player.level());
  if (level >= highest) {
    toast(kTextHighestLevel, level, highest);
    return kStrengthenAtHighestLevel;
  }
  if (const StrengthenResult fault = checkFedCards(bag, slot, fedSlots); fault != kStrengthenSent)
    return fault;
  const int experience = experienceOf(fedSlots);
  engine::log(engine::LogLevel::Debug, "player", "provideExp=%d", experience);
  const int price = GetHeroLevelUpNeedMoney(experience);
  if (!affordsOrToast(PDT_MONEY, price)) return kStrengthenNoSilver;

  // Worked out before the level and experience are overwritten. The hero is addressed by slot even
  // after the fed cards are gone, so deleting them must not renumber the hero bag.
  const HeroProgress progress = progressAfterFeeding(*hero, experience);
  spend(PDT_MONEY, price);
  for (int fed : fedSlots) player.Del_item(HERO, fed, 1);
  player.SetBagItemExData(bag, slot, HEDT_LEVEL, progress.level);
  player.SetBagItemExData(bag, slot, HEDT_EXPERIENCE, progress.experience);
  sendStrengthening(bag, slot, fedSlots);
  return kStrengthenSent;
}

bool PlayerLineup::canEvolve(uint64_t heroId, uint64_t materialId) const {
  const DBItem* hero = GetPlayer()->GetBagItemInAllHero(heroId);
  if (!hero) return refuseEvolution(kTextNoTarget);
  if (materialId == heroId || !GetPlayer()->GetBagItem(HERO, materialId))
    return refuseEvolution(kTextNoMaterial);
  for (const auto [itemId, count] : evolutionPrice(heroRow(*hero))) {
    if (GetPlayer()->GetItemCount(itemId) < count) return refuseEvolution(kTextLacksItems);
  }
  return true;
}

bool PlayerLineup::leavesFieldToEvolve(uint64_t heroId) const {
  const DBItem* hero = GetPlayer()->GetBagItem(HEROUSED, heroId);
  if (!hero) return false;
  const heroRecord &now = heroRow(*hero), &next = GetTable().hero.row(now.evolvedCard);
  // His present share comes out of the total before the next form's goes in. With 20 in use, a
  // limit of 22 and a step from 5 to 8, 20 - 5 + 8 = 23 is too much and he leaves; at a limit of
  // 23 he would stay.
  return int64_t{GetTotleCost()} - now.leadership + next.leadership > GetCost();
}

bool PlayerLineup::evolveHero(uint64_t heroId, uint64_t materialId, std::function<void(bool)> onAnswer) {
  if (!canEvolve(heroId, materialId)) return false;
  GamePlayer& player = *GetPlayer();
  const int bag = bagOf(heroId);
  const int slot = saturate(player.GetBagItem(bag, heroId)->bagindex());
  const int materialSlot = saturate(player.GetBagItem(HERO, materialId)->bagindex());
  // Like the slots above, this has to be settled before the first change: it compares the hero's
  // present row with the next one.
  const bool leavesField = leavesFieldToEvolve(heroId);

  // Taken before evolve, because the price is read from the row of the form that he is about to
  // lose.
  for (const auto [itemId, count] : evolutionPrice(heroRow(*player.GetBagItem(bag, heroId))))
    player.Del_item(itemId, count);
  player.DeleteBagItem(HERO, materialId, true);
  evolve(*player.GetBagItem(bag, heroId));
  // The used-up material has already made room in the hero bag. The server gets no request for
  // this step, only the one for the evolution.
  if (leavesField) Down_Hero(slot, false);
  server().HeroEvolution(bag, slot, materialSlot, [onAnswer = std::move(onAnswer)](const int& error) {
    if (error != ERR_OK) toast(kTextEvolutionFailed, error);
    onAnswer(error == ERR_OK);
  });
  return true;
}

void PlayerLineup::raiseSkill(const SkillAttempt& attempt, std::function<void(int)> onAnswer) {
  Int64Array materials;
  for (const uint64_t id : attempt.materials) materials.add_items(static_cast<int64_t>(id));
  // The server is given the id just below the target, so 304 for a target of 305. The callback
  // keeps its own copy of the attempt, since the caller's may be gone when the answer comes.
  server().HeroSkillLevelup(
      bagOf(attempt.heroId), static_cast<int64_t>(attempt.heroId), attempt.targetSkillId - 1, materials,
      [attempt, onAnswer = std::move(onAnswer)](int error) {
        if (error == ERR_OK)
          toastSuccess(kTextSkillRaised);
        else
          toastError(error);
        analytics::AnalyticsSdk::onEvent("hero-skill-levelup", {{"id", std::to_string(attempt.targetSkillId)},
                                                                {"result", std::to_string(error)}});
        // Booked before the caller is told, so that he finds the bags and the silver up to date.
        bookSkill(attempt, error);
        onAnswer(error);
      });
}

void PlayerLineup::appointDefaultHero(const DBItem& hero) {
  GetPlayer()->SetDefaultHeroUID(static_cast<int64_t>(hero.id()));
  GetPlayer()->SetAvatarId(tableIdOf(hero));
  hook::resetDefualtHero(tableIdOf(hero));
  server().SetDefualtHero(static_cast<int64_t>(hero.id()), [](const ErrorCodes& error) {
    if (error != ERR_OK) return toastError(error);
    analytics::AnalyticsSdk::onEvent("default-hero", {{"level", std::to_string(GetPlayer()->level())}});
  });
}

}  // namespace game
