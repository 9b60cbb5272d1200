#include "engine/base/Object.h"

#include <cxxabi.h>

#include <cstdlib>
#include <memory>
#include <typeinfo>
#include <unordered_set>

namespace engine {
namespace {

#ifdef NDEBUG
constexpr bool kKeepsCensus = false;
#else
constexpr bool kKeepsCensus = true;
#endif

std::unordered_set<const Object*>& living() {
  static auto* const objects = new std::unordered_set<const Object*>;
  return *objects;
}

}  // namespace

std::string classNameOf(const Object& object) {
  const std::unique_ptr<char, void (*)(void*)> name(
      abi::__cxa_demangle(typeid(object).name(), nullptr, nullptr, nullptr), std::free);
  return name ? name.get() : typeid(object).name();
}

Object::Object() {
  if (kKeepsCensus) living().insert(this);
}

Object::~Object() {
  if (kKeepsCensus) living().erase(this);
  if (!lifeline_) return;
  lifeline_->alive = false;
  lifeline_->drop();
}

std::map<std::string, int> Object::census() {
  std::map<std::string, int> counts;
  for (const Object* object : living()) ++counts[classNameOf(*object)];
  return counts;
}

void Object::Lifeline::drop() {
  if (--holders == 0) delete this;
}

Object::Lifeline* Object::lifeline() const {
  if (!lifeline_) lifeline_ = new Lifeline;
  return lifeline_;
}

void Object::destroy() const {
  if (lifeline_) lifeline_->alive = false;
  // A destructor that takes and drops a reference must not start a second destruction.
  references_ = 1;
  delete this;
}

}  // namespace engine
