// GemDetailPanel: a chip, what it gives now and on its next level, and the experience that this level asks
// for. A tap on the next level shows that chip.
#pragma once

#include "framework/ui/kit/part_list.h"
#include "framework/ui/kit/window.h"
#include "game/ui/icons/icon_of.h"

class ItemHeader;
class LordGemMainConfigCell;

class GemDetailPanel : public BaseComponent {
 public:
  using Self = GemDetailPanel;
  static void Describe(WindowDescription<Self>& part);

  void Show(const LordGemMainConfigCell& gem, const IconOf::Data& icon);

 private:
  void UpdateFocusItemBenefit(const LordGemMainConfigCell& gem);
  void UpdateUpGradeItem(const LordGemMainConfigCell& gem);
  void OnNextLevelClicked();

  const LordGemMainConfigCell* _next = nullptr;  // none after the highest level

  Ref<ItemHeader> _item;
  Ref<PartList> benefit_root_current;
  Ref<PartList> benefit_root_next;
  Ref<engine::Text> benefit_content_value_next;  // says that there is no next level
  Ref<PartList> upgrade_root;
};
