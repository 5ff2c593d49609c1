// A streak's message with a choice of three captions, for a template that serves several machines.
#include "game/app/bus/NotificationCenter.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/reels/effects/ReelFXRoot.h"
#include "game/reels/effects/ReelFXTypes.h"
#include "game/reels/view/ReelsManager.h"
#include "game/ui/behaviours/StatusBars.h"
#include "runtime/scene/Describe.h"

// The captions and the message are separate: a template picks a caption with one of the three
// setters, and Show and Hide switch the whole object. The methods are private but can be called by
// the names given in Describe.
class RespinStreakMessage : public Component {
 public:
  static void Describe(ClassTable<RespinStreakMessage>& t) {
    using Self = RespinStreakMessage;
    t.Field("casinoMessage", &Self::casinoMessage_).Field("dezaMessage", &Self::dezaMessage_);
    t.Field("fruitMessage", &Self::fruitMessage_);
    t.Call("SetCasinoMessage", &Self::SetCasinoMessage);
    t.Call("SetDezaMessage", &Self::SetDezaMessage).Call("SetFruitMessage", &Self::SetFruitMessage);
    t.Call("Show", &Self::Show).Call("Hide", &Self::Hide);
    t.Call("PlayIntialLockedParticle", &Self::PlayIntialLockedParticle);
  }

 private:
  void SetCasinoMessage() { ShowOnly(casinoMessage_); }
  void SetDezaMessage() { ShowOnly(dezaMessage_); }
  void SetFruitMessage() { ShowOnly(fruitMessage_); }
  // Compares objects, so the two others go off in the same pass. If the wanted caption isn't set,
  // the others are hidden still and none shows.
  void ShowOnly(const Object* wanted) {
    for (Object* caption : {casinoMessage_, dezaMessage_, fruitMessage_}) {
      if (caption) caption->SetActive(caption == wanted);
    }
  }

  // Asks for the bet controls to be hidden. Hide asks for them back, so each Show needs its Hide.
  void Show() {
    NotificationCenter::PostNotification(this, kHideBetControls);
    SetActive(true);
  }
  void Hide() {
    NotificationCenter::PostNotification(this, kShowBetControls);
    SetActive(false);
  }

  // The machine's handler must have loaded the effect.
  void PlayIntialLockedParticle() {
    // Reels count from 0: with five of them the burst plays on reel 4.
    const int lastReel = PlayedMachine().numberOfReels - 1;
    ReelsManager::Instance()->reelFX()->Play<ReelFXTypeStreakParticleBurst>(lastReel);
  }

  Ref<Object> casinoMessage_, dezaMessage_, fruitMessage_;
};
REGISTER_COMPONENT(RespinStreakMessage, Component)
