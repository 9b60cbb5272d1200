// From launch to the login screen, with a resource update on the way.
#include "Classes/Core/Global.h"
#include "Classes/Layers/Common/Dialogs/ConfirmDialog.h"
#include "Classes/Layers/Common/Toolkit/LoadingProgerssBar.h"
#include "Classes/Update/CVersion.h"
#include "Classes/Util/Strings.h"
#include "engine/base/Files.h"
#include "engine/ui/Button.h"
#include "host/desktop/DesktopGame.h"
#include "host/desktop/tour/Tour.h"
#include "peer/Server.h"

namespace desktop {
namespace {

using namespace game;

constexpr int kUpdatedFiles = 5;
constexpr int kHeldBackFile = 3;
// A server elsewhere may offer a large update, or fall silent in the middle of it.
constexpr double kBootSeconds = 600;

std::string updatedFile(int number) { return "news/" + std::to_string(number) + ".txt"; }

// One of the files is held back until the bar has had its picture taken.
void offerUpdate(peer::Server& server) {
  const engine::TemporaryFolder resources;
  engine::files().makeFolder(resources.path() + "news");
  for (int i = 0; i < kUpdatedFiles; ++i) engine::files().write(resources.path() + updatedFile(i), "news");
  server.http().setResources(resources.path());
  server.http().addFault({.pathPart = updatedFile(kHeldBackFile), .delay = std::chrono::minutes(1)}, 1);
  server.world().resourceVersion =
      std::to_string(Convert_Int(CVersion::GetSingletonPtr()->GetResourceVer()) + 1);
}

// A dialog in the boot says what went wrong and waits for the player, so waiting longer is of no use.
void awaitState(Tour& tour, SceneState::EnumSceneState state, const std::string& what) {
  tour.runUntil([&] { return global().state() == state || tour.find<ConfirmDialog>(); }, what, kBootSeconds);
  if (global().state() != state) tour.fail("a dialog came in place of " + what);
}

void readAnnouncement(Tour& tour) {
  awaitState(tour, SceneState::ESS_ANNOUNCEMENT_SHOWN, "the announcement");
  tour.game().platform().waitForPage();
  tour.stop("announcement", [] { return global().state() == SceneState::ESS_ANNOUNCEMENT_SHOWN; });
  tour.tapNode(tour.find<engine::Button>());
}

void watchUpdate(Tour& tour, peer::Server& server) {
  tour.stop("update", [&] {
    const auto* bar = tour.find<LoadingProgerssBar>();
    return bar && bar->getPercent() > 0.5f && global().state() == SceneState::ESS_UPDATING;
  });
  server.http().mend();
}

void walkBoot(Tour& tour) {
  tour.launchGame();
  peer::Server* server = tour.loopbackServer();
  if (server) offerUpdate(*server);

  readAnnouncement(tour);
  if (server) watchUpdate(tour, *server);
  tour.bootToLogin();
  if (server && !engine::files().exists(updatedFile(kUpdatedFiles - 1)))
    tour.fail("the update left a file out");
}

const EnlistLeg boot{{"boot", walkBoot}};

}  // namespace
}  // namespace desktop
