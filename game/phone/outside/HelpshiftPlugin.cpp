/*
 * Connects the game to the support desk. Init stores the configuration once, and the screens open
 * only after that. Each opening collects the player's tags and metadata afresh, so the desk sees
 * the present level and currencies and not those of the start. The session calls, reachable by
 * name through the class table, keep isActive up to date and tell the listeners of
 * SessionStateChanged.
 */
#include "game/phone/outside/HelpshiftPlugin.h"

#include "core/Text.h"
#include "game/phone/PhoneSlots.h"
#include "game/phone/device/DeviceIdPlugin.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(HelpshiftPlugin, Component)
void HelpshiftPlugin::Describe(ClassTable<HelpshiftPlugin>& t) {
  t.Call("helpshiftSessionBegan", &HelpshiftPlugin::helpshiftSessionBegan);
  t.Call("helpshiftSessionEnded", &HelpshiftPlugin::helpshiftSessionEnded);
}

void HelpshiftPlugin::Init(const std::string& callbackObject, const std::string&,
                           const std::string& domain, const std::string& appId,
                           std::function<std::string()> currencies) {
  // A second Init changes nothing, not even the function that counts the currencies.
  if (help) return;
  // This has to be set before TagsAndMetadata runs below, or the first configuration would carry
  // empty currencies.
  currencyCalculator = std::move(currencies);
  Json configMap = Json::MakeMap({{"callbackObject", callbackObject},
                                  {"enableInAppNotification", "yes"},
                                  {"hideNameAndEmail", "yes"}});
  configMap.Merge(TagsAndMetadata());
  help = {.appId = appId,
          .domain = domain,
          .config = configMap,
          .user = Json::MakeMap({{"userId", PhoneSlots::Player().uuid}})};
  // This works only once help is filled, as getNotifsCount does nothing without it.
  getNotifsCount();
  Owner()->KeepAcrossLoads();
}

Json HelpshiftPlugin::TagsAndMetadata() const {
  PlayerFacts player = PhoneSlots::Player();
  Json tags = Json::MakeList();
  if (player.isPurchaser) tags.Add("purchaser");
  if (Preferences::GetInt("reward_watcher") > 0) tags.Add("watcher");
  if (Preferences::GetInt("corvane_crashed") > 0) tags.Add("corvane_crashed");

  Json metadata = Json::MakeMap({{"supportId", player.supportId},
                                 {"deviceId", player.uuid},
                                 {"gameVersion", DeviceIdPlugin::GetClientVersion()},
                                 {"osVersion", DeviceProperties::Platform()},
                                 {"deviceType", DeviceProperties::DeviceModel()},
                                 {"currencies", currencyCalculator ? currencyCalculator() : ""},
                                 {"level", Str(player.level)},
                                 {"vipLevel", Str(player.vipLevel)},
                                 {"isHacker", Str(player.hackerTag.has_value())}});
  // The key is left out for players without a tag, while "isHacker" is there for everyone.
  if (player.hackerTag) metadata.Set("hackerTag", *player.hackerTag);
  return Json::MakeMap({{"tags", tags}, {"customMetadata", metadata}});
}

void HelpshiftPlugin::ShowSupport(const std::string& prefillText) {
  if (!help) return;
  PhoneSlots::PausingForSupport();
  Json config = TagsAndMetadata();
  config.Set("showSearchOnNewConversation", "YES");
  // Without a text the key is left out, so the desk isn't given an empty one.
  if (!prefillText.empty()) config.Set("conversationPrefillText", prefillText);
  SupportDesk::Open({.screen = SupportDesk::Screen::Conversation, .config = config});
}

void HelpshiftPlugin::ShowSingleFAQ(const std::string& section) {
  PhoneSlots::PausingForSupport();
  if (!help) return;
  // The flag is raised here without waiting for helpshiftSessionBegan, so IsActive is true at
  // once. SessionStateChanged isn't emitted until SetSession runs, and a session's end clears the
  // flag.
  isActive = true;
  SupportDesk::Open({.section = section, .config = TagsAndMetadata()});
}

// Without an instance, nothing counts as open.
bool HelpshiftPlugin::IsActive() { return Instance() && Instance()->isActive; }

void HelpshiftPlugin::SetSession(bool open) {
  isActive = open;
  SessionStateChanged.Emit(open);
}

bool HelpshiftPlugin::UpdateDeviceToken() {
  if (help) help->deviceToken = DeviceProperties::notificationToken();
  // An empty token counts as not ready, and so does a call before Init.
  return help && !help->deviceToken.empty();
}

void HelpshiftPlugin::getNotifsCount() {
  if (help) SupportDesk::RequestUnreadCount();
}

std::string HelpshiftPlugin::formatDeviceToken(std::string_view bytes) {
  constexpr char kDigits[] = "0123456789abcdef";
  std::string text;
  for (std::size_t i = 0; i < bytes.size(); ++i) {
    // Where char is signed, a byte such as 0xF0 would be -16, and shifting it would give the index
    // -1. As unsigned it gives 15 and 0, hence "f0".
    auto byte = static_cast<unsigned char>(bytes[i]);
    // The space goes before bytes 4, 8 and so on, counted from 0, so none leads or trails. No
    // bytes at all give "<>".
    text += Str(i > 0 && i % 4 == 0 ? " " : "", kDigits[byte >> 4], kDigits[byte & 15]);
  }
  return Str("<", text, ">");
}
