// What the icons of troops, beasts and resources show.
#include "game/ui/unit_icons.h"

#include <algorithm>

#include "data/config/config_refer.h"
#include "data/config/resources.h"
#include "data/config/troops.h"
#include "engine/ui/widgets.h"
#include "framework/core/n_logger.h"
#include "framework/ui/window_description.h"
#include "game/ui/base_slider_component.h"
#include "game/ui/sprite_helper.h"
#include "game/ui/ui_component_helper.h"
#include "util/localization/i18n.h"
#include "util/localization/text_helpers.h"
#include "util/localization/time_texts.h"
#include "util/ui/brim_gui_utils.h"

// Fills icons and rows of troops, beasts and resources. Parts that are fed cast the data to the
// info type they expect and throw when it is something else, then take images, names and numbers
// from the info or from the configs. For troops the info does the drawing by calling the icon's
// setters, so SoldierInfo and RecycleInfo can fill the same icon in different ways. A row holds
// such an icon and passes what the player does to the handlers in its data.
REGISTER_PART(SoldierIcon);
REGISTER_PART(UnitCell);
REGISTER_PART(DinosaurIcon);
REGISTER_PART(ResourceIcon);
REGISTER_PART(ResourceImageCount);

namespace {

std::string TroopName(int32_t unitId) {
  const auto* unit = ConfigRefer::UnitStatsConfig().Find(unitId);
  return unit ? Utils::I18N(unit->LocNameId) : "";
}

// Never returns a reference to nothing: whenever the cast gives null, the exception ends the call.
// The assertion is there to report an empty data object by its own message.
template <class Info>
const Info& InfoOf(const DataObject& data) {
  const auto* info = data.As<Info>();
  NLogger::Assert(static_cast<bool>(data), "[ResourceIcon] data is null");
  if (!info) {
    throw std::invalid_argument("an icon of resources shows other data");
  }
  return *info;
}

}  // namespace

void SoldierInfo::SetIcon(SoldierIcon& icon) const {
  // A unit that the config doesn't have sets neither level nor image. The count below doesn't
  // depend on the config.
  if (const auto* unit = ConfigRefer::UnitStatsConfig().Find(unitId)) {
    icon.SetLevel(unit->Tier);
    icon.SetSoldierIcon(unit->Image);
  }
  if (needDisplayCount) {
    icon.SetCount(selectedCount);
  }
}

int32_t SoldierInfo::GetSoliderTier() const {
  const auto* unit = ConfigRefer::UnitStatsConfig().Find(unitId);
  // Tier 0 stands for an unknown unit, so callers get a number in either case.
  return unit ? unit->Tier : 0;
}

int32_t SoldierInfo::GetSoliderPriority() const {
  const auto* unit = ConfigRefer::UnitStatsConfig().Find(unitId);
  return unit ? unit->Priority : 0;
}

// Here unitId is looked up among the resources and not the units, and the level is always 1.
void RecycleInfo::SetIcon(SoldierIcon& icon) const {
  icon.SetLevel(1);
  if (const auto* resource = ConfigRefer::ResourceMainConfig().Find(unitId)) {
    icon.SetSoldierIcon(resource->Icon);
  }
}

void SoldierIcon::Describe(WindowDescription<Self>& part) {
  part.Plain().Size(120, 120).Prefab("child_troop_standard_s");
  part.Bind(FIELD(soldierAvatar), "p_troop_avatar");
  part.Bind(FIELD(soldierLevel), "p_text_troop_level");
  part.Bind(FIELD(troopCount), "p_troop_count");
  part.Bind(FIELD(troopCountText), "p_text_troop_count").In("p_troop_count");
  part.Bind(FIELD(soldierName), "p_text_troop_name").Optional();
}

void SoldierIcon::OnFeedData(const DataObject& data) {
  const auto* soldiers = data.As<SoldierInfo>();
  if (!soldiers) {
    throw std::invalid_argument("an icon of troops shows other data");
  }
  soldiers->SetIcon(*this);
  // The name is bound as optional, so a template may lack it. An unknown unit gets an empty text.
  if (soldierName) {
    soldierName->SetText(TroopName(soldiers->unitId));
  }
}

void SoldierIcon::SetLevel(int level) {
  soldierLevel->SetText(Utils::GetRomaNumeralsBelowTen(level));
}

void SoldierIcon::SetSoldierIcon(const std::string& icon) {
  ShowSprite(soldierAvatar, icon);
}

// Zero and less hide the whole count, and SetTroopCountText switches it on again: 5, then 0, then
// 7 shows it, hides it and shows it once more.
void SoldierIcon::SetCount(int64_t count) {
  if (count > 0) {
    SetTroopCountText(Utils::BigNumberString(count));
  } else {
    troopCount->SetActive(false);
  }
}

void SoldierIcon::SetTroopCountText(const std::string& text) {
  troopCount->SetActive(true);
  troopCountText->SetText(text);
}

void SoldierIcon::Release() {
  BaseComponent::Release();
  ReleaseSprite(soldierAvatar);
}

void UnitCell::Describe(WindowDescription<Self>& cell) {
  cell.Horizontal();
  cell.Bind(FIELD(_iconRoot), "p_icon_root");
  cell.Bind(FIELD(troopName), "p_text_name");
  cell.Bind(FIELD(soldierSlider), "p_slider");
  cell.Bind(FIELD(_dismissBtn), "p_btn_dismiss").Optional().Click(&Self::OnDismiss).Text("id_dismiss");
}

