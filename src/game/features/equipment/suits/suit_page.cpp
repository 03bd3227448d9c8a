// A block for each suit: its pieces by position, its grades, and the way to its boosts.
#include "game/features/equipment/suits/suit_page.h"

#include "data/config/dialog.h"
#include "data/config/equipment.h"
#include "data/config/equipment_suit.h"
#include "data/db/user_info.h"
#include "game/base/city_events.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/equipment/equipment_data_extensions.h"
#include "game/features/equipment/suits/parameters.h"
#include "game/features/guidance/guide/guide_module.h"
#include "game/features/player/player_module.h"
#include "game/ui/icons/icon_choice_cell.h"
#include "game/ui/kit.h"
#include "util/ui/ui_extension.h"

/// A position of a suit.
struct SuitRowContentData {
  // Its number is handed to LogicSuit as the position, so it has to be one of the 1 to 6 that
  // GetEquipmentByType knows; another number finds no piece.
  EquipmentModule::SlotType Pos;
  std::shared_ptr<const LogicSuit> EquipmentSuit;

  /// The best piece that the player has for it, or else the plainest that there is.
  const EquipmentGroupConfigCell* GetEquipment() const {
    return EquipmentSuit->GetSuitGruipOwnHighest(static_cast<int32_t>(Pos));
  }
};

class SuitRowContentItem : public IconChoiceCell {
 public:
  using Self = SuitRowContentItem;
  using Data = SuitRowContentData;
  static void Describe(WindowDescription<Self>& cell) {
    cell.Base<IconChoiceCell>();
    cell.In("p_response").Badge(BIND(redDot, "p_red_dot"));
  }

  void Show(Data data);
  // Dropping the data tells UpdateUI that the cell is idle, so a change of state that still
  // reaches it draws nothing.
  void Release() override {
    IconChoiceCell::Release();
    itemData.reset();
  }

 private:
  using PageState = EquipmentModule::PageState;

  void UpdateUI();
  void OnToggleValueChanged() override;

  Ref<engine::SceneObject> redDot;
  std::optional<Data> itemData;
  // Set by UpdateUI, and null when no tier of the suit has a piece for the position. It can move
  // to another tier when the player's pieces change.
  const EquipmentGroupConfigCell* equipment = nullptr;
};

/// The frame of a grade, behind an arrow from the grade before it.
class SuitQualityMark : public BaseComponent {
 public:
  using Self = SuitQualityMark;
  static void Describe(WindowDescription<Self>& part) {
    Pane row = part.Row().Spacing(2);
    row.Image(BIND(_arrow), "sp_sign_right").Size(18, 18);
    row.Image(BIND(_frame)).Size(28, 28);
  }

  // The quality number is part of the sprite's name: 3 shows sp_item_frame_3. The first grade has
  // none before it and so hides its arrow.
  void Show(int32_t quality, bool isFirst) {
    SetVisible(_arrow, !isFirst);
    ShowSprite(_frame, "sp_item_frame_" + std::to_string(quality));
  }

 private:
  Ref<engine::Image> _arrow;
  Ref<engine::Image> _frame;
};

class EquipmentSuitGroupSlot : public BaseComponent {
 public:
  using Self = EquipmentSuitGroupSlot;
  static void Describe(WindowDescription<Self>& part);

  void Show(std::shared_ptr<const LogicSuit> suit);

 private:
  void UpdateSlots();
  void UpdateQuality();
  void OnFoldClicked() { SetStateButton(!_isUnfolded); }
  void SetStateButton(bool isUnfolded);
  // Hands over the suit's configured record rather than the LogicSuit, because the window's
  // parameter takes no tiers.
  void OnSuitButtonCallBack() { Open<SuitBenefitUIMediator>({.Suit = &suit->Property()}); }

  Ref<engine::Text> suitTile;
  Ref<engine::Image> view_stateButton;
  Ref<PartList> quality_root;
  Ref<engine::Button> suit_button;
  Ref<PartList> suitRowRoot;
  std::shared_ptr<const LogicSuit> suit;
  // Lasts until the next Show, which folds or unfolds the block by the lord's level again.
  bool _isUnfolded = true;
};

