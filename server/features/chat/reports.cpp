// Reports are kept. One about a line also hides its writer's lines from the one who reports, for a while.
#include "server/features/chat/reports.h"

#include "server/db/player_report.h"
#include "server/db/user_info.h"
#include "server/op/player.h"
#include "server/rules/operation.h"

namespace server {
namespace {

const OnLoader loadHiddenPlayers(Loader::Branch, "Player:GetBlock");

}  // namespace

void FileReport(Call& call, int64_t uid, ReportKind kind, const std::string& content) {
  Require(uid != call.uid && call.Find<db::UserInfo>(uid), refusal::NotFound);
  // There is one row for each reporter, reported player and kind. A repeated report replaces the
  // content and the time, so the hiding period starts again.
  auto& report = call.Own<db::PlayerReport>(uid, static_cast<int64_t>(kind));
  report.content = content;
  report.time = call.Now();
}

OPERATION(Player, ReportChat) {
  FileReport(call, in.report_uid, ReportKind::Chat, in.content);
}

OPERATION(Player, ReportIcon) {
  // The icon is copied into the report, which thus still shows what was complained of after the
  // player has changed it.
  FileReport(call, in.report_uid, ReportKind::Portrait, call.Get<db::UserInfo>(in.report_uid).icon);
}

OPERATION(Player, GetBlock) {
  Json hidden = Json::Array();
  for (const db::PlayerReport* report : call.All<db::PlayerReport>(call.uid)) {
    // The end is worked out on each request and not stored. With a constant of 30, a line reported
    // at noon hides its writer until 12:30, and at 12:30 itself he is left out.
    const int64_t end = report->time + WholeConstant("inform_block_time") * Minute;
    if (static_cast<ReportKind>(report->kind) == ReportKind::Chat && end > call.Now()) {
      hidden.Add(Json::Object({{"uid", report->report_uid}, {"start_time", 0}, {"end_time", end}}));
    }
  }
  call.payload.Set("block", hidden);
}

}  // namespace server
