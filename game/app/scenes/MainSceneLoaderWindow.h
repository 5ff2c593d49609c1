#pragma once
// The curtain before the lobby at the start: loads the lobby's scene behind itself and shows how
// far that has come. Half of the bar is the load, half what the lobby's components still have to
// do. Posts kLobbyLoadingComplete when it rises.
#include <memory>

#include "core/ClassTableFwd.h"
#include "game/app/bus/Notice.h"
#include "runtime/scene/Component.h"

class Label;
class ProgressBar;
class SceneLoad;

class MainSceneLoaderWindow : public Component {
 public:
  static void Describe(ClassTable<MainSceneLoaderWindow>& t);
  void OnStart() override;
  void OnLateFrame() override;
  void OnDisabled() override;

  static inline bool hasLoadedMainMenuOnce = false;  // in this process

  Ref<ProgressBar> bar;
  Ref<Label> label;
  float expectedLoadTime = 3;  // seconds that the bar takes for its whole way

 private:
  void SlideTo(float target);
  void FinishedSlide();
  float TotalProgress() const;

  std::shared_ptr<SceneLoad> load_;
  float from_ = 0, target_ = 0;  // of the bar's current slide
  double began_ = 0, ends_ = 0;
  float progress_ = 0;  // as it was known a moment ago
  double nextLook_ = 0;
};

inline constexpr Notice<> kLobbyLoadingComplete{"OnLobbyLoadingComplete"};
inline constexpr Notice<> kShowAvailableInsurancePopup{"ShowAvailableInsurancePopup"};
