#pragma once
// Plays clips on its object and what lies below:
//   <ClipPlayer clip="wheel/flash" onFinished="#Wheel.Stop"/>
// The default clip starts whenever the object becomes active, unless `playOnEnable` is off.
#include <memory>
#include <string>

#include "runtime/scene/Component.h"
#include "runtime/scene/Event.h"

class ClipRun;

class ClipPlayer : public Component {
 public:
  static void Describe(ClassTable<ClipPlayer>& t);
  void OnEnabled() override;
  void OnDisabled() override { Stop(); }

  std::string clip;
  bool playOnEnable = true;
  float speed = 1;
  Event onFinished;  // a clip came to its end; never when it loops

  void Play() { PlayClip(clip); }  // from the start
  void PlayClip(const std::string& name);
  void Stop() { playing_ = false; }  // stays as it is
  void Rewind();  // shows the start of the clip played last, or of the default one
  void Check();   // says in the log what the default clip names and isn't there
  bool IsPlaying(std::string_view name = {}) const;  // any, or that one
  float Length(
      std::string_view name = {}) const;  // of the default clip, or that one; without speed

 private:
  template <class>
  friend class Advancing;
  bool Load(const std::string& name);
  void Advance();

  std::shared_ptr<ClipRun> run_;
  bool playing_ = false, joined_ = false;
};
