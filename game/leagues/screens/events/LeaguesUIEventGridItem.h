#pragma once
// A card of the club's events: one machine's event with its three stages, or the offer of another
// event, or of the pro membership.
#include <vector>

#include "core/ClassTableFwd.h"
#include "game/leagues/model/LeagueEvent.h"
#include "runtime/scene/Component.h"

class Button;
class Label;
class Sprite;
struct LevelDefinition;

class LeaguesUIEventGridItem : public Component {
 public:
  static void Describe(ClassTable<LeaguesUIEventGridItem>& t);

  Ref<Object> default_section, buy_section, subscription_section, darken_bg;
  Ref<Label> buy_price_label, leaguePointTxt, dailyCoinTxt;
  Ref<Sprite> machine_raw_image, scenery;
  Ref<Label> machine_name_text;  // where the machine's picture isn't here yet
  Ref<Label> event_stage_text, league_points_text, coin_reward_text;
  Ref<Object> event_stage_object, check_object;
  Ref<Button> spin_button;
  std::vector<Ref<Sprite>> progress_fill_image_group;
  std::vector<Ref<Label>> progress_text_group;
  std::vector<Ref<Object>> laurel_object_group;

  void SetupUIFromEvent(const LeagueEvent* event, bool isBuyRow, bool isSubscriptionRow);
  void OnEventClicked();
  void OnSpinButtonClicked();
  void OnAddEventClicked();
  void OnSubscriptLeagueProClicked();

  void OnDisabled() override;

 private:
  void ShowSection(const Ref<Object>& section);
  void ShowBuySection();
  void ShowSubscriptionSection();
  void ShowMachine(const LevelDefinition& level);
  void ShowStages();
  void ShowSpinButton();
  Routine FetchMachine(std::string machine);
  void EndDownload();

  LeagueEvent leagueEvent;
  bool hasEvent_ = false, downloading = false;
};
