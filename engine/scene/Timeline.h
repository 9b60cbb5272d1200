#pragma once

#include <limits>
#include <memory>
#include <optional>
#include <string_view>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/base/Object.h"
#include "engine/scene/Action.h"

namespace engine {

// A scheduled function. It takes the seconds that have passed, or nothing.
using Tick = Callback<float>;

// Schedules run by rising order number, then in the order they were made.
struct Order {
  static constexpr int normal = 0;
  // After the actions too: nothing of the old scene runs after such a function has replaced it.
  static constexpr int last = std::numeric_limits<int>::max();
};

struct ScheduleOptions {
  // Runs after the first; no end without it.
  std::optional<int> repeat;
  // Seconds before the first run; one interval without it.
  std::optional<double> delay;
  int order = Order::normal;
};

// Runs scheduled functions and actions. Targets are held weakly; a node's run only while it is on stage.
class Timeline : public Object {
 public:
  Timeline();
  explicit Timeline(Storage storage);
  ~Timeline() override;

  // A nested timeline, which the main one advances by its own time times `scale` for as long as it lives.
  static Ref<Timeline> create();
  void setScale(double scale) { scale_ = scale; }
  double scale() const { return scale_; }

  // Interval 0 runs once a step. There is one schedule for each target and key: scheduling a running key
  // again only takes the new interval.
  void schedule(Object* target, std::string_view key, double interval, Tick tick,
                ScheduleOptions options = {});
  void unschedule(const Object* target, std::string_view key);
  void unscheduleAll(const Object* target);
  bool isScheduled(const Object* target, std::string_view key) const;
  // Stops and continues a target's schedules, also those made in between.
  void pause(Object* target);
  void resume(const Object* target);

 private:
  friend class Director;
  friend class Node;
  struct Schedule;
  struct Run;

  void run(Node& node, const Action& action);
  // All of the node's actions when there is no tag.
  void stop(const Node& node, std::optional<int> tag);
  bool isRunning(const Node& node, std::optional<int> tag) const;
  void handOver(const Node& node, Timeline& successor);

  // Schedules, then actions, then the schedules of `Order::last`.
  void advance(double seconds);
  void advance(Schedule& schedule, double seconds);
  void advance(Run& run, double seconds);
  bool isDueToRun(const Schedule& schedule) const;
  Schedule* find(const Object* target, std::string_view key) const;
  void clear();

  // Entries are only marked when they end, and swept out before the next pass, so that the functions they
  // call may change both lists.
  std::vector<std::shared_ptr<Schedule>> schedules_;
  std::vector<std::shared_ptr<Run>> runs_;
  std::vector<Weak<Object>> paused_;
  double scale_ = 1;
};

}  // namespace engine
