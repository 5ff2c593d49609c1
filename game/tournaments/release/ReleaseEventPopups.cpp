// The windows of the release event. Their templates name the parts that are written here.
#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/app/time/FrameSkipper.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/lobby/flow/MachineStatsCluster.h"
#include "game/lobby/flow/TransitionUI.h"
#include "game/lobby/links/NavigationTracker.h"
#include "game/lobby/row/LobbyPopups.h"
#include "game/lobby/row/MachineDisplayRoot_03.h"
#include "game/lobby/row/MachineStateManager_03.h"
#include "game/player/Game.h"
#include "game/player/UnpaidPrize.h"
#include "game/tournaments/release/ReleaseEventEconomy.h"
#include "game/tournaments/release/ReleaseEventManager.h"
#include "game/tracking/Events.h"
#include "game/ui/avatars/AvatarSlotCanvas.h"
#include "game/ui/frames/WindowFrame.h"
#include "game/ui/text/Ordinal.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/ProgressBar.h"
#include "runtime/widgets/Sprite.h"

namespace {

std::string WholeCoins(const Decimal& amount) {
  return FormatNumber(amount, Game::numberFormatInt);
}

// What they share: the event's machine and its timer, where the template has them.
class ReleaseEventWindow : public FrameSkipper {
 public:
  static void Describe(ClassTable<ReleaseEventWindow>& t) {
    using Self = ReleaseEventWindow;
    t.Field("machineTexture", &Self::machineTexture).Field("machineHero", &Self::machineHero);
    t.Field("machineScenery", &Self::machineScenery).Field("timerLabel", &Self::timerLabel);
  }
  Ref<Sprite> machineTexture, machineHero, machineScenery;
  Ref<Label> timerLabel;

 protected:
  virtual void Show(const ReleaseEvent& /*event*/) {}
  std::string machineName;

 private:
  void OnEnabled() final {
    const ReleaseEvent* event = ReleaseEventManager::CurrentReleaseEvent();
    if (!event) return;
    machineName = event->machineName;
    if (const LevelDefinition* level = LevelManager::getLevelDefinition(machineName)) {
      if (machineTexture) machineTexture->SetPicture(level->gameLogo);
      if (machineHero) machineHero->SetPicture(level->Picture("hero"));
      if (machineScenery) machineScenery->SetPicture(level->Picture("background-poster"));
    }
    UpdateLogic();
    Show(*event);
  }
  void UpdateLogic() final {
    const ReleaseEvent* event = ReleaseEventManager::CurrentReleaseEvent();
    if (event && timerLabel) timerLabel->SetText(event->TimeLeftText());
  }
};
REGISTER_COMPONENT(ReleaseEventWindow, FrameSkipper)

// Those that show the way to the next rank.
class ReleaseEventRankWindow : public ReleaseEventWindow {
 public:
  static void Describe(ClassTable<ReleaseEventRankWindow>& t) {
    using Self = ReleaseEventRankWindow;
    t.Field("currRankLabel", &Self::currRankLabel).Field("nextRankLabel", &Self::nextRankLabel);
    t.Field("nextRankPrize", &Self::nextRankPrize).Field("progressSlider", &Self::progressSlider);
  }
  Ref<Label> currRankLabel, nextRankLabel, nextRankPrize;
  Ref<ProgressBar> progressSlider;

 protected:
  void Show(const ReleaseEvent& event) override {
    currRankLabel->SetText(Str(event.myFortuneLevel));
    nextRankLabel->SetText(Str(event.nextFortuneLevel()));
    const Decimal prize = ReleaseEventEconomy::GetPrizeAmountForLevel(event.nextFortuneLevel());
    nextRankPrize->SetText(WholeCoins(prize));
    nextRankPrize->SetActive(ReleaseEventEconomy::IsWorthNaming(prize));
    progressSlider->SetActive(!event.IsAtTheTop());
    progressSlider->Jump(event.FractionToNextLevel());
  }
};
REGISTER_COMPONENT(ReleaseEventRankWindow, ReleaseEventWindow)

class ReleaseEventPopup : public ReleaseEventRankWindow {
 public:
  static void Describe(ClassTable<ReleaseEventPopup>& t) {
    t.Field("bubbleText", &ReleaseEventPopup::bubbleText);
    t.Field("prizeCaption", &ReleaseEventPopup::prizeCaption);
    t.Call("OnInfoButtonClicked", &ReleaseEventPopup::OnInfoButtonClicked);
  }
  Ref<Label> bubbleText, prizeCaption;

