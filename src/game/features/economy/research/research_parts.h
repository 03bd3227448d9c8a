// What the research windows are made of.
#pragma once

#include <cstdint>
#include <string>

#include "data/config_requirements.h"
#include "engine/animation/tween.h"
#include "engine/ui/widgets_fwd.h"
#include "framework/core/ticker.h"
#include "framework/ui/base_component.h"
#include "framework/ui/reused_component_pool.h"
#include "game/features/buildings/construction/construction_lists.h"
#include "game/ui/topology/topology_ui.h"

// Declares the pieces that the research windows are put together from: a tree node, a category
// entry, a suggested research, and a panel of what a level needs and brings. Windows push content
// in through OnFeedData or, for the panel, SetData. The node serves two kinds of host: a topology
// tree, which attaches a TopologyNodeData to it, and a window about one group, which feeds it a
// bare group id and switches some of its behaviour off first.
class ResearchGroupConfigCell;

/// A group as a node of its tree. While the group is researched, it shows the time.
class ResearchItemRenderer : public BaseComponent, public ITopologyNode, public ITicker {
 public:
  using Self = ResearchItemRenderer;
  void OnFeedData(const DataObject& data) override;  // the group's id
  void Release() override;
  // Windows such as ResearchDetailMediator already call Release when they close, and destruction
  // calls it again, so Release has to stand being run twice.
  void OnDestroy() override { Release(); }

  int32_t Row() const override;
  TopologyNodeData* Node() const override { return _node; }
  void SetNode(TopologyNodeData* node) override { _node = node; }
  void Refresh() override;
  bool IsLock() const override;
  bool IsLock(int32_t parent) const override;
  bool IsThrough(int32_t parent) const override;
  void Active() override;
  void Freeze() override;
  void SetPosition(engine::Vector3 position) override;
  engine::Vector3 GetPosition() const override;
  // The elapsed time goes unused; a tick merely prompts RefreshTime.
  void Tick(float) override { RefreshTime(); }

  void ShowLevel(bool isShown);
  void ShowName(bool isShown);
  // Neither this flag nor the one of StopShowProgress has a setter that turns it back, so the
  // choice stays with the node. ResearchingMediator sets both before it feeds the node.
  void StopViewDetail() { _stopViewDetail = true; }
  void StopShowProgress() { _showProgress = false; }
  static void Describe(WindowDescription<Self>& part);

 private:
  void RefreshTime();
  void SetTicking(bool isTicking);
  void OnClick();

  Ref<engine::Button> _button;
  Ref<engine::Image> _icon;
  Ref<engine::Text> _tier;
  Ref<engine::Text> _level;
  Ref<engine::Text> _name;
  Ref<engine::SceneObject> _research;
  Ref<engine::Slider> _progress;
  Ref<engine::Text> _time;
  int32_t _groupId = 0;
  // Null until SetNode is called. The windows about one group feed the renderer without ever
  // setting a node.
  TopologyNodeData* _node = nullptr;
  bool _isTicking = false;
  bool _stopViewDetail = false;
  bool _showProgress = true;
};

/// One tree on the main page.
class ResearchCategory : public BaseComponent {
 public:
  using Self = ResearchCategory;
  struct CategoryData {
    std::string Title;
    std::string Desc;
    std::string Image;
    // Filled from the tree's Position in the config; the main window compares it with the TreeId
    // of a ResearchEvent.
    int32_t Tree = 0;
  };

  void OnFeedData(const DataObject& data) override;
  void Refresh();
  int32_t Tree() const { return _data.Tree; }
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnClick();

  Ref<engine::Button> _button;
  Ref<engine::Image> _icon;
  Ref<engine::Text> _title;
  Ref<engine::Text> _desc;
  Ref<engine::Image> _status;  // shown while one of its groups is researched
  CategoryData _data;
};

/// A research that the player should do next.
class ResearchRecommendItem : public BaseComponent {
 public:
  using Self = ResearchRecommendItem;
  void OnFeedData(const DataObject& data) override;  // a ResearchMainConfigCell
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnClick();

  Ref<engine::Button> _button;
  Ref<engine::Image> _icon;
  Ref<engine::Text> _name;
  Ref<engine::Text> _type;
  Ref<engine::Text> _level;
  int32_t _groupId = 0;
};

/// What a level brings.
class ResearchReward : public BaseComponent {
 public:
  using Self = ResearchReward;
  void OnFeedData(const DataObject& data) override;  // an IConfigReward
  static void Describe(WindowDescription<Self>& part);

 private:
  Ref<PartList> _rows;
};

/// What a level needs and brings.
class ConfigRequireContent : public AttributeHelper {
 public:
  using Self = ConfigRequireContent;
  // Set by ResearchDetailMediator to close itself, so the panel can dismiss its window without
  // knowing the type.
  Delegate<void()> OnCloseHandler;

  void SetData(const IConfigRequireAndReward& data);
  void Release() override;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnGoToBuildingHandler(int32_t i_building_type, int32_t level);

  Ref<ConstructionRequire> _requires;
  Ref<ResearchReward> _rewards;
};
