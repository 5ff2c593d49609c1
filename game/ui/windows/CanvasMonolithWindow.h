#pragma once
// Stands on every canvas window and reports when it closes: "OnCanvasWindowClosed".
#include "core/ClassTableFwd.h"
#include "game/app/bus/Notice.h"
#include "runtime/scene/Component.h"

class CanvasMonolithWindow : public Component {
 public:
  static void Describe(ClassTable<CanvasMonolithWindow>& t);
  static constexpr Notice<> Canvas_Monolith_Window_Close{"OnCanvasWindowClosed"};

  void InitializeWindow();  // it takes no taps while the camera that shows it is off
  // Also from the window's own start, when it finds nothing to show.
  void CloseWindow();
  void OnDisabled() override;

 private:
  bool told_ = false;
};
