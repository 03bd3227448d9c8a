// HeroPreviewComponent: the hero that a window is about, with his name and level.
#pragma once

#include "game/ui/kit.h"

class BaseHeroicItemData;
class HeroicHandbookItemData;
class HeroSkeletonController;
class SkeletonPreview;

class HeroPreviewComponent : public BaseComponent {
 public:
  using Self = HeroPreviewComponent;
  static constexpr const char* ICON_EMPTY = "character_hero_unknown";

  /// A hero, a chip, an entry of the handbook, or nothing.
  void OnFeedData(const DataObject& data) override;
  /// Shows the hero's new level.
  void UpdateInfo(const BaseHeroicItemData& hero);
  void PlayClickAnimation();
  void Release() override;
  static void Describe(WindowDescription<Self>& part);

 private:
  void UpdateUI(const BaseHeroicItemData& item);
  void UpdateHandbookUI(const HeroicHandbookItemData& handbook);
  void UpdateEmptyUi();

  Ref<SkeletonPreview> _preview;
  Ref<HeroSkeletonController> _heroSkeletonController;
  Ref<engine::Text> _textName;
  Ref<engine::Text> _textLevel;
  Ref<engine::SceneObject> _namePanelGroup;
};
