// Tortoise County Race. The race around the reels, and what drives it.
#include <utility>

#include "game/app/bus/NotificationCenter.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/reels/effects/ReelFXRoot.h"
#include "game/reels/effects/ReelsEffectsManager.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/view/ReelsManager.h"
#include "game/ui/hud/TickUpLabel.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "machines/TortoiseCountyRace/RacetrackSlotMachine.h"
#include "machines/TortoiseCountyRace/screens/RacetrackPlayer.h"
#include "machines/TortoiseCountyRace/screens/RacetrackPopup.h"
#include "runtime/scene/Describe.h"

class RacetrackUXDisplay : public Component {
 public:
  static void Describe(ClassTable<RacetrackUXDisplay>& t) {
    using Self = RacetrackUXDisplay;
    t.Field("prizeLabel", &Self::prizeLabel);
    t.Field("player", &Self::player).Field("opponent", &Self::opponent);
    t.Call(kMovementEnd, &Self::OnMovementEnd).Call(kResetDisplay, &Self::ResetDisplay);
    t.Call("OpenInfo", &Self::OpenInfo);
  }

  void SetInitialValues(const RacetrackSlotMachine& race) {
    NotificationCenter::AddObserver(this, kMovementEnd);
    NotificationCenter::AddObserver(this, kResetDisplay);
    player->SetTheSteps(race.totalSteps);
    opponent->SetTheSteps(race.totalSteps);
    LineUp();
    OpenInfo();
  }

  // Answers how many seconds the moves take.
  float UpdateDisplay(const RacetrackSlotMachine& race) {
    currPrizeAmount = race.prize;
    newLeader_ = race.playerTookLead ? player : race.opponentTookLead ? opponent : nullptr;
    winner_ = race.playerWins ? player : race.opponentWins ? opponent : nullptr;
    if (race.playerMoved < 1 && race.opponentMoved < 1) {
      CheckGameEnd();
      return 0;
    }
    player->MovePlayer(race.playerMoved);
    opponent->MovePlayer(race.opponentMoved);
    return RacetrackPlayer::PLAYER_MOVE_DURATION;
  }

  void UpdatePrizeLabel(const Decimal& prize, TickOptions option) {
    prizeLabel->TickTo(prize, "#,##0", option);
  }

  // Leaves a race alone that is still being run.
  void ResetDisplay() {
    if (isOver_) LineUp();
  }

 private:
  static RacetrackPopup* Popup() { return ConnectionlessPopupManager::GetWindow<RacetrackPopup>(); }

  void OpenInfo() {
    if (!winner_ && !isOver_) Popup()->ShowInitialPopup();
  }

  void LineUp() {
    isOver_ = false;
    UpdatePrizeLabel(0, TickOptions::Instant);
    player->Reset();
    opponent->Reset();
    SetPlayersSprites();
  }

  void SetPlayersSprites() {
    const bool playerLeads = player->GetPosition() >= opponent->GetPosition();
    player->SetSprite(playerLeads ? 3 : 2);
    opponent->SetSprite(playerLeads ? 2 : 3);
  }

  void OnMovementEnd() {
    if (player->IsMoving() || opponent->IsMoving()) return;
    SetPlayersSprites();
    if (RacetrackPlayer* leader = std::exchange(newLeader_, nullptr)) {
      leader->ShowNewLeader();
      SlotsSoundManager::PlaySFX("rewards/star");
    }
    CheckGameEnd();
  }

  void CheckGameEnd() {
    const RacetrackPlayer* winner = std::exchange(winner_, nullptr);
    if (!winner) return;
    isOver_ = true;
    if (winner != player.Get()) return Popup()->ShowOpponentWinPopup();
    SlotsSoundManager::PlaySFX("wins/fanfare-2");
    Popup()->ShowPlayerWinPopup(currPrizeAmount);
  }

  Ref<TickUpLabel> prizeLabel;
  Ref<RacetrackPlayer> player, opponent;

  Decimal currPrizeAmount;
  Ref<RacetrackPlayer> newLeader_, winner_;  // still to be announced
  bool isOver_ = false;
};
REGISTER_COMPONENT(RacetrackUXDisplay, Component)

class ReelFXTypeRacetrack : public ReelFXType {
 public:
  static void Describe(ClassTable<ReelFXTypeRacetrack>& t) {
    t.Field("racetrackUXDisplay", &ReelFXTypeRacetrack::racetrackUXDisplay);
  }
  Ref<RacetrackUXDisplay> racetrackUXDisplay;
};
REGISTER_COMPONENT(ReelFXTypeRacetrack, ReelFXType)

class RacetrackUXDisplayHandler : public Component {
 public:
  static constexpr const char* kEffect = "RacetrackUXDisplay (ReelFX)";
  void InitialSetup() {
    auto* effect = ReelsManager::Instance()->reelFX()->GetReelFX<ReelFXTypeRacetrack>(0);
    effect->SetActive(true);
    racetrackUXDisplay = effect->racetrackUXDisplay;
    racetrackUXDisplay->SetInitialValues(GetRacetrackMachine());
  }
  void UpdateRaceTrackAtStart() {
    racetrackUXDisplay->ResetDisplay();  // the last race's window may have gone without its button
    racetrackUXDisplay->UpdatePrizeLabel(GetRacetrackMachine().prize, TickOptions::TickUpOnly);
    UpdateRaceTrackAtEnd();
  }
  float UpdateRaceTrackAtEnd() { return racetrackUXDisplay->UpdateDisplay(GetRacetrackMachine()); }
  static const RacetrackSlotMachine& GetRacetrackMachine() {
    return dynamic_cast<const RacetrackSlotMachine&>(PlayedMachine());
  }

 private:
  Ref<RacetrackUXDisplay> racetrackUXDisplay;
};
REGISTER_COMPONENT(RacetrackUXDisplayHandler, Component)

class RacetrackReelsHandler : public MachineReelsHandler {
  void Init() override {
    track_ = ReelsEffectsManager::Instance()->Setup<RacetrackUXDisplayHandler>();
  }
  void OnReelsInitialized() override { track_->InitialSetup(); }

  Routine DoWindUpSpecialAnimations() override {
    track_->UpdateRaceTrackAtStart();
    co_await NextFrame();
  }
  Routine PostspinAnimsBeforTallySymbols() override {
    const RacetrackSlotMachine& race = RacetrackUXDisplayHandler::GetRacetrackMachine();
    if (race.playerWins) RacetrackPopup::OwePrize(race.prize);
    co_return;
  }
  Routine OnSpinEndedAfterWinLine() override {
    co_await Seconds(track_->UpdateRaceTrackAtEnd() + 0.2f);
  }

  Ref<RacetrackUXDisplayHandler> track_;
};
REGISTER_REELS_HANDLER(Racetrack, RacetrackReelsHandler)
