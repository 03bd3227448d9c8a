// Three windows that open an area of the city: for resources, for things, or by a fight.
#include <functional>
#include <set>

#include "data/config/building_type.h"
#include "data/config/items.h"
#include "data/config/npc.h"
#include "data/config/resources.h"
#include "data/config/rural.h"
#include "data/db/package.h"
#include "framework/core/n_logger.h"
#include "framework/core/scene_contracts.h"
#include "game/base/common_constant.h"
#include "game/base/economy_events.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/base/shop_constant.h"
#include "game/features/city/city_module.h"
#include "game/features/city/city_utils.h"
#include "game/features/city/window_parameters.h"
#include "game/features/economy/resources/parameters.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/features/march/march_module.h"
#include "game/features/march/selection/march_ui_params.h"
#include "game/features/shop/goods/parameters.h"
#include "game/ui/base_icon.h"
#include "game/ui/costs/requirements.h"
#include "game/ui/costs/shows_needs.h"
#include "game/ui/sound_when_done.h"

// Lets the player open a city area by paying resources, by handing over an item or by a fight,
// with one window for each way. Each window finds its slot group in the config through
// i_slot_group. The resource and item windows set what is owned against what is asked, refresh
// when the stock changes, send the request through CityModule and close once it is done. The
// monster window sends no request: it closes itself and passes the slot group on to the march
// selection.
struct RequireItemData {
  std::string IconPath;
  std::string RequireDesc;
  bool IsConditionSatisfield = false;
  // Has to be set on any row whose condition is not met, because the cell's button calls it
  // without a check.
  Delegate<void()> onGetMoreHandler;
};

class RequireItemTableCell : public ListCell<RequireItemData> {
 public:
  using Self = RequireItemTableCell;
  void Release() override;
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnFeed(const RequireItemData& row) override;
  // Runs the handler of the row the cell was last fed. OnFeed hides the button on a satisfied row,
  // so a click comes from a row that still lacks something.
  void OnButtonClick() { Item().onGetMoreHandler(); }

  Ref<engine::Image> _icon;
  Ref<engine::Text> _requireDesc;
  Ref<engine::Image> _iconTick;
  Ref<engine::Image> _iconCross;
  Ref<engine::Button> _button;
};

class RuralResUnlockUIMediator : public Window<RuralUnlockParameter>, public IFocusable, public ShowsNeeds {
 public:
  using Self = RuralResUnlockUIMediator;
  static void Describe(WindowDescription<Self>& window);

  engine::Vector3 ObjInScenePosition() const override { return _objInScenePosition; }
  engine::SceneObject* ObjInUI() const override { return _objInUI.Get(); }

 private:
  void OnOpen(const RuralUnlockParameter& given) override;
  void UpdateRows();
  // Works from _cost and the current stock on every call, so nothing has to be kept in step with
  // the table.
  Amounts Lacking() const;
  void OnUnlockClick();
  /// `diamond` pays for what is missing, as the player has seen it.
  void Send(int64_t diamond);

  Ref<engine::SceneObject> _objInUI;
  Ref<TableView> _table;
  Ref<engine::Button> _btnUnlock;
  // Amount asked for by resource id, copied from the slot group in OnOpen and not changed
  // afterwards. Both the table and the check before sending read it, so they judge by the same
  // price.
  Amounts _cost;
  // Written only when the window is given a targetObj; without one it keeps its earlier value,
  // zero at first.
  engine::Vector3 _objInScenePosition{0};
};

/// One kind of building that the area has room for.
class RuralUnlockCell : public ListCell<BuildingTypeConfigCell> {
 public:
  using Self = RuralUnlockCell;
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnFeed(const BuildingTypeConfigCell& type) override;

  Ref<engine::Image> _image;
  Ref<engine::Text> _name;
};

class RuralItemUnlockUIMediator : public Window<RuralUnlockParameter>, public ShowsNeeds {
 public:
  using Self = RuralItemUnlockUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const RuralUnlockParameter& given) override;
  void ShowItem(const RuralSlotGroupConfigCell& group);
  void ShowBuildings();
  // Shown only while the player owns too few of the item; see ShowItem, which switches between
  // this button and the unlock button.
  void OnGetMoreClick() { Open<CommonStoreMediator>({.shopGroup = ShopGroupName::ITEM_SHOP}); }
  void OnUnlockClick();

  Ref<BaseIcon> _icon;
  Ref<engine::Text> _iconName;
  Ref<engine::Text> _amountText;
  Ref<engine::Text> _description;
  Ref<TableView> _tableView;
  Ref<engine::Button> _getMoreButton;
  Ref<engine::Button> _unlockButton;
};

