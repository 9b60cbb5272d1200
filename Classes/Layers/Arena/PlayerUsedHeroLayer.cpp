/*
 * Shows a lord's heroes as a row of cards on a modal panel that grows with their number. init
 * builds the panel at its full size with an empty list; loadData then copies the heroes and
 * resizes the panel and its parts to fit them, so it has to follow create.
 */
#include "Classes/Layers/Arena/PlayerUsedHeroLayer.h"

#include "Classes/Core/Hooks/Bag.h"
#include "Classes/Layers/Common/Items/HeroCard.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Layers/Hero/HeroSelectLayer.h"
#include "Classes/Object/Fight/Lineup.h"

namespace game {
namespace {

using namespace engine;

constexpr Size kPanelSize{860, 349}, kListSize{840, 290};
constexpr int kHeroesInView = 4;
constexpr float kNarrowestPanel = 0.4f;
constexpr Point kCardCorner{10, 0};
constexpr float kCardScale = 0.9f, kPanelScale = 0.92f;

// One entry of the list.
class PlayerUsedHeroCell : public Node {
 public:
  void setUsedHeroInfo(const FriendInfo& info) {
    const auto card = create_hero_card(kHeroCardRow, tableIdOf(info.hero()), 0, levelOf(info.hero()));
    // Multiplied with the scale that the card comes with, so that one isn't lost.
    card->setScale(card->scaleX() * kCardScale, card->scaleY() * kCardScale);
    card->setPosition(kCardCorner);
    add(card);
  }
};

}  // namespace

bool PlayerUsedHeroLayer::init(int touchPriority) {
  Layer::init();
  makeModal(*this, touchPriority - 1);
  addShade(*this);
  // The panel is wider than the building frame that it lies on.
  setAnchor({0.45, 0.5});
  setScale(kPanelScale);
  background_ = NineSlice::create("ui/layers/SelectFirstHeroLayer/bk.png");
  background_->setSize(kPanelSize);
  addAt(*this, background_, {0, 0}, {0, 0});
  title_ = Sprite::create("ui/layers/GroupLayer/title2.png");
  // An empty node stands in for a missing picture, since loadData moves the title without a test.
  if (!title_) title_ = Node::create();
  addAt(*title_, Sprite::create("ui/layers/GroupLayer/title_zhenrong.png"), title_->size().center());
  background_->add(title_, 1);
  list_ = ListView::create(
      {.size = kListSize,
       .entrySize = {kListSize.width / kHeroesInView, kListSize.height},
       .priority = touchPriority - 1,
       .direction = Direction::Horizontal},
      [this] { return std::ssize(heroes_); },
      [this](Node& entry, int index) {
        const auto cell = make<PlayerUsedHeroCell>();
        cell->setUsedHeroInfo(heroes_[index]);
        entry.add(cell);
      });
  list_->onEntryTapped([this](int index) { showDetails(index); });
  addAt(*background_, list_, kPanelSize.center());
  closeButton_ = Rows(this).add(kCloseRow, background_, {.z = 1, .onTap = [this] { onCloseClick(); }});
  return true;
}

void PlayerUsedHeroLayer::loadData(const LadderTopUserInfo* info) {
  heroes_.assign(info->usedheroinfo().begin(), info->usedheroinfo().end());
  // One hero fills a quarter of the list, 210 of 840, but the panel stops at 0.4 of its width, 344
  // of 860. Two heroes give 420 and 430; six count as four, and the rest scroll.
  const float filled = std::min(static_cast<float>(heroes_.size()) / kHeroesInView, 1.f);
  const Size panel{kPanelSize.width * std::max(filled, kNarrowestPanel), kPanelSize.height};
  background_->setSize(panel);
  // Moves the narrowed panel back to the middle of its full width: at 430 wide it starts at 215.
  background_->setPosition({(kPanelSize.width - panel.width) / 2, 0});
  title_->setPosition({panel.width / 2, panel.height});
  closeButton_->setPosition({panel.width, panel.height});
  list_->setSize({kListSize.width * filled, kListSize.height});
  list_->setPosition(panel.center());
  list_->reload();
}

void PlayerUsedHeroLayer::showDetails(int index) const {
  // The pointers lead into heroes_ and hold until the next loadData.
  create_heroselectWithitem(&heroes_[index].hero(), HeroSelectLayer::kPriority, true, false, &heroes_[index]);
  hook::closeItemDetails();
}

}  // namespace game
