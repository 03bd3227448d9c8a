// Loads the cover of an area, and offers to open it.
#include "game/features/city/city_slot_group_view.h"

#include "data/city_constant.h"
#include "data/config/rural.h"
#include "engine/animation/tween.h"
#include "engine/render/sprite_renderer.h"
#include "engine/scene/transform.h"
#include "framework/core/event_manager.h"
#include "framework/core/n_logger.h"
#include "game/base/city_events.h"
#include "game/base/common_constant.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/city/city_module.h"
#include "game/features/city/city_slot_group.h"
#include "game/features/city/city_utils.h"
#include "game/features/city/interactive_trigger.h"
#include "game/features/city/window_parameters.h"
#include "game/features/guidance/tutorial/newbie_module.h"
#include "game/features/player/player_module.h"
#include "game/ui/messages.h"
#include "util/localization/i18n.h"

using CityConstant::SlotGroupStats;
using CityConstant::SlotGroupUnlock;

// Covers a closed area with trees and clouds loaded by area id, and turns a tap into an unlock
// window, a request or a hint. Status and unlock condition are asked for anew each time, and
// together they choose the cover. InitView builds it on Show, while UpdateView only adjusts what
// is already there. Loads end later than the call that began them, so their results are checked
// again on arrival. SetTile has to name the owning area before the view is shown or tapped.
CitySlotGroupView::CitySlotGroupView(engine::SceneObject& root) : _root(&root) {}

void CitySlotGroupView::SetTile(ITile* tile) {
  _slotGroup = dynamic_cast<CitySlotGroup*>(tile);
}
ITile* CitySlotGroupView::GetTile() const {
  return _slotGroup;
}
engine::Transform* CitySlotGroupView::GetAttachRoot() const {
  return _root ? &_root->Place() : nullptr;
}

SlotGroupStats CitySlotGroupView::Status() const {
  return CityUtils::AreaStatus(_slotGroup->GroupId());
}

SlotGroupUnlock CitySlotGroupView::UnlockType() const {
  // The row's number is cast unchecked; one that matches no known type ends in the default branch
  // of OpenUnlockWindow.
  return static_cast<SlotGroupUnlock>(_slotGroup->Area()->UnlockType);
}

bool CitySlotGroupView::IsUnlockConditionSatisfied() const {
  return ModuleRefer::CityModule().IsSlotGroupUnlockConditionSatisfied(_slotGroup->GroupId());
}

void CitySlotGroupView::Show() {
  InitView();
  if (_root) {
    _root->SetActive(true);
  }
}

// Covers that have loaded stay under the hidden root, so the next Show finds the trees and need
// not load them again. Only loads under way and the lock effect are dropped.
void CitySlotGroupView::Hide() {
  _helper.CancelAllCreate();
  _unlockItemEft.Destroy();
  if (_root) {
    _root->SetActive(false);
  }
}

void CitySlotGroupView::Release() {
  _helper.CancelAllCreate();
  RemoveCover(_treeGo);
  _unlockItemEft.Destroy();
  RemoveCover(_lockedCloudGo);
  RemoveCover(_unlockCloudGo);
}

// Locked gives trees and one cloud, the unlock cloud if the condition is met and the lock cloud if
// not. CanUnlock gives trees alone, with a lock effect on top when the area is opened with items.
void CitySlotGroupView::InitView() {
  const SlotGroupStats status = Status();
  const bool isSatisfied = IsUnlockConditionSatisfied();
  // The clouds of an earlier visit: the area may have come within reach meanwhile.
  RemoveCover(_lockedCloudGo);
  RemoveCover(_unlockCloudGo);
  if (status == SlotGroupStats::CanUnlock) {
    AddCover(_treeGo, TREE_PREFIX);
    if (UnlockType() == SlotGroupUnlock::Items) {
      AddLockTypeEffect(isSatisfied);
    }
  } else if (status == SlotGroupStats::Locked) {
    AddCover(_treeGo, TREE_PREFIX);
    if (isSatisfied) {
      AddCover(_unlockCloudGo, CLOUD_UNLOCK_PREFIX);
    } else {
      AddCover(_lockedCloudGo, CLOUD_LOCKED_PREFIX);
    }
  }
}

// Trees are not touched here, since InitView has asked for them. When an area goes from Locked to
// CanUnlock, its cloud isn't removed here either: PlayCloudClearVfx fades it out.
void CitySlotGroupView::UpdateView() {
  const SlotGroupStats status = Status();
  const bool isSatisfied = IsUnlockConditionSatisfied();
  if (status == SlotGroupStats::CanUnlock && UnlockType() == SlotGroupUnlock::Items) {
    AddLockTypeEffect(isSatisfied);
  } else if (status == SlotGroupStats::Locked && isSatisfied) {
    RemoveCover(_lockedCloudGo);
    AddCover(_unlockCloudGo, CLOUD_UNLOCK_PREFIX);
  }
}

// The callback keeps a reference to `cover` and writes to it after this call has returned, so pass
// a member of the view, not a local. The path is the prefix followed by the Id of the area's row.
void CitySlotGroupView::AddCover(Ref<engine::SceneObject>& cover, const char* prefix) {
  if (cover) {
    return;
  }
  const auto onLoaded = [this, &cover](engine::SceneObject* object) {
    if (object == nullptr) {
      return;
    }
    // The test at the top can't see a load that is still under way. If two calls come before the
    // first load ends, both objects arrive here: the first is kept, the second destroyed.
    if (cover || !_root) {  // asked for twice, or too late
      GameObjectCreateHelper::DestoryGameObject(object);
      return;
    }
    cover = object;
    object->Place().SetParent(&_root->Place());
    object->Place().SetLocalPosition(engine::Vector3(0));
    InteractiveTrigger::SetReceiver(object, *this);
    object->SetActive(true);
  };
  _helper.CreateGameObject(prefix + _slotGroup->Area()->Id,
                           Delegate<void(engine::SceneObject*)>::While(this, onLoaded));
}

