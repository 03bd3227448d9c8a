// Collections as the player fills and exchanges them.
#include "data/config/collection.h"
#include "data/config/rural.h"
#include "game/base/scene_refer.h"
#include "game/features/city/city_scene.h"
#include "game/features/city/city_tile.h"
#include "game/features/city/overlays/city_bubble_view.h"
#include "game/features/city/views/city_tile_view.h"
#include "game/features/inventory/collections/collecting_module.h"
#include "inventory_story.h"

using namespace std::chrono_literals;

// Follows pieces of a collection from being handed in, donated for and unlocked to being
// exchanged, with the boat in the city as the way in. The tests put stocks and database records in
// place, act through the windows, and compare texts, red points and rewards. Several confirm twice
// before the first answer, to show that one offer isn't carried out twice. The last test calls the
// formatting of counts directly, without any window.
class CollectionStory : public InventoryStory {
 protected:
  Driver& OpenCreatures() {
    return player.TapBuilding("boat")
        .Tap("city_building_collect")
        .Tap("p_btn_function[Creatures of the wild]");
  }
  Driver& Filter(const std::string& option) { return player.Tap("p_toggle_filter").Tap(option); }
  // Looks the bubble up afresh on each call, so a caller sees its present icon. The boat's tile
  // must exist, because at() throws for a missing key.
  static BaseCityBubbleView& BoatBubble() {
    const int32_t slot = ConfigRefer::RuralSlotConfig().s2i("1019");
    return *SceneRefer::CityScene()->CityTilesDict.at(slot)->GetView()->GetBubbleView();
  }
  Driver& TapBoatBubble() { return player.Tap(BoatBubble().Transform()->Parent()->Object()); }
};

TEST_F(CollectionStory, APieceIsHandedInAndTheNextOneUnlockedByADonation) {
  OpenCreatures().Sees("p_value_gathered", "4/12").SeesNo("piece_peacock/p_red_point");
  // The locked peacock's view button leads to the parrot, the piece that can be handed in now.
  // That raises the count from 4 to 5 of 12.
  player.Tap(IconOf("piece_peacock")).Sees("p_text_status", "id_locked").Tap("p_btn_view");
  player.Sees("p_text_name", "Parrot").Tap("p_btn_submit").Tap("p_btn_confirm");
  player.Sees("p_text_status", "treasure_egg_gathered").Sees("p_page_collected").Tap("p_comp_btn_close");
  EXPECT_EQ(Owned("piece_parrot"), 0);
  EXPECT_EQ(Owned("item_building_speedup_3h"), 1);

  player.Sees("p_value_gathered", "5/12")
      .Tap(IconOf("piece_peacock"))
      .Hurry("Collect:Donate")
      .Tap("p_btn_donate")
      .Tap("p_btn_confirm");
  // A second confirmation while the first donation is unanswered. The dialog must close without
  // donating again.
  player.Back().Tap(IconOf("piece_peacock")).Tap("p_btn_donate").Tap("p_btn_confirm");
  player.SeesNo("CollectingDonateUIMediator").Back().Tap(IconOf("piece_peacock"));
  player.Tap("p_btn_donate").Calm().Tap("p_btn_confirm");  // the question was open when the answer came
  player.Sees("[treasure_egg_full_status]").Sees("piece_peacock/p_red_point").Tap("p_btn_unlock");
  player.Sees("p_page_uncollected").SeesNo("piece_peacock/p_red_point");
  // Three confirmations were tapped, but the owls must be left as after a single donation.
  EXPECT_EQ(Owned("piece_owl"), 3);
}

