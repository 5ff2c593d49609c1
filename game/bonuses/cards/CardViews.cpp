/*
 * Fills the widgets for a card, a group's tile and a package's banner from catalogue entries, and
 * gives windows what they share. Views are reused for other entries, so a SetUp writes the off
 * states as well as the on states. A card and a tile keep a pointer to their entry, which lets
 * them write the title again when the language changes.
 */
#include "game/bonuses/cards/CardViews.h"

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/data/Localization.h"
#include "game/bonuses/cards/GildmoorCardCollectionsManager.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/purchases/PurchaseModel.h"
#include "game/store/StoreWindowManager.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

void ShowFirstMarks(const std::vector<Ref<Object>>& marks, int count) {
  // The count falls with each mark: with 3 and five marks the tests see 3, 2, 1, 0 and -1, so
  // three are on. A count beyond the number of marks lights them all.
  for (Object* mark : marks) mark->SetActive(count-- > 0);
}

// --- a card

REGISTER_COMPONENT(GildmoorCardCollectionsCard, Component)
void GildmoorCardCollectionsCard::Describe(ClassTable<GildmoorCardCollectionsCard>& t) {
  using Self = GildmoorCardCollectionsCard;
  t.Field("cardIcon", &Self::cardIcon).Field("frame", &Self::frame);
  t.Field("titleTxt", &Self::titleTxt).Field("rarityIcons", &Self::rarityIcons);
  t.Field("balance", &Self::balance).Field("balanceTxt", &Self::balanceTxt);
  t.Field("effects", &Self::effects).Field("bgLight", &Self::bgLight);
  t.Field("darkenOverlay", &Self::darkenOverlay).Call(kLocalize, &Self::OnLocalize);
}

GildmoorCardCollectionsCard* GildmoorCardCollectionsCard::At(Object* root, std::size_t place) {
  // With two children and place 4 this makes three more, for places 2, 3 and 4. Places follow the
  // order of the children, so the root must hold nothing but cards.
  for (std::size_t i = root->Children().size(); i <= place; ++i) Template::Make(kTemplate, root);
  return root->Children().at(place)->Get<GildmoorCardCollectionsCard>();
}

void GildmoorCardCollectionsCard::OnCreated() { NotificationCenter::AddObserver(this, kLocalize); }

void GildmoorCardCollectionsCard::SetUp(const CollectionCard& shown, Look look) {
  // The pointer must outlive the view's use of it; entries of the catalogue do. It is set before
  // OnLocalize, which reads it.
  card = &shown;
  const int copies = Cards().GetCardAmount(shown), rarity = static_cast<int>(shown.Rarity);
  cardIcon->SetPicture(shown.CardSprite());
  // The rarity picks the picture by number: a RARE card gets "cards/frame_3".
  frame->SetPicture(Str("cards/frame_", rarity));
  OnLocalize();
  // The number of copies is of interest from the second one on, so a single or missing card shows
  // none.
  balance->SetActive(copies > 1 && !look.forceHideBalence);
  balanceTxt->SetText(Str(copies));
  ShowFirstMarks(rarityIcons, rarity);
  effects->SetActive(look.showEffect);
  bgLight->SetActive(look.showEffect);
  darkenOverlay->SetActive(look.darken);
}

void GildmoorCardCollectionsCard::OnLocalize() {
  // The card listens from its creation on and may be told of a new language before its first
  // SetUp.
  if (card) titleTxt->SetText(card->GetTitle());
}

// --- a group

REGISTER_COMPONENT(GildmoorCardCollectionsItem, Component)
void GildmoorCardCollectionsItem::Describe(ClassTable<GildmoorCardCollectionsItem>& t) {
  using Self = GildmoorCardCollectionsItem;
  t.Field("cardSprite", &Self::cardSprite).Field("titleTxt", &Self::titleTxt);
  t.Field("amountTxt", &Self::amountTxt).Field("totalTxt", &Self::totalTxt);
  t.Field("completeStatus", &Self::completeStatus).Field("filled", &Self::filled);
  t.Field("incompleteStatus", &Self::incompleteStatus).Call(kLocalize, &Self::OnLocalize);
}

void GildmoorCardCollectionsItem::OnCreated() { NotificationCenter::AddObserver(this, kLocalize); }

void GildmoorCardCollectionsItem::SetUp(const CardCollection& shown) {
  Collection = &shown;
  const CardCollectionProgress& progress = Cards().progress;
  // Counts different cards, not copies: five of one card fill one place.
  const int held = progress.GetCardAmountInCollectionSet(shown.collectionID);
  const int total = static_cast<int>(shown.Cards.size());
  cardSprite->SetPicture(shown.bg());
  OnLocalize();
  amountTxt->SetText(Str(held));
  totalTxt->SetText(Str(total));
  // Divided as floats, since whole numbers would give 0 until the group is full; 3 of 12 fills a
  // quarter.
  filled->amount = static_cast<float>(held) / static_cast<float>(total);
  // A group that has paid stays complete even if cards are taken from it later and it holds fewer
  // than its total.
  const bool complete = held >= total || progress.IsCollectionCollected(shown.collectionID);
  completeStatus->SetActive(complete);
  incompleteStatus->SetActive(!complete);
}

void GildmoorCardCollectionsItem::OnLocalize() {
  if (Collection) titleTxt->SetText(Collection->GetTitle());
}

// --- a window

bool CardWindow::inStore() const { return Owner()->GetAbove<StoreWindowManager>() != nullptr; }

void CardWindow::HoldSpins(const char* overlay, bool hold) {
  SlotsEngine* engine = SlotsEngine::IfMade();
  // Without an engine there are no spins to hold. An overlay already in the wanted state is left
  // alone, so calls may be repeated and a release needs no hold before it.
  if (!engine || engine->HasOverlay(overlay) == hold) return;
  hold ? engine->AddOverlay(overlay) : engine->RemoveOverlay(overlay);
}

// --- on a package

REGISTER_COMPONENT(CardCollectionDisplayInStore, Component)

void CardCollectionDisplayInStore::Setup(const PurchaseModel& package) {
  const PurchasePack* pack = CardCatalogue::Get().GetPurchasePack(package.id);
  // Set both ways, because a banner hidden for one package may be given another that has cards.
  SetActive(pack != nullptr);
  if (pack) Show(*pack);
}
