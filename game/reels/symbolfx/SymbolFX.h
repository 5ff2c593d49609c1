#pragma once
// Symbols that come alive when they win. A machine lists them in
// machines/TITLE/symbolfx.json, each with the templates that its scene is put together from:
//
//   {"wi": {"parts": ["symbolfx/Leap", "symbolfx/Rays"], "additiveLayer": "OnBottom"},
//    "09,10": {"parts": ["symbolfx/Sway"]}}
//
// Sprites of a part that show "machine/wi" show the symbol in question. A scene moves once, however
// many win boxes show it (SharedScene.h), and sleeps while none does.
#include <map>
#include <string>
#include <vector>

#include "core/Enum.h"
#include "game/app/singletons/SelfGeneratingSingleton.h"
#include "game/reels/symbolfx/SharedScene.h"
#include "game/reels/winboxes/WinBoxParts.h"

class Sprite;

NAMED_ENUM(CameraProjection, Orthographic = 0, Perspective = 1)
NAMED_ENUM(AdditiveLayerOption, DontShowAdditive = 0, Normal = 1, OnTop = 2, OnBottom = 3)

struct SymbolFXDefinition {
  static void Describe(ClassTable<SymbolFXDefinition>& t);

  std::vector<std::string> parts;
  Vec2 renderScale{1, 1}, additiveRenderScale{1, 1};  // in symbols
  AdditiveLayerOption additiveLayer = AdditiveLayerOption::DontShowAdditive;
  bool useLoopingTransition = false;  // the still symbol stays behind the scene
  // How much of the scene fills a symbol's place: these values show it as it is drawn.
  CameraProjection cameraProjection = CameraProjection::Perspective;
  float orthographicSize = 1, fieldOfView = 60;
};

// The scene of one symbol. Its state machines hear the trigger "Reset" when another win has its
// turn.
class SymbolFXRenderToTexture : public SharedScene {
 public:
  void Initialize(const std::string& symbol, const SymbolFXDefinition& definition);
  const SymbolFXDefinition& GetSymbolFXDefinition() const { return symbolFXDefinition; }

  void ResetAnimation(bool cyclingResults);
  void ResetAnimationSpeed();
  void OnDisabled() override { ResetAnimationSpeed(); }

 private:
  friend class SymbolFXRenderManager;
  void SetSpeed(float speed);

  SymbolFXDefinition symbolFXDefinition;
  int useageCount = 0;  // displays that show it
};

class SymbolFXRenderManager : public SelfGeneratingSingleton<SymbolFXRenderManager> {
 public:
  static void Describe(ClassTable<SymbolFXRenderManager>& t);

  bool HasSymbolFX(const std::string& symbolName) const;
  SymbolFXRenderToTexture* GetSymbolFXRenderToTexture(const std::string& symbolName) const;
  void AddSymbolFXRenderToTexture(const std::string& symbol, const SymbolFXDefinition& definition);

  // Whoever shows a scene counts it while it does.
  void AddRenderCount(const std::string& symbolName);
  void RemoveRenderCount(const std::string& symbolName);
  void ActiveRenderToTextures(const std::string& symbolName);  // wakes it without a count

  // For the staff.
  static inline bool isEnabled = true;
  void DisableAllRenderToTextures();
  void DisableAllSymbolFXDisplays();
  void OnAnimationSpeedChanged();
  std::string GetRenderInfo() const;

  void OnCreated() override;

 private:
  void LoadSymbolFX();
  void OnLineHighlightChange();
  SymbolFXRenderToTexture* Loaded(const std::string& symbolName) const;

  std::map<std::string, Ref<SymbolFXRenderToTexture>> loadedSymbolFX;
};

// In a win box: stands in for the top symbol.
class SymbolFXDisplay : public BoxSymbolFX {
 public:
  static void Describe(ClassTable<SymbolFXDisplay>& t);

  Ref<SharedSceneView> displayRenderer, displayRendererAdditive;
  Ref<Sprite> displayRendererTransition;

  bool HasSymbolFX(const std::string& symbol) const override;
  void SetSymbol(const std::string& symbol) override;
  void OnDisabled() override { Release(); }

 private:
  void Release();
  std::string currentSymbol;
};
