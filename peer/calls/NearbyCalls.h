#pragma once

#include "peer/PlayerLink.h"

namespace peer {

// The players who have told where they are, and the messages between them.
class NearbyCalls : public virtual PlayerLink {
 public:
  void SetLocation(const float& latitude, const float& longitude) override;
  void GetNearData(Int) override;
  void SendMessage2WorkerByAreaPlayer(const long long& id, Text text) override;

 private:
  std::string serverName();
};

}  // namespace peer
