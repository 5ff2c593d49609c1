/*
 * Sells the package that removes adverts, and switches scene objects by whether the player is to
 * see them. Show notes who asked in Source and enables the window, OnEnabled reads the package and
 * draws it, Buy starts the purchase, and the store's notices end it. Source decides the purchase
 * point and whether the settings return on closing, so it is cleared once used.
 * SlotsRemoveAdsTagHandler works apart from the popup and follows notices of its own.
 */
#include "game/services/ads/NoAdsPopup.h"

#include <utility>

#include "core/Text.h"
#include "game/ads/AdsUIController.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SceneNotices.h"
#include "game/app/bus/StoreNotices.h"
#include "game/app/data/Localization.h"
#include "game/player/PlayerNotices.h"
#include "game/purchases/CreditsToCome.h"
#include "game/ui/features/FeatureLocker.h"
#include "game/ui/frames/WindowFrame.h"
#include "game/ui/windows/SettingsWindow.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Frame.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(NoAdsPopup, Component)
void NoAdsPopup::Describe(ClassTable<NoAdsPopup>& t) {
  using C = NoAdsPopup;
  t.Field("mainDescription", &C::mainDescription).Field("buttonDescription", &C::buttonDescription);
  t.Field("creditValue", &C::creditValue).Field("buyButton", &C::buyButton);
  t.Field("buyButtonPriceLabel", &C::buyButtonPriceLabel).Call("Buy", &C::Buy);
  t.Call(kPurchaseCompleted, &C::OnPurchaseCompleted);
  t.Call(kPurchaseFailed, &C::OnPurchaseFailed);
}

FILL_SLOTS {
  AdsSlots::ShowNoAdsPopupFromMachine = [] {
    NoAdsPopup::Show(NoAdsPopup::SourceContext::GameScene, 128);
  };
}

// Without an instance the request is dropped.
void NoAdsPopup::Show(SourceContext source, int priority) {
  if (!Instance()) return;
  Instance()->Source = source;
  ConnectionlessPopupManager::EnableWindow<NoAdsPopup>(priority, true);
}

void NoAdsPopup::OnCreated() {
  NotificationCenter::AddObserver(this, kPurchaseCompleted);
  NotificationCenter::AddObserver(this, kPurchaseFailed);
  // During a purchase the offer is left alone: OnEnabled would clear isInPurchase, and a second
  // Buy could get through.
  KeepOfferTrue(this, [this] {
    if (!isInPurchase) OnEnabled();
  });
}

void NoAdsPopup::OnEnabled() {
  isInPurchase = false;  // closed, it didn't hear how the last one ended
  removeAdsPackage = RemoveAdsSlots::GetDefaultPackage();
  // Set before the early return, so that Buy, which reads the package, can't be pressed when there
  // is none.
  buyButton->SetUsable(removeAdsPackage.has_value());
  if (!removeAdsPackage) {
    return Get<WindowFrame>()->ShowNothing(Localization::Localize("remove_ads_unavailable"));
  }
  const std::string& price = removeAdsPackage->localPrice;
  std::string credits = FormatNumber(removeAdsPackage->credits, "#,##0");
  creditValue->SetText(credits);
  if (mainDescription) {
    mainDescription->SetText(
        Format(Localization::Localize("Purchase_Remove_Ads_Get_Chips"), {price, credits}));
  }
  if (buttonDescription) {
    std::string words = Localization::Localize("Remove_Ads_upper");
    // A line break in the translation becomes a space, to leave the price a line of its own.
    buttonDescription->SetText(Str(Replace(words, "\n", " "), "\n", price));
  }
  if (buyButtonPriceLabel) buyButtonPriceLabel->SetText(price);
}

void NoAdsPopup::Buy() {
  // exchange sets the flag and returns the old value, so a second press ends here. Completion,
  // failure or the next opening clears it.
  if (std::exchange(isInPurchase, true)) return;
  using Point = RemoveAdsSlots::PurchasePoint;
  // A machine has a purchase point of its own; the settings and None share the other.
  RemoveAdsSlots::PurchaseRemoveAds(removeAdsPackage->id, Source == SourceContext::GameScene
                                                              ? Point::Remove_ads_game_scene
                                                              : Point::Remove_Ads);
}

