// The menu's buttons and their points.
#include "game/features/hud/bars/hud_lower_right_mediator.h"

#include "data/config/game_configs.h"
#include "engine/ui/widgets.h"
#include "framework/core/server_time.h"
#include "framework/ui/ui_manager.h"
#include "game/base/city_events.h"
#include "game/base/event_constant.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_refer.h"
#include "game/base/scene_refer.h"
#include "game/base/shop_constant.h"
#include "game/base/ui_name_constant.h"
#include "game/features/alliance/alliance_module.h"
#include "game/features/chat/contacts/contacts_chat_module.h"
#include "game/features/chat/parameters.h"
#include "game/features/guidance/guide/guide_module.h"
#include "game/features/guidance/quests/quest_module.h"
#include "game/features/inventory/inventory_module.h"
#include "game/features/kingdom/kingdom_scene.h"
#include "game/features/kingdom/mini_map/mini_map_module.h"
#include "game/features/mail/mail_module.h"
#include "game/features/player/player_module.h"
#include "game/features/shop/entries/shop_buttons.h"
#include "game/features/shop/goods/parameters.h"
#include "game/shell/goto_utils.h"
#include "game/ui/hud_red_point_id.h"
#include "game/ui/red_point_badges.h"
#include "game/ui/red_point_module.h"
#include "util/format/player_prefs_ex.h"
#include "util/localization/day_marks.h"

REGISTER_WINDOW(HudLowerRightMediator);

namespace {

constexpr const char* kStoreDay = "redpoint_store";  // the server's day on which the shop was last looked at

void Open(const char* window) {
  UIManager::Instance().Open(window);
}

void TellGuide(const char* button) {
  EventManager::Instance().TriggerEvent(
      SpecialButtonClickEvent(UINameConstant::HudLowerRightMediator, button));
}

}  // namespace

void HudLowerRightMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::Hud).Plain();
  window.Bind(FIELD(_kingdomBtn), "p_btn_kingdom").Click(&Self::OnKingdomClick);
  window.Bind(FIELD(_mapLabel), "p_text_kingdom").Label("id_wilds").In("p_btn_kingdom");
  window.Bind(FIELD(_cityBtn), "p_btn_city").Click(&Self::OnCityClick);
  window.Bind(FIELD(_cityLabel), "p_text_city").Label("id_my_base").In("p_btn_city");
  window.Bind(FIELD(_miniMapBtn), "p_btn_mini_map").Click(&Self::OnMiniMapClick);
  window.Bind(FIELD(_miniMapLabel), "p_mini_map").Label("id_map").In("p_btn_mini_map");
  window.Bind(FIELD(_questBtn), "p_btn_quest").Click(&Self::OnQuestClick);
  window.Bind(FIELD(_questBtnLabel), "p_text_quest").Label("id_missions").In("p_btn_quest");
  window.Bind(FIELD(_questPoint), "p_notification_quest").In("p_btn_quest");
  window.Bind(FIELD(_talentBtn), "p_btn_talents").Click(&Self::OnTalentClick);
  window.Bind(FIELD(_talentBtnLabel), "p_text_talents").Label("id_talents").In("p_btn_talents");
  window.Bind(FIELD(_allianceBtn), "p_btn_alliance").Click(&Self::OnAllianceClick);
  window.Bind(FIELD(_allianceLabel), "p_text_alliance").Label("id_alliance").In("p_btn_alliance");
  window.Bind(FIELD(_alliancePoint), "p_notification_alliance").In("p_btn_alliance");
  window.Bind(FIELD(_storeBtn), "p_btn_store").Click(&Self::OnStoreClick);
  window.Bind(FIELD(_storeLabel), "p_text_store").Label("id_item_shop").In("p_btn_store");
  window.Bind(FIELD(_storePoint), "p_notification_store").In("p_btn_store");
  window.Bind(FIELD(_inventoryBtn), "p_btn_inventory").Click(&Self::OnInventoryClick);
  window.Bind(FIELD(_inventoryLabel), "p_text_inventory").Label("id_backpack").In("p_btn_inventory");
  window.Bind(FIELD(_inventoryPoint), "p_notification_inventory").In("p_btn_inventory");
  window.Bind(FIELD(_mailBtn), "p_btn_mail").Click(&Self::OnMailClick);
  window.Bind(FIELD(_mailLabel), "p_text_mail").Label("id_mail").In("p_btn_mail");
  window.Bind(FIELD(_mailPoint), "p_notification_mail").In("p_btn_mail");
  window.Bind(FIELD(_eventBtn), "p_btn_event_center").Click(&Self::OnEventClick);
  window.Bind(FIELD(_eventLabel), "p_text_event_center").Label("id_events").In("p_btn_event_center");
  window.Bind(FIELD(_activityPoint), "p_notification_event").In("p_btn_event_center");
  window.Bind(FIELD(_contactsBtn), "p_btn_contacts").Click(&Self::OnContactsClick);
  window.Bind(FIELD(_contactsLabel), "p_text_contacts").Label("id_contacts").In("p_btn_contacts");
  window.Bind(FIELD(_contactsPoint), "p_notification_contacts").In("p_btn_contacts");
  window.Bind(FIELD(_trialBtn), "p_btn_trial").Click(&Self::OnTrialClick);
  window.Bind(FIELD(_trialLabel), "p_text_trial").Label("id_explorer_trail").In("p_btn_trial");
  window.Bind(FIELD(_hudLevelGift), "p_group_level_gift");
  window.Sample([] {
    auto parameter = std::make_shared<Parameter>();
    parameter->isCity = true;
    return parameter;
  });
}

