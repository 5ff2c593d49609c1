#pragma once
// Trees of objects, written as XML below assets/templates (scenes in its folder scenes):
//
//   <Object name="LastWin" at="0 -480">
//     <LastWinLabel amount="#Amount" seconds="0.8"/>        a component; attributes are its fields
//     <Object name="Amount"><Label text="0" style="gold"/></Object>
//     <Object name="Close" base="ui/CloseButton" at="300 40">  built on another template:
//       <Button onClick="#LastWin.Hide"/>                     its component gets this field,
//       <Object name="Icon" scale="2"/>                       its child of that name this scale
//     </Object>
//   </Object>
//
// An object's own attributes: name, tag, layer, active, at, turn, scale, base. "#Name" refers to an
// object of the same template, nearest first, "#Panel/Title" by path; a component is meant where
// the field wants one. References are bound before anything wakes.
#include <string>
#include <string_view>
#include <vector>

#include "runtime/scene/Event.h"
#include "runtime/scene/Object.h"

class Template {
 public:
  static bool Exists(std::string_view path);
  // "ui/Toast". None when missing or damaged, logged once. Copies keep the template's place.
  static Object* Make(std::string_view path, Object* parent = nullptr);
  // In no scene and asleep, to be filled in before it is shown.
  static Object* MakeLoose(std::string_view path);
  static Object* MakeFromText(std::string_view xml, Object* parent = nullptr);
  // Another tree like this one, with references inside it turned to the copy; named "... (Clone)".
  static Object* Clone(Object* original, Object* parent = nullptr);
  // Every template below a folder, in the order of their names.
  static std::vector<std::string> List(std::string_view folder);
  // "#Shop.Open(3)" as seen from an object; `source` says where it stands, should it be wrong.
  static Event::Binding ReadCall(std::string_view call, Object* near, std::string source);

 private:
  friend class Scenes;
  static std::vector<Object*> MakeScene(std::string_view name);
  static Object* Place(Object* made, Object* parent);
};
