/*
 * Keeps buttons of the interface over points of the 3D map and shows in them how far the player
 * has come. Show gives a cell its config and its point on the map; UpdatePosition then projects
 * that point through the map's camera into the interface whenever the view moves. UpdateStatus
 * reads the state anew from the expedition's module, so a cell stores no progress of its own
 * beyond whether its level is special. Whether a cell takes taps depends on two things, its status
 * and its place on the screen, and either may change without the other.
 */
#include "game/features/expedition/map/map_cells.h"

#include "data/config/city_pve.h"
#include "data/config/dialog.h"
#include "data/config/npc.h"
#include "framework/core/sound_manager.h"
#include "framework/ui/ui_manager.h"
#include "game/base/city_events.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/base/scene_refer.h"
#include "game/features/expedition/city_pve_module.h"
#include "game/features/expedition/countdown.h"
#include "game/features/expedition/map/city_pve_camera.h"
#include "game/features/expedition/map/city_pve_scene.h"
#include "game/features/guidance/tutorial/parameters.h"
#include "game/features/player/player_module.h"
#include "game/ui/kit.h"
#include "util/format/player_prefs_ex.h"

REGISTER_PART(CityPVELevelCell);
REGISTER_PART(CityPVEChestCell);

namespace {

using Status = CityPVEModule::LevelStatus;

constexpr int32_t Building = 0;  // Type of a level that is taken once and for all

}  // namespace

// ---- Both ----

void CityPVEBaseCell::UpdatePosition() {
  const CityPVEScene* scene = SceneRefer::CityPVEScene();
  const CityPVECamera* camera = scene ? scene->MainCamera() : nullptr;
  const auto interface = UIManager::Instance().UICamera();
  // Without the scene, its camera or the interface's camera the cell stays where it was.
  if (camera && interface) {
    constexpr float Margin = 0.1f;  // a cell whose place is just beyond the edge is seen in part
    constexpr float FingerWidth = 0.02f;
    // The point goes from the map to viewport shares, where 0 and 1 are the edges, and from there
    // to the interface's world. The cell keeps its own z, so its depth in the interface does not
    // change.
    const engine::Vector3 view = camera->EngineCamera()->WorldToViewport(_lockPos);
    const engine::Vector3 place = interface->ViewportToWorld(view);
    Place().SetPosition({place.x, place.y, Place().Position().z});
    // Only x decides. At -0.05 the cell is still drawn but takes no taps; at -0.2 it is switched
    // off; at 0.5 it is drawn and can be tapped.
    Object().SetActive(view.x > -Margin && view.x < 1 + Margin);
    _isOnScreen = view.x > FingerWidth && view.x < 1 - FingerWidth;
    // Passes the remembered wish again, so that the button follows the new `_isOnScreen`.
    TakeTaps(_canBeTapped);
  }
}

void CityPVEBaseCell::TakeTaps(bool canBeTapped) {
  // The wish is kept apart from the result: a cell that slides off the screen and back gets its
  // taps again without a new UpdateStatus.
  _canBeTapped = canBeTapped;
  _clickArea->SetEnabled(canBeTapped && _isOnScreen);
}

void CityPVEBaseCell::Pulse(const Ref<engine::Image>& glow, bool isOn) {
  SetVisible(glow, isOn);
  // The old tween is stopped first, or two would pull at the same scale. It may have stopped
  // halfway, hence the reset to 1 below before the endless swing between 1 and 1.25.
  _pulse.Stop();
  if (isOn) {
    glow->Place().SetLocalScale(engine::Vector3(1));
    _pulse = engine::TweenScale(glow->Place(), engine::Vector3(1.25f), 0.8f)
                 .SetEase(engine::Ease::InOutSine)
                 .SetLoops(-1, engine::Tween::Loop::Yoyo);
  }
}

void CityPVEBaseCell::Release() {
  // The swing has no end of its own and must not go on once the cell is released.
  _pulse.Stop();
  BaseComponent::Release();
}

// ---- A level ----

