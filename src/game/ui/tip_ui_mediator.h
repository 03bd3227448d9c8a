// TipUIMediator: tips that are built of components. TipsBuilder makes the column.
#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "framework/ui/ui_mediator.h"
#include "game/ui/tips_module.h"

class TipsBuilder {
 public:
  explicit TipsBuilder(engine::Transform& root) : _root(&root) {}

  void BuildComponents(const std::vector<std::shared_ptr<BaseTipComponentData>>& records);
  void BuildComponent(const std::shared_ptr<BaseTipComponentData>& data);

  /// Empty for an unknown template.
  static std::string_view GetAssetByTemplate(std::string_view name);
  /// Adds the component that shows such records; null for an unknown template.
  static BaseComponent* AddComponent(engine::SceneObject& object, std::string_view name);

 private:
  Ref<engine::Transform> _root;
};

class TipUIMediator : public UIMediator {
 public:
  using Self = TipUIMediator;
  class Parameter : public UIParameter {
   public:
    Ref<engine::RectTransform> target;
    std::vector<std::shared_ptr<BaseTipComponentData>> tipsData;
  };

  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>& parameter) override;
  static void Describe(WindowDescription<Self>& window);

 private:
  Ref<engine::RectTransform> _content;
  Ref<engine::RectTransform> _root;
  Ref<engine::RectTransform> _backRooTransform;
  Ref<engine::RectTransform> _contentSpace;
  Ref<engine::RectTransform> _scroll;
  std::unique_ptr<TipsBuilder> _builder;
  std::vector<Ref<engine::RectTransform>> RunParentList;
};
