/*
 * Supplies the type names that singletons are made under, and reports when several of one type are
 * found.
 */
#include "game/app/singletons/Singletons.h"

#include "core/ClassTable.h"
#include "core/Text.h"
#include "game/app/logs/D.h"

std::string Singletons::TypeName(const std::type_info& type) {
  const ClassInfo* info = ClassInfo::Of(type);
  // A type without ClassInfo gets the name from type_info, whose form depends on the compiler.
  return info ? info->name : type.name();
}

void Singletons::ReportSeveral(const std::type_info& type, const std::vector<Component*>& found) {
  std::string text = Str(TypeName(type), " found: ", found.size(), " (more details below)");
  for (std::size_t i = 0; i < found.size(); ++i) {
    text += Str("\n instances[", i, "] = ", found[i]->Name());
  }
  D::LogClientError(text);
}
