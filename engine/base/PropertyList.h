#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// One value of a property list: a scalar, an array, or a dictionary that keeps the file's order. Asking for
// what is not there gives an empty value, so look-ups can be chained.
class Property {
 public:
  enum class Kind { Absent, Text, Integer, Real, Flag, Array, Dictionary };

  Property() = default;
  static Property ofText(std::string text);
  static Property ofInteger(int64_t number);
  static Property ofReal(double number);
  static Property ofFlag(bool flag);
  static Property emptyDictionary();

  // Nothing when the text is no property list.
  static std::optional<Property> parse(std::string_view xml);
  // Nothing, and one log line, when the file is missing or damaged.
  static std::optional<Property> read(std::string_view name);
  std::string toXml() const;

  Kind kind() const { return kind_; }
  explicit operator bool() const { return kind_ != Kind::Absent; }

  // Any scalar as text; flags are "true" and "false".
  const std::string& text() const { return text_; }
  int64_t integer() const;
  double real() const;
  bool flag() const;

  // The values of an array or dictionary; `keys()[i]` names `items()[i]` in a dictionary.
  const std::vector<Property>& items() const { return items_; }
  const std::vector<std::string>& keys() const { return keys_; }
  const Property& operator[](std::string_view key) const;
  const std::string& text(std::string_view key) const { return (*this)[key].text(); }

  void set(std::string_view key, Property value);
  void erase(std::string_view key);

  bool operator==(const Property&) const = default;

 private:
  friend class PropertyReader;
  Property(Kind kind, std::string text) : kind_(kind), text_(std::move(text)) {}
  void appendXml(std::string& xml) const;

  Kind kind_ = Kind::Absent;
  std::string text_;
  std::vector<std::string> keys_;
  std::vector<Property> items_;
};

}  // namespace engine
