// Texts and costs of beast skills; the levels of potentials.
#include "data/config/beast_skill.h"

#include "base/parse_number.h"
#include "data/config/items.h"
#include "data/config/lookups.h"
#include "data/db/package.h"
#include "util/localization/localization.h"

// Fills the texts of beast skills, checks their costs and follows the levels of potentials. A
// skill's type holds the text, and the row of its level supplies the values put into it. Study
// rows are tied to items: Id is the item's number as text, and Next is the number of the following
// level's item, or 0 at the end. GetCellForItemId is therefore the way from one level to the next.
std::string BeastSkillTypeConfigCell::GetLocDesc(const BeastSkillMainConfigCell& level) const {
  return Localization::Instance().GetWithPara(Description, GetDescParam(level));
}

std::string BeastSkillTypeConfigCell::GetNextLevelDesc(const BeastSkillMainConfigCell& level) const {
  return Localization::Instance().GetWithPara(NextLevelDescription, GetDescParam(level));
}

bool BeastSkillMainConfigCell::CheckItemRequirements() const {
  return DBRefer::PackageDatabase().HasItems(ItemReq);
}

BeastSkillMainConfigCell* BeastSkillMainConfig::GetSkillMainByTypeAndLevel(int32_t skillTypeInternalId,
                                                                           int32_t level) const {
  return First([=](const BeastSkillMainConfigCell& row) {
    return row.SkillType == skillTypeInternalId && row.Level == level;
  });
}

int32_t BeastSkillMainConfig::GetLevelCount(int32_t skillTypeInternalId, int32_t beastLevel) const {
  return static_cast<int32_t>(std::ranges::count_if(Rows(), [=](const BeastSkillMainConfigCell* row) {
    // Each row of the type whose requirement is met counts once, so the result equals the highest
    // open level only while levels run from 1 without gaps.
    return row->SkillType == skillTypeInternalId && row->BeastLevelReq <= beastLevel;
  }));
}

int32_t BeastSkillMainConfig::GetMaxSkillByLevel(int32_t level) const {
  // Rows of all skill types take part, and the last one in table order whose requirement is met
  // decides, so the order of rows matters. If none is met, the result is 1.
  return ColumnOr(Last([level](const Row& row) { return row.BeastLevelReq <= level; }), &Row::Level, 1);
}

ItemlistConfigCell* BeastStudyMainConfigCell::Id2Cell() const {
  return ConfigRefer::ItemlistConfig().FindLinked(ParseInt(Id));
}

BeastStudyMainConfigCell* BeastStudyMainConfigCell::Next2StudyCell() const {
  return ConfigRefer::BeastStudyMainConfig().GetCellForItemId(Next);
}

int32_t BeastStudyMainConfigCell::GetDrawingItemInternalId() const {
  const ItemDrawingConfigCell* drawing = Drawing2Cell();
  // A result of 0 means that the potential has no drawing.
  return drawing ? drawing->InternalId : 0;
}

int32_t BeastStudyMainConfigCell::GetItemInternalId() const {
  return ParseInt(Id);
}

OrderedMap<int32_t, int64_t> BeastStudyMainConfigCell::GetResourceConsumeProduct() const {
  OrderedMap<int32_t, int64_t> costs = ItemConsumeProduct;
  // Works on a copy, so the row's own costs stay as they are. A number found in both maps takes
  // the resource amount, as this assigns and does not add.
  for (const auto& [resource, amount] : ResourceConsumeProduct) costs[resource] = amount;
  return costs;
}

int64_t BeastStudyMainConfigCell::GetExpToNextLevel() const {
  const BeastStudyMainConfigCell* next = Next == 0 ? nullptr : Next2StudyCell();
  // Exp adds up over the levels, so the need is a difference: 100 here and 250 on the next row
  // give 150. The last level gives 0.
  return next ? next->Exp - Exp : 0;
}

const IDrawingItemConfig* BeastStudyMainConfigCell::GetNextDrawingItemConfig() const {
  return Next == 0 ? nullptr : Next2StudyCell();
}

BeastStudyMainConfigCell* BeastStudyMainConfig::GetCellForItemId(int32_t itemId) const {
  return FindLoaded(std::to_string(itemId));
}

BeastStudyMainConfigCell* BeastStudyMainConfig::GetMaxCellForItemId(int32_t itemId) const {
  // The walk up the levels is shared with the badges, so it is told through the member pointer how
  // this table finds a row by item.
  return TopLevelOfItem(*this, itemId, &BeastStudyMainConfig::GetCellForItemId);
}

std::vector<BeastStudyMainConfigCell*> BeastStudyMainConfig::GetBeastPotentialShowInHandbook() const {
  return All([](const BeastStudyMainConfigCell& row) { return row.IsHandbook == 1; });
}

std::vector<BeastStudyMainConfigCell*> BeastStudyMainConfig::GetBeastStudyDrawing(int32_t studyType) const {
  return All(
      [studyType](const BeastStudyMainConfigCell& row) { return row.Type == studyType && row.Drawing > 0; });
}

int32_t BeastStudyTypeConfig::GetSquadIndexByStudyType(int32_t studyTypeInternalId) const {
  // Sorts a copy, so the table keeps its own order.
  const auto types = SortedBy(std::vector(Rows().begin(), Rows().end()), &Row::Priority);
  const auto found = std::ranges::find(types, studyTypeInternalId, &BeastStudyTypeConfigCell::InternalId);
  // Places count from 1 in order of Priority, so the type that comes third gives 3, and changing a
  // priority can shift the index of other types. An unknown type gives -1.
  return found == types.end() ? -1 : static_cast<int32_t>(found - types.begin()) + 1;
}
