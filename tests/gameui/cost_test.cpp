// Prices, currencies and needed resources.
#include "game/base/generic_event.h"
#include "game/ui/costs/cost_button_component.h"
#include "game/ui/costs/currency.h"
#include "game/ui/costs/currency_bar.h"
#include "game/ui/costs/price_tag.h"
#include "game/ui/costs/resource_requirement_item.h"
#include "game/ui/costs/resource_select_cell.h"
#include "tests/gameui/game_ui_fixture.h"

namespace {

using testing::ElementsAre;
using CostTest = GameUiTest;

// A currency whose event name also decides whether more can be had: "gems" can be supplemented,
// other names can't.
struct Purse : ICurrency {
  explicit Purse(std::string event) : event(std::move(event)) {}
  std::string GetIcon() const override { return "sp_icon_diamond"; }
  int64_t GetValue() const override { return coins; }
  std::string GetEventName() const override { return event; }
  bool CanSupplements() const override { return event == "gems"; }
  void OnSupplement() override { Add(1000); }
  void Add(int64_t more) {
    // The amount changes before the event is raised, so that a listener who reads GetValue at once
    // gets the new one.
    coins += more;
    RaiseEvent(event);
  }

  std::string event;
  int64_t coins = 0;
};

TEST_F(CostTest, APriceIsRedUntilThePlayerCanPayIt) {
  int64_t coins = 1499;
  auto& tag = Make<PriceTag>();
  // The tag asks for the amount through the function, and no event tells it of a change. At 1499
  // the price is out of reach; one coin more makes 1500, which is just enough, and a single frame
  // must show it.
  tag.Show("sp_icon_diamond", 1500, [&coins] { return coins; });
  EXPECT_THAT(TextsIn(tag), ElementsAre("1,500"));
  EXPECT_NE(Shown<engine::Text>("p_value_price").GetColor(), engine::Color(1, 1, 1));
  ++coins;
  Frame();
  EXPECT_EQ(Shown<engine::Text>("p_value_price").GetColor(), engine::Color(1, 1, 1));
}

TEST_F(CostTest, AButtonShowsItsLatestPriceAndIsClickedOnce) {
  auto& button = Make<CostButtonComponent>({220, 76});
  std::vector<int32_t> paid;
  CostButtonComponent::Data price{.text = "BUY", .icon = "sp_icon_diamond", .cost = 1500, .lack = true};
  price.onClick = [&paid](const CostButtonComponent::Data& data, engine::RectTransform&) {
    paid.push_back(data.cost);
  };
  // The button gets a copy, so the changes to price below don't touch what it already shows until
  // it is fed again.
  button.FeedData(std::make_shared<CostButtonComponent::Data>(price));
  EXPECT_THAT(TextsIn(button), ElementsAre("BUY", "1,500"));
  EXPECT_EQ(Shown<engine::Text>("p_value_cost").GetColor(), engine::Color(1, 0, 0));
  price.cost = 0;
  price.isFree = true;
  button.FeedData(std::make_shared<CostButtonComponent::Data>(price));
  EXPECT_EQ(TextOf("p_value_cost"), "id_uppercase_free");
  // One tap must call the latest handler once. The list then holds a single 0; a handler left from
  // the first feeding would have added 1500. After Release the second tap must add nothing.
  Tap(button);
  button.Release();
  Tap(button);
  EXPECT_THAT(paid, ElementsAre(0));
}

TEST_F(CostTest, ABarFollowsTheCurrencyThatItShows) {
  auto& bar = Make<CurrencyBar>({240, 48});
  const auto gems = std::make_shared<Purse>("gems");
  const auto coins = std::make_shared<Purse>("coins");
  bar.FeedData(gems);
  Press("p_btn_add_currency");
  EXPECT_EQ(TextOf("p_text_currency"), "1,000");
  bar.FeedData(coins);
  // Even when the button is asked for, it stays hidden, because this purse can't be supplemented.
  bar.ShowAddButton(true);
  EXPECT_FALSE(IsShown("p_btn_add_currency"));
  coins->Add(5);
  // Kept as a reference, because a search by name finds only what is active and the bar is hidden
  // below. The purse then holds 10, but the text must stay at 5.
  const auto& shown = Shown<engine::Text>("p_text_currency");
  EXPECT_EQ(shown.GetText(), "5");
  bar.Hide();
  coins->Add(5);
  EXPECT_EQ(shown.GetText(), "5");
  EXPECT_THROW(bar.FeedData(5), std::invalid_argument);
}

TEST_F(CostTest, ANeedIsRedUntilItIsMetAndLeadsToMore) {
  auto& list = Make<ResourceRequirementItem>({700, 52});
  // The stock comes first and the need second, while the text shows them the other way round.
  // 1,200 of 1,500 wood is too little, so the need is red; 10 reservists cover the 5.
  list.AddRequirement(Rows::Wood, 1200, 1500);
  list.AddRequirement(Rows::Reservists, 10, 5);
  Frame();
  ResourceRequirementSubItem& wood = *list.AllResourceItem()[0];
  EXPECT_THAT(TextsIn(list), ElementsAre("<color=#FF0000FF>1,500</color>/1,200", "5/10"));
  list.UpdateRequirement(wood, 2000, 1500);
  EXPECT_THAT(TextsIn(wood), ElementsAre("1,500/2,000"));
  // A tap on the reservists opens nothing, while wood leads to the window for more, even though
  // its need has been met by now.
  Tap(*list.AllResourceItem()[1]);
  EXPECT_FALSE(Manager().IsOpened("ResourceUseOrBuyUIMediator"));
  Tap(wood);
  EXPECT_TRUE(Manager().IsOpened("ResourceUseOrBuyUIMediator"));
  // The texts must be gone at once, without a frame in between, or old and new needs would stand
  // together.
  list.ClearAllRequirement();
  EXPECT_THAT(TextsIn(list), ElementsAre()) << "the next ones come in the same frame";
}

TEST_F(CostTest, ACellComparesWithThePlayersStock) {
  auto& cell = Make<ResourceSelectCell>({230, 52});
  // The player's stock comes from the database, which has received no rows here, so 30 wood are
  // compared with 0 and shown in red.
  cell.FeedData(std::make_shared<ResourceSelectData>(Rows::Wood, 30));
  EXPECT_THAT(TextsIn(cell), ElementsAre("<color=#FF0000FF>30</color>/0"));
  Tap(cell);
  EXPECT_TRUE(Manager().IsOpened("ResourceUseOrBuyUIMediator"));
}

}  // namespace
