#include "Classes/Object/Player/PlayerAwards.h"

#include "Classes/Core/Hooks/Activity.h"
#include "Classes/Core/Hooks/Common.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/ModelHelpers.h"
#include "engine/base/Log.h"

namespace game {
namespace {

void receiveDraws(const Int32TwoArrayResult& reply) {
  if (reply.error() != ERR_OK) return hook::showError(reply.error());
  const std::vector<int> items(reply.values1().begin(), reply.values1().end());
  const std::vector<int> rows(reply.values2().begin(), reply.values2().end());
  if (!rows.empty()) GetPlayer()->SetExData(PlayerAwards::kAstrologyRowExData, rows.back());
  hook::animateAstrology(items, rows);
}

}  // namespace

AwardList PlayerAwards::Do_Award(const AwardList* awards) {
  if (!awards) return {};
  for (const ItemPair& award : awards->itemlist()) {
    const itemRecord* item = GetTable().item[static_cast<int>(award.type())];
    if (item && isAttributeItem(*item)) GetPlayer()->addAttribute(item->bagMask, award.count());
  }
  return *awards;
}

PlayerAwards::AstrologyResult PlayerAwards::DoAstrology(int kind, int count) {
  const GamePlayer& player = *GetPlayer();
  const int id = player.GetExData(kAstrologyRowExData);
  engine::log(engine::LogLevel::Debug, "player", "Astrologyid=%d", id);
  const astrologyRecord* row = GetTable().astrology[id];
  const maincardRecord* price =
      row ? GetTable().card[kind != 0 ? row->altPriceCard : row->priceCard] : nullptr;
  if (!price) return kAstrologyUnknown;
  if (player.hasExFlag(kAstrologyPaidFlag) &&
      player.GetAttribute(price->costType) < int64_t{price->costAmount} * count) {
    return kAstrologyTooDear;
  }
  if (player.IsBagFull(CARRY)) return kAstrologyBagFull;
  server().DoAstrology(kind, count, receiveDraws);
  return kAstrologySent;
}

}  // namespace game
