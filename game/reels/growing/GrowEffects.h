#pragma once
// A wild takes over more of the reels. Each of these lies in the template of an effect of the reels
// and starts anew whenever that is played; ExpandingHandlers.h says when.
//
// A machine may draw "wi_ex", its wild as tall as a reel (the piece special/tall).
#include <vector>

#include "core/ClassTableFwd.h"
#include "game/reels/effects/ReelMeasures.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Component.h"

class GridLayout;
class Panel;
class SharedScene;
class SharedSceneView;
class Sprite;

// One tall wild: a window on it opens from one symbol to the whole reel, or it flips in.
class FullColumnGrowEffect : public Component {
 public:
  static void Describe(ClassTable<FullColumnGrowEffect>& t);

  Ref<Panel> targetPanel;
  Ref<Object> energyBG;                // drawn for ReelFXType::kDrawnFor
  std::vector<Ref<Sprite>> wiSprites;  // the tall one, and the plain wild before it
  Ref<SharedSceneView> animatedTexture;
  float duration = 1;
  bool hideTopMostSymbol = false;
  bool doFlip = false;

  void SetUp(bool flip) { doFlip = flip; }       // before it is played
  void EnableRenderTexture(SharedScene* scene);  // in place of the pictures
  static bool ContainsWiEx() { return ReelMeasures::HasOwnPicture("wi_ex"); }
  void SetActiveEnergyBG(bool isActive) { energyBG->SetActive(isActive); }
  float animDelta() const { return animDelta_; }  // how far it has grown, to 1

  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void MakePixelPerfect();
  void ShowFullSymbol();
  void DoFlipAnimation();
  void DoExpandAnimation();
  void OnUpdateAnimate(float t);

  ReelMeasures reel_;
  Tween moving_;
  float animDelta_ = 0;
};

// Marks on rows: "bad" ones on the symbol that spoils its row, a dash along each of the others.
class FullRowGrowEffect : public Component {
 public:
  static void Describe(ClassTable<FullRowGrowEffect>& t);

  std::vector<Ref<Object>> rowEffects, dashEffects;  // one of each for a row

  void PrepBadEffects(int column, int row) { Place(rowEffects.at(row), column, row); }
  void PrepDashEffects(int row) { Place(dashEffects.at(row), 0, row); }
  void SetBadActive(int row, bool isActive) { rowEffects.at(row)->SetActive(isActive); }
  void SetDashActive(int row, bool isActive) { dashEffects.at(row)->SetActive(isActive); }
  void SetAllActive(bool isActive);

 private:
  static void Place(Object* marker, int column, int row);
};

// Wilds slide up from the row where one has landed, while their window opens to the whole reel. A
// tall wild stays; a stack of plain ones goes when it is there, and leaves the reel's own to show.
class FullSymbolGrowEffect : public Component {
 public:
  static void Describe(ClassTable<FullSymbolGrowEffect>& t);

  Ref<Panel> targetPanel;
  Ref<Object> moveRoot;  // at the upper edge of the wilds
  Ref<GridLayout> grid;
  std::vector<Ref<Sprite>> wildSprites;  // it makes more where a reel has more rows
  Ref<Sprite> spriteFade;                // the wild that has landed
  Ref<Object> energyBG;                  // drawn for ReelFXType::kDrawnFor
  float duration = 1;
  int desiredIndex = 0;  // the row that it grows from; set before it is played
  bool useFullySpannedSprite = false;

  void DetectAvailableSprite();
  void SetActiveEnergyBG(bool isActive) { energyBG->SetActive(isActive); }
  void MoveToReel(int reel);  // glides there, and stays until
  void ResetPosition();

  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void AdjustSymbols();
  void ShowFullySymbol(int index);
  void ToggleSpritesActive(bool state);
  void OnUpdateAnimate(float t);
  void ExpandComplete();
  Routine Glide(Vec3 target);

  ReelMeasures reel_;
  float tweenStartValue_ = 0, clipStartValue_ = 0;
  Tween growing_, fading_;
  RoutineHandle gliding_;
};
