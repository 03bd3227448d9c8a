// What the tips of things tell, by the type of the thing.
#include "base/parse_number.h"
#include "data/config/beast_equipment.h"
#include "data/config/beast_skill.h"
#include "data/config/building_badge.h"
#include "data/config/dungeon_monster.h"
#include "data/config/equipment.h"
#include "data/config/hero.h"
#include "data/config/hero_recruit.h"
#include "data/config/items.h"
#include "data/config/lord_gem.h"
#include "data/config/resources.h"
#include "data/db/user_info.h"
#include "framework/core/n_logger.h"
#include "game/base/common_constant.h"
#include "game/base/item_constant.h"
#include "game/base/module_refer.h"
#include "game/features/equipment/gems/equipment_stone_module.h"
#include "game/features/player/player_module.h"
#include "game/ui/tips_module.h"
#include "util/localization/i18n.h"
#include "util/ui/ui_utils.h"

namespace {

/// A value for each benefit of the highest level, beside what the present level gives of it.
std::vector<TipsParameter::BenefitTop> Compare(const std::vector<Benefit>& current,
                                               const std::vector<Benefit>& top,
                                               const std::vector<std::string>& conditions = {}) {
  // The list follows the order and length of `top`. A benefit that only `current` has is left out.
  std::vector<TipsParameter::BenefitTop> list;
  for (size_t i = 0; i < top.size(); ++i) {
    const auto same = std::ranges::find(current, top[i].benefit_id, &Benefit::benefit_id);
    // A benefit that the present level lacks counts as 0. With current {1: 5} and top {1: 20, 2:
    // 10} the pairs are 5 beside 20 and 0 beside 10. Conditions belong to the positions in `top`,
    // and those beyond the end of `conditions` are empty.
    list.push_back({same == current.end() ? Benefit{top[i].benefit_id, 0} : *same, top[i],
                    i < conditions.size() ? conditions[i] : ""});
  }
  return list;
}

// Works for any row type with `Benefits`, and both rows may be null. With a top row the tips get
// pairs of present and highest values. Without one they get the plain list, which is empty if the
// present row is missing too.
template <class Row>
void AddLevels(TipsParameter& tips, const Row* current, const Row* top) {
  // Static, so that the reference below can bind to it when there is no row and still be valid,
  // and so that neither branch copies a vector.
  static const std::vector<Benefit> none;
  const std::vector<Benefit>& benefits = current ? current->Benefits : none;
  if (top) {
    tips.benefitTopList = Compare(benefits, top->Benefits);
  } else {
    tips.benefitList = benefits;
  }
}

// How each type of item fills its tips. The description is there already; an item whose benefits say
// everything clears it.

void FillEquipment(const ItemlistConfigCell& item, TipsParameter& tips) {
  // This table is keyed by text, hence the number is turned into a string first.
  if (const auto* equipment = ConfigRefer::EquipmentMainConfig().Find(std::to_string(item.InternalId))) {
    const auto& player = ModuleRefer::PlayerModule().UserInfo();
    tips.equipmentRequirement = Utils::I18N("id_requires_lord_level_num", "0", equipment->EquipLevelReq);
    // As long as there is no player info, the requirement counts as not met. A level equal to the
    // required one is enough: at 10 of 10 the text keeps its normal colour, at 9 it turns red.
    if (!player || player->level < equipment->EquipLevelReq) {
      tips.equipmentRequirement = UIUtils::Colorful(tips.equipmentRequirement, ColorConstant::TEXT_RED);
    }
    tips.benefitList = equipment->Benefit;
  }
  // Cleared even when no equipment row was found, and then the tips have neither text nor benefits
  // from here.
  tips.itemDiscription.clear();
}

void FillScroll(const ItemlistConfigCell& item, TipsParameter& tips) {
  // The scroll is on the left already. The equipment it makes goes to the right, and the benefits
  // are those of that equipment, not of the scroll.
  if (const auto* equipment = ConfigRefer::EquipmentMainConfig().GetEquipmentByScroll(item.InternalId)) {
    const auto made = std::make_shared<BaseIcon::ItemIconData>();
    made->IsShowName = true;
    made->ItemId = ParseInt(equipment->Id);
    tips.itemRight = made;
    tips.benefitList = equipment->Benefit;
  }
  tips.twoIconArrowKey = "item_status_can_be_synthesized";
  tips.itemDiscription.clear();
}

void FillGem(const ItemlistConfigCell& item, TipsParameter& tips) {
  const auto& gems = ModuleRefer::EquipmentStoneModule();
  // Either lookup may give null; AddLevels copes with both.
  AddLevels(tips, gems.GetGemConfigCellByItem(&item), gems.GetGemUpMaxConfigCellByItem(&item));
}

void FillBadge(const ItemlistConfigCell& item, TipsParameter& tips) {
  const auto* current =
      ConfigRefer::BuildingBadgeMainConfig().GetBadgeMainConfigCellByItemId(item.InternalId);
  const auto* top = ConfigRefer::BuildingBadgeMainConfig().GetBadgeMaxLevelConfigCell(item.InternalId);
  // Conditions are read from the present row and matched to the top row, so both are needed. With
  // one missing, the badge is shown like any other thing with levels, without conditions.
  if (!current || !top) {
    AddLevels(tips, current, top);
    return;
  }
  std::vector<std::string> conditions;
  // One text for each unlock level, in their order, because Compare matches them by position: the
  // first level goes with the first benefit of the top row.
  for (const int32_t level : current->UnlockLevel) {
    conditions.push_back(Utils::I18N("banner_activate_building_level_num", "0", level));
  }
  tips.benefitTopList = Compare(current->Benefits, top->Benefits, conditions);
}

void FillBeastStudy(const ItemlistConfigCell& item, TipsParameter& tips) {
  const auto& studies = ConfigRefer::BeastStudyMainConfig();
  AddLevels(tips, studies.GetCellForItemId(item.InternalId), studies.GetMaxCellForItemId(item.InternalId));
}

void FillBeastEquipment(const ItemlistConfigCell& item, TipsParameter& tips) {
  // The description goes only when there are benefits to replace it. A missing row is logged and
  // the text stays.
  if (const auto* equipment = ConfigRefer::BeastEquipmentConfig().FindByItemInternalId(item.InternalId)) {
    tips.benefitList = equipment->Benefits;
    tips.itemDiscription.clear();
  } else {
    NLogger::Error("BeastEquipmentConfig not found id:{0}", item.InternalId);
  }
}

void FillHero(const ItemlistConfigCell& item, TipsParameter& tips) {
  // The key is `Para1`, not the item's own id. The description stays beside the benefits.
  if (const auto* hero = ConfigRefer::HeroMainConfig().Find(item.Para1)) {
    tips.benefitList = hero->Benefits;
  } else {
    NLogger::Error("HeroMainConfig NOT FOUND id:{0}", item.Para1);
  }
}

void FillChest(const ItemlistConfigCell&, TipsParameter& tips) {
  tips.isChest = true;
}

// Keeps the description as it is. A type that needs nothing more must still be listed with this,
// or it would fall to FillOthers and get the arrow text for crafting.
void FillNothing(const ItemlistConfigCell&, TipsParameter&) {}

/// Things that can be composed show what they become.
void FillOthers(const ItemlistConfigCell& item, TipsParameter& tips) {
  // Set before the checks below, so an item that composes into nothing carries this key as well.
  tips.twoIconArrowKey = "item_status_can_be_crafted";
  // `Para1` is taken for the id of a compose row only with this use type. Otherwise no lookup is
  // made.
  const auto* compose = item.UseType == 2 ? ConfigRefer::ItemComposeConfig().Find(item.Para1) : nullptr;
  if (!compose || compose->ResultItem.empty()) {
    return;
  }
  // Only the first result is shown, even if the row has several. The check above makes sure that
  // there is one.
  const int32_t result = compose->ResultItem.front().first;
  tips.itemRight = std::make_shared<BaseIcon::ItemIconData>();
  tips.itemRight->ItemId = result;
  // Such a chip becomes a scroll, and the scroll in turn makes equipment. The result's id is
  // therefore looked up as a scroll, and the benefits come from two steps ahead.
  if (item.Type == ItemType::EQUIPMENT_SCROLL_CHIP) {
    if (const auto* equipment = ConfigRefer::EquipmentMainConfig().GetEquipmentByScroll(result)) {
      tips.benefitList = equipment->Benefit;
    }
  }
  const auto* made = ConfigRefer::ItemlistConfig().Find(result);
  // It is the result that decides here, not the item in hand. A result without an item row is no
  // chest.
  tips.isChest = made && made->Type == ItemType::ITEM_TYPE_CHOOSECHEST;
}

struct Filler {
  std::string_view type;
  void (*fill)(const ItemlistConfigCell& item, TipsParameter& tips);
};

// Searched from the top by AnalyzeItemData, and the first match wins. A type that isn't in the
// table is handled by FillOthers.
constexpr Filler Fillers[] = {
    {ItemType::CHEST, &FillChest},
    {ItemType::ITEM_TYPE_CHOOSECHEST, &FillChest},
    {ItemType::EQUIPMENT, &FillEquipment},
    {ItemType::EQUIPMENT_SCROLL, &FillScroll},
    {ItemType::GEM, &FillGem},
    {ItemType::BUILD_BADGE, &FillBadge},
    {ItemType::BEAST_STUDY, &FillBeastStudy},
    {"beast_equipment", &FillBeastEquipment},
    {ItemType::HERO, &FillHero},
    {ItemType::HERO_CHIP, &FillNothing},
};

}  // namespace

