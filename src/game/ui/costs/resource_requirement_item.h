// ResourceRequirementItem: the resources that an action needs, beside what the player has of each.
#pragma once

#include <cstdint>
#include <vector>

#include "framework/ui/attribute_helper.h"
#include "framework/ui/ui_button.h"
#include "game/ui/costs/shows_needs.h"
#include "game/ui/widgets/template_creator.h"

/// One resource; a click leads to more of it.
class ResourceRequirementSubItem : public AttributeHelper, public ShowsNeeds {
 public:
  using Self = ResourceRequirementSubItem;

  // Set by SetData and read again on a click and by UpdateRequirement, so it must go on naming the
  // resource that the row shows.
  int32_t ResourceInternalId = 0;
  // The owned amount as last passed to SetData; it does not follow the stock by itself.
  int64_t CurrentCount = 0;

  void SetData(int32_t resourceInteralId, int64_t currentCount, int64_t needCount);
  static void Describe(WindowDescription<Self>& part);

 private:
  void GetMoreRes();

  Ref<engine::Image> _imageResourceIcon;
  Ref<engine::Text> _textResourceCount;
  Ref<engine::Image> _addIcon;
  // Null until the first SetData, which uses that to attach the click handler once.
  Ref<UIButton> _getMoreResBtn;
};

// Owns the rows through its creator. Equal ids are not merged: adding one resource twice gives two
// rows.
class ResourceRequirementItem : public AttributeHelper {
 public:
  using Self = ResourceRequirementItem;

  void AddRequirement(int32_t resourceInternalId, int64_t currentCount, int64_t needCount);
  // Redraws a row under the id it already has, so SetData must have run on it before, as
  // AddRequirement sees to.
  void UpdateRequirement(ResourceRequirementSubItem& row, int64_t currentCount, int64_t needCount) {
    row.SetData(row.ResourceInternalId, currentCount, needCount);
  }
  void ClearAllRequirement();
  const std::vector<Ref<ResourceRequirementSubItem>>& AllResourceItem() const {
    return _allResourceItem.AllCreated();
  }

  void Bind() override;
  static void Describe(WindowDescription<Self>& part);

 private:
  // The pattern that the creator copies; bound by Bind before the first row is made.
  Ref<ResourceRequirementSubItem> _resourceItemTemplate;
  TemplateCreator<ResourceRequirementSubItem> _allResourceItem;
};
