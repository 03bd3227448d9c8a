// Sources and formula of boosted values.
#include "game/features/economy/benefits/benefit_module.h"

#include <algorithm>
#include <cmath>

#include "base/json.h"
#include "data/config/beast.h"
#include "data/config/beast_rank.h"
#include "data/config/benefits.h"
#include "data/db/alliance.h"
#include "data/db/beast.h"
#include "data/db/beast_altar.h"
#include "data/db/benefit.h"
#include "data/db/user_info.h"
#include "framework/service/database_manager.h"
#include "game/base/economy_events.h"
#include "game/base/module_catalogue.h"
#include "game/features/player/own_rows.h"

// Turns a base value into a boosted one, and tells the game when boosts may have changed. A public
// call finds the calculation's config, fills the shared _benefitProxy with the user's sources,
// picks the base and runs BenefitFormula over both. Because that proxy is one member, each
// calculation overwrites the sources of the one before, so a returned proxy must be used up before
// the next call. Separately, OnRegister listens to the rows behind the boosts and bundles their
// changes into one BenefitsChangedEvent.
REGISTER_MODULE(BenefitModule, Wake::AtFirstScene);

void BenefitSourceProxy::AddSource(const IBenefitSource* source) {
  // Null is skipped, so callers can pass the pointer of a row that may be missing. The same source
  // added twice counts once; sameness is by address.
  if (source && std::ranges::find(_staticSources, source) == _staticSources.end()) {
    _staticSources.push_back(source);
  }
}

double BenefitSourceProxy::GetValueByExclude(int32_t internalId, const BenefitExcludes& excludes) const {
  double sum = 0;
  for (const IBenefitSource* source : _staticSources) {
    sum += source->GetValueByExclude(internalId, excludes);
  }
  return sum;
}

void BenefitModule::OnRegister() {
  const auto benefits = DatabaseManager::Instance().RetrieveDatabase<UserBenefitDatabase>();
  OnOwnRows(Listen(), *benefits, [this] { TellOfChange(); });
  OnOwnRows(Listen(), DBRefer::UserTimerBuffDatabase(), [this] { TellOfChange(); });
  // He may have joined or left one.
  OnOwnRows(Listen(), DBRefer::UserInfoDatabase(), [this] { CompareAlliance(); });
  Listen().On(DBRefer::AllianceExtDatabase().OnBatchChanged, &BenefitModule::CompareAlliance);
  // Takes the present benefits as the starting point for later comparisons. If there are some
  // already, that counts as a change.
  CompareAlliance();
}

/// Most changes of that row are its experience and its funds.
void BenefitModule::CompareAlliance() {
  const auto alliance = ModuleRefer::PlayerModule().AllianceExt();
  const std::string benefits = alliance ? alliance->benefits.Write() : "";
  // The exchange stores the new text and hands back the old one, so comparing and remembering
  // happen in one step. Leaving an alliance gives an empty text, which also differs from earlier
  // benefits.
  if (std::exchange(_allianceBenefits, benefits) != benefits) {
    TellOfChange();
  }
}

/// Once for all that changes in a frame, and when all its rows have come.
void BenefitModule::TellOfChange() {
  // The flag was already up if an event is waiting, and then nothing more is scheduled.
  if (!std::exchange(_isChangeToBeTold, true)) {
    Listen().After(0, [this] {
      // Lowered before the event is raised, so a change that a listener causes gets an event of
      // its own.
      _isChangeToBeTold = false;
      RaiseEvent(BenefitsChangedEvent());
    });
  }
}

double BenefitModule::GetValue(const std::string& calcID, double baseValue, int64_t uid,
                               const BenefitExcludes& excludes) {
  const auto* config = ConfigRefer::BenefitCalcConfig().Find(calcID);
  // Without the calculation or the user's benefit row the base value comes back untouched, not
  // even held to the calculation's limits.
  return config && GetBenefitCell(uid) ? Calculate(GenerateBenefitProxy(uid), baseValue, *config, excludes)
                                       : baseValue;
}

double BenefitModule::GetValueWithBeasts(const std::string& calcID, const std::vector<int64_t>& beastIds,
                                         double baseValue, int64_t uid, const BenefitExcludes& excludes) {
  const auto* config = ConfigRefer::BenefitCalcConfig().Find(calcID);
  return config && GetBenefitCell(uid)
             ? Calculate(GenerateBenefitProxyWithBeasts(uid, beastIds), baseValue, *config, excludes)
             : baseValue;
}

