// The shared library as it is built, seen from outside.
#include <dlfcn.h>

#include <cstdio>

#include "Classes/Util/Strings.h"
#include "engine/base/Files.h"
#include "engine/test/TemporaryFolder.h"
#include "net/NetworkManager.h"
#include "peer/Server.h"
#include "tests/Classes/Bridge/JavaVm.h"

namespace game {
namespace {

std::string quote(const std::string& path) { return " '" + path + "' "; }

std::vector<std::string> linesOf(const std::string& path) {
  std::vector<std::string> lines;
  split(lines, engine::files().read(path).value_or(""), "\n");
  lines.pop_back();
  return lines;
}

// A program that was built without the sanitizer must load its library before all others.
std::string sanitizerLibrary() {
  Dl_info info{};
  dladdr(dlsym(RTLD_DEFAULT, "__asan_init"), &info);
  return info.dli_fname;
}

TEST(Library, ExportsTheEntriesAndNothingElse) {
  const engine::TemporaryFolder folder;
  const std::string list = folder.path() + "names";
  const std::string command =
      "nm --dynamic --defined-only --just-symbols" + quote(builtLibrary("libgame.so")) + ">" + quote(list);
  ASSERT_EQ(std::system(command.c_str()), 0);
  EXPECT_THAT(linesOf(list), testing::UnorderedElementsAre(
                                 "JNI_OnLoad", "Java_com_vexa_torvi_torviVideoDelegate_nativePlayVideoFinish",
                                 "Java_com_vexa_torvi_torviVideoDelegate_getConfigStr",
                                 "Java_com_vexa_torvi_torviEditTextDelegate_nativeEditTextFinish",
                                 "Java_com_vexa_torvi_GpsLocation_setLocation",
                                 "Java_com_vexa_torvi_LBSHelper_nativeOnGetLocation",
                                 "Java_com_qelvor_brisan_InterfaceManageUC_initGame",
                                 "Java_com_qelvor_brisan_InterfaceManageUC_loginExit",
                                 "Java_com_qelvor_brisan_InterfaceManageUC_loginResult",
                                 "Java_com_qelvor_brisan_ShareToFriend_onShareCallback",
                                 "Java_com_qelvor_brisan_FaceBookLogin_loginResult",
                                 "Java_com_qelvor_brisan_FaceBookLogin_loginExit",
                                 "Java_com_qelvor_brisan_FaceBookShare_shareCallback"));
}

TEST(Library, APlainJavaProgramLoadsItAndTheGameBoots) {
  using namespace std::chrono_literals;
  peer::Server server({.scenario = "build/pack/scenario.txt", .transport = peer::Transport::Tcp});
  const engine::TemporaryFolder home;
  const std::string calls = home.path() + "calls";
  const std::string command = "ASAN_OPTIONS=handle_segv=0:detect_leaks=0 LD_PRELOAD=" + sanitizerLibrary() +
                              " java -Xint -cp" + quote(builtLibrary("java_host.jar")) + "host.Launcher" +
                              quote(builtLibrary("libgame.so")) + "build/pack" + quote(home.path()) +
                              server.directoryAddress() + " >" + quote(calls);
  FILE* input = popen(command.c_str(), "we");
  ASSERT_TRUE(input);

  const auto deadline = std::chrono::steady_clock::now() + 60s;
  while (server.requests("GetServerList").empty() && std::chrono::steady_clock::now() < deadline) {
    net::NetworkManager::Instance().Run();
    std::this_thread::sleep_for(5ms);
  }
  EXPECT_EQ(pclose(input), 0);
  EXPECT_EQ(server.requests("GetServerList").size(), 1u);
  EXPECT_THAT(linesOf(calls), testing::IsSupersetOf({"initSDK()", "hideFloatButton()"}));
}

}  // namespace
}  // namespace game
