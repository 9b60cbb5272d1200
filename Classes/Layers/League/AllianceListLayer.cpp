/*
 * Lists leagues on two pages, one with all that the container holds and one with those that match
 * a typed search. Both pages build the same list node through addTo and hand it a fresh copy of
 * the leagues in update(); the list view then asks for the count and builds its rows by index. A
 * row opens a pop-up of details, and a player without a league can apply from it or withdraw. The
 * answer to such a request is handled through the container and the league's id, so it needs
 * neither the row nor the page to be there still.
 */
#include "Classes/Layers/League/AllianceListLayer.h"

#include "Classes/Core/ServerLink.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Layers/Common/Texts/TypedText.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Util/Format.h"
#include "analytics/Analytics.h"

namespace game {
namespace {

using namespace engine;

using enum AllianceListLayer::Row;
// Where the texts of a row begin, counted from its left edge; addText anchors them at the left and
// centres them in height.
enum ColumnX { kRankX = 25, kNameX = 100, kChiefX = 235, kLevelX = 375, kMembersX = 460 };
constexpr float kChiefBoxShift = 250;

std::string membersOf(const LeagueInfo& league) {
  return formatText("%d/%d", league.membercount(), league.maxmembercount());
}

}  // namespace

bool AllianceDetailLayer::init(const LeagueInfo& league, int priority) {
  setTouchPriority(priority);
  const Rows rows(this);
  setSize(rows.add(kDetailPanel)->size());
  rows.add(kCloseDetail, addMenu(this), {.onTap = [this] { remove(); }});
  // Takes for granted that the numbers from the first caption to the last, 1260 to 1265, are all
  // captions of this pop-up.
  for (int row = kFirstDetailCaption; row <= kLastDetailCaption; ++row) rows.add(row);
  addWithinBox(kDetailName, this, league.name());
  addWithinBox(kDetailLevel, this, std::to_string(league.level()));
  addWithinBox(kDetailRank, this, std::to_string(league.rank()));
  addWithinBox(kDetailChief, this, league.chiefname());
  addWithinBox(kDetailMembers, this, membersOf(league));
  rows.add(kDeclarationGround);
  addWithinBox(kDeclaration, this, league.declaration());
  return true;
}

bool AllianceListItemLayer::init(BeaconContainLayer& container, const LeagueInfo& league, Size size) {
  container_ = &container;
  // A copy, because the details open on a later tap, when loadData may have replaced the vector
  // that `league` refers to.
  league_ = league;
  setSize(size);
  const Rows rows(this);
  rows.add(kEntryGround, {.position = size.center()});
  const auto addText = [&](ColumnX x, const std::string& text) {
    addWithinBox(kEntryText, this, text,
                 {.anchor = Point(0, 0.5), .position = Point(int{x}, size.height / 2)});
  };
  addText(kRankX, std::to_string(league.rank()));
  addText(kNameX, league.name());
  addText(kChiefX, league.chiefname());
  addText(kLevelX, "lv" + std::to_string(league.level()));
  addText(kMembersX, membersOf(league));

  apply_ = rows.add<ToggleItem>(kApply, addMenu(this), {.onTap = [this] { touchApply(); }});
  apply_->setIndex(container.isApply(league.id()));
  // A league id below 1 counts as having none. This is settled when the row is built, so a row
  // must be built anew to follow a change.
  apply_->setVisible(GetPlayer()->GetLeagueId() < 1);
  rows.add(kDetailButton, {.onTap = [this] {
             container_->showPopUp(make<AllianceDetailLayer>(league_, container_->popUpPriority()));
           }});
  return true;
}

// The one request applies and withdraws; the toggle turns when the server has agreed.
void AllianceListItemLayer::touchApply() {
  // Copied out so that the handler below can do without this row, which a refresh may remove
  // before the answer comes.
  const int id = league_.id();
  // Shows what the container has on record, so that the toggle does not run ahead of the server.
  apply_->setIndex(container_->isApply(id));
  server().RequestJoinLeague(
      id, BeaconContainLayer::whenAccepted([id](BeaconContainLayer* container) {
        if (container) container->onApplyLeague(id, !container->isApply(id));
        analytics::AnalyticsSdk::onEvent("league-request", {{"level", std::to_string(GetPlayer()->level())}});
      }));
}

// The list belongs to the page it is added to. Callers keep the plain pointer, which is good only
// while the page holds the node.
AllianceListLayer* AllianceListLayer::addTo(BeaconChildLayer& page, BeaconContainLayer& container, int row) {
  const auto list = make<AllianceListLayer>(container, UIComponent::GetUISize(row));
  addAt(page, list, UIComponent::GetUIPoint(row), {});
  list->setEmptyHint(row == kSearchList ? kSearchAdvice : kNoLeagues);
  return list;
}

bool AllianceListLayer::init(BeaconContainLayer& container, Size size) {
  setSize(size);
  const Rows rows(this);
  const float headerHeight = rows.add(kHeader)->size().height;
  for (int row = kFirstColumnCaption; row <= kLastColumnCaption; ++row) rows.add(row);
  // The list view keeps no leagues of its own: both callbacks read leagues_, so a change to the
  // vector must be followed by refresh(). Its height is what the header leaves.
  list_ = ListView::create(
      {.size = {size.width, size.height - headerHeight},
       .entrySize = UIComponent::GetUISize(kEntry),
       .priority = container.touchPriority()},
      [this] { return std::ssize(leagues_); },
      [this, &container](Node& entry, int index) {
        entry.add(make<AllianceListItemLayer>(container, leagues_[index], entry.size()));
      });
  add(list_);
  return true;
}

void AllianceListLayer::loadData(std::vector<LeagueInfo> leagues) {
  leagues_ = std::move(leagues);
  list_->refresh();
}

// Needs list_, so it can be called only after init. The former hint is removed first, or the two
// would lie on top of each other.
void AllianceListLayer::setEmptyHint(int row) {
  if (emptyHint_) emptyHint_->remove();
  emptyHint_ = Rows(this).add(row);
  list_->setEmptyHint(emptyHint_);
}

bool AllianceRangeLayer::init(BeaconContainLayer& container) {
  BeaconChildLayer::init(container);
  list_ = AllianceListLayer::addTo(*this, container, kRankingList);
  return true;
}

void AllianceRangeLayer::update() {
  const auto& all = container().leagues().leagues();
  list_->loadData({all.begin(), all.end()});
}

bool AllianceFindLayer::init(BeaconContainLayer& container) {
  BeaconChildLayer::init(container);
  list_ = AllianceListLayer::addTo(*this, container, kSearchList);
  rows_.addAll({kNameBoxCaption, kChiefBoxCaption}, this);
  nameBox_ = rows_.add<EditBox>(kSearchBox);
  // Both boxes use the same row of the layout; this one is moved 250 to the right of the first.
  chiefBox_ = rows_.add<EditBox>(kSearchBox, {.position = nameBox_->position() + Point(kChiefBoxShift, 0)});
  rows_.add(kFind, {.onTap = [this] { touchFind(); }});
  return true;
}

// Keeps what was typed as the current search, so that a later update() repeats that search and not
// a half-typed one. With both boxes empty the player gets a toast and the advice, and update()
// empties the list.
void AllianceFindLayer::touchFind() {
  name_ = nameBox_->text();
  chief_ = chiefBox_->text();
  if (name_.empty() && chief_.empty()) toast(localText("league_search_empty"));
  list_->setEmptyHint(name_.empty() && chief_.empty() ? kSearchAdvice : kNothingFound);
  update();
}

void AllianceFindLayer::update() {
  std::vector<LeagueInfo> matches;
  // Both texts must be found, but an empty one is found in each name and so sets no condition:
  // "dra" with no chief keeps "dragons", whoever leads it. Upper and lower case differ. Without
  // this test two empty boxes would match all leagues.
  if (!name_.empty() || !chief_.empty()) {
    std::ranges::copy_if(container().leagues().leagues(), std::back_inserter(matches),
                         [this](const LeagueInfo& each) {
                           return each.name().find(name_) != std::string::npos &&
                                  each.chiefname().find(chief_) != std::string::npos;
                         });
  }
  list_->loadData(std::move(matches));
}

}  // namespace game
