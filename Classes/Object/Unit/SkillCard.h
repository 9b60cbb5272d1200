#pragma once

#include <optional>
#include <string>

namespace game {

// The files of the card that announces a skill.
struct SkillCard {
  static constexpr char kFlash[] = "card_effect_bk";

  // Nothing for a skill without a card.
  static std::optional<SkillCard> of(int skillId, int heroDataId);
  // The picture of `kFlash`, `animation` or `background`.
  static std::string picture(const std::string& name) { return "cardEffect/" + name + ".png"; }

  std::string armature;
  // Both go by the caster's kingdom, and are empty for an unknown one.
  std::string animation, background;
};

// The tables write "none" in two ways.
inline bool namesFile(std::string_view cell) { return !cell.empty() && cell != "-1"; }

}  // namespace game
