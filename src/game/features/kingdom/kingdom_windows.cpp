/*
 * Opens windows for places on the kingdom map, sends the teleports a player confirms, and fills
 * the monster window. A teleport starts with a message box, whose confirm callback sends the
 * request under a full screen lock. The monster window takes its tile row from a
 * KingdomTileParameter, finds the static data by the row's resource_id and fills its texts once,
 * on opening. The row and the result of the stamina check stay in fields, and a later click on
 * attack works from these.
 */
#include "game/features/kingdom/kingdom_windows.h"

#include "data/config/items.h"
#include "data/config/map.h"
#include "data/config/npc.h"
#include "data/config/shop.h"
#include "data/db/kingdom_map.h"
#include "data/db/march.h"
#include "data/db/package.h"
#include "data/db/user_info.h"
#include "engine/system/application.h"
#include "engine/ui/widgets.h"
#include "framework/core/app_info_manager.h"
#include "framework/core/sound_manager.h"
#include "framework/service/service_manager.h"
#include "framework/ui/ui_manager.h"
#include "framework/ui/window_description.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/features/kingdom/grid/static_map_data.h"
#include "game/features/kingdom/kingdom_map_module.h"
#include "game/features/march/march_module.h"
#include "game/features/march/march_utils.h"
#include "game/features/march/selection/march_ui_params.h"
#include "game/features/player/player_module.h"
#include "game/ui/message_boxes.h"
#include "game/ui/shop_links.h"
#include "game/ui/toast_module.h"
#include "net/requests/item.h"
#include "util/format/num_utils.h"
#include "util/localization/i18n.h"
#include "util/ui/brim_gui_utils.h"

#include "game/features/economy/stamina/stamina_module.h"

REGISTER_WINDOW(KingdomMonsterDetailUIMediator);

namespace {

// Follows the quick shop entry to its shop cell and from there to the group cell that carries the
// price. Null when a link of this chain is missing, which Teleport treats like a lack of diamonds.
const ShopLinkConfigCell* TeleportOffer() {
  const auto* quick = ConfigRefer::ShopQuickConfig().Find("shop_quick_item_targettele");
  const auto* goods = quick ? quick->ShopId2Cell() : nullptr;
  return goods ? goods->Group2Cell() : nullptr;
}

// Runs when the player confirms, so the item count and the diamonds are read at that moment and
// not when the box opened. An item in the package goes first; diamonds are spent only when there
// is none.
void Teleport(const ItemlistConfigCell& item, const Coordinate& place) {
  ServiceManager& services = ServiceManager::Instance();
  if (DBRefer::PackageDatabase().GetUserItemCount(item.InternalId) > 0) {
    services.SendWithFullScreenLock(
        std::make_shared<ItemUseAdvancedTeleportParameter>(item.InternalId, 1, place.X, place.Y));
    return;
  }
  const ShopLinkConfigCell* offer = TeleportOffer();
  // The null check must stay in front, as the price is read from the offer. Diamonds equal to the
  // price are enough: 500 against a price of 500 sends the purchase.
  if (!offer || ModuleRefer::ResourceModule().Diamond() < offer->Price) {
    Utils::ShowGetMoreDiamond();
  } else {
    services.SendWithFullScreenLock(
        std::make_shared<ItemBuyAndUseAdvancedTeleportParameter>(offer->InternalId, 1, place.X, place.Y));
  }
}

// Returns as soon as the box is open. The callback runs later, so it must hold copies of what it
// needs and no references to the caller's locals.
void AskBeforeMoving(const std::string& title, const std::string& content, Delegate<void()> confirm) {
  auto box = std::make_shared<MessageBoxTwoMediator::Parameter>();
  box->title = title;
  box->content = content;
  box->buttonState = MessageBoxButtonState::cancelGreen;
  box->confirmCallback = std::move(confirm);
  UIManager::Instance().Open(UINameConstant::MessageBoxTwoMediator, box);
}

/// The sound of a monster by its model.
const char* SoundOf(const std::string& model) {
  constexpr std::pair<const char*, const char*> kSounds[] = {
      {"monster_direwolf", "sfx_kingdom_monster_click_1"},
      {"monster_grafit", "sfx_kingdom_monster_click_2"},
      {"monster_vulture", "sfx_kingdom_monster_click_3"},
      {"monster_tiger", "sfx_kingdom_monster_click_4"},
      {"monster_woolymammoth", "sfx_kingdom_monster_click_5"},
      {"monster_carnotaurus", "sfx_kingdom_monster_click_6"},
  };
  // Compares the whole text, so a model with a suffix finds nothing. The caller then plays no
  // sound.
  for (const auto& [name, sound] : kSounds)
    if (model == name) return sound;
  return nullptr;
}

}  // namespace

// Wraps the row in the parameter type that the tile windows cast back to in OnOpen. A window
// opened here with another expectation would find no row.
void KingdomWindows::Open(const char* window, std::shared_ptr<KingdomMapDatabaseCell> row) {
  UIManager::Instance().Open(window, std::make_shared<KingdomTileParameter>(std::move(row)));
}

void KingdomWindows::ConfirmTeleport(const Coordinate& place) {
  const auto* item = ConfigRefer::ItemlistConfig().Find("item_targettele");
  if (!item) return;
  // The place is captured by value because the reference may be gone when the player answers. The
  // item is held as a pointer, so its config cell has to stay where it is until then.
  AskBeforeMoving(item->LocName(), item->LocDescription() + "\n" + place.ToShortString(),
                  [item, place] { Teleport(*item, place); });
}

