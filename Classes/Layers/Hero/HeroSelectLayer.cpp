/*
 * Shows a hero's detail card: a frame with values and equipment, one page of text, and one strip
 * for skills, equipment or relations. The card works on copies of the hero and of a friend's data,
 * and the bag type tells whether he is still followed in the player's bags. Each page hands over a
 * function that builds it again, so after the game state was read the frame and the current page
 * can be replaced while the strip updates itself. A change of equipment rebuilds everything
 * instead. Opening a card removes the one already on the scene.
 */
#include "Classes/Layers/Hero/HeroSelectLayer.h"

#include "Classes/Core/Hooks/Hero.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/RenderHelpers.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/TableHelper.h"
#include "Classes/Layers/Common/Texts/LinearLayout.h"
#include "Classes/Layers/Common/Toolkit/Handlers.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Hero/HeroDropLayer.h"
#include "Classes/Layers/Hero/HeroItems.h"
#include "Classes/Layers/Hero/HeroStrips.h"
#include "Classes/Object/Player/HeroValues.h"
#include "Classes/Rules/Kinds.h"
#include "engine/base/Notices.h"
#include "engine/draw/Label.h"
#include "engine/scene/Actions.h"

namespace game {
namespace {

using namespace engine;

enum Row {
  kFrame = 217,
  kValuesGround = 8066,
  kFrameCaptions = 8067,
  kLevelLine = 2031,
  kLeadershipLine = 2032,
  kHealthLine = 207,
  kStrengthLine = 208,
  kDescription = 225,
  kPage = 228,
  kAttributePage = 2002,
  kTroopText = 21068,
  kTroopCaption = 7018,
  kDropsButton = 138,
  kSkillPage = 2003,
  kAreaPicture = 2033,
  kPageTitle = 229,
  kFirstText = 230,
  kSecondText = 233,
  kBack = 234,
  kRelationTitle = 2004,
};

// One line of the attribute page: the layout row, the key of the text with its format, and the
// value that fills it.
struct AttributeLine {
  int row;
  const char* format;
  HeroDataType type;
};
constexpr AttributeLine kAttributeLines[] = {{210, "secwuli", FORCE},       {211, "seczhili", INTELLIGENCE},
                                             {212, "secminjie", AGILITY},   {214, "secgongji", DAMAGE},
                                             {215, "secjinsheng", SPIRITS}, {216, "secbaofa", EXPLOSIVE}};

struct TroopLook {
  int text, badge;
};
// Indexed by troop type minus kFootmen, so the order must follow the troop types.
constexpr TroopLook kTroopLooks[] = {{2127, 7011}, {2126, 7012}, {2132, 7013}, {2131, 7017},
                                     {2129, 7016}, {2128, 7015}, {2130, 7014}};

// Indexed by the skill's kind, 0 to 7.
constexpr const char* kSkillKinds[] = {"zhudongji", "jianglinji", "fuchouji",  "guanghuanji",
                                       "dishiji",   "gongjianji", "beidongji", "xiangkeji"};
// From this slot on, a locked skill is hidden behind kSecretSkill; the slots before it show theirs
// even while locked.
constexpr int kFirstSecretSkillSlot = 5;
constexpr int kSecretSkill = 1800;
constexpr int kWholeFieldArea = 9;

constexpr int kCardZ = 7801, kStripZ = 100, kDropsZ = 200;
constexpr int kDropsTag = 200;
constexpr int kDropsPriority = -7803;
constexpr Point kCardPlace{466, 153}, kDropsPlace{300, 430};
constexpr float kScale = 1.1f, kOpeningScale = 0.7f;
constexpr double kOpeningSeconds = 0.1;
constexpr float kDescriptionWidth = 315;
constexpr float kSkillTextShare = 0.75f, kRelationTextShare = 0.98f;

constexpr int kRelationFontSize = 15;
// These open a coloured stretch, and the "}" after each name closes it. One without the other
// breaks the sentence's markup.
constexpr char kHolds[] = "{#00f9f240", kLacks[] = "{#00919090";
constexpr Rect kSentenceBox{10, 20, 0, 100};
constexpr float kBonusWidth = 200;
constexpr Point kBonusMargin{10, 20};
constexpr Color kBonusColor{153, 0, 153};
constexpr Outline kBonusOutline{{0, 0, 0}, 3};
constexpr float kRelationTextDrop = 20;

const Handlers<HeroSelectLayer> handlers{
    {"HeroSelectLayer::close", &HeroSelectLayer::close},
    {"HeroSelectLayer::back", &HeroSelectLayer::back},
    {"HeroSelectLayer::onDropGuidClick", &HeroSelectLayer::onDropGuidClick}};

const FillHooks fill([] {
  hook::showHeroDetails = [](int itemId, int level) {
    // The item lives only during this call, which is enough because the card copies it in init.
    const DBItem hero = HeroSelectLayer::CreateDefaultItem(itemId, level);
    create_heroselectWithitem(&hero, HeroSelectLayer::kPriority, false, false);
  };
  hook::showOwnHeroDetails = create_heroselectNoEquip;
  hook::showLentHero = [](const FriendInfo& lender) {
    create_heroselectWithitem(&lender.hero(), 0, true, false, &lender);
  };
});

// Takes a null card, so the callers need no check. The older card is removed first, as both use
// the same tag. The skills come last, once the new card is on the scene.
void open(HeroSelectLayer* card) {
  if (!card) return;
  if (Node* older = sceneChild(scene_tag::kHeroCard)) older->remove();
  showOnScene(card, kCardZ, scene_tag::kHeroCard);
  card->showSkills();
}

// Names what the relation needs, in a bright colour what is there.
std::string relationSentence(const herorelationRecord& relation, const DBItem& hero) {
  // A required piece of equipment settles the sentence; classes are looked at only without one.
  if (relation.requiredEquip != kNone) {
    return localText("zhuangbeiaaa") +
           (GetPlayer()->CheckHeroEquip(&hero, relation.requiredEquip) ? kHolds : kLacks) +
           GetTable().item.row(relation.requiredEquip).name.utf8() + "}";
  }
  std::string sentence;
  // The first class follows the opening word. Later ones are set off by two spaces if present and
  // by "、" if lacking. A class is named after the first hero in its list.
  for (size_t place = 0; place < relation.requiredClass.size(); ++place) {
    const int classId = relation.requiredClass[place];
    if (classId == kNone) continue;
    const bool present = Check_HeroClass(classId);
    sentence += place == 0 ? localText("yuaaa") : present ? "  " : "、";
    sentence += present ? kHolds : kLacks;
    sentence += GetTable().hero.row(GetTable().heroClass.row(classId).heroes[0]).name.utf8() + "}";
  }
  return sentence + localText("yiqishangzhen");
}

}  // namespace

// For the player's own hero: equipment counts in the values and may be changed. The last number is
// not used.
void create_heroselect(int bagType, int bagIndex, int) {
  const DBItem* hero = GetPlayer()->GetBagItemByBagIndex(bagType, bagIndex);
  open(HeroSelectLayer::create(hero, bagType, true, true, nullptr));
}

// As above, but the equipment can only be looked at.
void create_heroselectNoEquip(int bagType, int bagIndex, int) {
  const DBItem* hero = GetPlayer()->GetBagItemByBagIndex(bagType, bagIndex);
  open(HeroSelectLayer::create(hero, bagType, true, false, nullptr));
}

void create_heroselectWithitem(const DBItem* item, int, bool equipmentCounts, bool equipmentMayChange,
                               const FriendInfo* info) {
  open(HeroSelectLayer::createWithitem(item, equipmentCounts, equipmentMayChange, info));
}

Ref<HeroSelectLayer> HeroSelectLayer::create(const DBItem* item, int bagType, bool equipmentCounts,
                                             bool equipmentMayChange, const FriendInfo* info) {
  return make<HeroSelectLayer>(item, bagType, equipmentCounts, equipmentMayChange, info);
}

Ref<HeroSelectLayer> HeroSelectLayer::createWithitem(const DBItem* item, bool equipmentCounts,
                                                     bool equipmentMayChange, const FriendInfo* info) {
  if (!item) return nullptr;
  // A server may number each player's items by themselves, so the id alone does not tell whose hero it is.
  const bool isForeign = info && static_cast<int64_t>(info->info().id()) != GetPlayer()->GetUUID();
  // The item is looked for in the player's bags even when the caller gives no bag. If it is there,
  // the card gets that bag and no owner, so it follows the hero like any card of his own.
  for (const int bag : {HERO, HEROUSED}) {
    if (!isForeign && GetPlayer()->GetBagItem(bag, item->id()))
      return create(item, bag, equipmentCounts, equipmentMayChange, nullptr);
  }
  // With kNone the card is a still picture: neither update nor followModel changes it.
  return create(item, kNone, equipmentCounts, equipmentMayChange, info);
}

DBItem HeroSelectLayer::CreateDefaultItem(int itemId, int level) {
  DBItem hero;
  hero.set_id(static_cast<uint64_t>(kNone));
  hero.set_tableid(itemId);
  hero.set_count(1);
  auto& values = *hero.mutable_exdata();
  // The values are read by position, so the order counts: level, experience 0, four entries for
  // nothing, and only then the skills. Adding or dropping one would shift every skill.
  for (const int value : {level, 0, kNone, kNone, kNone, kNone}) values.add_values(value);
  for (const int skill : heroRowOf(itemId).defaultSkill) values.add_values(skill);
  return hero;
}

bool HeroSelectLayer::init(const DBItem* item, int bagType, bool equipmentCounts, bool equipmentMayChange,
                           const FriendInfo* info) {
  if (!item) return false;
  Layer::init();
  // Hero and friend are copied, so the caller's objects may go once the card is built.
  hero_ = *item;
  if (info) owner_ = *info;
  bagType_ = bagType;
  equipmentCounts_ = equipmentCounts;
  equipmentMayChange_ = equipmentMayChange;

  setPositionByAnchor(true);
  setPosition(kCardPlace);
  makeModal(*this, kPriority);
  // The card is built before it is scaled: it opens at 0.7 and grows to 1.1 within a tenth of a
  // second.
  build();
  setScale(kOpeningScale);
  run(act::scaleTo(kOpeningSeconds, kScale));
  // From here on every reading of the game state leads to followModel, which also removes the card
  // when the hero is gone.
  notices().observe(this, notice::kStateRead, [this] { followModel(); });
  return true;
}

void HeroSelectLayer::build() {
  buildFrame();
  look_data();
}

void HeroSelectLayer::buildFrame() {
  // The tag lets followModel replace the frame alone and leave the strip in place.
  const auto frame = rows_.add(kFrame, {.tag = kFrameTag});
  setSize(frame->size());
  rows_.addAll({kValuesGround, kFrameCaptions}, frame);
  frame->add(createCardOf(hero_));
  addValues(*frame);
  InitEquip(*frame);

  const std::string description = itemRowOf(hero_).description.utf8();
  rows_.add(kDescription, frame,
            {.text = description.empty() ? localText("zanwumiaoshu") : description,
             .box = Size(kDescriptionWidth, 0)});
}

void HeroSelectLayer::addValues(Node& frame) const {
  const auto addLine = [&](int row, const char* format, auto... values) {
    rows_.add(row, &frame, {.text = formatText(localText(format), values...)});
  };
  const heroRecord& row = heroRow();
  addLine(kLevelLine, "wujianglevel", levelOf(hero_), row.maxLevel);
  addLine(kLeadershipLine, "wujiangbingli", row.leadership);
  addLine(kHealthLine, "wujiangqixue", valueOf(MAXHP));
  // Footmen to archers show their damage on this line, all other troop types their spirits.
  if (row.troopType >= kFootmen && row.troopType <= kArchers)
    addLine(kStrengthLine, "wujiangwugong", valueOf(DAMAGE));
  else
    addLine(kStrengthLine, "wujiangjinsheng", valueOf(SPIRITS));
}

const heroRecord& HeroSelectLayer::heroRow() const { return heroRowOf(hero_); }

int HeroSelectLayer::valueOf(HeroDataType type) const {
  // For a friend's hero the friend's data goes along, as his equipment is not in the player's
  // bags.
  return GetHeroData(heroRow().id, levelOf(hero_), type, &hero_, equipmentCounts_, owner_.has_value(),
                     owner_ ? &*owner_ : nullptr);
}

bool HeroSelectLayer::isSkillLocked(int skillSlot) const {
  return levelOf(hero_) < heroRow().skillUnlockLevel[skillSlot];
}

// Say slot 5 opens at level 30: at level 29 the secret skill stands in for it, at 30 the hero's
// own appears. Slots 0 to 4 always give the hero's own.
int HeroSelectLayer::shownSkill(int skillSlot) const {
  return skillSlot >= kFirstSecretSkillSlot && isSkillLocked(skillSlot) ? kSecretSkill
                                                                        : skillOf(hero_, skillSlot);
}

// Rebuilds the whole card after a change of equipment. removeAll takes the strip away too, so one
// must be shown again: the picker for the slot opened last, or the skills if the equipment is
// fixed. The page goes back to the attributes.
void HeroSelectLayer::update() {
  const DBItem* current = bagType_ == kNone ? nullptr : GetPlayer()->GetBagItemInAllHero(hero_.id());
  if (!current) return;
  hero_ = *current;
  removeAll();
  build();
  if (mayChangeEquipment())
    showStrip(Equip::create(*this, openSlot_), kPickerTag);
  else
    showSkills();
}

void HeroSelectLayer::followModel() {
  if (bagType_ == kNone) return;
  // The hero is found by id, so the card stays with him when he moves to another bag or slot. If
  // he is gone, it closes.
  const DBItem* current = ownHero(uuidOf(hero_));
  if (!current) return remove();
  // The new copy must be in place before anything is built, since frame, page and strips read
  // hero_.
  hero_ = *current;
  removeChild(kFrameTag);
  buildFrame();
  // A copy, as the page replaces it.
  const auto buildPage = buildPageAgain_;
  buildPage();
  for (const int tag : {kSkillsTag, kPickerTag, kRelationsTag})
    if (auto* strip = child<HeroStrip>(tag)) strip->followModel();
}

// Clears the old page and returns an empty one to fill. The given function is run after the state
// has changed, so it should hold ids or slots and not pointers to items or to the page.
Node& HeroSelectLayer::create_desc(std::function<void()> again) {
  buildPageAgain_ = std::move(again);
  removeChild(kPageTag);
  return *rows_.add(kPage, {.tag = kPageTag});
}

void HeroSelectLayer::look_data() {
  Node& page = create_desc([this] { look_data(); });
  rows_.add(kAttributePage, &page);
  for (const auto& [row, format, type] : kAttributeLines)
    rows_.add(row, &page, {.text = formatText(localText(format), valueOf(type))});

  // Types outside the table, below kFootmen or beyond the last look, get neither text nor badge.
  if (const int troop = heroRow().troopType - kFootmen; troop >= 0 && troop < std::ssize(kTroopLooks)) {
    // A card that only gives experience never fights.
    if (heroRow().feedExp < 0) rows_.add(kTroopText, &page, {.text = localText(kTroopLooks[troop].text)});
    rows_.add(kTroopLooks[troop].badge, &page);
  }
  rows_.addAll({kTroopCaption, kDropsButton}, &page);
}

void HeroSelectLayer::look_skill(int skillSlot) {
  // Goes through shownSkill, so the page of a locked secret slot does not give the real skill
  // away.
  const skillRecord& skill = GetTable().skill.row(shownSkill(skillSlot));
  Node& page = create_desc([this, skillSlot] { look_skill(skillSlot); });
  rows_.add(kSkillPage, &page);
  // No picture for a skill without an area, nor for area 9, the whole field.
  if (skill.range != kNone && skill.range != kWholeFieldArea)
    rows_.add(kAreaPicture, &page, {.picture = TableHelper::IconPath(GetTable().area.row(skill.range).icon)});

  // An unknown kind leaves the name without an ending and never reaches past the table.
  const bool hasKind = skill.kind >= 0 && skill.kind < std::ssize(kSkillKinds);
  const std::string kind = hasKind ? localText(kSkillKinds[skill.kind]) : "";
  rows_.add(kPageTitle, &page, {.text = localText("jinengmingcheng") + skill.name.utf8() + kind});

  const bool coolsDown = skill.coolDown != kNone;
  if (coolsDown) {
    // The table's number is one higher than the rounds shown: 3 reads as 2. It is widened first,
    // so that the subtraction can't overflow.
    const std::string rounds = std::to_string(int64_t{skill.coolDown} - 1);
    rows_.add(kFirstText, &page, {.text = localText("lengqueshijian") + rounds + localText("huiheaa")});
  }
  // Without a cool-down the description moves up into the first text's place, leaving no gap.
  rows_.add(coolsDown ? kSecondText : kFirstText, &page,
            {.text = skill.description.utf8(), .box = Size(kSkillTextShare * page.size().width, 0)});
  rows_.add(kBack, &page);
}

void HeroSelectLayer::look_guanxi(int relationId) {
  const herorelationRecord& relation = GetTable().relation.row(relationId);
  Node& page = create_desc([this, relationId] { look_guanxi(relationId); });
  const auto title = rows_.add(kRelationTitle, &page, {.text = relation.title.utf8()});

  const std::string sentence = relationSentence(relation, hero_);
  const auto line = LinearLayout::line(sentence, kRelationFontSize);
  addAt(page, line, {kSentenceBox.x, kSentenceBox.top()}, {0, 1});

  if (relation.bonus != kNone) {
    const auto bonus =
        Label::create(GetTable().modifier.row(relation.bonus).summary.utf8(), {.font = getDefaultFont(),
                                                                               .size = kRelationFontSize,
                                                                               .color = kBonusColor,
                                                                               .outline = kBonusOutline,
                                                                               .box = {kBonusWidth, 0},
                                                                               .hAlign = HAlign::Center});
    // Sets the bonus at the right edge, below the title. On a page 400 wide, a label of 200 starts
    // at 400 - 200 - 10 = 190. Fractions are cut off, so it stands on whole coordinates.
    const float x = page.size().width - bonus->size().width - kBonusMargin.x;
    const float y = page.size().height - title->size().height - bonus->size().height - kBonusMargin.y;
    addAt(page, bonus, {std::trunc(x), std::trunc(y)}, {});
  }

  const auto text = rows_.add(
      kFirstText, &page,
      {.text = relation.description.utf8(), .box = Size(kRelationTextShare * page.size().width, 0)});
  // Moves the description 20 down from its row's place.
  text->setY(text->position().y - kRelationTextDrop);
  rows_.add(kBack, &page);
}

void HeroSelectLayer::showStrip(Node* strip, Tag tag) {
  // The three strips share one place, so whichever is there leaves before the new one is added.
  for (const int older : {kSkillsTag, kPickerTag, kRelationsTag}) removeChild(older);
  add(strip, kStripZ, tag);
}

void HeroSelectLayer::showSkills() {
  // Does nothing if the skills are already shown, which keeps the present strip.
  if (!child(kSkillsTag)) showStrip(Magic_Friend::create(*this), kSkillsTag);
}

void HeroSelectLayer::showRelations() {
  // A second tap neither builds the strip again nor posts the notice.
  if (child(kRelationsTag)) return;
  showStrip(FriendLayer::create(*this), kRelationsTag);
  notices().post(notice::kGuideClose);
}

void HeroSelectLayer::close() {
  remove();
  notices().post(notice::kGuideClose);
}

void HeroSelectLayer::back() {
  // Only the equipment picker gives way to the skills; a strip of skills or relations stays. The
  // page returns to the attributes in any case.
  if (child(kPickerTag)) showSkills();
  look_data();
}

void HeroSelectLayer::onDropGuidClick() {
  // An earlier list is removed first, so that repeated taps don't pile lists up.
  removeChild(kDropsTag);
  addAt(*this, HeroDropLayer::create(tableIdOf(hero_), kDropsPriority), kDropsPlace, {0, 1}, kDropsZ,
        kDropsTag);
}

}  // namespace game
