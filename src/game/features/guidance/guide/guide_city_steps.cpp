// Finding things in the city.
#include "game/features/guidance/guide/guide_city_steps.h"

#include "data/config/city_pve.h"
#include "data/config/rural.h"
#include "data/db/city_tile.h"
#include "data/db/user_job.h"
#include "engine/scene/transform.h"
#include "framework/ui/ui_events.h"
#include "framework/ui/ui_manager.h"
#include "game/base/city_events.h"
#include "game/base/event_constant.h"
#include "game/base/job_events.h"
#include "game/base/module_refer.h"
#include "game/base/scene_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/buildings/buildings_module.h"
#include "game/features/city/city_camera.h"
#include "game/features/city/city_module.h"
#include "game/features/city/city_scene.h"
#include "game/features/city/city_slot_group.h"
#include "game/features/city/city_tile.h"
#include "game/features/city/residents/city_pterosaur.h"
#include "game/features/dungeon/entrance/beast_dungeon_entry.h"
#include "game/features/expedition/city_pve_module.h"
#include "game/ui/messages.h"
#include "game/ui/scene/touch_circle_window.h"
#include "net/requests/city.h"
#include "util/localization/i18n.h"

namespace {

/// An open menu belongs to what the player turns away from.
void Point(engine::SceneObject& target) {
  // A menu that stayed open would lie beside a finger that points somewhere else, so it goes first
  // and the hint is attached after it.
  TouchCircleUtils::CloseCityTouchCircle();
  ModuleRefer::GuideModule().AttachHint(target, GuideMode::Right, false);
}

// The button is looked up by name in the circle menu's window. When the menu has no such button,
// no finger is attached and the step simply goes on waiting.
void PointInMenu(const std::string& button) {
  const auto found = UIManager::Instance().FindGameObject(UINameConstant::CityTouchCircleUIMediator, button);
  if (found) {
    ModuleRefer::GuideModule().AttachHint(*found, GuideMode::Right, true);
  }
}

// Null outside the city. A step that has tested this for null may read SceneRefer::CityScene()
// without another test.
CityCamera* Camera() {
  return SceneRefer::CityScene() == nullptr ? nullptr : SceneRefer::CityScene()->CityCamera();
}

// A slot without a row matches nothing, not even itself, which is why the caller compares the slot
// numbers first.
bool IsOfSameKind(int32_t slot, int32_t other) {
  const auto& slots = ConfigRefer::RuralSlotConfig();
  const RuralSlotConfigCell* one = slots.Find(slot);
  const RuralSlotConfigCell* two = slots.Find(other);
  return one && two && one->SlotType == two->SlotType;
}

// Without a camera the view stays where it is and the finger is attached all the same.
void LookAndPoint(engine::SceneObject& target) {
  if (CityCamera* camera = Camera()) {
    camera->LookAt(target.Place().Position());
  }
  Point(target);
}

}  // namespace

// A slot.

void GuideStep_HintTile::OnEnter() {
  GuideStep::OnEnter();
  _listeners.Event<BlankSlotClickEvent>([this](const BlankSlotClickEvent& click) {
    // With slot 12 and no button, a click on the empty slot 15 also ends the step if both have the
    // same SlotType. With a button the step means one building, and only slot 12 will do.
    if (click.i_slot == i_slot || (uiButtonName.empty() && IsOfSameKind(click.i_slot, i_slot))) {
      MarkComplete();  // whatever is to be built can also stand there
    }
  });
  _listeners.Event<CircleMenuClickEvent>([this](const CircleMenuClickEvent& click) {
    // A step without a button ignores the menu: its end is the click on the empty place above.
    if (click.i_slot == i_slot && !click.buttonName.empty() && !uiButtonName.empty()) {
      MarkComplete();
    }
  });
}