// Starts with this icon on the left and its own `UseTips` as the text, then lets SetTipParameter
// replace or add to them. If that returns false, the caller gets null instead of half-filled tips.
std::shared_ptr<TipsParameter> BaseIcon::BaseIconData::GetTipParameter() {
  const auto parameter = std::make_shared<TipsParameter>();
  parameter->itemLeft = Shared(this);
  parameter->itemDiscription = UseTips;
  return SetTipParameter(*parameter) ? parameter : nullptr;
}

// Nothing to add: the tips keep the text from `UseTips`.
bool BaseIcon::BaseIconData::SetTipParameter(TipsParameter&) const {
  return true;
}

bool BaseIcon::BaseIconData::AnalyzeItemData(int32_t itemid, TipsParameter& parameter) const {
  const auto* item = ConfigRefer::ItemlistConfig().Find(itemid);
  // Leaves before anything is written, so on false the parameter is as the caller gave it.
  if (!item || item->Type == ItemType::Abnormal) {
    return false;
  }
  // Must come before the filler, since some fillers clear this text. Set afterwards, it would show
  // up again beside the benefits.
  parameter.itemDiscription = item->LocDescription();
  const auto filler = std::ranges::find(Fillers, item->Type, &Filler::type);
  (filler == std::end(Fillers) ? &FillOthers : filler->fill)(*item, parameter);
  parameter.item_getaways = item->GetWay;
  return true;
}

