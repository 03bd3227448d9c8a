/*
 * Builds the pieces that the badge screens have in common: benefit lines, cards to choose from, a
 * building's slot and a row of tabs by kind. A badge's configuration row is split into one record
 * per usable benefit, and each record feeds one line that compares the building's level with the
 * level the benefit needs. The slot asks BuildingBadgeModule for its state when it is fed and
 * again when it is tapped, so a tap acts on the present state and not on what was drawn.
 */
#include "game/features/buildings/badges/badge_parts.h"

#include "data/config/building_badge.h"
#include "data/db/city_tile.h"
#include "data/db/package.h"
#include "framework/core/n_logger.h"
#include "game/base/module_refer.h"
#include "game/features/buildings/badges/parameters.h"
#include "game/features/economy/benefits/benefit_text.h"
#include "game/ui/goods_name.h"

REGISTER_PART(BuildingBadgeBenefitComponent);
REGISTER_PART(BuildingBadgeSlotState);
REGISTER_PART(BadgeTypeFilter);

// Whether the badge counts as worn depends on the row's tile alone: GetBuildingBadgeListInUsed
// sets it on the rows it makes, and IsInUsed tests the copy for null.
BadgeItem::BadgeItem(const PackageDatabaseCell& row)
    : BadgeItem(row.i_item, row.quantity, row.CityTileForInsertedBadge) {}

// The lookup goes by item id, which is what package rows hold, and not by the badge's own
// InternalId.
const BuildingBadgeMainConfigCell* BadgeItem::Row() const {
  return ConfigRefer::BuildingBadgeMainConfig().GetBadgeMainConfigCellByItemId(ItemId);
}

const IDrawingItemConfig* BadgeItem::GetDrawingCreateConfig() const {
  return Row();
}

// ---- Benefits ----

std::vector<BadgeBenefitData> BadgeBenefitData::Of(const BuildingBadgeMainConfigCell* badge,
                                                   int32_t buildingLevel, bool withNextLevel) {
  std::vector<BadgeBenefitData> lines;
  // Stays null unless the caller asked for the next level and the badge has one. The null test on
  // badge comes first, so an empty slot's badge may be passed in.
  const auto* next = badge && withNextLevel && badge->HasNextLevel()
                         ? ConfigRefer::BuildingBadgeMainConfig().GetBadgeMainConfigCellByItemId(badge->Next)
                         : nullptr;
  // A benefit needs both a value and an unlock level at the same index, so the shorter list
  // decides: 4 benefits with 3 levels give 3 lines. A null badge gives none.
  const size_t count = badge ? std::min(badge->Benefits.size(), badge->UnlockLevel.size()) : 0;
  for (size_t index = 0; index < count; ++index) {
    // The next level may list fewer benefits than this one. With 3 here and 2 there, the last line
    // gets no next row, so OnFeed does not index past the end of the other list.
    const bool goesOn = next && index < next->Benefits.size();
    lines.push_back({badge, index, goesOn ? next : nullptr, buildingLevel});
  }
  return lines;
}

bool BadgeBenefitData::IsActive() const {
  // Reaching the level is enough: with an unlock level of 10, a building at 10 is active and one
  // at 9 is not. The index has to come from Of, which keeps it inside UnlockLevel.
  return buildingLevel >= badge->UnlockLevel[benefitIndex];
}

void BuildingBadgeBenefitComponent::Describe(WindowDescription<Self>& line) {
  Pane texts = line.Size(0, 46).Column().Small().Spacing(0);
  Pane row = texts.Row().Spacing(6).Bold();
  row.Text(BIND(_benefitText, "p_text_benefit"));
  row.Text(BIND(_benefit0Text, "p_benefit0Text_benefit_0")).AlignRight().Size(66, 0);
  row.Image(BIND(_arrowObj, "p_arrow"), "sp_sign_right").Size(18, 18);
  row.Text(BIND(_benefit1Text, "p_benefit0Text_benefit_1")).AlignRight().Size(66, 0);
  texts.Text(BIND(_unlockText, "p_text_unlock"));
}

