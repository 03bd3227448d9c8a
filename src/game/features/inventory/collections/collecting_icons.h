// The icons of the collection's windows: pieces, the costs of a combination, and rewards.
#pragma once

#include <vector>

#include "data/config/records.h"
#include "framework/ui/kit/part_list.h"
#include "framework/ui/kit/window.h"
#include "game/features/inventory/collections/parameters.h"
#include "game/ui/icons/icon_of.h"

class HudPriorityPoint;

namespace CollectingIcons {

/// With a lock while the piece is locked, and grey until it is collected.
IconOf::Data Piece(IconOf::Data icon);
/// With their counts and names.
std::vector<IconOf::Data> Rewards(const std::vector<Reward>& rewards);

}  // namespace CollectingIcons

/// An icon with a red point while its piece can be unlocked or collected. It follows the player's collection.
class CollectingBaseIconItem : public ListCell<BaseIcon::BaseIconData> {
 public:
  using Self = CollectingBaseIconItem;
  static constexpr float Side = 112;
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnFeed(const BaseIcon::BaseIconData&) override;
  void SetBaseIcon();

  Ref<BaseIcon> _icon;
  Ref<HudPriorityPoint> _point;
};

/// An icon with room for its name below it.
class CollectingNamedIconItem : public ListCell<BaseIcon::BaseIconData> {
 public:
  using Self = CollectingNamedIconItem;
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnFeed(const BaseIcon::BaseIconData&) override { Item().SetIcon(*_icon); }

  Ref<BaseIcon> _icon;
};

/// The pieces that a combination costs, owned against needed. It is fed the combination's id, and follows the
/// bag.
class CollectingCostList : public Part<int32_t> {
 public:
  using Self = CollectingCostList;
  static void Describe(WindowDescription<Self>& part);

  void Release() override;

 private:
  void OnFeed(const int32_t& i_combine) override;
  void Draw();

  Ref<PartList> _icons;
};

/// A combination with its name, its costs and the way to its exchange.
class CollectingDetailCollectedItem : public ListCell<CollectingExchangeParameter> {
 public:
  using Self = CollectingDetailCollectedItem;
  static void Describe(WindowDescription<Self>& row);

  void Release() override;

 protected:
  void OnFeed(const CollectingExchangeParameter& combination) override;

 private:
  void buttonExchangeCallBack() { Open<CollectingExchangeUIMediator>(Item()); }

  Ref<engine::Text> _name;
  Ref<CollectingCostList> _costs;
};

/// The same below an unfolded group, with a yellow point while it can be exchanged.
class CollectingSuitGroupItem : public CollectingDetailCollectedItem {
 public:
  using Self = CollectingSuitGroupItem;
  static void Describe(WindowDescription<Self>& row);

 private:
  void OnFeed(const CollectingExchangeParameter& combination) override;
  void ShowPoint();

  Ref<HudPriorityPoint> _point;
};
