// Shows rows as icons.
#include "game/features/buildings/info/building_avatars.h"

#include "data/config/research.h"
#include "data/config/resources.h"
#include "data/config/trading.h"
#include "engine/ui/widgets.h"
#include "framework/core/n_logger.h"
#include "framework/ui/window_description.h"
#include "game/base/prefab_path_constant.h"
#include "game/ui/base_icon.h"
#include "game/ui/ui_component_helper.h"
#include "util/localization/text_helpers.h"
#include "util/sprites/sprite_manager.h"

// Registers and fills three small icon parts, for a resource, a research group and a tradable
// thing. Describe lays out the widgets of a part and OnFeedData fills them from a config row or an
// id, so a part shows its content only after it has been fed. Feeding may happen repeatedly; data
// of the wrong kind leaves the earlier content in place.
REGISTER_PART(BuildingResourceAvatar);
REGISTER_PART(BuildingTechnologyAvatar);
REGISTER_PART(BuildingTradePostAvatar);

void BuildingResourceAvatar::Describe(WindowDescription<Self>& part) {
  Pane row = part.Row();
  Pane icon = row.Stack().Size(56, 56);
  icon.Image(BIND(resourceIcon, "p_res_icon")).OnClick(&Self::OnIconClick);
  icon.Text(BIND(resourceLv, "p_value_lv")).Small().Light().Fit().At(Edge::TopLeft, {2, 0});
  row.Text(BIND(resourceName, "p_text_res_name"));
}

void BuildingResourceAvatar::OnFeedData(const DataObject& data) {
  const auto* resource = data.As<const ResourceMainConfigCell>();
  if (resource == nullptr) {
    return;
  }
  // Kept for OnIconClick. It is a plain pointer, so the config row has to outlive this part.
  _resource = resource;
  SpriteManager::Instance().LoadSprite(resource->IconPath(), resourceIcon, "sp_icon_missing");
  resourceLv->SetText(Utils::GetRomaNumeralsBelowTen(resource->Tier));
  resourceName->SetText(resource->LocName());
}

void BuildingResourceAvatar::Release() {
  BaseComponent::Release();
  // Gives back the sprite that OnFeedData loaded into this image.
  SpriteManager::Instance().UnLoadSprite(resourceIcon);
}

void BuildingResourceAvatar::OnIconClick() {
  // Still null when the icon is clicked before the first successful feed; then no tips open.
  if (_resource != nullptr) {
    const auto tips = std::make_shared<BaseIcon::ResourceIconData>();
    tips->ItemId = _resource->InternalId;
    tips->OpenTips(*resourceIcon->Get<engine::RectTransform>(), {}, {});
  }
}

void BuildingTechnologyAvatar::Describe(WindowDescription<Self>& part) {
  Pane research = part.Column().Centered();
  research.Image(BIND(technologyIcon, "p_tech_icon")).Size(72, 72);
  research.Text(BIND(technologyName, "p_text_tech_name")).Small();
}

void BuildingTechnologyAvatar::OnFeedData(const DataObject& data) {
  if (const auto* group = data.As<const ResearchGroupConfigCell>()) {
    SpriteManager::Instance().LoadSprite(group->Image, technologyIcon, "sp_icon_missing");
    technologyName->SetText(group->LocName());
  }
}

void BuildingTradePostAvatar::Describe(WindowDescription<Self>& part) {
  part.Slot(BIND(_iconRoot, "p_icon_root")).Size(84, 84);
}

void BuildingTradePostAvatar::OnFeedData(const DataObject& data) {
  // The icon is created on the first feed and reused by later ones.
  if (!_baseIcon) {
    _baseIcon = UIComponentHelper::CreateInstanceReplaceChildren<BaseIcon>(
        PrefabPathConstant::CHILD_ITEM_STANDARD_S, *_iconRoot);
  }
  const auto id = data.Value<int32_t>();
  std::shared_ptr<BaseIcon::BaseIconData> icon;
  // Items are searched before resources, so an id present in both tables is shown as an item.
  if (const auto* item = ConfigRefer::TradingPostItemConfig().Find(id)) {
    icon = std::make_shared<BaseIcon::ItemIconData>();
    icon->ItemId = item->ItemId;
  } else if (const auto* resource = ConfigRefer::TradingPostResourceConfig().Find(id)) {
    icon = std::make_shared<BaseIcon::ResourceIconData>();
    // ItemId carries the resource's id here; the type of the data object tells the two cases
    // apart.
    icon->ItemId = resource->ResourceId;
  }
  // An id in neither table is only logged, and an icon fed earlier keeps its picture.
  if (!icon) {
    NLogger::Warn("[BuildingTradePostAvatar]Should not be here!!!");
  } else if (_baseIcon) {
    _baseIcon->FeedData(icon);
  }
}

void BuildingTradePostAvatar::Release() {
  BaseComponent::Release();
  // Null if the part is released without ever having been fed.
  if (_baseIcon) {
    _baseIcon->Release();
  }
}
