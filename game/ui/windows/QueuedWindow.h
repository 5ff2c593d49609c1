#pragma once
// What the window queue must know of a window. It stands first on the window's object.
//   <QueuedWindow DarkenBackgroundType="Vignette" useFullScreen="true"/>
#include <functional>
#include <string>

#include "core/ClassTableFwd.h"
#include "core/Enum.h"
#include "runtime/scene/Component.h"

// What darkens the scene behind a window.
NAMED_ENUM(WindowDarkenType, Full = 0, Banner = 1, None = 2, Game = 3, Vignette = 4,
           VignetteDark = 5)

class QueuedWindow : public Component {
 public:
  static void Describe(ClassTable<QueuedWindow>& t);

  WindowDarkenType DarkenBackgroundType = WindowDarkenType::Full;
  bool AllowClickThrough = false;
  bool useFullScreen = false;  // in a machine, the reels take the whole screen meanwhile
  bool hideReelsInFullScreen = false;
  bool sendTakeFocusNotification = true;
  std::string sound;  // when it opens

  using Callback = std::function<void(QueuedWindow*)>;
  void SetCallbacks(Callback onEnable, Callback onDisable);

  void OnEnabled() override;
  void OnDisabled() override;

 private:
  Callback callback_OnEnable, callback_OnDisable;
};
