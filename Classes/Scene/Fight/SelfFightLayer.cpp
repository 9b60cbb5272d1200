/*
 * Adds prices, points and growing levels to the placement layer. After a round `showUI` pays
 * points and offers the formation at its current levels; `computeRound` then plays the next round
 * with the heroes placed and raises the levels again. Both go through `AddLevel`, which keeps the
 * levels by bag slot for the whole fight.
 */
#include "Classes/Scene/Fight/SelfFightLayer.h"

#include "Classes/Core/Hooks/Campaign.h"
#include "Classes/Core/RenderHelpers.h"
#include "Classes/Data/Table.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Rules/Stages.h"
#include "Classes/Scene/Fight/FightResultLayer.h"
#include "Classes/Scene/Fight/FightScenes.h"

namespace game {
namespace {

constexpr int kMostResource = 100;
constexpr int kBaseGain = 8, kLeastGain = 5;
constexpr int kFirstLevel = 8;
constexpr int kLevelsPerPanel = 2, kLevelsPerRound = 1;
// By the quality of the card.
constexpr int kBasePrices[] = {2, 3, 4, 5, 6, 7};
constexpr int kLevelsPerPoint = 3;
// Its name stands over the result.
constexpr int kTitleStage = 5;

const auto& formation() { return GetPlayer()->lineup().heroes.items(); }
int slotOf(const DBItem& card) { return static_cast<int>(card.bagindex()); }

}  // namespace

bool SelfFightLayer::init(int stageId, std::shared_ptr<Fight_Self> fight) {
  // Copied before the move below: `computeRound` needs the derived type, while the base class
  // keeps a `Fight_Base`.
  selfFight_ = fight;
  initWithFight(stageId, std::move(fight), [this] { showResult(); });
  initUI();
  return true;
}

void SelfFightLayer::initUI() {
  SetResCount(0, kMostResource);
  showProgress();
}

void SelfFightLayer::showUI() {
  // Fewer heroes of one's own bring more: counter 3 with 2 heroes gives 3 + 8 - 2 = 9, while with
  // 7 heroes the 4 is raised to 5.
  const int gain = std::max(fight().roundCounter() + kBaseGain - fight().GetSelfHeroCount(), kLeastGain);
  SetResCount(resource() + gain, kMostResource);
  std::vector<Candidate> heroes;
  for (const DBItem& card : formation()) {
    heroes.push_back({slotOf(card), card, AddLevel(slotOf(card), kLevelsPerPanel, levelOf(card))});
  }
  openPanel(std::move(heroes));
}

int SelfFightLayer::AddLevel(int slot, int step, int maximum) {
  const auto [level, isNew] = slotLevels_.emplace(slot, kFirstLevel);
  // `emplace` leaves a known slot as it is, so a new one starts at 8 without the step, and the
  // next panel makes it 10. The maximum holds from the start: a card of level 5 begins at 5.
  return level->second = std::min(level->second + (isNew ? 0 : step), maximum);
}

int SelfFightLayer::GetHeroCost(const Candidate& candidate) const {
  const int quality = GetTable().item.row(tableIdOf(candidate.card)).quality;
  const int base = quality >= 0 && quality < std::ssize(kBasePrices) ? kBasePrices[quality] : 0;
  // The division rounds down: quality 2 at level 8 costs 4 + 2 = 6, and level 9 makes it 7.
  return base + candidate.level / kLevelsPerPoint;
}

void SelfFightLayer::computeRound(std::span<const Reinforcement> placed) {
  selfFight_->NextRound(placed);
  // The whole formation grows, whether placed or not.
  for (const DBItem& card : formation()) AddLevel(slotOf(card), kLevelsPerRound, levelOf(card));
}

void SelfFightLayer::showResult() {
  fight_step::show(
      FightResultLayer::create(isWin(), nullptr, stageName(GetTable().stage.row(kTitleStage)).c_str(), 1),
      [] { ReplaceScene(hook::createCampaignScene()); });
}

}  // namespace game
