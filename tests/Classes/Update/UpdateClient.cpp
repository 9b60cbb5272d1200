// update_client PACKAGE HOME ADDRESS VERSION: one update in a process of its own, for a test to kill.
// It writes a byte to its output when it begins and after every file.
#include <unistd.h>

#include <cstdlib>
#include <future>

#include "Classes/Update/CVersion.h"
#include "Classes/Update/ResourceManager.h"
#include "engine/base/Files.h"

namespace {

void tick() {
  if (::write(STDOUT_FILENO, ".", 1) != 1) std::_Exit(EXIT_FAILURE);
}

struct Reporter : game::ResourceManagerDelegateProtocol {
  void onError(const char*) override { exitCode.set_value(EXIT_FAILURE); }
  void onProgress(int) override { tick(); }
  void onSuccess() override { exitCode.set_value(EXIT_SUCCESS); }

  std::promise<int> exitCode;
};

}  // namespace

int main(int argc, char** argv) {
  if (argc != 5) return EXIT_FAILURE;
  engine::files().setPackageRoot(argv[1]);
  engine::files().setWritableFolder(argv[2]);
  engine::files().setSearchPaths({"config"});
  tick();
  game::CVersion& version = *game::CVersion::GetSingletonPtr();
  version.initVer();
  version.GetServerFullVersion() = argv[4];

  Reporter reporter;
  game::ResourceManager manager;
  manager.SetResourceURL(argv[3]);
  manager.UpdatePrepare();
  if (!manager.UpdateMd5List()) return EXIT_FAILURE;
  manager.setDelegate(&reporter);
  std::future<int> exitCode = reporter.exitCode.get_future();
  manager.StartUpdateAll();
  return exitCode.get();
}
