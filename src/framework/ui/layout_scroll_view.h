// LayoutScrollView: elements in a layout group inside a scroll view, with arrows that show where there is
// more. New windows use TableView.
#pragma once

#include "framework/ui/base_component.h"

namespace Brimwork {

class BaseLayoutScrollElement : public BaseComponent {
 public:
  /// Only keeps the data; elements override it to show them.
  void FeedData(const DataObject& data) override { __data = data; }
  bool IsUseData(const DataObject& data) const { return data.Identity() == __data.Identity(); }

 protected:
  DataObject __data;
};

class LayoutScrollView : public BaseComponent {
 public:
  using Self = LayoutScrollView;
  static constexpr float UBOUND = 0.9999f;

  void SetTemplate(Ref<engine::SceneObject> elementTemplate) { _template = elementTemplate; }
  void AddData(const DataObject& data);
  void RemoveData(const DataObject& data);
  void UpdateData(const DataObject& data);
  void Clear();
  void ResetPosition();

  void Bind() override;
  void FeedData(const DataObject&) override {}
  void Release() override;
  void OnLateFrame() override;
  static void Describe(WindowDescription<Self>& part);

 private:
  /// The active child whose element shows the data; null when there is none.
  BaseLayoutScrollElement* Find(const DataObject& data) const;
  void OnScroll(engine::Vector2 position) { UpdateArrows(position); }
  void UpdateArrows(const engine::Vector2& position);

  Ref<engine::SceneObject> childHome;
  Ref<engine::SceneObject> _template;
  Ref<engine::ScrollView> p_scroll_view;
  Ref<engine::SceneObject> _leftArrow;
  Ref<engine::SceneObject> _rightArrow;
  bool isHorizontal = false;
  engine::Vector2 scrollViewSize{0};
  engine::Vector2 _contentSize{0};  // when the arrows were last set
};

}  // namespace Brimwork
