/*
 * Turns a menu type into something on the screen. The system menu goes onto the scene under a tag;
 * the pages and the exit question are then hung on the menu found by that tag, so it has to be
 * opened first. The two collection books come from hooks that may be unset, which hasPage tells
 * before a caller offers them.
 */
#include "Classes/Layers/Login/MenuCreator.h"

#include "Classes/Core/Global.h"
#include "Classes/Core/Hooks/Bag.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Layers/Common/Dialogs/ConfirmDialog.h"
#include "Classes/Layers/Common/Help/HelpLayer.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Login/IDBindLayer.h"
#include "Classes/Layers/Login/MenuLayer.h"

namespace game {
namespace {

using namespace engine;

constexpr int kMenuPriority = 0;
constexpr int kMenuZ = 100;
constexpr int kPagePriority = -2;
constexpr float kExitQuestionRise = 100;

Ref<Node> createPage(MenuCreator::MenuType type) {
  switch (type) {
    case MenuCreator::kHelp:
      return HelpLayer::create(kPagePriority);
    case MenuCreator::kHeroBook:
      return hook::createHeroBook(kPagePriority);
    case MenuCreator::kAccountBinding:
      return IDBindLayer::create(kPagePriority);
    case MenuCreator::kEquipmentBook:
      return hook::createEquipmentBook(kPagePriority);
    default:
      return nullptr;
  }
}

void askForExit(Node& menu) {
  const auto question = ConfirmDialog::create(localText("exit_confirm"), menu.touchPriority() - 1,
                                              [] { global().reloginAtEndOfTick(); });
  question->setPosition(menu.size().center() + Point(0, kExitQuestionRise));
  menu.add(question);
}

}  // namespace

bool MenuCreator::hasPage(MenuType type) {
  // An unset hook means no page. Types without a hook give true, even kSystemMenu and kExit, for
  // which createPage has no page.
  if (type == kHeroBook) return static_cast<bool>(hook::createHeroBook);
  return type != kEquipmentBook || hook::createEquipmentBook;
}

void MenuCreator::Create(MenuType type) {
  if (type == kSystemMenu)
    return showOnScene(MenuLayer::create(kMenuPriority), kMenuZ, scene_tag::kSystemMenu);
  Node* menu = sceneChild(scene_tag::kSystemMenu);
  if (!menu) return;
  if (type == kExit) return askForExit(*menu);
  // The type serves as the page's tag as well, and the page lies one step above the menu's own z.
  menu->add(createPage(type), menu->z() + 1, type);
}

}  // namespace game
