#pragma once
// Begins a season: from last season's place, by promotion or demotion, to the club's new one.
#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class LeaguesUIGuildTierDisplay;

class LeaguesUINewSeasonWindow : public Component {
 public:
  static void Describe(ClassTable<LeaguesUINewSeasonWindow>& t);
  static void ShowLastSeason(LeaguesUIGuildTierDisplay& display);

  Ref<LeaguesUIGuildTierDisplay> tierDisplay;
  Ref<Object> promotionGroup, demotionGroup;
  Ref<Object> newRankGroup;  // the light and the words around the new place

  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void NextPhase();
  void ShowNewRank();
  bool wasPromoted = false, wasDemoted = false;
};
