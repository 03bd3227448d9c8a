// ClientConfigModule: the client's own tuning values for marches and battles, by their numbers.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <unordered_map>

#include "framework/core/module_manager.h"

class Json;

struct BattleParam {
  int32_t id = 0;
  std::string name;
  std::string desc;  // a note for the table's authors
  std::string value;

  void ReadJson(const Json& token);
};

class ClientConfigModule : public BaseModule {
 public:
  /// Reads the constants. Of two with one number or name the first counts.
  void OnRegister() override;

  // Null when there is no such constant.
  const BattleParam* GetParam(const std::string& name) const;
  const BattleParam* GetParam(int32_t id) const;

  // A missing constant gives the default, one that is no number 0; both with an error in the log.
  int32_t GetIntValue(int32_t id, int32_t defaultValue) const;
  float GetFloatValue(int32_t id, float defaultValue) const;
  std::string GetStringValue(int32_t id, const std::string& defaultValue) const;

 private:
  const BattleParam* Require(int32_t id) const;

  std::unordered_map<std::string, std::shared_ptr<BattleParam>> _allConstParamStringMap;
  std::unordered_map<int32_t, std::shared_ptr<BattleParam>> _allConstParamIntMap;
};
