// The price lies on a dark plate of its own, so that it reads alike on a button and on paper.
#include "game/ui/costs/price_tag.h"

#include "data/config/items.h"
#include "data/config/resources.h"
#include "data/db/package.h"
#include "game/base/module_refer.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/ui/kit.h"
#include "game/ui/shop_links.h"

// Draws a price and compares it with a balance that is read through a stored function.
// ShowDiamonds, ShowResource and ShowItem each pick a sprite and such a function and pass them to
// Show. OnLateFrame calls the function again, so the colour follows the balance without any event.
// ShowWhole and ShowFree let Show do its work first and then replace the text.
REGISTER_PART(PriceTag);

namespace {

constexpr engine::Color LackingColor{1.f, 0.3f, 0.25f};
// 999,999 is still written in full; from 1,000,000 on Show shortens the price and rounds it up, so
// that it doesn't look cheaper than it is.
constexpr int64_t LongestWholePrice = 999'999;

}  // namespace

void PriceTag::Describe(WindowDescription<Self>& part) {
  part.Size(118, 30).Light().Centered();
  part.Cover({}, "sp_price_plate");
  Pane row = part.Row();
  row.Image(BIND(_icon, "p_icon_price"), "sp_icon_diamond").Size(26, 26);
  row.Text(BIND(_value, "p_value_price")).Small().Fit();
}

void PriceTag::ShowDiamonds(int64_t price) {
  Show("sp_icon_diamond", price, [] { return ModuleRefer::ResourceModule().Diamond(); });
}

void PriceTag::ShowResource(int32_t resourceInternalId, int64_t price) {
  const auto* resource = ConfigRefer::ResourceMainConfig().Find(resourceInternalId);
  Show(resource ? resource->Icon : "", price,
       [=] { return ModuleRefer::ResourceModule().GetResourceAmount(resourceInternalId); });
}

void PriceTag::ShowItem(int32_t itemInternalId, int64_t price) {
  const auto* item = ConfigRefer::ItemlistConfig().Find(itemInternalId);
  Show(item ? item->ImageCentral : "", price,
       [=] { return DBRefer::PackageDatabase().GetUserItemCount(itemInternalId); });
}

void PriceTag::Show(std::string_view sprite, int64_t price, std::function<int64_t()> owned) {
  _price = price;
  _owned = std::move(owned);
  // _sprite starts as the icon that Describe has drawn, so a first price in diamonds needs no
  // change of sprite.
  if (sprite != _sprite) {
    _sprite = sprite;
    ShowOrHideSprite(_icon, sprite);
  }
  _value->SetText(price > LongestWholePrice ? AmountFormat::Short(price, RoundOffType::ROUND_UP)
                                            : AmountFormat::Whole(price));
  // Colours the new price right away: with 100 owned, a price of 120 is red before the next frame.
  OnLateFrame();
}

void PriceTag::ShowWhole(std::string_view sprite, int64_t price, std::function<int64_t()> owned) {
  Show(sprite, price, std::move(owned));
  _value->SetText(AmountFormat::Whole(price));
}

void PriceTag::ShowFree() {
  // Without a function for the balance IsLacking is false, so the word stays white.
  Show("", 0, {});
  _value->SetText(Utils::I18N("id_uppercase_free"));
}

void PriceTag::OnLateFrame() {
  _value->SetColor(IsLacking() ? LackingColor : engine::Color(1, 1, 1));
}

bool AffordDiamonds(int64_t price) {
  const bool canPay = ModuleRefer::ResourceModule().Diamond() >= price;
  if (!canPay) {
    Utils::ShowGetMoreDiamond();
  }
  return canPay;
}
