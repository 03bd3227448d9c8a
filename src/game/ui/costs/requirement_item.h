// RequirementItem: one line of a cost, owned against needed, with a way to get more. It keeps itself current.
//
//   card.Repeat<RequirementItem>(BIND(_costs));
//   _costs->SetItems(RequirementItem::Of(cost));
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "framework/ui/kit/tab_pages.h"
#include "game/base/amounts.h"
#include "game/ui/costs/shows_needs.h"
#include "game/ui/widgets/advanced_component.h"

class BaseIcon;

class RequirementItem : public AdvancedComponent, public ShowsNeeds {
 public:
  using Self = RequirementItem;
  struct Data {
    int32_t ItemID = 0;
    int64_t Value = 0;  // what is needed
    bool IsResource = false;
    bool NoneGetMore = false;  // only for information: no mark, no colour, no button
  };
  static std::vector<Data> Of(const Amounts& cost, bool noneGetMore = false);
  static void Describe(WindowDescription<Self>& row);

  void OnFeedData(const DataObject& data) override;
  void SetItemData();
  void OnShow() override;
  void OnHide() override { Listen().End(); }

  engine::Color enough_color{0.16f, 0.47f, 0.08f};
  engine::Color not_enough_color{0.85f, 0.08f, 0.04f};

 protected:
  virtual void SetButton();
  virtual void OnOperiationPressed();
  void OpenResourceOffers() const;
  /// Opens the item's normal offer of the shop, if it has one.
  void OpenItemOffer() const;

  std::shared_ptr<const Data> operationData;
  bool isCanQuickBuyOrIapPakcage = true;
  Ref<engine::Button> operationButton;

 private:
  int64_t Owned() const;
  void SetIcon();

  Ref<BaseIcon> baseIcon;
  Ref<engine::Text> _name;
  Ref<engine::Text> content;
  Ref<StateSwitch> wrong;
};

/// The same for the views of forged items: its button knows packages and special shops, and is orange for a
/// package.
class RequirementItemComponent : public RequirementItem {
 public:
  using Self = RequirementItemComponent;
  static void Describe(WindowDescription<Self>& row);

  void OnFeedData(const DataObject& data) override;

 private:
  static bool CanQuickBuyOrIapPackage(int32_t id);
  void SetButton() override;
  void OnOperiationPressed() override;

  Ref<engine::Button> operationOrangeButton;
};