void BuildingBadgeBenefitComponent::OnFeed(const BadgeBenefitData& data) {
  constexpr float Faint = 0.6f;
  const Benefit& benefit = data.badge->Benefits[data.benefitIndex];
  const bool isActive = data.IsActive();
  _unlockText->SetText(
      Utils::I18N("banner_activate_building_level_num", "0", data.badge->UnlockLevel[data.benefitIndex]));
  _benefitText->SetText(benefit.LocName());
  // The coloured value is for an active line that stands alone. Beside a next-level value, or
  // while inactive, the current value stays plain.
  _benefit0Text->SetText(isActive && !data.nextLevel ? BenefitExtension::GetValueStrColor(benefit)
                                                     : BenefitExtension::GetValueStr(benefit));
  // Both are set on each feed, shown or hidden, so that a cell fed again does not keep the arrow
  // of its former record.
  SetVisible(_arrowObj, data.nextLevel != nullptr);
  SetVisible(_benefit1Text, data.nextLevel != nullptr);
  if (data.nextLevel) {
    _benefit1Text->SetText(BenefitExtension::GetValueStr(data.nextLevel->Benefits[data.benefitIndex]));
  }
  // Active lines are given an alpha of 1 outright, because an earlier feed may have left the same
  // texts at 0.6.
  for (const auto& text : {_unlockText, _benefitText, _benefit0Text, _benefit1Text}) {
    text->SetColor(text->GetColor().WithAlpha(isActive ? 1 : Faint));
  }
}

// ---- Cards ----

void BadgeCard::Describe(WindowDescription<Self>& cell) {
  // OnClick is virtual, so the tap runs the reaction of the derived card.
  Pane card = cell.CardRow().Name("p_btn_select").OnClick(&Self::OnClick);
  card.Cover(BIND(_selected, "p_icon_selected"), "sp_card_on");
  card.Part(BIND(_icon, "p_item_avatar")).Size(64, 64);
  Pane texts = card.Column().Spacing(0);
  texts.Text(BIND(_name, "p_text_name")).Bold();
  texts.Repeat<BuildingBadgeBenefitComponent>(BIND(_benefits));
}

// An item without a badge row still gets its icon and name; its benefit list is just empty,
// because Of accepts null. The next level is not asked for, so cards show no arrow.
void BadgeCard::Show(int32_t itemId, const IconOf::Data& icon, int32_t buildingLevel, bool isSelected) {
  const auto* badge = ConfigRefer::BuildingBadgeMainConfig().GetBadgeMainConfigCellByItemId(itemId);
  _icon->FeedData(icon);
  _name->SetText(GoodsName::Colored(itemId));
  _benefits->SetItems(BadgeBenefitData::Of(badge, buildingLevel));
  SetVisible(_selected, isSelected);
}

// ---- The slot ----

void BuildingBadgeSlotState::Describe(WindowDescription<Self>& slot) {
  // The two panes below are declared in the order of Case, Empty and then Filled. Keep both orders
  // alike, since _case picks a pane by that value.
  Pane cases = slot.States(BIND(_case)).Size(88, 88);
  Pane empty = cases.Stack().Name("p_btn_slot").On("sp_item_frame_0_empty").OnClick(&Self::OnSlotClick);
  empty.Image(BIND(_typeIcon, "p_icon_type")).Size(52, 52).At(Edge::Middle, {0, 0});
  empty.Image(BIND(_plus, "p_icon_plus"), "sp_btn_plus").Size(32, 32).At(Edge::BottomRight, {0, 0});
  Pane filled = cases.Stack().Name("p_btn_badge").OnClick(&Self::OnSlotClick);
  filled.Part(BIND(_icon, "p_item_avatar")).Size(88, 88);
  slot.Badge(BIND(_redDot, "p_red_dot"));
}

