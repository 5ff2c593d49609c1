/*
 * Plays the big-win window from a payout that must be in FinalCreditPayout before the window is
 * enabled. OnCreated turns the tier list into credit thresholds, and OnEnabled picks the tier
 * reached and starts Climb, which fills the meter once for each tier and then a last time in part.
 * Skip stops that routine and jumps to the same final tier. Both ways end in FadeAway, which
 * deactivates the window, and OnDisabled then saves the win and reports the closing. The coin
 * count runs beside the climb and ends through CountUpFinished.
 */
#include "game/reels/celebrations/BigWinEffect.h"

#include <algorithm>

#include "core/Json.h"
#include "core/Random.h"
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/data/JsonRecord.h"
#include "game/app/data/Localization.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/player/Economy.h"
#include "game/player/Game.h"
#include "game/player/PlayerNotices.h"
#include "game/player/PlayerSlots.h"
#include "game/reels/celebrations/CelebrationSlots.h"
#include "game/reels/celebrations/WinEffects.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/view/ReelsManager.h"
#include "game/ui/coins/CoinStackManager.h"
#include "game/ui/frames/Afterimage.h"
#include "game/ui/text/CountUpLabel.h"
#include "runtime/Resources.h"
#include "runtime/motion/Particles.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Panel.h"
#include "runtime/widgets/SceneView.h"
#include "runtime/widgets/Sprite.h"

REGISTER_CLASS(BigWinCrescendoItem)
REGISTER_COMPONENT(BigWinEffect, Component)
REGISTER_COMPONENT(BigWinMaxBetUI, Component)

void BigWinCrescendoItem::Describe(ClassTable<BigWinCrescendoItem>& t) {
  using Tier = BigWinCrescendoItem;
  // The key "words" fills the member word. creditThreshold isn't listed, since OnCreated computes
  // it from multiplier.
  t.Field("words", &Tier::word).Field("localizationKey", &Tier::localizationKey);
  t.Field("multiplier", &Tier::multiplier).Field("animationTime", &Tier::animationTime);
  t.Field("color", &Tier::color);
}

void BigWinEffect::Describe(ClassTable<BigWinEffect>& t) {
  using Effect = BigWinEffect;
  t.Field("finalResultsDuration", &Effect::finalResultsDuration);
  t.Field("crescendoTimePerLevelCurve", &Effect::crescendoTimePerLevelCurve);
  t.Field("panel", &Effect::panel_).Field("coinLabel", &Effect::coinLabel_);
  t.Field("textLabel", &Effect::textLabel_).Field("glowLabel", &Effect::glowLabel_);
  t.Field("textGroup", &Effect::textGroup_).Field("coinSourceGlow", &Effect::coinSourceGlow_);
  t.Field("sliderFill", &Effect::sliderFill_).Field("fullMeterGlow", &Effect::fullMeterGlow_);
  t.Field("skipButton", &Effect::skipButton_).Field("coinParticles", &Effect::coinParticles_);
  t.Field("fillBarParticles", &Effect::fillBarParticles_).Field("confetti", &Effect::confetti_);
  t.Field("particles", &Effect::particles_).Field("widgets", &Effect::widgets_);
  t.Field("rays", &Effect::rays_).Field("amountFlash", &Effect::amountFlash_);
  t.Call("Skip", &Effect::Skip);
}

namespace {

constexpr float kMusicMeanwhile = 0.15f;
constexpr float kEntry = 0.25f;
constexpr float kRoom = 1840;   // for the headline, which is whole even as it hits the screen
constexpr float kRays = 0.63f;  // their alpha while the coins are counted
constexpr int kPunches = 11;    // a second
constexpr float kElasticity = 1.5f;
constexpr float kRestBeforeLastFill = 0.3f, kStaysAfterLastFill = 1.5f;
constexpr float kSkipWait = 0.5f, kSkipFade = 0.6f;

const SoundClip& OwnSound() {
  return SlotsSoundManager::GetMachineSound(MachineSoundNormalType::customWinSound);
}
bool HasOwnSound() {
  // Either the manager or its handler may be absent, and a handler that claims a sound counts only
  // if the clip isn't empty.
  const ReelsManager* reels = ReelsManager::Instance();
  const auto* handler = reels ? reels->currentmachineReelsHandler() : nullptr;
  return handler && handler->HasOwnBigWinSound() && !OwnSound().empty();
}

// The range keeps clear of both ends, so the meter looks neither empty nor full.
float AnyPartOfMeter() { return Random::Looks().Range(0.2f, 0.9f); }

}  // namespace

