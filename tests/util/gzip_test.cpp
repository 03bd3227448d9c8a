// Answers that come packed, plain or damaged.
#include <gtest/gtest.h>
#include <zlib.h>

#include "support/log_capture.h"
#include "support/temporary_folder.h"
#include "util/format/gzip_utils.h"

namespace {

using Brimwork::GzipUtils::DecodeByGzip;

// Packs a text with zlib itself and checks that DecodeByGzip restores it. Input that cannot be
// unpacked comes back unchanged, and only the damaged packed data is logged, not plain text.
TEST(GzipUtils, UnpacksWholeOrGivesTheInputBack) {
  const TemporaryFolder folder;
  const std::string text(100'000, 'x');
  const gzFile file = gzopen((folder.path + "/packed").c_str(), "wb");
  gzputs(file, text.c_str());
  gzclose(file);
  const std::string packed = folder.Read("packed");

  const LogCapture log;
  EXPECT_EQ(DecodeByGzip(packed), text);
  EXPECT_EQ(DecodeByGzip("{}"), "{}");
  EXPECT_EQ(log.Count("[DecodeByGzip]"), 0);
  // The first piece is just the two bytes that mark gzip data; the second lacks part of the
  // closing checksum and length.
  for (const std::string& damaged : {packed.substr(0, 2), packed.substr(0, packed.size() - 5)}) {
    EXPECT_EQ(DecodeByGzip(damaged), damaged);
  }
  EXPECT_EQ(log.Count("[DecodeByGzip]"), 2);
}

}  // namespace
