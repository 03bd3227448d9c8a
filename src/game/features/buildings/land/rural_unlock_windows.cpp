// What an area costs, and paying for it.
#include "game/features/buildings/land/rural_unlock_windows.h"

#include <algorithm>
#include <set>

#include "base/json.h"
#include "data/config/building_type.h"
#include "data/config/items.h"
#include "data/config/npc.h"
#include "data/config/resources.h"
#include "data/config/rural.h"
#include "data/db/package.h"
#include "engine/ui/widgets.h"
#include "framework/core/n_logger.h"
#include "framework/core/sound_manager.h"
#include "framework/service/service_manager.h"
#include "framework/ui/ui_manager.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/base/shop_constant.h"
#include "game/base/ui_name_constant.h"
#include "game/features/city/city_module.h"
#include "game/features/economy/resources/parameters.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/features/march/march_module.h"
#include "game/features/march/selection/march_ui_params.h"
#include "game/features/shop/goods/parameters.h"
#include "game/ui/amount_format.h"
#include "game/ui/base_icon.h"
#include "game/ui/shop_links.h"
#include "game/ui/ui_component_helper.h"
#include "net/requests/city.h"
#include "util/localization/i18n.h"
#include "util/localization/time_texts.h"
#include "util/sprites/sprite_manager.h"
#include "util/ui/brim_gui_utils.h"

REGISTER_PART(RequireItemTableCell);
REGISTER_WINDOW(RuralResUnlockUIMediator);
REGISTER_PART(RuralUnlockCell);
REGISTER_WINDOW(RuralItemUnlockUIMediator);
REGISTER_WINDOW(RuralMonsterUnlockUIMediator);

namespace {

std::string RedWhen(bool isLacking, const std::string& text) {
  return isLacking ? BrimGUIUtils::GetColoredText("#FF0000FF", text) : text;
}

int32_t FirstArea(int32_t unlockType) {
  const auto* area = ConfigRefer::RuralSlotGroupConfig().First(
      [&](const RuralSlotGroupConfigCell& row) { return row.UnlockType == unlockType; });
  return area == nullptr ? 0 : area->InternalId;
}

}  // namespace

void RequireItemTableCell::Describe(WindowDescription<Self>& cell) {
  Pane row = cell.CardRow();
  row.Image(BIND(_icon, "p_icon_require")).Size(52, 52);
  row.Text(BIND(_requireDesc, "p_text_require"));
  row.Image(BIND(_iconTick, "p_icon_tick"), "sp_sign_check").Size(32, 32);
  row.Image(BIND(_iconCross, "p_icon_cross"), "sp_icon_close").Size(32, 32);
  row.Button(BIND(_button, "p_btn_get_more"), "id_uppercase_get_more", &Self::OnButtonClick).Size(140, 48);
}

void RequireItemTableCell::OnFeedData(const DataObject& data) {
  const auto* row = data.As<RequireItemData>();
  if (row == nullptr) {
    return;
  }
  SpriteManager::Instance().LoadSprite(row->IconPath, _icon, "sp_icon_missing");
  BrimUtils::SetVisible(_iconTick, row->IsConditionSatisfield);
  BrimUtils::SetVisible(_iconCross, !row->IsConditionSatisfield);
  BrimUtils::SetVisible(_button, !row->IsConditionSatisfield);
  _requireDesc->SetText(row->RequireDesc);
  getMoreActionHandler = row->onGetMoreHandler;
}

void RequireItemTableCell::Release() {
  TableViewCellBase::Release();
  SpriteManager::Instance().UnLoadSprite(_icon);
  getMoreActionHandler = nullptr;
}

void RequireItemTableCell::OnButtonClick() {
  if (getMoreActionHandler) {
    getMoreActionHandler();
  }
}

void RuralResUnlockUIMediator::Describe(WindowDescription<Self>& window) {
  window.Dialog("id_uppercase_reclaim").Size(760, 560);
  window.Column(BIND(_objInUI, "p_focus")).Size(2, 2);
  window.Paragraph("rural_reclaim_description").Centered().Name("p_text_description");
  window.List<RequireItemTableCell>(BIND(_table, "p_table_require"));
  window.Foot().Button(BIND(_btnUnlock, "p_btn_unlock"), "id_uppercase_reclaim", &Self::OnUnlockClick);
  window.Sample([] {
    const auto parameter = std::make_shared<Parameter>();
    parameter->i_slot_group = FirstArea(1);
    return parameter;
  });
}

void RuralResUnlockUIMediator::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  _params = std::dynamic_pointer_cast<Parameter>(parameter);
  _group = _params ? ConfigRefer::RuralSlotGroupConfig().Find(_params->i_slot_group) : nullptr;
  if (_group == nullptr) {
    return;
  }
  if (_params->targetObj) {
    _objInScenePosition = _params->targetObj->Place().Position();
  }
  UpdateRows();
  ServiceManager::Instance().AddResponseCallback(CityBlockUnlockParameter::SERVICE_EVENT_NAME,
                                                 To<&Self::OnUnlocked>(this));
  EventManager::Instance().AddListener(EventConstant::RESOURCE_CHANGED, To<&Self::OnResourceChanged>(this));
}