void CityPVELevelCell::Describe(WindowDescription<Self>& cell) {
  cell.Prefab(PrefabPathConstant::CHILD_PVE_CITY_STATUS).Size(130, 130);
  Pane all = cell.Stack(BIND(_clickArea, "p_click_button")).Grow().OnClick(&Self::OnClick);
  all.Image(BIND(_levelEffect, "p_level_effect"), "sp_ring").Size(118, 118).At(Edge::Middle, {});
  Pane portrait = all.Stack().Size(96, 96).On("sp_btn_round").At(Edge::Middle, {});
  portrait.Image(BIND(_troopPortrait, "p_image_troop_portrait")).Size(72, 72).At(Edge::Middle, {});
  all.Image(BIND(_buildIcon, "p_icon_build"), "sp_expedition_fort").Size(122, 122).At(Edge::Middle, {});
  all.Image(BIND(_buildBrokenIcon, "p_icon_build_broken"), "sp_expedition_ruins")
      .Size(122, 122)
      .At(Edge::Middle, {});
  all.Image(BIND(_buildIconBoss, "p_icon_build_boss"), "sp_icon_pve_city_specific_missions")
      .Size(96, 96)
      .At(Edge::Middle, {});
  all.Image(BIND(_isComplete, "p_icon_tick"), "sp_expedition_won").Size(40, 40).At(Edge::BottomRight, {8, 8});
  all.Image(BIND(_isLocked, "p_icon_locked"), "sp_lock_mark").Size(40, 40).At(Edge::BottomRight, {8, 8});
  Pane bubble = all.Row(BIND(_bubble, "p_case_bubble")).On("sp_bubble").Size(210, 46).At(Edge::Top, {0, -44});
  bubble.Text(BIND(_bubbleText, "p_text_bubble")).Small().Bold().Centered();
}

void CityPVELevelCell::Show(const CityPVELevelData& data) {
  // `configCell` must not be null. The data and the place come first because the calls below read
  // them. SecondTick writes the bubble's time now instead of up to a second later.
  _data = data;
  _lockPos = ModuleRefer::CityPVEModule().GetLevelPoint(_data.configCell->Priority);
  UpdateStatus();
  SecondTick();
  UpdatePosition();
}

void CityPVELevelCell::UpdateStatus() {
  const Status status = ModuleRefer::CityPVEModule().GetStatus(*_data.configCell);
  const bool isBuilding = _data.configCell->Type == Building;
  const bool isCleared = status == Status::Cleared;
  const auto* monster = _data.configCell->NpcMonster2Cell();
  SetVisible(_buildIconBoss, _data.isSpecial);
  SetVisible(_bubble, _data.isSpecial);
  SetVisible(_buildIcon, !_data.isSpecial && isBuilding && !isCleared);
  SetVisible(_buildBrokenIcon, !_data.isSpecial && isBuilding && isCleared);
  // The parent is hidden, not just the picture, so the round frame goes with it.
  BrimUtils::SetVisible(_troopPortrait->Place().Parent()->Object(), !isBuilding);
  ShowSprite(_troopPortrait, monster ? monster->Image : "");
  SetGray(_troopPortrait, status == Status::Locked);
  SetGray(_buildIcon, status == Status::Locked);
  SetVisible(_isLocked, status == Status::Locked);
  SetVisible(_isComplete, isCleared && !_data.isSpecial);
  Pulse(_levelEffect, status == Status::Current || _data.isSpecial);
  // A cleared building cannot be tapped again, while another cleared level can. Locked levels take
  // no taps unless they are special.
  TakeTaps(_data.isSpecial || status == Status::Current || (isCleared && !isBuilding));
}

engine::SceneObject* CityPVELevelCell::GetHintParent() const {
  return &_clickArea->Object();
}

void CityPVELevelCell::SecondTick() {
  if (!_data.isSpecial) {
    return;
  }
  const int64_t left = ModuleRefer::CityPVEModule().GetSpecialLeftTime();
  if (left > 0) {
    _bubbleText->SetText(Utils::I18N("id_time_remaining") + " " + ExpeditionCountdown::Text(left));
  } else {
    // The flag is dropped in the cell's own copy, and UpdateStatus then shows the level by its
    // ordinary status. Later ticks return at the top.
    _data.isSpecial = false;
    UpdateStatus();
  }
}

