#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/player/Game.h"
#include "game/purchases/SpinWheelPurchaseHandler.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"

// The shop for extra spins of the bonus wheel. Each package is a wheel/Package.
class BonusWheelBuyWindow : public Component {
 public:
  static void Describe(ClassTable<BonusWheelBuyWindow>& t) {
    t.Field("packagesUI", &BonusWheelBuyWindow::packagesUI);
    t.Call("OnPurchaseButton", &BonusWheelBuyWindow::OnPurchaseButton);
  }

  void OnEnabled() override {
    packages_ = SpinWheelPurchaseHandler::SpecialPurchases();
    for (std::size_t i = 0; i < packagesUI.size(); ++i) {
      packagesUI[i]->SetActive(i < packages_.size());
      if (i < packages_.size()) Fill(*packagesUI[i], packages_[i]);
    }
  }

 private:
  static void Fill(Object& slot, const JsonDictionary& package) {
    const std::string price = package.getString("regular_price");
    slot.Child("Buy")->Get<Button>()->SetText(
        price.empty() ? Format("${0:0.00}", {package.getDecimal("price")}) : price);
    slot.Child("Spins")->Get<Label>()->SetText(
        Str(package.getInt("chances"), " ", Localization::Localize("spins")));
    slot.Child("Credits")->Get<Label>()->SetText(
        FormatNumber(package.getDecimal("credits"), Game::numberFormatInt));
  }

  void OnPurchaseButton(int slot) {
    const std::string id = packages_.at(slot).getString("id");
    SetActive(false);
    SpinWheelPurchaseHandler::Purchase(id);
  }

  std::vector<Ref<Object>> packagesUI;
  PackageList packages_;
};
REGISTER_COMPONENT(BonusWheelBuyWindow, Component)
