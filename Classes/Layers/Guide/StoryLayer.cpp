/*
 * Plays a story as a small state machine on a timer. open() puts the layer on the top scene, and a
 * tick every 0.05 seconds types or scrolls the current line until its state is kWaiting. A tap
 * then starts the next line, and asking for a line that does not exist closes the story. Closing
 * hands the GuideChain to the next story or guide step; if none opens, the callback runs and the
 * pop-up queue goes on. What is drawn where follows from the table row's mode, through seat().
 */
#include "Classes/Layers/Guide/StoryLayer.h"

#include "Classes/Core/Global.h"
#include "Classes/Core/Hooks/Guide.h"
#include "Classes/Core/RenderHelpers.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Common/Items/ItemIcon.h"
#include "Classes/Layers/Common/Items/RoundAvatar.h"
#include "Classes/Layers/Common/Toolkit/Handlers.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Guide/YindaoLayer.h"
#include "engine/base/Utf8.h"
#include "engine/scene/Actions.h"

namespace game {

// Where one speaker's portrait, name and words stand.
struct StoryLayer::Seat {
  std::vector<int> frameRows;
  int portraitRow, nameRow, textRow;
  int portraitTag, textTag;
  // In parts of the screen's width.
  float textWidth;
};

namespace {

using namespace engine;

// The values are those of the story row's `mode`. The first two kinds have a list of spoken lines,
// the last two a single text.
enum Kind { kTwoSpeakers = 0, kOneSpeaker = 1, kSlowText = 2, kScrollingText = 3 };
// By the story's frame style.
constexpr int kBackgroundRows[] = {450, 461, 458, 466, 467, 468, 469};
constexpr int kNoRow = -1;

constexpr int kSceneZ = 8000, kPortraitZ = 1, kTextZ = 2, kSkipZ = 3;
constexpr double kTickSeconds = 0.05, kIndicatorStepSeconds = 0.15;
// In characters, added per tick: an ordinary line gains 1, so 20 a second, and slow text 0.667,
// about 13 a second. Since typing starts from 2, the first tick shows 3 characters of an ordinary
// line and 2 (from 2.667) of slow text.
constexpr float kHeadStart = 2, kWholeLine = 10000, kSlowPace = 1 - 0.333f;
constexpr float kScrollStep = 3;
// In parts of the screen's height.
constexpr float kScrollEnd = 0.8f;

const Handlers<StoryLayer> handlers{{"StoryLayer::SkipClick", &StoryLayer::SkipClick}};

const FillHooks fill([] {
  hook::showStory = [](int id) {
    GuideChain chain = GuideChain::fromQueue();
    StoryLayer::open(id, chain);
  };
});

}  // namespace

StoryLayer* create_story(int id, std::function<void()> onEnd) {
  GuideChain chain;
  chain.setCallback(std::move(onEnd));
  chain.borrowQueue();
  // If no scene runs, the chain stays here and its destructor releases a queue borrowed above, so
  // the pop-ups are not held up by a story that never showed.
  return StoryLayer::open(id, chain);
}

StoryLayer* StoryLayer::open(int id, GuideChain& chain) {
  if (!director().running()) return nullptr;
  Scene& scene = *director().top();
  const Ref<StoryLayer> layer = create(id);
  layer->chain_ = std::move(chain);
  // The duty must move before the old story is removed, or the old chain's destructor would let
  // the queue go on beneath the new story. The old story's callback is not taken over and is
  // dropped with it.
  if (auto* shown = scene.child<StoryLayer>(scene_tag::kStory)) layer->chain_.inheritQueue(shown->chain_);
  scene.removeChild(scene_tag::kStory);
  scene.add(layer, kSceneZ, scene_tag::kStory);
  return layer;
}

bool StoryLayer::init(int id) {
  Layer::init();
  id_ = id;
  setAnchor({});
  makeModal(*this, touch_priority::kStory);
  setTouch(TouchMode::Single);
  const int style = story().frameStyle;
  // A style outside the table falls back to the first background: 2 gives row 458, while -1 or 7
  // gives row 450.
  rows_.add(kBackgroundRows[style >= 0 && style < std::ssize(kBackgroundRows) ? style : 0]);
  rows_.add(kRowSkip, {.z = kSkipZ, .priority = touch_priority::kStory - 1});
  schedule("type", kTickSeconds, [this] { update(kTickSeconds); });
  // A story without lines ends at its first tick, when its opener has set the callback.
  if (hasLine(0)) start_story(0);
  return true;
}

const storyRecord& StoryLayer::story() const { return GetTable().story.row(id_); }

// Spoken lines end at the first negative icon or at the end of the array, so icons {12, 15, -1}
// make two lines. An unknown mode has no lines at all, which makes update() close the story at
// once.
bool StoryLayer::hasLine(int line) const {
  const storyRecord& row = story();
  if (row.mode == kSlowText || row.mode == kScrollingText) return line == 0;
  const bool spoken = row.mode == kTwoSpeakers || row.mode == kOneSpeaker;
  return spoken && line < std::ssize(row.lineIcon) && row.lineIcon[line] >= 0;
}

const StoryLayer::Seat& StoryLayer::seat() const {
  static const Seat kLeft{{476, 473}, 452, 463, 454, kLeftPortrait, kLeftText, 0.61f};
  static const Seat kRight{{475, 472}, 453, 462, 455, kRightPortrait, kRightText, 0.61f};
  static const Seat kAlone{{474}, 456, 464, 457, kLeftPortrait, kLeftText, 0.6f};
  static const Seat kSlow{{}, kNoRow, kNoRow, 460, kNoTag, kLeftText, 0.6f};
  static const Seat kScrolling{{}, kNoRow, kNoRow, 459, kNoTag, kRightText, 0.6f};
  switch (story().mode) {
    case kTwoSpeakers:
      return line_ % 2 == 0 ? kLeft : kRight;
    case kOneSpeaker:
      return kAlone;
    case kSlowText:
      return kSlow;
    default:
      return kScrolling;
  }
}

void StoryLayer::start_story(int line) {
  // This is also the regular end of a story: the tap after the last line asks for one more.
  if (!hasLine(line)) return close_story();
  line_ = line;
  text_ = localText(story().lineText[line]);
  typed_ = kHeadStart;
  setState(kTyping);
  if (seat().portraitRow != kNoRow) showSpeaker();
}

// A speaker's name has the number of its row as its tag.
void StoryLayer::showSpeaker() {
  const Seat& place = seat();
  // The name is tagged with its row and stays until it is replaced below, so a missing name means
  // that this side speaks for the first time. Only then is the frame added; later lines of the
  // same side reuse it.
  if (!child(place.nameRow))
    for (const int row : place.frameRows) rows_.add(row);
  removeChild(place.nameRow);
  rows_.add(place.nameRow, {.text = story().lineSpeaker[line_].utf8(), .z = kTextZ, .tag = place.nameRow});

  removeChild(place.portraitTag);
  const Ref<Node> portrait = createPortrait();
  // Without a picture the line still has its frame, name and words.
  if (!portrait) return;
  UIComponent::SetNodePostion(GetTable().component.row(place.portraitRow), nullptr, portrait);
  add(portrait, kPortraitZ, place.portraitTag);
}

// Two speakers get round portraits, with the plain icon as a fallback; a lone speaker gets the
// plain icon straight away. Null if there is no icon sprite either.
Ref<Node> StoryLayer::createPortrait() const {
  const int icon = story().lineIcon[line_];
  const float scale = GetTable().component.row(seat().portraitRow).scale;
  if (story().mode == kTwoSpeakers)
    if (Ref<Sprite> portrait = createRoundPortrait(icon, scale)) return portrait;
  const Ref<Sprite> picture = createIconSprite(icon);
  if (picture) picture->setScale(scale);
  return picture;
}

Label& StoryLayer::textLabel() {
  const Seat& place = seat();
  // One label per tag is made on first use and then kept. In a dialogue of two, the other side's
  // last words therefore stay on the screen while this side types.
  if (auto* label = child<Label>(place.textTag)) return *label;
  const UIComponentRecord& row = GetTable().component.row(place.textRow);
  const auto label = Label::create({}, {.font = getDefaultFont(),
                                        .size = static_cast<float>(row.fontSize),
                                        .color = {row.colorR, row.colorG, row.colorB},
                                        .box = {director().visibleSize().width * place.textWidth, 0}});
  UIComponent::SetNodePostion(row, nullptr, label);
  add(label, kTextZ, place.textTag);
  return *label;
}

void StoryLayer::update(float) {
  // Catches the story that init() could not start: it still has line_ 0 and the state kTyping, and
  // ends here.
  if (!hasLine(line_)) return close_story();
  if (state_ == kWaiting || state_ == kEnded) return;
  if (story().mode == kScrollingText)
    scroll();
  else
    type();
}

void StoryLayer::type() {
  // 10000 is more than the length of any shorter text, so this tick shows the whole line and the
  // state becomes kWaiting.
  if (state_ == kFinishing) typed_ = kWholeLine;
  typed_ += story().mode == kSlowText ? kSlowPace : 1;
  // Cutting by characters and not by bytes keeps a letter of several bytes in one piece while it
  // is typed.
  const auto count = static_cast<size_t>(typed_);
  textLabel().setText(utf8::prefix(text_, count));
  if (count >= utf8::length(text_)) setState(kWaiting);
}

// The first tick only creates the label with its whole text; each later one raises it by 3, about
// 60 a second. It stops when y less the label's height reaches 0.8 of the screen: with a height of
// 400 on a screen of 1000, at y = 1200. A tap meanwhile sets kFinishing, which does not hurry it.
void StoryLayer::scroll() {
  if (!child(seat().textTag)) return textLabel().setText(text_);
  Label& label = textLabel();
  label.setY(label.position().y + kScrollStep);
  if (label.position().y - label.size().height >= kScrollEnd * director().visibleSize().height)
    setState(kWaiting);
}

void StoryLayer::setState(story_state state) {
  state_ = state;
  if (state == kTyping)
    removeChild(kIndicator);
  else if (story().mode == kTwoSpeakers && !child(kIndicator))
    addIndicator();
}

// Hides all six pieces, waits 0.15 seconds, then shows them one after another at 0.15 seconds
// each, so a round takes 1.05 seconds.
void StoryLayer::addIndicator() {
  const auto indicator = rows_.add(kRowIndicator, {.z = kTextZ, .tag = kIndicator});
  std::vector<Action> hiding, showing;
  for (int row = kFirstIndicatorPiece; row <= kLastIndicatorPiece; ++row) {
    const auto piece = rows_.add(row, indicator);
    hiding.push_back(act::on(piece, act::hide()));
    showing.push_back(act::seq{act::on(piece, act::show()), act::wait(kIndicatorStepSeconds)});
  }
  indicator->run(
      act::forever(act::seq{act::seq(hiding), act::wait(kIndicatorStepSeconds), act::seq(showing)}));
}

// Taps in kFinishing and kEnded do nothing, so two quick taps cannot skip a line before a tick has
// shown it whole.
void StoryLayer::onTouchEnded(Touch&) {
  if (state_ == kTyping)
    setState(kFinishing);
  else if (state_ == kWaiting)
    start_story(line_ + 1);
}

void StoryLayer::close_story() {
  // Skipping, tapping and the timer all lead here, and only the first call gets through; a second
  // would run with an emptied chain.
  if (std::exchange(state_, kEnded) == kEnded) return;
  const storyRecord& row = story();
  // remove() may free this layer, so the chain is moved out first. After that only locals and the
  // table's row are used.
  GuideChain chain = std::move(chain_);
  remove();
  // A next story takes precedence over a next guide step. If the chosen one does not open, the
  // chain is still held here and ends below.
  const bool goesOn = row.nextStory >= 0 ? open(row.nextStory, chain) != nullptr
                                         : row.nextGuide >= 0 && YindaoLayer::open(row.nextGuide, chain);
  if (goesOn) return;
  // The callback runs while the queue is still held, so the queue goes on only after whatever the
  // callback does.
  chain.runCallback();
  chain.releaseQueue();
  global().showQueueUi();
}

}  // namespace game
