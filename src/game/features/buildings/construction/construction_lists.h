// ConstructionRequire: what a level of a building or a research still needs, row by row, with ways to get it.
// ConstructionReward: what a building's level brings.
#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "data/config_requirements.h"
#include "engine/ui/widgets_fwd.h"
#include "framework/ui/base_component.h"
#include "framework/ui/kit/part_list.h"
#include "game/ui/base_icon.h"
#include "game/ui/costs/shows_needs.h"

struct ConstructionRequireComponentData {
  std::string image;
  std::string name;  // of the thing that the icon shows; perhaps before the description
  std::string description;
  std::string tips;  // told when the icon is touched
  bool isConditionSatisfied = false;
  bool canGetMore = true;  // whether an unmet row has its button
  std::string btnText;
  Delegate<void()> callBack;
  std::shared_ptr<BaseIcon::BaseIconData> ui_tips;  // the thing that the icon stands for
};

class ConstructionRequireComponent : public BaseComponent {
 public:
  using Self = ConstructionRequireComponent;
  void OnFeedData(const DataObject& data) override;
  void Release() override;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnBtnClick();
  void OnIconClick();

  Ref<engine::Image> icon;
  Ref<engine::Text> lblName;
  Ref<engine::Text> lblDesc;
  Ref<engine::SceneObject> greenTickGo;
  Ref<engine::SceneObject> redCrossGo;
  Ref<engine::Button> getMoreBtn;
  Ref<engine::Text> getMoreText;
  std::shared_ptr<ConstructionRequireComponentData> _componentData;
};

class ConstructionRequire : public BaseComponent, public ShowsNeeds {
 public:
  using Self = ConstructionRequire;

  /// Leads to a building that must grow first.
  Delegate<void(int32_t buildingType, int32_t level)> OnGoToBuildingAction;
  /// Whether the level may be started. Lacking resources don't count: diamonds can pay for them.
  bool IsButtonAvaliable = false;

  void OnFeedData(const DataObject& data) override;  // an IConfigRequire
  void Release() override;
  static void Describe(WindowDescription<Self>& part);

 private:
  using Row = ConstructionRequireComponentData;

  void UpdateUI(const IConfigRequire& level);
  void AddRow(std::shared_ptr<Row> row);
  void AddBuildQueue();
  // Each tells whether everything of its kind is there.
  bool AddResearchQueue();
  bool AddBuildings(const IConfigRequire& level);
  bool AddResearches(const IConfigRequire& level);
  void AddShopItems(const IConfigRequire& level);
  bool AddItems(const IConfigRequire& level);
  void AddResources(const IConfigRequire& level);

  Ref<PartList> _rows;
};

struct ConstructionRewardComponentData {
  std::string imagePath;
  std::string rewardName;
  int32_t rewardAmount = 0;
};

class ConstructionRewardComponent : public BaseComponent {
 public:
  using Self = ConstructionRewardComponent;
  void OnFeedData(const DataObject& data) override;
  void Release() override;
  static void Describe(WindowDescription<Self>& part);

 private:
  Ref<engine::Image> _icon;
  Ref<engine::Text> _rewardName;
  Ref<engine::Text> _rewardAmount;
};

class ConstructionReward : public BaseComponent {
 public:
  using Self = ConstructionReward;
  void OnFeedData(const DataObject& data) override;  // a BuildingsConfigCell
  static void Describe(WindowDescription<Self>& part);

 private:
  Ref<PartList> _rows;
};
