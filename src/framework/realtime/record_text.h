// The text form of the service's records and calls, for log lines: "send_msg_args(to: 5,mid: 7,mtype:
// 100,message: hi)". The login's token never shows.
#pragma once

#include <thrift/TBase.h>
#include <thrift/protocol/TVirtualProtocol.h>
#include <thrift/transport/TTransport.h>

#include <concepts>
#include <cstring>
#include <string>

namespace Lyr::Connection {

/// Takes what a record writes and makes a text of it.
class TextProtocol : public apache::thrift::protocol::TVirtualProtocol<TextProtocol> {
 public:
  using TType = apache::thrift::protocol::TType;

  TextProtocol() : TVirtualProtocol(std::make_shared<apache::thrift::transport::TTransport>()) {}
  const std::string& Text() const { return _text; }

  uint32_t writeStructBegin(const char* name);
  uint32_t writeStructEnd() { return Add(")"); }
  uint32_t writeFieldBegin(const char* name, TType type, int16_t id);
  uint32_t writeFieldEnd() { return 0; }
  uint32_t writeFieldStop() { return 0; }
  uint32_t writeListBegin(TType, uint32_t size) { return AddCount(size); }
  uint32_t writeListEnd() { return EndContainer(); }
  uint32_t writeSetBegin(TType, uint32_t size) { return AddCount(size); }
  uint32_t writeSetEnd() { return EndContainer(); }
  uint32_t writeMapBegin(TType, TType, uint32_t size) { return AddCount(size); }
  uint32_t writeMapEnd() { return EndContainer(); }
  uint32_t writeBool(bool value) { return Add(value ? "True" : "False"); }
  uint32_t writeByte(int8_t value) { return Add(std::to_string(static_cast<uint8_t>(value))); }
  uint32_t writeI32(int32_t value) { return Add(std::to_string(value)); }
  uint32_t writeI64(int64_t value) { return Add(std::to_string(value)); }
  uint32_t writeString(const std::string& value) { return Add(_isSecret ? "***" : value); }

 private:
  uint32_t Add(const std::string& text);
  /// A container shows its size, not its items.
  uint32_t AddCount(uint32_t size);
  uint32_t EndContainer();

  std::string _text;
  bool _isFirst = true;
  bool _isSecret = false;
  int _containers = 0;  // that the writer is in
};

template <class Record>
std::string ToText(const Record& record) {
  TextProtocol text;
  if constexpr (std::derived_from<Record, apache::thrift::TBase>) {
    Record whole = record;  // a record writes only the fields that are set; its text has them all
    std::memset(static_cast<void*>(&whole.__isset), 0xFF, sizeof whole.__isset);
    whole.write(&text);
  } else {
    record.write(&text);
  }
  return text.Text();
}

}  // namespace Lyr::Connection
