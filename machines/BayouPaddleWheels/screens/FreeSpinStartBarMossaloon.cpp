// Bayou Paddle Wheels. The show before free spins, and again when more are won. Each stage calls
// for the next:
//
//   opening, scrollers, counter, total, darkness, alligators on every place, title, and they start
#include <vector>

#include "core/Random.h"
#include "core/Text.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/presentation/freespins/FreeSpinStartBar.h"
#include "game/presentation/freespins/FreeSpinUI.h"
#include "game/reels/reel/ReelSymbol.h"
#include "game/reels/view/ReelWinCycler.h"
#include "game/reels/view/ReelsManager.h"
#include "game/reels/winboxes/WinBoxHighlighter.h"
#include "game/reels/winboxes/WinBoxes.h"
#include "runtime/motion/ClipPlayer.h"
#include "runtime/motion/Particles.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

// Counts the spins that were won, one by one. Its clips start the count and bring the total.
class MossaloonFSNumberCounter : public Component {
 public:
  static void Describe(ClassTable<MossaloonFSNumberCounter>& t) {
    using C = MossaloonFSNumberCounter;
    t.Field("NumberCounter", &C::NumberCounter).Field("total", &C::total);
    t.Field("TotalFreeSpinNumber", &C::TotalFreeSpinNumber).Call("StartCount", &C::StartCount);
  }
  Ref<Label> NumberCounter, TotalFreeSpinNumber;
  Ref<Object> total;

  // Runs at each showing, so a second show starts again from 0 and with the total hidden.
  void OnEnabled() override {
    // Below the reels, or where the free spins' own bar leaves room.
    const bool isBarThere = FreeSpinUI::Instance()->isRetrigger;
    NumberCounter->Owner()->Parent()->SetPosition(isBarThere ? Vec2{708, -440} : Vec2{0, -420});
    NumberCounter->SetText("0");
    // The total is written now but stays out of sight during the count.
    TotalFreeSpinNumber->SetText(Str(PlayedMachine().freespinsGained));
    total->SetActive(false);
  }
  // The number is passed by value, so the count keeps its goal even if the machine's figure
  // changes meanwhile.
  void StartCount() { Start(Count(PlayedMachine().freespinsGained)); }

 private:
  Routine Count(int totalFreenumer) {
    // A tenth of a second for each spin: 25 spins take two and a half seconds. With none, the loop
    // is skipped and the closing clip plays at once.
    for (int counted = 1; counted <= totalFreenumer; ++counted) {
      co_await Seconds(0.1f);
      NumberCounter->SetText(Str(counted));
      Sound::Play("coins/clink");
    }
    // On a retrigger the bar with the remaining spins is brought up to date only now, after the
    // player has seen the new ones counted.
    if (FreeSpinUI::Instance()->isRetrigger) FreeSpinUI::Instance()->UpdateFreeSpinsRemaining();
    Get<ClipPlayer>()->PlayClip(
        "machines/BayouPaddleWheels/MossaloonFreeSpinStart_NumberCounterFinish");
    Sound::Play("wins/fanfare-2");
  }
};
REGISTER_COMPONENT(MossaloonFSNumberCounter, Component)

class MossaloonFSTopSymbolCounter : public Component {
 public:
  static void Describe(ClassTable<MossaloonFSTopSymbolCounter>& t) {
    t.Field("TitleGo", &MossaloonFSTopSymbolCounter::TitleGo);
  }
  Ref<Object> TitleGo;

  // The title stays hidden until the last alligator is up and ShowTitle is called.
  void OnEnabled() override { TitleGo->SetActive(false); }
  void ShowTitle() { TitleGo->SetActive(true); }
};
REGISTER_COMPONENT(MossaloonFSTopSymbolCounter, Component)

class FreeSpinStartBarMossaloon : public FreeSpinStartBar {
 public:
  static void Describe(ClassTable<FreeSpinStartBarMossaloon>& t) {
    using Bar = FreeSpinStartBarMossaloon;
    t.Field("StartAnimation", &Bar::StartAnimation);
    t.Field("ScrollerController", &Bar::ScrollerController);
    t.Field("NumberCounter", &Bar::NumberCounter).Field("TopSymbolCounter", &Bar::TopSymbolCounter);
    t.Field("BGRenderer", &Bar::BGRenderer).Field("topSymbolEffect", &Bar::topSymbolEffect);
    // The stages are called by these strings, so a string has to stay the same when its method is
    // renamed.
    t.Call("StartScroller", &Bar::StartScroller)
        .Call("StartNumberCounter", &Bar::StartNumberCounter);
    t.Call("CloseScrollerController", &Bar::CloseScrollerController).Call("DarkBG", &Bar::DarkBG);
    t.Call("StartTopSymbolCounter", &Bar::StartTopSymbolCounter);
    t.Call("FinishFreeSpinStart", &Bar::FinishFreeSpinStart);
  }
  Ref<Object> StartAnimation, ScrollerController, NumberCounter;
  Ref<MossaloonFSTopSymbolCounter> TopSymbolCounter;
  Ref<Sprite> BGRenderer;
  Ref<Particles> topSymbolEffect;

