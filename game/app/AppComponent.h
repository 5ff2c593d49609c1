#pragma once
// The services that the app starts and keeps informed, each in a class of its own:
//
//   REGISTER_CLASS(AdsComponent, AppComponent)
//
// SlotsApp names them in the order in which they are made, started and called.
#include <memory>
#include <string>
#include <vector>

class AppComponent {
 public:
  virtual ~AppComponent() = default;

  // They start one after the other, a few frames apart, so that no frame is long.
  virtual void initializeOnMainThread() {}
  virtual bool RunInMainThread() const { return true; }  // false: there is nothing to start
  virtual void onInitialServerUpdate() {}                // the server's first answer
  virtual void onServerUpdate() {}                       // every later one
  virtual void onApplicationPause(bool /*paused*/) {}
  // While a purchase or an advert covers the game, leaving it is no pause.
  virtual bool CoversTheGame() const { return false; }

  static std::vector<std::unique_ptr<AppComponent>>& All();  // in order
  template <class T>
  static T* Get() {
    for (const auto& component : All()) {
      if (T* found = dynamic_cast<T*>(component.get())) return found;
    }
    return nullptr;
  }
};
