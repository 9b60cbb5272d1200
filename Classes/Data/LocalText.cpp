/*
 * Picks the localized word for a resource attribute by its string key, which localText returns
 * without an entry.
 */
#include "Classes/Data/LocalText.h"

#include "DataContract.pb.h"

namespace game {

std::string resourceName(int attribute) {
  switch (attribute) {
    case PDT_PHYSICAL:
      return localText("physical");
    case PDT_WOOD:
      return localText("wood");
    case PDT_STONE:
      return localText("stone");
    default:
      return "";
  }
}

}  // namespace game
