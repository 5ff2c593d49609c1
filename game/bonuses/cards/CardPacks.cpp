// How packs reach the player: the window that opens them, their way from a spin or a purchase, and
// their banner on the store's packages.
#include <algorithm>
#include <deque>

#include "core/Text.h"
#include "game/bonuses/cards/CardAlbum.h"
#include "game/bonuses/cards/CardRewardPopups.h"
#include "game/bonuses/cards/CardViews.h"
#include "game/bonuses/cards/GildmoorCardCollectionsManager.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/reels/celebrations/CelebrationSlots.h"
#include "game/store/StoreSlots.h"
#include "game/store/StoreViewUI.h"
#include "game/ui/frames/Afterimage.h"
#include "game/ui/frames/WindowFrame.h"
#include "game/ui/windows/CanvasWindowManager.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/sound/Sound.h"
#include "runtime/widgets/GridLayout.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Panel.h"
#include "runtime/widgets/SceneView.h"
#include "runtime/widgets/Sprite.h"

// A closed pack, which a tap opens; its cards fan out. On autospin it goes on by itself.
class GildmoorCardCollectionsEarnedCardsPopup : public CardWindow {
 public:
  static void Describe(ClassTable<GildmoorCardCollectionsEarnedCardsPopup>& t) {
    using Self = GildmoorCardCollectionsEarnedCardsPopup;
    t.Field("cardClosed", &Self::cardClosed).Field("cardOpened", &Self::cardOpened);
    t.Field("cardsRoot", &Self::cardsRoot).Field("cardSpacing", &Self::cardSpacing);
    t.Field("viewCollectionBtn", &Self::viewCollectionBtn);
    // CallOnAutospin passes two of these names as texts, so a name changed here must change there
    // too.
    t.Call("OnOpenCardPack", &Self::OnOpenCardPack).Call("OnContinueBtn", &Self::OnContinueBtn);
    t.Call("ViewCollection", &Self::ViewCollection).Call("Back", &Self::Back);
  }

  Ref<Object> cardClosed, cardOpened, cardsRoot, viewCollectionBtn;
  float cardSpacing = 30;

  // Packs wait in a queue and are opened in the order in which they were added.
  void SetUpCards(CardPack pack) { cardPacks.push_back(std::move(pack)); }

  void OnEnabled() override {
    if (cardPacks.empty()) return SetActive(false);  // an earlier showing has opened them all
    cardClosed->SetActive(true);
    cardOpened->SetActive(false);
    CallOnAutospin("OnOpenCardPack", 4);
  }

  void OnDisabled() override {
    CancelCalls();
    if (!inStore()) HoldSpins("Earn_CardCollections_pack", false);  // held since the spin's end
  }

  void OnOpenCardPack() {
    // A tap can still arrive when the last pack is already open.
    if (cardPacks.empty()) return;
    // A tap may come before the timed call. Left pending, that call would act a second time and
    // open the next pack or close the window too early.
    CancelCalls();
    cardClosed->SetActive(false);
    LeaveAfterimage(cardClosed, 1.4f, 0.4f, 1);  // its cards come out of it
    cardOpened->SetActive(true);
    CreateCards();
    StartCardsAnimation();
  }

  void OnContinueBtn() {
    // While packs wait, the same window goes on with the next one; rewards are looked for after
    // the last.
    if (!cardPacks.empty()) return OnOpenCardPack();
    if (!inStore()) {
      Cards().ShowCollectionRewardPopupIfAny();
    } else if (Cards().GetCollectableCollection()) {
      StoreViewUI::GetInstance()->Show<GildmoorCardCollectionRewardPopup>();
    }
    SetActive(false);
  }

  void ViewCollection() {
    if (inStore()) {
      StoreViewUI::GetInstance()->Show<GildmoorCardCollectionsPopup>();
    } else {
      CanvasWindowManager::Instance()->ShowCanvasMonolithNext<GildmoorCardCollectionsPopup>(
          GildmoorCardCollectionsManager::kWindowPriority);
    }
    SetActive(false);
  }

  // The cards are in the album already, seen or not.
  void Back() {
    // With the queue emptied first, OnContinueBtn takes its closing path instead of opening the
    // next pack.
    cardPacks.clear();
    OnContinueBtn();
  }

 private:
  void CreateCards() {
    // The pack is moved out before its place in the queue is removed; a reference to the front
    // would dangle after the pop.
    const CardPack pack = std::move(cardPacks.front());
    cardPacks.pop_front();
    // Asked after the pop, so the way to the album appears with the last pack and not between
    // packs.
    viewCollectionBtn->SetActive(cardPacks.empty());
    // Views are reused from pack to pack. After a pack of five, one of three would otherwise show
    // two old cards, and StartCardsAnimation would count them into the row's length.
    for (Object* view : cardsRoot->Children()) view->SetActive(false);
    bool anyEpic = false;
    for (std::size_t i = 0; i < pack.size(); ++i) {
      const bool epic = pack[i]->Rarity == CardRarity::EPIC;
      auto* view = GildmoorCardCollectionsCard::At(cardsRoot, i);
      view->SetUp(*pack[i], {.showEffect = epic, .forceHideBalence = true});
      view->SetActive(true);
      // While they fan out, each hides the one below it, and no glow covers its neighbours.
      const int above = static_cast<int>(i) * GildmoorCardCollectionsCard::kThickness;
      // With a thickness of 8, the first three cards get depths 0, 8 and 16, and their lights 0,
      // -8 and -16.
      view->Owner()->GetOrAdd<Panel>()->depth = above;
      view->bgLight->GetOrAdd<Panel>()->depth = -above;
      anyEpic |= epic;
    }
    Sound::Play("cards/open");
    // Played once, however many epic cards the pack holds.
    if (anyEpic) Sound::Play("cards/epic");
  }

