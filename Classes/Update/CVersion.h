#pragma once

#include <string>

namespace game {

// Which version is installed and which one the server offers. A full version reads
// "1.0.0.platform.channel.3;15": the game part, then the resource version. All are compared as bytes.
class CVersion {
 public:
  enum GameVersionOrder { kServerHigher = 0, kSameGame = 1, kServerLower = 2 };

  static CVersion* GetSingletonPtr();

  // Takes the version that the last update saved, or the package's if that is newer; a newer package also
  // discards everything downloaded.
  void initVer();
  void _SetVersion(const std::string& full);

  const std::string& GetLocalFullVersion() const { return localFull_; }
  // The boot writes the directory's answer here.
  std::string& GetServerFullVersion() { return serverFull_; }
  const std::string& GetCompanyName() const { return company_; }
  const std::string& GetPlatformName() const { return platform_; }
  const std::string& GetChannelName() const { return channel_; }
  const std::string& GetVersion() const { return version_; }

  // The halves of the local full version.
  std::string GetGameVer() const;
  std::string GetResourceVer() const;
  std::string GetServerResourceVer() const;

  GameVersionOrder CheckGameVersion() const;
  // Both are true for equal versions.
  bool CheckResVersion() const;
  bool CheckCompleteVersion() const { return localFull_ == serverFull_; }

  std::string GenMd5DiffListFileName() const;
  std::string GenAllFileMd5ListName() const;

  // Makes the server's version the local one, for later starts too. False when it could not be saved for
  // them.
  bool SaveGameVerToTemDir();

 private:
  std::string localFull_;
  std::string serverFull_;
  std::string company_;
  std::string platform_;
  std::string channel_;
  std::string version_;
};

}  // namespace game
