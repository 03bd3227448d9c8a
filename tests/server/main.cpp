// The tests' program. `server_tests military` runs only the tests of that folder.
#include <gmock/gmock.h>

#include <cstdio>
#include <string>

namespace {

/// A filter for the tests that are written below tests/server/<folder>.
std::string TestsIn(const std::string& folder) {
  std::string filter;
  const testing::UnitTest& all = *testing::UnitTest::GetInstance();
  for (int i = 0; i < all.total_test_suite_count(); ++i) {
    const testing::TestSuite& suite = *all.GetTestSuite(i);
    for (int k = 0; k < suite.total_test_count(); ++k) {
      const testing::TestInfo& test = *suite.GetTestInfo(k);
      if (std::string(test.file()).find("/server/" + folder + "/") != std::string::npos) {
        filter += std::string(suite.name()) + "." + test.name() + ":";
      }
    }
  }
  return filter;
}

}  // namespace

int main(int count, char** arguments) {
  testing::InitGoogleMock(&count, arguments);
  if (count > 1) {
    const std::string filter = TestsIn(arguments[1]);
    if (filter.empty()) {
      std::fprintf(stderr, "tests/server/%s has no tests.\n", arguments[1]);
      return 1;
    }
    GTEST_FLAG_SET(filter, filter);
  }
  return RUN_ALL_TESTS();
}