REGISTER_PART(SuitRowContentItem);
REGISTER_PART(SuitQualityMark);
REGISTER_PART(EquipmentSuitGroupSlot);
REGISTER_PART(EquipmentRightPage);

namespace {

using SlotType = EquipmentModule::SlotType;

/// What lies in p_item_slot_0 to p_item_slot_5.
constexpr SlotType Positions[] = {SlotType::HEAD, SlotType::CHEST,  SlotType::FEET,
                                  SlotType::LEG,  SlotType::WEAPON, SlotType::UAV};

}  // namespace

// ---- A piece ----

void SuitRowContentItem::Show(Data data) {
  EquipmentModule& module = ModuleRefer::EquipmentModule();
  // Must be stored before UpdateUI runs, which returns at once without it.
  itemData = std::move(data);
  Listen().On(module.OnItemStateChange, &Self::UpdateUI);
  UpdateUI();
  // Asked after UpdateUI, which has just found the piece. The selection is put through the same
  // search for the best piece, so the cell is marked even if the line chosen was that of another
  // tier in the suit. The null check keeps an empty position from matching an empty selection.
  const bool isChosen = equipment && equipment == module.Selection().GetOwnHighest();
  ShowFocus(isChosen);
  if (isChosen) {
    // Leaves its place for RefreshSuits, which scrolls to it once all the suits are built.
    module.SelectedItemRectTransform = Get<engine::RectTransform>();
  }
}

// Runs from Show and again whenever an item's state changes. It searches for the piece anew each
// time, since a newly won one may belong to a higher tier than the one shown.
void SuitRowContentItem::UpdateUI() {
  if (!itemData) {
    return;  // it waits for its next use
  }
  const EquipmentModule& module = ModuleRefer::EquipmentModule();
  equipment = itemData->GetEquipment();
  // A position that no tier fills hides its whole cell. The cell is switched on again here too, as
  // a later update may find a piece.
  Object().SetActive(equipment != nullptr);
  if (equipment == nullptr) {
    return;
  }
  const PageState state = module.GetEquipmentState(*equipment);
  const bool isOwned = state != PageState::HAVENO;
  const int32_t item = EquipmentDataExtensions::GetItemInternalID(*equipment->DefaultEquipment2Cell());
  const std::string text = EquipmentModule::GetEquipmentStateString(state);
  // A state without words gets the icon without a label.
  const auto icon = text.empty() ? IconOf::Item(item) : IconOf::Item(item, text);
  icon->UseHave = true;
  icon->IsHave = isOwned;
  ShowIcon(icon);
  // A piece that the player lacks stays visible and can be chosen, but in grey.
  SetGray(_baseIcon, !isOwned);
  SetVisible(redDot, module.NeedNotificcation(equipment));
}

void SuitRowContentItem::OnToggleValueChanged() {
  // Turning off is ignored: the cell that loses the choice would otherwise put its own piece back
  // in place of the new one.
  if (toggle->IsOn()) {
    // The suit goes along with the piece, so that GetOwnHighest can later look through its other
    // tiers.
    ModuleRefer::EquipmentModule().Selection().SetFocus(equipment, itemData->EquipmentSuit);
    RaiseEvent(SpecialButtonClickEvent(UINameConstant::EquipmentMediator, "p_response"));
  }
}

// ---- A suit ----

void EquipmentSuitGroupSlot::Describe(WindowDescription<Self>& part) {
  Pane card = part.Card();
  Pane title = card.Row();
  // Arrow and name lie in one clickable row, so a click on either folds the block. The boosts
  // button stands outside it.
  Pane fold = title.Row().OnClick(&Self::OnFoldClicked).Name("p_icon_chevron_collapsed_back");
  fold.Image(BIND(view_stateButton), "sp_sign_down").Size(26, 26);
  fold.Heading(BIND(suitTile, "p_text_equipment_suit_name")).AlignLeft();
  title.Repeat<SuitQualityMark>(BIND(quality_root, "p_suit_show_root")).Sideways().Fit();
  title
      .Button(BIND(suit_button, "p_btn_equipment_suit_benefit"), "id_uppercase_set_boosts",
              &Self::OnSuitButtonCallBack)
      .Size(150, 44);
  card.Repeat<SuitRowContentItem>(BIND(suitRowRoot, "p_item_layout_root"), 6);
}

