/*
 * Builds the buildings of a raided city and turns the steps of a fight into actions for them. The
 * two map variants go through stand, which sets size, place and picture; the third makes only a
 * picture. When a building dies, its damage action sets the hit points to zero, and
 * playDefaultAnimate then exchanges the intact picture for the ruins. Attacks are left to Hero,
 * with the missile kind replaced by that of a tower.
 */
#include "Classes/Object/Unit/BuildNode.h"

#include "Classes/Data/Table.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Unit/HpNode.h"
#include "DataContract.pb.h"
#include "engine/draw/Label.h"
#include "engine/scene/Actions.h"

namespace game {
namespace {

using engine::Ref;

constexpr int kTowerSkill = 2007;
constexpr float kNameGap = 6;

Ref<engine::Picture> intactPicture(const buildingRecord& building) {
  return engine::pictures().get(GetTable().buildingLook.row(building.resId).picture);
}

// Works on its own copy, so the caller's model keeps its kind.
AttackModel withKind(AttackModel model, AttackKind kind) {
  model.kind = kind;
  return model;
}

}  // namespace

// Row and column must be set before stand, which reads them to find the position.
Ref<BuildNode> BuildNode::create(int buildingId, int row, int col, Node* battlefield, int cellSize) {
  const auto building = engine::construct<BuildNode>();
  building->setRow(row);
  building->setCol(col);
  building->stand(buildingId, battlefield, cellSize);
  return building;
}

Ref<BuildNode> BuildNode::create(const HeroInfo* info, Node* battlefield, int cellSize) {
  const auto building = engine::construct<BuildNode>();
  building->readIdentity(*info);
  // The record's maximum is dropped, so that a building that enters with 300 of 500 counts as
  // whole at 300. This has to precede addBarAndName, which shows the bar of a damaged unit.
  building->hpMax_ = building->hp_;
  building->stand(GetTable().hero.row(info->dataid()).figureBuilding, battlefield, cellSize);
  building->addBarAndName();

  const float width = building->size().width;
  HpNode& bar = *building->bar();
  if (bar.size().width > 0) bar.setScaleX(width / bar.size().width);
  auto& name = *building->child<engine::Label>(kNameTag);
  // At a size that can be read on the shrunken map, the name would cover the building.
  name.setPosition({width / 2, 0});
  // A building may stand right beside the next, and their names must not run together.
  const float room = width * (battlefield ? battlefield->scaleX() : 1) - kNameGap;
  // With a width of 96 on a map at scale 0.5, room is 48 - 6 = 42; a name 60 wide at size 16 then
  // shrinks to 16 * 42 / 60 = 11.2.
  if (room > 0 && name.size().width > room) name.setFontSize(name.style().size * room / name.size().width);
  return building;
}

Ref<BuildNode> BuildNode::create(int buildingId) {
  const auto building = engine::construct<BuildNode>();
  building->buildingId_ = buildingId;
  building->figure_ = engine::Sprite::create();
  building->figure_->setPicture(intactPicture(GetTable().building.row(buildingId)));
  building->figure_->setAnchor({0, 0});
  building->add(building->figure_, 0, kFigureTag);
  building->setSize(building->figure_->size());
  return building;
}

// The order matters: attachTo supplies the battlefield, and standAt computes the position from its
// height and from the size and anchor set just before. A table size below 1 counts as one cell.
void BuildNode::stand(int buildingId, Node* battlefield, int cellSize) {
  const buildingRecord& building = GetTable().building.row(buildingId);
  buildingId_ = buildingId;
  attachTo(battlefield, {cellSize, cellSize});
  setSize(engine::Size(cellSize, cellSize) * std::max(building.size, 1));
  setAnchor({0.5f, 0.5f});
  standAt(getRow(), getCol());

  figure_ = engine::Sprite::create();
  figure_->setAnchor({1, 0});
  figure_->setPosition({size().width, 0});
  showPicture(intactPicture(building), building.resId);
  add(figure_, 0, kFigureTag);
}

// A missing or empty picture leaves the current one in place. The new picture is set before
// scaling because the factor divides by the figure's own width: a unit 96 wide with a picture 192
// wide and a look scale of kWhole gets 0.5.
void BuildNode::showPicture(Ref<engine::Picture> picture, int lookId) {
  if (!picture || picture->fullSize().width <= 0) return;
  figure_->setPicture(std::move(picture));
  figure_->setScale(size().width * GetTable().buildingLook.row(lookId).scale / kWhole /
                    figure_->size().width);
}

void BuildNode::onSetDestroyImage(Ref<engine::Picture> ruins) {
  showPicture(std::move(ruins), GetTable().building.row(buildingId_).fightResId);
}

void BuildNode::playDefaultAnimate(int) {
  // The exchange runs only below 1 hit point, and only the first such call goes on, so the ruins
  // are requested once. The intact picture stays until the new one arrives.
  if (hp_ >= 1 || std::exchange(dead_, true)) return;
  const buildingresRecord* ruins = GetTable().buildingLook[GetTable().building.row(buildingId_).fightResId];
  if (!ruins) return;
  engine::pictures().getLater(ruins->picture, engine::guard(this, [this](Ref<engine::Picture> picture) {
                                onSetDestroyImage(std::move(picture));
                              }));
}

void BuildNode::playChangeHp(const LostHpModel& model) {
  Hero::playChangeHp(model);
  if (onHpChanged) onHpChanged(saturate(model.change));
}

// Hits and misses are shown as for a hero, and types other than these and HT_DIE give an empty
// list. A death needs an attacker in the model, since the facing is worked out while the list is
// built.
Actions BuildNode::createDamageAction(const AttackModel& model) {
  if (model.hitType == HT_NORMAL || model.hitType == HT_CRITICAL || model.hitType == HT_MISS) {
    return Hero::createDamageAction(model);
  }
  if (model.hitType != HT_DIE) return {};
  return {step([this] {
            removeAllBuff();
            // Has to happen before the idle step, as playDefaultAnimate shows ruins only below 1
            // hit point.
            hp_ = 0;
            for (int tag : {kBarTag, kNameTag}) {
              if (Node* part = child(tag)) part->setVisible(false);
            }
          }),
          idle(facing(*model.attacker))};
}

Actions BuildNode::createSkillAction(const SkillModel& model, bool withCard) {
  Actions beams;
  if (model.skillId == kTowerSkill) {
    // The call reaches this class's own createPolicyAction, which makes each missile a beam. All
    // beams start together, ahead of the usual skill actions.
    for (Hero* target : model.targets) beams.push_back(engine::act::seq(createPolicyAction({this, target})));
  }
  Actions actions{engine::act::together(beams)};
  return actions += Hero::createSkillAction(model, withCard);
}

Actions BuildNode::createArrowAction(const AttackModel& model) {
  return Hero::createArrowAction(withKind(model, AttackKind::TowerArrow));
}

Actions BuildNode::createPolicyAction(const AttackModel& model) {
  return Hero::createPolicyAction(withKind(model, AttackKind::Beam));
}

Ref<BuildHeroNode> BuildHeroNode::create(const HeroInfo* info, engine::Size cellSize, Node* battlefield) {
  const auto hero = engine::construct<BuildHeroNode>();
  // Spans two cells whatever footprint the hero's row gives.
  hero->initFromRecord(*info, cellSize, battlefield, kNoFight, 2);
  hero->child(kNameTag)->setVisible(false);
  return hero;
}

}  // namespace game
