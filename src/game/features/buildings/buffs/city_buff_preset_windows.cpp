// The preset of buffs: its editor with a place for each group, the chooser for one place, and the
// confirmation before all of them start.
#include "data/config/city_buff.h"
#include "data/config/items.h"
#include "data/config/shop.h"
#include "framework/ui/waiting_popups.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/job_events.h"
#include "game/base/module_refer.h"
#include "game/base/shop_constant.h"
#include "game/features/buildings/buffs/city_buff_module.h"
#include "game/features/buildings/buffs/parameters.h"
#include "game/features/player/vip/parameters.h"
#include "game/ui/do_when_free.h"
#include "game/ui/goods_name.h"
#include "game/ui/icons/icon_of.h"
#include "game/ui/kit.h"
#include "net/requests/city_buff.h"

namespace {

using Slot = CityBuffConfigureSlotData;
using Slots = std::vector<std::shared_ptr<Slot>>;

int64_t PriceOf(int32_t itemId) {
  return ConfigRefer::ShopLinkConfig().GetNormalItemPrice(itemId);
}

std::string DescriptionOf(int32_t itemId) {
  const auto* item = ConfigRefer::ItemlistConfig().Find(itemId);
  return item ? item->LocDescription() : "";
}

}  // namespace

// ---- The editor ----

class CityBuffConfigureSlot : public ListCell<Slot> {
 public:
  using Self = CityBuffConfigureSlot;
  static void Describe(WindowDescription<Self>& cell);

 private:
  enum class Case { Unassigned, Assigned };

  void OnFeed(const Slot& slot) override;
  void OnSlotClick() { Open<CityBuffConfigureSelectUIMediator>({cellData().Shared<Slot>()}); }

  Ref<StateSwitch> _case;
  Ref<engine::Image> _typeIcon;
  Ref<engine::Text> _typeName;
  Ref<engine::Text> _typeDesc;
  Ref<BaseIcon> _baseIcon;
  Ref<engine::Text> _itemName;
  Ref<engine::Text> _itemDesc;
  Ref<engine::Text> _diamondValue;
};
REGISTER_PART(CityBuffConfigureSlot);

void CityBuffConfigureSlot::Describe(WindowDescription<Self>& cell) {
  Pane cases = cell.Size(0, 112).States(BIND(_case));
  Pane unassigned = cases.CardRow().Name("p_case_unassigned").OnClick(&Self::OnSlotClick);
  unassigned.Image(BIND(_typeIcon, "p_icon_type")).Size(76, 76);
  Pane texts = unassigned.Column().Spacing(2);
  texts.Text(BIND(_typeName, "p_text_type")).Bold();
  texts.Text(BIND(_typeDesc, "p_text_discription1")).Small();
  texts.Text("id_none_selected").Name("p_text_unassigned").Small();
  Pane assigned = cases.CardRow().Name("p_case_assigned").OnClick(&Self::OnSlotClick);
  assigned.Part(BIND(_baseIcon, "p_item_avatar")).Size(76, 76);
  Pane item = assigned.Column().Spacing(2);
  Pane head = item.Row();
  head.Text(BIND(_itemName, "p_text_name")).Bold();
  head.Amount("sp_icon_diamond", BIND(_diamondValue, "p_value_diamond")).Fit();
  item.Paragraph(BIND(_itemDesc, "p_text_discription2")).Lines(2).Small();
}

void CityBuffConfigureSlot::OnFeed(const Slot& slot) {
  _case->Show(slot.selectItemId > 0 ? Case::Assigned : Case::Unassigned);
  if (slot.selectItemId > 0) {
    _baseIcon->FeedData(IconOf::Item(slot.selectItemId));
    _itemName->SetText(GoodsName::Colored(slot.selectItemId));
    _itemDesc->SetText(DescriptionOf(slot.selectItemId));
    _diamondValue->SetText(AmountFormat::Whole(PriceOf(slot.selectItemId)));
  } else {
    ShowSprite(_typeIcon, slot.buffGroupCell->Image);
    _typeName->SetText(slot.buffGroupCell->LocName());
    _typeDesc->SetText(slot.buffGroupCell->LocDescription());
  }
}

