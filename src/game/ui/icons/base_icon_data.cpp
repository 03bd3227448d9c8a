// How items, resources, dungeon rewards and drawings fill the item icon.
#include "data/config/beast_skill.h"
#include "data/config/dungeon_monster.h"
#include "data/config/hero_recruit.h"
#include "data/config/items.h"
#include "data/config/resources.h"
#include "engine/ui/widgets.h"
#include "game/base/item_constant.h"
#include "game/ui/base_icon.h"
#include "game/ui/sprite_helper.h"
#include "util/localization/i18n.h"
#include "util/ui/brim_gui_utils.h"

namespace {

// Sets nothing but the id; all other fields keep their defaults. The Clone methods below use it,
// so a clone does not take over flags, counts or the click action.
template <class Data>
std::shared_ptr<Data> FreshData(int32_t id) {
  auto data = std::make_shared<Data>();
  data->ItemId = id;
  return data;
}

// Takes the name getter as a member pointer, so that tables with different row types share one
// null check.
template <class Row>
std::string NameOr(const Row* row, std::string (Row::*name)() const, const char* fallback) {
  return row ? (row->*name)() : fallback;
}

// Zero or less means that the config gives no scale; the image's transform is then not touched.
void ScaleIfGiven(const engine::Image& image, double scale) {
  if (scale > 0) {
    image.Place().SetLocalScale(engine::Vector3(static_cast<float>(scale)));
  }
}

}  // namespace

// The common ground of all kinds: frame, picture and no chips. Callers add their own marks
// afterwards, since this hides both chips.
void BaseIcon::BaseIconData::ShowPlain(BaseIcon& icon, const std::string& frame,
                                       const std::string& picture) const {
  // IsHave counts only with UseHave set. A resource that is not owned then gets
  // "sp_item_frame_0_empty" instead of "sp_item_frame_0".
  ShowSprite(icon._image, UseHave && !IsHave ? frame + "_empty" : frame);
  ShowSprite(icon._imageCenter, picture);
  // The same icon may have shown an item with chips before.
  BrimUtils::SetVisible(icon._imageChip, false);
  BrimUtils::SetVisible(icon._imageChip_left, false);
}

void BaseIcon::BaseIconData::ShowItem(BaseIcon& icon, const ItemlistConfigCell& item) const {
  ShowPlain(icon, item.Image, item.ImageCentral);
  ScaleIfGiven(*icon._image, item.BaseImageScaling);
  ScaleIfGiven(*icon._imageCenter, item.ImageCentralScaling);
  // Has to follow ShowPlain, which has just hidden the chips; an item without a chip picture
  // leaves them hidden.
  ShowOrHideSprite(icon._imageChip, item.ImageChip);
  ShowOrHideSprite(icon._imageChip_left, item.ImageChip_2);
  icon._itemName->SetText(item.LocColorName());
}

void BaseIcon::BaseIconData::ShowResource(BaseIcon& icon, const ResourceMainConfigCell& resource) const {
  // Resources share one fixed frame, while an item's frame comes from its row.
  ShowPlain(icon, "sp_item_frame_0", resource.Icon);
  icon._itemName->SetText(resource.LocName());
}

// The caller says which table the id belongs to; with isItem false the item table is not even
// asked.
std::shared_ptr<BaseIcon::BaseIconData> BaseIconDataUtils::CreateIconData(int32_t id, bool isItem) {
  if (!isItem) {
    return FreshData<BaseIcon::ResourceIconData>(id);
  }
  const auto* item = ConfigRefer::ItemlistConfig().Find(id);
  // An unknown item id also ends here as plain item data, and the missing row is tested before its
  // type is read.
  if (!item || (item->Type != ItemType::HERO && item->Type != ItemType::HERO_CHIP)) {
    return FreshData<BaseIcon::ItemIconData>(id);
  }
  const auto icon = std::make_shared<BaseIcon::HeroIconData>(id);
  icon->IsShowCount = icon->IsShowCustomCount;  // a hero's level stands there, a chip has no count yet
  return icon;
}

// Items

bool BaseIcon::ItemIconData::Locked() const {
  const auto* item = ConfigRefer::ItemlistConfig().Find(ItemId);
  // The item's own lock counts only where the icon allows it through CanLock.
  return item && CanLock && item->GetItemLock();
}

void BaseIcon::ItemIconData::SetIcon(BaseIcon& icon, const Delegate<void()>& onClick,
                                     const TipsFilterDelegate& tipsFilter) {
  // The base comes first, so that the item's pictures and name are laid over what it sets. For an
  // id without a row, its result is all that is shown.
  BaseIconData::SetIcon(icon, onClick, tipsFilter);
  const auto* item = ConfigRefer::ItemlistConfig().Find(ItemId);
  if (!item) {
    return;
  }
  ShowItem(icon, *item);
  ShowOrHideSprite(icon._imagePotential, item->ImageChip_3);
  const bool isLocked = Locked();
  BrimUtils::SetVisible(icon._itemLock, isLocked);
  // Gray has two causes: the lock, or the collecting state if CanGray allows it. An unlocked item
  // with CanGray false is always shown in colour.
  if (isLocked || (CanGray && item->GetItemCollectingGray())) {
    BrimGUIUtils::SetGray(icon.Object());
  } else {
    // Needed because icons are reused: one grayed for a former item would otherwise stay gray.
    BrimGUIUtils::ResetGray(icon.Object());
  }
}

std::string BaseIcon::ItemIconData::GetName() const {
  return NameOr(ConfigRefer::ItemlistConfig().Find(ItemId), &ItemlistConfigCell::LocColorName, NoName);
}

std::shared_ptr<BaseIcon::BaseIconData> BaseIcon::ItemIconData::Clone() {
  return FreshData<ItemIconData>(ItemId);
}

