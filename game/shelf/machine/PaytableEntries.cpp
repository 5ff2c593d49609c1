// Other ways to tell in the help what a machine pays.
#include <algorithm>
#include <ranges>

#include "core/Text.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/lobby/help/PaytableSprites.h"
#include "platform/Device.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/GridLayout.h"
#include "runtime/widgets/Label.h"

// An entry with a label for each pay, in two rows.
class PaytableSpriteGroup : public PaytableSprite {
 public:
  static void Describe(ClassTable<PaytableSpriteGroup>& t) {
    t.Field("grid", &PaytableSpriteGroup::grid).Field("data", &PaytableSpriteGroup::data);
  }
  Ref<GridLayout> grid;
  std::vector<Ref<Label>> data;

  // Takes the number of labels in use, blanks those after them and lays out the grid. Half of that
  // number, rounded up, goes in a line: 5 pays make lines of 3 and 2, and 4 make 2 and 2.
  void ClearRemainingLabels(std::size_t first) {
    for (std::size_t i = first; i < data.size(); ++i) data[i]->SetText("");
    if (!grid) return;
    grid->perLine = static_cast<int>((first + 1) / 2);
    grid->Arrange();
  }

 protected:
  void SetSymbolData(const Decimal& multiplier) override {
    const MachineFront& machine = PlayedMachine();
    const PayTable::Entry* row = machine.payoutData.Find(symbolName);
    // A symbol without a row in the pay table leaves the labels and the grid untouched.
    if (!row) return;
    std::vector<Pay> pays = ListPays(row->pays, multiplier, machine.payoutIndexOffset());
    // Neither list may be overrun: with 4 pays and 3 labels the last pay is left out, and with 2
    // pays the third label is blanked below.
    std::size_t shown = std::min(pays.size(), data.size());
    for (std::size_t i = 0; i < shown; ++i) {
      data[i]->SetText(Str("[ffffff]", pays[i].count, "[-] ", pays[i].prize));
    }
    ClearRemainingLabels(shown);
  }
  void SetSymbolDataJP() override {
    PaytableSprite::SetSymbolDataJP();
    // A jackpot entry has no list of pays, so all labels are blanked once the base has filled in
    // its part.
    ClearRemainingLabels(0);
  }
};
REGISTER_COMPONENT(PaytableSpriteGroup, PaytableSprite)

// The counts and pays of one key, as labels for the grid beside it.
class AddPayDataByName : public Component {
 public:
  static void Describe(ClassTable<AddPayDataByName>& t) {
    using Self = AddPayDataByName;
    t.Field("name", &Self::name).Field("maxCountOfSymbol", &Self::maxCountOfSymbol);
    t.Field("font", &Self::font).Field("maxFontSize", &Self::maxFontSize);
    t.Field("pivot", &Self::pivot).Field("CFront", &Self::CFront).Field("CBack", &Self::CBack);
  }
  std::string name, font = "number";  // a text style
  int maxCountOfSymbol = 5, maxFontSize = 40;
  Vec2 pivot{0.5f, 0.5f};
  Colour CFront, CBack;

  // Goes through the pays from the last, which belongs to the highest count, and makes two labels
  // for each: the count, then the pay. With pays 0, 0, 5, 20, 100 and a maximum of 5 the labels
  // read 5, 100, 4, 20, 3, 5.
  void OnStart() override {
    const MachineFront* machine = SlotsEngine::Instance()->machine();
    const PayTable::Entry* row = machine ? machine->payoutData.Find(name) : nullptr;
    if (!row) return;
    for (int pay : row->pays | std::views::reverse) {
      // A skipped pay doesn't lower the count, so the counts are right as long as the zeros stand
      // at the front of the list.
      if (pay <= 0) continue;
      // The field itself counts down, so after the start it no longer holds the maximum that was
      // set.
      AddLabel(maxCountOfSymbol--, CFront);
      AddLabel(pay, CBack)->pivot = pivot;
    }
  }

 private:
  // Each label becomes a child of this object, in the order of the calls, which keeps a count
  // directly before its pay.
  Label* AddLabel(int number, Colour colour) {
    auto* label = Object::Make("Label", Owner())->Add<Label>();
    label->SetStyle(font);
    label->SetFontSize(static_cast<float>(maxFontSize));
    label->SetText(Str(number));
    label->colour = colour;
    label->depth = 100;
    return label;
  }
};
REGISTER_COMPONENT(AddPayDataByName, Component)

// A button that shows the lines in the browser.
class RemotePaytableLinesURL : public Component {
 public:
  static void Describe(ClassTable<RemotePaytableLinesURL>& t) {
    using Self = RemotePaytableLinesURL;
    t.Field("Android", &Self::Android).Field("Ios", &Self::Ios).Field("Web", &Self::Web);
    t.Call("OnClick", &Self::OnClick);
  }
  std::string Android, Ios, Web;

  void OnClick() {
    // With an empty address a click does nothing.
    if (!Android.empty()) Device::OpenUrl(Android);
  }
};
REGISTER_COMPONENT(RemotePaytableLinesURL, Component)
