// The bases of every request to the game servers. A request class names its operation and lists its
// arguments; how that becomes the body of an HTTP post is decided here, once for all of them.
#pragma once

#include <cstdint>
#include <map>
#include <string>

#include "base/managed.h"

class Json;

namespace Brimwork {

enum class ServiceType {
  REQUEST = 0,  // changes state; one at a time
  LOADER = 1,   // only reads
  ASSET = 2,    // the last two belong to the download processors
  CONFIG = 3,
};

const char* ServiceTypeName(ServiceType type);

/// Names and values of HTTP headers.
using HttpHeaders = std::map<std::string, std::string>;

class BaseServiceParameter : public Managed {
 public:
  BaseServiceParameter(std::string service, std::string method, std::string url)
      : _method(std::move(method)), _service(std::move(service)), _url(std::move(url)) {}

  /// The name under which answers to this request are listened for: "Service:Method".
  virtual std::string GetServiceEventName() const = 0;
  virtual ServiceType GetServiceType() const = 0;
  virtual std::string Encode(int64_t sequenceNumber) const = 0;
  virtual void GetHttpHeader(HttpHeaders& headers) const = 0;

  const std::string& GetService() const { return _service; }
  const std::string& GetMethod() const { return _method; }
  const std::string& GetUrl() const { return _url; }

 private:
  std::string _method;
  std::string _service;
  std::string _url;  // kept as it was when the request was built
};

class ServiceParameter : public BaseServiceParameter {
 public:
  using BaseServiceParameter::BaseServiceParameter;

  /// The encryption switch of all requests; the manifest sets it.
  static inline bool Encrypt = false;

  std::string Encode(int64_t sequenceNumber) const override;
  void GetHttpHeader(HttpHeaders& headers) const override;

  /// The arguments as a JSON object, one member for each field of the request class.
  virtual Json GetArguments() const;

 protected:
  /// Writes the fields of the class into `arguments`, in wire order, each under its own name and also when it
  /// is null, zero or false. A class that extends another operation writes its own fields first, then its
  /// base's.
  virtual void WriteArguments(Json& arguments) const;
};

}  // namespace Brimwork
