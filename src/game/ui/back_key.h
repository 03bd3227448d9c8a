// IBackKeyWindow: what a window implements that lies on the scene or between the bars and can be left, such
// as a building's menu. The back key leaves the one that was opened last when no dialog lies above them.
#pragma once

class IBackKeyWindow {
 public:
  virtual ~IBackKeyWindow() = default;
  /// The same as the window's own way out.
  virtual void OnBackKey() = 0;
};
