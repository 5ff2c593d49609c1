// What the simulated write, chosen by what the server knows of writer and reader. A line may name
// the reader's club, or the writer's town.
#include "server/Letters.h"

#include <algorithm>
#include <vector>

#include "core/DateTime.h"
#include "core/Random.h"
#include "core/Text.h"
#include "server/LeagueWorld.h"
#include "server/Profiles.h"

namespace {

constexpr long long kBetweenLetters = 5 * 3600;  // seconds
constexpr int kMostMissed = 6, kNeverOfTheLatest = 8;
constexpr std::size_t kLeastChoice = 4;

struct Occasion {
  int level = 0;
  std::string club, town;
  bool knowsClubs = false, leadsClub = false;
  int rank = 0;                               // of the club
  bool isFriend = false, sharesClub = false;  // with the writer
  bool hasRecord = false;                     // a biggest win of late
  bool wasAway = false;
  DateTime time;  // where it is read
};

bool IsInClub(const Occasion& o) { return !o.club.empty(); }
bool IsNew(const Occasion& o) { return o.level < 10; }
bool IsOldHand(const Occasion& o) { return o.level >= 100; }
bool IsWeekend(const Occasion& o) { return o.time.DayOfWeek() % 6 == 0; }

struct Lines {
  bool (*fit)(const Occasion&);
  std::vector<const char*> lines;
};

const Lines kGreetings[] = {
    {[](const Occasion&) { return true; },
     {"Hi there! I saw you in the lobby. Which machine do you like best?",
      "My lucky streak just won't end today. I hope yours has started!",
      "Have you tried a new machine this week? I can't stop spinning one of them.",
      "Hello! Write back when you have a minute between spins.",
      "That wheel was kind to me today. Fingers crossed for yours!",
      "Greetings from {town}! What do you see from your window?",
      "It's raining in {town}. Perfect weather for a few spins.",
      "One symbol short, four times in a row. Please tell me it's not just me.",
      "My neighbor asked what all the cheering was about. Free spins, of course!",
      "My parrot has learned to say JACKPOT. Now I never know whether it's true.",
      "Grandma picks my machines now. She's always right.",
      "What was your luckiest mistake? Mine was the wrong machine, and a big win.",
      "I hummed a machine's tune on the bus today, and somebody joined in!",
      "Which symbol do the reels need? I'd add a teapot."}},
    {IsNew,
     {"Welcome! Somebody wrote to me when I was new here, and now it's my turn.",
      "You're new here, aren't you? Have a look at the wheel every day. I never miss it.",
      "I still remember my first big win. Yours may be one spin away!",
      "New machines open as you level up. My favorite came late, so keep going!"}},
    {IsOldHand,
     {"You must have seen every machine here. Which one should I try tonight?",
      "How did you get so far up? I'm still looking for the stairs."}},
    {[](const Occasion& o) { return o.knowsClubs && !IsInClub(o); },
     {"I'm looking for people to play with. Are you in a club already?",
      "Any club would be glad to have you. Have a look around!"}},
    {IsInClub,
     {"How is {club} doing this week? Over here, every point counts.",
      "Say hello to everybody in {club} from me!"}},
    {[](const Occasion& o) { return o.leadsClub; },
     {"So you're the one who leads {club}! Do they still let you spin in peace?"}},
    {[](const Occasion& o) { return IsInClub(o) && o.rank <= 3; },
     {"I looked at the table, and there was {club}, near the top. Well played!"}},
    {[](const Occasion& o) { return IsInClub(o) && o.rank >= 12; },
     {"Chin up! The week isn't over, and neither is {club}."}},
    {[](const Occasion& o) { return o.sharesClub; },
     {"I'm glad we're both in {club}. See you at the events!",
      "Between you and me, {club} is the nicest club I've ever been in."}},
    {[](const Occasion& o) { return o.hasRecord; },
     {"I heard about your record win. Was it as loud at your place as it was here?",
      "A new record! Frame it, and hang it over the sofa.",
      "What did you do after your big win? I'd have danced through the lobby."}},
    {[](const Occasion& o) { return o.isFriend; },
     {"No news today, I just like writing to friends. How are your reels?",
      "It's good to have a friend who knows what a near miss feels like."}},
    {[](const Occasion& o) { return o.wasAway; },
     {"There you are! The lobby was too quiet without you.",
      "Good to have you back. I've kept your seat warm."}},
    {IsWeekend, {"Slippers, tea and free spins: that's what I call a weekend. And you?"}},
    {[](const Occasion& o) { return o.time.DayOfWeek() == 1; },
     {"Mondays are better with a small win before breakfast."}},
    {[](const Occasion& o) { return o.time.Hour() >= 22; },
     {"Still awake? Me too. One last spin, and then to bed. I promise."}},
    {[](const Occasion& o) { return o.time.Month() == 1 && o.time.Day() <= 3; },
     {"Happy New Year! May all your near misses stay in the old one."}}};

const Lines kWithGift[] = {
    {[](const Occasion&) { return true; },
     {"I had a big win and want to share it. Enjoy!", "A little something for your next spins.",
      "Good luck from me to you!", "These fell out of my machine. I think they're yours.",
      "No reason at all. Those are the best presents.", "For one big bet, or for ten small ones.",
      "My pockets are full. Yours should be, too!", "I can't spend it all by myself. Help me!",
      "Do something silly with these."}},
    {IsNew, {"A little something to get you started. Welcome!"}},
    {[](const Occasion& o) { return o.sharesClub; }, {"From one of us to another!"}},
    {[](const Occasion& o) { return o.hasRecord; },
     {"For your record win. Flowers wouldn't fit in here."}},
    {[](const Occasion& o) { return o.isFriend; }, {"What's mine is yours. Well, some of it."}},
    {[](const Occasion& o) { return o.wasAway; },
     {"You've missed a few spins. These are for you."}},
    {IsWeekend, {"A weekend calls for a few more spins."}}};

// Whatever it names.
bool IsOfLine(const std::string& text, const std::string& line) {
  const std::size_t name = line.find('{');
  return name == line.npos ? text == line
                           : text.starts_with(line.substr(0, name)) &&
                                 text.ends_with(line.substr(line.find('}') + 1));
}

// Mostly what was written longest ago, or never.
template <std::size_t N>
std::string Write(GameServer& server, int reader, const Occasion& occasion, const Lines (&all)[N],
                  Random& random) {
  std::vector<std::string> choice;
  for (const Lines& some : all) {
    if (some.fit(occasion)) choice.insert(choice.end(), some.lines.begin(), some.lines.end());
  }
  int back = 0;
  for (const Database::Row& row :
       server.Data().Run("SELECT text FROM messages WHERE receiver = ? AND name LIKE 'letter-%' "
                         "ORDER BY id DESC LIMIT 100",
                         {Str(reader)})) {
    if (choice.size() <= (back++ < kNeverOfTheLatest ? 1 : kLeastChoice)) break;
    std::erase_if(choice, [&](const std::string& line) { return IsOfLine(row[0], line); });
  }
  const std::string& line = choice[random.Next(static_cast<int>(choice.size()))];
  return Replace(Replace(line, "{club}", occasion.club), "{town}", occasion.town);
}

Occasion OccasionFor(GameServer& server, int reader, int writer, long long at) {
  constexpr long long kOfLate = 86400;
  LeagueWorld world(server);
  const Json to = ProfileOf(server, reader), from = ProfileOf(server, writer);
  const std::string town = from["hometown"].AsText();
  Occasion occasion{.level = to["level"].AsInt(),
                    .town = town.substr(0, town.find(',')),
                    .isFriend = std::ranges::count(FriendsOf(server, reader), writer) > 0,
                    .hasRecord = world.Any("SELECT 1 FROM profiles WHERE m_id = ? AND record_at "
                                           "BETWEEN ? AND ?",
                                           reader, at - kOfLate, at),
                    .time = SystemClock::ToLocal(DateTime::FromUnix(static_cast<double>(at)))};
  if (!world.Any("SELECT 1 FROM league_members WHERE id = ?", reader)) return occasion;
  const LeagueWorld::Member member = world.MemberById(reader);
  occasion.knowsClubs = true;
  if (member.club == LeagueWorld::kNoClub) return occasion;
  const LeagueWorld::Club club = world.ClubById(member.club);
  occasion.club = club.name;
  occasion.rank = club.rank;
  occasion.leadsClub = member.role == LeagueWorld::kLeader;
  occasion.sharesClub = from["guild_id"] == to["guild_id"];
  return occasion;
}

}  // namespace

