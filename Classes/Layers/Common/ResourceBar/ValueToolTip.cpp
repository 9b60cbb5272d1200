/*
 * Builds the tooltip of the resource bar as a snapshot of the player's figures. There are two
 * layouts, with and without the city, and `PanelRows` holds the row numbers in which they differ,
 * so that one path serves both. The fixed rows are added first, then the player's own figures and
 * last, with an open city, those of its stores.
 */
#include "Classes/Layers/Common/ResourceBar/ValueToolTip.h"

#include "Classes/Core/Durations.h"
#include "Classes/Core/Global.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Rules/FixedIds.h"
#include "Classes/Rules/Raids.h"

namespace game {
namespace {

using namespace engine;

// The rows that both panels have. The fixed ones, icons and captions, follow the panel's own.
struct PanelRows {
  // The rows after `panel` up to and including `lastFixed` are added in one run, so a row placed
  // in that range appears unless the loop leaves it out.
  int panel, lastFixed, silver, gold, actionPoints, nextPoint, level, merit;
};
// Its fixed rows run from 20001 to 20016, those of the other layout from 20501 to 20510.
constexpr PanelRows kWithCity{20000, 20016, 20050, 20051, 20055, 20059, 20060, 20061};
constexpr PanelRows kWithoutCity{20500, 20510, 20550, 20551, 20555, 20559, 20560, 20561};

enum CityRow {
  kRaidIcon = 20005,
  kWood = 20052,
  kStone = 20053,
  kRaidPoints = 20054,
  kWoodOutput = 20056,
  kStoneOutput = 20057,
};

constexpr int kTextNextPoint = 1758, kTextPerHour = 1760;

void addText(Node* panel, int row, std::string_view text) { Rows().add(row, panel, {.text = text}); }
void addNumber(Node* panel, int row, int number) { addText(panel, row, std::to_string(number)); }

// These row numbers belong to the layout with the city, so this must not be called for the other
// panel.
void addCityFigures(Node* panel, bool canRaid) {
  const GamePlayer& player = *GetPlayer();
  addNumber(panel, kWood, player.GetAttribute(PDT_WOOD));
  addNumber(panel, kStone, player.GetAttribute(PDT_STONE));
  addText(panel, kWoodOutput, localText(kTextPerHour, player.getWoodOutPutPerHour()));
  addText(panel, kStoneOutput, localText(kTextPerHour, player.getStoneOutPutPerHour()));
  // The points and the note exclude each other: a player who cannot raid yet sees the note instead
  // of a number.
  if (canRaid)
    addNumber(panel, kRaidPoints, player.GetExData(HomeFightPoint));
  else
    Rows().add(kRaidsLockedNote, panel);
}

void addOwnFigures(Node* panel, const PanelRows& rows) {
  const GamePlayer& player = *GetPlayer();
  addNumber(panel, rows.silver, player.GetAttribute(PDT_MONEY));
  addNumber(panel, rows.gold, player.GetAttribute(PDT_GOLD));
  addNumber(panel, rows.actionPoints, player.GetAttribute(PDT_PHYSICAL));
  addNumber(panel, rows.level, player.level());
  addNumber(panel, rows.merit, player.GetExData(ex_data::kMerit));
  // At or above the maximum there is no next point to wait for, so the countdown's row is left
  // out.
  if (player.GetAttribute(PDT_PHYSICAL) >= player.GetMaxAttribute(PDT_PHYSICAL)) return;
  addText(panel, rows.nextPoint, localText(kTextNextPoint, countdownText(player.Getxingdonglitime())));
}

}  // namespace

Ref<Node> createValueToolTip() {
  const bool hasCity = GetPlayer()->Islookhome();
  // Decided by the highest BT_BASE building the player has, apart from whether the city is open.
  const bool canRaid = GetPlayer()->getBuildMaxLevelByType(BT_BASE) >= kHallLevelForRaids;
  const PanelRows& rows = hasCity ? kWithCity : kWithoutCity;
  Ref<Node> panel = Rows().make(rows.panel);
  panel->setCover(Cover::Box);
  for (int row = rows.panel + 1; row <= rows.lastFixed; ++row) {
    // Both raid rows lie in the range of the city's layout, so in the other one this test leaves
    // nothing out.
    if (canRaid || (row != kRaidIcon && row != kRaidCaption)) Rows().add(row, panel);
  }
  addOwnFigures(panel, rows);
  if (hasCity) addCityFigures(panel, canRaid);
  return panel;
}

}  // namespace game