/// What the saved set has of each group.
static std::map<int32_t, int32_t> SavedItems() {
  std::map<int32_t, int32_t> itemOfGroup;  // a later item of a group replaces an earlier one
  for (const int32_t item : ModuleRefer::CityBuffModule().CustomBuffItems()) {
    if (const auto* buff = ModuleRefer::CityBuffModule().GetBuffMainConfig(item)) {
      itemOfGroup[buff->Group] = item;
    }
  }
  return itemOfGroup;
}

class CityBuffConfigureUIMediator : public Window<> {
 public:
  using Self = CityBuffConfigureUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  enum class Page { Battle, Economic };

  void OnOpen() override;
  void OnPageChosen(int) {
    ShowPage();
    _tableView->MoveToTop();
  }
  void ShowPage();
  void OnSaveClick();

  Slots _battleSelectInfos;
  Slots _economySelectInfos;
  std::map<int32_t, int32_t> _formerItems;  // as the window has opened with them, by group
  Ref<TabPages> _tabs;
  Ref<TableView> _tableView;
  Ref<engine::Text> _diamondValue;
  Ref<engine::Button> _saveBtn;
};
REGISTER_WINDOW(CityBuffConfigureUIMediator);

void CityBuffConfigureUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_custom").Size(960, 660);
  window.Tabs(BIND(_tabs, "p_toggle_group"), &Self::OnPageChosen)
      .Tab("id_uppercase_combat", "p_tab_1_nml")
      .Tab("id_uppercase_development", "p_tab_2_nml");
  window.List<CityBuffConfigureSlot>(BIND(_tableView, "p_item_table"), 2);
  window.Card().Figure("id_total_price", BIND(_diamondValue, "p_value_diamond"), "sp_icon_diamond");
  window.Foot().Button(BIND(_saveBtn, "p_btn_save"), "id_uppercase_save", &Self::OnSaveClick);
}

void CityBuffConfigureUIMediator::OnOpen() {
  _formerItems = SavedItems();
  const auto slotsFor = [&](const std::vector<CityBuffGroupConfigCell*>& groups) {
    Slots slots;
    for (const CityBuffGroupConfigCell* group : groups) {
      slots.push_back(std::make_shared<Slot>(Slot{group, _formerItems[group->InternalId]}));
    }
    return slots;
  };
  _battleSelectInfos = slotsFor(ConfigRefer::CityBuffGroupConfig().Battles());
  _economySelectInfos = slotsFor(ConfigRefer::CityBuffGroupConfig().Economics());
  _tabs->Select(Page::Battle);
  Listen().Event(EventConstant::CITY_BUFF_CONFIGURE_SELECTED, &Self::ShowPage);
}

void CityBuffConfigureUIMediator::ShowPage() {
  _tableView->SetItems(_tabs->Selected<Page>() == Page::Battle ? _battleSelectInfos : _economySelectInfos);
  int64_t total = 0;
  for (const Slots* slots : {&_battleSelectInfos, &_economySelectInfos}) {
    for (const auto& slot : *slots) {
      total += slot->selectItemId > 0 ? PriceOf(slot->selectItemId) : 0;
    }
  }
  _diamondValue->SetText(AmountFormat::Whole(total));
}

/// The whole set is sent, so what stays is read when it's its turn: the order before may have changed it.
void CityBuffConfigureUIMediator::OnSaveClick() {
  std::vector<std::pair<int32_t, std::optional<int32_t>>>
      choices;  // by group; none where nothing has changed
  for (const Slots* slots : {&_battleSelectInfos, &_economySelectInfos}) {
    for (const auto& slot : *slots) {
      const int32_t group = slot->buffGroupCell->InternalId;
      const bool isFormer = slot->selectItemId == _formerItems[group];
      choices.emplace_back(group, isFormer ? std::nullopt : std::optional(slot->selectItemId));
    }
  }
  DoWhenFree(_saveBtn, [choices, window = Ref<Self>(this), button = _saveBtn] {
    auto saved = SavedItems();
    std::vector<int32_t> items;
    for (const auto& [group, choice] : choices) {
      if (const int32_t item = choice.value_or(saved[group]); item > 0) {
        items.push_back(item);
      }
    }
    const SentRequest request = ModuleRefer::CityBuffModule().SaveCustomBuffs(items, button);
    if (window) {
      request.Then(window.Get(), [window] { window->CloseSelf(); });
    }
  });
}

