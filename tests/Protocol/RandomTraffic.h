#pragma once

#include <google/protobuf/descriptor.h>
#include <google/protobuf/unknown_field_set.h>

#include <random>
#include <string>

namespace net {

// Makes what a broken server might send: noise, damaged bytes, and well-formed records with any values.
class RandomTraffic {
 public:
  size_t below(size_t limit) { return random_() % limit; }

  std::string bytes() {
    std::string bytes(below(below(50) == 0 ? 20000 : 40), 0);
    for (char& byte : bytes) byte = static_cast<char>(random_());
    return bytes;
  }

  // One time in five the bytes stay as they are.
  std::string mutated(std::string original) {
    if (original.empty()) return original;
    const size_t at = below(original.size());
    switch (below(5)) {
      case 0:
        original[at] = static_cast<char>(original[at] ^ (1 << below(8)));
        return original;
      case 1:
        return original.substr(0, at);
      case 2:
        return original.insert(at, bytes());
      case 3:
        return bytes();
      default:
        return original;
    }
  }

  // A complete record of that type, encoded.
  std::string record(const google::protobuf::Descriptor& type, int depth = 0) {
    google::protobuf::UnknownFieldSet fields;
    for (int i = 0; i < type.field_count(); ++i) {
      const Field& field = *type.field(i);
      for (size_t left = occurrences(field, depth); left > 0; --left) add(fields, field, depth);
    }
    std::string encoded;
    fields.SerializeToString(&encoded);
    return encoded;
  }

 private:
  using Field = google::protobuf::FieldDescriptor;
  static constexpr int kDeepestOption = 4;

  size_t occurrences(const Field& field, int depth) {
    if (field.is_required()) return 1;
    if (depth > kDeepestOption) return 0;
    return field.is_repeated() ? below(4) : below(8) > 0;
  }

  uint64_t number() {
    constexpr int64_t kEdges[] = {-1, INT32_MIN, INT32_MAX, INT64_MIN, INT64_MAX};
    return below(4) == 0 ? kEdges[below(std::size(kEdges))] : below(below(2) == 0 ? 20 : 3000);
  }

  void add(google::protobuf::UnknownFieldSet& fields, const Field& field, int depth) {
    switch (field.cpp_type()) {
      case Field::CPPTYPE_MESSAGE:
        return fields.AddLengthDelimited(field.number(), record(*field.message_type(), depth + 1));
      case Field::CPPTYPE_STRING:
        return fields.AddLengthDelimited(field.number(), bytes());
      case Field::CPPTYPE_FLOAT:
        return fields.AddFixed32(field.number(), random_());
      case Field::CPPTYPE_DOUBLE:
        return fields.AddFixed64(field.number(), number());
      case Field::CPPTYPE_ENUM:
        return fields.AddVarint(field.number(),
                                field.enum_type()->value(below(field.enum_type()->value_count()))->number());
      default:
        return fields.AddVarint(field.number(), number());
    }
  }

  std::mt19937 random_{1};
};

}  // namespace net
