#pragma once

#include "Classes/Core/SceneTags.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Hero/GroupLayer.h"
#include "Classes/Layers/Hero/GroupState.h"
#include "Classes/Layers/Hero/HeroItems.h"
#include "Classes/Layers/Hero/HeroTables.h"
#include "tests/support/PlayerGame.h"

namespace game {

// A slot of the hero bag or of the line-up, by which the tests name the scenario's heroes.
struct HeroPlace {
  int bag = -1, slot = -1;

  const DBItem* item() const { return GetPlayer()->GetBagItemByBagIndex(bag, slot); }
  int64_t id() const { return item() ? uuidOf(*item()) : kNone; }
};

// The scenario's lord before his hero screen. His hero bag has slots 0 to 8 filled, the last two with cards
// for experience; heroes that the commands add follow from slot 9 on.
class HeroGame : public PlayerGame {
 public:
  explicit HeroGame(std::initializer_list<std::string_view> commands = {}) : PlayerGame(commands) {
    setPace(Hasty);
    groupState() = {};
  }

  void open(GamePlayer::HeroPage page) {
    GetPlayer()->heroPage = page;
    showOnScene(GroupLayer::create(), scene_z::kPage, scene_tag::kHeroes);
    step();
  }

  // Scrolls the list to that hero and gives the middle of his cell.
  engine::Point listed(HeroPlace place) {
    const auto& heroes = groupState().now_GroupData.heroes();
    const auto index = static_cast<int>(std::ranges::find(heroes, place.id()) - heroes.begin());
    Hero_TableLayer& list = *find<Hero_TableLayer>();
    list.scrollTo(index);
    if (!list.entry(index)) fail("that hero is not listed");
    return list.entry(index)->worldBox().center();
  }
  void tapListed(HeroPlace place) { tap(listed(place)); }

  // Whether this dictionary text was among the toasts since the last look.
  bool toasted(int textId) {
    return std::ranges::count(takeToasts(), TableHelper::GetLocalDictUtf8Content(textId)) > 0;
  }
};

}  // namespace game
