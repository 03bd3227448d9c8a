#include "game/features/march/march_module.h"

#include "data/config/building_type.h"
#include "data/config/game_configs.h"
#include "data/config/research.h"
#include "data/db/city.h"
#include "data/db/city_tile.h"
#include "data/db/user_info.h"
#include "framework/core/event_manager.h"
#include "framework/service/service_manager.h"
#include "framework/ui/ui_manager.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/march_events.h"
#include "game/base/module_catalogue.h"
#include "game/base/ui_name_constant.h"
#include "game/features/economy/benefits/benefit_module.h"
#include "game/features/economy/research/research_module.h"
#include "game/features/march/selection/march_ui_params.h"
#include "game/features/player/player_module.h"
#include "game/features/player/vip/vip_module.h"
#include "game/ui/message_box_utils.h"
#include "game/ui/message_boxes.h"
#include "net/requests/alliance_building.h"
#include "net/requests/city.h"
#include "net/requests/march.h"
#include "util/localization/i18n.h"

REGISTER_MODULE(MarchModule);

using Type = MarchDatabaseCell::EnumType;
using SubType = MarchDatabaseCell::EnumSubType;
using MarchState = MarchDatabaseCell::EnumState;

namespace {

struct StartMarchUserData {
  const MarchModule* sender;
  MarchModule::AnswerCallback callback;
};
struct RecallMarchUserData {
  const MarchModule* sender;
  Delegate<void()> callback;
};

void Send(std::shared_ptr<ServiceParameter> request, Ref<engine::RectTransform> lockable = {},
          std::any userData = {}) {
  ServiceManager::Instance().Send(std::move(request), lockable, std::move(userData));
}

template <class Accept>
int32_t CountMarches(Accept accept) {
  int32_t count = 0;
  for (const auto& march : DBRefer::MarchDatabase().Rows()) count += accept(*march);
  return count;
}

/// The button that says "confirm" does it; it stands where others have "cancel".
void AskBefore(const char* title, const std::string& content, Delegate<void()> action) {
  auto box = std::make_shared<MessageBoxTwoMediator::Parameter>();
  box->title = Utils::I18N(title);
  box->content = content;
  box->confirmText = Utils::I18N("id_uppercase_cancel");
  box->cancelText = Utils::I18N("id_uppercase_confirm");
  box->cancelCallback = std::move(action);
  UIManager::Instance().Open(UINameConstant::MessageBoxTwoMediator, box);
}

bool IsAllLearned(const ResearchGroupConfigCell& group) {
  const auto levels = ConfigRefer::ResearchMainConfig().All(
      [&group](const ResearchMainConfigCell& level) { return level.Group == group.InternalId; });
  return !levels.empty() && std::ranges::all_of(levels, [](const auto* level) {
    return ModuleRefer::ResearchModule().IsLearn(level->InternalId);
  });
}

/// The name under which the server knows a kind of march.
std::string NameOf(Type type) {
  MarchDatabaseCell march;
  march.type = type;
  return march.ToJson()["type"].AsText();
}

void OpenVip() {
  UIManager::Instance().Open(UINameConstant::VipUIMediator);
}

}  // namespace

void MarchModule::Listen(const ListenerSwitch& turn) {
  turn.Answer(MarchStartMarchParameter::SERVICE_EVENT_NAME, To<&MarchModule::OnStartMarchCallback>(this));
  turn.Answer(MarchRecallMarchParameter::SERVICE_EVENT_NAME, To<&MarchModule::OnRecallMarchCallback>(this));
  turn.Answer(CitySendEmbassyTroopBackParameter::SERVICE_EVENT_NAME,
              To<&MarchModule::OnSendEmbassyTroopBack>(this));
  MarchDatabase& marches = DBRefer::MarchDatabase();
  turn.Change(marches.OnBatchAdd, To<&MarchModule::OnMarchUpdate>(this));
  turn.Change(marches.OnBatchModify, To<&MarchModule::OnMarchUpdate>(this));
  turn.Change(marches.OnBatchDelete, To<&MarchModule::OnMarchDelete>(this));
  turn.Change(marches.OnBatchChanged, To<&MarchModule::OnMarchChanged>(this));
}

void MarchModule::OnMarchUpdate(const Rows& rows) {
  EventManager::Instance().TriggerEvent(MarchUpdateEvent(rows));
}
void MarchModule::OnMarchDelete(const Rows& rows) {
  EventManager::Instance().TriggerEvent(MarchDeleteEvent(rows));
}
void MarchModule::OnMarchChanged(const Rows& rows) {
  EventManager::Instance().TriggerEvent(MarchChangedEvent(rows));
}

int32_t MarchModule::GetMaxSlotCount() const {
  return static_cast<int32_t>(ModuleRefer::BenefitModule().GetValue("calc_march_limit", 0));
}

