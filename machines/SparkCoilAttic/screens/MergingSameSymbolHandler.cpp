/*
 * Finds the rectangle of numbered blocks in the machine's grid and lays an effect over each. Show
 * goes through the numbers from 1, takes the effect with the index one lower, plays it and passes
 * the corners to SetUp, which sizes and places its parts. HideAll stops the effects by their type.
 */
#include "machines/SparkCoilAttic/screens/MergingSameSymbolHandler.h"

#include <algorithm>

#include "core/Text.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/machine_screens/base/CellPlace.h"
#include "game/machine_screens/base/SchemeColour.h"
#include "game/reels/effects/ReelFXRoot.h"
#include "game/reels/effects/ReelFXType.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/MachineLook.h"
#include "game/reels/view/ReelsManager.h"
#include "machines/SparkCoilAttic/VazedudAviveSlotMachine.h"
#include "runtime/motion/Particles.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

// Adds nothing to its base; the type itself is the key by which GetReelFX and StopAll pick these
// effects.
class ReelFXTypeMergingSameSymbol : public ReelFXType {};
REGISTER_COMPONENT(ReelFXTypeMergingSameSymbol, ReelFXType)

class MergingEffect : public Component {
 public:
  static void Describe(ClassTable<MergingEffect>& t) {
    using Self = MergingEffect;
    t.Field("mergedSprites", &Self::mergedSprites).Field("covers", &Self::covers);
    t.Field("BackLight", &Self::BackLight).Field("particleSystem", &Self::particleSystem);
    t.Field("multiplierNumber", &Self::multiplierNumber);
    t.Field("multiplierScaleNumberTran", &Self::multiplierScaleNumberTran);
  }
  Ref<Sprite> mergedSprites;
  // As large as the block: its frame, in the symbol's colour, and the gleam that sweeps it.
  std::vector<Ref<Sprite>> covers;
  Ref<Object> BackLight;  // drawn for one cell
  Ref<Particles> particleSystem;
  Ref<Label> multiplierNumber;
  Ref<Object> multiplierScaleNumberTran;

  // Takes inclusive cell bounds, rows before columns. covers must not be empty, as its first
  // sprite gets the colour.
  void SetUp(int startRow, int startColumn, int endRow, int endColumn, Symbol symbol) {
    constexpr float kBadgeInset = 84;
    const int rows = endRow - startRow + 1, columns = endColumn - startColumn + 1;
    const Vec2 cells{static_cast<float>(columns), static_cast<float>(rows)};
    const MachineLook& look = MachineLook::Current();
    const Vec2 size = cells * Vec2{look.gridColumnWidth, look.symbolSpacing};
    Owner()->SetWorldPosition(
        Lerp(CellPlace(startColumn, startRow), CellPlace(endColumn, endRow), 0.5f));
    for (Sprite* cover : covers) cover->size = size;
    covers.front()->colour = SchemeColour(symbol.ToText()).value_or(Colour());
    mergedSprites->SetPicture(MachineLook::Picture(Str(symbol, "_22")));
    // The shorter side decides, so the picture keeps its proportions: 1 for 2 by 2, 1.5 for 3 by
    // 4.
    mergedSprites->Owner()->SetScale(static_cast<float>(std::min(rows, columns)) / 2);
    BackLight->SetScale({cells.x * 0.95f, cells.y * 0.95f, 1});
    // Three rows by two columns read 6x, the same product that MergeFrom puts in blockMultipliers.
    multiplierNumber->SetText(Str(rows * columns, "x"));
    // Measured from the middle of the block; with a size of 400 by 300 the badge sits at -116, 66.
    multiplierScaleNumberTran->SetPosition(
        Vec2{kBadgeInset - size.x / 2, size.y / 2 - kBadgeInset});
    particleSystem->Play();
  }
};
REGISTER_COMPONENT(MergingEffect, Component)

REGISTER_COMPONENT(MergingSameSymbolHandler, Component)

void MergingSameSymbolHandler::Show() {
  // Throws std::bad_cast if another machine is being played.
  const auto& machine = dynamic_cast<const VazedudAviveSlotMachine&>(PlayedMachine());
  SlotsSoundManager::PlaySFX(SlotsSoundManager::GetMachineSound("merge"));
  for (int block = 1; block <= machine.numberOfReels;
       ++block) {  // there is an effect for each reel
    // These start beyond the grid on either side, so the first cell found sets all four.
    int left = kMaxReels, top = kMaxRows, right = -1, bottom = -1;
    for (int reel = 0; reel < machine.numberOfReels; ++reel) {
      for (int row = 0; row < machine.numberOfRows; ++row) {
        if (machine.oversizedBlocks[reel][row] != block) continue;
        left = std::min(left, reel), right = std::max(right, reel);
        top = std::min(top, row), bottom = std::max(bottom, row);
      }
    }
    // Block numbers have no gaps, so the first one without a cell ends the search.
    if (right < 0) return;
    auto* effect =
        ReelsManager::Instance()->reelFX()->GetReelFX<ReelFXTypeMergingSameSymbol>(block - 1);
    if (!effect) return;
    effect->Play();
    effect->Get<MergingEffect>()->SetUp(top, left, bottom, right, machine.GetSymbol(left, top));
  }
}

void MergingSameSymbolHandler::HideAll() {
  ReelsManager::Instance()->reelFX()->StopAll<ReelFXTypeMergingSameSymbol>();
}
