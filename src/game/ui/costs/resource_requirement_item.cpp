// Rows of needed resources.
#include "game/ui/costs/resource_requirement_item.h"

#include "data/config/resources.h"
#include "engine/ui/widgets.h"
#include "framework/core/n_logger.h"
#include "framework/ui/ui_events.h"
#include "framework/ui/window_description.h"
#include "game/base/resource_constant.h"
#include "game/ui/costs/resource_need.h"
#include "game/ui/sprite_helper.h"
#include "util/ui/brim_gui_utils.h"

// These parts build a list of resource rows. ResourceRequirementItem copies its template row for
// each AddRequirement call and hands the id and amounts to the copy's SetData, which draws them
// and keeps the id for later clicks. A click looks the resource up again by that id and opens the
// window for getting more, except for reservists. The caller supplies the owned amounts, so a row
// shows a changed stock only after another SetData.
REGISTER_PART(ResourceRequirementSubItem);
REGISTER_PART(ResourceRequirementItem);

namespace {

/// Reservists only come with time.
bool IsReservists(const ResourceMainConfigCell& resource) {
  return resource.Id == ResourceConstant::RESERVIST;
}

}  // namespace

void ResourceRequirementSubItem::Describe(WindowDescription<Self>& part) {
  part.Size(230, 52);
  part.Bind(FIELD(_imageResourceIcon), "p_icon_resource");
  part.Bind(FIELD(_textResourceCount), "p_text_resource");
  part.Bind(FIELD(_addIcon), "p_icon_add");
}

// The amounts are written before the config lookup, so an id without a row still shows its
// numbers, while its icon stays as it was.
void ResourceRequirementSubItem::SetData(int32_t resourceInteralId, int64_t currentCount, int64_t needCount) {
  Bind();
  // SetData runs again on each update of the row, so the handler is attached only once; otherwise
  // one click would open several windows.
  if (!_getMoreResBtn) {
    _getMoreResBtn = &Object().GetOrAdd<UIButton>();
    _getMoreResBtn->onClick.Clear();
    _getMoreResBtn->onClick.Add(To<&Self::GetMoreRes>(this));
  }
  ResourceInternalId = resourceInteralId;
  CurrentCount = currentCount;
  _textResourceCount->SetText(ResourceNeed::Text(currentCount, needCount, RoundOffType::ROUND_UP));
  const auto* resource = ConfigRefer::ResourceMainConfig().Find(ResourceInternalId);
  if (!resource) {
    return;
  }
  ShowSprite(_imageResourceIcon, resource->Icon);
  if (IsReservists(*resource)) {
    // Nothing in SetData turns the button or the plus sign on again. UpdateRequirement passes the
    // row's own id, so the choice stays right for it.
    _getMoreResBtn->SetEnabled(false);
    BrimUtils::SetVisible(_addIcon, false);
  }
}

void ResourceRequirementSubItem::GetMoreRes() {
  // The click event is raised even when the lookup below fails and no window opens.
  RaiseEvent(UIButtonClickEvent());
  const auto* resource = ConfigRefer::ResourceMainConfig().Find(ResourceInternalId);
  if (resource && !IsReservists(*resource)) {
    ResourceNeed::OpenGetMore(*resource);
  }
}

void ResourceRequirementItem::Describe(WindowDescription<Self>& part) {
  part.Size(0, 52);
  part.Bind(FIELD(_resourceItemTemplate), "p_resource_item");
}

void ResourceRequirementItem::Bind() {
  // Runs its body once: AddRequirement calls Bind for every row, and the template need be set only
  // the first time.
  if (!initialized) {
    AttributeHelper::Bind();
    // Must follow the base Bind, which fills _resourceItemTemplate.
    _allResourceItem.SetTemplate(_resourceItemTemplate);
  }
}

void ResourceRequirementItem::AddRequirement(int32_t resourceInternalId, int64_t currentCount,
                                             int64_t needCount) {
  NLogger::Log("AddRequirement({0})", resourceInternalId);
  Bind();  // it may lie in a group that has never been shown
  _allResourceItem.Create()->SetData(resourceInternalId, currentCount, needCount);
}

void ResourceRequirementItem::ClearAllRequirement() {
  _allResourceItem.DestoryAll();
  NLogger::Log("ClearAllRequirement");
}