void UnitCell::Bind() {
  // Without this a second Bind would make another icon and add the listener again, so that one
  // move of the slider would reach OnCountChanged twice.
  if (initialized) {
    return;
  }
  TableViewCellBase::Bind();
  _icon = UIComponentHelper::CreateInstanceReplaceChildren<SoldierIcon>("child_troop_standard_s",
                                                                        _iconRoot->Place());
  soldierSlider->AddChangedListener(To<&Self::OnCountChanged>(this));
}

void UnitCell::OnFeedData(const DataObject& data) {
  const auto* unit = data.As<UnitInfo>();
  if (!unit) {
    throw std::invalid_argument("a row of troops shows other data");
  }
  soldierSlider->Setup(unit->selectedCount, unit->totalCount, 1);
  // A row without a handler has nobody to tell about a change, so its slider can't be moved and
  // only shows the count.
  soldierSlider->EnableChangeValue(static_cast<bool>(unit->valueHandler));
  BrimUtils::SetVisible(_dismissBtn, unit->showDismissButton);
  troopName->SetText(TroopName(unit->unitId));
  // Null when the icon's template could not be made; the rest of the row is shown all the same.
  if (_icon) {
    unit->SetIcon(*_icon);
  }
}

void UnitCell::OnCountChanged(int64_t count) {
  // Asks for the cell's data at the time of the change instead of keeping it from Bind, so a row
  // that has been fed anew reports for the unit it shows now.
  const auto* unit = cellData().As<UnitInfo>();
  if (unit && unit->valueHandler) {
    unit->valueHandler(*unit, count);
  }
}

void UnitCell::OnDismiss() {
  const auto* unit = cellData().As<UnitInfo>();
  if (unit && unit->dismissHandler) {
    unit->dismissHandler(unit->unitId);
  }
}

void DinosaurIcon::Describe(WindowDescription<Self>& part) {
  part.Plain().Size(120, 120);
  part.Bind(FIELD(dinoAvatar), "p_beast_avatar");
  part.Bind(FIELD(dinoGreenFrame), "p_beast_green_frame").Hidden();
  part.Bind(FIELD(lvText), "p_text_beast_level");
  part.Bind(FIELD(startContainer), "p_stars");
  // SetStarInfo finds the stars by their place among the children of p_stars, so another child
  // there would be counted as a star.
  for (const char* star : {"p_star_1", "p_star_2", "p_star_3", "p_star_4", "p_star_5"}) {
    part.Child<engine::Image>(star).In("p_stars");
  }
}

void DinosaurIcon::SetLevel(int level) {
  lvText->SetText("Lv." + std::to_string(level));
}

void DinosaurIcon::SetUseGreenFrame(bool isGreen) {
  BrimUtils::SetVisible(dinoGreenFrame, isGreen);
}

void DinosaurIcon::SetDinosaurIcon(const std::string& icon) {
  ShowSprite(dinoAvatar, icon);
}

// With 5 slots, max 4 and open 2, the first four stars are shown and the fifth is hidden; the
// first two get the sprite for on, the next two the one for off.
void DinosaurIcon::SetStarInfo(int max, int open) {
  const auto& stars = startContainer->Place().Children();
  const int slots = static_cast<int>(stars.size());
  for (int i = 0; slots >= max && i < slots; ++i) {
    stars[i]->SetActive(i < max);
  }
  // The smaller of the two keeps the index within the children when max is greater than the number
  // of slots.
  for (int i = 0; i < std::min(max, slots); ++i) {
    ShowSprite(stars[i]->Get<engine::Image>(), i < open ? "sp_dino_star_on" : "sp_dino_star_off");
  }
}

void ResourceIcon::Describe(WindowDescription<Self>& part) {
  part.Horizontal();
  part.Bind(FIELD(_image), "p_icon_resource");
  part.Bind(FIELD(_amountText), "p_text_amount");
}

// Takes the image straight from the data and writes the count in full, whereas ResourceImageCount
// looks its image up by id and formats the count with BigNumberString.
void ResourceIcon::OnFeedData(const DataObject& data) {
  const auto& info = InfoOf<ResourceInfo>(data);
  ShowSprite(_image, info.imagePath);
  _amountText->SetText(std::to_string(info.count));
}

void ResourceIcon::Release() {
  BaseComponent::Release();
  ReleaseSprite(_image);
}

void ResourceImageCount::Describe(WindowDescription<Self>& part) {
  part.Horizontal();
  part.Bind(FIELD(_image), "p_icon_resource");
  part.Bind(FIELD(_amountText), "p_text_amount");
}

void ResourceImageCount::OnFeedData(const DataObject& data) {
  const auto& info = InfoOf<ResourceInfo>(data);
  // An unknown id leaves the image as it is, while the count is still written.
  if (const auto* resource = ConfigRefer::ResourceMainConfig().Find(info.id)) {
    ShowSprite(_image, resource->Icon);
  }
  _amountText->SetText(Utils::BigNumberString(info.count));
}

void ResourceImageCount::Release() {
  BaseComponent::Release();
  ReleaseSprite(_image);
}
