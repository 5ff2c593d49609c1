#pragma once
// A window that shows nothing and holds the queue for as long as a condition lasts, for what is
// shown outside the queue:
//
//   QueuedWindowProxy::GenerateAndQueueProxy(
//       "Bar", {.ActivatedAction = [bar] { bar->SetActive(true); },
//               .CheckActiveCondition = [bar] { return bar->IsActive(); }});
#include <functional>
#include <string>

#include "game/ui/windows/QueuedWindow.h"

class QueuedWindowProxy : public Component {
 public:
  struct QueuedProxySetting {
    std::function<void()> ActivatedAction = {};
    std::function<bool()> CheckActiveCondition = {};  // asked in every frame
    std::function<void()> DeactivatedAction = {};
    int Priority = 128;
    WindowDarkenType BackgroundType = WindowDarkenType::None;
    bool AllowClickThrough = true;
  };
  static void GenerateAndQueueProxy(const std::string& sender, QueuedProxySetting proxySettings);

  void OnEnabled() override;
  void OnFrame() override;
  void OnDisabled() override;

 private:
  QueuedProxySetting ProxySettings;
};
