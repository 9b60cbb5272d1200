/*
 * Draws one skill's column, the panels for the cards to be used up, and the chance and price that
 * follow from those cards. The chosen cards are kept in materials_, which changes only in
 * loadMaterialHeroInfo: it filters them, fills the panels and works out the figures again. A tap
 * on an open panel asks for the hero bag and then opens a picker, whose answer goes back to that
 * method. The button sends the attempt, and showResult plays an effect before it reloads the
 * panels. A notice that the state was read redraws column and panels from the bag.
 */
#include "Classes/Layers/Hero/SkillDetailsLayer.h"

#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/SoundSystem.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Common/Items/BagItem.h"
#include "Classes/Layers/Common/Items/ItemIcon.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Layers/Hero/HeroItems.h"
#include "Classes/Layers/Hero/HeroShows.h"
#include "Classes/Layers/Hero/SelectHeroLayer.h"
#include "Classes/Layers/Hero/SkillIcons.h"
#include "Classes/Object/Fight/HeroTraining.h"
#include "Classes/Object/Player/Payment.h"
#include "Classes/Object/Player/VIPHelper.h"
#include "Classes/Rules/Buildings.h"
#include "Classes/Rules/Yields.h"
#include "engine/base/Notices.h"
#include "engine/scene/Actions.h"
#include "engine/ui/Widgets.h"

