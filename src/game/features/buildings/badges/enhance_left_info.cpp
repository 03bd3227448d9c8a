/*
 * Shows the badge it is fed, with level, benefits and the price of the next level. Feeding fills
 * the whole panel, while a change of the player's data refreshes just the cost and the button. A
 * click is only signalled; the owner of the panel decides what to order.
 */
#include "game/features/buildings/badges/enhance_left_info.h"

#include "data/config/building_badge.h"
#include "data/config/items.h"
#include "data/config/resources.h"
#include "data/db/city_tile.h"
#include "data/db/user_info_ext.h"
#include "game/base/common_constant.h"
#include "game/base/module_refer.h"
#include "game/base/resource_constant.h"
#include "game/ui/costs/requirement_item.h"
#include "game/ui/icons/icon_of.h"
#include "util/localization/quality_color.h"

REGISTER_PART(BuildingBadgeEhhanceLeftInfo);

void BuildingBadgeEhhanceLeftInfo::Describe(WindowDescription<Self>& panel) {
  Pane top = panel.Row().On("sp_panel_dark").Light();
  top.Part(BIND(_icon, "p_item_avatar")).Size(92, 92);
  Pane texts = top.Column().Spacing(2);
  texts.Heading(BIND(_itemNameTopText, "p_text_name_top"));
  texts.Paragraph(BIND(_itemHintText, "p_text_hint")).Small();
  Pane levels = texts.Row();
  levels.Text(BIND(_level0ValueText, "p_value_level_0")).Fit();
  levels.Image(BIND(_levelArrow), "sp_sign_right").Size(20, 20).Tinted(engine::Color::White());
  levels.Text(BIND(_level1ValueText, "p_value_level_1")).Bold().Fit();
  levels.Text(BIND(_maxLevelText, "p_text_max_level"), "id_uppercase_maxed").Bold().Fit();
  panel.Card().Repeat<BuildingBadgeBenefitComponent>(BIND(_benefits));
  Pane cost = panel.Card(BIND(_requireComponent, "p_requirement"));
  cost.Part(BIND(_badgeRequirement));
  panel.Space();
  panel.Foot().Button(BIND(_enhanceBtn, "p_btn_enhance"), "banner_upgrade_button", &Self::OnClick);
}

void BuildingBadgeEhhanceLeftInfo::OnBound() {
  // This can fire before a badge has been fed, which is why ShowCost asks HasItem first.
  Listen().On(DBRefer::UserInfoExtDatabase().OnChanged, &Self::ShowCost);
}

void BuildingBadgeEhhanceLeftInfo::OnFeed(const BadgeItem& badge) {
  const BuildingBadgeMainConfigCell* row = badge.Row();
  // Without a config row the whole panel is hidden and its old contents stay as they are. A later
  // badge with a row switches it on again.
  Object().SetActive(row != nullptr);
  if (row == nullptr) {
    return;
  }
  const auto* item = row->Id2Cell();
  _icon->FeedData(IconOf::Item(badge.ItemId));
  _itemNameTopText->SetText(item ? item->LocColorName() : "");
  _itemHintText->SetText(item ? item->LocDescription() : "");
  ShowLevels(*row);
  // A badge in the bag has no building and counts as building level 0.
  _benefits->SetItems(BadgeBenefitData::Of(row, badge.InCityTitle ? badge.InCityTitle->level : 0, true));
  ShowCost();
}

// A badge of level 3 with a next level shows a plain 3, the arrow and a green 4. At the last level
// its own number turns green and the maxed text appears; the text for level + 1 is still written,
// but hidden.
void BuildingBadgeEhhanceLeftInfo::ShowLevels(const BuildingBadgeMainConfigCell& badge) {
  const bool hasNext = badge.HasNextLevel();
  const auto inGreen = [](int32_t level) {
    return Utils::SetupColor(Utils::I18N("id_lv_num", "1", level), ColorConstant::TEXT_GREEN);
  };
  _level0ValueText->SetText(hasNext ? Utils::I18N("id_lv_num", "1", badge.Level) : inGreen(badge.Level));
  _level1ValueText->SetText(inGreen(badge.Level + 1));
  SetVisible(_levelArrow, hasNext);
  SetVisible(_level1ValueText, hasNext);
  SetVisible(_maxLevelText, !hasNext);
}

void BuildingBadgeEhhanceLeftInfo::ShowCost() {
  const BuildingBadgeMainConfigCell* row = HasItem() ? Item().Row() : nullptr;
  const bool hasNext = row && row->HasNextLevel();
  SetVisible(_requireComponent, hasNext);
  if (hasNext) {
    const int32_t experience = ConfigRefer::ResourceMainConfig().s2i(ResourceConstant::BUILDING_BADGE_EXP);
    _badgeRequirement->FeedData(DataObject::Of(
        RequirementItem::Data{.ItemID = experience, .Value = row->GetExpToNextLevel(), .IsResource = true}));
  }
  // hasNext is tested first, as it also guards against a null row. The button is off at the last
  // level and when experience is short, which matters because the enhance page orders with 0
  // diamonds.
  BrimGUIUtils::ButtonEnable(*_enhanceBtn, hasNext && row->HasExpToNextLevel());
}
