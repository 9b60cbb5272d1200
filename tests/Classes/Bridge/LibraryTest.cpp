// The shared library as it is built, seen from outside.
#include <dlfcn.h>

#include <cstdio>

#include "Classes/Data/Table.h"
#include "Classes/Layers/Login/LogonLayer.h"
#include "Classes/Rules/FixedIds.h"
#include "Classes/Scene/City/MainLayer.h"
#include "Classes/Util/Strings.h"
#include "engine/base/Files.h"
#include "engine/base/Geometry.h"
#include "engine/test/TemporaryFolder.h"
#include "net/NetworkManager.h"
#include "peer/Server.h"
#include "tests/Classes/Bridge/JavaVm.h"

namespace game {
namespace {

// The single quotes keep the shell from splitting or expanding the path, and the outer spaces let
// commands be joined without adding their own. The path itself must not contain a single quote.
std::string quote(const std::string& path) { return " '" + path + "' "; }

std::vector<std::string> linesOf(const std::string& path) {
  std::vector<std::string> lines;
  split(lines, engine::files().read(path).value_or(""), "\n");
  // The text ends with a line break, so split leaves an empty piece behind it, which is dropped
  // here. Without that final break the last real line would be lost.
  lines.pop_back();
  return lines;
}

// A program that was built without the sanitizer must load its library before all others.
std::string sanitizerLibrary() {
  // dladdr names the file that holds an address, so looking up a function of the sanitizer yields
  // the path of its library. This requires the test program to use the sanitizer as a shared
  // library.
  Dl_info info{};
  dladdr(dlsym(RTLD_DEFAULT, "__asan_init"), &info);
  return info.dli_fname;
}

TEST(Library, ExportsTheEntriesAndNothingElse) {
  const engine::TemporaryFolder folder;
  const std::string list = folder.path() + "names";
  // The dynamic symbol table is what a loader sees, and --defined-only leaves out the names that
  // the library merely imports. The comparison below fails for an additional name as well as for a
  // missing one.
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

// Nothing calls a screen that only rows and hooks lead to, so a linker would gladly leave it out.
TEST(Library, HoldsAllScreens) {
  const engine::TemporaryFolder folder;
  const std::string list = folder.path() + "sources";
  // Each compiled source leaves a symbol of type FILE. In readelf's wide output the fourth column
  // is the type and the eighth the name.
  const std::string command = "readelf --symbols --wide" + quote(builtLibrary("libgame.so")) +
                              "| awk '$4 == \"FILE\" { print $8 }' >" + quote(list);
  ASSERT_EQ(std::system(command.c_str()), 0);
  const std::vector<std::string> linked = linesOf(list);
  for (const char* screens :
       {"Classes/Layers", "Classes/Scene", "Classes/Object/Building", "Classes/Object/Unit"}) {
    // The folders are relative, so the test has to run from the root of the source tree. The
    // symbols hold bare file names, which is why only filename() is compared.
    for (const auto& entry : std::filesystem::recursive_directory_iterator(screens)) {
      const std::filesystem::path& source = entry.path();
      EXPECT_TRUE(source.extension() != ".cpp" || std::ranges::count(linked, source.filename().string()) > 0)
          << source;
    }
  }
}

TEST(Library, APlainJavaProgramPlaysUpToTheMainScene) {
  using namespace std::chrono_literals;
  constexpr engine::Point kAnnouncementsClose{694, 517};
  // The game runs in another process here, so it has to reach this server through real TCP.
  peer::Server server({.scenario = "build/pack/scenario.txt", .transport = peer::Transport::Tcp});
  server.command("flag " + std::to_string(ex_flag::kSignInAwardDue) + " 0");
  const engine::TemporaryFolder home;
  const std::string calls = home.path() + "calls";
  // The Java program gets the taps through its standard input and writes the recorded calls to a
  // file that is read while it runs. detect_leaks=0 is needed because memory the VM still holds at
  // its end would change the exit code checked below.
  const std::string command = "ASAN_OPTIONS=handle_segv=0:detect_leaks=0 LD_PRELOAD=" + sanitizerLibrary() +
                              " java -Xint -cp" + quote(builtLibrary("java_host.jar")) + "host.Launcher" +
                              quote(builtLibrary("libgame.so")) + "build/pack" + quote(home.path()) +
                              server.directoryAddress() + " >" + quote(calls);
  FILE* input = popen(command.c_str(), "we");
  ASSERT_TRUE(input);

  const auto deadline = std::chrono::steady_clock::now() + 120s;
  // Taps are repeated about every half second (100 turns of at least 5 ms), as the screen may not
  // be ready for the first one. The server lives in this process, so the network has to be run on
  // each turn for the game to get replies. All three waits share one deadline of 120 seconds.
  const auto tapUntil = [&](engine::Point at, const std::function<bool()>& done) {
    constexpr int kTurnsBetweenTaps = 100;
    for (int turn = 0; !done() && std::chrono::steady_clock::now() < deadline; ++turn) {
      if (turn % kTurnsBetweenTaps == 0) std::fprintf(input, "%.0f %.0f\n", at.x, at.y);
      std::fflush(input);
      net::NetworkManager::Instance().Run();
      std::this_thread::sleep_for(5ms);
    }
    return done();
  };
  const auto placeOf = [](int id) {
    // The percent columns are fractions of the design size: 0.5 is the middle, to which the offset
    // is added.
    const UIComponentRecord& row = GetTable().component.row(id);
    return engine::Point(row.xPercent * engine::kDesignSize.width + row.xOffset,
                         row.yPercent * engine::kDesignSize.height + row.yOffset);
  };
  EXPECT_TRUE(tapUntil(kAnnouncementsClose, [&] {
    return engine::files().read(calls).value_or("").find("removeWebView") != std::string::npos;
  }));
  EXPECT_TRUE(
      tapUntil(placeOf(LogonLayer::kLoginButton), [&] { return !server.requests("GetUserInfo").empty(); }));
  // Only that button of the main scene asks who is near.
  EXPECT_TRUE(
      tapUntil(placeOf(MainLayer::kSocialButton), [&] { return !server.requests("GetNearData").empty(); }));
  // pclose closes the pipe and then waits, so it returns only once the launcher has ended after
  // its input did.
  EXPECT_EQ(pclose(input), 0);
  EXPECT_THAT(linesOf(calls), testing::IsSupersetOf({"initSDK()", "hideFloatButton()", "loginUC()"}));
}

}  // namespace
}  // namespace game