// The text of the resource's row replaces the one from `UseTips`. An unknown id gives false, and
// so no tips.
bool BaseIcon::ResourceIconData::SetTipParameter(TipsParameter& parameter) const {
  const auto* resource = ConfigRefer::ResourceMainConfig().Find(ItemId);
  if (!resource) {
    return false;
  }
  parameter.itemDiscription = resource->LocDescription();
  parameter.item_getaways = resource->GetWay;
  return true;
}

bool BaseIcon::BeastDungeonItemIconData::SetTipParameter(TipsParameter& parameter) const {
  if (RealType == Type::Item) {
    return AnalyzeItemData(ItemId, parameter);
  }
  if (RealType == Type::Resource) {
    // A temporary that lends its lookup. It needs nothing but the id, and the result goes straight
    // into the caller's parameter.
    ResourceIconData resource;
    resource.ItemId = ItemId;
    return resource.SetTipParameter(parameter);
  }
  if (const auto* own = ConfigRefer::DungeonItemConfig().Find(ItemId)) {
    // Unlike with items and resources, a text given with the icon goes before the one of the row.
    // Without a row the tips are shown all the same, with what they have already.
    parameter.itemDiscription = UseTips.empty() ? own->LocDesc() : UseTips;
    parameter.benefitList = own->Benefit;
  }
  return true;
}
