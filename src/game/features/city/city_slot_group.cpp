// Shows and hides the cover of an area as the player's city record changes.
#include "game/features/city/city_slot_group.h"

#include "data/config/rural.h"
#include "game/base/event_constant.h"
#include "game/features/city/city_slot_group_view.h"
#include "net/requests/city.h"

// Ties one area of the city to its cover: the area holds the config row and the subscriptions, the
// view holds the objects in the scene. Subscriptions run from Show until Hide or Release, so a
// hidden area misses changes and the view looks at the status afresh on the next Show. SetData has
// to come first, because the view dereferences the row.
CitySlotGroup::CitySlotGroup(engine::SceneObject& root) : _view(std::make_shared<CitySlotGroupView>(root)) {
  _view->SetTile(this);
}

void CitySlotGroup::SetData(const std::any& data) {
  const auto* cell = std::any_cast<const RuralSlotGroupConfigCell*>(&data);
  _cell = cell ? *cell : nullptr;
}

int32_t CitySlotGroup::GroupId() const {
  return _cell ? _cell->InternalId : 0;
}
engine::Transform* CitySlotGroup::GetAttachRoot() const {
  return _view->GetAttachRoot();
}

void CitySlotGroup::Show() {
  _listeners.Event(EventConstant::CITY_EXT_CHANGED, &CitySlotGroup::OnCityExtChanged);
  _listeners.Success<CityBlockCanUnlockParameter>(&CitySlotGroup::OnCanUnlock);
  _view->Show();
}

void CitySlotGroup::Hide() {
  _listeners.End();
  _view->Hide();
}

void CitySlotGroup::Release() {
  _listeners.End();
  _view->Release();
}

void CitySlotGroup::Destory() {
  _view->PlayDestoryAnimation();
  Release();
}

void CitySlotGroup::OnCityExtChanged() {
  _view->UpdateView();
}

// An answer may belong to another area's request. The sender that travelled with it is the view
// that asked, so comparing pointers leaves the other clouds alone.
void CitySlotGroup::OnCanUnlock(const BaseServiceResponse& response) {
  const auto* asker = response.UserDataAs<std::shared_ptr<CitySlotGroupView>>();
  if (asker && *asker == _view) {
    _view->PlayCloudClearVfx();
  }
}
