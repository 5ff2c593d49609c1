/*
 * Turns two texts into tables of states and transitions, then plays the clip of one current state
 * at a time. Transitions hold indices into the states, so the states must be known first and new
 * ones make the transitions be read again. In the clip phase of a frame, Advance moves the current
 * clip and then takes the first transition, in written order, whose conditions hold; Enter makes
 * the change. Parameters come into being when a condition, Set or Trigger first names them.
 */
#include "runtime/motion/StateMachine.h"

#include <algorithm>

#include "core/Log.h"
#include "core/Text.h"
#include "runtime/motion/Advancing.h"
#include "runtime/motion/ClipRun.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"

REGISTER_COMPONENT(StateMachine, Component)
void StateMachine::Describe(ClassTable<StateMachine>& t) {
  t.Field("states", &StateMachine::States, &StateMachine::SetStates);
  t.Field("transitions", &StateMachine::Transitions, &StateMachine::SetTransitions);
  t.Field("speed", &StateMachine::speed);
  t.Call("Trigger", &StateMachine::Trigger).Call("Play", &StateMachine::Play);
  t.Call("Check", &StateMachine::Check);
}

static Advancing<StateMachine> machines(Frame::Phase::Clips);

// Splits at the first `at` and trims both halves; without one, the second half is empty. "fx/glow
// by Intensity" cut at " by " gives "fx/glow" and "Intensity". The views point into `text` and
// mustn't outlive it.
static std::pair<std::string_view, std::string_view> Cut(std::string_view text,
                                                         std::string_view at) {
  std::size_t found = text.find(at);
  if (found == text.npos) return {Trim(text), {}};
  return {Trim(text.substr(0, found)), Trim(text.substr(found + at.size()))};
}

void StateMachine::Complain(const std::string& what) const {
  Log::Error(Str("StateMachine on ", Owner() ? Owner()->Path() : "", ": ", what));
}

// --- what the template says

void StateMachine::SetStates(const std::string& text) {
  statesText_ = text;
  states_.clear();
  // The old index means nothing in the new list. The machine rests until it is enabled again or
  // Play is called.
  state_ = -1;
  for (std::string_view part : Split(text, ';')) {
    if (Trim(part).empty()) continue;
    auto [name, clip] = Cut(part, ":");
    auto [file, by] = Cut(clip, " by ");
    states_.push_back({std::string(name), std::string(file), std::string(by)});
  }
  if (!transitionsText_.empty()) SetTransitions(transitionsText_);
}

void StateMachine::SetTransitions(const std::string& text) {
  transitionsText_ = text;
  transitions_.clear();
  if (states_.empty()) return;  // read once they are known
  for (std::string_view part : Split(text, ';')) {
    if (Trim(part).empty()) continue;
    auto [way, conditions] = Cut(part, ":");
    auto [from, to] = Cut(way, ">");
    Transition transition{Find(from), Find(to), {}};
    // Find gives -1 for "any" as well as for an unknown name, so the word itself has to be
    // checked.
    if ((transition.from < 0 && from != "any") || transition.to < 0) {
      Complain(Str("no such states: \"", way, "\""));
      continue;
    }
    for (std::string_view each : Split(conditions, '&')) {
      each = Trim(each);
      if (each.empty()) continue;
      Condition condition;
      // The search starts at 1 so that a leading "!" isn't taken for a comparison. In "count >= 3"
      // the sign is at 6 and `end` at 8, which leaves "count", ">=" and 3.
      std::size_t sign = each.find_first_of("<>=!", 1);
      if (each.front() == '!') {
        condition = {std::string(Trim(each.substr(1))), "!"};
      } else if (sign == each.npos) {
        condition = {std::string(each), ""};
      } else {
        std::size_t end = each.find_first_not_of("<>=!", sign);
        auto value = ParseFloat(end == each.npos ? "" : Trim(each.substr(end)));
        if (!value) Complain(Str("can't compare \"", each, "\""));
        condition = {std::string(Trim(each.substr(0, sign))),
                     std::string(each.substr(sign, end - sign)), value.value_or(0)};
      }
      if (condition.name != "end") Need(condition.name);
      transition.conditions.push_back(std::move(condition));
    }
    transitions_.push_back(std::move(transition));
  }
}

int StateMachine::Find(std::string_view state) const {
  auto found = std::ranges::find(states_, state, &StateInfo::name);
  return found == states_.end() ? -1 : static_cast<int>(found - states_.begin());
}

