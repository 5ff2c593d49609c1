// A standard sound at a moment of the button beside it, where its own click sound won't do:
//   <Button sound=""/><ButtonSounds sound="Back" trigger="OnPress"/>
#include "core/Enum.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "runtime/scene/Describe.h"

NAMED_ENUM(ButtonSoundType, Default, Back, Close)
NAMED_ENUM(ButtonSoundTrigger, OnClick, OnMouseOver, OnMouseOut, OnPress, OnRelease)

class ButtonSounds : public Component {
 public:
  static void Describe(ClassTable<ButtonSounds>& t) {
    t.Field("sound", &ButtonSounds::sound).Field("trigger", &ButtonSounds::trigger);
    t.Call("OnClick", &ButtonSounds::OnClick).Call("OnHover", &ButtonSounds::OnHover);
    t.Call("OnPress", &ButtonSounds::OnPress);
  }

 private:
  using Trigger = ButtonSoundTrigger;
  void OnClick() { PlayAt(Trigger::OnClick); }
  // One call serves both directions, and its flag tells which of the two moments it was.
  void OnHover(bool over) { PlayAt(over ? Trigger::OnMouseOver : Trigger::OnMouseOut); }
  void OnPress(bool down) { PlayAt(down ? Trigger::OnPress : Trigger::OnRelease); }

  void PlayAt(Trigger moment) const {
    // Each moment of the button comes through here and one of them passes. With the trigger
    // OnPress, a press down plays, while letting go arrives as OnRelease and is dropped. A
    // component that is switched off stays silent even if it is called.
    if (moment != trigger || !IsEnabled()) return;
    const SoundEffectsUIGeneral& clips = SlotsSoundManager::general();
    // The clip is chosen when it is played; Default falls through to the ordinary click.
    SlotsSoundManager::PlaySFX(sound == ButtonSoundType::Back    ? clips.buttonBackClick
                               : sound == ButtonSoundType::Close ? clips.popupClose
                                                                 : clips.buttonClick);
  }

  ButtonSoundType sound = ButtonSoundType::Default;
  Trigger trigger = Trigger::OnClick;
};
REGISTER_COMPONENT(ButtonSounds, Component)
