// Icons over the city's buildings: each fetches what waits there, or opens the window about it.
#include "data/city_constant.h"
#include "data/db/city_tile.h"
#include "data/db/quest.h"
#include "framework/core/sound_manager.h"
#include "game/base/city_events.h"
#include "game/base/common_constant.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/beast/beast_module.h"
#include "game/features/buildings/wall/parameters.h"
#include "game/features/city/city_collect.h"
#include "game/features/city/city_senders.h"
#include "game/features/city/overlays/city_boat_bubble_view.h"
#include "game/features/city/overlays/head_icon_parameters.h"
#include "game/features/daily/month_card/parameters.h"
#include "game/features/daily/tasks/parameters.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/features/economy/vault/parameters.h"
#include "game/features/equipment/equipment_module.h"
#include "game/features/guidance/quests/timer_quest_module.h"
#include "game/features/map_actions/intelligence/intelligence_module.h"
#include "game/features/map_actions/intelligence/parameters.h"
#include "game/features/military/pension/pension_module.h"
#include "game/features/shop/gifts/limited_time_chest_module.h"
#include "game/features/shop/gifts/parameters.h"
#include "game/features/shop/trade_post/parameters.h"
#include "game/ui/widgets/pulse.h"
#include "net/requests/city.h"

namespace {

constexpr const char* Urgent = ColorConstant::TEXT_RED;
constexpr const char* Calm = ColorConstant::TEXT_GREEN;

}  // namespace

/// `Icon` has OnCollectClick, and the constant Sprite unless it chooses its picture later. Example is what
/// tests open it with.
template <class Icon, class Taken = CityHeadParameter>
class HeadIcon : public Window<Taken, CityHeadUIMediator> {
 public:
  using Self = Icon;
  // An icon replaces these defaults by declaring a member of the same name. Nothing here is
  // virtual: Describe has to read them as `Icon::Sprite` and so on, because the bare name inside
  // this template would give the default.
  static constexpr const char* Sprite = "";
  static constexpr const char* ButtonName = "p_btn_collect";
  static constexpr const char* IconName = "p_icon_res";
  static constexpr bool HasClickSound = true;  // false where the tap has a sound of its own
  static constexpr bool HasTime = false;
  static Taken Example() { return {}; }

  // The bubble itself is the button, so a tap anywhere on it counts, and the picture lies inside
  // it. Icons that choose their picture on opening leave Sprite empty and fill `_resIcon`
  // themselves.
  static void Describe(WindowDescription<Icon>& window) {
    window.Layer(UIMediatorType::SceneUI).Plain().Scene("CityScene").Sample([] { return Icon::Example(); });
    Pane bubble = window.Stack(BIND(_collectBtn, Icon::ButtonName)).On("sp_bubble").Size(84, 92);
    bubble.Field().Click(&Icon::OnCollectClick, Icon::HasClickSound);
    bubble.Image(BIND(_resIcon, Icon::IconName), Icon::Sprite).Size(56, 56).At(Edge::Top, {0, 10});
    // Without HasTime the strip is never built and `_timeRoot` and `_timeText` stay unbound, so
    // ShowTime is only for icons that set HasTime.
    if constexpr (Icon::HasTime) {
      Pane time = bubble.Stack(BIND(_timeRoot, "p_base_time")).On("sp_hud_bar").Size(110, 26);
      time.At(Edge::Bottom, {0, -28}).Text(BIND(_timeText, "p_value_time")).Small().Light().Bold().Centered();
    }
  }

 protected:
  Ref<engine::RectTransform> CollectRect() const { return engine::RectOf(_collectBtn->Object()); }
  // An empty time hides the strip together with its background; otherwise the text is red when
  // urgent and green when not.
  void ShowTime(const std::string& time, bool isUrgent) {
    SetVisible(_timeRoot, !time.empty());
    _timeText->SetText(BrimGUIUtils::GetColoredText(isUrgent ? Urgent : Calm, time));
  }

