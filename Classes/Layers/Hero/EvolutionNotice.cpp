/*
 * Asks for a last confirmation before a hero evolves. OK() sends the evolution once the player's
 * state has settled and then clears the choice on the group screen; NO() clears it without
 * evolving.
 */
#include "Classes/Layers/Hero/EvolutionNotice.h"

#include "Classes/Core/Toast.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Layers/Common/ResourceBar/ValueLayer.h"
#include "Classes/Layers/Common/Toolkit/Handlers.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Hero/GroupLayer.h"
#include "Classes/Layers/Hero/GroupState.h"
#include "Classes/Object/Player/GamePlayer.h"

namespace game {
namespace {

using namespace engine;

enum Row { kPanel = 2016, kQuestion = 2514, kOk = 2017, kNo = 2018 };
constexpr float kQuestionWidth = 350;

const Handlers<EvolutionNotice> handlers{{"notice::OK", &EvolutionNotice::OK},
                                         {"notice::NO", &EvolutionNotice::NO}};

void forgetChoice() {
  groupState().clearEvolution();
  refresh_group(false);
}

void evolve(uint64_t heroId, uint64_t materialId) {
  // The success toast waits for the reply, whereas the choice is cleared as soon as evolveHero()
  // has returned true. If it returns false, the choice stays.
  const auto tell = [](bool accepted) {
    if (accepted) toastSuccess(kTextEvolved);
  };
  if (!GetPlayer()->evolveHero(heroId, materialId, tell)) return;
  forgetChoice();
  ValueLayer::refresh();
}

}  // namespace

bool EvolutionNotice::init(int priority, uint64_t heroId, uint64_t materialId) {
  Layer::init();
  heroId_ = heroId;
  materialId_ = materialId;
  makeModal(*this, priority);
  addShade(*this);

  const Rows rows(this);
  const auto panel = rows.add(kPanel);
  rows.add(kQuestion, panel, {.text = localText("chaoxian"), .box = Size(kQuestionWidth, 0)});
  rows.addAll({kOk, kNo}, panel, {.priority = priority - 1});
  return true;
}

void EvolutionNotice::OK() {
  // The notice is removed right below and the callback may run later, so it carries copies of both
  // ids and does not touch this object.
  GetPlayer()->stateReader.onceSettled(
      [heroId = heroId_, materialId = materialId_] { evolve(heroId, materialId); });
  remove();
}

void EvolutionNotice::NO() {
  remove();
  forgetChoice();
}

}  // namespace game
