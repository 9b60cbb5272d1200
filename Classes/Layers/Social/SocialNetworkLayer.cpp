/*
 * Hosts the social pages behind a row of tabs, with one page alive at a time. A tap on a tab goes
 * through onLableChange, which marks the tab and has switchToLayer replace the page. Badges live
 * on the screen itself, not on the pages, so they follow the notices whichever page is shown. The
 * screen in use is also kept in a weak reference, through which other code can find it.
 */
#include "Classes/Layers/Social/SocialNetworkLayer.h"

#include "Classes/Core/Global.h"
#include "Classes/Core/Hooks/MainScreen.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Layers/Chat/ChatLayer.h"
#include "Classes/Layers/Common/Toolkit/NumInCircleNode.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Social/AreaMessageLayer.h"
#include "Classes/Layers/Social/NearFriendTableView.h"
#include "Classes/Layers/Social/SNFriendLayer.h"
#include "Classes/Layers/Social/SNMailLayer.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Rules/Raids.h"
#include "Classes/Scene/Plunder/PlunderFightRecordLayer.h"
#include "engine/base/Notices.h"

namespace game {
namespace {

using namespace engine;

enum Tag { kFirstPageTag = 100, kMailBadgeTag = 501, kRaidBadgeTag = 503, kNearbyBadgeTag = 3333 };
constexpr int kPagePriority = 0, kMenuPriority = -5;
// Badges are drawn over the tab buttons because 6 lies above the menu's 5.
constexpr int kMenuZ = 5, kBadgeZ = 6;
constexpr float kFullScale = 1.1f;
constexpr Point kFullShift{-3, -70};

// Weak, so that this reference does not keep a closed screen alive.
Weak<SocialNetworkLayer> newest;

Ref<Node> createPage(int page) {
  switch (page) {
    case SocialNetworkLayer::kFriends:
      return SNFriendLayer::create(kPagePriority);
    case SocialNetworkLayer::kMail:
      return SNMailLayer::create(kPagePriority);
    case SocialNetworkLayer::kNearby:
      return NearFriendTableView::create(kPagePriority);
    case SocialNetworkLayer::kRaids:
      return PlunderFightRecordLayer::create(kPagePriority);
    default:
      return nullptr;
  }
}

}  // namespace

// Can be called on every notice: a badge already there under its tag is kept, and a second one is
// not added.
void showBadge(Node& parent, int row, int tag, bool shown, int z) {
  if (!shown) return parent.removeChild(tag);
  if (!parent.child(tag)) Rows().add(row, &parent, {.z = z, .tag = tag});
}

Ref<SocialNetworkLayer> SocialNetworkLayer::create(int) {
  Ref<SocialNetworkLayer> screen = make<SocialNetworkLayer>();
  screen->setScale(kFullScale);
  // The shift is added to the position that init has already set, so it must follow make.
  screen->setPosition(screen->position() + kFullShift);
  global().SetFunBtnVisible(false);
  return screen;
}

Ref<SocialNetworkLayer> SocialNetworkLayer::createWithFind(int priority) {
  Ref<SocialNetworkLayer> screen = create(priority);
  // The friends page is sure to be there, because init ends by choosing it.
  screen->page<SNFriendLayer>()->showFind();
  return screen;
}

SocialNetworkLayer* SocialNetworkLayer::sharedMediator() { return newest.get(); }

bool SocialNetworkLayer::init() {
  Layer::init();
  newest = this;
  makeModal(*this, kPagePriority);
  addShade(*this);
  rows_.add(kPanel);
  setSize(UIComponent::GetUISize(kPlace));
  UIComponent::SetNodePostion(kPlace, nullptr, this);

  const auto menu = addMenu(this, kMenuPriority, kMenuZ);
  rows_.add(kClose, menu, {.onTap = [this] { onCloseClick(); }});
  const auto onTab = [this](int page) { onLableChange(page); };
  tabs_.addTab(kFriendsTab, kFriends, *menu, onTab);
  tabs_.addTab(kMailTab, kMail, *menu, onTab);
  tabs_.addTab(kNearbyTab, kNearby, *menu, onTab);
  // The tent level is read once, here. Below the limit there is no raids tab, and neither its
  // notices nor its badge are set up.
  if (GetPlayer()->getTentLevel() >= kRaidTentLevel) {
    tabs_.addTab(kRaidsTab, kRaids, *menu, onTab);
    for (const char* news : {notice::kCityRaided, notice::kStateRead})
      notices().observe(this, news, [this] { refreshRaidBadge(); });
    refreshRaidBadge();
  }
  notices().observe(this, notice::kMail, [this] { refreshMailBadge(); });
  notices().observe(this, notice::kNearbyMessage, [this] { refreshNearbyBadge(); });
  // The notices tell of later changes; these calls show what is already waiting when the screen
  // opens.
  refreshMailBadge();
  refreshNearbyBadge();
  // shownPage_ starts at -1, so even page 0 counts as a change and gets built.
  onLableChange(kFriends);
  return true;
}

void SocialNetworkLayer::onExit() {
  AreaMessageLayer::Close();
  Layer::onExit();
}

// Marks the tab as well as changing the page. A direct call of switchToLayer leaves the tabs as
// they were.
void SocialNetworkLayer::onLableChange(int page) {
  tabs_.choose(page, true);
  switchToLayer(page);
}

void SocialNetworkLayer::switchToLayer(int page) {
  // Choosing the shown page again keeps it, with whatever state it has. The new number is stored
  // before the old page is compared and taken down.
  if (std::exchange(shownPage_, page) == page) return;
  if (page_) page_->remove();
  page_ = createPage(page);
  // The tag tells the pages apart: friends get 100, mail 101, raids 103.
  add(page_, 0, kFirstPageTag + page);
}

void SocialNetworkLayer::refreshMailBadge() {
  showBadge(*this, kMailBadge, kMailBadgeTag,
            GetPlayer()->NeedUpdate(kUpdateMail) || !GetPlayer()->CheckMailAllReaded(), kBadgeZ);
}

void SocialNetworkLayer::refreshNearbyBadge() {
  showBadge(*this, kNearbyBadge, kNearbyBadgeTag, GetPlayer()->AreaIsHaveNewMessage(), kBadgeZ);
}

void SocialNetworkLayer::refreshRaidBadge() {
  const int raids = GetPlayer()->GetExData(CityDefenseCount);
  // A count below 1 takes the badge away, so a zero is not shown.
  if (raids < 1) return removeChild(kRaidBadgeTag);
  if (!child(kRaidBadgeTag))
    addAtRow(kRaidBadgePlace, this, NumInCircleNode::create(raids), kBadgeZ, kRaidBadgeTag);
}

void SocialNetworkLayer::onCloseClick() {
  hook::closeMainPage(scene_tag::kSocial);
  // The main screen does not reach the one in a friend's city.
  remove();
}

// In a friend's city the window opens over this screen; elsewhere it takes its place.
void SocialNetworkLayer::chatFriend(const std::string& name) {
  if (!sceneChild(scene_tag::kMainLayer)) return ChatLayer::openPrivateTalk(name);
  onCloseClick();
  hook::chatFriend(name);
}

}  // namespace game
