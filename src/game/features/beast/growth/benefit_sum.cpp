// Walks a beast's ranks and equipment. A missing row adds nothing.
#include "game/features/beast/growth/benefit_sum.h"

// Adds the benefits of levels, ranks and equipment pieces into one map, in which benefits of the
// same kind become one total. The other methods find config rows and pass their lists through
// here, and List copies the totals out.
BenefitSum& BenefitSum::Add(const std::vector<Benefit>& benefits) {
  for (const Benefit& benefit : benefits) {
    _values[benefit.benefit_id] += benefit.benefit_value;
  }
  return *this;
}

BenefitSum& BenefitSum::AddLevel(int32_t level) {
  const BeastLevelConfigCell* row = ConfigRefer::BeastLevelConfig().GetByLevel(level);
  return row ? Add(row->Benefits) : *this;
}

void BenefitSum::AddPiece(int32_t equipmentId) {
  if (const auto* piece = ConfigRefer::BeastEquipmentConfig().FindLinked(equipmentId)) {
    Add(piece->Benefits);
  }
}

BenefitSum& BenefitSum::AddPieces(const BeastRankConfigCell& rank) {
  for (const int32_t slot : Beasts::Slots) {
    AddPiece(rank.GetEquipment(slot));
  }
  return *this;
}

BenefitSum& BenefitSum::AddRanks(const BeastDatabaseCell& beast, int32_t first) {
  for (int32_t rank = first; rank <= beast.rank; ++rank) {
    if (const BeastRankConfigCell* row = Beasts::RankRow(beast.i_beast, rank)) {
      Add(row->ExtraBenefit);
      // The beast's own rank gives its extra benefit but not its pieces. With first = 1 and
      // beast.rank = 3, ranks 1 to 3 add ExtraBenefit and ranks 1 and 2 add their pieces.
      if (rank < beast.rank) {
        AddPieces(*row);
      }
    }
  }
  return *this;
}

BenefitSum& BenefitSum::AddWorn(const BeastDatabaseCell& beast) {
  for (const int32_t piece : beast.GetAllEquipment()) {
    AddPiece(piece);
  }
  return *this;
}

std::vector<Benefit> BenefitSum::List() const {
  std::vector<Benefit> benefits;
  for (const auto& [id, value] : _values) {
    benefits.push_back({id, value});
  }
  return benefits;
}