void DeliverLetters(GameServer& server, int member) {
  if (!server.Settings()["letters"].AsBool(true)) return;
  Database& data = server.Data();
  const long long now = server.Now(), turn = now / kBetweenLetters;
  const auto newest = data.Run(
      "SELECT MAX(at) FROM messages WHERE receiver = ? AND name LIKE 'letter-%' AND at <= ?",
      {Str(member), Str(now)});
  const bool isFirst = newest[0][0].empty();
  const long long last = isFirst ? turn - 1 : std::stoll(newest[0][0]) / kBetweenLetters;
  std::vector<int> online = OnlineMembers(server, member);
  std::erase_if(online, [&](int other) { return !IsSimulated(server, other); });
  if (online.empty()) return;
  // After some time away, a player finds letters from all of it.
  const long long missed = turn - last, count = std::min<long long>(missed, kMostMissed);
  for (long long i = 1; i <= count; ++i) {
    const long long due = last + missed * i / count;
    const long long at = due == turn ? now : due * kBetweenLetters;
    Random random(static_cast<std::uint64_t>(due * 7919 + member));
    const int writer = online[random.Next(static_cast<int>(online.size()))];
    const bool hasGift = isFirst || random.Next(3) == 0;
    Occasion occasion = OccasionFor(server, member, writer, at);
    occasion.wasAway = count == kMostMissed && due == turn;
    const std::string text = hasGift ? Write(server, member, occasion, kWithGift, random)
                                     : Write(server, member, occasion, kGreetings, random);
    data.Run(
        "INSERT OR IGNORE INTO messages(sender, receiver, text, at, gift, value, claimed, name) "
        "VALUES(?, ?, ?, ?, ?, ?, ?, ?)",
        {Str(writer), Str(member), text, Str(at), hasGift ? "credits" : "",
         hasGift ? Str(random.Next(2, 11) * 50000) : std::string(), hasGift ? "0" : "1",
         Str("letter-", due)});
  }
}