// GuideElement calls this every frame. Whatever isn't in Initialize returns at once, so the
// listeners are added and the view is moved a single time.
void GuideStep_HintTile::OnExecute() {
  if (_guideStatus != GuideStatus::Initialize) {
    return;
  }
  // The status stays Initialize, so the next frame asks again. GuideElement leaves the step if
  // that takes longer than its longest wait.
  if (ModuleRefer::BuildingsModule().IsBuildingSending(i_slot)) {
    _isOrderUnderWay = true;  // until it is answered, a touch opens no menu
    return;
  }
  if (_isOrderUnderWay) {
    // The order has been answered, and the building may no longer be what the steps were made for.
    // Outdated makes GuideElement build them anew from the present state, while a failure ends the
    // whole guide.
    const auto building = DBRefer::CityTileDatabase().GetBySlotId(i_slot);
    if (building && building->job_id != 0) {
      _guideStatus = GuideStatus::Outdated;  // it can be sped up
    } else {
      MarkFailure();  // what was wanted may be done
    }
    return;
  }
  // Slot 0 also ends here: Build in guide_kinds.cpp passes it when neither a free slot nor a
  // building to switch is left, to have the player told so.
  const auto tile = ModuleRefer::CityModule().GeCityTile(i_slot);
  if (!tile || tile->GetAttachRoot() == nullptr) {
    return Refuse("toast_city_rural_area_full_tip");
  }
  // An empty place isn't tested for being available; only a building on closed land is refused.
  if (!tile->IsBlankTile() && !tile->IsTileAvaliable()) {
    return Refuse("toast_construction_land_not_unlocked");
  }
  constexpr int Locked = 1;
  const auto row = DBRefer::CityTileDatabase().GetBySlotId(i_slot);
  // Three cases: an empty place and a locked building are pointed at themselves, while any other
  // building gets its menu opened. A building without a row counts among the latter.
  const bool opensMenu = !tile->IsBlankTile() && (!row || row->status != Locked);
  if (opensMenu) {
    // All of these are added before TryMove2Slot below, since the menu, or what takes the touch in
    // its place, may answer during that call.
    _listeners.Event(EventConstant::CITY_TOUCH_CIRCLE_READY, &GuideStep_HintTile::OnTouchCircleReady);
    _listeners.Success<CityCollectTroopParameter>(&GuideStep_HintTile::OnCollected);
    _listeners.Success<CityCollectCombinedResourceParameter>(&GuideStep_HintTile::OnCollected);
    _listeners.Success<CityFreeSpeedupParameter>(&GuideStep_HintTile::OnFinished);
    // The building's own job goes before its task's: job_id 0 and task_job_id 7 give 7. With 0
    // there is no work to watch. The number is copied, so a later change of the row doesn't alter
    // what is waited for.
    if (const int64_t work = !row ? 0 : row->job_id != 0 ? row->job_id : row->task_job_id) {
      // Diamonds may have finished it right before, and its menu closes with it.
      _listeners.Event<JobDeleteEvent>([this, work](const JobDeleteEvent& ended) {
        // Jobs of other buildings end as well and must not move this step on.
        if (ended.Job->JobId() == work) {
          LeadOn();
        }
      });
    }
  } else {
    Point(*tile->GetAttachRoot());
  }
  // Set before the move, because LeadOn ignores everything unless the step is running. Work that
  // the touch finishes at once would otherwise go unnoticed.
  _guideStatus = GuideStatus::Running;
  ModuleRefer::CityModule().TryMove2Slot(i_slot, opensMenu);
}

/// What waited over the building has taken the first touch in place of its menu.
void GuideStep_HintTile::OnCollected() {
  // The click is raised again so that the menu gets its turn. Once the menu has been there, a
  // later harvest has nothing to do with this touch.
  if (!_hasMenu) {
    RaiseEvent(CityTileClickEvent(i_slot));
  }
}

/// The first touch also finishes work whose last minutes cost nothing.
void GuideStep_HintTile::OnFinished() {
  if (!_hasMenu) {
    LeadOn();
  }
}

