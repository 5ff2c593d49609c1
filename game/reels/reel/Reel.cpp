/*
 * Runs one reel through its states. Spin pulls the symbols back, WindUpComplete puts the turning
 * drum in place of the strip and writes the new symbols into the hidden strip, and OnFrame turns
 * the drum and counts down until Stop brings the strip back. The reel is idle again only in
 * OnReelHasSettled, which follows the bounce or, without one, comes straight from SpinStopped.
 * Nudge takes a shorter way: it slides the strip itself and joins at SpinStopped. Init has to run
 * before all of this, as it creates the strip and fills the drum.
 */
#include "game/reels/reel/Reel.h"

#include <algorithm>
#include <cmath>

#include "core/Log.h"
#include "core/Random.h"
#include "core/Text.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/reels/effects/ReelFXRoot.h"
#include "game/reels/effects/ReelFXTypeAnticipation.h"
#include "game/reels/effects/ReelFXTypes.h"
#include "game/reels/flights/FlyingExperience.h"
#include "game/reels/reel/Reel2DSymbolsStrip.h"
#include "game/reels/reel/ReelDrum.h"
#include "game/reels/reel/ReelSymbol.h"
#include "game/reels/reel/SymbolBackground.h"
#include "game/reels/reel/SymbolColorSet.h"
#include "game/reels/reel/SymbolDecoration.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/MachineLook.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/view/ReelsManager.h"
#include "game/reels/winboxes/WinBoxes.h"
#include "game/staff/StaffBar.h"
#include "runtime/draw/Atlas.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/scene/Template.h"
#include "runtime/scene/Time.h"
#include "runtime/widgets/Panel.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(Reel, Component)

void Reel::Describe(ClassTable<Reel>& t) {
  t.Field("symbolsRoot", &Reel::symbolsRoot).Field("window", &Reel::window_);
  t.Field("drum", &Reel::drum_);
  // Spin asks for this call by name, so the two strings must stay the same.
  t.Call("StartDrumLater", &Reel::StartDrumLater);
}

namespace {
constexpr float kQuickBounce = 0.75f;    // of the time, after a slam stop
constexpr float kLeastBounce = 0.4f;     // of the way, likewise
constexpr float kFreeSpinWindUp = 0.6f;  // of reels that start together

// Gives a symbol of the drum what the machine lays under and over those at rest.
void Dress(ReelDrum::Slot& slot, const ReelSymbol& model, const std::string& symbol, int place) {
  // An empty name gives an empty picture. The atlas is not tested here, since FillDrum calls Dress
  // only after finding it.
  auto blurred = [](const std::string& name) {
    const char* variant = MachineLook::Current().useMotionBlur ? " BLUR" : "";
    return name.empty() ? Picture() : Atlas::Find("machine")->Get(name + variant);
  };
  if (const SymbolBackground* background = model.symbolBackground()) {
    slot.tile = blurred(background->SpinningTile(symbol));
  }
  // Slots are used again for each spin, so old stickers would pile up.
  slot.stickers.clear();
  if (!model.symbolDecoration()) return;
  for (const Sprite* part : model.symbolDecoration()->SpinningParts(symbol, place)) {
    const Vec3 at = part->Owner()->Position();
    slot.stickers.push_back({blurred(part->SpriteName()), Rect::Around({at.x, at.y}, part->size)});
  }
}
}  // namespace

MachineFront& Reel::machine() const { return PlayedMachine(); }
const ReelSpinModifier& Reel::Modifier(int reel) const { return machine().reelSpinModifiers[reel]; }

// --- building

void Reel::Init(ReelsManager* reelsManager) {
  reelsManager_ = reelsManager;
  animConfig = reelsManager->AnimConfig();
  Object* strip = symbolsRoot ? Template::Make("reels/SymbolsStrip", symbolsRoot) : nullptr;
  reel2DSymbolStrip = strip ? strip->Get<Reel2DSymbolsStrip>() : nullptr;
  if (!reel2DSymbolStrip) {
    Log::Error(Str("The reel ", Name(), " has no place or template for its symbols"));
    return;
  }
  reel2DSymbolStrip->Init(this);
  UpdateNextSymbolStripSprites();
  SetClip(RowsArea(machine().ReelHeight(reelNumber)));
  // Must follow the filling of the strip: FillDrum takes backgrounds and decorations from the
  // symbol at row 0.
  BuildDrum();
  ShowSymbolStrip(true);
}

