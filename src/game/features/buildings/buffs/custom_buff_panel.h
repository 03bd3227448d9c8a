// CityBuffCustomPanel: the buffs that the player has set up, and the button that starts them together.
#pragma once

#include <vector>

#include "game/features/buildings/buffs/city_buff_module.h"
#include "game/ui/kit.h"

class CityBuffCustomPanel : public BaseComponent {
 public:
  using Self = CityBuffCustomPanel;
  static void Describe(WindowDescription<Self>& panel);

  void Refresh();

 private:
  void OnBound() override;
  void OnChanged();
  void FollowShield();
  void PlanPurchase();
  void ShowList();
  void ShowButtons();
  void OnConfigureClick();
  void OnUseBuffClick();
  void OnActiveClick();
  std::vector<int64_t> Jobs() const;
  void UseBuffs(int64_t confirmedPrice, const std::vector<int64_t>& confirmedJobs);

  CustomBuffState _state = CustomBuffState::None;
  int64_t _costValue = 0;
  std::vector<int32_t> _itemIds;  // to take from the bag
  std::vector<int32_t> _shopIds;  // offers to buy first
  bool _canRaiseShield = true;
  bool _isWithoutShield = false;  // the preset has one that can't be raised now

  Ref<TableView> _tableView;
  Ref<engine::SceneObject> _empty;
  Ref<engine::Text> _hintText;
  Ref<engine::Text> _noShieldHint;
  Ref<engine::Button> _customBtn;
  Ref<engine::Button> _useBtn;
  Ref<engine::Button> _buyAndUseBtn;
  Ref<PriceTag> _price;
  Ref<engine::Button> _activeBtn;
};
