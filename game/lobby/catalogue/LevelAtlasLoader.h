#pragma once
// Gives the machine screen the art of the machine that is played: the atlas "machines/TITLE" (its
// levelName) stands in for "machine". Scenes and symbols name pictures as "machine/frame" and
// "machine/05"; what a machine has no picture of its own for stays as "machine" has it.
#include <string>
#include <string_view>

class Json;
class Picture;
struct LevelDefinition;

class LevelAtlasLoader {
 public:
  // Of the machine that is played, unless one is given. One without art is logged, and
  // plays in what "machine" has.
  static void LoadAtlases(const LevelDefinition* level = nullptr);
  // How its symbols look as they spin and as they win: the curtain needn't wait for that.
  static void PrepareSpins();
  static bool HasPicture(std::string_view name);  // "machines/TITLE/logo"; logs nothing

  // What a machine's content bundle may bring besides its atlas. None where there is no such
  // thing; a missing bundle is logged. Of pictures, the machine's own art goes first.
  static Picture LoadTextureFromBundle(const std::string& bundle, std::string_view texture,
                                       bool downloadable);
  static Json LoadSymbolDefininationFromBundle(const std::string& bundle,
                                               std::string_view definition, bool downloadable);
  static Json LoadMachineSoundSetFromBundle(const std::string& bundle, bool downloadable);
};