class RuralMonsterUnlockUIMediator : public Window<RuralUnlockParameter> {
 public:
  using Self = RuralMonsterUnlockUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const RuralUnlockParameter& given) override;
  void OnAttackClick();

  Ref<engine::Text> _title;
  Ref<engine::Image> _monster;
  Ref<engine::Text> _recommendPowerValue;
};

REGISTER_PART(RequireItemTableCell);
REGISTER_WINDOW(RuralResUnlockUIMediator);
REGISTER_PART(RuralUnlockCell);
REGISTER_WINDOW(RuralItemUnlockUIMediator);
REGISTER_WINDOW(RuralMonsterUnlockUIMediator);

namespace {

// Returns the text untouched when nothing is lacking. Callers wrap just the owned amount, so the
// required amount after the slash keeps its normal colour.
std::string RedWhen(bool isLacking, const std::string& text) {
  return isLacking ? BrimGUIUtils::GetColoredText(ColorConstant::TEXT_RED, text) : text;
}

// Supplies the sample parameter for the three Describe methods, which pass 1 for resources, 2 for
// an item and 3 for a monster. If no config row has that unlock type, the slot group is 0.
RuralUnlockParameter FirstArea(int32_t unlockType) {
  const auto* area = ConfigRefer::RuralSlotGroupConfig().First(
      [&](const RuralSlotGroupConfigCell& row) { return row.UnlockType == unlockType; });
  return {.i_slot_group = area == nullptr ? 0 : area->InternalId};
}

/// Closes the window once its area is cleared: the player may have ordered that, left, and come back before
/// the answer.
std::function<void()> ClosingWithArea(UIMediator& window, int32_t area) {
  // wasOpen is read once, when the closure is made in OnOpen. For an area still closed then, an
  // event about some other change does nothing, and the first event that finds it open closes the
  // window. If the area was open from the start, the closure never acts. The window is captured by
  // reference, so the closure must not be called after the window is gone.
  return [&window, area, wasOpen = CityUtils::IsAreaOpen(area)] {
    if (!wasOpen && CityUtils::IsAreaOpen(area)) {
      CloseWindow<ResourceNotEnoughMediator>();  // it offers to clear the area, too
      window.CloseSelf();
    }
  };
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

// Tick, cross and button all follow from one flag and are set both ways on each feed, so a cell
// that is fed another row keeps nothing from the one before.
void RequireItemTableCell::OnFeed(const RequireItemData& row) {
  ShowSprite(_icon, row.IconPath);
  SetVisible(_iconTick, row.IsConditionSatisfield);
  SetVisible(_iconCross, !row.IsConditionSatisfield);
  SetVisible(_button, !row.IsConditionSatisfield);
  _requireDesc->SetText(row.RequireDesc);
}

// Lets go of the icon sprite that OnFeed showed, once the base class has done its own release.
void RequireItemTableCell::Release() {
  ListCell::Release();
  ReleaseSprite(_icon);
}

void RuralResUnlockUIMediator::Describe(WindowDescription<Self>& window) {
  window.Dialog("id_uppercase_reclaim").Size(760, 560).Sample([] { return FirstArea(1); });
  // A 2 by 2 marker without content, placed only so that ObjInUI has something to return. Moving
  // it moves the point in the UI that is paired with ObjInScenePosition.
  window.Column(BIND(_objInUI, "p_focus")).Size(2, 2).At(Edge::Left, {-150, 0});
  window.Paragraph("rural_reclaim_description").Centered().Name("p_text_description");
  window.List<RequireItemTableCell>(BIND(_table, "p_table_require"));
  window.Foot().Button(BIND(_btnUnlock, "p_btn_unlock"), "id_uppercase_reclaim", &Self::OnUnlockClick);
}

void RuralResUnlockUIMediator::OnOpen(const RuralUnlockParameter& given) {
  // The target is optional; the window works without one and only the scene position is left as it
  // was.
  if (given.targetObj) {
    _objInScenePosition = given.targetObj->Place().Position();
  }
  // Cleared first, so that a repeated opening does not mix in the price of another area. With an
  // unknown slot group it stays empty and the table has no rows.
  _cost.clear();
  if (const auto* group = ConfigRefer::RuralSlotGroupConfig().Find(given.i_slot_group)) {
    for (const auto& [id, amount] : group->ResourceCost) {
      _cost[id] = amount;
    }
  }
  UpdateRows();
  // Only the owned amounts can change while the window is open, so redrawing the rows is enough
  // and _cost is not read again.
  Listen().Event(EventConstant::RESOURCE_CHANGED, &Self::UpdateRows);
  Listen().Event(EventConstant::CITY_EXT_CHANGED, ClosingWithArea(*this, given.i_slot_group));
}

// Rebuilds all rows from _cost and the present stock. With 1200 asked and 500 owned, the 500 is
// red and the row gets the cross and the get-more button; at exactly 1200 it counts as satisfied
// and gets the tick.
void RuralResUnlockUIMediator::UpdateRows() {
  std::vector<RequireItemData> rows;
  for (const auto& [id, amount] : _cost) {
    // A resource id that has no config row gets no table row, since there would be no icon to
    // show.
    if (const auto* resource = ConfigRefer::ResourceMainConfig().Find(id)) {
      const int64_t owned = ModuleRefer::ResourceModule().GetResourceAmount(id);
      // The handler captures the pointer to the config row, not a copy, and reads the Id only on
      // the click. The config row therefore has to outlive the table's rows.
      rows.push_back(
          {.IconPath = resource->IconPath(),
           .RequireDesc =
               RedWhen(owned < amount, AmountFormat::Short(owned)) + "/" + AmountFormat::Short(amount),
           .IsConditionSatisfield = owned >= amount,
           .onGetMoreHandler = [resource] { Open<ResourceUseOrBuyUIMediator>({.resType = resource->Id}); }});
    }
  }
  _table->SetItems(rows);
}

Amounts RuralResUnlockUIMediator::Lacking() const {
  return ModuleRefer::ResourceModule().GetLackResources(_cost);
}

// Asks for the lacking amounts anew rather than trusting the rows. With nothing lacking the
// request goes out at once with 0 diamonds; otherwise the player first gets an offer for what is
// missing.
void RuralResUnlockUIMediator::OnUnlockClick() {
  const Amounts lacking = Lacking();
  if (lacking.empty()) {
    Send(0);
    return;
  }
  // Send is handed over as the deed to carry out, and its int64_t argument is the diamond amount
  // that comes back from the offer.
  OfferWithDeed(_btnUnlock, lacking, Weakly<int64_t>(this, &Self::Send), Utils::I18N("id_uppercase_reclaim"));
}

// Closes the window when this request completes. A request ordered from an earlier opening is not
// tied to this window, which is why OnOpen also listens with ClosingWithArea.
void RuralResUnlockUIMediator::Send(int64_t diamond) {
  ModuleRefer::CityModule()
      .SendUnlockSlotByResource(Given().i_slot_group, diamond, _btnUnlock)
      .Then(this, &Self::CloseSelf);
}

void RuralUnlockCell::Describe(WindowDescription<Self>& cell) {
  cell.Size(184, 190);
  Pane card = cell.Card().Grow();
  card.Image(BIND(_image, "p_icon_building")).Grow();
  card.Text(BIND(_name, "p_text_name")).Centered().Small();
}

void RuralUnlockCell::OnFeed(const BuildingTypeConfigCell& type) {
  ShowSprite(_image, type.ImagePath);
  _name->SetText(type.LocName());
}

void RuralItemUnlockUIMediator::Describe(WindowDescription<Self>& window) {
  window.Dialog("id_uppercase_reclaim").Size(860, 0).Sample([] { return FirstArea(2); });
  Pane item = window.CardRow();
  item.Part(BIND(_icon, "p_item_avatar")).Size(110, 110);
  Pane texts = item.Column();
  texts.Heading(BIND(_iconName, "p_text_item_name"));
  texts.Text(BIND(_amountText, "p_text_amount"));
  texts.Paragraph(BIND(_description, "p_text_description")).Small();
  window.List<RuralUnlockCell>(BIND(_tableView, "p_table_buildings")).Sideways().Size(0, 214);
  Pane buttons = window.Foot();
  buttons.Button(BIND(_getMoreButton, "p_btn_get_more"), "id_uppercase_get_more", &Self::OnGetMoreClick)
      .Blue();
  buttons.Button(BIND(_unlockButton, "p_btn_unlock"), "id_uppercase_reclaim", &Self::OnUnlockClick);
}

// Listeners are added only when the slot group exists, because both the item display and its
// refresh need the config row. Otherwise the error is logged and nothing is filled in.
void RuralItemUnlockUIMediator::OnOpen(const RuralUnlockParameter& given) {
  if (const auto* group = ConfigRefer::RuralSlotGroupConfig().Find(given.i_slot_group)) {
    ShowItem(*group);
    // Captures the config pointer by value, so the refresh needs no new lookup but relies on the
    // config row staying in place while the window listens.
    Listen().Event<GoodsChangedEvent>([this, group] { ShowItem(*group); });
    Listen().Event(EventConstant::CITY_EXT_CHANGED, ClosingWithArea(*this, given.i_slot_group));
    // Done once and not on GoodsChangedEvent, as the list of buildings depends on the area's slots
    // and not on what the player owns.
    ShowBuildings();
  } else {
    NLogger::Error("slot group cell is null");
  }
}

// Shows the item and also decides which button is offered, so it must run again whenever the stock
// changes. If the cost is empty or the item has no config row, it returns early and leaves texts
// and buttons as they were.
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
  _amountText->SetText(Utils::I18N("id_own") + ": " + RedWhen(owned < count, AmountFormat::Whole(owned)) +
                       "/" + AmountFormat::Whole(count));
  // The two conditions are exact opposites, so one button is visible at a time. With 5 asked and 3
  // owned the player sees get-more; from 5 owned onwards, unlock.
  SetVisible(_getMoreButton, owned < count);
  SetVisible(_unlockButton, owned >= count);
  // The icon carries the count that is asked for, not the count owned.
  _icon->FeedData(BaseIconDataUtils::CreateItemIconData(id, count, false, false));
}

// Collects the slot types found in the area, then lists the building types whose CityZone is among
// them. Slots of types 2, 2 and 5 give the set {2, 5}, so a building type of zone 2 appears once
// despite the two slots. An area without slots gives an empty list.
void RuralItemUnlockUIMediator::ShowBuildings() {
  std::set<int32_t> zones;
  for (const auto* slot : ConfigRefer::RuralSlotConfig().GetSlotsList(Given().i_slot_group)) {
    zones.insert(slot->SlotType);
  }
  _tableView->SetItems(ConfigRefer::BuildingTypeConfig().All(
      [&zones](const BuildingTypeConfigCell& type) { return zones.contains(type.CityZone); }));
}

// Makes no stock check of its own and relies on ShowItem having hidden the button while too few
// are owned. The request is wrapped by PlayWhenDone, and the window closes after that.
void RuralItemUnlockUIMediator::OnUnlockClick() {
  PlayWhenDone(PrefabPathConstant::SFX_RURAL_UNLOCK_RURAL_AREA,
               ModuleRefer::CityModule().SendUnlockSlotByItem(Given().i_slot_group, _unlockButton))
      .Then(this, &Self::CloseSelf);
}

void RuralMonsterUnlockUIMediator::Describe(WindowDescription<Self>& window) {
  // The title is bound instead of given as a fixed key, because OnOpen fills it with the monster's
  // name.
  window.Dialog().Title(BIND(_title, "p_text_title")).Size(680, 0).Sample([] { return FirstArea(3); });
  window.Stage().On("sp_card").Size(0, 260).Image(BIND(_monster, "p_icon_monster"));
  window.Paragraph("rural_monster_description").Centered().Name("p_text_description");
  window.Card().Figure("id_recommended_power", BIND(_recommendPowerValue, "p_value_power"),
                       "sp_hud_icon_combat_power");
  window.Foot().Button("id_uppercase_attack", &Self::OnAttackClick).Name("p_btn_attack");
}

void RuralMonsterUnlockUIMediator::OnOpen(const RuralUnlockParameter& given) {
  const auto* group = ConfigRefer::RuralSlotGroupConfig().Find(given.i_slot_group);
  // The null check on the group lets one test below cover both a missing group and a missing
  // monster; the log message then tells which it was.
  const auto* monster = group ? group->MonsterId2Cell() : nullptr;
  if (monster == nullptr) {
    NLogger::Error(group ? "monster cannot found" : "rural group config is null");
    return;
  }
  _title->SetText(monster->LocalizedName());
  ShowSprite(_monster, monster->Image);
  _recommendPowerValue->SetText(AmountFormat::Whole(monster->RecommendedPower));
}

// Only prepares the fight: the area is not unlocked here, and the slot group travels in the march
// parameter so that the march is tied to it.
void RuralMonsterUnlockUIMediator::OnAttackClick() {
  const auto march = std::make_shared<CityMarchParam>();
  // Copied out before CloseSelf, so that nothing is read from the window's own parameter once it
  // has been told to close.
  march->i_slot_group = Given().i_slot_group;
  CloseSelf();
  ModuleRefer::MarchModule().OpenMarchSelectUI(march);
}
