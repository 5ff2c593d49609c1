/*
 * Builds a moving scene for each symbol that the machine's definitions name, and shares it among
 * the win boxes that show it. The notice that the reels are initialized starts the loading; each
 * scene is put together once and left asleep. Later a display asks for its symbol's scene, points
 * two views at it and raises its count; letting go lowers the count, and at zero the scene sleeps
 * again. The win cycler restarts the scenes that are awake when it highlights another line.
 */
#include "game/reels/symbolfx/SymbolFX.h"

#include <cmath>
#include <numbers>

#include "core/Json.h"
#include "core/Log.h"
#include "core/Text.h"
#include "game/app/LoadTimerSlots.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/app/data/JsonRecord.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/machine/MachineFolder.h"
#include "game/lobby/catalogue/LevelAtlasLoader.h"
#include "game/reels/effects/ReelMeasures.h"
#include "game/reels/view/MachineLook.h"
#include "game/reels/view/ReelWinCycler.h"
#include "game/reels/winboxes/WinBoxes.h"
#include "runtime/Resources.h"
#include "runtime/motion/Particles.h"
#include "runtime/motion/StateMachine.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Sprite.h"

REGISTER_CLASS(SymbolFXDefinition)
REGISTER_COMPONENT(SymbolFXRenderToTexture, SharedScene)
REGISTER_COMPONENT(SymbolFXRenderManager, Component)
REGISTER_COMPONENT(SymbolFXDisplay, Component)

void SymbolFXDefinition::Describe(ClassTable<SymbolFXDefinition>& t) {
  using FX = SymbolFXDefinition;
  t.Field("parts", &FX::parts).Field("renderScale", &FX::renderScale);
  t.Field("additiveRenderScale", &FX::additiveRenderScale);
  t.Field("additiveLayer", &FX::additiveLayer);
  t.Field("useLoopingTransition", &FX::useLoopingTransition);
  t.Field("cameraProjection", &FX::cameraProjection);
  t.Field("orthographicSize", &FX::orthographicSize).Field("fieldOfView", &FX::fieldOfView);
}

// --- one scene

void SymbolFXRenderToTexture::Initialize(const std::string& symbol,
                                         const SymbolFXDefinition& definition) {
  // A copy is kept because displays read their sizes and layers from it long after loading.
  symbolFXDefinition = definition;
  // Half the view's height at distance 1: 60 degrees give tan 30°, about 0.58.
  auto halfOpening = [](float degrees) {
    return std::tan(degrees * std::numbers::pi_v<float> / 360);
  };
  bool isFlat = definition.cameraProjection == CameraProjection::Orthographic;
  // The default view of 60 degrees gives a factor of 1, the symbol's own size. With 90 degrees it
  // is 1 / 0.58, about 1.73, so the scene covers that many symbols each way.
  size =
      ReelMeasures::Now().symbol * (isFlat ? definition.orthographicSize
                                           : halfOpening(definition.fieldOfView) / halfOpening(60));
  // The parts must stand before the search below, which gives their sprites the right symbol.
  for (const std::string& part : definition.parts) Template::Make(part, Owner());

  const std::string standIn = MachineLook::Picture("wi");
  // The manager calls this while the scene is still switched off, so a search of active sprites
  // alone would miss them.
  for (Sprite* sprite : Owner()->GetAllBelow<Sprite>(Inactive::Include)) {
    if (!sprite->Picture().starts_with(standIn)) continue;
    std::string_view variant = std::string_view(sprite->Picture()).substr(standIn.size());
    if (variant.empty() || variant.starts_with('-')) sprite->SetSprite(Str(symbol, variant));
  }
}

// Parts that are switched off take the speed too, so they don't come back with an old one.
void SymbolFXRenderToTexture::SetSpeed(float speed) {
  for (auto* animator : Owner()->GetAllBelow<StateMachine>(Inactive::Include)) {
    animator->speed = speed;
  }
  for (auto* particles : Owner()->GetAllBelow<Particles>(Inactive::Include)) {
    particles->simulationSpeed = speed;
  }
}

// Plays the scene from its start, at the cycler's speed for repeated lines or for first results.
// Without a cycler the speed stays as it was. Only active parts are restarted.
void SymbolFXRenderToTexture::ResetAnimation(bool cyclingResults) {
  auto* cycler = ReelWinCycler::Instance();
  if (cycler) SetSpeed(cyclingResults ? cycler->cycleSpeed : cycler->initialResultsSpeed);
  for (StateMachine* animator : Owner()->GetAllBelow<StateMachine>()) animator->Trigger("Reset");
  for (Particles* particles : Owner()->GetAllBelow<Particles>()) {
    // Cleared first, or particles of the last run would hang among the new ones.
    particles->ClearAlone();
    particles->PlayAlone();
  }
}

