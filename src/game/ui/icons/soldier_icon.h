// SoldierIcon: a kind of troops with its tier, and how many there are.
#pragma once

#include <string>

#include "framework/ui/base_component.h"
#include "game/ui/icons/unit_info.h"

class SoldierIcon : public BaseComponent {
 public:
  using Self = SoldierIcon;
  static constexpr const char* Prefab = "child_troop_standard_s";

  void OnFeedData(const DataObject& data) override;  // a SoldierInfo
  void SetLevel(int level);
  void SetSoldierIcon(const std::string& icon);
  /// None at all hides the count.
  void SetCount(int64_t count);
  void SetCount(const std::string& text) { SetTroopCountText(text); }
  void SetTroopCountText(const std::string& text);
  void Release() override;
  static void Describe(WindowDescription<Self>& part);

 private:
  Ref<engine::Image> soldierAvatar;
  Ref<engine::Text> soldierLevel;
  Ref<engine::SceneObject> troopCount;
  Ref<engine::Text> troopCountText;
  Ref<engine::Text> soldierName;
};