  // The alpha set in the scene is remembered once, because Darken and the symbol stage overwrite
  // it. OnEnabled puts it back for the next show.
  void OnCreated() override { BGAlpha_ = BGRenderer->colour.a; }
  void OnEnabled() override {
    FreeSpinStartBar::OnEnabled();
    // Win displays of the spin before are removed, as the show needs the reels for itself.
    ReelWinCycler::Instance()->HideWinnings();
    WinBoxes::Instance()->HideAll(true);
    StartAnimation->SetActive(true);
    BGRenderer->SetAlpha(BGAlpha_);
  }
  void OnDisabled() override {
    FreeSpinStartBar::OnDisabled();
    // A show may end at any stage, so every stage is switched off here and the next one begins
    // with the opening alone.
    for (Object* stage : {StartAnimation, ScrollerController, NumberCounter})
      stage->SetActive(false);
    TopSymbolCounter->SetActive(false);
  }

  void StartScroller() {
    StartAnimation->SetActive(false);
    ScrollerController->SetActive(true);
  }
  // The counter appears a second after the call, in a routine, so the caller does not wait.
  void StartNumberCounter() { Start(ShowNumberCounter()); }
  void CloseScrollerController() { ScrollerController->SetActive(false); }
  // The handle is kept because ShowTopSymbolUI has to stop the darkening.
  void DarkBG() { darkening_ = Start(Darken()); }
  void StartTopSymbolCounter() { Start(ShowTopSymbolUI()); }
  void FinishFreeSpinStart() { Owner()->Send("Deactivate"); }  // its closer starts the spins

 private:
  Routine ShowNumberCounter() {
    co_await Seconds(1);
    NumberCounter->SetActive(true);
  }

  Routine Darken() {
    // Alpha grows by the seconds that pass, whatever the frame rate: from 0.5 the loop ends after
    // about half a second. The loop tests against 0.98 and so does not depend on reaching exactly
    // 1.
    while (BGRenderer->colour.a < 0.98f) {
      co_await EndOfFrame();
      BGRenderer->SetAlpha(BGRenderer->colour.a + Time::Delta());
    }
  }

  // In the dark all symbols turn into still water, from which the alligators then come up.
  Routine ShowTopSymbolUI() {
    co_await Seconds(1);
    // Stopping comes before the alpha is cleared. A darkening still under way would otherwise go
    // on adding to it and cover the symbols again.
    Stop(darkening_);
    BGRenderer->SetAlpha(0);
    NumberCounter->SetActive(false);
    TopSymbolCounter->SetActive(true);
    // The order is drawn once. The first loop changes all symbols without a wait between them, the
    // second follows the same list one by one.
    const std::vector<Ref<ReelSymbol>> symbols = ShuffleTopSymbols();
    for (ReelSymbol* symbol : symbols) {
      symbol->HideDecoration();
      symbol->SetSprite("FG_TopSymbol", false, true);
      // The win box has a symbol of its own over the reel's, and its decoration would remain
      // visible if just the reel's were hidden.
      BoxOf(*symbol).GetTopReelSymbol()->HideDecoration();
    }
    co_await Seconds(1);
    for (const Ref<ReelSymbol>& symbol : symbols) {
      // One effect serves all places: it is moved to the symbol's box and played afresh each time.
      topSymbolEffect->Owner()->SetWorldPosition(BoxOf(*symbol).Owner()->WorldPosition());
      topSymbolEffect->SetActive(true);
      topSymbolEffect->Play();
      symbol->SetSprite("10", false, true);
      Sound::Play("reels/stack", {.pitch = {0.85f, 1.15f}});
      // The pause sets the pace of the row of alligators: fifteen places take three seconds.
      co_await Seconds(0.2f);
    }
    topSymbolEffect->SetActive(false);
    TopSymbolCounter->ShowTitle();
  }

  static WinBoxHighlighter& BoxOf(const ReelSymbol& symbol) {
    // The result is dereferenced unchecked, so the symbol must stand at a place that has a win
    // box.
    return *WinBoxes::Instance()->GetWinBoxHighlighter(symbol.reelPosX, symbol.reelPosY);
  }

  static std::vector<Ref<ReelSymbol>> ShuffleTopSymbols() {
    std::vector<Ref<ReelSymbol>> symbols;
    for (int reel = 0; reel < PlayedMachine().numberOfReels; ++reel) {
      for (int row = 0; row < PlayedMachine().numberOfRows; ++row) {
        // The + 1 lets a symbol also go to the end. With two in the list, Next(3) gives 0, 1 or 2,
        // and 2 appends. Inserting each at a random place this way makes all orders equally
        // likely.
        const int place = Random::Looks().Next(static_cast<int>(symbols.size()) + 1);
        symbols.emplace(symbols.begin() + place,
                        ReelsManager::Instance()->GetSymbolObject(reel, row));
      }
    }
    return symbols;
  }

  float BGAlpha_ = 0;
  // Set by DarkBG and used to end the darkening early.
  RoutineHandle darkening_;
};
REGISTER_COMPONENT(FreeSpinStartBarMossaloon, FreeSpinStartBar)
