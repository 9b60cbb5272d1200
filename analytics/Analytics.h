// Where the game reports what players do. Nothing is sent anywhere: the calls are only kept in a record,
// which tests read and the game never does.
#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace analytics {

using Parameters = std::map<std::string, std::string>;

struct AnalyticsSdk {
  static void onEvent(std::string_view name, Parameters parameters = {});
};

// The start and the outcome of a named task.
struct AnalyticsMission {
  static void onBegin(std::string_view name);
  static void onCompleted(std::string_view name);
  static void onFailed(std::string_view name, std::string_view cause);
};

struct AnalyticsItem {
  // `price` is that of one piece, in the game's own currency.
  static void onPurchase(std::string_view item, int count, double price);
};

// The player whom the reports are about.
class AnalyticsAccount {
 public:
  // Null for an empty id. There is one handle, valid for good, and it stands for the account set last.
  static AnalyticsAccount* setAccount(std::string_view id);
  void setLevel(int level);
  void setAccountType(int type);

 private:
  AnalyticsAccount() = default;
  std::string id_;
};

struct Call {
  enum Kind { Event, MissionBegin, MissionCompleted, MissionFailed, Purchase, Account, Level, AccountType };

  Kind kind;
  // The event, task, item or account that it is about.
  std::string name;
  // An event's own; "cause" of a failure; "count" and "price" of a purchase; "level" or "type" of an account.
  Parameters parameters;

  bool operator==(const Call&) const = default;
};

// A long session must not fill the memory: older calls than these are forgotten.
inline constexpr size_t kRecordLength = 1000;

// The oldest first.
std::vector<Call> record();
void clearRecord();

}  // namespace analytics
