// Timed buffs, and the decoder of the benefits that the server computed.
#include "data/db/benefit.h"

#include "base/parse_number.h"
#include "base/split.h"
#include "data/config/benefits.h"
#include "data/db/city_ext.h"
#include "data/db/row_time.h"
#include "data/db/user_battle_benefit_database.h"
#include "util/localization/i18n.h"
#include "util/ui/brim_gui_utils.h"
#include "util/ui/ui_utils.h"

namespace {

/// The benefit that the power lost in the kingdom war switches on.
constexpr const char* TrainingBenefit = "prop_kingdom_training_time_cost_percent";

}  // namespace

int32_t UserTimerBuffDatabaseCell::LeftTime() const {
  return static_cast<int32_t>(RowTime::Until(end_time));
}

bool UserTimerBuffDatabaseCell::HasBenefit(int64_t user) const {
  // A buff whose config row is missing doesn't count, even if it belongs to the player.
  return uid == user && buff_trace == KING_SKILL && ConfigRefer::BuffConfig().Find(i_buff);
}

double UserTimerBuffDatabaseCell::GetValueByExclude(int32_t benefitInternalId, const BenefitExcludes&) const {
  if (buff_trace != KING_SKILL) return 0;
  const BenefitsConfigCell* benefit = ConfigRefer::BenefitsConfig().Find(benefitInternalId);
  const BuffConfigCell* buff = ConfigRefer::BuffConfig().Find(i_buff);
  // A buff gives exactly one benefit, so a question about another one yields 0.
  if (!benefit || !buff || buff->Benefit != benefitInternalId) return 0;
  // The training benefit has a second condition: it stays at 0 until the player has lost power,
  // though the buff itself is present.
  if (benefit->Id == TrainingBenefit && !DBRefer::CityExtDatabase().HasLostPower(uid)) return 0;
  return buff->Value;
}

std::string UserTimerBuffDatabaseCell::GetValueText() const {
  const BuffConfigCell* buff = ConfigRefer::BuffConfig().Find(i_buff);
  const BenefitsConfigCell* benefit = buff ? ConfigRefer::BenefitsConfig().Find(buff->Benefit) : nullptr;
  // Only the training benefit has a progress text; other buffs give an empty one.
  if (!benefit || benefit->Id != TrainingBenefit) return "";
  const Number2L power = DBRefer::CityExtDatabase().GetLostPowerInfo(uid);
  std::string numbers = UIUtils::GetStandardDisplayText(power.First, power.Second);
  // Reaching the second number already colors the text red: 500 of 500 is red, 499 of 500 isn't.
  if (power.First >= power.Second) numbers = BrimGUIUtils::GetColoredText(engine::Color(1, 0, 0), numbers);
  return Utils::I18N(ID_LOST_POWER) + STR_SEP + numbers;
}

void UserTimerBuffDatabase::FindBenefitProxy(
    int64_t uid, const Delegate<void(UserTimerBuffDatabaseCell&)>& callback) const {
  for (UserTimerBuffDatabaseCell* buff : Rows())
    if (callback && buff->HasBenefit(uid)) callback(*buff);
}

void UserTimerBuffDatabase::AddCell(const IDatabaseKey& key,
                                    std::shared_ptr<UserTimerBuffDatabaseCell> cell) {
  cellDict.Add(key, std::move(cell));
}

void UserTimerBuffDatabase::RemoveCell(const IDatabaseKey& key) {
  cellDict.Remove(key);
}

double UserBenefitDatabaseCell::GetValueByExclude(int32_t i_benefit, const BenefitExcludes& excludes) const {
  return BenefitUtils::GetValueByExclude(_benefitDict, i_benefit, excludes);
}

