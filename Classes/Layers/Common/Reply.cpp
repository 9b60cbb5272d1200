/*
 * Shows any code but ERR_OK as an error and tells the caller whether to go on.
 */
#include "Classes/Layers/Common/Reply.h"

#include "Classes/Core/Hooks/Common.h"
#include "DataContract.pb.h"

namespace game {

bool acceptedOrToast(int error) {
  if (error != ERR_OK) hook::showError(error);
  return error == ERR_OK;
}

}  // namespace game
