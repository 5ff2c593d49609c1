/*
 * Turns XML templates into trees of objects, and copies living trees. Document parses a file, then
 * a Builder starts each object from its base or from nothing, fills in attributes, children and
 * components, and binds references last. The result is loose until Place puts it under a parent or
 * at the root, or until a scene takes its roots. Clone works without XML: it copies the tree first
 * and the fields second, so that references within the tree can be turned to the copies. Most
 * errors are logged and cost only the part concerned.
 */
#include "runtime/scene/Template.h"

#include <algorithm>
#include <map>
#include <memory>
#include <pugixml.hpp>
#include <unordered_map>

#include "core/Log.h"
#include "core/Text.h"
#include "runtime/Resources.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Signal.h"

namespace {

// Read once and kept; none for a damaged file.
const pugi::xml_document* Document(std::string_view path) {
  // A damaged file is kept as null, so it is reported once and not parsed again. A missing one
  // isn't recorded and is looked for anew at each call. Documents are held by pointer, so nodes in
  // use stay valid while a nested template adds another.
  static std::map<std::string, std::unique_ptr<pugi::xml_document>, std::less<>> documents;
  std::string file = Resources::FindFile(Str(path, ".xml")).value_or("");
  auto found = documents.find(file);
  if (found != documents.end()) return found->second.get();
  std::unique_ptr<pugi::xml_document> document;
  if (file.empty()) {
    Log::WarnOnce(Str("No template ", path));
    return nullptr;
  }
  document = std::make_unique<pugi::xml_document>();
  pugi::xml_parse_result result = document->load_file(file.c_str());
  if (!result) {
    Log::Error(Str(file, " at ", result.offset, ": ", result.description()));
    document.reset();
  }
  return (documents[file] = std::move(document)).get();
}

// A field's setter that throws costs that field alone.
bool TrySet(const FieldInfo& field, Component* component, const std::any& value) {
  // The value is the attribute's text when a template sets a plain field, but what the getter
  // returned when CopyFields does. False means that the setter refused it or threw.
  try {
    return field.set(component, value);
  } catch (...) {
    LogHandlerError(Str(component->ClassName(), ".", field.name).c_str());
    return false;
  }
}

// Serves for one Build, as late_ is not emptied afterwards. A base is built by a Builder of its
// own inside MakeLoose, so the base's references are bound within its own tree before anything
// here changes it.
class Builder {
 public:
  explicit Builder(std::string source) : source_(std::move(source)) {}

  // An object with all below it, its references bound.
  Object* Build(const pugi::xml_node& node) {
    Object* root = Start(node);
    Fill(root, node);
    for (const Late& late : late_) Bind(late, root);
    return root;
  }

 private:
  // References are bound last, when all that they may name is there.
  struct Late {
    Component* component;
    const FieldInfo* field;
    std::string text;
  };

  // The offset counts from the start of the XML text; it is not a line number.
  void Complain(const pugi::xml_node& node, const std::string& what) const {
    Log::Error(Str(source_, " at ", node.offset_debug(), ": ", what));
  }

  Object* Start(const pugi::xml_node& node) const {
    // The base comes as a whole tree with its own name, which stays unless the node has a name
    // attribute for Fill to set. Without a usable base a plain object takes its place, so the rest
    // of the node is still built.
    if (pugi::xml_attribute base = node.attribute("base")) {
      if (Object* object = Template::MakeLoose(base.value())) return object;
      Complain(node, Str("no template ", base.value()));
    }
    return Object::MakeLoose(node.attribute("name").as_string("Object"));
  }

  // What the base already has is changed, each part once; the rest is added.
  void Fill(Object* object, const pugi::xml_node& node) {
    // Both lists are taken before anything is added, so they hold only what the base brought. If
    // it brought one Sprite and the node has two, the first changes that one and the second adds
    // another.
    std::vector<Component*> components;
    for (const auto& component : object->Components()) components.push_back(component.get());
    std::vector<Object*> children = object->Children();
    // Attributes come before parts: a new child takes over its parent's layer, which must be set
    // by then.
    for (const pugi::xml_attribute& attribute : node.attributes()) {
      if (!SetObject(object, attribute.name(), attribute.value())) {
        Complain(node, Str("an object has no ", attribute.name(), "=\"", attribute.value(), "\""));
      }
    }
    for (const pugi::xml_node& part : node.children()) {
      if (part.type() != pugi::node_element) continue;
      if (std::string_view(part.name()) == "Object")
        AddChild(object, part, children);
      else
        AddComponent(object, part, components);
    }
  }

