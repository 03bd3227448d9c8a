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
  struct Purchase {
    int64_t cost = 0;
    std::vector<int32_t> items;    // to take from the bag
    std::vector<int32_t> shops;    // offers to buy first
    bool isWithoutShield = false;  // the preset has one that can't be raised now
  };

  void OnBound() override;
  void OnChanged();
  void FollowShield();
  static Purchase Plan(bool mayRaiseShield);
  void ShowList();
  void ShowButtons();
  void OnConfigureClick();
  void OnUseBuffClick();
  void OnActiveClick();
  std::vector<int64_t> Jobs() const;
  void UseBuffs(const Purchase& confirmed, const std::vector<int64_t>& confirmedJobs);

  CustomBuffState _state = CustomBuffState::None;
  Purchase _purchase;
  bool _canRaiseShield = true;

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
