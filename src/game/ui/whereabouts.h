// Whereabouts: where the player is, for what opens only once the server has answered.
//
//   SendRequest(...).Then(&module, [here = Whereabouts()](...) {
//     if (here.IsSame()) Open<...>(...);  // he may be doing something else by now
//   });
#pragma once

#include <string>

class Whereabouts {
 public:
  /// The window in front and the scene, as they are now.
  Whereabouts();
  bool IsSame() const { return *this == Whereabouts(); }
  bool operator==(const Whereabouts&) const = default;

 private:
  int _window = 0;
  std::string _scene;
};