Rect Reel::RowsArea(int rows) const {
  const MachineLook& look = MachineLook::Current();
  // The top edge stays put while the bottom moves. With a spacing of 100 and 3 rows out of 4, the
  // centre rises by 50 and the height is 300, so the top stays at 200, overhang aside.
  auto below = static_cast<float>(machine().ReelHeight(reelNumber) - rows);
  return Rect::Around(
      {0, look.symbolSpacing * below / 2},
      {look.gridColumnWidth, look.symbolSpacing * (static_cast<float>(rows) + 2 * look.overhang)});
}

void Reel::SetClip(const Rect& area) {
  if (!window_) return;
  window_->clips = true;
  window_->clip = area;
}

void Reel::BuildDrum() {
  const MachineLook& look = MachineLook::Current();
  drum_->radius = look.motionBlurRadius;
  drum_->symbolSize = {look.CellWidth(), look.CellHeight()};
  drum_->slots.resize(look.motionBlurSymbolsCount);
  FillDrum();
}

void Reel::FillDrum() {
  const MachineLook& look = MachineLook::Current();
  const Atlas* art = Atlas::Find("machine");
  const MachineReelsHandler& handler = *reelsManager_->currentmachineReelsHandler();
  bool hasTiles = !look.backgroundTileTemplate.empty();
  auto* tileColours = hasTiles ? Scenes::Find<SymbolColorSet>() : nullptr;
  for (int k = 0; k < static_cast<int>(drum_->slots.size()); ++k) {
    std::string symbol = machine().GetBlurSymbol(reelNumber, k).ToText();
    ReelDrum::Slot& slot = drum_->slots[k];
    bool blank = symbol.empty() || symbol == "bl" || !art;
    slot.symbol = blank ? Picture() : art->Get(look.useMotionBlur ? symbol + " BLUR" : symbol);
    slot.colour = handler.SymbolTint(symbol);
    slot.stretch = look.useMotionBlur ? handler.BlurStretch(symbol) : 1;
    if (const ReelSymbol* model = GetSymbolObject(0); model && art) Dress(slot, *model, symbol, k);
    // The symbol at row 0 serves as the model for the whole drum; only its lookups by symbol name
    // and slot number differ from slot to slot.
    if (!hasTiles) continue;
    // On machines with a tile template this replaces the tile that Dress may have set.
    slot.tile = art ? art->Get("Background_Tile BLUR") : Picture();
    slot.tileColour = tileColours ? tileColours->GetColor(symbol) : Colour();
  }
}

// FillDrum only refills slots that exist, so the drum stays empty until Init builds it again.
void Reel::DestroyMotionBlurSymbols() { drum_->slots.clear(); }

// --- spinning

void Reel::SetSpinDirection(int direction) {
  spinDirection = direction;
  // The random share is the one that holds at this moment; what Spin draws later counts only from
  // the next call.
  rotationStep = static_cast<float>(direction) * (animConfig.spinSpeed + spinSpeedRandomize);
}

void Reel::RestSymbols() { symbolsRoot->SetPosition(Vec2{}); }

