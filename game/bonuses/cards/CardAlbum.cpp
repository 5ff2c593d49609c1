/*
 * Runs the card album, a popup with three pages of which one shows at a time, and two buttons for
 * the lobby and the store. Enabling it opens the list of groups and refreshes a tile for each; a
 * tile's click leads through Open to that group's cards, and Back returns to the list. Contents
 * come from CardCatalogue, and what the player owns or has been paid comes from Cards().
 */
#include "game/bonuses/cards/CardAlbum.h"

#include "core/Text.h"
#include "game/app/config/AppConfigs.h"
#include "game/bonuses/cards/GildmoorCardCollectionsManager.h"
#include "game/lobby/bars/TopMenu.h"
#include "game/store/StoreViewUI.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"

using CardAlbum = GildmoorCardCollectionsPopup;

// Taking and releasing the hold on spins must use the same name.
static constexpr const char* kAlbumOverlay = "CardCollection_popup";

static const std::vector<CardCollection>& AlbumGroups() { return CardCatalogue::Get().collections; }

REGISTER_COMPONENT(GildmoorCardCollectionsPopup, Component)
void CardAlbum::Describe(ClassTable<CardAlbum>& t) {
  using Self = GildmoorCardCollectionsPopup;
  t.Field("infoPopup", &Self::infoPopup).Field("collectionPopup", &Self::collectionPopup);
  t.Field("CollectionItemsPopup", &Self::CollectionItemsPopup);
  t.Field("leftArrowBtn", &Self::leftArrowBtn).Field("rightArrowBtn", &Self::rightArrowBtn);
  t.Field("collectionPopupScrollRoot", &Self::collectionPopupScrollRoot);
  t.Field("collectionPopupRewardAmountTxt", &Self::collectionPopupRewardAmountTxt);
  t.Field("collectionCardPopupScrollRoot", &Self::collectionCardPopupScrollRoot);
  t.Field("collectionCardsPopupRewardAmountTxt", &Self::collectionCardsPopupRewardAmountTxt);
  t.Field("pickedGroup", &Self::pickedGroup).Field("albumPaid", &Self::albumPaid);
  t.Call("Turn", &Self::Turn).Call("ShowInfo", &Self::ShowInfo).Call("Back", &Self::Back);
}

// Each opening starts from the list, whichever page was left open, and reads the rewards and tiles
// anew, as cards may have come in meanwhile.
void CardAlbum::OnEnabled() {
  HoldSpins(kAlbumOverlay, true);
  ShowPage(collectionPopup);
  collectionPopupRewardAmountTxt->SetText(FormatNumber(Cards().TotalCollectionsReward(), "#,##0"));
  albumPaid->SetActive(Cards().progress.IsAllCollectionsRewardCollected());
  UpdateItems();
}

void CardAlbum::OnDisabled() { HoldSpins(kAlbumOverlay, false); }

// From the list it closes the album, which also releases the spins through OnDisabled; from
// another page it goes back to the list.
void CardAlbum::Back() { collectionPopup->IsOn() ? SetActive(false) : ShowPage(collectionPopup); }

void CardAlbum::ShowPage(const Object* shown) {
  for (Object* page : {infoPopup.Get(), collectionPopup.Get(), CollectionItemsPopup.Get()}) {
    page->SetActive(page == shown);
  }
}

void CardAlbum::UpdateItems() {
  Object* root = collectionPopupScrollRoot;
  for (const CardCollection& group : AlbumGroups()) {
    // Makes a tile only when the next one is missing, so later openings reuse them. This needs
    // groups in order of index from 0 and a root that holds nothing but tiles: with two children,
    // the group with index 2 gets a new one.
    if (group.index == std::ssize(root->Children())) {
      Object* tile = Template::Make("cards/Group", root);
      tile->SetName("Group" + group.collectionID);
      // The index is copied into the handler, which outlives this loop's `group`.
      tile->Get<Button>()->onClick.Add(this, [this, index = group.index] { Open(index); });
    }
    root->Children()[group.index]->Get<GildmoorCardCollectionsItem>()->SetUp(group);
  }
}

void CardAlbum::Open(int index) {
  // An index outside the album changes nothing, so the page and currentCollectionIndex stay as
  // they were.
  if (index < 0 || index >= std::ssize(AlbumGroups())) return;
  currentCollectionIndex = index;
  ShowPage(CollectionItemsPopup);
  leftArrowBtn->SetActive(index > 0);
  // Hidden at the last group: of 5 groups, index 4 fails 4 + 1 < 5.
  rightArrowBtn->SetActive(index + 1 < std::ssize(AlbumGroups()));
  UpdateCards(AlbumGroups()[index]);
}

void CardAlbum::UpdateCards(const CardCollection& group) {
  pickedGroup->SetUp(group);
  collectionCardsPopupRewardAmountTxt->SetText(
      FormatNumber(Cards().GetCollectionsReward(group), "#,##0"));
  for (std::size_t i = 0; i < group.Cards.size(); ++i) {
    auto* view = GildmoorCardCollectionsCard::At(collectionCardPopupScrollRoot, i);
    view->SetUp(group.Cards[i], {.darken = Cards().GetCardAmount(group.Cards[i]) < 1});
    // They turn face up one after the other.
    Tween::Kill(view->Owner());
    // Starts with no width. The earlier tween is ended first, as it could otherwise go on changing
    // the scale when the player turns pages quickly.
    view->Owner()->SetScale(Vec3(0, 1, 1));
    // Each card starts 0.025 seconds after the one before, so the card at index 4 begins at 0.1
    // and is open at 0.3.
    Tween::Scale(view->Owner(), 1, 0.2f).Delay(0.025f * static_cast<float>(i));
  }
}

// --- the ways to it

// In the lobby, for a player who has a card or a reward to fetch.
class GildmoorCardCollectionsMenuButton : public UILobbyTopMenuButton {
 public:
  static void Describe(ClassTable<GildmoorCardCollectionsMenuButton>&) {}
  // Decided once, at the start: either a card or an unfetched album reward is enough.
  void OnStart() override {
    SetActiveStateAndHanldeGrid(Cards().IsCollectCard() ||
                                Cards().CanCollectAllCollectionsReward());
  }
};
REGISTER_COMPONENT(GildmoorCardCollectionsMenuButton, UILobbyTopMenuButton)

// In the store, where it tells what the packages' cards are good for.
class CardAlbumStoreButton : public Component {
 public:
  static void Describe(ClassTable<CardAlbumStoreButton>& t) {
    t.Call("OnClick", &CardAlbumStoreButton::OnClick);
  }
  void OnStart() override { SetActive(AppConfigs::Get().storeConfig.cardCollectionEnabled); }
  void OnClick() { StoreViewUI::GetInstance()->Show<GildmoorCardCollectionsPopup>(); }
};
REGISTER_COMPONENT(CardAlbumStoreButton, Component)
