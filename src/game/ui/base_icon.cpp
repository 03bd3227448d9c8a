// The parts of the item icon, and how each kind of thing fills them.
#include "game/ui/base_icon.h"

#include "data/config/beast_skill.h"
#include "data/config/dungeon_monster.h"
#include "data/config/hero.h"
#include "data/config/hero_recruit.h"
#include "data/config/items.h"
#include "data/config/resources.h"
#include "engine/ui/widgets.h"
#include "framework/core/n_logger.h"
#include "framework/ui/window_description.h"
#include "game/base/item_constant.h"
#include "game/base/module_refer.h"
#include "game/ui/sprite_helper.h"
#include "game/ui/tips_module.h"
#include "util/format/num_utils.h"
#include "util/localization/i18n.h"
#include "util/ui/brim_gui_utils.h"

REGISTER_PART(BaseIcon);

void BaseIcon::Describe(WindowDescription<Self>& part) {
  part.Prefab("child_item_standard_s").Size(120, 120).Plain();
  part.Bind(FIELD(_image), "p_item_frame");
  part.Bind(FIELD(_imageCenter), "p_item_icon");
  part.Bind(FIELD(_imagePotential), "p_item_potential").Hidden();
  part.Bind(FIELD(_imageChip), "p_item_chip").Hidden();
  part.Bind(FIELD(_imageChip_left), "p_item_chip_left").Optional().Hidden();
  part.Bind(FIELD(_imageConnerMarkLeft), "p_item_corner_mark_left").Optional().Hidden();
  part.Bind(FIELD(_itemQuantity), "p_item_quantity");
  part.Bind(FIELD(_itemQuantityText), "p_text_item_quantity").In("p_item_quantity");
  part.Bind(FIELD(_itemNew), "p_item_new").Hidden();
  part.Bind(FIELD(_newText), "p_text_new").Label("id_new").In("p_item_new");
  part.Bind(FIELD(_itemUseTips), "p_text_use_tips");
  part.Bind(FIELD(_itemName), "p_text_item_name");
  part.Bind(FIELD(_itemMask), "p_item_mask").Hidden();
  part.Bind(FIELD(_itemLock), "p_item_lock").Hidden();
}

void BaseIcon::FeedData(const DataObject& data) {
  Bind();
  auto* icon = data.As<BaseIconData>();
  NLogger::Assert(icon != nullptr, "item icon data is null");
  if (icon) {
    BrimUtils::SetVisible(_imageConnerMarkLeft, false);
    icon->SetIcon(*this);
  }
}

void BaseIcon::Release() {
  BaseComponent::Release();
  for (const auto& image : {_image, _imageCenter, _imageChip, _imageChip_left}) {
    ReleaseSprite(image);
  }
}

void BaseIcon::BaseIconData::SetIcon(BaseIcon& icon, const Delegate<void()>& onClick,
                                     const TipsFilterDelegate& tipsFilter) {
  icon.Bind();
  BrimUtils::SetVisible(icon._itemLock, false);
  BrimUtils::SetVisible(icon._imageConnerMarkLeft, false);
  BrimUtils::SetVisible(icon._itemQuantity, IsShowCount);
  icon._itemQuantityText->SetText(IsShowCustomCount
                                      ? CustomCount
                                      : "x " + NumUtils::Format(ItemCount, NumRuleType::SHOW_ORIGINAL_NUMBERS,
                                                                RoundOffType::TRUNC_MANTISSA));
  BrimUtils::SetVisible(icon._itemNew, IsNew);
  icon._itemUseTips->SetText(UseTips);
  BrimUtils::SetVisible(icon._itemName, IsShowName);
  BrimUtils::SetVisible(icon._imagePotential, false);
  for (auto* graphic : icon.Object().GetAllInChildren<engine::Graphic>(true)) {
    graphic->raycastTarget =
        graphic == icon._image.Get();  // what lies on the frame must not catch its touches
  }
  engine::RectTransform& rect = icon._image->Rectangle();
  if (UiTipsType == UITipsType::Click) {
    ModuleRefer::TipsModule().MakeItemTipsData(rect, Shared(this), tipsFilter, onClick, false);
  } else if (UiTipsType == UITipsType::All) {
    OpenTips(rect, onClick, tipsFilter);
  }
}

void BaseIcon::BaseIconData::OpenTips(engine::RectTransform& rect, const Delegate<void()>& onClick,
                                      const TipsFilterDelegate& tipsFilter) {
  ModuleRefer::TipsModule().MakeItemTipsData(rect, Shared(this), tipsFilter, onClick, true);
}

// Items

bool BaseIcon::ItemIconData::Locked() const {
  const auto* item = ConfigRefer::ItemlistConfig().Find(ItemId);
  return item && CanLock && item->GetItemLock();
}