  // False, for an unknown name or an unreadable value, makes Fill complain. The base attribute
  // passes without effect because Start has already used it.
  static bool SetObject(Object* object, std::string_view name, const char* value) {
    if (name == "name")
      object->SetName(value);
    else if (name == "tag")
      object->SetTag(value);
    else if (name == "layer")
      object->SetLayer(Layer(value), true);
    else if (name == "base")
      return true;
    else if (name == "active") {
      auto on = ParseBool(value);
      if (on) object->SetActive(*on);
      return on.has_value();
    } else {
      auto vector = TextForm<Vec3>::Read(value);
      if (!vector) return false;
      if (name == "at")
        object->SetPosition(*vector);
      else if (name == "scale")
        object->SetScale(*vector);
      else if (name == "turn") {  // one number turns in the picture's plane
        bool single = ParseFloat(Trim(value)).has_value();
        object->SetTurn(single ? Vec3(0, 0, vector->z) : *vector);
      } else
        return false;
    }
    return true;
  }

  void AddChild(Object* parent, const pugi::xml_node& node, std::vector<Object*>& fromBase) {
    std::string_view name = node.attribute("name").as_string("Object");
    // Matches by name alone, and a match is struck off the list, so a second child of that name
    // becomes a new one. A matched child is only filled: Start doesn't run for it, so a base
    // attribute on its node loads nothing.
    auto old = std::find_if(fromBase.begin(), fromBase.end(),
                            [&](Object* child) { return child->Name() == name; });
    Object* child = nullptr;
    if (old != fromBase.end()) {
      child = *old;
      fromBase.erase(old);
    } else {
      child = Start(node);
      child->SetParent(parent);
      // Comes before Fill, so that a layer attribute of the child's own wins over the parent's.
      child->SetLayer(parent->Layer(), true);
    }
    Fill(child, node);
  }

  void AddComponent(Object* object, const pugi::xml_node& node, std::vector<Component*>& fromBase) {
    const ClassInfo* type = ClassInfo::Find(node.name());
    Component* component = nullptr;
    for (Component*& old : fromBase) {
      if (old && old->Class() == type) {
        // Leaves null in the list, so the next element of this class goes to another one from the
        // base or adds a new one.
        component = std::exchange(old, nullptr);
        break;
      }
    }
    if (!component) component = object->Add(type);
    if (!component) {
      Complain(node, Str("no component ", node.name()));
      return;
    }
    for (const pugi::xml_attribute& attribute : node.attributes()) {
      if (std::string_view(attribute.name()) == "enabled") {
        component->SetEnabled(attribute.as_bool(true));
        continue;
      }
      const FieldInfo* field = type->FindField(attribute.name());
      if (!field) {
        Complain(node, Str(node.name(), " has no field ", attribute.name()));
      } else if (field->kind != FieldKind::Value) {
        late_.push_back({component, field, attribute.value()});
      } else if (!TrySet(*field, component, std::string(attribute.value()))) {
        Complain(node,
                 Str(node.name(), ".", attribute.name(), " can't be \"", attribute.value(), "\""));
      }
    }
  }

  // Nearest first: below the object itself, then below each one above it.
  Object* Named(std::string_view name, Object* near, Object* root) const {
    if (name.starts_with('#')) name.remove_prefix(1);
    // From a Door inside a Shop this tries Door, all below Door, then Shop and all below Shop. It
    // stops after root, so a built tree binds to nothing outside itself; with a null root, as from
    // ReadCall, it climbs until there is no parent.
    for (Object* from = near; from; from = from == root ? nullptr : from->Parent()) {
      if (from->Name() == name) return from;
      if (Object* found = from->FindBelow(name)) return found;
    }
    Log::Error(Str(source_, ": no object #", name, " for ", near->Path()));
    return nullptr;
  }

