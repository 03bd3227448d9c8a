// MonsterRewardItem: one thing that a victory may bring, with its name.
#pragma once

#include "game/ui/kit.h"

class BaseIcon;

/// An item with its count, or a sprite and a name.
struct MonsterReward {
  std::string sprite;
  std::string name;
  int32_t itemId = 0;
  int64_t count = 0;  // 0 isn't shown
};

class MonsterRewardItem : public Part<MonsterReward> {
 public:
  using Self = MonsterRewardItem;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnFeed(const MonsterReward& reward) override;

  Ref<engine::Image> _itemIcon;
  Ref<BaseIcon> _baseIcon;
  Ref<engine::Text> _itemName;
};
