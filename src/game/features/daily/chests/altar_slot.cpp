// The circle is seen from a little above: what is far away is higher and smaller.
#include "game/features/daily/chests/altar_slot.h"

#include <cmath>
#include <numbers>

#include "data/config/lottery.h"
#include "game/features/daily/chests/parameters.h"
#include "game/ui/icons/icon_of.h"

REGISTER_PART(ChooseAnimaitonItem);

void ChooseAnimaitonItem::Describe(WindowDescription<Self>& part) {
  Pane slot = part.Size(112, 112).Stack().Name("p_btn_slot").Grow().OnClick(&Self::OnButtonClick);
  slot.Image(BIND(slot_unequipped, "p_slot_unequipped"), "sp_icon_altar_slot")
      .Size(112, 112)
      .At(Edge::Middle, {0, 0});
  slot.Image(BIND(icon_plus), "sp_icon_altar_plus").Size(44, 44).At(Edge::Middle, {0, 0});
  slot.Part(BIND(baseicon, "p_slot_equipped")).Size(92, 92).At(Edge::Middle, {0, 0});
}

void ChooseAnimaitonItem::OnFeed(const ChooseAnimaitonData& data) {
  if (data.configCell != nullptr) {
    const auto icon = IconOf::Item(data.configCell->Item, data.configCell->Quantity);
    icon->UiTipsType = BaseIcon::BaseIconData::UITipsType::None;
    baseicon->FeedData(icon);
  }
  SetBaseActive(true);
  Place(data.bengin_offset);
}

void ChooseAnimaitonItem::SetBaseActive(bool isActive) {
  const bool isPicked = Item().configCell != nullptr;
  SetVisible(slot_unequipped, isActive);
  SetVisible(icon_plus, isActive && !isPicked);
  SetVisible(baseicon, isActive && isPicked);
}

void ChooseAnimaitonItem::Move(float seconds) {
  constexpr float SecondsOfCircle = 12;
  Place(_share + seconds / SecondsOfCircle);
}

void ChooseAnimaitonItem::Place(float share) {
  constexpr float RadiusX = 210;
  constexpr float RadiusY = 70;
  constexpr float Nearness = 0.16f;  // what is nearest is larger by that share, what is farthest smaller
  _share = share - std::floor(share);
  ChangeQuarter(static_cast<animCycle>(_share * 4));
  const float angle = _share * 2 * std::numbers::pi_v<float>;
  auto& place = BaseComponent::Place();
  place.SetLocalPosition({RadiusX * std::sin(angle), -RadiusY * std::cos(angle), 0});
  place.SetLocalScale(engine::Vector3(1 + Nearness * std::cos(angle)));
}

void ChooseAnimaitonItem::ChangeQuarter(animCycle quarter) {
  if (std::exchange(current_cycle, quarter) == quarter) {
    return;
  }
  auto& place = BaseComponent::Place();
  const bool isBehind = quarter == animCycle::Right || quarter == animCycle::Back;
  place.SetParent((isBehind ? Item().right_root : Item().left_root).Get(), false);
  if (quarter == animCycle::Right || quarter == animCycle::Front) {
    place.SetAsLastSibling();
  } else {
    place.SetAsFirstSibling();
  }
}

void ChooseAnimaitonItem::OnButtonClick() {
  Open<ChooseChestSelectUIMediator>({.group_id = Item().group_id});
}
