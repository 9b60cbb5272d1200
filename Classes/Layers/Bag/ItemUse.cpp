/*
 * Carries out what a bag item is used for: forging by a formula, composing pieces, and starting
 * one of two games. forge() and composePiece() check everything first, then take the cost from the
 * local bags, and only then send the request. A refusal in the reply leads to refetch(), which
 * replaces the bags that were changed too early. startGame() goes the other way round and takes
 * the item once the server has accepted. Slots are looked up by uuid just before use.
 */
#include "Classes/Layers/Bag/ItemUse.h"

#include "Classes/Core/Hooks/Activity.h"
#include "Classes/Core/Hooks/Bag.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Common/FlyItemLayer.h"
#include "Classes/Layers/Common/LogLayer.h"
#include "Classes/Layers/Common/Reply.h"
#include "Classes/Layers/Share/ShareToFriendLayer.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/ModelHelpers.h"

namespace game {
namespace {

void toast(const char* key) { LogLayer::create_txt(TableHelper::GetLocalString(key)); }

bool refuse(const char* key) {
  toast(key);
  return false;
}

int enhanceLevelOf(const DBItem* piece) {
  return std::max(saturate(PlayerBags::GetItemExData(piece, EEDT_ENHANCELEVEL)), 0);
}

Ingredient ingredient(int itemId, int required) {
  std::vector<DBItem*> stacks;
  if (GetTable().item.row(itemId).bag != EQUIP)
    return {itemId, false, required, GetPlayer()->GetItemCount(itemId), nullptr};
  GetPlayer()->GetItemsByItemID(itemId, stacks);
  // Equipment is judged by its best piece and not by number: with levels 3, 7 and 7 the first 7 is
  // taken, and `owned` is 7.
  const DBItem* best = stacks.empty() ? nullptr : *std::ranges::max_element(stacks, {}, enhanceLevelOf);
  return {itemId, true, required, enhanceLevelOf(best), best};
}

// A push may have moved the item since its panel opened. -1 when it is gone.
int slotNow(const PropDetails& item) {
  const DBItem* held = GetPlayer()->GetBagItem(item.bagType, item.uuid);
  return held ? saturate(held->bagindex()) : -1;
}

void refetch(std::initializer_list<PlayerBagType> bags) {
  for (const PlayerBagType bag : bags) {
    GetPlayer()->SetUpdateBag(bag, true);
    GetPlayer()->RequestBagInfo(bag, [] { hook::reloadBag(); });
  }
}

// Relies on the details panel having put its icon into this group under the same tag: only the id
// is exchanged here, so the product flies from that entry.
void celebrate(int product, const char* key) {
  ShareToFriendLayer::shareItem(product);
  const auto flying = FlyItemLayer::shareFly();
  FlyItemGroup& group = flying->getGroup(kDetailsFlyGroup);
  group.setItemId(kDetailsFlyTag, product);
  group.flyItemByTag(kDetailsFlyTag);
  hook::reloadBag();
  toast(key);
}

// The first value is handed over by itself and the rest as a list: 7, 1, 2 becomes start(7, {1,
// 2}). An accepted reply without values still costs the item, but starts nothing.
void onGameDealt(const PropDetails& item, const Int32ArrayResult& reply) {
  if (!acceptedOrToast(reply.error())) return;
  GetPlayer()->Del_item(item.bagType, slotNow(item), 1);
  hook::reloadBag();
  const auto& values = reply.data().values();
  if (values.empty()) return;
  const auto& start = item.itemType == kPairsGameItem ? hook::startHeroDouble : hook::startHeroBird;
  start(values[0], std::vector<int>(values.begin() + 1, values.end()));
}

}  // namespace

// A negative material is an unused place in the recipe and is skipped, so an index in the result
// can differ from the one in the table.
std::vector<Ingredient> ingredientsOf(int formulaItemId) {
  const ingredientRecord& formula = GetTable().formula.row(GetTable().item.row(formulaItemId).linkId);
  std::vector<Ingredient> ingredients;
  for (size_t i = 0; i < formula.material.size(); ++i)
    if (formula.material[i] >= 0)
      ingredients.push_back(ingredient(formula.material[i], formula.materialCount[i]));
  return ingredients;
}

// The slot is read before the formula is taken, because afterwards its uuid may no longer be found
// and the server must still be told where it lay.
bool forge(const PropDetails& formula) {
  const ingredientRecord* recipe = GetTable().formula[GetTable().item.row(formula.itemId).linkId];
  const int slot = slotNow(formula);
  if (!recipe || slot < 0) return refuse("not_enough_item");
  const std::vector<Ingredient> ingredients = ingredientsOf(formula.itemId);
  for (const Ingredient& each : ingredients)
    if (!each.isMet()) return refuse(each.piece ? "equip_level_low" : "not_enough_item");

  GamePlayer& player = *GetPlayer();
  const int product = recipe->product;
  player.Del_item(formula.bagType, slot, 1);
  // When the first ingredient is equipment, its record is not deleted but turned into the product,
  // by changing its table id. Equipment further down the list is deleted.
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
  hook::reloadBag();
  const auto onReply = [product](int error) {
    if (!acceptedOrToast(error)) {
      GetPlayer()->RequestAttribute();
      return refetch({EQUIP, CARRY});
    }
    GetPlayer()->AddBookMap(product);
    celebrate(product, "equiplevelupsuccess");
  };
  server().UseItem(formula.bagType, slot, onReply, keepWaiting);
  return true;
}

bool composePiece(const PropDetails& piece, int universalPieces) {
  GamePlayer& player = *GetPlayer();
  const itemRecord* product = GetTable().item[GetTable().item.row(piece.itemId).linkId];
  if (!product || product->bag < 0) return false;
  if (player.IsBagFull(product->bag)) return refuse("bag_full");
  const int slot = slotNow(piece);
  if (slot < 0 || player.GetItemCount(piece.itemId) + universalPieces < piece.needed)
    return refuse("not_enough_item");

  if (universalPieces > 0) player.Del_item(piece.universalPiece(), universalPieces);
  const int own = piece.needed - universalPieces;
  // The tapped stack is used up first. With 30 needed, 10 of them universal, and 15 in this slot,
  // 15 come from the slot and the other 5 from any stack of the same id.
  const int inSlot = std::min(own, saturate(player.GetBagItem(piece.bagType, piece.uuid)->count()));
  player.Del_item(piece.bagType, slot, inSlot);
  player.Del_item(piece.itemId, own - inSlot);
  hook::reloadBag();
  const auto onReply = [product = product->id](const ErrorCodes& error) {
    if (acceptedOrToast(error))
      celebrate(product, "piececomposesuccess");
    else
      refetch({PIECE});
  };
  server().UsePiece(slot, universalPieces, onReply, keepWaiting);
  return true;
}

void startGame(const PropDetails& item) {
  // The item is copied into the callback, as the caller's details may be gone when the reply
  // comes.
  const auto onReply = [item](const Int32ArrayResult& reply) { onGameDealt(item, reply); };
  const auto uuid = static_cast<uint64_t>(item.uuid);
  if (item.itemType == kPairsGameItem)
    server().UseDuiduiPeng(item.bagType, slotNow(item), uuid, onReply);
  else
    server().UseHeroBird(item.bagType, slotNow(item), uuid, onReply);
}

}  // namespace game
