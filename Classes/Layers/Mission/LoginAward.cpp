/*
 * Offers the daily and the monthly sign-in award in one window and claims both with a single
 * request. The layer starts hidden and polls until no other pop-up is in the way. `claimableIds_`
 * records what it was built for: `followModel` compares it with the player's present state to
 * decide between enabling the button again and replacing the window. An accepted claim ends in an
 * effect, after which the layer removes itself.
 */
#include "Classes/Layers/Mission/LoginAward.h"

#include "Classes/Core/Global.h"
#include "Classes/Core/Hooks/Mission.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Common/Items/ItemNodeWithTouch.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Common/Toolkit/SkeletonAnimation.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Rules/Kinds.h"
#include "engine/base/Notices.h"
#include "engine/scene/Actions.h"

namespace game {
namespace {

using namespace engine;

enum Row { kClaim = 2073, kBackground = 7010, kFirstHolder = 8096 };
// The first two tags can both be 1 because they are used under different parents: the icon sits
// inside its holder.
enum Tag { kIconTag = 1, kFirstHolderTag = 1, kClaimTag = 123 };
constexpr int kDailySlots = 4, kMonthlySlots = 1;
constexpr float kFirstScale = 0.7f;
constexpr double kGrowSeconds = 0.1;
constexpr std::string_view kTurnKey = "turn";
constexpr char kEffect[] = "effect_hit/effect_lingquover_hit.json";
constexpr char kEffectAtlas[] = "effect_hit/skeleton.atlas";

const Handlers<LoginAward> handlers{{"LoginAward::GetAward", &LoginAward::GetAward}};

const FillHooks fill([] { hook::createSignInAward = [] { return Ref<Node>(LoginAward::create()); }; });

std::vector<int> claimableRows() {
  std::vector<int> ids;
  // The ids come out in table order, and `init` relies on it: the first is shown with four slots
  // and the second with one.
  for (const signactiveRecord& row : GetTable().signAward) {
    if ((row.kind == kDailySignIn || row.kind == kMonthlySignIn) &&
        GetPlayer()->meetsCondition(row.condition))
      ids.push_back(row.id);
  }
  return ids;
}

}  // namespace

bool LoginAward::init() {
  Layer::init();
  claimableIds_ = claimableRows();
  // Exactly two awards must be claimable; with any other number the window is not built.
  if (claimableIds_.size() != 2) return false;

  makeModal(*this, touch_priority::kSignInAward);
  const auto background = rows_.add(kBackground);
  showAward(claimableIds_[0], 0, kDailySlots);
  showAward(claimableIds_[1], kDailySlots, kMonthlySlots);
  claimButton_ = rows_.add<Button>(kClaim, {.tag = kClaimTag, .priority = touch_priority::kSignInAward - 1});
  setSize(background->size());
  // Hidden until `appearInTurn` finds its moment, so that adding the layer early does not cover
  // what comes first.
  setVisible(false);
  schedule(kTurnKey, 0, [this] { appearInTurn(); });
  notices().observe(this, notice::kStateRead, [this] { followModel(); });
  return true;
}

// After a fight there may be a story, a new level and the guide's word to see first.
void LoginAward::appearInTurn() {
  if (global().popUpShowing || PopUpHold::isHeld()) return;
  unschedule(kTurnKey);
  // Taken only after the check above, since its own hold would count as held. The polling has
  // stopped by now, so this runs once.
  popUpHold_.emplace();
  setVisible(true);
  setScale(kFirstScale);
  run(act::scaleTo(kGrowSeconds, 1));
}

// The reply to a claim may have gone with the connection, and midnight brings the next day's award.
void LoginAward::followModel() {
  // The same ids mean that the award is still open, so the button disabled by `DoGetAward` works
  // again. Otherwise a new window takes over this one's parent, depth and tag, which have to be
  // read before `remove`.
  if (claimableRows() == claimableIds_) return claimButton_->setEnabled(true);
  if (parent()) parent()->add(create(), z(), tag());
  remove();
}

void LoginAward::showAward(int signAwardId, int firstHolder, int slots) {
  const awardRecord* award = GetTable().award[GetTable().signAward.row(signAwardId).award];
  for (int slot = 0; slot < slots; ++slot) {
    // Holders are numbered across both awards: the daily slots use rows 8096 to 8099, the monthly
    // one 8096 + 4 = 8100. A holder appears even when its slot has no item.
    const auto holder =
        rows_.add(kFirstHolder + firstHolder + slot, {.tag = kFirstHolderTag + firstHolder + slot});
    if (!award || award->awardItem[slot] < 0) continue;
    addAt(*holder,
          ItemNodeWithTouch::create(award->awardItem[slot], touch_priority::kSignInAward - 1,
                                    award->awardCount[slot]),
          holder->size().center(), {0.5, 0.5}, 0, kIconTag);
  }
}

void LoginAward::DoGetAward() {
  // Disabled before the request goes out, so that a second tap cannot send the claim again.
  claimButton_->setEnabled(false);
  GetPlayer()->claimSignInAward(claimableIds_[0], claimableIds_[1],
                                guard(this, [this](bool accepted) { accepted ? Animation() : remove(); }));
}

void LoginAward::Animation() {
  // An accepted claim changes the claimable rows, and `followModel` would then replace this window
  // while the effect plays.
  notices().remove(this, notice::kStateRead);
  const auto effect = SkeletonAnimation::createPlaying(kEffect, kEffectAtlas, false);
  if (!effect || !parent()) return remove();
  effect->setPosition(kDesignSize.center());
  // The effect is added beside this layer, one step above it. Each removes itself after the
  // effect's length, so neither depends on the other to be cleared away.
  parent()->add(effect, scene_z::kSignInAward + 1);
  effect->run(act::seq{act::wait(effect->length(SkeletonAnimation::kEffect)), act::removeSelf()});
  run(act::seq{act::wait(effect->length(SkeletonAnimation::kEffect)), act::removeSelf()});
}

}  // namespace game
