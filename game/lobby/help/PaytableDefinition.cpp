#include "game/lobby/help/PaytableDefinition.h"

#include "core/ClassTable.h"
#include "core/Text.h"
#include "game/app/data/JsonRecord.h"
#include "game/engine/controller/SlotsEngine.h"
#include "runtime/Resources.h"

REGISTER_CLASS(PaytableDefinition)
void PaytableDefinition::Describe(ClassTable<PaytableDefinition>& t) {
  t.Field("pages", &PaytableDefinition::pages);
  t.Field("paytableLines", &PaytableDefinition::paytableLines);
}

PaytableDefinition PaytableDefinition::Current() {
  const SlotsEngine* engine = SlotsEngine::Instance();
  if (!engine || !engine->machine()) return {};
  MachineType type = engine->machine()->type;
  bool byMode = type == MachineType::ZovozidAruzide;
  return LoadAsset(EnumName(type) + (byMode ? "/" + EnumName(engine->factoryMode()) : ""));
}

PaytableDefinition PaytableDefinition::LoadAsset(const std::string& path) {
  std::vector<std::string_view> names = Split(path, '/');
  const Json& ofType =
      Resources::ReadJson(Str("machines/", names[0], "/rules.json"))["lobby"]["paytable"];
  PaytableDefinition definition;
  JsonRecord::Read(definition, names.size() > 1 ? ofType[names[1]] : ofType);
  return definition;
}
