// The word beside a number, which has a form of its own for one ("SPINS", "SPIN"):
//   <Label key="free_spins_left"/><CountedWord number="#Spins"/>
#include "core/Text.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

class CountedWord : public Component {
 public:
  static void Describe(ClassTable<CountedWord>& t) { t.Field("number", &CountedWord::number); }
  Ref<Label> number;

  void OnCreated() override { key_ = Get<Label>()->Key(); }
  void OnLateFrame() override {
    if (!number) return;
    const std::string key = number->Text() == "1" ? Str(key_, "_singular") : key_;
    if (auto* word = Get<Label>(); word->Key() != key) word->SetKey(key);
  }

 private:
  std::string key_;  // for many
};
REGISTER_COMPONENT(CountedWord, Component)
