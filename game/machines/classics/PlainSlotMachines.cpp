#include "game/engine/machine/SlotMachine.h"

// Machines that are nothing but their data.
class PlainSlotMachine : public SlotMachine {};
REGISTER_MACHINE(Age1, PlainSlotMachine)
REGISTER_MACHINE(Age2, PlainSlotMachine)
REGISTER_MACHINE(Age4, PlainSlotMachine)
