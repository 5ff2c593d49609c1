// The staff's page of the album: the chance of a pack, and groups filled or emptied at will.
#include <algorithm>

#include "core/Text.h"
#include "game/bonuses/cards/GildmoorCardCollectionsManager.h"
#include "game/staff/StaffPage.h"

namespace {

// One of the groups that are done, or of those that aren't; -1 is none.
struct GroupPicker {
  // A member pointer: the selection itself lives in the manager, so copies of the picker held by
  // different buttons work on the same one.
  int GildmoorCardCollectionsManager::* index;
  bool picksDone;

  static const std::vector<CardCollection>& All() { return CardCatalogue::Get().collections; }
  const CardCollection* Picked() const {
    return Cards().*index < 0 ? nullptr : &All()[Cards().*index];
  }
  // Tries the starting index itself, then walks by step. A start outside the list ends at once
  // with -1, which lets the callers pass one beyond either end. A group that is full but unpaid
  // counts as done.
  int Nearest(int from, int step) const {
    for (int i = from; i >= 0 && i < std::ssize(All()); i += step) {
      const bool done = Cards().progress.IsCollectionCollected(All()[i].collectionID) ||
                        Cards().CanCollectionCollectable(All()[i]);
      if (done == picksDone) return i;
    }
    return -1;
  }
  void Previous() const { Cards().*index = Nearest(Cards().*index - 1, -1); }
  void Next() const {
    // Upwards first; with nothing there, back down from the present group, itself included. With
    // matches at 1 and 3 and the index on 3, it stays on 3; once the work has taken 3 out of the
    // matches, it goes to 1.
    const int above = Nearest(Cards().*index + 1, 1);
    Cards().*index = above >= 0 ? above : Nearest(Cards().*index, -1);
  }

  void AddRows(StaffPage& page, const char* one, const char* all,
               void (GildmoorCardCollectionsManager::*work)(const CardCollection&)) const {
    // The picker is copied because AddRows is called on temporaries, which are gone before a
    // button is pressed.
    page.Button(one, [*this, work] {
      if (Picked()) (Cards().*work)(*Picked());
      Next();
    });
    page.Button("-", [*this] { Previous(); });
    page.Value("collection ID & Title", [*this]() -> std::string {
      return Picked() ? Str(Picked()->index, ":", Picked()->GetTitle()) : "-1";
    });
    page.Button("+", [*this] { Next(); });
    page.Button(all, [*this, work] {
      for (const CardCollection& group : All()) {
        // Only what has paid is undone.
        if (picksDone && !Cards().progress.IsCollectionCollected(group.collectionID)) continue;
        (Cards().*work)(group);
      }
      Next();
    });
  }
};

const StaffOptions cardsOptions("DebugOptions_CardCollections", [](StaffPage& page) {
  using Manager = GildmoorCardCollectionsManager;
  page.Title("COMPS").ListedUnder("QA Hacks", 28, "Card Collections");
  page.OnlyIf([] { return Manager::Instance() != nullptr; });

  page.Category("Card pack Chance");
  page.Toggle(
      "Enable cardPack Chance Hack", [] { return Cards().EnableHack; },
      [](bool on) { Cards().EnableHack = on; });
  page.Value("Chance", [] { return Str(Cards().HackChance); });
  // Rounding down to tens undoes the floor of 1: from 10 the minus gives 1, and the plus then
  // gives 10, not 11.
  page.Button("+10", [] { Cards().HackChance = std::min(Cards().HackChance / 10 * 10 + 10, 100); });
  page.Button("-10", [] { Cards().HackChance = std::max(Cards().HackChance - 10, 1); });

  page.Category("Complete collection");
  GroupPicker{&Manager::hackCompleteCollectionIndex, false}.AddRows(
      page, "Complete", "Complete all", &Manager::HackCompleteCollection);
  page.Category("Cancel collection");
  GroupPicker{&Manager::hackCancelCollectionIndex, true}.AddRows(
      page, "Uncollecte", "Uncollected all", &Manager::CancelCollectionReward);
});

}  // namespace