  Ref<engine::Button> _collectBtn;
  Ref<engine::Image> _resIcon;
  Ref<engine::SceneObject> _timeRoot;  // holds the text; both only with HasTime
  Ref<engine::Text> _timeText;
};

// ---- What waits in a building ----

class BarracksHeadUIMediator : public HeadIcon<BarracksHeadUIMediator, BuildingHeadParameter> {
 public:
  static constexpr bool HasClickSound = false;
  static constexpr const char* Sprite = "sp_icon_troop_amount";
  // Only sends the request. The icon stays until the success reply in OnOpen closes it, so after a
  // failure it can be tapped again.
  void OnCollectClick() { CityCollect::Troops(Given().i_slot, CollectRect()); }

 private:
  void OnOpen() override {
    // The event does the same as a tap, but only for this building: other barracks may have icons
    // open that hear it too.
    Listen().Event<CollectTroopsEvent>([this](const CollectTroopsEvent& event) {
      if (event.i_slot == Given().i_slot) OnCollectClick();
    });
    // Success is announced for the kind of request, not for one building, so the slot is compared
    // with the sender's. The sender is null when the request carried other user data, and such a
    // reply is ignored.
    Listen().Success<CityCollectTroopParameter>([this](const BaseServiceResponse& response) {
      const auto* sender = response.UserDataAs<CollectTroopSender>();
      if (sender != nullptr && sender->i_slot == Given().i_slot) CloseSelf();
    });
  }
};
REGISTER_WINDOW(BarracksHeadUIMediator);

// Follows the barracks icon: a tap or a matching event sends the request, and the success reply
// for the same slot closes it. It keeps the usual click sound.
class CombineResourceHeadUIMediator : public HeadIcon<CombineResourceHeadUIMediator, BuildingHeadParameter> {
 public:
  static constexpr const char* Sprite = "sp_icon_scene_city_building_combine";
  void OnCollectClick() { CityCollect::CombinedResource(Given().i_slot, CollectRect()); }

 private:
  void OnOpen() override {
    Listen().Event<CollectCombinedResourceEvent>([this](const CollectCombinedResourceEvent& event) {
      if (event.i_slot == Given().i_slot) OnCollectClick();
    });
    Listen().Success<CityCollectCombinedResourceParameter>([this](const BaseServiceResponse& response) {
      const auto* sender = response.UserDataAs<CollectCombinedResourceSender>();
      if (sender != nullptr && sender->i_slot == Given().i_slot) CloseSelf();
    });
  }
};
REGISTER_WINDOW(CombineResourceHeadUIMediator);

class ForgeHeadUIMediator : public HeadIcon<ForgeHeadUIMediator, BuildingHeadParameter> {
 public:
  static constexpr bool HasClickSound = false;
  static constexpr const char* Sprite = "sp_icon_building_hint_equipment_forged";
  // The slot isn't passed on, and this class has no listener that closes the icon after
  // collecting. The event below does compare the slot, and hands over the button as well.
  void OnCollectClick() { ModuleRefer::EquipmentModule().DoCollectEquipment(); }

 private:
  void OnOpen() override {
    Listen().Event<CollectForgeEvent>([this](const CollectForgeEvent& event) {
      if (event.i_slot == Given().i_slot) ModuleRefer::EquipmentModule().DoCollectEquipment(_collectBtn);
    });
  }
};
REGISTER_WINDOW(ForgeHeadUIMediator);

class CollectResHeadUIMediator : public HeadIcon<CollectResHeadUIMediator, BuildingHeadParameter> {
 public:
  // Takes the slot of the player's highest house, so that tests open the icon over a real
  // building. Without a house the slot is 0.
  static BuildingHeadParameter Example() {
    BuildingHeadParameter parameter;
    const auto house = DBRefer::CityTileDatabase().GetMaxLevelCell(CityConstant::HOUSE);
    parameter.i_slot = house ? house->i_slot : 0;
    return parameter;
  }
  // Collects by building type, not by slot, and then raises the event that closes the icon,
  // without waiting for a reply. Other open icons of this class listen to the same event and close
  // with it.
  void OnCollectClick() {
    // OnOpen found no building in the slot, so there is nothing to collect.
    if (_buildingType == 0) return;
    ModuleRefer::ResourceModule().CollectResources(_buildingType);
    RaiseEvent(EventConstant::CLOSE_RESOURCE_BUBBLE);
  }
  bool NeedCombineCanvas() const override { return true; }

