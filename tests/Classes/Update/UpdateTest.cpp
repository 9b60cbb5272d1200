/*
 * Checks the updater from end to end: what it requests, what it stores, how it reports and where
 * it resumes after a failure. Tests put files on the server, inject faults into its replies, run
 * an update or a full download, and compare the folder, the version, the log and the request list
 * with what they expect. Many run twice on the same folder, because the second run shows what the
 * first one left behind. Injected faults are used up by requests, so their number decides which
 * attempt succeeds.
 */
#include <zlib.h>

#include "Classes/Util/MD5.h"
#include "engine/base/Files.h"
#include "net/NetworkManager.h"
#include "tests/Classes/Update/Installation.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using Update = Installation;
using FullDownload = Installation;

constexpr int kAttempts = 7;
const std::string kListHeader = "Id,Name,Md5,FileSize\n";
const FileSet kThreeFiles{{"a.txt", "1"}, {"iphone/ui/b.png", "2"}, {"z.txt", "3"}};

uint32_t requestTimeout() { return net::NetworkManager::Instance().GetServiceUnreacherableDuration(); }

std::string packed(const std::string& bytes) {
  // compress() takes the capacity in `size` and leaves the real length there, hence the cut at the
  // end.
  uLongf size = compressBound(bytes.size());
  std::string stream(size, 0);
  compress(reinterpret_cast<Bytef*>(stream.data()), &size, reinterpret_cast<const Bytef*>(bytes.data()),
           bytes.size());
  return stream.substr(0, size);
}

TEST_F(Update, InstallsTheServersFilesAndTheNextStartHasNothingToDo) {
  serve(kThreeFiles);
  writeFiles(package_.path(), {{"a.txt", "packaged"}});
  EXPECT_EQ(update(), Report::kSuccess);
  EXPECT_EQ(downloaded(), kThreeFiles);
  // The packaged file of the same name is still there, but the download is found first.
  EXPECT_EQ(engine::files().read("a.txt"), "1");
  // One of three files is 33 percent, two are 66: fractions are dropped.
  EXPECT_THAT(percents_, ElementsAre(33, 66, 100));
  EXPECT_EQ(requestTimeout(), 10000u);
  EXPECT_TRUE(version_.CheckCompleteVersion());

  // The second update finds the versions equal. The four requests below all belong to the first,
  // so it didn't even ask for a list.
  EXPECT_EQ(update(), kNoList);
  EXPECT_THAT(server_.requests(), ElementsAre("/_res/p/c/3.0/Md5List/DiffMd5List/DiffMd5List_15.17.csv",
                                              "/_res/p/c/3.0/Resource_Zip/a.txt.dat",
                                              "/_res/p/c/3.0/Resource_Zip/iphone/ui/b.png.dat",
                                              "/_res/p/c/3.0/Resource_Zip/z.txt.dat"));
  EXPECT_THAT(log_.lines(engine::LogLevel::Warning), IsEmpty());
}

TEST_F(Update, BringsEmptyFilesAndOddNamesToo) {
  // Characters with a meaning of their own in a URL, dots that don't lead to a parent folder,
  // letters beyond ASCII and a long name, all with empty contents.
  const FileSet files{{"50% #1?.txt", ""}, {"a..b/..c", ""}, {"图/城.png", ""}, {std::string(200, 'n'), ""}};
  serve(files);
  EXPECT_EQ(update(), Report::kSuccess);
  EXPECT_EQ(downloaded(), files);
  EXPECT_THAT(percents_, ElementsAre(25, 50, 75, 100));
}

