#pragma once
// The common popup is a notice of the family of frames.
#include "game/ui/frames/WindowFrame.h"

using GenericPopup = WindowFrame;
