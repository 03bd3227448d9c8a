// The form: three texts and one file.
#include "net/requests/upload_icon_parameter.h"

#include <random>
#include <string_view>

#include "framework/service/service_manager.h"
#include "game/base/io_constant.h"

namespace Brimwork {
namespace {

// The eight bytes with which a PNG file begins. The escape \x89 ends by itself before the P, which
// is no hexadecimal digit; a letter from A to F there would be swallowed by it.
constexpr std::string_view PngSignature = "\x89PNG\r\n\x1A\n";

/// Long and random, so that no picture holds it.
std::string MakeBoundary() {
  static constexpr char Letters[] = "0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz";
  std::random_device random;
  std::string boundary;
  for (int i = 0; i < 40; ++i) {
    // The size of the array includes the closing zero, so 1 is taken off to draw from the 62
    // characters only.
    boundary += Letters[random() % (sizeof(Letters) - 1)];
  }
  return boundary;
}

}  // namespace

// Token and boundary are fixed here, once for each request: Encode and GetHttpHeader must name the
// same boundary, also when the form is encoded again.
UploadIconParameter::UploadIconParameter(std::string bytes)
    : BaseServiceParameter(SERVICE, METHOD, IOConstant::SERVER_URL()),
      fileBytes(std::move(bytes)),
      _token(ServiceManager::Instance().Token),
      _boundary(MakeBoundary()) {}

// Each part starts with two hyphens and the boundary. The helper begin leaves the
// Content-Disposition line open, so that the icon can add its file name to it, while text closes
// it and writes the value after an empty line. The sequence number isn't used.
std::string UploadIconParameter::Encode(int64_t) const {
  std::string body;
  const auto begin = [&](const char* name) {
    body += "--" + _boundary + "\r\nContent-Disposition: form-data; name=\"" + name + "\"";
  };
  const auto text = [&](const char* name, const std::string& value) {
    begin(name);
    body += "\r\nContent-Type: text/plain; charset=\"utf-8\"\r\n\r\n" + value + "\r\n";
  };
  text("token", _token);
  text("service", SERVICE);
  text("method", METHOD);
  // The signature alone, with nothing after it, doesn't count as a picture.
  const bool isPng = fileBytes.size() > PngSignature.size() && fileBytes.starts_with(PngSignature);
  begin("icon");
  body += isPng ? "; filename=\"icon.png\"\r\nContent-Type: image/png\r\n\r\n"
                : "; filename=\"icon.dat\"\r\nContent-Type: application/octet-stream\r\n\r\n";
  // The bytes go in unencoded, zeros included. The two hyphens after the last boundary end the
  // form.
  return body + fileBytes + "\r\n--" + _boundary + "--\r\n";
}

void UploadIconParameter::GetHttpHeader(HttpHeaders& headers) const {
  headers["Content-Type"] = "multipart/form-data; boundary=\"" + _boundary + "\"";
}

}  // namespace Brimwork
