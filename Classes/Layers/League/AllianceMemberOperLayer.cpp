/*
 * Offers what the viewer may do with one member, as a column of buttons that grows upward, and
 * carries out the tapped one. The posts of the two decide which buttons appear; on the player's
 * own row there is only quitting. Requests are answered through whenAccepted, with a weak pointer
 * to the menu and a container that may be null, since both can be gone by then. Accepted changes
 * of post and expulsions are written into the container's league first, and then the page is
 * updated from it.
 */
#include "Classes/Layers/League/AllianceMemberOperLayer.h"

#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Chat/ChatLayer.h"
#include "Classes/Layers/Common/Dialogs/ConfirmDialog.h"
#include "Classes/Layers/Common/Texts/TypedText.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Object/Player/RecordLists.h"
#include "Classes/Rules/LeagueFunHelper.h"
#include "Classes/Rules/LeagueLevels.h"
#include "analytics/Analytics.h"
#include "engine/base/Notices.h"

namespace game {
namespace {

using namespace engine;
using analytics::AnalyticsSdk;
using Container = BeaconContainLayer;

enum Row {
  kPanel = 1147,
  kQuit = 1148,
  kName = 1310,
  kBefriend = 1311,
  kSpeak = 1312,
  kMakeChief = 1313,
  kPromote = 1314,
  kExpel = 1315,
  kDemote = 1316,
  kPointer = 1318,
  kGap = 10095,
};

float buttonStep() { return UIComponent::GetUISize(kBefriend).height + UIComponent::GetUISize(kGap).height; }

// Counted from the lowest.
Point placeOf(int step) {
  return UIComponent::GetUIPoint(kBefriend) + Point(0, buttonStep() * static_cast<float>(step));
}

void dismiss(const Weak<Node>& menu) {
  if (menu) menu->remove();
}

}  // namespace

bool AllianceMemberOperLayer::init(BeaconContainLayer& container, uint64_t targetId) {
  const LeagueMemberInfo *viewer = container.getMyLeagueInfo(), *target = container.member(targetId);
  if (!viewer || !target) return false;
  container_ = &container;
  // A copy, so that the menu does not depend on the container's list, from which the member may
  // vanish while it is open.
  target_ = *target;
  touches().add(this, container.popUpPriority(), Swallow);
  // A change of post that is on its way has been answered or is lost.
  notices().observe(this, notice::kStateRead, [this] { postIsChanging_ = false; });
  const auto panel = rows_.add(kPanel);
  // Compares addresses: when the member is the player himself, both lookups are expected to give
  // the same object of the league's list.
  viewer == target ? createBtn(kQuit, &AllianceMemberOperLayer::touchQuit) : addButtons(viewer->post());
  // Must follow the buttons, as buttonCount_ is now the first free step. The name takes it, and
  // the panel gets one step more than there are buttons: four buttons make it five steps high.
  addWithinBox(kName, this, target_.info().info().name(), {.position = placeOf(buttonCount_)});
  panel->setSize({panel->size().width, buttonStep() * static_cast<float>(buttonCount_ + 1)});
  setSize(panel->size());
  return true;
}

void AllianceMemberOperLayer::addButtons(int viewerPost) {
  using Self = AllianceMemberOperLayer;
  const int post = target_.post();
  createBtn(kBefriend, &Self::touchFriend);
  createBtn(kSpeak, &Self::touchSpeak);
  // Handing over the lead takes the place of promotion, and below, expulsion that of demotion, so
  // a member gets at most four buttons.
  if (LeagueFunHelper::havePromChief(viewerPost, post))
    createBtn(kMakeChief, &Self::touchPromChief);
  else if (LeagueFunHelper::haveProm(viewerPost, post))
    createBtn(kPromote, &Self::touchProm);
  if (LeagueFunHelper::haveKickOut(viewerPost, post))
    createBtn(kExpel, &Self::touchKickOut);
  else if (LeagueFunHelper::haveDemote(viewerPost, post))
    createBtn(kDemote, &Self::touchDown);
}

void AllianceMemberOperLayer::createBtn(int row, Action action) {
  // The count is raised after use: the first button goes to step 0, and buttons that are left out
  // leave no hole.
  rows_.add(row, {.position = placeOf(buttonCount_++), .onTap = [this, action] { (this->*action)(); }});
}

void AllianceMemberOperLayer::setPointPos(Point point) { rows_.add(kPointer, {.position = point}); }

bool AllianceMemberOperLayer::onTouchBegan(Touch& touch) {
  if (isHitAt(touch.location)) return true;
  // remove() may free the menu, so nothing of it may be used afterwards. Returning false leaves
  // the touch unclaimed.
  remove();
  return false;
}

void AllianceMemberOperLayer::confirm(const char* questionKey, std::function<void()> send) {
  // The dialog can outlast the menu whose members `send` uses, hence the guard.
  showOnTop(ConfirmDialog::create(localText(questionKey), touchPriority() - 1, guard(this, send)));
}

void AllianceMemberOperLayer::touchQuit() {
  confirm("league_member_quit", [this] {
    server().QuitLeague(0, Container::whenAccepted([menu = Weak<Node>(this)](Container* container) {
                          dismiss(menu);
                          if (container) container->onQuitLeague();
                          AnalyticsSdk::onEvent("league-quit");
                        }));
  });
}

void AllianceMemberOperLayer::touchFriend() {
  server().SendFriendRequestByUUID(target_.info().info().id(),
                                   Container::whenAccepted([menu = Weak<Node>(this)](Container*) {
                                     dismiss(menu);
                                     AnalyticsSdk::onEvent("friend-invite", {{"from", "2"}});
                                   }));
}

void AllianceMemberOperLayer::touchSpeak() { ChatLayer::openPrivateTalk(target_.info().info().name()); }

std::function<void(const ErrorCodes&)> AllianceMemberOperLayer::postChange(int newPost, const char* event) {
  // Runs when the answer comes, so it holds copies and finds the member again by id. `event` is
  // kept as a bare pointer and must therefore be a string literal or live as long.
  return Container::whenAccepted([=, id = target_.id(), menu = Weak<Node>(this)](Container* container) {
    dismiss(menu);
    AnalyticsSdk::onEvent(event, {{"post", std::to_string(newPost)}});
    LeagueMemberInfo* member = container ? container->member(id) : nullptr;
    // The member may have left, or the container closed, in the meantime; then there is nothing to
    // change here.
    if (!member) return;
    member->set_post(newPost);
    // A league has one chief: the player himself is taken to be the former one and becomes a plain
    // member, and the league's own record of the chief's name follows.
    if (newPost == LeagueChief) {
      container->league().set_chiefname(member->info().info().name());
      if (LeagueMemberInfo* formerChief = container->getMyLeagueInfo()) formerChief->set_post(LeagueMember);
    }
    container->updatePage();
  });
}

void AllianceMemberOperLayer::touchPromChief() {
  confirm("league_member_promchief",
          [this] { server().LeaguePromotion(target_.id(), postChange(LeagueChief, "league-promotion")); });
}

void AllianceMemberOperLayer::touchProm() {
  // The limit is checked first, so that a refusal leaves the flag unset and the button usable. The
  // exchange sets the flag and tells whether it was set before; the notice observed in init clears
  // it.
  if (!checkPostLimit() || std::exchange(postIsChanging_, true)) return;
  server().LeaguePromotion(target_.id(),
                           postChange(LeagueFunHelper::postAbove(target_.post()), "league-promotion"));
}

bool AllianceMemberOperLayer::checkPostLimit() const {
  const LeagueDetailInfo& league = container_->league();
  const int post = LeagueFunHelper::postAbove(target_.post());
  const auto holders = std::ranges::count(league.members(), post, &LeagueMemberInfo::post);
  // The new holder must still fit in: with a limit of 5, four holders let the promotion pass and
  // five stop it. The limit depends on the league's level and is the same for the posts checked
  // here.
  if (holders < holdersOfAPost(GetTable().league.row(league.level()))) return true;
  toast(localText(post == LeagueElite   ? "league_member_post_limit_elite"
                  : post == LeagueElder ? "league_member_post_limit_elder"
                                        : "league_member_post_limit_deputy_chief"));
  return false;
}

void AllianceMemberOperLayer::touchDown() {
  // Shares the flag with promotion, so that neither is sent while the other is on its way. No
  // limit is checked on the way down.
  if (std::exchange(postIsChanging_, true)) return;
  server().LeagueDemotion(target_.id(),
                          postChange(LeagueFunHelper::postBelow(target_.post()), "league-demotion"));
}

void AllianceMemberOperLayer::touchKickOut() {
  // Takes the id and a weak pointer instead of `this`, because the menu may be closed before the
  // server answers.
  const auto onExpelled = [id = target_.id(), menu = Weak<Node>(this)](Container* container) {
    dismiss(menu);
    AnalyticsSdk::onEvent("league-kickout");
    if (!container) return;
    // The member must be gone from the list before updatePage, which would otherwise still find
    // him there.
    eraseFirst(*container->league().mutable_members(),
               [id](const LeagueMemberInfo& each) { return each.id() == id; });
    container->updatePage();
    container->onLeagueMemberChange();
  };
  confirm("league_member_kickout",
          [this, onExpelled] { server().KickoutLeague(target_.id(), Container::whenAccepted(onExpelled)); });
}

}  // namespace game
