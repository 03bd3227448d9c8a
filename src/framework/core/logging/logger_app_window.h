// LoggerAppWindow: the developers' console inside the running game. It keeps every line by channel and draws
// itself among the tools.
#pragma once

#include <string>
#include <utility>
#include <vector>

#include "engine/gui/gui_skin.h"
#include "engine/math/vector.h"
#include "engine/rect.h"
#include "framework/core/logging/logger_handler.h"

namespace Brimwork {

class LoggerAppWindow : public ILogger {
 public:
  void Log(const LogInfo& logInfo) override;
  /// Draws the whole window once; only inside engine::ToolGui::Draw().
  void ShowGUI();
  void Clear();
  void ClearSelectedMessage() { _selectedLogIndex = -1; }

  /// The channels on the current page; the buttons lead to the others.
  std::vector<std::string> ShownChannels();
  void TurnPage(int by);

 private:
  using Lines = std::vector<LogInfo>;

  Lines* Find(const std::string& channel);
  Lines& ListOf(const std::string& channel);
  bool IsShown(LogSeverity severity) const;
  void LoadSkin();
  const std::shared_ptr<engine::Sprite>& IconOf(LogSeverity severity) const;
  void ShowToolbar();
  void ShowChannels();
  void ShowLines(const Lines& lines);
  void ShowDetails(const Lines& lines);
  void Drag();

  std::shared_ptr<engine::GuiSkin> _customSkin;
  engine::ToolGui::Options _logLineStyle1;
  engine::ToolGui::Options _logLineStyle2;
  engine::ToolGui::Options _selectedLogLineStyle;
  engine::ToolGui::Options _toolbarStyle;
  std::shared_ptr<engine::Sprite> _smallMessageIcon;
  std::shared_ptr<engine::Sprite> _smallWarningIcon;
  std::shared_ptr<engine::Sprite> _smallErrorIcon;

  std::vector<std::pair<std::string, Lines>> _channelLogListDict;  // in the order in which channels appeared
  int _numErrors = 0;
  int _numWarnings = 0;
  int _numMessages = 0;
  bool _showErrors = true;
  bool _showWarnings = true;
  bool _showMessages = true;
  int _selectedLogIndex = -1;
  std::string _currentChannel;
  int _currentChannelIndex = 0;
  engine::Vector2 _logListScrollPosition{0};
  engine::Vector2 _logDetailScrollPosition{0};
  engine::Rect _logListScrollViewRect;
  engine::Rect _logDetailScrollViewRect;
};

}  // namespace Brimwork
