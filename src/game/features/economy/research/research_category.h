// ResearchCategory: the card of one research tree.
#pragma once

#include "engine/animation/tween.h"
#include "framework/ui/kit/window.h"
#include "game/features/economy/research/research_module.h"

class ResearchCategory : public Part<ResearchCategoryData> {
 public:
  using Self = ResearchCategory;
  using CategoryData = ResearchCategoryData;
  static void Describe(WindowDescription<Self>& part);

  /// Marks the tree in which something is researched.
  void Refresh();
  int32_t Tree() const { return Item().Tree; }
  void Release() override;

 private:
  void OnFeed(const CategoryData& category) override;
  void OnClick();

  Ref<engine::Image> _icon;
  Ref<engine::Text> _title;
  Ref<engine::Text> _desc;
  Ref<engine::Image> _status;
  engine::Tween _fade;
};
