// Small parts of the lobby and the machine screen.
#include <algorithm>
#include <vector>

#include "core/Random.h"
#include "game/app/config/AppConfigs.h"
#include "game/app/config/GameNames.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/lobby/bars/GameControlUI.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/lobby/catalogue/MachineColours.h"
#include "runtime/motion/Tween.h"
#include "runtime/motion/TweenColour.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Frame.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Panel.h"

NAMED_ENUM(HideUI, All, Top, Bottom)

// Clears the bars while it is shown.
class HideMainUIWhenEnabled : public Component {
 public:
  static void Describe(ClassTable<HideMainUIWhenEnabled>& t) {
    using H = HideMainUIWhenEnabled;
    t.Field("whatToHide", &H::whatToHide).Field("hideCustomPanel", &H::hideCustomPanel);
    t.Field("tellJackpotsToHide", &H::tellJackpotsToHide)
        .Field("showAgainWhenDisabled", &H::showAgainWhenDisabled);
  }
  HideUI whatToHide = HideUI::All;
  Ref<Panel> hideCustomPanel;
  // Unless showAgainWhenDisabled is set, all that was hidden stays hidden when this object goes.
  bool tellJackpotsToHide = false, showAgainWhenDisabled = false;

  void OnEnabled() override { Show(false); }
  void OnDisabled() override {
    // Objects may be disabled as the game quits, too, and then nothing should be brought back.
    if (showAgainWhenDisabled && !Frame::IsQuitting()) Show(true);
  }

 private:
  void Show(bool show) {
    GameControlUI* controls = GameControlUI::Instance();  // only machines have them
    // A single bar is reached only through the controls, so Top and Bottom change no bar where
    // there are none. All works in the lobby as well, through the main menu's static calls.
    if (whatToHide != HideUI::All) {
      const auto bar =
          whatToHide == HideUI::Top ? ControlsType::TopStatusBar : ControlsType::BottomStatusBar;
      if (controls) show ? controls->ShowStatusBar(bar) : controls->HideStatusBar(bar);
    } else if (GameLevelLoadLogic::InLobby()) {
      show ? GameControlUI::ShowMainMenuUI() : GameControlUI::HideMainMenuUI();
    } else if (controls) {
      show ? controls->ShowAllControls() : controls->HideAllControls();
    }
    if (hideCustomPanel) {
      // An earlier fade may still be running, as when the object is shown and hidden quickly; it
      // would pull the alpha the other way.
      Tween::Kill(hideCustomPanel);
      Tween::Alpha(hideCustomPanel, show ? 1 : 0, 1);
    }
    // Not tied to whatToHide: the jackpots follow even when only one bar is switched.
    if (tellJackpotsToHide) ControlSlots::ShowJackpots(show);
  }
};
REGISTER_COMPONENT(HideMainUIWhenEnabled, Component)

// A light that steps over a row of dark ones.
class LoadingAnimation : public Component {
 public:
  static void Describe(ClassTable<LoadingAnimation>& t) {
    t.Field("darkened", &LoadingAnimation::darkened)
        .Field("lightened", &LoadingAnimation::lightened);
    t.Call("Cleanup", &LoadingAnimation::Cleanup).Call("StartCycle", &LoadingAnimation::StartCycle);
  }
  // Only their positions are used, in this order; the dark objects themselves are never changed.
  std::vector<Ref<Object>> darkened;
  Ref<Object> lightened;

  void OnEnabled() override { StartCycle(); }
  void OnDisabled() override { Cleanup(); }

  void Cleanup() {
    // Comes before the checks, so that a running cycle ends even if the fields are incomplete, and
    // before the light is moved, so that the cycle can't move it again.
    StopAll();
    if (!lightened || darkened.empty() || !darkened[0]) return;
    lightened->SetActive(false);
    lightened->SetPosition(darkened[0]->Position());
  }
  void StartCycle() {
    // Ends a cycle that is already running, so calling this twice doesn't leave two of them moving
    // the light.
    Cleanup();
    // Cycle divides by the number of dark objects, so it must not start with an empty list.
    if (lightened && !darkened.empty()) Start(Cycle());
  }

 private:
  Routine Cycle() {
    // Counted once; if the list changes, StartCycle has to be called again.
    const int count = static_cast<int>(darkened.size());
    lightened->SetActive(true);
    // The loop has no end of its own and runs until StopAll. The light first stays where Cleanup
    // put it, on the first dark object, for half a second, then jumps to a random place in the row
    // and steps on from there. With 4 objects, a start of -1 leads to 0, and 3 wraps round to 0.
    for (int index = Random::Looks().Next(-1, count);;) {
      co_await Seconds(0.5f);
      index = (index + 1) % count;
      lightened->SetPosition(darkened[index]->Position());
    }
  }
};
REGISTER_COMPONENT(LoadingAnimation, Component)

// The game's name as a text.
class SetTextToGameName : public Component {
 public:
  // Needs a Label beside it. The name is read once, so a later change of it isn't shown.
  void OnStart() override { Get<Label>()->SetText(AppConfigs::Get().appConfig.gameName); }
};
REGISTER_COMPONENT(SetTextToGameName, Component)

// Only in some variants of the game.
class ShowBasedOnGameName : public Component {
 public:
  static void Describe(ClassTable<ShowBasedOnGameName>& t) {
    t.Field("showIfGame", &ShowBasedOnGameName::showIfGame)
        .Field("destroySelf", &ShowBasedOnGameName::destroySelf);
  }
  std::vector<GlobalGameNames::GameNames> showIfGame;
  bool destroySelf = false;

  void OnStart() override {
    // An empty list matches no game, so the object then goes in every variant.
    if (std::ranges::count(showIfGame, GlobalGameNames::currentGame) > 0) return;
    destroySelf ? Owner()->Destroy() : SetActive(false);
  }
};
REGISTER_COMPONENT(ShowBasedOnGameName, Component)

NAMED_ENUM(FromOrTo, From, To)

// Gives one end of the colour tween beside it a colour of the machine.
class SetTweenColorToColorTheme : public Component {
 public:
  static void Describe(ClassTable<SetTweenColorToColorTheme>& t) {
    using S = SetTweenColorToColorTheme;
    t.Field("fromOrTo", &S::fromOrTo)
        .Field("colorToUse", &S::colorToUse)
        .Field("preserveAlpha", &S::preserveAlpha);
  }
  FromOrTo fromOrTo = FromOrTo::From;
  ColorTheme colorToUse = ColorTheme::ButtonColor;
  bool preserveAlpha = false;

  void OnCreated() override {
    const LevelDefinition* level = LevelManager::CurrentLevel();
    TweenColour* tween = Get<TweenColour>();
    // Without a current level, or a tween beside it, the colours stay as they were set up.
    if (!level || !tween) return;
    const Colour colour = MachineColour(*level, colorToUse, ColorTheme::MachineLevelColor);
    // A reference, so that the assignment below changes the tween itself and not a copy.
    Colour& end = fromOrTo == FromOrTo::To ? tween->to : tween->from;
    // With preserveAlpha, an end whose alpha was 0.3 takes the machine's colour but stays at 0.3;
    // otherwise the colour's own alpha replaces it.
    end = preserveAlpha ? colour.WithAlpha(end.a) : colour;
  }
};
REGISTER_COMPONENT(SetTweenColorToColorTheme, Component)
