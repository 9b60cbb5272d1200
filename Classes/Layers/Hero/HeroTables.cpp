/*
 * Draws the heroes and materials held in `groupState()` and turns a finger's moves into scrolling,
 * a tap, a drag or a long press. The lists keep no hero data: each entry is looked up by index
 * when it is filled or touched. A landing finger fixes the pressed hero, and the later hooks judge
 * its moves against him, so the landing has to come first. For strengthening, a timer runs beside
 * that path and opens the hero's card.
 */
#include "Classes/Layers/Hero/HeroTables.h"

#include "Classes/Core/SceneTags.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Layers/Common/Items/HeroItemNode.h"
#include "Classes/Layers/Common/Items/ItemNode.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Layers/Hero/GroupState.h"
#include "Classes/Layers/Hero/HeroItems.h"
#include "Classes/Layers/Hero/HeroSelectLayer.h"

namespace game {
namespace {

using namespace engine;

enum Row {
  kFirstColumn = 440,
  kMaterialGround = 8081,
  kMaterialName = 413,
  kMaterialLevel = 414,
  kMaterialExperience = 415,
};
constexpr int kTextName = 1663, kTextLevel = 1454, kTextExperience = 1664;

constexpr Size kListSize{345, 280};
constexpr Point kHeroInColumn{0, -1};
constexpr int kMovesThatDrag = 3;

constexpr char kLongPress[] = "setisopen_heroselect";
constexpr double kLongPressSeconds = 0.6;
constexpr float kLongPressSlip = 5;

constexpr Size kMaterialsSize{175, 250}, kMaterialSize{185, 65};
constexpr Point kMaterialIconPlace{9, 3};
constexpr float kMaterialIconScale = 0.65f;
constexpr int kMaterialsInView = 3;
// How far a new material slides in: the first that does not fit, and any later one.
constexpr float kFirstSlide = 20, kLaterSlide = 65;
constexpr double kSlideSeconds = 0.15;

// The screen's list and its state are replaced together, but the old list lives until the end of the frame.
int64_t listedAt(int index) {
  const GroupData& data = groupState().now_GroupData;
  return index < data.size() ? data.heroes()[index] : kNone;
}

void fillHero(Node& entry, int index) {
  const GroupState& state = groupState();
  const int64_t id = listedAt(index);
  const auto hero = HeroItemNode::create(ownHero(id));
  if (!hero) return;
  // The marks are read once, while the entry is filled, so a change in the state shows only when
  // the entry is filled again.
  hero->setStrongTag(id == state.qianghua_hero);
  hero->setGuardTag(isOnGuard(*hero->getItem()));
  hero->setDefTag(isDefaultHero(*hero->getItem()));
  hero->setBattleTag(isOnField(id));
  hero->setSelTag(state.isMaterial(id) || id == state.jinjie_hero_stuff);
  hero->setPosition(kHeroInColumn);

  // The columns' rows count from the start of the list's row.
  const auto column = Rows().add(kFirstColumn + index % Hero_TableLayer::kColumns, &entry);
  column->setPosition(column->position() - entry.position());
  column->add(hero);
}

void fillMaterial(Node& entry, int index) {
  const DBItem* material = ownHero(groupState().L_qianghua[index]);
  if (!material) return;
  const auto addText = [&entry](int row, int text, const auto& value) {
    Rows().add(row, &entry, {.text = localText(text, value)});
  };
  Rows().add(kMaterialGround, &entry);
  const auto icon = ItemNode::create(tableIdOf(*material));
  icon->setScale(kMaterialIconScale);
  addAt(entry, icon, kMaterialIconPlace, {});
  addText(kMaterialName, kTextName, itemRowOf(*material).name.utf8());
  addText(kMaterialLevel, kTextLevel, levelOf(*material));
  addText(kMaterialExperience, kTextExperience, GetProvideExp(material));
}

}  // namespace

bool Hero_TableLayer::init() {
  ListView::init(
      {.size = kListSize, .entrySize = {kListSize.width / kColumns, kRowHeight}, .across = kColumns},
      [] { return groupState().now_GroupData.size(); }, fillHero);
  setTouch(TouchMode::Off);
  onEntryTapped([this](int index) {
    if (ownHero(listedAt(index))) onHeroTapped(listedAt(index));
  });
  // The remembered place serves one list only, being cleared as it is read. It is clamped because
  // the list may have fewer rows than when it was noted.
  if (const auto y = std::exchange(groupState().now_look_point, std::nullopt))
    setOffset({0, std::clamp(static_cast<float>(*y), minOffset().y, maxOffset().y)});

  if (GetPlayer()->NeedUpdateBag(EQUIP)) GetPlayer()->RequestBagInfo(EQUIP);
  return true;
}

// The row is found in the scrolled container, the column in the list's fixed frame. x 200 gives
// 200 * 3 / 345 = 1, so in row 2 it means index 7; the right edge, x 345, would give 3 and is held
// at 2.
int64_t Hero_TableLayer::heroAt(Point point) const {
  const int row = rowAt(container()->toLocal(point));
  const int column = std::min(static_cast<int>(toLocal(point).x * kColumns / kListSize.width), kColumns - 1);
  return row == TableCell::kNoRow ? kNone : listedAt(row * kColumns + column);
}

bool Hero_TableLayer::mayDrag(int64_t heroId) const { return !isOnField(heroId); }

bool Hero_TableLayer::onTouchBegan(Touch& touch) {
  if (!ListView::onTouchBegan(touch)) return false;
  pressed_ = heroAt(touch.location);
  sidewaysMoves_ = 0;
  return true;
}

// Two sideways moves in a row still go to the list; the third lifts the hero. Moves of (5, 2) and
// (4, 1) count to 2, but a following (1, 6), or an even (3, 3), sets the count back to 0.
void Hero_TableLayer::onTouchMoved(Touch& touch) {
  const bool pulls =
      ownHero(pressed_) && mayDrag(pressed_) && std::abs(touch.delta().x) > std::abs(touch.delta().y);
  sidewaysMoves_ = pulls ? sidewaysMoves_ + 1 : 0;
  if (sidewaysMoves_ < kMovesThatDrag) return ListView::onTouchMoved(touch);
  // The finger's end is then neither a tap nor a fling.
  onTouchCancelled(touch);
  onHeroDragged(pressed_, touch);
}

bool QHero_TableLayer::onTouchBegan(Touch& touch) {
  if (!Hero_TableLayer::onTouchBegan(touch)) return false;
  // Set after the base hook, which has just stored the hero. An empty place starts no timer.
  if (ownHero(pressed())) once(kLongPress, kLongPressSeconds, [this] { setisopen_heroselect(); });
  return true;
}

void QHero_TableLayer::setisopen_heroselect() {
  create_heroselectWithitem(ownHero(pressed()), 0, true, true);
}

void QHero_TableLayer::onTouchMoved(Touch& touch) {
  // The slip is measured from the landing point, so slow creeping adds up: three moves of 2 along
  // one line make 6 and end the long press for this finger.
  if (touch.location.distanceTo(touch.start) >= kLongPressSlip) unschedule(kLongPress);
  if (!sceneChild(scene_tag::kHeroCard)) Hero_TableLayer::onTouchMoved(touch);
}

void QHero_TableLayer::onTouchEnded(Touch& touch) {
  // Once the card is open, lifting the finger must not count as a tap on the hero as well.
  if (sceneChild(scene_tag::kHeroCard)) return onTouchCancelled(touch);
  unschedule(kLongPress);
  Hero_TableLayer::onTouchEnded(touch);
}

void QHero_TableLayer::onTouchCancelled(Touch& touch) {
  unschedule(kLongPress);
  Hero_TableLayer::onTouchCancelled(touch);
}

bool UpHero_TableLayer::init() {
  ListView::init(
      {.size = kMaterialsSize, .entrySize = kMaterialSize},
      [] { return std::ssize(groupState().L_qianghua); }, fillMaterial);
  setTouch(TouchMode::Off);

  const int count = rowCount();
  // The count outlives the list, so a new list can tell whether it grew. From 3 materials to 4 it
  // starts 20 off and slides home; from 4 to 5 it starts 65 off. After a removal it stays still.
  const int before = std::exchange(groupState().last_uphero_count, count);
  if (count <= kMaterialsInView) return true;
  setOffset({});
  if (count <= before) return true;
  setOffset({0, before == kMaterialsInView ? -kFirstSlide : -kLaterSlide});
  setOffset({}, kSlideSeconds);
  return true;
}

}  // namespace game
