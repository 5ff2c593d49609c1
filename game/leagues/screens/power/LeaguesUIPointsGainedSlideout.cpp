// The league points that spins have earned, "+1,234". What comes while it can't be shown adds up.
#include <utility>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/leagues/LeaguesManager.h"
#include "game/reels/celebrations/SpinNewsSlideout.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Panel.h"

class LeaguesUIPointsGainedSlideout : public SpinNewsSlideout {
 public:
  static void Describe(ClassTable<LeaguesUIPointsGainedSlideout>& t) {
    using S = LeaguesUIPointsGainedSlideout;
    t.Field("pointsLabel", &S::pointsLabel);
    t.Call(kSpinStarted, &S::OnSpinStarted).Call(kSpinEnded, &S::OnSpinEnded);
  }
  Ref<Label> pointsLabel;

  void OnCreated() override {
    SpinNewsSlideout::OnCreated();
    NotificationCenter::AddObserver(this, kSpinStarted);
    NotificationCenter::AddObserver(this, kSpinEnded);
    if (auto* leagues = LeaguesManager::Instance()) {
      leagues->OnContributeLeaguePointsFromWinningsCallback.Add(
          this, [this](const Decimal& points) { Add(points); });
    }
  }
  void OnStart() override {
    SpinNewsSlideout::OnStart();
    HideInstantly();
  }

 private:
  void Add(const Decimal& points) {
    pointsToShow += points.Truncate();
    pointsLabel->SetText("+" + FormatNumber(pointsToShow, "#,##0"));
    wantToShow = true;
  }
  void OnSpinStarted() {
    if (isShowing) Hide();
  }
  void OnSpinEnded() {
    if (!wantToShow) return;
    wantToShow = !isShowing;  // while it is out, its sum has told them already
    ShowSoon();
  }
  void OnShown() override {
    isShowing = true;
    wantToShow = false;
  }
  void OnHidden() override {
    if (std::exchange(isShowing, false)) pointsToShow = 0;
  }

  Decimal pointsToShow;     // since it was last seen
  bool wantToShow = false;  // some of them are news
  bool isShowing = false;
};
REGISTER_COMPONENT(LeaguesUIPointsGainedSlideout, SpinNewsSlideout)
