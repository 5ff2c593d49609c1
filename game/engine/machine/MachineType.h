#pragma once
// The machines of the lobby. The numbers are stored and sent, so they never change.
#include "core/Enum.h"

// clang-format off
NAMED_ENUM(MachineType,
  None = 0, RerudUve = 1, Stacked = 2, TumbleDeleted = 3, Sorrelwick = 4, ZovaZivu = 5, Knight = 6,
  Pyramid = 7, Lumeray = 8, RizodizeVodu = 9, ZuzovozaDuduz = 10, Vazid = 11, Duzozuda = 12,
  Casino = 13, Chicken = 14, RovuzuduvIvoza = 15, WaysOne = 16, DerazudIdudaz = 17, Age1 = 18,
  Age2 = 19, Age3 = 20, Age4 = 21, ZadideRor = 22, RaduvuVadizi = 23, ZozuvuvUvazuzo = 24,
  ZovevezIzirura = 25, RurirOvizu = 26, DazirAdoved = 27, Qarrowin = 28, Deza = 29, AdamEve = 30,
  Zurevizi2 = 31, ReverAvuve = 32, RuzudarUveroz = 33, RivAdidi = 34, CasinoDeluxe = 35,
  Zuviviva = 36, Vedozorar = 37, Bees = 38, Brellwake = 39, DerazudIdudaz2 = 40, Zirader = 41,
  Racetrack = 42, ZovozidAruzide = 43, VudovuvUzor = 44, ZovuvaVivivida = 45, Vidavezo = 46,
  PI = 47, ZirozezIrozi = 48, Dorerodaru = 49, ZireVovIzozar = 50, RovavirUdivoror = 51,
  VazedudAvive = 52, DevadivIrovivariv = 53, HauntedManor = 54, Brassfell = 55, Mossaloon = 56,
  VuzuriZevazu = 57, RovuzuduvIvoza2 = 58, DuvudidIrarez = 59, Egypt = 60, Pyramid2 = 61,
  VeziRidor = 62, Volcano = 63, DedurUzezAdev = 64, RuruVodo = 65, VuzidaRivar = 66,
  RerivoDavudov = 67, ZavavidaVizara = 68, RuzorOrorir = 69, VuzaRero = 70, DavuZivo = 71,
  Telegraph = 72, Rado5 = 73, VideravEdorev = 74, GummyGrow = 75, ZarArururorid = 76,
  DoubleTrouble = 77, VaduRive = 78, RurIdedaza = 79, BuriedTreasure = 80, FireMeteor = 81,
  ExpandingWays = 82, VaveViriz = 83, ConstantDrain = 84, ProgressiveFreeSpins = 85,
  MustHitByJackpot = 86, VolatilitySlider = 87, BoostedBonus = 88, UpfrontRespinJackpot = 89,
  ThreeReelJackpot = 90, LockingWins = 91, WildPandemic = 92, VolcanoV2 = 93, ZivivStack = 94,
  Softie = 95)
// clang-format on

inline constexpr int kMachineTypes = 96;  // with None

// The games of MachineType::ZovozidAruzide.
NAMED_ENUM(FactoryMode, RivOrereres, ZezevidarIzivuz, Tarvossen, WildDozeveGold, DariZazidOduzi,
           RaruzivEzizi)