// Tells whether the target changed. Null leaves it alone, and text that isn't a number stores 0.
bool UserBenefitDatabaseCell::GetValueFromOrgData(const Json& value, int64_t& target) {
  if (value.IsNull()) return false;
  const int64_t number = ToLong(value.AsText()).value_or(0);
  // The exchange stores the new number and hands back the old one for the comparison: a target of
  // 5 given "7" becomes 7 and yields true, and the same input again yields false.
  return std::exchange(target, number) != number;
}

void UserBenefitDatabaseCell::Decode(const Json& orgData) {
  GetValueFromOrgData(orgData["uid"], uid);
  GetValueFromOrgData(orgData["ctime"], ctime);
  GetValueFromOrgData(orgData["mtime"], mtime);
  for (const Json::Member& member : orgData.Members()) {
    const std::string name(member.Key());
    if (SkipFiledName(name)) continue;
    // A plain name carries everything that one origin gives, a dotted name a single amount, so the
    // dot decides between replacing and patching.
    if (name.find('.') == std::string::npos)
      OverwriteColumn(name, member.value);
    else
      UpdateColumn(name, member.value);
  }
}

/// Replaces all that one origin gives: {"benefit": {"source": amount}}.
void UserBenefitDatabaseCell::OverwriteColumn(const std::string& columnName, const Json& orgData) {
  // A value that isn't an object leaves the origin's earlier benefits in place.
  if (!orgData.IsObject()) return;
  std::set<int32_t> benefits;
  for (const Json::Member& member : orgData.Members()) {
    const auto id = ToInt(member.Key());
    if (!id) continue;
    BenefitItem& item = _benefitDict[*id];
    // Without clearing, sources missing from the new value would keep their old amounts.
    item.Clear();
    item.Update(member.value);
    benefits.insert(*id);
  }
  std::set<int32_t>& known = _columnDict[columnName];
  // Benefits that this origin listed before but no longer lists are dropped: with 1 and 2 known
  // and 2 and 3 arriving, 1 is erased.
  for (const int32_t id : known)
    if (!benefits.contains(id)) _benefitDict.erase(id);
  // known refers to the entry in _columnDict, so this records the new ids for the next comparison.
  known = std::move(benefits);
}

/// Changes one amount: "origin.benefit.source".
void UserBenefitDatabaseCell::UpdateColumn(const std::string& path, const Json& orgData) {
  const std::vector<std::string> parts = Split(path, '.');
  // For "origin.12.equipment" the id is 12 and the source is "equipment"; paths with fewer than
  // three parts are ignored.
  const auto id = parts.size() < 3 ? std::nullopt : ToInt(parts[1]);
  if (!id || orgData.IsNull()) return;
  // Noting the id under its origin lets a later OverwriteColumn drop the benefit when the origin
  // no longer lists it.
  _columnDict[parts[0]].insert(*id);
  BenefitItem& item = _benefitDict[*id];
  // An unreadable amount leaves the source's previous value as it was.
  if (const auto amount = ToDouble(orgData.AsText())) item.SetValue(parts[2], *amount);
}

IDatabaseKey UserBenefitDatabase::GetPrimaryKey(const Json& orgData) {
  // Stays 0 when the data has no uid, so the key is still well defined.
  int64_t uid = 0;
  UserBenefitDatabaseCell::GetValueFromOrgData(orgData["uid"], uid);
  return IDatabaseKey(uid);
}

DatabaseRow UserBenefitDatabase::Parse(const Json& token) {
  if (!token.IsObject()) return nullptr;
  const auto known = Find(GetPrimaryKey(token));
  if (!known) return BaseDatabaseV2::Parse(token);
  // A known row is filled in place, because a dotted column brings only one amount and relies on
  // the others that the row already holds. Holders of the row also keep the same object.
  known->Fill(token);
  return known;
}

void UserBenefitDatabase::MarkRemoveAll() {
  BaseDatabaseV2::MarkRemoveAll();
  cellDict.Clear();
}

const std::string& UserBattleBenefitDatabase::Name() const {
  static const std::string name = NAME;
  return name;
}
