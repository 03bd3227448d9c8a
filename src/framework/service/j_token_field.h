// JTokenField: keeps the decoded form of a row's JSON column until the column changes.
#pragma once

#include <memory>

#include "base/json.h"

namespace Brimwork {

template <class T>
class JTokenField {
 public:
  /// Whether `token` differs from the one seen last.
  bool NotEqual(const Json& token) const { return !(token == _last); }

  /// The same, and `token` is the one seen last from now on.
  bool HasExpired(const Json& token) {
    if (!NotEqual(token)) {
      return false;
    }
    _last = token;
    return true;
  }

  /// The decoded value, null when `token` is null or does not decode. `parser` turns a Json into a
  /// shared_ptr to T. A value that was handed out never changes.
  template <class Parser>
  std::shared_ptr<const T> GetValue(const Json& token, Parser parser) {
    if (HasExpired(token)) {
      _value = token.IsNull() ? nullptr : parser(token);
    }
    return _value;
  }

 private:
  Json _last;
  std::shared_ptr<const T> _value;
};

}  // namespace Brimwork
