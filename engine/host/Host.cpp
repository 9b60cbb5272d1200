/*
 * Hands http and https addresses to the host's browser and logs the refusal of others.
 */
#include "engine/host/Host.h"

#include <strings.h>

#include <algorithm>

#include "engine/base/Log.h"

namespace engine {
namespace {

bool hasScheme(std::string_view address, std::string_view scheme) {
  // An address that is nothing but the scheme is refused as well.
  return address.size() > scheme.size() && strncasecmp(address.data(), scheme.data(), scheme.size()) == 0;
}

}  // namespace

bool isWebAddress(std::string_view address) {
  // Unsigned, since the bytes of UTF-8 characters could otherwise be negative and count as control
  // characters.
  const auto isBlankOrControl = [](unsigned char c) { return c <= ' ' || c == '\x7f'; };
  return (hasScheme(address, "http://") || hasScheme(address, "https://")) &&
         std::none_of(address.begin(), address.end(), isBlankOrControl);
}

bool Host::openAddress(std::string_view address) {
  const std::string text(address);
  if (isWebAddress(address)) return browse(text);
  log(LogLevel::Warning, "host", "not opened, since it is no http or https address: %s", text.c_str());
  return false;
}

}  // namespace engine
