/*
 * Lists the best places of the ladder in a horizontal list and opens the lineup of the one that is
 * tapped. The layer asks the server when it is first entered; until the reply fills places_, the
 * list shows blank cells and taps do nothing. Cells are filled from places_ by index, so the list
 * is reloaded as soon as that changes. A tap posts the rank as a notice and sends a second
 * request, whose reply opens the pop-up.
 */
#include "Classes/Layers/Arena/ChallengeAllRangeLayer.h"

#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Core/Toast.h"
#include "Classes/Layers/Arena/PlayerUsedHeroLayer.h"
#include "Classes/Layers/Common/Items/FacePanel.h"
#include "Classes/Layers/Common/Toolkit/Reply.h"
#include "Classes/Object/Fight/FightRules.h"
#include "engine/base/Notices.h"

namespace game {
namespace {

using namespace engine;

constexpr int kTextNoHeroes = 2165;
constexpr int kPlacesListed = 20;
constexpr int kPlacesInView = 5;
constexpr Size kCellSize{150, 320};
// Above the building frame's own controls.
constexpr int kLineupZ = 100;

// The old rank counts from 0 and the new one from 1. An old rank of 4 was fifth place: rank 5 is
// unchanged, 7 has fallen and 3 has risen. The equality test must come first, since 4 < 5 would
// otherwise count as fallen. An old rank outside 0 to 19 was not on the list.
LadderData::Trend trendOf(int oldRank, int rank) {
  if (oldRank < 0 || oldRank >= kPlacesListed) return LadderData::kNew;
  if (oldRank + 1 == rank) return LadderData::kUnchanged;
  return oldRank < rank ? LadderData::kFallen : LadderData::kRisen;
}

}  // namespace

// The sum is made in 64 bits and then saturated, so the largest rank can't overflow. trend reads
// rank, which works because rank is declared, and so initialised, before it.
LadderData::LadderData(const LadderUserInfo* info)
    : rank(saturate(int64_t{info->rank()} + 1)),
      name(info->name()),
      faceId(info->faceid()),
      level(info->level()),
      fightPower(info->sword()),
      trend(trendOf(info->oldrank(), rank)) {}

bool ChallengeAllRangeCell::init(int touchPriority) {
  setSize(kCellSize);
  layout_ = LayoutLayer::create("ui/layers/CommonRes/challenge_allrange_cell.json", touchPriority);
  add(layout_);
  return true;
}

void ChallengeAllRangeCell::setLadderInfo(const LadderData* data) {
  if (!data) return;
  showFaceIn(layout_->widget("head_panel"), data->faceId);
  layout_->setText("rank", std::to_string(data->rank));
  layout_->setText("name", data->name);
  shrinkToFit(layout_->widget("name"), kCellSize.width);
  layout_->setText("level", std::to_string(data->level));
  layout_->setText("fight", std::to_string(data->fightPower));
  // The marks are named trend_1 to trend_4, and just the one that matches stays visible.
  for (int trend = LadderData::kRisen; trend <= LadderData::kNew; ++trend)
    layout_->widget("trend_" + std::to_string(trend)).setVisible(trend == data->trend);
}

bool ChallengeAllRangeLayer::init(int touchPriority) {
  Layer::init();
  setTouchPriority(touchPriority);
  const auto layout = LayoutLayer::create("ui/layers/CommonRes/challenge_allrange_Layer.json", touchPriority);
  add(layout);
  Widget& panel = layout->widget("tableview_panel");
  list_ = ListView::create(
      {.size = panel.size(),
       .entrySize = {panel.size().width / kPlacesInView, panel.size().height},
       .priority = touchPriority,
       .direction = Direction::Horizontal},
      [this] { return placeCount(); },
      [this](Node& entry, int index) {
        const auto cell = ChallengeAllRangeCell::create(this->touchPriority());
        // Before the first reply there is no place to point to, and the cell stays blank.
        cell->setLadderInfo(places_ ? &(*places_)[index] : nullptr);
        addAt(entry, cell, entry.size().center());
      });
  list_->onEntryTapped([this](int index) { showLineup(index); });
  panel.add(list_);
  notices().observe(this, notice::kSignedInAgain, [this] {
    // A reply may have been lost with the old connection. If the places are here, nothing is asked
    // again; if not, a layer on stage asks at once, and one off stage clears loaded_ so that its
    // next onEnter asks.
    loaded_ = places_ || isOnStage();
    if (!places_ && loaded_) loadData();
  });
  return true;
}

int ChallengeAllRangeLayer::placeCount() const {
  return places_ ? static_cast<int>(places_->size()) : kPlacesListed;
}

void ChallengeAllRangeLayer::onEnter() {
  Layer::onEnter();
  // loaded_ means that the request was sent, not that it was answered, so coming back to the page
  // doesn't send it twice.
  if (!std::exchange(loaded_, true)) loadData();
}

void ChallengeAllRangeLayer::loadData() {
  server().GetLadderBefore(placeCount(), onReply(this, [this](const LadderBeforeList& reply) {
                             // A refused request leaves the earlier places, or the blank cells, as
                             // they were.
                             if (!acceptedOrToast(reply.error())) return;
                             places_.emplace();
                             for (const LadderUserInfo& place : reply.ladderinfo())
                               places_->emplace_back(&place);
                             list_->reload();
                           }));
}

void ChallengeAllRangeLayer::showLineup(int index) {
  if (!places_) return;
  const int rank = (*places_)[index].rank;
  if (rank >= 0) notices().post(notice::kLadderRank, rank);
  // The server counts ranks from 0, so the place shown as 1 is requested as 0.
  server().GetLadderTopUserInfo(rank - 1, onReply(this, [this](const LadderTopUserInfo& reply) {
                                  if (!acceptedOrToast(reply.error())) return;
                                  if (reply.usedheroinfo().empty()) return toast(kTextNoHeroes);
                                  // The page has no parent while another tab is shown.
                                  if (!parent() || !parent()->parent()) return;
                                  // The list scrolls one ahead of the page, and must not do so under the
                                  // pop-up.
                                  const auto lineup = PlayerUsedHeroLayer::create(touchPriority() - 2);
                                  lineup->loadData(&reply);
                                  parent()->parent()->add(lineup, kLineupZ);
                                }));
}

}  // namespace game
