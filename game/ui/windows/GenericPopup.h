#pragma once
// The common popup: a title, a text and up to three buttons. Every window class without a template
// of its own stands on one and fills it:
//
//   void MachineLockedPopup::OnEnabled() {
//     Get<GenericPopup>()->Show("LOCKED", "Reach level 14 to play here.", {{"OK"}});
//   }
//
// Any button closes the popup and then does its work.
#include <functional>
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class GenericPopup : public Component {
 public:
  static void Describe(ClassTable<GenericPopup>& t);

  struct Choice {
    std::string text;
    std::function<void()> work = {};
  };
  // `dismissed` hears of a player who closes it without a choice.
  void Show(const std::string& title, const std::string& text, std::vector<Choice> choices,
            std::function<void()> dismissed = {});
  void Close() { SetActive(false); }
  void Dismiss() { Finish(dismissed_); }  // by its cross or the back key
  void OnCreated() override;

 private:
  void Finish(std::function<void()> work);

  std::vector<Ref<Object>> buttons;  // the most usual choice comes last
  std::vector<Choice> choices_;
  std::function<void()> dismissed_;
};
