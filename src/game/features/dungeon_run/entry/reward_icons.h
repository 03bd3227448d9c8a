// BeastDungeonRewardItemRenderer: something that the dungeon may bring, by its icon and its name.
#pragma once

#include "game/ui/base_icon.h"
#include "game/ui/kit.h"

class BeastDungeonRewardItemRenderer : public Part<int32_t> {
 public:
  using Self = BeastDungeonRewardItemRenderer;
  static void Describe(WindowDescription<Self>& part);

 private:
  /// An item of the dungeon, an ordinary one or a resource.
  void OnFeed(const int32_t& itemId) override;

  Ref<BaseIcon> _baseIcon;
};
