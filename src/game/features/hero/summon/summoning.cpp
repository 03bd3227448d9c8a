// The module's summoning: its pools, the request and the answer.
#include <algorithm>

#include "data/config/hero_recruit.h"
#include "framework/core/n_logger.h"
#include "framework/ui/ui_manager.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/hero/hero_events.h"
#include "game/features/hero/hero_module.h"
#include "game/features/hero/parameters.h"
#include "game/features/hero/summon/summon_items.h"
#include "game/features/shop/goods/item_offer.h"
#include "game/startup/missed_results.h"
#include "game/ui/messages.h"
#include "game/ui/notices/game_popup_module.h"
#include "game/ui/shop_links.h"
#include "net/requests/hero.h"

// Takes the summoning of heroes from the request to the window of results. SummonItems builds the
// pools from the config, SummonHero sends the chosen pool along as the request's user data, and
// OnSummonHeroResponse takes it back out to pair it with the payload. Requests that went out are
// also entered in MissedResults, from which MissedSummon can rebuild the same pair of result and
// pool. NoteSummonSeen leaves that entry alone while _summonsUnderWay is above zero.
HeroicEvent_SummonInfoChanged::HeroicEvent_SummonInfoChanged(std::vector<HeroicSummonItemInfo> data)
    : Data(std::move(data)) {}
HeroicEvent_SummonInfoChanged::~HeroicEvent_SummonInfoChanged() = default;

// Filled on the first call and kept, so later callers share the same pool objects. Higher priority
// comes first and equal ones keep the config's order: 1, 5, 5 becomes 5, 5, 1.
const std::vector<std::shared_ptr<HeroicSummonItemData>>& HeroModule::SummonItems() {
  if (_summonItems.empty()) {
    for (const auto* pool : ConfigRefer::HeroRecruitConfig().Rows()) {
      _summonItems.push_back(std::make_shared<HeroicSummonItemData>(*pool));
    }
    std::ranges::stable_sort(_summonItems, std::greater(),
                             [](const auto& pool) { return pool->ConfigCell.Priority; });
  }
  return _summonItems;
}

// The building is checked first, so a locked one answers false without building the pools.
bool HeroModule::HasFreeSummon() {
  return IsHeroBuildingUnlock() &&
         std::ranges::any_of(SummonItems(), [](const auto& pool) { return pool->IsFree(); });
}

void HeroModule::SummonHero(const std::shared_ptr<HeroicSummonItemData>& data, bool isTenTimes,
                            Lockable locker) {
  if (!data) {
    NLogger::Error("data is not HeroicSummonItemData: ");
    return;
  }
  const SentRequest request =
      SendRequest(HeroSummonParameter(data->ConfigCell.InternalId, isTenTimes), locker, data);
  // A request that wasn't sent must neither raise the count nor be awaited.
  if (request.Result() == ServiceResult::Sent) {
    ++_summonsUnderWay;
    MissedResults::Await(MissedResults::Summon);
  }
}

void HeroModule::NoteSummonSeen() const {
  if (_summonsUnderWay <= 0) {
    MissedResults::NoteSeen(MissedResults::Summon);
  }
}

// Empty when no answer was missed, when it gives no result, or when its pool isn't among the
// config's pools.
std::optional<HeroicSummonResultParameter> HeroModule::MissedSummon() {
  const Json answer = MissedResults::Missed(MissedResults::Summon);
  const auto summon = answer.IsNull() ? nullptr : HeroicPayload_Summon::From(answer);
  const auto pool = std::ranges::find(SummonItems(), answer["i_group_id"].AsInt(),
                                      [](const auto& item) { return item->ConfigCell.InternalId; });
  if (!summon || pool == SummonItems().end()) {
    return std::nullopt;
  }
  return HeroicSummonResultParameter{.Result = summon, .Item = *pool};
}

void HeroModule::ShowSummonLack(const HeroicSummonItemData& data) const {
  switch (data.ConfigCell.CostType()) {
    case HeroicSummonCostType::Resource:
      return Utils::ShowGetMoreDiamond();
    case HeroicSummonCostType::Item:
      Toast("toast_hero_insufficient_recruit_items");
      if (!data.ConfigCell.OneTimeItemCost.empty()) {
        OfferItem(data.ConfigCell.OneTimeItemCost.begin()->first);
      }
  }
}

/// An open window of results goes on with who has come. Whoever has gone on to something else sees him when he
/// is free.
void HeroModule::OnSummonHeroResponse(const BaseServiceResponse& response) {
  const auto* pool = response.UserDataAs<std::shared_ptr<HeroicSummonItemData>>();
  const HeroicSummonEvent_Summon summon(HeroicPayload_Summon::From(response.payload), pool ? *pool : nullptr);
  // Read before the event goes out: a listener may open or close this window, and the choice below
  // needs the state from before.
  const bool isShown = UIManager::Instance().IsOpened(UINameConstant::HeroicSummonResultUIMediator);
  RaiseEvent(summon);
  if (!isShown && summon.Result) {
    ModuleRefer::GamePopupModule().ShowAwaited(
        UINameConstant::HeroicSummonMainUIMediator, UINameConstant::HeroicSummonResultUIMediator,
        AsParameter(HeroicSummonResultParameter{.Result = summon.Result, .Item = summon.Item}));
  }
}
