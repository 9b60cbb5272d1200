// Uses any bytes as a format, and as a text to convert, count and cut.
#include <cstdint>
#include <cstdlib>

#include "Classes/Util/Charset.h"
#include "Classes/Util/Format.h"
#include "Classes/Util/InviteCode.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  using namespace game;
  const std::string_view text(reinterpret_cast<const char*>(data), size);
  tryFormat(text, {-7, "text", 1e300, INT64_MIN});
  tryFormat(text, {text, 0.5, 0});

  Utf8ToGBK(GBK2Utf8(text));
  const std::string terminated(text);
  b24toi(terminated.c_str());
  utf8_substr(text, calculateUtf8StringLength(terminated.c_str()) / 2, 3);
  const int half = static_cast<int>(size / 2);
  if (std::ssize(utf8_substr_by_charlength(text, half)) > half || std::ssize(cutGBK(text, half)) > half)
    std::abort();
  return 0;
}
