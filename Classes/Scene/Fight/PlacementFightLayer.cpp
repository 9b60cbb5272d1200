/*
 * Lets the player put heroes on free cells between the rounds of a fight and pay for them with
 * points. After a round of an unfinished fight the base class is held back and the panel opens;
 * drags then fill placements_ and placingOrder_, which always change together. NextRound turns
 * them into reinforcements, has the next round computed and only then lets the base class go on. A
 * hero is known by the slot of its candidate, a place on the field by its cell key.
 */
#include "Classes/Scene/Fight/PlacementFightLayer.h"

#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Layers/Common/Items/HeroItemNode.h"
#include "Classes/Layers/Common/Items/ItemIcon.h"
#include "Classes/Layers/Common/Maps/BuildingPicture.h"
#include "Classes/Layers/Common/Toolkit/Handlers.h"
#include "Classes/Layers/Common/Toolkit/ProgressBarNode.h"
#include "Classes/Object/Fight/Lineup.h"
#include "engine/base/Notices.h"
#include "engine/scene/Actions.h"

namespace game {
namespace {

namespace act = engine::act;
using engine::Point;
using engine::Ref;
using engine::Touch;

enum Text { kTextPointsOfMost = 1450, kTextNoPointsLeft = 2125 };
constexpr char kBarPicture[] = "ui/layers/HomeLayer/progess.png";
constexpr char kBarBackground[] = "ui/layers/HomeLayer/progressBK.png";
constexpr int kBarCap = 8;
constexpr float kFreeCellIconSide = 96;

constexpr int kResourceTextTag = 8889;
constexpr int kPriceTag = 100;
constexpr int kDraggedZ = 1000, kDraggedTag = 1000;
// A selection from here on is the key of a cell.
constexpr int kFirstCellKey = 1000;

constexpr float kSlide = 120;
constexpr double kSlideSeconds = 0.5;
constexpr int kPanelSlots = 8;
constexpr float kSlotWidth = 80, kSlotScale = 0.8f;
constexpr Point kFirstSlot{24, 3};

// Both kinds of fight share the panel's row.
const Handlers<PlacementFightLayer> handlers{
    {"StarFightLayer::NextRound_Button", &PlacementFightLayer::NextRound_Button}};

}  // namespace

PlacementFightLayer::PlacementFightLayer() = default;
PlacementFightLayer::~PlacementFightLayer() = default;

void PlacementFightLayer::initWithFight(int stageId, std::shared_ptr<Fight_Base> fight,
                                        std::function<void()> onEnd) {
  // Must come first, since the result below is filled from this fight's record.
  fight_ = std::move(fight);
  FubenResult result;
  *result.mutable_fightreturn() = fight_->record;
  FightLayer::init(stageId, &result, [onEnd = std::move(onEnd)](int, bool) { onEnd(); });
}

void PlacementFightLayer::roundComplete(int round) {
  // Kept for NextRound, which reports this round to the base class once the placing is done.
  playedRound_ = round;
  fight_->finished() ? FightLayer::roundComplete(round) : showUI();
}

void PlacementFightLayer::NextRound_Button() {
  if (!isPlacing()) return;
  engine::notices().post(notice::kGuideClose);
  engine::notices().post(notice::kFightContinue);
  // Closes the panel but leaves candidates_ and placements_, which NextRound still reads.
  CancelUI();
  NextRound();
}

void PlacementFightLayer::NextRound() {
  std::vector<Reinforcement> placed;
  // Follows the order in which the heroes were placed, not the order of the cell keys.
  for (int key : placingOrder_) {
    const Candidate& hero = *candidate(placements_.at(key).slot);
    // An owned hero is passed as a pointer into candidates_, so that list must stay unchanged
    // until computeRound is done.
    placed.push_back(
        {linkedId(tableIdOf(hero.card)), hero.level, cellOfKey(key), hero.owned ? &hero.card : nullptr});
  }
  // Worked out before CleanHero, which empties the placements and with them the cost. With 10
  // points and a cost of 7, 3 are left; storing the 3 before cleaning would make UpdateCost take
  // off the 7 again and show -4.
  const int left = resource_ - GetNeedCost();
  CleanHero();
  SetResCount(left, mostResource_);
  computeRound(placed);
  // The base class must find the new round in the record when it goes on.
  setRecord(fight_->record);
  FightLayer::roundComplete(playedRound_);
}

// ---- The panel

void PlacementFightLayer::openPanel(std::vector<Candidate> candidates) {
  hideActingUnit();
  showInfo(" ");
  candidates_ = std::move(candidates);
  // Candidates beyond the eighth are dropped, as the row has no room for them.
  if (std::ssize(candidates_) > kPanelSlots) candidates_.resize(kPanelSlots);
  panel_ = rows_.add(kPanel, {.z = 1, .tag = kPlacementPanelTag});
  // Remembers the resting place, so that CancelUI can send the panel back there even from the
  // middle of its slide.
  panel_->setValue(panel_->position());
  // The cells are marked only when the panel has arrived. Until then freeCells_ is empty and
  // AddHero turns every drop away.
  panel_->run(act::seq{act::moveBy(kSlideSeconds, {0, kSlide}),
                       act::call(engine::guard(this, [this] { markFreeCells(); }))});
  layOutCandidates();
  showProgress();
  slideProgress(true);
  // Needed although showProgress also updates: that returns early when the bar is still there from
  // an earlier round, and the new heroes would have no prices.
  UpdateCost();
}

void PlacementFightLayer::layOutCandidates() {
  const int count = static_cast<int>(candidates_.size());
  // Spreads the unused width evenly before, between and after the heroes: 3 of them leave 5 * 80 =
  // 400 for 4 gaps of 100, and 8 leave none.
  const float gap = (kPanelSlots - count) * kSlotWidth / (count + 1);
  Point place = kFirstSlot + Point(gap, 0);
  for (const Candidate& hero : candidates_) {
    DBItem shown = hero.card;
    auto& values = *shown.mutable_exdata()->mutable_values();
    // The list may be too short for the level, so it is lengthened with zeros first. All this
    // happens on a copy of the card.
    values.Resize(std::max(values.size(), HEDT_LEVEL + 1), 0);
    values[HEDT_LEVEL] = hero.level;
    const auto node = HeroItemNode::create(&shown);
    node->setScale(kSlotScale);
    // The slot doubles as the node's tag, by which slotNode finds it.
    addAt(*panel_, node, place, {0, 0}, 0, hero.slot);
    place.x += gap + kSlotWidth;
  }
}

HeroItemNode* PlacementFightLayer::slotNode(int slot) const {
  return panel_ ? panel_->child<HeroItemNode>(slot) : nullptr;
}

void PlacementFightLayer::markFreeCells() {
  const engine::Size cell = cellSize();
  for (GridPos pos : fight_->GetFreeList()) {
    Ref<Node> mark = createIconSprite(kGreenMark);
    // Without a picture an empty node stands in, because the entry in freeCells_ is what allows a
    // drop on the cell.
    if (!mark) mark = Node::create();
    mark->setScale(std::min(cell.width, cell.height) / kFreeCellIconSide);
    // Rows count from the top while y grows upwards: in a field 300 high with cells of 50, row 2
    // has its top edge at 200.
    const Point corner(pos.col * cell.width, battlefieldNode()->size().height - pos.row * cell.height);
    addAt(*battlefieldNode(), mark, corner, {0, 1}, 0, cellKey(pos));
    freeCells_[cellKey(pos)] = mark;
  }
}

void PlacementFightLayer::CancelUI() {
  dropDragged();
  for (const auto& [key, mark] : std::exchange(freeCells_, {})) mark->remove();
  slideProgress(false);
  const Ref<Node> panel = std::exchange(panel_, nullptr);
  if (!panel) return;
  // It takes no more fingers on its way out, and the next one may come before it has gone.
  panel->setTag(kNoTag);
  // Also cancels a marking of the cells that is still waiting for the end of the slide.
  panel->stopActions();
  panel->run(act::seq{act::moveTo(kSlideSeconds, panel->value<Point>()), act::removeSelf()});
}

// ---- The points

void PlacementFightLayer::showProgress() {
  if (progress_) return;
  progress_ = Node::create();
  progress_->setSize(size());
  add(progress_, 1);
  bar_ = ProgressBarNode::create(kBarPicture, kBarCap, kBarBackground);
  addAtRow(kBar, progress_, bar_, 1);
  resourceText_ = rows_.add<engine::Label>(kResourceText, progress_, {.z = 2, .tag = kResourceTextTag});
  UpdateCost();
}

void PlacementFightLayer::slideProgress(bool up) {
  if (!progress_) return;
  // Both targets are absolute, so a slide broken off halfway still ends at 0 or 120.
  progress_->stopActions();
  progress_->run(act::moveTo(kSlideSeconds, {0, up ? kSlide : 0}));
}

void PlacementFightLayer::Cancelprogerss() {
  // With progress_ null, UpdateCost leaves the bar and its text alone.
  if (const Ref<Node> progress = std::exchange(progress_, nullptr)) progress->remove();
}

void PlacementFightLayer::SetResCount(int points, int most) {
  // At least 1, because UpdateCost divides by it. The points are then held between 0 and this: 12
  // of 10 becomes 10.
  mostResource_ = std::max(most, 1);
  resource_ = std::clamp(points, 0, mostResource_);
  UpdateCost();
}

void PlacementFightLayer::SetprogerssValue(float fraction) { bar_->updatePercent(fraction); }

int PlacementFightLayer::GetNeedCost() const {
  int cost = 0;
  // Each placement's slot must still be among the candidates, so they may be exchanged only when
  // no hero stands on the field.
  for (const auto& [key, placement] : placements_) cost += GetHeroCost(*candidate(placement.slot));
  return cost;
}

void PlacementFightLayer::UpdateCost() {
  // Placed heroes count as paid already: 10 points with a hero of 4 on the field show as 6 of 10,
  // a bar of 0.6.
  const int left = resource_ - GetNeedCost();
  if (progress_) {
    SetprogerssValue(static_cast<float>(left) / mostResource_);
    resourceText_->setText(localText(kTextPointsOfMost, left, mostResource_));
  }
  for (const Candidate& hero : candidates_) {
    HeroItemNode* node = slotNode(hero.slot);
    if (!node) continue;
    const int price = GetHeroCost(hero);
    // This runs after every change, and without the removal the old prices would pile up.
    node->removeChild(kPriceTag);
    rows_.add(price <= left ? kPriceWithinReach : kPriceTooHigh, node,
              {.text = std::to_string(price), .z = 1, .tag = kPriceTag});
    node->setBattleTag(std::ranges::any_of(
        placements_, [&](const auto& placed) { return placed.second.slot == hero.slot; }));
  }
}

// ---- Dragging

const PlacementFightLayer::Candidate* PlacementFightLayer::candidate(int slot) const {
  const auto found = std::ranges::find(candidates_, slot, &Candidate::slot);
  return found == candidates_.end() ? nullptr : &*found;
}

int PlacementFightLayer::GetModelIndex(Touch& touch) {
  for (const auto& [key, placement] : placements_) {
    if (placement.view->worldBox().contains(touch.location)) return key;
  }
  return kNoSelection;
}

void PlacementFightLayer::TouchBegan(int selection, Touch& touch) {
  dropDragged();
  if (selection >= kFirstCellKey) {
    // A copy, since takeBack erases the entry, while its slot and view are needed for the drag.
    const Placement placement = placements_.at(selection);
    takeBack(selection);
    selection_ = placement.slot;
    dragged_ = placement.view;
    battlefieldNode()->add(dragged_, kDraggedZ);
  } else if (const Candidate* hero = candidate(selection)) {
    selection_ = selection;
    dragged_ = createItemIcon(tableIdOf(hero->card));
    addAt(*parent(), dragged_, touch.in(parent()), {0.5f, 0.5f}, kDraggedZ, kDraggedTag);
  }
}

void PlacementFightLayer::TouchMoved(Touch& touch) {
  if (!dragged_) return;
  const Node& space = *dragged_->parent();
  // Both points are converted into the parent's space, because a placed hero hangs under the
  // battlefield and a new icon under this layer's parent.
  dragged_->setPosition(dragged_->position() + space.toLocal(touch.location) - space.toLocal(touch.previous));
}

void PlacementFightLayer::TouchEnded(Touch& touch) {
  // Looked up before dropDragged, which resets the selection.
  const Candidate* hero = candidate(selection_);
  dropDragged();
  if (!hero) return;
  // Walks a copy, as takeBack erases from the list itself. A hero stands on one cell at most, so
  // his earlier place is given up, and a drop off the field just takes him back.
  for (int key : std::vector(placingOrder_)) {
    if (placements_.at(key).slot == hero->slot) takeBack(key);
  }
  AddHero(*hero, cellKeyAt(touch.location));
  UpdateCost();
}

void PlacementFightLayer::dropDragged() {
  selection_ = kNoSelection;
  if (const Ref<Node> dragged = std::exchange(dragged_, nullptr)) dragged->remove();
}

int PlacementFightLayer::cellKeyAt(Point world) const {
  const Node& field = *battlefieldNode();
  const Point at = field.toLocal(world);
  if (!engine::Rect({}, field.size()).contains(at)) return kNone;
  // The reverse of the reckoning in markFreeCells: in a field 300 high with cells of 50, y 190
  // gives 110 / 50, which is cut to row 2.
  return cellKey({static_cast<int>((field.size().height - at.y) / cellSize().height),
                  static_cast<int>(at.x / cellSize().width)});
}

void PlacementFightLayer::AddHero(const Candidate& hero, int key) {
  if (!freeCells_.contains(key)) return;
  // Whoever stands on the cell leaves first, so his price is free for the newcomer: with 10 points
  // and a 6 on the cell, an 8 still fits.
  takeBack(key);
  if (GetNeedCost() + GetHeroCost(hero) > resource_) return toast(kTextNoPointsLeft);
  UpdateHero(hero, key);
  engine::notices().post(notice::kGuideClose);
}

void PlacementFightLayer::UpdateHero(const Candidate& hero, int key) {
  const GridPos pos = cellOfKey(key);
  const auto view = Hero::create(linkedId(tableIdOf(hero.card)), pos.row, pos.col, Player, cellSize(),
                                 battlefieldNode(), fightResult().fightid());
  battlefieldNode()->add(view);
  placements_[key] = {hero.slot, view};
  placingOrder_.push_back(key);
}

void PlacementFightLayer::takeBack(int key) {
  // A key without a placement changes nothing, so AddHero may call this for an empty cell.
  if (auto placement = placements_.extract(key)) placement.mapped().view->remove();
  std::erase(placingOrder_, key);
}

void PlacementFightLayer::CleanHero() {
  while (!placingOrder_.empty()) takeBack(placingOrder_.back());
}

}  // namespace game
