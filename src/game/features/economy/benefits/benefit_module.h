// BenefitModule: boosted values. A feature names a calculation and a base value; what the player gains from
// research, buildings, alliance, buffs and so on is added here. Nothing is kept: every call reads the rows as
// they are.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "data/benefit_source.h"
#include "framework/core/module_manager.h"

class BenefitCalcConfigCell;
class UserBenefitDatabaseCell;

/// Several sources as one. They must outlive its use.
class BenefitSourceProxy : public IBenefitSource {
 public:
  void AddSource(const IBenefitSource* source);
  void Release() { _staticSources.clear(); }
  double GetValueByExclude(int32_t internalId, const BenefitExcludes& excludes) const override;

 private:
  std::vector<const IBenefitSource*> _staticSources;
};

class BenefitModule : public BaseModule {
 public:
  /// How the percentage part acts on the base value.
  enum class Formula : int32_t { FORMULA_1 = 1 /* multiplies */, FORMULA_2 = 2 /* divides */ };

  // `uid` 0 is the player.
  double GetValue(const std::string& calcID, double baseValue, int64_t uid = 0,
                  const BenefitExcludes& excludes = {});
  /// The base value is taken from a list of benefits.
  double GetValue(const std::string& calcID, const std::vector<Benefit>& baseList, int64_t uid = 0,
                  const BenefitExcludes& excludes = {});
  /// Rounded as the calculation says.
  int64_t GetValueInt64(const std::string& calcId, int64_t baseValue, int64_t uid = 0,
                        const BenefitExcludes& excludes = {});
  /// With what these beasts and the beast altar give.
  double GetValueWithBeasts(const std::string& calcID, const std::vector<int64_t>& beastIds, double baseValue,
                            int64_t uid = 0, const BenefitExcludes& excludes = {});
  /// The value of one beast in the beast dungeon, where only its own star, rank and level count.
  double GetDungeonValue(const std::string& calcId, int64_t uid, int32_t beastId, double baseValue,
                         const BenefitExcludes& excludes = {});

  /// The sum of one benefit over all sources, without a calculation.
  double GetGainValue(int32_t benefitId, int64_t uid = 0, const BenefitExcludes& excludes = {});
  double GetGainValueFromProxy(const BenefitSourceProxy& proxy, int32_t interalId,
                               const BenefitExcludes& excludes = {}) const;
  double GetBaseValue(const std::string& calcID, const std::vector<Benefit>& baseList, int64_t uid = 0,
                      const BenefitExcludes& excludes = {});
  double BenefitFormula(const BenefitSourceProxy& proxy, double baseValue,
                        const BenefitCalcConfigCell& config, const BenefitExcludes& excludes) const;

  /// The standard sources of a user. Valid until the next calculation.
  const BenefitSourceProxy& GenerateBenefitProxy(int64_t uid);
  const BenefitSourceProxy& GenerateBenefitProxyWithBeasts(int64_t uid, const std::vector<int64_t>& beastIds);
  std::shared_ptr<UserBenefitDatabaseCell> GetBenefitCell(int64_t uid) const;

  /// "int_up" rounds up, "int_down" down, anything else towards zero.
  static int64_t ConvertToInt64(const std::string& type, double value);

 private:
  void OnRegister() override;
  void CompareAlliance();
  void TellOfChange();
  double Calculate(const BenefitSourceProxy& proxy, double baseValue, const BenefitCalcConfigCell& config,
                   const BenefitExcludes& excludes) const;
  double OwnOrGivenBase(const BenefitSourceProxy& proxy, const BenefitCalcConfigCell& config,
                        double baseValue, const BenefitExcludes& excludes) const;

  BenefitSourceProxy _benefitProxy;  // filled anew by every calculation
  std::string _allianceBenefits;     // of the player's alliance, as they were last told of
  bool _isChangeToBeTold = false;
};
