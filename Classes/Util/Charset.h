// Tables and the dictionary are stored in GBK and shown in UTF-8: conversion, counting and cutting.
// Everything here may be called on any thread.
#pragma once

#include <cstddef>
#include <string>
#include <string_view>

namespace game {

// Zeroes `out`, then converts into it. 0 on success, -1 on failure.
int code_convert(const char* from, const char* to, const char* in, size_t inLength, char* out,
                 size_t outCapacity);

// A null text, or one that does not convert, gives the empty text.
std::string GBK2Utf8(std::string_view text);
std::string GBK2Utf8(const char* text);
std::string Utf8ToGBK(std::string_view text);
std::string Utf8ToGBK(const char* text);

bool isAscii(std::string_view text);
// Whether the text has the form of GBK: pairs beyond ASCII, but for the one-byte euro sign.
bool isWellFormedGBK(std::string_view text);
// The longest leading run of whole GBK characters within `maxBytes`.
std::string_view cutGBK(std::string_view text, size_t maxBytes);

// The number of characters; `multiByteCount`, if given, receives how many are longer than one byte.
int calculateUtf8StringLength(const char* text, int* multiByteCount = nullptr);
// Skips `start` characters and takes `count`.
std::string utf8_substr(std::string_view text, unsigned start, int count);
// The longest leading run of whole characters within `maxBytes`.
std::string utf8_substr_by_charlength(std::string_view text, int maxBytes);

}  // namespace game
