#include "game/leagues/screens/home/Contributing.h"

#include "core/Text.h"
#include "game/app/bus/LeaguesNotices.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/data/Localization.h"
#include "game/app/time/GameClock.h"
#include "game/leagues/LeaguesManager.h"
#include "game/leagues/model/LeaguesEconomy.h"
#include "game/leagues/screens/frame/LeaguesUIMainManager.h"
#include "game/player/Player.h"
#include "game/player/VipHandler.h"
#include "game/player/VipTiers.h"
#include "game/ui/effects/ParticleAttraction.h"
#include "game/ui/hud/TickUpLabel.h"
#include "game/ui/text/MetricSystem.h"
#include "runtime/motion/Particles.h"
#include "runtime/scene/Describe.h"
#include "runtime/sound/Sound.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Panel.h"
#include "runtime/widgets/ProgressBar.h"

REGISTER_COMPONENT(LeaguesUIContributeButton, FrameSkipper)
REGISTER_COMPONENT(LeaguesUIContributePopup, FrameSkipper)

TimeSpan Contributing::TimeLeft() {
  if (!LeaguesManager::DAO()) return TimeSpan();
  return LeaguesEconomy::AllowedDonationInterval -
         (GameClock::ServerNow() - LeaguesManager::DAO()->MyProfile()->GetContributedAt());
}

std::string Contributing::ClockText(TimeSpan left) {
  return Format("{0:00}:{1:00}:{2:00}",
                {left.Days() * 24 + left.Hours(), left.Minutes(), left.Seconds()});
}

std::string Contributing::ButtonText() {
  const TimeSpan left = TimeLeft();
  return left < TimeSpan() ? Localization::Localize("contribute_upper") : ClockText(left);
}

// --- the button

void LeaguesUIContributeButton::Describe(ClassTable<LeaguesUIContributeButton>& t) {
  using B = LeaguesUIContributeButton;
  t.Field("restsWhileBlocked", &B::restsWhileBlocked);
  t.Call("OnContributeButtonPressed", &B::OnContributeButtonPressed);
}

void LeaguesUIContributeButton::OnContributeButtonPressed() {
  if (auto* screen = LeaguesUIMainManager::Instance()) screen->OnShowContributePopup();
}

void LeaguesUIContributeButton::UpdateLogic() {
  auto* button = Get<Button>();
  const bool mayGive = Contributing::TimeLeft() < TimeSpan();
  button->SetUsable(!restsWhileBlocked || mayGive);
  if (Object* gleam = Owner()->Child("Gleam")) gleam->SetActive(mayGive);
  button->SetText(Contributing::ButtonText());
}

// --- the popup

void LeaguesUIContributePopup::Describe(ClassTable<LeaguesUIContributePopup>& t) {
  using P = LeaguesUIContributePopup;
  t.Field("clubNameText", &P::clubNameText).Field("clubLevelText", &P::clubLevelText);
  t.Field("progressRemainingText", &P::progressRemainingText);
  t.Field("clubLevelSlider", &P::clubLevelSlider).Field("selectionButtons", &P::selectionButtons);
  t.Field("contributeButton", &P::contributeButton).Field("coinsText", &P::coinsText);
  t.Field("contributeLowCreditsError", &P::contributeLowCreditsError);
  t.Field("contributeCooldownError", &P::contributeCooldownError);
  t.Field("contributeMaxLevelError", &P::contributeMaxLevelError);
  t.Field("contributeAnim", &P::contributeAnim).Field("coinEndPos", &P::coinEndPos);
  t.Field("choicesCanvasGroup", &P::choicesCanvasGroup);
  t.Call(kMyGuildUpdate, &P::OnMyGuildUpdate).Call("SelectIndex", &P::SelectIndex);
  t.Call("OnContributeButtonClick", &P::OnContributeButtonClick);
}

static std::string Shorten(const Decimal& credits) {
  return MetricSystem::Abbreviate(credits, 3, true, true, 1000, true);
}

void LeaguesUIContributePopup::OnStart() { NotificationCenter::AddObserver(this, kMyGuildUpdate); }

void LeaguesUIContributePopup::OnEnabled() {
  coinsText->SetText(Player::Instance().credits(), "#,##0");
  SelectIndex(selectedIndex);
  RefreshUI(true);
  UpdateLogic();
}

void LeaguesUIContributePopup::OnDisabled() { isAnimating = false; }

void LeaguesUIContributePopup::OnMyGuildUpdate() {
  if (!isAnimating) RefreshUI(false);  // the coins fill the bar when they arrive
}

// In the cheapest packs.
Decimal LeaguesUIContributePopup::Amount(int index) const {
  return LeaguesEconomy::GetSupportOption(vipTier, index);
}

void LeaguesUIContributePopup::SelectIndex(int index) {
  selectedIndex = index;
  contributeLowCreditsError->SetActive(false);
  for (int i = 0; i < std::ssize(selectionButtons); ++i) {
    selectionButtons[i]->Owner()->Child("Chosen")->SetActive(i == index);
  }
}