// Unlike ConfirmTeleport this has no way to pay with diamonds: without at least one item in the
// package it ends before a box is shown.
void KingdomWindows::JoinKingdom(int32_t kid) {
  const auto* item = ConfigRefer::ItemlistConfig().Find("item_beginnertele");
  if (!item || DBRefer::PackageDatabase().GetUserItemCount(item->InternalId) < 1) return;
  AskBeforeMoving(Utils::I18N("id_uppercase_enter_zone"),
                  Utils::I18N("zone_enter_new_zone_random_confirm", 0, item->LocName()), [item, kid] {
                    ServiceManager::Instance().SendWithFullScreenLock(
                        std::make_shared<ItemUseNewbieTeleportParameter>(item->InternalId, 1, kid));
                  });
}

void KingdomWindows::OpenUpdatePage() {
  engine::Application::OpenUrl(AppInfoManager::Instance().UpdateUrl);
}

// Labels that stay the same are set here, while UpdateUI fills the bound texts. It uses the bound
// fields without a null check, so a field added there needs its binding here.
void KingdomMonsterDetailUIMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::Dialog).Size(760, 560);
  window.Bind(FIELD(_title), "p_dlg_title_text");
  window.Bind(FIELD(_description), "p_text_discription");
  window.Bind(FIELD(_coordinate), "p_value_coordinate");
  window.Child<engine::Text>("p_text_recommended_power").Label("id_recommended_troop_power");
  window.Bind(FIELD(_power), "p_value_recommended_power");
  window.Child<engine::Text>("p_panel_title_text").Label("id_chance_to_get");
  window.Bind(FIELD(_rewards), "p_text_rewards");
  window.Bind(FIELD(_requirement), "p_text_requirement");
  window.Bind(FIELD(_stamina), "p_text_attack_value");
  window.Bind(FIELD(_attack), "p_btn_attack").Text("id_uppercase_attack").Click(&Self::OnAttackClick);
  window.Child<engine::Button>("p_btn_go_to").Text("id_uppercase_go_to").Click(&Self::OnGotoClick);
}

void KingdomMonsterDetailUIMediator::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  // A missing parameter or one of another type gives a null row, and the window stays unfilled. In
  // a fresh window _enough is then still false, so a click on attack stops at the toast before it
  // would read _row.
  const auto given = std::dynamic_pointer_cast<KingdomTileParameter>(parameter);
  _row = given ? given->mapData : nullptr;
  if (_row) UpdateUI();
}

void KingdomMonsterDetailUIMediator::UpdateUI() {
  const StaticTileData* data = ModuleRefer::StaticMapDataModule().Configs().Get(_row->resource_id);
  // A tile without monster data leaves the texts as they are. Data with a monster must carry
  // npcMonster too, since both are dereferenced below.
  if (!data || !data->monster) return;
  const MonsterConfigCell& monster = *data->monster;
  const NpcMonsterConfigCell& npc = *data->npcMonster;
  const auto& user = ModuleRefer::PlayerModule().UserInfo();
  const int64_t level = user ? user->monster_level : 0;
  _title->SetText(Utils::I18N("id_lv") + std::to_string(monster.Level) + " " + npc.LocalizedName());
  _description->SetText(npc.LocalizedDescription());
  _coordinate->SetText(_row->Location().ToString());
  _power->SetText(NumUtils::Format(npc.RecommendedPower, NumRuleType::SHOW_ORIGINAL_NUMBERS,
                                   RoundOffType::TRUNC_MANTISSA));
  // The hint shows from two levels above the player's value on. With a value of 5, a monster of
  // level 6 hides it, and one of level 7 shows it and names level 6.
  _requirement->Object().SetActive(level < monster.Level - 1);
  _requirement->SetText(Utils::I18N("monster_attack_recommended_monster_level_description", 0, level + 1));
  std::string rewards;
  for (const auto& [name, icon] : monster.RewardDisplay)
    rewards += (rewards.empty() ? "" : ", ") + Utils::I18N(name);
  _rewards->SetText(rewards);
  // Kept for OnAttackClick. Too little stamina turns the cost red but leaves the button enabled,
  // so that a click can explain why.
  _enough = ModuleRefer::StaminaModule().GetCurrentStamina() >= monster.CostStamina;
  _stamina->SetText(std::to_string(monster.CostStamina));
  _stamina->SetColor(_enough ? engine::Color(0.2f, 0.15f, 0.1f) : engine::Color(1, 0, 0));
  // The button depends on the kingdom alone: a monster in another kingdom can be looked at but not
  // attacked.
  BrimGUIUtils::ButtonEnable(*_attack, ModuleRefer::PlayerModule().Kid() == _row->kid);
  if (const char* sound = SoundOf(npc.Model)) SoundManager::Instance().PlayUI(sound);
}

// Uses the stamina result from UpdateUI and does not count again. The march panel gets the tile
// and its resource_id, the same id by which the monster was looked up.
void KingdomMonsterDetailUIMediator::OnAttackClick() {
  if (!_enough) {
    ModuleRefer::ToastModule().AddSimpleToast(Utils::I18N("monster_attack_not_enough_stamina_description"));
    return;
  }
  ModuleRefer::MarchModule().OpenMarchPanel(MarchUtils::GenerateStartMarchParameter(
      _row->Location(), MarchDatabaseCell::EnumType::attack, TileType::Monster, _row->resource_id));
}

// Takes nothing from _row: the map module looks for a monster by itself, and this window closes to
// clear the view.
void KingdomMonsterDetailUIMediator::OnGotoClick() {
  ModuleRefer::KingdomMapModule().FindNearMonsterByMaxLevel();
  CloseSelf();
}