TEST_F(CollectionStory, TheBoatsBubbleLeadsHereUntilNothingIsDue) {
  // Without foxes and with daily_point empty, the parrot is the one thing still due. Handing it in
  // must therefore change the bubble's icon.
  Own("piece_fox", 0);
  player.Put("user_info_ext", Json::Object({{"uid", Uid()}, {"daily_point", Json::Object()}}));
  OpenCreatures().CloseWindows();  // turns the view to the boat
  TapBoatBubble().Tap("id_uppercase_collect").Wait(3s).CloseWindows();
  // An ASSERT, because the taps below make sense only if the bubble now leads to the collection.
  ASSERT_EQ(BoatBubble().Icon(), "sp_icon_collect_treasure") << "once the timed chest is taken";

  TapBoatBubble().Tap("p_btn_function[Creatures of the wild]");
  player.Tap(IconOf("piece_parrot")).Tap("p_btn_submit").Tap("p_btn_confirm").CloseWindows();
  EXPECT_NE(BoatBubble().Icon(), "sp_icon_collect_treasure");
}

TEST_F(CollectionStory, TheFirstExchangeGivesOtherRewardsThanTheSecond) {
  const int64_t chests = Owned("item_chest_collector");
  OpenCreatures().Tap("p_icon_chevron_collapsed[Birds]").Sees("p_exchange_notification/p_yellow_point");
  player.Tap("p_btn_exchange[A pair]").Sees("p_text_rewards", "treasure_egg_exchange_reward_first_tip");
  const std::string exchange = "CollectingExchangeUIMediator/p_btn_exchange";
  // The second tap still refers to the first offer, which the first tap has used up. It must be
  // refused with the toast, not carried out on the new terms.
  player.Hurry("Nothing").Tap(exchange).Tap(exchange).Calm().Sees("[toast_offer_changed]");
  player.Sees("p_text_rewards", "treasure_egg_exchange_reward_tip").Wait(1s).Tap(exchange);
  // Two exchanges went through, and each of the two rewards came exactly once. The next tap finds
  // too few pieces.
  EXPECT_EQ(Owned("item_chest_collector"), chests + 1);
  EXPECT_EQ(Owned("item_building_speedup_15m"), 1);
  player.Tap(exchange).Sees("[id_not_enough_items_tip]").Tap("p_comp_btn_close").SeesNo("p_yellow_point");
}

TEST_F(CollectionStory, TheFilterChoosesGroups) {
  OpenCreatures();
  Filter("treasure_egg_can_exchange_category").Sees("[Birds]").SeesNo("[Forest folk]");
  Filter("treasure_egg_can_unlock_category").Sees("[treasure_egg_no_groups_tip]");
  Filter("treasure_egg_can_collect_category").Sees("[Forest folk]").SeesNo("[Ancient giants]");
  // Picking the option that is already set must close the list too.
  Filter("treasure_egg_can_collect_category").SeesNo("p_btn_blocker");

  Json states = Json::Object();
  for (const auto* group : ConfigRefer::CollectGroupConfig().Rows()) {
    for (const auto* piece : ModuleRefer::CollectingModule().GetItemsByGroup(*group)) {
      // The group's name is a text key, so it is translated before the comparison. All pieces of
      // the birds become collected and all others uncollected, which leaves the birds with nothing
      // for the last filter.
      const bool isCollected = Utils::I18N(group->Name) == "Birds";
      states.Set(piece->Id, static_cast<int>(isCollected ? CollectingModule::CollectState::Collect
                                                         : CollectingModule::CollectState::UnCollect));
    }
  }
  player.Put("user_collect", Json::Object({{"uid", Uid()}, {"collect_status", states}}));
  Filter("treasure_egg_not_gathered_category").SeesNo("[Birds]").Sees("[Forest folk]");
}

TEST_F(CollectionStory, CountsAreGreenWhenEnoughAndAStateReplacesThem) {
  using State = CollectingModule::CollectState;
  // With enough, the whole text is green. When short, only the owned number is red and the rest is
  // white. The last argument lets a lock replace the counts, even for 9 of 5, while a collected
  // piece keeps them.
  EXPECT_EQ(CollectingModule::GetNumberString(1200, 5, State::Lock, false),
            "<color=#00FF00FF>1,200/5</color>");
  EXPECT_EQ(CollectingModule::GetNumberString(4, 5, State::Collect, true),
            "<color=#FF0000FF>4</color><color=#FFFFFFFF>/5</color>");
  EXPECT_EQ(CollectingModule::GetNumberString(9, 5, State::Lock, true), "<color=#FF0000FF>Locked</color>");
}
