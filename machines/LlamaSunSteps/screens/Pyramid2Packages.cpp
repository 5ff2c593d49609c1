// Llama Sun Steps. In the start window of the free spins: the packages there are, and the one that
// was drawn.
#include "core/Text.h"
#include "game/engine/controller/SlotsEngine.h"
#include "machines/LlamaSunSteps/Pyramid2SlotMachine.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

class Pyramid2Packages : public Component {
 public:
  static void Describe(ClassTable<Pyramid2Packages>& t) {
    t.Field("cards", &Pyramid2Packages::cards_);
  }

  void OnEnabled() override {
    const auto* machine = dynamic_cast<Pyramid2SlotMachine*>(&PlayedMachine());
    if (!machine) return;
    for (int i = 0; i < std::ssize(cards_); ++i) {
      Object* card = cards_[i];
      const auto [spins, multiplier] = machine->packages.at(i);
      card->FindBelow("Spins")->Get<Label>()->SetText(Str(spins));
      card->FindBelow("Times")->Get<Label>()->SetText(Str("x", multiplier));
      const bool isDrawn = i == machine->packageSelected;
      card->FindBelow("Light")->SetActive(isDrawn);
      card->FindBelow("Shade")->SetActive(!isDrawn);
      card->SetScale(0.8f);
      if (isDrawn) Tween::Scale(card, 1.1f, 0.5f).Delay(0.4f).Ease(Ease::BackOut);
    }
  }

 private:
  std::vector<Ref<Object>> cards_;  // each with Spins, Times, Light and Shade below it
};
REGISTER_COMPONENT(Pyramid2Packages, Component)
