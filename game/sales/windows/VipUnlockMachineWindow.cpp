/*
 * Fills the window of a timed sale that opens one machine, with its pictures, credits, price and
 * time left. The sale's extraInfo is the key to the machine, which is looked up on each Refresh,
 * so nothing of it is stored here. currentSale has to be set before Refresh runs. Buying goes
 * through BuyWith, and Countdown gives the time left its form.
 */
#include "core/Log.h"
#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/sales/perks/PerkPurchases.h"
#include "game/sales/windows/SaleWindow.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

// A package that opens a VIP's machine for good.
class VipUnlockMachineWindow : public SaleWindow {
 public:
  static void Describe(ClassTable<VipUnlockMachineWindow>& t) {
    using Self = VipUnlockMachineWindow;
    t.Field("creditsAmountLabel", &Self::creditsAmountLabel).Field("priceLabel", &Self::priceLabel);
    t.Field("saleTitleLabel", &Self::saleTitleLabel);
    t.Field("machineSprite", &Self::machineSprite).Field("machineTexture", &Self::machineTexture);
    t.Field("purchaseButtonTwo", &Self::purchaseButtonTwo);
  }
  Ref<Label> creditsAmountLabel, saleTitleLabel, priceLabel;
  Ref<Sprite> machineSprite, machineTexture;  // its hero and its logo
  Ref<Button> purchaseButtonTwo;

 private:
  void RegisterListeners() override { BuyWith(purchaseButtonTwo); }

  void Refresh() override {
    // For a sale that isn't timed nothing is written, and the timer isn't refreshed either.
    if (!currentSale->IsTimedSale()) return;
    const std::string& name = currentSale->extraInfo;
    const LevelDefinition* machine = LevelManager::getLevelDefinition(name);
    // An unknown machine doesn't stop the window: the pictures stay as they were, and the
    // description shows the raw extraInfo where the displayName would stand.
    if (!machine) {
      Log::Error("VipUnlockMachineWindow: Unable to find level definition for '" + name + "'");
    } else {
      if (machineSprite) machineSprite->SetPicture(machine->Picture("hero"));
      if (machineTexture) machineTexture->SetPicture(machine->gameLogo);
    }
    const std::string price = LocalPriceOf(*currentSale);
    Write(saleDescriptionLabel, Format(GetDescriptionForLimitedTimeOffer(currentSale->saleType),
                                       {price, machine ? machine->displayName : name}));
    Write(creditsAmountLabel,
          FormatNumber(PerkPurchases::GetCreditsFromPricePointPackage(*currentSale), "##,###"));
    Write(priceLabel, Str(Localization::Localize("for_lower"), " ", price));
    Write(saleTitleLabel, Localization::Localize("unlock_the_upper"));
    // The title gets its text whatever the sale, but is seen for TimedSale1_Jackpot alone. It is
    // switched both ways, so a window used again for another type hides it.
    if (saleTitleLabel) {
      saleTitleLabel->SetActive(currentSale->saleType == SaleType::TimedSale1_Jackpot);
    }
    RefreshTimer();
  }

  // Pads each part to two digits: 1 hour, 5 minutes and 9 seconds read 01:05:09.
  std::string Countdown(TimeSpan left) const override {
    return Format("{0:00}:{1:00}:{2:00}", {left.Hours(), left.Minutes(), left.Seconds()});
  }

  static std::string GetDescriptionForLimitedTimeOffer(SaleType type) {
    return Localization::Localize(type == SaleType::TimedSaleSS_VipLockedMachine
                                      ? "time_sale_vip_machine"
                                      : "not_implemented_lower");
  }
};
REGISTER_COMPONENT(VipUnlockMachineWindow, SaleWindow)
