#include "host/desktop/tour/Sweep.h"

#include <regex.h>

#include <cstdlib>
#include <fstream>
#include <map>

#include "Classes/Core/Global.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Layers/Common/Toolkit/LayerManager.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "host/desktop/tour/RandomPlayer.h"
#include "peer/Server.h"

namespace desktop {
namespace {

using namespace game;

struct Mishap {
  enum Kind { Refusal, Loss, Damage, Delay, Oblivion, Leaving, Stall } kind;
  const char* command;
  const char* argument = "";
};
constexpr Mishap kMishaps[] = {{Mishap::Refusal, "refuse", " ERR_UNKNOWN"},
                               {Mishap::Loss, "drop"},
                               {Mishap::Damage, "damage"},
                               {Mishap::Delay, "delay", " 3"},
                               {Mishap::Oblivion, "refuse", " ERR_NOT_LOGIN"},
                               {Mishap::Leaving, "delay", " 1"},
                               {Mishap::Stall, "stall"}};
constexpr const char* kMishapNames[] = {"refuse", "drop", "damage", "delay", "forget", "leave", "stall"};
// Its refusal is a bare false, which says as well that no boss has come.
constexpr std::string_view kRefusedLikeAnswered = "Game.AskHaveWorldBoss";
constexpr double kPastDelay = 4, kPastTimeOut = 11;
// Long enough for the game to give the link up.
constexpr int kStallSeconds = 25;
// A server that forgets the player twice is reminded of him after a minute.
constexpr double kPastReminder = 61;
// What is asked for when a request has failed may fail no more, but needs its time.
constexpr double kOverlaySeconds = 1;

// A leg's request is known by its method and by how many of that method have gone before it.
struct Target {
  std::string method;
  int ordinal = 0;
  bool hasReply = false;
  // A digest of all requests up to this one, with their arguments.
  size_t road = 0;
};

struct Struck {};

std::string listFile(const std::string& folder, const Leg& leg) {
  return folder + "/" + leg.name + ".requests";
}

// The requests of `enterGame` are the same in every leg and have a leg of their own, so the count starts anew
// after it.
void watchRequests(Tour& tour, bool fromEntry, std::function<void(const Target&)> onRequest) {
  (fromEntry ? tour.onEntered : tour.onLaunched) = [&tour, onRequest] {
    tour.peer().onRequest = [onRequest, counts = std::map<std::string, int>(),
                             road = size_t()](const peer::Request& request) mutable {
      const std::string method = request.method->service + std::string(".") + request.method->name;
      road = std::hash<std::string>()(std::to_string(road) + method +
                                      request.arguments->SerializePartialAsString());
      onRequest({method, ++counts[method], request.method->kind == net::MethodKind::Call, road});
    };
  };
}

// The file's first line says whether the leg begins with `enterGame`; each of the others is a request.
Outcome listRequests(const Leg& leg, const std::string& folder) {
  std::vector<Target> sinceLaunch, sinceEntry;
  bool enters = false;
  Tour tour(folder, {.pictures = false});
  watchRequests(tour, false, [&](const Target& target) { sinceLaunch.push_back(target); });
  watchRequests(tour, true, [&](const Target& target) { sinceEntry.push_back(target); });
  tour.onEntered = [&enters, watch = tour.onEntered] {
    enters = true;
    watch();
  };
  const Outcome outcome = tour.walk({leg.name, [&](Tour&) {
                                       leg.walk(tour);
                                       // The last tap's request is still on its way.
                                       if (tour.loopbackServer()) tour.step(0);
                                     }});
  std::ofstream list(listFile(folder, leg));
  list << enters << '\n';
  for (const Target& target : enters ? sinceEntry : sinceLaunch)
    list << target.method << ' ' << target.ordinal << ' ' << target.hasReply << ' ' << target.road << '\n';
  return outcome;
}

// The leg is given up where the mishap strikes, since its script knows only the good road.
void walkUntilStruck(Tour& tour, const Leg& leg, bool enters, const Target& target, const Mishap& mishap) {
  watchRequests(tour, enters, [&](const Target& request) {
    if (request.method != target.method || request.ordinal != target.ordinal) return;
    tour.command("mend");
    tour.command(mishap.kind == Mishap::Stall ? "stall " + std::to_string(kStallSeconds)
                                              : mishap.command + (" " + target.method) + mishap.argument);
    tour.afterStep = [] { throw Struck(); };
  });
  try {
    leg.walk(tour);
    tour.settle();
    tour.hurry(kOverlaySeconds);
    // A boot takes longer on a busy machine, so a request that the clock brings may come before the leg
    // begins. And a leg that decides by what happens does not send quite the same each time.
    throw LeaveOut{"it did not send that request this time"};
  } catch (const Struck&) {
    tour.afterStep = tour.onLaunched = tour.onEntered = nullptr;
    tour.peer().onRequest = nullptr;
    tour.setPace(Tour::Hasty);
  }
}

void closeScreen(Tour& tour) {
  const bool isInGame = engine::director().root()->child(scene_tag::kMainLayer) != nullptr;
  if (isInGame || global().dataGroupsReceived >= kAwaitedFetchGroups) {
    engine::director().popToRoot();
    return LayerManager::EnterMainLayer();
  }
  // Before that, a player can only leave the screen by leaving the game.
  tour.toBackground();
  tour.step(kPastDelay);
  tour.toForeground();
}

// Afterwards model and server are compared as they are, without a new boot that would put everything right.
void survive(Tour& tour, const Mishap& mishap) {
  tour.expectNoDifferences();
  if (mishap.kind == Mishap::Damage) tour.expectWarning(" reply.");
  if (mishap.kind == Mishap::Delay) closeScreen(tour);
  if (mishap.kind == Mishap::Oblivion) tour.command("restart");
  if (mishap.kind == Mishap::Leaving) {
    tour.toBackground();
    tour.step(kPastDelay);
    tour.toForeground();
  }
  tour.hurry(mishap.kind == Mishap::Stall      ? kStallSeconds
             : mishap.kind == Mishap::Oblivion ? kPastReminder
                                               : kPastTimeOut);
  tour.runUntil([] { return global().waitingCount() == 0; }, "the waiting overlay to go", kOverlaySeconds);
  RandomPlayer(tour, 1).findWayHome();
  tour.hurry(kPastTimeOut);
  tour.runUntil([] { return !GetPlayer()->stateReader.isInDoubt(); }, "the player's state to be read");
}

void keepChosen(std::vector<Job>& jobs) {
  const char* pattern = std::getenv("SWEEP_ONLY");
  if (!pattern) return;
  regex_t chosen;
  if (regcomp(&chosen, pattern, REG_EXTENDED | REG_NOSUB) != 0)
    throw std::runtime_error("SWEEP_ONLY is no regular expression");
  std::erase_if(jobs, [&](const Job& job) { return regexec(&chosen, job.name.c_str(), 0, nullptr, 0) != 0; });
  regfree(&chosen);
}

Job jobOf(const Leg& leg, bool enters, const Target& target, const Mishap& mishap,
          const std::string& folder) {
  const std::string name =
      leg.name + "-" + kMishapNames[mishap.kind] + "-" + target.method + "-" + std::to_string(target.ordinal);
  const auto walk = [&leg, enters, target, &mishap](Tour& tour) {
    walkUntilStruck(tour, leg, enters, target, mishap);
    survive(tour, mishap);
  };
  return {name, [name, walk, &folder] { return Tour(folder, {.pictures = false}).walk({name, walk}); }};
}

}  // namespace

bool sweep(const std::vector<Leg>& legs, const std::string& folder) {
  std::vector<Job> listings;
  for (const Leg& leg : legs) {
    if (!leg.name.starts_with("random"))
      listings.push_back({leg.name, [&] { return listRequests(leg, folder); }});
  }
  const bool listed = runApart(listings);

  // The less often a method has been struck, the likelier it is to show something new: those runs come first.
  std::multimap<std::pair<int, int>, Job> byNovelty;
  std::map<std::string, int> legsWith;
  std::set<size_t> roads;
  for (const Leg& leg : legs) {
    std::ifstream list(listFile(folder, leg));
    bool enters = false;
    list >> enters;
    for (Target target; list >> target.method >> target.ordinal >> target.hasReply >> target.road;) {
      // The legs of a new player share their beginnings, which are struck once.
      if (!enters && !roads.insert(target.road).second) continue;
      if (target.ordinal == 1) ++legsWith[target.method];
      for (const Mishap& mishap : kMishaps) {
        // A request without a reply can only fail to be carried out.
        if (!target.hasReply && mishap.kind != Mishap::Refusal) continue;
        if (target.method == kRefusedLikeAnswered && mishap.kind == Mishap::Refusal) continue;
        byNovelty.emplace(std::pair(target.ordinal, legsWith[target.method]),
                          jobOf(leg, enters, target, mishap, folder));
      }
    }
  }
  std::vector<Job> jobs;
  for (auto& [novelty, job] : byNovelty) jobs.push_back(std::move(job));
  keepChosen(jobs);
  return runApart(jobs) && listed;
}

}  // namespace desktop
