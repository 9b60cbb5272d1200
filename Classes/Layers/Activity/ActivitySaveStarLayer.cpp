/*
 * Draws the row of stars from the player's counters and asks the model to light the next one. The
 * stars, the award, the button and the count are all redrawn by updateStar, which runs in init, on
 * every kStateRead notice, after a tap on the button and for a reply that holds items. It builds
 * the award's icon anew each time, so repeated runs leave one icon at most. For a reply with items
 * the icon then flies off.
 */
#include "Classes/Layers/Activity/ActivitySaveStarLayer.h"

#include <algorithm>

#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Activity/ActivityParts.h"
#include "Classes/Layers/Common/Items/ItemNodeWithTouch.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Rules/Limits.h"
#include "engine/base/Notices.h"

namespace game {
namespace {

using namespace engine;

enum Text { kTextLit = 1690, kTextIntroduction = 1701 };
constexpr int kLayoutTag = 0;

}  // namespace

bool ActivitySaveStarLayer::init() {
  Layer::init();
  layout_ = LayoutLayer::create("ui/Activity_SevenStar.json");
  add(layout_, 0, kLayoutTag);
  setDescription(*layout_, "jieshao", kTextIntroduction);
  layout_->onClick("juxing", [this] { onSaveStar(); });
  updateStar();
  notices().observe(this, notice::kStateRead, [this] { updateStar(); });
  return true;
}

void ActivitySaveStarLayer::updateStar() {
  const GamePlayer& player = *GetPlayer();
  const int shown = std::clamp(player.GetExData(ContinuousSaveStarDays), 0, kStarsInRow);
  // The last star is the award's box.
  for (int star = 0; star < kStarsInRow - 1; ++star)
    switchWidget(layout_->widget("star_" + std::to_string(star)), star < shown);

  flyingGroup().clearItem();
  if (award_) std::exchange(award_, nullptr)->remove();
  layout_->widget("itembk").setVisible(true);
  const int award = player.GetExData(ContinuousSaveStarAward);
  // The icon stands in only for a full row with an award that the item table knows; otherwise the
  // plain box shown above stays.
  if (shown == kStarsInRow && award != 0 && GetTable().item.find(award)) {
    award_ = ItemNodeWithTouch::create(award, touchPriority() - 1, 1);
    replaceWidget(*layout_, "itembk", award_);
    readyToFly(award, award_);
  }
  switchWidget(layout_->widget("juxing"), player.getActivityState(kActivitySaveStar) == kActivityWaiting);
  layout_->setText("count", std::to_string(shown) + "/" + std::to_string(kStarsInRow));
}

void ActivitySaveStarLayer::onSaveStar() {
  if (!layout_->widget("juxing").isEnabled()) return;
  GetPlayer()->saveStar(guard(this, [this](const ActiveAwardMsg& reply) { showResult(reply); }));
  updateStar();
}

void ActivitySaveStarLayer::showResult(const ActiveAwardMsg& reply) {
  if (reply.items().empty()) return toastSuccess(kTextLit);
  // Redrawing comes first: it clears the flying group and makes the current award's icon ready,
  // which flyGroup then sends off.
  updateStar();
  flyGroup();
}

}  // namespace game
