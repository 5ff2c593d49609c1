#pragma once
// Knows the staff's devices (assets/config/company_devices.json, or $SKARNHOLT_STAFF): they have
// the debug tools and a clock that can be shifted, and send no analytics unless that is switched
// on.
#include <string>

class CompanyDevices {
 public:
  static bool CompanyDevice();         // asked of the list once
  static bool isLowEndDevice();        // too weak for ads
  static std::string AllowedId();      // by what it was known, for the staff's pages
  static bool ReturnType(bool value);  // makes CompanyDevice answer so

  static inline bool TrackingAllowed = false;
  static void SwitchDevice() { TrackingAllowed = !TrackingAllowed; }
};
