// DayMark: a red point that is due on every day of the server until the player has looked.
#pragma once

class DayMark {
 public:
  /// `key`: under which the device keeps the day on which the player last looked.
  explicit constexpr DayMark(const char* key) : _key(key) {}

  bool IsDue() const;
  void Clear() const;

 private:
  const char* _key;
};
