// The league's screens, from the beacon.
#include "Classes/Layers/Common/Toolkit/TextFieldCtrl.h"
#include "Classes/Layers/League/AllianceCheckLayer.h"
#include "Classes/Layers/League/AllianceCreateLayer.h"
#include "Classes/Layers/League/AllianceDonationLayer.h"
#include "Classes/Layers/League/AllianceListLayer.h"
#include "Classes/Layers/League/AllianceMemberLayer.h"
#include "Classes/Layers/League/AllianceMyselfLayer.h"
#include "Classes/Layers/League/AllianceShopLayer.h"
#include "Classes/Layers/League/AllianceTechLayer.h"
#include "Classes/Layers/League/NumAdjustCtrl.h"
#include "Classes/Layers/Social/UserDetailLayer.h"
#include "Classes/Layers/Social/UserShotLayer.h"
#include "Classes/Object/Building/BeaconBuilding.h"
#include "Classes/Object/Building/BuildingPanel.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "host/desktop/tour/Tour.h"
#include "peer/Server.h"

namespace desktop {
namespace {

using namespace engine;
using namespace game;

void openBeacon(Tour& tour, BeaconBuilding::Row button) {
  const Node& beacon = tour.await<BeaconBuilding>();
  const Point middle = kDesignSize.center();
  // Drags the city so that the beacon comes nearer to the middle, by half of its distance from
  // there. With the middle at (480, 320) and the beacon at (880, 320), the drag ends at (280,
  // 320). The beacon is tapped only after a second of rest.
  tour.drag(middle, middle + (middle - beacon.worldBox().center()) / 2, 1);
  tour.advance(1);
  tour.tapNode(&beacon);
  tour.advance(0.5);
  tour.tapRow(BuildingPanel::kOpen);
  // Only walkShop passes kShopButton, so the panel gets its stop once and not again in each leg
  // that opens the league.
  if (button == BeaconBuilding::kShopButton) tour.stop("beacon", "进入联盟");
  tour.tapRow(button);
  tour.settle();
}

void confirm(Tour& tour, std::string_view action) {
  tour.choose(action);
  tour.choose("确定");
  tour.settle();
}

void requirePost(Tour& tour, std::string_view name, std::string_view post) {
  tour.settle();
  // Goes from the name's label to its parent, the member's row, and looks for the post inside it.
  // The same post in another member's row therefore cannot satisfy the check.
  tour.require(textOf(*tour.withRow(AllianceMemberLayer::kPost, tour.awaitText(name).parent())) == post,
               "the row shows the new post");
}

void walkMembers(Tour& tour) {
  tour.enterGame();
  openBeacon(tour, BeaconBuilding::kLeagueButton);
  tour.stop("own", "修改宣言");
  tour.press(tour.find<MenuItemQuikInfo>()->worldBox().center());
  tour.stop("level", "下级 Lv3");
  tour.lift();

  tour.choose("修改宣言");
  tour.tapNode(&tour.await<TextFieldCtrl>());
  tour.type("不求同年同月同日生，但愿同年同月同日死！");
  tour.stop("declaration", "联盟宣言");
  tour.choose("确定");
  tour.awaitGone<AllianceDecLayer>();

  // He is demoted and promoted again, which leaves him with the post he had and tries both
  // directions. The row is looked up afresh after each change.
  tour.choose("孙仲谋");
  tour.stop("actions", "禅让盟主");
  tour.choose("降职");
  requirePost(tour, "孙仲谋", "长老");
  tour.choose("孙仲谋");
  tour.choose("晋升");
  requirePost(tour, "孙仲谋", "副盟主");

  // Her row lies further down and has to be scrolled into view. The list is brought back to the
  // top afterwards, because 孙仲谋 is tapped next.
  tour.find<ListView>()->scrollTo(3);
  tour.choose("江东小乔");
  confirm(tour, "逐出联盟");
  tour.require(!tour.withText("江东小乔"), "she is gone");
  tour.find<ListView>()->scrollTo(0);
  tour.choose("孙仲谋");
  confirm(tour, "禅让盟主");
  requirePost(tour, "孙仲谋", "盟主");
  // Only the chief can edit the declaration, so the button must vanish once the post is handed
  // over. An absence has no text to wait for, hence the condition.
  tour.stop("no-longer-chief", [&] { return !tour.withText("修改宣言"); });
}

void walkApplications(Tour& tour) {
  tour.enterGame();
  openBeacon(tour, BeaconBuilding::kLeagueButton);
  tour.choose("入盟申请");
  tour.stop("first-page", "1/2");
  tour.tapRowBeside("西凉锦马超", UserShotLayer::kHeroLevel);
  tour.stop("card", "主公名帖");
  tour.tapRow(UserDetailLayer::kClose);
  tour.tapRow(AllianceCheckLayer::kRight);
  tour.advance(0.2);
  // Accepting one applicant from the second page leaves few enough for a single page, so the
  // counter goes from 1/2 to 1/1. It still reads 1/1 when the list is empty.
  tour.tapRowBeside("许褚", AllianceCheckLayer::kAccept);
  tour.awaitText("1/1");
  tour.settle();
  tour.tapRowBeside("老将黄汉升", AllianceCheckLayer::kIgnore);
  tour.settle();
  tour.choose("全部忽略");
  tour.settle();
  tour.stop("none", "1/1");
  tour.choose("我的联盟");
  tour.awaitText("5/22");
}

void walkTechnology(Tour& tour) {
  tour.enterGame();
  openBeacon(tour, BeaconBuilding::kLeagueButton);
  tour.choose("联盟科技");
  tour.stop("cards", "轻徭薄赋");
  tour.tapRowBeside("轻徭薄赋", AllianceTechLayer::kDonate);
  tour.tapRow(NumAdjustCtrl::kMostButton);
  tour.stop("donation", "联盟捐献");
  // Worked out before donating, and after the most button has set the amount: the present score
  // plus the contribution the layer promises. With a score of 300 and a promise of 50, the check
  // expects 350. The row's text must begin with a number for stoi.
  const int score = GetPlayer()->GetAttribute(PDT_LEAGUESCORE) +
                    std::stoi(tour.textOfRow(AllianceDonationLayer::kContribution));
  tour.tapRow(AllianceDonationLayer::kDonate);
  tour.awaitToastsGone();
  tour.stop("donated", "10000");
  tour.require(GetPlayer()->GetAttribute(PDT_LEAGUESCORE) == score, "the promised score is gained");
}

void walkTopLevel(Tour& tour) {
  tour.enterGame({"standing 10 900000 5"});
  openBeacon(tour, BeaconBuilding::kLeagueButton);
  // The score of 900000 is shown in units of ten thousand, hence 90万, and at the top level 满级
  // stands where the next goal would be.
  tour.stop("own", "90万/满级");
  tour.choose("联盟科技");
  tour.stop("technology", "满级");
  tour.choose("查找联盟");
  tour.write(AllianceListLayer::kSearchBox, "铜雀宫");
  tour.choose("查找");
  tour.stop("search-in-vain", "没有找到这样的联盟");
}

void walkShop(Tour& tour) {
  tour.enterGame();
  openBeacon(tour, BeaconBuilding::kShopButton);
  tour.stop("first-shelf", "1/2");
  tour.tapRowBeside("20贡献", AllianceShopLayer::kBuy);
  tour.settle();
  // The article costs 20, so the leg counts on the player coming in with a score of 300.
  tour.require(tour.textOfRow(AllianceShopLayer::kScore) == "280", "the price is paid");
  tour.awaitToastsGone();
  tour.tapRow(AllianceShopLayer::kRight);
  tour.stop("second-page", "2/2");
  tour.choose("三级货架");
  tour.stop("locked", [&] { return !as<Button>(tour.withRow(AllianceShopLayer::kBuy))->isEnabled(); });
}

void walkJoining(Tour& tour) {
  tour.enterGame({"join 5000000007"});
  openBeacon(tour, BeaconBuilding::kLeagueButton);
  // Used twice, and both times the player must be in a league. It relies on the first entry of the
  // member list being the player's own, since leaving is offered there.
  const auto quit = [&] {
    tour.choose("我的联盟");
    tour.tapNode(tour.find<ListView>()->entry(0));
    confirm(tour, "退出联盟");
  };
  quit();
  tour.tapRowBeside("四世三公", AllianceListLayer::kApply);
  tour.settle();
  tour.stop("ranking", "创建联盟");
  tour.tapRowBeside("水镜庄", AllianceListLayer::kDetailButton);
  tour.stop("details", "联盟详情");
  tour.tapRow(AllianceListLayer::kCloseDetail);

  tour.choose("查找联盟");
  tour.stop("search-hint", "输入联盟名或盟主名，点“查找”");
  // Part of a name is enough: 水镜 has to find 水镜庄.
  tour.write(AllianceListLayer::kSearchBox, "水镜");
  tour.choose("查找");
  tour.stop("search", "水镜庄");
  tour.tapRow(AllianceListLayer::kApply);
  tour.settle();
  // The application to 水镜庄 took the player in at once, unlike the one to 四世三公, so he has to leave
  // again before he can found a league.
  quit();

  tour.choose("创建联盟");
  tour.write(AllianceCreateLayer::kNameBox, "卧龙岗");
  tour.tapNode(&tour.await<TextFieldCtrl>());
  tour.type("三顾频烦天下计，两朝开济老臣心。");
  tour.stop("founding", "创建花费");
  tour.tapRow(AllianceCreateLayer::kCreate);
  tour.settle();
  tour.choose("我的联盟");
  tour.stop("founded", "卧龙岗");
}

// Nothing refers to these objects by name. Constructing them is what hands each walk and its name
// to the tour.
const EnlistLeg members{{"league-members", walkMembers}};
const EnlistLeg applications{{"league-applications", walkApplications}};
const EnlistLeg technology{{"league-technology", walkTechnology}};
const EnlistLeg topLevel{{"league-top-level", walkTopLevel}};
const EnlistLeg shop{{"league-shop", walkShop}};
const EnlistLeg joining{{"league-joining", walkJoining}};

}  // namespace
}  // namespace desktop
