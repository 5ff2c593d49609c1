/*
 * Collects template paths, turns them into effect instances in one pass, and then finds those by
 * class and reel number. Loading only appends to loadedReelFX; CreateReelFX adds the common
 * templates, fills in the entries and sets created, after which LoadOnDemand refuses more. Look is
 * the silent search that the other access builds on: Find logs a miss, and Reach also assigns the
 * reel. Calls by class name pass through TypeNamed first.
 */
#include "game/reels/effects/ReelFXRoot.h"

#include <set>

#include "core/Log.h"
#include "core/Text.h"
#include "game/app/singletons/Singletons.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/lobby/catalogue/MachineTypeDefinition.h"
#include "game/ui/behaviours/FullScreenReactions.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Panel.h"

REGISTER_COMPONENT(ReelFXRoot, Component)

void ReelFXRoot::Describe(ClassTable<ReelFXRoot>& t) {
  t.Field("foregroundOnTop", &ReelFXRoot::foregroundOnTop);
  t.Field("foregroundMiddle", &ReelFXRoot::foregroundMiddle);
  t.Field("background", &ReelFXRoot::background);
}

namespace {
constexpr const char* kOnDemand = "reelfx/on_demand/";
constexpr const char* kAlways = "reelfx/always";
constexpr int kScreenDepth = 700;  // above the bars of the screen, below windows
}  // namespace

void ReelFXRoot::LoadOnDemand(const std::string& assetName) {
  if (created) return Log::Error(Str(assetName, " is loaded after the reels' effects were made"));
  std::string path = kOnDemand + assetName;
  if (!Template::Exists(path)) return Log::Error(Str("Could not load ", path));
  LoadReelFX(path);
}

void ReelFXRoot::LoadReelFX(const std::string& templatePath) {
  loadedReelFX.push_back({templatePath});
}

// The two screen layers are made at first use and kept. A reel layer that isn't assigned comes
// back null, and CreateReelFX then makes no instances for the effect.
ReelFXPanel* ReelFXRoot::Layer(ReelFXLayer layer) {
  switch (layer) {
    case ReelFXLayer::ReelsForegroundOnTop:
      return foregroundOnTop;
    case ReelFXLayer::ReelsForegroundMiddle:
      return foregroundMiddle;
    case ReelFXLayer::ReelsBackground:
      return background;
    default:
      break;
  }
  bool isMain = layer == ReelFXLayer::MainGameUI;
  Ref<ReelFXPanel>& panel = isMain ? mainGameUI_ : freeSpinUI_;
  if (!panel) {
    Object* object =
        Object::Make(isMain ? "ReelFX-MainGameUI (Panel)" : "ReelFX-FreeSpinUI (Panel)");
    object->Add<Panel>()->depth = kScreenDepth;
    object->Add<FadePanelOnFullScreen>();
    panel = object->Add<ReelFXPanel>();
    // AddReelFX copies this to its effects, which then take their positions from the game's
    // screen.
    panel->reelsCamera = false;
  }
  return panel;
}

void ReelFXRoot::CreateReelFX() {
  // These go behind the entries collected so far. Where an earlier entry has the same class, Look
  // meets that one first.
  for (const std::string& path : Template::List(kAlways)) LoadReelFX(path);
  MachineFront& machine = PlayedMachine();
  std::set<std::type_index> always;
  for (LoadedReelFX& loaded : loadedReelFX) {
    // A temporary copy, read for its class, options and layer; AddReelFX makes the ones that stay.
    Object* first = Template::MakeLoose(loaded.path);
    auto* effect = first ? first->Get<ReelFXType>() : nullptr;
    if (effect) {
      loaded.type = typeid(*effect);
      loaded.instanceOption = effect->instanceOptions;
      // Only templates under kAlways are checked against each other. A rejected one keeps an empty
      // instance list, which Look passes over.
      if (loaded.path.starts_with(kAlways) && !always.insert(loaded.type).second) {
        Log::Error(Str("Duplicate ReelFXType detected (", effect->ClassName(),
                       "); Cannot load two of the same type."));
      } else if (ReelFXPanel* layer = Layer(effect->panel)) {
        loaded.instances = layer->AddReelFX(loaded.path, machine.numberOfReels);
        if (MachineTypeDefinition::Current().effectsOnScreen) {
          // Overrides what AddReelFX has just copied from the layer.
          for (ReelFXType* made : loaded.instances) made->reelsCamera = false;
        }
      }
    } else {
      Log::Error(Str(loaded.path, " is no effect of the reels"));
    }
    // Destroyed at the end of the pass, because effect points into this copy until then.
    if (first) first->DestroyNow();
  }
  created = true;
}