  void Bind(const Late& late, Object* root) const {
    Object* owner = late.component->Owner();
    bool set = true;
    if (late.field->kind == FieldKind::Event) {
      std::vector<Event::Binding> bindings;
      for (std::string_view part : Split(late.text, ';')) {
        if (!Trim(part).empty()) bindings.push_back(ReadBinding(Trim(part), owner, root));
      }
      set = TrySet(*late.field, late.component, bindings);
    } else {
      std::vector<Ref<Object>> objects;
      for (std::string_view name : Split(late.text, ' ')) {
        // A name that isn't found still adds an empty Ref, so the other entries of a list keep
        // their places. A single reference takes the first name only, and blank text sets it to
        // none.
        if (!Trim(name).empty()) objects.push_back(Named(Trim(name), owner, root));
      }
      if (late.field->kind == FieldKind::ReferenceList) {
        set = TrySet(*late.field, late.component, objects);
      } else {
        set =
            TrySet(*late.field, late.component, objects.empty() ? Ref<Object>() : objects.front());
      }
    }
    if (!set) {
      Log::Error(Str(source_, ": ", owner->Path(), ": ", late.component->ClassName(), ".",
                     late.field->name, " can't be \"", late.text, "\""));
    }
  }

 public:
  // "#Shop.Open(3)" or "Open(3)".
  Event::Binding ReadBinding(std::string_view text, Object* owner, Object* root) const {
    // For "#Shop.Open(3)", open is 10 and the size 13, so the argument is the 13 - 10 - 2 = 1
    // character "3"; what remains splits at its last dot into "#Shop" and "Open". The argument has
    // to go first, or the dot in "Open(1.5)" would be taken for that split. Without a dot the
    // target stays the owner.
    Event::Binding binding{owner, {}, {}};
    if (std::size_t open = text.find('('); open != text.npos && text.ends_with(')')) {
      std::string_view argument = text.substr(open + 1, text.size() - open - 2);
      if (argument.starts_with('#'))
        binding.argument = Ref<Object>(Named(argument, owner, root));
      else if (!argument.empty())
        binding.argument = std::string(argument);
      text = text.substr(0, open);
    }
    if (std::size_t dot = text.rfind('.'); dot != text.npos) {
      binding.target = Named(text.substr(0, dot), owner, root);
      text = text.substr(dot + 1);
    }
    binding.operation = text;
    // A missing target was already reported by Named, so the check is skipped, which also keeps
    // the loop from following an empty Ref. An unknown operation is logged, but the binding is
    // returned all the same.
    bool known = !binding.target;
    for (std::size_t i = 0; !known && i < binding.target->Components().size(); ++i) {
      const ClassInfo* type = binding.target->Components()[i]->Class();
      known = type && type->FindOperation(binding.operation);
    }
    if (!known) {
      Log::Error(Str(source_, ": nothing on ", binding.target->Path(), " can ", binding.operation));
    }
    return binding;
  }

 private:
  std::string source_;
  std::vector<Late> late_;
};

}  // namespace

bool Template::Exists(std::string_view path) {
  return Resources::FindFile(Str("templates/", path, ".xml")).has_value();
}

Object* Template::MakeLoose(std::string_view path) {
  std::string source = Str("templates/", path);
  const pugi::xml_document* document = Document(source);
  if (!document) return nullptr;

  static std::vector<std::string> begun;  // each is a base, or a part, of the one before
  // If Shop is based on Stall and Stall has a part based on Shop, begun holds Shop and Stall when
  // Shop comes up again, and the log shows "Shop > Stall > Shop". Null is returned, and Start goes
  // on with a plain object.
  if (auto first = std::ranges::find(begun, path); first != begun.end()) {
    std::string loop;
    for (; first != begun.end(); ++first) loop += *first + " > ";
    Log::Error(Str("A template is built on itself: ", loop, path));
    return nullptr;
  }
  begun.emplace_back(path);
  // Takes the path off again on every way out, an exception included; otherwise the next use of
  // this template would look like a loop.
  struct Done {
    ~Done() { begun.pop_back(); }
  } done;
  return Builder(source).Build(document->document_element());
}

Object* Template::Make(std::string_view path, Object* parent) {
  return Place(MakeLoose(path), parent);
}

Object* Template::Place(Object* made, Object* parent) {
  if (!made) return nullptr;
  // Placing it may run code that destroys it; the Ref then gives the caller null instead of a dead
  // pointer.
  Ref<Object> object = made;
  if (parent) made->SetLayer(parent->Layer(), true);
  if (parent)
    made->SetParent(parent);
  else
    made->MoveToRoot();
  return object;
}

