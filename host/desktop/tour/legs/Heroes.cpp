// The hero screen with its three pages, a hero's detail card, and the choice of the first and the default
// hero.
#include "Classes/Layers/Bag/BookLayer.h"
#include "Classes/Layers/Common/Dialogs/ConfirmDialog.h"
#include "Classes/Layers/Guide/StoryLayer.h"
#include "Classes/Layers/Hero/EvolutionNotice.h"
#include "Classes/Layers/Hero/GroupLayer.h"
#include "Classes/Layers/Hero/HeroDropLayer.h"
#include "Classes/Layers/Hero/HeroItems.h"
#include "Classes/Layers/Hero/HeroSelectLayer.h"
#include "Classes/Layers/Hero/HeroShows.h"
#include "Classes/Layers/Hero/HeroStrips.h"
#include "Classes/Layers/Hero/HeroTables.h"
#include "Classes/Layers/Hero/SelDefaultHeroLayer.h"
#include "Classes/Layers/Hero/SelectFirstHeroLayer.h"
#include "Classes/Layers/Hero/YulanLayer.h"
#include "Classes/Layers/Share/ShareToFriendLayer.h"
#include "Classes/Scene/City/MainLayer.h"
#include "host/desktop/tour/Places.h"
#include "host/desktop/tour/Tour.h"

