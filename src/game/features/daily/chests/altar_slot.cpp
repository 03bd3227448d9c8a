// The circle is a clip; the place itself only moves behind the altar and before it again.
#include "game/features/daily/chests/altar_slot.h"

#include <cmath>

#include "data/config/items.h"
#include "data/config/lottery.h"
#include "engine/animation/animator.h"
#include "framework/assets/asset_manager.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/daily/chests/parameters.h"
#include "game/ui/icons/icon_of.h"

// Shows one place of the altar's circle and keeps it at the right depth while it goes round.
// OnFeed fills the icon and starts the clip at the given offset; from then on FollowCircle reads
// the clip's time every frame and ChangeQuarter changes the parent or the order among siblings. A
// tap opens the choice for the group that was fed.
REGISTER_PART(ChooseAnimaitonItem);

namespace {

constexpr const char* CircleClip = PrefabPathConstant::VFX_UI_ALTAR_ITEM;

}  // namespace

void ChooseAnimaitonItem::Describe(WindowDescription<Self>& part) {
  Pane slot = part.Size(112, 112).Stack().Name("p_btn_slot").Grow().OnClick(&Self::OnButtonClick);
  slot.Image(BIND(slot_unequipped, "p_slot_unequipped"), "sp_icon_altar_slot")
      .Size(112, 112)
      .At(Edge::Middle, {0, 0});
  slot.Image(BIND(icon_plus), "sp_icon_altar_plus").Size(44, 44).At(Edge::Middle, {0, 0});
  slot.Part(BIND(baseicon, "p_slot_equipped")).Size(92, 92).At(Edge::Middle, {0, 0});
}

void ChooseAnimaitonItem::OnFeed(const ChooseAnimationData& data) {
  const ItemlistConfigCell* item = data.configCell ? data.configCell->Item2Cell() : nullptr;
  if (item != nullptr) {
    const auto icon = IconOf::Item(item->InternalId, data.configCell->Quantity);
    icon->UiTipsType = BaseIcon::BaseIconData::UITipsType::None;
    baseicon->FeedData(icon);
  }
  SetBaseActive(true);
  animator = &Object().GetOrAdd<engine::Animator>();
  animator->SetController(AssetManager::Instance().LoadAnimationController(CircleClip));
  // Sets the depth before the first frame. An offset of 1 gives quarter 4, which equals the
  // initial _NUM, so such a place stays where it is until FollowCircle runs.
  ChangeQuarter(data.bengin_offset);
  animator->Play(CircleClip, 0, data.bengin_offset);
  Listen().EveryFrame(&Self::FollowCircle);
}

void ChooseAnimaitonItem::SetBaseActive(bool isActive) {
  // The fed data decides between icon and plus; isActive false hides both, and the empty slot with
  // them.
  const bool isPicked = Item().configCell != nullptr;
  SetVisible(slot_unequipped, isActive);
  SetVisible(icon_plus, isActive && !isPicked);
  SetVisible(baseicon, isActive && isPicked);
}

void ChooseAnimaitonItem::FollowCircle() {
  const float time = animator->NormalizedTime();
  // The whole part of the time counts finished rounds: 2.3 is 0.3 of the third round.
  ChangeQuarter(time - std::floor(time));
}

/// What is behind the altar lies under another root than what is before it.
void ChooseAnimaitonItem::ChangeQuarter(float share) {
  constexpr float anim_cycle_offset = 0.25f;
  // The cast cuts off the fraction: a share of 0.6 gives 2.4 and so Back.
  const auto quarter = static_cast<animCycle>(share / anim_cycle_offset);
  // Stores the new quarter and compares the old one in a single step, so the place is moved on a
  // change of quarter and not every frame.
  if (std::exchange(current_cycle, quarter) == quarter) {
    return;
  }
  auto& place = BaseComponent::Place();
  // Front has no branch: a place that comes from Left is already under the left root and stays
  // there.
  if (quarter == animCycle::Right) {
    place.SetParent(Item().right_root.Get(), false);
    place.SetAsLastSibling();
  } else if (quarter == animCycle::Back) {
    place.SetAsFirstSibling();
  } else if (quarter == animCycle::Left) {
    place.SetParent(Item().left_root.Get(), false);
    place.SetAsFirstSibling();
  }
}

void ChooseAnimaitonItem::OnButtonClick() {
  Open<ChooseChestSelectUIMediator>({.group_id = Item().group_id});
}
