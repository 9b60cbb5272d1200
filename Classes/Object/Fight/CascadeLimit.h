#pragma once

namespace game {

// Ends chains of buffs that set each other off without end, such as a buff that puts itself on. Sound tables
// never come near its limits.
class CascadeLimit {
 public:
  // One run of a buff; false when it must not run.
  class Run {
   public:
    Run(CascadeLimit& limit, int buffId)
        : limit_(limit), allowed_(++limit.depth_ <= kDeepest && limit.runs_ < kMostRuns) {
      if (allowed_) {
        ++limit.runs_;
      } else {
        limit.report(buffId);
      }
    }
    Run(const Run&) = delete;
    ~Run() { --limit_.depth_; }
    explicit operator bool() const { return allowed_; }

   private:
    CascadeLimit& limit_;
    bool allowed_;
  };

  // Only a fight whose chains have all ended by themselves gets a new allowance.
  void newRound() {
    if (!reported_) runs_ = 0;
  }
  // Warns, once in a fight, that a chain with this buff in it was cut.
  void report(int buffId);

 private:
  // Each run nests the record one level deeper, and a record of 100 levels cannot be decoded.
  static constexpr int kDeepest = 64;
  // In one round. An ordinary one has a few dozen.
  static constexpr int kMostRuns = 200000;

  int depth_ = 0;
  int runs_ = 0;
  bool reported_ = false;
};

}  // namespace game
