#pragma once
// What follows a spin that can't be paid. It stands in the machine's scene, and after the message
// goes one of these ways, each step waiting for the one before to close:
//
//   version 1   the sale, the store; without a purchase then a video and more games
//   version 2   a video, the sale, the store, a video; for a first timer a video, the sale for new
//               buyers, a video
//
// A big spender's consolation takes the place of sale and store. Whoever is no richer at the end
// sees the message once more, with the house's free credits or the time until they come.
#include <string>

#include "core/ClassTableFwd.h"
#include "core/Decimal.h"
#include "runtime/scene/Component.h"

enum class VideoAdEntryPoint;

class OOCFlow : public Component {
 public:
  static void Describe(ClassTable<OOCFlow>& t);
  static OOCFlow* Instance();  // none outside a machine

  static bool Show();  // false where the scene has no flow
  static bool Showing();
  static bool usesOOCV2();
  static std::string FlowToShow();
  static VideoAdEntryPoint GetVideoAdTracking();
  static void OnMoreGamesClosed();
  void CancelFlow();

  static bool isWhale();
  static bool IsFirstTimer();
  static int GetTimesGoneOOC();
  static int IncrementTimesOOC();  // answers the count before

  void OnCreated() override;

 private:
  friend class StoreQueuePlaceHolder;
  void SetOOCVersion();
  void Begin();
  void OnStoreClose();
  void OnSalesClosed();
  void VideoAdsResolved();
  void OfferVideoIf(bool allowed);
  Routine OfferVideo(bool allowed);
  static void OfferSaleAndStore();
  bool EndIfRicher();  // in version 1
  void ShowWayOn() const;
  static void Trace(const std::string& message);

  bool isVersion2_ = false;
  bool waitsForSale_ = false;  // of a first timer, which a purchase ends
  bool showing = false, showingWhale = false;
  bool OOCFlowWaitingForPostVideoClose = false;  // the next video is the last step
  Decimal initialPlayerAmount;
  RoutineHandle videoOffer_;
};
