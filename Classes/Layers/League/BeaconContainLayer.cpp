/*
 * Fetches the ranking and the player's own league, keeps both as the records that the pages read,
 * and switches between those pages. Most changes go through reloadAt, which notes the page wanted
 * and sends both requests; storeList and storeDetail keep the replies, and showStored sorts the
 * records, rebuilds the tabs if membership has changed, and updates or switches the page.
 * Membership itself is kept by the player model, where bookMembership writes it, while
 * hasMembersTabs_ remembers what the present tabs were built for.
 */
#include "Classes/Layers/League/BeaconContainLayer.h"

#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Core/Toast.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Common/Toolkit/Reply.h"
#include "Classes/Layers/League/AllianceCheckLayer.h"
#include "Classes/Layers/League/AllianceCreateLayer.h"
#include "Classes/Layers/League/AllianceListLayer.h"
#include "Classes/Layers/League/AllianceMyselfLayer.h"
#include "Classes/Layers/League/AllianceTechLayer.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/RecordLists.h"
#include "Classes/Rules/LeagueFunHelper.h"
#include "engine/base/Log.h"
#include "engine/base/Notices.h"

namespace game {
namespace {

using namespace engine;
using Container = BeaconContainLayer;

constexpr int kBadgePlaceRow = 10102;
// Added to the page's number to make its tag, by which isShown knows it: kRanking is 10, so its
// tag is 110.
constexpr int kFirstPageTag = 100;
constexpr int kBadgeZ = 1, kPopUpZ = 2;
constexpr Size kPageSize{810, 350};

enum Audience { kAnybody, kOutsiders, kMembers };
struct PageKind {
  Container::Page page;
  int tabRow;
  Audience audience;
  Ref<BeaconChildLayer> (*create)(Container&);
};

template <class Page>
Ref<BeaconChildLayer> createPage(Container& container) {
  return make<Page>(container);
}

// The tabs are added in this order, less those that are not for the player's audience.
constexpr PageKind kPages[] = {{Container::kRanking, 1103, kAnybody, createPage<AllianceRangeLayer>},
                               {Container::kSearch, 1104, kAnybody, createPage<AllianceFindLayer>},
                               {Container::kFounding, 1108, kOutsiders, createPage<AllianceCreateLayer>},
                               {Container::kOwnLeague, 1105, kMembers, createPage<AllianceMyselfLayer>},
                               {Container::kApplications, 1106, kMembers, createPage<AllianceCheckLayer>},
                               {Container::kTechnology, 1161, kMembers, createPage<AllianceTechLayer>}};

// Weak, so that it does not keep closed screens alive and reads as null once they are gone.
Weak<Container> newest;

const PageKind* kindOf(int page) {
  const PageKind* kind = std::ranges::find(kPages, page, &PageKind::page);
  return kind == std::end(kPages) ? nullptr : kind;
}

bool isMember() { return GetPlayer()->GetLeagueId() > 0; }

Container::Page homePage() { return isMember() ? Container::kOwnLeague : Container::kRanking; }

}  // namespace

// Errors other than these two say nothing about membership, so the model keeps what it had.
void bookMembership(const LeagueDetailMsg& reply) {
  if (reply.error() == ERR_OK) GetPlayer()->SetLeagueId(reply.league().id());
  if (reply.error() == ERR_LEAGUE_NOT_EXIST) GetPlayer()->SetLeagueId(0);
}

// An override has to call this before it uses container(), which dereferences the pointer set
// here.
bool BeaconChildLayer::init(BeaconContainLayer& container) {
  container_ = &container;
  setTouchPriority(container.touchPriority());
  setSize(kPageSize);
  return true;
}

BeaconContainLayer* BeaconContainLayer::sharedMediator() { return newest.get(); }

bool BeaconContainLayer::init(int priority) {
  newest = this;
  setTouchPriority(priority);
  menu_ = addMenu(this);
  // Needs menu_, to which buildTabs adds the tabs.
  reloadAt(homePage(), true);
  notices().observe(this, notice::kLeagueMembers, [this] { loadData(isMember() != hasMembersTabs_); });
  notices().observe(this, notice::kStateRead, [this] {
    // A server that keeps failing is not asked each time that the model has tried in vain.
    if (!GetPlayer()->stateReader.isInDoubt()) requestLeagueMsg();
  });
  return true;
}

// Pop-ups are centred on it, and cover it.
void BeaconContainLayer::onEnter() {
  Layer::onEnter();
  if (size() == Size() && parent()) setSize(parent()->size());
}

void BeaconContainLayer::reloadAt(Page page, bool rebuildTabs) {
  // The page is just noted here; showStored goes to it when the detail reply is in, so it opens
  // with fresh records.
  pageToShow_ = page;
  loadData(rebuildTabs);
}

void BeaconContainLayer::loadData(bool rebuildTabs) {
  if (rebuildTabs) buildTabs();
  requestLeagueMsg();
}

void BeaconContainLayer::buildTabs() {
  tabs_.clear();
  // The page goes with its tabs, as the new set may not include it. showStored then finds none
  // shown and creates one.
  if (page_) std::exchange(page_, nullptr)->remove();
  hasMembersTabs_ = isMember();
  for (const PageKind& kind : kPages) {
    if (hasTab(kind.page))
      tabs_.addTab(kind.tabRow, kind.page, *menu_, [this](int page) { onTabClick(page); });
  }
}

bool BeaconContainLayer::hasTab(int page) const {
  const PageKind* kind = kindOf(page);
  // Each side is barred from the other's pages alone, so kAnybody passes for both.
  return kind && kind->audience != (hasMembersTabs_ ? kOutsiders : kMembers);
}

bool BeaconContainLayer::isShown(int page) const { return page_ && page_->tag() == kFirstPageTag + page; }

void BeaconContainLayer::onTabClick(int page) {
  // Applications are fetched again before their page is shown; the other tabs switch at once to
  // the stored records.
  if (page == kApplications) return onAcceptMember();
  switchToLayer(page);
}

void BeaconContainLayer::requestLeagueMsg() {
  // Reset before both requests, since their replies share these flags.
  detailIsBack_ = failureWasShown_ = false;
  server().GetLeagueMsg(0, onReply(this, &BeaconContainLayer::storeList));
  server().GetLeagueDetailMsg(0, onReply(this, bookMembership, &BeaconContainLayer::storeDetail));
}

// A fetch that fails is not sent again, or a server that keeps failing would be asked ever more often.
void BeaconContainLayer::storeList(const LeagueMsg& reply) {
  if (reply.error() == ERR_OK)
    leagues_ = reply;
  else if (!std::exchange(failureWasShown_, true))
    toastError(reply.error());
  // A list that comes first waits for the detail, which shows both. One that comes second has the
  // page shown again with the new ranking.
  if (detailIsBack_) showStored();
}

void BeaconContainLayer::storeDetail(const LeagueDetailMsg& reply) {
  // Without a league the reply's record is stored too, so that the former league's data does not
  // linger.
  if (reply.error() == ERR_OK || reply.error() == ERR_LEAGUE_NOT_EXIST)
    league_ = reply.league();
  else if (!std::exchange(failureWasShown_, true))
    toastError(reply.error());
  detailIsBack_ = true;
  showStored();
}

void BeaconContainLayer::showStored() {
  // Comes first because hasTab goes by hasMembersTabs_, which buildTabs sets.
  if (isMember() != hasMembersTabs_) buildTabs();
  setLeagueRank();
  setMyLeagueInfo();
  // Someone who has left the league while on kOwnLeague has no such tab any more and lands on
  // kRanking.
  const int page = hasTab(pageToShow_) ? pageToShow_ : homePage();
  isShown(page) ? updatePage() : switchToLayer(page);
}

void BeaconContainLayer::setLeagueRank() {
  auto& all = *leagues_.mutable_leagues();
  // Sorting the pointers spares copying whole messages. Leagues with equal exp keep the reply's
  // order and still get different ranks: 900, 900, 500 become 1, 2, 3.
  std::stable_sort(all.pointer_begin(), all.pointer_end(),
                   [](const LeagueInfo* a, const LeagueInfo* b) { return a->exp() > b->exp(); });
  int rank = 0;
  for (LeagueInfo& each : all) {
    each.set_rank(++rank);
    if (each.id() == league_.id()) league_.set_rank(rank);
  }
}

void BeaconContainLayer::setMyLeagueInfo() {
  const auto place = [own = static_cast<uint64_t>(GetPlayer()->GetUUID())](const LeagueMemberInfo* member) {
    // False sorts before true, so the player's own entry leads whatever its post; the others
    // follow by rising post number.
    return std::pair(member->id() != own, member->post());
  };
  auto& members = *league_.mutable_members();
  std::stable_sort(members.pointer_begin(), members.pointer_end(),
                   [&](const LeagueMemberInfo* a, const LeagueMemberInfo* b) { return place(a) < place(b); });
}

void BeaconContainLayer::setCheckNum() {
  // The old badge is removed before the checks, so it also vanishes when the last applicant or the
  // right to accept is gone.
  if (badge_) std::exchange(badge_, nullptr)->remove();
  if (!isMember() || !mayAcceptMembers() || league_.applicants().empty()) return;
  badge_ = NumInCircleNode::create(league_.applicants_size());
  addAtRow(kBadgePlaceRow, this, badge_, kBadgeZ);
}

// The pointer leads into league_, so it must not be kept beyond the next detail reply, which
// replaces that record.
LeagueMemberInfo* BeaconContainLayer::member(uint64_t id) {
  return firstWhere(*league_.mutable_members(),
                    [id](const LeagueMemberInfo& each) { return each.id() == id; });
}

LeagueMemberInfo* BeaconContainLayer::getMyLeagueInfo() { return member(GetPlayer()->GetUUID()); }

bool BeaconContainLayer::mayAcceptMembers() {
  const LeagueMemberInfo* own = getMyLeagueInfo();
  return own && LeagueFunHelper::haveAcceptMember(own->post());
}

bool BeaconContainLayer::isApply(int leagueId) const { return contains(leagues_.applyleagueids(), leagueId); }

void BeaconContainLayer::onApplyLeague(int leagueId, bool applied) {
  // Any earlier entry is taken out first, so that applying twice does not list the id twice.
  eraseFirst(*leagues_.mutable_applyleagueids(), [leagueId](int id) { return id == leagueId; });
  if (applied) leagues_.add_applyleagueids(leagueId);
  updatePage();
}

void BeaconContainLayer::switchToLayer(int page) {
  log(LogLevel::Debug, "league", "switchToLayer=%d", page);
  notices().post(notice::kGuideClose);
  // Remembered so that a reply still on its way updates this page and does not pull the player
  // back to an earlier one.
  pageToShow_ = page;
  tabs_.choose(page, true);
  if (!isShown(page)) {
    if (page_) page_->remove();
    const PageKind* kind = kindOf(page);
    page_ = kind ? kind->create(*this) : nullptr;
    add(page_, 0, kFirstPageTag + page);
  }
  // A new page gets its first update here too, after it has been added.
  updatePage();
}

void BeaconContainLayer::updatePage() {
  if (page_) page_->update();
  setCheckNum();
}

void BeaconContainLayer::showPopUp(Node* popUp) {
  addShade(*popUp);
  addAt(*this, popUp, size().center(), {0.5, 0.5}, kPopUpZ);
}

std::function<void(const ErrorCodes&)> BeaconContainLayer::whenAccepted(
    std::function<void(BeaconContainLayer*)> onAccepted) {
  // The reference is copied when the handler is made, so a reply is not passed to screens that
  // were opened later.
  return [container = newest, onAccepted = std::move(onAccepted)](const ErrorCodes& error) {
    if (acceptedOrToast(error)) onAccepted(container.get());
  };
}

}  // namespace game
