#pragma once

namespace game {

// A place on earth, in degrees.
struct Location {
  float latitude = 0;
  float longitude = 0;

  bool operator==(const Location&) const = default;
};

// The kilometres between two places along the earth's surface, to 4 decimals.
double Distence(Location from, Location to);

// Where the player is, so that the server can find players nearby.
class PlayerLocation {
 public:
  // Asks the device to report where it is.
  void startlocation();
  // Tells the server, unless the player has hardly moved.
  void setlocation(float latitude, float longitude);
  Location Getlocation() const { return location; }

  // The place last reported in this login.
  Location location;
};

}  // namespace game
