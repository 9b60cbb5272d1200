/*
 * Turns table rows into award lists, either whole or by lot. Weighted lots go through drawIndex:
 * drawCard uses it to choose a pool and then, by way of drawEntry, an entry, as openGift does for
 * a single gift. drawSpoils works the other way round, from the items that name a stage, and gives
 * each candidate the same chance. All chance comes from the caller's dice, so the order of the
 * rolls is part of the result.
 */
#include "peer/rules/Awards.h"

#include <algorithm>

#include "peer/Lists.h"

namespace peer {
namespace {

// The weights of the entries, without the empty ones and those of too low a quality.
std::vector<int> entryWeights(const game::dropSonRecord& pool, int leastQuality) {
  // An entry that is ruled out keeps its place with weight 0, so an index drawn from these weights
  // is also an index into the pool.
  std::vector<int> weights;
  for (size_t k = 0; k < std::size(pool.entryItem); ++k) {
    const game::itemRecord* item = GetTable().item.find(pool.entryItem[k]);
    weights.push_back(item && item->quality >= leastQuality ? pool.entryWeight[k] : 0);
  }
  return weights;
}

void drawEntry(Dice& dice, const game::dropSonRecord& pool, int leastQuality, AwardList& into) {
  const int entry = drawIndex(dice, entryWeights(pool, leastQuality));
  if (entry >= 0) addAward(into, pool.entryItem[entry], pool.entryCount[entry]);
}

bool givesExperience(const game::itemRecord& item) {
  return item.bag == HERO && rowOf(GetTable().hero, item.linkId).feedExp >= 0;
}

// One item for each drop list that names the stage: its soul, or else its first.
std::vector<const game::itemRecord*> itemsFoundIn(int stageId) {
  std::map<int, const game::itemRecord*> byList;
  for (const game::itemRecord& item : GetTable().item) {
    if (std::ranges::count(rowOf(GetTable().dropList, item.dropList).stage, stageId) == 0) continue;
    // The first item of a list stands until a soul replaces it; among several souls the last one
    // stays.
    if (!byList.contains(item.dropList) || item.bag == PIECE) byList[item.dropList] = &item;
  }
  std::vector<const game::itemRecord*> items;
  for (const auto& [list, item] : byList) items.push_back(item);
  return items;
}

void drawOneOf(Dice& dice, std::span<const game::itemRecord* const> items, AwardList& into) {
  constexpr int kFewestSouls = 2, kMostSouls = 4;
  if (items.empty()) return;
  const game::itemRecord& item = *items[dice() % items.size()];
  // Souls come as 2 + (0 to 2), so 2 to 4 of them; anything else comes singly.
  const int count = item.bag == PIECE ? kFewestSouls + dice() % (kMostSouls - kFewestSouls + 1) : 1;
  // An item that the caller's list already holds has its count raised: 3 souls and 2 more make one
  // line of 5.
  if (ItemPair* listed = findBy(*into.mutable_itemlist(), static_cast<uint32_t>(item.id), &ItemPair::type))
    listed->set_count(listed->count() + count);
  else
    addAward(into, item.id, count);
}

}  // namespace

void addAward(AwardList& list, int itemId, int count) {
  if (itemId < 0 || count < 0) return;
  ItemPair& award = *list.add_itemlist();
  award.set_type(itemId);
  award.set_count(count);
  award.set_level(0);
}

AwardList awardsOf(int awardId) {
  AwardList list;
  const game::awardRecord& award = rowOf(GetTable().award, awardId);
  for (size_t k = 0; k < std::size(award.awardItem); ++k)
    addAward(list, award.awardItem[k], award.awardCount[k]);
  return list;
}

// Walks the weights until the lot is used up. For weights 0, 3, 1 the lot is 0 to 3: 0 to 2 give
// index 1, and 3 gives index 2. Negative weights count as 0, and the return on a zero total
// prevents a division by zero.
int drawIndex(Dice& dice, std::span<const int> weights) {
  int64_t total = 0;
  for (const int weight : weights) total += std::max(weight, 0);
  if (total == 0) return -1;
  int64_t lot = dice() % total;
  int index = 0;
  while ((lot -= std::max(weights[index], 0)) >= 0) ++index;
  return index;
}

AwardList openGift(Dice& dice, const game::dropSonRecord& contents) {
  AwardList list;
  if (contents.allGiven < kWhole) {
    drawEntry(dice, contents, 0, list);
    return list;
  }
  for (size_t k = 0; k < std::size(contents.entryItem); ++k) {
    addAward(list, contents.entryItem[k], contents.entryCount[k]);
  }
  return list;
}

void drawCard(Dice& dice, const game::maincardRecord& card, AwardList& into, int leastQuality) {
  const auto pool = [&](size_t k) -> auto& { return rowOf(GetTable().giftContents, card.pool[k]); };
  std::vector<int> weights;
  for (size_t k = 0; k < std::size(card.pool); ++k) {
    // A pool without an eligible entry gets weight 0, so whichever pool is chosen does yield an
    // item.
    weights.push_back(std::ranges::max(entryWeights(pool(k), leastQuality)) > 0 ? card.poolWeight[k] : 0);
  }
  const int chosen = drawIndex(dice, weights);
  if (chosen >= 0) drawEntry(dice, pool(chosen), leastQuality, into);
}

void drawSpoils(Dice& dice, int stageId, AwardList& into) {
  std::vector<const game::itemRecord*> items = itemsFoundIn(stageId);
  // The partition is stable, so equal dice give equal spoils. Souls are in the bag PIECE and not
  // in HERO, which puts them among the others.
  const auto others =
      std::ranges::stable_partition(items, [](const auto* item) { return givesExperience(*item); });
  drawOneOf(dice, {items.begin(), others.begin()}, into);
  if (dice() % 2 == 0) drawOneOf(dice, others, into);
}

}  // namespace peer
