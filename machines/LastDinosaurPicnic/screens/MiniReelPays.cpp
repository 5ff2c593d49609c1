// Last Dinosaur Picnic. In the help: what the mini reels of one reel pay, best first, each with a
// line that would.
#include <algorithm>
#include <map>
#include <set>

#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/engine/controller/SlotsEngine.h"
#include "machines/LastDinosaurPicnic/FireMeteorSlotMachine.h"
#include "machines/LastDinosaurPicnic/screens/MiniReels.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

class MiniReelPays : public Component {
 public:
  static void Describe(ClassTable<MiniReelPays>& t) {
    t.Field("reel", &MiniReelPays::reel).Field("spacing", &MiniReelPays::spacing);
  }
  int reel = 1;
  float spacing = 64;

  void OnStart() override {
    const auto* picnic = dynamic_cast<FireMeteorSlotMachine*>(&PlayedMachine());
    if (!picnic) return;
    float y = 0;
    for (const auto& [pay, symbols] : Examples(picnic->BonusOfReel(reel))) {
      Object* row = Template::Make("machines/LastDinosaurPicnic/PayRow", Owner());
      row->SetPosition(Vec2{0, y});
      y -= spacing;
      for (int i = 0; i < MiniReels::kSide; ++i) {
        row->FindBelow(Str("Symbol", i))
            ->Get<Sprite>()
            ->SetPicture(MiniReels::PictureOf(symbols[i]));
      }
      row->FindBelow("Pay")->Get<Label>()->SetText(Format(Localization::Get("picnic_pay"), {pay}));
    }
  }

 private:
  using Three = std::array<Symbol, MiniReels::kSide>;

  // For a family, a line as mixed as it may be.
  static std::map<int, Three, std::greater<>> Examples(const FireMeteorBonus9Line& bonus) {
    const std::set<Symbol> symbols(bonus.reelsData[0].begin(), bonus.reelsData[0].end());
    const auto kinds = [](const Three& line) { return std::set(line.begin(), line.end()).size(); };
    std::map<int, Three, std::greater<>> examples;
    for (Symbol first : symbols) {
      for (Symbol second : symbols) {
        for (Symbol third : symbols) {
          const Three line{first, second, third};
          const int pay = bonus.payoutData.Pay(bonus.Match(line), MiniReels::kSide);
          if (pay == 0) continue;
          Three& example = examples.try_emplace(pay, line).first->second;
          if (kinds(line) > kinds(example)) example = line;
        }
      }
    }
    return examples;
  }
};
REGISTER_COMPONENT(MiniReelPays, Component)