void BaseIcon::ItemIconData::ShowPictures(BaseIcon& icon, const ItemlistConfigCell& item) const {
  ShowSprite(icon._image, FrameName(item.Image));
  ShowSprite(icon._imageCenter, item.ImageCentral);
  if (item.BaseImageScaling > 0) {
    icon._image->Place().SetLocalScale(engine::Vector3(static_cast<float>(item.BaseImageScaling)));
  }
  if (item.ImageCentralScaling > 0) {
    icon._imageCenter->Place().SetLocalScale(engine::Vector3(static_cast<float>(item.ImageCentralScaling)));
  }
  ShowOrHideSprite(icon._imageChip, item.ImageChip);
  ShowOrHideSprite(icon._imageChip_left, item.ImageChip_2);
  icon._itemName->SetText(item.LocColorName());
}

void BaseIcon::ItemIconData::SetIcon(BaseIcon& icon, const Delegate<void()>& onClick,
                                     const TipsFilterDelegate& tipsFilter) {
  BaseIconData::SetIcon(icon, onClick, tipsFilter);
  const auto* item = ConfigRefer::ItemlistConfig().Find(ItemId);
  if (!item) {
    return;
  }
  ShowPictures(icon, *item);
  ShowOrHideSprite(icon._imagePotential, item->ImageChip_3);
  const bool isLocked = Locked();
  BrimUtils::SetVisible(icon._itemLock, isLocked);
  if (isLocked || (CanGray && item->GetItemCollectingGray())) {
    BrimGUIUtils::SetGray(icon.Object());
  } else {
    BrimGUIUtils::ResetGray(icon.Object());
  }
}

std::string BaseIcon::ItemIconData::GetName() const {
  const auto* item = ConfigRefer::ItemlistConfig().Find(ItemId);
  return item ? item->LocColorName() : NoName;
}

std::shared_ptr<BaseIcon::BaseIconData> BaseIcon::ItemIconData::Clone() {
  const auto copy = std::make_shared<ItemIconData>();
  copy->ItemId = ItemId;
  return copy;
}

// Resources

void BaseIcon::ResourceIconData::SetIcon(BaseIcon& icon, const Delegate<void()>& onClick,
                                         const TipsFilterDelegate& tipsFilter) {
  BaseIconData::SetIcon(icon, onClick, tipsFilter);
  if (const auto* resource = ConfigRefer::ResourceMainConfig().Find(ItemId)) {
    ShowSprite(icon._imageCenter, resource->Icon);
    ShowSprite(icon._image, FrameName("sp_item_frame_0"));
    BrimUtils::SetVisible(icon._imageChip, false);
    BrimUtils::SetVisible(icon._imageChip_left, false);
    icon._itemName->SetText(resource->LocName());
  }
}

std::string BaseIcon::ResourceIconData::GetName() const {
  const auto* resource = ConfigRefer::ResourceMainConfig().Find(ItemId);
  return resource ? resource->LocName() : NoName;
}

std::shared_ptr<BaseIcon::BaseIconData> BaseIcon::ResourceIconData::Clone() {
  const auto copy = std::make_shared<ResourceIconData>();
  copy->ItemId = ItemId;
  return copy;
}

// Rewards of the beast dungeon

void BaseIcon::BeastDungeonItemIconData::SetIcon(BaseIcon& icon, const Delegate<void()>& onClick,
                                                 const TipsFilterDelegate& tipsFilter) {
  icon.Bind();
  std::string potential;
  if (const auto* reward = ConfigRefer::DungeonItemConfig().Find(ItemId)) {
    RealType = Type::DungeonItem;
    ShowSprite(icon._image, FrameName(reward->Image));
    ShowSprite(icon._imageCenter, reward->Icon);
    BrimUtils::SetVisible(icon._imageChip, false);
    BrimUtils::SetVisible(icon._imageChip_left, false);
    if (IsShowName) {
      icon._itemName->SetText(Utils::I18N(reward->Name));
    }
  } else if (const auto* item = ConfigRefer::ItemlistConfig().Find(ItemId)) {
    RealType = Type::Item;
    ShowPictures(icon, *item);
    if (const auto* study = ConfigRefer::BeastStudyMainConfig().GetCellForItemId(ItemId)) {
      potential = "sp_corner_mark_beast_potential_" + std::to_string(study->Level + 1);
    }
  } else if (const auto* resource = ConfigRefer::ResourceMainConfig().Find(ItemId)) {
    RealType = Type::Resource;
    ShowSprite(icon._imageCenter, resource->Icon);
    ShowSprite(icon._image, FrameName("sp_item_frame_0"));
    BrimUtils::SetVisible(icon._imageChip, false);
    BrimUtils::SetVisible(icon._imageChip_left, false);
    icon._itemName->SetText(resource->LocName());
  }
  BaseIconData::SetIcon(icon, onClick, tipsFilter);  // the tips depend on the type
  ShowOrHideSprite(icon._imagePotential, potential);
}

