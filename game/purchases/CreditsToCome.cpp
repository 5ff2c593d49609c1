#include "game/purchases/CreditsToCome.h"

#include <tuple>
#include <utility>

#include "game/player/NewBuyersExtra.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Signal.h"

// Stands beside an offer, and so sleeps while that is closed.
class OfferWatch : public Component {
 public:
  static void Describe(ClassTable<OfferWatch>&) {}
  Signal<> changed;

  void OnEnabled() override { terms_ = Now(); }
  void OnFrame() override {
    if (const Terms now = Now(); std::exchange(terms_, now) != now) changed.Emit();
  }

 private:
  // All that a package's extra goes by.
  using Terms = std::tuple<bool, int, int, bool>;
  static Terms Now() {
    return {NewBuyersExtra::IsDue(), VipHandler::GetVIPLevel(), VipHandler::TotalPlayerPoints(),
            VipHandler::IsOnFastTrack()};
  }
  Terms terms_;
};
REGISTER_COMPONENT(OfferWatch, Component)

void KeepOfferTrue(Component* offer, std::function<void()> show) {
  offer->Owner()->GetOrAdd<OfferWatch>()->changed.Add(offer, std::move(show));
}
