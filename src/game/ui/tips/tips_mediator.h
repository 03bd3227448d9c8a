// TipsMediator: the tips of an item. Its rows flow into columns no higher than the screen.
#pragma once

#include <vector>

#include "framework/ui/ui_mediator.h"
#include "game/ui/tips/tips_rows.h"
#include "game/ui/tips_module.h"

class TipsMediator : public UIMediator {
 public:
  using Self = TipsMediator;
  using Parameter = TipsParameter;
  using BenefitTop = TipsParameter::BenefitTop;

  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>& parameter) override;
  /// Goes with the widget that was touched.
  void OnLateFrame() override;
  void CloseSelf();
  static void Describe(WindowDescription<Self>& window);

 private:
  bool IsTargetShown() const;
  void AnalyzeItemData();
  void OpenHead();
  void OpenLevels();
  void OpenBenefits();
  void OpenWays();
  void OpenRow(TipsContentItemBase& row, const DataObject& data);
  /// A row whose height is that of its text.
  void OpenText(TipsSingeTextContentItem& row, const std::string& text);
  template <class T>
  void OpenCopy(const Ref<T>& row, typename T::Data data);
  void OpenTitle(const char* key);
  /// The column in which content that reaches down to `height` belongs.
  engine::Transform* GetRunParent(float height);
  void ChestButtonPressed();

  static constexpr int kColorGroup = 102;

  Ref<engine::Transform> template_root;  // where closed rows wait
  Ref<engine::RectTransform> content_root;
  Ref<engine::RectTransform> tipsRowRoot;  // copied for each column
  Ref<TipsContentItemBase> top_info_bg;
  Ref<TipsSingeIconItem> top_info_normal;
  Ref<TipsTwoIconItem> top_info_forgeable;
  Ref<TipsSingeTextContentItem> equipment_requirement;
  Ref<TipsSingeTextContentItem> item_discription;
  Ref<TipsContentItemBase> chest_info;
  Ref<engine::Button> chest_info_button;
  Ref<TipsSingeTextContentItem> common_title;
  Ref<TipsBenefitContentItem> benefit_value_item;
  Ref<TipsSingeTextContentItem> getaway_item;
  Ref<TipsBenefitTopContentItem> benefit_top_item;
  Ref<TipsSingeTextContentItem> benefit_top_item_title;
  Ref<engine::RectTransform> content_space;

  std::vector<Ref<TipsContentItemBase>> NeedDestoryItems;
  std::vector<Ref<engine::RectTransform>> RunParentList;
  int32_t parameter_itemid = 0;
  std::shared_ptr<TipsParameter> cacheParameter;
  float _height = 0;   // of all rows so far, one below the other
  float _spacing = 0;  // between them
};
