// Loads and shows the templates of slots.
#include "game/features/city/views/city_tile_view.h"

#include "data/config/rural.h"
#include "engine/scene/component_type.h"
#include "engine/scene/transform.h"
#include "game/features/city/city_tile.h"
#include "game/features/city/city_utils.h"
#include "game/features/city/interactive_trigger.h"
#include "util/sprites/sprite_manager.h"

// Runs the life of a slot's template. Create asks the pool for the real template and, if that must
// be synced first, for a placeholder too; both answers pass through OnAssetLoaded to TakeInstance,
// which swaps the new object in and shows it unless the tile is hidden. Release gives the object
// back and cancels what is still loading, after which Create works again.
REGISTER_COMPONENT(CityTileViewPreload);

using CityUtils::CityPool;

namespace {

void Cancel(std::shared_ptr<GameObjectRequest>& request) {
  if (request) {
    // The flag goes first, because dropping this pointer alone would tell nothing to others that
    // share the request.
    request->cancel = true;
    request = nullptr;
  }
}

}  // namespace

void CityTileView::SetTile(ITile* tile) {
  // A tile of another kind becomes null here; SlotId then answers 0, and the other getters answer
  // null.
  _tile = dynamic_cast<CityTile*>(tile);
}
ITile* CityTileView::GetTile() const {
  return _tile;
}
engine::SceneObject* CityTileView::GetAttachRoot() const {
  return _tile ? _tile->GetAttachRoot() : nullptr;
}
int32_t CityTileView::SlotId() const {
  return _tile ? _tile->GetSlotId() : 0;
}

const RuralSlotTypeConfigCell* CityTileView::SlotType() const {
  return _tile && _tile->Slot() ? _tile->Slot()->SlotType2Cell() : nullptr;
}

engine::Transform* CityTileView::AttachPlace() const {
  engine::SceneObject* root = GetAttachRoot();
  return root ? &root->Place() : nullptr;
}

void CityTileView::Create() {
  // A pending real request blocks a second Create even after its placeholder has arrived and
  // cleared isCreating.
  if (isCreating || _request || _instance) {
    return;
  }
  isCreating = true;
  GenerateOnDemand();
  OnCreate();
}

void CityTileView::GenerateOnDemand() {
  const std::string prefab = GetTilePrafab();
  _request = Request(prefab, false);
  if (SpriteManager::Instance().NeedSync(prefab)) {
    _preRequest = Request(GetDefaultTilePrefab(), true);
  }
}

std::shared_ptr<GameObjectRequest> CityTileView::Request(const std::string& prefab, bool isPlaceholder) {
  const auto onLoaded = [this, isPlaceholder](engine::SceneObject* go, const std::any& userData) {
    (isPlaceholder ? _preRequest : _request) = nullptr;
    OnAssetLoaded(go, userData);
  };
  return CityPool().Create(prefab, GetTileParent(), GameObjectRequestCallback::While(this, onLoaded), {},
                           CaculateLoadPriority(), false);
}

void CityTileView::OnAssetLoaded(engine::SceneObject* go, const std::any&) {
  // Cleared on failure as well, so a failed load does not block a later Create.
  isCreating = false;
  if (go == nullptr) {
    return;
  }
  go->Place().SetLocalPosition(GetPosition());
  CityUtils::UpdateZOrder(go->Place());
  InteractiveTrigger::SetReceiver(go, *this);
  // Only an instance marked as a placeholder may be replaced. If the real template arrives first,
  // _instance has no marker and the late placeholder goes back to the pool.
  if (_instance && _instance->Get<CityTileViewPreload>() == nullptr) {
    CityPool().Destroy(go);  // a placeholder that comes after the real one
  } else {
    TakeInstance(*go);
  }
}

void CityTileView::TakeInstance(engine::SceneObject& go) {
  CityPool().Destroy(std::exchange(_instance, &go).Get());
  if (displayMode == DisplayMode::NotReady) {
    displayMode = DisplayMode::Normal;
  }
  if (_tile->DisplayState() == CityTile::Status::Hide) {
    go.SetActive(false);  // the player has left meanwhile; the slot shows it when he is back
  } else {
    Show();
  }
}

void CityTileView::Show() {
  // When the real template takes over from a visible placeholder, isVisible is still true, so
  // OnShow does not run a second time.
  if (!isVisible && _instance) {
    _instance->SetActive(true);
    isVisible = true;
    OnShow();
  }
}

void CityTileView::Hide() {
  if (_instance) {
    _instance->SetActive(false);
    isVisible = false;
    OnHide();
  }
}

void CityTileView::Release() {
  CityPool().Destroy(_instance.Get());
  _instance = nullptr;
  Cancel(_request);
  Cancel(_preRequest);
  isCreating = false;
  isVisible = false;  // what is created next is shown like the first
  // Runs even if the view was hidden before, so overrides must bear a repeated call. _instance is
  // already null by now.
  OnHide();
  OnDestory();
}

void CityTileView::Reset() {
  Release();
  Create();
}
