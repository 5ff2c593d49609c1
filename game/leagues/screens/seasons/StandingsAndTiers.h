#pragma once
// The standings of the player's tier, and what tiers there are. One of them is seen at a time.
#include <vector>

#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class Label;

class LeaguesUIStandingAndTiers : public Component {
 public:
  static void Describe(ClassTable<LeaguesUIStandingAndTiers>& t);
  Ref<Object> standings, tiers;

  void ShowStandings(bool standingsShow);
  void OnTiersClicked() { ShowStandings(false); }
  // From the tiers to the standings, if there are any; else out of here.
  void OnBackButtonPressed();
  void OnEnabled() override;
};

// Six steps, from bronze to master.
class LeaguesUITiersView : public Component {
 public:
  static void Describe(ClassTable<LeaguesUITiersView>& t);
  std::vector<Ref<Label>> clubsInTierCountText;  // bronze first
  Ref<Label> leaguePointsHintText;
  Ref<Object> YouAreHereGroup;
  std::vector<Ref<Object>> TierIconsForParent;  // master first

  void OnClick_MasterView();
  void OnStart() override;
  void OnEnabled() override;

 private:
  void UpdateYouHere();
};
