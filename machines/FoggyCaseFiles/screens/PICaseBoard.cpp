// Foggy Case Files
#include <algorithm>
#include <vector>

#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/app/singletons/SceneSingleton.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/reels/places/SymbolPositionManager.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/FreeSpinSlots.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "machines/FoggyCaseFiles/PISlotMachine.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

namespace {

using Suspect = DetectiveCase::Suspect;

// Casting to a reference throws when another machine is played, so what calls this must run with
// this machine on the reels. ShowWhenLoaded waits for that with the pointer form of the cast,
// which gives null instead.
const PISlotMachine& Detective() { return dynamic_cast<PISlotMachine&>(PlayedMachine()); }

void PlayCaseSound(std::string_view name) {
  SlotsSoundManager::PlaySound(SlotsSoundManager::GetMachineSound(name), "UI");
}

std::string Verdict(const Suspect& suspect) {
  return suspect.guilty ? Localization::Get("PI_guilty") : Localization::Get("PI_innocent");
}

}  // namespace

// One suspect's sheet: photograph, name, the six pieces of evidence, and at last a stamp.
class PISuspectCard : public Component {
 public:
  static void Describe(ClassTable<PISuspectCard>& t) {
    using Self = PISuspectCard;
    t.Field("portrait", &Self::portrait).Field("caption", &Self::caption);
    t.Field("clues", &Self::clues).Field("lamp", &Self::lamp);
    t.Field("stamp", &Self::stamp).Field("verdict", &Self::verdict);
  }
  Ref<Sprite> portrait;
  Ref<Label> caption, verdict;
  // Runs parallel to Suspect::evidence: Show indexes it from 0 to kClues - 1 without a size check,
  // so the scene must supply at least that many sprites.
  std::vector<Ref<Sprite>> clues;
  Ref<Object> lamp, stamp;

  // Fills the whole sheet except the lamp, which depends on the machine's state and is left to
  // Refresh. The verdict's text is written even for a suspect not yet revealed, so Reveal only has
  // to switch the stamp on.
  void Show(const Suspect& suspect) {
    portrait->SetPicture(Str("machines/FoggyCaseFiles/suspect", Detective().PortraitOf(suspect)));
    caption->SetText(suspect.name);
    for (int i = 0; i < Suspect::kClues; ++i) {
      clues[i]->SetPicture(Str("machines/FoggyCaseFiles/", suspect.evidence[i].ToText()));
      clues[i]->SetAlpha(suspect.evidenceGot[i] ? 1 : 0.22f);
    }
    verdict->SetText(Verdict(suspect));
    stamp->SetActive(suspect.revealed);
  }
};
REGISTER_COMPONENT(PISuspectCard, Component)

// The case around the reels. It follows the machine only when told, so that it gives nothing away.
class PICaseBoard : public SceneSingleton<PICaseBoard> {
 public:
  static void Describe(ClassTable<PICaseBoard>& t) {
    using Self = PICaseBoard;
    t.Field("cards", &Self::cards).Field("title", &Self::title);
    t.Field("multiplier", &Self::multiplier).Field("flyer", &Self::flyer);
    t.Field("hearing", &Self::hearing).Field("accused", &Self::accused);
    t.Field("envelopes", &Self::envelopes).Field("outcome", &Self::outcome);
  }

  void OnStart() override { Start(ShowWhenLoaded()); }

  // Copies the machine's present state onto the board in one go, with no animation. Cards and
  // suspectList share their index, so there must be no more cards than suspects.
  void Refresh() {
    const PISlotMachine& machine = Detective();
    const DetectiveCase& now = machine.currentCase;
    const bool investigates = machine.NextToken() == SpinType::FREESPIN;
    for (std::size_t i = 0; i < cards.size(); ++i) {
      cards[i]->Show(now.suspectList[i]);
      // Compares addresses, not names: freespinSuspect points into currentCase.suspectList, and a
      // copy of the suspect would not match.
      cards[i]->lamp->SetActive(investigates && machine.freespinSuspect == &now.suspectList[i]);
    }
    // A case that has gathered nothing yet has a multiplier below 1 and is still shown as x1.
    multiplier->SetText(Str("x", std::max(Decimal(1), now.caseClosedMult).ToText()));
    // Tested first, so the closed case's title wins even when the next spin is a free spin.
    if (machine.inCaseClosedBonus) {
      title->SetText(Format(Localization::Get("PI_closed"), {now.caseNumber, now.missingItem}));
    } else if (investigates && machine.freespinSuspect) {
      title->SetText(
          Format(Localization::Get("PI_investigating"), {machine.freespinSuspect->name}));
    } else {
      title->SetText(Format(Localization::Get("PI_case"),
                            {now.caseNumber, now.missingItem, now.missingLocation}));
    }
  }

