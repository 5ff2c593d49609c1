#pragma once
// The games of MachineType::ZovozidAruzide.
#include "core/Enum.h"

// clang-format off
NAMED_ENUM(FactoryMode,
  RivOrereres,      // Boiler Room Sevens
  ZezevidarIzivuz,  // Cassette Summer
  Tarvossen,        // Cuckoo Workshop
  WildDozeveGold,   // Tin Pan Creek
  DariZazidOduzi,   // Second Ball Lanes
  RaruzivEzizi)     // Bunting Bandstand
// clang-format on