void NoAdsPopup::OnPurchaseCompleted() {
  // Has to come before SetActive, which leads to OnDisabled: with the source still there, the
  // settings would open after a purchase made from them.
  Source = SourceContext::None;
  isInPurchase = false;
  SetActive(false);
}

void NoAdsPopup::OnDisabled() {
  // Takes the source and clears it in one step, so it serves one closing. Objects are disabled
  // when the game quits too, and no window may open then.
  if (std::exchange(Source, SourceContext::None) == SourceContext::SettingsWindow &&
      !Frame::IsQuitting()) {
    ConnectionlessPopupManager::EnableWindow<SettingsWindow>(1, true);
  }
}

// In the settings. Its first child is what is seen: while there is something to buy.
class NoAdsPopupButton : public Component {
 public:
  static void Describe(ClassTable<NoAdsPopupButton>& t) { t.Call("Open", &NoAdsPopupButton::Open); }
  // Switches the child and not the owner, so this component stays enabled and asks again whenever
  // the settings open. The owner needs at least one child.
  void OnEnabled() override {
    Owner()->Children().front()->SetActive(
        RemoveAdsSlots::GetDefaultPackage() &&
        FeatureLocker::IsFeatureUnlocked(FeatureNames::REMOVE_ADS));
  }
  void Open() {
    // This source is what brings the settings back when the popup closes.
    NoAdsPopup::Show(NoAdsPopup::SourceContext::SettingsWindow, 2);
    if (auto* settings = Owner()->GetAbove<WindowFrame>()) settings->Close();
  }
};
REGISTER_COMPONENT(NoAdsPopupButton, Component)

// Shows what is tagged "AdsState" below it to players who see adverts, and its overlays to others.
class SlotsRemoveAdsTagHandler : public Component {
 public:
  static void Describe(ClassTable<SlotsRemoveAdsTagHandler>& t) {
    t.Field("OverlayObjects", &SlotsRemoveAdsTagHandler::OverlayObjects);
    // OnCreated goes through the same list, so a notice added to kNotices is both tied to the
    // method and listened for.
    for (NoticeName notice : kNotices) t.Call(notice, &SlotsRemoveAdsTagHandler::CheckActive);
  }
  std::vector<Ref<Object>> OverlayObjects;

  void OnCreated() override {
    // Done once, so objects put below the owner later aren't switched.
    Gather(Owner());
    for (NoticeName notice : kNotices) NotificationCenter::AddObserver(this, notice);
  }
  void OnEnabled() override { CheckActive(); }
  void OnAppPause(bool paused) override {
    // What the player may see can have changed while the game was in the background.
    if (!paused) CheckActive();
  }

  void CheckActive() {
    // With the adverts control on, only a purchase takes the objects away. Otherwise
    // PlayerShouldSeeAds decides.
    bool wanted = AdsUIController::AdsControlEnabled() ? !AdsManager::PlayerIsPurchaser()
                                                       : AdsManager::PlayerShouldSeeAds();
    for (const Ref<Object>& object : RemoveAdsObjects) {
      // An object may have gone since it was gathered.
      if (object) object->SetActive(wanted);
    }
    for (const Ref<Object>& object : OverlayObjects) {
      if (object) object->SetActive(!wanted);
    }
  }

 private:
  static constexpr NoticeName kNotices[] = {kDataReady, kLevelUp, kPurchaseCompleted};
  // Takes in the owner itself and goes on below a tagged object, so nested ones are found too.
  void Gather(Object* object) {
    if (object->Tag() == "AdsState") RemoveAdsObjects.push_back(object);
    for (Object* child : object->Children()) Gather(child);
  }
  std::vector<Ref<Object>> RemoveAdsObjects;
};
REGISTER_COMPONENT(SlotsRemoveAdsTagHandler, Component)