void CityPVELevelCell::OnClick() {
  // A special level goes straight to its own window, with no click event, sound or dialog.
  if (_data.isSpecial) {
    Open<PveCitySpecialLevelDetailUIMediator>({_data});
    return;
  }
  RaiseEvent(CityPveLevelClickEvent(_data.configCell->InternalId));
  SoundManager::Instance().PlayUI(PrefabPathConstant::SFX_KINGDOM_MAP_CLICK_CITY);
  // True means a dialog has opened and will call OnDialogEnd itself when it is over; otherwise the
  // details open right away.
  if (!PlayDialog()) {
    OnDialogEnd();
  }
}

/// What is said before a level is said once.
bool CityPVELevelCell::PlayDialog() {
  const auto* dialog = _data.configCell->Dialog2Cell();
  // -1 stands for "nothing stored", so any stored value means that this dialog has been shown.
  if (dialog == nullptr || ModuleRefer::CityPVEModule().GetStatus(*_data.configCell) == Status::Locked ||
      PlayerPrefsEx::GetIntByUid(dialog->Id, -1) != -1) {
    return false;
  }
  // Stored before the dialog opens, so it counts as said even if the player does not hear it out.
  PlayerPrefsEx::SetIntByUid(dialog->Id, 1);
  Open<TalkDialogUIMediator>(
      {.i_dialog = dialog->InternalId, .completeCallBack = Weakly(this, &Self::OnDialogEnd)});
  return true;
}

void CityPVELevelCell::OnDialogEnd() {
  Open<PveCityLevelDetailUIMediator>({_data});
}

// ---- The chest ----

void CityPVEChestCell::Describe(WindowDescription<Self>& cell) {
  cell.Prefab(PrefabPathConstant::CHILD_PVE_CITY_CHEST).Size(130, 130);
  Pane all = cell.Stack(BIND(_clickArea, "p_btn_pve_city_chest")).Grow().OnClick(&Self::OnClick);
  all.Image(BIND(_chestEffect, "p_chest_effect"), "sp_ring")
      .Size(124, 124)
      .Tinted({1, 0.8f, 0.2f, 1})
      .At(Edge::Middle, {});
  Pane states = all.States(BIND(_states)).Size(104, 104).At(Edge::Middle, {});  // in the order of ChestState
  states.Image("sp_expedition_chest").Name("p_pve_city_chest_0");
  states.Image("sp_expedition_chest").Name("p_pve_city_chest_1");
  states.Image("sp_expedition_chest_open").Name("p_pve_city_chest_2");
}

void CityPVEChestCell::Show(const CityPveMainConfigCell& lastLevel) {
  // Only the address is kept, so the config cell has to outlive its use here.
  _lastLevel = &lastLevel;
  _lockPos = ModuleRefer::CityPVEModule().GetBoxPoint(CityPVEModule::LevelsInChapter);
  UpdateStatus();
  UpdatePosition();
}

CityPVEChestCell::ChestState CityPVEChestCell::GetChestState() const {
  const auto& record = ModuleRefer::CityPVEModule().CurrentInfo().currentData;
  // No record or no entry for the chapter means the chest is not earned yet. An entry of 0 is a
  // chest waiting to be claimed, 1 is one already emptied, and other values are shown as closed.
  if (!record || !record->chapter_chest_list.contains(_lastLevel->Chapter)) {
    return ChestState::CLOSED;
  }
  const int32_t state = record->chapter_chest_list.Get(_lastLevel->Chapter);
  return state == 0 ? ChestState::OPENED : state == 1 ? ChestState::USED : ChestState::CLOSED;
}

void CityPVEChestCell::UpdateStatus() {
  const ChestState state = GetChestState();
  _states->Show(state);
  // The closed and the waiting chest have the same picture; the glow tells them apart.
  Pulse(_chestEffect, state == ChestState::OPENED);
}

engine::SceneObject* CityPVEChestCell::GetHintParent() const {
  return &_clickArea->Object();
}

void CityPVEChestCell::OnClick() {
  // The state is asked for at the tap, not taken from the last drawing. A closed chest still opens
  // its window, marked as locked.
  if (GetChestState() == ChestState::USED) {
    Toast("toast_trial_rewards_collected");
  } else {
    Open<PveCityChestRewardUIMediator>(
        {.chapterConfig = _lastLevel, .locked = GetChestState() == ChestState::CLOSED});
  }
}
