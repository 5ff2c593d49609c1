#include "game/bonuses/gamble/TwinvaleManager.h"

#include "core/Random.h"
#include "core/Text.h"
#include "game/ads/AdsUIController.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/bonuses/gamble/TwinvaleCard.h"
#include "game/engine/controller/SpinSlots.h"
#include "game/lobby/bars/GameControlUI.h"
#include "game/perks/TimedSalesHandler.h"
#include "game/player/Player.h"
#include "game/player/PlayerNotices.h"
#include "game/player/PlayerScore.h"
#include "game/player/UnpaidPrize.h"
#include "game/player/ZuzEdara.h"
#include "game/purchases/InAppPurchasesManager.h"
#include "game/purchases/PurchaseProxy.h"
#include "game/purchases/PurchaseSlots.h"
#include "game/reels/celebrations/WinValueDisplay.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/store/StoreController.h"
#include "game/store/StoreViewUI.h"
#include "game/tracking/Events.h"
#include "game/tracking/TrackerManager.h"
#include "game/tracking/TrackingComponent.h"
#include "game/ui/text/CountUpLabel.h"
#include "runtime/motion/Particles.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/sound/Sound.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"

namespace {

using CardGame = Game::ZuzEdara;
constexpr UnpaidPrize kOnTheTable{Events::TWINVALE};
constexpr const char* kLostStake = "lost_stake";  // among a purchase's rewards

// The player's lifetime counts: a card counts for its suit and for its colour.
struct CardTally {
  int suits;
  int PlayerProperties::*picked, PlayerProperties::*drawn;
};
constexpr CardTally kCardTallies[] = {
    {CardGame::BLACK, &PlayerProperties::timesBlack, &PlayerProperties::resultsBlack},
    {CardGame::RED, &PlayerProperties::timesRed, &PlayerProperties::resultsRed},
    {CardGame::SPADE, &PlayerProperties::timesSpade, &PlayerProperties::resultsSpade},
    {CardGame::HEART, &PlayerProperties::timesHeart, &PlayerProperties::resultsHeart},
    {CardGame::CLUB, &PlayerProperties::timesClub, &PlayerProperties::resultsClub},
    {CardGame::DIAMOND, &PlayerProperties::timesDiamond, &PlayerProperties::resultsDiamond}};

bool HasSecondChancePerk() {
  return TimedSalesHandler::IsTimedSaleActive(SaleType::TimedSale3_Twinvale);
}

}  // namespace

// The seat of the offer, which the machine's controls switch on and off.
class TwinvaleOffer : public Component {
 public:
  static void Describe(ClassTable<TwinvaleOffer>&) {}
  void OnStart() override {
    if (auto* controls = GameControlUI::Instance()) controls->twinvaleButton = Owner();
  }
};
REGISTER_COMPONENT(TwinvaleOffer, Component)

REGISTER_COMPONENT(TwinvaleManager, Component)
void TwinvaleManager::Describe(ClassTable<TwinvaleManager>& t) {
  using M = TwinvaleManager;
  t.Field("spawnPoint", &M::spawnPoint).Field("cardParent", &M::cardParent);
  t.Field("choices", &M::choices).Field("takeButton", &M::takeButton);
  t.Field("cardTemplate", &M::cardTemplate, "template");
  t.Field("cardDrawnSound", &M::cardDrawnSound, "sound");
  t.Field("MAX_LENGTH", &M::MAX_LENGTH).Field("cardScale", &M::cardScale);
  t.Field("winningLabel", &M::winningLabel);
  t.Field("twoTimesWinningLabel", &M::twoTimesWinningLabel);
  t.Field("fourTimesWinningLabel", &M::fourTimesWinningLabel);
  t.Field("showLost", &M::showLost).Field("showWin", &M::showWin).Field("showRetry", &M::showRetry);
  t.Field("secondChanceButton", &M::secondChanceButton);
  t.Call("Guess", &M::Guess).Call("takeWinnings", &M::takeWinnings);
  t.Call("OnSecondChanceButton", &M::OnSecondChanceButton);
}

