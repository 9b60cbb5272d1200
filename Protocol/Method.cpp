/*
 * Finds a method by service and number or name in a linear search; the first match wins.
 */
#include "Protocol/Method.h"

namespace net {
namespace {

template <class Key, class Field>
const Method* findBy(std::string_view service, Field Method::*field, Key key) {
  for (const Method& method : allMethods()) {
    // For names the key is a string_view, so characters are compared, not pointers.
    if (key == method.*field && service == method.service) return &method;
  }
  return nullptr;
}

}  // namespace

const Method* findMethod(std::string_view service, std::uint32_t id) {
  return findBy(service, &Method::id, id);
}

const Method* findMethod(std::string_view service, std::string_view name) {
  return findBy(service, &Method::name, name);
}

}  // namespace net
