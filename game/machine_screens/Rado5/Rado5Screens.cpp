// The lights of the Mega Reels, and the table of what clusters pay.
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/machines/ways/Rado5SlotMachine.h"
#include "game/reels/places/TransformPositionManager.h"
#include "game/ui/wheels/CircleLightEffects.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

// Stands below a named place of the screen, and shows its lights while the Mega Reels are played:
// the beams in the sky, the glow of the border, the ring of bulbs.
class Rado5BoardLights : public Component {
 public:
  static void Describe(ClassTable<Rado5BoardLights>& t) {
    using Self = Rado5BoardLights;
    t.Field("place", &Self::place).Field("delay", &Self::delay).Field("lights", &Self::lights);
    t.Field("circleLightEffects", &Self::circleLightEffects);
    t.Call("start_Rado5MegaReel", &Self::Begin).Call("finish_Rado5MegaReel", &Self::Finish);
    t.Call("Show", &Self::Show);
  }
  std::string place = "reels_border";
  float delay = 1;
  Ref<Object> lights;
  Ref<CircleLightEffects> circleLightEffects;  // may be none

  void OnStart() override {
    if (Object* parent = TransformPositionManager::Instance()->GetPosition(place)) {
      Owner()->SetParent(parent, true);
      Owner()->SetPosition(Vec3());
    }
    NotificationCenter::AddObserver(this, "start_Rado5MegaReel");
    NotificationCenter::AddObserver(this, "finish_Rado5MegaReel");
  }

 private:
  void Begin() { CallLater("Show", delay); }
  void Show() {
    lights->SetActive(true);
    if (!circleLightEffects) return;
    circleLightEffects->AddActions(true, {{CircleLightEffectsMode::RoundTwo, 1}});
  }
  void Finish() {
    CancelCall("Show");
    if (circleLightEffects) circleLightEffects->Stop();
    lights->SetActive(false);
  }
};
REGISTER_COMPONENT(Rado5BoardLights, Component)

// Fills the grid beside it: a row for each symbol, a column for each size.
class Rado5PaysTable : public Component {
 public:
  void OnCreated() override {
    const auto* machine = dynamic_cast<const Rado5SlotMachine*>(SlotsEngine::Instance()->machine());
    if (!machine) return;
    const int largest = machine->numberOfReels * machine->numberOfRows;
    Add("PaysSize");
    for (int size = Rado5SlotMachine::kSmallestCluster; size <= largest; ++size) {
      Add("PaysSize")->Get<Label>()->SetText(Str(size));
    }
    for (const std::string& code : machine->paytableOrder()) {
      Add("PaysSymbol")->Get<Sprite>()->SetSprite(code);
      for (int size = Rado5SlotMachine::kSmallestCluster; size <= largest; ++size) {
        const Decimal bets = machine->payoutData.Pay(Symbol::Parse(code), size);
        Add("PaysAmount")
            ->Get<Label>()
            ->SetText(FormatNumber(bets / machine->betBaseMult(), "0.##"));
      }
    }
  }

 private:
  Object* Add(std::string_view cell) {
    return Template::Make(Str("machines/Rado5/", cell), Owner());
  }
};
REGISTER_COMPONENT(Rado5PaysTable, Component)
