// Needed against owned, and the way to more.
#include "game/ui/costs/resource_need.h"

#include "data/config/resources.h"
#include "framework/ui/ui_manager.h"
#include "game/base/common_constant.h"
#include "game/base/ui_name_constant.h"
#include "game/features/economy/resources/parameters.h"
#include "game/ui/amount_format.h"
#include "util/ui/brim_gui_utils.h"

// Puts the needed amount before the owned one. The raw numbers are compared, not the shortened
// texts, so both sides may read alike and the need still be red; equal amounts count as enough.
std::string ResourceNeed::Text(int64_t owned, int64_t needed, RoundOffType rounding) {
  const std::string need = AmountFormat::Short(needed, rounding);
  return (owned < needed ? BrimGUIUtils::GetColoredText(ColorConstant::TEXT_RED, need) : need) + "/" +
         AmountFormat::Short(owned);
}

// Passes on only the resource's id.
void ResourceNeed::OpenGetMore(const ResourceMainConfigCell& resource) {
  Open<ResourceUseOrBuyUIMediator>({.resType = resource.Id});
}
