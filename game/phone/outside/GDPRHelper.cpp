/*
 * Asks the server whether consent is needed, keeps a usable answer in the preferences and tells
 * the listeners. RequestLocation starts this unless an answer is stored; a reply and a timeout
 * both end in OnRequestComplete.
 */
#include "game/phone/outside/GDPRHelper.h"

#include "core/Log.h"
#include "game/net/JsonApiRequester.h"
#include "runtime/Preferences.h"

void GDPRHelper::AddRequestListener(const Living* owner, std::function<void(bool)> listener) {
  listeners_.Add(owner, listener);
  listener(ShouldShowGdprConsent());
}

bool GDPRHelper::ReceivedData() { return Preferences::Has(PP_LOCATION_REQUEST); }

bool GDPRHelper::RequestLocation() {
  if (ReceivedData()) return false;
  JsonApiRequester::Instance().DoGet("/api/gdpr", OnRequestComplete,
                                     {.timeout = REQUEST_TIMEOUT_SEC});
  return true;
}

void GDPRHelper::OnRequestComplete(const std::string&, const JsonDictionary& answer) {
  const Json& data = answer.getData();
  Log::Info(data.WritePretty());
  // Both fields are needed. TimedOut passes an empty answer, which has no "show" and so counts as
  // a failure.
  serverResponseFails = !data["success"].AsBool() || !data.Has("show");
  bool ask = !serverResponseFails && data["show"].AsBool();
  // A failure stores nothing, so a later RequestLocation can ask again. A stored 0 is an answer
  // too, because ReceivedData looks only for the key.
  if (!serverResponseFails) {
    Preferences::Set(PP_LOCATION_REQUEST, ask ? 1 : 0);
    Preferences::Save();
  }
  // After a failure the listeners still hear something, namely false.
  listeners_.Emit(ask);
}

const std::vector<std::string>& GDPRHelper::GdprCountries() {
  static const std::vector<std::string> countries = {
      // Europe, and what belongs to it
      "AT", "BE", "BG", "HR", "CY", "CZ", "DK", "EE", "FI", "FR", "DE", "GR", "HU", "IE", "IT",
      "LV", "LT", "LU", "MT", "NL", "PL", "PT", "RO", "SK", "SI", "ES", "SE", "GF", "GP", "MQ",
      "ME", "YT", "RE", "MF", "GI", "AX", "PM", "GL", "BL", "SX", "AW", "CW", "WF", "PF", "NC",
      "TF", "AI", "BM", "IO", "VG", "KY", "FK", "MS", "PN", "SH", "GS", "TC", "AD", "LI", "MC",
      "SM", "VA", "JE", "GG", "GI",
      // Others with such laws
      "BR", "US"};
  return countries;
}