double BenefitModule::GetValue(const std::string& calcID, const std::vector<Benefit>& baseList, int64_t uid,
                               const BenefitExcludes& excludes) {
  const double base = GetBaseValue(calcID, baseList, uid, excludes);
  const auto* config = ConfigRefer::BenefitCalcConfig().Find(calcID);
  if (!config || !GetBenefitCell(uid)) {
    return base;
  }
  // Goes straight to the formula, since GetBaseValue has already chosen between the calculation's
  // own base and the one from the list.
  return BenefitFormula(GenerateBenefitProxy(uid), base, *config, excludes);
}

int64_t BenefitModule::GetValueInt64(const std::string& calcId, int64_t baseValue, int64_t uid,
                                     const BenefitExcludes& excludes) {
  const auto* config = ConfigRefer::BenefitCalcConfig().Find(calcId);
  if (!config) {
    return baseValue;
  }
  // Rounding comes last, after the formula and its limits.
  return ConvertToInt64(config->ResultDataType,
                        GetValue(calcId, static_cast<double>(baseValue), uid, excludes));
}

double BenefitModule::GetDungeonValue(const std::string& calcId, int64_t uid, int32_t beastId,
                                      double baseValue, const BenefitExcludes& excludes) {
  const auto* config = ConfigRefer::BenefitCalcConfig().Find(calcId);
  if (!config) {
    return baseValue;
  }
  uid = uid == 0 ? ModuleRefer::PlayerModule().Uid() : uid;
  _benefitProxy.Release();
  const auto beast = DBRefer::BeastDatabase().FindCell(uid, beastId);
  const auto altar = DBRefer::BeastAltarDatabase().FindCell(uid);
  // Star and rank come from the beast's row, the level from the user's altar, so both rows are
  // needed. If either is missing the proxy stays empty, yet the calculation still applies its own
  // base and its limits.
  if (beast && altar) {
    if (auto* star = ConfigRefer::BeastStarConfig().GetByInternalIdAndStar(beastId, beast->star)) {
      _benefitProxy.AddSource(&star->DungeonBenefiteSource());
    }
    if (auto* rank = ConfigRefer::BeastRankConfig().GetByInternalIdAndRank(beastId, beast->rank)) {
      _benefitProxy.AddSource(&rank->DungeonBenefiteSource());
    }
    if (auto* level = ConfigRefer::BeastLevelConfig().GetByLevel(altar->beast_level)) {
      _benefitProxy.AddSource(&level->DungeonBenefiteSource());
    }
  }
  return Calculate(_benefitProxy, baseValue, *config, excludes);
}

double BenefitModule::GetGainValue(int32_t benefitId, int64_t uid, const BenefitExcludes& excludes) {
  // The bare sum: no base, no percentages, no limits.
  return GetGainValueFromProxy(GenerateBenefitProxy(uid), benefitId, excludes);
}

double BenefitModule::GetGainValueFromProxy(const BenefitSourceProxy& proxy, int32_t interalId,
                                            const BenefitExcludes& excludes) const {
  return proxy.GetValueByExclude(interalId, excludes);
}

double BenefitModule::GetBaseValue(const std::string& calcID, const std::vector<Benefit>& baseList,
                                   int64_t uid, const BenefitExcludes& excludes) {
  const auto* config = ConfigRefer::BenefitCalcConfig().Find(calcID);
  if (!config) {
    return 0;
  }
  double given = 0;
  for (const Benefit& benefit : baseList) {
    // Entries for other benefits are ignored and repeated ones add up: 5 and 3 for the base
    // benefit give 8.
    if (benefit.benefit_id == config->BaseBenefit) {
      given += benefit.benefit_value;
    }
  }
  return OwnOrGivenBase(GenerateBenefitProxy(uid), *config, given, excludes);
}

double BenefitModule::Calculate(const BenefitSourceProxy& proxy, double baseValue,
                                const BenefitCalcConfigCell& config, const BenefitExcludes& excludes) const {
  return BenefitFormula(proxy, OwnOrGivenBase(proxy, config, baseValue, excludes), config, excludes);
}