void Reel::Spin() {
  currentReelState = ReelState::spinning;
  reelsManager_->ReelChangedSpinningState(true);
  CancelCalls();
  float reels = static_cast<float>(machine().numberOfReels);
  float seconds = animConfig.windUpTime;
  if (reelsManager_->spinStyle == SpinStyle::Staggered) {
    // Makes the reels start from left to right. With 5 reels, a wind-up of 0.5 and a stagger of
    // 0.1, reel 0 takes 0 seconds and reel 4 takes 0.4. A larger stagger would go below zero,
    // hence the max further down.
    seconds += animConfig.staggerTime * (static_cast<float>(reelNumber) - reels);
  } else if (machine().spinType == SpinType::FREESPIN) {
    seconds = kFreeSpinWindUp;
  }
  spinSpeedRandomize = Random::Looks().Range(0, animConfig.spinSpeedRandomize);
  FillDrum();
  Tween::Kill(symbolsRoot.Get());
  // The state is already spinning, so this flag alone keeps OnFrame from counting down and turning
  // the drum.
  inWindup = true;
  if (animConfig.windUpTime <= 0) return CallLater("StartDrumLater", 0.01f);
  float from = symbolsRoot->Position().y;
  float by = animConfig.windUpAmt * MachineLook::Current().symbolSpacing;
  // The pull goes against the spin: for direction 1, which runs down, 0 becomes +by, and for -1 it
  // becomes -by.
  Tween::MoveY(symbolsRoot, spinDirection > 0 ? from + by : -(from + by), std::max(0.f, seconds))
      .Ease(animConfig.windUpEaseType)
      .OnComplete(this, [this] { WindUpComplete(); });
}

void Reel::WindUpComplete() {
  inWindup = false;
  // The acceleration curve is read by this time, so each spin has to begin at its start.
  spunFor = 0;
  ShowSymbolStrip(false);
  UpdateNextSymbolStripSprites();
  RestSymbols();
  // Reel 0 has no reel to its left to wait for, so its turn has come as soon as the drum runs.
  if (reelNumber == 0) PlayAnticipationEffects(true);
  reelsManager_->OnReelsFinishedWindUp();
}

void Reel::OnFrame() {
  if (inWindup || currentReelState != ReelState::spinning) return;
  // Reels stop from left to right: only the next one counts down.
  if (reelsManager_->GetNextReelToStop() == reelNumber) spinTimeRemaining -= Time::Delta();
  // This holds for a reel whose turn has not come as well: setting its time to 0 stops it on the
  // next frame.
  if (spinTimeRemaining <= 0) return Stop();
  spunFor += Time::Delta();
  float speed = animConfig.accelerationCurve.At(spunFor);
  if (spinTimeRemaining < animConfig.decelerationTime) {
    // With a deceleration time of 0.5 and 0.2 left, the curve is read at 0.6. The division can't
    // be by zero, because the time left is above 0 and below the divisor.
    speed *= animConfig.decelerationCurve.At(1 - spinTimeRemaining / animConfig.decelerationTime);
  }
  drum_->Turn(rotationStep * Time::Scale() * speed);
}

// --- stopping

void Reel::Stop() {
  if (currentReelState != ReelState::spinning) return;
  EndSuspense();  // before that of the next reel begins
  reelsManager_->OnReelsStopping(reelNumber);
  // Has to be set before SpinStopped, which without a bounce makes the reel idle within the same
  // call; set afterwards, it would undo that.
  currentReelState = ReelState::stopping;
  SpinStopped();
  onStopped.Emit();
  reel2DSymbolStrip->OnShow();
}

void Reel::SpinStopped() {
  Survive([&] { reelsManager_->currentmachineReelsHandler()->CheckExpandingRow(reelNumber); });
  if (reelsManager_->debugLog) {
    Log::Info(Str(Name(), " stopped, ", reelsManager_->GetReelsSpinning(), " reels spinning"));
  }
  ShowSymbolStrip(true);
  Tween::Kill(symbolsRoot.Get());
  inWindup = false;
  // A nudge ends without a bounce, and so does a slam stop unless secondary motion is switched on
  // for it.
  bool bounces = reelsManager_->GetSpinState() != ReelsSpinState::Nudging &&
                 (!reelsManager_->spinCancelled || ReelsManager::secondaryMotionOnSpinCancel);
  if (bounces) {
    RestSymbols();
    Bounce();
  }
  PrehighlightSymbols();
  // With a bounce, the end of its tween does this instead. Exactly one of the two must happen, or
  // the manager never hears that the reel is at rest.
  if (!bounces) OnReelHasSettled();
}

