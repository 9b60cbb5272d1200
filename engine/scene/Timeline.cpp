/*
 * Runs scheduled functions and actions as time passes. Both kinds sit in lists of shared entries:
 * new work is appended, and finished work is marked until a later `advance` drops it. A pass sorts
 * the schedules, ticks those of ordinary order, moves the actions and ends with the schedules of
 * the last order. An entry gathers no time while its node is off stage, nor does a schedule whose
 * target is paused. A nested timeline is itself a schedule of the main one, so its whole pass
 * happens inside one tick there.
 */
#include "engine/scene/Timeline.h"

#include <algorithm>
#include <string>

#include "engine/scene/Director.h"

namespace engine {

struct Timeline::Schedule {
  Weak<Object> target;
  // The target, if it is a node.
  const Node* node;
  std::string key;
  double interval;
  Tick tick;
  ScheduleOptions options;
  double elapsed = 0;
  bool ended = false;

  bool isOver() const { return ended || !target; }
  bool belongsTo(const Object* object) const { return !ended && object && target == object; }
};

struct Timeline::Run {
  Weak<Node> node;
  std::unique_ptr<ActionStep> step;
  std::optional<int> tag;
  double elapsed = 0;
  bool started = false, ended = false;

  bool isOver() const { return ended || !node; }
  bool matches(const Node& owner, std::optional<int> wanted) const {
    return !ended && node == &owner && (!wanted || tag == wanted);
  }
};

namespace {

// Entries die one at a time and only when the list is in order: their destructors may use the timeline.
template <class Entry>
void sweep(std::vector<std::shared_ptr<Entry>>& entries) {
  // Live entries move to the front in their old order: A, over, B becomes A, B, over. If the
  // destructor of a dead one appends a live entry, the second loop stops there and leaves the rest
  // to the next sweep.
  size_t kept = 0;
  for (auto& entry : entries)
    if (!entry->isOver()) std::swap(entries[kept++], entry);
  while (entries.size() > kept && entries.back()->isOver()) {
    const std::shared_ptr<Entry> over = std::move(entries.back());
    entries.pop_back();
  }
}

}  // namespace

Timeline::Timeline() = default;
Timeline::Timeline(Storage storage) : Object(storage) {}
Timeline::~Timeline() = default;

Ref<Timeline> Timeline::create() {
  // The function holds a bare pointer, since a counted one would keep the nested timeline alive
  // for good. `scale_` is read at each step: at 0.5, a step of 0.1 seconds advances it by 0.05.
  Ref<Timeline> nested = construct<Timeline>();
  director().timeline().schedule(nested, "Timeline::advance", 0, [self = nested.get()](float seconds) {
    self->advance(seconds * self->scale_);
  });
  return nested;
}

Timeline::Schedule* Timeline::find(const Object* target, std::string_view key) const {
  for (const auto& schedule : schedules_)
    if (schedule->belongsTo(target) && schedule->key == key) return schedule.get();
  return nullptr;
}

void Timeline::schedule(Object* target, std::string_view key, double interval, Tick tick,
                        ScheduleOptions options) {
  // The new tick and options are dropped, and the time gathered so far still counts.
  if (Schedule* running = find(target, key)) {
    running->interval = interval;
    return;
  }
  Node* const node = as<Node>(target);
  if (node) node->knownToTimeline_ = true;
  schedules_.push_back(std::make_shared<Schedule>(
      Schedule{target, node, std::string(key), interval, std::move(tick), options}));
}

void Timeline::unschedule(const Object* target, std::string_view key) {
  if (Schedule* schedule = find(target, key)) schedule->ended = true;
}

void Timeline::unscheduleAll(const Object* target) {
  for (const auto& schedule : schedules_)
    if (schedule->belongsTo(target)) schedule->ended = true;
}

bool Timeline::isScheduled(const Object* target, std::string_view key) const { return find(target, key); }

void Timeline::pause(Object* target) {
  // Listing a target once lets a single `resume` undo any number of pauses.
  resume(target);
  paused_.emplace_back(target);
}

void Timeline::resume(const Object* target) {
  std::erase_if(paused_, [target](const Weak<Object>& paused) { return !paused || paused == target; });
}

void Timeline::run(Node& node, const Action& action) {
  node.knownToTimeline_ = true;
  runs_.push_back(std::make_shared<Run>(Run{&node, action.step().clone(), action.tag()}));
}

void Timeline::stop(const Node& node, std::optional<int> tag) {
  for (const auto& run : runs_)
    if (run->matches(node, tag)) run->ended = true;
}

bool Timeline::isRunning(const Node& node, std::optional<int> tag) const {
  return std::any_of(runs_.begin(), runs_.end(), [&](const auto& run) { return run->matches(node, tag); });
}

// An entry may be in the middle of its call, so the successor gets the entry itself, and a spent one keeps
// its place in this list.
void Timeline::handOver(const Node& node, Timeline& successor) {
  for (auto& schedule : schedules_)
    if (schedule->belongsTo(&node))
      successor.schedules_.push_back(std::exchange(schedule, std::make_shared<Schedule>()));
  for (auto& run : runs_)
    if (run->matches(node, std::nullopt))
      successor.runs_.push_back(std::exchange(run, std::make_shared<Run>()));
}

void Timeline::advance(double seconds) {
  sweep(schedules_);
  const auto byOrder = [](const auto& a, const auto& b) { return a->options.order < b->options.order; };
  if (!std::is_sorted(schedules_.begin(), schedules_.end(), byOrder))
    std::stable_sort(schedules_.begin(), schedules_.end(), byOrder);

  // What is added during a pass waits for the next. Each entry is held while it runs.
  const size_t scheduleCount = schedules_.size();
  size_t next = 0;
  for (; next < scheduleCount && schedules_[next]->options.order != Order::last; ++next)
    advance(*std::shared_ptr(schedules_[next]), seconds);

  // Actions are counted after the schedules above have run, so one that a schedule starts already
  // moves in this pass.
  sweep(runs_);
  for (size_t i = 0, count = runs_.size(); i < count; ++i) advance(*std::shared_ptr(runs_[i]), seconds);

  for (; next < scheduleCount; ++next) advance(*std::shared_ptr(schedules_[next]), seconds);
}

bool Timeline::isDueToRun(const Schedule& schedule) const {
  // `node` is a bare pointer, read only after `isOver` has shown that the target lives.
  return !schedule.isOver() && (!schedule.node || schedule.node->isOnStage()) &&
         std::find(paused_.begin(), paused_.end(), schedule.target.get()) == paused_.end();
}

void Timeline::advance(Schedule& schedule, double seconds) {
  if (!isDueToRun(schedule)) return;
  const Ref<Object> held = schedule.target.lock();
  ScheduleOptions& options = schedule.options;
  schedule.elapsed += seconds;
  // A long step is worked off in several runs: with interval 0.5 and 1.2 seconds gathered, the
  // tick runs twice and 0.2 remains. Whether it is due is asked again after each run, because the
  // tick may have ended or paused it.
  do {
    const double wait = options.delay.value_or(schedule.interval);
    if (schedule.elapsed + kTimeTolerance < wait) return;
    const bool everyStep = wait <= kTimeTolerance;
    schedule.elapsed = everyStep ? 0 : schedule.elapsed - wait;
    // The delay serves the first run alone. `repeat` is tested before it is lowered, so 2 gives
    // three runs: they find 2, 1 and 0, and the one that finds 0 is the last.
    options.delay.reset();
    // The last run finds its key free already, and may schedule it anew.
    if (options.repeat && (*options.repeat)-- <= 0) schedule.ended = true;
    schedule.tick(static_cast<float>(everyStep ? seconds : wait));
  } while (schedule.interval > kTimeTolerance && isDueToRun(schedule));
}

void Timeline::advance(Run& run, double seconds) {
  if (run.isOver() || !run.node->isOnStage()) return;
  const Ref<Node> node = run.node.lock();
  if (!std::exchange(run.started, true)) run.step->start(*node);
  run.elapsed += seconds;
  // The last seek lands exactly on the duration, however far the step overshot it.
  const bool last = run.elapsed + kTimeTolerance >= run.step->duration();
  run.step->seek(*node, {last ? run.step->duration() : run.elapsed, last, run.ended});
  if (last) run.ended = true;
}

void Timeline::clear() {
  // A nested timeline's actions may hold the very nodes that keep it alive.
  for (const auto& schedule : std::exchange(schedules_, {}))
    if (const Ref<Timeline> nested = as<Timeline>(schedule->target.get())) nested->clear();
  // The lists are emptied before their entries die, so a destructor that calls back finds none of
  // them here.
  const auto runs = std::exchange(runs_, {});
  paused_.clear();
}

}  // namespace engine
