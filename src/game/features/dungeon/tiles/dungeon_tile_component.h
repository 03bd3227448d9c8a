// For components of a tile's template that need to know the tile.
#pragma once

class ITile;

class IDungeonTileComponent {
 public:
  virtual ~IDungeonTileComponent() = default;
  /// The tile is hidden, and its object kept for another one.
  virtual void Reset() = 0;
  /// Whenever the tile is shown, and when its contents have changed.
  virtual void SetData(ITile* tile) = 0;
};
