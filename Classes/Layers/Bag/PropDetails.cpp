/*
 * Turns an item of the bag, or a bare item id, into the texts and numbers of the details panel.
 * Both factories find the table row, set the source and leave the rest to describe(), which fills
 * the common fields and then adds what the type calls for. That order matters, since
 * describePiece() finds the universal piece through the id and quality set before it. The result
 * is a snapshot: it has to be made again when the bags change.
 */
#include "Classes/Layers/Bag/PropDetails.h"

#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/City/HomeLayerHelper.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Player/Crafting.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/HeroValues.h"
#include "Classes/Object/Player/ModelHelpers.h"
#include "Classes/Rules/FixedIds.h"
#include "Classes/Rules/Items.h"

namespace game {
namespace {

constexpr int kHighestQuality = 5;
constexpr int kTextUniversalOwned = 1772;

std::string levelText(int level) { return localText("level") + std::to_string(level); }

// `item` is null for one that the player need not own.
void describeEquipment(PropDetails& details, const itemRecord& row, const DBItem* item) {
  const equipmentsRecord* equipment = GetTable().equipment[row.linkId];
  if (!equipment) return;
  const int level = std::max(saturate(PlayerBags::GetItemExData(item, EEDT_ENHANCELEVEL)), 0);
  details.levelLine = levelText(level);
  details.attributes = GetEquipAttrUTF8(row.id, level, true);
  details.extra = equipment->description.utf8();
  // A piece that nobody wears leads to no hero here, and the line keeps the level alone.
  const auto wearerId = static_cast<uint64_t>(PlayerBags::GetItemExData(item, EEDT_HERO));
  if (const DBItem* wearer = GetPlayer()->GetBagItemInAllHero(wearerId)) {
    details.levelLine +=
        formatText("\n%s: %s", localText("haveequiped"), itemName(static_cast<int>(wearer->tableid())));
  }
}

void describeFormula(PropDetails& details, const itemRecord& row) {
  const ingredientRecord* formula = GetTable().formula[row.linkId];
  if (!formula) return;
  // The first material's count is read as an enhance level, so a 20 there shows the product with
  // its attributes at level 20.
  const int level = formula->materialCount[0];
  details.levelLine = itemName(formula->product) + "\n" + levelText(level);
  details.attributes = GetEquipAttrUTF8(formula->product, level, true);
}

void describePiece(PropDetails& details, const itemRecord& row) {
  details.owned = GetPlayer()->GetItemCount(row.id);
  details.needed = row.piecesNeeded;
  // Without a universal piece for this quality `universalOwned` stays at -1, which the panel takes
  // as a sign to offer no counter.
  if (details.universalPiece() >= 0)
    details.universalOwned = GetPlayer()->GetItemCount(details.universalPiece());
  if (details.isFromBag() && details.isUniversalPiece()) {
    details.levelLine = localText(kTextUniversalOwned, details.owned);
    return;
  }
  details.levelLine = formatText("%s: %d", localText("posess"), details.owned);
  // A bag item always shows both numbers, as in 3/0. One known by id alone shows just the 3 when
  // no pieces are needed.
  if (details.isFromBag() || details.needed >= 1) details.levelLine += "/" + std::to_string(details.needed);
}

void describe(PropDetails& details, const itemRecord& row, const DBItem* item) {
  details.itemId = row.id;
  details.itemType = row.type;
  // A quality outside 0 to 5 becomes 0, for which the panel draws neither ground nor frame.
  details.quality = row.quality >= 0 && row.quality <= kHighestQuality ? row.quality : 0;
  details.name = row.name.utf8();
  details.description = row.description.utf8();
  if (details.isEquipment()) describeEquipment(details, row, item);
  if (row.type == FORMULA) describeFormula(details, row);
  if (row.type == ITEMPIECE) describePiece(details, row);
  while (details.attributes.ends_with('\n')) details.attributes.pop_back();
}

}  // namespace

PropDetails PropDetails::ofBagItem(int bagType, int64_t uuid) {
  const DBItem* item = GetPlayer()->GetBagItem(bagType, uuid);
  const itemRecord* row = item ? GetTable().item[tableIdOf(*item)] : nullptr;
  if (!row) return {};
  PropDetails details{.source = kBagItem, .bagType = bagType, .uuid = uuid};
  describe(details, *row, item);
  return details;
}

PropDetails PropDetails::ofItem(int itemId) {
  const itemRecord* row = GetTable().item[itemId];
  if (!row) return {};
  PropDetails details{.source = kItemId};
  describe(details, *row, nullptr);
  return details;
}

bool PropDetails::isEquipment() const { return game::isEquipment(itemType); }

bool PropDetails::isUniversalPiece() const { return game::isUniversalPiece(itemId); }

int PropDetails::universalPiece() const { return universalPieceFor(quality); }

}  // namespace game
