/*
 * Pays out the coins that some levels bring wrapped, and tells the player which level brings the
 * next gift or perk. The animation is first given its amount and level through UpdateSecretGift,
 * and adds the credits only in OnDisabled, so the time limit, the back key and any other way of
 * closing lead to the same payment. The indicator and the window both take their level from
 * NextSurprise, and so agree with each other. The teaser asks for gifts alone and leaves perks
 * out.
 */
#include "game/bonuses/levels/SecretGift.h"

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/data/Localization.h"
#include "game/bonuses/levels/LevelRewardLooks.h"
#include "game/bonuses/levels/PlayerLevelUpController.h"
#include "game/bonuses/perks/BonusPerk.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/lobby/bars/GameControlUI.h"
#include "game/player/Economy.h"
#include "game/player/Player.h"
#include "game/player/PlayerNotices.h"
#include "game/tracking/Events.h"
#include "game/ui/behaviours/StatusBars.h"
#include "game/ui/features/FeatureLocker.h"
#include "game/ui/slide_ins/SlideInSlots.h"
#include "game/ui/windows/AbstractWindowsManager.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "runtime/scene/Describe.h"
#include "runtime/sound/Sound.h"
#include "runtime/widgets/Label.h"

namespace {

constexpr const char* kGiftOverlay = "SecretGiftAnimation";

// Does nothing in a scene that has no GameControlUI.
void ShowGiftIndicator(bool show) {
  if (auto* controls = Scenes::Find<GameControlUI>()) controls->ToggleGiftIndicator(show);
}

struct NextSurprise {
  int level;
  bool isPerk;

  // A gift level of 0 means that no gift is to come, so the perk is taken whatever its level. With
  // a gift at 20 and a perk at 15 the result is {15, true}; with both at 20 the gift wins, because
  // the comparison is strict.
  static NextSurprise Find() {
    const int gift = Economy::nextSecretCreditBonusLevel();
    const int perk = BonusPerk::GetNextBonusPerkLevel();
    return gift == 0 || perk < gift ? NextSurprise{perk, true} : NextSurprise{gift, false};
  }
};

}  // namespace

// --- the unwrapping

REGISTER_COMPONENT(SecretGiftAnimation, Component)
void SecretGiftAnimation::Describe(ClassTable<SecretGiftAnimation>& t) {
  using A = SecretGiftAnimation;
  t.Field("giftLabel", &A::giftLabel).Field("offset", &A::offset).Field("timeLimit", &A::timeLimit);
  t.Field("wrapped", &A::wrapped).Field("unwrapped", &A::unwrapped).Call("Unwrap", &A::Unwrap);
  t.Call("OnBackKey", &A::OnBackKey);
}

// Adds no credits yet. It keeps what OnDisabled will pay and the level to pay it for, so it must
// be called before the popup closes.
void SecretGiftAnimation::UpdateSecretGift(const Decimal& amount, int level) {
  secretGiftAmount = amount;
  level_ = level;
  giftLabel->SetText(offset + LevelRewardLooks::Amount(amount));
}

void SecretGiftAnimation::OnEnabled() {
  wrapped->SetActive(true);
  unwrapped->SetActive(false);
  ShowGiftIndicator(false);
  // The same name takes the overlay off in OnDisabled, so the two calls must stay a pair. There
  // may be no engine, hence the check.
  if (SlotsEngine* engine = SlotsEngine::IfMade()) engine->AddOverlay(kGiftOverlay);
  // The time runs from the opening, not from the unwrapping: with the default of 8 seconds, a gift
  // unwrapped after 6 stays for 2 more.
  Start(CloseInTime());
}

void SecretGiftAnimation::Unwrap() {
  wrapped->SetActive(false);
  unwrapped->SetActive(true);
  Sound::Play("levels/unwrap");
}

// The first press unwraps, the second closes and thereby pays.
void SecretGiftAnimation::OnBackKey() { wrapped->IsOn() ? Unwrap() : SetActive(false); }

Routine SecretGiftAnimation::CloseInTime() {
  co_await Seconds(timeLimit);
  SetActive(false);
}

void SecretGiftAnimation::OnDisabled() {
  if (Frame::IsQuitting()) return;  // it is offered again
  // The credits depend on this answer for the level, so a reward that it turns down isn't paid.
  if (PlayerLevelUpController::HandleCollectedReward(level_)) {
    Player::Instance().AddCredits(secretGiftAmount, Events::SECRET_GIFT);
    // Saving follows the credits so that they are part of what is saved, and the notice comes last
    // so that its observers find the new balance.
    Player::Instance().SoftSave();
    NotificationCenter::PostNotification(this, kUpdatePlayerStats);
  }
  // The indicator and the reels are given back whether or not anything was paid.
  ShowGiftIndicator(true);
  if (SlotsEngine* engine = SlotsEngine::IfMade()) engine->RemoveOverlay(kGiftOverlay);
}

