/*
 * Shows the codes that lead to a player's progress, takes codes to restore it, and confirms a
 * restored one. The first two windows check that the server answers before they go on, and hold
 * the spins while open. The saving window sends the progress and redraws its codes at each sync;
 * the restoring one hands over to ServerHandler and closes. SaveGameManager listens for how either
 * request ends and shows what follows.
 */
#include "game/services/progress/ProgressWindows.h"

#include <utility>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/config/AppConfigs.h"
#include "game/app/data/Localization.h"
#include "game/engine/controller/AtRest.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/net/JsonApiRequester.h"
#include "game/net/NetworkCheck.h"
#include "game/phone/outside/SharePlugin.h"
#include "game/player/Player.h"
#include "game/services/phone/UpdatePrompt.h"
#include "game/services/progress/SaveGameManager.h"
#include "game/sync/ServerHandler.h"
#include "game/ui/frames/WindowFrame.h"
#include "platform/Device.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/TextInput.h"

REGISTER_COMPONENT(SaveProgressPopUp, Component)
void SaveProgressPopUp::Describe(ClassTable<SaveProgressPopUp>& t) {
  t.Field("linkCodeInfoLabel", &SaveProgressPopUp::linkCodeInfoLabel);
  t.Call("sendSaveProgressInfo", &SaveProgressPopUp::sendSaveProgressInfo);
  // Close is listed because CallLater calls it by this name.
  t.Call(kServerSync, &SaveProgressPopUp::OnServerSync).Call("Close", &SaveProgressPopUp::Close);
}

REGISTER_COMPONENT(RestoreProgressPopUp, Component)
void RestoreProgressPopUp::Describe(ClassTable<RestoreProgressPopUp>& t) {
  t.Field("supportIdLabel", &RestoreProgressPopUp::supportIdLabel);
  t.Field("linkCodeLabel", &RestoreProgressPopUp::linkCodeLabel);
  t.Field("errorMessage", &RestoreProgressPopUp::errorMessage);
  t.Field("supportId", &RestoreProgressPopUp::supportId);
  t.Field("linkCode", &RestoreProgressPopUp::linkCode);
  t.Call("OnSupportIdInput", &RestoreProgressPopUp::OnInput);
  t.Call("OnLinkCodeInput", &RestoreProgressPopUp::OnInput);
  t.Call("sendRecoverRequest", &RestoreProgressPopUp::sendRecoverRequest);
}

REGISTER_COMPONENT(SuccessProgressPopup, Component)
void SuccessProgressPopup::Describe(ClassTable<SuccessProgressPopup>& t) {
  t.Call("onClickOK", &SuccessProgressPopup::onClickOK);
}

namespace {

Routine TellOfNoServer() {
  co_await LetWinBeSeen();
  UpdateAppPrompt::Tell("connected_internet");
}

void CloseForWantOfServer(Component* window) {
  // Started on the manager and not on the window, which is switched off in the next line.
  SaveGameManager::Instance()->Start(TellOfNoServer());
  window->SetActive(false);
}

// Asks anew whenever the last answer is out of date: the server may be back.
void WhenServerAnswers(Component* window, const std::function<void()>& work) {
  // The wait shows when the server was last out of reach; otherwise the content stays visible
  // during the check.
  if (!JsonApiRequester::Instance().Reachable()) window->Get<WindowFrame>()->Wait();
  App::CheckNetWorkImmediatly(window, [window, work](bool reachable) {
    // The answer can come after the player has closed the window; the work must not start then.
    if (!window->IsActive()) return;
    if (!reachable) return CloseForWantOfServer(window);
    window->Get<WindowFrame>()->ShowContent();
    work();
  });
}

void SendProgress() {
  // Observed before the request goes out, so that its failure can't be missed.
  SaveGameManager::Instance()->AddObserverServerFail();
  ServerHandler::RequestDataFlush();
}

void HoldSpins(const Component* window, bool hold) {
  SlotsEngine* engine = SlotsEngine::IfMade();
  // Does nothing without an engine or if the overlay is already as wanted, so OnDisabled may
  // release a hold that was never taken, as when there is no network.
  if (!engine || engine->HasOverlay(window->ClassName()) == hold) return;
  hold ? engine->AddOverlay(window->ClassName()) : engine->RemoveOverlay(window->ClassName());
}

}  // namespace

