/*
 * Keeps one registry of class descriptions for the whole process and looks them up by name or by
 * type. A registrar enters a bare description with a pointer to the function that fills it; the
 * first lookup to reach the entry runs that function, which adds the fields and operations.
 * Searches for a field or an operation start at the class and climb to its bases, so the nearest
 * declaration wins.
 */
#include "core/ClassTable.h"

#include <memory>

#include "core/Log.h"
#include "core/Text.h"

namespace {

// Filled before main by the registrars of all files; after that only read.
struct Registry {
  // Owns the entries. The maps hold plain pointers, which stay valid while this vector grows
  // because each entry has its own allocation.
  std::vector<std::unique_ptr<ClassInfo>> all;
  std::unordered_map<std::type_index, ClassInfo*> byType;
  std::unordered_map<std::string, ClassInfo*> byName;
};

// Built at the first call, so registrars of different files may run in any order before main.
Registry& Classes() {
  static Registry registry;
  return registry;
}

template <class List>
auto* FindNamed(const List& list, std::string_view name) {
  for (const auto& entry : list) {
    if (entry.name == name) return &entry;
  }
  // The null is cast to the type of &entry, since both returns must deduce the same pointer type.
  return static_cast<decltype(&*list.begin())>(nullptr);
}

}  // namespace

template struct FieldAccess<bool>;
template struct FieldAccess<int>;
template struct FieldAccess<float>;
template struct FieldAccess<Decimal>;
template struct FieldAccess<std::string>;

ClassRegistrar::ClassRegistrar(const char* name, std::type_index type, std::type_index base,
                               void* (*make)(), void (*describe)(ClassInfo&), unsigned hooks) {
  auto info = std::make_unique<ClassInfo>();
  info->name = name;
  info->make = make;
  info->hooks = hooks;
  info->baseType_ = base;
  info->describe_ = describe;
  Registry& classes = Classes();
  // emplace keeps the first class of that name; the second can still be reached by type and
  // through All.
  if (!classes.byName.emplace(name, info.get()).second) {
    Log::Error(Str("Two classes are named ", name));
  }
  classes.byType.emplace(type, info.get());
  classes.all.push_back(std::move(info));
}

// The tables are written at the first use: before main, the base may not be registered yet.
void ClassInfo::Complete() const {
  if (!describe_) return;
  auto* self = const_cast<ClassInfo*>(this);
  // Cleared before the call, so a lookup of this same class from within its describe returns at
  // once instead of recursing.
  auto describe = std::exchange(self->describe_, nullptr);
  // Of completes the base in turn, so the whole chain is ready afterwards. An unregistered base
  // type gives null, which ends the chain.
  self->base = Of(baseType_);
  describe(*self);
}

// FindField hands out pointers into this vector, so a field added later could leave them dangling.
void ClassInfo::Add(FieldInfo field) { fields_.push_back(std::move(field)); }

void ClassInfo::Add(FieldInfo field, std::ptrdiff_t offset, bool (*set)(void*, const std::any&),
                    std::any (*get)(const void*), std::string (*text)(const void*)) {
  // The three accessors know only the field's type; adding the offset leads them from the start of
  // the object to the field.
  field.set = [=](void* object, const std::any& value) {
    return set(static_cast<char*>(object) + offset, value);
  };
  field.get = [=](const void* object) { return get(static_cast<const char*>(object) + offset); };
  field.text = [=](const void* object) { return text(static_cast<const char*>(object) + offset); };
  Add(std::move(field));
}

void ClassInfo::Add(OperationInfo operation) { operations_.push_back(std::move(operation)); }

const FieldInfo* ClassInfo::FindField(std::string_view fieldName) const {
  for (const ClassInfo* info = this; info; info = info->base) {
    info->Complete();
    if (auto* field = FindNamed(info->fields_, fieldName)) return field;
  }
  return nullptr;
}

const OperationInfo* ClassInfo::FindOperation(std::string_view operationName) const {
  for (const ClassInfo* info = this; info; info = info->base) {
    info->Complete();
    if (auto* operation = FindNamed(info->operations_, operationName)) return operation;
  }
  return nullptr;
}

// Follows base without completing anything: Find, Of and All complete an entry before they return
// it. A class counts as itself.
bool ClassInfo::Is(const ClassInfo* other) const {
  for (const ClassInfo* info = this; info; info = info->base) {
    if (info == other) return true;
  }
  return false;
}

const ClassInfo* ClassInfo::Find(std::string_view className) {
  auto found = Classes().byName.find(std::string(className));
  if (found == Classes().byName.end()) return nullptr;
  found->second->Complete();
  return found->second;
}

const ClassInfo* ClassInfo::Of(std::type_index type) {
  auto found = Classes().byType.find(type);
  if (found == Classes().byType.end()) return nullptr;
  found->second->Complete();
  return found->second;
}

std::vector<const ClassInfo*> ClassInfo::All() {
  std::vector<const ClassInfo*> all;
  for (const auto& info : Classes().all) {
    info->Complete();
    all.push_back(info.get());
  }
  return all;
}
