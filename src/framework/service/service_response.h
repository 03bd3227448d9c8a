// What the listeners of an answer or a push get.
#pragma once

#include <any>
#include <cstdint>
#include <memory>

#include "base/json.h"
#include "framework/core/brim_object.h"
#include "framework/core/data_utils.h"
#include "framework/service/service_parameter.h"

namespace Brimwork {

/// Valid during the call only: take from it what you need.
class BaseServiceResponse : public BrimObject {
 public:
  explicit BaseServiceResponse(std::shared_ptr<BaseServiceParameter> answered = {}, Json content = {})
      : param(std::move(answered)), payload(std::move(content)) {}

  std::shared_ptr<BaseServiceParameter> param;  // the request answered; none for the commands of a push
  Json payload;                                 // Null when the answer had none
  int64_t errorCode = 0;

  /// The payload as a record, a list or a map; null when there is none or it is nothing of the kind.
  template <class T>
  std::shared_ptr<T> Decode() const {
    return DataUtils::ToObject<std::shared_ptr<T>>(payload);
  }

  /// The request answered, if it is of this class.
  template <class T>
  std::shared_ptr<T> ParamAs() const {
    return std::dynamic_pointer_cast<T>(param);
  }

  void SetUserData(std::any userData) { _userData = std::move(userData); }
  const std::any& GetUserData() const { return _userData; }
  /// The data given when the request was sent, if it is exactly of this type; null otherwise.
  template <class T>
  const T* UserDataAs() const {
    return std::any_cast<T>(&_userData);
  }

 private:
  std::any _userData;
};

class ServiceResponse : public BaseServiceResponse {
 public:
  using BaseServiceResponse::BaseServiceResponse;
};

}  // namespace Brimwork
