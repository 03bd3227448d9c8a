// Records as text.
#include "framework/realtime/record_text.h"

#include <string_view>

namespace Lyr::Connection {

uint32_t TextProtocol::Add(const std::string& text) {
  if (_containers == 0) {
    _text += text;
  }
  return 0;
}

uint32_t TextProtocol::AddCount(uint32_t size) {
  Add("[" + std::to_string(size) + "]");
  ++_containers;
  return 0;
}

uint32_t TextProtocol::EndContainer() {
  --_containers;
  return 0;
}

uint32_t TextProtocol::writeStructBegin(const char* name) {
  std::string_view shown = name;
  // The generated name of a call's arguments begins with that of its service.
  if (const size_t service = shown.find("Service_"); service != std::string_view::npos) {
    shown.remove_prefix(service + std::string_view("Service_").size());
  }
  if (_containers == 0) {
    _isFirst = true;
  }
  return Add(std::string(shown) + "(");
}

uint32_t TextProtocol::writeFieldBegin(const char* name, TType, int16_t) {
  if (_containers > 0) {
    return 0;
  }
  const std::string_view shown = name;
  _isSecret = shown == "auth_token";
  Add(_isFirst ? "" : ",");
  _isFirst = false;
  // Reserved words carry an underscore at their end.
  return Add(std::string(shown.ends_with('_') ? shown.substr(0, shown.size() - 1) : shown) + ": ");
}

}  // namespace Lyr::Connection
