/*
 * Shows the technologies of one branch as a row of cards and lets the player start, hasten or
 * cancel a research. loadData builds the page and its list, whose cards are made from the table
 * rows in keys_. A card just reports its buttons; the page answers, with the upgrade dialog for a
 * new research and with a question for the other two. Answers that are carried out, state notices
 * and a change found by update end in resetTecKey, which reads the rows again and refreshes the
 * list.
 */
#include "Classes/Layers/City/PlungerTecLayer.h"

#include "Classes/Core/Durations.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/City/HomeLayerHelper.h"
#include "Classes/Layers/City/ServiceHelpers.h"
#include "Classes/Layers/Common/Items/ItemIcon.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/ModelHelpers.h"
#include "Classes/Rules/Research.h"
#include "Classes/Util/Format.h"
#include "engine/base/Notices.h"

namespace game {
namespace {

using namespace engine;

constexpr char kPageLayout[] = "ui/Plunder_Tec.json";
constexpr char kCardLayout[] = "ui/Plunder_Tec_Item.json";
constexpr char kQuestionLayout[] = "ui/PlungerTec_Update.json";
enum Text { kTextFinishNow = 1805, kTextCancel = 1835 };
constexpr int kLeastSlots = 49;
constexpr int kDialogZ = 10;

struct Tab {
  const char* name;
  PlungerTecType branch;
};
constexpr Tab kTabs[] = {{"CheckBox_Attack", PT_ATTACK}, {"CheckBox_Defend", PT_DEFEND}};

const leaguetecRecord& technology(int key) { return GetTable().technology.row(key); }

// The layout's own text is the prefix, so this suits a fresh layout and one call per label: 3 and
// then 4 would leave the prefix followed by 34.
void appendTo(LayoutLayer& layout, const char* labelName, int number) {
  layout.setText(labelName, layout.widget<LabelWidget>(labelName).text() + std::to_string(number));
}

void showIconIn(Widget& panel, int iconId) {
  const Ref<Sprite> icon = createIconSprite(iconId);
  if (icon) shrinkToFit(*icon, panel.size().width);
  addAt(panel, icon, panel.size().center());
}

// Serves both the card and the upgrade dialog. Their layouts share the widget names used here
// except the name label, which is why that one is a parameter.
void describe(LayoutLayer& layout, const char* nameLabel, const leaguetecRecord& level) {
  showIconIn(layout.widget("Panel_Pic"), level.icon);
  layout.setText(nameLabel, level.name.utf8());
  appendTo(layout, "Label_Lvl", level.level);
  layout.setText("TextArea_Prop", level.description.utf8());
}

}  // namespace

void PlungerTecLayer::loadData(const DBBuild& tent) {
  createId_ = tent.createid();
  // Leaves before layout_ and list_ exist. The frame updates and the observer start further down
  // for that reason: both end in resetTecKey, which uses list_.
  if (tent.exdata_size() < kLeastSlots) return;
  layout_ = LayoutLayer::create(kPageLayout);
  add(layout_);
  for (const Tab& tab : kTabs) {
    // Both branches are checked at the start, whereas update checks just the one on show.
    GetPlayer()->checkPlungerTecUp(tab.branch);
    layout_->onClick(tab.name, [this, tab] { showList(tab.branch); });
  }
  const Widget& window = layout_->widget("Panel_List");
  // The layout gives the measures: Panel_List the window, Panel_Cell one entry. Both callbacks
  // read keys_ at the time of the call, so each change of keys_ needs a refresh after it.
  list_ = ListView::create(
      {.size = window.size(),
       .entrySize = layout_->widget("Panel_Cell").size(),
       .priority = touchPriority(),
       .direction = Direction::Horizontal},
      [this] { return static_cast<int>(keys_.size()); },
      [this](Node& entry, int index) { addCard(entry, keys_[index]); });
  addAt(*this, list_, window.position(), window.anchor());
  showList(PT_ATTACK);
  everyFrame();
  notices().observe(this, notice::kStateRead, [this] { resetTecKey(); });
}

// Sets branch_ first, because resetTecKey fetches the rows of that branch.
void PlungerTecLayer::showList(PlungerTecType branch) {
  branch_ = branch;
  for (const Tab& tab : kTabs) {
    auto& box = layout_->widget<CheckWidget>(tab.name);
    box.setChecked(tab.branch == branch);
    // The tab on show can't be touched, so a tap can't uncheck it and leave the page with no tab
    // chosen.
    box.setTouchable(tab.branch != branch);
  }
  resetTecKey();
  list_->scrollTo(0);
}

// The page keeps the time, because a card that has scrolled out of the window does not exist.
void PlungerTecLayer::update(float) {
  // A change in the hidden branch is noticed on the first frame after its tab is opened.
  if (GetPlayer()->checkPlungerTecUp(branch_)) resetTecKey();
}

void PlungerTecLayer::resetTecKey() {
  keys_ = GetPlayer()->getTechnologies(branch_);
  list_->refresh();
}

void PlungerTecLayer::addCard(Node& entry, int key) {
  using Card = PlungerTecItemLayer;
  const auto card =
      Card::create(key, guard(this, [this, key](Card::EventType event) {
                     // The two returns take kUpgrade and kCancel; what remains is kFinishWithGold.
                     // Its price is read at the tap, not when the card was made, since it may have
                     // changed with the time left.
                     if (event == Card::kUpgrade) return beginUpgrade(key);
                     if (event == Card::kCancel)
                       return askAbout(key, localText(kTextCancel),
                                       [this] { GetPlayer()->CityPlungerTecUpCancel(branch_); });
                     askAbout(key, localText(kTextFinishNow, GetPlayer()->getResearchGold(branch_)),
                              [this] { GetPlayer()->CityPlungerTecUpSpeed(branch_); });
                   }));
  const leaguetecRecord& level = technology(key);
  // The order decides. A running research shows its countdown whatever the tent's level, and the
  // tent is tested before the top level: a level of 3 against an upgradeValue of 5 gives
  // kTentTooLow. The countdown gets a fixed end, so with 1000 on the clock and 90 seconds left it
  // runs to 1090.
  if (key == GetPlayer()->getRunningResearch(branch_))
    card->setUpgrading(int64_t{global().now()} + GetPlayer()->getResearchSecondsLeft(branch_));
  else if (GetPlayer()->getBuildLevelSelectByCreateId(createId_) < level.upgradeValue)
    card->setUpgradeState(Card::kTentTooLow);
  else
    card->setUpgradeState(isTopResearch(level) ? Card::kHighestLevel : Card::kCanResearch);
  addAt(entry, card, entry.size().center());
}

void PlungerTecLayer::showDialog(Node* dialog) {
  addAt(*this, dialog, layout_->widget("Panel_child_dialog").position(), {0.5, 0.5}, kDialogZ);
}

// The running research is compared with the key again at the answer, because it may have ended, or
// another may have begun, while the question stood open. In that case onOk isn't run.
void PlungerTecLayer::askAbout(int key, std::string_view question, std::function<void()> onOk) {
  askOnScene(question, guard(this, [this, key, onOk = std::move(onOk)] {
               if (GetPlayer()->getRunningResearch(branch_) != key) return;
               onOk();
               resetTecKey();
             }));
}

void PlungerTecLayer::beginUpgrade(int key) {
  // Has to stop here: the dialog describes row key + 1, which for a top level isn't a further
  // level of this technology.
  if (isTopResearch(technology(key))) return toastError(ERR_PLUNGER_TEC_MAX_LVL);
  // Its blocker must come before the list, which scrolls one ahead of the page.
  showDialog(PlungerTecUpgradeLayer::create(key, touchPriority() - 3,
                                            [this, key](Node& dialog) { onConfirmUpgrade(dialog, key); }));
}

void PlungerTecLayer::onConfirmUpgrade(Node& dialog, int key) {
  GamePlayer& player = *GetPlayer();
  const leaguetecRecord& level = technology(key);
  // With a cost of 500 and 320 in store, 180 are missing; zero or less means that the store covers
  // it.
  const int missing = level.costAmount - player.GetAttribute(level.costType);
  // A shortage matters here just while the branch is idle. If a research runs, the call goes on to
  // CityPlungerTecUp, and the player isn't offered resources for something that can't start yet.
  if (player.getRunningResearch(branch_) < 1 && missing > 0) {
    // A store that holds 400 can't take a cost of 500 however much is bought, so the player hears
    // of the limit instead of an offer to buy.
    if (storageLimitOf(level.costType) < level.costAmount)
      return HomeLayerHelper::notifyResourcesLimit(level.costType);
    return HomeLayerHelper::notifyBuyNeedResource(level.costType, missing);
  }
  // A refusal leaves the dialog open; it goes once the research has been accepted.
  if (!player.CityPlungerTecUp(key)) return;
  dialog.remove();
  resetTecKey();
}

// Fills in what doesn't depend on the state. The owner must then call setUpgradeState or
// setUpgrading, or the buttons stay as the layout has them.
bool PlungerTecItemLayer::init(int key, std::function<void(EventType)> onEvent) {
  key_ = key;
  layout_ = LayoutLayer::create(kCardLayout);
  add(layout_);
  setSize(layout_->size());
  describe(*layout_, "Label_Tec", technology(key));
  // The tent level needed is written for every card, though the label shows in kTentTooLow alone.
  appendTo(*layout_, "Label_Prop", technology(key).upgradeValue);
  layout_->onClick("Button_Up", [onEvent] { onEvent(kUpgrade); });
  layout_->onClick("Button_Speed", [onEvent] { onEvent(kFinishWithGold); });
  layout_->onClick("Button_Cancel", [onEvent] { onEvent(kCancel); });
  return true;
}

// Button_Up stays visible but disabled when the tent is too low, next to the level it needs. At
// kHighestLevel all the widgets handled here are hidden.
void PlungerTecItemLayer::setUpgradeState(EUpgradeState state) {
  Widget& research = layout_->widget("Button_Up");
  research.setVisible(state == kCanResearch || state == kTentTooLow);
  research.setEnabled(state == kCanResearch);
  for (const char* name : {"Button_Speed", "Button_Cancel", "Label_Countdown"})
    layout_->widget(name).setVisible(state == kResearching);
  layout_->widget("Label_Prop").setVisible(state == kTentTooLow);
}

void PlungerTecItemLayer::setUpgrading(int64_t endTime) {
  setUpgradeState(kResearching);
  const auto onTime = [this, endTime] {
    layout_->setText("Label_Countdown", clockText(secondsUntil(endTime)));
  };
  // Run once by hand, or the layout's own text would stand until the first tick. Each tick works
  // out the rest from endTime, so late ticks don't add up to an error.
  onTime();
  schedule("countdown", 1, onTime);
}

bool PlungerTecUpgradeLayer::init(int key, int priority, Confirm onConfirm) {
  makeModal(*this, priority);
  const auto layout = LayoutLayer::create(kQuestionLayout);
  add(layout);
  setSize(layout->widget("ImageView_bkg").size());
  const leaguetecRecord& level = technology(key);
  // The levels of a technology lie in neighbouring rows. For key 12 the picture, name, level and
  // text come from row 13, while time and cost come from row 12, which holds the price of leaving
  // that level.
  describe(*layout, "Label_Type", technology(key + 1));
  // Divided as double to keep parts of an hour: 5400 seconds give 1.5, and %g prints 7200 seconds
  // as 2 without zeros. The number goes before the layout's text, the reverse of appendTo.
  const double hours = static_cast<double>(researchSeconds(level)) / kSecondsInHour;
  layout->setText("Label_Time", formatText("%g", hours) + layout->widget<LabelWidget>("Label_Time").text());
  layout->setText("Label_Res", std::to_string(level.costAmount));
  showIconIn(layout->widget("Panel_Res"), GetTable().item.row(level.costType).icon);
  // OK doesn't close the dialog. It hands itself to the callback, which removes it when the
  // research has begun.
  layout->onClick("Button_Ok", [this, onConfirm = std::move(onConfirm)] { onConfirm(*this); });
  layout->onClick("Button_Close", [this] { remove(); });
  return true;
}

}  // namespace game
