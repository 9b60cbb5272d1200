#pragma once

#include <stdexcept>

namespace peer {

// A command that the server can't follow, with the reason in words for whoever typed it.
class CommandError : public std::runtime_error {
 public:
  using runtime_error::runtime_error;
};

}  // namespace peer
