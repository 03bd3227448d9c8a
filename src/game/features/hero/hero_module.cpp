// Heroes' requests and what follows them; the council and the summoning lie in folders of their own.
#include "game/features/hero/hero_module.h"

#include <algorithm>

#include "data/config/game_configs.h"
#include "data/config/hero.h"
#include "data/config/hero_recruit.h"
#include "data/config/items.h"
#include "data/db/hero_parliament.h"
#include "framework/core/n_logger.h"
#include "framework/ui/ui_manager.h"
#include "game/base/amounts_json.h"
#include "game/base/event_constant.h"
#include "game/base/feature_name_constant.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/item_constant.h"
#include "game/base/module_catalogue.h"
#include "game/base/prefab_path_constant.h"
#include "game/base/ui_name_constant.h"
#include "game/features/hero/hero_events.h"
#include "game/features/hero/summon/summon_items.h"
#include "game/features/inventory/items/parameters.h"
#include "game/features/player/player_module.h"
#include "game/shell/feature_open_module.h"
#include "game/ui/notices/game_popup_module.h"
#include "game/ui/sound_when_done.h"
#include "net/requests/hero.h"

// Sends the requests about heroes and turns their answers into events for whoever listens. The
// senders change no state here; OnRegister ties the answers to handlers, which read the payload,
// or the data that was sent along, and raise the matching event. Experience and the number of
// summons come from the player's own council row, which may be missing, so its readers allow for
// null. OnRegister has to run first, because it fills the backpack and the council that the other
// methods read.
REGISTER_MODULE(HeroModule);

namespace {

std::shared_ptr<HeroParliamentDatabaseCell> OwnCouncil() {
  return DBRefer::HeroParliamentDatabase().FindCell(ModuleRefer::PlayerModule().Uid());
}

/// For a player who has left the window before the answer: there, the hero makes his entry.
void TellOfHero(const HeroicItemData& hero) {
  // The item is found by way of the level table: a hero item names a level row in Para1, and the
  // Group of that row must be the hero's kind. Para1 of other items isn't looked up, so they are
  // passed over. Without a match no popup appears.
  const auto* item = ConfigRefer::ItemlistConfig().First([&](const ItemlistConfigCell& one) {
    const auto* level = one.Type == ItemType::HERO ? ConfigRefer::HeroMainConfig().Find(one.Para1) : nullptr;
    return level && hero.HeroConfigCell && level->Group == hero.HeroConfigCell->InternalId;
  });
  if (item) {
    ModuleRefer::GamePopupModule().ShowGamePopup(
        UINameConstant::InventoryManifestMediator,
        AsParameter(
            InventoryManifestParameter{.ItemsList = {item->InternalId}, .Items = {{item->InternalId, 1}}}));
  }
}

template <class E, class... A>
void Raise(A&&... arguments) {
  RaiseEvent(E(std::forward<A>(arguments)...));
}

}  // namespace

void HeroModule::OnRegister() {
  // State comes before listeners: backpack and council are filled first, and the present
  // experience is noted without an event, so that only later changes are told.
  _backpack->Init();
  InitParliament();
  RefreshExp(OwnCouncil().get(), false);

  Listen().Success<HeroGetInfoParameter>(&HeroModule::OnGetInfoResponse);
  // Counted down under Answer and not Success, so that a refused summon doesn't stay counted as
  // under way.
  Listen().Answer<HeroSummonParameter>([this] { --_summonsUnderWay; });
  Listen().Success<HeroSummonParameter>(&HeroModule::OnSummonHeroResponse);
  Listen().Success<HeroComposeHeroParameter>(&HeroModule::OnComposeHeroResponse);
  Listen().Success<HeroUpgradeLevelParameter>(&HeroModule::OnHeroUpgradeLevelResponse);
  // These four requests all change who sits where, so they share one listener; the flag keeps a
  // refused one from raising the event.
  for (const char* operation : {HeroParliamentTitleSetParameter::SERVICE_EVENT_NAME,
                                HeroParliamentTitleCancelParameter::SERVICE_EVENT_NAME,
                                HeroParliamentTitleReplaceParameter::SERVICE_EVENT_NAME,
                                HeroCancelAllTitleParameter::SERVICE_EVENT_NAME}) {
    Listen().Answer(operation, [](bool result) {
      if (result) {
        Raise<HeroicEvent_TitleChanged>();
      }
    });
  }
  Listen().Success<HeroUseSkillParameter>(
      [](const BaseServiceResponse& response) { Raise<HeroicParliamentEvent_UseSkill>(response.payload); });
  Listen().On(DBRefer::HeroParliamentDatabase().OnBatchChanged,
              &HeroModule::OnHeroParliamentDatabaseBatchChanged);
  Listen().Event(EventConstant::HERO_MINE_CHANGED, &HeroModule::OnHeroMineDataChanged);
}

// Undoes the two Init calls of OnRegister.
void HeroModule::OnRemove() {
  _backpack->Release();
  ReleaseParliament();
}

// Read afresh from the council row, not from _lastExpValue, which serves only to notice a change.
// A player without a row has 0.
int64_t HeroModule::Exp() const {
  const auto council = OwnCouncil();
  return council ? council->hero_xp : 0;
}

// With 500 noted, a row of 500 does nothing, while one of 620 is noted and, if asked, told. The
// value is stored before the event, so a listener that leads back here finds no difference. The
// noted value starts at -1, so even a first row with 0 experience counts as a change.
void HeroModule::RefreshExp(const HeroParliamentDatabaseCell* cell, bool sendEvent) {
  if (!cell || cell->hero_xp == _lastExpValue) {
    return;
  }
  _lastExpValue = cell->hero_xp;
  if (sendEvent) {
    Raise<HeroicEvent_ExpChanged>();
  }
}

