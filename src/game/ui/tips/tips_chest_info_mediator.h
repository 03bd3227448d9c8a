// TipsChestInfoMediator: what a chest may contain, and how likely it is.
#pragma once

#include <vector>

#include "framework/ui/ui_mediator.h"
#include "game/ui/base_icon.h"

// Declares the window that lists a chest's possible drops and the row it repeats. The window
// copies its template row under items_root, feeds it a drop cell and sets its background.
class DropMainConfigCell;

class TipsChestInfoItem : public BaseComponent {
 public:
  using Self = TipsChestInfoItem;
  void OnFeedData(const DataObject& data) override;  // a DropMainConfigCell
  void UpdateUI(const DropMainConfigCell& drop);
  /// Every second row has a background.
  void SetColor(int index);
  static void Describe(WindowDescription<Self>& part);

 private:
  Ref<engine::Transform> cell_root;
  Ref<engine::Text> item_count;
  Ref<engine::Text> item_describe;
  Ref<engine::Image> item_bg;
  // Empty until the first feed, which creates it under cell_root.
  Ref<BaseIcon> icon;
};

class TipsChestInfoMediator : public UIMediator {
 public:
  using Self = TipsChestInfoMediator;
  class Parameter : public UIParameter {
   public:
    // Must name an item of the chest type, or the window closes itself.
    int32_t ItemID = 0;
  };

  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>& parameter) override;
  static void Describe(WindowDescription<Self>& window);

 private:
  void GenerateChestList(const std::vector<DropMainConfigCell*>& drops);
  // Returns a new visible row that has no data yet; the caller feeds it.
  TipsChestInfoItem& GenerateChestSinge();

  Ref<engine::Text> title_content;
  Ref<engine::Text> title_chest;
  Ref<engine::Button> close_button;
  Ref<engine::Transform> items_root;
  // Source of the copies; it must lie outside items_root, whose children are destroyed.
  Ref<TipsChestInfoItem> chest_template;
};
