/*
 * Plays hero cards, equipment, drop sources and hero pickers against a scripted server. A change
 * is made on the player's data at once and the request is sent; game.settle() then lets the answer
 * arrive, and a refusal has to undo the change. Hence the order in these tests: arrange the
 * refusal, act, look at the early state if it matters, settle, and compare again.
 * game.differences() is empty when the player's data agrees with the server's.
 */
#include <gmock/gmock.h>

#include "Classes/Core/Hooks/Campaign.h"
#include "Classes/Layers/Common/Items/HeroCard.h"
#include "Classes/Layers/Guide/StoryLayer.h"
#include "Classes/Layers/Hero/HeroDropLayer.h"
#include "Classes/Layers/Hero/HeroSelectLayer.h"
#include "Classes/Layers/Hero/HeroStrips.h"
#include "Classes/Layers/Hero/SelDefaultHeroLayer.h"
#include "Classes/Layers/Hero/SelectFirstHeroLayer.h"
#include "Classes/Layers/Hero/SelectHeroLayer.h"
#include "Classes/Rules/Stages.h"
#include "peer/Server.h"
#include "tests/Classes/Layers/Hero/HeroGame.h"

namespace game {
namespace {

using namespace engine;
using testing::ElementsAre;

// Places in the bag of heroes in use; the slot is also the index in the pickers' lists.
constexpr HeroPlace kLiuBei{HEROUSED, 0}, kGuanYu{HEROUSED, 1};

TEST(HeroCard, CountsThroughTheLevelsAndMarksTheHighest) {
  HeroGame game;
  const auto card = HeroCard::create(kHeroCardRow, 10002, 0, 28);
  game.show(card);
  const auto shown = [&] {
    return game.find<GlyphLabel>()->text() + (game.withRow(HeroCard::kMaxLevelMark) ? " max" : "");
  };
  // Two levels in half a second make one every 0.25, and the mark appears only when the highest is
  // reached.
  card->RunActionByherocard(0.5, 28, 0, 30);
  for (const char* expected : {"28", "29", "30 max"}) {
    EXPECT_EQ(shown(), expected);
    game.advance(0.25);
  }
  card->RunActionByherocard(0, 30, 0.5, 29);
  game.advance(0.4);
  EXPECT_EQ(shown(), "29");

  // A card whose level is not told shows a colon in place of the number.
  game.show(create_hero_card(kHeroCardRow, 10002, 0, kUntoldHeroLevel));
  EXPECT_EQ(game.find<GlyphLabel>()->text(), ":");
}

// Guan Yu is offered Liu Bei's armour in place of his own.
void offerLiuBeisArmour(HeroGame& game) {
  // Leaves the offer open with the armour chosen, so each test can decide how to put it on.
  create_heroselect(kGuanYu.bag, kGuanYu.slot);
  game.advance(0.2);
  game.tapRow(HeroSelectLayer::kArmourSlot);
  game.tapText("等级 8");
}

TEST(Equipment, MovesFromHeroToHeroAndComesBackAfterARefusal) {
  HeroGame game;
  game.peer().command("refuse HeroEquipAction ERR_CONDITION_INCONFORMITY");
  offerLiuBeisArmour(game);
  game.tapText("穿上");
  // Checked before settling: the armour has left Liu Bei before the server has answered.
  EXPECT_EQ(itemExData(*kLiuBei.item(), HEDT_EQUIP_ARMOR), kNone);
  game.settle();
  EXPECT_EQ(game.differences(), "");

  // The refusal covers one request, so the same steps now go through and the armour stays where it
  // was moved.
  offerLiuBeisArmour(game);
  game.tapText("穿上");
  game.settle();
  EXPECT_EQ(itemExData(*kLiuBei.item(), HEDT_EQUIP_ARMOR), kNone);
  EXPECT_EQ(game.differences(), "");
}

TEST(Equipment, ARefusalLeavesTheCardThatIsOpenByNowOnItsPage) {
  HeroGame game;
  game.peer().command("refuse HeroEquipAction ERR_CONDITION_INCONFORMITY");
  offerLiuBeisArmour(game);
  game.tapText("穿上");
  // Another hero's card is opened while the answer is still on its way. The refusal then has to
  // repair the data without replacing this card or turning it back to the equipment page.
  create_heroselect(kLiuBei.bag, kLiuBei.slot);
  HeroSelectLayer& other = *game.find<HeroSelectLayer>();
  other.showRelations();
  game.settle();
  EXPECT_EQ(game.find<HeroSelectLayer>(), &other);
  EXPECT_TRUE(game.find<FriendLayer>());
  EXPECT_FALSE(game.find<Equip>());
  EXPECT_EQ(game.differences(), "");
}

TEST(Equipment, TwoRefusalsInARowLeaveTheServersState) {
  HeroGame game;
  game.peer().command("refuse HeroEquipAction ERR_CONDITION_INCONFORMITY 2");
  offerLiuBeisArmour(game);
  // Both changes are made before any answer arrives, so the second starts from a state that the
  // server never accepted. Putting back just what each found would leave that state behind.
  game.find<HeroSelectLayer>()->EquipOn();
  game.find<HeroSelectLayer>()->EquipDown();
  game.settle();
  EXPECT_EQ(game.differences(), "");
}

TEST(Equipment, OfAnotherPlayersHeroCannotBeChangedEvenIfHisIdIsOneOfOurs) {
  HeroGame game;
  FriendInfo other;
  // The hero is a copy of Guan Yu with the same id, so a search by id alone would find the
  // player's own hero and offer him equipment.
  other.mutable_info()->set_id(77);
  *other.mutable_hero() = *kGuanYu.item();
  create_heroselectWithitem(&other.hero(), 0, true, true, &other);
  game.advance(0.2);
  game.tapRow(HeroSelectLayer::kArmourSlot);
  EXPECT_FALSE(game.find<Equip>());

  // A hero made up for display belongs to nobody, and his card leaves out the armour slot
  // entirely.
  const DBItem unowned = HeroSelectLayer::CreateDefaultItem(10028, 1);
  create_heroselectWithitem(&unowned, 0, true, true);
  EXPECT_FALSE(game.withRow(HeroSelectLayer::kArmourSlot));
}

TEST(DropSources, AreTheOpenStagesAndLeadThere) {
  HeroGame game;
  // Both failures return null but give different messages: one for a hero who is dropped nowhere,
  // one for a hero whose stages are all still closed.
  EXPECT_FALSE(HeroDropLayer::create(3003, 0));
  EXPECT_TRUE(game.toasted(HeroDropLayer::kTextDropsNowhere));
  EXPECT_FALSE(HeroDropLayer::create(10021, 0));
  EXPECT_TRUE(game.toasted(HeroDropLayer::kTextNoStageOpen));

  int reached = kNone;
  hook::jumpToStage = [&reached](int stage) { reached = stage; };
  const std::vector<int> stages = HeroDropLayer::getopenTollGate(10007);
  ASSERT_FALSE(stages.empty());
  game.show(HeroDropLayer::create(10007, 0));
  // The list needs time before the name of its last stage can be found.
  game.advance(2.5);
  const Node* name = game.withText(stageName(GetTable().stage.row(stages.back())).utf8());
  ASSERT_TRUE(name);
  EXPECT_EQ(name->color(), Color(0, 255, 0));
  game.tapNode(name);
  EXPECT_EQ(reached, stages.back());
}

TEST(HeroPicker, KeepsToItsLimitAndAnswersInTheOrderOfTheList) {
  HeroGame game;
  const auto& field = GetPlayer()->getBag(HEROUSED)->items();
  const SelectHeroLayer::Heroes heroes(field.begin(), field.end());
  std::vector<int> answer;
  // Shows a picker with some heroes marked, taps the given names, confirms, and returns the chosen
  // slots. The answer is filled by the callback, which runs on the tap on the button.
  const auto pick = [&](const SelectHeroLayer::Heroes& marked, int max, std::vector<const char*> taps) {
    const auto picker = SelectHeroLayer::create(heroes, marked, max, 0);
    picker->setOkCallback([&answer](const SelectHeroLayer::Heroes& chosen) {
      answer.clear();
      for (const DBItem& hero : chosen) answer.push_back(slotOf(hero));
    });
    game.show(picker);
    for (const char* name : taps) game.tapText(name);
    game.tapWidget("ok_button");
    return answer;
  };
  // The second marked hero is from another bag and not in the list, so he takes up no place: Guan
  // Yu still fits beside slot 4, and only Liu Bei goes over the limit of 2. The answer is 1, 4
  // although 4 was marked first.
  EXPECT_THAT(pick({heroes[4], *HeroPlace{HERO, 0}.item()}, 2, {"关羽", "刘备"}), ElementsAre(1, 4));
  EXPECT_THAT(game.takeToasts(), ElementsAre("最多只能选择2名武将"));
  // Tapping a marked hero takes his mark away, which makes room for Zhang Fei in slot 2.
  EXPECT_THAT(pick({heroes[4], heroes[1]}, 2, {"关羽", "张飞"}), ElementsAre(2, 4));
  // With a limit of 1 a tap replaces the choice instead of being refused.
  EXPECT_THAT(pick({heroes[0]}, 1, {"黄忠"}), ElementsAre(3));
}

TEST(FirstHero, IsOfferedAgainAfterARefusal) {
  HeroGame game({"flag FirstAddHero 0", "refuse HeroSelect ERR_HERO_BAG_FULL"});
  showOnScene(Node::create(), 0, scene_tag::kMainLayer);
  showOnScene(SelectFirstHeroLayer::create(-9000));
  // Confirms once before any hero is tapped. If that used up the single refusal, the later choice
  // would go through and the checks below would fail.
  game.tapText("就是他了");
  game.tapText("孙策");
  game.tapText("就是他了");
  game.settle();
  EXPECT_TRUE(game.find<SelectFirstHeroLayer>());
  EXPECT_FALSE(game.find<StoryLayer>());
  EXPECT_FALSE(GetPlayer()->hasExFlag(FirstAddHero));
}

TEST(DefaultHero, StaysWhoHeWasAfterARefusal) {
  HeroGame game({"refuse SetDefualtHero ERR_HERO_NOT_EXIST"});
  game.show(SelDefaultHeroLayer::create(0));
  EXPECT_FALSE(game.withText("陪练新兵"));
  game.tapText("关羽");
  game.tapText("设为主将");
  // The new main hero counts at once, before the answer. The refusal must put back both the hero
  // and the avatar.
  EXPECT_TRUE(isDefaultHero(*kGuanYu.item()));
  game.settle();
  EXPECT_TRUE(isDefaultHero(*kLiuBei.item()));
  EXPECT_EQ(GetPlayer()->GetAvatarId(), 10007);
}

}  // namespace
}  // namespace game