void BuildingBadgeSlotState::OnFeed(const BadgeSlotData& data) {
  const BuildingBadgeModule& badges = ModuleRefer::BuildingBadgeModule();
  const BadgeInfoCellState state = badges.GetBadgeInfoCellState(data.badgeType, data.buildingType);
  const auto* badge = badges.GetInsertedBadge(data.buildingType);
  // The state alone is not enough to draw an icon: the badge's row may be null, and in debug mode
  // the state is made up while the badge is still read from the tile. Without a row the slot is
  // drawn empty.
  const bool isFilled = state == BadgeInfoCellState::Inserted && badge;
  // Only a slot that can take no badge at all disappears. A building that is missing or still
  // under construction keeps its empty frame, without the plus.
  Object().SetActive(state != BadgeInfoCellState::No_Avaliable);
  _case->Show(isFilled ? Case::Filled : Case::Empty);
  SetVisible(_plus, state == BadgeInfoCellState::No_Inserted);
  // Id 0 stands for no badge.
  SetVisible(_redDot, badges.GetRedDotStateByPrice(state, badge ? badge->InternalId : 0, data.badgeType));
  if (isFilled) {
    // The icon gets the slot's own handler, so a tap on the picture does the same as a tap on the
    // frame.
    IconOf::Item(badge->GetItemInternalId())->SetIcon(*_icon, Weakly(this, &Self::OnSlotClick));
  } else if (const auto* type = ConfigRefer::BuildingBadgeTypeConfig().Find(data.badgeType)) {
    ShowSprite(_typeIcon, type->Image);
  }
}

void BuildingBadgeSlotState::OnSlotClick() {
  // A handler from the data replaces the default reaction in every state. It is copied first, so
  // it outlives a new feed of this slot that the call may cause.
  if (const auto click = Item().iconClick) {
    click();
    return;
  }
  const BuildingBadgeModule& badges = ModuleRefer::BuildingBadgeModule();
  const auto building = badges.TileOf(Item().buildingType);
  switch (badges.GetBadgeInfoCellState(Item().badgeType, Item().buildingType)) {
    case BadgeInfoCellState::No_Inserted:
      NLogger::LogChannel(BuildingBadgeModule::ChanelName, "OnInlayClicked");
      // The window wants the kind as an enum, while the slot's data holds the id of a type row,
      // hence the conversion.
      Open<BuildingBadgeEquipUIMeaditor>(
          {building->i_slot, building->level, badges.GetBadgeTypeEnumByBadgeTypeInternal(Item().badgeType)});
      break;
    case BadgeInfoCellState::Inserted:
      NLogger::LogChannel(BuildingBadgeModule::ChanelName, "OnDetailClick");
      Open<BuildingBadgeDetailsUIMediator>({building->i_slot});
      break;
    default:
      break;
  }
}

// ---- The filter ----

void BadgeTypeFilter::Describe(WindowDescription<Self>& filter) {
  Pane tabs =
      filter.Tabs(BIND(_badgeGroupToggles, "p_toggle_group"), &Self::OnTabChosen).Tab("id_all", "p_tab_all");
  // These tabs start without captions, because the names of the kinds come from the configuration;
  // OnBound fills them in.
  for (const char* name : {"p_tab_1", "p_tab_2", "p_tab_3", "p_tab_4", "p_tab_5"}) {
    tabs.Tab("", name);
  }
}

// The index is only logged. Listeners of onChosen get no argument and read the choice through
// Selected.
void BadgeTypeFilter::OnTabChosen(int type) {
  NLogger::LogChannel(BuildingBadgeModule::ChanelName, "the toggle is clicked {0}", type);
  onChosen();
}

void BadgeTypeFilter::OnBound() {
  for (const BuildingBadgeTypeConfigCell* type : ConfigRefer::BuildingBadgeTypeConfig().Rows()) {
    // Priority is both the tab's position and the value of BuildingBadgeType, which is why Select
    // and Selected can hand the enum straight to the tabs. A changed Priority in the table moves
    // the caption to another tab.
    _badgeGroupToggles->SetCaption(type->Priority, Utils::I18N(type->Name));
  }
}
