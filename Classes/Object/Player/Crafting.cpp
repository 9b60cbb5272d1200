/*
 * Makes one item out of others, changing the bags before the server has answered. forge uses up a
 * formula and its ingredients, composePiece a number of pieces. Both check everything first, then
 * take the materials, and last send the slot number that they read beforehand. The reply ends in
 * finish, which either toasts the error or enters the product in the book map and calls onMade.
 */
#include "Classes/Object/Player/Crafting.h"

#include "Classes/Core/ServerLink.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/ModelHelpers.h"
#include "Classes/Rules/FixedIds.h"

namespace game {
namespace {

bool refuse(const char* key) {
  toast(localText(key));
  return false;
}

// A negative stored level counts as 0.
int enhanceLevelOf(const DBItem* piece) {
  return std::max(saturate(PlayerBags::GetItemExData(piece, EEDT_ENHANCELEVEL)), 0);
}

// For equipment `required` is an enhance level and the best piece decides: pieces at levels 3 and
// 7 against a required 5 give an owned 7, which is enough. For other items it is a count over the
// bags.
Ingredient ingredient(int itemId, int required) {
  std::vector<DBItem*> stacks;
  if (GetTable().item.row(itemId).bag != EQUIP)
    return {itemId, false, required, GetPlayer()->GetItemCount(itemId), nullptr};
  GetPlayer()->GetItemsByItemID(itemId, stacks);
  const DBItem* best = stacks.empty() ? nullptr : *std::ranges::max_element(stacks, {}, enhanceLevelOf);
  return {itemId, true, required, enhanceLevelOf(best), best};
}

// The first ingredient, if it is equipment, becomes the product.
void useUp(const std::vector<Ingredient>& ingredients, int product) {
  GamePlayer& player = *GetPlayer();
  for (size_t i = 0; i < ingredients.size(); ++i) {
    // Looked up afresh: taking one ingredient moves the records of the others.
    const Ingredient each = ingredient(ingredients[i].itemId, ingredients[i].required);
    if (!each.isEquipment)
      player.Del_item(each.itemId, each.required);
    else if (each.piece && i == 0)
      player.SetBagItemTableId(EQUIP, each.piece->id(), product);
    else if (each.piece)
      player.DeleteBagItem(EQUIP, each.piece->id(), true);
  }
}

// The product is entered only on success, and before onMade, so that the callback already finds it
// in the book map.
void finish(int error, int product, const OnMade& onMade) {
  if (error != ERR_OK) return toastError(error);
  GetPlayer()->AddBookMap(product);
  onMade(product);
}

}  // namespace

std::vector<Ingredient> ingredientsOf(int formulaItemId) {
  // The formula item is not the recipe itself; its linkId names the row. Negative materials in
  // that row are empty slots and are left out.
  const ingredientRecord& formula = GetTable().formula.row(GetTable().item.row(formulaItemId).linkId);
  std::vector<Ingredient> ingredients;
  for (size_t i = 0; i < formula.material.size(); ++i)
    if (formula.material[i] >= 0)
      ingredients.push_back(ingredient(formula.material[i], formula.materialCount[i]));
  return ingredients;
}

bool forge(int bag, uint64_t formulaId, const OnMade& onMade) {
  const DBItem* paper = GetPlayer()->GetBagItem(bag, formulaId);
  const ingredientRecord* recipe =
      paper ? GetTable().formula[GetTable().item.row(tableIdOf(*paper)).linkId] : nullptr;
  if (!recipe) return refuse("not_enough_item");
  const std::vector<Ingredient> ingredients = ingredientsOf(tableIdOf(*paper));
  for (const Ingredient& each : ingredients)
    if (!each.isMet()) return refuse(each.piece ? "equip_level_low" : "not_enough_item");

  // Copied before anything is deleted, as taking the formula can remove the record that `paper`
  // points to.
  const int slot = saturate(paper->bagindex()), product = recipe->product;
  GetPlayer()->Del_item(bag, slot, 1);
  useUp(ingredients, product);
  const auto onReply = [product, onMade](int error) { finish(error, product, onMade); };
  server().UseItem(bag, slot, onReply, keepWaiting);
  return true;
}

bool composePiece(uint64_t pieceId, int universalPieces, const OnMade& onMade) {
  GamePlayer& player = *GetPlayer();
  const DBItem* stack = player.GetBagItem(PIECE, pieceId);
  if (!stack) return refuse("not_enough_item");
  const itemRecord& piece = GetTable().item.row(tableIdOf(*stack));
  const itemRecord* product = GetTable().item[piece.linkId];
  // A piece whose product is missing or belongs to no bag is turned down without a toast.
  if (!product || product->bag < 0) return false;
  if (player.IsBagFull(product->bag)) return refuse("bag_full");
  // Added in 64 bits, so that a large count cannot overflow the sum.
  if (int64_t{player.GetItemCount(piece.id)} + universalPieces < piece.piecesNeeded)
    return refuse("not_enough_item");

  const int slot = saturate(stack->bagindex());
  // The slot that the server is told about is emptied first, and other stacks give the rest. With
  // 30 needed, 5 of them universal, `own` is 25; a slot holding 20 gives 20, and 5 more are taken
  // by item id.
  const int own = piece.piecesNeeded - universalPieces, inSlot = std::min(own, saturate(stack->count()));
  if (universalPieces > 0) player.Del_item(universalPieceFor(piece.quality), universalPieces);
  player.Del_item(PIECE, slot, inSlot);
  player.Del_item(piece.id, own - inSlot);
  const auto onReply = [product = product->id, onMade](const ErrorCodes& error) {
    finish(error, product, onMade);
  };
  server().UsePiece(slot, universalPieces, onReply, keepWaiting);
  return true;
}

}  // namespace game
