// Parts that other features embed, each made from its own template.
#include <gmock/gmock.h>

#include "data/config/benefits.h"
#include "game/features/inventory/items/item_slots.h"
#include "game/ui/benefits/benefit_lists.h"
#include "game/ui/costs/requirement_item.h"
#include "game/ui/icons/icon_of.h"
#include "game/ui/kit.h"
#include "game/ui/ui_component_helper.h"
#include "inventory_story.h"

using testing::ElementsAre;
using testing::HasSubstr;

// Builds single interface parts outside their windows, feeds them, and compares all the texts they
// then hold. Make creates a part from its own template under a fresh holder, and TextsOf gathers
// its texts for an exact comparison. In this way leftovers of an earlier feed show up as extra
// elements.
class ItemParts : public InventoryStory {
 protected:
  template <class T>
  static T& Make() {
    auto& holder = engine::SceneObject::Create("holder");
    return *UIComponentHelper::CreateChildren<T>(WindowCatalogue::Find(typeid(T))->PrefabPath(),
                                                 holder.Place());
  }
  static std::vector<std::string> TextsOf(const engine::Component& part) {
    std::vector<std::string> texts;
    for (const auto* text : part.Object().GetAllInChildren<engine::Text>()) {
      // Empty texts are left out, so a title fed as "" must not appear in the expected list.
      if (!text->GetText().empty()) {
        texts.push_back(text->GetText());
      }
    }
    return texts;
  }
};

TEST_F(ItemParts, PartsThatAreFedAgainShowOnlyTheirNewData) {
  auto& slot = Make<ItemSlotComponent>();
  slot.FeedData(::IconOf::Item(ItemId("item_map_scrap"), 2));
  slot.FeedData(::IconOf::Item(ItemId("item_rusty_key"), 1500));
  EXPECT_THAT(TextsOf(slot), ElementsAre("x 1,500", HasSubstr("Rusty key"), "x 1,500"));

  const Benefit attack{ConfigRefer::BenefitsConfig().s2i("troop_attack"), 0.05};
  auto& grid = Make<BenefitGridComponent>();
  grid.Feed({"id_next_level", "id_uppercase_maxed", {attack, attack}});
  // The second feed has one benefit instead of two and no second title. The surplus line and the
  // old title must go, and 0.05 reads as +5.
  grid.Feed({"id_current_level", "", {attack}});
  EXPECT_THAT(TextsOf(grid), ElementsAre("Now", "Attack", HasSubstr("+5")));
}

TEST_F(ItemParts, ACostLineFollowsTheBagUntilItIsHidden) {
  auto& line = Make<RequirementItem>();
  line.FeedData(DataObject::Of(RequirementItem::Data{.ItemID = ItemId("item_map_scrap"), .Value = 3}));
  EXPECT_THAT(TextsOf(line), ElementsAre("Scrap of a map", HasSubstr("2/3"), "GET MORE"));
  Own("item_map_scrap", 3);
  EXPECT_THAT(TextsOf(line), ElementsAre("Scrap of a map", HasSubstr("3/3")));

  // Hiding ends the link to the bag. Switching the object on again doesn't feed it, so it still
  // says 3/3 although only 1 is left.
  line.Hide();
  Own("item_map_scrap", 1);
  line.Object().SetActive(true);
  EXPECT_THAT(TextsOf(line), ElementsAre("Scrap of a map", HasSubstr("3/3")));
}
