/*
 * Shows the front of a static queue in a banner. Each frame `update` first lets `follow` record
 * how far the text has moved and drop a notice whose time is up, then lets `start` build the text
 * for the next. Start time and scrolled distance are kept in the notice and not in the layer, so a
 * strip in a new scene can resume it.
 */
#include "Classes/Layers/Common/Dialogs/NoticeLayer.h"

#include "Classes/Layers/Common/Texts/LinearLayout.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Util/ClientTime.h"
#include "engine/draw/ClipNode.h"
#include "engine/scene/Actions.h"

namespace game {
namespace {

using namespace engine;

constexpr char kBanner[] = "CommonRes/notice.png";
constexpr int kStripZ = 99998;
constexpr float kHeightOnScreen = 0.85f;
constexpr int kBannerOpacity = 130;
constexpr float kSideMargin = 10;
constexpr int kFontSize = 26;
constexpr float kPointsPerSecond = 80;
constexpr double kPauseSeconds = 0.4;

}  // namespace

std::deque<NoticeLayer::Notice> NoticeLayer::m_Notices;
bool NoticeLayer::m_TextScrolling = false;

void NoticeLayer::show(std::string_view text, int seconds) {
  m_Notices.push_back({.text = std::string(text), .lifetime = seconds});
}

Ref<NoticeLayer> NoticeLayer::AddTo(Node& scene) {
  Ref<NoticeLayer> strip = create();
  scene.add(strip, kStripZ);
  return strip;
}

bool NoticeLayer::init() {
  Layer::init();
  banner_ = Sprite::create(kBanner);
  if (!banner_) return false;
  banner_->setVisible(false);
  banner_->setOpacity(kBannerOpacity);
  addAt(*this, banner_, {size().width / 2, size().height * kHeightOnScreen});
  everyFrame();
  return true;
}

void NoticeLayer::update(float) {
  // Following comes first, so a notice that ends here is replaced within the same frame and the
  // banner does not blink.
  if (text_ && !m_Notices.empty()) follow(m_Notices.front());
  if (!text_ && !m_Notices.empty()) start(m_Notices.front());
  banner_->setVisible(text_ != nullptr);
}

void NoticeLayer::follow(Notice& notice) {
  const int x = static_cast<int>(text_->position().x), width = static_cast<int>(windowSize_.width);
  // The text starts at the window's right edge: in a window 400 wide, x = 250 means 150 points
  // scrolled.
  if (x < width) notice.scrolled = width - x;
  // An overdue notice waits for its pass to end. The pause that opens the next pass leaves the
  // flag false for 0.4 seconds, and the notice goes then.
  if (getCurrentClientTime() - notice.startTime <= notice.lifetime || m_TextScrolling) return;
  banner_->removeAll();
  text_.reset();
  // This destroys what `notice` refers to, so it has to come last.
  m_Notices.pop_front();
}

void NoticeLayer::start(Notice& notice) {
  // A notice resumed by another strip keeps its first start time, so its lifetime is not extended.
  if (notice.startTime == 0) notice.startTime = getCurrentClientTime();
  text_ = LinearLayout::line(notice.text, kFontSize);
  windowSize_ = {banner_->size().width - 2 * kSideMargin, text_->size().height};
  const auto window = ClipNode::create({{}, windowSize_});
  window->setSize(windowSize_);
  addAt(*banner_, window, banner_->size().center(), {0.5, 0.5}, 0, kWindowTag);
  window->add(text_, 0, kTextTag);

  if (text_->size().width > windowSize_.width) return scroll(notice.scrolled);
  // A strip that went away in the middle of a pass leaves the flag true. A short text runs no
  // callbacks to clear it and would never be taken off.
  m_TextScrolling = false;
  text_->setPosition(windowSize_.center() - text_->size().center());
}

void NoticeLayer::scroll(int scrolled) {
  const Point outside{windowSize_.width, 0};
  // A pass runs from just outside the right edge until the text has left on the left. Text 600 and
  // window 400 give 1000 points, or 12.5 seconds; resumed at 200, the text starts at x = 200 and
  // covers the other 800 in 10 seconds.
  const int whole = static_cast<int>(text_->size().width + windowSize_.width);
  const auto pass = [&](int way) {
    return act::seq{act::wait(kPauseSeconds), act::call(&TextScrollStartCallBack),
                    act::moveBy(way / kPointsPerSecond, {-way, 0}), act::place(outside),
                    act::call(&TextScrollFinishedCallBack)};
  };
  if (scrolled >= whole) scrolled = 0;
  text_->setPosition(outside - Point(scrolled, 0));
  // The first pass may be shortened by the resumed distance; full passes repeat after it.
  text_->run(act::seq{pass(whole - scrolled),
                      act::call([again = act::forever(pass(whole))](Node& text) { text.run(again); })});
}

}  // namespace game
