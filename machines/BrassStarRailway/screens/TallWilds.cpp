/*
 * Lays one tall picture over winning wilds that stand on each other in a reel. CheckExpension
 * looks for the longest run in each reel and calls Show for those of two or more; Show plays that
 * reel's effect, whose SetUp sizes it, fetches the living symbol and unrolls it. The effect holds
 * a render count on the scene it shows, taken in ShowLiving and given back when it is disabled.
 */
#include "machines/BrassStarRailway/screens/TallWilds.h"

#include <algorithm>

#include "core/Text.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/reels/effects/ReelFXRoot.h"
#include "game/reels/effects/ReelMeasures.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/symbolfx/SymbolFX.h"
#include "game/reels/view/MachineLook.h"
#include "game/reels/view/ReelsManager.h"
#include "runtime/draw/Picture.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Sprite.h"

namespace {

// It unrolls from its upper edge, between two sparks.
class TwoThreeFullColumnGrowEffect : public ReelFXType {
 public:
  static void Describe(ClassTable<TwoThreeFullColumnGrowEffect>& t) {
    using Self = TwoThreeFullColumnGrowEffect;
    t.Field("top", &Self::top).Field("picture", &Self::picture).Field("energyBG", &Self::energyBG);
    t.Field("topEffect", &Self::topEffect).Field("bottomEffect", &Self::bottomEffect);
    t.Field("duration", &Self::duration);
  }
  Ref<Object> top;  // holds all the rest
  Ref<SharedSceneView> picture;
  Ref<Sprite> energyBG;
  Ref<Object> topEffect, bottomEffect;
  float duration = 1;

  void SetUp(int row, int cells) {
    const ReelMeasures reel = ReelMeasures::Now();
    const Vec2 size{reel.column, reel.spacing * static_cast<float>(cells)};
    // Row 0 starts at the reel's upper edge, half its height above the middle. With a height of
    // 300 and a spacing of 100, row 1 starts at 150 - 100 = 50.
    top->SetPosition(Vec2{0, reel.Height() / 2 - reel.spacing * static_cast<float>(row)});
    ShowLiving(Str("wi_", cells));
    picture->size = size;
    energyBG->size = size * 1.7f;
    energyBG->Owner()->SetPosition(Vec2{0, -size.y / 2});
    // The lower spark keeps to the growing edge: for a picture 200 high, a part of 0.5 puts it at
    // -100.
    auto grow = [this, size](float part) {
      picture->Owner()->SetScale(Vec3{1, part, 1});
      bottomEffect->SetPosition(Vec2{0, -size.y * part});
    };
    grow(0);
    ShowSparks(true);
    // Ends an earlier unrolling of this effect, whose completion would otherwise put out the new
    // sparks.
    Tween::Kill(this);
    Tween::Value(this, 0.f, 1.f, duration, grow).Ease(Ease::CubicOut).OnComplete(this, [this] {
      ShowSparks(false);
    });
  }

  void OnDisabled() override {
    ReelFXType::OnDisabled();
    Release();
  }

 private:
  // The scene of that symbol (symbolfx.json), which goes on for as long as a reel shows it.
  void ShowLiving(const std::string& symbol) {
    SymbolFXRenderManager& scenes = *SymbolFXRenderManager::Instance();
    picture->scene = scenes.GetSymbolFXRenderToTexture(symbol);
    if (picture->scene) {
      picture->scene->size = Picture::Find(MachineLook::Picture(symbol)).Size();
    }
    scenes.AddRenderCount(symbol);  // first, so that the same scene goes on
    Release();
    shown_ = symbol;
  }
  void Release() {
    if (auto* scenes = SymbolFXRenderManager::IfMade()) scenes->RemoveRenderCount(shown_);
    shown_.clear();
  }

  void ShowSparks(bool on) {
    topEffect->SetActive(on);
    bottomEffect->SetActive(on);
  }

  // The symbol whose render count this effect holds; empty when it holds none.
  std::string shown_;
};

ReelFXRoot& TallWildEffects() { return *ReelsManager::Instance()->reelFX(); }

}  // namespace

REGISTER_COMPONENT(TwoThreeFullColumnGrowEffect, ReelFXType)
REGISTER_COMPONENT(TwoThreeColumnExpansionEffectHandler, Component)

bool TwoThreeColumnExpansionEffectHandler::CheckExpension() {
  const MachineFront& machine = PlayedMachine();
  bool any = false;
  for (int reel = 0; reel < machine.numberOfReels; ++reel) {
    int run = 0, longest = 0, first = 0;
    for (int row = 0; row < machine.numberOfRows; ++row) {
      // A wild that is no part of a win breaks the run, just as another symbol does.
      const bool counts = machine.slotWinningSymbols.Has(reel, row) &&
                          machine.GetSymbol(reel, row) == MachineFront::SYMBOL_WILD;
      run = counts ? run + 1 : 0;
      if (run <= longest) continue;
      longest = run;
      // For wilds in rows 1 and 2 the run is 2 at row 2, so first is 2 + 1 - 2 = 1. Of two runs of
      // equal length the upper one stays.
      first = row + 1 - run;
    }
    if (longest < 2) continue;
    // Four wilds in a column get the picture for three, over the upper three.
    Show(reel, first, std::min(longest, 3));
    any = true;
  }
  return any;
}

void TwoThreeColumnExpansionEffectHandler::Show(int reel, int row, int height) {
  auto* effect = TallWildEffects().GetReelFX<TwoThreeFullColumnGrowEffect>(reel);
  // A reel without this effect stays as it is, with no sound.
  if (!effect) return;
  TallWildEffects().Play<TwoThreeFullColumnGrowEffect>(reel);
  effect->SetUp(row, height);
  SlotsSoundManager::PlaySound(SlotsSoundManager::reels().expandingWild, "UI");
}

bool TwoThreeColumnExpansionEffectHandler::IsShowing(int reel) const {
  const auto* effect = TallWildEffects().GetReelFX<TwoThreeFullColumnGrowEffect>(reel);
  return effect && effect->IsActive();
}

void TwoThreeColumnExpansionEffectHandler::Hide(int reel) {
  TallWildEffects().Stop<TwoThreeFullColumnGrowEffect>(reel);
}

void TwoThreeColumnExpansionEffectHandler::HideAll() {
  TallWildEffects().StopAll<TwoThreeFullColumnGrowEffect>();
}
