/*
 * Draws one member of the league as a row: head, name, level, ladder rank, post, scores and last
 * login. The texts are made once, in init, from the data passed in, so a change shows only when
 * the row is built anew. A short tap in the tap area opens the menu for that member, who is looked
 * up again by id. The menu is added to the container and not to the row, so its position has to be
 * converted between the two.
 */
#include "Classes/Layers/League/AllianceMemberLayer.h"

#include "Classes/Core/Global.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Layers/Common/Items/BagItem.h"
#include "Classes/Layers/Common/Texts/TypedText.h"
#include "Classes/Layers/League/AllianceMemberOperLayer.h"
#include "Classes/Layers/Social/UserShotLayer.h"
#include "engine/ui/ScrollView.h"

namespace game {
namespace {

using namespace engine;

constexpr Point kHeadPlace{60, 55};
constexpr int kMenuZ = 200;

// An age below the limit is told in started steps.
struct AgeUnit {
  // Both in seconds; an age equal to the limit already belongs to the next unit.
  int64_t limit, step;
  const char* key;
};
// The limits must rise, because the first one above the age is taken. The last must exceed
// whatever age can occur, as the search result is used without a test for the end.
constexpr AgeUnit kAgeUnits[] = {{3000, 600, "league_time_minute"},
                                 {82800, 3600, "league_time_hour"},
                                 {2505600, 86400, "league_time_day"},
                                 {INT64_MAX, 86400, "league_time_year"}};

}  // namespace

std::string AllianceMemberLayer::getPostString(int post) {
  // The post is the index, 0 for the chief to 3 for the elite. Numbers outside that, negative ones
  // too, read as a plain member.
  constexpr const char* kOfficers[] = {"league_chief", "league_deputy_chief", "league_elder", "league_elite"};
  return localText(post >= 0 && post < std::ssize(kOfficers) ? kOfficers[post] : "league_member");
}

std::string AllianceMemberLayer::getLoginTime(int64_t time) {
  // A missing time, 0 or less, counts as just now, and so does one that lies ahead of the clock.
  const int64_t age = time > 0 ? std::max<int64_t>(global().now() - time, 0) : 0;
  const AgeUnit& unit =
      *std::ranges::find_if(kAgeUnits, [age](const AgeUnit& each) { return age < each.limit; });
  // An age of 7200 s falls under the hour's limit and gives 7200 / 3600 + 1 = 3; one of 82800 s is
  // past it and gives 1 with the day's text.
  return std::to_string(age / unit.step + 1) + localText(unit.key);
}

bool AllianceMemberLayer::init(BeaconContainLayer& container, const LeagueMemberInfo& member, Size size) {
  container_ = &container;
  memberId_ = member.id();
  setSize(size);
  touches().add(this, container.touchPriority(), Pass);
  const UserInfo& player = member.info().info();
  Rows(this).addAll({kGround, kRule}, this);
  addHead(member.info());
  addWithinBox(kPost, this, getPostString(member.post()));
  addWithinBox(kScoreToday, this, localText("league_day_work") + std::to_string(member.todayscore()));
  addWithinBox(kLastLogin, this,
               localText("league_login") + getLoginTime(static_cast<int64_t>(player.lastlogintime())));
  addWithinBox(kScore, this, localText("league_total_work") + std::to_string(member.totalscore()));
  createInfoBar(player);
  return true;
}

void AllianceMemberLayer::addHead(const FriendInfo& player) {
  const auto head = BagItem::create({{}, kDesignSize}, touchPriority());
  head->setItemId(static_cast<int>(player.hero().tableid()));
  head->setIsShowName(false);
  head->updateInfo();
  // Captures the player by value, since the reference points into data that may change before the
  // tap.
  head->setTarget(this, [player](BagItem& tapped) {
    if (tapped.isHitAt(tapped.getTouchPoint())) showHeroOf(player);
  });
  addAt(*this, head, kHeadPlace);
}

void AllianceMemberLayer::createInfoBar(const UserInfo& player) {
  addWithinBox(kName, this, player.name());
  addWithinBox(kLevel, this, "lv" + std::to_string(attributeOf(player, PDT_LEVEL)));
  // Counted from 0, so rank 0 is shown as 1; a negative rank means none.
  const int64_t rank = player.ladderrank();
  addWithinBox(kLadderRank, this,
               localText("league_lable_user_rank") +
                   (rank < 0 ? localText("league_lable_user_no_rank") : std::to_string(rank + 1)));
}

void AllianceMemberLayer::onTouchEnded(Touch& touch) {
  const Rect area(UIComponent::GetUIPoint(kTapArea), UIComponent::GetUISize(kTapArea));
  // A finger that moved further than the threshold was scrolling the list and must not open the
  // menu.
  if (touch.location.distanceTo(touch.start) <= ScrollView::kDragThreshold &&
      area.contains(touch.in(parent())))
    touchMember();
}

void AllianceMemberLayer::touchMember() {
  const auto menu = make<AllianceMemberOperLayer>(*container_, memberId_);
  // No menu comes when its init refuses, for instance because the member has left since the row
  // was built.
  if (!menu) return;
  menu->setCover(Cover::Screen);
  const Size own = menu->size();
  // The menu's centre goes to its place beside the row, expressed in the container's coordinates
  // because it becomes a child there.
  Point corner = container_->toLocal(toWorld(UIComponent::GetUIPoint(kMenuPlace) - own.center()));
  // Keeps the menu within the container's height: with 400 for the container and 180 for the menu,
  // a corner at 300 drops to 220 and one at -30 rises to 0. For a menu taller than the container
  // the lower bound wins.
  corner.y = std::max(std::min(corner.y, container_->size().height - own.height), 0.0f);
  menu->setPosition(corner);
  container_->add(menu, kMenuZ);
  // Comes after setPosition because toLocal depends on where the menu stands; the pointer thus
  // stays at the row even when the menu was shifted.
  menu->setPointPos(menu->toLocal(toWorld(UIComponent::GetUIPoint(kPointerPlace))));
}

}  // namespace game
