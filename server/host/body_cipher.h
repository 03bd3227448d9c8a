// The encrypted form of bodies: AES-128 in ECB mode, answers packed with gzip before.
#pragma once

#include <optional>
#include <string>

namespace server {

std::optional<std::string> Decrypt(const std::string& body);
std::string Encrypt(const std::string& text);
std::string Gzip(const std::string& text);

}  // namespace server
