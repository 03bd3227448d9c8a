// NpcStoreItemRenderer: one slot of the market stall. It is fed with the slot's index.
#pragma once

#include "game/ui/kit.h"

class BaseIcon;
class NpcStoreConfigCell;

class NpcStoreItemRenderer : public Part<int32_t> {
 public:
  using Self = NpcStoreItemRenderer;
  static void Describe(WindowDescription<Self>& part);

  int32_t Index() const { return Item(); }
  /// Slides out, and comes back in with the slot's new goods.
  void Exit(float delay);
  bool IsFinished() const { return _finish; }

 private:
  void OnFeed(const int32_t& index) override;
  void SetEffect(int32_t level);
  void Enter();
  void OnBuyClick();

  Ref<engine::RectTransform> _card;
  Ref<engine::Image> _effect;
  Ref<BaseIcon> _icon;
  Ref<engine::Text> _name;
  Ref<engine::Text> _count;
  Ref<engine::SceneObject> _premiumTag;
  Ref<engine::Text> _oldPrice;
  Ref<engine::Button> _buyButton;
  Ref<PriceTag> _price;

  bool _finish = true;
};
