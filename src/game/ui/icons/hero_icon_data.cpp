// Heroes and their chips on the item icon, and the components of their tips.
#include "data/config/hero.h"
#include "data/config/hero_recruit.h"
#include "data/config/items.h"
#include "engine/ui/widgets.h"
#include "framework/core/n_logger.h"
#include "game/base/item_constant.h"
#include "game/ui/base_icon.h"
#include "game/ui/sprite_helper.h"
#include "game/ui/tips/tip_components.h"
#include "util/localization/i18n.h"
#include "util/ui/brim_gui_utils.h"

namespace {

using TipsData = std::vector<std::shared_ptr<BaseTipComponentData>>;

/// A row that ought to be there.
template <class Config, class Id>
auto* FindOrReport(const Config& table, const Id& id) {
  // Logs a missing row but still returns null, so each caller has to check the result.
  auto* row = table.Find(id);
  if (!row) {
    NLogger::Error("{0} NOT FOUND id:{1}", TypeName<Config>(), id);
  }
  return row;
}

// The reference stays valid while more components are appended: the list holds shared pointers, so
// its growth moves the pointers and not the data.
template <class Component>
typename Component::Data& Append(TipsData& tips) {
  const auto data = std::make_shared<typename Component::Data>();
  tips.push_back(data);
  return *data;
}

TipComponent_Texts::Data& AppendTexts(TipsData& tips, std::string title, std::vector<std::string> texts) {
  auto& data = Append<TipComponent_Texts>(tips);
  data.title = std::move(title);
  data.texts = std::move(texts);
  return data;
}

// `level` may be null. The benefits are then left out, while the skills, which come from the
// hero's own row, are still listed.
void AppendAbilities(TipsData& tips, const HeroConfigCell& hero, const HeroMainConfigCell* level) {
  if (level) {
    auto& benefits = Append<TipComponent_Benefits>(tips);
    benefits.title = Utils::I18N("id_hero_benefits");
    benefits.benefits = level->Benefits;
  }
  AppendTexts(tips, Utils::I18N("id_hero_skills"), {hero.LocParliamentSkill(), hero.LocMineSkill()});
}

// For a hero item `Para1` names a row of a level, and the hero is reached through it. If either is
// missing, nothing is added.
void AppendHero(TipsData& tips, const ItemlistConfigCell& item) {
  const auto* level = FindOrReport(ConfigRefer::HeroMainConfig(), item.Para1);
  if (const auto* hero = level ? level->Group2Cell() : nullptr) {
    Append<TipComponent_Text>(tips).text = hero->LocDesc();
    AppendAbilities(tips, *hero, level);
  }
}

// For a chip `Para1` names the hero directly, unlike in AppendHero. As a chip has no level, the
// benefits are those of the hero's default row.
void AppendChip(TipsData& tips, const ItemlistConfigCell& item) {
  if (const auto* hero = FindOrReport(ConfigRefer::HeroConfig(), item.Para1)) {
    AppendTexts(tips, "", {item.LocDescription(), hero->LocDesc()});
    AppendAbilities(tips, *hero, hero->DefaultHero2Cell());
  }
}

}  // namespace

BaseIcon::HeroIconData::HeroIconData(int32_t i_item) {
  ItemId = i_item;
  const auto* item = FindOrReport(ConfigRefer::ItemlistConfig(), i_item);
  if (item && item->Type == ItemType::HERO) {
    if (const auto* level = FindOrReport(ConfigRefer::HeroMainConfig(), item->Para1)) {
      // A hero shows its level where other items show their number, so both flags are needed. A
      // chip, below, keeps its real count.
      IsShowCount = IsShowCustomCount = true;
      CustomCount = Utils::I18N("id_lv_num", "1", level->Level);
      HeroConfigCell = level->Group2Cell();
    }
  } else if (item && item->Type == ItemType::HERO_CHIP) {
    HeroConfigCell = FindOrReport(ConfigRefer::HeroConfig(), item->Para1);
    IsShowCount = true;
  }
}

void BaseIcon::HeroIconData::SetIcon(BaseIcon& icon, const Delegate<void()>& onClick,
                                     const TipsFilterDelegate& tipsFilter) {
  // Comes first, so that the changes to the chip and the corner mark below are made on an icon
  // that is already set and have the last word.
  ItemIconData::SetIcon(icon, onClick, tipsFilter);
  BrimUtils::SetVisible(icon._imageChip_left, false);
  if (const auto* item = ConfigRefer::ItemlistConfig().Find(ItemId)) {
    ShowOrHideSprite(icon._imageConnerMarkLeft, item->ImageChip_2);
  }
}

TipsData BaseIcon::HeroIconData::GetTipsData() {
  // The list is built once and kept in `_tips`; when it is filled, no lookup is made. If the item
  // is unknown, the list stays empty, and the next call looks and reports again.
  const auto* item = _tips.empty() ? FindOrReport(ConfigRefer::ItemlistConfig(), ItemId) : nullptr;
  if (!item) {
    return _tips;
  }
  // Goes in before the hero is looked up. From here on the list isn't empty, so it counts as built
  // even if the hero's rows are missing.
  Append<TipComponent_HeroIcon>(_tips).itemId = ItemId;
  if (item->Type == ItemType::HERO) {
    AppendHero(_tips, *item);
  } else if (item->Type == ItemType::HERO_CHIP) {
    AppendChip(_tips, *item);
  }
  if (!item->GetWay.empty()) {
    AppendTexts(_tips, Utils::I18N("item_obtain_tip_title"), item->GetWay).needLocale = true;
  }
  return _tips;
}

std::shared_ptr<BaseIcon::ItemIconData> BaseIconDataUtils::CreateItemIconData(int32_t id, int64_t count,
                                                                              bool showCount, bool showName) {
  const auto* item = FindOrReport(ConfigRefer::ItemlistConfig(), id);
  if (!item) {
    return nullptr;
  }
  // Checked before the icon data is made, so a hero without its level row gives null. A chip isn't
  // checked here: without its hero's row it still gets icon data.
  if (item->Type == ItemType::HERO && !ConfigRefer::HeroMainConfig().Find(item->Para1)) {
    NLogger::Error("HeroMainConfig NOT FOUND:{0}", item->Para1);
    return nullptr;
  }
  const bool isHero = item->Type == ItemType::HERO || item->Type == ItemType::HERO_CHIP;
  const std::shared_ptr<BaseIcon::ItemIconData> data =
      isHero ? std::make_shared<BaseIcon::HeroIconData>(id) : std::make_shared<BaseIcon::ItemIconData>();
  // Written after the constructor of HeroIconData has run, so `showCount` replaces the flag set
  // there. The level text in `CustomCount` and its own flag are not touched.
  data->ItemId = id;
  data->ItemCount = count;
  data->IsShowCount = showCount;
  data->IsShowName = showName;
  return data;
}
