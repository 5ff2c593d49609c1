// Samba Mask Mosaic. The lights of the Mega Reels, and the table of what clusters pay.
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/reels/places/TransformPositionManager.h"
#include "game/ui/wheels/CircleLightEffects.h"
#include "machines/SambaMaskMosaic/Rado5SlotMachine.h"
#include "machines/SambaMaskMosaic/screens/Rado5Notices.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

// Stands below a named place of the screen, and shows its lights while the Mega Reels are played.
class MegaReelsLights : public Component {
 public:
  static void Describe(ClassTable<MegaReelsLights>& t) {
    using Self = MegaReelsLights;
    // "Show" is registered by name because Begin and Finish schedule and cancel it by that name.
    // The two must stay the same.
    t.Field("lights", &Self::lights).Call("Show", &Self::Show);
    t.Call(kStartRado5MegaReel, &Self::Begin).Call(kFinishRado5MegaReel, &Self::Finish);
  }
  explicit MegaReelsLights(const char* place = "reels_border", float delay = 1)
      : place_(place), delay_(delay) {}

  void OnStart() override {
    // If the place is not found, the object keeps its present parent and position. Otherwise it is
    // put at the origin of that place.
    if (Object* parent = TransformPositionManager::Instance()->GetPosition(place_)) {
      Owner()->SetParent(parent, true);
      Owner()->SetPosition(Vec3());
    }
    NotificationCenter::AddObserver(this, kStartRado5MegaReel);
    NotificationCenter::AddObserver(this, kFinishRado5MegaReel);
  }

 protected:
  // Subclasses override this to tie further effects to the lights. Both Show and Finish go through
  // it.
  virtual void Switch(bool on) { lights->SetActive(on); }

 private:
  void Begin() { CallLater("Show", delay_); }
  void Show() { Switch(true); }
  void Finish() {
    // The Mega Reels can finish before the delay is over. Without the cancel, a pending Show would
    // turn the lights on after they were switched off, and they would stay on until the next
    // finish.
    CancelCall("Show");
    Switch(false);
  }

  Ref<Object> lights;
  const char* place_;
  float delay_;
};
REGISTER_COMPONENT(MegaReelsLights, Component)

// The beams in the sky.
class ZazuvArorazBgLights : public MegaReelsLights {
 public:
  ZazuvArorazBgLights() : MegaReelsLights("MachineBackground") {}
};
REGISTER_COMPONENT(ZazuvArorazBgLights, MegaReelsLights)

// The glow of the border, which comes first.
class ZovaDorarBorderLight : public MegaReelsLights {
 public:
  // With a delay of 0 the border does not wait as the other lights do, whose delay is 1.
  ZovaDorarBorderLight() : MegaReelsLights("reels_border", 0) {}
};
REGISTER_COMPONENT(ZovaDorarBorderLight, MegaReelsLights)

// The ring of chasing bulbs.
class Rado5BoardLights : public MegaReelsLights {
 public:
  static void Describe(ClassTable<Rado5BoardLights>& t) {
    t.Field("circleLightEffects", &Rado5BoardLights::circleLightEffects);
  }

 private:
  void Switch(bool on) override {
    // The order is mirrored: the chase is stopped while its object is still active, and started
    // only once the object has been switched on.
    if (!on) circleLightEffects->Stop();
    MegaReelsLights::Switch(on);
    if (on) circleLightEffects->AddActions(true, {{CircleLightEffectsMode::RoundTwo, 1}});
  }

  Ref<CircleLightEffects> circleLightEffects;
};
REGISTER_COMPONENT(Rado5BoardLights, MegaReelsLights)

// Fills the grid beside it: a row for each symbol, a column for each size.
class Rado5PaysTable : public Component {
 public:
  void OnCreated() override {
    // The pointer cast gives null for another machine, and then the table stays empty.
    const auto* machine = dynamic_cast<const Rado5SlotMachine*>(&PlayedMachine());
    if (!machine) return;
    // The largest cluster fills the whole screen. Five by five cells give 25, so the columns run
    // from 6 to 25.
    const int largest = machine->numberOfReels * machine->numberOfRows;
    // This cell gets no text. It is the corner above the symbols and keeps the sizes over their
    // amounts. Cells are filled in order, so the heading and the symbol rows must have the same
    // number of them: here 1 + 20.
    Add("PaysSize");
    for (int size = Rado5SlotMachine::kSmallestCluster; size <= largest; ++size) {
      Add("PaysSize")->Get<Label>()->SetText(Str(size));
    }
    for (const std::string& code : machine->paytableOrder()) {
      Add("PaysSymbol")->Get<Sprite>()->SetSprite(code);
      for (int size = Rado5SlotMachine::kSmallestCluster; size <= largest; ++size) {
        const Decimal bets = machine->payoutData.Pay(Symbol::Parse(code), size);
        // Pay is divided by the base multiplier of the bet before it is shown: a pay of 25 with a
        // base multiplier of 50 reads 0.5.
        Add("PaysAmount")
            ->Get<Label>()
            ->SetText(FormatNumber(bets / machine->betBaseMult(), "0.##"));
      }
    }
  }

 private:
  Object* Add(std::string_view cell) {
    return Template::Make(Str("machines/SambaMaskMosaic/", cell), Owner());
  }
};
REGISTER_COMPONENT(Rado5PaysTable, Component)
