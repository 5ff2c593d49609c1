// Tournaments. The game runs them by itself from these templates, back to back all day; the
// calendar only deals them other machines each day (UTC).
#include "server/GameServer.h"

namespace {

struct Cup {
  const char* name;
  int minutes;
  const char* prize;
};
constexpr Cup kCups[] = {{"Lightning Sprint", 8, "15000000"},
                         {"Silver Chase", 10, "20000000"},
                         {"Golden Cup", 15, "30000000"},
                         {"Crown Classic", 20, "40000000"}};

// Open to everybody, and none of them has an event of the calendar.
constexpr const char* kCupMachines[] = {
    "RerudUve",        "Bees",      "Sorrelwick",    "RivOrereres",     "RovuzuduvIvoza",
    "DuvudidIrarez",   "ZadideRor", "VeziRidor",     "RovavirUdivoror", "Deza",
    "ZezevidarIzivuz", "VaveViriz", "VudovuvUzor",   "Pyramid",         "Softie",
    "ZovuvaVivivida",  "Rado5",     "VideravEdorev", "RizodizeVodu",    "Zuviviva",
    "BoostedBonus",    "Brassfell", "RuzorOrorir",   "Tarvossen",       "ZirozezIrozi",
    "VuzuriZevazu",    "Age3",      "Duzozuda",      "ExpandingWays"};
constexpr int kMachinesOfACup = 6;

Json TodaysTournaments(long long day) {
  Json templates = Json::MakeList();
  long long next = day * 5;
  for (const Cup& cup : kCups) {
    Json machines = Json::MakeList();
    for (int i = 0; i < kMachinesOfACup; ++i)
      machines.Add(kCupMachines[next++ % std::ssize(kCupMachines)]);
    // Whatever its length, a little over a hundred take part: the game tells a smaller field that
    // only its top 25 are paid.
    const int secondsBetweenArrivals = cup.minutes * 2;
    templates.Add(Json::MakeList({cup.name, cup.minutes * 60, 0, machines, cup.prize,
                                  /*opponents at first*/ 33, 39, /*seconds a spin*/ 8,
                                  /*percent that give up*/ "1.5", secondsBetweenArrivals,
                                  /*who arrive*/ 2, 2, 1, /*share of a bet*/ "0.01",
                                  /*at most, in packs*/ "0.004"}));
  }
  return templates;
}

const Feature tournaments([](GameServer& server) {
  server.On("GET", "/api/byoc_tournaments", [&](const Question&) {
    Json templates = server.Settings()["tournaments"];
    if (!templates.IsList()) templates = TodaysTournaments(server.Now() / 86400);
    return Json::MakeMap({{"success", true}, {"tournaments", templates}});
  });
});

}  // namespace
