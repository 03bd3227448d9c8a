// CityTile: one slot of the city. It keeps the view of what stands there in step with the player's buildings.
#pragma once

#include <memory>

#include "base/ref.h"
#include "framework/core/listeners.h"
#include "game/base/tile.h"

namespace engine {
class SceneObject;
class Transform;
}  // namespace engine
class CityTileClickEvent;
class CityTileEvent;
class CityTileView;
class RuralSlotConfigCell;

class CityTile : public BrimObject, public ITile {
 public:
  enum class Status { None = 0, Show = 1, Hide = 2 };
  static constexpr int32_t INVALID_TILE_ID = -1;
  static constexpr int32_t EMPTY_TILE_ID = 0;

  /// `root` is the slot's place in the city.
  static std::shared_ptr<CityTile> Create(engine::SceneObject& root);
  explicit CityTile(engine::SceneObject& root);

  void Release() override;
  /// A RuralSlotConfigCell.
  void SetData(const std::any& data) override;
  std::any GetData() const override { return _cell; }
  /// Makes the view anew.
  void Reset() override;

  virtual void Show();
  virtual void Hide();
  void ShowTileView();
  /// Makes another view when another building stands here.
  void UpdateCityTile();

  Status DisplayState() const { return _displayState; }
  const RuralSlotConfigCell* Slot() const { return _cell; }
  int32_t GetSlotId() const;
  engine::SceneObject* GetAttachRoot() const { return _root.Get(); }
  const std::shared_ptr<CityTileView>& GetView() const { return _tileView; }
  bool IsBlankTile() const { return _currentBuildingId == EMPTY_TILE_ID; }
  /// True when the slot's area is open.
  bool IsTileAvaliable() const;
  engine::Transform* GetBubbleTransform() const;

  /// Shows another building here for a while, without building it.
  void ShowPreviewTile(int32_t i_building_type, int32_t level);
  /// Once it has been ordered, it stays until the answer.
  void ResetToPreviousTile();

 private:
  void Listen();
  void OnTileAdded(const CityTileEvent& event);
  void OnTileDeleted(const CityTileEvent& event);
  void OnTilesModified();
  void OnTileClicked(const CityTileClickEvent& event);
  void OnHealJobChanged();
  /// False when the row is another player's or the slot's area is closed.
  bool TakeRow(const CityTileEvent& event);

  Listeners _listeners{this};
  std::shared_ptr<CityTileView> _tileView;
  const RuralSlotConfigCell* _cell = nullptr;
  Ref<engine::SceneObject> _root;
  int32_t _currentBuildingId = INVALID_TILE_ID;
  Status _displayState = Status::None;
};
