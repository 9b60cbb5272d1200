/*
 * Lists the players nearby, with level, strength and distance, and opens a talk with one of them.
 * The list holds no players of its own: its callbacks read nearPlayers from GamePlayer by index,
 * and updateData() sorts that very list before it redraws. Whether an entry carries the unread
 * mark is decided as the entry is built, so a change of the flag shows only after a redraw.
 * OpenMessage() clears the flag and leads on to the message dialog.
 */
#include "Classes/Layers/Social/NearFriendTableView.h"

#include <cmath>

#include "Classes/Core/Hooks/Social.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/RenderHelpers.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Layers/Common/Items/ItemNodeWithTouch.h"
#include "Classes/Layers/Common/Texts/TypedText.h"
#include "Classes/Layers/Social/AreaMessageLayer.h"
#include "Classes/Layers/Social/SocialNetworkLayer.h"
#include "Classes/Layers/Social/UserShotLayer.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "engine/base/Notices.h"

namespace game {
namespace {

using namespace engine;

using enum NearFriendTableView::Row;
enum Tag { kGroundTag = 1, kUnreadTag = 1, kListTag = 2 };
constexpr Rect kListBox{25, 35, 780, 300};
constexpr Size kEntrySize{780, 85};
constexpr int kHeadPriority = 10000;
constexpr float kHeadScale = 0.95f;
constexpr float kGenderDrop = 15;
constexpr int kUnreadZ = 100, kGenderZ = 1000;
constexpr float kLeftColumn = 100, kRightColumn = 400, kUpperLine = 80, kLowerLine = 10;
constexpr double kDistanceStep = 0.1;

const Handlers<NearFriendTableViewCell> handlers{
    {"NearFriendTableViewCell::OpenMessage", &NearFriendTableViewCell::OpenMessage}};

// Null while the social screen is not open, so callers have to check. The model keeps the players
// meanwhile, and init() reads them when the page is next made.
NearFriendTableView* openPage() {
  const SocialNetworkLayer* screen = SocialNetworkLayer::sharedMediator();
  return screen ? screen->page<NearFriendTableView>() : nullptr;
}

const FillHooks fill([] {
  hook::refreshNearbyList = [] {
    if (NearFriendTableView* page = openPage()) page->updateData();
  };
});

bool hasUnread(int64_t playerId) {
  const AreaMessageList* talk = GetPlayer()->GetAreaMessageListById(playerId);
  // A player with whom there has been no talk has no list and counts as read.
  return talk && talk->unread;
}

// It ends where the next column begins.
void addFigure(Node& ground, const char* captionKey, const std::string& value, float x, float y) {
  // The box is 400 - 100 = 300 wide. A figure in the right column therefore ends at 700, within
  // the entry's 780.
  const auto label = Label::create("", {.font = getDefaultFont(),
                                        .size = 25,
                                        .outline = {.width = 3},
                                        .box = {kRightColumn - kLeftColumn, 0}});
  showWithinBox(*label, localText(captionKey) + value);
  // Upper figures hang down from 80 and lower ones stand on 10, which keeps both inside the
  // entry's height of 85. The exact comparison of floats works because the callers pass the
  // constant itself.
  addAt(ground, label, {x, y}, {0, y == kUpperLine ? 1 : 0});
}

}  // namespace

bool NearFriendTableViewCell::init(const PlayerAreaData& player, int priority) {
  player_ = player;
  const Rows rows(this);
  const auto ground = rows.add<NineSlice>(kEntryGround, {.tag = kGroundTag});
  ground->setSize(kEntrySize);
  rows.add(kOpenButton, ground, {.priority = priority});

  const auto head = ItemNodeWithTouch::create(player.face, kHeadPriority);
  head->setScale(kHeadScale);
  const auto gender = addGenderMark(*head, player.sex, kGenderZ);
  gender->setY(gender->position().y - kGenderDrop);
  addAt(*ground, head, {}, {});

  // Worked out once, as the entry is built; a player who moves keeps the old figure until the next
  // redraw.
  const double away = Distence(GetPlayer()->Getlocation(), {player.lat, player.lng});
  addFigure(*ground, "playername", player.name, kLeftColumn, kUpperLine);
  addFigure(*ground, "zhandouli", std::to_string(player.fight), kLeftColumn, kLowerLine);
  addFigure(*ground, "level", std::to_string(player.level), kRightColumn, kLowerLine);
  addFigure(*ground, "juli", NearFriendTableView::distanceText(away), kRightColumn, kUpperLine);
  if (hasUnread(player.id)) rows.add(kUnreadMark, ground, {.z = kUnreadZ, .tag = kUnreadTag});
  return true;
}

void NearFriendTableViewCell::OpenMessage() {
  // The flag is cleared before the redraw, which would otherwise draw the mark again. Using
  // redraw() rather than updateData() keeps the entries in their places although this one is now
  // read.
  if (AreaMessageList* talk = GetPlayer()->GetAreaMessageListById(player_.id)) talk->unread = false;
  if (SocialNetworkLayer* screen = SocialNetworkLayer::sharedMediator()) screen->refreshNearbyBadge();
  if (NearFriendTableView* page = openPage()) page->redraw();
  Create_Area_Message(player_, true);
}

bool NearFriendTableView::init(int priority) {
  Layer::init();
  setTouchPriority(priority);
  Rows(this).addAll({kGround, kHeading}, this);
  // Count and entries are asked from the model at each drawing, so a new list from the server
  // needs no copying here.
  list_ = ListView::create(
      {.size = kListBox.size(), .entrySize = kEntrySize, .priority = priority},
      [] { return GetPlayer()->nearPlayers.pl_size(); },
      [priority](Node& entry, int index) {
        entry.add(NearFriendTableViewCell::create(GetPlayer()->areaDataOf(GetPlayer()->nearPlayers.pl(index)),
                                                  priority));
      });
  list_->setEmptyHint(Rows(this).add(kEmptyHint));
  addAt(*this, list_, kListBox.origin(), {}, 0, kListTag);
  // The list that was asked for as the screen opened may have been lost with the old sign-in.
  notices().observe(this, notice::kSignedInAgain, [] { server().GetNearData(0); });
  // Runs once the list and its hint are in place, because it ends by drawing them.
  updateData();
  return true;
}

void NearFriendTableView::updateData() {
  auto& players = *GetPlayer()->nearPlayers.mutable_pl();
  // Brings players with unread messages to the front and keeps the order within both groups: of A,
  // B, C, D with B and D unread comes B, D, A, C. The iterators run over pointers, so the records
  // themselves are not moved.
  std::stable_partition(players.pointer_begin(), players.pointer_end(),
                        [](const NearPlayer* player) { return hasUnread(player->id()); });
  redraw();
}

// A tenth is added first, so that nobody appears at distance 0. From 2.3 comes 2.4 in the larger
// unit; 0.25 becomes 0.35, is cut to 3 tenths and reads 300, and 0 reads 100.
std::string NearFriendTableView::distanceText(double kilometres) {
  const double shown = kilometres + kDistanceStep;
  // Written as a negation so that a distance that is not a number takes this branch too and never
  // reaches the conversion to int below, which would be undefined for it.
  if (!(shown <= 1)) return formatText("%.1f%s", shown, localText("gongli"));
  return formatText("%d%s", static_cast<int>(std::floor(shown * 10)) * 100, localText("baimi"));
}

}  // namespace game
