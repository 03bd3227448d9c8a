// The pass through a list of tickers.
#include "framework/core/ticker.h"

#include <algorithm>

#include "base/listener_watch.h"
#include "base/ref.h"
#include "base/type_name.h"
#include "engine/time.h"
#include "framework/core/n_logger.h"

namespace Brimwork {

// Runs one list of tickers in the order they were added and hands each the seconds since the last
// pass. _places maps a ticker to its index in _updateList, so both must change together. Remove
// only flags an entry, because a ticker may call it from inside Tick while the loop stands in the
// vector; Unlink erases the flagged ones after the loop. Adding a flagged ticker again revives its
// old entry and place. Clear may come in mid-pass too, and the owners then live on in _cleared
// until the pass ends.
void TickerList::Add(ITicker* ticker) {
  if (const auto known = _places.find(ticker); known != _places.end()) {
    Entry& entry = _updateList[known->second];
    entry.isRemoved = false;
    ListenerWatch::Mark(entry.watchToken, entry.owner, "the tickers");
    return;
  }
  const auto* managed = dynamic_cast<Managed*>(ticker);
  _places.emplace(ticker, _updateList.size());
  // lock() gives null for an object that no shared_ptr holds, so its entry keeps nothing alive.
  _updateList.push_back(
      {ticker, managed ? std::const_pointer_cast<Managed>(managed->weak_from_this().lock()) : nullptr,
       dynamic_cast<const Tracked*>(managed), false});
  ListenerWatch::Mark(_updateList.back().watchToken, _updateList.back().owner, "the tickers");
}

void TickerList::Remove(ITicker* ticker) {
  if (const auto known = _places.find(ticker); known != _places.end()) {
    _updateList[known->second].isRemoved = true;
    _updateList[known->second].watchToken = nullptr;
    _hasRemovals = true;
  }
}

void TickerList::Tick() {
  const double now = engine::Time::NowExactly();
  // The first pass and the first one after Clear see -1 here and hand out 0 instead of a huge
  // step.
  const auto delta = static_cast<float>(_lastTickTime > 0 ? now - _lastTickTime : 0);
  _lastTickTime = now;
  struct Pass {  // also ends when a ticker throws
    TickerList& list;
    explicit Pass(TickerList& l) : list(l) { list._isTicking = true; }
    ~Pass() {
      list._isTicking = false;
      list._cleared.clear();
    }
  } pass(*this);
  const size_t known = _updateList.size();
  size_t end = known;
  // With A and B known, a C that A adds still runs in this pass; a D that C adds waits.
  for (size_t i = 0; i < std::min(end, _updateList.size()); ++i) {
    const bool isLast = i + 1 == _updateList.size();  // what the last one adds waits for the next pass
    const Entry& entry = _updateList[i];
    if (entry.behaviour != nullptr && !entry.behaviour->IsAlive()) {
      // Remove leaves the vector as it is, so entry stays valid and the next test skips it.
      Remove(entry.ticker);
    }
    if (!entry.isRemoved) {
      entry.ticker->Tick(delta);
    }
    if (isLast) {
      break;
    }
    if (i < known) {  // what the new ones add waits, too, or tickers that replace themselves would never end
                      // the pass
      end = _updateList.size();
    }
  }
  if (_hasRemovals) {
    Unlink();
  }
}

void TickerList::Unlink() {
  _hasRemovals = false;
  const auto removed = std::stable_partition(_updateList.begin(), _updateList.end(),
                                             [](const Entry& entry) { return !entry.isRemoved; });
  // The owners are let go only at the closing brace, when _places is right again, as a destructor
  // may call Add or Remove.
  const std::vector<Entry> old(std::make_move_iterator(removed), std::make_move_iterator(_updateList.end()));
  _updateList.erase(removed, _updateList.end());
  _places.clear();
  for (size_t i = 0; i < _updateList.size(); ++i) {
    _places.emplace(_updateList[i].ticker, i);
  }
}

void TickerList::Clear() {
  _lastTickTime = -1;
  _places.clear();
  _hasRemovals = false;
  std::vector<Entry> old = std::move(_updateList);
  _updateList.clear();
  if (_isTicking) {
    _cleared.insert(_cleared.end(), std::make_move_iterator(old.begin()), std::make_move_iterator(old.end()));
  }
}

void TickerList::DumpList() const {
  for (const Entry& entry : _updateList) {
    NLogger::ErrorChannel("Ticker Dump", "ticker type {0}", TypeNameOf(*entry.ticker));
  }
}

}  // namespace Brimwork