 private:
  // The type is looked up once and kept for the tap. If the slot holds no building, the icon gets
  // neither a picture nor the listener that would close it.
  void OnOpen() override {
    const auto building = DBRefer::CityTileDatabase().GetBySlotId(Given().i_slot);
    _buildingType = building ? building->i_building_type : 0;
    if (building) {
      ShowSprite(_resIcon, ModuleRefer::ResourceModule().GetResourceIcon(_buildingType));
      Listen().Event(EventConstant::CLOSE_RESOURCE_BUBBLE, [this] { CloseSelf(); });
    }
  }
  void OnClose() override { ReleaseSprite(_resIcon); }

  int32_t _buildingType = 0;
};
REGISTER_WINDOW(CollectResHeadUIMediator);

class DinoHospitalHeadUIMediator : public HeadIcon<DinoHospitalHeadUIMediator, BuildingHeadParameter> {
 public:
  static constexpr bool HasClickSound = false;
  static constexpr const char* Sprite = "sp_icon_scene_city_building_beast_info";
  void OnCollectClick() {
    // The event goes out right after the call, not after the reply; the icon itself waits for the
    // success below.
    ModuleRefer::BeastModule().CollectHealBeast(Given().i_slot, _collectBtn);
    RaiseEvent(EventConstant::BEAST_RECOVER_END);
  }

 private:
  void OnOpen() override {
    // No slot is compared here: success of any such request closes the icon.
    Listen().Success<CityCollectBeastParameter>([this] { CloseSelf(); });
  }
};
REGISTER_WINDOW(DinoHospitalHeadUIMediator);

class BeastAltarHeadUIMediator : public HeadIcon<BeastAltarHeadUIMediator, BeastAltarHeadParameter> {
 public:
  // One hint is set so that there is something to show; with none, OnOpen would close the window
  // at once.
  static BeastAltarHeadParameter Example() {
    BeastAltarHeadParameter parameter;
    parameter.hints.canAnyUnlock = true;
    return parameter;
  }
  // Follows the current hint, then asks for the next one: the icon takes that one's picture, or
  // closes when none is left.
  void OnCollectClick() {
    if (const BeastHint* hint = Given().hints.Next()) hint->Follow();
    UpdateUI();
  }

 private:
  void OnOpen() override { UpdateUI(); }
  // Also runs on opening, so an icon opened without a pending hint closes immediately.
  void UpdateUI() {
    if (const BeastHint* hint = Given().hints.Next()) {
      ShowSprite(_resIcon, hint->icon);
    } else {
      CloseSelf();
    }
  }
};
REGISTER_WINDOW(BeastAltarHeadUIMediator);

// ---- What comes for a while ----

class TimerQuestHeadUIMediaotr : public HeadIcon<TimerQuestHeadUIMediaotr> {
 public:
  static constexpr bool HasTime = true;
  static constexpr const char* Sprite = "sp_icon_resistance_tasks";
  // The limit itself is still calm: 1800 left is green, 1799 is red.
  static constexpr int64_t THRESHOLD = 1800;  // seconds
  void OnCollectClick() {
    ModuleRefer::TimerQuestModule().TryOpenTimerQuestUIMediator(_collectBtn);
    SoundManager::Instance().PlayUI(PrefabPathConstant::SFX_CITY_TEMPORARY_TASK);
  }
  // Reads the parameter on each call instead of keeping a copy, so the icon follows when the owner
  // writes a new place into it.
  engine::Vector3 RootPosition() const override { return Given().mountPoint; }

