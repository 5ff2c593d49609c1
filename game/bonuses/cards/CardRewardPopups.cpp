/*
 * Pays for full groups one after the other, and then for the whole album. On being shown, each
 * window asks the manager whether there is something to pay and switches itself off if not;
 * otherwise it holds the spins under its own overlay until it is disabled. Collecting goes through
 * the manager first and the routines that follow are show, so the window may be left at any
 * moment. Closing the group window leads on to the album's reward.
 */
#include "game/bonuses/cards/CardRewardPopups.h"

#include <algorithm>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/data/Localization.h"
#include "game/bonuses/cards/GildmoorCardCollectionsManager.h"
#include "game/player/PlayerNotices.h"
#include "game/ui/effects/CoinsEffectsManager.h"
#include "game/ui/frames/WindowFrame.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Frame.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

// The same text adds an overlay and removes it again. The windows need different ones, or one
// would release the spins that the other still holds.
static constexpr const char* kGroupRewardOverlay = "CardCollection_RewardPopup";
static constexpr const char* kAlbumRewardOverlay = "CardCollection_all_reward_popup";

// However early the window is left, the balances on the screen are right.
static void LeaveCardReward(const Component* window) {
  if (window->Owner()->IsOn() || Frame::IsQuitting()) return;  // it goes with its scene
  NotificationCenter::PostNotification(nullptr, kUpdatePlayerStats);
  CoinsEffectsManager::Instance()->HideBank();
}

// --- a group

using GroupRewardPopup = GildmoorCardCollectionRewardPopup;

REGISTER_COMPONENT(GildmoorCardCollectionRewardPopup, Component)
void GroupRewardPopup::Describe(ClassTable<GroupRewardPopup>& t) {
  using Self = GroupRewardPopup;
  t.Field("cardsRoot", &Self::cardsRoot).Field("rotateAngle", &Self::rotateAngle);
  t.Field("collectionBg", &Self::collectionBg);
  t.Field("collectionTitleTxt", &Self::collectionTitleTxt);
  t.Field("rewardAmountTxt", &Self::rewardAmountTxt).Field("collectButton", &Self::collectButton);
  t.Field("collectCoinsEffectTransform", &Self::collectCoinsEffectTransform);
  t.Field("collectCoinsEffectEndTransform", &Self::collectCoinsEffectEndTransform);
  t.Call("Collect", &Self::Collect).Call("Back", &Self::Close);
  t.Call(kLocalize, &Self::OnLocalize);
}

void GroupRewardPopup::OnCreated() { NotificationCenter::AddObserver(this, kLocalize); }

void GroupRewardPopup::OnEnabled() {
  collection = Cards().GetCollectableCollection();
  // Leaving before the overlay is added needs no cleaning up: HoldSpins ignores the release of an
  // overlay that is not there.
  if (!collection) return SetActive(false);
  HoldSpins(kGroupRewardOverlay, true);
  CoinsEffectsManager::Instance()->ShowBank(collectCoinsEffectEndTransform, false);
  UpdateUI();
}

void GroupRewardPopup::OnDisabled() {
  HoldSpins(kGroupRewardOverlay, false);
  LeaveCardReward(this);
}

void GroupRewardPopup::UpdateUI() {
  // Collect has switched it off, and the next group is offered in the same window without a new
  // OnEnabled.
  collectButton->SetUsable(true);
  for (std::size_t i = 0; i < collection->Cards.size(); ++i) {
    auto* view = GildmoorCardCollectionsCard::At(cardsRoot, i);
    view->SetUp(collection->Cards[i], {.forceHideBalence = true});
    Object* card = view->Owner();
    card->SetTurn(rotateAngle);
    // A tween left from the group before would go on changing the scale that is set to 0 here.
    Tween::Kill(card);
    card->SetScale(0);
    // The cards pop up one after the other: the first at once, the tenth after 0.45 seconds, done
    // at 0.8.
    Tween::Scale(card, 1, 0.35f).Ease(Ease::BackOut).Delay(0.05f * static_cast<float>(i));
  }
  collectionBg->SetPicture(collection->bg());
  OnLocalize();
  rewardAmountTxt->SetText(FormatNumber(Cards().GetCollectionsReward(*collection), "#,##0"));
}

