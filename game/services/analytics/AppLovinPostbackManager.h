#pragma once
// Would tell the ad network of an installation. It is at rest: nothing is ever sent.
#include <string>

class AppLovinPostbackManager {
 public:
  static void Init();
  static std::string Startup();  // the path and query of the report
  static void FirstSpin() {}
  static void BeginPurchase() {}
  static void CompletePurchase(const std::string& /*revenue*/) {}
  static void OnRequestResponse() {}

 private:
  static inline std::string PACKAGE_NAME, DEVICE_BRAND, DEVICE_MODEL, DEVICE_IP, ANDROID_ID,
      GOOGLE_AID;
};