 private:
  // The quest is fetched once and kept, while its time is read again each second. The direct call
  // fills the strip before the first of those seconds has passed.
  void OnOpen() override {
    _quest = ModuleRefer::TimerQuestModule().MyTimerQuestInfo();
    UpdateTime();
    Listen().EverySecond(&TimerQuestHeadUIMediaotr::UpdateTime);
  }
  void UpdateTime() {
    // No quest counts as no time left, and both give an empty text, which hides the strip.
    const int64_t left = _quest ? _quest->TaskLeftTime() : 0;
    ShowTime(left > 0 ? Utils::FormatSimpleTime(left) : "", left < THRESHOLD);
  }

  std::shared_ptr<TimerQuestDatabaseCell> _quest;
};
REGISTER_WINDOW(TimerQuestHeadUIMediaotr);

class IntelligenceHeadUIMediator : public HeadIcon<IntelligenceHeadUIMediator> {
 public:
  static constexpr const char* Sprite = "sp_icon_express_package";
  void OnCollectClick() {
    // The collect window opens only when GetInfo calls back with the item and its count. The
    // lambda captures nothing, so it doesn't need this icon to be alive by then.
    ModuleRefer::IntelligenceModule().GetInfo(CollectRect(), [](int32_t itemId, int32_t count) {
      Open<IntelligenceCollectUIMediator>({.itemId = itemId, .count = count});
    });
  }
  engine::Vector3 RootPosition() const override { return Given().mountPoint; }
  // Moves only the picture, not the bubble around it. Both calls are public because it is for the
  // icon's holder to start and stop the movement.
  void StartBubbleShake() { _pulse.Run(_resIcon->Place(), true); }
  void StopBubbleShake() { _pulse.Run(_resIcon->Place(), false); }

 private:
  Pulse _pulse;
};
REGISTER_WINDOW(IntelligenceHeadUIMediator);

class LimitedTimeChestHeadUIMediator : public HeadIcon<LimitedTimeChestHeadUIMediator> {
 public:
  static constexpr bool HasTime = true;
  static constexpr const char* Sprite = "sp_icon_timer_chest";
  void OnCollectClick() { ModuleRefer::LimitedTimeChestModule().OpenCollectTimeChestUI(); }

 private:
  void OnOpen() override {
    _chest = ModuleRefer::LimitedTimeChestModule().BigTimerChestInfo();
    Listen().EverySecond(&LimitedTimeChestHeadUIMediator::UpdateTime);
  }
  // At 600 seconds the time is already red, as the limit is included here. When there is no chest
  // or its event is over, the icon doesn't close itself: it raises the update event, again each
  // second for as long as it stays open.
  void UpdateTime() {
    constexpr int64_t urgent = 600;  // seconds
    if (_chest && ModuleRefer::LimitedTimeChestModule().IsChestEventOpen()) {
      ShowTime(CityBoatBubbleView::ShortTime(_chest->GetLeftTime()), _chest->GetLeftTime() <= urgent);
    } else {
      RaiseEvent(EventConstant::LIMITED_TIME_CHEST_UPDATE);
    }
  }

  std::shared_ptr<BigTimerChestInfo> _chest;
};
REGISTER_WINDOW(LimitedTimeChestHeadUIMediator);

class BoatHeadUIMediator : public HeadIcon<BoatHeadUIMediator, BoatHeadParameter> {
 public:
  static constexpr const char* ButtonName = "p_btn_tips";
  static constexpr const char* IconName = "p_icon_tips";
  // The three kinds differ in when the icon goes. For the activity it stays, for an active month
  // card it closes when the opened window calls back, and for an inactive one it closes at once.
  // `return void(...)` drops the result of Open, so that the case can end in a single statement.
  void OnCollectClick() {
    switch (Given().icon_type) {
      case BoatHeadParameter::Icon_Activity:
        return void(Open<DailyActivityUIMediator>());
      case BoatHeadParameter::Icon_Month_Active:
        // The callback may come long after the tap, when the icon may already be gone, hence
        // Weakly around the lambda that uses `this`.
        return void(Open<DailyMonthUIMediator>({.callBack = Weakly(this, [this] { CloseSelf(); })}));
      case BoatHeadParameter::Icon_Month_UnActive:
        Open<DailyMonthUIMediator>();
        CloseSelf();
    }
  }

