#pragma once
// Two perks, drawn by chance, of which the player picks one to have for an hour as a VIP's perk.
#include <vector>

#include "core/ClassTableFwd.h"
#include "core/Slot.h"
#include "game/perks/SaleType.h"
#include "game/ui/windows/ConnectionlessPopupSingleton.h"

class Label;
class Sprite;

class VIPComplimentaryPerkWindow : public ConnectionlessPopupSingleton<VIPComplimentaryPerkWindow> {
 public:
  static void Describe(ClassTable<VIPComplimentaryPerkWindow>& t);
  static constexpr int kMinutes = 60;
  static inline constinit Slot<void()> ConfirmGranted;  // for the levels' bonus perk

  Ref<Object> checkmarkLeft, checkmarkRight, buttonGlowLeft, buttonGlowRight;
  Ref<Sprite> leftPerkSprite, rightPerkSprite;
  Ref<Label> leftPerkDescription, rigthPerkDescription;
  SaleType leftSaleType{}, rightSaleType{};

  void HackRefreshPerks();  // for the staff: all perks, pair by pair

  void OnEnabled() override;

 private:
  void setupRandomPerks();
  void SetupUIPerks(const std::vector<SaleType>& perks, std::size_t first);
  void Select(bool left);
  void onLeftButton() { Select(true); }
  void onRightButton() { Select(false); }
  void onActivatePerk();

  std::size_t HackProgression = 0;
};