/// There is nothing left to speed up.
void GuideStep_HintTile::LeadOn() {
  // A free speed-up and the deletion of its job can both report the same end. The first one
  // changes the status, and the second stops here.
  if (_guideStatus != GuideStatus::Running) {
    return;
  }
  // Outdated has the steps chosen again, now for an idle building. Without more to do there, the
  // next step follows.
  if (leadsOnAfterWork) {
    _guideStatus = GuideStatus::Outdated;
  } else {
    MarkComplete();
  }
}

/// Only the first menu is this slot's.
void GuideStep_HintTile::OnTouchCircleReady() {
  // The exchange notes the menu and tests for an earlier one in a single go. It comes before the
  // test of the button because OnCollected and OnFinished rely on the flag even when no button is
  // named.
  if (!std::exchange(_hasMenu, true) && !uiButtonName.empty()) {
    PointInMenu(uiButtonName);
  }
}

// The failure ends the guide on its next turn, so the toast is the player's only explanation.
void GuideStep_HintTile::Refuse(const char* reason) {
  Toast(reason);
  MarkFailure();
}

// An area.

void GuideStep_HintSlotGroup::OnEnter() {
  GuideStep::OnEnter();
  _listeners.Event<RuralSlotGroupClick>([this](const RuralSlotGroupClick& click) {
    if (click.i_slot_group == i_rural_group) {
      MarkComplete();
    }
  });
}

void GuideStep_HintSlotGroup::OnExecute() {
  if (_guideStatus != GuideStatus::Initialize) {
    return;
  }
  // This moves the view and also yields the area. Unlike a slot, an area that can't be found ends
  // the guide without a toast.
  const auto group = ModuleRefer::CityModule().TryMove2SlopGroup(i_rural_group);
  if (!group || group->GetAttachRoot() == nullptr) {
    MarkFailure();
    return;
  }
  Point(group->GetAttachRoot()->Object());
  _guideStatus = GuideStatus::Running;
}

// Bubbles.

void GuideStep_HintTroopCollect::OnEnter() {
  GuideStep::OnEnter();
  // The event isn't compared with the slot: the next button click ends the step.
  _listeners.Event<UIButtonClickEvent>([this] { MarkComplete(); });
}

void GuideStep_HintTroopCollect::OnExecute() {
  if (_guideStatus != GuideStatus::Initialize) {
    return;
  }
  // Set even if nothing can be pointed at below. The step isn't tried again then, and GuideElement
  // ends the guide after its longest wait.
  _guideStatus = GuideStatus::Running;
  ModuleRefer::CityModule().TryMove2Slot(i_slot, false);
  const auto tile = ModuleRefer::CityModule().GeCityTile(i_slot);
  engine::Transform* bubble = tile ? tile->GetBubbleTransform() : nullptr;
  if (bubble != nullptr) {
    Point(bubble->Object());
  } else if (tile && tile->GetAttachRoot() != nullptr) {
    Point(*tile->GetAttachRoot());  // there is nothing to fetch yet
  }
}

void GuideStep_HintTimerQuest::OnEnter() {
  GuideStep::OnEnter();
  _listeners.Event<UIButtonClickEvent>([this] { MarkComplete(); });
}

void GuideStep_HintTimerQuest::OnExecute() {
  if (_guideStatus != GuideStatus::Initialize) {
    return;
  }
  _guideStatus = GuideStatus::Running;
  const auto* flyer = dynamic_cast<const CityPterosaure*>(SceneRefer::CityScene()->CityPterosaur.Get());
  // The bubble can be missing at each of these levels. The step is running by then, so it isn't
  // looked for a second time.
  if (flyer != nullptr && flyer->GetBubbleView() && flyer->GetBubbleView()->Transform() != nullptr) {
    LookAndPoint(flyer->GetBubbleView()->Transform()->Object());
  }
}

// What stands in the city.

void GuideStep_HintHeroBuilding::OnEnter() {
  GuideStep::OnEnter();
  _listeners.Event(EventConstant::HERO_BUILDING_CLICK, [this] { MarkComplete(); });
}