void RuralResUnlockUIMediator::OnClose(const std::shared_ptr<UIParameter>&) {
  ServiceManager::Instance().RemoveResponseCallback(CityBlockUnlockParameter::SERVICE_EVENT_NAME,
                                                    To<&Self::OnUnlocked>(this));
  EventManager::Instance().RemoveListener(EventConstant::RESOURCE_CHANGED,
                                          To<&Self::OnResourceChanged>(this));
}

void RuralResUnlockUIMediator::UpdateRows() {
  _table->clear();
  for (const auto& [id, amount] : _group->ResourceCost) {
    const auto* resource = ConfigRefer::ResourceMainConfig().Find(id);
    if (resource == nullptr) {
      continue;
    }
    const int64_t owned = ModuleRefer::ResourceModule().GetResourceAmount(id);
    const auto row = std::make_shared<RequireItemData>();
    row->IconPath = resource->IconPath();
    row->RequireDesc =
        RedWhen(owned < amount, AmountFormat::Short(owned)) + "/" + AmountFormat::Short(amount);
    row->IsConditionSatisfield = owned >= amount;
    row->onGetMoreHandler = [resource] { Open<ResourceUseOrBuyUIMediator>({.resType = resource->Id}); };
    _table->addChild(row);
  }
}

Amounts RuralResUnlockUIMediator::Lacking() const {
  Amounts cost;
  for (const auto& [id, amount] : _group->ResourceCost) {
    cost[id] = amount;
  }
  return ModuleRefer::ResourceModule().GetLackResources(cost);
}

void RuralResUnlockUIMediator::OnUnlockClick() {
  const Amounts lacking = Lacking();
  if (lacking.empty()) {
    Send(true);
    return;
  }
  Utils::OpenResourceNotEnoughMediator(
      Utils::I18N("id_uppercase_insufficient_resources"), Utils::I18N("id_not_enough_resources_tip"),
      Utils::I18N("id_uppercase_reclaim"), lacking, Delegate<void()>::While(this, [this] { Send(true); }));
}

void RuralResUnlockUIMediator::Send(bool isAgreed) {
  if (isAgreed) {
    ModuleRefer::CityModule().SendUnlockSlotByResource(_params->i_slot_group,
                                                       FormulaHelper::Resources2Diamond(Lacking()),
                                                       _btnUnlock->Get<engine::RectTransform>());
  }
}

void RuralResUnlockUIMediator::OnUnlocked(bool result, const BaseServiceResponse&) {
  if (result) {
    CloseSelf();
  }
}

void RuralUnlockCell::Describe(WindowDescription<Self>& cell) {
  cell.Size(170, 190);
  Pane card = cell.Card().Grow();
  card.Image(BIND(_image, "p_icon_building")).Grow();
  card.Text(BIND(_name, "p_text_name")).Centered();
}

void RuralUnlockCell::OnFeedData(const DataObject& data) {
  if (const auto* type = data.As<const BuildingTypeConfigCell>()) {
    SpriteManager::Instance().LoadSprite(type->ImagePath, _image, "sp_icon_missing");
    _name->SetText(type->LocName());
  }
}

void RuralItemUnlockUIMediator::Describe(WindowDescription<Self>& window) {
  window.Dialog("id_uppercase_reclaim").Size(860, 0);
  Pane item = window.CardRow();
  item.Slot(BIND(_iconRoot, "p_item_avatar")).Size(110, 110);
  Pane texts = item.Column();
  texts.Heading(BIND(_iconName, "p_text_item_name"));
  texts.Text(BIND(_amountText, "p_text_amount"));
  texts.Paragraph(BIND(_description, "p_text_description")).Small();
  window.List<RuralUnlockCell>(BIND(_tableView, "p_table_buildings")).Sideways().Size(0, 214);
  Pane buttons = window.Foot();
  buttons.Button(BIND(_getMoreButton, "p_btn_get_more"), "id_uppercase_get_more", &Self::OnGetMoreClick)
      .Blue();
  buttons.Button(BIND(_unlockButton, "p_btn_unlock"), "id_uppercase_reclaim", &Self::OnUnlockClick);
  window.Sample([] {
    const auto parameter = std::make_shared<Parameter>();
    parameter->i_slot_group = FirstArea(2);
    return parameter;
  });
}

