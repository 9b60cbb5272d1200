#pragma once

#include <any>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/base/Object.h"

namespace engine {

// Named news that screens listen for. Observers are held weakly and may come, go and post while one runs.
class Notices {
 public:
  // Takes the notice's value, or nothing.
  using Observer = Callback<const std::any&>;

  // The same target and name count once.
  void observe(Object* target, std::string_view name, Observer observer);
  void remove(const Object* target, std::string_view name);
  void removeAll(const Object* target);

  // Calls the observers at once, in the order they were added.
  void post(std::string_view name, const std::any& value = {});

  void clear();

 private:
  struct Entry {
    Weak<Object> target;
    std::string name;
    Observer observer;
  };
  void removeWhere(const std::function<bool(const Entry&)>& matches);

  std::vector<std::shared_ptr<Entry>> entries_;
};

Notices& notices();

}  // namespace engine
