// Dates in records, and the message for a field of the wrong kind.
#include "data/db/json_columns.h"

#include <chrono>
#include <cstdio>
#include <optional>
#include <stdexcept>

#include "base/format.h"

namespace JsonColumn {
namespace {

std::optional<Brimwork::DateTime> ToDate(const Json& value) {
  using namespace std::chrono;
  if (value.IsNumber()) {
    constexpr int64_t EndOfYear9999 = 253'402'300'799;
    // The default of -1 lies outside the accepted range, so it ends in nullopt like a negative
    // time.
    const int64_t time = value.AsLong(-1);
    return time >= 0 && time <= EndOfYear9999 ? std::optional(sys_seconds(seconds(time))) : std::nullopt;
  }
  // What the text leaves out stays 0. A date without a time therefore means midnight, while a
  // month or day of 0 fails date.ok() below, which is how text that is no date gets refused.
  int y = 0, h = 0, min = 0, s = 0;
  unsigned m = 0, d = 0;
  // %*1[T ] consumes one T or one space without storing it.
  std::sscanf(value.AsText().c_str(), "%4d-%2u-%2u%*1[T ]%2d:%2d:%2d", &y, &m, &d, &h, &min, &s);
  const year_month_day date{year(y), month(m), day(d)};
  if (!date.ok()) {
    return std::nullopt;
  }
  return sys_days(date) + hours(h) + minutes(min) + seconds(s);
}

}  // namespace

void RefuseField(std::string_view name, const Json& value) {
  // The cut at 100 characters keeps a large nested value from flooding the message.
  throw std::runtime_error(Format("{0} can't take the value {1}", name, value.Write().substr(0, 100)));
}

void ReadField(const Json& record, std::string_view name, Brimwork::DateTime& field) {
  const Json& value = record[name];
  if (value.IsNull()) {
    return;
  }
  const auto date = ToDate(value);
  if (!date) {
    RefuseField(name, value);
  }
  field = *date;
}

}  // namespace JsonColumn