void Reel::Bounce() {
  float strength = 1, seconds = animConfig.stopBounceTime;
  if (reelsManager_->spinCancelled) {  // further right, and last, they bounce more
    int reels = machine().numberOfReels;
    // With 5 reels, reel 0 stopping while 5 spin gets 0 - 5 + 5 + 1 = 1, and reel 4 while 1 spins
    // gets 9. At a strength of 0.1 per share that makes 0.5 and, capped, 1.
    auto share = static_cast<float>(reelNumber - reelsManager_->GetReelsSpinning() + reels + 1);
    strength =
        std::min(1.f, kLeastBounce + share * ReelsManager::spinCancelSecondaryMotionStrength);
    seconds *= kQuickBounce;
  }
  float cell = MachineLook::Current().symbolSpacing * strength * static_cast<float>(spinDirection);
  Tween::Value(symbolsRoot.Get(), 0, 1, seconds,
               [this, cell](float t) {
                 symbolsRoot->SetPosition(Vec2{0, animConfig.stopBounceCurve.At(t) * cell});
                 // Win boxes are not moved by symbolsRoot, so they are given its height at each
                 // step.
                 WinBoxes::Instance()->SetBouncePosition(reelNumber, symbolsRoot->Position().y);
               })
      .Ease(Ease::Linear)
      .OnComplete(this, [this] { OnReelHasSettled(); });
}

void Reel::OnReelHasSettled() {
  // Set before the manager and the handler are told, so both find the reel idle.
  currentReelState = ReelState::idle;
  reelsManager_->ReelChangedSpinningState(false);
  Survive([&] { reelsManager_->currentmachineReelsHandler()->OnReelSettled(*this); });
  for (int row = 0; row < machine().VisibleRows(reelNumber); ++row) {
    // Each such symbol in sight gets a red box and sends off its flying effect, once per landing.
    if (machine().GetSymbol(reelNumber, row) != MachineFront::SYMBOL_XP) continue;
    WinBoxes::Instance()->AddWinBox({.reel = reelNumber, .row = row, .colour = {1, 0, 0, 1}});
    FlyingExpSymbolHandler::Instance()->CreateFlyingEffect(reelNumber, row);
  }
  WinBoxes::Instance()->SetFinalPosition(reelNumber);
}

void Reel::Nudge(int scrollSteps, float nudgeDelay) {
  if (scrollSteps == 0) Log::Error("scrollSteps is 0. Should be > or < than 0.");
  reel2DSymbolStrip->SetScrollingSymbols(scrollSteps, -scrollSteps);
  currentReelState = ReelState::spinning;
  reelsManager_->ReelChangedSpinningState(true);
  CancelCalls();
  SetPeripherierySymbolsVisible(true);
  Tween::Kill(symbolsRoot.Get());
  // Keeps OnFrame away, which would otherwise count down the spin time and could call Stop in the
  // middle of the slide.
  inWindup = true;
  // The sign gives the way and the size gives the time: -2 steps at a spacing of 100 slide to -200
  // in twice the nudge time.
  float to = MachineLook::Current().symbolSpacing * static_cast<float>(scrollSteps);
  Object* strip = reel2DSymbolStrip->Owner();
  Tween::MoveY(strip, to, std::abs(animConfig.nudgeTime * static_cast<float>(scrollSteps)))
      .Ease(Ease::BackInOut)
      .Delay(nudgeDelay)
      .OnComplete(this, [this, strip = Ref<Object>(strip)] {
        // The strip jumps back to its origin and takes the machine's symbols in the same call, so
        // the jump is not seen. For that the machine's grid must hold the nudged rows by now.
        strip->SetPosition(Vec2{});
        reel2DSymbolStrip->SetScrollingSymbols(0, 0);
        UpdateNextSymbolStripSprites();
        SpinStopped();
        onStopped.Emit();
      });
}

// --- suspense

