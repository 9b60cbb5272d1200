// Parsing the JSON of layouts and skeletons, which may come from the network.
#pragma once

#include <rapidjson/fwd.h>

#include <optional>
#include <string>

namespace engine {

// Fills the document. Gives what is wrong with the text, or nothing when it is sound.
std::optional<std::string> parseJson(const std::string& text, rapidjson::Document& document);

}  // namespace engine