bool BigWinEffect::showCoinStack() { return CoinStackManager::Instance() != nullptr; }

void BigWinEffect::OnCreated() {
  Decimal lowest = BigWinSlots::LowestCreditPack();
  // Without a positive price from the store every threshold would be 0 and each win would reach
  // the top tier, so a base size steps in.
  if (lowest.Sign() <= 0) lowest = Game::base199CreditPackSize();
  for (const Json& entry : Resources::ReadJson("reels/big-win-tiers.json").Items()) {
    BigWinCrescendoItem& tier = crescendoDataList_.emplace_back();
    JsonRecord::Read(tier, entry);
    // With a smallest pack of 1000 credits, a multiplier of 2.5 gives a threshold of 2500.
    // ReachedTier takes the first threshold above the win, so the list has to be in ascending
    // order.
    tier.creditThreshold = lowest * Decimal(tier.multiplier);
  }
  // ShowTier returns to these values before each punch, so they are taken before anything has
  // moved the group.
  originalTextGroupScale_ = textGroup_->Scale();
  originalTextGroupPosition_ = textGroup_->Position();
  headlineWidth_ = textLabel_->size.x;
  coinLabel_->onCountUpComplete.Add(this, [this] { CountUpFinished(); });
  skipButton_->onClick.Add(this, [this] { Skip(); });
}

int BigWinEffect::ReachedTier() const {
  auto above = std::ranges::find_if(crescendoDataList_, [](const BigWinCrescendoItem& tier) {
    return tier.creditThreshold > FinalCreditPayout;
  });
  // The tier before the first one out of reach is the one reached. With thresholds 10, 20 and 40,
  // a win of 25 stops at index 2 and gives 1. A win of 5 would give -1 but is raised to 1, so even
  // the smallest climb has one full fill. If no threshold is above the win, the last tier results.
  return std::max(1, static_cast<int>(above - crescendoDataList_.begin()) - 1);
}

void BigWinEffect::OnEnabled() {
  skipping_ = false;
  // ReachedTier returns at least 1, so a list of fewer than two tiers would be read past its end.
  if (FinalCreditPayout.Sign() <= 0 || crescendoDataList_.size() < 2) return SetActive(false);
  // The old record is read now and compared with the new win in OnDisabled.
  lastBigWinValue_ = BigWinCollectionSlots::getLastSavedBigWin(MachineSlots::currentLevelName());
  finalIndex_ = ReachedTier() + 1;
  panel_->SetAlpha(0);
  Tween::Alpha(panel_, 1, kEntry);
  headlineScale_ = 1;
  // The headline's growth and the fading of the rays belong to other objects, so Kill(this) in
  // OnDisabled doesn't end them. Leftovers from the last showing would spoil the values set here.
  Tween::Kill(textLabel_->Owner());
  textLabel_->Owner()->SetScale(1);
  Tween::Kill(rays_.Get());
  rays_->SetAlpha(kRays);
  ShowColour(crescendoDataList_[0].color);
  // ShowTier fits the headline's width by headlineScale_, which therefore has to be back at 1 by
  // now.
  ShowTier(0);
  sliderFill_->amount = 0;
  amountFlash_->SetAlpha(0);
  coinSourceGlow_->SetScale(0.1f);
  Tween::Scale(coinSourceGlow_, 1, 0.5f).Ease(Ease::Linear);
  skipButton_->SetActive(true);

  const SoundClip& count = HasOwnSound() ? OwnSound() : SlotsSoundManager::wins().bigWinCountUp;
  countUpSound_ = SlotsSoundManager::PlaySFX(count, {.loop = true, .duckVolume = kMusicMeanwhile});
  counting_ = true;
  coinLabel_->UpdateCoinLabel(0);
  climbing_ = Start(Climb());
}

// --- the climb

