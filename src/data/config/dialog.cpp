#include "data/config/dialog.h"

#include "base/split.h"

std::string GotoConfigCell::Half(int place) const {
  const std::vector<std::string> parts = Split(Param, '|');
  return parts.size() > 1 ? parts[static_cast<size_t>(place)] : "";
}

std::string DialogMainConfigCell::GetMotion() const {
  return Motion == Glad ? "Glad" : Motion == Sad ? "Sad" : Motion == Angry ? "Angry" : "Idle";
}

std::vector<DialogMainConfigCell*> DialogMainConfig::GetDialogs(int32_t i_dialog_group) const {
  return All([=](const DialogMainConfigCell& line) { return line.Group == i_dialog_group; });
}

DialogMainConfigCell* DialogMainConfig::GetDialog(int32_t i_dialog_group, int32_t step) const {
  auto lines = GetDialogs(i_dialog_group);
  if (step < 1 || step > static_cast<int32_t>(lines.size())) return nullptr;
  std::ranges::stable_sort(lines, {}, &DialogMainConfigCell::Priority);
  return lines[static_cast<size_t>(step) - 1];
}
