#include "game/features/kingdom/kingdom_touch_circle.h"

#include <cmath>
#include <numbers>

#include "data/config/map_block.h"
#include "data/config/resources.h"
#include "data/db/kingdom_map.h"
#include "data/db/march.h"
#include "data/db/user_info.h"
#include "engine/animation/tween.h"
#include "engine/ui/widgets.h"
#include "framework/ui/ui_manager.h"
#include "framework/ui/window_description.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_refer.h"
#include "game/base/scene_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/kingdom/kingdom_scene.h"
#include "game/features/kingdom/tiles/map_tile.h"
#include "game/features/map_actions/gathering/gather_module.h"
#include "game/shell/goto_utils.h"
#include "util/localization/i18n.h"
#include "util/sprites/sprite_manager.h"

REGISTER_WINDOW(KingdomTouchCircleUIMediator);

using engine::Ease;
using engine::Vector3;

void KingdomTouchCircleUIMediator::Describe(WindowDescription<Self>& window) {
  window.Base<TouchCircleUIMediator>();
  window.Bind(FIELD(_objTileBar), "p_bottom_bar_tile");
  window.Bind(FIELD(_objResource), "p_row_res").In("p_bottom_bar_tile");
  window.Bind(FIELD(_imageResource), "p_icon_res").In("p_row_res");
  window.Bind(FIELD(_textResourceValue), "p_value_res").In("p_row_res");
  window.Bind(FIELD(_textCoordinate), "p_text_coord").In("p_bottom_bar_tile");
  window.Bind(FIELD(_plyaerName), "p_text_player_name").In("p_bottom_bar_tile");
  window.Bind(FIELD(_objTroopBar), "p_bottom_bar_troop");
  window.Bind(FIELD(_textMarchAction), "p_text_action").In("p_bottom_bar_troop");
  window.Bind(FIELD(_textName), "p_text_name").In("p_bottom_bar_troop");
  window.Bind(FIELD(_textDestination), "p_text_destination")
      .In("p_bottom_bar_troop")
      .Click(&Self::OnDestinationClick);
}

void KingdomTouchCircleUIMediator::Describe(engine::ComponentDescription<Self>& type) {
  type.Field("radius", &Self::radius);
  type.Field("showTime", &Self::showTime);
  type.Field("gapTime", &Self::gapTime);
}

engine::Camera* KingdomTouchCircleUIMediator::GetActiveSceneCamera() {
  const KingdomScene* scene = SceneRefer::KingdomScene();
  return scene ? scene->EngineCamera() : nullptr;
}

void KingdomTouchCircleUIMediator::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  TouchCircleUIMediator::OnOpen(parameter);
  _param = std::dynamic_pointer_cast<KingdomTouchCircleUIParameter>(parameter);
  EventManager::Instance().TriggerEvent(GenericEvent(EventConstant::KINGDOM_TOUCH_CIRCLE_OPEN));
  const bool isTroop = _param && _param->circleMode == CircleMode::TROOP;
  _objTileBar->SetActive(_param && !isTroop);
  _objTroopBar->SetActive(isTroop);
  if (isTroop) {
    ShowTroopUI();
  } else if (_param) {
    ShowTileUI();
  }
}

void KingdomTouchCircleUIMediator::OnClose(const std::shared_ptr<UIParameter>& parameter) {
  TouchCircleUIMediator::OnClose(parameter);
  SpriteManager::Instance().UnLoadSprite(*_imageResource);
  if (const auto closed = std::exchange(_param, nullptr)) closed->onClose();
  EventManager::Instance().TriggerEvent(GenericEvent(EventConstant::KINGDOM_TOUCH_CIRCLE_CLOSE));
}

void KingdomTouchCircleUIMediator::OnLateFrame() {
  if (const engine::Camera* camera = _param ? GetActiveSceneCamera() : nullptr) FollowPoint(*camera);
}

