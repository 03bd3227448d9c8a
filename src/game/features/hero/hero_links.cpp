// The bar of hero experience.
#include "game/features/hero/hero_links.h"

#include "game/base/resource_constant.h"
#include "game/base/ui_name_constant.h"
#include "game/features/economy/resources/parameters.h"

namespace HeroLinks {

// Builds the strip of a title bar that shows hero experience as a bound text, and opens the window
// for getting more; the plus button is added only when a handler is given, otherwise the strip
// just displays.
void DescribeExperience(Pane header, Binding value, Pane::Handler onMore) {
  Pane bar = header.Row().Name("p_currency_bar").On("sp_price_plate").Light().Spacing(4).Size(200, 44);
  bar.Image("sp_icon_resource_hero_exp").Size(36, 36);
  bar.Text(std::move(value)).Bold().Centered();
  if (onMore) {
    bar.IconButton({}, "sp_btn_plus", onMore).Name("p_btn_add_res").Size(40, 40);
  }
}

void OpenMoreExperience() {
  Open<ResourceUseOrBuyUIMediator>({.resType = ResourceConstant::HERO_EXP});
}

}  // namespace HeroLinks
