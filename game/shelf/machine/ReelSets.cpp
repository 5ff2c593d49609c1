/*
 * Registers the marker component ReelSetsUI, once for the whole program.
 */
#include "game/shelf/machine/ReelSets.h"

#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(ReelSetsUI, Component)
