#pragma once
// A gift in a conversation: what it is, the giver's note, and the button that collects it.
#include <string>

#include "game/app/bus/Notice.h"
#include "game/social/profiles/Message.h"
#include "runtime/scene/Component.h"

class Button;
class Label;
class Sprite;

class AwardDisplay : public Component {
 public:
  static void Describe(ClassTable<AwardDisplay>& t);
  // A gift of credits: "coins" (Decimal), and perhaps "thanks".
  static constexpr Notice<NotificationData> OnAwardCollected{"OnAwardCollected"};
  Ref<Label> title, description, customMessage;
  Ref<Button> button;
  Ref<Object> coinSprite;  // from where coins fly
  Ref<Sprite> perkSprite;  // of what is no coins

  void SetupAward(const Message& message, bool fromAdmin, bool fromMe);
  void RefreshDisplay();
  static std::string ConstructAwardTitle(MessageAwardType type);
  static std::string PictureOf(MessageAwardType type);
  std::string GetAwardAmountOrText() const;
  bool AlreadyCollected() const;
  std::string GetButtonText() const;
  void CollectAward();

 private:
  Message curr_msg;
  bool from_admin = false, from_me = false;
};
