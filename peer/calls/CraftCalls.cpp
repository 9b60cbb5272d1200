/*
 * Turns items into other items: a formula and its materials into a product, pieces into what they
 * compose, a hero into souls and silver. The methods first check the whole price against the bags
 * and only then take anything, because take() and takeItems() are called without a check of their
 * result. owned(), take() and bestPiece() are the shared means of counting and removing materials,
 * and they treat a material as bag stacks, as a player attribute or as single pieces of equipment.
 */
#include "peer/calls/CraftCalls.h"

#include "Classes/Object/Fight/HeroTraining.h"
#include "Classes/Rules/Items.h"
#include "peer/calls/Reply.h"
#include "peer/rules/Items.h"

namespace peer {
namespace {

const game::itemRecord& kindOf(int itemId) { return rowOf(GetTable().item, itemId); }

// The piece that composes this card, or the one that it has evolved from.
const game::itemRecord* soulOf(int card) {
  // All forms of a hero share one id, so an evolved card leads back to the card that the pieces
  // are linked to.
  const int base = game::kFirstHeroCard + game::idInAllForms(card);
  for (const game::itemRecord& item : GetTable().item)
    if (item.type == ITEMPIECE && item.linkId == base) return &item;
  return nullptr;
}

}  // namespace

int64_t CraftCalls::owned(int itemId) {
  const game::itemRecord& kind = kindOf(itemId);
  // An item that belongs to no bag stands for a player attribute, whose number is in bagMask.
  if (!isBag(kind.bag)) return player().attribute(static_cast<PlayerDataType>(kind.bagMask));
  int64_t count = 0;
  for (const DBItem& stack : player().bag(static_cast<PlayerBagType>(kind.bag)).items())
    if (static_cast<int>(stack.tableid()) == itemId) count += stack.count();
  return count;
}

void CraftCalls::take(int itemId, int64_t count) {
  // This must come before the table lookup: UsePiece passes a negative item id with a count of 0
  // when the quality has no universal piece.
  if (count < 1) return;
  const game::itemRecord& kind = kindOf(itemId);
  if (!isBag(kind.bag)) return booked().pay(kind.bagMask, count);
  const auto bag = static_cast<PlayerBagType>(kind.bag);
  // Goes from stack to stack. To take 110 from stacks of 99 and 20, it takes 99, then 11. The
  // stack is searched for anew each round, so the loop relies on takeItems dropping a stack that
  // it has emptied.
  while (count > 0) {
    DBItem* stack =
        findBy(*player().bag(bag).mutable_items(), static_cast<uint32_t>(itemId), &DBItem::tableid);
    if (!stack) return;
    const auto taken = static_cast<uint32_t>(std::min<int64_t>(count, stack->count()));
    player().takeItems(bag, *stack, taken);
    count -= taken;
  }
}

DBItem* CraftCalls::bestPiece(int itemId) {
  DBItem* best = nullptr;
  for (DBItem& piece : *player().bag(EQUIP).mutable_items()) {
    if (static_cast<int>(piece.tableid()) != itemId) continue;
    // Among equals the first in the bag wins, so a check and a later removal pick the same piece
    // as long as the bag is unchanged.
    if (!best || extra(piece, EEDT_ENHANCELEVEL) > extra(*best, EEDT_ENHANCELEVEL)) best = &piece;
  }
  return best;
}

// Of equipment a formula asks for an enhance level, not a count. The first ingredient, if it is equipment,
// becomes the product and keeps its level and its wearer.
int CraftCalls::UseItem(Int bag, Int slot) {
  if (!isBag(bag)) return ERR_INVALID_BAG_TYPE;
  DBItem* paper = player().itemAt(static_cast<PlayerBagType>(bag), slot);
  if (!paper) return ERR_ITEM_DO_NOT_EXIST;
  const game::itemRecord& kind = kindOf(paper->tableid());
  const game::ingredientRecord* formula =
      kind.type == FORMULA ? GetTable().formula.find(kind.linkId) : nullptr;
  if (!formula) return ERR_ARGUMNET_ERROR;
  if (player().attribute(PDT_LEVEL) < kind.useLevel) return ERR_LEVEL_NOT_ENOUGH;
  const auto isEquipment = [](int itemId) { return kindOf(itemId).bag == EQUIP; };
  // Goes through all materials before anything is taken, so a missing one costs the player
  // nothing. Negative ids are unused places in the formula.
  for (size_t i = 0; i < formula->material.size(); ++i) {
    const int material = formula->material[i];
    if (material < 0) continue;
    const DBItem* piece = bestPiece(material);
    // A missing piece counts as -1, not 0, so that a formula asking for level 0 still needs the
    // piece itself.
    const int64_t has = !isEquipment(material) ? owned(material)
                        : piece                ? extra(*piece, EEDT_ENHANCELEVEL)
                                               : -1;
    if (has < formula->materialCount[i]) return ERR_ITEM_DO_NOT_EXIST;
  }

  // The formula lies in the tables, not in the bag, so it can still be read after the paper is
  // gone.
  player().takeItems(static_cast<PlayerBagType>(bag), *paper, 1);
  bool forged = false, first = true;
  for (size_t i = 0; i < formula->material.size(); ++i) {
    const int material = formula->material[i];
    if (material < 0) continue;
    DBItem* piece = bestPiece(material);
    // The exchange clears the mark at the first used material whatever its kind, so equipment that
    // comes second is consumed and not turned into the product.
    if (std::exchange(first, false) && piece) {
      piece->set_tableid(formula->product);
      forged = true;
    } else if (piece) {
      player().removeItem(EQUIP, piece->id());
    } else {
      take(material, formula->materialCount[i]);
    }
  }
  AwardList product;
  if (!forged) addAward(product, formula->product, 1);
  booked().grant(product);
  // A forged piece changed its kind in place and was not in the award, so its new kind is entered
  // here, unless it is already listed.
  auto& everOwned = *player().record.mutable_hadequipid();
  if (forged && !findBy(everOwned, static_cast<uint32_t>(formula->product))) everOwned.Add(formula->product);
  return ERR_OK;
}

ErrorCodes CraftCalls::UsePiece(Int slot, Int universalPieces) {
  DBItem* stack = player().itemAt(PIECE, slot);
  if (!stack) return ERR_ITEM_DO_NOT_EXIST;
  const game::itemRecord& piece = kindOf(stack->tableid());
  const game::itemRecord* product = GetTable().item.find(piece.linkId);
  if (piece.type != ITEMPIECE || !product || !isBag(product->bag) || piece.piecesNeeded < 1 ||
      universalPieces < 0 || universalPieces > game::mostUniversalPieces(piece.piecesNeeded)) {
    return ERR_ARGUMNET_ERROR;
  }
  const int universal = game::universalPieceFor(piece.quality);
  // Without a universal piece for this quality the player counts as having 0, and only a request
  // for 0 passes.
  if (universalPieces > (universal < 0 ? 0 : owned(universal))) return ERR_MASTER_PIECE_NOT_ENOUGH;
  const int own = piece.piecesNeeded - universalPieces;
  if (owned(piece.id) < own) return ERR_HERO_PIECE_NOT_ENOUGH;
  if (player().freeSlots(static_cast<PlayerBagType>(product->bag)) < 1) return ERR_BAG_NEED_ONE;

  // The chosen stack is used first and other stacks cover the rest. With 30 needed and 10
  // universal, 20 are own pieces; a stack of 15 gives 15 and the others 5.
  const uint32_t fromStack = std::min<uint32_t>(own, stack->count());
  player().takeItems(PIECE, *stack, fromStack);
  take(piece.id, own - int64_t{fromStack});
  take(universal, universalPieces);
  AwardList award;
  addAward(award, product->id, 1);
  booked().grant(award);
  return ERR_OK;
}

HeroDecompositionMsg CraftCalls::HeroDecomposition(const long long& heroId) {
  AwardList remains;
  auto reply = replyWith<HeroDecompositionMsg>(decompose(heroId, remains));
  if (reply.error() == ERR_OK) *reply.mutable_items() = remains;
  return reply;
}

// A hero leaves half the souls that compose him, and the silver that he would have sold for.
ErrorCodes CraftCalls::decompose(uint64_t heroId, AwardList& remains) {
  if (player().itemById(HEROUSED, heroId)) return ERR_USED_HERO_CAN_NOT_DECOMPOSITION;
  const DBItem* hero = player().itemById(HERO, heroId);
  if (!hero) return ERR_HERO_NOT_EXIST;
  if (heroId == player().record.defaultheroid()) return ERR_CAN_NOT_DECOMPOSITION_DEFAULT_HERO;
  if (extra(*hero, HEDT_DEFENCE) != PlayerState::kNone) return ERR_CAN_NOT_DECOMPOSITION_GUARD_HERO;
  const game::itemRecord& card = kindOf(hero->tableid());
  if (rowOf(GetTable().hero, card.linkId).decomposable != 1) return ERR_HERO_CAN_NOT_DECOMPOSITION;

  const game::itemRecord* soul = soulOf(card.id);
  // Whole numbers only: a hero composed from 25 souls leaves 12.
  if (soul) addAward(remains, soul->id, soul->piecesNeeded / 2);
  addAward(remains, PDT_MONEY, card.sellPrice * static_cast<int>(extra(*hero, HEDT_LEVEL)));
  // The dice are thrown only if a universal piece exists for this quality. The lower bound of 1
  // avoids a division by zero and makes the find certain.
  if (soul && game::universalPieceFor(soul->quality) >= 0 &&
      world().dice() % std::max(constant(kUniversalPieceOdds), 1) == 0) {
    addAward(remains, game::universalPieceFor(soul->quality), constant(kUniversalPiecesFound));
    remains.mutable_itemlist()->rbegin()->set_bsurprisedrop(1);
  }
  // The level was read above, as the hero's record must not be used after this.
  player().removeItem(HERO, heroId);
  pushed().grant(remains);
  return ERR_OK;
}

}  // namespace peer
