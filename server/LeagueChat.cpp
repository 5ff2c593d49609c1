// What the made-up members of a real player's club say in its chat: of the race, the events and
// their luck, never what was just said. They welcome newcomers, and answer whoever writes.
#include <algorithm>

#include "server/Assets.h"
#include "server/LeagueWorld.h"

namespace {

using Lines = std::vector<std::string>;

constexpr int kFreshLines = 25, kSecondsToReply = 20, kFirstLines = 7;

const Lines kSmallTalk = {"Good luck, everyone!",
                          "Just hit the free spins twice in a row!",
                          "Don't forget to contribute today.",
                          "The reels are cold today...",
                          "Coffee first, then spins.",
                          "One symbol short of the jackpot. Again.",
                          "My cat just pressed SPIN. We won.",
                          "Down to my last coins, and then a big win!",
                          "Back again. What did I miss?",
                          "A new level at last!",
                          "That wheel loves me today.",
                          "Does anybody else hum along with the machines?",
                          "It's raining here. Perfect for a few spins.",
                          "Three near misses in a row. I must be due!",
                          "I only came for the free coins. That was an hour ago.",
                          "My daily goals are done. Yours?",
                          "If you have luck to spare, send it here!",
                          "Small wins add up. That's what I tell myself.",
                          "I've raised my bet, and the reels noticed.",
                          "Which machine should I try next?",
                          "Wild, wild, wild, and a cherry. Why?",
                          "That was my best spin of the week!",
                          "Is it me, or do the free spins come in pairs?",
                          "Ten more spins. I mean it this time."};
const Lines kAhead = {"We're on our way up. Don't stop now!", "Top of the table looks good on us.",
                      "If we stay up here, we move up on Monday.", "Nice scoring, team!"};
const Lines kBehind = {"We need points, or we go down on Monday.",
                       "A few spins from everybody today, please!",
                       "The table must be upside down. We should be on top.",
                       "One good day, and we're out of the red."};
const Lines kBetween = {"We can still climb a place or two.", "Every point counts this week.",
                        "A solid place, but I'd like a better one.",
                        "Good work, everyone. Keep going!"};
const Lines kEvents = {"Who's up for {machine}?", "See you on {machine}: that's our event.",
                       "A big win on {machine}! That one is for us.",
                       "{machine} is being kind to me.", "Our event on {machine} needs a push."};
const Lines kWelcomes = {"Welcome, {name}!", "A new face! Hi {name}.",
                         "Hello {name}, good to have you here!",
                         "Welcome to the club, {name}. Have a look at the events."};
const Lines kGreetings = {"Hello {name}!", "Hi {name}, good luck today!",
                          "Hey {name}! How are the reels treating you?",
                          "Good to see you, {name}!"};
const Lines kReplies = {"True, {name}.",
                        "Ha, same here!",
                        "Well said, {name}.",
                        "Let's hope so!",
                        "I was just thinking that.",
                        "Count me in, {name}.",
                        "Fingers crossed!"};

Lines Filled(Lines lines, const char* place, const std::string& words) {
  for (std::string& line : lines) line = Replace(line, place, words);
  return lines;
}

bool IsGreeting(const std::string& message) {
  std::string first = ToLower(message);
  first = first.substr(0, first.find_first_of(" ,.!?"));
  constexpr std::string_view kWords[] = {"hi", "hey", "hello", "hallo", "good", "greetings", "yo"};
  return std::ranges::count(kWords, first) > 0;
}

}  // namespace

std::vector<std::string> LeagueWorld::Topics(const Club& club) {
  Lines topics = kSmallTalk;
  auto add = [&](const Lines& lines) { topics.insert(topics.end(), lines.begin(), lines.end()); };
  const bool canFall = club.tier < kTiers;
  add(club.rank <= kPromoted ? kAhead : canFall && club.rank >= kFirstDemoted ? kBehind : kBetween);
  if (club.rank > 1) {
    const Club next = ClubById(Ranking(club.tier)[club.rank - 2]);
    const Decimal missing = next.points - club.points + 1;
    add({Str("Only ", missing, missing == 1 ? " point" : " points", ", and we pass ", next.name,
             "!"),
         Str(next.name, " won't stay ahead of us for long.")});
  }
  for (const Database::Row& event :
       Run("SELECT machine FROM league_events WHERE club = ? AND stage < ?", club.id,
           int{kStages})) {
    add(Filled(kEvents, "{machine}", NameOfMachine(event[0])));
  }
  return topics;
}

std::string LeagueWorld::Remark(int club, std::vector<std::string> choice) {
  const Json said = Read(club, "chat");
  const std::size_t first = said.Size() - std::min<std::size_t>(said.Size(), kFreshLines);
  for (std::size_t i = first; i < said.Size(); ++i) {
    std::erase_if(choice,
                  [&](const std::string& line) { return said[i].AsText().ends_with(": " + line); });
  }
  const auto speaker = Run(
      "SELECT name FROM league_members WHERE club = ? AND user IS NULL ORDER BY random() LIMIT 1",
      club);
  if (speaker.empty() || choice.empty()) return "";
  return Str(speaker[0][0], ": ", choice[random_.Next(static_cast<int>(choice.size()))]);
}

void LeagueWorld::SaySoon(int club, const std::string& line) {
  const bool isWriting = Any("SELECT 1 FROM league_replies WHERE club = ?", club);
  if (isWriting || line.empty()) return;
  Run("INSERT INTO league_replies VALUES(?, ?, ?)", club, now_ + kSecondsToReply, line);
}

void LeagueWorld::SayWhatIsDue(int club) {
  for (const Database::Row& reply :
       Run("DELETE FROM league_replies WHERE club = ? AND at NOT BETWEEN ? AND ? RETURNING line",
           club, now_ + 1, now_ + kSecondsToReply)) {
    Write(club, "chat", reply[0]);
  }
}

void LeagueWorld::Welcome(const Member& member, int club) {
  if (Read(club, "chat").Size() == 0) {  // nobody was there to hear them
    const Lines topics = Topics(ClubById(club));
    for (int i = 0; i < kFirstLines; ++i) Write(club, "chat", Remark(club, topics));
  }
  SaySoon(club, Remark(club, Filled(kWelcomes, "{name}", member.name)));
}

void LeagueWorld::AnswerInChat(const Member& member, const std::string& message) {
  SaySoon(member.club, Remark(member.club, Filled(IsGreeting(message) ? kGreetings : kReplies,
                                                  "{name}", member.name)));
}
