// The squads in which beasts' potentials work.
#pragma once

#include <cstdint>

namespace server {

/// The place of the squad that takes beasts of this one's study type, from 1 on.
int64_t SquadOfBeast(int64_t beastId);

}  // namespace server