// ---- The chooser ----

struct CityBuffConfigureSelectSlotData {
  const ItemlistConfigCell* itemCell = nullptr;
  const CityBuffMainConfigCell* buffMainCell = nullptr;
  bool isSelect = false;
  Delegate<void(int32_t itemId)> OnSelect;  // 0 clears the choice
};

class CityBuffConfigureSelectSlot : public ListCell<CityBuffConfigureSelectSlotData> {
 public:
  using Self = CityBuffConfigureSelectSlot;
  static void Describe(WindowDescription<Self>& cell);

 private:
  enum class Case { Activated, Unactivated };

  void OnFeed(const CityBuffConfigureSelectSlotData& data) override;
  void OnSelectClick() {
    const auto data = Item();  // choosing feeds the cells anew
    data.OnSelect(data.isSelect ? 0 : data.itemCell->InternalId);
  }
  void OnActiveClick() {
    ComeBackAfter([] { Open<VipUIMediator>(); });  // to the set that isn't saved yet
  }

  Ref<BaseIcon> _baseIcon;
  Ref<engine::Text> _itemName;
  Ref<engine::Text> _itemDesc;
  Ref<engine::Text> _diamondValue;
  Ref<StateSwitch> _case;
  Ref<engine::Image> _selectIcon;
  Ref<engine::Text> _inactiveHint;
};
REGISTER_PART(CityBuffConfigureSelectSlot);

void CityBuffConfigureSelectSlot::Describe(WindowDescription<Self>& cell) {
  Pane card = cell.Size(0, 116).CardRow();
  card.Part(BIND(_baseIcon, "p_item_avatar")).Size(76, 76);
  Pane texts = card.Column().Spacing(2);
  Pane head = texts.Row();
  head.Text(BIND(_itemName, "p_text_name")).Bold();
  head.Amount("sp_icon_diamond", BIND(_diamondValue, "p_value_diamond")).Fit();
  texts.Paragraph(BIND(_itemDesc, "p_text_discription")).Lines(2).Small();
  Pane cases = card.States(BIND(_case)).Size(150, 0);
  Pane select = cases.Column().Centered().Name("p_case_activated");
  Pane box =
      select.Stack().Size(56, 56).On("sp_toggle_off").Name("p_btn_select").OnClick(&Self::OnSelectClick);
  box.Image(BIND(_selectIcon, "p_icon_selected"), "sp_toggle_mark").Size(44, 44).At(Edge::Middle, {0, 0});
  Pane locked = cases.Column().Centered().Small().Name("p_case_unactivated");
  locked.Paragraph(BIND(_inactiveHint, "p_text_hint"));
  locked.Button("id_uppercase_activate", &Self::OnActiveClick).Name("p_btn_activate").Size(140, 44);
}

void CityBuffConfigureSelectSlot::OnFeed(const CityBuffConfigureSelectSlotData& data) {
  const int32_t item = data.itemCell->InternalId;
  _baseIcon->FeedData(IconOf::Item(item));
  _itemName->SetText(data.itemCell->LocColorName());
  _itemDesc->SetText(data.itemCell->LocDescription());
  _diamondValue->SetText(AmountFormat::Whole(PriceOf(item)));
  _case->Show(ModuleRefer::CityBuffModule().IsVipLocked(*data.buffMainCell) ? Case::Unactivated
                                                                            : Case::Activated);
  SetVisible(_selectIcon, data.isSelect);
  _inactiveHint->SetText(Utils::I18N("base_buffs_custom_vip_tip", "0", data.buffMainCell->VipLevel));
}

class CityBuffConfigureSelectUIMediator : public Window<CityBuffConfigureSelectParameter> {
 public:
  using Self = CityBuffConfigureSelectUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const CityBuffConfigureSelectParameter& given) override;
  void OnClose() override;
  void ShowItems();
  void OnSelect(int32_t itemId);

  Ref<engine::Text> _title;
  Ref<TableView> _tableView;
};
REGISTER_WINDOW(CityBuffConfigureSelectUIMediator);

void CityBuffConfigureSelectUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("").Title(BIND(_title, "p_dlg_title_text")).Size(800, 600).Sample([] {
    return CityBuffConfigureSelectParameter{
        std::make_shared<Slot>(Slot{ConfigRefer::CityBuffGroupConfig().Battles().front(), 0})};
  });
  window.List<CityBuffConfigureSelectSlot>(BIND(_tableView, "p_item_table"));
  window.Foot().Button("id_uppercase_confirm", &Self::CloseSelf).Name("p_btn_confirm");
}

void CityBuffConfigureSelectUIMediator::OnOpen(const CityBuffConfigureSelectParameter& given) {
  if (!given.configureData) {
    CloseSelf();
    return;
  }
  _title->SetText(given.configureData->buffGroupCell->LocName());
  ShowItems();
  Listen().Event<JobChangedEvent>(&Self::ShowItems);
}

/// The choice is in the editor's data already, however the chooser is closed.
void CityBuffConfigureSelectUIMediator::OnClose() {
  RaiseEvent(EventConstant::CITY_BUFF_CONFIGURE_SELECTED);
}

void CityBuffConfigureSelectUIMediator::ShowItems() {
  constexpr int32_t OnlyWhenOwned = 2;
  const Slot& slot = *Given().configureData;
  std::vector<CityBuffConfigureSelectSlotData> items;
  const auto* buffs = ConfigRefer::CityBuffMainConfig().GetBuffs(slot.buffGroupCell->InternalId);
  for (const CityBuffMainConfigCell* buff : buffs ? *buffs : std::vector<CityBuffMainConfigCell*>()) {
    for (const ItemlistConfigCell* item : ConfigRefer::ItemlistConfig().GetItemsByBuffId(buff->InternalId)) {
      const auto* offer = ConfigRefer::ShopLinkConfig().GetNormalByItemId(item->InternalId);
      if (offer && offer->SaleType == ShopConstant::saleType_normal && offer->Visible != OnlyWhenOwned) {
        items.push_back(
            {item, buff, item->InternalId == slot.selectItemId, Weakly<int32_t>(this, &Self::OnSelect)});
      }
    }
  }
  _tableView->SetItems(items);
}

void CityBuffConfigureSelectUIMediator::OnSelect(int32_t itemId) {
  Given().configureData->selectItemId = itemId;
  ShowItems();
}

// ---- The confirmation ----

class CityBuffConfigureConfirmUIMediator : public Window<CityBuffConfigureConfirmParameter> {
 public:
  using Self = CityBuffConfigureConfirmUIMediator;
  static void Describe(WindowDescription<Self>& window) {
    window.Popup("base_buffs_custom_open_title").Sample([] {
      return CityBuffConfigureConfirmParameter{[] {}};
    });
    Pane texts = window.Card().Centered();
    texts.Paragraph("base_buffs_custom_open_description").Name("p_text_discription");
    texts.Paragraph(BIND(_hint, "p_text_hint"), "base_buffs_custom_no_vip_hint").Small();
    texts.Paragraph(BIND(_noShieldHint), "base_buffs_custom_no_shield_hint").Small();
    Pane foot = window.Foot();
    foot.Button("id_uppercase_cancel", &Self::CloseSelf).Name("p_btn_cancel");
    foot.Button(BIND(_confirm, "p_btn_confirm"), "id_uppercase_confirm", &Self::OnConfirmClick);
  }

 private:
  void OnOpen() override {
    SetVisible(_noShieldHint, Given().isWithoutShield);
    ShowHint();
    Listen().Event<JobChangedEvent>(&Self::ShowHint);
  }
  void ShowHint() {
    const CityBuffModule& buffs = ModuleRefer::CityBuffModule();
    SetVisible(_hint, std::ranges::any_of(buffs.CustomBuffItems(), [&buffs](int32_t item) {
                 const auto* buff = buffs.GetBuffMainConfig(item);
                 return buff && buffs.IsVipLocked(*buff);
               }));
  }
  void OnConfirmClick() {
    DoWhenFree(*this, _confirm, [this] {
      if (const auto action = Given().OnConfirm) {
        action();
      }
      CloseSelf();
    });
  }

  Ref<engine::Text> _hint;
  Ref<engine::Text> _noShieldHint;
  Ref<engine::Button> _confirm;
};
REGISTER_WINDOW(CityBuffConfigureConfirmUIMediator);
