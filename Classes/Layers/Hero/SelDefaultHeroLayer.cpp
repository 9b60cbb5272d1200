/*
 * Lists the heroes of two bags in a grid, keeps the one tapped as the selection, and opens his
 * card or makes him the default. Opening the page requests both bags one after the other; their
 * arrival, and later each notice of new state, rebuilds the list. Heroes and selection are kept as
 * ids and looked up at each drawing, so they outlast changes in the bags.
 */
#include "Classes/Layers/Hero/SelDefaultHeroLayer.h"

#include "Classes/Core/Hooks/MainScreen.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Layers/Common/Items/BagItem.h"
#include "Classes/Layers/Common/Items/HeroItemNode.h"
#include "Classes/Layers/Common/ResourceBar/HeadUp.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Common/Toolkit/UIComponent.h"
#include "Classes/Layers/Hero/HeroItems.h"
#include "Classes/Layers/Hero/HeroSelectLayer.h"
#include "engine/base/Notices.h"

namespace game {
namespace {

using namespace engine;

constexpr int kTextExplanation = 1827;
constexpr Size kExplanationBox{115, 150};
constexpr int kHeroesInRow = 6;
constexpr float kScale = 1.1f;
constexpr Point kShift{40, -48};

}  // namespace

Ref<SelDefaultHeroLayer> SelDefaultHeroLayer::create(int priority) {
  Ref<SelDefaultHeroLayer> page = make<SelDefaultHeroLayer>(priority);
  page->setScale(kScale);
  // Added to the place that init took from the background, so it has to follow make.
  page->setPosition(page->position() + kShift);
  SetVisible(false);
  return page;
}

bool SelDefaultHeroLayer::init(int priority) {
  Layer::init();
  makeModal(*this, priority);
  addShade(*this);
  const auto background = rows_.add(kBackground);
  setSize(background->size());
  // The page takes over the background's place, which must be read before the background itself is
  // set back to the page's corner.
  setPosition(background->position());
  background->setAnchor({});
  background->setPosition({});
  rows_.add(kTitle);
  rows_.add(kExplanation, {.text = localText(kTextExplanation), .box = kExplanationBox});
  rows_.add(kClose, addMenu(this), {.onTap = [this] { onCloseClick(); }});

  list_ = ListView::create(
      {.size = UIComponent::GetUISize(kListPlace),
       .entrySize = UIComponent::GetUISize(kSlotSize),
       .priority = priority,
       .across = kHeroesInRow},
      [this] { return std::ssize(heroes_); }, [this](Node& entry, int index) { fillEntry(entry, index); });
  // A tap on a row comes first, so one beside its heroes leaves no selection.
  list_->onCellTouched([this] { select(kNone); });
  list_->onEntryTapped([this](int index) { select(heroes_[index]); });
  addAtRow(kListPlace, this, list_);
  rows_.add(kDetails, {.onTap = [this] { touchDetail(); }});
  rows_.add(kMakeDefault, {.onTap = [this] { touchDefault(); }});

  // The second bag is asked for only when the first has come, so the reply that fills the list
  // finds both.
  GetPlayer()->getBagItems(
      HEROUSED, [show = guard(this, [this] { initHero(); })] { GetPlayer()->getBagItems(HERO, show); });
  notices().observe(this, notice::kStateRead, [this] { initHero(); });
  return true;
}

void SelDefaultHeroLayer::initHero() {
  heroes_.clear();
  // The HEROUSED bag comes first in the grid. The selection survives the rebuilding, being an id
  // and not a place in the list.
  readHero(HEROUSED);
  readHero(HERO);
  list_->refresh();
}

void SelDefaultHeroLayer::readHero(int bag) {
  for (const DBItem& hero : GetPlayer()->getBag(bag)->items()) {
    // Both tests must hold: linkId 0 with feedExp 0 is listed, linkId -1 or feedExp 1 is not.
    if (itemRowOf(hero).linkId >= 0 && heroRowOf(hero).feedExp < 1) heroes_.push_back(uuidOf(hero));
  }
}

void SelDefaultHeroLayer::fillEntry(Node& entry, int index) const {
  const auto hero = HeroItemNode::create(ownHero(heroes_[index]));
  if (!hero) return;
  hero->setBattleTag(isOnField(heroes_[index]));
  hero->setDefTag(isDefaultHero(*hero->getItem()));
  if (auto* cell = hero->child<BagItem>(HeroItemNode::kCellTag); cell && heroes_[index] == selected_) {
    cell->setIsChosen(true);
    cell->updateInfo();
  }
  addAt(entry, hero, entry.size().center());
}

void SelDefaultHeroLayer::select(int64_t heroId) {
  selected_ = heroId;
  // Drawing the entries again also takes the mark off the hero selected before.
  list_->refresh();
}

void SelDefaultHeroLayer::touchDetail() const {
  create_heroselectWithitem(ownHero(selected_), touchPriority(), true, true);
}

void SelDefaultHeroLayer::touchDefault() {
  const DBItem* hero = ownHero(selected_);
  // The selected hero may have left the bags meanwhile; the button then does nothing.
  if (!hero) return;
  GetPlayer()->appointDefaultHero(*hero);
  list_->refresh();
}

void SelDefaultHeroLayer::onCloseClick() const { hook::closeMainPage(scene_tag::kDefaultHero); }

}  // namespace game
