// The commands that make the server misbehave, so that a client's handling of it can be seen.
#include "Protocol/DefaultReply.h"
#include "peer/PlayerLink.h"
#include "peer/Server.h"
#include "peer/Session.h"
#include "peer/commands/Command.h"

namespace peer {
namespace {

// Passed to Words::method, this lets "*" stand for a method. The result is then a null pointer,
// and the fault is added with a null method.
constexpr bool kOrAnyCall = true;
constexpr int kLowestStatus = 200;
constexpr int kHighestStatus = 599;

// Reads the optional TIMES that ends the line, so the caller must have taken every other word
// before. The count is read before the script is touched, and a bad count or a surplus word throws
// with no fault added.
void add(CommandTarget& target, Words& words, const Fault& fault) {
  target.server.faults().script.add(fault, words.times());
}

// The same for downloads, whose faults are kept by the HTTP side and not in the script.
void add(CommandTarget& target, Words& words, const HttpFault& fault) {
  target.server.http().addFault(fault, words.times());
}

// The push check needs a named method: "*" gives null and passes it. The code is read after the
// method and may be a number or an enumerator's name.
void refuse(CommandTarget& target, Words& words) {
  const net::Method* method = words.method(kOrAnyCall);
  if (method && method->kind == net::MethodKind::Push) throw CommandError("a push can't be refused");
  const int error = words.number();
  if (error == ERR_OK) throw CommandError("ERR_OK is no refusal");
  add(target, words, Fault{.method = method, .refusal = error});
}

// Initializers in braces are evaluated from left to right, so METHOD is read before SECONDS.
// Swapping them for a call with plain arguments would leave that order open.
void delay(CommandTarget& target, Words& words) {
  add(target, words, Fault{.method = words.method(kOrAnyCall), .delay = words.seconds()});
}

void drop(CommandTarget& target, Words& words) {
  add(target, words, Fault{.method = words.method(kOrAnyCall), .dropped = true});
}

void damage(CommandTarget& target, Words& words) {
  add(target, words, Fault{.method = words.method(kOrAnyCall), .damaged = true});
}

// "error 5" goes to all sessions at once, while "error 5 CityCollect 2" waits in the script for
// two such replies. Codes below 1 are turned down.
void headerError(CommandTarget& target, Words& words) {
  const uint32_t error = words.number(1);
  if (!words.done())
    return add(target, words, Fault{.method = words.method(kOrAnyCall), .headerError = error});
  for (const auto& session : target.server.sessions()) session->sendHeaderError(error);
}

// There is no TIMES here, because the record takes the whole rest of the line; the count is fixed
// at 1. Without kOrAnyCall a method is found or an exception thrown, so call is not null.
void reply(CommandTarget& target, Words& words) {
  const net::Method* call = words.method();
  if (call->kind != net::MethodKind::Call) throw CommandError("that method has no reply");
  // Shared, because the fault in the script still holds the message after this function has
  // returned.
  std::shared_ptr<net::Message> record(call->reply().New());
  words.record(*record);
  // The typed text may leave required fields out, so they are filled in before the reply is
  // stored.
  net::fillRequiredFields(*record);
  target.server.faults().script.add({.method = call, .reply = record}, 1);
}

// Goes straight to the sessions and leaves the script alone. Unlike reply, it doesn't fill in
// missing fields: what is typed is what is handed on.
void push(CommandTarget& target, Words& words) {
  const net::Method* method = words.method();
  if (method->kind != net::MethodKind::Push) throw CommandError("that method is no push");
  const std::unique_ptr<net::Message> arguments(method->arguments().New());
  words.record(*arguments);
  for (const auto& session : target.server.sessions()) session->onPush(*method, *arguments);
}

// The default reason is used if nothing follows; a typed one must be 0 or more. It goes over the
// links, not over all sessions as push does.
void kick(CommandTarget& target, Words& words) {
  const int reason = words.done() ? ERR_OTHER_ONE_LOGIN : words.number(0);
  words.end();
  for (PlayerLink* link : target.server.links()) link->kick(reason);
}

void restart(CommandTarget& target, Words& words) {
  words.end();
  target.server.restart();
}

// Stores a point in time, not a duration, so a second mute replaces the first: 10 seconds and then
// 3 end 3 seconds after the second command.
void mute(CommandTarget& target, Words& words) {
  const auto time = words.seconds();
  words.end();
  target.server.faults().deafUntil = net::NetworkManager::Instance().Now() + time;
}

void stall(CommandTarget& target, Words& words) {
  const auto time = words.seconds();
  words.end();
  target.server.stall(time);
}

// Braces keep the order: the method is read first, then the rest of the line. That rest is handed
// over as text and isn't parsed here.
void after(CommandTarget& target, Words& words) {
  target.server.faults().sequels.add({words.method(), words.rest()}, 1);
}

// Faults are held in three places, and each has to be reset: the server's own faults, the HTTP
// side and the stalled link.
void mend(CommandTarget& target, Words& words) {
  words.end();
  // One assignment resets the script, the sequels and the end of a mute, since all are members of
  // this object.
  target.server.faults() = {};
  target.server.http().mend();
  target.server.stall({});
}

// "http-status PATH 404 2" makes two answers with 404. A status outside 200 to 599 throws.
void httpStatus(CommandTarget& target, Words& words) {
  const std::string path = words.word();
  const unsigned status = words.number(kLowestStatus, kHighestStatus);
  add(target, words, HttpFault{.pathPart = path, .status = status});
}

void httpCorrupt(CommandTarget& target, Words& words) {
  add(target, words, HttpFault{.pathPart = words.word(), .corrupted = true});
}

void httpCut(CommandTarget& target, Words& words) {
  add(target, words, HttpFault{.pathPart = words.word(), .cut = true});
}

// As in delay, the braces make sure that PATH is read before SECONDS.
void httpSlow(CommandTarget& target, Words& words) {
  add(target, words, HttpFault{.pathPart = words.word(), .delay = words.seconds()});
}

// One body for two commands: the table names it once with true and once with false, as a handler
// takes no further argument.
template <bool away>
void httpAway(CommandTarget& target, Words& words) {
  words.end();
  target.server.http().setAway(away);
}

// Each row holds the name, the arguments, the help text and the handler. The argument text is for
// people; what is accepted is decided by the reads in the handler, so change both together.
constexpr Command kCommands[] = {
    {"refuse", "METHOD CODE [TIMES]", "answers with that error and does nothing", refuse},
    {"reply", "METHOD RECORD", "answers once with that record and does nothing", reply},
    {"delay", "METHOD SECONDS [TIMES]", "holds a reply or a push back", delay},
    {"drop", "METHOD [TIMES]", "loses a reply or a push", drop},
    {"damage", "METHOD [TIMES]", "makes a reply or a push unreadable", damage},
    {"error", "CODE [METHOD [TIMES]]", "a header error, at once or on that reply", headerError},
    {"push", "METHOD RECORD", "sends a push with exactly these arguments", push},
    {"kick", "[CODE]", "kicks the signed-in players off", kick},
    {"restart", "", "hangs up and forgets who is signed in", restart},
    {"mute", "SECONDS", "ignores every request for that long", mute},
    {"stall", "SECONDS", "holds the link still for that long; nothing is lost", stall},
    {"after", "METHOD COMMAND...", "runs the command after the next such request", after},
    {"http-status", "PATH STATUS [TIMES]", "answers a download with that status", httpStatus},
    {"http-corrupt", "PATH [TIMES]", "serves a body with a wrong digest", httpCorrupt},
    {"http-cut", "PATH [TIMES]", "hangs up in the middle of the body", httpCut},
    {"http-slow", "PATH SECONDS [TIMES]", "waits before it answers", httpSlow},
    {"http-away", "", "hangs up on every download", httpAway<true>},
    {"http-back", "", "serves downloads again", httpAway<false>},
    {"mend", "", "forgets all the faults that are still to come", mend},
};

}  // namespace

// The array lives as long as the program, so the span may be kept.
std::span<const Command> faultCommands() { return kCommands; }

}  // namespace peer