/// Some calculations have a base of their own, to which the sources add; the others take the caller's.
double BenefitModule::OwnOrGivenBase(const BenefitSourceProxy& proxy, const BenefitCalcConfigCell& config,
                                     double baseValue, const BenefitExcludes& excludes) const {
  const auto* base = ConfigRefer::BenefitsBaseConfig().Find(std::to_string(config.BaseBenefit));
  // Type 0 marks a calculation with its own base, and the caller's value is then dropped. A Param
  // of 100 and 20 from the sources give 120, whatever was passed in.
  if (!base || base->Type != 0) {
    return baseValue;
  }
  return Json(base->Param).AsDouble() + proxy.GetValueByExclude(config.BaseBenefit, excludes);
}

double BenefitModule::BenefitFormula(const BenefitSourceProxy& proxy, double baseValue,
                                     const BenefitCalcConfigCell& config,
                                     const BenefitExcludes& excludes) const {
  // Benefits of the opposite lists are added like the others, so a penalty has to carry a negative
  // value.
  const auto sum = [&](const std::vector<int32_t>& own, const std::vector<int32_t>& opposite) {
    double total = 0;
    for (const auto* benefits : {&own, &opposite}) {
      for (const int32_t benefit : *benefits) {
        total += proxy.GetValueByExclude(benefit, excludes);
      }
    }
    return total;
  };
  // Shares are fractions of 1. With base 100, percent 0.25, value 10 and increase 0.1, multiplying
  // gives (125 + 10) * 1.1 = 148.5 and dividing gives (80 + 10) * 1.1 = 99.
  const double percent = 1 + sum(config.PercentParam, config.OppPercentParam);
  // Every number other than FORMULA_1 divides.
  const bool isMultiplied = config.Formula == static_cast<int32_t>(Formula::FORMULA_1);
  double result = isMultiplied ? baseValue * percent : baseValue / percent;
  result += sum(config.ValueParam, config.OppValueParam);
  result *= 1 + sum(config.IncreaseParam, config.OppIncreaseParam);
  // Needs a test of its own, as comparisons with NaN are false and both limits below would let it
  // through.
  if (std::isnan(result)) {  // nothing, divided by a percentage that takes everything away
    return config.Minimum;
  }
  return result < config.Minimum ? config.Minimum : result > config.Maximum ? config.Maximum : result;
}

const BenefitSourceProxy& BenefitModule::GenerateBenefitProxy(int64_t uid) {
  uid = uid == 0 ? ModuleRefer::PlayerModule().Uid() : uid;
  // Cleared first, or the sources of the previous user or calculation would be counted as well.
  _benefitProxy.Release();
  _benefitProxy.AddSource(GetBenefitCell(uid).get());
  // The alliance is found through the user's own row, so this works for other players too, as far
  // as their rows are present.
  if (const auto user = DBRefer::UserInfoDatabase().FindCell(uid)) {
    _benefitProxy.AddSource(DBRefer::AllianceExtDatabase().FindCell(user->alliance_id).get());
  }
  DBRefer::UserTimerBuffDatabase().FindBenefitProxy(
      uid, [this](const IBenefitSource& buff) { _benefitProxy.AddSource(&buff); });
  return _benefitProxy;
}

const BenefitSourceProxy& BenefitModule::GenerateBenefitProxyWithBeasts(
    int64_t uid, const std::vector<int64_t>& beastIds) {
  // Resolved here as well, because the beast and altar lookups below need the real id and not 0.
  uid = uid == 0 ? ModuleRefer::PlayerModule().Uid() : uid;
  // Has to come before the beasts are added, since it empties the proxy.
  GenerateBenefitProxy(uid);
  for (const int64_t beast : beastIds) {
    _benefitProxy.AddSource(DBRefer::BeastDatabase().FindCell(uid, beast).get());
  }
  // Added once, however many beasts were named, and even for an empty list.
  _benefitProxy.AddSource(DBRefer::BeastAltarDatabase().FindCell(uid).get());
  return _benefitProxy;
}

std::shared_ptr<UserBenefitDatabaseCell> BenefitModule::GetBenefitCell(int64_t uid) const {
  return DatabaseManager::Instance().RetrieveDatabase<UserBenefitDatabase>()->FindCell(
      uid == 0 ? ModuleRefer::PlayerModule().Uid() : uid);
}

int64_t BenefitModule::ConvertToInt64(const std::string& type, double value) {
  // The types differ most visibly below zero: -2.5 becomes -3 with int_down, but -2 with int_up
  // and with any other type.
  return static_cast<int64_t>(type == "int_up"     ? std::ceil(value)
                              : type == "int_down" ? std::floor(value)
                                                   : value);
}