bool HeroModule::IsHeroBuildingUnlock() const {
  return ModuleRefer::FeatureOpenModule().IsFeatureOpen(FeatureNameConstant::HERO);
}

int32_t HeroModule::HeroBuildingUnlockLevel() const {
  return ModuleRefer::FeatureOpenModule().GetFeatureLevel(FeatureNameConstant::HERO);
}

void HeroModule::GetInfo(Lockable locker) const {
  SendRequest(HeroGetInfoParameter(), locker);
}

void HeroModule::ComposeHero(int64_t i_hero, Lockable locker) const {
  SendRequest(HeroComposeHeroParameter(i_hero), locker);
}

// The present level isn't part of the request. It travels along as user data, so that
// OnHeroUpgradeLevelResponse can still name the level the hero rose from.
void HeroModule::UpgradeHero(int64_t heroId, int32_t maindId, const std::string& type,
                             Lockable locker) const {
  PlayWhenDone(
      PrefabPathConstant::SFX_ARMORY_CHIP_UPGRADE,
      SendRequest(HeroUpgradeLevelParameter(heroId, type), locker, HeroicUserData_Upgrade{heroId, maindId}));
}

SentRequest HeroModule::Decompose(const std::vector<int64_t>& heros,
                                  const OrderedMap<int32_t, int64_t>& clips, Lockable locker) const {
  Json heroIds = Json::Array();
  for (const int64_t hero : heros) {
    heroIds.Add(hero);
  }
  return PlayWhenDone(PrefabPathConstant::SFX_ARMORY_EQUIPMENT_DISMANTLE,
                      SendRequest(HeroDecomposeParameter(heroIds, AmountsToJson(clips)), locker));
}

void HeroModule::OnGetInfoResponse(const BaseServiceResponse& response) {
  // An answer that lists no pools raises nothing, so listeners aren't handed an empty list.
  auto pools = HeroicSummonItemInfo::ListFrom(response.payload["summonInfo"]);
  if (!pools.empty()) {
    Raise<HeroicEvent_SummonInfoChanged>(std::move(pools));
  }
}

void HeroModule::OnComposeHeroResponse(const BaseServiceResponse& response) {
  if (!response.payload.IsObject()) {
    return;
  }
  const int64_t heroId = response.payload["hero_id"].AsLong();
  // Looked up before the event, since a listener might open or close windows. While the main hero
  // window is open the hero stays null and the popup is left out; the same goes for a hero that
  // the backpack doesn't have.
  const bool isShown = UIManager::Instance().IsOpened(UINameConstant::HeroMainUIMediator);
  Raise<HeroicEvent_Compose>(heroId);
  if (const auto hero = isShown ? nullptr : _backpack->GetHeroData(heroId)) {
    TellOfHero(*hero);
  }
}

void HeroModule::OnHeroUpgradeLevelResponse(const BaseServiceResponse& response) {
  // Without the data that UpgradeHero sent along there is no former level to report, so no event
  // is raised.
  if (const auto* sent = response.UserDataAs<HeroicUserData_Upgrade>()) {
    Raise<HeroicEvent_UpgradeLevel>(sent->heroId, sent->fromMainId);
  }
}

bool HeroModule::HasComposeChip() const {
  return std::ranges::any_of(_backpack->Chips(), [](const auto& chip) { return chip->CanCompose(); });
}

// The limit itself is enough: if 50 summons are needed, 49 give false and 50 give true. A missing
// council row counts as 0 summons.
bool HeroModule::CanShowUpgradeMax() const {
  const auto council = OwnCouncil();
  const int64_t summons = council ? council->GetTotalSummonNumber() : 0;
  return summons >= ConfigRefer::GameConfigsConfig().GetIntValue(
                        GameConfigNameConstant::HERO_ONE_KEY_FULL_NEED_RECRUIT_TIME, 0);
}

const HeroMainConfigCell* HeroModule::GetUpgardeTarget(int32_t maindId, int32_t level) const {
  const auto* start = ConfigRefer::HeroMainConfig().Find(maindId);
  const auto* target = start;
  // No chain of levels can be longer than the table, so this bounds the walk even for a huge
  // `level` or rows that lead back to each other. Asked for 5 steps from the third of five levels,
  // the loop takes two and stops at the last. If no step is taken, the starting row itself is
  // returned.
  const auto mostSteps = static_cast<int32_t>(ConfigRefer::HeroMainConfig().Rows().size());
  for (int32_t step = 0; target && step < std::min(level, mostSteps) && !target->IsMaxLevel(); ++step) {
    target = target->Next2Cell();
  }
  if (target == start) {
    NLogger::Error("level already max.");
  }
  return target;
}

const std::vector<std::shared_ptr<HeroicHandbookItemData>>& HeroModule::HandbookItems() {
  // Built on the first call and kept, so later calls return the same entries. The sort is stable:
  // heroes with priorities 2, 1, 2 come out as second, first, third.
  if (_handbook.empty()) {
    for (const auto* hero : ConfigRefer::HeroConfig().Rows()) {
      _handbook.push_back(std::make_shared<HeroicHandbookItemData>(hero->InternalId));
    }
    std::ranges::stable_sort(_handbook, {},
                             [](const auto& entry) { return entry->HeroConfigCell->Priority; });
  }
  return _handbook;
}
