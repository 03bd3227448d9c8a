// Vectors, shapes and the random source.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/animation/easing.h"
#include "engine/math/random.h"
#include "engine/math/shapes.h"

using namespace engine;

namespace {

void ExpectNear(Vector3 actual, Vector3 expected, float tolerance = 1e-4f) {
  EXPECT_NEAR(actual.x, expected.x, tolerance);
  EXPECT_NEAR(actual.y, expected.y, tolerance);
  EXPECT_NEAR(actual.z, expected.z, tolerance);
}

}  // namespace

TEST(Rotation, TurnsAroundZThenXThenY) {
  // A quarter turn around y takes forward to the right; the next two lines do the same for x and z
  // alone.
  ExpectNear(Euler({0, 90, 0}) * forward, right);
  ExpectNear(Euler({90, 0, 0}) * forward, -up);
  ExpectNear(Euler({0, 0, 90}) * right, up);
  ExpectNear(Euler({90, 90, 0}) * forward, -up);  // x first: y then turns something that points down
}

TEST(Rotation, AnglesReadBack) {
  // Includes angles above 180 and an x of 90, where y and z turn around the same axis and many
  // triples mean one rotation.
  for (const Vector3 angles :
       {Vector3(0, 0, 0), Vector3(30, 45, 60), Vector3(350, 200, 10), Vector3(90, 40, 0)}) {
    const Quaternion rotation = Euler(angles);
    const Quaternion again = Euler(EulerAngles(rotation));
    // A quaternion and its negative are the same rotation, so the product may be 1 or -1. The
    // rotations are compared, as the angles may come back as another triple.
    EXPECT_NEAR(std::abs(glm::dot(rotation, again)), 1, 1e-5)
        << angles.x << " " << angles.y << " " << angles.z;
  }
  // Away from an x of 90 the angles themselves come back.
  ExpectNear(EulerAngles(Euler({30, 45, 60})), {30, 45, 60}, 1e-3f);
}

TEST(Rotation, LooksWhereItIsTold) {
  // Straight up and straight down are the hard cases: there the direction is parallel to the up
  // vector.
  for (const Vector3 direction : {Vector3(1, 2, 3), Vector3(0, 1, 0), Vector3(0, -5, 0), Vector3(0, 0, -1)}) {
    ExpectNear(LookRotation(direction) * forward, glm::normalize(direction));
  }
  // A zero vector has no direction and must give no turn instead of NaN.
  ExpectNear(LookRotation(Vector3(0)) * forward, forward);
}

TEST(SmoothDamp, ReachesTheTargetWithoutOvershooting) {
  float value = 0;
  float velocity = 0;
  // Two seconds in steps of a 60th, ten times the smoothing time. The velocity is carried from
  // call to call, so it must not be reset in between.
  for (int i = 0; i < 120; ++i) {
    const float next = SmoothDamp(value, 10.0f, velocity, 0.2f, 1 / 60.0f);
    ASSERT_GE(next, value);
    ASSERT_LE(next, 10.0f);
    value = next;
  }
  EXPECT_NEAR(value, 10, 0.01);
}

TEST(Shapes, RaysMeetPlanesAndBoxes) {
  // A plane through the origin that faces along z. A ray that points away from it or runs parallel
  // to it has no hit.
  const Plane ground({0, 0, 1}, {0, 0, 0});
  EXPECT_EQ(ground.Raycast({{0, 0, -5}, {0, 0, 1}}), 5);
  EXPECT_EQ(ground.Raycast({{0, 0, -5}, {0, 0, -1}}), std::nullopt);
  EXPECT_EQ(ground.Raycast({{0, 0, -5}, {1, 0, 0}}), std::nullopt);

  // Centre and half size: the near side is at 10 - 1 = 9. A ray that starts inside hits at 0.
  const Bounds box{{0, 0, 10}, {1, 1, 1}};
  EXPECT_EQ(box.Raycast({{0, 0, 0}, {0, 0, 1}}), 9);
  EXPECT_EQ(box.Raycast({{0, 0, 10}, {0, 0, 1}}), 0);
  EXPECT_EQ(box.Raycast({{0, 0, 20}, {0, 0, 1}}), std::nullopt);
  EXPECT_EQ(box.Raycast({{3, 0, 0}, {0, 0, 1}}), std::nullopt);
}

// The save files of players name what these numbers have placed: they must never change.
TEST(Random, GivesTheSameNumbersForEver) {
  Random random(10000);
  // The braces matter: they fix the order of the three draws from left to right, which the
  // arguments of a function call would not.
  EXPECT_THAT((std::array{random.Range(100, 100000000), random.Range(100, 100000000), random.Range(0, 10)}),
              testing::ElementsAre(30243401, 30507732, 7));
  // The fourth draw of the same sequence, so it depends on the three before it.
  EXPECT_FLOAT_EQ(random.Value(), 0.024452986f);
}

TEST(Random, KeepsItsBordersAndRestoresItsState) {
  Random random(7);
  const Random::State state = random.GetState();
  std::set<int> seen;
  std::vector<float> numbers;
  for (int i = 0; i < 200; ++i) {
    // For whole numbers the upper border is left out: -2 to 2 can come, 3 can't. For floats the
    // check below lets the upper border itself pass.
    seen.insert(random.Range(-2, 3));
    numbers.push_back(random.Range(1.0f, 2.0f));
  }
  EXPECT_THAT(seen, testing::ElementsAre(-2, -1, 0, 1, 2));
  EXPECT_THAT(numbers, testing::Each(testing::AllOf(testing::Ge(1), testing::Le(2))));
  // An empty range gives its border back.
  EXPECT_EQ(random.Range(5, 5), 5);

  random.SetState(state);
  // The first float was the second draw, so the whole number before it has to be drawn again to
  // get there.
  random.Range(-2, 3);
  EXPECT_EQ(random.Range(1.0f, 2.0f), numbers.front());
}

TEST(Easing, StartsAtZeroAndEndsAtOne) {
  // Walks the enum by number, so InOutBack has to stay its last value for new curves to be
  // checked.
  for (int ease = 0; ease <= static_cast<int>(Ease::InOutBack); ++ease) {
    EXPECT_EQ(Evaluate(static_cast<Ease>(ease), 0), 0);
    EXPECT_EQ(Evaluate(static_cast<Ease>(ease), 1), 1);
    // Close to the ends too, since a curve that handles 0 and 1 as special cases could still jump
    // right beside them.
    EXPECT_NEAR(Evaluate(static_cast<Ease>(ease), 0.0001f), 0, 0.002) << ease;
    EXPECT_NEAR(Evaluate(static_cast<Ease>(ease), 0.9999f), 1, 0.002) << ease;
  }
  // The Back curves leave the range from 0 to 1 on purpose, so callers can't count on a result
  // within it.
  EXPECT_GT(Evaluate(Ease::OutBack, 0.7f), 1);
  EXPECT_LT(Evaluate(Ease::InBack, 0.3f), 0);
}
