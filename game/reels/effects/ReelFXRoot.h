#pragma once
// All effects of the reels by class: makes their instances once, in the layers that their templates
// name, and plays and stops them. Templates: reelfx/always for every machine, reelfx/on_demand for
// those that ask by name while the reels are set up.
#include <optional>
#include <string>
#include <string_view>
#include <typeindex>
#include <vector>

#include "game/reels/effects/ReelFXPanel.h"

class ReelFXRoot : public Component {
 public:
  static void Describe(ClassTable<ReelFXRoot>& t);

  void LoadOnDemand(const std::string& assetName);  // "Anticipation (ReelFX)"
  void LoadReelFX(const std::string& templatePath);
  void CreateReelFX();  // the reels view calls it when all are loaded; nothing can follow

  template <class T>
  T* GetReelFX(int reelNumber) const {
    return static_cast<T*>(Find(typeid(T), reelNumber));
  }
  template <class T>
  void Play(int reelNumber) {
    if (ReelFXType* effect = Reach(typeid(T), reelNumber)) effect->Play();
  }
  template <class T>
  void Play(int reelNumber, float timeScale) {
    if (ReelFXType* effect = Reach(typeid(T), reelNumber)) effect->PlayWithTimeScale(timeScale);
  }
  template <class T>
  void Stop(int reelNumber) {  // below 0: on all reels
    StopType(typeid(T), reelNumber);
  }
  template <class T>
  void StopAll() {
    StopType(typeid(T), -1);
  }
  // By class name, for those who can't know the class. A missing one is logged all the same.
  void Play(std::string_view className, int reelNumber);
  void Stop(std::string_view className, int reelNumber);
  bool IsPlaying(std::string_view className, int reelNumber) const;

  // For the staff: from 0 on, the look that all suspense takes; and which it took last.
  static inline int reelFXAnticipationDebugOverride = -1;
  static inline std::string debugInfo;
  static void SetNextAnticipationOverride();

 private:
  struct LoadedReelFX {
    std::string path;
    std::type_index type = typeid(void);
    ReelFXInstances instanceOption{};
    std::vector<Ref<ReelFXType>> instances;
  };
  ReelFXPanel* Layer(ReelFXLayer layer);
  ReelFXType* Look(std::type_index type, int reelNumber) const;
  std::optional<std::type_index> TypeNamed(std::string_view className) const;
  void ComplainOf(std::string_view className, int reelNumber) const;
  ReelFXType* Find(std::type_index type, int reelNumber) const;  // logs a missing one
  ReelFXType* Reach(std::type_index type, int reelNumber);       // and puts it on the reel
  void StopType(std::type_index type, int reelNumber);

  Ref<ReelFXPanel> foregroundOnTop, foregroundMiddle, background, mainGameUI_, freeSpinUI_;
  std::vector<LoadedReelFX> loadedReelFX;
  bool created = false;
};
