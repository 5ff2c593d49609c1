/*
 * Loops without end from the start of the component: restart the effects, fire onRound, wait.
 */
#include "runtime/scene/Describe.h"

// For the sample screen: shows effects that play once anew, every few seconds.
class SampleReplay : public Component {
 public:
  static void Describe(ClassTable<SampleReplay>& t) {
    t.Field("effects", &SampleReplay::effects).Field("seconds", &SampleReplay::seconds);
    t.Field("onRound", &SampleReplay::onRound);
  }
  void OnStart() override { Start(Replay()); }

 private:
  Routine Replay() {
    for (;;) {
      // All effects go off before the first comes on, so they begin the round together, and
      // onRound finds them already running.
      for (bool on : {false, true}) {
        for (Object* effect : effects) effect->SetActive(on);
      }
      onRound.Fire();
      co_await Seconds(seconds);
    }
  }

  std::vector<Ref<Object>> effects;
  float seconds = 3;
  Event onRound;
};
REGISTER_COMPONENT(SampleReplay, Component)
