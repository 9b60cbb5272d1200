#pragma once

namespace game {

// Opens the system menu, and the pages inside it.
class MenuCreator {
 public:
  MenuCreator() = delete;

  enum MenuType : int {
    kSystemMenu = -1,
    kHelp = 0,
    kHeroBook = 1,
    kAccountBinding = 2,
    kEquipmentBook = 3,
    kExit = 4,
  };

  // All but the menu itself need it to be open.
  static void Create(MenuType type);
  // False for a collection book that the game is built without.
  static bool hasPage(MenuType type);
};

}  // namespace game
