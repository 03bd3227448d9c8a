// Icons of rewards.
#include "game/ui/windows/common_rewards_info_ui_mediator.h"

#include "data/config/config_refer.h"
#include "data/config/items.h"
#include "data/config/resources.h"
#include "engine/ui/widgets.h"
#include "framework/core/n_logger.h"
#include "framework/ui/table_view.h"
#include "framework/ui/window_description.h"
#include "game/base/item_constant.h"
#include "game/ui/icons/icon_cells.h"
#include "game/ui/icons/piece_icon.h"
#include "util/localization/i18n.h"

// Fills a popup with a title, an explanation and a table of reward icons. Callers collect the
// rewards in the Parameter, directly or through SetReward, which appends and can be called
// repeatedly. OnOpen passes each reward through IconOfReward, which looks for the id among the
// items first and the resources second. A reward found in neither is logged and gets no icon.
REGISTER_WINDOW(CommonRewardsInfoUIMediator);

namespace {

IconOf::Data IconOfReward(const RewardEx& reward) {
  IconOf::Data icon;
  if (const auto* item = ConfigRefer::ItemlistConfig().Find(reward.i_id)) {
    if (item->Type == ItemType::HERO || item->Type == ItemType::HERO_CHIP ||
        item->Type == ItemType::HERO_EXP) {
      // Hero items leave here, so the settings at the end of the function, customNum among them,
      // do not reach their icons.
      return BaseIconDataUtils::CreateItemIconData(reward.i_id, reward.num, true, false);
    }
    icon = IconOf::Piece(reward.i_id, reward.num);
  } else if (ConfigRefer::ResourceMainConfig().Find(reward.i_id)) {
    icon = std::make_shared<BaseIcon::ResourceIconData>();
  } else {
    const IConfig* table = ConfigRefer::GetConfig(reward.i_id);
    NLogger::Error("{0} as reward not support, id:{1}", table ? table->Name() : "", reward.i_id);
    // Null tells OnOpen to pass over this reward and go on with the next.
    return nullptr;
  }
  icon->ItemId = reward.i_id;
  icon->ItemCount = reward.num;
  icon->IsShowName = icon->IsShowCount = icon->CanLock = true;
  // The flag follows from the text: an empty customNum leaves the custom count off.
  icon->IsShowCustomCount = !reward.customNum.empty();
  icon->CustomCount = reward.customNum;
  return icon;
}

}  // namespace

void CommonRewardsInfoUIMediator::Parameter::SetReward(const std::vector<Reward>& more, bool isResource) {
  for (const Reward& reward : more) {
    rewards.emplace_back(reward, isResource);
  }
}

void CommonRewardsInfoUIMediator::Parameter::SetReward(const std::vector<RandomReward>& more) {
  for (const RandomReward& reward : more) {
    // A random reward describes its amount as text, so the number stays 0 and CountStr goes into
    // customNum. The reference is used before the next emplace_back, which could move the
    // elements.
    RewardEx& shown = rewards.emplace_back(Reward{reward.i_id, 0}, false);
    shown.customNum = reward.CountStr();
  }
}

void CommonRewardsInfoUIMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::Popup);
  window.Bind(FIELD(ui_title), "p_popup_title_text");
  window.Bind(FIELD(funciont_tips), "p_text_explain");
  window.Bind(FIELD(table_value), "p_item_table").Cells<TableViewBaseIconComponent>(6);
  window.Sample([] {
    const auto parameter = std::make_shared<Parameter>();
    parameter->title = "REWARDS";
    parameter->tips = "One of these waits in the chest.";
    for (const auto* item : ConfigRefer::ItemlistConfig().Rows()) {
      parameter->rewards.emplace_back(Reward{item->InternalId, 5}, false);
    }
    return parameter;
  });
}

void CommonRewardsInfoUIMediator::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  const auto shown = std::dynamic_pointer_cast<Parameter>(parameter);
  // A null parameter or one of another type ends here, before any widget changes.
  if (!shown) {
    return;
  }
  ui_title->SetText(shown->title);
  funciont_tips->SetText(shown->tips);
  // Emptied first, because the loop below adds to what the table holds.
  table_value->clear(true);
  for (const RewardEx& reward : shown->rewards) {
    if (const auto icon = IconOfReward(reward)) {
      table_value->addChild(icon);
    }
  }
}
