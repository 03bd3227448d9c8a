// Small pictures of what a building's level opens: a resource, a research, something to trade.
#pragma once

#include <cstdint>

#include "engine/ui/widgets_fwd.h"
#include "framework/ui/base_component.h"

class BaseIcon;
class ResearchGroupConfigCell;
class ResourceMainConfigCell;

class BuildingResourceAvatar : public BaseComponent {
 public:
  using Self = BuildingResourceAvatar;
  void OnFeedData(const DataObject& data) override;  // a ResourceMainConfigCell
  void Release() override;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnIconClick();

  Ref<engine::Image> resourceIcon;
  Ref<engine::Text> resourceLv;
  Ref<engine::Text> resourceName;
  const ResourceMainConfigCell* _resource = nullptr;
};

class BuildingTechnologyAvatar : public BaseComponent {
 public:
  using Self = BuildingTechnologyAvatar;
  void OnFeedData(const DataObject& data) override;  // a ResearchGroupConfigCell
  static void Describe(WindowDescription<Self>& part);

 private:
  Ref<engine::Image> technologyIcon;
  Ref<engine::Text> technologyName;
};

class BuildingTradePostAvatar : public BaseComponent {
 public:
  using Self = BuildingTradePostAvatar;
  void OnFeedData(const DataObject& data) override;  // the id of something that can be traded
  void Release() override;
  static void Describe(WindowDescription<Self>& part);

 private:
  Ref<engine::RectTransform> _iconRoot;
  Ref<BaseIcon> _baseIcon;
};
