/*
 * Guards and books payments from the player's attributes. `mayPay` asks whether paying is possible
 * at all, `affordsOrToast` adds the price, and `payOrToast` also takes it. A caller with further
 * checks of its own uses `affordsOrToast` first and `spend` once they have passed.
 */
#include "Classes/Object/Player/Payment.h"

#include "Classes/Core/Global.h"
#include "Classes/Core/Hooks/Common.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/ModelHelpers.h"

namespace game {
namespace {

enum Text { kTextNotEnoughSilver = 1441, kTextNotEnoughGold = 1442 };

}  // namespace

void toastNotEnough(int attribute) {
  if (attribute == PDT_MONEY) return toast(kTextNotEnoughSilver);
  if (attribute == PDT_GOLD) return toast(kTextNotEnoughGold);
  toast(itemName(attribute) + localText("homelayer_not_enough"));
}

bool mayPay(int item) {
  StateReader& reader = GetPlayer()->stateReader;
  // While the outcome of an earlier deed is open, this one is neither noted nor sent.
  if (reader.isOutcomeOpen()) {
    toast(localText("payment_is_open"));
    return false;
  }
  // What is sent now might reach the server before the new sign-in, or long after it.
  if (!global().isSignedIn()) {
    toast(localText("payment_needs_the_server"));
    return false;
  }
  // Noted only when both obstacles are out of the way, so a refused try leaves no trace.
  reader.notePayment(item);
  return true;
}

bool affordsOrToast(int attribute, int price) {
  if (!mayPay()) return false;
  if (GetPlayer()->GetAttribute(attribute) >= price) return true;
  toastNotEnough(attribute);
  return false;
}

void spend(int attribute, int price) {
  // Widened before the sign is turned, as the lowest int has no positive counterpart.
  GetPlayer()->addAttribute(attribute, -int64_t{price});
  hook::refreshResourceBar();
}

bool payOrToast(int attribute, int price) {
  if (!affordsOrToast(attribute, price)) return false;
  spend(attribute, price);
  return true;
}

}  // namespace game
