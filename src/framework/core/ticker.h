// Tickers: whoever needs time registers at the game facade, for every frame, every other frame or once a
// second.
#pragma once

#include <memory>
#include <unordered_map>
#include <vector>

#include "base/managed.h"

namespace Brimwork {

class ITicker {
 public:
  virtual ~ITicker() = default;
  /// `delta`: seconds since the last pass of the list that the ticker is in.
  virtual void Tick(float delta) = 0;
};

/// Every other frame.
class IGapTicker : public virtual ITicker {};
/// Once a second.
class ISecondTicker : public virtual ITicker {};

/// The tickers of one cadence. It keeps them alive until they are removed.
class TickerList {
 public:
  void Add(ITicker* ticker);
  /// From now on the ticker is skipped; it leaves the list at the end of the next pass.
  void Remove(ITicker* ticker);
  void Tick();
  void Clear();
  void DumpList() const;
  /// The frame clock at the last pass, -1 before the first.
  double LastTickTime() const { return _lastTickTime; }

 private:
  struct Entry {
    ITicker* ticker;
    std::shared_ptr<Managed> owner;
    const Managed* behaviour;  // only for scene behaviours, which the engine may destroy
    bool isRemoved;
    std::shared_ptr<void> watchToken = nullptr;  // see ListenerWatch
  };

  void Unlink();

  std::vector<Entry> _updateList;
  std::unordered_map<ITicker*, size_t> _places;
  std::vector<Entry> _cleared;  // lives until the running pass ends
  bool _isTicking = false;
  bool _hasRemovals = false;
  double _lastTickTime = -1;
};

}  // namespace Brimwork