FILL_SLOTS {
  // The table may be gone by the time that his second chance is paid for.
  PurchaseSlots::NoteWhatRuns.Add([](PurchaseModel& purchase) {
    const auto* table = Scenes::Find<TwinvaleManager>();
    if (table && table->SecondChance() > 0) purchase.rewards[kLostStake] = table->SecondChance();
  });
  PurchaseSlots::GrantWhatWasNoted.Add([](PurchaseModel& purchase) {
    const auto stake = purchase.rewards.find(kLostStake);
    const auto* table = Scenes::Find<TwinvaleManager>();
    if (stake == purchase.rewards.end() ||
        (table && (table->IsRetrying() || table->SecondChance() > 0))) {
      return;
    }
    Player::Instance().AddCredits(stake->second, Events::TWINVALE);
  });
  ControlSlots::TwinvaleOffered = [] { ++TwinvaleManager::timesOfferedTwinvale; };
  TrackingComponent::LoggedIn.Add(
      [] { TwinvaleManager::timesOfferedTwinvale = TwinvaleManager::timesOptedForTwinvale = 0; });
  TrackingComponent::AddToSessionEnd.Add([](Json& session) {
    session.Set("Twinvale Shown", TwinvaleManager::timesOfferedTwinvale);
    session.Set("Twinvale Opted In", TwinvaleManager::timesOptedForTwinvale);
  });
}

// --- shown and hidden

void TwinvaleManager::OnCreated() {
  InAppPurchasesManager::Instance()->addPurchaseListener(
      this, [this](const NativePurchase&) { OnPurchaseComplete(); }, [](const NativePurchase&) {});
}

void TwinvaleManager::OnEnabled() {
  if (auto* ads = AdsUIController::Instance()) ads->HideBanner();
  NotificationCenter::PostNotification(this, kCancelAutoSpinButton);
  if (auto* controls = GameControlUI::Instance()) controls->ToggleTwinvaleButton(false);

  cachedAmount = std::min(CardGame::last_awarded_amount, Player::Instance().credits());
  PlayerScore::RemoveCredits(cachedAmount);
  PlayerScore::UpdateCreditsDisplays();
  SetAmount(cachedAmount);
  timesOptedForTwinvale = 0;
  randomCardsOut(5);
  StartSession(false);
}

void TwinvaleManager::OnDisabled() {
  PayOut();
  if (auto* ads = AdsUIController::Instance()) ads->ResumeBanner();
}

// --- the table

void TwinvaleManager::StartSession(bool isRetry) {
  startCredits = amount_;
  isRetryEvent = isRetry;
  winningLabel->mStartValue = amount_;
  setWinnings();
  SetState(State::Waiting);
}

void TwinvaleManager::SetState(State state) {
  state_ = state;
  for (Button* choice : choices->GetAllBelow<Button>(Inactive::Include))
    choice->SetUsable(state == State::Waiting);
  takeButton->SetActive(state != State::Lost);
  takeButton->Get<Button>()->SetUsable(state == State::Waiting);
  showLost->SetActive(state == State::Lost);
  showRetry->SetActive(false);
  secondChanceButton->SetActive(state == State::Lost && HasSecondChancePerk());
}

// Stored at once: a kill neither costs a win nor undoes a loss.
void TwinvaleManager::SetAmount(const Decimal& amount) {
  CardGame::last_awarded_amount = amount_ = amount;
  kOnTheTable.Note(amount_);
}

void TwinvaleManager::setWinnings() {
  winningLabel->SetText(amount_);
  twoTimesWinningLabel->SetText(FormatNumber(amount_ * 2, Game::numberFormatInt));
  fourTimesWinningLabel->SetText(FormatNumber(amount_ * 4, Game::numberFormatInt));
}

TwinvaleCard* TwinvaleManager::addCard(int suit) {
  auto* card = Template::Make(cardTemplate, cardParent)->Get<TwinvaleCard>();
  card->changeCardSuit(suit);
  cards.push_back(card);
  return card;
}

void TwinvaleManager::randomCardsOut(int count) {
  for (TwinvaleCard* card : std::exchange(cards, {})) card->Owner()->DestroyNow();
  for (int i = 0; i < count; ++i) addCard(1 << Random::Looks().Next(4));
  rearrangeCardsDepthPosition(0);
}

void TwinvaleManager::rearrangeCardsDepthPosition(float seconds) {
  const float step = MAX_LENGTH / static_cast<float>(cards.size() - 1);
  for (int i = 0; TwinvaleCard * card : cards)
    card->LieDown({step * static_cast<float>(i++) - MAX_LENGTH / 2, 0}, seconds);
}

