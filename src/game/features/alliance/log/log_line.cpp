// Shows a line of the log, and follows it.
#include "game/features/alliance/log/log_line.h"

#include "framework/core/n_logger.h"
#include "framework/core/time_utils.h"
#include "game/features/alliance/alliance_kit.h"
#include "game/features/alliance/log/log_types.h"
#include "game/features/alliance_economy/parameters.h"
#include "game/shell/goto_utils.h"

namespace {

/// Over the card, by LogColor.
constexpr engine::Color LineTints[] = {
    {1, 0.76f, 0.72f, 1}, {0.8f, 0.97f, 0.72f, 1}, {0.78f, 0.9f, 1, 1}, {0.85f, 0.85f, 0.85f, 1}};

// An entry without a place has no object here, and the tap then does nothing, leaving the log
// open. Otherwise dialogs and popups are closed before the map moves, and the log window, being a
// dialog, is among them.
void GoToLoggedPlace(const Json& place) {
  if (place.IsObject()) {
    UIManager::Instance().CloseAll(UIMediatorType::Dialog | UIMediatorType::Popup);
    GotoUtils::GotoMapLocation(Coordinate(place["k"].AsInt(), place["x"].AsInt(), place["y"].AsInt()));
  }
}

// Works by the id which the log window stores in the module when it opens, as a cell has no link
// to its window.
void CloseLogWindow() {
  UIManager::Instance().Close(ModuleRefer::AllianceLogModule().RuntimeId);
}

}  // namespace

REGISTER_PART(AllianceLogCell);

void AllianceLogCell::Describe(WindowDescription<Self>& cell) {
  Pane card = cell.Size(0, 84).CardRow(BIND(_background, "p_btn_slot")).OnClick(&Self::OnGotoBtnPressed);
  card.Image(BIND(logIcon, "p_icon_log_type")).Size(56, 56);
  Pane lines = card.Column().Spacing(0);
  lines.Text(BIND(logContent, "p_text_log_discription"));
  lines.Text(BIND(time, "p_text_log_time")).Small();
}

// A line of an unknown type keeps its row, but grey, without an icon, time or text. Each field is
// set in both cases, so nothing of an earlier line can remain in the cell.
void AllianceLogCell::OnFeed(const AllianceLogModule::AllianceLogPageData& line) {
  const AllianceLogCellData& entry = line.cellData;
  const auto* config = AllianceLogModule::GetConfigData(entry.type);
  if (!config) {
    NLogger::Error("Can't find alliance type: {0}", entry.type);
  }
  ShowOrHideSprite(logIcon, config ? config->logIcon : "");
  // LineTints is read by the number of the colour: BLUE is 2 and takes the third entry. A new
  // LogColor needs a tint at the same place.
  _background->SetColor(
      LineTints[static_cast<size_t>(config ? config->bgColor : AllianceLogModule::LogColor::GREY)]);
  time->SetText(config ? TimeUtils::UnixTimeStmapToLocalDateTime(entry.time) : "");
  logContent->SetText(config ? AllianceLogModule::TextOf(line, *config) : "");
}

// Types that no branch names, such as "leave" and "kick" among the members, do nothing when
// tapped.
void AllianceLogCell::OnGotoBtnPressed() {
  using namespace AllianceLogType;
  using enum AllianceLogModule::CategoryType;
  const auto [entry, category] = Item();  // this cell goes with the window
  // Refers to the type in the copy made above, so it doesn't depend on the cell.
  const auto isOneOf = [&type = entry.type](std::initializer_list<std::string_view> types) {
    return std::ranges::count(types, type) > 0;
  };
  // Battles and events go to the map whatever their type is; of the building lines only these
  // three do, so a moved building leads nowhere.
  if (category == CATEGORY_BATTLE || category == CATEGORY_EVENT ||
      (category == CATEGORY_BUILDING && isOneOf({BUILDING_COMPLETE, BUILDING_PLACE, BUILDING_DEMOLISH}))) {
    GoToLoggedPlace(entry.pos);
  } else if (category == CATEGORY_MEMBER && isOneOf({MEMBER_TITLE_UP, MEMBER_TITLE_DOWN, MEMBER_INVITE,
                                                     MEMBER_JOIN, MEMBER_LEADER_CHANGE, MEMBER_PERMIT})) {
    CloseLogWindow();
    Open<AllianceUIMediator>({.StartPage = AlliancePage::AllianceMember});
  } else if (category == CATEGORY_TECH &&
             isOneOf({TECH_MARK, TECH_RESEARCH_FINISH, TECH_RESEARCH_SPEEDUP, TECH_RESEARCH_START})) {
    CloseLogWindow();
    Open<AllianceTechUIMediator>();
  } else if (category == CATEGORY_STORE && isOneOf({STORE_BUY, STORE_SELL})) {
    CloseLogWindow();
    // Read from the copied entry, since the window is closed by now. Something bought opens the
    // honor page, something sold the other one.
    Open<AllianceStoreUIMediator>({.isHonorPage = entry.type == STORE_BUY});
  }
}
