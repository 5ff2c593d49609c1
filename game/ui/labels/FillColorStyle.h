#pragma once
#include "core/Enum.h"

// How the letters of a text are filled.
NAMED_ENUM(FILL_COLOR_STYLE, single, gradient, textureGradient)
