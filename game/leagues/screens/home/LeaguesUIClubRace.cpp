/*
 * Places up to MAX_CLUBS clubs along a track by their league points and slides each crest to its
 * spot. Enabling the screen and a guild list notice both lead to CheckRaceTrackUpdate, which makes
 * the racers once, picks the ranks to show, turns points into positions, spreads them out and
 * starts the tweens. Racers are reused by index, so after an update the same racer may stand for
 * another club.
 */
#include "game/leagues/screens/home/LeaguesUIClubRace.h"

#include <algorithm>

#include "game/app/bus/LeaguesNotices.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/leagues/LeaguesManager.h"
#include "game/leagues/screens/badges/GuildDisplays.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Panel.h"
#include "runtime/widgets/Widget.h"

REGISTER_COMPONENT(LeaguesUIClubRace, Component)

void LeaguesUIClubRace::Describe(ClassTable<LeaguesUIClubRace>& t) {
  using R = LeaguesUIClubRace;
  t.Field("clubRacer", &R::clubRacer, "template").Field("raceTrack", &R::raceTrack);
  t.Field("positionTextObj", &R::positionTextObj);
  t.Field("seasonRolloverInfo", &R::seasonRolloverInfo);
  t.Field("lanes", &R::lanes).Field("laneHeight", &R::laneHeight);
  t.Call(kGuildListUpdate, &R::CheckRaceTrackUpdate);
}

void LeaguesUIClubRace::OnCreated() { NotificationCenter::AddObserver(this, kGuildListUpdate); }

// Whenever the player looks, they start afresh.
void LeaguesUIClubRace::OnEnabled() {
  // The update puts a racer that is off at the left end before it runs, so switching them off here
  // gives each the whole way again.
  for (const auto& racer : clubRacerList) racer->SetActive(false);
  CheckRaceTrackUpdate();
}

float LeaguesUIClubRace::TrackFraction(const Decimal& points, const Decimal& top,
                                       const Decimal& bottom) {
  // The second test keeps the division below from a zero divisor when all clubs are level.
  // Otherwise, with 300 points at the top and 100 at the bottom, 250 points give 0.75.
  if (top.IsZero() || top == bottom) return 0;
  return std::clamp(static_cast<float>(((points - bottom) / (top - bottom)).ToDouble()), 0.f, 1.f);
}

// The first pass pushes each racer at least kLead behind the one ahead, the second lifts them from
// the last one forward so that none lies left of -end. Three racers all at -750 with an end of 750
// become -750, -804, -858 and then -642, -696, -750.
void LeaguesUIClubRace::KeepApart(std::vector<float>& places, float end) {
  constexpr float kLead = 54;  // by which a rank clears the crest in the next lane
  const int count = static_cast<int>(places.size());
  for (int i = 1; i < count; ++i) places[i] = std::min(places[i], places[i - 1] - kLead);
  for (int i = count - 1; i >= 0; --i) {  // one that would fall off the track pushes the others
    places[i] = std::max(places[i], i + 1 < count ? places[i + 1] + kLead : -end);
  }
}

void LeaguesUIClubRace::MakeRacers() {
  for (int i = 0; i < MAX_CLUBS; ++i) {
    Object* made = Template::Make(clubRacer, raceTrack);
    made->SetActive(false);
    clubRacerList.emplace_back(made->Get<LeaguesUIClubRacerItem>());
  }
}

static constexpr int kRacerThickness = 5;  // of its template, in depths

void LeaguesUIClubRace::CheckRaceTrackUpdate() {
  if (!LeaguesManager::Instance()) return;
  const bool isOver = LeaguesManager::Instance()->IsInSeasonRollover;
  seasonRolloverInfo->SetActive(isOver);
  positionTextObj->SetActive(!isOver);
  raceTrack->SetActive(!isOver);
  if (isOver) return;
  if (clubRacerList.empty()) MakeRacers();

  const auto clubs = LeaguesManager::DAO()->GuildsInMyTier();
  const int mine = LeaguesManager::DAO()->MyProfile()->GuildServerId;
  // This equals the size of the list when the player's club isn't in it, which is why the loop
  // also compares it with the size.
  const auto own = std::ranges::find(clubs, mine, &Guild::Id) - clubs.begin();
  const float half = raceTrack->Get<Widget>()->Size().x / 2;
  std::vector<int> ranks;
  std::vector<float> places;
  // Without clubs the loop doesn't run, so front and back are not touched, and the second loop
  // switches all racers off.
  for (int i = 0; i < std::min<int>(MAX_CLUBS, std::ssize(clubs)); ++i) {
    // The player's club runs with them, however far behind.
    const bool isLast = i == MAX_CLUBS - 1 && own > i && own < std::ssize(clubs);
    ranks.push_back(isLast ? static_cast<int>(own) : i);
    const float fraction = TrackFraction(clubs[ranks.back()]->LeaguePoints,
                                         clubs.front()->LeaguePoints, clubs.back()->LeaguePoints);
    // Maps 0 to 1 onto the track, whose middle is 0: with a half of 750, a fraction of 0.75 lands
    // at 375.
    places.push_back(half * (2 * fraction - 1));
  }
  KeepApart(places, half);
  for (int i = 0; i < MAX_CLUBS; ++i) {
    Object* racer = clubRacerList[i]->Owner();
    if (i >= std::ssize(ranks)) {
      racer->SetActive(false);
      continue;
    }
    const Guild& club = *clubs[ranks[i]];
    const int lane = i % lanes;  // the lowest lies in front
    const Vec2 place{places[i], laneHeight * ((lanes - 1) / 2.f - lane)};
    // A racer that is already on keeps its present spot and runs on from there.
    if (!racer->IsOn()) racer->SetPosition(Vec2{-half, place.y});
    racer->SetActive(true);
    const bool isMine = club.Id() == mine;
    clubRacerList[i]->SetupUI(club.AvatarId, isMine, ranks[i] + 1, club.tier);
    // The player's own crest lies above the frontmost lane: with five lanes it gets 25, the others
    // 20 at most.
    racer->GetOrAdd<Panel>()->depth = kRacerThickness * (isMine ? lanes : lane);
    // An older move would go on pulling towards its former place.
    Tween::Kill(racer);
    Tween::Move(racer, place, 1.2f + 0.1f * i).Ease(Ease::SineInOut);
  }
}