void Reel::PlayAnticipationEffects(bool hasReached) {
  const ReelSpinModifier& modifier = Modifier(reelNumber);
  if (modifier.effect == ReelSpinEffect::NONE || machine().reelsLocked[reelNumber]) return;
  if (!reelsManager_->currentmachineReelsHandler()->ShowsAnticipation(modifier.effect)) return;
  if (reelsManager_->spinCancelled) return;
  // What has burned since the spin began is heard anew, now that all wait for this reel.
  const bool burnsSince = modifier.effectTiming == ReelSpinEffectTiming::ON_SPIN;
  // The effect itself has been running since the start of the spin, so only the sound is begun,
  // and only if it is not yet playing.
  if (hasReached && burnsSince && modifier.stopAfterReel >= reelNumber) {
    if (!SlotsSoundManager::reels().spinLongerLoop) SlotsSoundManager::reels().PlaySpinLongerLoop();
    return;
  }
  auto moment = hasReached ? ReelSpinEffectTiming::WHEN_REACHED : ReelSpinEffectTiming::ON_SPIN;
  // A reel shows its effect at one moment only; the call for the other moment ends here.
  if (modifier.effectTiming != moment) return;
  constexpr float kUsual = 8, kLongest = 16;
  // Multipliers up to 8 count as the usual length and those above 16 as 16. For 12 this gives 4,
  // so the racer gets 1.5 and the anticipation 5.5.
  float longer = std::clamp(modifier.timeMultiplier, kUsual, kLongest) - kUsual;
  if (ReelsManager::UseOldReelFX) {
    reelsManager_->reelFX()->Play<ReelFXTypeReelBorderRacer>(reelNumber, 1 + longer / kUsual);
  } else {
    reelsManager_->reelFX()->Play<ReelFXTypeAnticipation>(reelNumber, 1 + 9 * longer / kUsual);
  }
  // The loop is started once and not again until EndSuspense has cleared the flag.
  if (playingAnticipationEffect) return;
  playingAnticipationEffect = true;
  SlotsSoundManager::reels().PlaySpinLongerLoop();
}

void Reel::EndSuspense() {
  SlotsSoundManager::reels().StopSpinLongerLoop();
  playingAnticipationEffect = false;
  if (reelsManager_->spinCancelled) return;
  for (int reel = reelNumber + 1; reel < machine().numberOfReels; ++reel) {
    // Ends effects further right that were tied to this reel: one on reel 4 with stopAfterReel 2
    // goes out when reel 2 stops.
    if (Modifier(reel).stopAfterReel != reelNumber) continue;
    if (Modifier(reel).effect == ReelSpinEffect::NONE) continue;
    reelsManager_->reelFX()->Stop<ReelFXTypeAnticipation>(reel);
  }
}

// --- strip and drum

void Reel::ShowSymbolStrip(bool show) {
  // A switch still waiting for the end of the frame would otherwise undo this one. The class is
  // named because Reel's own Stop hides the inherited one.
  Component::Stop(drumSwitch_);
  // The strip comes back at once, but it is hidden only in ShowDrum, together with the drum's
  // appearance, so one of them is there at any time.
  if (show) reel2DSymbolStrip->SetActive(true);
  if (!ReelsManager::hideMotionBlurAtEndOfFrame) return ShowDrum(!show);
  drumSwitch_ = Start(ShowDrumAtEndOfFrame(!show));
}

// Both change after this frame was drawn, so that neither is missing in between.
Routine Reel::ShowDrumAtEndOfFrame(bool show) {
  co_await EndOfFrame();
  ShowDrum(show);
}

void Reel::ShowDrum(bool show) {
  drum_->SetActive(show);
  if (show) reel2DSymbolStrip->SetActive(false);
}

void Reel::UpdateNextSymbolStripSprites() {
  // Takes one row beyond the window on either side: with 3 rows, -1 to 3. These cells slide into
  // view during the wind-up and the bounce.
  for (int row = -1; row <= machine().numberOfRows; ++row) {
    SetSymbol(machine().GetSymbol(reelNumber, row).ToText(), row);
  }
  reel2DSymbolStrip->StackSymbols();
}

