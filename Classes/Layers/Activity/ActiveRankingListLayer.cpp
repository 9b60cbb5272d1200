/*
 * Shows one ranking of the player's model at a time, with tabs to switch and a button for the
 * award. loadData() builds both lists, initCell() gathers the open tabs and selects the first, and
 * OnRankingBtnClick() stores the chosen type. From there showList() copies that ranking into
 * shown_ and redraws everything from the copy. It runs again on each state-read notice and after a
 * claim; whether an award is still due is asked of the model each time.
 */
#include "Classes/Layers/Activity/ActiveRankingListLayer.h"

#include "Classes/Core/NoticeNames.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Activity/ActivityParts.h"
#include "Classes/Layers/Common/Dialogs/AwardLayer.h"
#include "Classes/Layers/Common/Items/ItemIcon.h"
#include "Classes/Layers/Common/Toolkit/NumInCircleNode.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Rules/FixedIds.h"
#include "Classes/Rules/Raids.h"
#include "engine/base/Notices.h"

namespace game {
namespace {

using namespace engine;

enum Text { kTextOwnRank = 1799, kTextNewcomer = 1800, kTextUnranked = 1804, kTextRefresh = 1879 };
constexpr int kBadgeZ = 100, kBadgeTag = 100, kRowTag = 100;
// The first is compared with the player's own rank, the second with a line's old rank.
constexpr int kUnranked = 0, kNotRankedBefore = -1;
constexpr Color kGreen{0, 255, 0}, kRed{255, 0, 0}, kWhite{255, 255, 255};

// The order counts twice. Tabs appear in it, and GetReceiveRankAwardExFlag() uses the type as an
// index, so each entry must stand at the position equal to its type.
constexpr RankingButtonUnit kLists[] = {
    {RT_LEVEL, 2525, 2524, ex_flag::kFirstRankAward + RT_LEVEL, 1796},
    {RT_SWORD, 2527, 2526, ex_flag::kFirstRankAward + RT_SWORD, 1797},
    {RT_HOME, 2523, 2522, ex_flag::kFirstRankAward + RT_HOME, 1798},
    {RT_HOMEFIGHT_POINT, 2560, 2561, ex_flag::kFirstRankAward + RT_HOMEFIGHT_POINT, 1935}};

// Two rankings have conditions: RT_HOME follows a flag of the player, and RT_HOMEFIGHT_POINT needs
// a tent of level kRaidTentLevel or higher. Without a tent it stays closed.
bool isOpen(int type) {
  if (type == RT_HOME) return GetPlayer()->Islookhome();
  if (type != RT_HOMEFIGHT_POINT) return true;
  const DBBuild* tent = GetPlayer()->getBuildByType(BT_TENT);
  return tent && buildingRow(*tent).level >= kRaidTentLevel;
}

// For a type that the server left out, an empty list in which the player has no place.
const RankValue& listOf(int type) {
  const auto& lists = GetPlayer()->getRankList().ranklist();
  const auto found =
      std::find_if(lists.begin(), lists.end(), [&](const RankValue& list) { return list.type() == type; });
  // The result refers to the model's own data or to protobuf's shared default message, so callers
  // copy it or read it at once.
  return found == lists.end() ? RankValue::default_instance() : *found;
}

}  // namespace

void ActiveRankingListItemLayer::loadData(int rank, int64_t value, std::string_view name, int64_t change,
                                          bool isNew, bool isSelf) {
  const auto layout = LayoutLayer::create("ui/paihangbangcell.json");
  add(layout);
  setSize(layout->size());
  layout->setText("paiming", std::to_string(rank));
  layout->setText("shuzi", std::to_string(value));
  layout->setText("playername", name);
  if (isSelf) {
    for (const char* label : {"paiming", "shuzi", "playername"}) layout->widget(label).setColor(kGreen);
  }
  auto& trend = layout->widget<LabelWidget>("changeValue");
  // Three places gained read "↑ 3", two lost "↓ 2", and no change gives "-- " without a number.
  if (isNew)
    trend.setText(localText(kTextNewcomer));
  else
    trend.setText(change == 0 ? "-- " : (change > 0 ? "↑ " : "↓ ") + std::to_string(std::abs(change)));
  // isNew is tested first because a newcomer's change is meaningless: with an old rank of -1 and a
  // rank of 5 it comes to -6, which would otherwise be red. A loss is red even in the player's own
  // line.
  trend.setColor(isNew || change > 0 ? kGreen : change < 0 ? kRed : isSelf ? kGreen : kWhite);
}

int ActiveRankingListLayer::GetReceiveRankAwardExFlag(int type) {
  return type >= 0 && type < std::ssize(kLists) ? kLists[type].awardFlag : -1;
}

void ActiveRankingListLayer::loadData() {
  layout_ = LayoutLayer::create("ui/paihangbang.json", touchPriority());
  add(layout_);
  layout_->setText("refreshTips", localText(kTextRefresh));
  layout_->onClick("award", [this] { OnReceiveAwardClick(); });

  const Widget& tabArea = layout_->widget("tuodongtitle");
  // Both lists ask for their counts through callbacks. tabs_ and shown_ are still empty at this
  // point and are filled by initCell() below.
  tabList_ = ListView::create(
      {.size = tabArea.size(),
       .entrySize = layout_->widget("rankingBtn").size(),
       .priority = touchPriority(),
       .direction = Direction::Horizontal},
      [this] { return std::ssize(tabs_); }, [this](Node& entry, int index) { fillTab(entry, tabs_[index]); });
  tabList_->onEntryTapped([this](int index) { OnRankingBtnClick(tabs_[index]); });
  addAt(*this, tabList_, tabArea.position(), {});

  const Widget& rowArea = layout_->widget("neirong");
  rowList_ = ListView::create(
      {.size = rowArea.size(), .entrySize = layout_->widget("danyuan").size(), .priority = touchPriority()},
      [this] { return shown_.rankdatalist_size(); },
      [this](Node& entry, int index) { fillRow(entry, shown_.rankdatalist(index)); });
  addAt(*this, rowList_, rowArea.position(), {});
  // Both lists must exist by now, since selecting the first tab ends in showList(), which
  // refreshes them.
  initCell();
  UpdateCircleTipsNode();
  notices().observe(this, notice::kStateRead, [this] { showList(); });
}

void ActiveRankingListLayer::initCell() {
  for (const RankingButtonUnit& list : kLists) {
    if (isOpen(list.type)) tabs_.push_back(list);
  }
  // There is a first tab to take, because isOpen() sets no condition for RT_LEVEL and RT_SWORD.
  // Call this once only, as tabs_ is appended to.
  OnRankingBtnClick(tabs_.front());
}

void ActiveRankingListLayer::fillTab(Node& entry, const RankingButtonUnit& tab) const {
  const auto picture = createIconSprite(tab.type == selectedType_ ? tab.selectedIconId : tab.normalIconId);
  if (!picture) return;
  addAt(entry, picture, {}, {}, 0, tab.type);
  if (isClaimable(tab.type)) {
    // The badge hangs on the picture's far corner and marks an award that is waiting to be
    // claimed.
    addAt(*picture, NumInCircleNode::create(1), {picture->size().width, picture->size().height}, {1, 1},
          kBadgeZ, kBadgeTag);
  }
}

void ActiveRankingListLayer::fillRow(Node& entry, const PlayerRankData& row) const {
  const auto line = ActiveRankingListItemLayer::create();
  // Old rank 8 and rank 5 give a change of 3. Widening to 64 bits before the subtraction keeps it
  // from overflowing. The player's own line is recognised by its rank, not by name.
  line->loadData(row.rank(), row.value(), row.name(), int64_t{row.oldrank()} - row.rank(),
                 row.oldrank() == kNotRankedBefore, row.rank() == shown_.ownrank());
  entry.add(line, 0, kRowTag);
}

void ActiveRankingListLayer::OnRankingBtnClick(const RankingButtonUnit& tab) {
  selectedType_ = tab.type;
  showList();
  // The jump to the top belongs to a change of tab; showList() also runs on model notices, when
  // the player may be reading further down.
  rowList_->scrollTo(0);
}

void ActiveRankingListLayer::showList() {
  // fillRow() and the row count both read this copy, so they agree with each other even if the
  // model changes before the next refresh.
  shown_ = listOf(selectedType_);
  tabList_->refresh();
  rowList_->refresh();
  // The search cannot miss: selectedType_ starts as RT_LEVEL and later comes only from entries of
  // kLists.
  const int titleTextId = std::ranges::find(kLists, selectedType_, &RankingButtonUnit::type)->titleTextId;
  const std::string title = localText(titleTextId);
  // The value is clamped before it is narrowed to int, so 3,000,000,000 shows as 2,147,483,647
  // instead of wrapping round.
  const int value = static_cast<int>(std::clamp<int64_t>(shown_.ownvalue(), INT_MIN, INT_MAX));
  layout_->setText("paihangname", title);
  layout_->setText("selfRankInfo", shown_.ownrank() == kUnranked
                                       ? localText(kTextUnranked)
                                       : localText(kTextOwnRank, shown_.ownrank(), title, value));
  switchWidget(layout_->widget("award"), isClaimable(selectedType_));
}

// Badges and button share this test, so both vanish together once the flag is set.
bool ActiveRankingListLayer::isClaimable(int type) const {
  return !GetPlayer()->hasExFlag(GetReceiveRankAwardExFlag(type)) && listOf(type).ownrank() != kUnranked;
}

void ActiveRankingListLayer::OnReceiveAwardClick() {
  GetPlayer()->claimRankAward(selectedType_,
                              [page = Weak<ActiveRankingListLayer>(this)](const AwardList& award) {
                                AwardLayer::show(award);
                                if (!page) return GetPlayer()->updateActivity(kActivityRanking);
                                page->showList();
                                page->UpdateCircleTipsNode();
                              });
}

void ActiveRankingListLayer::UpdateCircleTipsNode() {
  tabList_->refresh();
  GetPlayer()->updateActivity(kActivityRanking);
}

}  // namespace game
