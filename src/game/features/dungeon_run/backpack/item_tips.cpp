// Fills the tips by the state of the item.
#include "game/features/dungeon_run/backpack/item_tips.h"

#include "game/base/dungeon_events.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/features/dungeon/beast_dungeon_module.h"
#include "game/features/dungeon_run/backpack/backpack.h"
#include "game/ui/benefits/benefit_lists.h"

// Turns the pair of tip data that a source's handler returns into two cards, and keeps them
// current while they are open. Show closes the former tip, asks the handler, and listens to events
// only if at least one card has data. A changed backpack or equipment leads to Refresh, while a
// skill use closes the view outright. A tapped button goes through the handler in the card's data
// and marks that card; Refresh closes the view once the first card is marked.
REGISTER_PART(BeastDungeonBackpackTipComponent);
REGISTER_PART(BeastDungeonBackpackTipViewComponent);

void BeastDungeonBackpackTipComponent::Describe(WindowDescription<Self>& part) {
  part.Size(288, 0);
  Pane card = part.Card().On("sp_panel_plain").Spacing(12);
  card.Heading(BIND(_textTitle, "p_text_title"));
  Pane top = card.Row(BIND(_topInfoGO, "p_top_info"));
  top.Text(BIND(_textType, "p_text_type")).Small();
  top.Text(BIND(_tagEquippedGO, "p_tag_equipped"), "dungeon_item_worn").Small().Bold().Fit();
  card.Paragraph(BIND(_textDiscription, "p_text_discription"));
  card.Part(BIND(_benefitListComponent, "p_benefit_list"));
  Pane buttons = card.Column();
  buttons.Button(BIND(_btnUse, "p_btn_use"), "id_uppercase_use", &Self::OnClick_btn_use).Green();
  buttons.Button(BIND(_btnEquip, "p_btn_equip"), "id_uppercase_equip", &Self::OnClick_btn_equip).Green();
  buttons.Button(BIND(_btnReplace, "p_btn_replace"), "id_uppercase_replace", &Self::OnClick_btn_replace)
      .Green();
  buttons.Button(BIND(_btnRemove, "p_btn_remove"), "id_uppercase_discard", &Self::OnClick_btn_remove).Red();
}

// A null pointer hides the card and forgets the former data, so either of the two cards can stay
// empty.
void BeastDungeonBackpackTipComponent::Show(std::shared_ptr<const BeastDungeonBackpackTipData> data) {
  Bind();
  _data = std::move(data);
  _isDealtWith = false;
  Object().SetActive(_data != nullptr);
  if (!_data) {
    return;
  }
  using Status = BeastDungeonBackpackTipData::ItemStatus;
  const Status status = _data->status;
  const bool isWorn = status == Status::Equipped || status == Status::Slot;
  // The visibility below follows from these two flags. ToReplace, for example, is equipment but
  // not worn: it shows the type, the benefits, Replace and Discard, but neither the worn tag nor
  // Use or Equip.
  const bool isEquipment = isWorn || status == Status::ToEquip || status == Status::ToReplace;
  _textTitle->SetText(_data->name);
  _textDiscription->SetText(_data->desc);
  _textType->SetText(_data->type);
  SetVisible(_topInfoGO, isEquipment);
  SetVisible(_tagEquippedGO, isWorn);
  SetVisible(_benefitListComponent, isEquipment);
  if (isEquipment) {
    _benefitListComponent->FeedData(DataObject::Of(_data->benefits));
  }
  SetVisible(_btnRemove, !isWorn && status != Status::None);
  SetVisible(_btnUse, status == Status::ToUse);
  SetVisible(_btnEquip, status == Status::ToEquip);
  SetVisible(_btnReplace, status == Status::ToReplace);
}

void BeastDungeonBackpackTipComponent::Act(Action action, const Ref<engine::Button>& button) {
  // The data holds its handler weakly, so a tap after the handler is gone does nothing and leaves
  // no mark. The mark is set before the call, so that an event raised inside it already finds the
  // item dealt with.
  if (const auto handler = _data ? _data->handler.lock() : nullptr) {
    _isDealtWith = true;
    (*handler.*action)(_data->key, button);
  }
}

void BeastDungeonBackpackTipViewComponent::Describe(WindowDescription<Self>& part) {
  Pane tips = part.Row();
  tips.Part(BIND(_tip1, "p_tip_1"));
  tips.Part(BIND(_tip2, "p_tip_2"));
}

bool BeastDungeonBackpackTipViewComponent::Show(DungeonTipSource source) {
  Close();
  _source = std::move(source);
  if (!ShowTips()) {
    // Close would not report here, as _isOpen is still false, so the source is told directly that
    // its tip has ended.
    if (const auto closed = std::exchange(_source, {}); closed.onClose) {
      closed.onClose();
    }
    return false;
  }
  _isOpen = true;
  Object().SetActive(true);
  Listen().Event(EventConstant::BEAST_DUNGEON_BACKPACK_CHANGED, &Self::Refresh);
  Listen().Event(EventConstant::BEAST_DUNGEON_EQUIP_CHANGED, &Self::Refresh);
  Listen().Event<DungeonSkillUse>(&Self::Close);
  Listen().Event<BeastDungeonBackpackUseItemEvent>(&Self::OnUseItemEnd);
  return true;
}

bool BeastDungeonBackpackTipViewComponent::ShowTips() {
  BeastDungeonBackpackTipPair tips;
  if (_source.handler) {
    // The type of the argument picks the overload: int64_t for the key of an entry, int32_t for an
    // item id.
    tips =
        _source.key != 0 ? _source.handler->GetTipData(_source.key) : _source.handler->GetTipData(_source.id);
  }
  _tip1->Show(tips.currentData);
  _tip2->Show(tips.oldData);
  return tips.currentData || tips.oldData;
}

void BeastDungeonBackpackTipViewComponent::Refresh() {
  // The mark has to be read first, because ShowTips fills the cards again and thereby clears it.
  if (_isOpen && (_tip1->IsDealtWith() || !ShowTips())) {
    Close();
  }
}

void BeastDungeonBackpackTipViewComponent::Close() {
  Bind();
  Object().SetActive(false);
  // The flag falls and the source is taken out before onClose runs, so a Close from inside it does
  // nothing more, and a view that was not open reports nothing.
  if (std::exchange(_isOpen, false)) {
    Listen().End();
    if (const auto closed = std::exchange(_source, {}); closed.onClose) {
      closed.onClose();
    }
  }
}

void BeastDungeonBackpackTipViewComponent::Release() {
  // Closing first ends the listeners and runs onClose before the base class releases the
  // component.
  Close();
  BaseComponent::Release();
}

/// Stays open as long as another one of the item would help.
void BeastDungeonBackpackTipViewComponent::OnUseItemEnd(const BeastDungeonBackpackUseItemEvent& event) {
  const auto& backpack = ModuleRefer::BeastDungeonModule().Backpack();
  if (!backpack || !backpack->EquipData().CanUseMoreItem(event.itemId)) {
    Refresh();
  }
}
