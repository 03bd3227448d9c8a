// What is told of a failure that nobody waits for.
#include "engine/log.h"

#include <gmock/gmock.h>

#include "engine/audio/audio_clip.h"

namespace {

TEST(CrashReport, BeginsWithTheFunctionThatFailed) {
  std::string function;
  engine::SetLogHook([&function](engine::LogKind, std::string_view, std::string_view stack) {
    // The first line of the stack is the innermost function that the report names.
    function = stack.substr(0, stack.find('\n'));
  });
  engine::Guarded("test", [] { engine::AudioClip::Decode("no sound"); });
  EXPECT_THAT(function, testing::StartsWith("engine::AudioClip::Decode("));
  // at() throws inside the standard library, yet the report has to begin with code of this
  // program, recognised by the name of its binary.
  engine::Guarded("test", [] { (void)std::vector<int>().at(1); });
  EXPECT_THAT(function, testing::HasSubstr("engine_tests"))
      << "not the library's function that found the fault";
  // The hook holds a reference to the local string, so it has to go before the test returns.
  engine::SetLogHook({});
}

}  // namespace
