// Silk Caravan Stop. Respins that were cut off go on at the next visit.
#include "game/machine_screens/base/HoldAndRespinReelsHandler.h"

REGISTER_REELS_HANDLER(UpfrontRespinJackpot, HoldAndRespinReelsHandler)
