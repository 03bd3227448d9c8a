// What can be bought of a cost.
#include "game/ui/costs/requirements.h"
#include "support/rules_test.h"

// Rates a cost against the goods owned, once thing by thing and once as a whole. Of the two items
// in the table only item 1 is sold in a shop.
class Costs : public RulesTest {
 protected:
  Costs()
      : RulesTest({{"itemlist",
                    R"([{"InternalId": 1, "Id": "sold", "IfShop": 1}, {"InternalId": 2, "Id": "rare"}])"}}) {}
  static void Own(const char* item) {
    Feed("package", R"([{"uid": 5001, "quantity": 1, "i_item": )" + std::string(item) + "}]");
  }
};

TEST_F(Costs, OneMissingThingThatNobodySellsStopsOnlyWhatIsPaidAsAWhole) {
  const Amounts cost{{1, 1}, {2, 1}};
  EXPECT_EQ(AffordabilityOf(cost), Affordability::Buyable);
  EXPECT_EQ(AffordabilityOfWhole(cost), Affordability::Lacking);
  Own("2");
  EXPECT_EQ(AffordabilityOfWhole(cost), Affordability::Buyable);
  // Item 2 stays in the package beside it, so both amounts of 1 are met.
  Own("1");
  EXPECT_EQ(AffordabilityOf(cost), Affordability::Owned);
  EXPECT_EQ(AffordabilityOfWhole(cost), Affordability::Owned);
}
