// Scenario: what a user does, written down, so that a run can be repeated and looked at without one.
//
//   --do "wait 3; tap 640 360; until CityUIMediator; shot city.png"
//
//   wait SECONDS                 until NAME      an object of that name is active (at most 60 s)
//   tap X Y                      gone NAME       no object of that name is active any more
//   click NAME                   taps the middle of the widget of that name, or of a path such as row/p_btn
//   drag X Y X2 Y2 SECONDS       type TEXT       back            the device's back key
//   open NAME                    opens a window with its sample parameter; close NAME closes it
//   away, return                 sends the game to the background, and brings it back
//   shot FILE                    tree FILE       the active scene objects, as a text
//   say WORD                     on the standard output, for whoever has started the program
// Places are pixels from the upper left corner, as pictures have them.
#pragma once

#include <deque>
#include <string>
#include <vector>

class Scenario {
 public:
  Scenario() = default;
  /// Throws std::runtime_error when a step can't be read.
  explicit Scenario(const std::string& text);

  /// Before each frame. False once all is done, or when a step has failed.
  bool Advance(float seconds);
  bool HasFailed() const { return _hasFailed; }

 private:
  struct Step {
    std::string action;
    std::vector<std::string> words;
    float Number(size_t index) const;
  };

  bool Run(const Step& step);
  bool Fail(const std::string& problem);

  std::deque<Step> _steps;
  float _elapsed = 0;  // in the current step
  bool _isDown = false;
  bool _hasFailed = false;
};
