#include "game/machines/classics/SorrelwickSlotMachine.h"

REGISTER_MACHINE(Sorrelwick, SorrelwickSlotMachine)
