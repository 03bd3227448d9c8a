// Tiles of the city and of the kingdom map, and what shows them.
#pragma once

#include <any>

class ITile {
 public:
  virtual ~ITile() = default;
  /// Data of another kind than the tile's own counts as none.
  virtual void SetData(const std::any& data) = 0;
  virtual std::any GetData() const = 0;
  virtual void Reset() = 0;
};

class ITileView {
 public:
  virtual ~ITileView() = default;
  /// A tile of another kind than the view's own counts as none.
  virtual void SetTile(ITile* tile) = 0;
  virtual ITile* GetTile() const = 0;
};
