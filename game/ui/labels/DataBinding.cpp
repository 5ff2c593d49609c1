/*
 * Turns a named fact about the player, the app or the club points into text and puts it on the
 * label of the same object. BindData does the lookup; DefaultDataBind calls it when enabled and,
 * if asked, again every few frames.
 */
#include "game/ui/labels/DataBinding.h"

#include "core/Text.h"
#include "game/app/config/AppConfigs.h"
#include "game/phone/device/DeviceIdPlugin.h"
#include "game/player/ClubPoints.h"
#include "game/player/Player.h"
#include "game/storage/StorageManager.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

std::string UIDataBinding::BindData(DefaultDataType type) {
  switch (type) {
    case DefaultDataType::SUPPORT_ID:
      return Player::Instance().support;
    case DefaultDataType::VERSION:
      return DeviceIdPlugin::GetClientVersion();
    case DefaultDataType::EMAIL:
      return AppConfigs::Get().appConfig.GetSupportEmail(
          static_cast<int>(Player::Instance().total_purchased));
    case DefaultDataType::CLUB_BONUS_CREDITS:
      return Str(ClubPoints::ClubPointsEarned_CollectBonus);
    case DefaultDataType::CLUB_LEVELUP:
      return Str(ClubPoints::ClubPointsEarned_LevelUp);
    case DefaultDataType::CLUB_BIGWIN:
      return Str(ClubPoints::ClubPointsEarned_BigWin);
    // NONE ends here too, so a component whose Type was left out shows this text.
    default:
      return "No Data";
  }
}

class DefaultDataBind : public Component {
 public:
  static void Describe(ClassTable<DefaultDataBind>& t) {
    t.Field("Type", &DefaultDataBind::Type).Field("frameSkipper", &DefaultDataBind::frameSkipper);
    t.Field("constantRefresh", &DefaultDataBind::constantRefresh);
  }
  DefaultDataType Type = DefaultDataType::NONE;
  bool constantRefresh = false;
  int frameSkipper = 15;  // 0: never

  void OnEnabled() override { Show(); }
  void OnFrame() override {
    // The sign of frameSkipper doesn't matter: 15 and -15 both refresh at every 15th frame, 1 at
    // every frame. The count stands still while constantRefresh is off.
    if (!constantRefresh || frameSkipper == 0 || ++currentFrame < std::abs(frameSkipper)) return;
    currentFrame = 0;
    Show();
  }

 private:
  void Show() {
    auto* label = Get<Label>();
    // Until the storage is ready the label keeps the text it has. Without constantRefresh nothing
    // here tries again before the next enabling.
    if (label && StorageManager::IsInitialized()) label->SetText(UIDataBinding::BindData(Type));
  }
  int currentFrame = 0;
};
REGISTER_COMPONENT(DefaultDataBind, Component)
