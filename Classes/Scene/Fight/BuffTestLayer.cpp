/*
 * An id typed into the field is looked up in the buff table at each change of the text, and only
 * an id that was found there can be played. The grid is built first and gets one hero, on whom the
 * text items then act. Each buff that is played goes into a list, by which they can all be taken
 * off again. A touch that ends on the grid moves the hero to the touched cell.
 */
#include "Classes/Scene/Fight/BuffTestLayer.h"

#include "Classes/Data/LocalText.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Object/Unit/UnitEffects.h"
#include "Classes/Scene/Fight/EditorsLayer.h"
#include "Classes/Util/Format.h"
#include "Classes/Util/Strings.h"
#include "DataContract.pb.h"
#include "engine/scene/Actions.h"

namespace game {
namespace {

enum Text { kTextBuffName = 1933, kTextEffectId = 1934 };
constexpr int kTestHero = 10006, kTestHp = 100, kTestSkill = 0;
constexpr int kNoHit = -1;
constexpr float kFontSize = 18;

std::string describe(const buffRecord& buff) {
  std::string text = localText(kTextBuffName) + buff.name.utf8() + "\n";
  // A negative effectAnim means that the buff has no effect to describe, so the text ends after
  // the name.
  if (buff.effectAnim < 0) return text;
  text += localText(kTextEffectId) + std::to_string(buff.effectAnim) + " ";
  const effectRecord* effect = GetTable().effect.find(buff.effectAnim);
  if (!effect) return text + "Error: No Find In TB effect";
  return text + formatText("Type:%d Pic:%s\nLoop:%d", effect->frameSize, effect->file.utf8(),
                           unit_effect::loops(*effect));
}

}  // namespace

engine::Ref<engine::Scene> BuffTestLayer::scene() { return editor::sceneWith(create()); }

bool BuffTestLayer::init() {
  ColorLayer::init({0, 0, 0}, 255, engine::kDesignSize);
  setTouch(engine::TouchMode::Single);
  battlefield_ = editor::addGrid(*this, size());

  HeroInfo info;
  info.set_dataid(kTestHero);
  info.set_owner(Player);
  info.set_hp(kTestHp);
  unit_ = Hero::create(&info, {editor::kCell, editor::kCell}, battlefield_, Hero::kNoFight);
  battlefield_->add(unit_);

  addIdField();
  editor::addItem(*this, "play skill Animate", {200, 240},
                  [this] { run(engine::act::seq(unit_->createCardAction({.skillId = kTestSkill}))); });
  editor::addItem(*this, "Play Buff Animate", {200, 200}, [this] { playBuff(); });
  editor::addItem(*this, "Remove All Buff", {200, 160}, [this] { removeAllBuffs(); });
  editor::addBackItem(*this, {200, 120});
  return true;
}

void BuffTestLayer::addIdField() {
  field_ = engine::TextField::create(" <BuffId> ", {.size = kFontSize});
  field_->setInputMode(engine::InputMode::Numeric);
  // A 0 is refused only while the field is empty, so 10 can be typed but not 010.
  field_->refuseInsert([this](std::string_view digit) { return digit == "0" && field_->text().empty(); });
  field_->onChanged([this] { readBuffId(); });
  addAt(*this, field_, {100, size().height - 100}, {0, 0.5f}, 1, kFieldTag);
  info_ = engine::Label::create("", {.size = kFontSize});
  addAt(*this, info_, {100, size().height - 150}, {0, 0.5f}, 1, kInfoTag);
}

void BuffTestLayer::readBuffId() {
  const buffRecord* buff =
      field_->text().empty() ? nullptr : GetTable().buff.find(Convert_Int(field_->text()));
  buffId_ = buff ? std::optional(buff->id) : std::nullopt;
  info_->setText(buff ? describe(*buff) : "");
}

void BuffTestLayer::onTouchEnded(engine::Touch& touch) {
  field_->attach();
  if (!battlefield_->isHitAt(touch.location)) return;
  const engine::Point at = touch.in(battlefield_);
  // The lower and the right edge belong to the last cell.
  const auto cellAt = [](float offset, float extent) {
    // In a field 960 wide, a touch at 960 gives 959 / 96, cut to 9, the last column; without the
    // limit it would give 10, a cell outside the grid.
    return static_cast<int>(std::min(offset, extent - 1) / editor::kCell);
  };
  const engine::Size field = battlefield_->size();
  // Rows count from the top while y grows upwards, so y is measured from the upper edge here.
  unit_->setRow(cellAt(field.height - at.y, field.height));
  unit_->setCol(cellAt(at.x, field.width));
  unit_->standAt(unit_->getRow(), unit_->getCol());
}

void BuffTestLayer::playBuff() {
  if (!buffId_) return;
  addedBuffs_.push_back(*buffId_);
  unit_->addBuff(*buffId_);
  run(engine::act::seq(unit_->createBuffAction({{unit_, unit_, kNoHit}, *buffId_})));
}

void BuffTestLayer::removeAllBuffs() {
  // The list is emptied before the loop starts. A buff that was played twice stands in it twice
  // and is removed twice.
  for (int id : std::exchange(addedBuffs_, {})) unit_->removeBuff(id);
}

}  // namespace game
