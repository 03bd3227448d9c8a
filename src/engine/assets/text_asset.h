// A text, or any bytes that the game reads itself: .txt, .json, .csv, .lua, .bytes.
#pragma once

#include <string>

#include "engine/assets/asset.h"

namespace engine {

class TextAsset : public Asset {
 public:
  explicit TextAsset(std::string bytes, std::string name = "")
      : Asset(std::move(name)), _bytes(std::move(bytes)) {}

  /// The content as text, without a byte-order mark.
  std::string_view Text() const;
  const std::string& Bytes() const { return _bytes; }

 private:
  std::string _bytes;
};

}  // namespace engine
