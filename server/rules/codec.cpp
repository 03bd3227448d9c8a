// Reads and writes plain values, and structs by their layouts.
#include "server/rules/codec.h"

#include <stdexcept>

#include "base/parse_number.h"

namespace server {

// Stops at the first member that doesn't fit. Those before it have already been written, so after
// a failure the object is partly filled and shouldn't be used. The object must be of the struct
// that this layout describes, since members are found by their offsets alone.
std::string_view Layout::Read(const Json& json, void* object) const {
  for (const Field& field : fields) {
    const Json& value = json[field.name];
    if (!value.IsNull() && !field.codec->read(value, static_cast<char*>(object) + field.offset)) {
      return field.name;
    }
  }
  return {};
}

Json Layout::Write(const void* object) const {
  Json json = Json::Object();
  for (const Field& field : fields) {
    json.Set(field.name, field.codec->write(static_cast<const char*>(object) + field.offset));
  }
  return json;
}

namespace codec {

// The value is assigned before the type is checked, so it is overwritten even when the result is
// false.
bool Read(const Json& json, int64_t& value) {
  value = json.AsLong();
  return json.IsInteger();
}

bool Read(const Json& json, double& value) {
  value = json.AsDouble();
  return json.IsNumber();
}

bool Read(const Json& json, bool& value) {
  value = json.AsBool();
  return json.IsBool();
}

bool Read(const Json& json, std::string& value) {
  value = json.Text();
  return json.IsText();
}

bool Read(const Json& json, Json& value) {
  value = json;
  return true;
}

bool Read(const Json& json, Amounts& value) {
  // The explicit type arguments select the map template. A plain call would choose this very
  // overload again and recurse without end; the same goes for Write below.
  return Read<int64_t, int64_t>(json, value);
}

Json Write(const Amounts& value) {
  return Write<int64_t, int64_t>(value);
}

// Text that isn't a number gives key 0 and false, which makes the map's Read stop.
bool ReadKey(std::string_view text, int64_t& key) {
  const auto number = ToLong(text);
  key = number.value_or(0);
  return number.has_value();
}

bool ReadKey(std::string_view text, std::string& key) {
  key = text;
  return true;
}

std::string KeyText(int64_t key) {
  return std::to_string(key);
}

std::string KeyText(const std::string& key) {
  return key;
}

void Misfit(const Json& json) {
  throw std::logic_error("this doesn't fit its schema: " + json.Write());
}

}  // namespace codec
}  // namespace server