// Also runs whenever the scene is disabled, so that it next wakes at the speed of first results,
// whatever the cycling had set.
void SymbolFXRenderToTexture::ResetAnimationSpeed() {
  if (auto* cycler = ReelWinCycler::Instance()) SetSpeed(cycler->initialResultsSpeed);
}

// --- all of them

void SymbolFXRenderManager::Describe(ClassTable<SymbolFXRenderManager>& t) {
  t.Call(kReelsInitialized, &SymbolFXRenderManager::LoadSymbolFX);
}

void SymbolFXRenderManager::OnCreated() {
  NotificationCenter::AddObserver(this, kReelsInitialized);
}

void SymbolFXRenderManager::LoadSymbolFX() {
  const MachineLook& look = MachineLook::Current();
  Json definitions = LevelAtlasLoader::LoadSymbolDefininationFromBundle(look.levelName, "symbolfx",
                                                                        look.downloadOnly);
  std::string file = MachineFolder(look.levelName) + "/symbolfx.json";
  // The file in the machine's folder is read only if the bundle had no map. With neither, the
  // machine has no scenes and the cycler is left alone.
  if (!definitions.IsMap() && Resources::FindFile(file)) definitions = Resources::ReadJson(file);
  if (!definitions.IsMap()) return;
  LoadTimerSlots::StartTimer("Load SymbolFX", false);
  for (const auto& [symbols, entry] : definitions.Entries()) {
    // Made anew for each entry, so that a field which an entry leaves out has its default and not
    // the value of the entry before.
    SymbolFXDefinition definition;
    JsonRecord::Read(definition, entry);
    // One entry may serve several symbols: "09,10" makes two scenes with equal definitions, each
    // with its own count.
    for (auto symbol : Split(symbols, ',')) AddSymbolFXRenderToTexture(Str(symbol), definition);
  }
  LoadTimerSlots::StopTimer("Load SymbolFX");
  if (loadedSymbolFX.empty()) return;
  MachineLook::MarkAnimated();
  ReelWinCycler& cycler = *ReelWinCycler::Instance();
  cycler.cycleSpeed = 1;  // time to see them
  // Relies on the speed set above: a restart for a highlighted line takes cycleSpeed, so the
  // scenes play at 1.
  cycler.onWinLineHighlighted.Add(this, [this] { OnLineHighlightChange(); });
}

void SymbolFXRenderManager::AddSymbolFXRenderToTexture(const std::string& symbol,
                                                       const SymbolFXDefinition& definition) {
  // The first definition of a symbol wins. After "09,10", a further entry for "10" is logged and
  // dropped.
  if (Loaded(symbol)) {
    return Log::Error(
        Str("SymbolFX ", MachineLook::Current().levelName, "-", symbol, " already loaded"));
  }
  Object* object = Object::Make(Str("SymbolFX(", symbol, ")"), Owner());
  // Asleep from the start, which agrees with a count of 0; the first display to count it wakes it.
  object->SetActive(false);
  auto* scene = object->Add<SymbolFXRenderToTexture>();
  scene->Initialize(symbol, definition);
  loadedSymbolFX[symbol] = scene;
}

SymbolFXRenderToTexture* SymbolFXRenderManager::Loaded(const std::string& symbolName) const {
  auto found = loadedSymbolFX.find(symbolName);
  return found == loadedSymbolFX.end() ? nullptr : found->second.Get();
}

// Switching isEnabled off only hides the scenes from those who ask here. Counting goes by Loaded,
// so displays already showing one can still let go.
bool SymbolFXRenderManager::HasSymbolFX(const std::string& symbolName) const {
  return isEnabled && Loaded(symbolName);
}

SymbolFXRenderToTexture* SymbolFXRenderManager::GetSymbolFXRenderToTexture(
    const std::string& symbolName) const {
  SymbolFXRenderToTexture* scene = Loaded(symbolName);
  if (!scene) Log::Error("Error: Unable to get SymbolFXRenderToTexture for symbol " + symbolName);
  return scene;
}

void SymbolFXRenderManager::AddRenderCount(const std::string& symbolName) {
  SymbolFXRenderToTexture* scene = Loaded(symbolName);
  // Only the step from 0 to 1 wakes the scene. A second display joins it in mid-motion, without a
  // restart.
  if (scene && scene->useageCount++ == 0) scene->SetActive(true);
}

void SymbolFXRenderManager::RemoveRenderCount(const std::string& symbolName) {
  SymbolFXRenderToTexture* scene = Loaded(symbolName);
  if (!scene) return;
  if (scene->useageCount > 0) --scene->useageCount;
  // Also reached with a count that was 0 already, so this puts to sleep a scene that was woken
  // without a count.
  if (scene->useageCount == 0) scene->SetActive(false);
}