void GroupRewardPopup::OnLocalize() {
  // The window listens from its creation on, so the language can change before it has a group to
  // name.
  if (collection) collectionTitleTxt->SetText(collection->GetTitle());
}

void GroupRewardPopup::Collect() {
  // Switched off before anything is paid, so that a second tap cannot collect again.
  collectButton->SetUsable(false);
  const Decimal reward = Cards().CollectCollectionReward(*collection);
  CoinsEffectsManager::Instance()->PlayEffect(collectCoinsEffectTransform, nullptr, false, 2.5f);
  NotificationCenter::PostNotification(this, kUpdatePlayerStats);
  // Both routines start together: the number runs down while GoOn waits to move to the next group.
  Start(CountDown(reward));
  Start(GoOn());
}

Routine GroupRewardPopup::CountDown(Decimal reward) {
  for (Decimal left = reward; left > 0;) {
    // Each step takes 3% of the full reward, not of what is left, so the end is reached: 1000
    // falls by 30 a tick to 10 after 33 ticks, and the 34th is held at 0 instead of -20. A reward
    // of 0 skips the loop.
    left = std::max<Decimal>(left - reward * 0.03_d, 0);
    rewardAmountTxt->SetText(FormatNumber(left, "#,##0"));
    co_await FixedTick();
  }
}

Routine GroupRewardPopup::GoOn() {
  co_await Seconds(2);
  // The manager is asked afresh after each payment. Another full group refills this window; none
  // closes it.
  collection = Cards().GetCollectableCollection();
  collection ? UpdateUI() : Close();
}

// Back leads here as well, so a player who leaves without collecting is still taken to the album's
// reward if it is due. This window goes first, which frees its overlay before the next one opens.
void GroupRewardPopup::Close() {
  SetActive(false);
  Cards().ShowAllCollectionsRewardPopupIfAvailable();
}

// --- the whole album

using AlbumRewardPopup = GildmoorCardCollectionAllRewardPopup;

REGISTER_COMPONENT(GildmoorCardCollectionAllRewardPopup, Component)
void AlbumRewardPopup::Describe(ClassTable<AlbumRewardPopup>& t) {
  t.Field("collectBtn", &AlbumRewardPopup::collectBtn);
  t.Field("CoinsGroup", &AlbumRewardPopup::CoinsGroup).Call("Collect", &AlbumRewardPopup::Collect);
}

void AlbumRewardPopup::OnEnabled() {
  if (!Cards().CanCollectAllCollectionsReward()) return SetActive(false);
  HoldSpins(kAlbumRewardOverlay, true);
  // An earlier Collect leaves the coins shown and the button unusable, so both are put back.
  CoinsGroup->SetActive(false);
  collectBtn->SetUsable(true);
  Get<WindowFrame>()->SetAmount(Cards().TotalCollectionsReward());
  CoinsEffectsManager::Instance()->ShowBank(nullptr, false);
}

void AlbumRewardPopup::OnDisabled() {
  HoldSpins(kAlbumRewardOverlay, false);
  LeaveCardReward(this);
}

void AlbumRewardPopup::Collect() {
  CoinsGroup->SetActive(true);
  collectBtn->SetUsable(false);
  // Paid before the routine starts, because leaving the window early cuts the routine short.
  Cards().CollectAllCollectionsReward();
  Start(CoinFlow());
}

// Runs 5.5 seconds in all. The new balance is announced after the first second, together with the
// count-up, and the bank is hidden half a second before the window closes.
Routine AlbumRewardPopup::CoinFlow() {
  co_await Seconds(1);
  CoinsEffectsManager::Instance()->PlayCountUp(true);
  NotificationCenter::PostNotification(this, kUpdatePlayerStats);
  co_await Seconds(4);
  CoinsEffectsManager::Instance()->HideBank();
  co_await Seconds(0.5f);
  SetActive(false);
}
