#pragma once

#include <google/protobuf/text_format.h>
#include <gtest/gtest.h>

#include <string>

namespace game {

// A record written as text; required fields may be left out.
template <class Record>
Record recordFrom(const std::string& text) {
  Record record;
  google::protobuf::TextFormat::Parser parser;
  parser.AllowPartialMessage(true);
  EXPECT_TRUE(parser.ParseFromString(text, &record)) << text;
  return record;
}

}  // namespace game