Object* Template::MakeFromText(std::string_view xml, Object* parent) {
  pugi::xml_document document;
  pugi::xml_parse_result result = document.load_buffer(xml.data(), xml.size());
  if (!result) {
    Log::Error(Str("A template's text at ", result.offset, ": ", result.description()));
    return nullptr;
  }
  return Place(Builder("a template's text").Build(document.document_element()), parent);
}

std::vector<Object*> Template::MakeScene(std::string_view name) {
  std::vector<Object*> roots;
  std::string source = Str("templates/scenes/", name);
  const pugi::xml_document* document = Document(source);
  if (!document) return roots;
  // Built as one tree, so that its roots may refer to each other, then taken apart.
  Object* whole = Builder(source).Build(document->document_element());
  // Roots must be detached before the whole is destroyed, or they would go with it. They are
  // copied out first because detaching changes the list of children.
  roots = whole->Children();
  for (Object* root : roots) root->Detach();
  whole->DestroyNow();
  return roots;
}

Event::Binding Template::ReadCall(std::string_view call, Object* near, std::string source) {
  return Builder(std::move(source)).ReadBinding(call, near, nullptr);
}

std::vector<std::string> Template::List(std::string_view folder) {
  std::vector<std::string> paths = Resources::List(Str("templates/", folder), ".xml");
  // Puts the folder back in front: "ui" and "Menu" give "ui/Menu", while an empty folder adds no
  // slash.
  for (std::string& path : paths) path = Str(folder, folder.empty() ? "" : "/", path);
  return paths;
}

// --- copies of living trees

namespace {

using Copies = std::unordered_map<Object*, Object*>;

// The first pass of Clone: makes objects and components with their switches, but leaves the fields
// alone, and notes in copies which object became which. Destroyed children are left out.
Object* CopyTree(Object* original, Copies& copies) {
  Object* copy = Object::MakeLoose(original->Name());
  copies[original] = copy;
  copy->SetTag(original->Tag());
  copy->SetLayer(original->Layer());
  copy->SetActive(original->IsOn());
  copy->SetPosition(original->Position());
  copy->SetTurn(original->Turn());
  copy->SetScale(original->Scale());
  for (const auto& component : original->Components()) {
    Component* twin = copy->Add(component->Class());
    if (twin) twin->SetEnabled(component->IsOn());
  }
  for (Object* child : original->Children()) {
    if (!child->IsDestroyed()) CopyTree(child, copies)->SetParent(copy);
  }
  return copy;
}

void CopyFields(const Component* from, Component* to, const Copies& copies) {
  // A target inside the copied tree is swapped for its copy; one outside it, or an empty one,
  // isn't in the map and stays as it is. So a copied door rings the copied bell but still knows
  // the same player.
  auto turn = [&](Ref<Object>& target) {
    auto found = copies.find(target.Get());
    if (found != copies.end()) target = found->second;
  };
  for (const ClassInfo* type = from->Class(); type; type = type->base) {
    for (const FieldInfo& field : type->Fields()) {
      std::any value = field.get(from);
      if (auto* object = std::any_cast<Ref<Object>>(&value)) turn(*object);
      if (auto* objects = std::any_cast<std::vector<Ref<Object>>>(&value)) {
        for (Ref<Object>& object : *objects) turn(object);
      }
      if (auto* bindings = std::any_cast<std::vector<Event::Binding>>(&value)) {
        for (Event::Binding& binding : *bindings) turn(binding.target);
      }
      TrySet(field, to, value);
    }
  }
}

}  // namespace

Object* Template::Clone(Object* original, Object* parent) {
  Copies copies;
  Object* copy = CopyTree(original, copies);
  for (const auto& [from, to] : copies) {
    // Moves on only when the classes match, as a twin that couldn't be added leaves the copy's
    // list shorter. With A, B, C against A, C, the B is passed over and C still meets C.
    std::size_t at = 0;
    for (const auto& component : from->Components()) {
      if (at < to->Components().size() && to->Components()[at]->Class() == component->Class()) {
        CopyFields(component.get(), to->Components()[at++].get(), copies);
      }
    }
  }
  copy->SetName(original->Name() + " (Clone)");
  // Placed last, so the copy has its fields and its name before it joins a parent or the root.
  return Place(copy, parent);
}
