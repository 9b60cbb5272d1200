/*
 * Shows the player's recharge progress above a row of swipeable level pages, with the award box of
 * the page in view. A page change, by swipe or by arrow, goes through PageView::setCurPage, whose
 * callback rebuilds the box, moves the cursor and creates the pages nearby. Pages stay once they
 * are created, while the box and the progress are thrown away and built again whenever player
 * state is read, since claims and recharges change them.
 */
#include "Classes/Layers/Activity/VIPLayer.h"

#include "Classes/Core/Hooks/MainScreen.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "Classes/Data/TableHelper.h"
#include "Classes/Layers/Common/Items/ItemIcon.h"
#include "Classes/Layers/Common/Items/ItemNodeWithTouch.h"
#include "Classes/Layers/Common/Toolkit/SkeletonAnimation.h"
#include "Classes/Layers/Common/Toolkit/UIComponent.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Rules/FixedIds.h"
#include "Classes/Rules/Privileges.h"
#include "Classes/Util/Charset.h"
#include "engine/base/Notices.h"
#include "engine/draw/Gauge.h"

namespace game {
namespace {

using namespace engine;

using enum VIPLayer::Row;
enum Z { kFrontZ = 100, kCursorZ = 101 };
constexpr int kMenuTag = 100, kFirstPageTag = 100;
constexpr int kFirstPageIcon = 2456;
constexpr int kTextToNextLevel = 1482;
// Level 0 has a page and a box as well.
constexpr int kPageCount = kTopVipLevel + 1;
constexpr float kRibbonTurn = 330, kArrowNudge = 100;
constexpr Point kGlowPlace{55, 20}, kGlowScale{1.2, 0.4};

int vipLevel() { return GetPlayer()->GetAttribute(PDT_VIPLEVEL); }
int shownLevel() { return std::clamp(vipLevel(), 0, kTopVipLevel); }
bool isBoxWaiting(int level) { return GetPlayer()->hasExFlag(ex_flag::kFirstVipBox + level); }

}  // namespace

void VIPFuncNode::loadData(int level) {
  const vipRecord& vip = GetTable().vip.row(level);
  addAt(*this, createIconSprite(kFirstPageIcon + level), {}, {});
  const std::string title = vip.title.utf8();
  // The dictionary's text is GBK and has to be converted before a label gets it.
  const std::string privileges = GBK2Utf8(TableHelper::GetDictionaryContent(vip.privilegeText));
  if (!title.empty()) Rows(this).add(kPageTitle, {.text = title});
  if (!privileges.empty()) Rows(this).add(kPrivileges, {.text = privileges});
}

bool VIPItemLayer::isReached() const {
  return level_ == 0 ? GetPlayer()->hasExFlag(ex_flag::kFirstRecharge) : vipLevel() >= level_;
}

void VIPItemLayer::loadData(int level) {
  level_ = level;
  const vipRecord& vip = GetTable().vip.row(level);
  // A cleared flag alone doesn't mean claimed, because a level not yet reached has none set
  // either. For a player at level 3 whose flags are clear, box 2 is claimed and box 5 is not.
  const bool claimed = isReached() && !isBoxWaiting(level);
  rows_.add(kBoxTitle, {.text = vip.awardTitle.utf8()});
  // The places are consecutive rows, 10015 to 10018 for four items. A fifth would land on 10019,
  // the row of the claim button.
  for (int k = 0; k < std::ssize(vip.awardItem); ++k)
    createItem(kFirstItemPlace + k, vip.awardItem[k], vip.awardCount[k], claimed);
  if (claimed) return setGetAward();
  setMenuAward();
}

void VIPItemLayer::setMenuAward() {
  const auto button =
      rows_.add(kClaim, addMenu(this, touchPriority(), 0, kMenuTag), {.onTap = [this] { onCloseReceive(); }});
  if (!isReached() && !(level_ == 0 && vipLevel() >= 1)) return button->setGrey(true);
  const auto glow = SkeletonAnimation::createPlaying("itemeffect/effect_tubiao_01.json",
                                                     "itemeffect/effect_tubiao_01.atlas", true);
  // The glow is only decoration: if its animation can't be created, the button stays usable
  // without it.
  if (!glow) return;
  glow->setScale(kGlowScale.x, kGlowScale.y);
  addAt(*button, glow, kGlowPlace);
}

void VIPItemLayer::setGetAward() { rows_.addAll({kClaimedSeal, kClaimedOrnament}, this); }

void VIPItemLayer::createItem(int placeId, int itemId, int count, bool claimed) {
  const itemRecord* item = GetTable().item[itemId];
  // An id that the item table lacks leaves its place empty, and the other items keep theirs.
  if (!item) return;
  const auto holder = Node::create();
  const auto icon = ItemNodeWithTouch::create(itemId, touchPriority(), count);
  addAt(*holder, icon, {});
  if (claimed) rows_.add(kClaimedMark, icon, {.z = kFrontZ});
  rows_.add(kItemName, holder, {.text = item->name.utf8()});
  addAtRow(placeId, this, holder);
}

void VIPItemLayer::onCloseReceive() {
  if (!isReached()) return toastError(ERR_VIPLEVEL_NOT_ENOUGH);
  // A tap on a box that no longer waits does nothing, so an award already taken isn't asked for
  // again.
  if (isBoxWaiting(level_)) doReceiveAward();
}

void VIPItemLayer::doReceiveAward() {
  GetPlayer()->claimVipBox(level_);
  removeAll();
  // The box is rebuilt from the player's flags, so the claim has to come before this.
  loadData(level_);
  hook::refreshVipButton();
}

void VIPLayer::loadData() {
  setCover(Cover::Screen);
  const int level = shownLevel();
  int firstPage = level;
  for (int each = 0; each <= level; ++each) {
    // Going upwards lets the last match win: at level 4, with boxes 1 and 3 waiting, page 3 opens.
    if (isBoxWaiting(each)) firstPage = each;
  }
  rows_.addAll({kBackground, kTitle, kTrough, kBox, kPageGround}, this);
  rows_.add(kClose, addMenu(this, touchPriority(), kFrontZ), {.onTap = [this] { onCloseClick(); }});
  progress_ = Node::create();
  progress_->setSize(size());
  add(progress_);
  showProgress();
  createScroll();
  // The view starts at page -1, so this first call always counts as a change, and its callback
  // creates the first box and pages. The cursor and the callback must therefore be in place by
  // now.
  pages_->setCurPage(firstPage);
  rows_.add(kRibbon, {.z = kFrontZ})->setRotation(kRibbonTurn);
  notices().observe(this, notice::kStateRead, [this] {
    showProgress();
    showPageItem(pages_->getCurPage());
  });
}

void VIPLayer::showProgress() {
  progress_->removeAll();
  const int level = shownLevel();
  const int recharged = GetPlayer()->GetAttribute(PDT_TOTALRECHARGE);
  // The threshold in a level's row is the total needed for the level after it. With 250 recharged
  // of 1000, the bar stands at 25 percent, the text reads 250/1000 and 750 are lacking.
  const int threshold = GetTable().vip.row(level).threshold;
  if (const auto bar = Gauge::create(rows_.make<Sprite>(kBar)->picture())) {
    bar->setPercent(threshold > 0 ? 100.0f * static_cast<float>(recharged) / static_cast<float>(threshold)
                                  : 0);
    addAtRow(kBar, progress_, bar);
  }
  rows_.add(kProgress, progress_,
            {.text = std::to_string(recharged) + "/" +
                     (level == kTopVipLevel ? "???" : std::to_string(threshold))});
  if (level == kTopVipLevel) return;
  // The subtraction is done in 64 bits so that it can't overflow, and a total beyond the threshold
  // gives 0 instead of a negative number.
  const int lacking = static_cast<int>(std::clamp<int64_t>(int64_t{threshold} - recharged, 0, INT_MAX));
  rows_.add(kToNextLevel, progress_, {.text = localText(kTextToNextLevel, lacking, level + 1)});
}

void VIPLayer::createScroll() {
  const Size page = UIComponent::GetUISize(kPage);
  pages_ = PageView::create(page);
  pages_->setContentSize({page.width * kPageCount, page.height});
  pages_->setDirection(Direction::Horizontal);
  pages_->setPageNum(kPageCount);
  pages_->setPageChangeCallback([this] { onPageChange(); });
  addAtRow(kPage, this, pages_);

  cursor_ = PageCursor::create();
  cursor_->loadData(kPageCount, kPageCount);
  cursor_->onLeftClick = [this] { ScrollLeft(); };
  cursor_->onRightClick = [this] { ScrollRight(); };
  addAtRow(kCursor, this, cursor_, kCursorZ);
}

void VIPLayer::createPage(int level) {
  // The neighbours of the first and last pages fall outside the range and are skipped; the tag
  // shows whether a page already exists.
  if (level < 0 || level > kTopVipLevel || pages_->container()->child(kFirstPageTag + level)) return;
  const auto page = VIPFuncNode::create();
  page->loadData(level);
  page->setX(pages_->viewSize().width * static_cast<float>(level));
  pages_->add(page, 0, kFirstPageTag + level);
}

void VIPLayer::onPageChange() {
  const int page = pages_->getCurPage();
  showPageItem(page);
  cursor_->setCurPage(page);
  for (const int level : {page, page - 1, page + 1}) createPage(level);
}

void VIPLayer::showPageItem(int level) {
  if (box_) box_->remove();
  box_ = VIPItemLayer::create();
  // The items and the claim button take over this priority as they are created, so it is set
  // before loadData.
  box_->setTouchPriority(touchPriority());
  box_->loadData(level);
  addAtRow(kBox, this, box_);
}

void VIPLayer::scrollBy(int pages) {
  // The jump gives the tap a visible answer even at the last page, where the glide just brings the
  // content back. With pages 500 wide, going right from page 2 jumps from -1000 to -1100 and then
  // glides to -1500.
  pages_->setOffset(pages_->offset() - Point(kArrowNudge * static_cast<float>(pages), 0));
  pages_->setCurPage(std::clamp(pages_->getCurPage() + pages, 0, kTopVipLevel));
}

void VIPLayer::onCloseClick() {
  // If the main screen doesn't close the page itself, the layer removes itself from its parent.
  if (!hook::closeMainPage(scene_tag::kVip)) remove();
}

}  // namespace game
