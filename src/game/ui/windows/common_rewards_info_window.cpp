// Icons of rewards.
#include "game/ui/windows/common_rewards_info_window.h"

#include "data/config/items.h"
#include "data/config/resources.h"
#include "game/base/item_constant.h"
#include "game/ui/icons/icon_cells.h"
#include "game/ui/icons/piece_icon.h"
#include "game/ui/kit.h"

// Shows reward icons in a popup with a title and an optional explanation. Callers fill a
// CommonRewardsInfoParameter, where both SetReward overloads append to the same list. OnOpen turns
// each entry into icon data with IconOfReward and adds it to the table in the order given. Entries
// whose id is neither an item nor a resource are logged and left out.
class CommonRewardsInfoUIMediator : public Window<CommonRewardsInfoParameter> {
 public:
  using Self = CommonRewardsInfoUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const CommonRewardsInfoParameter& given) override;

  Ref<engine::Text> ui_title;
  Ref<engine::Text> funciont_tips;
  Ref<TableView> table_value;
};

REGISTER_WINDOW(CommonRewardsInfoUIMediator);

namespace {

// Looks in the item table first, so an id present in both tables counts as an item. Returns null
// for an id in neither table, and the caller has to check for that.
IconOf::Data IconOfReward(const RewardEx& reward) {
  IconOf::Data icon;
  if (const auto* item = ConfigRefer::ItemlistConfig().Find(reward.i_id)) {
    if (item->Type == ItemType::HERO || item->Type == ItemType::HERO_CHIP ||
        item->Type == ItemType::HERO_EXP) {
      // Returns early with icon data built elsewhere; the name, count and lock settings below
      // apply to the other items and to resources.
      return BaseIconDataUtils::CreateItemIconData(reward.i_id, reward.num, true, false);
    }
    icon = IconOf::Piece(reward.i_id, reward.num);
  } else if (ConfigRefer::ResourceMainConfig().Find(reward.i_id)) {
    icon = std::make_shared<BaseIcon::ResourceIconData>();
  } else {
    const IConfig* table = ConfigRefer::GetConfig(reward.i_id);
    // The table itself may be unknown for such an id, so the message falls back to an empty name.
    NLogger::Error("{0} as reward not support, id:{1}", table ? table->Name() : "", reward.i_id);
    return nullptr;
  }
  icon->ItemId = reward.i_id;
  icon->ItemCount = reward.num;
  icon->IsShowName = icon->IsShowCount = icon->CanLock = true;
  // A text in customNum turns the custom count on; ItemCount is set either way.
  icon->IsShowCustomCount = !reward.customNum.empty();
  icon->CustomCount = reward.customNum;
  return icon;
}

}  // namespace

void CommonRewardsInfoParameter::SetReward(const std::vector<Reward>& more, bool isResource) {
  for (const Reward& reward : more) {
    rewards.emplace_back(reward, isResource);
  }
}

void CommonRewardsInfoParameter::SetReward(const std::vector<RandomReward>& more) {
  for (const RandomReward& reward : more) {
    // The count is 0 because the amount of a random reward is known here as the text from
    // CountStr. The reference must not be kept past the next emplace_back, which may reallocate
    // the vector.
    RewardEx& shown = rewards.emplace_back(Reward{reward.i_id, 0}, false);
    shown.customNum = reward.CountStr();
  }
}

void CommonRewardsInfoUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup().Title(BIND(ui_title, "p_popup_title_text")).Sample([] {
    CommonRewardsInfoParameter sample{.title = "REWARDS", .tips = "One of these waits in the chest."};
    for (const auto* item : ConfigRefer::ItemlistConfig().Rows()) {
      sample.rewards.emplace_back(Reward{item->InternalId, 5}, false);
    }
    return sample;
  });
  window.Paragraph(BIND(funciont_tips, "p_text_explain")).Lines(1).Centered();
  window.List<TableViewBaseIconComponent>(BIND(table_value, "p_item_table"), 6)
      .On("sp_card")
      .Empty("id_no_rewards");
}

void CommonRewardsInfoUIMediator::OnOpen(const CommonRewardsInfoParameter& given) {
  ui_title->SetText(given.title);
  funciont_tips->SetText(given.tips);
  // An empty explanation is hidden instead of standing as a blank line.
  SetVisible(funciont_tips, !given.tips.empty());
  for (const RewardEx& reward : given.rewards) {
    if (const auto icon = IconOfReward(reward)) {
      table_value->addChild(icon);
    }
  }
}