// For the single options the number is ignored: asked for reel 3, a PerReelSolo effect gives its
// one instance. Otherwise it is an index, so among 5 instances neither -1 nor 5 finds one.
ReelFXType* ReelFXRoot::Look(std::type_index type, int reelNumber) const {
  for (const LoadedReelFX& loaded : loadedReelFX) {
    if (loaded.type != type || loaded.instances.empty()) continue;
    bool isSingle = loaded.instanceOption == ReelFXInstances::PerReelSolo ||
                    loaded.instanceOption == ReelFXInstances::GlobalSingle;
    if (isSingle) return loaded.instances.front();
    if (reelNumber >= 0 && reelNumber < static_cast<int>(loaded.instances.size())) {
      return loaded.instances[reelNumber];
    }
  }
  return nullptr;
}

// Entries hold typeid(void) until CreateReelFX has read their templates, so names can be resolved
// only after it.
std::optional<std::type_index> ReelFXRoot::TypeNamed(std::string_view className) const {
  for (const LoadedReelFX& loaded : loadedReelFX) {
    const ClassInfo* info = ClassInfo::Of(loaded.type);
    if (info && info->name == className) return loaded.type;
  }
  return std::nullopt;
}

void ReelFXRoot::Play(std::string_view className, int reelNumber) {
  auto type = TypeNamed(className);
  if (!type) return ComplainOf(className, reelNumber);
  if (ReelFXType* effect = Reach(*type, reelNumber)) effect->Play();
}

void ReelFXRoot::Stop(std::string_view className, int reelNumber) {
  auto type = TypeNamed(className);
  if (!type) return ComplainOf(className, reelNumber);
  StopType(*type, reelNumber);
}

bool ReelFXRoot::IsPlaying(std::string_view className, int reelNumber) const {
  auto type = TypeNamed(className);
  // Look keeps this query silent: an unknown class or reel just gives false.
  ReelFXType* effect = type ? Look(*type, reelNumber) : nullptr;
  return effect && effect->isPlaying();
}

void ReelFXRoot::SetNextAnticipationOverride() {
  constexpr int kLast = 14;
  // Steps from -1 through 0 to 14 and then back to -1, which means no override.
  if (++reelFXAnticipationDebugOverride > kLast) reelFXAnticipationDebugOverride = -1;
}

void ReelFXRoot::ComplainOf(std::string_view className, int reelNumber) const {
  Log::Error(Str("GetReelFX(", reelNumber, ") Did not find ReelFX type ", className,
                 " (reel number: ", reelNumber, ")."));
}

ReelFXType* ReelFXRoot::Find(std::type_index type, int reelNumber) const {
  ReelFXType* found = Look(type, reelNumber);
  if (!found) {
    const ClassInfo* info = ClassInfo::Of(type);
    ComplainOf(info ? info->name : "", reelNumber);
  }
  return found;
}

// A negative number gives null without a log entry. The reel is set before the caller plays the
// effect, so that it starts in the right place.
ReelFXType* ReelFXRoot::Reach(std::type_index type, int reelNumber) {
  ReelFXType* found = reelNumber >= 0 ? Find(type, reelNumber) : nullptr;
  if (found) found->SetReel(reelNumber);
  return found;
}

void ReelFXRoot::StopType(std::type_index type, int reelNumber) {
  if (reelNumber >= 0) {
    if (ReelFXType* found = Find(type, reelNumber)) found->Stop();
    return;
  }
  // Look is used because a reel without an instance is no error here. A single instance is found
  // again for each reel, so its Stop has to bear being repeated.
  for (int reel = 0; reel < PlayedMachine().numberOfReels; ++reel) {
    if (ReelFXType* found = Look(type, reel)) found->Stop();
  }
}
