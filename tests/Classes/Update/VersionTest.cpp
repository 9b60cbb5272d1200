#include "tests/Classes/Update/Installation.h"

namespace game {
namespace {

using Versions = Installation;

TEST_F(Versions, AreComparedAsBytesAndDecideWhetherAnUpdateIsDue) {
  const struct {
    const char *local, *server;
    int order;
    bool due;
  } cases[] = {
      {"1.0.0.p.c.3;15", "1.0.0.p.c.3;15", 1, false},
      {"1.0.0.p.c.3;15", "1.0.0.p.c.3;16", 1, true},
      {"1.0.0.p.c.3;15", "1.0.0.p.c.3;14", 1, true},
      {"1.0.1.p.c.3;15", "1.0.0.p.c.3;16", 2, false},
      {"1.0.0.p.c.3;15", "1.0.0.p.c.4;15", 0, false},
      {"1.0.0.p.c.3;15", "1.0.0.p.c.4;16", 0, true},
      {"1.0.0.p.c.9;5", "1.0.0.p.c.10;6", 2, false},
      {"a;b;15", "a;c;15", 0, false},
      {"1.0.0.p.c.3;15", "", 2, false},
  };
  for (const auto& [local, server, order, due] : cases) {
    version_._SetVersion(local);
    version_.GetServerFullVersion() = server;
    EXPECT_EQ(version_.CheckGameVersion(), order) << local << " " << server;
    EXPECT_EQ(ResourceManager().CheckUpdate(), due) << local << " " << server;
  }
}

TEST_F(Versions, SplitIntoCompanyPlatformChannelAndVersion) {
  const std::pair<const char*, const char*> cases[] = {
      {"1.0.0.p.c.3;15", "1.0.0|p|c|3"},
      {"1.0.0.p.c.3.2;15", "1.0.0|p|c|3.2"},
      {"1.0.0.p;15", "1.0.0|p;15|p;15|p"},
      {"abc;15", "abc;15|abc;15|abc;15|abc"},
  };
  for (const auto& [full, parts] : cases) {
    version_._SetVersion(full);
    EXPECT_EQ(version_.GetCompanyName() + "|" + version_.GetPlatformName() + "|" + version_.GetChannelName() +
                  "|" + version_.GetVersion(),
              parts);
  }
}

TEST_F(Versions, ANewerPackageDiscardsTheDownloadsOnceAndAnEqualOneKeepsThem) {
  const FileSet files{{"a.txt", "a"}, {"deep/er/b.txt", "b"}};
  serve(files);
  ASSERT_EQ(update(), Report::kSuccess);

  writeFiles(package_.path(), {{"config/resource.ver", "17"}});
  EXPECT_EQ(restart(), kNewVersion);
  EXPECT_EQ(downloaded(), files);

  writeFiles(package_.path(), {{"config/resource.ver", "18"}});
  EXPECT_EQ(restart(), "1.0.0.p.c.3;18");
  EXPECT_TRUE(std::filesystem::is_empty(downloads()));

  writeFiles(downloads(), files);
  restart();
  EXPECT_EQ(downloaded(), files);
}

TEST_F(Versions, ADownloadedVersionFileDoesNotMakeAnUnfinishedUpdateLookDone) {
  serve({{"resource.ver", "17"}, {"z.txt", "z"}});
  server_.addFault({.pathPart = "z.txt", .status = 500}, 7);
  ASSERT_EQ(update(), "download z.txt failed!");
  EXPECT_EQ(restart(), kOldVersion);
}

TEST_F(Versions, ANewPackageDiscardsAnInterruptedFirstUpdate) {
  serve({{"hero.txt", "old"}, {"z.txt", "z"}});
  server_.addFault({.pathPart = "z.txt", .status = 500}, 7);
  ASSERT_EQ(update(), "download z.txt failed!");
  restart();
  ASSERT_TRUE(downloaded().contains("hero.txt"));
  writeFiles(package_.path(), {{"config/resource.ver", "18"}});
  restart();
  EXPECT_TRUE(std::filesystem::is_empty(downloads()));
}

TEST_F(Versions, EmptyingAFolderFollowsNoLinkOutOfIt) {
  writeFiles(downloads(), {{"a/b.txt", "b"}});
  std::filesystem::create_directory_symlink(package_.path(), downloads() + "link");
  EXPECT_TRUE(ResourceManager::RemoveTemRes(downloads().c_str()));
  EXPECT_TRUE(std::filesystem::is_empty(downloads()));
  EXPECT_EQ(readFiles(package_.path()).size(), 2u);
  EXPECT_FALSE(ResourceManager::RemoveTemRes((downloads() + "none").c_str()));
}

}  // namespace
}  // namespace game
