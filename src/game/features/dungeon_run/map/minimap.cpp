// The two windows onto the dungeon's map.
#include "game/features/dungeon_run/map/minimap.h"

#include "engine/camera/camera.h"
#include "engine/input/input.h"
#include "engine/ui/event_trigger.h"
#include "game/base/event_constant.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/dungeon/exploration/dungeon_mediator.h"
#include "game/features/dungeon_run/map/minimap_system.h"

// Shows the maze through two cameras of one BeastDungeonMinimapSystem, in a small map and in this
// popup. Show has the system created, and OnSystemCreated connects it to the grid, the mediator
// and the small picture; until then it is null and each use checks for that. A click on the small
// map opens the popup with what Map returns, and a tap in the popup becomes a click on the ground.
// Camera and image share a texture, so both must let go of it at the end.
class BeastDungeonMinimapUIMeidator : public Window<DungeonMiniMapParameter> {
 public:
  using Self = BeastDungeonMinimapUIMeidator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const DungeonMiniMapParameter& given) override;
  void OnClose() override;
  void OnRenderImageClick();

  Ref<engine::RawImage> _renderImage;
  Ref<engine::Button> _imageButton;
  Ref<PartList> _layout;
};

REGISTER_PART(BeastDungeonMinimap);
REGISTER_WINDOW(BeastDungeonMinimapUIMeidator);

std::shared_ptr<engine::TargetTexture> ShowCameraOn(engine::Camera& camera, engine::RawImage& image) {
  const engine::Vector2 size = engine::RectOf(image.Object())->Size();
  // Fractions are cut off and each side is at least 1, so an image of 199.6 by 0 gets a picture of
  // 199 by 1 instead of an empty one.
  const auto picture = std::make_shared<engine::TargetTexture>(std::max(1, static_cast<int>(size.x)),
                                                               std::max(1, static_cast<int>(size.y)));
  camera.target = picture;
  image.SetTexture(picture);
  image.SetColor(engine::Color::White());
  return picture;
}

void BeastDungeonMinimap::Describe(WindowDescription<Self>& part) {
  part.Size(220, 160);
  Pane frame = part.Stack(BIND(_minimapBtn, "p_mini_map_rt")).On("sp_panel_dark").Grow();
  frame.OnClick(&Self::OnMinimapClick).Slot(BIND(_renderImage)).Size(200, 140).At(Edge::Middle, {0, 0});
}

void BeastDungeonMinimap::Show(const std::shared_ptr<DungeonMediator>& mediator) {
  Bind();
  _mediator = mediator;
  // Hidden until there is a camera to fill it, which also covers a system that fails to load.
  SetVisible(_renderImage, false);
  _helper.CreateGameObject("beast_dungeon_minimap_system",
                           Weakly<engine::SceneObject*>(this, &Self::OnSystemCreated));
}

void BeastDungeonMinimap::OnSystemCreated(engine::SceneObject* system) {
  _minimap = system ? system->Get<BeastDungeonMinimapSystem>() : nullptr;
  if (!_minimap) {
    return;
  }
  SetVisible(_renderImage, true);
  // SetGrid has to come first, because it binds the cameras that the next calls use.
  _minimap->SetGrid(_mediator->DungeonGrid());
  _minimap->SetDungeonMediator(_mediator);
  ShowCameraOn(_minimap->RenderCamera(), *_renderImage);
  // The part may have been hidden, or the following switched, while the system was loading. Those
  // calls could not reach it then, so both states are applied now.
  DrawWhileSeen();
  UpdateViewport();
}

void BeastDungeonMinimap::DrawWhileSeen() {
  if (_minimap) {
    _minimap->RenderCamera().SetEnabled(IsActiveAndEnabled());
  }
}

void BeastDungeonMinimap::SetIsFollowCamera(bool isFollowing) {
  _followCamera = isFollowing;
  UpdateViewport();
}

void BeastDungeonMinimap::UpdateViewport() {
  if (_minimap) {
    _followCamera ? _minimap->HideViewport() : _minimap->ShowViewport();
  }
}

void BeastDungeonMinimap::OnMinimapClick() {
  // The id is kept so that Release can close the popup. A click before the system has loaded
  // passes a null one, and the popup then closes itself in OnOpen.
  _bigMapUIId = Open<BeastDungeonMinimapUIMeidator>(Map());
}

DungeonMiniMapParameter BeastDungeonMinimap::Map() const {
  return {.mediator = _mediator, .minimapSystem = _minimap};
}