void HudLowerRightMediator::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  const bool isCity = dynamic_cast<const Parameter&>(*parameter).isCity;
  _kingdomBtn->Object().SetActive(isCity);
  _cityBtn->Object().SetActive(!isCity);
  _miniMapBtn->Object().SetActive(!isCity);
  SetVisible(_hudLevelGift, isCity);
  if (isCity) {
    _hudLevelGift->Show();
  }
  FeedPoints();
  UpdateStorePoint();
  EventManager::Instance().AddListener(EventConstant::CITY_TILE_BATCH_MODIFY,
                                       To<&Self::OnCityTilesChanged>(this));
}

void HudLowerRightMediator::OnClose(const std::shared_ptr<UIParameter>&) {
  for (const Ref<HudRedPoint>& point :
       {_questPoint, _mailPoint, _activityPoint, _contactsPoint, _inventoryPoint}) {
    point->Release();
  }
  _alliancePoint->Release();
  _hudLevelGift->Hide();
  EventManager::Instance().RemoveListener(EventConstant::CITY_TILE_BATCH_MODIFY,
                                          To<&Self::OnCityTilesChanged>(this));
}

void HudLowerRightMediator::FeedPoints() {
  _questPoint->FeedData(HudRedPointId::ID_QUEST, ModuleRefer::QuestModule().GetFinishCount(), false);
  _mailPoint->FeedData(HudRedPointId::ID_MAIL,
                       static_cast<int32_t>(ModuleRefer::MailModule().GetUnreadMailTotalCount()), false);
  _contactsPoint->FeedData(HudRedPointId::ID_CONTACTS_ENTRANCE,
                           ModuleRefer::ContactsChatModule().GetTotalContactsRedPoints(), false);
  _inventoryPoint->FeedData(HudRedPointId::ID_INVENTORY_CHANGED,
                            std::max(ModuleRefer::InventoryModule().GetRedPoint(), 0), false);
  _activityPoint->FeedData(HudRedPointId::ID_ACTIVITY,
                           ModuleRefer::RedPointModule().GetRedPointCount(HudRedPointId::ID_ACTIVITY), true);
  _activityPoint->Object().SetActive(false);  // shown by the next change of its count
  const AllianceModule& alliance = ModuleRefer::AllianceModule();
  _alliancePoint->FeedData(HudPriorityPointId::ID_ALLIANCE, alliance.GetHudRedPointCount(),
                           alliance.GetHudPriorityPointCount());
}

void HudLowerRightMediator::UpdateStorePoint() {
  if (ModuleRefer::PlayerModule().Uid() == 0) {
    return;
  }
  if (PlayerPrefsEx::GetLongByUid(kStoreDay) < ServerTime::Instance().ServerTimestampInDays()) {
    _storePoint->FeedData(HudRedPointId::ID_STORE, 1, true);
  } else {
    ClearStorePoint();
  }
  UpdateStorePointVisibility();
}

void HudLowerRightMediator::UpdateStorePointVisibility() {
  const int32_t level =
      ConfigRefer::GameConfigsConfig().GetIntValue(GameConfigNameConstant::RED_DOT_SHOP_LEVEL_LIMIT, 0);
  const bool hasNews =
      PlayerPrefsEx::GetLongByUid(kStoreDay) < ServerTime::Instance().ServerTimestampInDays();
  _storePoint->Object().SetActive(hasNews && ModuleRefer::PlayerModule().StrongholdLevel() >= level);
}

void HudLowerRightMediator::ClearStorePoint() {
  PlayerPrefsEx::SetLongByUid(kStoreDay, ServerTime::Instance().ServerTimestampInDays());
  _storePoint->FeedData(HudRedPointId::ID_STORE, 0, true);
}

void HudLowerRightMediator::OnQuestClick() {
  ModuleRefer::QuestModule().OpenQuest(engine::RectOf(_questBtn->Object()));
}
void HudLowerRightMediator::OnTalentClick() {
  Open(UINameConstant::LordTalentActiveMediator);
}
void HudLowerRightMediator::OnKingdomClick() {
  GotoUtils::GotoKingdom();
}
void HudLowerRightMediator::OnCityClick() {
  GotoUtils::GotoCity();
}
void HudLowerRightMediator::OnInventoryClick() {
  Open(UINameConstant::InventoryMediator);
}
void HudLowerRightMediator::OnMailClick() {
  Open(UINameConstant::MailMainUIMediator);
}
void HudLowerRightMediator::OnContactsClick() {
  Brimwork::Open<ContactsMainUIMediator>({.defaultPage = ContactsMainParameter::Page::Private});
}

void HudLowerRightMediator::OnAllianceClick() {
  TellGuide("p_btn_alliance");
  Open(ModuleRefer::PlayerModule().AllianceID() != 0 ? UINameConstant::AllianceUIMediator
                                                     : UINameConstant::JoinAllianceUIMediator);
  EventManager::Instance().TriggerEvent(GenericEvent("allianceclick"));
}

void HudLowerRightMediator::OnStoreClick() {
  Brimwork::Open<CommonStoreMediator>({.shopGroup = ShopGroupName::ITEM_SHOP});
  ClearStorePoint();
}

void HudLowerRightMediator::OnEventClick() {
  TellGuide("p_btn_event_center");
  ModuleRefer::RedPointModule().ClearRedPoint(HudRedPointId::ID_ACTIVITY);
  Open(UINameConstant::ActivityCenterTableUIMediator);
  Utils::SetCacheSameDay("activity");
}

void HudLowerRightMediator::OnMiniMapClick() {
  MiniMapModule::OpenMiniMap(MiniMapParam::BackToKingdom(SceneRefer::KingdomScene()->LookAtLocation()));
}

void HudLowerRightMediator::OnTrialClick() {
  ModuleRefer::GuideModule().Execute("goto_city_pve");
}
