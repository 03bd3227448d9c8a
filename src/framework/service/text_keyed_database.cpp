// Time stamps of columns that are known by name only.
#include "framework/service/text_keyed_database.h"

namespace Brimwork {

int64_t BaseDatabaseCell::GetPropertyUpdateTimeStamp(std::string_view name) const {
  const auto stamp = _stampsByName.find(name);
  // 0 stands for never stamped, so such a column is fresh at any time from 0 on.
  return stamp == _stampsByName.end() ? 0 : stamp->second;
}

void BaseDatabaseCell::SetPropertyUpdateTimeStamp(std::string_view name, int64_t stamp) {
  _stampsByName.insert_or_assign(std::string(name), stamp);
}

// A stamp equal to time still counts as fresh. With stamps a=10 and b=20, data for both at 15
// moves a to 15, leaves b at 20 and returns false.
bool BaseDatabaseCell::StampColumns(const Json& data, int64_t time) {
  bool areAllFresh = true;
  for (const Json::Member& member : data.Members()) {
    if (GetPropertyUpdateTimeStamp(member.Key()) > time) {
      areAllFresh = false;
    } else {
      SetPropertyUpdateTimeStamp(member.Key(), time);
    }
  }
  return areAllFresh;
}

const RowLayout& BaseDatabaseCell::Layout() const {
  static constexpr RowLayout NoColumns{};
  return NoColumns;
}

}  // namespace Brimwork
