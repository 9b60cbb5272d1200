// Replies that a server can give without knowing the method.
#pragma once

#include <memory>

#include "Protocol/Method.h"

namespace net {

// Gives every required field that is missing, at any depth, its default: 0, an empty text, the first value.
void fillRequiredFields(Message& record);

// The least record that a client accepts.
template <class Record>
Record leastRecord() {
  Record record;
  fillRequiredFields(record);
  return record;
}

// Warns that the server has no rule for this call.
void noteDefaultReply(const char* method);

// The least reply to a two-way call: ERR_OK, true, 0 or an empty text, and empty lists.
std::unique_ptr<Message> defaultReply(const Method& call);

// The least reply that refuses a call with `error`, which ErrorCodes need not declare. A bool result becomes
// false and an int32 result -1; a reply with no room for a refusal is the default one.
std::unique_ptr<Message> refusal(const Method& call, int error);

}  // namespace net
