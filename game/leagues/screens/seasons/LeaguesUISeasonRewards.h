#pragma once
// The end of a season: the club's rank, the player's reward, and the best of the members. It leads
// on to the new season.
#include "core/ClassTableFwd.h"
#include "core/Decimal.h"
#include "runtime/scene/Component.h"

class Button;
class Label;
class LeaguesUIGuildListView;
class LeaguesUIGuildTierDisplay;
class ScrollView;

class LeaguesUISeasonRewards : public Component {
 public:
  static void Describe(ClassTable<LeaguesUISeasonRewards>& t);
  Ref<Object> section_seasonRewards, section_seasonMVPs, coinStartPos;
  Ref<LeaguesUIGuildTierDisplay> tierDisplay;
  Ref<Button> collectButton;
  Ref<LeaguesUIGuildListView> listView;
  Ref<Label> club_name_mvps;

  void Show();  // while it is showing, only what has changed
  void OnCollectClicked();

  void OnCreated() override;
  void OnDisabled() override;

 private:
  static void OnListViewUpdate(ScrollView* list);
  void NextPhase();
  void OnClosed();
  void OnBackKey();
  void OnDataUpdate();

  Decimal shown_;
};
