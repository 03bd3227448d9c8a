// The circle menu over a tile or a march of the kingdom map: its buttons in a half circle, and a bar that tells what
// lies there.
#pragma once

#include "game/ui/scene/touch_circle_window.h"
#include "util/coordinate.h"

class KingdomCamera;
class MapTile;
class MarchDatabaseCell;

class KingdomTouchCircleUIMediator : public TouchCircleUIMediator {
 public:
  using Self = KingdomTouchCircleUIMediator;
  enum class CircleMode { TILE = 0, TROOP = 1 };

  class KingdomTouchCircleUIParameter : public TouchCircleUIParameter {
   public:
    CircleMode circleMode = CircleMode::TILE;
    Coordinate location;
    std::shared_ptr<MarchDatabaseCell> marchData;
    Delegate<void()> onClose;
  };

  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>& parameter) override;
  void OnLateFrame() override;
  /// Once a second: the resource that is left.
  void Tick(float delta) override;
  engine::Camera* GetActiveSceneCamera() override;

  static void Describe(WindowDescription<Self>& window);
  static void Describe(engine::ComponentDescription<Self>& type);

 protected:
  void AdjustLayout() override;

 private:
  void ShowTileUI();
  void ShowTroopUI();
  std::string GetMarchAction() const;
  void OnDestinationClick();

  Ref<engine::SceneObject> _objTileBar;
  Ref<engine::SceneObject> _objTroopBar;
  Ref<engine::SceneObject> _objResource;
  Ref<engine::Image> _imageResource;
  Ref<engine::Text> _textResourceValue;
  Ref<engine::Text> _textCoordinate;
  Ref<engine::Text> _textMarchAction;
  Ref<engine::Text> _textName;
  Ref<engine::Button> _textDestination;
  Ref<engine::Text> _plyaerName;

  // Settings of the template.
  float radius = 5;
  float showTime = 0.3f;  // seconds
  float gapTime = 0.05f;

  std::shared_ptr<KingdomTouchCircleUIParameter> _param;
};

using KingdomTouchCircleParameter = KingdomTouchCircleUIMediator::KingdomTouchCircleUIParameter;

/// Opens the menu for a tile; returns the window's runtime id.
int OpenKingdomTouchCircle(std::vector<std::shared_ptr<SceneUIButtonComponentData>> buttons, MapTile& tile);
