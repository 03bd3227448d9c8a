// Memory that the program has got from the system ahead.
//
// Fresh memory is slow: the system clears each page when it is first touched, and a new texture has thousands
// of them. With some in reserve, a window that opens finds it ready.
#pragma once

namespace engine {

/// For a quiet moment: another thread does most of it, but the frame may still be a long one. Every few
/// seconds it looks whether there is something to do, and says so.
bool RefillSpareMemory();

}  // namespace engine
