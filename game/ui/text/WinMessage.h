#pragma once
// A short message over the reels: it fades in with a burst, stays a while and goes. One that is
// asked for while its object can't be seen yet comes as soon as it can.
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class Label;
class Panel;
class Particles;
class Sprite;

class WinMessage : public Component {
 public:
  static void Describe(ClassTable<WinMessage>& t);

  Ref<Panel> panel;               // that fades
  bool usePanelForFading = true;  // without one, the nearest; else label and sprite fade alone
  Ref<Label> messageLabel;
  Ref<Sprite> messageSprite;
  float spriteMargin = 0;  // above 0, the sprite is as wide as the text and this at each side
  Ref<Particles> startParticle;
  float fadeInSpeed = 0.25f, fadeOutSpeed = 0.25f;  // seconds
  float messageShowDelay = 0, messageShowTime = 2;
  bool destroyWhenFinished = false;

  void ShowMessage(const std::string& msg);
  void HideMessage();
  void DisableLabel();
  void StartParticle();
  void OnCreated() override;

 private:
  void checkMessageQueued();
  std::vector<Component*> WhatFades() const;
  void ShowParts(bool show);
  Routine Show(std::string msg);
  std::string messageQueued;
  Vec3 originalPos;
  RoutineHandle showing_;
};