std::string BaseIcon::BeastDungeonItemIconData::GetName() const {
  if (RealType == Type::Resource) {
    const auto* resource = ConfigRefer::ResourceMainConfig().Find(ItemId);
    return resource ? resource->LocName() : "No Name";
  }
  if (RealType == Type::Item) {
    const auto* item = ConfigRefer::ItemlistConfig().Find(ItemId);
    return item ? item->LocColorName() : "No Name";
  }
  return NoName;
}

std::shared_ptr<BaseIcon::BaseIconData> BaseIcon::BeastDungeonItemIconData::Clone() {
  const auto copy = std::make_shared<BeastDungeonItemIconData>();
  copy->ItemId = ItemId;
  return copy;
}

// Heroes

BaseIcon::HeroIconData::HeroIconData(int32_t i_item) {
  ItemId = i_item;
  const auto* item = ConfigRefer::ItemlistConfig().Find(i_item);
  if (!item) {
    NLogger::Error("ItemlistConfig NOT FOUND id:{0}", i_item);
    return;
  }
  if (item->Type == ItemType::HERO) {
    const auto* hero = ConfigRefer::HeroMainConfig().Find(item->Para1);
    if (!hero) {
      NLogger::Error("HeroMainConfig NOT FOUND id:{0}", item->Para1);
      return;
    }
    IsShowCount = true;
    IsShowCustomCount = true;
    CustomCount = Utils::I18N("id_lv_num", "1", hero->Level);
    HeroConfigCell = hero->Group2Cell();
  } else if (item->Type == ItemType::HERO_CHIP) {
    HeroConfigCell = ConfigRefer::HeroConfig().Find(item->Para1);
    if (!HeroConfigCell) {
      NLogger::Error("HeroConfig NOT FOUND id:{0}", item->Para1);
      return;
    }
    IsShowCount = true;
    IsShowCustomCount = false;
  }
}

void BaseIcon::HeroIconData::SetIcon(BaseIcon& icon, const Delegate<void()>& onClick,
                                     const TipsFilterDelegate& tipsFilter) {
  ItemIconData::SetIcon(icon, onClick, tipsFilter);
  BrimUtils::SetVisible(icon._imageChip_left, false);
  const auto* item = ConfigRefer::ItemlistConfig().Find(ItemId);
  if (item && !item->ImageChip_2.empty()) {
    ShowOrHideSprite(icon._imageConnerMarkLeft, item->ImageChip_2);
  }
}

// Drawings

void BaseIcon::DrawingIconData::SetIcon(BaseIcon& icon, const Delegate<void()>& onClick,
                                        const TipsFilterDelegate& tipsFilter) {
  IsShowCount = IsLocked;
  IsShowCustomCount = IsLocked;
  CustomCount = BrimGUIUtils::GetColoredText(engine::Color(1, 0, 0), Utils::I18N("id_not_activated"));
  BrimUtils::SetVisible(icon._itemMask, IsLocked);
  ItemIconData::SetIcon(icon, onClick, tipsFilter);
  if (const auto* drawing = ConfigRefer::ItemDrawingConfig().Find(ItemId)) {
    ShowSprite(icon._imageCenter, drawing->Icon);
    ShowSprite(icon._image, drawing->Image);
    ShowOrHideSprite(icon._imagePotential, drawing->UpperIcon);
    ShowOrHideSprite(icon._imageChip, drawing->TopRightIcon);
    icon._itemName->SetText(Utils::I18N(drawing->Description));
    BrimUtils::SetVisible(icon._imageChip_left, false);
  }
}

std::string BaseIcon::DrawingIconData::GetName() const {
  const auto* drawing = ConfigRefer::ItemDrawingConfig().Find(ItemId);
  return drawing ? Utils::I18N(drawing->Description) : "";
}

std::shared_ptr<BaseIcon::ItemIconData> BaseIconDataUtils::CreateItemIconData(int32_t id, int64_t count,
                                                                              bool showCount, bool showName) {
  const auto* item = ConfigRefer::ItemlistConfig().Find(id);
  if (!item) {
    NLogger::Error("ItemlistConfig NOT FOUND id:{0}", id);
    return nullptr;
  }
  std::shared_ptr<BaseIcon::ItemIconData> data;
  if (item->Type == ItemType::HERO) {
    const auto* hero = ConfigRefer::HeroMainConfig().Find(item->Para1);
    if (!hero) {
      NLogger::Error("HeroMainConfig NOT FOUND:{0}", item->Para1);
      return nullptr;
    }
    data = std::make_shared<BaseIcon::HeroIconData>(item->InternalId);
  } else if (item->Type == ItemType::HERO_CHIP) {
    data = std::make_shared<BaseIcon::HeroIconData>(item->InternalId);
  } else {
    data = std::make_shared<BaseIcon::ItemIconData>();
    data->ItemId = item->InternalId;
  }
  data->ItemCount = count;
  data->IsShowCount = showCount;
  data->IsShowName = showName;
  return data;
}
