// Preparation: while the player only looks, what he may ask for next is made ready, a little at a time.
#pragma once

class Preparation {
 public:
  /// Once a frame.
  void OnFrame();

  static inline bool isOn = true;

 private:
  float _quiet = 0;  // seconds
};
