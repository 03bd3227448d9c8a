// The research building: its trees, one tree, one group, and a group's benefits by level.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "framework/core/event_manager.h"
#include "framework/core/ticker.h"
#include "framework/ui/reused_component_pool.h"
#include "framework/ui/ui_mediator.h"
#include "framework/ui/window_description.h"
#include "game/features/city/window_parameters.h"
#include "game/ui/topology/topology_ui.h"

// Declares the windows of the research building, from the list of trees down to the benefits of a
// single group. The windows about one group share a parameter that carries just the group id, and
// read the rest from the module and config. Widgets are held as Ref members that the static
// Describe binds before OnOpen uses them. Two of the windows tick to show a countdown, and three
// react to research events or to job and city changes through private handlers.
class CityExtDatabaseCell;
class ConfigRequireContent;
class ResearchCategory;
class ResearchItemRenderer;
class ResearchRecommendItem;

/// What the windows about one group take.
class ResearchGroupParameter : public UIMediator::UIParameter {
 public:
  // Stays 0 if the caller sets nothing, the same value that the windows fall back to when they get
  // no fitting parameter.
  int32_t GroupId = 0;
};

// Lists the trees and, beside them, either the running research or what to do next. The ticker is
// registered for as long as the window is open, and RefreshTime itself skips the ticks that have
// nothing to show.
class ResearchMainMediator : public UIMediator, public ISecondTicker {
 public:
  using Self = ResearchMainMediator;
  using Parameter = BuildingTileParameter;

  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>& parameter) override;
  void Tick(float) override { RefreshTime(); }
  static void Describe(WindowDescription<Self>& window);

 private:
  void RefreshResearching();
  void RefreshTime();
  void OnResearchChanged(const IEvent& event);
  void OnCancelClicked();
  void OnSpeedUpClicked();

  Ref<engine::SceneObject> _grid;
  Ref<ResearchCategory> _categoryTemplate;
  Ref<engine::SceneObject> _research;  // while something is researched
  Ref<engine::Text> _name;
  Ref<engine::Slider> _progress;
  Ref<engine::Text> _time;
  Ref<engine::Button> _cancel;
  Ref<engine::Button> _speedUp;
  Ref<engine::Text> _price;
  Ref<engine::SceneObject> _suggestions;
  Ref<ResearchRecommendItem> _first;
  Ref<ResearchRecommendItem> _second;
  Ref<engine::SceneObject> _limitHint;
  // Keeps its items between openings; OnOpen resets and refills it.
  ReusedComponentPool<ResearchCategory> _categories;
};

// Draws one tree and forwards the changed group's id to it. The tree lives from OnOpen to OnClose.
class ResearchMediator : public UIMediator {
 public:
  using Self = ResearchMediator;

  class Parameter : public UIParameter {
   public:
    // Matched against the position of a tree in the config. A caller that sets just the title gets
    // tree 1.
    int32_t TreeId = 1;
    std::string Title;
  };

  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>& parameter) override;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnResearchChanged(const IEvent& event);

  Ref<engine::Text> _title;
  Ref<engine::SceneObject> _container;
  // Owned by the window and null while no tree is shown, so handlers have to check it.
  std::unique_ptr<TopologyUI> _tree;
};

/// A group whose next level can be started.
class ResearchDetailMediator : public UIMediator {
 public:
  using Self = ResearchDetailMediator;
  using Parameter = ResearchGroupParameter;

  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>& parameter) override;
  static void Describe(WindowDescription<Self>& window);

 private:
  void UpdateUI();
  void Refresh();
  // Shared end of both ways to begin: false for the timed research, true for the instant one paid
  // with diamonds.
  void Start(bool isInstant);
  void OnResearchClicked();
  void OnInstantClicked();
  void OnInfoClicked();
  // Does not look at which job was deleted; any deletion redraws the window, as it may have freed
  // the research queue.
  void OnJobDeleted(const IEvent&) { UpdateUI(); }
  void OnCityChanged(const std::shared_ptr<CityExtDatabaseCell>&) { UpdateUI(); }

  Ref<engine::Text> _name;
  Ref<ResearchItemRenderer> _node;
  Ref<engine::Text> _desc;
  Ref<engine::Text> _current;
  Ref<engine::Text> _next;
  Ref<ConfigRequireContent> _panel;
  Ref<engine::Text> _time;
  Ref<engine::Button> _researchButton;
  Ref<engine::Button> _instantButton;
  Ref<engine::Text> _price;
  // Set once in OnOpen; UpdateUI and the click handlers rely on it afterwards.
  int32_t _groupId = 0;
};

/// A group that is researched now, or that has nothing left to research.
class ResearchingMediator : public UIMediator, public ISecondTicker {
 public:
  using Self = ResearchingMediator;
  using Parameter = ResearchGroupParameter;

  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>& parameter) override;
  void Tick(float) override { RefreshTime(); }
  static void Describe(WindowDescription<Self>& window);

 private:
  void RefreshTime();
  // Closes on a change to any group, because the choice between the running and idle area is made
  // just once, in OnOpen.
  void OnResearchChanged(const IEvent&) { CloseSelf(); }
  void OnCancelClicked();
  void OnInstantClicked();
  void OnInfoClicked();

  Ref<engine::Text> _name;
  Ref<ResearchItemRenderer> _node;
  Ref<engine::Text> _desc;
  Ref<engine::Text> _current;
  Ref<engine::Text> _next;
  Ref<engine::SceneObject> _running;
  Ref<engine::Slider> _progress;
  Ref<engine::Text> _time;
  Ref<engine::Button> _cancel;
  Ref<engine::Button> _instant;
  Ref<engine::Text> _price;
  Ref<engine::SceneObject> _idle;
  int32_t _groupId = 0;
};

// One level in the benefit list: its number, its benefit and a mark if it is the current one.
class ResearchBonusItem : public BaseComponent {
 public:
  using Self = ResearchBonusItem;
  // Holds finished texts, so the row needs no access to the config or the module.
  struct Data {
    std::string level;
    std::string value;
    bool isCurrent = false;
  };
  void OnFeedData(const DataObject& data) override;
  static void Describe(WindowDescription<Self>& part);

 private:
  Ref<engine::Text> _level;
  Ref<engine::Text> _value;
  Ref<engine::Image> _currentMark;
};

// Lists the benefit of a group level by level.
class ResearchBonusMediator : public UIMediator {
 public:
  using Self = ResearchBonusMediator;
  using Parameter = ResearchGroupParameter;

  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  // Nothing to undo: OnOpen adds no listener and no ticker.
  void OnClose(const std::shared_ptr<UIParameter>&) override {}
  static void Describe(WindowDescription<Self>& window);

 private:
  Ref<engine::Text> _title;
  Ref<engine::Text> _column;
  Ref<ResearchBonusItem> _rowTemplate;
  ReusedComponentPool<ResearchBonusItem> _rows;
};
