/*
 * Does nothing but register ReelSetsUI as a scene component.
 */
#include "game/reels/symbolfx/ReelSets.h"

#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(ReelSetsUI, Component)
