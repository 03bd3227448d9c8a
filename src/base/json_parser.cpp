// The parser for any reader of events, and the reader that builds Json values.
#include "base/json_parser.h"

#include <algorithm>
#include <vector>

#include "base/json.h"

namespace {

/// Builds values from events.
class Builder : public JsonEvents {
 public:
  // Stays Null until a value arrives with no container open: a lone scalar, or the outermost
  // container when it closes.
  Json root;

  bool OnObjectBegin() override { return Open(Json::Object()); }
  bool OnObjectEnd() override { return Close(); }
  bool OnArrayBegin() override { return Open(Json::Array()); }
  bool OnArrayEnd() override { return Close(); }
  bool OnKey(std::string_view key) override {
    // The key waits in its own level until its value is complete, so the keys of a nested object
    // can't overwrite it.
    _open.back().key.assign(key);
    return true;
  }
  bool OnText(std::string_view text) override { return Put(Json(text)); }
  bool OnInteger(int64_t value) override { return Put(Json(value)); }
  bool OnDouble(double value) override { return Put(Json(value)); }
  bool OnBool(bool value) override { return Put(Json(value)); }
  bool OnNull() override { return Put(Json()); }

 private:
  struct Level {
    Json value;
    std::string key;
  };

  bool Put(Json value) {
    if (_open.empty()) {
      root = std::move(value);
    } else if (_open.back().value.IsArray()) {
      _open.back().value.Add(std::move(value));
    } else {
      _open.back().value.Set(_open.back().key, std::move(value));
    }
    return true;
  }
  bool Open(Json value) {
    _open.push_back({std::move(value), {}});
    return true;
  }
  // The finished value is moved out before its level is popped, which makes the parent the last
  // level for Put. In {"a":[1]} the array closes, then is set under "a".
  bool Close() {
    Json value = std::move(_open.back().value);
    _open.pop_back();
    return Put(std::move(value));
  }

  std::vector<Level> _open;
};

}  // namespace

std::string JsonParser::Place(std::string_view text, size_t offset) {
  const std::string_view before = text.substr(0, offset);
  const size_t lastLine = before.rfind('\n');
  return "line " + std::to_string(std::count(before.begin(), before.end(), '\n') + 1) + ", column " +
         std::to_string(lastLine == std::string_view::npos ? offset + 1 : offset - lastLine);
}

bool ParseJson(std::string_view text, JsonEvents& events, std::string* problem) {
  return JsonParser::Parse(text, events, problem);
}

Json Json::Parse(std::string_view text, std::string* problem) {
  Builder builder;
  // A failed parse drops whatever the builder holds, even a complete root followed by extra text.
  return ParseJson(text, builder, problem) ? std::move(builder.root) : Json();
}
