/*
 * Measures the distance between two places and passes the player's position on to the server once
 * he has moved at least 0.1 km from the place last sent.
 */
#include "Classes/Object/Player/PlayerLocation.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "Classes/Bridge/AndroidInterface.h"
#include "Classes/Core/ServerLink.h"
#include "analytics/Analytics.h"
#include "engine/base/Log.h"

namespace game {
namespace {

constexpr double kEarthRadiusKm = 6378.137;
constexpr double kRoundingStepsPerKm = 10000;
constexpr double kSmallestReportedMoveKm = 0.1;

double radians(double degrees) { return degrees * std::numbers::pi / 180; }

double haversine(double angle) { return std::pow(std::sin(angle / 2), 2); }

}  // namespace

double Distence(Location from, Location to) {
  const double fromLatitude = radians(from.latitude);
  const double toLatitude = radians(to.latitude);
  const double sideways = haversine(radians(from.longitude) - radians(to.longitude));
  const double arc =
      haversine(fromLatitude - toLatitude) + std::cos(fromLatitude) * std::cos(toLatitude) * sideways;
  // Rounding errors could push the value slightly outside 0 to 1, where the root or the arcsine
  // gives no number. One degree of latitude comes to 111.3195 km.
  const double km = 2 * std::asin(std::sqrt(std::clamp(arc, 0.0, 1.0))) * kEarthRadiusKm;
  return std::round(km * kRoundingStepsPerKm) / kRoundingStepsPerKm;
}

void PlayerLocation::startlocation() { AndroidInterface::getInstane()->startLocation(); }

void PlayerLocation::setlocation(float latitude, float longitude) {
  // A skipped reading is not stored, so short steps add up: at 40 and 80 metres nothing is sent,
  // at 120 it is.
  if (Distence(location, {latitude, longitude}) < kSmallestReportedMoveKm) return;
  location = {latitude, longitude};
  server().SetLocation(latitude, longitude);
  engine::log(engine::LogLevel::Debug, "player", "latitude=%f,longitude=%f", latitude, longitude);
  analytics::AnalyticsSdk::onEvent("location-set");
}

}  // namespace game