void StateMachine::Check() {
  for (const auto& state : states_) {
    const Clip* clip = state.clip.empty() ? nullptr : Clip::Find(state.clip);
    if (clip) ClipRun(*clip, Owner());
  }
}

// --- parameters

StateMachine::Parameter& StateMachine::Need(std::string_view name) {
  // A new parameter may move the whole vector, so don't keep a reference from here across another
  // call of Need.
  auto found = std::ranges::find(parameters_, name, &Parameter::name);
  return found != parameters_.end() ? *found : parameters_.emplace_back(std::string(name));
}

void StateMachine::Trigger(const std::string& name) {
  Parameter& parameter = Need(name);
  parameter.value = 1;
  // The mark stays: a value given later by Set is used up by a transition or cleared on disabling
  // too.
  parameter.trigger = true;
}

void StateMachine::Set(std::string_view name, float value) { Need(name).value = value; }

float StateMachine::Get(std::string_view name) const {
  auto found = std::ranges::find(parameters_, name, &Parameter::name);
  return found != parameters_.end() ? found->value : 0;
}

bool StateMachine::IsMet(const Condition& condition, bool atEnd) const {
  if (condition.name == "end") return atEnd;
  float value = Get(condition.name);
  const std::string& compare = condition.compare;
  if (compare.empty()) return value != 0;
  if (compare == "!") return value == 0;
  if (compare == ">") return value > condition.value;
  if (compare == ">=") return value >= condition.value;
  if (compare == "<") return value < condition.value;
  if (compare == "<=") return value <= condition.value;
  // Left are "=" and "!=". With 3 on both sides, "=" gives true == true and is met, "!=" gives
  // true == false and isn't.
  return (value == condition.value) == (compare != "!=");
}

// --- on its way

void StateMachine::OnEnabled() {
  machines.Join(this);
  if (!states_.empty()) Enter(0);
}

void StateMachine::OnDisabled() {
  // Flags and numbers keep their values while the machine is disabled.
  for (Parameter& parameter : parameters_) {
    if (parameter.trigger) parameter.value = 0;
  }
}

std::string_view StateMachine::State() const {
  return state_ < 0 ? std::string_view() : states_[state_].name;
}

void StateMachine::Play(const std::string& state) {
  int found = Find(state);
  if (found < 0)
    Complain(Str("no state ", state));
  else
    Enter(found);
}

void StateMachine::Enter(int state) {
  state_ = state;
  const StateInfo& info = states_[state];
  const Clip* clip = info.clip.empty() ? nullptr : Clip::Find(info.clip);
  // A new run even when the same state is entered again; Advance tells by the changed pointer that
  // something moved the machine on.
  run_ = clip ? std::make_shared<ClipRun>(*clip, Owner()) : nullptr;
  // A parameter of 0.25 starts a clip of 2 seconds at 0.5.
  if (run_) run_->GoTo(info.by.empty() ? 0 : Get(info.by) * clip->length);
}

void StateMachine::Advance() {
  if (state_ < 0) return;
  // A call made by the clip may destroy this machine or enter another state. `self` notices the
  // first, and the local `run` keeps the clip alive through the second. After it, `self` must be
  // asked before run_ is read.
  Ref<StateMachine> self = this;
  std::shared_ptr<ClipRun> run = run_;
  const StateInfo& info = states_[state_];
  if (run && !info.by.empty())
    run->GoTo(std::clamp(Get(info.by), 0.f, 1.f) * run->Played().length);
  else if (run)
    run->Advance(Time::Delta() * speed);
  if (!self || run != run_) return;  // a call of the clip sent it elsewhere
  // A state whose moment is chosen by a parameter has no end, so it is left just by transitions
  // with conditions other than "end".
  bool atEnd = !run || (info.by.empty() && run->IsThrough());
  for (const Transition& transition : transitions_) {
    // "any" leaves out the target state itself; otherwise a flag that stays set would restart it
    // each frame.
    bool here = transition.from == state_ || (transition.from < 0 && transition.to != state_);
    if (!here || (transition.conditions.empty() && !atEnd)) continue;
    if (!std::ranges::all_of(transition.conditions,
                             [&](const Condition& each) { return IsMet(each, atEnd); })) {
      continue;
    }
    for (const Condition& each : transition.conditions) {
      // Triggers are used up where they were asked for plainly; "!open" or "count >= 3" leaves the
      // value as it is.
      if (each.compare.empty() && each.name != "end" && Need(each.name).trigger) {
        Need(each.name).value = 0;
      }
    }
    // One transition a frame: a chain of states without clips takes a frame for each step.
    return Enter(transition.to);
  }
}
