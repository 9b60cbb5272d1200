/*
 * Lists the applicants to a league on pages of cards and sends the player's answers to the server.
 * The cards are built in update() from the container's league data, so an answer first changes
 * that data and then has the container refresh its page. A single answer drops its applicant in
 * the reply callback, while ignoring everyone clears the list right after the requests are sent.
 */
#include "Classes/Layers/League/AllianceCheckLayer.h"

#include "Classes/Core/ServerLink.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Layers/Chat/ChatLayer.h"
#include "Classes/Object/Player/RecordLists.h"
#include "analytics/Analytics.h"

namespace game {
namespace {

using namespace engine;
using analytics::AnalyticsSdk;
using Container = BeaconContainLayer;

using enum AllianceCheckLayer::Row;
constexpr Size kWindow{840, 350};
constexpr int kCardsAcross = 2, kCardsPerPage = 4;
constexpr int kDetailZ = 2;

void reportResult(const char* result, const char* from) {
  AnalyticsSdk::onEvent("league-request-result", {{"result", result}, {"from", from}});
}

// Takes the container as a pointer because it may be null by the time a reply arrives; the list is
// then left alone. The applicant is erased before updatePage so that the page is built without
// him.
void removeInfo(Container* container, uint64_t id) {
  if (!container) return;
  eraseFirst(*container->league().mutable_applicants(),
             [id](const LeagueApplicant& each) { return each.info().info().id() == id; });
  container->updatePage();
  container->onAcceptMember();
}

void askForFriendship(uint64_t id) {
  server().SendFriendRequestByUUID(id, Container::whenAccepted([](Container*) {
                                     toast(localText("league_request_friend"));
                                     AnalyticsSdk::onEvent("friend-invite", {{"from", "3"}});
                                   }));
}

}  // namespace

bool AllianceCheckDetailLayer::init(const FriendInfo& applicant, int priority) {
  UserDetailLayer::init(applicant, priority);
  addLoginTime(applicant);
  // Name and id are captured by value, since the applicant reference need not outlive this call.
  rows_.add(kChat, {.onTap = [name = applicant.info().name()] { ChatLayer::openPrivateTalk(name); }});
  rows_.add(kBefriend, {.onTap = [id = applicant.info().id()] { askForFriendship(id); }});
  return true;
}

bool AllianceCheckItemLayer::init(BeaconContainLayer& container, const FriendInfo& applicant) {
  SNFriendShot::init(applicant, UIComponent::GetUISize(kUpperCard), container.touchPriority());
  container_ = &container;
  // The card keeps its own copy because the record passed in belongs to the league's list, from
  // which entries are erased while cards may still be on screen.
  applicant_ = applicant;
  rows_.add<Button>(AllianceCheckLayer::kAccept, {.onTap = [this] { touchAccept(); }})
      ->setEnabled(container.mayAcceptMembers());
  rows_.add<Button>(kIgnore, {.onTap = [this] { touchIgnore(); }})->setEnabled(container.mayAcceptMembers());
  return true;
}

void AllianceCheckItemLayer::touchAccept() {
  const uint64_t id = applicant_.info().id();
  // The callback holds the id and not the card, which may have been replaced before the reply
  // comes.
  server().AcceptLeagueRequest(id, true, Container::whenAccepted([id](Container* container) {
                                 removeInfo(container, id);
                                 reportResult("1", "0");
                               }));
}

void AllianceCheckItemLayer::touchIgnore() {
  const uint64_t id = applicant_.info().id();
  server().AcceptLeagueRequest(id, false, Container::whenAccepted([id](Container* container) {
                                 removeInfo(container, id);
                                 // The second value sets a single refusal apart from those of
                                 // touchIgnoreAll, which report "0" there.
                                 reportResult("0", "1");
                               }));
}

void AllianceCheckItemLayer::onTouchHead() {
  const auto detail = make<AllianceCheckDetailLayer>(applicant_, container_->popUpPriority());
  // The pop-up is added to the container rather than to this card, so it does not depend on the
  // card's place or lifetime.
  addAtRow(kDetailPlace, container_, detail, kDetailZ);
}

bool AllianceCheckLayer::init(BeaconContainLayer& container) {
  BeaconChildLayer::init(container);
  setSize(UIComponent::GetUISize(kPageSize));
  emptyHint_ = rows_.add(kEmptyHint);
  pages_ = ArrowPages::addTo(*this, kWindow, {kLeft, kRight, kPageLabel});
  ignoreAll_ = rows_.add<Button>(kIgnoreAll, {.onTap = [this] { touchIgnoreAll(); }});
  return true;
}

void AllianceCheckLayer::update() {
  const auto& applicants = container().league().applicants();
  // Only the x of kRightCard matters: its distance from kUpperCard is the step between columns in
  // both rows.
  const float columnStep = UIComponent::GetUIPoint(kRightCard).x - UIComponent::GetUIPoint(kUpperCard).x;
  pages_->reset(applicants.size(), kCardsPerPage);
  for (int index = 0; index < applicants.size(); ++index) {
    // Index 6 gives 6 % 4 = 2, which is the lower row, then 6 % 2 = 0, the left column, and 6 / 4
    // = 1, the second page.
    Point place = UIComponent::GetUIPoint(index % kCardsPerPage < kCardsAcross ? kUpperCard : kLowerCard);
    place.x += columnStep * static_cast<float>(index % kCardsAcross);
    pages_->put(make<AllianceCheckItemLayer>(container(), applicants[index].info()), index / kCardsPerPage,
                place);
  }
  emptyHint_->setVisible(applicants.empty());
  ignoreAll_->setEnabled(container().mayAcceptMembers());
}

void AllianceCheckLayer::touchIgnoreAll() {
  for (const LeagueApplicant& each : container().league().applicants()) {
    server().AcceptLeagueRequest(each.info().info().id(), false,
                                 Container::whenAccepted([](Container*) { reportResult("0", "0"); }));
  }
  // Clearing has to wait until the loop is over, because the loop walks this same list.
  container().league().clear_applicants();
  container().updatePage();
}

}  // namespace game
