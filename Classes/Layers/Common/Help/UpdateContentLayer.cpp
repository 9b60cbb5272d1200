/*
 * Shows a text file in a vertical scroll view inside a frame. The text is read through
 * `readContent` and kept for the life of the program, so later openings do not read it again.
 */
#include "Classes/Layers/Common/Help/UpdateContentLayer.h"

#include "engine/base/Files.h"
#include "engine/ui/ScrollView.h"

namespace game {
namespace {

using namespace engine;

enum Row { kTitlePlaque = 5032, kBackground = 5044, kNotes = 5045, kTitle = 5057, kFrame = 5058 };
constexpr char kNotesFile[] = "UpdateContent.txt";
constexpr Point kMargin{20, 5};

const std::string& versionNotes() {
  static std::string text;
  // A read that failed or gave nothing leaves the text empty, so the next opening tries again.
  if (text.empty()) UpdateContentLayer::readContent(kNotesFile, text);
  return text;
}

}  // namespace

bool UpdateContentLayer::init(int priority) {
  MenuBaseLayer::init(priority);
  placeInSystemMenu();
  rows_.add(kTitle, rows_.add(kTitlePlaque));
  const auto frame = rows_.add(kFrame);

  // The margin is taken off on both sides: 40 from the width and 10 from the height.
  const Size window{frame->size().width - 2 * kMargin.x, frame->size().height - 2 * kMargin.y};
  const auto label = rows_.make(kNotes, nullptr, {.text = versionNotes(), .box = Size(window.width, 0)});
  const auto view = ScrollView::create(window, label);
  view->setDirection(Direction::Vertical);
  // Opens the notes at their beginning.
  view->setOffset(view->minOffset());
  view->setTouchPriority(controlPriority());
  view->setPosition(kMargin);
  frame->add(view);
  return true;
}

bool UpdateContentLayer::readContent(std::string_view file, std::string& text) {
  const std::optional<std::string> content = files().read(file);
  if (!content) return false;
  text += *content;
  // "a\nb" is appended as "a\nb\n", so that a further file would start on its own line. An empty
  // file adds nothing and still counts as read.
  if (!content->empty() && !content->ends_with('\n')) text += '\n';
  return true;
}

Ref<Node> UpdateContentLayer::initBK() { return rows_.add(kBackground); }

}  // namespace game
