// HudLowerRightMediator: the game's menu in the corner of the main screen.
#include "data/config/game_configs.h"
#include "game/base/city_events.h"
#include "game/base/economy_events.h"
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
#include "game/features/city/window_parameters.h"
#include "game/features/guidance/guide/guide_module.h"
#include "game/features/guidance/quests/quest_module.h"
#include "game/features/hud/entries/day_mark.h"
#include "game/features/hud/entries/entry_look.h"
#include "game/features/inventory/inventory_module.h"
#include "game/features/kingdom/kingdom_scene.h"
#include "game/features/kingdom/mini_map/mini_map_module.h"
#include "game/features/mail/mail_module.h"
#include "game/features/player/player_module.h"
#include "game/features/shop/entries/shop_buttons.h"
#include "game/features/shop/goods/parameters.h"
#include "game/shell/goto_utils.h"
#include "game/ui/hud_red_point_id.h"
#include "game/ui/particles_above_window.h"
#include "game/ui/red_point_badges.h"
#include "game/ui/red_point_module.h"
#include "util/localization/day_marks.h"

namespace {

// Remembers whether the shop's point is still due. It is a constant outside the window, so
// reopening the menu doesn't bring back a point that OnStoreClick has cleared.
constexpr DayMark StoreMark("redpoint_store");

// The name must equal the one given to the button in the description, which is "p_btn_" and the
// kind: "alliance" gives "p_btn_alliance". A changed kind has to be changed here too.
void TellGuide(const char* button) {
  RaiseEvent(SpecialButtonClickEvent(UINameConstant::HudLowerRightMediator, button));
}

}  // namespace

// Describe lays out the menu and binds the members below, OnOpen then fits it to the city or the
// map, and FeedPoints fills the badges from their modules. The window keeps no counts of its own:
// a badge is right as of the last feeding, so a new source of change needs its own listener in
// OnOpen. Clicks mostly lead straight to another window; those on the shop and the events also
// settle their badge.
class HudLowerRightMediator : public Window<std::optional<HudLowerRightParameter>> {
 public:
  using Self = HudLowerRightMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  static void DescribeMenu(Pane window);
  static void DescribeSide(Pane window);
  /// The large button between the city and the map.
  static Pane DescribeWay(Pane window, const std::string& kind, const char* picture, const char* label,
                          OwnerMethod<> onClick);

  void OnOpen(const HudLowerRightParameter& given) override;
  void OnClose() override;
  void FeedPoints();
  /// The shop's point is for those who have a stronghold of some level.
  void UpdateStorePoint();

  void OnQuestClick() { ModuleRefer::QuestModule().OpenQuest(); }
  void OnTalentClick() { Open(UINameConstant::LordTalentActiveMediator); }
  void OnKingdomClick() { GotoUtils::GotoKingdom(); }
  void OnCityClick() { GotoUtils::GotoCity(); }
  void OnInventoryClick() { Open(UINameConstant::InventoryMediator); }
  void OnMailClick() { Open(UINameConstant::MailMainUIMediator); }
  void OnAllianceClick();
  void OnStoreClick();
  void OnMiniMapClick();
  void OnEventClick();
  void OnContactsClick() {
    Brimwork::Open<ContactsMainUIMediator>({.defaultPage = ContactsMainParameter::Page::Private});
  }
  void OnTrialClick() { ModuleRefer::GuideModule().Execute("goto_city_pve"); }
  // For windows that are opened by name and need no parameter. Those with a parameter go through
  // Brimwork::Open.
  static void Open(const char* window) { UIManager::Instance().Open(window); }

  Ref<engine::Image> _bar;
  // This button and the one for the city lie on the same spot, so OnOpen must show exactly one of
  // them.
  Ref<engine::SceneObject> _kingdomBtn;
  Ref<engine::SceneObject> _cityBtn;
  Ref<engine::SceneObject> _miniMapBtn;
  Ref<HudLevelGiftBtn> _hudLevelGift;
  Ref<HudRedPoint> _questPoint;
  Ref<HudRedPoint> _mailPoint;
  Ref<HudRedPoint> _activityPoint;
  Ref<HudRedPoint> _contactsPoint;
  Ref<HudRedPoint> _inventoryPoint;
  Ref<HudRedPoint> _storePoint;
  // Takes a priority count beside the plain one, hence a type of its own.
  Ref<HudPriorityPoint> _alliancePoint;
};

REGISTER_WINDOW(HudLowerRightMediator);

void HudLowerRightMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::Hud).Sample([] {
    HudLowerRightParameter city;
    city.isCity = true;
    return city;
  });
  DescribeMenu(window);
  DescribeSide(window);
  // Both large buttons are described at the same place. The returned pane is bound as a whole, so
  // hiding it takes picture and label along.
  DescribeWay(window, "kingdom", "sp_icon_world", "id_wilds", &Self::OnKingdomClick)
      .Also(BIND(_kingdomBtn, "p_btn_kingdom"));
  DescribeWay(window, "city", "sp_icon_city", "id_my_base", &Self::OnCityClick)
      .Also(BIND(_cityBtn, "p_btn_city"));
}