void LeaguesUIContributePopup::RefreshUI(bool instant) {
  const GuildRef club = LeaguesManager::DAO() ? LeaguesManager::DAO()->MyGuild() : nullptr;
  if (!club) return;
  vipTier = static_cast<int>(VipTiers::GetTierNameFromVipLevel(VipHandler::GetVIPLevel()));
  for (int i = 0; i < std::ssize(selectionButtons); ++i) {
    selectionButtons[i]->Owner()->Child("Sum")->Get<Label>()->SetText(
        Shorten(LeaguesEconomy::GetCreditsForCoinsMultiplier(Amount(i))));
  }
  clubNameText->SetText(club->Name);
  clubLevelText->SetText(Str(Localization::Localize("club_level_upper"), " ", club->guildLevel));
  ShowClubLevel(instant);
  ShowError(nullptr);
}

static bool IsAtTheTop(const Guild& club) {
  return club.guildLevel >= std::ssize(LeaguesEconomy::Numbers().GuildLevels);
}

void LeaguesUIContributePopup::ShowClubLevel(bool instant) {
  const Guild& club = *LeaguesManager::DAO()->MyGuild();
  float part = 1;
  std::string text = Localization::Localize("max_guild_level");
  if (!IsAtTheTop(club)) {
    const Decimal need = club.NextLevel().CoinSupportRequired();
    const Decimal given = LeaguesEconomy::GetCreditsForCoinsMultiplier(
        club.GetLeagueContributedCoins() - Guild::ProgressThisLevel(club.guildLevel));
    part = need > 0 ? static_cast<float>((given / need).ToDouble()) : 1;
    text = Str(Localization::Localize("next_level_upper"), " - ",
               given >= need ? "0" : Shorten(need - given), " ",
               Localization::Localize("remaining_upper"));
  }
  progressRemainingText->SetText(text);
  part = std::clamp(part, 0.f, 1.f);
  if (instant || part < clubLevelSlider->Value()) {
    clubLevelSlider->Jump(part);
  } else {
    clubLevelSlider->SetValue(part);
  }
}

void LeaguesUIContributePopup::SetChoicesUsable(bool usable) {
  choicesCanvasGroup->SetAlpha(usable ? 1 : 0.65f);
  choicesCanvasGroup->touchable = usable;
}

void LeaguesUIContributePopup::UpdateLogic() {
  if (isAnimating) return;
  const bool isBlocked = Contributing::TimeLeft() >= TimeSpan();
  SetChoicesUsable(!isBlocked);
  contributeButton->SetUsable(!isBlocked);
  contributeButton->SetText(Contributing::ButtonText());
  if (!isBlocked) contributeCooldownError->SetActive(false);
}

void LeaguesUIContributePopup::ShowError(const Object* error) {
  for (Object* other : {contributeLowCreditsError.Get(), contributeCooldownError.Get(),
                        contributeMaxLevelError.Get()}) {
    other->SetActive(other == error);
  }
}

bool LeaguesUIContributePopup::CheckAllowedAndShowError(const Decimal& credits) {
  const Object* error = nullptr;
  if (Contributing::TimeLeft() >= TimeSpan()) {
    error = contributeCooldownError;
  } else if (credits > Player::Instance().credits()) {
    error = contributeLowCreditsError;
  } else if (IsAtTheTop(*LeaguesManager::DAO()->MyGuild())) {
    error = contributeMaxLevelError;
  }
  ShowError(error);
  return !error;
}

void LeaguesUIContributePopup::OnContributeButtonClick() {
  if (isAnimating || !LeaguesManager::DAO() || !LeaguesManager::DAO()->MyGuild()) return;
  const Decimal coins = Amount(selectedIndex);
  const Decimal credits = LeaguesEconomy::GetCreditsForCoinsMultiplier(coins);
  if (!CheckAllowedAndShowError(credits)) return;
  isAnimating = true;
  SetChoicesUsable(false);
  contributeButton->SetUsable(false);
  Ref<LeaguesUIContributePopup> self = this;
  LeaguesManager::DAO()->ContributeCoins(coins, [self, credits](bool accepted) {
    if (self && self->isAnimating) self->Start(self->OnAnswered(accepted, credits));
  });
}

// The credits have left the balance; now they are seen to.
Routine LeaguesUIContributePopup::OnAnswered(bool accepted, Decimal credits) {
  co_await Seconds(0.5f);
  if (accepted) {
    const Decimal balance = Player::Instance().credits();
    contributeAnim->Owner()->SetWorldPosition(
        selectionButtons[selectedIndex]->Owner()->WorldPosition());
    contributeAnim->endPoint = coinEndPos->WorldPosition();
    contributeAnim->Get<Particles>()->Play();
    Sound::Play("coins/shower");
    coinsText->TickTo(balance, balance + credits, "#,##0", 0, TickOptions::TickDownOnly);
    co_await Seconds(1.5f);
  }
  isAnimating = false;
  RefreshUI(false);
  UpdateLogic();
}
