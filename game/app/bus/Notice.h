#pragma once
// A notice of the bus by its name, with the type of what it carries and the key of that:
//
//   inline constexpr Notice<> kCarouselReady{"OnCarouselReady"};
//   inline constexpr Notice<int> kReelStopping{"OnEngineReelStopping", "reel"};
//   inline constexpr Notice<NotificationData> kVaultPrize{"IncreaseVaultPrize"};  // several values
//
// It is declared once: beside the code that posts it, or that hears it where this stands on a lower
// floor. What many features post or hear stands in a ...Notices.h, most of them in this folder.

class NotificationData;

class NoticeName {
 public:
  explicit constexpr NoticeName(const char* name) : name_(name) {}
  constexpr operator const char*() const { return name_; }  // as class tables and records want it

 private:
  const char* name_;
};

template <class Value = void>
class Notice : public NoticeName {
 public:
  constexpr Notice(const char* name, const char* key) : NoticeName(name), key(key) {}
  const char* key;
};

template <>
class Notice<void> : public NoticeName {
  using NoticeName::NoticeName;
};

template <>
class Notice<NotificationData> : public NoticeName {
  using NoticeName::NoticeName;
};
