/*
 * Decides how far a hero's skill has come and draws it. A column walks up the skill ids from the
 * slot's default skill, statusOf compares each with the current id, the hero's level and the cards
 * in the bag, and the resulting status sets an icon's ground, colouring, note and whether it takes
 * taps. The code relies on the levels of one skill having successive ids. Icons are not updated in
 * place: when hero or bag change, the owner has to build a new column.
 */
#include "Classes/Layers/Hero/SkillIcons.h"

#include "Classes/Core/RenderHelpers.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Layers/Common/Items/ItemIcon.h"
#include "Classes/Layers/Common/Toolkit/LayerManager.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Layers/Hero/HeroItems.h"
#include "Classes/Object/Fight/HeroTraining.h"

namespace game {
namespace {

using namespace engine;
using Status = SkillIconStatus;

constexpr int kTextLocked = 1816, kTextCanLevelUp = 1681;
constexpr char kHiddenIcon[] = "ui/icon/skill/wenhao.png";
constexpr char kArrow[] = "ui/layers/SkillLayer/skill_arrow.png";

constexpr Point kGroundPlace{42, 52}, kNamePlace{42, 5}, kNotePlace{72, 20};
constexpr float kIconScale = 0.8f;
constexpr float kNameFontSize = 16, kNoteFontSize = 12;

constexpr Size kColumnSize{84, 362};
constexpr int kIconsInColumn = 3;
constexpr float kIconPitch = 134, kArrowDrop = 24;
constexpr int kIconZ = 1;
// The hero's level from which each slot tells its skill.
constexpr int kTellingLevels[MaxHeroSkillCount] = {0, 0, 0, 0, 0, 80, 100};

// NoSkill falls to the default, the ground of an empty place.
const char* groundOf(Status status) {
  switch (status) {
    case Status::Learned:
    case Status::LearnedButLocked:
      return "ui/layers/SkillLayer/skill_normal_bk.png";
    case Status::CanLevelUp:
    case Status::LacksMaterial:
      return "ui/layers/SkillLayer/skill_canup_bk.png";
    case Status::Later:
      return "ui/layers/SkillLayer/skill_nocanup_bk.png";
    default:
      return "ui/layers/SkillLayer/skill_noexist_bk.png";
  }
}

Ref<Label> createText(std::string_view text, float size) {
  return Label::create(text, {.font = getDefaultFont(), .size = size, .outline = kInkOutline});
}

// Null for an empty slot. The tests below check it before they read the hero's row.
const skillRecord* skillIn(const DBItem& hero, int slot) { return GetTable().skill[skillOf(hero, slot)]; }

// With a current id of 1203, ids up to 1203 are learned, 1204 is the next level and 1205 comes
// later. If the hero's level is too low for the slot, the learned ones count as locked and 1204 is
// Later too. The bag is searched last, and for the next level alone.
Status statusOf(const DBItem& hero, int slot, int skillId, int currentSkillId) {
  if (skillId <= currentSkillId) return isLevelCanUp(hero, slot) ? Status::Learned : Status::LearnedButLocked;
  if (skillId > currentSkillId + 1 || !isLevelCanUp(hero, slot)) return Status::Later;
  return hasMaterialCanUp(hero, slot) ? Status::CanLevelUp : Status::LacksMaterial;
}

}  // namespace

bool isLevelCanUp(const DBItem& hero, int slot) {
  return skillIn(hero, slot) && levelOf(hero) >= heroRowOf(hero).skillUnlockLevel[slot];
}

// Compares ids, not levels, which works because a higher level has a higher id.
bool isMaxLevel(const DBItem& hero, int slot) {
  return skillIn(hero, slot) && skillOf(hero, slot) >= heroRowOf(hero).topSkill[slot];
}

// The hero himself is excluded, since he would otherwise count as his own material. One skill of
// the family is enough, at any level.
bool isSkillMaterial(const DBItem& card, uint64_t heroId, int family) {
  return card.id() != heroId && mayBeUsedUp(card) && getSkillLevel(card, family) != kNone;
}

bool hasMaterialCanUp(const DBItem& hero, int slot) {
  const skillRecord* skill = skillIn(hero, slot);
  return skill && std::ranges::any_of(GetPlayer()->getBag(HERO)->items(), [&](const DBItem& card) {
           return isSkillMaterial(card, hero.id(), skill->family);
         });
}

// The icon may be built for an id without a row; it then shows only the empty ground and no name.
bool SkillIconNode::init(bool hidden, int skillId, SkillIconStatus status, int priority) {
  skillId_ = skillId;
  status_ = status;
  setSize(kSize);
  setTouchPriority(priority);
  setTouch(TouchMode::Single);

  const skillRecord* skill = GetTable().skill[skillId];
  addAt(*this, Sprite::create(groundOf(skill ? status : Status::NoSkill)), kGroundPlace);
  if (!skill) return true;

  // A hidden skill shows the same picture whatever its id. When no sprite can be made, the name
  // and note still appear.
  if (const auto icon = hidden ? Sprite::create(kHiddenIcon) : createIconSprite(skill->icon)) {
    icon->setScale(kIconScale);
    if (status == Status::Later) LayerManager::LayerGray(icon);
    addAt(*this, icon, kGroundPlace);
  }
  const auto name = createText(hidden ? "???" : skill->name.utf8(), kNameFontSize);
  shrinkToFit(*name, kSize.width);
  addAt(*this, name, kNamePlace);

  if (status == Status::LearnedButLocked || status == Status::CanLevelUp) {
    const int note = status == Status::CanLevelUp ? kTextCanLevelUp : kTextLocked;
    addAt(*this, createText(localText(note), kNoteFontSize), kNotePlace, {1, 0});
  }
  return true;
}

// The check of onClick_ here is what lets onTouchEnded call it without another. A next level that
// lacks material takes the tap as well.
bool SkillIconNode::onTouchBegan(Touch& touch) {
  const bool isNextLevel = status_ == Status::CanLevelUp || status_ == Status::LacksMaterial;
  return onClick_ && isNextLevel && isHitAt(touch.location);
}

void SkillIconNode::onTouchEnded(Touch& touch) {
  // The finger must also be lifted over the icon, so sliding off cancels the tap.
  if (isHitAt(touch.location)) onClick_(skillId_);
}

bool SkillListIconNode::init(const DBItem* hero, int slot, int currentSkillId, int priority) {
  slot_ = slot;
  setSize(kColumnSize);
  const int first = hero ? heroRowOf(*hero).defaultSkill[slot] : kNone;
  // A top skill below the default one is raised to it, so the default still shows. From 1201 to
  // 1202 the column has two skills and an empty third place.
  const int last = hero ? std::max(heroRowOf(*hero).topSkill[slot], first) : kNone;
  // At level 79 a hero's slot 5 is still hidden and at 80 it shows; slot 6 needs level 100.
  const bool hidden = hero && levelOf(*hero) < kTellingLevels[slot];

  for (int step = 0; step < kIconsInColumn; ++step) {
    const int skillId = first >= 0 && step <= last - first ? first + step : kNone;
    const Status status = skillId == kNone ? Status::NoSkill : statusOf(*hero, slot, skillId, currentSkillId);
    const auto icon = icons_.emplace_back(SkillIconNode::create(hidden, skillId, status, priority));
    // The icons' tops are at 362, 228 and 94; being 94 high, the last ends at 0. The first arrow
    // is placed at 244, in the gap between 268 and 228.
    const float top = kColumnSize.height - kIconPitch * static_cast<float>(step);
    addAt(*this, icon, {kColumnSize.width / 2, top}, {0.5, 1}, kIconZ);
    if (step + 1 < kIconsInColumn)
      addAt(*this, Sprite::create(kArrow), {kColumnSize.width / 2, top - icon->size().height - kArrowDrop});
  }
  return true;
}

// Must come after init, which fills icons_. Each icon gets its own copy of the callback, with the
// column's slot put before its skill id.
void SkillListIconNode::setClickCallback(const std::function<void(int, int)>& callback) {
  for (const auto& icon : icons_)
    icon->setClickCallback([callback, slot = slot_](int skillId) { callback(slot, skillId); });
}

// The column still owns the icon returned, so the pointer must not outlive it.
const SkillIconNode* SkillListIconNode::iconWith(SkillIconStatus status) const {
  const auto found =
      std::ranges::find_if(icons_, [status](const auto& icon) { return icon->status() == status; });
  return found == icons_.end() ? nullptr : found->get();
}

}  // namespace game
