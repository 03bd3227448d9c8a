// ResearchItemRenderer: a research group as a node of its tree. While the group is researched, it shows the
// time.
#pragma once

#include "engine/animation/tween.h"
#include "framework/ui/kit/window.h"
#include "game/ui/topology/topology_ui.h"

/// It is fed the group's id.
class ResearchItemRenderer : public Part<int32_t>, public ITopologyNode {
 public:
  using Self = ResearchItemRenderer;
  static void Describe(WindowDescription<Self>& part);

  void Refresh() override;
  void ShowLevel(bool isShown);
  void ShowName(bool isShown);
  /// Taps open nothing from now on.
  void StopViewDetail() { _stopViewDetail = true; }
  void StopShowProgress() { _showProgress = false; }
  void Release() override;

  // What the tree view asks.
  int32_t Row() const override;
  TopologyNodeData* Node() const override { return _node; }
  void SetNode(TopologyNodeData* node) override { _node = node; }
  bool IsLock() const override;
  bool IsLock(int32_t parent) const override;
  bool IsThrough(int32_t parent) const override;
  void Active() override { SetLocked(false); }
  void Freeze() override { SetLocked(true); }
  void SetPosition(engine::Vector3 position) override { Place().SetLocalPosition(position); }
  engine::Vector3 GetPosition() const override { return Place().LocalPosition(); }

 private:
  void OnFeed(const int32_t& groupId) override;
  void SetLocked(bool isLocked);
  void SetRunning(bool isRunning);
  void RefreshTime();
  void OnClick();

  Ref<engine::Button> _button;
  Ref<engine::Image> _status;
  Ref<engine::Image> _outerRing;
  Ref<engine::Image> _innerRing;
  Ref<engine::Image> _icon;
  Ref<engine::Image> _lock;
  Ref<engine::Text> _tier;
  Ref<engine::Text> _level;
  Ref<engine::Text> _name;
  Ref<engine::Slider> _progress;
  Ref<engine::Text> _time;
  std::array<engine::Tween, 3> _animation;
  TopologyNodeData* _node = nullptr;
  bool _isRunning = false;
  bool _stopViewDetail = false;
  bool _showProgress = true;
};
