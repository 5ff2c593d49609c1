#include "game/reels/celebrations/LastWinLabel.h"

#include <algorithm>
#include <cstdlib>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/player/Game.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"
#include "runtime/sound/Sound.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(LastWinLabel, Component)

void LastWinLabel::Describe(ClassTable<LastWinLabel>& t) {
  t.Field("lastWinLabel", &LastWinLabel::lastWinLabel);
  t.Field("winDecriptionLabel", &LastWinLabel::winDecriptionLabel);
  t.Field("autoFadeOutAfterDuration", &LastWinLabel::autoFadeOutAfterDuration);
  t.Field("fadeOnSpin", &LastWinLabel::fadeOnSpin);
  t.Field("dontClearOnSpin", &LastWinLabel::dontClearOnSpin);
  t.Field("animateOutline", &LastWinLabel::animateOutline);
  t.Field("winFadeOutDuration", &LastWinLabel::winFadeOutDuration);
  t.Field("countDuration", &LastWinLabel::countDuration);
  t.Call(kSpinStarted, &LastWinLabel::OnSpinStarted);
  t.Call("SetWinningsTextToZero", &LastWinLabel::SetWinningsTextToZero);
}

namespace {
constexpr float kUpdateDelay = 0.02f, kStays = 2;
constexpr int kTickEvery = 6;  // frames
constexpr float kFlash = 0.1f, kFlashFades = 0.3f;

// Labels that count at the same time tick as one.
void Tick(float part) {
  static long last = 0;
  if (std::abs(Time::Frame() - last) < kTickEvery) return;
  last = Time::Frame();
  Sound::Play("coins/clink", {.volume = 0.3f, .pitch = 0.9f + 0.5f * part, .group = "count"});
}

bool IsSumOfSpins() {
  const SpinType type = PlayedMachine().spinType;
  return type == SpinType::RESPIN || type == SpinType::FREESPIN;
}
}  // namespace

void LastWinLabel::OnCreated() {
  if (!lastWinLabel) lastWinLabel = Get<Label>();
  cachedPosition_ = Owner()->Position();
  cachedAlign_ = lastWinLabel->Align();
  NotificationCenter::AddObserver(this, kSpinStarted);
}

void LastWinLabel::OnStart() {
  lastWinLabel->SetAlpha(0);
  UpdateLastWin(0, "", "");
}

void LastWinLabel::SetAlphas(float alpha) {
  lastWinLabel->SetAlpha(alpha);
  if (winDecriptionLabel) winDecriptionLabel->SetAlpha(alpha);
}

// --- showing

void LastWinLabel::UpdateLastWin(const Decimal& amount, const std::string& prefix,
                                 const std::string& suffix, const Decimal& seen) {
  if (amount.Sign() <= 0) {
    SetWinningsTextToZero();
  } else if (IsActive()) {
    Stop(flashing_);
    Stop(updating_);
    StopAlphaFade();
    updating_ = Start(DelayedUpdate(amount, prefix, suffix, seen));
  } else {
    lastWinLabel->SetText(Str(prefix, FormatNumber(amount, Game::numberFormatInt), suffix));
  }
  lastWinLabel->SetAlign(cachedAlign_);
  Owner()->SetPosition(cachedPosition_);
}

Routine LastWinLabel::DelayedUpdate(Decimal amount, std::string prefix, std::string suffix,
                                    Decimal seen) {
  const std::string whole = Str(prefix, FormatNumber(amount, Game::numberFormatInt), suffix);
  const bool countsOn =
      showingWin_ && prefix.empty() && counted_ <= amount && (IsSumOfSpins() || whole == whole_);
  const Decimal from = std::max(countsOn ? counted_ : 0, std::min(seen, amount));
  showingWin_ = true;
  whole_ = whole;
  counted_ = from;  // whoever tells the same meanwhile goes on from there
  co_await Seconds(kUpdateDelay);
  SetAlphas(1);
  auto show = [&](const Decimal& shown) {
    counted_ = shown;
    lastWinLabel->SetText(Str(prefix, FormatNumber(shown, Game::numberFormatInt), suffix));
  };
  int frame = 0;
  const bool counts = countDuration > 0 && from != amount;
  for (float part = 0; counts && part < 1; part += Time::Delta() / countDuration) {
    show((from + (amount - from) * Decimal(part)).Round());
    if (frame++ % kTickEvery == 0) Tick(part);
    co_await NextFrame();
  }
  show(amount);
  if (animateOutline) {
    Stop(flashing_);
    flashing_ = Start(FlashOutline());
  }
  if (!autoFadeOutAfterDuration) co_return;
  co_await Seconds(kStays);
  if (!isFading_ && showingWin_) StartFadeOut();
}

Routine LastWinLabel::FlashOutline() {
  lastWinLabel->SetOutlineAlpha(1);
  co_await Seconds(kFlash);
  for (float t = 0; t < 1; t += Time::Delta() / kFlashFades) {
    lastWinLabel->SetOutlineAlpha(1 - t);
    co_await NextFrame();
  }
  lastWinLabel->SetOutlineAlpha(0);
}

void LastWinLabel::UpdateLastWinText(const std::string& text, Align align, bool hideDescription) {
  StopAlphaFade();
  Stop(updating_);
  showingWin_ = true;
  lastWinLabel->SetText(text);
  lastWinLabel->SetAlpha(1);
  if (winDecriptionLabel && hideDescription) winDecriptionLabel->SetAlpha(0);
  if (animateOutline) {
    Stop(flashing_);
    flashing_ = Start(FlashOutline());
  }
  bool centred = align == Align::Centre;
  lastWinLabel->SetAlign(centred ? Align::Centre : cachedAlign_);
  Owner()->SetPosition(centred ? Vec3{0, cachedPosition_.y, 0} : cachedPosition_);
}

// --- and going

void LastWinLabel::SetWinningsTextToZero() {
  showingWin_ = false;
  Stop(flashing_);
  Stop(updating_);
  if (!isFading_) {
    lastWinLabel->SetText("0");
    lastWinLabel->SetAlpha(0);
  }
  if (winDecriptionLabel) winDecriptionLabel->SetAlpha(0);
  if (animateOutline) lastWinLabel->SetOutlineAlpha(0);
}

void LastWinLabel::StopAlphaFade() {
  Stop(fading_);
  isFading_ = false;
}

void LastWinLabel::StartFadeOut() {
  Stop(fading_);
  fading_ = Start(FadeOut());
}

Routine LastWinLabel::FadeOut() {
  isFading_ = true;
  for (float t = 0; t < 1 && lastWinLabel->Alpha() > 0.001f; co_await NextFrame()) {
    t = std::min(1.f, t + Time::Delta() / winFadeOutDuration);
    SetAlphas(1 - t);
  }
  SetAlphas(0);
  isFading_ = false;
}

void LastWinLabel::OnSpinStarted() {
  SpinType type = PlayedMachine().spinType;
  if (type == SpinType::BONUS || type == SpinType::RESPIN || type == SpinType::FREESPIN) return;
  if (dontClearOnSpin || !showingWin_ || !fadeOnSpin || isFading_) return;
  showingWin_ = false;
  if (updating_.IsRunning()) {  // a count that is under way
    Stop(updating_);
    lastWinLabel->SetText(whole_);
  }
  StartFadeOut();
}
