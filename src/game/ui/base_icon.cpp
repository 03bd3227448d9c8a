// The parts of the item icon, and what every kind of thing shows on them.
#include "game/ui/base_icon.h"

#include "engine/ui/widgets.h"
#include "framework/core/n_logger.h"
#include "framework/ui/window_description.h"
#include "game/base/module_refer.h"
#include "game/ui/amount_format.h"
#include "game/ui/sprite_helper.h"
#include "game/ui/tips_module.h"
#include "util/ui/brim_gui_utils.h"

// Binds the parts of the icon prefab and lets the data draw themselves on them. FeedData passes
// the icon to the SetIcon of its data, which the derived data classes override. The base version
// sets the common parts anew on each call, hiding as well as showing, so that marks, count and
// name of an earlier thing don't remain.
REGISTER_PART(BaseIcon);

void BaseIcon::Describe(WindowDescription<Self>& part) {
  part.Prefab(Prefab).Size(120, 120).Plain();
  part.Bind(FIELD(_image), "p_item_frame");
  part.Bind(FIELD(_imageCenter), "p_item_icon");
  part.Bind(FIELD(_imagePotential), "p_item_potential");
  part.Bind(FIELD(_imageChip), "p_item_chip");
  part.Bind(FIELD(_imageChip_left), "p_item_chip_left").Optional();
  part.Bind(FIELD(_imageConnerMarkLeft), "p_item_corner_mark_left").Optional();
  part.Bind(FIELD(_itemQuantity), "p_item_quantity");
  part.Bind(FIELD(_itemQuantityText), "p_text_item_quantity");
  part.Bind(FIELD(_itemNew), "p_item_new");
  part.Bind(FIELD(_newText), "p_text_new").Label("id_new");
  part.Bind(FIELD(_itemUseTips), "p_text_use_tips");
  part.Bind(FIELD(_itemName), "p_text_item_name");
  part.Bind(FIELD(_itemMask), "p_item_mask");
  part.Bind(FIELD(_itemLock), "p_item_lock");
}

void BaseIcon::FeedData(const DataObject& data) {
  Bind();
  auto* thing = data.As<BaseIconData>();
  NLogger::Assert(thing != nullptr, "item icon data is null");
  // Tested apart from the assertion, so that missing data leave the icon as it was even if Assert
  // returns.
  if (thing) {
    thing->SetIcon(*this);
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
  // SetIcon can also be called directly, without FeedData, when a click needs an action. The parts
  // have to be bound on that path, too.
  icon.Bind();
  BrimUtils::SetVisible(icon._itemLock, false);
  BrimUtils::SetVisible(icon._imageConnerMarkLeft, false);
  BrimUtils::SetVisible(icon._itemQuantity, IsShowCount);
  // Written even while the count is hidden. An ItemCount of 1234567 gives "x 1,234,567", whereas
  // CustomCount is shown as it stands, without the "x ".
  icon._itemQuantityText->SetText(IsShowCustomCount ? CustomCount : "x " + AmountFormat::Whole(ItemCount));
  BrimUtils::SetVisible(icon._itemNew, IsNew);
  icon._itemUseTips->SetText(UseTips);
  BrimUtils::SetVisible(icon._itemName, IsShowName);
  BrimUtils::SetVisible(icon._imagePotential, false);
  engine::RectTransform& rect = icon._image->Rectangle();
  // Click and All differ only in the last argument, false or true. With None no tips are made, and
  // onClick isn't passed on either.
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
