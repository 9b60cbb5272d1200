#pragma once

#include <optional>
#include <vector>

#include "Classes/Core/PopUpHold.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"

namespace game {

// The day's sign-in award: the weekday's gifts and the month's, and one button that claims both. Its opener
// adds it at scene_z::kSignInAward with scene_tag::kSignInAward.
class LoginAward : public engine::Layer {
 public:
  // Null unless exactly two awards can be claimed.
  static engine::Ref<LoginAward> create() { return engine::make<LoginAward>(); }
  bool init() override;

  void GetAward() { DoGetAward(); }
  void DoGetAward();
  // Plays the flourish, after which the panel goes.
  void Animation();

 private:
  // The award's slots from the first on go into the holders from `firstHolder` on.
  void showAward(int signAwardId, int firstHolder, int slots);
  void followModel();
  void appearInTurn();

  const Rows rows_{this};
  // The daily award, then the monthly one.
  std::vector<int> claimableIds_;
  engine::Ref<engine::Button> claimButton_;
  // From when the panel is in view, so that nothing opens over it.
  std::optional<PopUpHold> popUpHold_;
};

}  // namespace game
