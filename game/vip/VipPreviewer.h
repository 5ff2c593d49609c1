#pragma once
// The store says which packages are on show, and its VIP bar shows where they would lead:
//
//   VipPreviewer::NewPackSelected(pack);
//
// In the old store the bar passes it on by kUpdateVipPreviewFromSelection.
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "game/app/bus/Notice.h"
#include "game/purchases/PurchaseModel.h"
#include "runtime/scene/Component.h"

class Label;
class SmoothUISlider;
class VIPBarDisplay;

class VipPreviewer {
 public:
  static std::string PointsToCome(int points);  // "+9,225 VIP PTS"
  static void NewPackSelected(PurchaseRef pack);
  static void SetAllPacks(std::vector<PurchaseRef> packs);
  static const PurchaseRef& LastSelectedPack() { return selectedPack; }
  static const std::vector<PurchaseRef>& AllPacks() { return allPacks; }

 private:
  static inline PurchaseRef selectedPack;
  static inline std::vector<PurchaseRef> allPacks;
};

// Stands beside a VIPBarDisplay (templates/vip/PreviewBar).
class VipBarDisplayPreview : public Component {
 public:
  static void Describe(ClassTable<VipBarDisplayPreview>& t);

  void Initialize();
  void UpdateVipPreview();
  void UpdateVipWithPackage(const PurchaseModel& package);
  void UpdateVipWithPackage(const std::vector<PurchaseRef>& packages);
  void ResetBar();
  void LocalReset();

  Ref<Label> additionalPointsLabel;
  Ref<SmoothUISlider> previewProgressSlider;
  Ref<Object> previewVipLevelUpGlow;
  bool previewSelection = true;  // it follows the store by itself
  Colour textPreviewColor{1, 0, 1, 1}, textEffectPreviewColor{1, 0, 1, 1};

  void OnCreated() override;
  void OnDisabled() override;

 private:
  VIPBarDisplay* BarDisplay() const;
  int Show(int points, int level, float progress);  // returns the points that would be added
  void MarkLevel(bool rises);
  void OnMaxUpReached();

  Colour vipLevelLabelColor, vipLevelLabelEffectColor, vipProgressLabelColor;
};

// "VIPLevel" and "VIPAddPoints" (int).
inline constexpr Notice<NotificationData> kUpdateVipPreviewFromSelection{
    "UpdateVipPreviewFromSelection"};
