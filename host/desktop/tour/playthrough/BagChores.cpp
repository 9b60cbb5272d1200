/*
 * Carries out the player's chores with the bag, the missions and the friends, at most one job a
 * call. A chore first reads the player's data and the tables and returns false before any tap if
 * there is nothing to do; otherwise it taps through the screens and returns true. The bag chores
 * share one path: tapInBag opens the item, the chore presses its own button, and closeBag leaves.
 * Their loops return after the first hit, since its taps may change the stacks they were listing.
 */
#include "Classes/Core/RowMark.h"
#include "Classes/Layers/Bag/BagLayer.h"
#include "Classes/Layers/Bag/PropDetailsLayer.h"
#include "Classes/Layers/Common/Dialogs/ConfirmDialog.h"
#include "Classes/Layers/Mission/GrowthAward.h"
#include "Classes/Layers/Mission/MissionLayer.h"
#include "Classes/Layers/Mission/MissionModel.h"
#include "Classes/Layers/Social/SNFriendShot.h"
#include "Classes/Layers/Social/SocialNetworkLayer.h"
#include "Classes/Scene/City/MainLayer.h"
#include "engine/ui/Button.h"
#include "host/desktop/tour/playthrough/Chores.h"
#include "host/desktop/tour/playthrough/Hands.h"
#include "host/desktop/tour/playthrough/Roster.h"

namespace desktop {
namespace {

using namespace engine;
using namespace game;

constexpr int kGiftType = 500;
constexpr int kRoomToKeep = 4;
constexpr char kFriendlyLord[] = "水镜先生";

// The grid is asked for only after the tab and, for a sale, the sell button are pressed, so the
// seek runs over the cells that those taps leave on show.
void tapInBag(Hands& hands, BagLayer::Row tab, const DBItem& item, bool toSell = false) {
  hands.press(MainLayer::kBagButton);
  hands.press(tab);
  if (toSell) hands.press(BagLayer::kRowSell);
  hands.press(hands.seek(BagLayer::shown()->grid(), isCellOf(item)));
}

// True in any case, so that a chore can end on it and report that it acted. The loop stops as soon
// as the bag is gone, and after two taps at the latest.
bool closeBag(Hands& hands) {
  hands.sitThrough();
  // The first tap may only close the details of what is left of the stack.
  for (int taps = 0; BagLayer::shown() && taps < 2; ++taps) hands.press(BagLayer::kRowClose);
  return true;
}

// Food waits until his stamina is spent.
bool isWanted(const itemRecord& gift) {
  constexpr int kTired = 8;
  // Only the first entry counts. If that is stamina, the gift is opened at 7 points held but not
  // at 8; other gifts are wanted at once.
  const auto& contents = GetTable().giftContents.row(gift.linkId).entryItem;
  return contents[0] != PDT_PHYSICAL || held(PDT_PHYSICAL) < kTired;
}

}  // namespace

bool openGifts(Hands& hands) {
  for (const DBItem& stack : itemsIn(CARRY)) {
    const itemRecord& gift = itemRowOf(stack);
    // The type is tested first, so linkId is looked up among the gift contents for gifts alone.
    if (gift.type != kGiftType || gift.useLevel > GetPlayer()->level() || !isWanted(gift) ||
        GetPlayer()->canUseGift(CARRY, slotOf(stack)).reason != GiftCheck::kUsable)
      continue;
    tapInBag(hands, BagLayer::kRowItemTab, stack);
    hands.press(PropDetailsLayer::kRowUse);
    return closeBag(hands);
  }
  return false;
}

bool composeHero(Hands& hands) {
  for (const DBItem& souls : itemsIn(PIECE)) {
    const int needed = itemRowOf(souls).piecesNeeded;
    // Without the first test a row that needs 0 pieces would pass with any stack. Where 30 are
    // needed, 29 are passed over.
    if (needed < 1 || static_cast<int>(souls.count()) < needed || GetPlayer()->IsBagFull(HERO)) continue;
    tapInBag(hands, BagLayer::kRowSoulTab, souls);
    hands.press(PropDetailsLayer::kRowCompose);
    return closeBag(hands);
  }
  return false;
}

bool sellSpares(Hands& hands) {
  std::vector<DBItem> pieces = itemsIn(EQUIP);
  // A piece that a hero wears is no spare.
  std::erase_if(pieces, [](const DBItem& piece) { return itemExData(piece, EEDT_HERO) != kNone; });
  // Lowest quality first, so front() is the piece to part with; equal ones keep the order of the
  // bag.
  std::ranges::stable_sort(pieces, {}, [](const DBItem& piece) { return itemRowOf(piece).quality; });
  for (const auto& [bag, tab, spares] : {std::tuple(EQUIP, BagLayer::kRowEquipmentTab, pieces),
                                         std::tuple(HERO, BagLayer::kRowHeroTab, spareCards())}) {
    // Four free places are enough and three are not. A full bag without spares is passed over too,
    // so the cards still get their turn.
    if (GetPlayer()->GetBagSpaceCount(bag) >= kRoomToKeep || spares.empty()) continue;
    tapInBag(hands, tab, spares.front(), true);
    hands.pressWidget("ok_button");
    return closeBag(hands);
  }
  return false;
}

bool claimGrowthAward(Hands& hands) {
  if (std::ranges::none_of(MissionModel::ofType(kGrowthAwardType), &MissionModel::completed)) return false;
  hands.goToCity();
  hands.press(MainLayer::kMissionButton);
  hands.press(MissionLayer::kGrowthButton);
  // The seek must skip claim buttons that are disabled, as other awards may not be due yet.
  const auto isClaimable = [](Node& node) {
    return isFromRow(node, GrowthAward::kClaim) && as<Button>(&node)->isEnabled();
  };
  hands.press(hands.seek(*shownBelow<ListView>(hands.tour.await<GrowthAward>()), isClaimable));
  if (hands.tour.find<ConfirmDialog>()) hands.press("确定");
  hands.sitThrough();
  hands.press(MissionLayer::kClose);
  return true;
}

bool takeMail(Hands& hands) {
  for (const Email& mail : GetPlayer()->getMailList().mails()) {
    if (mail.attachments().objects().empty()) continue;
    // A copy, so that the press below does not depend on the mail's entry once the screens are
    // running.
    const std::string title = mail.title();
    hands.goToCity();
    hands.press(MainLayer::kSocialButton);
    hands.press(SocialNetworkLayer::kMailTab);
    hands.press(title);
    hands.press("领取附件");
    hands.sitThrough();
    hands.press("返回");
    hands.press(SocialNetworkLayer::kClose);
    return true;
  }
  return false;
}

bool sendGift(Hands& hands) {
  constexpr int kSociableLevel = 20;
  if (GetPlayer()->level() < kSociableLevel || GetPlayer()->GetExData(DaySendPhysical) > 0) return false;
  hands.goToCity();
  hands.press(MainLayer::kSocialButton);
  // Without a friend there is nobody to send to, so he first looks one up by name and adds him.
  if (GetPlayer()->GetFriendsCount() == 0) {
    hands.press("添加好友");
    hands.tour.write("输入主公名号", kFriendlyLord);
    hands.press("搜索");
    hands.press(SNFriendShot::kAdd);
    hands.press("添加好友");
  }
  hands.press(SNFriendShot::kSend);
  hands.sitThrough();
  hands.press(SocialNetworkLayer::kClose);
  return true;
}

}  // namespace desktop
