// What the city does when the player, or the server, does something.
#include "game/features/city/city_mediator.h"

#include "data/config/rural.h"
#include "data/db/beast_dungeon.h"
#include "data/db/city.h"
#include "data/db/city_ext.h"
#include "data/db/dungeon.h"
#include "engine/physics/raycast.h"
#include "engine/scene/transform.h"
#include "engine/screen.h"
#include "framework/assets/visual_effect.h"
#include "framework/ui/ui_manager.h"
#include "game/base/common_constant.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/base/scene_refer.h"
#include "game/features/battle/battle_module.h"
#include "game/features/city/city_camera.h"
#include "game/features/city/city_module.h"
#include "game/features/city/city_scene.h"
#include "game/features/city/city_slot_group.h"
#include "game/features/city/city_terrain.h"
#include "game/features/city/city_tile.h"
#include "game/features/city/city_utils.h"
#include "game/features/city/residents/city_march_formation.h"
#include "game/features/hud/hud_item_collection_mediator.h"
#include "game/features/mail/mail_module.h"
#include "game/features/player/player_module.h"
#include "game/shell/goto_utils.h"
#include "net/requests/city.h"
#include "sdk/distribution_manager.h"
#include "util/platform/deep_link_util.h"

// The cast gives null if the scene's main camera is of another type, which is why the users of
// `cityCamera` test it. This has to run before AddListeners, or the camera would get no gestures.
void CityMediator::OnRegister() {
  cityCamera = dynamic_cast<CityCamera*>(SceneRefer::CityScene()->MainCamera());
}

void CityMediator::AddListeners() {
  using Self = CityMediator;
  // This one must hear of failures too, as the troops' scene has to end then. The two below only
  // care for success.
  _listeners.Answer<CityBlockUnlockParameter>(&Self::OnSlotsUnlock);
  _listeners.Success<CityCollectCombinedResourceParameter>(&Self::OnResourcesCollected);
  _listeners.Success<CityCollectResourceParameter>(&Self::OnResourcesCollected);
  _listeners.On(DBRefer::CityDatabase().OnChanged, &Self::UpdateDungeonEntry);
  _listeners.On(DBRefer::CityExtDatabase().OnChanged, &Self::UpdateCityFire);
  _listeners.On(DBRefer::DungeonDatabase().OnChanged, &Self::UpdateDungeonEntry);
  _listeners.On(DBRefer::BeastDungeonDatabase().OnChanged, &Self::UpdateDungeonEntry);
  _listeners.On(DistributionManager::Instance().OnDeeplinkUpdate, &Self::OnDeepLinkUpdate);
  _listeners.Event(EventConstant::LYR_RECONNECTED, &CityUtils::ReloadCity);
  GestureManager::Instance().AddListener(this);
  if (cityCamera) {
    GestureManager::Instance().AddListener(cityCamera.Get());
  }
}

void CityMediator::RemoveListeners() {
  _listeners.End();
  GestureManager::Instance().RemoveListener(this);
  GestureManager::Instance().RemoveListener(cityCamera.Get());
}

// Shows a small effect where bare ground is tapped. The ray's hit only decides whether it was the
// ground; the place itself comes from the camera's ground plane.
void CityMediator::OnClick(const TapGesture& tap) {
  const CityScene& city = *SceneRefer::CityScene();
  const engine::Camera* camera = city.EngineCamera();
  const engine::Rect screen(0, 0, engine::Screen::Width(), engine::Screen::Height());
  if (!screen.Contains(engine::Vector2(tap.position)) || camera == nullptr || !cityCamera) {
    return;
  }
  const auto hit = engine::Raycast(camera->ScreenRay(engine::Vector2(tap.position)));
  // Whatever else has a collider in front of the ground lacks the marker and gets no effect.
  if (!hit || hit->collider->Object().Get<CityTerrainMarker>() == nullptr) {
    return;
  }
  const engine::Vector3 place = cityCamera->GetWorldHitPoint(tap.position);
  // The effect may come later than the tap, so the place is copied into the callback.
  const auto onCreated = [place](bool success, IVisualEffect* effect) {
    if (success && effect != nullptr) {
      effect->AttachedObject()->Place().SetLocalPosition(place);
      effect->AttachedObject()->Place().SetLocalScale(engine::Vector3(1));
    }
  };
  VisualEffectManager::Instance().Create(PrefabPathConstant::VFX_SCENE_CLICK_01, PoolUsage::CITY,
                                         &city.CityRoot->Place(), onCreated, true);
}

// The change itself isn't looked at: the state is asked afresh each time.
void CityMediator::UpdateCityFire() {
  if (CityUtils::IsCityBurning()) {
    SceneRefer::CityScene()->ShowCityFire();
  } else {
    SceneRefer::CityScene()->HideCityFire();
  }
}

