// The rules of a hero's evolution and of raising his skills, for the screens and for a server alike.
#pragma once

#include <span>
#include <vector>

#include "Classes/Data/Table.h"

class DBItem;

namespace game {

struct ItemCount {
  int itemId, count;
};

// Each evolution adds the step to the ids of a hero and his card, and takes one from his growth grade.
inline constexpr int kEvolutionStep = 1000, kUnevolvedGrowth = 8;
// The part of those ids that a hero keeps in all his forms.
constexpr int idInAllForms(int id) { return id % kEvolutionStep; }
// The items that an evolution takes, beside a second card of the hero.
std::vector<ItemCount> evolutionPrice(const heroRecord& hero);
// Turns the card into its next form, with the skills of the slots that this form adds.
void evolve(DBItem& card);

inline constexpr int kMostSkillMaterials = 6;
inline constexpr float kCertainSuccess = 100;

// The highest level among the card's skills of that family; -1 without one.
int getSkillLevel(const DBItem& card, int family);
// In percent: the chance that materials who know the skill at these levels raise it from `level` to the next.
float skillSuccessRate(int level, std::span<const int> materialLevels);
// The silver that the attempt costs. The drill ground's discount is in ten-thousandths.
int skillPrice(int level, std::span<const int> materialLevels, int discount);

}  // namespace game
