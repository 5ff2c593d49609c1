#include "game/sync/ServerCommands.h"

#include <map>
#include <stdexcept>

#include "core/Log.h"
#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/sync/ServerHandler.h"

static std::map<std::string, ServerCommands::Command>& Commands() {
  static std::map<std::string, ServerCommands::Command> commands = {
      {"Localization.SetCurrentLanguage",
       [](const Json& parameters) { Localization::SetCurrentLanguage(parameters[0].AsText()); }},
      {"ServerHandler.SendBlob",
       [](const Json&) {
         if (ServerHandler* handler = ServerHandler::Instance()) handler->SendBlob();
       }},
  };
  return commands;
}

void ServerCommands::Add(std::string name, Command command) {
  Commands()[std::move(name)] = command;
}

void ServerCommands::Run(std::string_view text) {
  Json command = Json::Parse(text);
  try {
    auto found = Commands().find(Str(command["cmd"].AsText(), ".", command["mtd"].AsText()));
    if (found == Commands().end()) throw std::invalid_argument("no such command");
    found->second(command["prms"]);
  } catch (const std::exception& error) {
    Log::Error(Str("ServerHandler.ProcessCommand failed on ", text, " :: ", error.what()));
  }
}
