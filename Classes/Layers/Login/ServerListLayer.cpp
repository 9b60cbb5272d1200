/*
 * Shows the servers of the global list in a scrolling table, two to a row, each as a node with its
 * name and the icon of its state. A tap on a node stores the chosen server, drops the connection
 * to a different one and goes back to the logon or the account screen, as setAccountLayer has set.
 * The table asks for its rows through rowCount, rowSize and cellFor.
 */
#include "Classes/Layers/Login/ServerListLayer.h"

#include <cmath>

#include "Classes/Core/Global.h"
#include "Classes/Data/TableHelper.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Layers/Login/LogonBaseLayer.h"

namespace game {
namespace {

using namespace engine;

enum Row { kPanel = 21, kBackButton = 22, kServerGround = 23, kServerName = 24 };
enum Tag { kGroundTag = 0, kNameTag = 1, kStateTag = 2 };
enum Icon { kRecommendedIcon = 2588, kOpenIcon = 2589, kClosedIcon = 2590 };

constexpr char kChosenPicture[] = "ui/layers/ServerListLayer/ServerIcondone.png";
constexpr Size kServerSize{225, 50};
// Leaves room for the sign of the state.
constexpr float kNameWidth = 168;
// A finger that travels this far scrolls the list.
constexpr float kTapReach = 10;

constexpr Size kCellSize{510, 60};
constexpr int kServersPerRow = 2;
// The second column starts at 285 and, at 225 wide, ends at 510, just the width of the cell.
constexpr float kColumnDistance = 285;
constexpr int kRowsInView = 4;
constexpr float kViewRise = 20;

const Handlers<ServerListLayer> handlers{
    {"ServerListLayer::ControlButtonCallBackGoBack", &ServerListLayer::goBackLogonLayer}};

// A status that isn't listed here counts as closed. Fine, busy and full share one icon, so the
// list doesn't tell them apart.
Icon iconOf(int status) {
  if (status == SS_RECOMMEND) return kRecommendedIcon;
  return status == SS_FINE || status == SS_BUSY || status == SS_FULL ? kOpenIcon : kClosedIcon;
}

}  // namespace

bool ServerListNode::init(int priority, std::function<void()> onTap) {
  onTap_ = std::move(onTap);
  setSize(kServerSize);
  setTouchPriority(priority);
  // A touch that starts on a server must still reach the table, or the list couldn't be scrolled
  // from there.
  setTouchClaim(Pass);
  setTouch(TouchMode::Single);
  background_ = Rows(this).add<Sprite>(kServerGround, {.tag = kGroundTag});
  stretchTo(*background_, kServerSize);
  return true;
}

void ServerListNode::setServerName(const std::string& name) {
  shrinkToFit(*Rows(this).add<Label>(kServerName, {.text = name, .z = 1, .tag = kNameTag}), kNameWidth);
  if (name != global().serverName) return;
  background_->setPicture(pictures().get(kChosenPicture));
  // The new picture may differ in size from the row's own, so the ground is stretched again.
  stretchTo(*background_, kServerSize);
}

void ServerListNode::setServerState(int status) {
  Rows(this).add(kStateRow, {.picture = TableHelper::IconPath(iconOf(status)), .z = 2, .tag = kStateTag});
}

void ServerListNode::onTouchEnded(Touch& touch) {
  // Measures the straight line from the first point to the last. A move by (6, 7) is about 9.2 and
  // still a tap; one by (6, 8) is exactly 10 and is not.
  const Point way = touch.location - touch.start;
  if (std::hypot(way.x, way.y) < kTapReach) onTap_();
}

bool ServerListLayer::init(int priority) {
  Layer::init();
  makeModal(*this, priority);
  const Rows rows(this);
  const auto panel = rows.add(kPanel);
  rows.add(kBackButton, {.priority = priority - 1});

  const auto view = TableView::create({kCellSize.width, kCellSize.height * kRowsInView}, this);
  view->setTouchPriority(priority - 1);
  addAt(*panel, view, panel->size().center() + Point(0, kViewRise));
  return true;
}

int ServerListLayer::rowCount(TableView&) {
  // Rounds up, so that an odd server gets a row of its own: 5 servers give (5 + 1) / 2 = 3 rows,
  // and none give 0.
  return (global().serverList.servers_size() + kServersPerRow - 1) / kServersPerRow;
}

Size ServerListLayer::rowSize(TableView&, int) { return kCellSize; }

// Builds a new cell each time and leaves the spare one unused, so no name, icon or chosen ground
// of another server has to be cleared.
Ref<TableCell> ServerListLayer::cellFor(TableView&, int row, TableCell*) {
  const auto cell = TableCell::create();
  const auto& servers = global().serverList.servers();
  for (int column = 0; column < kServersPerRow; ++column) {
    const int index = row * kServersPerRow + column;
    // Ends a last row that is half full: with 5 servers, row 2 shows index 4 and stops at index 5.
    if (index >= servers.size()) break;
    const std::string& name = servers[index].name();
    // The tap's function holds its own copy of the name, so it doesn't depend on the server list
    // staying unchanged while the cell is shown.
    const auto node = ServerListNode::create(
        touchPriority() - 1, guard(this, [this, name] { callBackServerListNodeClick(name); }));
    node->setServerName(name);
    node->setServerState(servers[index].state());
    node->setAnchor({0, 0.5f});
    node->setPosition({kColumnDistance * static_cast<float>(column), kCellSize.height / 2});
    cell->add(node, 0, column);
  }
  return cell;
}

void ServerListLayer::callBackServerListNodeClick(const std::string& name) {
  // The comparison needs the former choice, so it comes before the new one is stored. Tapping the
  // server already chosen keeps its connection.
  if (name != global().serverName) global().disconnectGameServer();
  global().setServerNameAddr(name);
  goBackLogonLayer();
}

void ServerListLayer::goBackLogonLayer() {
  returnsToAccount_ ? LogonBaseLayer::showAccountLayer() : LogonBaseLayer::showLogonLayer();
}

}  // namespace game
