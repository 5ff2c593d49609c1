/*
 * Plays the message that reveals a won multiple: it slides in, flickers through random values,
 * stops on the given one and slides out. ShowEffect starts this as a single routine and replaces
 * one that is still running. The flickering values come from the played machine, which must be a
 * RaduvuVadiziSlotMachine, while the final value is handed in by the caller.
 */
#include "machines/SixOrbRegatta/screens/RaduvuVadiziMultiplierMessage.h"

#include "core/Text.h"
#include "game/engine/controller/SlotsEngine.h"
#include "machines/SixOrbRegatta/RaduvuVadiziSlotMachine.h"
#include "runtime/motion/Tweener.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(RaduvuVadiziMultiplierMessage, Component)
void RaduvuVadiziMultiplierMessage::Describe(ClassTable<RaduvuVadiziMultiplierMessage>& t) {
  using Message = RaduvuVadiziMultiplierMessage;
  t.Field("effectRoot", &Message::effectRoot_).Field("tweenPos", &Message::tweenPos_);
  t.Field("multiplierGroup", &Message::multiplierGroup_);
  t.Field("multiplierText", &Message::multiplierText_);
  t.Field("particleGroup", &Message::particleGroup_);
}

void RaduvuVadiziMultiplierMessage::ShowEffect(const Decimal& finalMultiplier) {
  Stop(rolling_);
  rolling_ = Start(Roll(finalMultiplier));
}

Routine RaduvuVadiziMultiplierMessage::Roll(Decimal finalMultiplier) {
  constexpr int kRolled = 7, kMostDraws = 20;
  constexpr float TIME_CYCLING_EACH = 0.1f, TIME_END = 1.7f;
  auto& machine = dynamic_cast<RaduvuVadiziSlotMachine&>(PlayedMachine());
  const float slide = tweenPos_->delay + tweenPos_->duration;
  // A routine stopped halfway may have left the number or the particles visible, so both are
  // hidden before the slide begins again.
  multiplierGroup_->SetActive(false);
  particleGroup_->SetActive(false);
  effectRoot_->SetActive(true);
  tweenPos_->Restart(true);
  co_await Seconds(slide);

  multiplierGroup_->SetActive(true);
  Decimal shown;
  for (int i = 0; i < kRolled; ++i) {
    const Decimal before = shown;
    // Draws again while the value equals the last one, so that the number visibly changes. The
    // limit of 20 ends the search when the reels allow only one multiple.
    for (int draws = 0; shown == before && draws < kMostDraws; ++draws) {
      shown = machine.GetRandomMiniGameMultiplier();
    }
    Write(shown);
    co_await Seconds(TIME_CYCLING_EACH);
  }
  Write(finalMultiplier);
  particleGroup_->SetActive(true);
  co_await Seconds(TIME_END);

  tweenPos_->PlayBackward();
  particleGroup_->SetActive(false);
  // Waits for the slide back, and a tenth of a second more, before the whole effect is hidden.
  co_await Seconds(slide + 0.1f);
  effectRoot_->SetActive(false);
}

void RaduvuVadiziMultiplierMessage::Write(const Decimal& multiplier) {
  for (Label* text : multiplierText_) text->SetText(FormatNumber(multiplier, "#") + "X");
}