 private:
  void OnOpen() override {
    // Indexed by IconType, so the order must match the enum's values: Icon_Month_UnActive is 2 and
    // picks the third name. A new kind needs an entry here and a case in OnCollectClick.
    const char* const icons[] = {"sp_icon_building_hint_daily_activity",
                                 "sp_icon_building_hint_month_card_collect",
                                 "sp_icon_building_hint_month_card_inactive"};
    ShowSprite(_resIcon, icons[Given().icon_type]);
  }
};
REGISTER_WINDOW(BoatHeadUIMediator);

// ---- Ways to a window ----

class WallFireHeadUIMediator : public HeadIcon<WallFireHeadUIMediator, WallHeadParameter> {
 public:
  static constexpr const char* ButtonName = "p_btn_tips";
  static constexpr const char* Sprite = "sp_icon_wall_fire";
  void OnCollectClick() { Open<WallDefenseUIMediator>(Defense(Given())); }
  // Carries the target slot over from the icon's parameter to the window's. It is static and
  // public so that the garrison icon below can open the same window in the same way.
  static WallDefenseParameter Defense(const WallHeadParameter& head) {
    WallDefenseParameter parameter;
    parameter.targetSlot = head.targetSlot;
    return parameter;
  }
};
REGISTER_WINDOW(WallFireHeadUIMediator);

class WallGarrisionHeadUIMediator : public HeadIcon<WallGarrisionHeadUIMediator, WallHeadParameter> {
 public:
  static constexpr const char* ButtonName = "p_btn_tips";
  static constexpr const char* Sprite = "sp_icon_scene_city_building_beast_defense";
  void OnCollectClick() { Open<WallDefenseUIMediator>(WallFireHeadUIMediator::Defense(Given())); }
};
REGISTER_WINDOW(WallGarrisionHeadUIMediator);

class TradePostHeadUIMediator : public HeadIcon<TradePostHeadUIMediator, BuildingHeadParameter> {
 public:
  static constexpr const char* Sprite = "sp_icon_trading_post_hint";
  // Opens the window with a default parameter; the slot the icon was given isn't passed on.
  void OnCollectClick() { Open<TradePostUIMediator>(TradePostParameter()); }
};
REGISTER_WINDOW(TradePostHeadUIMediator);

// Like the two icons below, it adds only a picture and a tap to HeadIcon and needs no OnOpen. The
// tap doesn't close the icon.
class DiamondHeadUIMediator : public HeadIcon<DiamondHeadUIMediator> {
 public:
  static constexpr const char* Sprite = "sp_icon_item_resource_diamond_1";
  void OnCollectClick() { Open<VaultUIMediator>(); }
};
REGISTER_WINDOW(DiamondHeadUIMediator);

class LevelGiftHeadUIMediator : public HeadIcon<LevelGiftHeadUIMediator> {
 public:
  static constexpr const char* Sprite = "sp_icon_gift";
  void OnCollectClick() { Open<LevelGiftUIMediator>(); }
};
REGISTER_WINDOW(LevelGiftHeadUIMediator);

class PensionTipsHeadUIMediator : public HeadIcon<PensionTipsHeadUIMediator> {
 public:
  static constexpr const char* Sprite = "sp_icon_resource_gold";
  // Leaves it to the module to open the window, where the two icons above open theirs directly.
  void OnCollectClick() { ModuleRefer::PensionModule().OpenPensionUI(); }
};
REGISTER_WINDOW(PensionTipsHeadUIMediator);
