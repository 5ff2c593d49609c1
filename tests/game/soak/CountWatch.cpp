#include "tests/game/soak/CountWatch.h"

#include <algorithm>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "core/Text.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/purchases/InAppPurchasesManager.h"
#include "game/sales/windows/SaleWindow.h"
#include "game/store/OOCFlow.h"
#include "game/ui/hud/CurrencyStatView.h"
#include "game/ui/windows/AbstractWindowsManager.h"
#include "game/ui/windows/CanvasWindowManager.h"
#include "game/ui/windows/WindowSlots.h"
#include "game/ui/windows/WindowStack.h"
#include "runtime/input/Keys.h"
#include "runtime/input/Pointer.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/scene/Time.h"

namespace {

class CountWatch : public Component {
 public:
  std::function<void(const std::string&)> report;

  void OnCreated() override { Owner()->KeepAcrossLoads(); }

  void OnLateFrame() override {
    constexpr double kTapOpensWindow = 1;
    // He has bought something, or wanted a spin that he can't pay for.
    const bool awaitsAnswer = InAppPurchasesManager::inPurchaseIntent() || OOCFlow::Showing();
    if (Pointer::IsDown() || Keys::AnyWasPressed() || awaitsAnswer) lastTouch_ = Time::RealNow();
    const bool isTouched = Time::RealNow() - lastTouch_ <= kTapOpensWindow;
    LookAtQueue(isTouched);
    const bool isCounting = LooksAtBalance() && !WindowSlots::IsCurtainDown();
    std::vector<Ref<Object>> open;
    for (Object* window : WindowStack::FromTop()) {
      if (!WindowStack::TakesTheScreen(window)) continue;
      open.emplace_back(window);
      if (std::ranges::find(open_, open.back()) != open_.end() || !isCounting) continue;
      if (!isTouched && !IsAnswer(window)) {
        report(Str(window->Name(), " covers the balance, which counts ", shown_.ToText()));
      }
    }
    open_ = std::move(open);
  }

 private:
  // To a tap or a purchase, however long a server or other windows have kept him waiting.
  bool IsAnswer(const Object* window) const {
    constexpr std::string_view kAnswers[] = {"NoConnectionPopup", "StoreCamera", "UpdateAppPrompt"};
    const auto* canvas = CanvasWindowManager::Instance();
    // Some wait in the queue under another name.
    const std::string name = canvas && canvas->IsQueued(window) ? "CanvasMonolithTrigger"
                             : window->Get<SaleWindowParent>()  ? "SalesTrigger"
                                                                : window->Name();
    return asked_.contains(name) || WindowStack::IsAskedFor(window) ||
           std::ranges::count(kAnswers, window->Name()) > 0;
  }

  // Keeps in mind which windows came into the queue after a tap.
  void LookAtQueue(bool isTouched) {
    const auto* queue = AbstractWindowsManager::Instance();
    const std::string list = queue ? queue->DebugGetQueuedWindowsList() : "";
    std::set<std::string> waiting;
    for (std::string_view line : Split(list, '\n')) {
      const std::string name(line.substr(0, line.find(' ')));
      waiting.insert(name);
      if (waiting_.contains(name)) continue;
      asked_.erase(name);
      if (isTouched) asked_.insert(name);
    }
    waiting_ = std::move(waiting);
  }

  // What a spin brings may cover the count of the win before.
  bool LooksAtBalance() {
    const Object* purse = Scenes::FindTag("PlayerCreditsStatView");
    const auto* view = purse ? purse->Get<CurrencyStatView>() : nullptr;
    if (!view || !view->tickLabel) return false;
    const Decimal before = std::exchange(shown_, view->tickLabel->CurrentValue());
    const bool rises = std::exchange(view_, view) == view && shown_ > before;
    const SlotsEngine* engine = SlotsEngine::IfMade();
    const bool isSpinning = engine && engine->HasState(SlotsEngineState::SPINNING);
    isOld_ = rises && (isOld_ || isSpinning);
    return rises && !isOld_;
  }

  Ref<const CurrencyStatView> view_;
  Decimal shown_;
  bool isOld_ = false;
  double lastTouch_ = 0;
  std::vector<Ref<Object>> open_;
  std::set<std::string> waiting_, asked_;
};
REGISTER_COMPONENT(CountWatch, Component)

}  // namespace

void WatchTheCount(std::function<void(const std::string& fault)> report) {
  Object::Make("CountWatch")->Add<CountWatch>()->report = std::move(report);
}