  // Expects the cards to be set up and switched on, since it measures the first one and counts
  // those that are on. They grow as one pile, then slide apart.
  void StartCardsAnimation() {
    const float width = GildmoorCardCollectionsCard::At(cardsRoot, 0)->frame->Size().x;
    // The tween calls this long after the function has returned, so it holds copies and no
    // references to locals.
    auto space = [row = Ref<GridLayout>(cardsRoot->Get<GridLayout>()), width](float gap) {
      row->cell.x = width + gap;
      row->Arrange();
    };
    // A tall window has made all of it larger, and a long row must still stay on the screen.
    constexpr float kRim = 40;
    const auto cards = std::ranges::count_if(cardsRoot->Children(), &Object::IsOn);
    // The length of the fanned row on the screen. With five cards of width 200, a spacing of 30
    // and both scales at 1, it is 5 * 230 = 1150.
    const float reach = static_cast<float>(cards) * (width + cardSpacing) *
                        cardsRoot->Parent()->Scale().x * Get<WindowFrame>()->Growth();
    // If 1000 are visible, the row of 1150 shrinks to 960 / 1150, about 0.83. A row that fits
    // keeps its size, as the limit of 1 forbids enlarging.
    const float size = std::min(1.f, (SceneView::Visible().width - kRim) / reach);
    // The next pack may be opened while the tweens of the last one still run, and they would pull
    // at the same scale and gap.
    Tween::Kill(cardsRoot);
    // A gap of minus the width makes the cells 0 wide, which puts all cards on one spot. It is set
    // here because the spreading tween starts half a second later, while the pile is already
    // growing.
    space(-width);
    cardsRoot->SetScale(0);
    Tween::Scale(cardsRoot, size, 0.7f).Ease(Ease::BackOut);
    Tween::Value(cardsRoot, -width, cardSpacing, 0.5f, space).Ease(Ease::BackOut).Delay(0.5f);
    // On autospin this opens the next pack or, after the last, closes the window, so a whole queue
    // passes without a tap.
    CallOnAutospin("OnContinueBtn", 6);
  }

  void CallOnAutospin(const char* operation, float seconds) {
    // The engine is asked for without creating it; where there is none, the window waits for a
    // tap. The state counts at this moment, not when the time is up.
    SlotsEngine* engine = SlotsEngine::IfMade();
    if (engine && engine->HasState(SlotsEngineState::AUTOSPIN)) CallLater(operation, seconds);
  }

  std::deque<CardPack> cardPacks;
};
REGISTER_COMPONENT(GildmoorCardCollectionsEarnedCardsPopup, Component)

class CardCollectionDisplayInStoreNew : public CardCollectionDisplayInStore {
 public:
  static void Describe(ClassTable<CardCollectionDisplayInStoreNew>& t) {
    t.Field("cardAmount", &CardCollectionDisplayInStoreNew::cardAmount);
    t.Field("rarityIcons", &CardCollectionDisplayInStoreNew::rarityIcons);
  }
  Ref<Label> cardAmount;
  std::vector<Ref<Object>> rarityIcons;

 private:
  void Show(const PurchasePack& pack) override {
    cardAmount->SetText(Str(pack.amount));
    // The rarity's value serves as the count: RARE is 3 and lights the first three icons.
    ShowFirstMarks(rarityIcons, static_cast<int>(pack.rarity));
  }
};
REGISTER_COMPONENT(CardCollectionDisplayInStoreNew, CardCollectionDisplayInStore)

FILL_SLOTS {
  using Manager = GildmoorCardCollectionsManager;
  using Popup = GildmoorCardCollectionsEarnedCardsPopup;

  CardPackSlots::CanGetSpinEndCardPack = Manager::IfThere<&Manager::CanGetSpinEndCardPack>();
  CardPackSlots::GetCardCollectionPack = [] {
    const CardPack pack = Cards().GetCardPack();
    // The cards are credited before the window is looked for, so without a window the player
    // misses the show but not the cards. False then tells that nothing was shown.
    Cards().CollectCards(pack);
    auto* windows = CanvasWindowManager::Instance();
    Popup* popup = windows->GetWindow<Popup>();
    if (!popup || pack.empty()) return false;
    popup->SetUpCards(pack);  // first: an empty queue shows it at once
    return windows->ShowCanvasMonolith<Popup>(Manager::kWindowPriority) != nullptr;
  };

  StoreSlots::AreCardCollectionsAvailable = [] { return Manager::Instance() != nullptr; };
  StoreSlots::ShowEarnedCards = [](const PurchaseRef& purchase) {
    const CardPack pack = Manager::GetStoreCardPack(purchase->id);
    // A purchase that brings no cards ends here and opens no window.
    if (pack.empty()) return;
    Cards().CollectCards(pack);
    if (Popup* popup = StoreViewUI::GetInstance()->Show<Popup>()) popup->SetUpCards(pack);
  };
  StoreSlots::SetUpCardBanner = [](Object* seat, const PurchaseModel& package) {
    // Setup switches the banner off on a package without cards, so a search among active objects
    // alone would not find it when the seat gets another package.
    if (auto* banner = seat->GetBelow<CardCollectionDisplayInStore>(Inactive::Include)) {
      banner->Setup(package);
    }
  };
}
