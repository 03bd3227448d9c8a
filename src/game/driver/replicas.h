// Whether the client's databases hold what the local server has.
#pragma once

#include <cstdint>
#include <string>

/// What differs, a line for each row; empty when every row that the client has is the server's, and none of
/// the player's own is missing.
std::string DifferencesToServer(int64_t uid);