void KingdomTouchCircleUIMediator::AdjustLayout() {
  const size_t count = _buttonList.size();
  for (size_t i = 0; i < count; ++i) {
    const float angle =
        count == 1 ? std::numbers::pi_v<float> / 2
                   : static_cast<float>(i) * std::numbers::pi_v<float> / static_cast<float>(count - 1);
    const Vector3 target(-std::cos(angle) * radius, std::sin(angle) * radius, 0);
    engine::Transform& button = _buttonList[i]->Place();
    const float delay = static_cast<float>(i) * gapTime;
    engine::TweenLocalPosition(button, target, showTime).SetEase(Ease::OutBack).SetDelay(delay);
    engine::TweenScale(button, Vector3(1), showTime).SetEase(Ease::OutBack).SetDelay(delay);
  }
}

void KingdomTouchCircleUIMediator::ShowTileUI() {
  const Coordinate& place = _param->location;
  _textCoordinate->SetText(place.ToShortString());
  const auto row = DBRefer::KingdomMapDatabase().FindCell(place.K, place.X, place.Y);
  const auto* resource = row ? ConfigRefer::BlockResourceTileConfig().Find(row->resource_id) : nullptr;
  _objResource->SetActive(resource != nullptr);
  if (resource) {
    const auto* kind = resource->ResourceType2Cell();
    SpriteManager::Instance().LoadSprite(kind ? kind->Icon : "", *_imageResource, "sp_icon_missing");
    Tick(0);
  }
  const auto& march = _param->marchData;
  const bool isHeld = row && march && march->uid == row->owner_id &&
                      (row->resource_type == static_cast<int32_t>(TileType::Camp) ||
                       row->resource_type == static_cast<int32_t>(TileType::Mine));
  const auto user = isHeld ? DBRefer::UserInfoDatabase().FindCell(march->uid) : nullptr;
  _plyaerName->Object().SetActive(user != nullptr);
  if (user) _plyaerName->SetText(user->FullNameWithAllianceAcronym());
}

void KingdomTouchCircleUIMediator::Tick(float) {
  if (!_param || !_objResource->ActiveSelf()) return;
  const Coordinate& place = _param->location;
  if (const auto row = DBRefer::KingdomMapDatabase().FindCell(place.K, place.X, place.Y))
    _textResourceValue->SetText(
        std::to_string(static_cast<int64_t>(ModuleRefer::GatherModule().GetRemainResource(*row))));
}

void KingdomTouchCircleUIMediator::ShowTroopUI() {
  const auto& march = _param->marchData;
  if (!march) return;
  const auto user = DBRefer::UserInfoDatabase().FindCell(march->uid);
  _textName->SetText(user ? user->FullNameWithAllianceAcronym() : "");
  _textMarchAction->SetText(GetMarchAction());
  if (auto* text = _textDestination->Get<engine::Text>())
    text->SetText(Utils::I18N("id_to") + " X:" + std::to_string(march->end_x) +
                  ", Y:" + std::to_string(march->end_y));
}

std::string KingdomTouchCircleUIMediator::GetMarchAction() const {
  using enum MarchDatabaseCell::EnumState;
  switch (_param->marchData->state) {
    case marching:
    case rally_attacking:
      return Utils::I18N("id_uppercase_marching");
    case encamping:
      return Utils::I18N("id_uppercase_encamping");
    case goHome:
      return Utils::I18N("id_uppercase_returning");
    default:
      return "";
  }
}

void KingdomTouchCircleUIMediator::OnDestinationClick() {
  const auto march = _param ? _param->marchData : nullptr;
  TouchCircleUtils::CloseKingdomTouchCircle();
  if (march) GotoUtils::GotoMapLocation(march->endLocation);
}

int OpenKingdomTouchCircle(std::vector<std::shared_ptr<SceneUIButtonComponentData>> buttons, MapTile& tile) {
  auto parameter = std::make_shared<KingdomTouchCircleParameter>();
  parameter->buttonDataList = std::move(buttons);
  parameter->mountPoint = tile.BoundingBox().Center();
  parameter->location = tile.Location();
  if (const auto& row = tile.GetData())
    parameter->marchData = DBRefer::MarchDatabase().FindCell(row->kid, row->owner_id, row->march_id);
  return UIManager::Instance().Open(UINameConstant::KingdomTouchCircleUIMediator, parameter);
}
