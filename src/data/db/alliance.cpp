#include "data/db/alliance.h"

#include "framework/core/data_utils.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/features/alliance/alliance_module.h"
#include "util/localization/i18n.h"

void GloryGiftData::ReadJson(const Json& token) {
  job_id = token["job_id"].AsLong();
  i_glory_gift = token["i_glory_gift"].AsLong();
  end_time = token["end_time"].AsLong();
  start_time = token["start_time"].AsLong();
}

void AllianceDatabaseCell::OnPropertyChanged() {
  if (!name.empty() || !acronym.empty()) _nameWithAcronym = "[" + acronym + "] " + name;
  _gloryGift = DataUtils::ToObject<std::shared_ptr<::GloryGiftData>>(glory_gift);
  EventManager::Instance().TriggerEvent(GenericEvent("alliance_prop_changed"));
}

std::string AllianceDatabaseCell::Language() const { return Utils::I18N("id_lang_" + language); }

std::string AllianceDatabaseCell::GetTitleName(int32_t title) const {
  using Title = AllianceModule::AllianceTitle;
  if (title < Title::CANDIDATE || title > Title::LORD || title == Title::TEMP_LORD) return "";
  if (title != Title::CANDIDATE) {
    const std::string custom = roster_names[std::to_string(title)].AsText();
    if (!custom.empty()) return custom;
  }
  const int32_t rank = title == Title::LORD ? 5 : title;
  return Utils::I18N("alliance_rank_level_placeholder", "0", rank);
}

void AllianceExtDatabaseCell::UpdateBenefits() { _benefits = BenefitUtils::UdpateBenefits(benefits); }

std::vector<int32_t> AllianceExtDatabaseCell::GetBenefitIds() const {
  std::vector<int32_t> ids;
  for (const auto& [id, item] : _benefits) ids.push_back(id);
  return ids;
}

double AllianceExtDatabaseCell::GetBenefitValue(int32_t i_benefit) const { return GetValueByExclude(i_benefit, {}); }

double AllianceExtDatabaseCell::GetBenefitValue(int32_t i_benefit, const std::string& source) const {
  const auto found = _benefits.find(i_benefit);
  return found == _benefits.end() ? 0 : found->second.GetValue(source);
}

double AllianceExtDatabaseCell::GetValueByExclude(int32_t i_benefit, const BenefitExcludes& excludes) const {
  return BenefitUtils::GetValueByExclude(_benefits, i_benefit, excludes);
}
