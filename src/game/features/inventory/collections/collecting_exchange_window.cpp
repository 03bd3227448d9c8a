// CollectingExchangeUIMediator: gives a combination of pieces for its rewards, which are others the first
// time.
#include "data/config/collection.h"
#include "game/base/module_refer.h"
#include "game/features/inventory/collections/collecting_icons.h"
#include "game/features/inventory/collections/collecting_module.h"
#include "game/ui/kit.h"
#include "game/ui/recent_change.h"
#include "net/requests/collect.h"

// Shows what a combination of pieces costs and gives, and sends the exchange. Refresh derives the
// rewards, the captions and the button's look from the collecting module and keeps the result in
// _message, which the click later passes on with the request. It runs on opening and after each
// answer to a combine request. The first exchange turns the first-time rewards into the normal
// ones, and a click counts only once that change has been seen.
class CollectingExchangeUIMediator : public Window<CollectingExchangeParameter> {
 public:
  using Self = CollectingExchangeUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const CollectingExchangeParameter& given) override;
  void Refresh();
  void buttonExchangeCallBack();

  Ref<engine::Text> _title;
  Ref<engine::Text> _name;
  Ref<CollectingCostList> _costs;
  Ref<engine::Text> _rewardCaption;
  Ref<PartList> _rewards;
  Ref<engine::Button> _exchange;
  // What the window showed at the last Refresh: the combination's row, and whether its normal
  // rewards apply.
  CollectingExchangeMsgData _message;
  // Holds back clicks after the rewards were replaced, so that a quick second tap doesn't buy
  // something the player hasn't looked at.
  RecentChange _replacement;
};

REGISTER_WINDOW(CollectingExchangeUIMediator);

void CollectingExchangeUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup().Title(BIND(_title)).Size(760, 0).Sample([] {
    return CollectingExchangeParameter{ConfigRefer::CollectGroupConfig().Find("collection_birds"),
                                       ConfigRefer::CollectCombineConfig().s2i("collection_birds_1")};
  });
  Pane costs = window.Card().Centered();
  costs.Heading(BIND(_name));
  costs.Part(BIND(_costs));
  Pane rewards = window.Card().Centered();
  rewards.Heading(BIND(_rewardCaption, "p_text_rewards"));
  rewards.Repeat<CollectingNamedIconItem>(BIND(_rewards)).Sideways();
  window.Foot().Button(BIND(_exchange, "p_btn_exchange"), "treasure_egg_exchange_button",
                       &Self::buttonExchangeCallBack);
}

void CollectingExchangeUIMediator::OnOpen(const CollectingExchangeParameter& given) {
  _title->SetText(given.i_group ? Utils::I18N(given.i_group->Name) : "");
  _costs->Feed(given.i_combine);
  Listen().Answer<CollectCombineParameter>([this] {
    // Must be read before Refresh, which overwrites _message. After the first exchange it is false
    // here and true below, so the change is marked; after a second one both are true and nothing
    // is marked.
    const bool wasNormal = _message.IsNormal;
    Refresh();
    if (_message.IsNormal != wasNormal) {
      _replacement.Mark();
    }
  });
  Refresh();
}

void CollectingExchangeUIMediator::Refresh() {
  const auto& collecting = ModuleRefer::CollectingModule();
  const int32_t i_combine = Given().i_combine;
  // The button is only made gray. The click handler still has a branch for too few pieces, which
  // tells the player why nothing happens.
  SetGray(_exchange, !collecting.IsEnoughExchange(i_combine));
  _message = {ConfigRefer::CollectCombineConfig().Find(i_combine), collecting.WasExchanged(i_combine)};
  // An unknown combination keeps the name, caption and rewards as they were.
  if (_message.Config == nullptr) {
    return;
  }
  const CollectCombineConfigCell& combination = *_message.Config;
  _name->SetText(Utils::I18N(combination.Name));
  _rewardCaption->SetText(Utils::I18N(_message.IsNormal ? "treasure_egg_exchange_reward_tip"
                                                        : "treasure_egg_exchange_reward_first_tip"));
  // A copy, because resources may be appended and the config's row must stay as it is. The first
  // time gives FirstTimeReward alone; later exchanges give the items followed by the resources.
  std::vector<Reward> rewards = _message.IsNormal ? combination.ItemlistReward : combination.FirstTimeReward;
  if (_message.IsNormal) {
    rewards.insert(rewards.end(), combination.ResourceMainReward.begin(),
                   combination.ResourceMainReward.end());
  }
  _rewards->SetItems(CollectingIcons::Rewards(rewards));
}

void CollectingExchangeUIMediator::buttonExchangeCallBack() {
  if (!_replacement.IsSeen()) {
    return;
  }
  // Asks again instead of relying on the gray look, which dates from the last Refresh and may be
  // older than the latest change of goods.
  if (ModuleRefer::CollectingModule().IsEnoughExchange(Given().i_combine)) {
    ModuleRefer::CollectingModule().SendCombine(Given().i_combine, _exchange, _message);
  } else {
    Toast("id_not_enough_items_tip");
  }
}
