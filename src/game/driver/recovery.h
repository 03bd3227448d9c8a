// Recovery: whether the game is well again once a bad network or a refusing server has become good.
#pragma once

#include <string>
#include <vector>

class Driver;

/// Waits as long as the game's own time-outs last, and closes all windows. What is left then a player would
/// suffer from: a lock or a blocker that stays, or rows that aren't the server's.
std::vector<std::string> LastingTrouble(Driver& player);
