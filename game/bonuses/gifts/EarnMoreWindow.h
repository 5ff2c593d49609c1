#pragma once
// Offers a video for coins. A player who was out of credits and declines gets an advert instead.
#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class EarnMoreWindow : public Component {
 public:
  static void Describe(ClassTable<EarnMoreWindow>& t);

  enum class Context { None, OutOfCredits };
  static void SetContext(Context context) { callerContext = context; }
  static bool VideosAvailable();

  Ref<Object> videoButton_enabled, videoButton_loading, videoButton_disabled;

  void Redraw() { ShowButton(videoButton_enabled); }
  void watchVideoCallback(bool success);
  void noVideosAvailable() { ShowButton(videoButton_disabled); }
  void OnVideoFinished();

  void OnStart() override;
  void OnEnabled() override;
  void OnAppPause(bool paused) override;
  void OnDisabled() override;

 private:
  void OnVideoButtonClicked() { watchVideoCallback(VideosAvailable()); }
  void ShowButton(const Object* shown);
  void Close() { SetActive(false); }  // for the window that pays

  static inline Context callerContext = Context::None;
  bool watchedVideoWhileThisWasLastOpen = false;
};