int32_t MarchModule::GetCurrentMarchCount(int64_t uid) const {
  return CountMarches(
      [uid](const MarchDatabaseCell& march) { return march.uid == uid && march.type != Type::rally_attack; });
}

int32_t MarchModule::GetMyMarchCount() const {
  return GetCurrentMarchCount(ModuleRefer::PlayerModule().Uid());
}

int32_t MarchModule::GetRan2MeMarchCount() const {
  const auto& city = ModuleRefer::PlayerModule().City();
  if (!city || city->peace_shield_job_id == 0) return 0;
  return CountMarches([&, uid = ModuleRefer::PlayerModule().Uid()](const MarchDatabaseCell& march) {
    return (march.sub_type == SubType::city_attack || march.sub_type == SubType::scout) &&
           march.opp_id == uid && (march.end_x == city->map_x || march.end_y == city->map_y);
  });
}

bool MarchModule::HasGatherTroops() const {
  return CountMarches([uid = ModuleRefer::PlayerModule().Uid()](const MarchDatabaseCell& march) {
           return march.uid == uid &&
                  (march.state == MarchState::gathering || march.state == MarchState::gathering_super_mine);
         }) > 0;
}

int32_t MarchModule::CheckMarchResearchComplete() const {
  for (const char* constant : {"march_slot_research_1", "march_slot_research_2", "march_slot_research_3"}) {
    const auto* setting = ConfigRefer::GameConfigsConfig().Find(constant);
    const auto* group = setting ? ConfigRefer::ResearchGroupConfig().Find(setting->Value) : nullptr;
    if (group && !IsAllLearned(*group)) return group->InternalId;
  }
  return 0;
}

bool MarchModule::IsVipMarchSlotAvaliable() const {
  const VipModule& vip = ModuleRefer::VipModule();
  return vip.UserVipLevel() >= ConfigRefer::GameConfigsConfig().GetIntValue("march_slot_vip_level_1", 0) &&
         vip.IsVipActive();
}

bool MarchModule::CheckMarchSlots() const {
  if (GetRemainSlot() > 0) return true;
  const bool hasLab = DBRefer::CityTileDatabase().GetByBuildingType(
                          ConfigRefer::BuildingTypeConfig().s2i("university")) != nullptr;
  const int32_t research = CheckMarchResearchComplete();
  const bool hasVip = IsVipMarchSlotAvaliable();
  const auto openResearch = [] { UIManager::Instance().Open(UINameConstant::ResearchMainMediator); };
  if (hasLab && research > 0 && !hasVip) {
    auto box = std::make_shared<MessageBoxTwoMediator::Parameter>();
    box->title = Utils::I18N("id_uppercase_march_slots_full");
    box->content = Utils::I18N("march_slots_full_description");
    box->confirmText = Utils::I18N("id_uppercase_go_to_research_lab");
    box->cancelText = Utils::I18N("id_uppercase_activate_vip");
    box->confirmCallback = openResearch;
    box->cancelCallback = OpenVip;
    UIManager::Instance().Open(UINameConstant::MessageBoxTwoMediator, box);
    return false;
  }
  auto box = std::make_shared<MessageBoxOneMediator::Parameter>();
  box->Title = Utils::I18N("id_uppercase_march_slots_full");
  box->Content = Utils::I18N(hasLab ? "march_slots_full_description" : "march_slots_full_lab_tip");
  box->ButtonText = Utils::I18N("id_uppercase_confirm");
  if (hasLab && research > 0) {
    box->ButtonText = Utils::I18N("id_uppercase_go_to_research_lab");
    box->ConfirmCallback = openResearch;
  } else if (hasLab && !hasVip) {
    box->ButtonText = Utils::I18N("id_uppercase_activate_vip");
    box->ConfirmCallback = OpenVip;
  }
  UIManager::Instance().Open(UINameConstant::MessageBoxOneMediator, box);
  return false;
}

bool MarchModule::OpenMarchPanel(const std::shared_ptr<DefualtMarchUIParam>& param) const {
  if (!CheckMarchSlots()) return false;
  OpenMarchSelectUI(param);
  return true;
}

void MarchModule::OpenMarchSelectUI(const std::shared_ptr<DefualtMarchUIParam>& param) const {
  UIManager::Instance().Open(UINameConstant::MarchSoliderSelectUIMediator, param);
}

void MarchModule::StartMarch(Type marchType, int32_t x, int32_t y, int32_t tileType, int64_t oppId,
                             const OrderedMap<int32_t, int64_t>& soldiers, int32_t dinoId,
                             Ref<engine::RectTransform> lockable, AnswerCallback callback) {
  Json troops = Json::Object();
  for (const auto& [unit, count] : soldiers) troops.Set(std::to_string(unit), count);
  Send(std::make_shared<MarchStartMarchParameter>(x, y, std::move(troops), NameOf(marchType), tileType,
                                                  dinoId, oppId, false),
       lockable, StartMarchUserData{this, std::move(callback)});
}

