/*
 * Keeps typed values in one dictionary that is read at first use and written back as a whole.
 * Getters and setters reach it through `values`, which loads it; `set` and `remove` mark it
 * changed only when something really differs, and `flush` then writes the same XML to the main
 * file and its copy. Secrets go the same way as texts, after being sealed by libsodium with a key
 * from a third file.
 */
#include "engine/base/Settings.h"

#include <sodium.h>

#include <optional>
#include <vector>

#include "engine/base/Files.h"
#include "engine/base/Log.h"

namespace engine {
namespace {

constexpr char kSettingsFile[] = "settings.plist";
constexpr char kCopyFile[] = "settings.copy.plist";
constexpr char kKeyFile[] = "settings.key";
constexpr size_t kSealBytes = crypto_secretbox_NONCEBYTES + crypto_secretbox_MACBYTES;

const unsigned char* bytesOf(std::string_view text) {
  return reinterpret_cast<const unsigned char*>(text.data());
}

// Gives the key only when libsodium is ready and the file has exactly the length a secretbox key
// needs; a shorter or longer file counts as no key.
std::optional<std::string> storedKey() {
  if (sodium_init() < 0) return std::nullopt;
  std::optional<std::string> key = files().read(files().writableFolder() + kKeyFile);
  return key && key->size() == crypto_secretbox_KEYBYTES ? key : std::nullopt;
}

std::optional<std::string> storedOrNewKey() {
  if (std::optional<std::string> key = storedKey()) return key;
  std::string key(crypto_secretbox_KEYBYTES, '\0');
  randombytes_buf(key.data(), key.size());
  return files().write(kKeyFile, key, true) ? std::optional(key) : std::nullopt;
}

// `Property::read` logs a line for a missing file, so existence is asked first and a first run
// stays quiet. A list whose top value is no dictionary counts as missing.
std::optional<Property> storedValues(const char* file) {
  const std::string path = files().writableFolder() + file;
  std::optional<Property> values = files().exists(path) ? Property::read(path) : std::nullopt;
  return values && values->kind() == Property::Kind::Dictionary ? values : std::nullopt;
}

}  // namespace

Property& Settings::values() {
  if (!values_) {
    const std::optional<Property> stored = storedValues(kSettingsFile), copy = storedValues(kCopyFile);
    // The main file wins when both can be read. With neither, the empty dictionary is no longer
    // `Absent`, so the files are not read again at the next call.
    values_ = stored ? *stored : copy.value_or(Property::emptyDictionary());
    // Where one is missing or damaged, both are written anew.
    changed_ = stored.has_value() != copy.has_value();
  }
  return values_;
}

Settings::Kind Settings::kind(std::string_view key) { return values()[key].kind(); }

std::string Settings::text(std::string_view key, std::string_view fallback) {
  const Property& value = values()[key];
  // A stored empty text still beats the fallback: the test asks whether the key exists, not what
  // it holds.
  return value ? value.text() : std::string(fallback);
}

int Settings::integer(std::string_view key, int fallback) {
  const Property& value = values()[key];
  return value ? static_cast<int>(value.integer()) : fallback;
}

// The fallback travels through `real` as 1 or 0 and comes back as the same flag.
bool Settings::flag(std::string_view key, bool fallback) { return real(key, fallback) != 0; }

double Settings::real(std::string_view key, double fallback) {
  const Property& value = values()[key];
  return value ? value.real() : fallback;
}

void Settings::set(std::string_view key, Property value) {
  // Equality covers the kind too, so an integer 1 replaces a text "1". This call also loads the
  // dictionary, which has to happen before `values_` is used directly below.
  if (values()[key] == value) return;
  values_.set(key, std::move(value));
  changed_ = true;
}

void Settings::setText(std::string_view key, std::string_view value) {
  set(key, Property::ofText(std::string(value)));
}
void Settings::setInteger(std::string_view key, int value) { set(key, Property::ofInteger(value)); }
void Settings::setFlag(std::string_view key, bool value) { set(key, Property::ofFlag(value)); }
void Settings::setReal(std::string_view key, double value) { set(key, Property::ofReal(value)); }

void Settings::remove(std::string_view key) {
  if (!values()[key]) return;
  values_.erase(key);
  changed_ = true;
}

// A secret is stored as the hexadecimal digits of a nonce followed by the sealed text.
std::string Settings::secret(std::string_view key) {
  const std::string digits = text(key);
  const std::optional<std::string> cipherKey = storedKey();
  std::vector<unsigned char> sealed(digits.size() / 2);
  // Nonce and tag take 24 + 16 = 40 bytes, so fewer than 80 digits, as for a key never set, hold
  // no secret. The check also keeps the subtractions below from wrapping round.
  if (!cipherKey || sealed.size() < kSealBytes ||
      sodium_hex2bin(sealed.data(), sealed.size(), digits.data(), digits.size(), nullptr, nullptr, nullptr) !=
          0)
    return {};
  std::string plain(sealed.size() - kSealBytes, '\0');
  // The tag is checked before anything is decrypted, so another key or altered digits give an
  // empty text, not garbage.
  const bool opened = crypto_secretbox_open_easy(reinterpret_cast<unsigned char*>(plain.data()),
                                                 sealed.data() + crypto_secretbox_NONCEBYTES,
                                                 sealed.size() - crypto_secretbox_NONCEBYTES, sealed.data(),
                                                 bytesOf(*cipherKey)) == 0;
  return opened ? plain : std::string();
}

void Settings::setSecret(std::string_view key, std::string_view value) {
  const std::optional<std::string> cipherKey = storedOrNewKey();
  if (!cipherKey) {
    log(LogLevel::Warning, "engine", "%s: cannot be written, so a secret is not remembered", kKeyFile);
    // Also drops an older secret, which would otherwise be read back in place of the new one.
    return remove(key);
  }
  std::vector<unsigned char> sealed(kSealBytes + value.size());
  // Each sealing needs its own nonce, as two texts sealed with the same key and nonce give away
  // how they differ. So storing the same secret again still counts as a change.
  randombytes_buf(sealed.data(), crypto_secretbox_NONCEBYTES);
  crypto_secretbox_easy(sealed.data() + crypto_secretbox_NONCEBYTES, bytesOf(value), value.size(),
                        sealed.data(), bytesOf(*cipherKey));
  // Two digits a byte and a closing zero: a secret of 5 bytes is sealed into 45 and needs 91
  // characters here.
  std::vector<char> digits(sealed.size() * 2 + 1);
  setText(key, sodium_bin2hex(digits.data(), digits.size(), sealed.data(), sealed.size()));
}

void Settings::flush() {
  if (!changed_) return;
  // After a failure the next change tries again, rather than every step.
  changed_ = false;
  const std::string xml = values_.toXml();
  for (const char* file : {kSettingsFile, kCopyFile})
    if (!files().write(file, xml, true)) reportBadFile(file, "cannot be written");
}

// Changes not yet flushed are lost. The fresh object holds an absent value, which makes `values`
// read again.
void Settings::reload() { *this = Settings(); }

Settings& settings() {
  static auto* const instance = new Settings;
  return *instance;
}

}  // namespace engine
