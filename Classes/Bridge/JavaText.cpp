/*
 * Converts texts between UTF-8 and Java's UTF-16, by hand on the way out and through code_convert
 * on the way in.
 */
#include "Classes/Bridge/JavaText.h"

#include "Classes/Util/Charset.h"
#include "engine/base/Utf8.h"

namespace game {
namespace {

// A character beyond the first plane is a pair of surrogates with ten of its bits in each.
constexpr char32_t kFirstPaired = 0x10000;
constexpr char16_t kHighSurrogate = 0xD800, kLowSurrogate = 0xDC00;
constexpr int kSurrogateBits = 10;
// A lone unit needs up to three bytes, a pair only four for its two units.
constexpr size_t kMostBytesPerUnit = 3;

}  // namespace

jstring toJava(JNIEnv* env, std::string_view utf8) {
  std::u16string units;
  for (size_t position = 0; position < utf8.size();) {
    const char32_t character = engine::utf8::next(utf8, position);
    if (character < kFirstPaired) {
      units += static_cast<char16_t>(character);
    } else {
      // U+1F600 becomes 0xD83D and 0xDE00. The low half needs no subtraction, as 0x10000 is a
      // multiple of 1024.
      units += static_cast<char16_t>(kHighSurrogate + ((character - kFirstPaired) >> kSurrogateBits));
      units += static_cast<char16_t>(kLowSurrogate + character % (1 << kSurrogateBits));
    }
  }
  return env->NewString(reinterpret_cast<const jchar*>(units.data()), static_cast<jsize>(units.size()));
}

std::string fromJava(JNIEnv* env, jstring text) {
  if (!text) return "";
  const jsize length = env->GetStringLength(text);
  std::u16string units(length, 0);
  env->GetStringRegion(text, 0, length, reinterpret_cast<jchar*>(units.data()));
  std::string utf8(units.size() * kMostBytesPerUnit + 1, '\0');
  code_convert("UTF-16LE", "UTF-8", reinterpret_cast<const char*>(units.data()), units.size() * sizeof(jchar),
               utf8.data(), utf8.size());
  // Cuts off the unused zero bytes; a zero character within the text would end it too.
  return utf8.c_str();
}

}  // namespace game