void MarchModule::StartMarch(std::shared_ptr<MarchStartMarchParameter> param, AnswerCallback callback) {
  Send(std::move(param), {}, StartMarchUserData{this, std::move(callback)});
}

void MarchModule::ConfirmMarch(const MarchStartMarchParameter& march) {
  Send(std::make_shared<MarchConfirmMarchParameter>(march.x, march.y, march.troops, march.type,
                                                    march.tile_type, march.i_beast, march.opp_id));
}

void MarchModule::SendScoutRequest(int32_t x, int32_t y, int32_t tileType, int64_t opp_id) {
  StartMarch(Type::scout, x, y, tileType, opp_id, {}, 0, {}, {});
}

void MarchModule::OnStartMarchCallback(bool ret, const BaseServiceResponse& response) {
  if (response.payload.Has("break_shield")) {
    const auto march = response.ParamAs<MarchStartMarchParameter>();
    if (response.payload["break_shield"].AsInt() == 1 && march)
      MessageBoxUtils::ShowPeaceShieldWarning(
          [march, userData = response.GetUserData()] {
            march->confirm = true;
            ServiceManager::Instance().SendWithFullScreenLock(march, userData);
          },
          {});
    return;
  }
  const auto* asked = response.UserDataAs<StartMarchUserData>();
  if (asked && asked->sender == this) asked->callback(ret, response);
  EventManager::Instance().TriggerEvent(GenericEvent(EventConstant::MARCH_START_RESULT));
}

void MarchModule::RecallMarch(int64_t worldId, int64_t marchId, Ref<engine::RectTransform> lockable,
                              Delegate<void()> callback) {
  AskBefore("id_uppercase_recall", Utils::I18N("march_recall_confirm"), [=, this] {
    Send(std::make_shared<MarchRecallMarchParameter>(worldId, marchId), lockable,
         RecallMarchUserData{this, callback});
  });
}

void MarchModule::OnRecallMarchCallback(bool ret, const BaseServiceResponse& response) {
  const auto* asked = response.UserDataAs<RecallMarchUserData>();
  if (ret && asked && asked->sender == this) asked->callback();
}

void MarchModule::SendBuildingTroopBack(int64_t kingdom_id, int64_t map_x, int64_t map_y, int64_t back_uid) {
  const auto user = DBRefer::UserInfoDatabase().FindCell(back_uid);
  AskBefore(
      "id_uppercase_send_back", Utils::I18N("building_send_back_troops_confirm", 0, user ? user->name : ""),
      [=] {
        Send(std::make_shared<AllianceBuildingSendTroopsBackParameter>(kingdom_id, map_x, map_y, back_uid));
      });
}

void MarchModule::SendEmbassyTroopBack(int64_t backUid, Ref<engine::RectTransform> lockable) {
  Send(std::make_shared<CitySendEmbassyTroopBackParameter>(backUid), lockable);
}

void MarchModule::SendEmbassyAllTroopBack(Ref<engine::RectTransform> lockable) {
  Send(std::make_shared<CitySendEmbassyAllTroopBackParameter>(), lockable);
}

void MarchModule::OnSendEmbassyTroopBack(bool ret, const BaseServiceResponse&) {
  if (ret) EventManager::Instance().TriggerEvent(GenericEvent(EventConstant::MARCH_TROOP_RECALL));
}

OrderedMap<int64_t, int64_t> MarchModule::GetReinforceList(int64_t uid) const {
  OrderedMap<int64_t, int64_t> list;
  for (const auto& march : DBRefer::MarchDatabase().Rows())
    if (march->sub_type == SubType::reinforce && march->opp_uid == uid && !list.contains(march->uid))
      list[march->uid] = march->march_id;
  return list;
}

std::vector<std::shared_ptr<MarchDatabaseCell>> MarchModule::GetReinforceByUid(int64_t uid) const {
  return DBRefer::MarchDatabase().All([uid](const MarchDatabaseCell& march) {
    return march.type == Type::reinforce && march.opp_uid == uid && march.state == MarchState::reinforcing;
  });
}

bool MarchModule::IsPlayerReinforcedBySelf(int64_t targetUid) const {
  const auto marches = GetReinforceByUid(targetUid);
  return std::ranges::any_of(
      marches, [uid = ModuleRefer::PlayerModule().Uid()](const auto& march) { return march->uid == uid; });
}

void MarchModule::GetMyRelatedMarches(std::any userData) {
  const bool isRepaired = DBRefer::MarchDatabase().ClearStuckMarches() > 0;
  Send(std::make_shared<MarchMyRelatedMarchesParameter>(isRepaired), {}, std::move(userData));
}