void HudLowerRightMediator::DescribeMenu(Pane window) {
  // The bar reaches beyond the screen: phones with a notch or round corners have the menu farther inside.
  window.Stack().Size(812, 112).At(Edge::BottomRight, {-90, -22}).Cover(BIND(_bar), "sp_panel_dark_solid");
  // The offset of 128 leaves room for the large button, which takes up 12 + 112 = 124 from the
  // right edge. Six entries of 92 then reach to 128 + 552 = 680, still on the bar, which ends at
  // 812 - 90 = 722. A seventh would stick out at 772.
  Pane menu = window.Row().Spacing(0).At(Edge::BottomRight, {128, 6});
  // The kind names both the button and its label. The entry is returned so that a badge can be
  // attached, and the order of the calls below is the order in the row.
  const auto add = [&menu](const std::string& kind, const char* picture, const char* label,
                           OwnerMethod<> onClick) {
    Pane entry = menu.Stack().Name("p_btn_" + kind).Size(92, 80).OnClick(onClick);
    entry.Image(picture).Size(58, 58).At(Edge::Top, {0, 0});
    EntryLook::Named(entry.Text(label).Name("p_text_" + kind))
        .Small()
        .Light()
        .Bold()
        .Size(92, 24)
        .At(Edge::Bottom, {0, 0});
    return entry;
  };
  EntryLook::Point(add("store", "sp_icon_shop", "id_item_shop", &Self::OnStoreClick),
                   BIND(_storePoint, "p_notification_store"));
  // Has no badge, so the returned entry is dropped.
  add("trial", "sp_icon_pve_city_specific_missions", "id_explorer_trail", &Self::OnTrialClick);
  EntryLook::Point(add("quest", "sp_icon_quest", "id_missions", &Self::OnQuestClick),
                   BIND(_questPoint, "p_notification_quest"));
  EntryLook::Point(add("alliance", "sp_icon_alliance", "id_alliance", &Self::OnAllianceClick),
                   BIND(_alliancePoint, "p_notification_alliance"));
  EntryLook::Point(add("mail", "sp_icon_mail", "id_mail", &Self::OnMailClick),
                   BIND(_mailPoint, "p_notification_mail"));
  EntryLook::Point(add("inventory", "sp_icon_bag", "id_backpack", &Self::OnInventoryClick),
                   BIND(_inventoryPoint, "p_notification_inventory"));
}

void HudLowerRightMediator::DescribeSide(Pane window) {
  // Starts at 124, just where the large button below it ends: 12 + 112.
  Pane side = window.Column().Spacing(0).At(Edge::BottomRight, {8, 124});
  const auto add = [&side](const std::string& kind, const char* picture, const char* label,
                           OwnerMethod<> onClick) {
    Pane entry = EntryLook::Button(side, {}, onClick).Name("p_btn_" + kind);
    EntryLook::Picture(entry.Image(picture));
    EntryLook::Caption(entry, {}, label).Name("p_text_" + kind);
    return entry;
  };
  Pane map = add("mini_map", "sp_icon_map", "id_map", &Self::OnMiniMapClick);
  // Bound as a whole because OnOpen hides it in the city.
  map.Also(BIND(_miniMapBtn, "p_btn_mini_map")).In("p_text_mini_map").Name("p_mini_map");
  EntryLook::Point(add("contacts", "sp_icon_friends", "id_contacts", &Self::OnContactsClick),
                   BIND(_contactsPoint, "p_notification_contacts"));
  add("talents", "sp_icon_lord_talents", "id_talents", &Self::OnTalentClick);
  EntryLook::Point(add("event_center", "sp_icon_events", "id_events", &Self::OnEventClick),
                   BIND(_activityPoint, "p_notification_event"));
  // The height of 90 is the visible top of the bar: 112 - 22. A higher bar would need this moved
  // as well.
  window.Part(BIND(_hudLevelGift)).At(Edge::BottomRight, {220, 90});
}

// The round button comes first, so that the picture and the label lie on top of it. The caller
// binds the returned pane, since each of the two has its own member.
Pane HudLowerRightMediator::DescribeWay(Pane window, const std::string& kind, const char* picture,
                                        const char* label, OwnerMethod<> onClick) {
  Pane way = window.Stack().Name("p_btn_" + kind).Size(112, 112).At(Edge::BottomRight, {12, 12});
  way.OnClick(onClick).Image("sp_btn_round_yellow").Size(112, 112).At(Edge::Top, {0, 0});
  way.Image(picture).Size(76, 76).At(Edge::Top, {0, 12});
  way.Text(label).Name("p_text_" + kind).Small().Light().Bold().Size(104, 26).At(Edge::Bottom, {0, 2});
  return way;
}

