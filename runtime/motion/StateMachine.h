#pragma once
// Plays one clip after another, as its parameters say:
//
//   <StateMachine states="Hidden; In: window/in; Idle: window/idle; Out: window/out; done"
//                 transitions="Hidden > In: PlayIn; In > Idle; any > Out: PlayOut; Out > done"/>
//
// The first state starts whenever the machine is enabled. A transition without a condition waits
// for the end of its state's clip (a state without one is at its end at once). Conditions are
// joined by
// "&": "PlayIn" is a trigger or flag that is set, "!open" one that isn't, "count >= 3" compares,
// and "end" waits for the clip's end. A taken transition uses its triggers up. "Glow: fx/glow by
// Intensity" lets a parameter from 0 to 1 choose the moment of the clip.
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "runtime/scene/Component.h"

class ClipRun;

class StateMachine : public Component {
 public:
  static void Describe(ClassTable<StateMachine>& t);
  void OnEnabled() override;
  void OnDisabled() override;

  float speed = 1;
  const std::string& States() const { return statesText_; }
  void SetStates(const std::string& text);
  const std::string& Transitions() const { return transitionsText_; }
  void SetTransitions(const std::string& text);

  void Trigger(const std::string& name);  // until a transition uses it, or the machine is disabled
  void Set(std::string_view name, float value);  // flags are 0 and 1
  float Get(std::string_view name) const;

  void Play(const std::string& state);  // from its start, whatever the transitions
  std::string_view State() const;
  bool IsIn(std::string_view state) const { return State() == state; }
  void Check();  // says in the log what the clips name and isn't there

 private:
  template <class>
  friend class Advancing;
  struct StateInfo {
    std::string name, clip, by;
  };
  struct Condition {
    std::string name;
    std::string compare;  // "", "!", ">", ">=", "<", "<=", "=", "!="
    float value = 0;
  };
  struct Transition {
    int from, to;  // -1 is any
    std::vector<Condition> conditions;
  };
  struct Parameter {
    std::string name;
    float value = 0;
    bool trigger = false;
  };
  int Find(std::string_view state) const;
  Parameter& Need(std::string_view name);
  void Complain(const std::string& what) const;
  bool IsMet(const Condition& condition, bool atEnd) const;
  void Enter(int state);
  void Advance();

  std::string statesText_, transitionsText_;
  std::vector<StateInfo> states_;
  std::vector<Transition> transitions_;
  std::vector<Parameter> parameters_;
  std::shared_ptr<ClipRun> run_;
  int state_ = -1;
  bool joined_ = false;
};