// --- a guess

void TwinvaleManager::Guess(int choice) {
  if (state_ != State::Waiting || amount_ <= 0) return;
  SetState(State::Drawing);
  CardGame::last_awarded_amount = cachedAmount = amount_;
  ++timesOptedForTwinvale;
  CardGame::draw(choice, choice == CardGame::BLACK || choice == CardGame::RED);
  PlayerProperties& stats = Player::Instance().properties;
  for (const CardTally& tally : kCardTallies) {
    if (tally.suits == choice) ++(stats.*tally.picked);
    if (tally.suits & CardGame::cardDrawn) ++(stats.*tally.drawn);
  }
  SetAmount(CardGame::last_awarded_amount);
  Start(getNewCardAndCheck(CardGame::cardDrawn));
}

Routine TwinvaleManager::getNewCardAndCheck(int suit) {
  constexpr float kGlide = 0.35f;
  co_await NextFrame();
  TwinvaleCard* card = addCard(suit);
  card->Owner()->SetWorldPosition(spawnPoint->WorldPosition());
  card->Owner()->SetScale(cardScale);
  Sound::Play(cardDrawnSound);
  co_await card->TurnOver();
  co_await Seconds(0.5f);

  cards.front()->Owner()->Destroy();
  cards.pop_front();
  rearrangeCardsDepthPosition(kGlide);
  setWinnings();
  if (amount_ > 0) {
    SlotsSoundManager::PlaySound(SlotsSoundManager::wins().twinvaleWinSound, "UI");
    showWin->Play();
    co_await Seconds(kGlide);
    SetState(State::Waiting);
  } else {
    Sound::Play("bonuses/lost");
    TrackSessionResult();
    SetState(State::Lost);
    WinValueDisplay::Show(WinLabelType::PRIMARY, 0);
    closing_ = Start(DisableManagerDelayed(4));
  }
}

// --- the end

// Not while the player is buying his second chance.
Routine TwinvaleManager::DisableManagerDelayed(float seconds) {
  co_await Seconds(seconds);
  co_await Until([] { return !StoreViewUI::IsPlayerBuying(); });
  SetActive(false);
}

void TwinvaleManager::takeWinnings() {
  if (state_ == State::Waiting || state_ == State::Lost) SetActive(false);
}

void TwinvaleManager::PayOut() {
  const Decimal amount = kOnTheTable.Take();
  if (amount <= 0) return;
  TrackSessionResult();
  PlayerScore::AddCredits(amount, 0.2f, false, true, Events::TWINVALE);
  SetAmount(0);
  WinValueDisplay::ShowCounted(amount);
  SpinSlots::UpdateReleaseEvent(amount, false);
  NotificationCenter::PostNotification(this, kUpdatePlayerStats);
}

void TwinvaleManager::TrackSessionResult() const {
  const PlayerProperties& stats = Player::Instance().properties;
  TrackerManager::track(
      Events::TWINVALE_RESULT,
      Json::MakeMap({{"Start Credits", startCredits},
                     {"End Credits", amount_},
                     {"2x Bets", stats.twinvale_2x_total},
                     {"2x Bets Lost", stats.twinvale_2x_total - stats.twinvale_2x_wins},
                     {"4x Bets", stats.twinvale_4x_total},
                     {"4x Bets Lost", stats.twinvale_4x_total - stats.twinvale_4x_wins},
                     {"Is 2nd Chance", isRetryEvent},
                     {"2nd Chance Perk Active", HasSecondChancePerk()}}));
}

// --- a second chance: while its perk runs, any purchase brings back the stake that was just lost

void TwinvaleManager::OnSecondChanceButton() {
  PurchaseProxy::CurrentPurchasePoint = TrackerPurchasePoints::Twinvale;
  StoreController::ShowBuyWindow();
}

Decimal TwinvaleManager::SecondChance() const {
  return IsActive() && state_ == State::Lost && HasSecondChancePerk() ? cachedAmount : Decimal();
}

void TwinvaleManager::OnPurchaseComplete() {
  if (SecondChance() <= 0) return;
  Stop(closing_);
  SetAmount(cachedAmount);
  SetState(State::Retrying);
  Start(Retry());
}

Routine TwinvaleManager::Retry() {
  co_await Seconds(4);
  showRetry->SetActive(true);
  co_await Seconds(4);
  StartSession(true);
}