void CityMediator::UpdateDungeonEntry() {
  SceneRefer::CityScene()->UpdateDungeonEntryVfx();
}

// The answer maps resource ids to amounts, with the ids as text keys: {"3": 50} puts 50 under the
// number 3. Anything but an object opens no window.
void CityMediator::OnResourcesCollected(const BaseServiceResponse& response) {
  if (!response.payload.IsObject()) {
    return;
  }
  HudItemCollectionParameter parameter;
  for (const Json::Member& amount : response.payload.Members()) {
    parameter.allResources[Json(amount.Key()).AsInt()] = amount.value.AsLong();
  }
  Open<HudItemCollectionMediator>(std::move(parameter));
}

// Handles an unlock with or without a fight. A refusal ends the troops' scene; a march still going
// on puts the whole answer off; then the area is opened if the server says so, and a fight is
// replayed whether it was won or lost.
void CityMediator::OnSlotsUnlock(bool ret, const BaseServiceResponse& response) {
  const auto request = response.ParamAs<CityBlockUnlockParameter>();
  auto* army =
      request ? CityMarchFormation::OfSlotGroup(static_cast<int32_t>(request->i_slot_group)) : nullptr;
  if (!ret) {
    return army ? army->EndScene() : void();
  }
  if (army != nullptr && army->IsMarching()) {  // the result waits until the troops have been seen to fight
    // Comes back here with a copy of the same answer. By then the army should no longer be
    // marching, so the call goes on below.
    return army->WhenOver(Weakly(this, [this, response] { OnSlotsUnlock(true, response); }));
  }
  const Json& answer = response.payload;
  // The request's user data is what marks a fight; its content isn't used here.
  const bool isFight = response.UserDataAs<CityModule::CityUnlockUserData>() != nullptr;
  if (answer["success"].AsBool() && answer.Has("i_slot_group")) {
    // The area is copied, since the delayed call runs after `answer` has gone. The tiles are shown
    // before the locked group over them is removed.
    const auto open = [this, area = answer["i_slot_group"].AsInt()] {
      for (const RuralSlotConfigCell* slot : ConfigRefer::RuralSlotConfig().GetSlotsList(area)) {
        AddUnlockedTile(slot->InternalId);
      }
      RemoveLockedSlotGroup(area);
    };
    constexpr float SecondsUntilCovered = 1;  // by the clouds of the replay, which is to tell who wins
    // Without a fight nothing covers the change, so there is nothing to wait for.
    isFight ? _listeners.After(SecondsUntilCovered, open) : open();
  }
  if (isFight) {  // won or lost
    ReplayBattle(answer["mail_id"].AsLong());
  }
}

/// The troops have been on their way for a while. Whoever is at something else by now finds the report in his
/// mail.
void CityMediator::ReplayBattle(int64_t mail_id) {
  if (UIManager::Instance().HasOpenUIMediator(UIMediatorType::Dialog | UIMediatorType::Popup)) {
    return;
  }
  const auto mail = ModuleRefer::MailModule().GetMail(ModuleRefer::PlayerModule().Uid(), mail_id);
  // The answer carries only the mail's id. If that mail isn't at hand, the replay is dropped and
  // not tried again.
  if (!mail) {
    return;
  }
  const auto& components = mail->GetData().Items();
  // The battle's data sits in the mail's part whose template is "banner". The game goes to the
  // battle only if such a part exists and the battle module accepts its data.
  const auto banner =
      std::ranges::find_if(components, [](const Json& part) { return part["template"].Text() == "banner"; });
  if (banner != components.end() && ModuleRefer::BattleModule().InitializeBattle((*banner)["data"])) {
    GotoUtils::GotoBattleState();
  }
}

void CityMediator::AddUnlockedTile(int32_t i_slot) {
  // A slot for which the scene yields no tile is passed over, and the other slots of the area
  // still open.
  if (const auto tile = SceneRefer::CityScene()->TakeTile(i_slot)) {
    tile->Show();
  }
}

void CityMediator::RemoveLockedSlotGroup(int32_t i_slot_group) {
  auto& groups = SceneRefer::CityScene()->CitySlotGroupsDict;
  const auto found = groups.find(i_slot_group);
  // A group that is no longer listed is ignored, so a repeated answer does no harm. The group is
  // destroyed before it is erased, because `found` is invalid afterwards.
  if (found != groups.end()) {
    found->second->Destory();
    groups.erase(found);
  }
}

void CityMediator::OnDeepLinkUpdate() {
  DeepLinkUtil::Reset();
  DeepLinkUtil::ExecuteAll();
}