// --- saving

void SaveProgressPopUp::OnCreated() { NotificationCenter::AddObserver(this, kServerSync); }

void SaveProgressPopUp::OnEnabled() {
  if (!Device::HasNetwork()) return CloseForWantOfServer(this);
  // An id of one space stands for a player who has no account yet.
  hadAccount_ = Player::Instance().id != " ";
  // Passes on the flag it finds, since showNewProgressInfo may have set it before the window
  // opened.
  updateProgressInformation(isNew_);
  HoldSpins(this, true);
  WhenServerAnswers(this, SendProgress);
}

// The sync that opens an account carries no progress: codes alone would lead to an empty one.
void SaveProgressPopUp::OnServerSync() {
  updateProgressInformation(isNew_);
  // Opened without an account, the first sync finds false and sends the progress once more;
  // exchange leaves true behind, so the second sync sends nothing.
  if (!std::exchange(hadAccount_, true)) SendProgress();
}

void SaveProgressPopUp::OnDisabled() {
  // The next opening shows plain codes again, unless it is told otherwise.
  isNew_ = false;
  // Drops a pending Close, which could otherwise shut a window opened again within 0.2 seconds.
  CancelCalls();
  HoldSpins(this, false);
}

void SaveProgressPopUp::updateProgressInformation(bool isNew) {
  isNew_ = isNew;
  auto line = [isNew](const char* key, const std::string& code) {
    return Str(isNew ? Localization::Localize("new_lower") + " " : "", Localization::Localize(key),
               ": [ffd84a]", code, "[-]");
  };
  // Support ID and link code are read from the player at each call, so a sync that changes them
  // needs just another call.
  const Player& player = Player::Instance();
  linkCodeInfoLabel->SetText(
      Str(line("support_id", player.support), "\n", line("link_code", player.linkCode)));
}

void SaveProgressPopUp::sendSaveProgressInfo() {
  const Player& player = Player::Instance();
  SharePlugin::SendEmail(
      Format(Localization::Localize("save_progress_mail_subject"),
             {AppConfigs::Get().appConfig.gameName}),
      Format(Localization::Localize("save_progress_mail_body"), {player.support, player.linkCode}),
      "");
  CallLater("Close", 0.2f);
}

// --- restoring

void RestoreProgressPopUp::OnEnabled() {
  supportId->SetText("");
  linkCode->SetText("");
  errorMessage->SetActive(false);
  supportIdLabel->SetText(Localization::Localize("support_id") + " (e.g. 1234-5678-9100)");
  linkCodeLabel->SetText(Localization::Localize("link_code"));
  HoldSpins(this, true);
  WhenServerAnswers(this, [this] {
    // Without an account there is nothing to restore into: the window closes, the request below
    // opens one, and the player has to come back.
    if (Player::Instance().id != " ") return;
    CloseForWantOfServer(this);
    ServerHandler::RequestDataFlush();  // so that there is an account to restore into
  });
}

void RestoreProgressPopUp::OnDisabled() { HoldSpins(this, false); }

// The complaint goes as soon as either field is edited; both inputs lead here.
void RestoreProgressPopUp::OnInput() { errorMessage->SetActive(false); }

void RestoreProgressPopUp::ShowError(const char* key) {
  errorMessage->SetText(Localization::Localize(key));
  errorMessage->SetActive(true);
}

void RestoreProgressPopUp::sendRecoverRequest() {
  // Trimmed, so that spaces around a pasted code do no harm.
  std::string id(Trim(supportId->Text())), code(Trim(linkCode->Text()));
  if (id.empty() || code.empty()) return ShowError("invalid_code");
  // "1234-5678-9100" passes, "123456789100" is turned down. Just the presence of a dash is checked
  // here; the rest is left to the import.
  if (!Contains(id, "-")) {
    return ShowError("invalid_support_id_dash");
  }
  // The observers come before the request, and they live on the manager, as this window closes at
  // once.
  SaveGameManager::Instance()->AddObserverImport();
  ServerHandler::Instance()->importProgress(id, code);
  SetActive(false);
}

void SuccessProgressPopup::onClickOK() {
  // Closes itself first, then the saving window opens with the restored player's codes marked as
  // new.
  SetActive(false);
  SaveGameManager::showNewProgressInfo();
}