void Reel::SetSymbol(const std::string& symbol, int row) {
  reel2DSymbolStrip->SetSymbol(symbol, row);
}

ReelSymbol* Reel::GetSymbolObject(int row) const {
  // The strip counts from the cell above the window, so row -1 is index 0.
  return reel2DSymbolStrip->GetSymbolByIndex(row + 1);
}

std::string Reel::GetSymbolName(int row) const {
  ReelSymbol* symbol = GetSymbolObject(row);
  return symbol ? symbol->SpriteName() : "";
}

void Reel::SetPeripherierySymbolsVisible(bool state) {
  reel2DSymbolStrip->SetPeripherierySymbolsVisible(state);
}

// --- measures

Vec3 Reel::GetSymbolPosition(int row) const {
  ReelSymbol* symbol = GetSymbolObject(row);
  if (!symbol) return Owner()->WorldPosition();
  Vec3 bounce = symbolsRoot->Position();
  // Taken out in the reel's own space, where symbolsRoot's offset applies: a symbol at 130 during
  // a bounce of 30 gives 100. The slide of a nudge moves the strip instead and stays in the
  // result.
  return Owner()->ToWorld(Owner()->ToLocal(symbol->Owner()->WorldPosition()) - bounce);
}

Vec3 Reel::GetSymbolLocalPosition(int row) const {
  ReelSymbol* symbol = GetSymbolObject(row);
  return symbol ? symbol->Owner()->Position() : Vec3();
}

float Reel::GetReelWidth() const {
  return MachineLook::Current().CellWidth() * symbolsRoot->WorldScale().x;
}
float Reel::GetSymbolScale() const { return MachineLook::Current().CellHeight(); }
// Counts the machine's rows and not this reel's own height, which RowsArea uses.
float Reel::GetReelHeight() const {
  return MachineLook::Current().symbolSpacing * static_cast<float>(machine().numberOfRows) *
         symbolsRoot->WorldScale().y;
}

Vec3 Reel::GetAnchorPoint(Side side) const {
  Vec3 at = Owner()->WorldPosition();
  // Half sizes, since the reel's position is its middle: 100 wide and 300 high puts the top left
  // at -50, +150 from it.
  float w = GetReelWidth() / 2, h = GetReelHeight() / 2;
  switch (side) {
    case Side::Left:
      return at + Vec3{-w, 0};
    case Side::TopLeft:
      return at + Vec3{-w, h};
    case Side::Top:
      return at + Vec3{0, h};
    case Side::TopRight:
      return at + Vec3{w, h};
    case Side::Right:
      return at + Vec3{w, 0};
    case Side::BottomRight:
      return at + Vec3{w, -h};
    case Side::Bottom:
      return at + Vec3{0, -h};
    case Side::BottomLeft:
      return at + Vec3{-w, -h};
    case Side::Centre:
      break;
  }
  return at;
}

std::string Reel::GetDebugText() const {
  // Indexed by ReelState, so a new state needs a colour here too.
  static constexpr const char* kColours[] = {"[99CCFF]", "[66FF66]", "[FF6666]"};
  const int state = static_cast<int>(currentReelState);
  const ReelSpinModifier& modifier = Modifier(reelNumber);
  const bool isRunning = spinTimeRemaining >= 0;
  std::string text =
      Str(kColours[state], EnumName(currentReelState), " ", StaffBar(2 << state), "[-]\nT-",
          isRunning ? FormatNumber(Decimal(spinTimeRemaining), "0.00") : "-", "\n",
          StaffBar(std::min(static_cast<int>(4 * spinTimeRemaining), 20)),
          "\nAnticipation: ", EnumName(modifier.effect), " ", EnumName(modifier.effectTiming));
  // A value at or beyond the number of reels names no reel to wait for and is left out.
  if (modifier.stopAfterReel < machine().numberOfReels)
    text += Str("\nstopAfterReel: ", modifier.stopAfterReel);
  return Str(text, "\nx", modifier.timeMultiplier);
}