// Resources

void BaseIcon::ResourceIconData::SetIcon(BaseIcon& icon, const Delegate<void()>& onClick,
                                         const TipsFilterDelegate& tipsFilter) {
  // As with items, the base goes first and the resource's look is laid over it.
  BaseIconData::SetIcon(icon, onClick, tipsFilter);
  if (const auto* resource = ConfigRefer::ResourceMainConfig().Find(ItemId)) {
    ShowResource(icon, *resource);
  }
}

std::string BaseIcon::ResourceIconData::GetName() const {
  return NameOr(ConfigRefer::ResourceMainConfig().Find(ItemId), &ResourceMainConfigCell::LocName, NoName);
}

std::shared_ptr<BaseIcon::BaseIconData> BaseIcon::ResourceIconData::Clone() {
  return FreshData<ResourceIconData>(ItemId);
}

// Rewards of the beast dungeon

void BaseIcon::BeastDungeonItemIconData::SetIcon(BaseIcon& icon, const Delegate<void()>& onClick,
                                                 const TipsFilterDelegate& tipsFilter) {
  // Widgets are written to below before the base call, so they must be bound by now.
  icon.Bind();
  std::string potential;
  // The tables are asked in a fixed order: dungeon rewards, items, resources. An id found in more
  // than one is taken from the first. In none of them, RealType keeps its value and no picture is
  // set here.
  if (const auto* reward = ConfigRefer::DungeonItemConfig().Find(ItemId)) {
    RealType = Type::DungeonItem;
    ShowPlain(icon, reward->Image, reward->Icon);
    // Only dungeon rewards heed this flag here; ShowItem and ShowResource write the name
    // regardless.
    if (IsShowName) {
      icon._itemName->SetText(reward->LocName());
    }
  } else if (const auto* item = ConfigRefer::ItemlistConfig().Find(ItemId)) {
    RealType = Type::Item;
    ShowItem(icon, *item);
    if (const auto* study = ConfigRefer::BeastStudyMainConfig().GetCellForItemId(ItemId)) {
      // The config level is one below the number in the sprite's name: level 2 gives
      // "sp_corner_mark_beast_potential_3".
      potential = "sp_corner_mark_beast_potential_" + std::to_string(study->Level + 1);
    }
  } else if (const auto* resource = ConfigRefer::ResourceMainConfig().Find(ItemId)) {
    RealType = Type::Resource;
    ShowResource(icon, *resource);
  }
  BaseIconData::SetIcon(icon, onClick, tipsFilter);  // the tips depend on the type
  // With an empty text this hides the mark, so a reused icon loses the one of a former beast item.
  ShowOrHideSprite(icon._imagePotential, potential);
}

// Relies on the RealType that SetIcon found, so the name is known only after the icon was shown.
// The fallback differs too: a missing dungeon row gives NoName, the other two give NoRow.
std::string BaseIcon::BeastDungeonItemIconData::GetName() const {
  constexpr const char* NoRow = "No Name";
  switch (RealType) {
    case Type::DungeonItem:
      return NameOr(ConfigRefer::DungeonItemConfig().Find(ItemId), &DungeonItemConfigCell::LocName, NoName);
    case Type::Resource:
      return NameOr(ConfigRefer::ResourceMainConfig().Find(ItemId), &ResourceMainConfigCell::LocName, NoRow);
    case Type::Item:
      return NameOr(ConfigRefer::ItemlistConfig().Find(ItemId), &ItemlistConfigCell::LocColorName, NoRow);
    default:
      return NoName;
  }
}

std::shared_ptr<BaseIcon::BaseIconData> BaseIcon::BeastDungeonItemIconData::Clone() {
  // The type is not taken over: the clone finds its own in its SetIcon.
  return FreshData<BeastDungeonItemIconData>(ItemId);
}

// Drawings

void BaseIcon::DrawingIconData::SetIcon(BaseIcon& icon, const Delegate<void()>& onClick,
                                        const TipsFilterDelegate& tipsFilter) {
  icon.Bind();
  // Overwrites what the caller set in both flags. A locked drawing shows the text below in place
  // of a count; an unlocked one shows neither. This is done before SetIcon below, so that it works
  // with the new values.
  IsShowCount = IsShowCustomCount = IsLocked;
  CustomCount = BrimGUIUtils::GetColoredText(engine::Color(1, 0, 0), Utils::I18N("id_not_activated"));
  BrimUtils::SetVisible(icon._itemMask, IsLocked);
  // Goes through the item's version, not straight to the base, so an id that is also an item gets
  // the item's look first. The drawing's pictures must come after it to replace that look; without
  // a drawing row it stays.
  ItemIconData::SetIcon(icon, onClick, tipsFilter);
  if (const auto* drawing = ConfigRefer::ItemDrawingConfig().Find(ItemId)) {
    ShowSprite(icon._imageCenter, drawing->Icon);
    ShowSprite(icon._image, drawing->Image);
    ShowOrHideSprite(icon._imagePotential, drawing->UpperIcon);
    ShowOrHideSprite(icon._imageChip, drawing->TopRightIcon);
    icon._itemName->SetText(Utils::I18N(drawing->Description));
    // ShowItem may have shown this chip for the item, and the drawing has no picture for it.
    BrimUtils::SetVisible(icon._imageChip_left, false);
  }
}

std::string BaseIcon::DrawingIconData::GetName() const {
  const auto* drawing = ConfigRefer::ItemDrawingConfig().Find(ItemId);
  // The description serves as the name, as on the icon's label in SetIcon; the item's own name is
  // not used even if there is one.
  return drawing ? Utils::I18N(drawing->Description) : NoName;
}
