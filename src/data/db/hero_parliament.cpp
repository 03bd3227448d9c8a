// How often the player summoned heroes.
#include "data/db/hero_parliament.h"

#include "data/config/hero_recruit.h"

int64_t HeroParliamentDatabaseCell::GetTotalSummonNumber() const {
  int64_t sum = 0;
  if (const auto times = SummonTimes()) {
    for (const auto& [group, count] : *times) {
      const HeroRecruitConfigCell* offer = ConfigRefer::HeroRecruitConfig().Find(group);
      // A group that the table lacks, or whose IsCount is off, adds nothing: counts of 5 and 3
      // with only the first flagged give 5.
      if (offer && offer->IsCount) sum += count;
    }
  }
  return sum;
}
