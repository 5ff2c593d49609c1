/*
 * Creates the donation rules and connects them to the rest of the game. Spins, free spin results,
 * leagues, menus and user properties reach them through slots filled at the end, and the staff get
 * a page of test buttons and a trace. Handler() is null until the singleton is set up, which is
 * why callers here test it before use.
 */
#include "game/social/donations/Donations25Manager.h"

#include <deque>

#include "core/Text.h"
#include "game/app/config/CompanyDevices.h"
#include "game/bonuses/menu/BonusMenuController.h"
#include "game/bonuses/menu/BonusMenuItemSlots.h"
#include "game/engine/controller/SpinSlots.h"
#include "game/leagues/LeaguesManager.h"
#include "game/leagues/LeaguesSlots.h"
#include "game/player/Game.h"
#include "game/presentation/freespins/FreeSpinResultSlots.h"
#include "game/staff/HudRow.h"
#include "game/tracking/UserProperties.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"

REGISTER_COMPONENT(Donations25Manager, Component)

void Donations25Manager::InitSceneSingleton() {
  // The version of the rules is chosen here alone; everything else sees the base class.
  handler_ = std::make_unique<DonationsHandler_v2>();
  handler_->Init();
  // The handler is made first, so the listener can use it without a test.
  Scenes::OnLoaded().Add(this, [this](const std::string&) { handler_->OnSceneLoaded(); });
}

Decimal Donations25Manager::BasePackSize() { return Game::base199CreditPackSize(); }

bool Donations25Manager::IsOffered() {
  const ADonationsHandler* rules = Handler();
  // A player who already has a donee keeps the offer even while the leagues are unavailable.
  return rules && rules->IsAvailable() &&
         (LeaguesManager::IsAvailable() || rules->DonorTarget() > 0);
}

// --- the staff's trace

static std::deque<std::string> donationLog;

void Donations25Manager::AddLog(const std::string& line) {
  // On other devices nothing is stored, so GetLog gives empty text there.
  if (!CompanyDevices::CompanyDevice()) return;
  donationLog.push_back(line);
  // Keeps the last 100 lines: the 101st pushes out the oldest.
  if (donationLog.size() > 100) donationLog.pop_front();
}

std::string Donations25Manager::GetLog() {
  std::string log;
  for (const std::string& line : donationLog) log += ">>>> " + line + "\n";
  return log;
}

namespace {

auto ResetFields(const char* fields) {
  // Captures the bare pointer, not a copy of the text, so pass only literals, which outlive the
  // button.
  return [fields] {
    if (LeaguesManager::DAO()) LeaguesManager::DAO()->ResetMembership(fields);
  };
}

const StaffOptions donationsPage("DebugOptions_Donations", [](StaffPage& page) {
  page.Title("Donations").ListedUnder("QA Hacks", 26);
  page.Category("Donations");
  page.Button("Reset Everyones donations", ResetFields("donations"));
  page.Button("Add random donations", ResetFields("add_donations"));
});

const StaffOptions donationsTrace("DebugOptions_DebugHUDs", [](StaffPage& page) {
  page.Category("Debug HUDs");
  AddHud(page, "Donations Logic HUD", Donations25Manager::GetLog).Sort(49);
});

ADonationsHandler* Handler() { return Donations25Manager::Handler(); }

}  // namespace

// --- what the floors below ask

FILL_SLOTS {
  SpinSlots::ContributeDonation = [](const Decimal& won, bool inFreeSpins) {
    if (Handler()) Handler()->ContributeDonation(won, inFreeSpins);
  };
  SpinSlots::LastSpinDonation = [] { return Handler() ? Handler()->donationLastSpin : Decimal(); };
  FreeSpinResultSlots::FreeSpinsCollected.Add([] {
    // Free spins' donations are held back until this point, when their results are collected; the
    // retry below is the other way out.
    if (Handler()) Handler()->CommitFreeSpinDonation();
  });
  FreeSpinResultSlots::RetryDonation = [] {
    if (Handler()) Handler()->RetryFreeSpinDonation();
  };
  LeaguesSocialSlots::SyncDonations = [] {
    if (Handler()) Handler()->SyncDonations();
  };

  DonationMenuSlots::IsAvailable = [] {
    // Gifts that wait keep the menu entry alive even when giving is no longer offered, so they can
    // still be collected.
    return Donations25Manager::IsOffered() ||
           (Handler() && Handler()->IsAvailable() && Handler()->ReadyToCollect());
  };
  DonationMenuSlots::UncollectedDonations = [] {
    return Handler() ? static_cast<int>(Handler()->UncollectedDonations().size()) : 0;
  };
  DonationMenuSlots::ShowCollectableDonation = [] { Handler()->ShowCollectableDonation(); };
  BonusMenuSlots::Of(Bonuses::DONATIONS).IsReady = [] {
    // Stricter than the entry above: the offer alone isn't enough, something must be ready to
    // collect.
    return Handler() && Handler()->IsAvailable() && Handler()->ReadyToCollect();
  };

  UserProperties::Collect.Add([](Json& user) {
    if (Handler()) Handler()->DescribePlayer(user);
  });
}
