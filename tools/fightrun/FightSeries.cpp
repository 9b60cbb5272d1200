/*
 * Plays one fight for each seed of a range on several threads and sums up the results. The threads
 * draw batches of seeds from an atomic counter, play them without a lock and add their totals
 * under a mutex. With a dump, batches are also written in the order of their seeds, so its text
 * does not depend on the number of threads.
 */
#include "tools/fightrun/FightSeries.h"

#include <google/protobuf/text_format.h>

#include <atomic>
#include <charconv>
#include <condition_variable>
#include <mutex>
#include <ostream>
#include <thread>

#include "Classes/Object/Fight/Damage.h"
#include "Classes/Object/Fight/Fight_PVE.h"
#include "Classes/Object/Fight/Fight_Star.h"

namespace game {
namespace {
constexpr uint64_t kSeedsPerBatch = 16;

// "# seed N RESULT ROUNDS C0 ... C20"
void appendHeading(std::string& text, uint32_t seed, const Fight_Base& fight) {
  // The buffer starts with the space and the digits go in behind it, so 7 becomes " 7". The
  // longest int64_t has 20 characters with its sign, which fits.
  const auto append = [&](int64_t number) {
    char digits[24] = " ";
    text.append(digits, std::to_chars(digits + 1, std::end(digits), number).ptr);
  };
  text += "# seed";
  append(seed);
  append(fight.record.resulttype());
  append(fight.record.roundlist_size());
  for (int counter : fight.fightCount.values) append(counter);
  text += '\n';
}

// Hands out batches of seeds to the threads and collects what they make of them.
class Batches {
 public:
  // `last` is included. The end is kept in 64 bits because a last seed of 4294967295 gives
  // 4294967296, which would wrap to 0 in 32.
  Batches(const FightSeries& series, uint32_t first, uint32_t last, std::ostream* dump)
      : series_(series), end_(uint64_t{last} + 1), dump_(dump), nextToTake_(first), nextToCollect_(first) {}

  void work() {
    setHitLogging(false);
    Batch batch;
    while ((batch.first = nextToTake_.fetch_add(kSeedsPerBatch)) < end_) {
      const uint64_t end = std::min(batch.first + kSeedsPerBatch, end_);
      for (batch.seed = batch.first; batch.seed < end; ++batch.seed) {
        series_.play(static_cast<uint32_t>(batch.seed),
                     [this, &batch](const Fight_Base& fight, bool starMet) { count(batch, fight, starMet); });
      }
      collect(batch);
    }
  }

  SeriesTotals totals;

 private:
  struct Batch {
    uint64_t first = 0;
    uint64_t seed = 0;
    SeriesTotals totals;
    std::string text;
    std::string bytes;
  };

  // The digest covers the heading and the serialized record, so a change in a counter alone alters
  // it too. The readable text is made only for a dump.
  void count(Batch& batch, const Fight_Base& fight, bool starMet) const {
    batch.bytes.clear();
    appendHeading(batch.bytes, static_cast<uint32_t>(batch.seed), fight);
    if (dump_) {
      std::string record;
      google::protobuf::TextFormat::PrintToString(fight.record, &record);
      batch.text += batch.bytes + record;
    }
    fight.record.AppendPartialToString(&batch.bytes);
    batch.totals.add({.fights = 1,
                      .wins = fight.won(),
                      .losses = !fight.won() && !fight.timedOut(),
                      .timeOuts = fight.timedOut(),
                      .rounds = static_cast<uint64_t>(fight.record.roundlist_size()),
                      .starsMet = starMet,
                      .digest = MD5(batch.bytes)});
  }

  void collect(Batch& batch) {
    std::unique_lock lock(mutex_);
    totals.add(std::exchange(batch.totals, {}));
    if (!dump_) return;
    // A batch waits for those before it: the one from seed 16 is not written until that from seed
    // 0 has been. The wait releases the mutex, so the others can get in.
    collected_.wait(lock, [&] { return nextToCollect_ == batch.first; });
    // When writing fails, no further batch is handed out. Those already taken still pass through
    // here and move the counter on, so no thread is left waiting.
    if (!(*dump_ << batch.text)) nextToTake_ = end_;
    batch.text.clear();
    nextToCollect_ += kSeedsPerBatch;
    collected_.notify_all();
  }

  const FightSeries& series_;
  const uint64_t end_;
  std::ostream* const dump_;
  std::atomic<uint64_t> nextToTake_;
  uint64_t nextToCollect_;
  std::mutex mutex_;
  std::condition_variable collected_;
};
}  // namespace

void SeriesTotals::add(const SeriesTotals& other) {
  fights += other.fights;
  wins += other.wins;
  losses += other.losses;
  timeOuts += other.timeOuts;
  rounds += other.rounds;
  starsMet += other.starsMet;
  // Threads add their batches in no fixed order, so the sum of digests must not depend on it.
  digest = digest + other.digest;
}

void FightSeries::play(uint32_t seed, const std::function<void(const Fight_Base&, bool)>& look) const {
  // Seeded before the fight is built, as its constructor may already draw numbers.
  MyRandom::getInstance(seed);
  // The fight lives only until `look` returns, here and below, so `look` must not keep the
  // reference.
  if (!isStage()) return look(Fight_PVE(id, 0, *lineup), false);
  Fight_Star fight(id, starMode, fightFriend, friendPosition, lineup, nullptr);
  while (!fight.finished()) fight._do_state();
  look(fight, fight.starMet());
}

SeriesTotals FightSeries::run(uint32_t first, uint32_t last, int threads, std::ostream* dump) const {
  Batches batches(*this, first, last, dump);
  {
    std::vector<std::jthread> helpers;
    // Starts at 1 because the calling thread works too: four threads mean three helpers, and one
    // or fewer means none. The helpers join at the end of this block, before the totals are read.
    for (int i = 1; i < threads; ++i) helpers.emplace_back([&] { batches.work(); });
    batches.work();
  }
  return batches.totals;
}

}  // namespace game
