/*
 * Checks the levelling of hero skills from four sides: the reckoning of chance and price, the
 * icons that tell whether a next level is possible, the details page, and the server when asked
 * directly. The last two share attempt(), which feeds Hua Xiong to Liao Hua's first skill and
 * returns before the answer. Until settle() has run, callers can't rely on the outcome.
 */
#include <gmock/gmock.h>

#include "Classes/Core/ServerLink.h"
#include "Classes/Layers/Hero/SkillDetailsLayer.h"
#include "Classes/Layers/Hero/SkillIcons.h"
#include "Classes/Object/Fight/HeroTraining.h"
#include "peer/Server.h"
#include "tests/Classes/Layers/Hero/HeroGame.h"

namespace game {
namespace {

using namespace engine;
using Status = SkillIconStatus;

// His first skill is also that of the heroes in slots 1, 3, 4 and 5.
constexpr HeroPlace kLiaoHua{HERO, 0};

// At level 1 a skill of level 1 adds a third of certainty and one of level 2 all of it. Four
// thirds are cut to 100, and their price of 4 * 2000 less 2500 of 10000 is 6000. At level 2 the
// shares are 100/9 and 100/3, together 400/9. A material of level -1 makes chance and price zero,
// even beside one of level 10.
TEST(SkillLevelup, RateAndPrice) {
  HeroGame game;
  const struct {
    int level;
    std::vector<int> materials;
    int discount;
    float rate;
    int price;
  } cases[] = {
      {1, {}, 0, 0, 0},
      {1, {1}, 0, 100.0f / 3, 2000},
      {1, {2}, 0, 100, 2000},
      {1, {1, 1, 1, 1}, 2500, 100, 6000},
      {2, {1, 2}, 0, 400.0f / 9, 8800},
      {2, {-1, 10}, 0, 0, 0},
  };
  for (const auto& [level, materials, discount, rate, price] : cases) {
    EXPECT_FLOAT_EQ(skillSuccessRate(level, materials), rate) << testing::PrintToString(materials);
    EXPECT_EQ(skillPrice(level, materials, discount), price) << testing::PrintToString(materials);
  }
}

TEST(SkillLevelup, TheNextLevelTellsWhatItLacks) {
  HeroGame game;
  const auto has = [](HeroPlace place, int slot, Status status) {
    return SkillListIconNode::create(place.item(), slot, skillOf(*place.item(), slot), 0)->iconWith(status);
  };
  EXPECT_TRUE(has(kLiaoHua, 0, Status::CanLevelUp));
  EXPECT_TRUE(has({HEROUSED, 1}, 0, Status::LacksMaterial));
  // A learned but locked skill has its own mark and must not also be offered for levelling, hence
  // the two checks on the same skill.
  EXPECT_TRUE(has({HERO, 3}, 1, Status::LearnedButLocked));
  EXPECT_FALSE(has({HERO, 3}, 1, Status::CanLevelUp));
  EXPECT_TRUE(has(kLiaoHua, 2, Status::NoSkill));
}

// The next level of a skill is the id after it, which is why the layer gets skill and skill + 1.
void attempt(HeroGame& game) {
  const DBItem& hero = *kLiaoHua.item();
  const int skill = skillOf(hero, 0);
  game.show(SkillDetailsLayer::create(2, uuidOf(hero), tableIdOf(hero), 0, skill, skill + 1, 0));
  game.tapWidget("hero_panel_1");
  game.tapText("华雄");
  game.tapWidget("ok_button");
  game.tapWidget("up_button");
}

TEST(SkillLevelup, ASuccessIsBookedAlsoOnAClosedPageAndAllElseIsRead) {
  const struct {
    const char* answer;
    int levelsGained;
    bool spent;
  } cases[] = {{"ERR_OK", 1, true},
               // The cards are used up, but not here, and the server is believed.
               {"ERR_SKILL_LVUP_BAD_LUCK", 0, false},
               {"ERR_SKILL_LVUP_RESOURCE_NOT_EXIST", 0, false},
               {"ERR_NOT_ENOUGH_MONEY", 0, false}};
  for (const auto& [answer, levelsGained, spent] : cases) {
    SCOPED_TRACE(answer);
    HeroGame game;
    game.peer().command(std::string("reply HeroSkillLevelup ReturnValue: ") + answer);
    // The delay lets the page be removed before the answer arrives, so the booking can't depend on
    // the page being there.
    game.peer().command("delay HeroSkillLevelup 1");
    // Read before the attempt and from this row's own game, so no row sees what an earlier one
    // spent.
    const int skill = skillOf(*kLiaoHua.item(), 0), silver = GetPlayer()->GetAttribute(PDT_MONEY);
    attempt(game);
    game.find<SkillDetailsLayer>()->remove();
    game.settle();
    EXPECT_EQ(skillOf(*kLiaoHua.item(), 0), skill + levelsGained);
    EXPECT_EQ(GetPlayer()->GetItemCount(10034), spent ? 0 : 1);
    EXPECT_EQ(GetPlayer()->GetAttribute(PDT_MONEY), silver - (spent ? 1880 : 0));
  }
}

TEST(SkillLevelup, TheServerTakesOnlyOtherCardsThatKnowTheSkill) {
  HeroGame game;
  const struct {
    std::vector<HeroPlace> materials;
    ErrorCodes expected;
  } cases[] = {{{}, ERR_CONDITION_INCONFORMITY},
               {{{HERO, 1}, {HERO, 3}, {HERO, 4}}, ERR_CONDITION_INCONFORMITY},
               {{kLiaoHua}, ERR_SKILL_LVUP_HERO_CANNOT_EAT_SELF},
               {{{HEROUSED, 1}}, ERR_SKILL_LVUP_RESOURCE_NOT_EXIST},
               {{{HERO, 1}, {HERO, 1}}, ERR_SKILL_LVUP_RESOURCE_HAVE_REPEATED},
               {{{HERO, 2}}, ERR_SKILL_LVUP_RESOURCE_NOT_HAVE_SAME_ID_SKILL}};
  for (const auto& [materials, expected] : cases) {
    Int64Array ids;
    for (const HeroPlace place : materials) ids.add_items(uuidOf(*place.item()));
    // No row expects ERR_OK, so an answer that doesn't come fails too. The callback writes to this
    // local, so settle() has to run before the round ends.
    ErrorCodes answer = ERR_OK;
    server().HeroSkillLevelup(HERO, uuidOf(*kLiaoHua.item()), skillOf(*kLiaoHua.item(), 0), ids,
                              [&answer](const ErrorCodes& error) { answer = error; });
    game.settle();
    EXPECT_EQ(answer, expected);
  }
  // None of the refused requests may have cost anything. The proper attempt that follows shows
  // that the card was still there to be used.
  EXPECT_EQ(game.differences(), "");

  attempt(game);
  game.settle();
  EXPECT_EQ(GetPlayer()->GetItemCount(10034), 0);
  EXPECT_EQ(game.differences(), "");
}

}  // namespace
}  // namespace game