void RuralItemUnlockUIMediator::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  _params = std::dynamic_pointer_cast<Parameter>(parameter);
  if (!_params) {
    NLogger::Error("params should not be null");
    return;
  }
  ServiceManager::Instance().AddResponseCallback(CityBlockUnlockParameter::SERVICE_EVENT_NAME,
                                                 To<&Self::OnUnlocked>(this));
  if (const auto* group = ConfigRefer::RuralSlotGroupConfig().Find(_params->i_slot_group)) {
    ShowItem(*group);
    ShowBuildings();
  } else {
    NLogger::Error("slot group cell is null");
  }
}

void RuralItemUnlockUIMediator::OnClose(const std::shared_ptr<UIParameter>&) {
  ServiceManager::Instance().RemoveResponseCallback(CityBlockUnlockParameter::SERVICE_EVENT_NAME,
                                                    To<&Self::OnUnlocked>(this));
  CallBaseComponentsRelease();
}

void RuralItemUnlockUIMediator::ShowItem(const RuralSlotGroupConfigCell& group) {
  if (group.ItemCost.empty()) {
    return;
  }
  const auto& [id, count] = *group.ItemCost.begin();  // one kind of thing is asked for
  const auto* item = ConfigRefer::ItemlistConfig().Find(id);
  if (item == nullptr) {
    NLogger::Error("item config cell {0} is null", id);
    return;
  }
  const int64_t owned = DBRefer::PackageDatabase().GetUserItemCount(id);
  _iconName->SetText(item->LocColorName());
  _description->SetText(item->LocDescription());
  _amountText->SetText(Utils::I18N("id_own") + ":" + RedWhen(owned < count, Utils::FormatThousands(owned)) +
                       "/" + Utils::FormatThousands(count));
  BrimUtils::SetVisible(_getMoreButton, owned < count);
  BrimUtils::SetVisible(_unlockButton, owned >= count);
  if (auto* icon =
          UIComponentHelper::CreateInstanceReplaceChildren<BaseIcon>("child_item_standard_s", *_iconRoot)) {
    icon->FeedData(BaseIconDataUtils::CreateItemIconData(id, count, false, false));
  }
}

void RuralItemUnlockUIMediator::ShowBuildings() {
  std::set<int32_t> zones;
  for (const auto* slot : ConfigRefer::RuralSlotConfig().GetSlotsList(_params->i_slot_group)) {
    zones.insert(slot->SlotType);
  }
  _tableView->clear();
  _tableView->SetDataList(ConfigRefer::BuildingTypeConfig().All(
      [&zones](const BuildingTypeConfigCell& type) { return zones.contains(type.CityZone); }));
}

void RuralItemUnlockUIMediator::OnGetMoreClick() {
  Open<CommonStoreMediator>({.shopGroup = ShopGroupName::ITEM_SHOP});
}

void RuralItemUnlockUIMediator::OnUnlockClick() {
  ModuleRefer::CityModule().SendUnlockSlotByItem(_params->i_slot_group,
                                                 _unlockButton->Get<engine::RectTransform>());
  SoundManager::Instance().PlayUI(PrefabPathConstant::SFX_RURAL_UNLOCK_RURAL_AREA);
}

void RuralItemUnlockUIMediator::OnUnlocked(bool result, const BaseServiceResponse&) {
  if (result) {
    CloseSelf();
  }
}

void RuralMonsterUnlockUIMediator::Describe(WindowDescription<Self>& window) {
  window.Dialog().Title(BIND(_title, "p_text_title")).Size(680, 0);
  window.Stage().Size(0, 260).Image(BIND(_monster, "p_icon_monster"));
  window.Paragraph("rural_monster_description").Centered().Name("p_text_description");
  window.Card().Figure("id_recommended_power", BIND(_recommendPowerValue, "p_value_power"),
                       "sp_hud_icon_combat_power");
  window.Foot().Button(BIND(_attackBtn, "p_btn_attack"), "id_uppercase_attack", &Self::OnAttackClick);
  window.Sample([] {
    const auto parameter = std::make_shared<Parameter>();
    parameter->i_slot_group = FirstArea(3);
    return parameter;
  });
}

void RuralMonsterUnlockUIMediator::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  _params = std::dynamic_pointer_cast<Parameter>(parameter);
  const auto* group = _params ? ConfigRefer::RuralSlotGroupConfig().Find(_params->i_slot_group) : nullptr;
  const auto* monster = group ? group->MonsterId2Cell() : nullptr;
  if (monster == nullptr) {
    NLogger::Error(group ? "monster cannot found" : "rural group config is null");
    return;
  }
  _title->SetText(monster->LocalizedName());
  SpriteManager::Instance().LoadSprite(monster->Image, _monster, "sp_icon_missing");
  _recommendPowerValue->SetText(Utils::FormatThousands(monster->RecommendedPower));
}

void RuralMonsterUnlockUIMediator::OnAttackClick() {
  const auto march = std::make_shared<CityMarchParam>();
  march->i_slot_group = _params->i_slot_group;
  CloseSelf();
  ModuleRefer::MarchModule().OpenMarchSelectUI(march);
}
