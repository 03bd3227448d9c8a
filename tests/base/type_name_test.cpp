// Names of types as logs and states show them.
#include "base/type_name.h"

#include <gtest/gtest.h>

namespace sample {
struct Base {
  virtual ~Base() = default;
};
struct Derived : Base {};
}  // namespace sample

TEST(TypeName, JoinsNamespacesByDotsAndSeesTheRuntimeType) {
  sample::Derived derived;
  const sample::Base& base = derived;
  EXPECT_EQ(TypeName<sample::Base>(), "sample.Base");
  EXPECT_EQ(TypeNameOf(base), "sample.Derived");
}
