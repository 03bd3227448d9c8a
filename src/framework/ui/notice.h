// INotice: what a window implements that only tells something and goes by itself, such as a marquee. The back
// key passes it by and closes the window that the player is in.
#pragma once

namespace Brimwork {

class INotice {
 public:
  virtual ~INotice() = default;

  /// Otherwise they go to what lies below.
  virtual bool TakesTouches() const { return false; }
};

}  // namespace Brimwork