Routine BigWinEffect::Climb() {
  co_await NextFrame();  // all parts are awake
  float seconds = crescendoDataList_[finalIndex_ - 1].animationTime;
  // The coins count on through the last fill: with an animationTime of 5 and a
  // finalResultsDuration of 1.5 they take 6.5 seconds.
  coinLabel_->countDuration = seconds + finalResultsDuration;
  coinLabel_->SetText(FinalCreditPayout, 0);
  coinParticles_->Play();
  // Gives the moment at which a tier is reached, counted from the start of the climb. With
  // finalIndex_ 4, 5 seconds and a straight curve, tiers 1, 2 and 3 come at 2.5, 3.75 and 5, so
  // the fills last 2.5, 1.25 and 1.25 seconds.
  auto reached = [&](int tier) {
    if (tier == 0) return 0.f;
    float part = static_cast<float>(tier + 1) / static_cast<float>(finalIndex_);
    return seconds * crescendoTimePerLevelCurve.At(part);
  };
  for (int tier = 1; tier < finalIndex_; ++tier) {
    float time = reached(tier) - reached(tier - 1);
    fillBarParticles_->Play();
    Fill(0, 1, time);
    // The colour moves toward that of the tier still shown in the headline; the next tier's colour
    // follows during the next fill.
    Tween::Value(this, sliderFill_->colour, crescendoDataList_[tier - 1].color, time,
                 [this](Colour colour) { ShowColour(colour); });
    co_await Seconds(time);
    FillEnded(tier);
  }

  // finalIndex_ is also the index of the next tier, which doesn't exist when the highest has been
  // reached. The meter then stops at a random place.
  bool isHighest = finalIndex_ == static_cast<int>(crescendoDataList_.size());
  float end = AnyPartOfMeter();
  if (isHighest) {
    HideSkipButton();
  } else {
    // The last fill shows how near the next tier was: a win of 25 with the next threshold at 40
    // stops at 0.625.
    end = static_cast<float>(
        (FinalCreditPayout / crescendoDataList_[finalIndex_].creditThreshold).ToDouble());
  }
  co_await Seconds(kRestBeforeLastFill);
  Fill(0, end, finalResultsDuration);
  // The fade is part of the stay. With a last fill of 1.5 seconds this waits 2.4, and the 0.6 of
  // the fade end 1.5 seconds after the fill.
  co_await Seconds(finalResultsDuration + kStaysAfterLastFill - kSkipFade);
  co_await FadeAway(0, kSkipFade);
}

void BigWinEffect::Fill(float from, float to, float seconds) {
  // Two fills at once would both write the amount, so the earlier one ends first.
  filling_.Kill();
  filling_ = Tween::Value(this, from, to, seconds, [this](float part) {
               sliderFill_->amount = part;
             }).Ease(Ease::Linear);
}

void BigWinEffect::FillEnded(int tier) {
  auto height = static_cast<float>(tier);
  Vec2 window = SceneView::Size();
  // A square or tall window gives 0.016, and one twice as wide as high, or wider, gives 0.06.
  float growth = 0.016f + 0.044f * std::clamp(window.x / window.y - 1, 0.f, 1.f);
  // The steps get smaller as the climb goes on: with a growth of 0.06, tier 1 adds 12 percent,
  // tier 2 adds 6 and tier 3 adds 4. The tier must be at least 1, as it divides here. ShowTier
  // reads the new scale, so this comes before it.
  headlineScale_ *= 1 + growth / (0.5f * height);
  Tween::Kill(textLabel_->Owner());
  Tween::Scale(textLabel_->Owner(), headlineScale_, 1);
  ShowTier(tier);
  if (!HasOwnSound()) Sound::Play("wins/tier-up", {.pitch = 1 + 0.02f * height});
  if (confetti_) confetti_->Play();
  fillBarParticles_->Stop();
  sliderFill_->amount = 0;
}

void BigWinEffect::ShowTier(int tier) {
  const BigWinCrescendoItem& item = crescendoDataList_[tier];
  std::string text = Localization::Localize(item.localizationKey, item.word);
  textLabel_->SetText(text);
  if (glowLabel_) glowLabel_->SetText(text);
  // A punch that is cut short leaves the group moved and scaled, and the next would start from
  // there, so it is put back first.
  Tween::Kill(textGroup_);
  textGroup_->SetScale(originalTextGroupScale_);
  textGroup_->SetPosition(originalTextGroupPosition_);

  const float punch = 0.2f + 0.025f * static_cast<float>(std::min(tier, 20));
  // The width is limited so that it stays within kRoom at the current scale and the full punch. At
  // tier 0, with scale 1 and a punch of 0.2, the limit is 1840 / 1.2, about 1533.
  textLabel_->size.x = std::min(headlineWidth_, kRoom / (headlineScale_ * (1 + punch)));
  Tween::PunchPosition(textGroup_, {0, 12}, 0.3f, 10, 1);
  Tween::PunchScale(textGroup_, {punch, punch}, 0.25f, kPunches, kElasticity);  // one hit
  for (Particles* burst : particles_) burst->Play();
  fullMeterGlow_->SetAlpha(1);
  Tween::Alpha(fullMeterGlow_, 0, 0.6f).Ease(Ease::Linear);
}