TEST_F(Update, AFileGetsSevenAttemptsAndTheNextStartFetchesOnlyTheRest) {
  serve(kThreeFiles);
  for (const peer::HttpFault& fault :
       {peer::HttpFault{.pathPart = "b.png", .status = 500},
        peer::HttpFault{.pathPart = "b.png", .corrupted = true},
        peer::HttpFault{.pathPart = "b.png", .body = packed("unpacks, but is another")},
        peer::HttpFault{.pathPart = "b.png", .cut = true}}) {
    // Each fault starts from a clean device, so the files of the previous round can't help.
    ResourceManager::RemoveTemRes(home_.path().c_str());
    writeFiles(downloads(), {{"iphone/ui/b.png", "old"}});
    log_.clear();

    // 13 faults: the first update spends seven and fails, the second spends the other six and
    // succeeds with its seventh attempt.
    server_.addFault(fault, 2 * kAttempts - 1);
    EXPECT_EQ(update(), "download iphone/ui/b.png failed!");
    EXPECT_EQ(log_.count("retry download iphone/ui/b.png.dat ......."), kAttempts - 1);
    EXPECT_EQ(downloaded()["iphone/ui/b.png"], "old");
    // The resume file names just the finished file. Its digest is that of the packed bytes, its
    // size that of the unpacked ones.
    EXPECT_EQ(downloaded()["savemd5list.dat"], "1,a.txt," + MD5(packed("1")).ToString() + ",1\n");
    // A failure leaves the timeout at 50000, whereas a success or a stop brings it back to 10000.
    EXPECT_EQ(requestTimeout(), 50000u);
    EXPECT_EQ(restart(), kOldVersion);

    EXPECT_EQ(update(), Report::kSuccess);
    EXPECT_EQ(downloaded(), kThreeFiles);
    // Counted over both updates: the second one skips the finished file.
    EXPECT_EQ(log_.count("begin download a.txt.dat"), 1);
    // The percentages of an update count the files still to fetch, here two.
    EXPECT_THAT(percents_, ElementsAre(50, 100));
  }
}

TEST_F(Update, AListThatIsNotWholeLeavesTheVersionAlone) {
  serve(kThreeFiles);
  // The faults name no path, so they hit the first request, which is for the list. Some bodies
  // resemble one: "Dear guest, sign in, pay, and surf." has four fields like a real row, but the
  // header is missing.
  for (const peer::HttpFault& fault :
       {peer::HttpFault{.status = 404}, peer::HttpFault{.status = 204}, peer::HttpFault{.cut = true},
        peer::HttpFault{.body = kListHeader + "1,\"a.txt,0,1\n"},
        peer::HttpFault{.body = "<html>\n<p>Sign in to this network</p>\n</html>\n"},
        peer::HttpFault{.body = "<html><p>Sign in to this network</p></html>"},
        peer::HttpFault{.body = "Dear guest, sign in, pay, and surf."},
        peer::HttpFault{.body = "Dear guest,\nsign in, pay, surf, and enjoy.\n"},
        peer::HttpFault{.body = ""}}) {
    server_.addFault(fault, 1);
    EXPECT_EQ(update(), kNoList) << fault.status << fault.body.value_or("");
    EXPECT_EQ(restart(), kOldVersion);
  }
}

TEST_F(Update, AListWithoutRowsMeansThatNothingChanged) {
  // Unlike an empty body, the bare header is a valid list, so the version moves on without a
  // single transfer.
  server_.addFault({.body = kListHeader}, 1);
  EXPECT_EQ(update(), Report::kSuccess);
  EXPECT_THAT(percents_, IsEmpty());
  EXPECT_EQ(restart(), kNewVersion);
}

TEST_F(Update, WhatCannotBeStoredSafelyFailsAndWritesNothing) {
  const std::string body = packed("payload");
  // Digests match what is served, so a refusal has to come from the name, the size or the
  // unpacking. The last body, for example, unpacks to 262152 bytes where its row promises 7.
  const struct {
    std::string name, body;
    int size;
  } cases[] = {
      {"../out.txt", body, 7},
      {"a/../../out.txt", body, 7},
      {"a/..", body, 7},
      {home_.path() + "out.txt", body, 7},
      {"negative", body, -262140},
      {"huge", body, INT_MAX},
      {"folder/", body, 7},
      {"not-packed", "payload", 7},
      {"swollen", packed(std::string(262144 + 8, 0)), 7},
  };
  for (const auto& [name, served, size] : cases) {
    server_.mend();
    const std::string row = "1," + name + "," + MD5(served).ToString() + "," + std::to_string(size) + "\n";
    server_.addFault({.pathPart = ".csv", .body = kListHeader + row}, 1);
    server_.addFault({.pathPart = ".dat", .body = served}, kAttempts);
    EXPECT_EQ(update(), "download " + name + " failed!");
    // Looks at the whole home folder, because "../out.txt" would land there, beside the downloads.
    EXPECT_THAT(readFiles(home_.path()), testing::ElementsAre(testing::Key("package.ver"))) << name;
  }
}

