/*
 * Fills the event window and remembers the machine's name and level, not the event itself. When
 * the club or its events change, the event is looked up again by that name and shown afresh. The
 * play button either goes straight to the machine or starts its download; the end of the download
 * comes back as a loading notice, which closes the loading popup and refreshes the window.
 */
#include "game/leagues/screens/events/LeaguesUIEventDetails.h"

#include <algorithm>

#include "core/Text.h"
#include "game/app/bus/LeaguesNotices.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/data/Localization.h"
#include "game/leagues/LeaguesManager.h"
#include "game/leagues/model/LeaguesEconomy.h"
#include "game/leagues/screens/events/EventSigns.h"
#include "game/leagues/screens/events/LeagueEventTrack.h"
#include "game/leagues/screens/frame/LeaguesUIMainManager.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/lobby/content/MachineLoader.h"
#include "game/lobby/flow/InGameLoadLevel.h"
#include "game/net/LoadRemoteAsset.h"
#include "game/player/Game.h"
#include "game/tracking/TrackerManager.h"
#include "game/ui/text/MetricSystem.h"
#include "game/ui/windows/WindowStack.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(LeaguesUIEventDetails, Component)

void LeaguesUIEventDetails::Describe(ClassTable<LeaguesUIEventDetails>& t) {
  using D = LeaguesUIEventDetails;
  t.Field("descriptionText", &D::descriptionText).Field("machineImage", &D::machineImage);
  t.Field("scenery", &D::scenery).Field("track", &D::track);
  t.Field("stageRewardPoints", &D::stageRewardPoints);
  t.Field("stageRewardCoins", &D::stageRewardCoins);
  t.Field("sliderRewardTipsTexts", &D::sliderRewardTipsTexts);
  t.Field("playNowButton", &D::playNowButton);
  t.Field("mvpGroup", &D::mvpGroup).Field("mvps", &D::mvps).Field("noMvps", &D::noMvps);
  t.Call("PlayNowClicked", &D::PlayNowClicked);
  t.Call(kMyGuildUpdate, &D::ShowAgain).Call(kLeagueEventUpdate, &D::ShowAgain);
  t.Call(kAssetLoadingProgress, &D::AssetLoadingProgress);
}

void LeaguesUIEventDetails::OnStart() {
  NotificationCenter::AddObserver(this,
                                  {kMyGuildUpdate, kLeagueEventUpdate, kAssetLoadingProgress});
}

void LeaguesUIEventDetails::Show(const LeagueEvent* event) {
  WindowStack::Open(Owner(), WindowStack::Through::Nothing);
  // The window is already open by now; without an event it keeps its former content.
  if (!event) return;
  eventToShowMachine = event->Machine;
  // The level may be unknown. Then the title says so, the pictures are emptied and ShowButton
  // makes the button unusable.
  currentLevelDefinition = LevelManager::getLevelDefinition(event->Machine);
  const LevelDefinition* level = currentLevelDefinition;
  const bool isHere = level && LevelManager::IsArtHere(*level);
  descriptionText->SetText(level ? level->Title() : "Machine Not Found");
  machineImage->SetPicture(isHere ? level->gameLogo : "");
  scenery->SetPicture(isHere ? level->Picture("background-poster") : "");
  ShowRewards(*event);
  track->Show(*event);
  ShowMvps(*event);
  ShowButton();
}

void LeaguesUIEventDetails::ShowAgain() {
  // An event that can't be found any more leaves the window as it is.
  if (const auto* event = LeaguesManager::EVENTS_API()->FindEventByMachine(eventToShowMachine)) {
    Show(event);
  }
}

void LeaguesUIEventDetails::ShowRewards(const LeagueEvent& event) {
  // The three label lists are indexed without a check, so each must hold at least kStages entries.
  for (int stage = 0; stage < LeagueEvent::kStages; ++stage) {
    stageRewardPoints[stage]->SetText(FormatNumber(
        LeaguesEconomy::GetPointRewardForEvent(stage, event.Level), Game::numberFormatInt));
    stageRewardCoins[stage]->SetText(
        MetricSystem::Abbreviate(LeaguesEconomy::GetCoinRewardForEvent(stage, event.Level)));
    sliderRewardTipsTexts[stage]->SetText(
        MetricSystem::Abbreviate(LeaguesEconomy::GetReqWinningsFromEventMult(
            LeaguesEconomy::GetReqForEvent(stage, event.Level))));
  }
}

