// Lines of dialogs; the window and button of a goto row.
#include "data/config/dialog.h"

#include "base/split.h"
#include "data/config/lookups.h"

// Splits the Param of a goto row into window and button, and orders the lines of a dialog. Either
// getter fills both names through Init when its own is still empty, while GetDialog sorts the
// group's lines anew on each call.
void GotoConfigCell::Init() const {
  const std::vector<std::string> parts = Split(Param, '|');
  // With fewer than two parts both names stay empty; parts after the second are ignored.
  if (parts.size() < 2) return;
  _mediatorName = parts[0];
  _buttonName = parts[1];
}

const std::string& GotoConfigCell::MediatorName() const {
  if (_mediatorName.empty()) Init();
  return _mediatorName;
}

const std::string& GotoConfigCell::ButtonName() const {
  if (_buttonName.empty()) Init();
  return _buttonName;
}

std::string DialogMainConfigCell::GetMotion() const {
  return Motion == Glad ? "Glad" : Motion == Sad ? "Sad" : Motion == Angry ? "Angry" : "Idle";
}

std::vector<DialogMainConfigCell*> DialogMainConfig::GetDialogs(int32_t i_dialog_group) const {
  return All([=](const DialogMainConfigCell& line) { return line.Group == i_dialog_group; });
}

DialogMainConfigCell* DialogMainConfig::GetDialog(int32_t i_dialog_group, int32_t step) const {
  const auto lines = SortedBy(GetDialogs(i_dialog_group), &Row::Priority);
  // Steps count from 1 along the sorted lines, whatever numbers Priority holds: step 1 gives
  // lines[0], and with three lines steps 0 and 4 give null.
  return step >= 1 && step <= std::ssize(lines) ? lines[static_cast<size_t>(step) - 1] : nullptr;
}
