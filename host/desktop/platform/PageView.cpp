/*
 * Fetches a page, reduces it with readPage and lays the blocks out as labels in a vertical scroll
 * view. After init has started the transfer, update polls it in every frame; once it ends, the
 * updates stop and showPage or showNotice replaces the loading notice. The container holds either
 * a notice or a page, so both empty it first.
 */
#include "host/desktop/platform/PageView.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/base/Utf8.h"
#include "engine/draw/ColorLayer.h"
#include "engine/draw/Label.h"

namespace desktop {
namespace {

using engine::Label;
using engine::Ref;
using State = game::HttpTransfer::State;

constexpr char kLoadingText[] = "正在加载……";
constexpr char kFailedText[] = "页面暂时无法打开";

constexpr size_t kLongestPage = 1 << 20;
// Laying out more would hold up the frame, and nobody would read it.
constexpr size_t kMostCharacters = 20000;

constexpr float kMargin = 14;
// A window's title may reach into the view.
constexpr float kTopMargin = 34;
constexpr float kGap = 12;
constexpr float kThumbWidth = 4;
constexpr float kShortestThumb = 24;
// Keeps the thumb clear of a frame's corners and its close button.
constexpr float kTrackInset = 30;
constexpr engine::Color kThumbColor{0xB4, 0x8A, 0x50};

engine::TextStyle styleOf(TextBlock::Kind kind, float width) {
  if (kind == TextBlock::Heading) return {.size = 24, .color = {0xA3, 0x28, 0x1A}, .box = {width, 0}};
  return {.size = 20, .color = {0x55, 0x25, 0x1D}, .box = {width, 0}};
}

}  // namespace

bool PageView::init(const std::string& url, engine::Rect frame, int touchPriority) {
  setPosition(frame.origin());
  setSize(frame.size());
  view_ = engine::ScrollView::create(size());
  view_->setDirection(engine::Direction::Vertical);
  view_->setTouchPriority(touchPriority);
  add(view_);
  thumb_ = engine::ColorLayer::create(kThumbColor, 255, {});
  add(thumb_);
  view_->onScroll(engine::guard(this, [this](engine::ScrollView&) { placeThumb(); }));

  // Without an address nothing is fetched: the view stays empty, and as isLoading_ stays false,
  // waitUntilLoaded returns at once.
  if (url.empty()) return true;
  showNotice(kLoadingText);
  transfer_.start(url, kLongestPage);
  isLoading_ = true;
  everyFrame();
  return true;
}

void PageView::waitUntilLoaded() {
  if (!isLoading_) return;
  transfer_.finish();
  // Does what the next frame would do, so that the page or the notice is there on return.
  update(0);
}

void PageView::update(float) {
  const State state = transfer_.poll();
  if (state == State::Running) return;
  isLoading_ = false;
  everyFrame(false);
  if (state == State::Done) return showPage(readPage(transfer_.takeBody()));
  engine::log(engine::LogLevel::Warning, "host", "can't fetch the web view's page: %s",
              transfer_.error().c_str());
  showNotice(kFailedText);
}

void PageView::showPage(const std::vector<TextBlock>& blocks) {
  engine::Node& page = *view_->container();
  page.removeAll();
  float depth = kTopMargin;
  size_t room = kMostCharacters;
  for (auto block = blocks.begin(); block != blocks.end() && room > 0; ++block) {
    // The last block is cut to the room that is left. Without the cut the subtraction below could
    // wrap, as room is unsigned.
    const std::string_view text = engine::utf8::prefix(block->text, room);
    room -= engine::utf8::length(text);
    const Ref<Label> label = Label::create(text, styleOf(block->kind, size().width - 2 * kMargin));
    label->setAnchor({0, 1});
    // The page's height is known only after the last label, so they first hang below zero: one at
    // depth 34 gets y -34, and in a page 900 high the second loop lifts it to 866.
    label->setPosition({kMargin, -depth});
    page.add(label);
    depth += label->size().height + kGap;
  }

  const float height = std::max(depth, size().height);
  for (engine::Node* label : page.children()) label->setY(label->position().y + height);
  view_->setContentSize({size().width, height});
  view_->setOffset(view_->minOffset());
  placeThumb();
}

void PageView::showNotice(const char* text) {
  view_->container()->removeAll();
  const Ref<Label> label = Label::create(text, {.size = 20, .color = {0x7A, 0x4C, 0x22}});
  label->setPosition(size().center());
  view_->add(label);
  view_->setContentSize(size());
}

void PageView::placeThumb() {
  const float window = size().height, hidden = view_->contentSize().height - window;
  thumb_->setVisible(hidden > 0);
  if (hidden <= 0) return;
  const float track = window - 2 * kTrackInset;
  const float length = std::max(track * window / (window + hidden), kShortestThumb);
  // 1 at the top of the page, where the offset is lowest, and 0 at its end. With a window of 600
  // over a page of 1800, the thumb is 180 long in a track of 540, and its y goes from 390 down to
  // 30.
  const float unread = std::clamp(-view_->offset().y / hidden, 0.0f, 1.0f);
  thumb_->setSize({kThumbWidth, length});
  thumb_->setPosition({size().width - kThumbWidth, kTrackInset + unread * (track - length)});
}

}  // namespace desktop
