/*
 * Builds a mailto link with a subject, the caller's text and the facts about device and account,
 * and hands it to the device to open.
 */
#include "game/services/support/EmailSupport.h"

#include "core/Log.h"
#include "core/Text.h"
#include "core/Url.h"
#include "game/app/config/AppConfigs.h"
#include "game/player/Player.h"
#include "platform/Device.h"

std::string EmailSupport::Compose(const std::string& subjectDetail, const std::string& body) {
  // Three line breaks, already percent-encoded; Url::Encode would spoil them by encoding the
  // percent signs.
  constexpr const char* kGap = "%0D%0A%0D%0A%0D%0A";
  const ApplicationConfig& app = AppConfigs::Get().appConfig;
  const Player& player = Player::Instance();
  std::string subject = Str("[", app.Key("appName").value_or(""), "] ", subjectDetail);
  std::string facts = Str("===DO NOT DELETE THIS INFORMATION===\nDevice ID: ", Device::Id(),
                          " Platform: ", Device::OsVersion(), " Model: ", Device::Model(),
                          "\n Version:", Device::ClientVersion(), "\nSupport ID: ", player.support);
  // The support address depends on the whole part of what the player has spent: 49.99 counts as
  // 49.
  return Str("mailto:", app.GetSupportEmail(Decimal(player.total_purchased).Truncate()),
             "?subject=", Url::Encode(subject), "&body=", Url::Encode(body), kGap,
             Url::Encode(facts), kGap);
}

void EmailSupport::OpenEmail(const std::string& subjectDetail, const std::string& body) {
  // On this model nothing is composed, logged or opened.
  if (Device::Model() == "Amazon Kindle Fire") return;
  std::string address = Compose(subjectDetail, body);
  // The body stays out of the log: the device's id is the key to the account.
  Log::Info("emailURL: " + address.substr(0, address.find("&body=")));
  Device::OpenUrl(address);
}
