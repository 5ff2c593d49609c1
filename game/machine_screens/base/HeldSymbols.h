#pragma once
// For the screens of machines that hold symbols over several spins.

class Object;

// The bet can't be changed meanwhile, and its buttons look it.
void HoldBet(bool held);
// Plays a banner built on "freespins/RespinCall" with the machine's sound for a respin, and lets
// the next spin wait until it can be read.
void CallRespins(Object& banner);
