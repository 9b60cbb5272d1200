#include "Classes/Layers/Hero/EvolutionNotice.h"

#include "Classes/Core/ServerLink.h"
#include "Classes/Layers/Common/Handlers.h"
#include "Classes/Layers/Common/PopUps.h"
#include "Classes/Layers/Common/ValueLayer.h"
#include "Classes/Layers/Hero/GroupLayer.h"
#include "Classes/Layers/Hero/GroupState.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/ModelHelpers.h"

namespace game {
namespace {

using namespace engine;

enum Row { kPanel = 2016, kQuestion = 2514, kOk = 2017, kNo = 2018 };
constexpr int kTextEvolutionFailed = 1421;
constexpr float kQuestionWidth = 350;

const Handlers<EvolutionNotice> handlers{{"notice::OK", &EvolutionNotice::OK},
                                         {"notice::NO", &EvolutionNotice::NO}};

void redrawWithoutChoice() {
  groupState().clearEvolution();
  refresh_group(false);
}

}  // namespace

void restoreBagsAfterEvolution() {
  GamePlayer& player = *GetPlayer();
  groupState().clearEvolution();
  for (const int bag : {HEROUSED, HERO}) player.RequestBagInfo(bag, redrawWithoutChoice);
  // The price was taken from these, and the material has left his equipment behind.
  for (const int bag : {CARRY, PIECE, EQUIP}) player.RequestBagInfo(bag);
  player.RequestAttribute();
}

void sendEvolution(HeroPlace target, HeroPlace material, std::function<void(bool)> onEnd) {
  const auto onResult = [onEnd](const int& error) {
    if (error != 0) {
      toastText(kTextEvolutionFailed, error);
      restoreBagsAfterEvolution();
    }
    onEnd(error == 0);
  };
  server().HeroEvolution(target.bag, target.slot, material.slot, onResult, [] {
    restoreBagsAfterEvolution();
    return true;
  });
}

bool EvolutionNotice::init(int priority, HeroPlace target, HeroPlace material) {
  Layer::init();
  target_ = target;
  material_ = material;
  makeModal(*this, priority);
  addShade(*this);

  const Rows rows(this);
  const auto panel = rows.add(kPanel);
  rows.add(kQuestion, panel,
           {.text = TableHelper::GetLocalString("chaoxian"), .box = Size(kQuestionWidth, 0)});
  rows.addAll({kOk, kNo}, panel, {.priority = priority - 1});
  return true;
}

void EvolutionNotice::OK() {
  sendEvolution(target_, material_, [](bool accepted) {
    if (accepted) toastText(kTextEvolved);
  });
  remove();
  // The server takes him off the field by itself.
  GetPlayer()->Down_Hero(target_.slot, false);
  redrawWithoutChoice();
  ValueLayer::refresh();
}

void EvolutionNotice::abandon() {
  remove();
  restoreBagsAfterEvolution();
}

}  // namespace game
