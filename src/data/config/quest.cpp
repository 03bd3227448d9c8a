// Chapters, their tasks and their dialogs.
#include "data/config/quest.h"

#include "base/split.h"
#include "data/config/dialog.h"
#include "util/localization/localization.h"

// Fills in the text of a chapter task from the parts of Param between bars, lists the tasks of a
// chapter, and takes the lengths of its dialogs from the dialog table.
std::string ChapterQuestMainConfigCell::LocDesc() const {
  return Localization::Instance().GetWithMultyContents(LocDescriptionId, Split(Param, '|'));
}

std::vector<ChapterQuestMainConfigCell*> ChapterQuestMainConfig::GetChapterTasks(
    int32_t i_chapter_quest_group) const {
  return All([=](const ChapterQuestMainConfigCell& task) {
    return task.Chapter == i_chapter_quest_group && task.InUse();
  });
}

int32_t ChapterQuestGroupConfigCell::MaxUnlockStep() const {
  return static_cast<int32_t>(ConfigRefer::DialogMainConfig().GetDialogs(UnlockDialog).size());
}

int32_t ChapterQuestGroupConfigCell::MaxFinishStep() const {
  return static_cast<int32_t>(ConfigRefer::DialogMainConfig().GetDialogs(FinishDialog).size());
}

// The chapter number is compared with Priority, not with the id of the row.
ChapterQuestGroupConfigCell* ChapterQuestGroupConfig::GetChapter(int32_t chapter) const {
  return First([chapter](const ChapterQuestGroupConfigCell& row) { return row.Priority == chapter; });
}
