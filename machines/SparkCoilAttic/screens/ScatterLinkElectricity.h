#pragma once
// Spark Coil Attic. Arcs run round the window and tie the locked jars together: at first in one
// chain from corner to corner, then each new jar to the nearest that is connected. Play it after
// every respin.
#include <optional>
#include <string>
#include <vector>

#include "game/engine/machine/Grid.h"
#include "game/reels/effects/ReelFXType.h"
#include "game/reels/reel/SymbolCoordinates.h"

class ReelFXTypeScatterLinkElectricityConnection : public ReelFXType {
 public:
  static void Describe(ClassTable<ReelFXTypeScatterLinkElectricityConnection>& t);

  std::string lineRenderTemplate;  // with an ElectricArc

  void Play() override;
  void Stop() override;

 private:
  Routine ActualPlay();
  Routine Chain(std::vector<SymbolCoordinates> cells);
  std::optional<SymbolCoordinates> FindAEnd(SymbolCoordinates from) const;
  Vec2 PlaceOf(SymbolCoordinates cell) const;
  void Connect(SymbolCoordinates from, SymbolCoordinates to);
  void Draw(Vec2 from, Vec2 to);

  std::vector<Ref<Object>> connectors;  // made once, and used again
  std::size_t connectorCounter = 0;
  CellSet lockedSymbol;  // connected
};
