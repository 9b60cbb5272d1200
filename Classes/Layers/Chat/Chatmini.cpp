/*
 * Shows the newest chat line in a clipped strip, or a hint when there is none. showNewestLine does
 * the work and is called at creation, on each entry and from outside when the chat changes; it
 * compares the text with shown_ and rebuilds only on a difference.
 */
#include "Classes/Layers/Chat/Chatmini.h"

#include "Classes/Layers/Chat/ChatCell.h"
#include "Classes/Layers/Common/Texts/LinearLayout.h"
#include "Classes/Layers/Common/Texts/TypedText.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "engine/draw/ClipNode.h"
#include "engine/scene/Actions.h"

namespace game {
namespace {

using namespace engine;

constexpr int kStripRow = 298, kQuietHintRow = 62331;
constexpr int kGroundTag = 1, kTextTag = 1;
constexpr float kLeftMargin = 3, kTopMargin = 1;
constexpr double kPassSeconds = 20;

}  // namespace

bool Chatmini::init(int priority) {
  Layer::init();
  setTouchPriority(priority);
  const auto ground = Rows(this).add(kStripRow, {.tag = kGroundTag});
  const Size size = ground->size();
  window_ = ClipNode::create({kLeftMargin, 0, size.width - 2 * kLeftMargin, size.height});
  window_->setSize(size);
  ground->add(window_);
  quietHint_ = Rows(this).add(kQuietHintRow, ground);
  showNewestLine();
  return true;
}

// Lines may have come during a fight.
void Chatmini::onEnter() {
  Layer::onEnter();
  showNewestLine();
}

void Chatmini::showNewestLine() {
  const auto& lines = GetPlayer()->commonChatData;
  std::string newest = lines.empty() ? "" : asOneLine(ChatCell::displayText(lines.back()));
  quietHint_->setVisible(newest.empty());
  // Without this, a refresh that brings no new text would restart a line that is scrolling.
  if (newest == shown_) return;
  shown_ = std::move(newest);
  window_->removeAll();
  text_ = LinearLayout::line(shown_, ChatCell::kFontSize);
  const Size strip = window_->size();
  addAt(*window_, text_, {kLeftMargin, strip.height - kTopMargin}, {0, 1}, 0, kTextTag);
  if (text_->size().width <= strip.width) return;
  reversePosition();
  // In a strip of 400, a text of 600 starts at x 200 and moves by -800 to -600, where its right
  // end has just left the strip. The time is fixed, so longer lines move faster.
  text_->run(act::forever(act::seq{act::moveBy(kPassSeconds, {-(text_->size().width + strip.width / 2), 0}),
                                   act::call([this] { reversePosition(); })}));
}

void Chatmini::reversePosition() { text_->setX(window_->size().width / 2); }

}  // namespace game
