#pragma once
// Founds a club for its price, or changes the player's own (`editClubMode`).
#include <string>
#include <vector>

#include "game/leagues/model/Guild.h"
#include "game/player/VipTiers.h"
#include "runtime/scene/Component.h"

class Button;
class Label;
class LeaguesUICreateGuildView;
class LeaguesUITabManager;
class Sprite;
class TextInput;

// All crests to choose from. It makes its own cells, in the order of their ids.
class LeaguesUIGuildAvatarSelect : public Component {
 public:
  static void Describe(ClassTable<LeaguesUIGuildAvatarSelect>& t);
  std::string cell;         // a template
  Ref<Object> mark;         // lies behind the chosen one
  Ref<Sprite> imageSprite;  // shows the choice
  Ref<LeaguesUICreateGuildView> editGuildView;

  int Chosen() const { return chosen_; }
  void Choose(int avatarId);

  void OnCreated() override;
  void OnLateFrame() override;

 private:
  std::vector<Ref<Object>> cells_;
  int chosen_ = 0;
};

class LeaguesUICreateGuildView : public Component {
 public:
  static void Describe(ClassTable<LeaguesUICreateGuildView>& t);
  static constexpr int kVipChoices = 10;              // quartz to onyx
  static std::string GetDropdownName(TierName tier);  // "NONE" for quartz, "GOLD"

  bool editClubMode = false;
  Ref<LeaguesUIGuildAvatarSelect> avatars;
  Ref<TextInput> nameInputField, mottoInputField;
  Ref<LeaguesUITabManager> vipReqDropdown;      // a choice for each tier
  Ref<LeaguesUITabManager> inviteOnlyDropDown;  // anybody, or by invitation only
  Ref<Label> vipTierName;
  Ref<Button> createClubButton;
  Ref<Object> errorTooltip, notEnoughCoinsGroup;
  Ref<Label> generalErrorMessage;

  void UpdateCreateButton();
  void CreateClubButtonPressed();

  void OnCreated() override;
  void OnStart() override;
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  // What the player has entered.
  struct Draft {
    std::string name, motto;
    int avatarId = 0, requiredVipLevel = 0;
    bool inviteRequired = false;
  };
  Draft Read() const;
  bool CreateEditButtonInteractable() const;
  void PopulateCurrentClubData();
  void Save(const Draft& draft);
  void Found(const Draft& draft);
  void ShowError(const std::string& message);  // none: too few credits
  void OnDataReady();

  bool isFounding_ = false;
};
