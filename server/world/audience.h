// Audience: those to whom a row belongs or a command goes.
#pragma once

#include <compare>
#include <cstdint>

namespace server {

constexpr int TilesPerBlock = 50;
constexpr int BlocksPerSide = 20;

/// The number of the map block in which a tile lies; the first is 1.
constexpr int BlockOf(int x, int y) {
  return y / TilesPerBlock * BlocksPerSide + x / TilesPerBlock + 1;
}

struct Audience {
  enum class Kind : uint8_t { Player, Alliance, Block, Kingdom };

  static Audience Player(int64_t uid) { return {Kind::Player, uid}; }
  static Audience Alliance(int64_t allianceId) { return {Kind::Alliance, allianceId}; }
  /// Whoever looks at this block of a kingdom's map.
  static Audience Block(int64_t kid, int block) { return {Kind::Block, kid, block}; }
  static Audience Tile(int64_t kid, int x, int y) { return Block(kid, BlockOf(x, y)); }
  static Audience Kingdom(int64_t kid) { return {Kind::Kingdom, kid}; }

  auto operator<=>(const Audience&) const = default;

  Kind kind = Kind::Player;
  int64_t id = 0;  // nobody belongs to player, alliance or kingdom 0
  int block = 0;
};

}  // namespace server
