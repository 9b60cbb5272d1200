/*
 * Shows a web page in a framed window during the boot and moves the boot on when the player closes
 * it. `init` draws the shade, frame, title and close button with the engine, then lays the host's
 * web view over the page area, so the two must agree on place and scale. `webView_` ties the steps
 * together: it is set while the page is up, and `onExit` clears it.
 */
#include "Classes/Layers/Login/SystemAnnouncementLayer.h"

#include <algorithm>

#include "Classes/Core/Global.h"
#include "Classes/Core/Hooks/Login.h"
#include "Classes/Core/RenderHelpers.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "engine/scene/Director.h"
#include "engine/ui/Button.h"

namespace game {
namespace {

using namespace engine;

constexpr char kFramePicture[] = "iphone/ui/layers/CommonRes/bk.png";
// In design units. The page's offsets count from this corner, so the page starts at 252 + 18 = 270
// and 110 + 40 = 150, and measures 420 by 365.
constexpr Rect kFrame{252, 110, 455, 420};
// The page within the frame.
constexpr Rect kPage{18, 40, kFrame.width - 35, kFrame.height - 55};

constexpr char kTitlePicture[] = "iphone/ui/layers/HomeLayer/home_title.png";
constexpr Point kTitleTop{227, 449};
constexpr int kTextTitle = 1817;
constexpr Point kTitleTextPlace{185, 32};
constexpr float kTitleFontSize = 40;
constexpr Color kTitleColor{255, 223, 140};
constexpr Outline kTitleOutline{{187, 73, 26}, 3};

constexpr char kClosePicture[] = "iphone/ui/layers/CommonRes/close.png";
constexpr char kClosePressedPicture[] = "iphone/ui/layers/CommonRes/close2.png";
constexpr Size kCloseSize{53, 53};
constexpr Point kClosePlace{442, 407};

const FillHooks fill([] {
  hook::createAnnouncement = [] { return Ref<Node>(SystemAnnouncementLayer::create()); };
});

}  // namespace

bool SystemAnnouncementLayer::init() {
  Layer::init();
  addShade(*this);
  frame_ = NineSlice::create(kFramePicture);
  frame_->setSize({kFrame.width, kFrame.height});
  // A zero anchor puts the frame's corner, not its middle, at `kFrame`, the corner from which
  // `showPage` reckons.
  frame_->setAnchor({});
  frame_->setPosition({kFrame.x, kFrame.y});
  add(frame_);
  addTitle();
  addCloseButton();
  showPage();
  return true;
}

void SystemAnnouncementLayer::addTitle() {
  const auto plaque = Sprite::create(kTitlePicture);
  // The label hangs on the plaque, so without the picture the window has no title at all.
  if (!plaque) return;
  plaque->setAnchor({0.5f, 1});
  plaque->setPosition(kTitleTop);
  frame_->add(plaque);

  const auto title = Label::create(localText(kTextTitle), {.font = getDefaultFont(),
                                                           .size = kTitleFontSize,
                                                           .color = kTitleColor,
                                                           .outline = kTitleOutline,
                                                           .hAlign = HAlign::Center});
  title->setPosition(kTitleTextPlace);
  plaque->add(title);
}

void SystemAnnouncementLayer::addCloseButton() {
  const auto button = Button::create({}, kClosePicture);
  button->setBackground(kClosePressedPicture, Button::Highlighted);
  button->setSize(kCloseSize);
  button->setPosition(kClosePlace);
  button->on(Button::Release, [this] { onMenuClose(); });
  frame_->add(button);
}

// The host's web view counts in pixels of the whole screen, with the bars beside the game's picture.
void SystemAnnouncementLayer::showPage() {
  const Size screen = director().frameSize();
  // The smaller ratio keeps the whole design picture on the screen: with 2 times the width and 1.5
  // times the height the scale is 1.5, and the page becomes 630 by 547.5 pixels.
  const float scale = std::min(screen.width / kDesignSize.width, screen.height / kDesignSize.height);
  const Point corner =
      screen.center() + (Point(kFrame.x + kPage.x, kFrame.y + kPage.y) - kDesignSize.center()) * scale;
  webView_ = WebViewForAndroid::create();
  webView_->showWebView(global().announcementAddress.c_str(), corner.x, corner.y, kPage.width * scale,
                        kPage.height * scale);
}

// The host's web view belongs to no scene: at a new sign-in it would stay, and cover the next boot's dialogs.
void SystemAnnouncementLayer::onExit() {
  if (webView_) std::exchange(webView_, nullptr)->removeWebView();
  Layer::onExit();
}

void SystemAnnouncementLayer::onMenuClose() {
  // After `onExit` the pointer is null, and a late release of the button must not set the boot's
  // state again.
  if (!webView_) return;
  global().setState(SceneState::ESS_CHECK_UPDATE);
  remove();
}

}  // namespace game
