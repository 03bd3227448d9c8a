// Whether the client's databases hold what the server has.
#pragma once

#include <string>

class LocalServer;

/// What differs, a line for each row; empty when every row that the client has is the server's, and none of the
/// player's own is missing.
std::string DifferencesToServer(const LocalServer& server, int64_t uid);
