#pragma once

#include <memory>

namespace net {

// A member that lets those who borrow an object find out whether it still exists.
class Lifetime {
 public:
  // Expired once the object is gone.
  using Watch = std::weak_ptr<const void>;

  Lifetime() = default;
  Lifetime(const Lifetime&) = delete;
  Lifetime& operator=(const Lifetime&) = delete;

  Watch watch() const { return token_; }

 private:
  std::shared_ptr<const void> token_ = std::make_shared<char>();
};

}  // namespace net
