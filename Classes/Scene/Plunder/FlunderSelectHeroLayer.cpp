/*
 * Lets the player drag the heroes of his line-up onto the edge of a city grid and reports the
 * cells they stand on. An Offer ties each hero's icon to the unit placed for him, and that link
 * decides whether the icon is enabled. A touch takes hold of a unit or an icon, moving it shifts a
 * loose dragged unit, and the release turns that into a placed one or drops it. The end of a touch
 * runs through endDrag(), which resets the shared drag state.
 */
#include "Classes/Scene/Plunder/FlunderSelectHeroLayer.h"

#include "Classes/Core/NoticeNames.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Common/Maps/BuildingPicture.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Unit/BuildNode.h"
#include "Classes/Rules/Kinds.h"
#include "Classes/Rules/Raids.h"
#include "engine/base/Notices.h"

namespace game {
namespace {

using namespace engine;

enum Text { kTextRiderTip = 1880, kTextRangedTip = 1881 };
enum Z { kPlacedZ = 0, kDraggedZ = 1, kOverlayZ = 100 };
constexpr Size kHeroSize{kRaiderCells * kCityCell, kRaiderCells* kCityCell};
constexpr int kHeroPanels = 2, kSlotsPerPanel = 4;
static_assert(kHeroPanels * kSlotsPerPanel == kMostFormationHeroes);

// The ring is as wide as a hero, so one set against the edge stands wholly on marked tiles.
bool isInRing(int row, int col) {
  return row < kRaiderCells || row >= MaxCityRow - kRaiderCells || col < kRaiderCells ||
         col >= MaxCityCol - kRaiderCells;
}

// Squares that only touch do not overlap: with size 2, rows 0 and 2 fail on 2 < 0 + 2.
bool overlap(GridPos first, int firstSize, GridPos second, int secondSize) {
  return first.row < second.row + secondSize && second.row < first.row + firstSize &&
         first.col < second.col + secondSize && second.col < first.col + firstSize;
}

GridPos cellOf(const Hero& unit) { return {unit.getRow(), unit.getCol()}; }

std::string tipFor(int heroId) {
  const int troop = GetTable().hero.row(heroId).troopType;
  if (troop == kRiders) return localText(kTextRiderTip);
  return troop == kArchers || troop == kSages ? localText(kTextRangedTip) : "";
}

}  // namespace

FlunderSelectHeroLayer::FlunderSelectHeroLayer() = default;
FlunderSelectHeroLayer::~FlunderSelectHeroLayer() = default;

bool FlunderSelectHeroLayer::init(Node* container, int priority) {
  Layer::init();
  setTouchPriority(priority);
  setTouch(TouchMode::Single);
  container_ = container;
  layout_ = LayoutLayer::create("ui/layers/PlunderLayer/plunder_select_hero_fight_layer.json");
  add(layout_);
  // The overlay has the container's size, so its points are grid points. It hangs on the
  // container, not on this layer, and stays there when the layer is removed.
  overlay_ = Node::create();
  overlay_->setSize(container->size());
  container->add(overlay_, kOverlayZ);
  markRing();
  offerHeroes();
  notices().observe(this, notice::kStateRead, [this] {
    // selected_ is an index into the offers that are rebuilt next, so a drag must end first.
    endDrag();
    offerHeroes();
  });
  return true;
}

void FlunderSelectHeroLayer::addBeginFightTouchEventListener(std::function<void()> listener) {
  layout_->onClick("begin_fight_button", std::move(listener));
}

void FlunderSelectHeroLayer::addEndFightTouchEventListener(std::function<void()> listener) {
  layout_->onClick("end_fight_button", std::move(listener));
}

// Placed units pass to the new offer with the same item id. Empty slots add no offer, so an index
// into offers_ counts heroes, not slots.
void FlunderSelectHeroLayer::offerHeroes() {
  std::vector<Offer> before = std::exchange(offers_, {});
  for (const Offer& offer : before) offer.icon->remove();
  for (int index = 0; index < kMostFormationHeroes; ++index) {
    const std::string number = std::to_string(index + 1);
    Widget& tip = layout_->widget("tip_panel_" + number);
    tip.setVisible(false);
    const DBItem* card = GetPlayer()->GetBagItem(HEROUSED, index);
    const int heroId = card ? linkedId(tableIdOf(*card)) : kNone;
    layout_->setText("tip_label_" + number, tipFor(heroId));
    if (!card) continue;

    // Slots fill each panel from the top down: slot 5 is the second in panel 2, at 1 - 1.5 / 4 =
    // 0.625 of its height.
    Widget& panel = layout_->widget("hero_select_panel_" + std::to_string(index / kSlotsPerPanel + 1));
    const Size room = panel.size();
    const auto icon = ItemNode::create(tableIdOf(*card));
    stretchTo(*icon, {room.width, room.width});
    addAt(panel, icon, {room.width / 2, room.height * (1 - (index % kSlotsPerPanel + 0.5) / kSlotsPerPanel)});
    const auto old = std::ranges::find(before, card->id(), &Offer::itemId);
    offers_.push_back({card->id(), heroId, icon, Ref<Node>(&tip),
                       old == before.end() ? nullptr : std::exchange(old->placed, nullptr)});
  }
  // Units that were handed on are null here; the rest belong to heroes who left the line-up.
  for (const Offer& gone : before)
    if (gone.placed) gone.placed->remove();
  refrshHeroItemNodesStatus();
}

void FlunderSelectHeroLayer::markRing() {
  const auto ring = Node::create();
  overlay_->add(ring, kPlacedZ - 1);
  for (int row = 0; row < MaxCityRow; ++row) {
    for (int col = 0; col < MaxCityCol; ++col) {
      const auto tile = isInRing(row, col) ? Sprite::create("ui/layers/HomeLayer/BuildActBkg.png") : nullptr;
      if (!tile) continue;
      stretchTo(*tile, {kCityCell, kCityCell});
      addAt(*ring, tile, getCellOrigin(row, col), {0, 0});
    }
  }
  conflictMarker_ = Sprite::create("ui/layers/HomeLayer/BuildConfilictBkg.png");
  // An empty node replaces a missing picture, so the drag code can use the marker without a null
  // check.
  if (!conflictMarker_) conflictMarker_ = Node::create();
  stretchTo(*conflictMarker_, kHeroSize);
  conflictMarker_->setVisible(false);
  overlay_->add(conflictMarker_, kDraggedZ);
}

// A hero in hand counts as not placed, since lifting him cleared his offer.
std::vector<int> FlunderSelectHeroLayer::getFightHeroRowCols() const {
  std::vector<int> keys;
  for (const Offer& offer : offers_) keys.push_back(offer.placed ? cellKey(cellOf(*offer.placed)) : kNone);
  return keys;
}

// Other heroes do not block a cell, because place() takes them off the field.
bool FlunderSelectHeroLayer::canPlaceHero(int row, int col) const {
  constexpr int kLastRow = MaxCityRow - kRaiderCells, kLastColumn = MaxCityCol - kRaiderCells;
  if (row < 0 || row > kLastRow || col < 0 || col > kLastColumn || !container_) return false;
  // The square must lie against an edge. In a middle column row 0 passes, but row 1 fails, as its
  // lower half would leave the ring.
  if (row != 0 && row != kLastRow && col != 0 && col != kLastColumn) return false;
  return std::ranges::none_of(container_->children(), [&](const Ref<Node>& child) {
    const auto* building = as<BuildNode>(child.get());
    return building &&
           overlap({row, col}, kRaiderCells, cellOf(*building), footprintCells(building->getBuildingId()));
  });
}

bool FlunderSelectHeroLayer::isOnGrid(int row, int col) {
  return row >= 0 && row < MaxCityRow && col >= 0 && col < MaxCityCol;
}

// Rows count from the top while y grows upward, hence the flip. Negative points are refused first
// because the cast cuts toward zero and would turn -0.5 into cell 0.
GridPos FlunderSelectHeroLayer::convertPointToRowAndCol(Point point) {
  if (point.x < 0 || point.y < 0 || point.x >= kCityGridSize.width || point.y >= kCityGridSize.height)
    return kOffGrid;
  return {MaxCityRow - 1 - static_cast<int>(point.y / kCityCell), static_cast<int>(point.x / kCityCell)};
}

GridPos FlunderSelectHeroLayer::convertTouchToRowAndCol(const Touch& touch) const {
  return convertPointToRowAndCol(touch.in(overlay_));
}

Point FlunderSelectHeroLayer::getCellOrigin(int row, int col) {
  return {col * kCityCell, (MaxCityRow - 1 - row) * kCityCell};
}

Ref<Hero> FlunderSelectHeroLayer::createHeroNode(const Offer& offer, int row, int col) const {
  const auto unit = Hero::create(offer.heroId);
  stretchTo(*unit, kHeroSize);
  // place() and cellOfDragged() rely on the position being the middle of the square.
  unit->setAnchor({0.5, 0.5});
  unit->setRow(row);
  unit->setCol(col);
  return unit;
}

// Half a cell left and up from the middle is the centre of the upper left cell, so the hero snaps
// to the nearest one.
GridPos FlunderSelectHeroLayer::cellOfDragged() const {
  return convertPointToRowAndCol(dragged_->position() + Point{-kCityCell / 2, kCityCell / 2});
}

bool FlunderSelectHeroLayer::onTouchBegan(Touch& touch) {
  // A second finger is claimed but has no effect, as the other handlers compare its id with
  // finger_.
  if (finger_) return true;
  for (int index = 0; index < std::ssize(offers_); ++index) {
    Offer& offer = offers_[index];
    if (!offer.placed || !offer.placed->isHitAt(touch.location)) continue;
    // From here on he is off the field: a bad drop or a cancelled touch removes him, while a mere
    // tap sets him down again in the same cell.
    dragged_ = std::exchange(offer.placed, nullptr);
    dragged_->setZ(kDraggedZ);
    selected_ = index;
    finger_ = touch.id;
    return true;
  }
  for (int index = 0; index < std::ssize(offers_); ++index) {
    const Offer& offer = offers_[index];
    if (!offer.icon->isHitAt(touch.location)) continue;
    offer.tip->setVisible(true);
    // The icon of a placed hero still shows its tip but selects nobody, so moving the finger drags
    // nothing.
    if (offer.icon->getEnabled()) selected_ = index;
    finger_ = touch.id;
    return true;
  }
  return false;
}

void FlunderSelectHeroLayer::onTouchMoved(Touch& touch) {
  if (finger_ != touch.id) return;
  hideTips();
  if (!selected_) return;
  if (dragged_) {
    // Adding the finger's step in overlay units keeps the grip under the finger at any scale of
    // the battlefield.
    dragged_->setPosition(dragged_->position() + touch.in(overlay_)-overlay_->toLocal(touch.previous));
  } else {
    // Created on the first move, so a tap on an icon shows just the tip.
    dragged_ = createHeroNode(offers_[*selected_], kOffGrid.row, kOffGrid.col);
    dragged_->setPosition(touch.in(overlay_));
    overlay_->add(dragged_, kDraggedZ);
  }
  const GridPos cell = cellOfDragged();
  conflictMarker_->setVisible(!canPlaceHero(cell.row, cell.col));
  conflictMarker_->setPosition(dragged_->position());
}

// The drop is judged before the clean-up, which removes the dragged unit and clears selected_.
void FlunderSelectHeroLayer::onTouchEnded(Touch& touch) {
  if (finger_ == touch.id && dragged_) {
    const GridPos cell = cellOfDragged();
    if (canPlaceHero(cell.row, cell.col)) place(offers_[*selected_], cell);
  }
  onTouchCancelled(touch);
}

// Builds a new unit for the cell; endDrag() then removes the dragged one and enables the icons of
// heroes pushed off here.
void FlunderSelectHeroLayer::place(Offer& offer, GridPos cell) {
  for (Offer& other : offers_) {
    if (other.placed && overlap(cell, kRaiderCells, cellOf(*other.placed), kRaiderCells))
      std::exchange(other.placed, nullptr)->remove();
  }
  offer.placed = createHeroNode(offer, cell.row, cell.col);
  // The lower left corner of the upper left cell, moved one cell to the right, is the middle of
  // the two by two square.
  offer.placed->setPosition(getCellOrigin(cell.row, cell.col) + Point{kCityCell, 0});
  overlay_->add(offer.placed, kPlacedZ);
}

void FlunderSelectHeroLayer::onTouchCancelled(Touch& touch) {
  if (finger_ == touch.id) endDrag();
}

void FlunderSelectHeroLayer::endDrag() {
  conflictMarker_->setVisible(false);
  if (dragged_) std::exchange(dragged_, nullptr)->remove();
  finger_ = selected_ = std::nullopt;
  refrshHeroItemNodesStatus();
  hideTips();
}

void FlunderSelectHeroLayer::refrshHeroItemNodesStatus() {
  for (const Offer& offer : offers_) offer.icon->setEnabled(!offer.placed);
}

void FlunderSelectHeroLayer::hideTips() {
  for (const Offer& offer : offers_) offer.tip->setVisible(false);
}

}  // namespace game
