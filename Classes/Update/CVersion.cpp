#include "Classes/Update/CVersion.h"

#include <cstdio>
#include <optional>
#include <string_view>

#include "Classes/Update/DownloadFolder.h"
#include "Classes/Update/ResourceManager.h"
#include "engine/base/Files.h"

namespace game {
namespace {

std::string savedVersionPath() { return engine::files().writableFolder() + "game_tem.ver"; }

// Names the package on top of which the downloads lie, also those of an update that has not ended.
std::string basePackagePath() { return engine::files().writableFolder() + "package.ver"; }

// Never a downloaded copy: one that came early in an update would make the unfinished update look done.
std::string readFromPackage(const std::string& name) {
  const engine::Files& files = engine::files();
  std::vector<std::string> folders = files.searchPaths();
  folders.emplace_back();
  for (const std::string& folder : folders) {
    if (folder.starts_with(downloadPath())) continue;
    const std::string root = folder.starts_with('/') ? "" : files.packageRoot();
    if (std::optional<std::string> bytes = files.read(root + folder + name)) return *bytes;
  }
  engine::reportBadFile(name, "missing in the package");
  return "";
}

// Each half is the whole of a text without ";".
std::string gamePart(const std::string& full) { return full.substr(0, full.rfind(';')); }
std::string resourcePart(const std::string& full) { return full.substr(full.rfind(';') + 1); }

// The text before the next "."; `rest` moves past that, or stays as it is without one.
std::string takeComponent(std::string_view& rest) {
  const size_t dot = rest.find('.');
  const std::string component(rest.substr(0, dot));
  if (dot != rest.npos) rest.remove_prefix(dot + 1);
  return component;
}

}  // namespace

CVersion* CVersion::GetSingletonPtr() {
  static auto* const instance = new CVersion;
  return instance;
}

void CVersion::initVer() {
  const std::string packaged = readFromPackage("game.ver") + ";" + readFromPackage("resource.ver");
  const std::optional<std::string> saved = engine::files().read(savedVersionPath());
  if (saved && packaged <= *saved) return _SetVersion(*saved);
  const std::optional<std::string> base = engine::files().read(basePackagePath());
  if (saved || (base && base != packaged)) {
    ResourceManager::RemoveTemRes(downloadPath().c_str());
    // Last, so that an interrupted removal is repeated, but later downloads are kept.
    std::remove(savedVersionPath().c_str());
  }
  if (base != packaged) replaceFile(basePackagePath(), packaged);
  _SetVersion(packaged);
}

void CVersion::_SetVersion(const std::string& full) {
  constexpr int kDotsInCompany = 2;
  localFull_ = full;
  std::string_view rest = localFull_;
  company_.clear();
  for (int dots = 0; dots < kDotsInCompany && rest.find('.') != rest.npos; ++dots) {
    company_ += takeComponent(rest) + ".";
  }
  company_ += takeComponent(rest);
  platform_ = takeComponent(rest);
  channel_ = takeComponent(rest);
  version_ = rest.substr(0, rest.find(';'));
}

std::string CVersion::GetGameVer() const { return gamePart(localFull_); }
std::string CVersion::GetResourceVer() const { return resourcePart(localFull_); }
std::string CVersion::GetServerResourceVer() const { return resourcePart(serverFull_); }

CVersion::GameVersionOrder CVersion::CheckGameVersion() const {
  const int order = gamePart(serverFull_).compare(GetGameVer());
  if (order == 0) return kSameGame;
  return order < 0 ? kServerLower : kServerHigher;
}

bool CVersion::CheckResVersion() const { return GetResourceVer() == GetServerResourceVer(); }

std::string CVersion::GenMd5DiffListFileName() const {
  return "DiffMd5List_" + GetResourceVer() + "." + GetServerResourceVer() + ".csv";
}

std::string CVersion::GenAllFileMd5ListName() const { return "RetainMd5List_" + GetResourceVer() + ".csv"; }

bool CVersion::SaveGameVerToTemDir() {
  localFull_ = serverFull_;
  return replaceFile(savedVersionPath(), serverFull_);
}

}  // namespace game
