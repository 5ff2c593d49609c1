#pragma once
// The machines that code or tests name, with their titles. The numbers are stored and sent, so they
// never change. A machine that nobody names isn't listed: its lobby.json gives it its number.
#include "game/engine/machine/MachineTypeFwd.h"

#define MACHINE_TYPES(...)                \
  enum class MachineType { __VA_ARGS__ }; \
  inline constexpr char kMachineTypes[] = #__VA_ARGS__;  // for NamesOf

// clang-format off
MACHINE_TYPES(
  None = 0,
  RerudUve = 1,               // Aurora Wolves
  Stacked = 2,                // Dragon Lanterns
  TumbleDeleted = 3,
  Sorrelwick = 4,             // Neon Diner
  ZovaZivu = 5,               // Unicorn Weather
  Knight = 6,                 // Dragonkeep
  Pyramid = 7,                // Jade Step Pyramid
  Lumeray = 8,                // Keeper's Long Beam
  RizodizeVodu = 9,           // Bedtime Star Jar
  ZuzovozaDuduz = 10,         // Three Candle Party
  Vazid = 11,                 // Giraffe Waterhole
  Duzozuda = 12,              // Howling Moor Inn
  Casino = 13,                // Riviera Chip Terrace
  Chicken = 14,               // Henhouse Morning
  RovuzuduvIvoza = 15,        // Pier End Wheel
  WaysOne = 16,               // Molten Tiki
  DerazudIdudaz = 17,         // Whispering Book Stacks
  Age1 = 18,                  // Mammoth Valley
  Age2 = 19,                  // Blackflag Bay
  Age3 = 20,                  // Laurel Forum
  Age4 = 21,                  // Nebula Nights
  ZadideRor = 22,             // Firefly Hollow
  RaduvuVadizi = 23,          // Six Orb Regatta
  ZozuvuvUvazuzo = 24,        // Lacquer Firebird
  ZovevezIzirura = 25,        // Storm Grass Bison
  RurirOvizu = 26,            // Fox Gate Shrine
  DazirAdoved = 27,           // Tall Bamboo Nap
  Qarrowin = 28,              // Bellhop Tower
  Deza = 29,                  // Pothole Golf Club
  AdamEve = 30,               // First Apple Garden
  Zurevizi2 = 31,             // Simmering Pumpkin Coven
  ReverAvuve = 32,            // Penguin Thaw
  RuzudarUveroz = 33,         // Ember Feather Court
  RivAdidi = 34,              // Floating Fruit Boats
  CasinoDeluxe = 35,          // Airship Gaming Salon
  Zuviviva = 36,              // Coconut Catapult
  Vedozorar = 37,             // Hundredfold Lens
  Bees = 38,                  // Orbital Hive
  Brellwake = 39,             // Ninth Inning Diamond
  DerazudIdudaz2 = 40,        // Conjurer's Top Hat
  Zirader = 41,               // Blue Wall Geckos
  Racetrack = 42,             // Tortoise County Race
  ZovozidAruzide = 43,        // the games of FactoryMode.h
  VudovuvUzor = 44,           // Chart Room Voyage
  ZovuvaVivivida = 45,        // Clinging Koalas
  Vidavezo = 46,              // Long Fuse Circus
  PI = 47,                    // Foggy Case Files
  ZirozezIrozi = 48,          // Pixel Bolt Grid
  Dorerodaru = 49,            // Mystery Parcel Depot
  ZireVovIzozar = 50,         // Dusty Card Saloon
  RovavirUdivoror = 51,       // Climbing Bean Cottage
  VazedudAvive = 52,          // Spark Coil Attic
  DevadivIrovivariv = 53,     // Greenwood Arrow Fair
  HauntedManor = 54,          // Creaking Stair Manor
  Brassfell = 55,             // Brass Star Railway
  Mossaloon = 56,             // Bayou Paddle Wheels
  VuzuriZevazu = 57,          // Cipher Wheel Bureau
  RovuzuduvIvoza2 = 58,       // Cherry Windmill
  DuvudidIrarez = 59,         // Blazing Pepper Bazaar
  Egypt = 60,                 // Papyrus River Noon
  Pyramid2 = 61,              // Llama Sun Steps
  VeziRidor = 62,             // Crab Pot Harbour
  Volcano = 63,               // Black Sand Crater
  DedurUzezAdev = 64,         // Olive Potter's Yard
  RuruVodo = 65,              // Coin Press Works
  VuzidaRivar = 66,           // Gelato Scooter
  RerivoDavudov = 67,         // Gilded Paddy Buffalo
  ZavavidaVizara = 68,        // Plate Spinner Bistro
  RuzorOrorir = 69,           // Toffee Shop Window
  VuzaRero = 70,              // Half Pipe Afternoon
  DavuZivo = 71,              // Mole Cart Mine
  Telegraph = 72,             // Prairie Wire Office
  Rado5 = 73,                 // Samba Mask Mosaic
  VideravEdorev = 74,         // Glassblower Canal
  GummyGrow = 75,             // Fizzy Jelly Bears
  ZarArururorid = 76,         // Balloon Canyon Dawn
  DoubleTrouble = 77,         // Rainy Double Decker
  VaduRive = 78,              // Snowdrift Chalet
  RurIdedaza = 79,            // Free Matinee
  BuriedTreasure = 80,        // Ploughed Field Hoard
  FireMeteor = 81,            // Last Dinosaur Picnic
  ExpandingWays = 82,         // Girder Skyline
  VaveViriz = 83,             // Rising Tide
  ConstantDrain = 84,         // Salt Flat Throttle
  ProgressiveFreeSpins = 85,  // Three Suitcase Airport
  MustHitByJackpot = 86,      // Bulging Pinata Yard
  VolatilitySlider = 87,      // Potion Strength Dial
  BoostedBonus = 88,          // Pinwheel Kite Hill
  UpfrontRespinJackpot = 89,  // Silk Caravan Stop
  ThreeReelJackpot = 90,      // Gem Cutter's Bench
  LockingWins = 91,           // Vault of Ra
  WildPandemic = 92,          // Stadium Encore Night
  VolcanoV2 = 93,             // Popcorn Kettle Stall
  ZivivStack = 94,            // Sunday Pancake Pile
  Softie = 95)                // Wool Basket Kittens
// clang-format on
