#pragma once
// Big spenders are asked for their opinion after each purchase, until they have answered once.
#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class VipRecognitionFeedback : public Component {
 public:
  static void Describe(ClassTable<VipRecognitionFeedback>& t);
  static bool HasPromptedFeedback();
  static void SetHasPromptedFeedback(bool answered);
  void DoCheckFeedback();

  void OnCreated() override;

 private:
  Routine AskAfterTheStore();
  RoutineHandle asking_;
};

class VipFeedbackPopup : public Component {
 public:
  static void Describe(ClassTable<VipFeedbackPopup>& t);
  void noFeedback();
  void yesFeedback();

  Ref<Object> feedbackPrompt, thankYouPrompt;

  void OnEnabled() override { ShowThanks(false); }

 private:
  void ShowThanks(bool thanks);
};
