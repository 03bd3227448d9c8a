// Badges follow the counts under their ids.
#include <gtest/gtest.h>

#include "engine/ui/widgets.h"
#include "game/base/red_point_events.h"
#include "game/ui/red_point_badges.h"
#include "game/ui/ui_component_helper.h"
#include "tests/ui/window_fixture.h"

namespace {

class BadgeTest : public WindowTest {
 protected:
  // Gives "none" when the badge has no text to be found, which keeps that apart from a text that
  // is empty.
  static std::string NumberOf(const engine::Component& badge) {
    const auto* text = badge.Object().GetInChildren<engine::Text>();
    return text ? text->GetText() : "none";
  }
};

TEST_F(BadgeTest, ARedPointShowsItsOwnCountAndHidesAtZero) {
  auto* badge = UIComponentHelper::CreateChildren<HudRedPoint>("child_red_point", root->Place());
  ASSERT_NE(badge, nullptr);
  EXPECT_FALSE(badge->Object().ActiveSelf());
  badge->FeedData("mail", 3);
  // Feeding the same id twice must not make the badge listen twice. A single Release follows
  // below, and after it the event with 1 must not reach the badge, which keeps its 7.
  badge->FeedData("mail", 3);
  EXPECT_EQ(NumberOf(*badge), "3");
  RaiseEvent(RedPointEvent("quest", 9));
  EXPECT_EQ(NumberOf(*badge), "3");
  RaiseEvent(RedPointEvent("mail", 0));
  EXPECT_FALSE(badge->Object().ActiveSelf());
  RaiseEvent(RedPointEvent("mail", 7));  // also while it is hidden
  EXPECT_TRUE(badge->Object().ActiveSelf());
  EXPECT_EQ(NumberOf(*badge), "7");
  badge->Release();
  RaiseEvent(RedPointEvent("mail", 1));
  EXPECT_EQ(NumberOf(*badge), "7");

  // A released badge can be fed again. With the last argument set it is a mere point: no number,
  // and drawn at 0.8 of its size.
  badge->FeedData("mail", 3, true);
  EXPECT_EQ(NumberOf(*badge), "none");
  EXPECT_FLOAT_EQ(badge->Place().LocalScale().x, 0.8f);
}

TEST_F(BadgeTest, RedMattersMoreThanYellow) {
  auto* badge = UIComponentHelper::CreateChildren<HudPriorityPoint>("child_priority_point", root->Place());
  const auto isShown = [badge](const char* name) {
    return badge->GetTransformWithUniqueName(name)->Object().ActiveSelf();
  };
  badge->FeedData("alliance", 0, 2);
  EXPECT_TRUE(isShown("p_yellow_point"));
  EXPECT_EQ(NumberOf(*badge), "2");
  // The red count comes first, the yellow one second. With 1 and 2 the badge turns red and shows
  // 1, neither the larger count nor the sum of 3; yellow had its turn above because red was 0.
  RaiseEvent(PriorityPointEvent("alliance", 1, 2));
  EXPECT_TRUE(isShown("p_red_point"));
  EXPECT_FALSE(isShown("p_yellow_point"));
  EXPECT_EQ(NumberOf(*badge), "1");
}

}  // namespace
