#pragma once

#include <string>

#include "engine/draw/Label.h"
#include "engine/scene/Action.h"

namespace game {

// The colour of a price that the player cannot pay.
inline constexpr engine::Color kLackingColor{255, 0, 0};
inline constexpr char kClockIcon[] = "ui/layers/HomeLayer/clockIcon.png";

// What the city's screens share: times in words, descriptions, and what happens when something is lacking.
class HomeLayerHelper {
 public:
  HomeLayerHelper() = delete;

  // A duration in its two largest units.
  static std::string getTimeString(int seconds);
  // Builds the label of that component row into `parent`, with the building's description, 400 wide.
  static engine::Ref<engine::Label> CreateBuildingDesc(int tableId, int componentId, engine::Object* target,
                                                       engine::Node* parent);

  // When the PlayerBagType has fewer free cells, the player is told and offered to go there.
  static bool checkBagSpace(int bagType, int needed);
  // Fetches the bag again.
  static void initBag(int bagType);

  // Offers wood, stone or builder strength for gold; nothing for another PlayerDataType.
  static void notifyBuyNeedResource(int attribute, int missing);
  // Tells the player that his stores are too small for it.
  static void notifyResourcesLimit(int attribute);
  // The gold for the day's first `count` points of builder strength, by a row of the consumption table.
  static int GetBuyTiliNeedGold(int consumptionId, int count);

  // Plays that part of the pictures "name_1.png" to "name_<count>.png".
  static engine::Action createAnimateByImageName(std::string_view name, int count, float delay,
                                                 engine::Rect rect);
};

// The file of an item's icon.
const char* itemIconPath(int itemId);

// Whether wood or stone would have to exceed the storage limit to pay this amount.
bool exceedsStorage(int attribute, int amount);
}  // namespace game
