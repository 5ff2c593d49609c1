#include "game/lobby/catalogue/LevelManager.h"
#include "game/lobby/row/MachineButtonSliderController.h"
#include "runtime/scene/Describe.h"
#include "runtime/sound/Sound.h"

NAMED_ENUM(ScrollDirection, Left, Right)

// While it is held, the row slides on in ever longer steps.
//   <Button onHold="OnPointerDown" onRelease="OnPointerUp"/><UIButtonCarousalScroll/>
class UIButtonCarousalScroll : public Component {
 public:
  static void Describe(ClassTable<UIButtonCarousalScroll>& t) {
    using Self = UIButtonCarousalScroll;
    t.Field("scrollDirection", &Self::scrollDirection);
    t.Call("OnPointerDown", &Self::OnPointerDown).Call("OnPointerUp", &Self::OnPointerUp);
  }
  static constexpr int DEFAULT_NUM_OF_MACHINES_EACH_SCROLL = 3;
  static constexpr float DEFAULT_WAIT_TIME = 0.2f;
  ScrollDirection scrollDirection = ScrollDirection::Left;

  void OnPointerDown() {
    StopAll();
    Start(Scroll(DEFAULT_NUM_OF_MACHINES_EACH_SCROLL));
  }
  void OnPointerUp() { StopAll(); }
  void OnDisabled() override { StopAll(); }  // an arrow goes at the end of the row

 private:
  Routine Scroll(int numOfMachines) {
    for (; MachineButtonSliderController::Instance(); ++numOfMachines) {
      auto* row = MachineButtonSliderController::Instance();
      Sound::Play("ui/click");
      scrollDirection == ScrollDirection::Right ? row->SlideRight(numOfMachines)
                                                : row->SlideLeft(numOfMachines);
      co_await Seconds(DEFAULT_WAIT_TIME);
    }
  }
};
REGISTER_COMPONENT(UIButtonCarousalScroll, Component)
