#include <vector>

#include "core/Text.h"
#include "game/sales/current/SalesHandler.h"
#include "game/sales/windows/SaleWindow.h"
#include "game/ui/frames/WindowFrame.h"
#include "runtime/scene/Describe.h"
#include "runtime/sound/Sound.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"

// The season's offer as a machine of three reels: each purchase stops one on a seven, and with the
// third the jackpot is there to be collected.
class JackpotOfferWindow : public SaleWindow {
 public:
  static void Describe(ClassTable<JackpotOfferWindow>& t) {
    using Self = JackpotOfferWindow;
    t.Field("jackpotLabel", &Self::jackpotLabel).Field("sevens", &Self::sevens);
    t.Field("offerGroup", &Self::offerGroup).Field("wonGroup", &Self::wonGroup);
    t.Field("eachTime", &Self::eachTime);
    t.Call("Collect", &Self::Collect);
  }
  Ref<Label> jackpotLabel;
  std::vector<Ref<Object>> sevens;
  Ref<Object> offerGroup, wonGroup;
  Ref<Object> eachTime;  // in place of firstPurchaseLabel

  void OnEnabled() override {
    SaleWindow::OnEnabled();
    if (Offer() && Offer()->IsComplete()) Sound::Play("sales/jackpot", {.group = "UI"});
  }

 private:
  static JackpotOfferSaleHandler* Offer() {
    return SalesHandler::GetSeasonalHandler<JackpotOfferSaleHandler>();
  }

  void Refresh() override {
    SaleWindow::Refresh();
    const JackpotOfferSaleHandler* offer = Offer();
    if (!offer) return;
    Write(creditsQuantityLabel,
          FormatNumber(offer->GetCreditsFromPricePointPackage(*currentSale), "##,##0"));
    Write(jackpotLabel, FormatNumber(offer->jackpotBonusCredits(), "##,##0"));
    for (int i = 0; i < std::ssize(sevens); ++i)
      Switch(sevens[i], i < offer->currentPurchaseLevel());
    Switch(eachTime, !firstPurchaseLabel->Owner()->IsOn());
    Switch(offerGroup, !offer->IsComplete());
    Switch(wonGroup, offer->IsComplete());
  }

  void Collect() {
    if (!Offer() || !Offer()->IsComplete()) return Hide();
    Get<WindowFrame>()->PayAndClose([] { Offer()->CollectTotalReward(); });
  }
};
REGISTER_COMPONENT(JackpotOfferWindow, SaleWindow)
