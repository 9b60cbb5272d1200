#include "Classes/Object/Player/ModelHelpers.h"

#include "Classes/Object/Player/GamePlayer.h"

namespace game {
namespace {

enum Text { kTextNotEnoughSilver = 1441, kTextNotEnoughGold = 1442 };

}  // namespace

std::string itemName(int itemId) { return GetTable().item.row(itemId).name.utf8(); }

void toastLocal(const char* key) { hook::showToast(TableHelper::GetLocalString(key)); }

void toastNotEnough(int attribute) {
  if (attribute == PDT_MONEY) return toastText(kTextNotEnoughSilver);
  if (attribute == PDT_GOLD) return toastText(kTextNotEnoughGold);
  hook::showToast(itemName(attribute) + TableHelper::GetLocalString("homelayer_not_enough"));
}

int storageLimitOf(int attribute) {
  if (attribute == PDT_WOOD) return GetPlayer()->GetMaxWoodCount();
  return attribute == PDT_STONE ? GetPlayer()->GetMaxStoneCount() : 0;
}

bool affordsOrToast(int attribute, int price) {
  if (GetPlayer()->GetAttribute(attribute) >= price) return true;
  toastNotEnough(attribute);
  return false;
}

void spend(int attribute, int price) {
  GetPlayer()->addAttribute(attribute, -int64_t{price});
  hook::refreshResourceBar();
}

bool payOrToast(int attribute, int price) {
  if (!affordsOrToast(attribute, price)) return false;
  spend(attribute, price);
  return true;
}

}  // namespace game
