// CitySlotGroup: a lockable area of the city. While it isn't open, its view covers the slots with trees and
// clouds.
#pragma once

#include <memory>

#include "base/ref.h"
#include "framework/core/listeners.h"
#include "game/base/tile.h"

namespace engine {
class SceneObject;
class Transform;
}  // namespace engine
class CitySlotGroupView;
class RuralSlotGroupConfigCell;

class CitySlotGroup : public BrimObject, public ITile {
 public:
  /// `root` is the area's place in the city.
  explicit CitySlotGroup(engine::SceneObject& root);

  void Release() override;
  /// Clears the cover away, with its effect.
  void Destory();
  /// A RuralSlotGroupConfigCell.
  void SetData(const std::any& data) override;
  std::any GetData() const override { return _cell; }
  void Reset() override {}
  virtual void Show();
  virtual void Hide();

  const RuralSlotGroupConfigCell* Area() const { return _cell; }
  int32_t GroupId() const;
  engine::Transform* GetAttachRoot() const;

 private:
  void OnCityExtChanged();
  void OnCanUnlock(const BaseServiceResponse& response);

  Listeners _listeners{this};
  const RuralSlotGroupConfigCell* _cell = nullptr;
  std::shared_ptr<CitySlotGroupView> _view;
};
