// A map that keeps the order in which its entries came, as files and answers give them.
#pragma once

#include <cstddef>
#include <memory>
#include <unordered_map>
#include <utility>
#include <vector>

/// Entries lie in one vector, in order of arrival; large maps get an index on the first lookup. Walk it with
/// `for (const auto& [key, value] : map)`.
template <class K, class V>
class OrderedMap {
 public:
  using Entry = std::pair<K, V>;

  OrderedMap() = default;
  OrderedMap(std::initializer_list<Entry> entries) {
    for (const Entry& entry : entries) (*this)[entry.first] = entry.second;
  }
  OrderedMap(const OrderedMap& other) : _entries(other._entries) {}
  OrderedMap(OrderedMap&& other) = default;
  OrderedMap& operator=(const OrderedMap& other) { return *this = OrderedMap(other); }
  OrderedMap& operator=(OrderedMap&& other) = default;

  auto begin() const { return _entries.begin(); }
  auto end() const { return _entries.end(); }
  auto begin() { return _entries.begin(); }
  auto end() { return _entries.end(); }
  size_t size() const { return _entries.size(); }
  bool empty() const { return _entries.empty(); }
  const Entry& front() const { return _entries.front(); }
  const Entry& back() const { return _entries.back(); }

  void reserve(size_t count) { _entries.reserve(count); }
  void clear() {
    _entries.clear();
    _index.reset();
  }

  /// The value under `key`, null without one. It stays valid until the map changes.
  const V* Find(const K& key) const {
    const size_t place = PlaceOf(key);
    return place < _entries.size() ? &_entries[place].second : nullptr;
  }
  V* Find(const K& key) { return const_cast<V*>(std::as_const(*this).Find(key)); }
  bool contains(const K& key) const { return Find(key) != nullptr; }

  /// The value under `key`, `otherwise` without one.
  V Get(const K& key, V otherwise = V()) const {
    const V* value = Find(key);
    return value ? *value : otherwise;
  }

  /// The value under `key`, appended with its default when there is none yet.
  V& operator[](const K& key) {
    if (V* value = Find(key)) return *value;
    _entries.emplace_back(key, V());
    return _entries.back().second;
  }

  /// Removes one entry; the others keep their order.
  bool erase(const K& key) {
    const size_t place = PlaceOf(key);
    if (place >= _entries.size()) return false;
    _entries.erase(_entries.begin() + static_cast<std::ptrdiff_t>(place));
    _index.reset();
    return true;
  }

  bool operator==(const OrderedMap& other) const { return _entries == other._entries; }

 private:
  using Index = std::unordered_map<K, size_t>;
  static constexpr size_t Indexed = 16;  // below this a walk is quicker than a hash

  size_t PlaceOf(const K& key) const {
    if (_entries.size() < Indexed) {
      size_t place = 0;
      while (place < _entries.size() && !(_entries[place].first == key)) ++place;
      return place;
    }
    if (!_index) _index = std::make_unique<Index>();
    for (size_t place = _index->size(); place < _entries.size(); ++place)
      _index->emplace(_entries[place].first, place);
    const auto found = _index->find(key);
    return found == _index->end() ? _entries.size() : found->second;
  }

  std::vector<Entry> _entries;
  mutable std::unique_ptr<Index> _index;  // grows on lookups only; most maps are small and never have one
};
