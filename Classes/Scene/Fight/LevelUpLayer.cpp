/*
 * Shows the page for a new level, with an effect, the number and, if the level has notes, a list
 * of what it opens. A gain reported through the hook is only remembered as owed, and the page is
 * built when the other hook is asked for it. Number and list start hidden, appear shortly after
 * the effect begins, and touches are accepted only when the effect is over. A tap then runs the
 * callback and removes the page.
 */
#include "Classes/Scene/Fight/LevelUpLayer.h"

#include <memory>

#include "Classes/Core/Hooks/Fight.h"
#include "Classes/Core/PopUpHold.h"
#include "Classes/Core/RenderHelpers.h"
#include "Classes/Core/SoundSystem.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Common/Toolkit/ListView.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Scene/Fight/ResultEffects.h"
#include "engine/draw/GlyphLabel.h"
#include "engine/scene/Actions.h"
#include "engine/scene/Director.h"

namespace game {
namespace {

using namespace engine;
namespace effects = result_effects;

constexpr char kPlainEffect[] = "effect_hit/effect_shengji_01_hit.json";
constexpr char kEffectWithList[] = "effect_hit/effect_shengji_02_hit.json";
constexpr char kNumberFont[] = "ui/layers/FightResultLayer/effect_shengji_number.fnt";
constexpr int kSound = 178;
constexpr int kPlayerLevelNotes = 3;
constexpr double kRevealSeconds = 0.3;

// From the centre of the screen.
constexpr Point kNumberOffset{70, 60}, kListOffset{0, -30};
constexpr float kNumberTilt = 5;
constexpr Size kListSize{300, 190};
constexpr float kLineHeight = 28;

// The player has gained a level, and no page has told him.
bool isOwed = false;

// The queue asks for the page in the next frame, when the notice of a mission that brought the level is up.
void owePage() {
  isOwed = true;
  const PopUpHold untilThen;
}

bool showOwedPage() {
  Scene* scene = director().top();
  // Without a scene the debt stays, so a later request can still show the page.
  if (!isOwed || !scene) return false;
  const auto page = LevelUpLayer::create();
  // It goes with the page, also when that goes with its scene.
  page->setCallback([hold = std::make_shared<PopUpHold>()] {});
  scene->add(page, getSceneMaxZorder() + 1);
  return true;
}

const FillHooks fill([] {
  hook::levelGained = owePage;
  hook::celebrateLevel = showOwedPage;
});

// The first row of the right kind and level wins. Null makes init take the plain effect and leave
// out the list.
const levelguideRecord* notesOn(int level) {
  for (const levelguideRecord& notes : GetTable().levelGuide)
    if (notes.kind == kPlayerLevelNotes && notes.level == level) return &notes;
  return nullptr;
}

}  // namespace

void LevelUpLayer::forget() { isOwed = false; }

bool LevelUpLayer::init(int touchPriority) {
  Layer::init();
  // Any page settles the debt, also one opened by a fight's own chain, so the queue does not show
  // the same level again.
  forget();
  makeModal(*this, touchPriority);
  effects::addCover(*this);
  effects::addFigure(*this, true);
  effects::play(effects::add(*this, effects::kGlow), true);

  const int level = GetPlayer()->level();
  const levelguideRecord* notes = notesOn(level);
  Node& effect = effects::add(*this, notes ? kEffectWithList : kPlainEffect);
  effects::play(effect, false);
  const Ref<Node> number = addNumber(level);
  if (notes) addUnlocks(*notes);

  // Either part can be missing: the number when its label could not be made, the list when the
  // level has no notes.
  const Action reveal = act::call([this, number] {
    if (number) number->setVisible(true);
    if (unlocks_) unlocks_->setVisible(true);
  });
  // Touch comes last, so an early tap cannot cut the show short. An effect of 2 seconds waits 0.3
  // and then 1.7; one of 0.2 would give -0.1, which is raised to 0.
  effect.run(act::seq{act::call([] { playSound(kSound); }), act::wait(kRevealSeconds), reveal,
                      act::wait(std::max(effects::lengthOf(effect) - kRevealSeconds, 0.0)),
                      act::call([this] { setTouch(TouchMode::Single); })});
  return true;
}

Ref<Node> LevelUpLayer::addNumber(int level) {
  const auto number = GlyphLabel::create(std::to_string(level), kNumberFont);
  if (!number) return nullptr;
  number->setRotation(kNumberTilt);
  number->setVisible(false);
  addAt(*this, number, size().center() + kNumberOffset);
  return number;
}

void LevelUpLayer::addUnlocks(const levelguideRecord& notes) {
  std::vector<std::string> lines;
  // Empty lines are dropped from the end only: "a", "", "b", "" becomes three entries and keeps
  // its gap.
  for (const Text& line : notes.lines) lines.push_back(line.utf8());
  while (!lines.empty() && lines.back().empty()) lines.pop_back();

  // The lines are captured by value, as the list may ask for an entry after this method has
  // returned.
  const auto addLine = [lines](Node& entry, int index) {
    const auto label = Label::create(
        lines[index],
        {.font = getDefaultFont(), .size = 24, .color = {254, 166, 41}, .outline = {{119, 59, 16}, 2}});
    shrinkToFit(*label, kListSize.width);
    addAt(entry, label, {}, {});
  };
  unlocks_ = ListView::create(
      {.size = kListSize, .entrySize = {kListSize.width, kLineHeight}, .priority = touchPriority()},
      [count = static_cast<int>(lines.size())] { return count; }, addLine);
  unlocks_->setVisible(false);
  // Anchored at its top edge, the list hangs down from 30 below the centre.
  addAt(*this, unlocks_, size().center() + kListOffset, {0.5, 1});
}

bool LevelUpLayer::onTouchBegan(Touch& touch) {
  // A touch on the list is refused here and left to the list, so scrolling does not close the
  // page.
  return !unlocks_ || !unlocks_->boundingBox().contains(touch.in(this));
}

void LevelUpLayer::onTouchEnded(Touch&) {
  // Emptied before it runs, so the callback cannot run twice even if it leads back here.
  if (const auto run = std::exchange(onClose_, nullptr)) run();
  remove();
}

}  // namespace game
