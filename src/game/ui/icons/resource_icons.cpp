// Pictures and amounts of resources.
#include "game/ui/icons/resource_icons.h"

#include "data/config/resources.h"
#include "engine/ui/widgets.h"
#include "framework/core/n_logger.h"
#include "framework/ui/window_description.h"
#include "game/ui/amount_format.h"
#include "game/ui/required_data.h"
#include "game/ui/sprite_helper.h"
#include "util/localization/time_texts.h"

REGISTER_PART(ResourceIcon);
REGISTER_PART(ResourceImageCount);

void BaseResourceIcon::Describe(WindowDescription<Self>& part) {
  part.Size(170, 48);
  Pane row = part.Row();
  row.Image(BIND(_image, "p_icon_resource")).Size(40, 40);
  row.Text(BIND(_amountText, "p_text_amount"));
}

void BaseResourceIcon::FeedData(const DataObject& data) {
  // Empty data is reported and goes no further, so the part keeps what it showed before.
  NLogger::Assert(static_cast<bool>(data), "[ResourceIcon] data is null");
  if (data) {
    BaseComponent::FeedData(data);
  }
}

void BaseResourceIcon::Release() {
  BaseComponent::Release();
  // After the base class, gives back the picture that either kind of icon has shown.
  ReleaseSprite(_image);
}

void ResourceIcon::Describe(WindowDescription<Self>& part) {
  part.Base<BaseResourceIcon>();
}

void ResourceIcon::OnFeedData(const DataObject& data) {
  const auto& info = Required<ResourceInfo>(data);
  ShowSprite(_image, info.imagePath);
  // Writes the amount in full, while ResourceImageCount uses the form for big numbers.
  _amountText->SetText(AmountFormat::Whole(info.count));
}

void ResourceImageCount::Describe(WindowDescription<Self>& part) {
  part.Base<BaseResourceIcon>();
}

void ResourceImageCount::OnFeedData(const DataObject& data) {
  // Inside this class `ResourceInfo` is the nested struct with an id, not the one with a picture's
  // name that ResourceIcon takes.
  const auto& info = Required<ResourceInfo>(data);
  // With an unknown id the picture stays as it was, but the amount is still written.
  if (const auto* resource = ConfigRefer::ResourceMainConfig().Find(info.id)) {
    ShowSprite(_image, resource->Icon);
  }
  _amountText->SetText(Utils::BigNumberString(info.count));
}
