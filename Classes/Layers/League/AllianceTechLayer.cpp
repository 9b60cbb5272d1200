/*
 * Shows the league's figures above a horizontal list with one card for each technology, and opens
 * the donation pop-up. AllianceTechLayer reads its container's records: init sets up the list,
 * whose callbacks look the sciences up anew, and update redraws the figures and refreshes the
 * list. A card's button leads to openDonation, whose callback books the gift in the model and has
 * the container fetch the records again, which brings the page back to update.
 */
#include "Classes/Layers/League/AllianceTechLayer.h"

#include "Classes/Core/Toast.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Common/Items/ItemIcon.h"
#include "Classes/Layers/Common/Texts/TypedText.h"
#include "Classes/Layers/League/AllianceDonationLayer.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Rules/LeagueLevels.h"
#include "engine/draw/Gauge.h"

namespace game {
namespace {

using namespace engine;

using enum AllianceTechLayer::Row;
constexpr int kTextChooseTechnology = 2154;
constexpr int kFiguresTag = 100;
constexpr float kFull = 100;

}  // namespace

bool AllianceTechInfoLayer::init(const LeagueScience& science, int leagueLevel,
                                 std::function<void()> touchDonation) {
  const Rows rows(this);
  setSize(rows.add(kCard)->size());
  rows.addAll({kIconGround, kTrough}, this);
  // A technology at its top level takes no more donations. One that is merely held back by the
  // league's level keeps its button enabled.
  rows.add<Button>(kDonate, {.onTap = std::move(touchDonation)})
      ->setEnabled(!isTopLevel(GetTable().technology.row(science.id())));
  resetLeagueScience(science, leagueLevel);
  return true;
}

// This adds children and removes none, so it suits a fresh card; a second call would draw over the
// first.
void AllianceTechInfoLayer::resetLeagueScience(const LeagueScience& science, int leagueLevel) {
  const leaguetecRecord* technology = GetTable().technology.find(science.id());
  if (!technology) return;
  if (const auto icon = technology->icon >= 0 ? createIconSprite(technology->icon) : nullptr) {
    addAtRow(kIconPlace, this, icon);
    // One factor fits the icon to the width of its place and keeps its proportions.
    icon->setScale(UIComponent::GetUISize(kIconPlace).width / icon->size().width);
  }
  const Rows rows(this);
  rows.addAll({kLevelCaption, kDescriptionCaption}, this);
  addWithinBox(kName, this, technology->name.utf8());
  addWithinBox(kLevel, this, std::to_string(technology->level));
  addWithinBox(kDescription, this, "  " + technology->description.utf8());
  // The top level is tested first, so a technology that has also reached the league's limit gets
  // just the one mark.
  if (isTopLevel(*technology))
    rows.add(kTopLevelMark);
  else if (technology->level >= technologyLimit(GetTable().league.row(leagueLevel), technology->tecType))
    rows.add(kLeagueLimitMark);

  // The sprite of this row is a pattern that lends the gauge its picture, position and anchor.
  const auto pattern = rows.make<Sprite>(kBar, this);
  const auto bar = Gauge::create(pattern->picture());
  if (!bar) return;
  const auto needed = static_cast<float>(technology->costAmount);
  // A cost below 1 counts as paid in full, which also avoids a division by zero. With 250 donated
  // of 1000 the gauge stands at 25.
  bar->setPercent(needed < 1 ? kFull : kFull * static_cast<float>(science.hasdonatedfunds()) / needed);
  addAt(*this, bar, pattern->position(), pattern->anchor());
}

bool AllianceTechLayer::init(BeaconContainLayer& container) {
  BeaconChildLayer::init(container);
  rows_.add(kGround);
  rows_.add(kDonateToLeague, {.onTap = [] { toast(kTextChooseTechnology); }});
  cards_ = ListView::create(
      {.size = UIComponent::GetUISize(kList),
       .entrySize = UIComponent::GetUISize(kEntry),
       .priority = touchPriority(),
       .direction = Direction::Horizontal},
      [&container] { return container.league().sciences_size(); },
      [this, &container](Node& entry, int index) {
        const LeagueScience& science = container.league().sciences(index);
        // The id is copied because `science` belongs to the container's records, which the next
        // reply replaces.
        entry.add(make<AllianceTechInfoLayer>(science, container.league().level(),
                                              [this, id = science.id()] { openDonation(id); }));
      });
  addAt(*this, cards_, UIComponent::GetUIPoint(kList), {});
  return true;
}

void AllianceTechLayer::update() {
  // The figures share one tagged node, so a repeated update replaces them instead of writing over
  // the old ones.
  removeChild(kFiguresTag);
  const auto figures = Node::create();
  figures->setSize(size());
  add(figures, 0, kFiguresTag);
  for (int row = kFirstLeagueCaption; row <= kLastLeagueCaption; ++row) rows_.add(row, figures);
  const LeagueDetailInfo& league = container().league();
  addWithinBox(kLeagueName, figures, league.name());
  addWithinBox(kLeagueLevel, figures, std::to_string(league.level()));
  addWithinBox(kChief, figures, league.chiefname());
  addWithinBox(kSilverFunds, figures, std::to_string(league.silverfunds()));
  addWithinBox(kGoldFunds, figures, std::to_string(league.goldfunds()));
  cards_->refresh();
}

void AllianceTechLayer::openDonation(int technologyId) {
  BeaconContainLayer& screens = container();
  const LeagueMemberInfo* own = screens.getMyLeagueInfo();
  if (!own) return;
  // The callback holds the container and not this page, as a reply may replace the page while the
  // pop-up is open. A gift of nothing is dropped without a new fetch.
  const auto onDonation = [&screens, technologyId](int silver, int gold) {
    if (silver < 1 && gold < 1) return;
    GetPlayer()->onLeagueDonation(technologyId, silver, gold,
                                  AllianceDonationHelper::calDonation(silver, gold));
    screens.onRefreshTec();
  };
  screens.showPopUp(make<AllianceDonationLayer>(own->post(), screens.popUpPriority(), onDonation));
}

}  // namespace game
