// TipsBuilder: makes a column of components from the records of tips.
#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "game/ui/tips_module.h"

class TipsBuilder {
 public:
  explicit TipsBuilder(engine::Transform& root) : _root(&root) {}

  void BuildComponents(const std::vector<std::shared_ptr<BaseTipComponentData>>& records);
  /// A record that nothing can show is logged and left out.
  void BuildComponent(const std::shared_ptr<BaseTipComponentData>& data);

  /// Empty for an unknown template.
  static std::string_view GetAssetByTemplate(std::string_view name);
  /// Adds the component that shows such records; null for an unknown template.
  static BaseComponent* AddComponent(engine::SceneObject& object, std::string_view name);

 private:
  Ref<engine::Transform> _root;
};
