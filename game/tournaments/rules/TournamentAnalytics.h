#pragma once

class BYOCTournament;

// With the state of its streak; nothing for a tournament in which the player won nothing.
void TrackTournamentEnded(const BYOCTournament& t, int durationSeconds, int difficulty);
