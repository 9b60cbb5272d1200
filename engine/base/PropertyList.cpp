#include "engine/base/PropertyList.h"

#include <tinyxml2.h>

#include <algorithm>
#include <charconv>
#include <cmath>

#include "engine/base/Files.h"

namespace engine {
namespace {

// Blanks and control characters are written as numbers: a reader may trim or change them otherwise.
void appendElement(std::string& xml, std::string_view name, std::string_view text) {
  xml.append("<").append(name).append(">");
  for (const char c : text) {
    if (static_cast<unsigned char>(c) <= ' ' || c == '<' || c == '>' || c == '&')
      xml.append("&#").append(std::to_string(c)).append(";");
    else
      xml += c;
  }
  xml.append("</").append(name).append(">");
}

std::string_view trimmed(std::string_view text) {
  constexpr std::string_view kBlanks = " \t\r\n";
  text.remove_prefix(std::min(text.size(), text.find_first_not_of(kBlanks)));
  return text.substr(0, text.find_last_not_of(kBlanks) + 1);
}

template <class Number>
std::optional<Number> parseNumber(std::string_view text) {
  text = trimmed(text);
  Number number{};
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  if (error != std::errc() || end != text.data() + text.size() || !std::isfinite(number)) return std::nullopt;
  return number;
}

std::string textOf(const tinyxml2::XMLElement& element) { return element.GetText() ? element.GetText() : ""; }

}  // namespace

// The XML parser limits how deep elements nest, and so this recursion.
class PropertyReader {
 public:
  static std::optional<Property> read(const tinyxml2::XMLElement* element) {
    using Kind = Property::Kind;
    if (!element) return std::nullopt;
    const std::string_view name = element->Name();
    if (name == "dict") return readItems(*element, Kind::Dictionary);
    if (name == "array") return readItems(*element, Kind::Array);
    if (name == "true" || name == "false") return Property::ofFlag(name == "true");
    const std::string text = textOf(*element);
    if (name == "string") return Property::ofText(text);
    if (name == "integer" && parseNumber<int64_t>(text))
      return Property(Kind::Integer, std::string(trimmed(text)));
    if (name == "real" && parseNumber<double>(text)) return Property(Kind::Real, std::string(trimmed(text)));
    return std::nullopt;
  }

 private:
  static std::optional<Property> readItems(const tinyxml2::XMLElement& element, Property::Kind kind) {
    Property list(kind, "");
    for (const auto* child = element.FirstChildElement(); child; child = child->NextSiblingElement()) {
      if (kind == Property::Kind::Dictionary) {
        if (std::string_view(child->Name()) != "key") return std::nullopt;
        list.keys_.push_back(textOf(*child));
        child = child->NextSiblingElement();
      }
      std::optional<Property> item = read(child);
      if (!item) return std::nullopt;
      list.items_.push_back(std::move(*item));
    }
    return list;
  }
};

Property Property::ofText(std::string text) { return {Kind::Text, std::move(text)}; }

Property Property::ofInteger(int64_t number) { return {Kind::Integer, std::to_string(number)}; }

Property Property::ofReal(double number) {
  char digits[32];
  char* const end = std::to_chars(digits, std::end(digits), std::isfinite(number) ? number : 0).ptr;
  return {Kind::Real, std::string(digits, end)};
}

Property Property::ofFlag(bool flag) { return {Kind::Flag, flag ? "true" : "false"}; }

Property Property::emptyDictionary() { return {Kind::Dictionary, ""}; }

std::optional<Property> Property::parse(std::string_view xml) {
  tinyxml2::XMLDocument document;
  if (xml.empty() || document.Parse(xml.data(), xml.size()) != tinyxml2::XML_SUCCESS) return std::nullopt;
  const tinyxml2::XMLElement* root = document.FirstChildElement("plist");
  return PropertyReader::read(root ? root->FirstChildElement() : nullptr);
}

std::optional<Property> Property::read(std::string_view name) {
  const std::optional<std::string> xml = files().read(name);
  std::optional<Property> list = xml ? parse(*xml) : std::nullopt;
  if (!list) reportBadFile(name, xml ? "not a property list" : "missing");
  return list;
}

std::string Property::toXml() const {
  std::string xml = "<plist>";
  appendXml(xml);
  return xml + "</plist>\n";
}

void Property::appendXml(std::string& xml) const {
  switch (kind_) {
    case Kind::Absent:
    case Kind::Text:
      return appendElement(xml, "string", text_);
    case Kind::Integer:
      return appendElement(xml, "integer", text_);
    case Kind::Real:
      return appendElement(xml, "real", text_);
    case Kind::Flag:
      xml.append("<").append(text_).append("/>");
      return;
    case Kind::Array:
    case Kind::Dictionary:
      xml += kind_ == Kind::Array ? "<array>\n" : "<dict>\n";
      for (size_t i = 0; i < items_.size(); ++i) {
        if (kind_ == Kind::Dictionary) appendElement(xml, "key", keys_[i]);
        items_[i].appendXml(xml);
        xml += '\n';
      }
      xml += kind_ == Kind::Array ? "</array>" : "</dict>";
  }
}

int64_t Property::integer() const {
  constexpr double kLargest = 9e18;
  return parseNumber<int64_t>(text_).value_or(static_cast<int64_t>(std::clamp(real(), -kLargest, kLargest)));
}

double Property::real() const { return text_ == "true" ? 1 : parseNumber<double>(text_).value_or(0); }

bool Property::flag() const { return real() != 0; }

const Property& Property::operator[](std::string_view key) const {
  static const auto* const absent = new Property;
  // Of two equal keys the later one holds.
  const auto found = std::find(keys_.rbegin(), keys_.rend(), key);
  return found == keys_.rend() ? *absent : items_[keys_.rend() - found - 1];
}

void Property::set(std::string_view key, Property value) {
  if (kind_ != Kind::Dictionary) *this = emptyDictionary();
  erase(key);
  keys_.emplace_back(key);
  items_.push_back(std::move(value));
}

void Property::erase(std::string_view key) {
  for (size_t i = keys_.size(); i-- > 0;) {
    if (keys_[i] != key) continue;
    keys_.erase(keys_.begin() + i);
    items_.erase(items_.begin() + i);
  }
}

}  // namespace engine