 private:
  void Show(const ReleaseEvent& event) override {
    ReleaseEventRankWindow::Show(event);
    const bool isPrizeNamed = nextRankPrize->Owner()->IsOn();
    prizeCaption->SetActive(!event.IsAtTheTop());
    prizeCaption->SetText(
        Localization::Localize(isPrizeNamed ? "release_next_prize" : "release_next_rank"));
    if (event.IsAtTheTop()) nextRankPrize->SetText(Localization::Localize("max_fortune_level"));
    if (!isPrizeNamed) nextRankPrize->SetText(Str(event.nextFortuneLevel()));
    nextRankPrize->SetActive(true);
    const bool hasCompany = event.myFortuneLevel >= 3 && event.rank_count >= 0;
    const char* key = !hasCompany             ? "earn_winnings_fortune_rank"
                      : event.rank_count == 1 ? "fortune_rank_desc_singular"
                                              : "fortune_rank_desc";
    bubbleText->SetText(Format(Localization::Localize(key), {event.rank_count}));
  }
  void OnInfoButtonClicked() {
    ConnectionlessPopupManager::EnableWindow("ReleaseEventInfoPopup", 1, true);
    SetActive(false);
  }
};
REGISTER_COMPONENT(ReleaseEventPopup, ReleaseEventRankWindow)

class ReleaseEventInfoPopup : public ReleaseEventRankWindow {
 public:
  static void Describe(ClassTable<ReleaseEventInfoPopup>& t) {
    t.Field("RankPrizes", &ReleaseEventInfoPopup::RankPrizes);
  }
  std::vector<Ref<Label>> RankPrizes;

 private:
  void Show(const ReleaseEvent& event) override {
    ReleaseEventRankWindow::Show(event);
    // It explains by an example: the next rank whose prize can be named.
    int rank = event.nextFortuneLevel();
    auto prize = [&] { return ReleaseEventEconomy::GetPrizeAmountForLevel(rank); };
    while (rank < ReleaseEventEconomy::MAX_FORTUNE_LEVEL &&
           !ReleaseEventEconomy::IsWorthNaming(prize())) {
      ++rank;
    }
    nextRankLabel->SetText(Str(rank));
    nextRankPrize->SetText(WholeCoins(prize()));
    nextRankPrize->SetActive(true);
    constexpr int kPlaces[] = {1, 2, 3, 4, 11, 26};  // the first of each band that is listed
    for (std::size_t i = 0; i < std::size(kPlaces); ++i) {
      RankPrizes.at(i)->SetText(WholeCoins(ReleaseEventEconomy::GetPrizeByRanking(kPlaces[i])));
    }
  }
};
REGISTER_COMPONENT(ReleaseEventInfoPopup, ReleaseEventRankWindow)

class ReleaseEventPromoPopup : public ReleaseEventWindow {
 public:
  static void Describe(ClassTable<ReleaseEventPromoPopup>& t) {
    using Self = ReleaseEventPromoPopup;
    t.Field("buttonLabel", &Self::buttonLabel);
    t.Call("OnPlayButtonClicked", &Self::OnPlayButtonClicked);
    t.Call("ShowDownloadingWindow", &Self::ShowDownloadingWindow);
  }
  Ref<Label> buttonLabel;

 private:
  const MachineDisplayRoot_03* Poster() const {
    const auto* lobby = MachineStateManager_03::Instance();
    return lobby ? lobby->GetAMachineForLevel(machineName) : nullptr;
  }
  bool IsMissing() const { return Poster()->downloading || Poster()->awaitingDownload; }

  void Show(const ReleaseEvent& event) override {
    if (!Poster()) return SetActive(false);
    buttonLabel->SetText(IsMissing() ? Localization::Localize("download_upper")
                                     : Localization::Localize("play_now"));
    Preferences::Set(ReleaseEventManager::kPromotedKey, event.eventID);
  }
  void OnPlayButtonClicked() {
    SetActive(false);
    if (!Poster()) return;
    if (!IsMissing()) return MachineStateManager_03::Instance()->ClickAMachine(machineName);
    MachineStateManager_03::Instance()->DownloadMachineByName(machineName);
    ShowDownloadingWindow();
  }
  void ShowDownloadingWindow() {
    ConnectionlessPopupManager::GetWindow<DownloadInProgressWindow>()->Init(machineName);
    ConnectionlessPopupManager::EnableWindow<DownloadInProgressWindow>(128, true);
  }
};
REGISTER_COMPONENT(ReleaseEventPromoPopup, ReleaseEventWindow)

// What it shows is owed from then on: the event may expire before the button is pressed.
constexpr UnpaidPrize kStandingsPrize{Events::RELEASE_EVENT_RANKING};

class ReleaseEventStandingsRewardPopup : public ReleaseEventWindow {
 public:
  static void Describe(ClassTable<ReleaseEventStandingsRewardPopup>& t) {
    using Self = ReleaseEventStandingsRewardPopup;
    t.Field("rankLabel", &Self::rankLabel);
    t.Call("OnClickCollectButton", &Self::OnClickCollectButton);
    t.Call("OnBackKey", &Self::OnClickCollectButton);
  }
  Ref<Label> rankLabel;