void GuideStep_HintHeroBuilding::OnExecute() {
  if (_guideStatus != GuideStatus::Initialize) {
    return;
  }
  // Outside the city the guide fails. In the city, a building that isn't there yet leaves the
  // status at Initialize and is looked for again on the next turn.
  if (Camera() == nullptr) {
    MarkFailure();
  } else if (const auto* altar =
                 dynamic_cast<const engine::Component*>(SceneRefer::CityScene()->HeroBuilding.Get())) {
    LookAndPoint(altar->Object());
    _guideStatus = GuideStatus::Running;
  }
}

void GuideStep_HintCityPveEntance::OnEnter() {
  GuideStep::OnEnter();
  _listeners.Event<CityPveEntranceClickEvent>([this] { MarkComplete(); });
}

void GuideStep_HintCityPveEntance::OnExecute() {
  if (_guideStatus != GuideStatus::Initialize) {
    return;
  }
  if (Camera() == nullptr) {
    MarkFailure();
  } else if (const auto& entrance = SceneRefer::CityScene()->CityPveRoot) {
    LookAndPoint(*entrance);
    _guideStatus = GuideStatus::Running;
  }
}

const CityPveMainConfigCell* GuideStep_HintCityPveLevel::Level() const {
  constexpr int32_t Stronghold = 0;
  const CityPVEModule& expedition = ModuleRefer::CityPVEModule();
  const auto isWon = [&](const CityPveMainConfigCell& level) {
    return expedition.GetStatus(level) == CityPVEModule::LevelStatus::Cleared;
  };
  // Only a stronghold that has been won is replaced; null, other types and levels still to be won
  // come back as they are.
  if (!cityPveMainConfigCell || cityPveMainConfigCell->Type != Stronghold || !isWon(*cityPveMainConfigCell)) {
    return cityPveMainConfigCell;
  }
  const auto levels = ConfigRefer::CityPveMainConfig().All(
      [&](const CityPveMainConfigCell& level) { return level.Type != Stronghold && isWon(level); });
  // If levels A and B are won and neither is a stronghold, B is taken when it comes last in the
  // result. With none won, the named stronghold remains.
  return levels.empty() ? cityPveMainConfigCell : levels.back();
}

void GuideStep_HintCityPveLevel::OnEnter() {
  GuideStep::OnEnter();
  _listeners.Event<CityPveLevelClickEvent>([this](const CityPveLevelClickEvent& click) {
    // The null test has to come first: Level() passes a null row on, and it is dereferenced here.
    if (cityPveMainConfigCell != nullptr &&
        click.i_city_pve_main == ModuleRefer::CityPVEModule().LevelShownFor(*Level())) {
      MarkComplete();
    }
  });
}

void GuideStep_HintCityPveLevel::OnExecute() {
  if (_guideStatus != GuideStatus::Initialize) {
    return;
  }
  if (cityPveMainConfigCell == nullptr) {
    MarkFailure();
  } else if (ModuleRefer::CityPVEModule().GotoLevel(*Level())) {
    _guideStatus = GuideStatus::Running;
  }
}

void GuideStep_HintBeastDungeonEntrance::OnEnter() {
  GuideStep::OnEnter();
  // Added on entering, because OnExecute itself opens the menu and the event may come during that
  // call.
  _listeners.Event(EventConstant::CITY_TOUCH_CIRCLE_READY, [this] { PointInMenu(uiButtonName); });
}

void GuideStep_HintBeastDungeonEntrance::OnExecute() {
  if (_guideStatus != GuideStatus::Initialize) {
    return;
  }
  CityCamera* camera = Camera();
  if (camera == nullptr) {
    MarkFailure();
  } else if (auto* gate = dynamic_cast<BeastDungeonEntry*>(SceneRefer::CityScene()->DungeonEntry.Get())) {
    _guideStatus = GuideStatus::Running;
    // The step presses the gate in the player's place, so the finger first appears in the menu.
    // The view turns beforehand, so the gate is in sight when the menu opens.
    camera->LookAt(gate->MountPosition());
    gate->OnClick(gate->Object());
  }
}
