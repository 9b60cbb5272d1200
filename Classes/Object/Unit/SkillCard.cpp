/*
 * Works out which files show a skill's card: the armature comes from the skill's row, the two
 * pictures from the kingdom in the hero's row.
 */
#include "Classes/Object/Unit/SkillCard.h"

#include "Classes/Data/Table.h"

namespace game {
namespace {

struct KingdomLook {
  const char* animation;
  const char* background;
};
constexpr KingdomLook kKingdoms[] = {{"weiguo_kapai", "weiguo_kapai_bk"},
                                     {"shuguo_kapai", "shuguo_kaipai_bk"},
                                     {"wuguo_kapai", "weiguo_kapai_bk"},
                                     {"qunying_kapai", "qunying_kapai_bk"}};

}  // namespace

std::optional<SkillCard> SkillCard::of(int skillId, int heroDataId) {
  const std::string_view path = GetTable().skill.row(skillId).castCard;
  if (!namesFile(path)) return std::nullopt;
  // Only the last ending is replaced, so "a/b.png" becomes "a/b.armature.json". Without a dot,
  // rfind gives npos and the whole path is kept.
  SkillCard card{std::string(path.substr(0, path.rfind('.'))) + ".armature.json"};
  if (const int kingdom = GetTable().hero.row(heroDataId).group;
      kingdom >= 0 && kingdom < std::ssize(kKingdoms)) {
    card.animation = kKingdoms[kingdom].animation;
    card.background = kKingdoms[kingdom].background;
  }
  return card;
}

}  // namespace game
