#pragma once
// A few words in the store's queue of windows; see StoreViewUI::ShowNotification.
#include <deque>
#include <string>

#include "core/ClassTableFwd.h"
#include "game/sync/ServerMessages.h"
#include "runtime/scene/Component.h"

class Label;

class GeneralStoreMessagePopup : public Component {
 public:
  static void Describe(ClassTable<GeneralStoreMessagePopup>& t);
  // For its next turn.
  void Setup(const std::string& message, PromptType prompt, bool messageIsLocalizationKey);

  void OnEnabled() override;

 private:
  void OnDropped() { waiting_.clear(); }

  Ref<Label> messageLabel;
  Ref<Object> buttonOk, buttonClose;
  std::deque<std::pair<std::string, PromptType>> waiting_;
};