void HudLowerRightMediator::OnOpen(const HudLowerRightParameter& given) {
  _bar->raycastTarget = true;  // a tap beside its buttons is none on the city
  // In the city the way leads out to the kingdom; on the map it leads back to the city, and the
  // small map joins it.
  SetVisible(_kingdomBtn, given.isCity);
  SetVisible(_cityBtn, !given.isCity);
  SetVisible(_miniMapBtn, !given.isCity);
  // The gift has to be started by its own Show in the city, while on the map hiding its object is
  // enough.
  given.isCity ? _hudLevelGift->Show() : SetVisible(_hudLevelGift, false);
  FeedPoints();
  // The stronghold is part of the city, so a change of tiles may lift its level over the shop's
  // limit.
  Listen().Event(EventConstant::CITY_TILE_BATCH_MODIFY, &Self::UpdateStorePoint);
  // Marks that last for a day run out here, so the badges are fed anew even if the menu stays open
  // overnight.
  Listen().Event<DayChangedEvent>(&Self::FeedPoints);
  ParticlesAboveWindow::Follow(*this);
}

void HudLowerRightMediator::OnClose() {
  for (const auto& point : {_questPoint, _mailPoint, _activityPoint, _contactsPoint, _inventoryPoint}) {
    point->Release();
  }
  // Stands apart from the loop because the list above can hold one type only, and this is a
  // HudPriorityPoint.
  _alliancePoint->Release();
  _hudLevelGift->Hide();
}

// Safe to repeat at any time: it reads the present counts and adds nothing up. OnOpen calls it
// once and each new day calls it again.
void HudLowerRightMediator::FeedPoints() {
  _questPoint->FeedData(HudRedPointId::ID_QUEST, ModuleRefer::QuestModule().GetFinishCount());
  _mailPoint->FeedData(HudRedPointId::ID_MAIL,
                       static_cast<int32_t>(ModuleRefer::MailModule().GetUnreadMailTotalCount()));
  _contactsPoint->FeedData(HudRedPointId::ID_CONTACTS_ENTRANCE,
                           ModuleRefer::ContactsChatModule().GetTotalContactsRedPoints());
  // A negative count is fed as none: -1 becomes 0.
  _inventoryPoint->FeedData(HudRedPointId::ID_INVENTORY_CHANGED,
                            std::max(ModuleRefer::InventoryModule().GetRedPoint(), 0));
  _activityPoint->FeedData(HudRedPointId::ID_ACTIVITY,
                           ModuleRefer::RedPointModule().GetRedPointCount(HudRedPointId::ID_ACTIVITY), true);
  const AllianceModule& alliance = ModuleRefer::AllianceModule();
  _alliancePoint->FeedData(HudPriorityPointId::ID_ALLIANCE, alliance.GetHudRedPointCount(),
                           alliance.GetHudPriorityPointCount());
  // Belongs to the feeding because the shop's mark can fall due again with a new day.
  UpdateStorePoint();
}

// Both conditions must hold. With a limit of 5, a stronghold of level 4 feeds 0 and one of level 5
// feeds 1, as long as the mark is due. The 0 is fed too, as that is what takes a shown point away.
void HudLowerRightMediator::UpdateStorePoint() {
  const int32_t level =
      ConfigRefer::GameConfigsConfig().GetIntValue(GameConfigNameConstant::RED_DOT_SHOP_LEVEL_LIMIT, 0);
  const bool isShown = StoreMark.IsDue() && ModuleRefer::PlayerModule().StrongholdLevel() >= level;
  _storePoint->FeedData(HudRedPointId::ID_STORE, isShown ? 1 : 0, true);
}

void HudLowerRightMediator::OnAllianceClick() {
  TellGuide("p_btn_alliance");
  // An id of 0 means that the player has no alliance, so he gets the window for joining one.
  Open(ModuleRefer::PlayerModule().AllianceID() != 0 ? UINameConstant::AllianceUIMediator
                                                     : UINameConstant::JoinAllianceUIMediator);
  RaiseEvent(EventConstant::ALLIANCE_BUTTON_CLICK);
}

void HudLowerRightMediator::OnStoreClick() {
  Brimwork::Open<CommonStoreMediator>({.shopGroup = ShopGroupName::ITEM_SHOP});
  // Must come before the update, which asks the mark whether it is due and would otherwise feed 1
  // again.
  StoreMark.Clear();
  UpdateStorePoint();
}

// The guide is told before the new window opens, and the badge is settled by the click itself,
// whatever the player does in that window.
void HudLowerRightMediator::OnEventClick() {
  TellGuide("p_btn_event_center");
  Utils::SetCacheSameDay(HudRedPointId::ID_ACTIVITY);  // the next line tells the badge
  ModuleRefer::RedPointModule().ClearRedPoint(HudRedPointId::ID_ACTIVITY);
  Open(UINameConstant::ActivityCenterTableUIMediator);
}

// Needs the kingdom's scene for the place the camera looks at, which the small map takes as its
// way back. OnOpen hides the button in the city.
void HudLowerRightMediator::OnMiniMapClick() {
  MiniMapModule::OpenMiniMap(MiniMapParam::BackToKingdom(SceneRefer::KingdomScene()->LookAtLocation()));
}
