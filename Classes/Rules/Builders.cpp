/*
 * Keeps the rests of the builders and prices their end. A house's lasttime carries the state:
 * employ sets it ahead of now, nextBuilder compares it, rescaleRests moves it and wakingPrice
 * charges for what is left. The factor is not stored, so callers pass it in.
 */
#include "Classes/Rules/Builders.h"

#include "Classes/Rules/Yields.h"

namespace game {
namespace {

int64_t restLeft(const DBBuild& house, int64_t now) { return std::max<int64_t>(lastTimeOf(house) - now, 0); }

// Single precision is part of the rule: the difference can be a second.
int scaled(int64_t seconds, float factor) { return truncated(static_cast<float>(seconds) * factor); }

}  // namespace

float restFactor(const Buildings& city, int upgraded) {
  float factor = 1;
  for (const DBBuild& house : city) {
    const buildingRecord& kind = buildingRow(house);
    if (kind.buildType != BT_HOMES) continue;
    const bool counted = house.id() == upgraded && kind.nextLevelId >= 0;
    const buildingRecord& level = counted ? rowOf(GetTable().building, kind.nextLevelId) : kind;
    // The cuts multiply instead of adding up: a tenth and a fifth leave 0.9 * 0.8 = 0.72 of the
    // rest.
    factor *= 1 - static_cast<float>(builderRestCut(functionRow(level))) / kWhole;
  }
  return factor;
}

int restSeconds(const buildingRecord& job, float factor) { return scaled(job.builderRestTime, factor); }

DBBuild* nextBuilder(Buildings& city, int64_t now) {
  const std::vector<DBBuild*> houses = buildingsOfType(city, BT_HOMES);
  // In his last second a builder is no longer resting, but not yet idle.
  const auto freeAt = [now](const DBBuild* house) { return std::max<int64_t>(lastTimeOf(*house), now - 1); };
  return houses.empty() ? nullptr : std::ranges::min(houses, {}, freeAt);
}

void employ(DBBuild& house, const buildingRecord& job, float factor, int64_t now) {
  setSlot(house, kJobSlot, job.id);
  house.set_lasttime(now + restSeconds(job, factor));
}

void rescaleRests(Buildings& city, float oldFactor, int64_t now) {
  if (oldFactor <= 0) return;
  // The city must already have its new levels here. From a factor of 1 to 0.5, a rest with 400
  // seconds left has 200.
  const float change = restFactor(city) / oldFactor;
  for (DBBuild* house : buildingsOfType(city, BT_HOMES)) {
    if (const int64_t left = restLeft(*house, now)) house->set_lasttime(now + scaled(left, change));
  }
}

int wakingPrice(const DBBuild& house, bool favour, int64_t now) {
  const consumptionRecord& price = priceRow(kBuilderWaking);
  // A started step is paid in full: at 2 gold for 600 seconds, 601 seconds cost 4.
  const int gold = saturate(startedSteps(restLeft(house, now), price.param1) * price.param2);
  if (!favour) return gold;
  const float share = static_cast<float>(constant(kFavourRatio)) / kWhole;
  return truncated(static_cast<float>(gold) * share + 0.5f);
}

}  // namespace game
