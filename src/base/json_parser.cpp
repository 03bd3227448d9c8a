// The only file that knows the JSON library: its event parser feeds ours.
#include <algorithm>
#include <boost/json/basic_parser_impl.hpp>
#include <charconv>
#include <vector>

#include "base/json.h"

namespace {

using boost::json::error_code;
using boost::json::string_view;

constexpr size_t MaxDepth = 256;

/// Adapts the library's calls: joins texts that come in parts and reads doubles to the bit.
struct Handler {
  static constexpr size_t max_object_size = std::numeric_limits<size_t>::max();
  static constexpr size_t max_array_size = max_object_size;
  static constexpr size_t max_key_size = max_object_size;
  static constexpr size_t max_string_size = max_object_size;

  JsonEvents& events;
  std::string part;
  bool isRefused = false;

  bool Tell(bool isAccepted, error_code& error) {
    if (!isAccepted) {
      isRefused = true;
      error = boost::json::error::syntax;
    }
    return isAccepted;
  }

  /// The whole text, given its last part.
  std::string_view Whole(string_view last) {
    if (part.empty()) {
      return {last.data(), last.size()};
    }
    part.append(last.data(), last.size());
    return part;
  }

  bool on_document_begin(error_code&) { return true; }
  bool on_document_end(error_code&) { return true; }
  bool on_array_begin(error_code& error) { return Tell(events.OnArrayBegin(), error); }
  bool on_array_end(size_t, error_code& error) { return Tell(events.OnArrayEnd(), error); }
  bool on_object_begin(error_code& error) { return Tell(events.OnObjectBegin(), error); }
  bool on_object_end(size_t, error_code& error) { return Tell(events.OnObjectEnd(), error); }
  bool on_string_part(string_view text, size_t, error_code&) {
    part.append(text.data(), text.size());
    return true;
  }
  bool on_string(string_view text, size_t, error_code& error) {
    const bool isAccepted = events.OnText(Whole(text));
    part.clear();
    return Tell(isAccepted, error);
  }
  bool on_key_part(string_view text, size_t size, error_code& error) { return on_string_part(text, size, error); }
  bool on_key(string_view text, size_t, error_code& error) {
    const bool isAccepted = events.OnKey(Whole(text));
    part.clear();
    return Tell(isAccepted, error);
  }
  bool on_number_part(string_view text, error_code& error) { return on_string_part(text, 0, error); }
  bool on_int64(int64_t value, string_view, error_code& error) {
    part.clear();
    return Tell(events.OnInteger(value), error);
  }
  bool on_uint64(uint64_t value, string_view, error_code& error) {
    part.clear();
    return Tell(events.OnDouble(static_cast<double>(value)), error);  // past every column of integers
  }
  bool on_double(double value, string_view text, error_code& error) {
    const std::string_view whole = Whole(text);
    std::from_chars(whole.data(), whole.data() + whole.size(), value);  // the parser rounds long ones wrongly
    part.clear();
    return Tell(events.OnDouble(value), error);
  }
  bool on_bool(bool value, error_code& error) { return Tell(events.OnBool(value), error); }
  bool on_null(error_code& error) { return Tell(events.OnNull(), error); }
  bool on_comment_part(string_view, error_code&) { return true; }
  bool on_comment(string_view, error_code&) { return true; }
};

std::string Place(std::string_view text, size_t offset) {
  const std::string_view before = text.substr(0, offset);
  const size_t lastLine = before.rfind('\n');
  return "line " + std::to_string(std::count(before.begin(), before.end(), '\n') + 1) + ", column " +
         std::to_string(lastLine == std::string_view::npos ? offset + 1 : offset - lastLine);
}

/// Builds values from events.
class Builder : public JsonEvents {
 public:
  Json root;

  bool OnObjectBegin() override { return Open(Json::Object()); }
  bool OnObjectEnd() override { return Close(); }
  bool OnArrayBegin() override { return Open(Json::Array()); }
  bool OnArrayEnd() override { return Close(); }
  bool OnKey(std::string_view key) override {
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
  bool Close() {
    Json value = std::move(_open.back().value);
    _open.pop_back();
    return Put(std::move(value));
  }

  std::vector<Level> _open;
};

}  // namespace

bool ParseJson(std::string_view text, JsonEvents& events, std::string* problem) {
  const size_t mark = text.starts_with("\xEF\xBB\xBF") ? 3 : 0;
  boost::json::parse_options options;
  options.max_depth = MaxDepth;
  boost::json::basic_parser<Handler> parser(options, Handler{events, {}});
  error_code error;
  const size_t read = mark + parser.write_some(false, text.data() + mark, text.size() - mark, error);
  if (!error && read < text.size()) {
    error = boost::json::error::extra_data;
  }
  if (!error) {
    return true;
  }
  if (problem != nullptr) {
    *problem = Place(text, read) + ": " + (parser.handler().isRefused ? events.Problem() : error.message());
  }
  return false;
}

Json Json::Parse(std::string_view text, std::string* problem) {
  Builder builder;
  return ParseJson(text, builder, problem) ? std::move(builder.root) : Json();
}
