#pragma once
// What single buttons and labels of lobby and machine screens do besides being tapped.
#include <string>

#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class LoadSceneButton : public Component {
 public:
  static void Describe(ClassTable<LoadSceneButton>& t);
  std::string sceneName;  // without the variant's name before it, but for the clubs' scenes
  float delay = 0.8f;
  void OnClick();
  void LoadScene();
};

class OnClickEnableWindow : public Component {
 public:
  static void Describe(ClassTable<OnClickEnableWindow>& t);
  std::string windowToEnable;  // the class of a popup
  void OnClick();
};