void SymbolFXRenderManager::ActiveRenderToTextures(const std::string& symbolName) {
  if (auto* scene = GetSymbolFXRenderToTexture(symbolName)) scene->SetActive(true);
}

void SymbolFXRenderManager::OnLineHighlightChange() {
  // Sleeping scenes are passed over here.
  for (auto* scene : Owner()->GetAllBelow<SymbolFXRenderToTexture>()) scene->ResetAnimation(true);
}

void SymbolFXRenderManager::OnAnimationSpeedChanged() {
  // Changes the pace alone; the animations go on from where they are.
  for (auto* scene : Owner()->GetAllBelow<SymbolFXRenderToTexture>()) scene->ResetAnimationSpeed();
}

void SymbolFXRenderManager::DisableAllRenderToTextures() {
  // The counts stay. A scene counted twice goes on sleeping when a third display adds itself,
  // since that is no step from 0.
  for (auto* scene : Owner()->GetAllBelow<SymbolFXRenderToTexture>()) scene->SetActive(false);
}

void SymbolFXRenderManager::DisableAllSymbolFXDisplays() {
  for (int reel = 0; reel < PlayedMachine().numberOfReels; ++reel) {
    for (int row = 0; row < PlayedMachine().numberOfRows; ++row) {
      if (auto* display = WinBoxes::Instance()->GetSymbolFXDisplay(reel, row)) {
        // Disabling a display makes it release its symbol, so the counts fall along with it.
        display->SetActive(false);
      }
    }
  }
}

std::string SymbolFXRenderManager::GetRenderInfo() const {
  std::string info = "<b>SymbolFX RenderToTextures:</b>\n";
  for (const auto& [symbol, scene] : loadedSymbolFX) {
    info += Str("<b>", symbol, "</b> Active: ", scene->IsActive() ? "True" : "False",
                "   Usage count: ", scene->useageCount, "\n");
  }
  return info;
}

// --- where they show

void SymbolFXDisplay::Describe(ClassTable<SymbolFXDisplay>& t) {
  t.Field("displayRenderer", &SymbolFXDisplay::displayRenderer);
  t.Field("displayRendererAdditive", &SymbolFXDisplay::displayRendererAdditive);
  t.Field("displayRendererTransition", &SymbolFXDisplay::displayRendererTransition);
}

bool SymbolFXDisplay::HasSymbolFX(const std::string& symbol) const {
  return SymbolFXRenderManager::Instance()->HasSymbolFX(symbol);
}

void SymbolFXDisplay::SetSymbol(const std::string& symbol) {
  SymbolFXRenderManager& manager = *SymbolFXRenderManager::Instance();
  SymbolFXRenderToTexture* scene = manager.GetSymbolFXRenderToTexture(symbol);
  // An unknown symbol has been logged by now, and the display keeps the one it had, with its
  // count.
  if (!scene) return;
  const SymbolFXDefinition& definition = scene->GetSymbolFXDefinition();
  ReelMeasures reel = ReelMeasures::Now();
  Vec2 cell = reel.symbol * reel.symbolScale;

  displayRenderer->scene = displayRendererAdditive->scene = scene;
  // Both sizes are multiples of the scaled cell: 200 by 200 with a renderScale of 1.5 each way
  // gives 300 by 300.
  displayRenderer->size = cell * definition.renderScale;
  displayRendererAdditive->size = cell * definition.additiveRenderScale;
  displayRendererAdditive->SetEnabled(definition.additiveLayer !=
                                      AdditiveLayerOption::DontShowAdditive);
  bool isBelow = definition.additiveLayer == AdditiveLayerOption::OnBottom;
  // Normal and OnTop come out alike, one step above the main view.
  displayRendererAdditive->depth = isBelow ? -1 : displayRenderer->depth + 1;  // below all symbols
  displayRendererTransition->SetEnabled(definition.useLoopingTransition);
  displayRendererTransition->SetPicture(MachineLook::Picture(symbol));
  displayRendererTransition->size = cell;

  manager.AddRenderCount(symbol);  // first, so that the same scene goes on
  // Must come before the new name is stored, as it counts down the name still held. With the same
  // symbol again the count goes 1, 2, 1 and never touches 0.
  Release();
  currentSymbol = symbol;
}

void SymbolFXDisplay::Release() {
  // Asks for a manager only if there is one, so that a display which is switched off late doesn't
  // bring a new one into being.
  if (auto* manager = SymbolFXRenderManager::IfMade()) manager->RemoveRenderCount(currentSymbol);
  // Forgotten at once, so that a second release can't take away another display's count.
  currentSymbol.clear();
}
