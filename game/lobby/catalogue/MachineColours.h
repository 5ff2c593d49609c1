#pragma once
// The colours of a machine that widgets can be dressed in.
#include "game/lobby/catalogue/LevelDefinition.h"

NAMED_ENUM(ColorTheme, ButtonColor, BackgroundColor, ReelColor, MachineLevelColor, SpinButtonColor)

// Magenta, so that it is noticed, for the background and for what lies past the `last` that the
// caller knows.
Colour MachineColour(const LevelDefinition& level, ColorTheme which,
                     ColorTheme last = ColorTheme::SpinButtonColor);