 private:
  void Show(const ReleaseEvent& event) override {
    // None when it comes back from behind another window.
    if (const Decimal reward = ReleaseEventManager::TakeFinalReward(); reward > 0) {
      rankLabel->SetText(Str(Ordinal::GetOrdinalFormat(event.myRank()), " ",
                             Localization::Localize("tournament_results_place")));
      kStandingsPrize.Add(reward);
    }
    if (kStandingsPrize.Amount() <= 0) return SetActive(false);
    Get<WindowFrame>()->SetAmount(kStandingsPrize.Amount());
  }
  void OnClickCollectButton() {
    Get<WindowFrame>()->PayAndClose([] {
      kStandingsPrize.Pay();
      ReleaseEventManager::LeaveCollectedEvent();
    });
  }
};
REGISTER_COMPONENT(ReleaseEventStandingsRewardPopup, ReleaseEventWindow)

// --- the leaderboard

class ReleaseEventFinalStandingsPopup : public ReleaseEventWindow {
 public:
  static void Describe(ClassTable<ReleaseEventFinalStandingsPopup>& t) {
    t.Call("ShowMachineInfo", &ReleaseEventFinalStandingsPopup::ShowMachineInfo);
  }

 private:
  void ShowMachineInfo() {
    SetActive(false);
    TransitionUI::ShowTransitionInfo(machineName);
  }
};
REGISTER_COMPONENT(ReleaseEventFinalStandingsPopup, ReleaseEventWindow)

class ReleaseEventTop100Board : public Component {
 public:
  static void Describe(ClassTable<ReleaseEventTop100Board>& t) {
    t.Field("dynamicGrid", &ReleaseEventTop100Board::dynamicGrid);
  }
  Ref<DynamicGrid> dynamicGrid;

 private:
  void OnEnabled() override { Start(Fill()); }
  Routine Fill() {
    co_await EndOfFrame();
    std::vector<DynamicGrid::Item> rows;
    int mine = 0;
    if (const ReleaseEvent* event = ReleaseEventManager::CurrentReleaseEvent()) {
      for (const ReleaseEventRankedPlayer& player : event->Top100Players) {
        if (ReleaseEventSocialSlots::IsBlocked(player.memberId)) continue;
        if (player.IsMe()) mine = static_cast<int>(rows.size());
        rows.push_back(std::make_shared<ReleaseEventRankedPlayer>(player));
      }
    }
    dynamicGrid->SetDataInfo(std::move(rows));
    dynamicGrid->StartAt(mine);
  }
};
REGISTER_COMPONENT(ReleaseEventTop100Board, Component)

class ReleaseEventUserPlateUI : public DynamicGridObject {
 public:
  static void Describe(ClassTable<ReleaseEventUserPlateUI>& t) {
    using Self = ReleaseEventUserPlateUI;
    t.Field("nameLabel", &Self::nameLabel).Field("rankLabel", &Self::rankLabel);
    t.Field("eventLevelLabel", &Self::eventLevelLabel).Field("avatarUI", &Self::avatarUI);
    t.Field("myMark", &Self::myMark).Call("GoToPlayerProfile", &Self::GoToPlayerProfile);
  }
  Ref<Label> nameLabel, rankLabel, eventLevelLabel;
  Ref<AvatarSlotCanvas> avatarUI;
  Ref<Object> myMark;

 private:
  void UpdateInfo(const IProfileCellData* item) override {
    const auto* player = dynamic_cast<const ReleaseEventRankedPlayer*>(item);
    if (!player) return;
    nameLabel->SetText(player->name);
    rankLabel->SetText(Str(player->rank, "."));
    eventLevelLabel->SetText(Str(player->fortuneLevel));
    avatarUI->Setup({player->avatar, player->fbid, true});
    myMark->SetActive(player->IsMe());
    member_ = player->IsMe() ? "" : player->memberId;
  }
  void GoToPlayerProfile() { ProfileScreenSlots::ShowPlayerProfile(member_, ProfileTab::Profile); }

  std::string member_;  // none: the player
};
REGISTER_COMPONENT(ReleaseEventUserPlateUI, Component)

// On the screen that tells about a machine.
class ReleaseEventMachineInfoPopupUI : public Component {
 public:
  static void Describe(ClassTable<ReleaseEventMachineInfoPopupUI>& t) {
    using Self = ReleaseEventMachineInfoPopupUI;
    t.Field("currRankLabel", &Self::currRankLabel);
    t.Field("finalStandingLabel", &Self::finalStandingLabel);
    t.Call("OnTop100ButtonClicked", &Self::OnTop100ButtonClicked);
  }
  Ref<Label> currRankLabel, finalStandingLabel;

 private:
  void OnEnabled() override {
    const ReleaseEvent* event = ReleaseEventManager::CurrentReleaseEvent();
    if (!event) return;
    const int place = event->myRank();
    currRankLabel->SetText(Str(event->myFortuneLevel));
    finalStandingLabel->SetText(Str(Localization::Localize("final_standing"), ": ",
                                    place > 0 ? Ordinal::GetOrdinalFormat(place) : "100+"));
  }
  void OnTop100ButtonClicked() {
    ConnectionlessPopupManager::EnableWindow("ReleaseEventFinalStandingsPopup", 128, true);
    // That screen lies above all windows.
    if (auto* screen = Owner()->GetAbove<MachineStatsCluster>()) screen->Call("ExitOnClick");
  }
};
REGISTER_COMPONENT(ReleaseEventMachineInfoPopupUI, Component)

}  // namespace
