// Updates on a device that fails: a full disk, a killed process.
#include <fcntl.h>
#include <sched.h>
#include <spawn.h>
#include <sys/mount.h>
#include <sys/resource.h>
#include <sys/wait.h>

#include <csignal>
#include <random>

#include "tests/Classes/Update/Installation.h"

namespace game {
namespace {

using Crash = Installation;

// Leaves little room in a folder: a small file system that only this process sees, or, where it may mount
// none, a limit on the size of its files.
class SmallDisk {
 public:
  SmallDisk(std::string folder, size_t bytes) : folder_(std::move(folder)) {
    const std::string size = "size=" + std::to_string(bytes);
    // The order matters: the process first gets its own mount namespace, then cuts its mounts off
    // from the parent's, and only then mounts. Without the middle step a shared root could pass
    // the small disk on to the rest of the system. If any step fails, the size limit takes over.
    isMounted_ = unshare(CLONE_NEWNS) == 0 &&
                 mount(nullptr, "/", nullptr, MS_REC | MS_PRIVATE, nullptr) == 0 &&
                 mount("small", folder_.c_str(), "tmpfs", 0, size.c_str()) == 0;
    getrlimit(RLIMIT_FSIZE, &usualLimit_);
    if (isMounted_) return;
    // Growing a file past the limit raises this signal, which by default ends the process.
    // Ignored, it leaves a plain write error.
    std::signal(SIGXFSZ, SIG_IGN);
    // The hard limit stays as it was, because an unprivileged process may raise its soft limit
    // again only up to there.
    const rlimit limit{bytes, usualLimit_.rlim_max};
    setrlimit(RLIMIT_FSIZE, &limit);
  }
  ~SmallDisk() {
    if (isMounted_) umount2(folder_.c_str(), MNT_DETACH);
  }

  void makeRoom() {
    // A remount keeps the files already on the disk.
    if (isMounted_) mount("small", folder_.c_str(), "tmpfs", MS_REMOUNT, "size=16m");
    setrlimit(RLIMIT_FSIZE, &usualLimit_);
  }

 private:
  std::string folder_;
  bool isMounted_;
  rlimit usualLimit_;
};

TEST_F(Crash, AFullDiskIsReportedKeepsTheOldFileAndRoomLetsTheUpdateGoOn) {
  // Only "big" exceeds the 65536 bytes, and as noise it doesn't shrink when packed.
  const FileSet files{{"a", noise(1000, 1)}, {"big", noise(200'000, 2)}, {"c", noise(1000, 3)}};
  serve(files);
  SmallDisk disk(home_.path(), 64 << 10);
  // Has to follow the mount, which would hide anything written to the folder before.
  writeFiles(downloads(), {{"big", "old"}});

  EXPECT_EQ(update(), "download big failed!");
  EXPECT_GT(log_.count("can't write"), 0);
  EXPECT_EQ(downloaded()["big"], "old");
  EXPECT_FALSE(downloaded().contains("Tem_big"));
  EXPECT_EQ(restart(), kOldVersion);

  disk.makeRoom();
  EXPECT_EQ(update(), Report::kSuccess);
  EXPECT_TRUE(downloaded() == files);
}

// The program of UpdateClient.cpp, killed at the end of this object's life.
class Client {
 public:
  explicit Client(std::vector<std::string> arguments) {
    std::string program = std::filesystem::read_symlink("/proc/self/exe").replace_filename("update_client");
    std::vector<char*> argv{program.data()};
    // The pointers refer to `program` and `arguments`, which outlive the spawn call.
    for (std::string& argument : arguments) argv.push_back(argument.data());
    argv.push_back(nullptr);

    int ends[2];
    // The child keeps just the copy on its standard output, since dup2 clears the close-on-exec
    // flag there. With the parent's writing end closed below, the client's death ends the stream,
    // and a waiting read returns instead of hanging.
    if (pipe2(ends, O_CLOEXEC) != 0) throw std::runtime_error("no pipe");
    ticks_ = ends[0];
    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    posix_spawn_file_actions_adddup2(&actions, ends[1], STDOUT_FILENO);
    const int error = posix_spawn(&id_, program.c_str(), &actions, nullptr, argv.data(), environ);
    posix_spawn_file_actions_destroy(&actions);
    close(ends[1]);
    if (error) throw std::runtime_error("can't start " + program);
  }
  ~Client() {
    // SIGKILL can't be caught, so the client gets no chance to tidy up. Waiting for it ensures
    // that it has stopped writing before anyone looks at its files.
    kill(id_, SIGKILL);
    waitpid(id_, nullptr, 0);
    close(ticks_);
  }

  bool awaitTick() const {
    char tick;
    return read(ticks_, &tick, 1) == 1;
  }

 private:
  pid_t id_;
  int ticks_;
};

TEST_F(Crash, KilledAtFiftyRandomMomentsItEndsWithExactlyTheServersFiles) {
  constexpr int kKills = 50, kFiles = 8;
  constexpr int kMostMicrosecondsAfterTick = 3000;
  FileSet oldFiles, newFiles;
  for (int i = 0; i < kFiles; ++i) {
    const std::string name = "folder" + std::to_string(i % 3) + "/file" + std::to_string(i);
    // Quick to fetch and long to write, so that many kills fall into the writing.
    newFiles[name] = noise(1000, i) + std::string(100'000 * i, 'n');
    if (i % 2) oldFiles[name] = "old";
  }
  serve(newFiles);

  std::mt19937 random(1);
  int unfinished = 0, whileWriting = 0;
  for (int round = 0; round < kKills; ++round) {
    SCOPED_TRACE(round);
    ResourceManager::RemoveTemRes(home_.path().c_str());
    writeFiles(downloads(), oldFiles);
    {
      const Client client({package_.path(), home_.path(), server_.address(), kNewVersion});
      // Waits for 1 to 9 ticks: one from the start and one for each of the eight files. Ticks stay
      // readable in the pipe even if the client has already finished.
      for (int ticks = 1 + random() % (kFiles + 1); ticks > 0; --ticks) ASSERT_TRUE(client.awaitTick());
      std::this_thread::sleep_for(std::chrono::microseconds(random() % kMostMicrosecondsAfterTick));
    }

    FileSet left = downloaded();
    for (const auto& [name, bytes] : newFiles) {
      // A file may be new or old, but never a mixture; it may be missing only if there was no old
      // one.
      const bool isWhole =
          left.contains(name) ? left[name] == bytes || left[name] == "old" : !oldFiles.contains(name);
      ASSERT_TRUE(isWhole) << name;
    }
    whileWriting += std::ranges::any_of(
        left, [](const auto& file) { return file.first.find("Tem_") != std::string::npos; });
    // A kill that came after the new version was recorded leaves nothing to update.
    if (restart() == kOldVersion) {
      ++unfinished;
      ASSERT_EQ(update(), Report::kSuccess);
    }
    ASSERT_TRUE(downloaded() == newFiles);
    ASSERT_EQ(restart(), kNewVersion);
  }
  std::printf("%d kills left the update unfinished, %d of them in the middle of a file\n", unfinished,
              whileWriting);
  // Guards the test itself: if every kill came too late, nothing would have been tried.
  EXPECT_GT(unfinished, 0);
}

}  // namespace
}  // namespace game
