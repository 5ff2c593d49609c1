// What belongs to some variants of the game only, or to some of the player's levels.
#include <algorithm>
#include <utility>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SceneNotices.h"
#include "game/app/config/GameNames.h"
#include "game/player/Player.h"
#include "platform/Device.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

// Not in some variants, or only there.
class HideBasedOnGame : public Component {
 public:
  static void Describe(ClassTable<HideBasedOnGame>& t) {
    t.Field("GameNames", &HideBasedOnGame::GameNames);
    t.Field("CanopexGameNames", &HideBasedOnGame::CanopexGameNames);
    t.Field("exceptFor", &HideBasedOnGame::exceptFor);
  }
  std::vector<GlobalGameNames::GameNames> GameNames;
  std::vector<CanopexGames::GameNames> CanopexGameNames;
  bool exceptFor = false;

  void OnEnabled() override {
    // A match in either list is enough.
    bool listed = std::ranges::count(GameNames, GlobalGameNames::currentGame) ||
                  std::ranges::any_of(CanopexGameNames, CanopexGames::IsPlaying);
    // With exceptFor off, the listed variants lose the object; with it on, all others do. Two
    // empty lists therefore hide nothing by default, but hide the object everywhere if exceptFor
    // is set.
    if (listed != exceptFor) SetActive(false);
  }
};
REGISTER_COMPONENT(HideBasedOnGame, Component)

// Not in one variant on one platform.
class HideForVIPIOS : public Component {
 public:
  static void Describe(ClassTable<HideForVIPIOS>& t) {
    t.Field("hideExceptForVIPIOS", &HideForVIPIOS::hideExceptForVIPIOS);
  }
  bool hideExceptForVIPIOS = false;

  void OnEnabled() override {
    bool isThatEdition =
        Device::Platform() == "ios" && CanopexGames::IsPlaying(CanopexGames::GameNames::Grellshaw);
    // The same pattern: normally the object goes in that edition, and with the flag set it goes in
    // every other.
    if (isThatEdition != hideExceptForVIPIOS) SetActive(false);
  }
};
REGISTER_COMPONENT(HideForVIPIOS, Component)

// Only between two levels, as they are when it is made.
class HideBasedOnPlayerLevel : public Component {
 public:
  static void Describe(ClassTable<HideBasedOnPlayerLevel>& t) {
    t.Field("hideIfBelowLevel", &HideBasedOnPlayerLevel::hideIfBelowLevel);
    t.Field("hideIfAboveLevel", &HideBasedOnPlayerLevel::hideIfAboveLevel);
  }
  // Both limits belong to the visible range: by default level 1 is hidden and level 2 is shown.
  int hideIfBelowLevel = 2, hideIfAboveLevel = 9999;

  void OnStart() override {
    int level = Player::Instance().level();
    if (level < hideIfBelowLevel || level > hideIfAboveLevel) SetActive(false);
  }
};
REGISTER_COMPONENT(HideBasedOnPlayerLevel, Component)

// The same for its children, when the player's data are there.
class ShowChildrenBasedOnPlayerLevel : public Component {
 public:
  static void Describe(ClassTable<ShowChildrenBasedOnPlayerLevel>& t) {
    t.Field("showIfBelowLevel", &ShowChildrenBasedOnPlayerLevel::showIfBelowLevel);
    t.Field("showIfAboveLevel", &ShowChildrenBasedOnPlayerLevel::showIfAboveLevel);
    t.Call(kDataReady, &ShowChildrenBasedOnPlayerLevel::OnDataReady);
  }
  // The names read crosswise: showIfAboveLevel is the lower end and showIfBelowLevel the upper.
  // With 5 and 10 the children appear from level 5 to level 10.
  int showIfBelowLevel = 999, showIfAboveLevel = 0;  // both count

  // The notice reaches OnDataReady through the entry in Describe under the same constant.
  void OnCreated() override { NotificationCenter::AddObserver(this, kDataReady); }
  void OnDataReady() {
    int level = Player::Instance().level();
    // The exchange stands first so that it takes place whatever the level is: the first notice
    // uses up the one chance, even if the level is out of range then.
    if (std::exchange(ranOnce, true) || level < showIfAboveLevel || level > showIfBelowLevel)
      return;
    // Walks over a copy, as a child that wakes up may change the list of children. Nothing is
    // switched off here, so the children should be off to begin with.
    for (Object* child : std::vector(Owner()->Children())) child->SetActive(true);
  }

 private:
  bool ranOnce = false;
};
REGISTER_COMPONENT(ShowChildrenBasedOnPlayerLevel, Component)

// The level as a text, or the one before it.
class SetLabelToPlayerLevel : public Component {
 public:
  static void Describe(ClassTable<SetLabelToPlayerLevel>& t) {
    t.Field("setToPreviousLevel", &SetLabelToPlayerLevel::setToPreviousLevel);
  }
  bool setToPreviousLevel = false;

  // Set anew at each tick, so the text follows a change of level without a notice. At level 1 the
  // previous level reads as 0.
  void OnFixedTick() override {
    auto* label = Get<Label>();
    if (label) label->SetText(Str(Player::Instance().level() - (setToPreviousLevel ? 1 : 0)));
  }
};
REGISTER_COMPONENT(SetLabelToPlayerLevel, Component)

// For high rollers, or for all others. So far nobody is one.
class ActivateOnHighRollerDelegate : public Component {
 public:
  static void Describe(ClassTable<ActivateOnHighRollerDelegate>& t) {
    t.Field("invert", &ActivateOnHighRollerDelegate::invert);
    t.Call("onHighRollerChange", &ActivateOnHighRollerDelegate::onHighRollerChange);
  }
  // Each showing starts from the answer no: without invert the object goes off again at once, and
  // with it the object stays.
  void OnEnabled() override { onHighRollerChange(false); }

 private:
  void onHighRollerChange(bool value) { SetActive(value != invert); }
  bool invert = false;
};
REGISTER_COMPONENT(ActivateOnHighRollerDelegate, Component)
