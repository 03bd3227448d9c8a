#include "data/config/city_pve.h"

CityPveChapterConfigCell* CityPveChapterConfig::GetByChapterNum(int32_t chapter) const {
  return First([chapter](const CityPveChapterConfigCell& row) { return row.ChapterNumber == chapter; });
}

void CityPveMainConfig::InitData() const {
  if (!_allChapters.empty()) return;
  for (CityPveMainConfigCell* level : Rows())
    if (const CityPveChapterConfigCell* chapter = level->Chapter2Cell())
      _allChapters[chapter->ChapterNumber][level->Priority] = level;
}

const CityPveMainConfig::Levels* CityPveMainConfig::GetChapterAllLevels(int32_t chapter) const {
  InitData();
  const auto found = _allChapters.find(chapter);
  return found == _allChapters.end() ? nullptr : &found->second;
}

CityPveMainConfigCell* CityPveMainConfig::GetByChapterAndLevel(int32_t chapter, int32_t level) const {
  const Levels* levels = GetChapterAllLevels(chapter);
  return levels ? levels->Get(level) : nullptr;
}