// The club's members who have won most on the machine; one who has left is passed over.
void LeaguesUIEventDetails::ShowMvps(const LeagueEvent& event) {
  std::vector<std::pair<Decimal, GuildMemberRef>> best;
  for (const auto& [id, coins] : event.Mvps.Entries()) {
    // An id that isn't a number is looked up as -1.
    GuildMemberRef member = LeaguesManager::DAO()->GetGuildMember(ParseInt(id).value_or(-1));
    if (member && coins.AsDecimal() > 0) best.emplace_back(coins.AsDecimal(), member);
  }
  // Sorts by coins alone, highest first. Members with equal coins keep the order of the entries:
  // 5, 9, 5 becomes 9, 5, 5, with the first 5 still ahead.
  std::ranges::stable_sort(best, std::greater(), [](const auto& entry) { return entry.first; });
  mvpGroup->SetActive(!best.empty());
  noMvps->SetActive(best.empty());
  // The number of signs sets the limit. With three signs and two members the third sign is hidden;
  // with five members the last two are left out.
  for (std::size_t i = 0; i < mvps.size(); ++i) {
    mvps[i]->SetActive(i < best.size());
    if (i >= best.size()) continue;
    const auto& [coins, member] = best[i];
    mvps[i]->SetUp(member->avatarId, member->name,
                   LeaguesEconomy::GetCreditsForCoinsMultiplier(coins));
  }
}

// --- to the machine

void LeaguesUIEventDetails::ShowButton() {
  const bool isHere = currentLevelDefinition && LevelManager::IsArtHere(*currentLevelDefinition);
  // Unusable in the same two cases in which PlayNowClicked returns at once.
  playNowButton->SetUsable(currentLevelDefinition && !isDownloadingMachine);
  // A running download decides the text first. An unknown level reads as "play now" but can't be
  // pressed; "download" is for a known level whose art isn't here.
  playNowButton->SetText(isDownloadingMachine ? Localization::Localize("loading_upper")
                         : isHere || !currentLevelDefinition
                             ? Localization::Localize("play_now")
                             : Localization::Localize("download_upper"));
}

void LeaguesUIEventDetails::PlayNowClicked() {
  if (!currentLevelDefinition || isDownloadingMachine) return;
  if (LevelManager::IsArtHere(*currentLevelDefinition)) {
    return InGameLoadLevel::LoadNewMachineFromMachine(eventToShowMachine);
  }
  // A machine that isn't on the list for download can't be fetched, so nothing is started that
  // would leave the popup waiting.
  if (!LevelManager::Instance()->MachinesToDownload().contains(eventToShowMachine)) return;
  // Set before the button is drawn, which reads it, and before the loader is called, because
  // AssetLoadingProgress ignores notices while it is false.
  isDownloadingMachine = true;
  ShowButton();
  if (auto* screen = LeaguesUIMainManager::Instance()) screen->ToggleLoadingPopup(true);
  MachineLoader::LoadMachineBundle(eventToShowMachine);
}

void LeaguesUIEventDetails::AssetLoadingProgress(const Notification& notice) {
  // Notices of mere progress carry neither key and are passed over, as are those about other
  // machines.
  const bool isOver = notice.data.Has("error") || notice.data.Has("completed");
  if (!isDownloadingMachine || !isOver ||
      notice.data.Get<std::string>("machineName") != eventToShowMachine) {
    return;
  }
  // Must come before ShowAgain, whose ShowButton would otherwise still say "loading".
  StopWaiting();
  if (notice.data.Has("completed")) {
    TrackerManager::track(
        "Machine Manually Downloaded",
        Json::MakeMap({{"Machine Name", eventToShowMachine},
                       {"Math Type", EnumName(currentLevelDefinition->machineType)}}));
  }
  // Runs after a failure too. After a success it brings in the pictures and turns the button to
  // "play now"; after an error the button offers the download again.
  ShowAgain();
}

void LeaguesUIEventDetails::StopWaiting() {
  auto* screen = LeaguesUIMainManager::Instance();
  // The exchange clears the flag even without a screen, and the popup is closed only if this
  // window was waiting. That lets both the end of a download and the window's being disabled call
  // this.
  if (std::exchange(isDownloadingMachine, false) && screen) screen->ToggleLoadingPopup(false);
}