namespace game {
namespace {

using namespace engine;

constexpr char kLayout[] = "ui/layers/CommonRes/skill_details_layer.json";
constexpr int kTextNoMaterial = 1425, kTextVipLevel = 1548;
constexpr Size kCardSize{185, 220};
constexpr int kPickerTag = 1, kCellTag = 5, kColumnTag = 6;
constexpr int kCellZ = -5, kEffectZ = 7601;
constexpr int kPickerLead = 100;

constexpr char kAtlas[] = "ui/layers/SkillLayer/effect_jinengshengji/skeleton.atlas";
constexpr char kSuccess[] = "ui/layers/SkillLayer/effect_jinengshengji/effect_jinengshengji_chengong.json";
constexpr char kFailure[] = "ui/layers/SkillLayer/effect_jinengshengji/efffect_jinengshengji_shibai.json";
constexpr int kSuccessSound = 215, kFailureSound = 216;
constexpr double kSecondsBeforeFlight = 0.3, kFlightSeconds = 0.5, kSecondsAfterFlight = 0.5;
constexpr float kLargestInFlight = 1.5f, kSmallestInFlight = 0.5f;

// Does nothing when the layout has no part of that name.
void showPart(Widget& panel, std::string_view name, bool shown) {
  if (Widget* part = panel.find(name)) part->setVisible(shown);
}

}  // namespace

bool SkillDetailsLayer::init(int drillGroundLevel, int64_t heroId, int slot, int targetSkillId,
                             int priority) {
  // The slot indexes arrays with one entry per skill slot, so a bad one is refused before anything
  // is built.
  if (slot < 0 || slot >= MaxHeroSkillCount) return false;
  Layer::init();
  openPanels_ = std::clamp(drillGroundLevel, 0, kMostSkillMaterials);
  heroId_ = static_cast<uint64_t>(heroId);
  slot_ = slot;
  targetSkillId_ = targetSkillId;
  setTouchPriority(priority);
  layout_ = LayoutLayer::create(kLayout, priority);
  add(layout_);

  auto& description = layout_->widget<LabelWidget>("skill_description_label");
  description.setAlignment(HAlign::Left, VAlign::Top);
  description.setSize(layout_->widget("skill_description_panel").size());
  description.setText(GetTable().skill.row(targetSkillId).description.utf8());
  layout_->setText("success_rate_vip", localText(kTextVipLevel, GetPlayer()->GetAttribute(PDT_VIPLEVEL)));
  layout_->onClick("up_button", [this] { onUpSkillClick(); });
  // Panels beyond the drill ground's level get no click handler. At level 2 the first two open the
  // picker and the others only show info_3.
  for (int index = 0; index < openPanels_; ++index)
    materialPanel(index).onClick([this] { onSelectHeroClick(); });

  // The hero may be missing from the bags. Then the page has no card, and showSkillLevels draws an
  // empty column.
  const DBItem* hero = GetPlayer()->GetBagItemInAllHero(heroId_);
  if (hero) {
    Node& cardPanel = layout_->widget("card_panel");
    const auto card = createCardOf(*hero);
    stretchTo(*card, kCardSize);
    addAt(cardPanel, card, cardPanel.size().center());
  }
  showSkillLevels();
  loadMaterialHeroInfo({});
  // Any card may have gone when the state was read anew. The chosen ones are passed through the
  // filter again, and the price is worked out afresh.
  notices().observe(this, notice::kStateRead, [this] {
    showSkillLevels();
    loadMaterialHeroInfo(materials_);
  });
  return true;
}

// The old column is removed by its tag first, so this may be called as often as needed. column_ is
// replaced along with it, because the success effect looks for its goal in the column on show.
void SkillDetailsLayer::showSkillLevels() {
  const DBItem* hero = GetPlayer()->GetBagItemInAllHero(heroId_);
  Node& panel = layout_->widget("skill_icon_panel");
  panel.removeChild(kColumnTag);
  const auto column =
      SkillListIconNode::create(hero, slot_, hero ? skillOf(*hero, slot_) : kNone, touchPriority());
  addAt(panel, column, panel.size().center(), {0.5, 0.5}, 0, kColumnTag);
  column_ = column;
}

// The levels of a skill have successive ids, so with a target of 1205 this is row 1204. Its family
// decides which cards fit, and its level sets chance and price.
const skillRecord& SkillDetailsLayer::skillToRaise() const {
  return GetTable().skill.row(targetSkillId_ - 1);
}

Widget& SkillDetailsLayer::materialPanel(int index) const {
  return layout_->widget("hero_panel_" + std::to_string(index + 1));
}

// One level per chosen card: that of its skill in the family being raised, whatever else the card
// knows.
std::vector<int> SkillDetailsLayer::materialLevels() const {
  std::vector<int> levels;
  for (const DBItem& material : materials_) levels.push_back(getSkillLevel(material, skillToRaise().family));
  return levels;
}

float SkillDetailsLayer::computeSuccessRate() const {
  return skillSuccessRate(skillToRaise().level, materialLevels());
}

// Depends on the levels of the chosen cards as well as on the skill, so it has to be worked out
// again whenever materials_ changes. The discount comes from the drill ground's own row; without
// that building the result is 0.
int SkillDetailsLayer::compluteMoneyCost() const {
  const DBBuild* drillGround = GetPlayer()->getBuildByType(BT_SCHOOL);
  if (!drillGround) return 0;
  return skillPrice(skillToRaise().level, materialLevels(), skillDiscount(functionRow(drillGround->id())));
}

std::vector<DBItem> SkillDetailsLayer::getSameSkillItems() const {
  std::vector<DBItem> cards;
  for (const DBItem& card : GetPlayer()->getBag(HERO)->items()) {
    if (isSkillMaterial(card, heroId_, skillToRaise().family)) cards.push_back(card);
  }
  return cards;
}

// Takes the cards by value, so a caller may pass materials_ itself: the filter works on the copy,
// which then replaces the member. An empty list clears the choice.
void SkillDetailsLayer::loadMaterialHeroInfo(std::vector<DBItem> materials) {
  // Some may have gone since they were chosen.
  std::erase_if(materials, [this](const DBItem& card) {
    return !GetPlayer()->GetBagItem(HERO, card.id()) ||
           !isSkillMaterial(card, heroId_, skillToRaise().family);
  });
  materials_ = std::move(materials);
  for (int index = 0; index < kMostSkillMaterials; ++index) {
    Widget& panel = materialPanel(index);
    // The picker allows at most openPanels_ cards, so a filled panel is also an open one. With
    // level 3 and one card, the first panel is filled, the next two invite a choice and the rest
    // look closed.
    const bool open = index < openPanels_, filled = index < std::ssize(materials_);
    panel.removeChild(kCellTag);
    if (open) panel.add(BagItem::createWithHeroItem(filled ? &materials_[index] : nullptr), kCellZ, kCellTag);
    showPart(panel, "info_1", open && !filled);
    showPart(panel, "info_2", open && !filled);
    showPart(panel, "info_3", !open);
  }

  const float rate = computeSuccessRate();
  // The rate is in percent. Without cards both texts stay empty; from kCertainSuccess on the text
  // is a plain 100% with no VIP part. Otherwise the VIP part is a share of the rate: 40 with an
  // addition of 0.1 gives "40.00%" and "+4.00%".
  const bool isChance = !materials_.empty() && rate < kCertainSuccess;
  layout_->setText("success_rate", isChance ? formatText("%.2f%%", rate) : materials_.empty() ? "" : "100%");
  layout_->setText(
      "success_rate_vip_add",
      isChance ? formatText("+%.2f%%", rate * VIPHelper::GetSkillLevelupSuccessRateAddition()) : "");
  layout_->setText("money_cost", std::to_string(compluteMoneyCost()));
}

void SkillDetailsLayer::onSelectHeroClick() {
  GetPlayer()->getBagItems(HERO, guard(this, [this] { openPicker(); }));
}

void SkillDetailsLayer::openPicker() {
  // Two quick taps make two requests for the bag, and both end here. The tag lets only the first
  // open a picker.
  if (child(kPickerTag)) return;
  const auto picker =
      SelectHeroLayer::create(getSameSkillItems(), materials_, openPanels_, touchPriority() - kPickerLead);
  picker->setOkCallback([this](const SelectHeroLayer::Heroes& chosen) { loadMaterialHeroInfo(chosen); });
  // The picker has placed itself on the screen, so its position is converted to this layer's
  // coordinates before it becomes a child.
  picker->setPosition(toLocal(picker->position()));
  add(picker, 0, kPickerTag);
}

// The price is worked out once, and the same figure is checked against the player's money and sent
// with the attempt. The card ids are added only when every check has passed.
void SkillDetailsLayer::onUpSkillClick() {
  if (materials_.empty()) return toast(kTextNoMaterial);
  PlayerLineup::SkillAttempt attempt{heroId_, slot_, targetSkillId_, {}, compluteMoneyCost()};
  if (!mayPay()) return;
  if (GetPlayer()->GetAttribute(PDT_MONEY) < attempt.price) return toast(localText("err_not_enough_money"));
  for (const DBItem& material : materials_) attempt.materials.push_back(material.id());
  GetPlayer()->raiseSkill(attempt, guard(this, [this](int error) { showResult(error); }));
}

// The effects read materials_ to know which icons to show and where, so they must start before the
// reload at the end, which drops the cards that were used up. After a success the button stays
// disabled, as the page is about to be left.
void SkillDetailsLayer::showResult(int error) {
  if (error == ERR_OK) {
    layout_->widget("up_button").setEnabled(false);
    playEffectForSuccess();
  } else {
    playEffectForFail();
    // The last cards that know the skill may be used up.
    showSkillLevels();
  }
  // With this error the choice is emptied as a whole; otherwise the cards still in the bag stay
  // chosen.
  loadMaterialHeroInfo(error == ERR_SKILL_LVUP_RESOURCE_NOT_EXIST ? std::vector<DBItem>() : materials_);
}

Point SkillDetailsLayer::placeOfMaterial(int index) const {
  Widget& panel = materialPanel(index);
  // The tile info_3 is hidden on an open panel but still marks the place. Going through world
  // coordinates makes the result independent of how the panels are nested.
  const Widget* tile = panel.find("info_3");
  return toLocal((tile ? *tile : panel).worldBox().center());
}

// Each card's icon waits 0.3 s under a light, flies for 0.5 s to the skill that can rise, growing
// to 1.5 and shrinking to 0.5 on the way, and rests for 0.5 s.
void SkillDetailsLayer::playEffectForSuccess() {
  playSound(kSuccessSound);
  // When no icon has this status, or the column is gone, the flight's goal is its own start, so
  // the icons only swell and shrink in place.
  const SkillIconNode* skill = column_ ? column_->iconWith(SkillIconStatus::CanLevelUp) : nullptr;
  for (int index = 0; index < std::ssize(materials_); ++index) {
    const Point start = placeOfMaterial(index);
    const TimedEffect light(kSuccess, kAtlas);
    addAt(*this, light.node, start, {0.5, 0.5}, kEffectZ);
    light.node->run(act::seq{light.play(), act::wait(light.seconds), act::removeSelf()});

    const auto icon = createItemIcon(tableIdOf(materials_[index]));
    if (!icon) continue;
    addAt(*this, icon, start, {0.5, 0.5}, kEffectZ - 1);
    const act::together flight{
        act::moveTo(kFlightSeconds, skill ? toLocal(skill->worldBox().center()) : start),
        act::seq{act::scaleTo(kFlightSeconds / 2, kLargestInFlight),
                 act::scaleTo(kFlightSeconds / 2, kSmallestInFlight)}};
    icon->run(
        act::seq{act::wait(kSecondsBeforeFlight), flight, act::wait(kSecondsAfterFlight), act::removeSelf()});
  }
  // The sum of the three times, 1.3 s, so the page is left just as the icons disappear. A change
  // to the sequence above must keep the two in step.
  once("back", kSecondsBeforeFlight + kFlightSeconds + kSecondsAfterFlight, [this] {
    if (onBack_) onBack_();
  });
}

void SkillDetailsLayer::playEffectForFail() {
  playSound(kFailureSound);
  for (int index = 0; index < std::ssize(materials_); ++index) {
    const TimedEffect smoke(kFailure, kAtlas);
    // The icon goes halfway through the smoke: with smoke of 1 s it disappears after 0.5 s. A card
    // without an icon still gets its smoke.
    if (const auto icon = createItemIcon(tableIdOf(materials_[index]))) {
      addAt(*this, icon, placeOfMaterial(index), {0.5, 0.5}, kEffectZ);
      icon->run(act::seq{act::wait(smoke.seconds / 2), act::removeSelf()});
    }
    addAt(*this, smoke.node, placeOfMaterial(index), {0.5, 0.5}, kEffectZ);
    smoke.node->run(act::seq{smoke.play(), act::wait(smoke.seconds), act::removeSelf()});
  }
}

}  // namespace game
