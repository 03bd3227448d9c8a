// zlib's gzip reader.
#include "util/format/gzip_utils.h"

#include <zlib.h>

#include "framework/core/n_logger.h"

namespace Brimwork::GzipUtils {

// Tells packed data from plain by the two bytes that open every gzip stream, and unpacks it block
// by block.
bool IsGzipData(std::string_view data) {
  return data.starts_with("\x1F\x8B");
}

std::string DecodeByGzip(const std::string& data) {
  if (!IsGzipData(data)) {
    return data;
  }
  z_stream stream{};
  // Adding 16 makes zlib expect a gzip header and trailer instead of its own format.
  inflateInit2(&stream, MAX_WBITS + 16);
  stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(data.data()));
  stream.avail_in = static_cast<uInt>(data.size());
  std::string output;
  int result = Z_OK;
  // Truncated input ends the loop too: with nothing left to read, inflate returns Z_BUF_ERROR,
  // which leaves msg null.
  while (result == Z_OK) {
    char block[16 * 1024];
    stream.next_out = reinterpret_cast<Bytef*>(block);
    stream.avail_out = sizeof(block);
    result = inflate(&stream, Z_NO_FLUSH);
    output.append(block, sizeof(block) - stream.avail_out);
  }
  const std::string problem = stream.msg != nullptr ? stream.msg : "the data ends too early";
  inflateEnd(&stream);
  if (result != Z_STREAM_END) {
    NLogger::Error("[DecodeByGzip]{0}", problem);
    return data;
  }
  return output;
}

}  // namespace Brimwork::GzipUtils
