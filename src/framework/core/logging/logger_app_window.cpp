// Draws the console: toolbar, channels, lines, and the details of one line.
#include "framework/core/logging/logger_app_window.h"

#include <algorithm>

#include "engine/assets/find_asset.h"
#include "engine/input/input.h"
#include "engine/render/sprite.h"
#include "engine/screen.h"

namespace Brimwork {

namespace ToolGui = engine::ToolGui;

namespace {

// Sorts log lines into lists by channel and draws the console from them anew in each pass. A line
// is stored twice, under "All" and under its own channel, while the counters run over all channels
// together. ShowGUI depends on its order: ShowChannels settles which channel is current before
// that channel's lines are looked up, and Drag works with the rectangles that the previous pass
// has left. The selected line is an index into the current channel's list, so changing the channel
// or a filter clears it.
constexpr float BUTTON_HEIGHT = 35;
constexpr int SHOW_CHANNEL_MAX_COUNT = 5;
constexpr int MAX_DISPLAY_LOGS = 200;
constexpr const char* NO_CHANNEL = "No Channel";
constexpr const char* ALL_CHANNEL = "All";

}  // namespace

LoggerAppWindow::Lines* LoggerAppWindow::Find(const std::string& channel) {
  const auto found = std::find_if(_channelLogListDict.begin(), _channelLogListDict.end(),
                                  [&channel](const auto& entry) { return entry.first == channel; });
  return found == _channelLogListDict.end() ? nullptr : &found->second;
}

// New channels are appended, so they stay in the order of their first line, and the pages of
// ShownChannels count on that order.
LoggerAppWindow::Lines& LoggerAppWindow::ListOf(const std::string& channel) {
  if (Lines* lines = Find(channel)) {
    return *lines;
  }
  return _channelLogListDict.emplace_back(channel, Lines()).second;
}

void LoggerAppWindow::Log(const LogInfo& logInfo) {
  // Filled first, which makes "All" the first channel after a start or a Clear.
  ListOf(ALL_CHANNEL).push_back(logInfo);
  // The conditional picks the counter itself, not its value, so the increment reaches the member.
  ++(logInfo.Severity >= LogSeverity::Error     ? _numErrors
     : logInfo.Severity == LogSeverity::Warning ? _numWarnings
                                                : _numMessages);
  const std::string channel = logInfo.Channel();
  ListOf(channel.empty() ? NO_CHANNEL : channel).push_back(logInfo);
}

void LoggerAppWindow::Clear() {
  _channelLogListDict.clear();
  _numErrors = _numWarnings = _numMessages = 0;
  // With no current channel, ShownChannels picks the first one shown in the same pass.
  _currentChannel.clear();
  _currentChannelIndex = 0;
}

bool LoggerAppWindow::IsShown(LogSeverity severity) const {
  // Anything above Error counts as an error and anything below Warning as a message. Log and
  // IconOf divide the severities in the same way and have to be changed together with this.
  return severity >= LogSeverity::Error     ? _showErrors
         : severity == LogSeverity::Warning ? _showWarnings
                                            : _showMessages;
}

const std::shared_ptr<engine::Sprite>& LoggerAppWindow::IconOf(LogSeverity severity) const {
  return severity >= LogSeverity::Error     ? _smallErrorIcon
         : severity == LogSeverity::Warning ? _smallWarningIcon
                                            : _smallMessageIcon;
}

void LoggerAppWindow::LoadSkin() {
  _customSkin = engine::FindAsset<engine::GuiSkin>("BWConsoleSkin");
  // Without a skin the console is drawn with its present styles, and ShowGUI tries again in the
  // next pass.
  if (!_customSkin) {
    return;
  }
  // The styles are told apart by position alone, so a skin with any other number of them is not
  // used for styles; its icons are still loaded.
  if (const auto& styles = _customSkin->customStyles; styles.size() == 4) {
    _logLineStyle1 = styles[0];
    _logLineStyle2 = styles[1];
    _selectedLogLineStyle = styles[2];
    _toolbarStyle = styles[3];
  }
  _smallMessageIcon = engine::FindAsset<engine::Sprite>("MessageIcon");
  _smallWarningIcon = engine::FindAsset<engine::Sprite>("WarningIcon");
  _smallErrorIcon = engine::FindAsset<engine::Sprite>("ErrorIcon");
}

std::vector<std::string> LoggerAppWindow::ShownChannels() {
  const int count = static_cast<int>(_channelLogListDict.size());
  int start = _currentChannelIndex * SHOW_CHANNEL_MAX_COUNT;
  const int end = std::min(start + SHOW_CHANNEL_MAX_COUNT, count);
  // A last page that is not full is moved back to show five names: with 12 channels, page 2 would
  // start at 10 and end at 12, so it starts at 7 instead.
  if (end - start < SHOW_CHANNEL_MAX_COUNT && start >= 1) {
    start = std::max(0, end - SHOW_CHANNEL_MAX_COUNT);
  }
  std::vector<std::string> names;
  for (int i = start; i < end; ++i) {
    names.push_back(_channelLogListDict[static_cast<size_t>(i)].first);
  }
  // Before the first line there are no lists at all; these names only fill the row, and Find
  // returns null for them.
  if (names.empty()) {
    names = {ALL_CHANNEL, NO_CHANNEL};
  }
  if (Find(_currentChannel) == nullptr) {
    _currentChannel = names.front();
  }
  return names;
}

void LoggerAppWindow::TurnPage(int by) {
  // The highest page index, counted from 0: 12 channels give 2.
  const int pages = static_cast<int>(_channelLogListDict.size()) / SHOW_CHANNEL_MAX_COUNT;
  _currentChannelIndex = std::clamp(_currentChannelIndex + by, 0, pages);
}

void LoggerAppWindow::ShowGUI() {
  if (!_customSkin) {
    LoadSkin();
  }
  Drag();
  const ToolGui::Column window({.expandHeight = true});
  ShowToolbar();
  ShowChannels();
  if (const Lines* lines = Find(_currentChannel)) {
    ShowLines(*lines);
    // ShowDetails needs at least one line to select.
    if (!lines->empty()) {
      ShowDetails(*lines);
    }
  }
}

void LoggerAppWindow::ShowToolbar() {
  const ToolGui::Row row;
  if (ToolGui::Button("Clear", {.height = BUTTON_HEIGHT})) {
    Clear();
  }
  ToolGui::FlexibleSpace();
  const auto filter = [this](bool& isShown, LogSeverity severity, int count) {
    ToolGui::Options style = _toolbarStyle;
    style.height = BUTTON_HEIGHT;
    style.icon = IconOf(severity);
    // Toggle gets the old value, and the exchange stores the new one while handing back the old
    // for the comparison. A changed filter may hide the selected line, so the selection is
    // cleared.
    if (const bool before = std::exchange(isShown, ToolGui::Toggle(isShown, std::to_string(count), style));
        isShown != before) {
      ClearSelectedMessage();
    }
  };
  filter(_showMessages, LogSeverity::Message, _numMessages);
  filter(_showWarnings, LogSeverity::Warning, _numWarnings);
  filter(_showErrors, LogSeverity::Error, _numErrors);
}

void LoggerAppWindow::ShowChannels() {
  const std::vector<std::string> names = ShownChannels();
  const int count = static_cast<int>(_channelLogListDict.size());
  const ToolGui::Row row;
  const auto marked = std::find(names.begin(), names.end(), _currentChannel);
  // The current channel may be on another page; -1 then marks none of the names.
  const int selected = marked == names.end() ? -1 : static_cast<int>(marked - names.begin());
  // Five names leave 90 pixels free, room for the two buttons of 35 each.
  const float margin = names.size() < SHOW_CHANNEL_MAX_COUNT ? 30 : 90;
  const int chosen = ToolGui::SelectionGrid(
      selected, names, SHOW_CHANNEL_MAX_COUNT,
      {.width = static_cast<float>(engine::Screen::Width()) - margin, .height = BUTTON_HEIGHT});
  const ToolGui::Options square{.width = BUTTON_HEIGHT, .height = BUTTON_HEIGHT};
  if (count > SHOW_CHANNEL_MAX_COUNT) {
    if (ToolGui::Button("<<", square)) {
      TurnPage(-1);
    }
    // Missing on the last page that has names of its own: with 10 channels, page 1 already reaches
    // the end, since 2 * 5 is not below 10.
    if ((_currentChannelIndex + 1) * SHOW_CHANNEL_MAX_COUNT < count && ToolGui::Button(">>", square)) {
      TurnPage(1);
    }
  }
  // The index belongs to the names drawn above, so it stays right even if a button has just turned
  // the page.
  if (chosen != selected && chosen >= 0) {
    _currentChannel = names[static_cast<size_t>(chosen)];
    ClearSelectedMessage();
  }
}

void LoggerAppWindow::ShowLines(const Lines& lines) {
  {
    const ToolGui::Scroll view(_logListScrollPosition,
                               {.minHeight = 100, .maxHeight = 1000, .expandHeight = true});
    const int count = static_cast<int>(lines.size());
    // Only the newest 200 lines are drawn; with 250 the loop starts at 50. The index still counts
    // from the list's start, so selection and stripes stay with their line when new ones arrive.
    for (int i = std::max(0, count - MAX_DISPLAY_LOGS); i < count; ++i) {
      const LogInfo& line = lines[static_cast<size_t>(i)];
      if (!IsShown(line.Severity)) {
        continue;
      }
      std::string text = line.MessageWithoutChannel();
      // Keeps each entry to a single row; the details show the line breaks.
      std::replace(text.begin(), text.end(), '\n', ' ');
      ToolGui::Options style = i == _selectedLogIndex ? _selectedLogLineStyle
                               : i % 2 == 0           ? _logLineStyle1
                                                      : _logLineStyle2;
      style.icon = IconOf(line.Severity);
      style.richText = true;
      if (ToolGui::Button(text, style)) {
        _selectedLogIndex = i;
      }
    }
  }
  // Read after the scroll view has closed, so that the rectangle is that of the view and not of
  // its last row.
  _logListScrollViewRect = ToolGui::LastRect();
}

void LoggerAppWindow::ShowDetails(const Lines& lines) {
  // The index may come from a longer list: 40 in a channel of 12 lines becomes 11. An empty list
  // would leave the clamp without a valid range, so the caller rules it out.
  _selectedLogIndex = std::clamp(_selectedLogIndex, 0, static_cast<int>(lines.size()) - 1);
  const LogInfo& line = lines[static_cast<size_t>(_selectedLogIndex)];
  {
    const ToolGui::Scroll view(_logDetailScrollPosition, {.height = 150});
    ToolGui::Label(
        line.MessageWithoutChannel() + "\n" + line.EngineCallStack,
        {.width = static_cast<float>(engine::Screen::Width()), .richText = true, .wrapText = true});
  }
  _logDetailScrollViewRect = ToolGui::LastRect();
}

/// Moves the view under the finger with it.
void LoggerAppWindow::Drag() {
  const auto touches = engine::Input::Touches();
  if (touches.empty() || !touches.front().IsDown()) {
    return;
  }
  const engine::Touch& touch = touches.front();
  // Touches count y from the bottom and the rectangles from the top: at a height of 1080, a touch
  // at 200 lies at 880.
  const engine::Vector2 fromTop(touch.position.x,
                                static_cast<float>(engine::Screen::Height()) - touch.position.y);
  const float share = touch.delta.y / 2;  // the window is drawn in two passes
  if (_logListScrollViewRect.Contains(fromTop)) {
    _logListScrollPosition.y += share;
  }
  if (_logDetailScrollViewRect.Contains(fromTop)) {
    _logDetailScrollPosition.y += share;
  }
}

}  // namespace Brimwork
