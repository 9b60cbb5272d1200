// What the caller of a two-way method hands to a requester.
#pragma once

#include <functional>

namespace net {

// Gets the reply, which lives only while it runs. Must not be empty.
template <class Result>
using OnResult = std::function<void(const Result&)>;

// Runs when no usable reply came in time. True gives the call up, as does an empty function; false waits on.
using OnTimeout = std::function<bool()>;

}  // namespace net
