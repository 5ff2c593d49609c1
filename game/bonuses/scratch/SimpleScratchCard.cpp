#include "core/Log.h"
#include "core/Random.h"
#include "game/player/Game.h"
#include "game/player/Player.h"
#include "game/player/UnpaidPrize.h"
#include "game/store/StoreController.h"
#include "game/store/StoreSlots.h"
#include "game/store/StoreViewUI.h"
#include "game/store/StoreWindowManager.h"
#include "game/tracking/Events.h"
#include "game/ui/hud/TickUpLabel.h"
#include "runtime/motion/Particles.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"
#include "runtime/sound/Sound.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Sprite.h"

// The card that follows a larger purchase, which has already decided its amount: one tap scratches
// the coating off, another collects. Closed in any other way, it pays all the same.
class SimpleScratchCard : public Component {
 public:
  static void Describe(ClassTable<SimpleScratchCard>& t);

  static void ShowFor(const PurchaseModel& purchase);
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  static constexpr UnpaidPrize kReward{Events::SCRATCHERS};

  void SetUpScratcher(const PurchaseModel& purchase);
  void ResetCard();
  void ScratchButtonOnClick();
  Routine ScratchButtonUnfill();
  void CollectButtonOnClick();
  Routine RewardAnimateOut();
  void Back();
  static void Pay();

  std::vector<Colour> scratcherBackgroundColor;
  std::vector<Ref<Sprite>> scratchBackgroundGroup;  // take one of those colours
  Ref<TickUpLabel> rewardLabel;                     // on the panel that leaves with it
  Ref<Button> collectButton;
  Ref<Object> scratchButtonLabel, scratchedGroup, collectCoinsEffectTransform;
  Ref<Sprite> scratchSlider;  // the coating
  Ref<Particles> confettiParticleSystem, scratcherParticles, valueCountdownParticles;

  ScratchCardType scratchCardType = ScratchCardType::NONE;
  bool scratcherSetUp = false;
};

REGISTER_COMPONENT(SimpleScratchCard, Component)
void SimpleScratchCard::Describe(ClassTable<SimpleScratchCard>& t) {
  using C = SimpleScratchCard;
  t.Field("scratcherBackgroundColor", &C::scratcherBackgroundColor);
  t.Field("scratchBackgroundGroup", &C::scratchBackgroundGroup);
  t.Field("rewardLabel", &C::rewardLabel).Field("collectButton", &C::collectButton);
  t.Field("scratchButtonLabel", &C::scratchButtonLabel).Field("scratchedGroup", &C::scratchedGroup);
  t.Field("collectCoinsEffectTransform", &C::collectCoinsEffectTransform);
  t.Field("scratchSlider", &C::scratchSlider).Field("scratcherParticles", &C::scratcherParticles);
  t.Field("confettiParticleSystem", &C::confettiParticleSystem);
  t.Field("valueCountdownParticles", &C::valueCountdownParticles);
  t.Call("ScratchButtonOnClick", &C::ScratchButtonOnClick).Call("Back", &C::Back);
  t.Call("CollectButtonOnClick", &C::CollectButtonOnClick);
}

FILL_SLOTS {
  StoreSlots::ShowScratchCard = [](const PurchaseRef& purchase) {
    SimpleScratchCard::ShowFor(*purchase);
  };
}

// One that still waits or lies open is paid, and this one takes its place.
void SimpleScratchCard::ShowFor(const PurchaseModel& purchase) {
  constexpr const char* kWindow = "SimpleScratchCard";
  StoreViewUI* store = StoreViewUI::GetInstance();
  auto* card = dynamic_cast<SimpleScratchCard*>(store->GetWindow(kWindow));
  if (!card) return;
  if (!card->scratcherSetUp || !store->windowManager->HasWindowInQueue(kWindow)) {
    store->Show(kWindow);
  }
  card->SetUpScratcher(purchase);
}

void SimpleScratchCard::SetUpScratcher(const PurchaseModel& purchase) {
  Pay();  // a card that this one replaces
  ResetCard();
  kReward.Note(purchase.scratchCardAmount);
  scratchCardType = purchase.typeOfScratchcard;
  rewardLabel->TickTo(purchase.scratchCardAmount, Game::numberFormatInt, TickOptions::Instant);
  rewardLabel->Owner()->Parent()->SetActive(true);
  scratcherSetUp = true;
}

void SimpleScratchCard::ResetCard() {
  StopAll();
  const int colour = Random::Looks().Next(static_cast<int>(scratcherBackgroundColor.size()));
  for (Sprite* sprite : scratchBackgroundGroup)
    sprite->colour = scratcherBackgroundColor.at(colour);
  collectButton->SetUsable(true);
  collectButton->SetActive(false);
  scratchedGroup->SetActive(false);
  scratchButtonLabel->SetActive(true);
  scratchSlider->amount = 1;
  confettiParticleSystem->Stop();
}

void SimpleScratchCard::OnEnabled() {
  if (scratcherSetUp)
    return StoreController::ShowCoinEffectsBank(StoreViewUI::GetInstance()->bankPos);
  Log::Error(
      "SimpleScratchCard attempting to show when not prepared to show! Disabling SimpleScratchCard "
      "window! (Double-purchase, Avoiding soft crash on SimpleScratchCard)");
  SetActive(false);
}

void SimpleScratchCard::OnDisabled() {
  if (std::exchange(scratcherSetUp, false)) Pay();
}

void SimpleScratchCard::ScratchButtonOnClick() {
  if (scratchedGroup->IsOn()) return;
  scratchButtonLabel->SetActive(false);
  Start(ScratchButtonUnfill());
}

Routine SimpleScratchCard::ScratchButtonUnfill() {
  constexpr float kSeconds = 0.5f, kWidth = 456;
  scratchedGroup->SetActive(true);
  scratcherParticles->Play();
  Sound::Play("bonuses/scratch");
  Object* edge = scratcherParticles->Owner();
  for (float left = kSeconds; left > 0;) {
    left -= Time::Delta();
    scratchSlider->amount = std::max(left / kSeconds, 0.f);
    edge->SetPosition(Vec2{kWidth * scratchSlider->amount, edge->Position().y});
    co_await NextFrame();
  }
  scratcherParticles->Stop();
  collectButton->SetActive(true);
}

void SimpleScratchCard::CollectButtonOnClick() {
  if (scratchCardType == ScratchCardType::FREE_CREDITS_8) confettiParticleSystem->Play();
  collectButton->SetUsable(false);
  Start(RewardAnimateOut());
}

Routine SimpleScratchCard::RewardAnimateOut() {
  constexpr float kUntilClosed = 2.35f;
  rewardLabel->TickTo(0, Game::numberFormatInt, TickOptions::TickDownOnly);
  Pay();
  StoreController::PlayCoinEffects(collectCoinsEffectTransform, true);
  const float counting = std::min(rewardLabel->GetCountUpTimeLeft(), kUntilClosed);
  co_await Seconds(counting);
  rewardLabel->Owner()->Parent()->SetActive(false);
  valueCountdownParticles->Play();
  co_await Seconds(kUntilClosed - counting);
  SetActive(false);
}

// The back key takes the next step.
void SimpleScratchCard::Back() {
  collectButton->IsActive() ? collectButton->Click() : ScratchButtonOnClick();
}

void SimpleScratchCard::Pay() {
  const Decimal reward = kReward.Take();
  if (reward <= 0) return;
  Player::Instance().AddCredits(reward, Events::SCRATCHERS);
  Player::Instance().SaveState(true);
}
