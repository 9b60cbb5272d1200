/*
 * Keeps what the game reports in one list that the whole process shares. The reporting methods
 * turn their numbers into text and append through note(), which bounds the list. record() copies
 * it out, so a caller's copy stays as it is when later reports or clearRecord() change the list.
 */
#include "analytics/Analytics.h"

#include <charconv>
#include <deque>

namespace analytics {
namespace {

std::deque<Call> calls;

void note(Call::Kind kind, std::string_view name, Parameters parameters = {}) {
  // The list grows by one call at a time, so dropping one is enough: the 1001st call pushes out
  // the first.
  if (calls.size() == kRecordLength) calls.pop_front();
  calls.push_back({kind, std::string(name), std::move(parameters)});
}

std::string shortestText(double number) {
  char text[32];
  // to_chars writes no terminating zero, so its end pointer bounds the string. 0.1 becomes "0.1",
  // where std::to_string would give "0.100000".
  return {text, std::to_chars(std::begin(text), std::end(text), number).ptr};
}

}  // namespace

void AnalyticsSdk::onEvent(std::string_view name, Parameters parameters) {
  note(Call::Event, name, std::move(parameters));
}

void AnalyticsMission::onBegin(std::string_view name) { note(Call::MissionBegin, name); }

void AnalyticsMission::onCompleted(std::string_view name) { note(Call::MissionCompleted, name); }

void AnalyticsMission::onFailed(std::string_view name, std::string_view cause) {
  note(Call::MissionFailed, name, {{"cause", std::string(cause)}});
}

void AnalyticsItem::onPurchase(std::string_view item, int count, double price) {
  note(Call::Purchase, item, {{"count", std::to_string(count)}, {"price", shortestText(price)}});
}

AnalyticsAccount* AnalyticsAccount::setAccount(std::string_view id) {
  // An empty id leaves both the record and the account set before untouched.
  if (id.empty()) return nullptr;
  static AnalyticsAccount account;
  account.id_ = id;
  note(Call::Account, id);
  return &account;
}

void AnalyticsAccount::setLevel(int level) { note(Call::Level, id_, {{"level", std::to_string(level)}}); }

void AnalyticsAccount::setAccountType(int type) {
  note(Call::AccountType, id_, {{"type", std::to_string(type)}});
}

std::vector<Call> record() { return {calls.begin(), calls.end()}; }

void clearRecord() { calls.clear(); }

}  // namespace analytics
