// What a test writes without a folder of its own goes to one of its program, never to the player's files.
#include "support/temporary_folder.h"

namespace {

const struct OwnFolder {
  OwnFolder() { setenv("XDG_DATA_HOME", folder.path.c_str(), 1); }
  TemporaryFolder folder;
} ownFolder;

}  // namespace
