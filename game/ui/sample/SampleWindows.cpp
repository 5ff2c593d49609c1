// What the sample screen's pages of windows and lists are filled with.
#include <array>

#include "core/Text.h"
#include "game/ui/frames/WindowFrame.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

namespace {

// Works from the index alone and writes all four parts, so a row that is used again keeps nothing
// of its former entry. The row must have children with these four names.
void FillSampleRow(Object* row, int index) {
  static constexpr std::array kNames{"Solveig", "Bjarne", "Aurora", "Fredrik",
                                     "Ulla",    "Leo",    "Mei"};
  static constexpr std::array kFaces{"wolf", "dragon", "mermaid", "ghost", "bee", "crown"};
  row->Child("Rank")->Get<Label>()->SetText(Str(index + 1));
  // Six faces against seven names, so the same pair comes back only after 42 rows.
  row->Child("Icon")->Get<Sprite>()->SetPicture(Str("sample/", kFaces[index % kFaces.size()]));
  row->Child("Name")->Get<Label>()->SetText(kNames[index % kNames.size()]);
  // Dividing before multiplying keeps the values in whole thousands: index 0 gives 30,000,000,
  // index 1 gives 22,500,000 and index 999 gives 89,000.
  row->Child("Value")->Get<Label>()->SetText(
      FormatNumber(Decimal(90000 / (index + 3) * 1000), "#,##0"));
}

// Each frame takes what it has parts for.
class SampleWindow : public Component {
 public:
  void OnEnabled() override {
    auto* frame = Get<WindowFrame>();
    frame->SetAmount(2500000);
    frame->Write("Was", "1,250,000");
    frame->Write("Sticker", "100% MORE");
    frame->Write("Timer", "03:59:12");
    frame->SetTabs({"TOP 1000", "FRIENDS", "CLUB"}, [frame](int tab) {
      // The three tabs bring up three states of the frame: a long list, a list without rows, and
      // waiting.
      if (tab == 2) return frame->Wait("Asking your club ...");
      frame->ShowRows(tab == 0 ? 1000 : 0, FillSampleRow);
    });
  }
};

}  // namespace

REGISTER_COMPONENT(SampleWindow, Component)
