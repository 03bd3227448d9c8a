// Json values as texts.
#include <charconv>
#include <cmath>
#include <string>
#include <string_view>

#include "base/json.h"

namespace {

// Bytes from 0x20 up, apart from the quote and the backslash, pass through unchanged, so UTF-8
// sequences stay whole.
void WriteText(std::string_view text, std::string& out) {
  static constexpr char Digits[] = "0123456789abcdef";
  out += '"';
  for (const char c : text) {
    switch (c) {
      case '"':
        out += "\\\"";
        break;
      case '\\':
        out += "\\\\";
        break;
      case '\n':
        out += "\\n";
        break;
      case '\r':
        out += "\\r";
        break;
      case '\t':
        out += "\\t";
        break;
      default:
        // Where char is signed, bytes from 0x80 are negative; without the cast they would count as
        // control characters and be escaped.
        if (static_cast<unsigned char>(c) < 0x20) {
          out += "\\u00";
          out += Digits[c >> 4];
          out += Digits[c & 15];
        } else {
          out += c;
        }
    }
  }
  out += '"';
}

void WriteDouble(double value, std::string& out) {
  if (!std::isfinite(value)) {
    out += "null";  // JSON has no such numbers
    return;
  }
  char buffer[32];
  // Without a precision, to_chars gives the shortest digits that read back to the same double, at
  // most 24 characters, so the buffer suffices.
  const auto end = std::to_chars(buffer, buffer + sizeof buffer, value).ptr;
  const std::string_view text(buffer, static_cast<size_t>(end - buffer));
  out += text;
  // 5.0 comes out as "5" and would return as an integer, so it becomes "5.0"; "1e+30" already
  // reads as a double.
  if (text.find_first_of(".e") == std::string_view::npos) {
    out += ".0";  // it stays a double when it is read again
  }
}

/// `indent` below 0 writes everything on one line.
void WriteValue(const Json& json, int indent, std::string& out) {
  // A negative indent is handed down unchanged, which keeps newLine silent at every depth.
  const int inner = indent < 0 ? indent : indent + 2;
  const auto newLine = [&out](int spaces) {
    if (spaces >= 0) {
      out += '\n';
      out.append(static_cast<size_t>(spaces), ' ');
    }
  };
  switch (json.GetType()) {
    case Json::Type::Null:
      out += "null";
      break;
    case Json::Type::Bool:
      out += json.AsBool() ? "true" : "false";
      break;
    case Json::Type::Integer:
      out += std::to_string(json.AsLong());
      break;
    case Json::Type::Double:
      WriteDouble(json.AsDouble(), out);
      break;
    case Json::Type::Text:
      WriteText(json.Text(), out);
      break;
    case Json::Type::Array: {
      out += '[';
      bool isFirst = true;
      for (const Json& item : json.Items()) {
        out += isFirst ? "" : ",";
        isFirst = false;
        newLine(inner);
        WriteValue(item, inner, out);
      }
      // The closing bracket lines up with the line that opened the array; an empty array stays
      // "[]" even in pretty form.
      if (!isFirst) {
        newLine(indent);
      }
      out += ']';
      break;
    }
    case Json::Type::Object: {
      out += '{';
      bool isFirst = true;
      for (const Json::Member& member : json.Members()) {
        out += isFirst ? "" : ",";
        isFirst = false;
        newLine(inner);
        // Keys need the same quoting and escaping as text values.
        WriteText(member.Key(), out);
        out += indent < 0 ? ":" : ": ";
        WriteValue(member.value, inner, out);
      }
      if (!isFirst) {
        newLine(indent);
      }
      out += '}';
      break;
    }
  }
}

}  // namespace

std::string Json::Write() const {
  std::string out;
  WriteValue(*this, -1, out);
  return out;
}

std::string Json::WritePretty() const {
  std::string out;
  // Indent 0 puts the outermost brackets at the left margin and their content two spaces in.
  WriteValue(*this, 0, out);
  out += '\n';
  return out;
}
