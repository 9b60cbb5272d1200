/*
 * Builds the strips of cells for skills, relations and equipment, and passes taps on to the hero's
 * card. The base class owns the ground, the list and the raised cell; the list asks the derived
 * class how many cells there are and what each looks like. A tap raises the cell and then calls
 * choose, which opens a page on the card. When the hero changes, followModel first reads the
 * entries again and then refreshes the list, so both use the same data.
 */
#include "Classes/Layers/Hero/HeroStrips.h"

#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/RenderHelpers.h"
#include "Classes/Core/SoundSystem.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Layers/Common/Items/ItemIcon.h"
#include "Classes/Layers/Common/Items/ItemNodeWithTouch.h"
#include "Classes/Layers/Common/Toolkit/Handlers.h"
#include "Classes/Layers/Common/Toolkit/UIComponent.h"
#include "Classes/Layers/Hero/HeroItems.h"
#include "Classes/Object/Player/HeroValues.h"
#include "engine/base/Notices.h"
#include "engine/scene/Actions.h"

namespace game {
namespace {

using namespace engine;

using enum HeroStrip::Row;
constexpr char kCellPicture[] = "ui/layers/HeroSelectLayer/skillBK.png";

constexpr float kListWidth = 485, kPickerWidth = 484;
constexpr Size kCellSize{110, 130};
constexpr Point kListPlace{5, 5};
constexpr int kCellTag = 1;
constexpr int kLockZ = 100, kTextZ = 101;
constexpr float kRaisedY = 5;
constexpr double kRaiseSeconds = 0.2, kTabSeconds = 0.3;
constexpr float kRelationsTabY = -45;
// The ground of the relations is this much lower than the others.
constexpr float kRelationsLift = 40;

constexpr float kSkillIconScale = 0.8625f, kRelationIconScale = 0.88f, kPieceScale = 0.75f;
constexpr float kTextX = 52, kNameMargin = 4, kFootY = 1;
constexpr float kFontSize = 16, kPieceFontSize = 18;
constexpr Outline kBlackOutline{{0, 0, 0}, 3};
constexpr Point kWornMarkPlace{80, 40}, kWornMarkAnchor{0.4, 0.4};
// Behind the card, which takes every finger on it.
constexpr int kTilePriority = 10000;

// The picker has the relations' tab too.
const MenuHandlers<HeroStrip> menuHandlers{
    {"Magic_Friend::relationbtn", [](HeroStrip& strip) { strip.card().showRelations(); }},
    {"FriendLayer::skillbtn", [](HeroStrip& strip) { strip.card().showSkills(); }}};

TextStyle cellStyle() { return {.font = getDefaultFont(), .size = kFontSize, .outline = kBlackOutline}; }

// Centres the text across the cell at kTextX. An anchorY of 1 hangs it down from y, as for names;
// 0 stands it on y, as for the foot.
void addText(Node& cell, std::string_view text, const TextStyle& style, float y, float anchorY) {
  const auto label = Label::create(text, style);
  shrinkToFit(*label, cell.size().width);
  addAt(cell, label, {kTextX, y}, {0.5, anchorY}, kTextZ);
}

void addName(Node& cell, std::string_view name, const TextStyle& style = cellStyle()) {
  addText(cell, name, style, cell.size().height - kNameMargin, 1);
}

void addFoot(Node& cell, std::string_view text) { addText(cell, text, cellStyle(), kFootY, 0); }

// The holder is added even when there is no icon, so the cell keeps its frame.
void addIcon(Node& cell, Node* icon, float scale) {
  const auto holder = Rows().add(kIconHolder, &cell);
  if (icon) icon->setScale(scale);
  addAt(*holder, icon, holder->size().center());
}

// Only the height is the caller's choice. The x is that of the kRelationsTab row, also for the
// open tab, which has a row of its own.
void slideTab(Node& tab, float y) {
  tab.run(act::expOut(act::moveTo(kTabSeconds, {UIComponent::GetUIPoint(kRelationsTab).x, y})));
}

// The callers use the count as the length of a prefix, so filled ids must stand before the empty
// ones: two ids followed by kNone give 2, and entries 0 and 1 are shown.
int countOf(std::span<const int> ids) {
  return static_cast<int>(std::ranges::count_if(ids, [](int id) { return id != kNone; }));
}

}  // namespace

// A derived init must first set what its cellCount, createCell and relist read, since they can be
// called from here on.
void HeroStrip::build(HeroSelectLayer& card, int groundRow, float width) {
  Layer::init();
  card_ = &card;
  // Needs card_, because the equipment picker asks the card for its hero while listing. No cell is
  // raised yet, so the result is not needed.
  relist(kNone);
  setTouchPriority(HeroSelectLayer::kPriority);
  ground_ = rows_.add(groundRow);

  list_ = ListView::create(
      {.size = {width, kCellSize.height},
       .entrySize = kCellSize,
       .priority = HeroSelectLayer::kPriority,
       .direction = Direction::Horizontal},
      [this] { return cellCount(); },
      [this](Node& entry, int index) {
        // The height comes from raised_, so a cell that is built again during a refresh stands
        // where the last tap left it.
        addAt(entry, createCell(index), {0, index == raised_ ? kRaisedY : 0}, {}, 0, kCellTag);
      });
  list_->setTouchClaim(Swallow);
  list_->onEntryTapped([this](int index) { touchCell(index); });
  list_->setPosition(kListPlace);
  ground_->add(list_);
}

void HeroStrip::followModel() {
  // Must come before the refresh, which asks for the new count and cells. The raised index may
  // change, as its entry can move in the list.
  raised_ = relist(raised_);
  list_->refresh();
}

// The row is made with the card as its owner, although the button hangs from the strip's ground.
Node& HeroStrip::addCloseButton() { return *Rows(card_).add(kClose, ground_); }

// A second tap on the raised cell moves nothing, but still sounds and opens its page again.
void HeroStrip::touchCell(int index) {
  if (index != raised_) {
    // exchange stores the new index and hands over the old one, so the old cell sinks before the
    // new one rises.
    moveCell(std::exchange(raised_, index), 0);
    moveCell(index, kRaisedY);
  }
  playSound(sound_id::kTap);
  choose(index);
}

void HeroStrip::moveCell(int index, float y) {
  const Node* entry = list_->entry(index);
  Node* cell = entry ? entry->child(kCellTag) : nullptr;
  if (!cell) return;
  // Ends a move still under way, so that quick taps don't leave two moves pulling at one cell.
  cell->stopActions();
  cell->run(act::moveTo(kRaiseSeconds, {0, y}));
}

bool Magic_Friend::init(HeroSelectLayer& card) {
  build(card, kGround, kListWidth);
  const auto tabs = addMenu(ground_);
  rows_.add(kSkillsTabOpen, tabs);
  slideTab(*rows_.add(kRelationsTab, tabs), kRelationsTabY);
  addCloseButton();
  return true;
}

int Magic_Friend::cellCount() const { return countOf(card().heroRow().defaultSkill); }

Ref<Node> Magic_Friend::createCell(int index) const {
  const skillRecord& skill = GetTable().skill.row(card().shownSkill(index));
  const auto cell = rows_.make(kSkillCell);
  addIcon(*cell, createIconSprite(skill.icon), kSkillIconScale);
  addName(*cell, skill.name.utf8());
  if (card().isSkillLocked(index)) {
    rows_.add(kLock, cell, {.z = kLockZ});
    addFoot(*cell, std::to_string(card().heroRow().skillUnlockLevel[index]) + localText("kaiqidengji"));
  }
  return cell;
}

void Magic_Friend::choose(int index) {
  notices().post(notice::kGuideClose);
  card().look_skill(index);
}

bool FriendLayer::init(HeroSelectLayer& card) {
  const auto& relations = card.heroRow().relation;
  // Copied once, before build, as cellCount reads it. A later refresh keeps the same relations and
  // only checks again which of them hold.
  relations_.assign(relations.begin(), relations.begin() + countOf(relations));
  build(card, kRelationsGround, kListWidth);

  const auto tabs = addMenu(ground_);
  const auto skillsTab = rows_.add(kSkillsTab, tabs);
  skillsTab->setY(skillsTab->position().y + kRelationsLift);
  const auto ownTab = rows_.add(kRelationsTabOpen, tabs);
  ownTab->setY(0);
  // The tab rises from 0 to its final place: if the skills' tab is 60 high, to 60 + 2 * 40 = 140.
  slideTab(*ownTab, skillsTab->size().height + 2 * kRelationsLift);
  Node& close = addCloseButton();
  close.setY(close.position().y + kRelationsLift);
  return true;
}

Ref<Node> FriendLayer::createCell(int index) const {
  const herorelationRecord* relation = GetTable().relation[relations_[index]];
  // An id without a table row, or a row with a negative icon, gives an empty cell.
  const auto cell = relation && relation->icon >= 0 ? Sprite::create(kCellPicture) : nullptr;
  if (!cell) return nullptr;
  addIcon(*cell, createIconSprite(relation->icon), kRelationIconScale);
  if (!Check_Relation(relation->id, &card().hero())) rows_.add(kLock, cell, {.z = kLockZ});
  addName(*cell, relation->title.utf8());
  return cell;
}

void FriendLayer::choose(int index) {
  if (relations_[index] != kNone) card().look_guanxi(relations_[index]);
}

bool Equip::init(HeroSelectLayer& card, ItemType kind) {
  kind_ = kind;
  build(card, kGround, kPickerWidth);
  const auto tabs = addMenu(ground_);
  // The tab rows follow the order of the kinds: WEAPON gives 8070, the next value 8071. Since 8073
  // is the open relations' tab, there is room for three.
  rows_.add(kFirstSlotTab + (kind - WEAPON), tabs);
  rows_.add(kRelationsTab, tabs)->setY(kRelationsTabY);
  // Can only be asked after build, which lists the pieces.
  if (isEmpty()) rows_.add(kNothingFits, ground_);
  addCloseButton();
  return true;
}

// Keeps the bag's order within each group: a worn A, free B, worn C and free D become B, D, A, C.
void Equip::listPieces() {
  pieces_.clear();
  std::vector<uint64_t> worn;
  for (const DBItem& piece : GetPlayer()->getBag(EQUIP)->items()) {
    if (itemRowOf(piece).type != kind_ ||
        !GetPlayer()->IsCanEquip(card().heroRow().id, kind_, tableIdOf(piece)))
      continue;
    (itemExData(piece, EEDT_HERO) == kNone ? pieces_ : worn).push_back(piece.id());
  }
  // Has to be read before the worn pieces join the list.
  hasFreePiece_ = !pieces_.empty();
  pieces_.insert(pieces_.end(), worn.begin(), worn.end());
}

// Follows the raised piece by its id, not its index. If B is raised at 0 in B, D, A, C and is then
// put on, the list becomes D, A, B, C and 2 is returned. A piece that is no longer listed leaves
// no cell raised.
int Equip::relist(int raised) {
  const uint64_t piece = raised == kNone ? 0 : pieces_[raised];
  listPieces();
  const auto found = raised == kNone ? pieces_.end() : std::ranges::find(pieces_, piece);
  return found == pieces_.end() ? kNone : static_cast<int>(found - pieces_.begin());
}

Ref<Node> Equip::createCell(int index) const {
  // Looked up by id each time; a piece that has left the bag since the listing gives an empty
  // cell.
  const DBItem* piece = GetPlayer()->GetBagItem(EQUIP, pieces_[index]);
  const auto cell = piece ? Sprite::create(kCellPicture) : nullptr;
  if (!cell) return nullptr;
  const itemRecord& item = itemRowOf(*piece);
  addIcon(*cell, ItemNodeWithTouch::create(item.id, kTilePriority), kPieceScale);
  addName(*cell, item.name.utf8(),
          {.font = getDefaultFont(),
           .size = kPieceFontSize,
           .color = getColor3B(item.quality),
           .outline = kInkOutline});
  addFoot(*cell, localText("mylevel") + std::to_string(itemExData(*piece, EEDT_ENHANCELEVEL)));
  if (itemExData(*piece, EEDT_HERO) != kNone)
    addAt(*cell, ItemFrames().sprite("bag_equiped.png"), kWornMarkPlace, kWornMarkAnchor);
  return cell;
}

void Equip::choose(int index) {
  // Passed as not worn even if a hero has it on, so the page treats it as a piece to put on.
  card().look_equip(static_cast<int64_t>(pieces_[index]), false);
  notices().post(notice::kGuideClose);
}

}  // namespace game
