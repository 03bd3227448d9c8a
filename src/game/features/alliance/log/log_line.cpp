// Shows a line of the log, and follows it.
#include "game/features/alliance/log/log_line.h"

#include "framework/core/n_logger.h"
#include "framework/core/time_utils.h"
#include "game/features/alliance/alliance_kit.h"
#include "game/features/alliance_economy/parameters.h"
#include "game/shell/goto_utils.h"

namespace {

/// Over the card, by LogColor.
constexpr engine::Color kLineTints[] = {
    {1, 0.76f, 0.72f, 1}, {0.8f, 0.97f, 0.72f, 1}, {0.78f, 0.9f, 1, 1}, {0.85f, 0.85f, 0.85f, 1}};

void GoToLoggedPlace(const Json& place) {
  if (place.IsObject()) {
    UIManager::Instance().CloseAll(UIMediatorType::Dialog | UIMediatorType::Popup);
    GotoUtils::GotoMapLocation(Coordinate(place["k"].AsInt(), place["x"].AsInt(), place["y"].AsInt()));
  }
}

void CloseLogWindow() {
  UIManager::Instance().Close(ModuleRefer::AllianceLogModule().RuntimeId);
}

}  // namespace

REGISTER_PART(AllianceLogCell);

void AllianceLogCell::Describe(WindowDescription<Self>& cell) {
  Pane card = cell.Size(0, 84).CardRow(BIND(_background, "p_btn_slot")).OnClick(&Self::OnGotoBtnPressed);
  card.Image(BIND(_logIcon, "p_icon_log_type")).Size(56, 56);
  Pane lines = card.Column().Spacing(0);
  lines.Text(BIND(_logContent, "p_text_log_discription"));
  lines.Text(BIND(_time, "p_text_log_time")).Small();
}

void AllianceLogCell::OnFeed(const AllianceLogModule::AllianceLogPageData& line) {
  const auto* config = AllianceLogModule::GetConfigData(line.type);
  if (!config) {
    NLogger::Error("Can't find alliance type: {0}", line.type);
  }
  ShowOrHideSprite(_logIcon, config ? config->logIcon : "");
  _background->SetColor(
      kLineTints[static_cast<size_t>(config ? config->bgColor : AllianceLogModule::LogColor::GREY)]);
  _time->SetText(config ? TimeUtils::UnixTimeStmapToLocalDateTime(line.time) : "");
  _logContent->SetText(config ? AllianceLogModule::TextOf(line, *config) : "");
}

void AllianceLogCell::OnGotoBtnPressed() {
  using enum AllianceLogModule::CategoryType;
  const auto line = Item();  // this cell goes with the window
  const auto is = [&line](AllianceLogModule::CategoryType category,
                          std::initializer_list<std::string_view> types) {
    return line.category == category && std::ranges::count(types, line.type) > 0;
  };
  if (line.category == CATEGORY_BATTLE || line.category == CATEGORY_EVENT ||
      is(CATEGORY_BUILDING, {"building_complete", "building_place", "building_destroy"})) {
    GoToLoggedPlace(line.pos);
  } else if (is(CATEGORY_MEMBER, {"title_up", "title_down", "invite", "join", "leader_change", "permit"})) {
    CloseLogWindow();
    Open<AllianceUIMediator>({.StartPage = AlliancePage::AllianceMember});
  } else if (is(CATEGORY_TECH, {"mark", "research_finish", "research_speedup", "research_start"})) {
    CloseLogWindow();
    Open<AllianceTechUIMediator>();
  } else if (is(CATEGORY_STORE, {"store_buy", "store_sell"})) {
    CloseLogWindow();
    Open<AllianceStoreUIMediator>({.isHonorPage = line.type == "store_buy"});
  }
}
