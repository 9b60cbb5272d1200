#include "host/desktop/platform/PageText.h"

#include <algorithm>
#include <cctype>
#include <charconv>
#include <map>
#include <optional>
#include <set>

#include "Classes/Util/Charset.h"
#include "engine/base/Utf8.h"

namespace desktop {
namespace {

using Names = std::set<std::string_view>;

const Names kHeadings{"h1", "h2", "h3", "h4", "h5", "h6"};
const Names kOtherBlocks{"p", "div", "li", "ul", "ol", "tr", "table", "hr", "pre", "blockquote", "section"};
const Names kUnseen{"script", "style", "title"};

const std::map<std::string_view, std::string_view> kEntities{
    {"lt", "<"},   {"gt", ">"},    {"amp", "&"},   {"quot", "\""}, {"apos", "'"},   {"nbsp", " "},
    {"copy", "©"}, {"ldquo", "“"}, {"rdquo", "”"}, {"mdash", "—"}, {"hellip", "…"}, {"middot", "·"}};
constexpr size_t kLongestEntity = 10;
constexpr std::string_view kByteOrderMark = "\xEF\xBB\xBF";

bool isUtf8(std::string_view text) {
  for (size_t position = 0; position < text.size();) {
    const size_t start = position;
    if (engine::utf8::next(text, position) == engine::utf8::kBroken && position == start + 1) return false;
  }
  return true;
}

// "22478" or "x57CE"
std::optional<std::string> characterOfNumber(std::string_view digits) {
  const bool isHex = digits.starts_with('x') || digits.starts_with('X');
  uint32_t code = 0;
  std::from_chars(digits.data() + isHex, digits.data() + digits.size(), code, isHex ? 16 : 10);
  char utf8[8];
  if (code < ' ' || game::code_convert("WCHAR_T", "UTF-8", reinterpret_cast<const char*>(&code), sizeof code,
                                       utf8, sizeof utf8) != 0) {
    return std::nullopt;
  }
  return utf8;
}

std::optional<std::string> textOfEntity(std::string_view name) {
  if (name.starts_with('#')) return characterOfNumber(name.substr(1));
  const auto known = kEntities.find(name);
  if (known == kEntities.end()) return std::nullopt;
  return std::string(known->second);
}

class PageReader {
 public:
  explicit PageReader(std::string html) : html_(std::move(html)), lowerCase_(html_) {
    for (char& letter : lowerCase_)
      letter = static_cast<char>(std::tolower(static_cast<unsigned char>(letter)));
  }

  std::vector<TextBlock> read() && {
    if (isAt(kByteOrderMark)) position_ += kByteOrderMark.size();
    while (position_ < html_.size()) {
      if (isAt("<!--")) {
        skipPast("-->");
      } else if (isAtTag()) {
        readTag();
      } else if (!readEntity()) {
        addByte(html_[position_++]);
      }
    }
    beginBlock(TextBlock::Paragraph);
    return std::move(blocks_);
  }

 private:
  std::string_view rest() const { return std::string_view(lowerCase_).substr(position_); }
  bool isAt(std::string_view text) const { return rest().starts_with(text); }

  // A "<" before anything else is the sign itself.
  bool isAtTag() const {
    if (!isAt("<")) return false;
    const char next = lowerCase_[position_ + 1];
    return next == '/' || next == '!' || next == '?' || (next >= 'a' && next <= 'z');
  }

  void skipPast(std::string_view mark) {
    const size_t found = lowerCase_.find(mark, position_);
    position_ = found == std::string::npos ? html_.size() : found + mark.size();
  }

  void readTag() {
    const bool closes = isAt("</");
    position_ += closes ? 2 : 1;
    const std::string name(rest().substr(0, rest().find_first_of(" \t\r\n/>")));
    skipPast(">");
    if (kUnseen.contains(name) && !closes) {
      skipPast("</" + name);
      skipPast(">");
    } else if (kHeadings.contains(name)) {
      beginBlock(closes ? TextBlock::Paragraph : TextBlock::Heading);
    } else if (kOtherBlocks.contains(name)) {
      beginBlock(TextBlock::Paragraph);
    } else if (name == "br" && !block_.text.empty()) {
      dropTrailing(" ");
      block_.text += '\n';
    } else if (name == "td" || name == "th") {
      addByte(' ');
    }
  }

  bool readEntity() {
    if (!isAt("&")) return false;
    const size_t end = rest().substr(0, kLongestEntity).find(';');
    const auto text = end == std::string::npos ? std::nullopt : textOfEntity(rest().substr(1, end - 1));
    if (!text) return false;
    block_.text += *text;
    position_ += end + 1;
    return true;
  }

  // Any run of white space is one blank.
  void addByte(char byte) {
    if (static_cast<unsigned char>(byte) > ' ') {
      block_.text += byte;
    } else if (!block_.text.empty() && block_.text.back() != ' ' && block_.text.back() != '\n') {
      block_.text += ' ';
    }
  }

  void dropTrailing(const char* bytes) { block_.text.erase(block_.text.find_last_not_of(bytes) + 1); }

  void beginBlock(TextBlock::Kind kind) {
    dropTrailing(" \n");
    if (!block_.text.empty()) blocks_.push_back(std::move(block_));
    block_ = {kind};
  }

  std::string html_, lowerCase_;
  size_t position_ = 0;
  TextBlock block_{TextBlock::Paragraph};
  std::vector<TextBlock> blocks_;
};

}  // namespace

std::vector<TextBlock> readPage(std::string_view html) {
  const std::string converted = isUtf8(html) ? "" : game::GBK2Utf8(html);
  return PageReader(converted.empty() ? std::string(html) : converted).read();
}

}  // namespace desktop
