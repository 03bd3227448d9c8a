// The log of an alliance: the latest lines of each category.
#include "server/db/alliance_log.h"
#include "server/db/user_info.h"
#include "server/features/alliance/alliances.h"
#include "server/features/chat/chat.h"
#include "server/op/alliance.h"

namespace server {
namespace {

constexpr int64_t LinesPerPage = 20;

// The quota is counted per category, and one line goes before one is added: with a limit of 50 and
// 50 lines stored, 49 stay and the new one makes 50 again. Returns the stored row, so that callers
// can fill in its data and place afterwards.
db::AllianceLog& AddLine(Call& call, int64_t allianceId, LogCategory category, std::string_view type) {
  const auto lines = call.All<db::AllianceLog>(allianceId, static_cast<int64_t>(category));
  if (std::ssize(lines) >= WholeConstant("alliance_log_number")) {
    call.Remove(*lines.front());
  }
  return call.Add(db::AllianceLog{.alliance_id = allianceId,
                                  .category = static_cast<int64_t>(category),
                                  .line_id = call.NextId("alliance_log"),
                                  .type = std::string(type),
                                  .data = Json::Array(),
                                  .time = call.Now()});
}

}  // namespace

void WriteLog(Call& call, int64_t allianceId, LogCategory category, std::string_view type,
              std::initializer_list<Json> values, Json place) {
  // 0 stands for a player without an alliance, so callers needn't test for it themselves.
  if (allianceId == 0) {
    return;
  }
  db::AllianceLog& line = AddLine(call, allianceId, category, type);
  line.data = Json::Array(values);
  line.pos = std::move(place);
}

void LogMembers(Call& call, int64_t allianceId, std::string_view type, std::initializer_list<int64_t> uids) {
  db::AllianceLog& line = AddLine(call, allianceId, LogCategory::Member, type);
  for (const int64_t uid : uids) {
    line.data.Add(call.Get<db::UserInfo>(uid).name);
  }
}

// The order of `uids` matters, and the list mustn't be empty: the names are logged and sent in
// that order, and the notice carries the last uid, that of the member it is about. A kick passes
// the officer first and the kicked member last.
void TellOfMembers(Call& call, int64_t allianceId, const std::string& command, const std::string& type,
                   std::initializer_list<int64_t> uids) {
  LogMembers(call, allianceId, type, uids);
  Json names = Json::Array();
  for (const int64_t uid : uids) {
    names.Add(call.Get<db::UserInfo>(uid).name);
  }
  PostNotice(call, call.Get<db::Alliance>(allianceId).chat_channel, command,
             Json::Object({{"key", "alliance_log_member_" + type},
                           {"param", std::move(names)},
                           {"uid", *std::prev(uids.end())}}));
}

// The newest line comes first. A page without lines has no payload at all.
OPERATION(Alliance, GetLog) {
  RequireCount(in.page);
  const auto lines = call.All<db::AllianceLog>(RequireTitle(call, title::Vassal).alliance_id, in.category);
  Json page = Json::Array();
  // The index counts from the newest line. With 45 lines, page 3 takes 40 to 44, while page 4
  // would start at 60, beyond the end, and stays empty.
  for (int64_t i = (in.page - 1) * LinesPerPage; i < std::min(in.page * LinesPerPage, std::ssize(lines));
       ++i) {
    page.Add(ToJson(*lines.rbegin()[i]));
  }
  call.payload = page.Size() > 0 ? std::move(page) : Json();
}

}  // namespace server