void CitySlotGroupView::RemoveCover(Ref<engine::SceneObject>& cover) {
  GameObjectCreateHelper::DestoryGameObject(cover.Get());
  // AddCover takes a set reference as a cover already in place, so only emptying it lets another
  // be loaded.
  cover = nullptr;
}

/// The lock gives way to the open lock once; it never comes back.
void CitySlotGroupView::AddLockTypeEffect(bool isSatisfied) {
  // While the condition isn't met, an effect that exists stays, whichever of the two it is. Once
  // it is met, the effect is destroyed and the open lock created, again on each further call.
  if (_unlockItemEft.GetCreateState() != EffectCreater::CreateState::none) {
    if (!isSatisfied) {
      return;
    }
    _unlockItemEft.Destroy();
  }
  const char* effect = isSatisfied ? PrefabPathConstant::VFX_SCENE_COVERINGDISAPPEAR_LEAVES_UNLOCK
                                   : PrefabPathConstant::VFX_SCENE_COVERINGDISAPPEAR_LEAVES_LOCK;
  _unlockItemEft.Create(effect, PoolUsage::CITY, GetAttachRoot(), false);
}

void CitySlotGroupView::PlayCloudClearVfx() {
  if (!_unlockCloudGo) {
    return;
  }
  if (engine::Transform* animation = _unlockCloudGo->Place().Find("animation_dragonsan")) {
    animation->Object().SetActive(true);
  }
  for (engine::SpriteRenderer* sprite : _unlockCloudGo->GetAllInChildren<engine::SpriteRenderer>()) {
    // The sprites all fade with the same values, and whichever finishes first removes the whole
    // cloud; the others then find the reference empty.
    engine::TweenAlpha(*sprite, 0, 1).OnComplete(Delegate<void()>::While(this, [this] {
      RemoveCover(_unlockCloudGo);
    }));
  }
}

/// The effect ends itself: this view is gone long before.
void CitySlotGroupView::PlayDestoryAnimation() {
  const RuralSlotGroupConfigCell& area = *_slotGroup->Area();
  const bool isSmall = ConfigRefer::RuralSlotConfig().GetSlotsList(area.InternalId).size() == 1;
  // One slot makes the small effect, any other count the big one. A monster area with one slot
  // gives vfx_scene_Coveringdisappear_smoke_small, an item area with three gives
  // vfx_scene_Coveringdisappear_leaves_big.
  const std::string effect = std::string("vfx_scene_Coveringdisappear_") +
                             (area.IsMonsterUnlock() ? "smoke" : "leaves") + (isSmall ? "_small" : "_big");
  VisualEffectManager::Instance().Create(effect, PoolUsage::CITY, GetAttachRoot(), nullptr, false);
}

void CitySlotGroupView::OnClick(engine::SceneObject&) {
  // Goes out before the status is looked at, so listeners hear of the tap even when the area has
  // nothing to open.
  RaiseEvent(RuralSlotGroupClick(_slotGroup->GroupId()));
  const SlotGroupStats status = Status();
  if (status == SlotGroupStats::CanUnlock) {
    if (IsUnlockConditionSatisfied()) {
      OpenUnlockWindow();
    } else {
      Toast("toast_city_reclaim_locked");
    }
  } else if (status == SlotGroupStats::Locked) {
    ClickLocked();
  }
}

void CitySlotGroupView::OpenUnlockWindow() {
  const RuralUnlockParameter parameter{.i_slot_group = _slotGroup->GroupId(), .targetObj = _root};
  switch (UnlockType()) {
    case SlotGroupUnlock::Resources:
      Open<RuralResUnlockUIMediator>(parameter);
      break;
    case SlotGroupUnlock::Items:
      Open<RuralItemUnlockUIMediator>(parameter);
      break;
    case SlotGroupUnlock::Monsters:
      Open<RuralMonsterUnlockUIMediator>(parameter);
      break;
    default:
      // The tutorial area gets the monster window though its row names no known type; the trace
      // below is written in that case too.
      if (_slotGroup->GroupId() == TUTORIAL_AREA && ModuleRefer::NewbieModule().Enable()) {
        Open<RuralMonsterUnlockUIMediator>(parameter);
      }
      NLogger::Trace("unknown unlock type {0}", _slotGroup->Area()->UnlockType);
      break;
  }
}

// The level is tested before the condition so that the hint can name it: with LevelReq 5 and a
// stronghold of level 4 the toast gets 5, at level 5 the condition decides.
void CitySlotGroupView::ClickLocked() {
  const int32_t level = _slotGroup->Area()->LevelReq;
  if (ModuleRefer::PlayerModule().StrongholdLevel() < level) {
    Toast("toast_stronghold_level_unlock", "1", level);
  } else if (IsUnlockConditionSatisfied()) {
    // The view goes along as the sender, by which CitySlotGroup::OnCanUnlock later recognises its
    // own answer.
    ModuleRefer::CityModule().SendUnlockCloud(_slotGroup->GroupId(), Shared(this));
  } else {
    Toast("toast_city_reclaim_locked");
  }
}
