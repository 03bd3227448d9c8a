// EquipmentGemInfoComponent: a slot for a chip, as the information about a piece shows it.
#pragma once

#include <cstdint>
#include <string>

#include "framework/assets/visual_effect.h"
#include "framework/ui/kit/part_list.h"
#include "framework/ui/kit/tab_pages.h"
#include "framework/ui/kit/window.h"

struct EquipmentGemInfoData {
  int32_t i_gem_item = -1;   // the chip in it; -1 for none
  std::string i_gem_type;    // the Id of the slot's type
  int32_t i_equipment = -1;  // the piece, when the player owns it
  int32_t i_slot = -1;       // from 1 on
};

class EquipmentGemInfoComponent : public Part<EquipmentGemInfoData> {
 public:
  using Self = EquipmentGemInfoComponent;
  using Data = EquipmentGemInfoData;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnFeed(const Data& data) override;
  void UpdateHave(const class LordGemMainConfigCell& gem);
  void UpdateHaveNo();
  void PlayEffect(bool add);
  void OnHaveNoButtonCallBack();
  void OnHaveButtonCallBack();

  Ref<engine::Button> have_button;
  Ref<engine::Image> gem_icon;
  Ref<engine::Text> have_level;
  Ref<engine::Text> have_name;
  Ref<PartList> benefits;
  Ref<engine::Button> have_no_button;
  Ref<StateSwitch> have_no_icon;
  Ref<engine::Text> have_no_tips;
  Ref<engine::Image> icon_plus;
  Ref<engine::SceneObject> have_no_red_dot;
  EffectCreater _effect;
};
