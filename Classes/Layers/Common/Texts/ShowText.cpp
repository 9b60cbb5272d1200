/*
 * Types a text out with a repeating step that puts an ever longer prefix of it into one label.
 * Both ways of starting share that step and one counter of shown characters, and the step
 * unschedules itself once the counter reaches the length counted in `init`.
 */
#include "Classes/Layers/Common/Texts/ShowText.h"

#include <algorithm>

#include "Classes/Core/RenderHelpers.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Util/Charset.h"

namespace game {
namespace {

using namespace engine;

constexpr char kTyping[] = "typing";
constexpr float kCharactersPerFrame = 0.33f;
constexpr float kFontSize = 25;
constexpr Outline kOutline{{0, 0, 0}, 2};

}  // namespace

bool ShowText::init(std::string_view text, float interval, Size box) {
  text_ = text;
  interval_ = interval;
  length_ = calculateUtf8StringLength(text_.c_str());
  label_ = Label::create(text, sceneStyle());
  label_->setBox(box);
  // Added and measured while it still holds the whole text; emptied before that, the node would
  // not get its final size.
  addAt(*this, label_, {}, {0, 1});
  setSize(label_->size());
  label_->setText("");
  setVisible(false);
  return true;
}

TextStyle ShowText::sceneStyle() {
  return {.font = getDefaultFont(), .size = kFontSize, .outline = kOutline};
}

void ShowText::startShowByTime() { start(interval_, 1); }

void ShowText::startShow() { start(0, kCharactersPerFrame); }

float ShowText::getNeedTime() const {
  // The counter begins at the head start: 12 characters at 0.1 seconds take 10 steps, so 1 second.
  // A text shorter than the head start gives 0, not a negative time.
  return static_cast<float>(std::max(length_ - kHeadStart, 0)) * interval_;
}

void ShowText::start(double interval, float charactersPerStep) {
  setVisible(true);
  schedule(kTyping, interval, [this, charactersPerStep] {
    shown_ += charactersPerStep;
    // Only the whole part counts. At 0.33 a step the counter runs 2.33, 2.66, 2.99, 3.32, so the
    // third character comes with the fourth step.
    const int characters = static_cast<int>(shown_);
    label_->setText(utf8_substr(text_, 0, characters));
    if (characters >= length_) unschedule(kTyping);
  });
}

}  // namespace game
