#include "host/desktop/tour/Sweep.h"

#include <fstream>
#include <set>

#include "Classes/Layers/Common/LayerManager.h"
#include "host/desktop/tour/RandomPlayer.h"
#include "peer/Server.h"

namespace desktop {
namespace {

struct Mishap {
  const char* command;
  const char* argument;
  bool closesScreen = false;
};
constexpr Mishap kMishaps[] = {
    {"refuse", " ERR_UNKNOWN"}, {"drop", ""}, {"damage", ""}, {"delay", " 3", true}};
constexpr double kPastTimeOut = 11;

struct Struck {};

std::string listFile(const std::string& folder, const Leg& leg) {
  return folder + "/" + leg.name + ".requests";
}

std::string nameOf(const peer::Request& request) {
  return request.method->service + std::string(".") + request.method->name;
}

Outcome listRequests(const Leg& leg, const std::string& folder) {
  Tour tour(folder, {}, engine::NoDraw);
  std::set<std::string> seen;
  std::ofstream list(listFile(folder, leg));
  tour.onEntered = [&] {
    tour.peer().onRequest = [&](const peer::Request& request) {
      // The directory is asked only in a boot, whose failures have tests of their own.
      if (nameOf(request).starts_with("Directory.")) return;
      if (request.method->kind == net::MethodKind::Call && seen.insert(nameOf(request)).second)
        list << nameOf(request) << std::endl;
    };
  };
  return tour.walk(leg);
}

// The leg is given up where the mishap strikes, since its script knows only the good road.
void walkUntilStruck(Tour& tour, const Leg& leg, const std::string& method, const Mishap& mishap) {
  tour.onEntered = [&] {
    tour.peer().onRequest = [&](const peer::Request& request) {
      if (nameOf(request) != method || tour.afterStep) return;
      tour.command("mend");
      tour.command(mishap.command + (" " + method) + mishap.argument);
      tour.afterStep = [] { throw Struck(); };
    };
  };
  try {
    leg.walk(tour);
    tour.fail("the leg did not send " + method + " this time");
  } catch (const Struck&) {
    tour.afterStep = tour.onEntered = nullptr;
    tour.peer().onRequest = nullptr;
  }
}

Outcome survive(const Leg& leg, const std::string& name, const std::string& method, const Mishap& mishap,
                const std::string& folder) {
  return Tour(folder, {}, engine::NoDraw).walk({name, [&](Tour& tour) {
                                                  tour.expectWarning(" reply.");
                                                  walkUntilStruck(tour, leg, method, mishap);
                                                  if (mishap.closesScreen)
                                                    game::LayerManager::EnterMainLayer();
                                                  tour.advance(kPastTimeOut);
                                                  RandomPlayer(tour, 1).findWayHome();
                                                  tour.signInAgain();
                                                }});
}

}  // namespace

bool sweep(const std::vector<Leg>& legs, const std::string& folder) {
  std::vector<Job> listings;
  for (const Leg& leg : legs) {
    if (!leg.name.starts_with("random"))
      listings.push_back({leg.name, [&] { return listRequests(leg, folder); }});
  }
  const bool listed = runApart(listings);

  // A request that no leg has sent before comes first, as it is the likeliest to show something new.
  std::vector<Job> firsts, repeats;
  std::set<std::string> seen;
  for (const Leg& leg : legs) {
    std::ifstream list(listFile(folder, leg));
    for (std::string method; std::getline(list, method);) {
      std::vector<Job>& jobs = seen.insert(method).second ? firsts : repeats;
      for (const Mishap& mishap : kMishaps) {
        const std::string name = leg.name + "-" + mishap.command + "-" + method;
        jobs.push_back({name, [&, name, method] { return survive(leg, name, method, mishap, folder); }});
      }
    }
  }
  firsts.insert(firsts.end(), repeats.begin(), repeats.end());
  return runApart(firsts) && listed;
}

}  // namespace desktop
