// How many fights a second the simulation computes: the last stage of the sample campaign, eight against
// twelve.
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <ctime>
#include <new>

#include "Classes/Object/Fight/Damage.h"
#include "tools/fightrun/Options.h"

namespace {
using namespace game;

constexpr const char* kSetUp[] = {
    "--data",   "build/pack/config",           "--stage", "29",    "--mode", "2",
    "--heroes", "benchmarks/fight/heroes.txt", "--seeds", "1-4000"};

// Each thread counts its own allocations, so the counter needs no lock. measureSimulation() plays
// on the calling thread and therefore sees all it causes there.
thread_local uint64_t allocations = 0;

double cpuSeconds() { return static_cast<double>(std::clock()) / CLOCKS_PER_SEC; }

void measureSimulation(const Options& options) {
  // The second argument is a count, not a last seed: 1 and 4000 play the seeds 1 to 4000.
  const auto playAll = [&](uint32_t first, uint32_t count) {
    for (uint32_t seed = first; seed < first + count; ++seed) options.series.play(seed, [](auto&, bool) {});
  };
  constexpr uint32_t kWarmUp = 500;
  // The warm-up takes the seeds 4001 to 4500, so none of the measured fights has been played in
  // it.
  playAll(options.lastSeed + 1, kWarmUp);
  const uint64_t allocationsBefore = allocations;
  const double start = cpuSeconds();
  // The last seed can serve as the count because the seeds start at 1.
  playAll(options.firstSeed, options.lastSeed);
  std::printf("one core, simulation only    %7.0f fights a second, %llu allocations in %u fights\n",
              options.lastSeed / (cpuSeconds() - start),
              static_cast<unsigned long long>(allocations - allocationsBefore), options.lastSeed);
}

void measureOneCore(const Options& options) {
  const double start = cpuSeconds();
  const SeriesTotals totals = options.series.run(options.firstSeed, options.lastSeed, 1);
  const auto fights = static_cast<double>(totals.fights);
  std::printf("one core, with the digest    %7.0f fights a second (%.1f rounds a fight, %.0f %% won)\n",
              fights / (cpuSeconds() - start), static_cast<double>(totals.rounds) / fights,
              100 * static_cast<double>(totals.wins) / fights);
}

void measureAllCores(const Options& options) {
  // Wall time, since std::clock would add up the processor time of all threads.
  const auto start = std::chrono::steady_clock::now();
  // The work grows with the threads: eight of them get the seeds up to 32000, so that each has
  // about as much to do as the single core had.
  const SeriesTotals totals =
      options.series.run(options.firstSeed, options.lastSeed * options.threads, options.threads);
  const std::chrono::duration<double> elapsed = std::chrono::steady_clock::now() - start;
  std::printf("%2d threads, with the digest  %7.0f fights a second (goal on 8 cores: 10000)\n",
              options.threads, static_cast<double>(totals.fights) / elapsed.count());
}

// Operator new must not return null, so a failed allocation throws, and only successful ones are
// counted.
void* counted(void* memory) {
  if (!memory) throw std::bad_alloc();
  ++allocations;
  return memory;
}
}  // namespace

void* operator new(size_t size) { return counted(std::malloc(size)); }
void* operator new(size_t size, std::align_val_t alignment) {
  return counted(std::aligned_alloc(static_cast<size_t>(alignment), size));
}
// The replaced operator new takes its memory from malloc, so the matching delete has to give it
// back with free.
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, size_t) noexcept { std::free(memory); }

int main() {
  const Options options = Options::load(kSetUp);
  // Set before the first fight, so that all three measurements run under the same setting.
  setHitLogging(false);
  // This fight is played only to read the number of units from it; it is in none of the timings.
  options.series.play(options.firstSeed, [&](const Fight_Base& fight, bool) {
    std::printf("stage %d of the sample, star mode %d, %zu units\n", options.series.id,
                options.series.starMode, fight.heroes.size());
  });
  measureSimulation(options);
  measureOneCore(options);
  measureAllCores(options);
}