// The suit is kept in the member first, because UpdateSlots, UpdateQuality and the boosts button
// read it from there.
void EquipmentSuitGroupSlot::Show(std::shared_ptr<const LogicSuit> shown) {
  suit = std::move(shown);
  suitTile->SetText(suit->Property().LocName());
  const auto& lord = ModuleRefer::PlayerModule().UserInfo();
  // A suit starts unfolded if the lord can wear its lowest tier: one that asks for level 15 is
  // folded at 14 and open at 15. Without a lord's record it is folded.
  SetStateButton(lord && lord->level >= suit->EquipLevelReq());
  UpdateSlots();
  UpdateQuality();
  SetVisible(suit_button, suit->Property().IsHaveSuitBenefit());
}

void EquipmentSuitGroupSlot::UpdateSlots() {
  // The cells are built even for a folded suit, whose list is merely hidden, so unfolding needs no
  // rebuild and a chosen piece in it still reports its place.
  suitRowRoot->Clear();
  for (const SlotType position : Positions) {
    auto& cell = suitRowRoot->Add<SuitRowContentItem>();
    // Count() includes the cell just added, hence the 1 taken off: the first is p_item_slot_0.
    cell.Object().SetName("p_item_slot_" + std::to_string(suitRowRoot->Count() - 1));
    cell.Show({position, suit});
  }
}

void EquipmentSuitGroupSlot::UpdateQuality() {
  const LogicSuit::Tiers& tiers = suit->RowSuit();
  quality_root->Clear();
  // With a single tier there is no climb to show, so the row of grades is hidden.
  SetVisible(quality_root, tiers.size() > 1);
  if (tiers.size() > 1) {
    // RowSuit has the highest tier first, so it is walked backwards to let the arrows lead
    // upwards. Tiers of quality 4, 3 and 2 appear as 2, 3, 4, and rbegin() is the mark without an
    // arrow.
    for (auto tier = tiers.rbegin(); tier != tiers.rend(); ++tier) {
      quality_root->Add<SuitQualityMark>().Show((*tier)->Quality, tier == tiers.rbegin());
    }
  }
}

// Keeps the flag, the list and the arrow in step; OnFoldClicked relies on the flag to know which
// way to turn.
void EquipmentSuitGroupSlot::SetStateButton(bool isUnfolded) {
  _isUnfolded = isUnfolded;
  SetVisible(suitRowRoot, isUnfolded);
  ShowSprite(view_stateButton, isUnfolded ? "sp_sign_down" : "sp_sign_right");
}

// ---- The page ----

void EquipmentRightPage::Describe(WindowDescription<Self>& page) {
  // The toggle group sits on the scroll view, above all the suits, not on the single blocks.
  page.Scroll(BIND(scroll_rect))
      .With<engine::ToggleGroup>()
      .Repeat<EquipmentSuitGroupSlot>(BIND(contentRoot));
}

// The order matters: the selection is settled first, because the cells compare themselves with it
// while they are built, and the scrolling comes last, because it needs the place that the chosen
// cell has left.
void EquipmentRightPage::RefreshSuits(const EquipmentModule::Suits& suitGroup) {
  EquipmentModule& module = ModuleRefer::EquipmentModule();
  const int32_t guided = ModuleRefer::GuideModule().RunningGoToID;
  const bool isChipGuide = guided != 0 && guided == ConfigRefer::GotoConfig().s2i("goto_gem_insert");
  // SetGotoSelectItem is tried just during the guide to the chips. When it finds nothing to
  // select, the usual default applies, as it does without a guide.
  if (!isChipGuide || !module.SetGotoSelectItem()) {
    module.SetDefaultSelectItem(suitGroup);
  }
  // Forgets the cell of the former list, which Clear is about to take away.
  module.SelectedItemRectTransform = {};
  contentRoot->Clear();
  for (const auto& suit : suitGroup) {
    contentRoot->Add<EquipmentSuitGroupSlot>().Show(suit);
  }
  // Stays empty when none of these suits holds the chosen piece; the view is then left where it
  // is.
  if (module.SelectedItemRectTransform) {
    UIExtension::CenterOn(*scroll_rect, *module.SelectedItemRectTransform, 1);
  }
}
