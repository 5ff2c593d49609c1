#pragma once
// One cell of the reels, counted from the left and from the top.
struct SymbolCoordinates {
  int column = 0;
  int row = 0;
  bool operator==(const SymbolCoordinates&) const = default;
};
