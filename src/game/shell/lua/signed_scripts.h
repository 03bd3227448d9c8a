// The downloaded scripts that may run: those of bundles for which the game's maker has signed.
//
// Beside the bundles lies "script_bundles.json": {"bundles": {name: SHA-256}, "signature": Ed25519}, both as
// hexadecimal digits. Signed are the lines "name digest\n", in the list's order, after a line "script
// bundles\n". The public key is part of the package. tools/content/scripts.py writes all three.
#pragma once

#include <map>
#include <string>

namespace SignedScripts {

/// Text by path, which is in small letters: "luascript/ui/login.lua".
using Texts = std::map<std::string, std::string>;

/// Checks the list and its bundles as they are on the device now, and reads the scripts. When anything is
/// wrong there are none, and the log says why: scripts of two versions must not meet.
Texts Read();

}  // namespace SignedScripts
