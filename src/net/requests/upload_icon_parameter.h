// "Callback:UploadIcon": sends the player's own portrait, as a multipart form.
#pragma once

#include <string>

#include "framework/service/service_parameter.h"

namespace Brimwork {

class UploadIconParameter : public BaseServiceParameter {
 public:
  static constexpr const char* SERVICE = "Callback";
  static constexpr const char* METHOD = "UploadIcon";
  static constexpr const char* SERVICE_EVENT_NAME = "Callback:UploadIcon";

  explicit UploadIconParameter(std::string fileBytes);

  std::string GetServiceEventName() const override { return SERVICE_EVENT_NAME; }
  ServiceType GetServiceType() const override { return ServiceType::LOADER; }
  std::string Encode(int64_t sequenceNumber) const override;
  void GetHttpHeader(HttpHeaders& headers) const override;

  std::string fileBytes;

 private:
  std::string _token;  // as it was when the request was built
  std::string _boundary;
};

}  // namespace Brimwork