  // From the first reel to the suspect's sheet.
  Routine PinEvidence() {
    const PISlotMachine& machine = Detective();
    // The flights run one after another, because they share a single flyer. With no evidence found
    // the loop body never runs, so freespinSuspect may be null then.
    for (Symbol found : machine.evidenceFound) {
      const Suspect& suspect = *machine.freespinSuspect;
      // The distance from the start of suspectList is the card's index: the third suspect lies 2
      // further on and gets cards[2]. This holds only while the suspect is an element of that very
      // list.
      PISuspectCard* card = cards[&suspect - machine.currentCase.suspectList.data()];
      Sprite* clue =
          card->clues[std::ranges::find(suspect.evidence, found) - suspect.evidence.begin()];
      const auto& reel = machine.slotResults[0];
      const int row = static_cast<int>(std::ranges::find(reel, found) - reel.begin());
      Object* flying = flyer->Owner();
      flyer->SetPicture(Str("machines/FoggyCaseFiles/", found.ToText()));
      // The row found counts from 0 but is passed on one higher, so a symbol in row 0 asks for
      // position 1.
      flying->SetWorldPosition(
          SymbolPositionManager::Instance()->GetPosition(CameraSpace::GAME, 0, row + 1));
      // The flight before this one left the flyer at 0.4 of its size.
      flying->SetScale(1);
      flying->SetActive(true);
      Tween::Scale(flying, 0.4f, 0.8f).Ease(Ease::BackIn);
      // Only the movement is awaited. The shrinking started just above lasts the same 0.8 seconds,
      // so both are over when the flyer is hidden.
      co_await Finished(
          Tween::MoveInWorld(flying, clue->Owner()->WorldPosition(), 0.8f).Ease(Ease::BackIn));
      flying->SetActive(false);
      clue->SetAlpha(1);
      Tween::PunchScale(clue->Owner(), Vec3(0.6f, 0.6f, 0), 0.4f, 4);
      PlayCaseSound("evidenceFound");
    }
  }

  // The envelopes open one by one, until one holds the verdict.
  Routine Reveal() {
    const PISlotMachine& machine = Detective();
    // A copy with revealed cleared lets the accused's sheet open without its stamp, while the
    // machine's own suspect keeps its state.
    Suspect suspect = *machine.freespinSuspect;
    suspect.revealed = false;
    accused->Show(suspect);
    outcome->SetText(Localization::Get("PI_hearing"));
    // Clears away the notes a former hearing left showing, before the panel becomes visible.
    for (Object* envelope : envelopes) envelope->Child("Note")->SetActive(false);
    hearing->SetActive(true);
    for (int i = 0; i < Suspect::kClues; ++i) {
      co_await Seconds(0.9f);
      // A result above 0 is a raise and the hearing goes on; 0 is the verdict and ends it. Results
      // that give 2, 1, 0 show "+2x", "+1x" and then the missing item for the guilty or the word
      // for innocent, and later envelopes stay shut.
      const int raise = Suspect::ResultMult(suspect.revealGameResults[i]);
      Object* note = envelopes[i]->Child("Note");
      // The note is still switched off here, so the search for its label has to include inactive
      // objects.
      note->GetBelow<Label>(Inactive::Include)
          ->SetText(raise > 0        ? Str("+", raise, "x")
                    : suspect.guilty ? machine.currentCase.missingItem
                                     : Verdict(suspect));
      note->SetActive(true);
      PlayCaseSound(raise > 0 ? "evidenceFound" : "verdict");
      if (raise == 0) break;
    }
    accused->stamp->SetActive(true);
    // The board behind the hearing learns the verdict and the new multiplier only now, after the
    // last envelope.
    Refresh();
    const std::string times = std::max(Decimal(1), machine.currentCase.caseClosedMult).ToText();
    outcome->SetText(suspect.guilty ? Format(Localization::Get("PI_bonus"),
                                             {PISlotMachine::kCaseClosedSpins, times})
                                    : Format(Localization::Get("PI_reward"), {times}));
    co_await Seconds(2.8f);
    hearing->SetActive(false);
  }

 private:
  Routine ShowWhenLoaded() {
    co_await Until([] { return dynamic_cast<PISlotMachine*>(&PlayedMachine()); });
    Refresh();
  }

  std::vector<Ref<PISuspectCard>> cards;
  Ref<Label> title, multiplier, outcome;
  Ref<Sprite> flyer;
  Ref<Object> hearing;
  Ref<PISuspectCard> accused;
  std::vector<Ref<Object>> envelopes;
};
REGISTER_COMPONENT(PICaseBoard, Component)

class PIReelsHandler : public MachineReelsHandler {
  Routine PostspinAnimsBeforTallySymbols() override {
    if (auto* board = PICaseBoard::Instance()) co_await board->PinEvidence();
  }

  // Before the free spins' end is shown, which the guilty suspect puts off.
  Routine OnSpinEndedBeforeWinLine() override {
    auto* board = PICaseBoard::Instance();
    if (!board) co_return;
    if (Detective().revealsSuspect) {
      co_await board->Reveal();
      // The counter changes only after the hearing has closed; earlier it could betray the extra
      // spins a guilty suspect brings.
      FreeSpinSlots::UpdateFreeSpinsRemaining();
    }
    board->Refresh();
  }

  Decimal ShownMultiplier() const override {
    // Outside the bonus this is 1 even when the case has gathered more, since the gathered
    // multiplier applies only to the closing spins. The board shows the gathered figure all the
    // while.
    return Detective().inCaseClosedBonus ? Detective().currentCase.caseClosedMult : Decimal(1);
  }
};
REGISTER_REELS_HANDLER(PI, PIReelsHandler)
