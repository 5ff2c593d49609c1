#pragma once
// One of the faces of the lobby's sale button: a word, an icon and the time left. This one shows
// any sale; perks and seasons have their own.
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "game/perks/Sale.h"
#include "runtime/scene/Component.h"

class Label;
class Sprite;

class SalesButtonStyle : public Component {
 public:
  static void Describe(ClassTable<SalesButtonStyle>& t);
  static constexpr const char* defaultCoinSpriteName = "icon_GoldChipShadow";

  Ref<Label> countdownLabel, saleLabel;
  Ref<Sprite> background;
  std::vector<Ref<Sprite>> icons;

  void UpdateButton(const Sale& sale, bool isLobbyButton);

  virtual int GetDisplayPriority() const { return 0; }
  virtual bool CanDisplay(const Sale&) const { return true; }
  virtual std::string GetSaleLabelText(const Sale& sale) const { return WordFor(sale); }
  virtual std::string GetIconName(const Sale&) const { return defaultCoinSpriteName; }
  virtual bool HasCustomBackgroundColor(const Sale&) const { return false; }
  virtual Colour GetCustomBackgroundColor(const Sale&) const { return {0, 1, 1, 1}; }

  // For buttons without styles too.
  static std::string WordFor(const Sale& sale);
  static void ShowIcon(Sprite* icon, const std::string& name);
  static void Paint(Sprite* background, const Colour* custom);  // none: as the theme says

 private:
  void UpdateDisplay(const Sale& sale);

  SaleType lastSaleDisplayed{};
};
