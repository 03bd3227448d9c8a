// The expedition's chapters and levels by their numbers.
#include "data/config/city_pve.h"

// Indexes chapters by number, and levels by chapter number and Priority, when the first lookup
// asks for them. Each lookup runs InitData first, which does nothing once the index has entries.
void CityPveChapterConfig::InitData() const {
  if (!_allChapters.empty()) return;
  for (CityPveChapterConfigCell* chapter : Rows()) _allChapters[chapter->ChapterNumber] = chapter;
}

CityPveChapterConfigCell* CityPveChapterConfig::GetByChapterNum(int32_t chapter) const {
  InitData();
  return _allChapters.Get(chapter);
}

void CityPveMainConfig::InitData() const {
  if (!_allChapters.empty()) return;
  // The level's number is its Priority, so of two levels with the same one in a chapter the later
  // row stays. A level without a chapter row is skipped.
  for (CityPveMainConfigCell* level : Rows())
    if (const CityPveChapterConfigCell* chapter = level->Chapter2Cell())
      _allChapters[chapter->ChapterNumber][level->Priority] = level;
}

const CityPveMainConfig::Levels* CityPveMainConfig::GetChapterAllLevels(int32_t chapter) const {
  InitData();
  return _allChapters.Find(chapter);
}

CityPveMainConfigCell* CityPveMainConfig::GetByChapterAndLevel(int32_t chapter, int32_t level) const {
  const Levels* levels = GetChapterAllLevels(chapter);
  return levels ? levels->Get(level) : nullptr;
}
