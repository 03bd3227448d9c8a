// Reads the client's constants from their text asset.
#include "game/shell/client_config_module.h"

#include "base/parse_number.h"
#include "framework/assets/asset_manager.h"
#include "framework/core/data_utils.h"
#include "framework/core/n_logger.h"
#include "game/base/module_catalogue.h"

// Loads a table of constants once, when the module is registered, and indexes each row twice, by
// name and by number. Lookups by either key hand out a plain pointer into that table, which the
// module keeps owning. The typed getters all go through one checking lookup, then turn the row's
// text into the wanted type on each call, so nothing is parsed ahead of time.
REGISTER_MODULE(ClientConfigModule);

void BattleParam::ReadJson(const Json& token) {
  id = token["id"].AsInt();
  name = token["name"].AsText();
  desc = token["desc"].AsText();
  value = token["value"].AsText();
}

void ClientConfigModule::OnRegister() {
  const std::string text = AssetManager::Instance().LoadText("TextAsset/_Static/Battle/ClientConstant");
  if (text.empty()) {
    return;
  }
  // The rows are a temporary that lives as long as the loop, so each may be moved from instead of
  // copied.
  for (BattleParam& row : DataUtils::FromJson<std::vector<BattleParam>>(text)) {
    const auto param = std::make_shared<BattleParam>(std::move(row));
    // Both maps share one object. emplace leaves an existing entry alone, and each map decides for
    // itself: a second row with a used name but a new number is still found by its number.
    _allConstParamStringMap.emplace(param->name, param);
    _allConstParamIntMap.emplace(param->id, param);
  }
}

const BattleParam* ClientConfigModule::GetParam(const std::string& name) const {
  const auto found = _allConstParamStringMap.find(name);
  return found == _allConstParamStringMap.end() ? nullptr : found->second.get();
}

const BattleParam* ClientConfigModule::GetParam(int32_t id) const {
  const auto found = _allConstParamIntMap.find(id);
  return found == _allConstParamIntMap.end() ? nullptr : found->second.get();
}

const BattleParam* ClientConfigModule::Require(int32_t id) const {
  const BattleParam* param = GetParam(id);
  NLogger::Assert(param != nullptr, "can not find constant id {0}", id);
  return param;
}

int32_t ClientConfigModule::GetIntValue(int32_t id, int32_t defaultValue) const {
  const BattleParam* param = Require(id);
  // The default is wrapped into the same optional as a parsed number, so the check below can fail
  // only for a row whose text is no number.
  const auto number = param ? ToInt(param->value) : defaultValue;
  NLogger::Assert(number.has_value(), "int parse constant id {0} failed", id);
  return number.value_or(0);
}

float ClientConfigModule::GetFloatValue(int32_t id, float defaultValue) const {
  const BattleParam* param = Require(id);
  const auto number = param ? ToDouble(param->value) : defaultValue;
  NLogger::Assert(number.has_value(), "float parse constant id {0} failed", id);
  return static_cast<float>(number.value_or(0));
}

std::string ClientConfigModule::GetStringValue(int32_t id, const std::string& defaultValue) const {
  const BattleParam* param = Require(id);
  return param ? param->value : defaultValue;
}
