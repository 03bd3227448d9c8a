// ConfigRequireContent: what a level needs and what it brings.
#pragma once

#include "data/config_requirements.h"
#include "framework/ui/base_component.h"
#include "framework/ui/kit/part_list.h"
#include "game/features/buildings/construction/construction_lists.h"

class ResearchReward : public BaseComponent {
 public:
  using Self = ResearchReward;
  void OnFeedData(const DataObject& data) override;  // an IConfigReward
  static void Describe(WindowDescription<Self>& part);

 private:
  Ref<PartList> _rows;
};

class ConfigRequireContent : public AttributeHelper {
 public:
  using Self = ConfigRequireContent;
  /// Called when a row has led the player to a building.
  Delegate<void()> OnCloseHandler;

  void SetData(const IConfigRequireAndReward& data);
  void Release() override;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnGoToBuildingHandler(int32_t i_building_type, int32_t level);

  Ref<ConstructionRequire> _requires;
  Ref<ResearchReward> _rewards;
};