namespace desktop {
namespace {

using namespace engine;
using namespace game;

enum HeroItem { kGuanYu = 10002, kZhangLiao = 10003, kHuaXiong = 10034 };

// The commands are passed to enterGame, ahead of the tap that opens the screen, so a leg's heroes
// and items are in place before the lists are first shown. Without commands the scenario is used
// as it stands.
void openHeroes(Tour& tour, Tour::Commands commands = {}) {
  tour.enterGame(commands);
  tour.tapRow(MainLayer::kHeroesButton);
  tour.await<GroupLayer>();
}

Point centreOfRow(Tour& tour, int row) { return tour.awaitRow(row).worldBox().center(); }

// The tile below the first name of that text in the list, which is scrolled to it.
Point listed(Tour& tour, std::string_view name) {
  // The offset leads from the centre of the name label to the tile, which is what takes taps and
  // drags. A label centred at (200, 300) gives the point (200, 245).
  constexpr Point kNameToTile{0, -55};
  Hero_TableLayer& list = tour.await<Hero_TableLayer>();
  // Goes through the cells row by row and scrolls only at the first column, so each row is brought
  // into view once before its cells are searched. The search stops with the list scrolled to the
  // row of the match, which keeps the returned point usable for the next tap or drag.
  for (int index = 0; index < list.rowCount() * Hero_TableLayer::kColumns; ++index) {
    if (index % Hero_TableLayer::kColumns == 0) list.scrollTo(index);
    // The whole text must be equal, so a longer name that merely contains this one does not match.
    const Node* label = findShown(list.entry(index), [name](Node& node) {
      return as<Label>(&node) && as<Label>(&node)->text() == name;
    });
    if (label) return label->worldBox().center() + kNameToTile;
  }
  // There is no point to return here, so the function relies on fail not coming back.
  tour.fail("nobody of that name is listed");
}

// Reads the place of a hero in the line-up as one number, in the form that cellKey gives, so a
// drag can be checked in the player's data and not only on the screen.
int64_t cellOf(int itemId) {
  return GamePlayer::GetItemExData(GetPlayer()->GetUpHeroItem(itemId), HEDT_POSITION);
}

const EnlistLeg lineup{
    {"heroes-lineup", [](Tour& tour) {
       openHeroes(tour);
       tour.stop("board", "武将名册");
       // The finger stays down until the lift below, so the stop between them sees what is shown
       // during a press.
       tour.press(tour.awaitRow(LineupPage::kLeadership).worldBox().center());
       tour.stop("places", "上阵位置");
       tour.lift();

       // First one hero is taken off the board by dropping him on the list, then 华雄 is dragged
       // from the list to cell {1, 2}.
       tour.drag(onBoard(tour, 0, 1), centreOfRow(tour, GroupLayer::kListGround));
       tour.drag(listed(tour, "华雄"), onBoard(tour, 1, 2));
       tour.require(cellOf(kHuaXiong) == cellKey({1, 2}), "Hua Xiong to enter the line-up");
       // Dropping 华雄 on an occupied cell swaps the two heroes: he goes from {1, 2} to {0, 3}, and
       // 关羽, who stood there, must now be found at {1, 2}.
       tour.drag(onBoard(tour, 1, 2), onBoard(tour, 0, 3));
       tour.require(cellOf(kGuanYu) == cellKey({1, 2}), "Guan Yu to change places with him");

       tour.choose("排序：默认");
       tour.stop("orders", "按等级排序");
       tour.choose("按品质排序");
       tour.choose("筛选：全部");
       tour.stop("filters", "蓝色  (7)");
       // The entry is chosen by its full text, with the count and both spaces, so it depends on
       // the scenario having seven blue heroes. Once chosen, the heading names the colour without
       // the count.
       tour.choose("蓝色  (7)");
       tour.stop("filtered", "筛选：蓝色");
       tour.tapRow(GroupLayer::kClose);
       tour.awaitGone<GroupLayer>();
     }}};

const EnlistLeg card{{"heroes-card", [](Tour& tour) {
                        // Here 504 is the item id that the check below asks for, and 3 is the
                        // level by which the free weapon is picked out in the list.
                        openHeroes(tour, {"equipment 504 3"});
                        tour.tap(listed(tour, "关羽"));
                        tour.stop("attributes", "武将属性");
                        tour.choose("青龙斩");
                        tour.stop("skill", "返回");
                        tour.choose("缘分");
                        tour.choose("五虎上将");
                        tour.stop("relation", "返回");

                        // The slot first offers to take off the piece that is worn. Choosing the
                        // free one turns the offer into 穿上, and only then can it be put on.
                        tour.tapRow(HeroSelectLayer::kWeaponSlot);
                        tour.stop("worn", "卸下");
                        tour.choose("等级 3");
                        tour.stop("free-piece", "穿上");
                        tour.choose("穿上");
                        tour.require(GetPlayer()->CheckHeroEquip(GetPlayer()->GetUpHeroItem(kGuanYu), 504),
                                     "the new weapon");
                        tour.tapRow(HeroSelectLayer::kArmourSlot);
                        tour.choose("卸下");
                        tour.choose("缘分");
                        tour.choose("青龙在手");
                        tour.stop("famous-piece", "青龙偃月刀");
                        // The card has to be closed before the next hero is looked up, since
                        // listed works on the table behind it.
                        tour.tapRow(HeroStrip::kClose);

                        tour.tap(listed(tour, "刘备"));
                        tour.choose("获取途径");
                        tour.stop<HeroDropLayer>("drops");
                        tour.tapRow(HeroDropLayer::kClose);
                      }}};

// The book shows a hero as he comes, not the player's own card of him.
const EnlistLeg bookCard{{"heroes-book-card", [](Tour& tour) {
                            tour.enterGame({"hero 10028 1"});
                            tour.tapRow(MainLayer::kMenuButton);
                            tour.advance(0.3);
                            tour.choose("武将图鉴");
                            tour.tapRow(BookLayer::kRowWarlordsTab);
                            tour.choose("吕布");
                            tour.advance(0.3);
                            // The length of the drag is taken from the places of the two labels
                            // instead of fixed numbers. The second that follows lets the list come
                            // to rest before an entry further on is chosen.
                            tour.drag(tour.awaitText("刚烈").worldBox().center(),
                                      tour.awaitText("无双乱舞").worldBox().origin());
                            tour.advance(1);
                            tour.choose("未知绝技");
                            tour.stop("unowned", "返回");
                          }}};

const EnlistLeg strengthening{
    {"heroes-strengthen", [](Tour& tour) {
       openHeroes(tour);
       tour.choose("强化");
       tour.stop("empty", "强化材料");
       // The tap names the hero to be strengthened. The materials come afterwards, some by 自动选择
       // and one by dragging a tile onto the page, so both ways of filling are walked.
       tour.tap(listed(tour, "华雄"));
       tour.choose("自动选择");
       tour.drag(listed(tour, "孙尚香"), centreOfRow(tour, StrengtheningPage::kPage));
       tour.advance(1.5);
       tour.stop("materials", "消耗银两");
       tour.choose("预览");
       tour.stop<YulanLayer>("preview");
       tour.tapText("点击任意处返回");

       tour.tapRow(StrengtheningPage::kStrengthen);
       tour.stop<ConfirmDialog>("question");
       tour.tapWidget("ok_button");
       tour.advance(0.7);
       // A snapshot 0.7 seconds into the effect. The level is checked only after the effect has
       // gone.
       tour.snapshot("show");
       tour.awaitGone<QiangHua_Effect>();
       // He is looked up in the HERO bag, not in the line-up. The bound is a fixed 8, not a level
       // read beforehand, so it has to follow the level at which the scenario gives him.
       tour.require(levelOf(*GetPlayer()->GetBagItemByItemId(HERO, kHuaXiong)) > 8, "a higher level");
     }}};

const EnlistLeg evolution{
    {"heroes-evolve", [](Tour& tour) {
       // The two 11005 cards are the hero and his material, as evolving takes a second hero of the
       // same name. The final check expects a single 12005 made from them.
       openHeroes(tour, {"attribute PDT_LEVEL 40", "hero 11005 45", "hero 11005 45", "hero 10019 30",
                         "item CARRY 304 40", "item CARRY 305 9", "item CARRY 306 9"});
       tour.choose("进阶");
       tour.stop("empty", "放入同名武将");
       tour.tap(listed(tour, "赵云"));
       tour.drag(listed(tour, "赵云"), centreOfRow(tour, EvolutionPage::kMaterialSlot));
       tour.stop("ready", "预览");
       tour.choose("预览");
       tour.stop<YulanLayer>("preview");
       tour.tapText("点击任意处返回");

       tour.tapRow(EvolutionPage::kEvolve);
       tour.advance(1);
       // The show is caught at fixed moments: this snapshot comes 1 second after the tap, and the
       // next at 1 + 2.4 = 3.4 seconds. Changing the first wait shifts the second as well.
       tour.snapshot("union");
       tour.advance(2.4);
       tour.snapshot("new-form");
       // This layer comes up by itself when the show is over, so waiting for it marks the point
       // from which the result can be checked.
       tour.await<ShareToFriendLayer>();
       tour.require(GetPlayer()->GetBagItemCount(HERO, 12005) == 1, "Zhao Yun's third form");
     }}};

const EnlistLeg overLimit{
    {"heroes-evolve-over-limit", [](Tour& tour) {
       // Two commands give 10005, one with a place after the level and one without. The first tap
       // on 赵云 picks who evolves and the second picks the material.
       openHeroes(tour, {"attribute PDT_LEVEL 25", "hero 10005 30 1 2", "hero 10013 1 1 0", "hero 10005 30",
                         "item CARRY 304 40", "item CARRY 306 9"});
       tour.choose("进阶");
       tour.tap(listed(tour, "赵云"));
       tour.tap(listed(tour, "赵云"));
       tour.tapRow(EvolutionPage::kEvolve);
       tour.stop<EvolutionNotice>("question");
       tour.choose("进阶并下阵");
       // One count in the HERO bag covers both claims: the id 11005 shows that he evolved, and the
       // bag that he is no longer in the line-up.
       tour.require(GetPlayer()->GetBagItemCount(HERO, 11005) == 1, "Zhao Yun to leave the line-up, evolved");
     }}};

const EnlistLeg firstHero{{"heroes-first", [](Tour& tour) {
                             tour.enterGame({"flag FirstAddHero 0"});
                             tour.stop<SelectFirstHeroLayer>("offer");
                             // 关羽 is looked at first and 张辽 after him, so the check at the end
                             // also shows that the last choice is the one that counts.
                             tour.choose("关羽");
                             tour.tapText("张辽");
                             tour.advance(1.5);
                             tour.stop("chosen", "就是他了");
                             tour.tapText("就是他了");
                             tour.await<StoryLayer>();
                             tour.require(GetPlayer()->GetUpHeroItem(kZhangLiao), "Zhang Liao to join");
                           }}};

const EnlistLeg defaultHero{{"heroes-default", [](Tour& tour) {
                               tour.enterGame();
                               tour.tapRow(MainLayer::kAvatarFrame);
                               tour.await<SelDefaultHeroLayer>();
                               tour.choose("关羽");
                               tour.choose("设为主将");
                               tour.stop("chosen", "设置主将");
                               tour.choose("查看详情");
                               // Two layers lie over the city, the hero's details on top of the
                               // choice. They are closed in that order, with a short pause so that
                               // the second tap reaches the lower one.
                               tour.tapRow(HeroStrip::kClose);
                               tour.advance(0.3);
                               tour.tapRow(SelDefaultHeroLayer::kClose);
                               tour.awaitGone<SelDefaultHeroLayer>();
                               tour.require(GetPlayer()->GetAvatarId() == kGuanYu, "Guan Yu's face");
                             }}};

}  // namespace
}  // namespace desktop
