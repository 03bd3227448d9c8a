// A block's file: a header, the terrain id of every tile column by column, and the references of covered
// tiles. All numbers are little-endian. content/features/kingdom/generate_terrain.py writes the files.
#pragma once

#include <cstdint>
#include <string_view>

/// Reads one number after the other; beyond the end they are 0.
class BlockReader {
 public:
  explicit BlockReader(std::string_view bytes) : _bytes(bytes) {}

  int32_t Int32() { return static_cast<int32_t>(Take(4)); }
  int16_t Int16() { return static_cast<int16_t>(Take(2)); }
  size_t Left() const { return _bytes.size(); }
  bool HasEnded() const { return _hasEnded; }

 private:
  uint32_t Take(size_t count) {
    _hasEnded |= _bytes.size() < count;
    if (_hasEnded) return 0;
    uint32_t value = 0;
    for (size_t i = 0; i < count; ++i)
      value |= static_cast<uint32_t>(static_cast<uint8_t>(_bytes[i])) << (8 * i);
    _bytes.remove_prefix(count);
    return value;
  }

  std::string_view _bytes;
  bool _hasEnded = false;
};

/// The sections follow each other, so only the last number is needed.
struct BlockHeader {
  int32_t terrainOffset, terrainCount, referenceOffset, referenceCount;

  static BlockHeader Read(BlockReader& file) {
    return {file.Int32(), file.Int32(), file.Int32(), file.Int32()};
  }
};

/// A covered tile and its anchor, both counted within the kingdom.
struct BlockReference {
  static constexpr size_t Size = 8;
  int16_t X, Y, XRef, YRef;

  static BlockReference Read(BlockReader& file) {
    return {file.Int16(), file.Int16(), file.Int16(), file.Int16()};
  }
};
