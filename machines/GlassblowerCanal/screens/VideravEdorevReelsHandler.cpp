// Glassblower Canal. The sounds of the jackpot symbols and of their respins.
#include "game/machine_screens/base/HoldAndRespinReelsHandler.h"
#include "game/machines/jackpots/HoldAndRespinSlotMachine.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/ReelsManager.h"
#include "machines/GlassblowerCanal/screens/VideravEdorevSymbolHighlighter.h"
#include "runtime/scene/Scenes.h"

class VideravEdorevReelsHandler : public HoldAndRespinReelsHandler {
  Routine OnSpinStart() override {
    // The big win's sound may outlast its spin, so the next spin fades it.
    JackpotWinAudioSource.FadeOut(0.5f);
    co_await NextFrame();
  }

  void OnReelStop(int reelNumber) override {
    // reelNumber counts from one and the cells from zero, so reel 1 is looked up as 0.
    if (rules_.FeatureCells().AnyOnReel(reelNumber - 1)) Play("JackpotLand");
  }
  void OnReelLanded(Reel&, std::string& heard) override {
    // Emptied in place, so the caller is left without a name for these two; OnReelStop already
    // plays their landing.
    if (heard == "jj" || heard == "jr") heard.clear();
  }

  Symbol WinsLike(Symbol symbol) const override {
    // Both kinds become "jp", so they count as one symbol where wins are compared.
    return symbol == "jj" || symbol == "jr" ? Symbol("jp") : symbol;
  }

  void PlayBigWinSound() override { JackpotWinAudioSource = Play("JackpotWin"); }

  Routine PostspinAnimsAfterTallySymbols() override {
    if (rules_.EndsRespins()) respinAudioSource.Stop();
    co_await NextFrame();
  }

  Routine OnSpinEndedAfterWinLine() override {
    if (machine.spinType == SpinType::RESPIN && rules_.respinRefresh) Play("RespinCountResets");
    // Called on every spin; ShowHighLights decides for itself whether respins begin. The
    // highlighter may be absent from the scene.
    if (auto* lights = Scenes::Find<VideravEdorevSymbolHighlighter>()) lights->ShowHighLights();
    co_await Seconds(0.5f);
    if (!rules_.BeginsRespins()) co_return;
    Play("RespinActivated");
    co_await Seconds(1.5f);
    StartRespinMusic();
  }

  // Respins that are resumed don't pass through the start above, so their music has to begin here,
  // without the activation sound.
  void OnRespinsResumed() override { StartRespinMusic(); }
  void StartRespinMusic() {
    respinAudioSource = SlotsSoundManager::PlaySFXLoop(
        reelsManager->Owner(), SlotsSoundManager::GetMachineSound("RespinMusic"), 0,
        {.duckVolume = 0, .music = true});
  }

  HoldAndRespinSlotMachine& rules_ = dynamic_cast<HoldAndRespinSlotMachine&>(machine);
  SoundHandle respinAudioSource, JackpotWinAudioSource;
};

REGISTER_REELS_HANDLER(VideravEdorev, VideravEdorevReelsHandler)