// --- what tells of the next one

REGISTER_COMPONENT(SecretGiftIndicator, Component)
void SecretGiftIndicator::Describe(ClassTable<SecretGiftIndicator>& t) {
  using I = SecretGiftIndicator;
  t.Field("levelCounterLabel", &I::levelCounterLabel).Field("toggle", &I::toggle);
  t.Field("SecretGiftLevelDisplay", &I::SecretGiftLevelDisplay);
  t.Field("BonusPerkLevelDisplay", &I::BonusPerkLevelDisplay);
  t.Call(kLevelUp, &I::UpdateLevelCounter);
}

// The notice arrives at UpdateLevelCounter through the entry that Describe makes for kLevelUp.
void SecretGiftIndicator::OnCreated() { NotificationCenter::AddObserver(this, kLevelUp); }

void SecretGiftIndicator::UpdateLevelCounter() {
  const NextSurprise next = NextSurprise::Find();
  levelCounterLabel->SetText(Str(next.level));
  // The perk display is optional. Without it only the number changes; with it, exactly one of the
  // two displays is on.
  if (BonusPerkLevelDisplay) {
    SecretGiftLevelDisplay->SetActive(!next.isPerk);
    BonusPerkLevelDisplay->SetActive(next.isPerk);
  }
  if (toggle) toggle->Show();
}

void SecretGiftIndicator::ToggleLevelLabel(bool show) { levelCounterLabel->SetActive(show); }

namespace {

class SecretGiftTeaser : public Component {
 public:
  static void Describe(ClassTable<SecretGiftTeaser>& t) {
    using T = SecretGiftTeaser;
    t.Field("textLabel", &T::textLabel).Field("lvlLabel", &T::lvlLabel);
    t.Call("OnFinished", &T::OnFinished);
  }
  Ref<Label> textLabel, lvlLabel;

  void OnEnabled() override {
    const int level = Economy::nextSecretCreditBonusLevel();
    textLabel->SetText(Format(Localization::Localize("earn_gift_color"), {level}));
    lvlLabel->SetText(Str(level));
    // Cleared at each opening, or the flag left from the last showing would close the teaser in
    // its first frame.
    isFinished = false;
  }
  void OnFrame() override {
    if (isFinished) SetActive(false);
  }

 private:
  // Only sets the flag. OnFrame does the closing, so the object isn't switched off in the middle
  // of the call from its template.
  void OnFinished() { isFinished = true; }
  bool isFinished = false;
};
REGISTER_COMPONENT(SecretGiftTeaser, Component)
FILL_SLOTS {
  SlideInSlots::ShowSecretGiftTeaser = [] {
    constexpr int kPriority = 148;
    // A next level of 0 would leave the teaser with no level to name, so it isn't shown then.
    if (!FeatureLocker::IsFeatureUnlocked(FeatureNames::SECRET_GIFT) ||
        Economy::nextSecretCreditBonusLevel() == 0 || !AbstractWindowsManager::Instance()) {
      return;
    }
    ConnectionlessPopupManager::EnableWindow("SecretGiftTeaser", kPriority, true);
  };
}

class SecretGiftWindow : public Component {
 public:
  static void Describe(ClassTable<SecretGiftWindow>& t) {
    using W = SecretGiftWindow;
    t.Field("secretGiftLabel", &W::secretGiftLabel).Field("bonusPerkLabel", &W::bonusPerkLabel);
    t.Field("levelCounterLabel", &W::levelCounterLabel);
    t.Field("levelDetailsLabel", &W::levelDetailsLabel);
    t.Field("SecretGiftDisplay", &W::SecretGiftDisplay);
    t.Field("BonusPerkDisplay", &W::BonusPerkDisplay);
  }
  Ref<Label> levelCounterLabel, levelDetailsLabel;
  Ref<Object> secretGiftLabel, bonusPerkLabel, SecretGiftDisplay, BonusPerkDisplay;

  void OnEnabled() override {
    // Looked up at each opening, so the window follows levels gained since the last one.
    const NextSurprise next = NextSurprise::Find();
    const char* details = next.isPerk ? "bonus_perk_desc" : "secret_gift_details";
    levelCounterLabel->SetText(Str(next.level));
    levelDetailsLabel->SetText(Format(Localization::Localize(details), {next.level}));
    for (Object* part : {bonusPerkLabel, BonusPerkDisplay}) part->SetActive(next.isPerk);
    for (Object* part : {secretGiftLabel, SecretGiftDisplay}) part->SetActive(!next.isPerk);
  }
};
REGISTER_COMPONENT(SecretGiftWindow, Component)

}  // namespace
