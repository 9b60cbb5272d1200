/*
 * Shows one hero's card and a column for each of his skill slots. Each change of hero goes through
 * loadSkillInfo, which clears and rebuilds everything: from the picker, from a notice that a skill
 * has risen, or from one that the state was read. Between these calls only heroId_ is kept, and
 * the hero is looked up by it again. The picker needs both hero bags, so it opens once they have
 * been requested in turn, and it lists first the heroes that can learn something.
 */
#include "Classes/Layers/Hero/SkillListLayer.h"

#include <map>
#include <set>

#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/RenderHelpers.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Layers/Common/Items/BagItem.h"
#include "Classes/Layers/Common/Items/ItemIcon.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Layers/Hero/HeroItems.h"
#include "Classes/Layers/Hero/SelectHeroLayer.h"
#include "Classes/Layers/Hero/SkillIcons.h"
#include "engine/base/Notices.h"

namespace game {
namespace {

using namespace engine;

constexpr char kLayout[] = "ui/layers/CommonRes/skill_layer.json";
constexpr int kPickerTag = 1;
constexpr int kTextCanLearn = 1682;
constexpr Point kCanLearnPlace{90, 30};
constexpr float kCanLearnFontSize = 16;
constexpr int kCanLearnZ = 100;

// The cards that could serve as material, by the families of their skills. One pass over the bag answers for
// all heroes.
using Teachers = std::map<int, std::set<uint64_t>>;

// A card counts once per family even if two of its skills belong to it, because the ids form a
// set. Cards that may not be used up fail the loop's condition at slot 0 and add nothing.
Teachers findTeachers() {
  Teachers teachers;
  for (const DBItem& card : GetPlayer()->getBag(HERO)->items()) {
    for (int slot = 0; slot < MaxHeroSkillCount && mayBeUsedUp(card); ++slot) {
      if (const skillRecord* skill = GetTable().skill[skillOf(card, slot)])
        teachers[skill->family].insert(card.id());
    }
  }
  return teachers;
}

bool isCanUp(const DBItem& hero, const Teachers& teachers) {
  for (int slot = 0; slot < MaxHeroSkillCount; ++slot) {
    if (!isLevelCanUp(hero, slot) || isMaxLevel(hero, slot)) continue;
    // The row exists, since isLevelCanUp has already answered no for an empty slot.
    const auto found = teachers.find(GetTable().skill.row(skillOf(hero, slot)).family);
    // The hero cannot be his own teacher. If he is card 7, the set {7} gives 1 > 1 and fails,
    // while {7, 9} gives 2 > 1 and passes.
    if (found != teachers.end() && found->second.size() > found->second.count(hero.id())) return true;
  }
  return false;
}

}  // namespace

bool SkillListLayer::init(int priority) {
  Layer::init();
  setTouchPriority(priority);
  layout_ = LayoutLayer::create(kLayout, priority);
  layout_->onClick("card_panel", [this] { onSelectHeroClick(); });
  add(layout_);
  // Needs layout_ and the touch priority, so it comes after both.
  loadSkillInfo(nullptr);

  // The cast gives null when the notice carries something other than a DBItem, and the page then
  // shows no hero.
  notices().observe(this, notice::kSkillUpComplete,
                    [this](const std::any& hero) { loadSkillInfo(std::any_cast<DBItem>(&hero)); });
  // The hero is looked up anew, as he may have changed or gone; if he is gone, the page is
  // emptied.
  notices().observe(this, notice::kStateRead, [this] { loadSkillInfo(ownHero(heroId_)); });
  return true;
}

void SkillListLayer::loadSkillInfo(const DBItem* hero) {
  heroId_ = hero ? uuidOf(*hero) : kNone;
  Node &cardPanel = layout_->widget("card_panel"), &columns = layout_->widget("container_panel");
  cardPanel.removeAll();
  columns.removeAll();
  if (hero) {
    const auto card = createCardOf(*hero);
    stretchTo(*card, cardPanel.size());
    addAt(cardPanel, card, {}, {});
  }

  // Each column stands in the middle of its share of the width. With 700 for 7 slots the centres
  // are at 50, 150 and so on up to 650.
  const float pitch = columns.size().width / static_cast<float>(MaxHeroSkillCount);
  for (int slot = 0; slot < MaxHeroSkillCount; ++slot) {
    const int current = hero ? skillOf(*hero, slot) : kNone;
    const auto column = SkillListIconNode::create(hero, slot, current, touchPriority());
    addAt(columns, column, {(static_cast<float>(slot) + 0.5f) * pitch, columns.size().height / 2});
    if (!hero) continue;
    // The table id and current skill are copied, because the hero's pointer may not last until the
    // tap. They stay in step with heroId_, since a new hero brings new columns. openDetails_ is
    // read at the tap, so it may be set after the columns are built.
    column->setClickCallback([this, tableId = tableIdOf(*hero), current](int touchedSlot, int skillId) {
      if (openDetails_) openDetails_(heroId_, tableId, touchedSlot, current, skillId);
    });
  }
}

// The second bag is requested from the callback of the first, and the picker opens after the
// second, since it reads both.
void SkillListLayer::onSelectHeroClick() {
  GetPlayer()->getBagItems(
      HERO, [open = guard(this, [this] { openPicker(); })] { GetPlayer()->getBagItems(HEROUSED, open); });
}

void SkillListLayer::openPicker() {
  if (child(kPickerTag)) return;
  const GamePlayer& player = *GetPlayer();
  SelectHeroLayer::Heroes heroes;
  for (const int bag : {HEROUSED, HERO})
    heroes.insert(heroes.end(), player.getBag(bag)->items().begin(), player.getBag(bag)->items().end());
  // The teachers are gathered once and kept inside the function object, so sorting and cells use
  // the same answer while the picker is open.
  const auto canLearn = [teachers = findTeachers()](const DBItem& hero) { return isCanUp(hero, teachers); };
  // Stable, so within each half the heroes in use still come before the rest. The reference spares
  // copies of the whole map.
  std::stable_partition(heroes.begin(), heroes.end(), std::cref(canLearn));

  const auto picker = SelectHeroLayer::create(
      std::move(heroes), player.GetBagItemInAllHero(static_cast<uint64_t>(heroId_)), touchPriority() - 1);
  picker->setHandleCellCallback([canLearn](BagItem& cell, const DBItem& hero) {
    if (!canLearn(hero)) return;
    const auto note =
        Label::create(localText(kTextCanLearn),
                      {.font = getDefaultFont(), .size = kCanLearnFontSize, .outline = kInkOutline});
    addAt(cell, note, kCanLearnPlace, {1, 0}, kCanLearnZ);
  });
  picker->setOkCallback([this](const SelectHeroLayer::Heroes& chosen) {
    // The picker hands over copies, so the hero is fetched again by id. If none was marked, the
    // page is cleared.
    loadSkillInfo(chosen.size() == 1 ? GetPlayer()->GetBagItemInAllHero(chosen[0].id()) : nullptr);
  });
  picker->setPosition(toLocal(picker->position()));
  add(picker, 0, kPickerTag);
}

}  // namespace game
