#pragma once

#include <bitset>
#include <cstdint>
#include <deque>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "Classes/Core/GrowingPause.h"
#include "Classes/Object/Player/LoginFetch.h"

namespace net {
enum class Deed;
}

namespace game {

// The model books a deed when it is sent, so that the game feels quick. Until the server has answered, that
// booking is a guess. Wherever one may be wrong, this reads the player's state again: once for all that is in
// doubt, as soon as no deed is under way, and after a failure again with growing pauses. `notice::kStateRead`
// then tells the open pages.
class StateReader {
 public:
  void note(net::Deed deed);
  bool isDeedUnderWay() const { return underWay_ > 0; }
  // For a push: it may have been sent without knowing of a deed that is under way, and then undoes what that
  // has booked; or a reading that is under way may undo the push.
  void doubtIfCrossed(NETWORKMESSAGEBAGTYPE group);
  // For a reply that holds a group: if a deed was sent after the request, the reply may lack what that has
  // booked. `sentBefore` is what `sent()` said at the request.
  uint64_t sent() const { return sent_; }
  void doubtIfOvertaken(NETWORKMESSAGEBAGTYPE group, uint64_t sentBefore) {
    if (sent_ != sentBefore) doubt(group);
  }

  // Nothing happens for kReadGroupCount.
  void doubt(NETWORKMESSAGEBAGTYPE group) {
    if (group < kReadGroupCount) doubtful_.set(group);
  }
  void doubtAll();
  // All of it, after a new sign-in: at once, whatever has failed before.
  void startAnew();
  bool isInDoubt() const { return doubtful_.any() || reading_.any(); }

  // Most requests name an item by its slot, and would hit another one where model and server number a bag
  // differently.
  bool areSlotsInDoubt() const { return ((doubtful_ | reading_) & Groups(kBagGroups)).any(); }
  // For a deed that uses something up: runs it when nothing is under way that could move a slot. That is at
  // once, or soon, behind the waiting overlay. Where something fails meanwhile, it is given up: the player
  // has chosen by a wrong picture.
  void onceSettled(std::function<void()> deed);

  // True from the loss of a deed's answer until the player's state has been read: what he pays for then, he
  // may have paid for already.
  bool isOutcomeOpen() const { return isOutcomeOpen_; }
  // Call it before a payment is booked, with the item that is paid, if any. If its answer is lost, the player
  // is told what has become of his purse.
  void notePayment(int item);
  // For a deed that is sent in this frame: see hook::tellOnceDone.
  void tellOnceDone(std::string_view words) { successes_.emplace_back(words); }

  // Runs once a frame, and reads again what is in doubt.
  void update();
  // For another player: nothing of this one is in doubt any more, and what is being read of him is dropped.
  void forget();

 private:
  using Groups = std::bitset<kReadGroupCount>;
  static constexpr unsigned kBagGroups = 1u << kFetchCarryBag | 1u << kFetchHeroBag | 1u << kFetchFieldBag |
                                         1u << kFetchEquipmentBag | 1u << kFetchPieceBag;

  bool isPurseInDoubt() const;
  bool isSettled() const { return !isDeedUnderWay() && !areSlotsInDoubt(); }
  void runWaiting();
  void giveUpWaiting();
  void dropWaiting();
  void read(NETWORKMESSAGEBAGTYPE group);
  void finish(NETWORKMESSAGEBAGTYPE group, bool stored);
  void learnOutcome();
  void tellOutcome();
  void tellSuccesses();

  int underWay_ = 0;
  // How many deeds were ever sent: a reading that one has overtaken may lack it.
  uint64_t sent_ = 0;
  uint64_t sentBeforeReading_ = 0;
  Groups doubtful_, reading_;
  // The readings of a player who has left are not this one's.
  uint32_t player_ = 0;
  bool hasFailed_ = false;
  GrowingPause pause_;
  bool isOutcomeOpen_ = false;
  // What he had before the payments that are not answered yet: the currencies, then the items that were paid.
  std::vector<std::pair<int, int>> purse_;
  // What the player has yet to be told.
  std::string outcome_;
  std::vector<std::string> successes_;
  std::deque<std::function<void()>> waiting_;
};

}  // namespace game
