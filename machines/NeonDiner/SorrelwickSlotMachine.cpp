#include "machines/NeonDiner/SorrelwickSlotMachine.h"

REGISTER_MACHINE(Sorrelwick, SorrelwickSlotMachine)
