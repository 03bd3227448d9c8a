// Curiosity: what a roaming player has tried and where it has led him, and so what may still show him
// something new.
#pragma once

#include <map>
#include <set>
#include <string>

class Curiosity {
 public:
  /// What can be tried: where it is, beginning with its window, and which of those that are there.
  struct Thing {
    std::string place;
    std::string text;

    auto operator<=>(const Thing&) const = default;
  };

  /// Before the things are weighed that are in front now.
  void LookAround();
  /// 1 for a button of a name that was never tried anywhere; less for one whose like has shown nothing new,
  /// or for one more row of a list. Ways to windows are worth what is left there.
  float InterestIn(const Thing& thing);
  /// The most interesting thing of a window, as far as he remembers.
  float HopeFor(const std::string& window) const;
  void HasTried(const Thing& thing);
  /// It is covered or off the screen.
  void HasMissed(const Thing& thing) { ++_memories[thing].tries; }
  /// A window that has opened after the last try.
  void HasReached(const std::string& window);

 private:
  struct Memory {
    int tries = 0;
    int lastSeen = 0;  // counted in looks at its window
    std::string leadsTo;
  };
  struct Window {
    int looks = 0;
    int lastLook = 0;  // counted in looks at anything
    float hope = 0;    // what it promises
  };
  struct Yield {
    int tries = 0;
    int discoveries = 0;  // tries after which there was something new
  };

  float InterestIn(const Thing& thing, const Memory& memory) const;
  void Discover(const std::string& place);

  std::map<Thing, Memory> _memories;
  std::map<std::string, int> _triesAtPlace;
  std::map<std::string, Yield> _yields;  // of controls by name, as those of one name do much the same
  std::map<std::string, Window> _windows;
  std::set<std::string> _places;
  int _looks = 0;
  Thing _last;
  bool _hasDiscovered = true;  // by the last try
};