TEST_F(Update, TheResumeFileCountsOnlyForWhatIsReallyThere) {
  // Equal contents give all six files the same digest, so one value fits every line of the resume
  // file.
  serve({{"a", "1"}, {"b", "1"}, {"c", "1"}, {"d", "1"}, {"e", "1"}, {"f", "1"}});
  const std::string digest = MD5(packed("1")).ToString();
  const std::string lines = "90,a," + digest + ",1\n" +  // under another id
                            "2,b," + digest + ",1\n" +   // but the file is gone
                            "3,c," + digest + ",1\n91,c,other,1\n" + "4,d," + digest + ",2\n" + "5,e,12";
  // Only "a" is complete. "b" has a line but no file, "c" has other contents, "d" has the wrong
  // size in its line, and the line of "e" breaks off.
  writeFiles(downloads(), {{"savemd5list.dat", lines}, {"a", "1"}, {"c", "?"}, {"d", "?"}, {"e", "?"}});
  // The last file fails, so the second update has to rely on the resume file that the first one
  // wrote. That is why the counts below are 1 and not 2.
  server_.addFault({.pathPart = "/f.dat", .status = 500}, kAttempts);
  EXPECT_EQ(update(), "download f failed!");
  EXPECT_EQ(update(), Report::kSuccess);

  EXPECT_EQ(requestsFor("/a.dat"), 0);
  for (const char* path : {"/b.dat", "/c.dat", "/d.dat", "/e.dat"}) EXPECT_EQ(requestsFor(path), 1) << path;
}

TEST_F(Update, AServerThatGoesAwayIsReportedAndItsReturnGoesOnFromThere) {
  serve(kThreeFiles);
  struct : Report {
    // Runs after the first file, so the server vanishes between a.txt and b.png.
    void onProgress(int) override { server->setAway(true); }
    peer::HttpServer* server;
  } report;
  report.server = &server_;
  // Takes the steps of update() one by one, since outcomeOf() would put its own report in place of
  // this one.
  restart();
  ASSERT_TRUE(manager_->UpdateMd5List());
  manager_->setDelegate(&report);
  std::future<std::string> ending = report.ending.get_future();
  manager_->StartUpdateAll();
  EXPECT_EQ(ending.get(), "download iphone/ui/b.png failed!");
  // While the server is away, not even the list arrives.
  EXPECT_EQ(update(), kNoList);

  server_.setAway(false);
  EXPECT_EQ(update(), Report::kSuccess);
  EXPECT_EQ(downloaded(), kThreeFiles);
  EXPECT_EQ(requestsFor("a.txt"), 1);
}

TEST_F(Update, AStopBreaksOffAHangingTransferAndNothingIsReportedAfterIt) {
  using namespace std::chrono_literals;
  serve(kThreeFiles);
  server_.addFault({.pathPart = "b.png", .delay = 60s}, 1);
  restart();
  ASSERT_TRUE(manager_->UpdateMd5List());
  auto report = std::make_unique<Report>();
  std::future<std::string> ending = report->ending.get_future();
  manager_->setDelegate(report.get());
  manager_->StartUpdateAll();
  while (requestsFor("b.png") == 0) std::this_thread::yield();

  const auto asked = std::chrono::steady_clock::now();
  // The server has seen the request by now, so this interrupts a transfer that would otherwise
  // hang for 60 seconds.
  manager_->Stop();
  EXPECT_LT(std::chrono::steady_clock::now() - asked, 10s);
  // A timeout here means that neither an error nor a success was reported.
  EXPECT_EQ(ending.wait_for(0s), std::future_status::timeout);
  EXPECT_EQ(requestTimeout(), 10000u);
  // The manager outlives its delegate here, so a late call would reach a destroyed object.
  report.reset();

  // The same manager, as after a new sign-in.
  EXPECT_EQ(outcomeOf([&] { manager_->StartUpdateAll(); }), Report::kSuccess);
  EXPECT_EQ(downloaded(), kThreeFiles);
}

