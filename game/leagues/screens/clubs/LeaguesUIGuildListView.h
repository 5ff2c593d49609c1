#pragma once
// Every list of clubs, of one of six kinds. templates/leagues/ClubList is one, with its bar:
//
//   <Object name="Clubs" base="leagues/ClubList"><Object name="View">
//     <LeaguesUIGuildListView viewType="ranking"/></Object></Object>
//
// It shows what the data controller knows, and asks the server only when it searches.
#include <string>

#include "core/Enum.h"
#include "game/leagues/model/Guild.h"
#include "game/ui/lists/UIListViewController.h"

class Label;
class ScrollView;
class TextInput;

NAMED_ENUM(GuildsListType, open, search, ranking, season_end_ranking, ranking_tier, invites)

class LeaguesUIGuildListView : public UIListViewController {
 public:
  static void Describe(ClassTable<LeaguesUIGuildListView>& t);
  static constexpr int kMostFound = 25;

  GuildsListType viewType = GuildsListType::open;
  bool updateOnEnable = true, listenForGuildListUpdate = true;
  std::function<void(ScrollView*)> OnGuildListFinishedUIUpdate;  // at the end of each fill
  Ref<Label> nothing;                                            // said in place of rows
  Ref<TextInput> searchField;

  void SetupUI();  // makes or refills the rows
  const std::string& SearchTerm() const { return searchTerm_; }
  void SetSearchTerm(const std::string& term);
  void OnBackButtonClicked();

  void OnCreated() override;
  void OnEnabled() override;
  void OnFrame() override;

 protected:
  void SetupGridItem(int i) override;

 private:
  void OnGuildListUpdate();
  void GoToMyClub();
  std::vector<GuildRef> Clubs() const;

  std::vector<GuildRef> clubs_;  // by row
  bool showsMyClub_ = false;     // it has gone there since it was opened
  std::string searchTerm_;
  double nextSearch_ = 30;  // seconds since the app's start
};
