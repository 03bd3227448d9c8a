// The only file that knows the JSON library: its event parser feeds ours.
//
// Callers use ParseJson of json.h. A reader of many megabytes includes this instead and pays some seconds of
// compiling for a parser that calls its final class directly.
#pragma once

#include <boost/json/basic_parser_impl.hpp>
#include <charconv>
#include <limits>
#include <string>
#include <string_view>

namespace JsonParser {

using boost::json::error_code;
using boost::json::string_view;

constexpr size_t MaxDepth = 256;

/// Adapts the library's calls: joins texts that come in parts and reads doubles to the bit.
template <class Events>
struct Handler {
  static constexpr size_t max_object_size = std::numeric_limits<size_t>::max();
  static constexpr size_t max_array_size = max_object_size;
  static constexpr size_t max_key_size = max_object_size;
  static constexpr size_t max_string_size = max_object_size;

  Events& events;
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
    return part.empty() ? std::string_view(last.data(), last.size()) : Joined(last);
  }
  [[gnu::noinline]] std::string_view Joined(string_view last) {
    return part.append(last.data(), last.size());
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
  [[gnu::always_inline]] bool on_string(string_view text, size_t, error_code& error) {
    const bool isAccepted = events.OnText(Whole(text));
    part.clear();
    return Tell(isAccepted, error);
  }
  bool on_key_part(string_view text, size_t size, error_code& error) {
    return on_string_part(text, size, error);
  }
  [[gnu::always_inline]] bool on_key(string_view text, size_t, error_code& error) {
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

/// "line 3, column 14"
std::string Place(std::string_view text, size_t offset);

/// As ParseJson.
template <class Events>
bool Parse(std::string_view text, Events& events, std::string* problem) {
  const size_t mark = text.starts_with("\xEF\xBB\xBF") ? 3 : 0;
  boost::json::parse_options options;
  options.max_depth = MaxDepth;
  boost::json::basic_parser<Handler<Events>> parser(options, Handler<Events>{events, {}});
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

}  // namespace JsonParser
