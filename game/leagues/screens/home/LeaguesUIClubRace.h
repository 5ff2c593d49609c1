#pragma once
// The clubs of the player's tier race along a track: the first at its right end, the last at its
// left one, the others between them by their points. They run in lanes, and in a lane behind each
// other, so that none hides another: a season begins with all clubs alike.
//
//   <Object name="Track"><Sprite size="1500 240"/>
//     <LeaguesUIClubRace clubRacer="leagues/home/Racer" positionTextObj="#Title"/></Object>
#include <string>
#include <vector>

#include "core/Decimal.h"
#include "runtime/scene/Component.h"

class LeaguesUIClubRacerItem;

class LeaguesUIClubRace : public Component {
 public:
  static void Describe(ClassTable<LeaguesUIClubRace>& t);
  static constexpr int MAX_CLUBS = 15;
  static float TrackFraction(const Decimal& points, const Decimal& top, const Decimal& bottom);
  // Of racers that would like to be here, the first of the race first; half the track is `end`.
  static void KeepApart(std::vector<float>& places, float end);

  std::string clubRacer;                            // a template
  Ref<Object> raceTrack;                            // as long as its widget
  Ref<Object> positionTextObj, seasonRolloverInfo;  // during the race, and between two seasons
  int lanes = 5;
  float laneHeight = 40;

  void OnCreated() override;
  void OnEnabled() override;

 private:
  void CheckRaceTrackUpdate();
  void MakeRacers();

  std::vector<Ref<LeaguesUIClubRacerItem>> clubRacerList;
};