TEST_F(Update, AWorkerWithoutItsListSaysSo) {
  // A new manager has fetched neither list yet.
  restart();
  EXPECT_EQ(outcomeOf([&] { manager_->StartUpdateAll(); }), "m_pMd5List is null!");
  EXPECT_EQ(outcomeOf([&] { manager_->StartDownloadAllFiles(); }), "m_pPackageMd5List is null!");
}

TEST_F(Update, SingleTransfersReachOnlyTheWebAndLeaveNoHalfFile) {
  ResourceManager manager;
  const std::string path = home_.path() + "page";
  std::string text = "kept ";
  // The file exists, so it must be the scheme that is refused, and `text` stays untouched.
  EXPECT_FALSE(manager.DownloadRemoteData(("file://" + package_.path()).c_str(), "game.ver", text));
  server_.addFault({.body = "body"}, 2);
  EXPECT_TRUE(manager.DownloadRemoteData(server_.address().c_str(), "page", text));
  // The reply is appended to what the string already held.
  EXPECT_EQ(text, "kept body");

  EXPECT_TRUE(manager.DownloadRemoteFile(server_.address().c_str(), "page", path.c_str()));
  server_.addFault({.cut = true, .body = "another body"}, 1);
  EXPECT_FALSE(manager.DownloadRemoteFile(server_.address().c_str(), "page", path.c_str()));
  // The cut transfer must leave the earlier file as it was, still with the digest of "body".
  EXPECT_EQ(ResourceManager::GetFileMd5(path.c_str()), MD5("body").ToString());
}

TEST_F(FullDownload, FetchesTheFiveFoldersAcrossAnInterruptionAndLeavesTheVersion) {
  const FileSet art{{"iphone/buffEffect/a", "1"},
                    {"iphone/building/b", "2"},
                    {"iphone/card/c", "3"},
                    {"iphone/hero/d/d", "4"},
                    {"iphone/scene/e", "5"}};
  FileSet all = art;
  // Near misses that must not be fetched: a name that merely begins like a folder, a folder in
  // other case, and a file outside them.
  all.insert({{"iphone/heroes", "x"}, {"iphone/Card/c", "x"}, {"hero.txt", "x"}});
  serve(all);
  server_.addFault({.pathPart = "Retain", .cut = true}, 1);
  EXPECT_EQ(downloadAll(), kNoList);
  EXPECT_FALSE(manager_->CheckDownloadCompleted());

  server_.addFault({.pathPart = "card/c", .corrupted = true}, kAttempts);
  EXPECT_EQ(downloadAll(), "download iphone/card/c failed!");
  // A full download counts against all five files, so the next run goes on from 60 instead of
  // starting over.
  EXPECT_THAT(percents_, ElementsAre(20, 40));
  EXPECT_FALSE(manager_->CheckDownloadCompleted());

  EXPECT_EQ(downloadAll(), Report::kSuccess);
  EXPECT_THAT(percents_, ElementsAre(60, 80, 100));
  EXPECT_TRUE(manager_->CheckDownloadCompleted());
  // Three runs but two requests: the first list was cut off, and the third run reused the one that
  // the second had stored.
  EXPECT_EQ(requestsFor("/_res/p/c/3.0/Md5List/RetainMd5List_15.csv"), 2);
  EXPECT_EQ(requestTimeout(), 10000u);
  EXPECT_EQ(restart(), kOldVersion);

  FileSet stored = downloaded();
  EXPECT_EQ(stored["allmd5list.dat"], stored["saveallmd5list.dat"]);
  std::erase_if(stored, [](const auto& file) { return file.first.ends_with("md5list.dat"); });
  EXPECT_EQ(stored, art);

  // Completeness depends on the files themselves, not just on the two matching lists.
  std::filesystem::remove(downloads() + "iphone/scene/e");
  EXPECT_FALSE(manager_->CheckDownloadCompleted());
}

}  // namespace
}  // namespace game