void BigWinEffect::ShowColour(Colour colour) {
  sliderFill_->colour = colour;
  for (Particles* burst : particles_) burst->startColour = colour;
  // Each widget keeps its own alpha and takes only the hue.
  for (Widget* widget : widgets_) widget->colour = colour.WithAlpha(widget->colour.a);
}

void BigWinEffect::CountUpFinished() {
  // Only the first call after OnEnabled gets through. OnDisabled clears the flag too, so a count
  // that ends after closing plays nothing.
  if (!std::exchange(counting_, false)) return;
  countUpSound_.FadeOut(0.15f);
  SlotsSoundManager::PlaySound(SlotsSoundManager::wins().bigWinSound, "UI");
  Object* amount = coinLabel_->Owner();
  Tween::PunchPosition(amount, {0, 15}, 0.4f, kPunches, kElasticity);
  Tween::PunchScale(amount, {0.25f, 0.25f}, 0.4f, kPunches, kElasticity);
  amountFlash_->SetAlpha(1);
  Tween::Alpha(amountFlash_, 0, 0.6f).Delay(0.35f).Ease(Ease::Linear);
  Tween::Alpha(rays_, 0, 1).Ease(Ease::Linear);
  coinParticles_->Stop();
  fillBarParticles_->Stop();
  Tween::Scale(coinSourceGlow_, 0.1f, 0.5f);
}

// --- the end

void BigWinEffect::Skip() {
  if (std::exchange(skipping_, true)) return;
  HideSkipButton();
  // The routine has to stop before the tweens are killed and the final tier is shown, or it would
  // go on to start another fill over them. Kill(this) also ends the colour tween, which would
  // overwrite the colour set next.
  Stop(climbing_);
  filling_.Kill();
  Tween::Kill(this);
  ShowColour(crescendoDataList_[finalIndex_ - 1].color);
  ShowTier(finalIndex_ - 1);
  sliderFill_->amount = AnyPartOfMeter();
  coinLabel_->FinishAt(FinalCreditPayout);
  Start(FadeAway(kSkipWait, kSkipFade));
}

void BigWinEffect::HideSkipButton() {
  // Climb hides the button at the highest tier and Skip hides it as well; this check leaves a
  // single afterimage.
  if (!skipButton_->IsActive()) return;
  skipButton_->SetActive(false);
  LeaveAfterimage(skipButton_->Owner(), 0.8f);
}

Routine BigWinEffect::FadeAway(float delay, float seconds) {
  skipping_ = true;  // a tap that comes too late doesn't begin it anew
  co_await Seconds(delay);
  co_await Finished(Tween::Alpha(panel_, 0, seconds).Ease(Ease::Linear));
  // Deactivating leads to OnDisabled, where the win is saved, so the fade must be over by then.
  SetActive(false);
}

void BigWinEffect::OnDisabled() {
  countUpSound_.Stop();
  counting_ = false;
  coinParticles_->Clear();
  Tween::Kill(this);
  // A win equal to the record is saved again; a smaller one leaves it alone.
  if (lastBigWinValue_ <= FinalCreditPayout) {
    BigWinCollectionSlots::saveWin(MachineSlots::currentLevelName(), FinalCreditPayout);
  }
  // Else the balance waits for the coins, which fall now.
  if (!showCoinStack()) NotificationCenter::PostNotification(this, kUpdatePlayerStats);
  // This comes last, when the win is already saved and the sound has stopped.
  WinEffects::OnWindowClosed();
}

// --- the hint

void BigWinMaxBetUI::Describe(ClassTable<BigWinMaxBetUI>& t) {
  t.Field("amountLabel", &BigWinMaxBetUI::amountLabel);
}
void BigWinMaxBetUI::SetLabel(const std::string& text) { amountLabel->SetText(text); }
void BigWinMaxBetUI::SetLabel(const Decimal& amount) {
  SetLabel(FormatNumber(amount, Game::numberFormatInt));
}
void BigWinMaxBetUI::OnEnabled() {
  MachineFront& machine = PlayedMachine();
  // The bet is the divisor below, so without one the label keeps its text.
  if (machine.spinBetLevel.Sign() <= 0) return;
  // The win is scaled by the bets: 500 won at a bet of 10 would be 5000 at a highest bet of 100.
  SetLabel(machine.finalCreditPayout / machine.spinBetLevel *
           Economy::getBet(Economy::getBetCount() - 1));
}
