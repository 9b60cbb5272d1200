/*
 * Fills a list with the pictures of the notices in the player's model and redraws it on each
 * state-read notice. A button carries its notice's index as its tag, and OpenUWant() looks the
 * notice up again by that index, so no pointer into the model is kept between the two.
 */
#include "Classes/Layers/Activity/ActiveNotify.h"

#include <filesystem>

#include "Classes/Core/NoticeNames.h"
#include "Classes/Layers/Common/Toolkit/Handlers.h"
#include "Classes/Layers/Common/Toolkit/ListView.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Util/WarnOnce.h"
#include "engine/base/Log.h"
#include "engine/base/Notices.h"
#include "engine/draw/Sprite.h"
#include "engine/host/RunLoop.h"

namespace game {
namespace {

using namespace engine;

constexpr int kListTag = 1;
constexpr int kNoScreen = -1;
constexpr int kButtonPriority = -2;
constexpr Size kListSize{640, 350}, kCellSize{820, 180};
constexpr Point kListPlace{15, 15};

const Handlers<ActiveNotify> handlers{{"ActiveNotify::OpenUWant", &ActiveNotify::OpenUWant}};

// The server names the picture, and must not reach the player's other files that way.
bool staysInGameFolders(const std::filesystem::path& path) {
  // The path is compared part by part: "a/../b.png" fails, while "a..b.png" passes because no
  // whole part equals "..".
  return path.is_relative() && std::ranges::find(path, "..") == path.end();
}

}  // namespace

bool ActiveNotify::init() {
  Layer::init();
  Rows(this).add(kHeading);
  const auto list = ListView::create(
      {.size = kListSize, .entrySize = kCellSize, .priority = kButtonPriority},
      [] { return GetPlayer()->GetActivityCount(); },
      [this](Node& cell, int index) { fillCell(cell, index); });
  addAt(*this, list, kListPlace, {}, 0, kListTag);
  list->setEmptyHint(Rows(this).add(kNoNotices));
  // The callback holds a bare pointer, so the list has to stay a child for as long as this layer
  // observes.
  notices().observe(this, notice::kStateRead, [list = list.get()] { list->refresh(); });
  return true;
}

void ActiveNotify::fillCell(Node& cell, int index) {
  const ActivityInfo* notice = GetPlayer()->GetActivity(index);
  // A notice without a picture leaves its cell blank, without a button even if it has a link.
  if (!notice || notice->imagepath().empty()) return;
  if (staysInGameFolders(notice->imagepath()))
    addAt(cell, Sprite::create(notice->imagepath()), {}, {});
  else
    warnOnce("activities", "a notice's picture lies outside the game's folders: " + notice->imagepath());
  if (!notice->hyperlinkweb().empty() || notice->activityresposeui() != kNoScreen)
    Rows(this).add(kOpenButton, &cell, {.tag = index});
}

void ActiveNotify::OpenUWant(Node& button) {
  const ActivityInfo* notice = GetPlayer()->GetActivity(button.tag());
  // The model may have changed since the cell was filled, so the index can be out of date.
  if (!notice) return;
  if (notice->activityresposeui() != kNoScreen) return log(LogLevel::Info, "activities", "打开界面");
  if (!notice->hyperlinkweb().empty() && host() && host()->openAddress(notice->hyperlinkweb()))
    log(LogLevel::Info, "activities", "打开网页");
}

}  // namespace game
