// The template of a described class as a JSON tree, before its .window file is laid over it.
//
// Panes make a look of their own. An object that a description only names, with Bind or Child, gets what its
// field needs to work; where it lies and how it looks is up to the file, or to the scene that it hangs in.
#pragma once

#include "base/json.h"

namespace Brimwork {

struct ClassDescription;

Json WindowTree(const ClassDescription& window);
/// `width`: the room that the part will roughly have.
Json PartTree(const ClassDescription& part, float width);

}  // namespace Brimwork