void BeastDungeonMinimap::ExploreRoom(int32_t roomIndex, bool openBigMap) {
  if (_minimap) {
    _minimap->AddOpenRoom(roomIndex);
    if (openBigMap) {
      ShowFind();
    }
  }
}

void BeastDungeonMinimap::FindRoomByType(DungeonRoomType roomType) {
  // No message while loading, since nothing has been searched yet.
  if (!_minimap) {
    return;
  }
  // FindRoom has already opened and lit the room when it returns true; what remains is to show the
  // map.
  if (_minimap->FindRoom(roomType)) {
    ShowFind();
  } else {
    Toast("dungeon_no_chest_left");
  }
}

/// Over a fight the big map would only be in the way.
void BeastDungeonMinimap::ShowFind() {
  if (!DungeonMediator::IsInBattle()) {
    _mediator->WhenFree(Weakly(this, &BeastDungeonMinimap::OnMinimapClick));
  }
}

void BeastDungeonMinimap::Release() {
  BaseComponent::Release();
  // Cancelled first, so that no system arrives after the part has been released.
  _helper.CancelAllCreate();
  if (_renderImage) {
    _renderImage->SetTexture(nullptr);
  }
  if (_minimap) {
    _minimap->RenderCamera().target = nullptr;
    _minimap->Release();
    GameObjectCreateHelper::DestoryGameObject(&_minimap->Object());
    _minimap = nullptr;
  }
  // The id is set to zero before closing, so a second Release closes nothing.
  if (const int bigMap = std::exchange(_bigMapUIId, 0); bigMap != 0) {
    UIManager::Instance().Close(bigMap);
  }
  _mediator = nullptr;
}

void BeastDungeonMinimapUIMeidator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_map").Size(1060, 640).Scene("BeastDungeonScene").Sample([] {
    return UIManager::Instance().UIRoot()->GetInChildren<BeastDungeonMinimap>(true)->Map();
  });
  Pane row = window.Row();
  Pane frame = row.Stack(BIND(_imageButton, "p_renderImage")).On("sp_panel_dark").Grow();
  frame.With<engine::EventTrigger>();  // so that a drag over it is no click
  frame.OnClick(&Self::OnRenderImageClick).Slot(BIND(_renderImage)).Size(744, 494).At(Edge::Middle, {0, 0});
  row.Card().Size(220, 0).Repeat<MinimapIconCell>(BIND(_layout, "p_icons"));
}

void BeastDungeonMinimapUIMeidator::OnOpen(const DungeonMiniMapParameter& given) {
  if (!given.minimapSystem || !given.mediator) {
    return CloseSelf();
  }
  // This camera is switched off by SetDungeonMediator and by OnClose, so it draws only while the
  // popup is open.
  engine::Camera& camera = given.minimapSystem->RenderCameraBig();
  ShowCameraOn(camera, *_renderImage);
  camera.SetEnabled(true);
  _layout->SetItems(BeastDungeonMinimapSystem::IconConfigList());
  given.minimapSystem->UpdateBigCamera();
  // The closing is scheduled and not done inside the event's own handler.
  Listen().Event(EventConstant::BEAST_DUNGEON_BATTLE_START,
                 [this] { Listen().After(0, [this] { CloseSelf(); }); });
}

void BeastDungeonMinimapUIMeidator::OnClose() {
  _renderImage->SetTexture(nullptr);
  // The system is null when OnOpen gave up at once, and closing still comes through here.
  if (const auto& system = Given().minimapSystem) {
    system->RenderCameraBig().target = nullptr;
    system->RenderCameraBig().SetEnabled(false);
  }
}

/// A tap on the map is a tap on the ground below it.
void BeastDungeonMinimapUIMeidator::OnRenderImageClick() {
  const engine::Vector3 pointer =
      UIManager::Instance().UICamera()->ScreenToWorld(engine::Vector3(engine::Input::PointerPosition(), 0));
  const engine::RectTransform& image = *engine::RectOf(_renderImage->Object());
  // Turns the local point into a share of the image from 0 to 1, as ViewportRay takes it. With the
  // pivot in the middle of a 744 by 494 image, the minimum is (-372, -247), so a tap at (0, 0)
  // gives (0.5, 0.5).
  const engine::Vector2 point =
      (engine::Vector2(image.ToLocal(pointer)) - image.GetRect().Min()) / image.Size();
  const engine::Ray ray = Given().minimapSystem->RenderCameraBig().ViewportRay(point);
  // A ray that misses the ground yields no distance; then the popup closes without a click.
  if (const auto distance = engine::Plane().Raycast(ray)) {
    Given().mediator->SimulateScreenClick(ray.At(*distance));
  }
  CloseSelf();
}
