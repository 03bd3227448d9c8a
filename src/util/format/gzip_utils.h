// Server answers may arrive packed or plain.
#pragma once

#include <string>
#include <string_view>

namespace Brimwork::GzipUtils {

bool IsGzipData(std::string_view data);
/// The unpacked data; the data itself when it isn't packed or is damaged.
std::string DecodeByGzip(const std::string& data);

}  // namespace Brimwork::GzipUtils
