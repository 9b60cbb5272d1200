/*
 * Builds a settings panel from table rows and applies each change at once. `initData` gives the
 * switches their present values and the functions that apply them; `addSwitch` then ties two items
 * to each state, and a tap flips the value, applies it and swaps the item shown. The name is
 * edited on a separate page, so the label here follows through `UpdateName`.
 */
#include "Classes/Layers/Login/SystemMenuLayer.h"

#include "Classes/Core/Global.h"
#include "Classes/Core/SettingKeys.h"
#include "Classes/Core/SoundSystem.h"
#include "Classes/Layers/Login/ChangeNameLayer.h"
#include "Classes/Layers/Login/MenuCreator.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "engine/base/Settings.h"

namespace game {
namespace {

using namespace engine;

enum Row {
  kGround = 5009,
  kMusicCaption = 5010,
  kEffectsCaption = 5011,
  kScreenCaption = 5012,
  kMusicOn = 5013,
  kMusicOff = 5014,
  kEffectsOn = 5015,
  kEffectsOff = 5016,
  kScreenOn = 5017,
  kScreenOff = 5018,
  kRenameButton = 5020,
  kName = 5021,
  kExtra = 5070,
};
constexpr int kNameTag = 0;
constexpr int kShownIndex = 1;

constexpr int kRenamePriority = -1000;
constexpr Point kRenamePlace{480, 320};

const Handlers<SystemMenuLayer> handlers{{"SystemMenuLayer::onBindAccount", &SystemMenuLayer::onBindAccount}};

// Music needs more than its flag: the track itself has to pause or resume too.
void switchMusic(bool on) {
  SoundSystem& sound = global().sound();
  sound.setMusicOn(on);
  on ? sound.resumeMusic() : sound.pauseMusic();
}

}  // namespace

bool SystemMenuLayer::init(int priority) {
  Layer::init();
  setTouchPriority(priority - 1);
  // Must come before `addSwitch`: it assigns whole `ItemState` values, which would drop the items,
  // and the first `UpdateButtonState` reads `on`.
  initData();
  rows_.addAll({kGround, kMusicCaption, kEffectsCaption, kScreenCaption}, this);
  const auto menu = addMenu(this);
  addSwitch(music_, kMusicOn, kMusicOff, menu);
  addSwitch(effects_, kEffectsOn, kEffectsOff, menu);
  addSwitch(screenSleep_, kScreenOn, kScreenOff, menu);
  rows_.add(kRenameButton, menu, {.onTap = [this] { onChangeName(); }});
  name_ = rows_.add<Label>(kName, {.text = GetPlayer()->GetName(), .tag = kNameTag});
  rows_.add(kExtra);
  return true;
}

void SystemMenuLayer::initData() {
  music_ = {.on = global().sound().getMusicOn(), .apply = switchMusic};
  effects_ = {.on = global().sound().getSoundOn(), .apply = [](bool on) { global().sound().setSoundOn(on); }};
  screenSleep_ = {.on = settings().flag(setting::kIdleTimerDisabled),
                  .apply = [](bool on) { settings().setFlag(setting::kIdleTimerDisabled, on); }};
}

void SystemMenuLayer::addSwitch(ItemState& state, int onRow, int offRow, Menu* menu) {
  // Both items share this step. It holds the state by reference, so the state must live as long as
  // the items, as the members do. With `on` true, a tap stores false, applies it and shows
  // `offItem`.
  const auto flip = [&state] {
    state.on = !state.on;
    state.apply(state.on);
    UpdateButtonState(state);
  };
  state.onItem = rows_.add<ToggleItem>(onRow, menu, {.onTap = flip});
  state.offItem = rows_.add<ToggleItem>(offRow, menu, {.onTap = flip});
  UpdateButtonState(state);
}

void SystemMenuLayer::UpdateButtonState(const ItemState& state) {
  state.onItem->setVisible(state.on);
  state.offItem->setVisible(!state.on);
  (state.on ? state.onItem : state.offItem)->setIndex(kShownIndex);
}

void SystemMenuLayer::onChangeName() {
  const auto page = ChangeNameLayer::create(kRenamePriority);
  page->setPosition(kRenamePlace);
  // Added beside this layer and one step above it, so the menu must already have a parent.
  parent()->add(page, z() + 1);
}

void SystemMenuLayer::onBindAccount() { MenuCreator::Create(MenuCreator::kAccountBinding); }

void SystemMenuLayer::UpdateName() { name_->setText(GetPlayer()->GetName()); }

}  // namespace game
