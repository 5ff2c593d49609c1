/*
 * Shows the one frame that fits a symbol's rank and hides the other two.
 */
#include "game/reels/reel/ReelSymbolFrame.h"

#include "core/Log.h"
#include "core/Text.h"
#include "game/player/PlayerSlots.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(ReelSymbolFrame, Component)

void ReelSymbolFrame::Describe(ClassTable<ReelSymbolFrame>& t) {
  t.Field("rank1", &ReelSymbolFrame::rank1).Field("rank2", &ReelSymbolFrame::rank2);
  t.Field("rank3", &ReelSymbolFrame::rank3).Field("glowEffect", &ReelSymbolFrame::glowEffect);
}

void ReelSymbolFrame::SetFrame(int rank) {
  // The 99 that GetSymbolRank gives for no rank would end here, so the caller hides the frame
  // instead.
  if (rank < 1 || rank > 3) return Log::Warning(Str("Frame rank ", rank, " not supported"));
  std::string level = MachineSlots::currentLevelName();
  // On these three levels no frame is shown, whatever the rank.
  bool isFramed = level != "Zeduz" && level != "VudurUrid" && level != "Orvendale";
  int number = 1;
  for (Object* frame : {rank1.Get(), rank2.Get(), rank3.Get()}) {
    if (frame) frame->SetActive(isFramed && number == rank);
    // Counts missing frames too, so the later ones keep their rank.
    ++number;
  }
  if (glowEffect) glowEffect->SetActive(false);
}
