// Equipment: forged and collected, worn for its suit, enhanced, taken apart, and fitted with chips.
#include <gmock/gmock.h>

#include "data/config/equipment.h"
#include "data/config/items.h"
#include "data/db/lord.h"
#include "data/db/package.h"
#include "data/db/user_info.h"
#include "data/db/user_info_ext.h"
#include "game/base/module_refer.h"
#include "game/features/equipment/equipment_module.h"
#include "game/features/equipment/gems/equipment_stone_module.h"
#include "game/features/player/player_module.h"
#include "support/story.h"

using namespace std::chrono_literals;
using EquipmentOfTheYoung = YoungStory;

// Follows equipment through forge and chip windows: forging, wearing, enhancing, taking apart, and
// fitting chips. OpenForge and OpenChips return the driver, so a test chains its taps onto them,
// and the static helpers read the client's state by item name for the checks. Many tests put Hurry
// before an order and go on tapping; Calm then lets the answer in. They check what a late answer
// may do to windows, choices and diamonds that have changed since.
class EquipmentStory : public Story {
 protected:
  Driver& OpenForge() { return player.TapBuilding("forge").Tap("city_building_forge"); }
  Driver& OpenChips() { return player.TapBuilding("forge").Tap("city_building_forge_gem"); }

  // The table is keyed by the item's id as text. The result is dereferenced at once, so the item
  // must be a piece of equipment.
  static const EquipmentMainConfigCell& Piece(const char* item) {
    return *ConfigRefer::EquipmentMainConfig().Find(std::to_string(ItemId(item)));
  }
  static bool IsWorn(const char* item) {
    return ModuleRefer::EquipmentModule().IsDressed(Piece(item).InternalId);
  }
  // Ownership goes by the piece's group, while IsWorn asks for the very piece.
  static bool IsOwned(const char* item) {
    return ModuleRefer::EquipmentModule().IsOwned(Piece(item).EquipmentGroup);
  }
  // Slots count from 0 here but from 1 in the windows: p_btn_chips#2 is index 1. An empty slot
  // gives an empty string. The piece must be owned.
  static std::string ChipIn(const char* piece, int32_t index) {
    const auto owned = ModuleRefer::EquipmentModule().FindOwned(Piece(piece).EquipmentGroup);
    return ConfigRefer::ItemlistConfig().i2s(owned->GetGemIdBySlot(index));
  }
  static int64_t ChipDust() { return ModuleRefer::PlayerModule().UserInfoExt()->lord_gem_exp; }
};

TEST_F(EquipmentStory, APieceIsForgedWithAComposedMaterialAndCollectedByTheBubble) {
  Own("item_forge_ingot", 1);
  OpenForge().Tap("p_tab_3").Tap("p_tab_2");  // the battle suits come again in the same parts
  player.Tap("p_item_slot_4").Sees("p_value_item[Iron ingot]", "1/2");
  // Composing brings the missing second ingot, and the forge window counts it without being opened
  // again.
  player.Tap("p_btn_get_more[Iron ingot]").Tap("p_btn_s_synthesize").Sees("p_value_item[Iron ingot]", "2/2");
  EXPECT_EQ(Owned("item_forge_ore"), 29);
  player.Tap("p_btn_craft").Sees("progressRightText", "00:*").Sees("[id_crafting]");
  EXPECT_EQ(Owned("item_forge_ingot"), 0);
  player.Tap("p_btn_cancel").Tap("EquipmentDismantleMediator/p_btn_dismantle").Sees("p_btn_craft");
  // Cancelling returns both ingots, the composed one included.
  EXPECT_EQ(Owned("item_forge_ingot"), 2);

  player.Tap("p_btn_craft").Tap("p_comp_btn_close_full_screen");
  // The forge window is closed by now, so the speed-up is reached through the building's own menu.
  player.TapBuilding("forge").Tap("city_building_item_speedup").Tap("p_btn_use").SeesNo("SpeedupUIMediator");
  EXPECT_EQ(Owned("item_forge_speedup_15m"), 4);
  // With a finished piece waiting, a tap on the building collects it instead of opening the menu.
  player.TapBuilding("forge").Sees("ForgeSuccessfullyMediator/[Guard's sword]").Tap("p_btn_equip");
  EXPECT_TRUE(IsWorn("item_guard_sword"));
}

TEST_F(EquipmentStory, AMaterialIsOnlyBoughtAtThePriceThatThePlayerHasSeen) {
  Own("item_forge_ingot", 0);
  Own("item_forge_ore", 3);
  const int64_t diamonds = Diamonds();
  // The first composing is still out while the player reopens the window and agrees to a price of
  // 15. Its answer changes what is missing, so that price no longer holds: one ingot comes from
  // the ore and no diamond is spent.
  OpenForge().Tap("p_item_slot_4").Hurry("Item:Compose").Tap("p_btn_get_more[Iron ingot]");
  player.Tap("p_btn_s_synthesize").Back().Tap("p_btn_get_more[Iron ingot]").Tap("p_btn_plus");
  player.Sees("p_btn_qk_synthesize", "*15*").Tap("p_btn_qk_synthesize");
  player.Tap("DiamondConsumeUIMediator/p_btn_confirm").Calm().Sees("[toast_offer_changed]");
  EXPECT_EQ(Owned("item_forge_ingot"), 1);
  EXPECT_EQ(Diamonds(), diamonds);
}

TEST_F(EquipmentStory, WhoAgreesToAPriceIsToldIfAnOrderBeforeHasClosedTheWindowThatAsked) {
  Own("item_forge_ingot", 0);
  Own("item_forge_ore", 3);
  const int64_t diamonds = Diamonds();
  // Here the window stays open, and the answer to the first order closes it while the question
  // about diamonds is on the screen. The player is told so, and pays nothing.
  OpenForge().Tap("p_item_slot_4").Tap("p_btn_get_more[Iron ingot]").Hurry("Item:Compose");
  player.Tap("p_btn_s_synthesize").Tap("p_btn_plus").Tap("p_btn_qk_synthesize");
  player.Tap("DiamondConsumeUIMediator/p_btn_confirm").Calm().Sees("[toast_closed_too_soon]");
  EXPECT_EQ(Diamonds(), diamonds);
}

TEST_F(EquipmentStory, DiamondsForgeAtOnceAndFinishWhatIsInWork) {
  OpenForge().Tap("p_item_slot_5").Tap("p_btn_instant").Tap("DiamondConsumeUIMediator/p_btn_confirm");
  player.Sees("ForgeSuccessfullyMediator/[Guard's falcon]").Tap("p_btn_equip");
  // Holds back only the collecting, so the state between finished and collected can be seen.
  player.Tap("p_item_slot_4").Tap("p_btn_craft").Wait(2s).Hurry("Player:CollectEquipment");
  player.Tap("p_btn_finish").Tap("DiamondConsumeUIMediator/p_btn_confirm").SeesNo("p_btn_finish");
  // In that state the piece still counts as being crafted and can be neither started again nor
  // cancelled.
  player.Sees("p_item_slot_4/[id_crafting]").SeesNo("p_btn_craft").SeesNo("p_btn_cancel").Calm();
  player.Sees("ForgeSuccessfullyMediator/[Guard's sword]");
  EXPECT_TRUE(IsWorn("item_guard_drone"));
  // Only owned, because unlike the falcon it was not put on.
  EXPECT_TRUE(IsOwned("item_guard_sword"));
}

TEST_F(EquipmentStory, AMaterialThatNoShopHasComesWithAPackage) {
  OpenForge().Tap("p_icon_chevron_collapsed_back#2").Tap("p_item_slot_1#2").Tap("p_btn_craft");
  // The material has no other source to tap for, so the button leads to a package bought with
  // money.
  player.Sees("[toast_not_enough_material]").Tap("p_btn_get_more_orange").Tap("p_btn_buy_money");
  player.Sees("IAPPackageBuySuccessUIMediator").CloseWindows();
  EXPECT_EQ(Owned("item_forge_scale"), 2);
}

TEST_F(EquipmentStory, ASuitGrowsAndShrinksWithItsPieces) {
  OpenForge().Tap("p_item_slot_3").Tap("p_btn_equip").Sees("[*Health +4.0%]").Sees("p_btn_remove");
  player.Tap("p_btn_remove").Sees("[Set bonus lost: *]");
  // The list of the suit's pieces names one that the forge makes.
  player.Sees("suit_equipment/[Guard's trousers]").Tap("p_comp_btn_close_full_screen");
  player.Open("PlayerProfileUIMediator").Tap("_showEquipmentPorperty").Sees("p_suit_name", "Guard's uniform");
  // The empty place in the profile leads to the forge, with a piece for that place already chosen.
  player.Tap("PlayerBenefitDetailsMeditor/p_comp_btn_close")
      .Tap("haveNoEquipment")
      .Sees("EquipmentMediator")
      .Sees("p_text_equipment_name", "Guard's trousers");
}

TEST_F(EquipmentStory, APieceIsWornThoughAnotherOrderIsUnderWay) {
  Own("item_forge_ingot", 2);
  // "Player:" covers both the crafting and the wearing, so the second order is given while the
  // first is unanswered; both must take effect.
  OpenForge().Tap("p_item_slot_4").Hurry("Player:").Tap("p_btn_craft");
  player.Tap("p_item_slot_3").Wait(1s).Tap("p_btn_equip").Calm();
  EXPECT_EQ(Owned("item_forge_ingot"), 0);
  EXPECT_TRUE(IsWorn("item_guard_trousers"));
}

TEST_F(EquipmentStory, PiecesAreEnhancedAndTakenApart) {
  const auto setLevel = [this](int level) {
    player.Put("user_info", Json::Object({{"uid", Uid()}, {"level", level}}));
  };
  // Kept so that the level can be put back, as the enhancement below needs it.
  const int level = ModuleRefer::PlayerModule().UserInfo()->level;
  OpenForge().Tap("p_item_slot_0").Tap("p_btn_enhance");
  // The level drops while the window is already open, and 15 is just below the 16 it asks for.
  setLevel(15);
  player.Tap("EquipmentEnhanceMediator/p_btn_enhance").Sees("[Needs lord level 16]");
  setLevel(level);
  player.Tap("EquipmentEnhanceMediator/p_btn_enhance")
      .Tap("DiamondConsumeUIMediator/p_btn_confirm")
      .Sees("ForgeSuccessfullyMediator/[Royal helmet]");
  player.Tap("ForgeSuccessfullyMediator/p_btn_equip").Sees("p_text_equipment_name", "Royal helmet");
  EXPECT_TRUE(IsWorn("item_royal_helmet"));
  // Enhancing uses the old piece up: the royal helmet takes its place.
  EXPECT_FALSE(IsOwned("item_guard_helmet"));

  // The helmet is being worn and is refused; the trousers below are not worn and can go.
  player.Tap("p_btn_dismantle").Tap("EquipmentDismantleMediator/p_btn_dismantle");
  player.Sees("[toast_forge_dismantle_unequip_tip]");
  player.Tap("p_item_slot_3").Tap("p_btn_dismantle").Tap("EquipmentDismantleMediator/p_btn_dismantle");
  player.Sees("HudItemCollectionMediator");
  EXPECT_FALSE(IsOwned("item_guard_trousers"));
  player.Tap("p_btn_handbook")
      .Tap("EquipmentHandBookUIMediator/p_item_avatar#3")
      .Sees("p_little_title_text", "*trousers");
}

TEST_F(EquipmentStory, TheEnhancedPieceStaysChosenAmongThoseThatTheLordOwns) {
  OpenForge().Tap("p_tab_1");
  // Walks along the list until the name fits, so the test does not depend on the order of the
  // pieces.
  for (int place = 1; player.Read("p_text_equipment_name") != "Guard's trousers"; ++place) {
    player.Tap("p_equipment_table/p_item_avatar#" + std::to_string(place));
  }
  player.Tap("p_btn_enhance").Tap("EquipmentEnhanceMediator/[id_uppercase_enhance]");
  player.Tap("DiamondConsumeUIMediator/p_btn_confirm").Sees("ForgeSuccessfullyMediator").Back();
  player.Sees("p_text_equipment_name", "Royal trousers");
}

TEST_F(EquipmentStory, WhatIsAlreadyBeingDoneWithAPieceIsNotOfferedOnceMore) {
  // More than one enhancement would take, so a second one could not fail for want of ingots.
  Own("item_forge_ingot", 9);
  OpenForge().Tap("p_item_slot_3").Tap("p_btn_enhance").Hurry("Player:");
  player.Tap("EquipmentEnhanceMediator/[id_uppercase_enhance]").Tap("DiamondConsumeUIMediator/p_btn_confirm");
  // The window is opened once more while the order is out. The answer must close it, since the
  // piece it shows is gone.
  player.Back().Tap("p_btn_enhance").Calm().Sees("ForgeSuccessfullyMediator");
  player.SeesNo("EquipmentEnhanceMediator").Back().Tap("p_btn_dismantle").Hurry("Player:");
  // The same with taking apart: the second order meets a piece already being dismantled and leaves
  // no window behind.
  player.Tap("EquipmentDismantleMediator/p_btn_dismantle").Tap("p_btn_dismantle");
  player.Tap("EquipmentDismantleMediator/p_btn_dismantle").Calm().SeesNo("EquipmentDismantleMediator");
  EXPECT_FALSE(IsOwned("item_royal_trousers"));
}

TEST_F(EquipmentStory, APieceThatIsFinishedBehindAnotherWindowIsCollectedOnTheWayBack) {
  Own("item_forge_ingot", 2);
  OpenForge().Tap("p_item_slot_4").Tap("p_btn_craft").Tap("p_tab_1");
  // The piece is finished while the chip window covers the forge; collecting waits until the
  // player is back.
  player.Open("EQChipUIMediator").Skip(24h).Wait(2s).Back();
  player.Sees("ForgeSuccessfullyMediator/[Guard's sword]");
  EXPECT_TRUE(IsOwned("item_guard_sword"));
}

TEST_F(EquipmentStory, ASuitIsMarkedUntilNothingCanBeForgedOrEnhancedForIt) {
  // Plenty of everything, so that only the pieces themselves decide whether the mark is shown.
  for (const char* item : {"item_forge_ingot", "item_forge_thread", "item_guard_sword_scroll"}) {
    Own(item, 100);
  }
  const EquipmentModule& equipment = ModuleRefer::EquipmentModule();
  const LogicSuit& suit = *equipment.BattleSuitGroup().front();
  EXPECT_TRUE(equipment.GetNotificcationItems(suit));
  for (int32_t position = 1; position <= 6; ++position) {
    // Takes the piece for each of the six positions from the suit's first row. Once all of them
    // are owned nothing is left to forge or enhance.
    const auto* best = LogicSuit::GetEquipmentByType(position, *suit.RowSuit().front());
    player.Put("user_equipment", Json::Object({{"uid", Uid()},
                                               {"i_equipment_group", best->InternalId},
                                               {"i_equipment", best->DefaultEquipment}}));
  }
  EXPECT_FALSE(equipment.GetNotificcationItems(suit));
}

TEST_F(EquipmentOfTheYoung, ADrawingWaitsForAPieceWithSlots) {
  // There are drawings enough, so what is missing can only be a piece to put the chip in.
  Own("item_forge_chip_plan", 9);
  player.Open("EQChipUIMediator").Tap("p_base_item_atlas/p_item_slot#1").SeesNo("p_highlight_activate");
  player.Tap("p_btn_activate_1").Sees("[toast_forge_equipment_required]");
}

TEST_F(EquipmentStory, AChipIsActivatedComposedAndInsertedFromItsResult) {
  OpenChips().Tap("p_item_avatar[Guard's coat]").Tap("p_content_center/p_btn_chips#2");
  player.Tap("p_base_item_atlas/p_item_slot#2")
      .Tap("p_btn_activate_2")
      .Tap("ItemViewUnlockUIMediator/p_btn_continue");
  // Composing offers the new chip at once, and this button puts it into the slot chosen above.
  player.Tap("p_btn_forge_2").Tap("ItemViewForgeUIMediator/p_btn_operatiion");
  EXPECT_EQ(ChipIn("item_guard_coat", 1), "item_chip_armour_superior_0");
}

TEST_F(EquipmentStory, ChipsAreRaisedSwitchedRemovedAndSold) {
  // No slot is tapped first: the window opens with the first slot of the boots chosen.
  OpenChips().Sees("p_text_name_top_right", "Solid assault chip").Tap("p_btn_enhance_2");
  player.Tap("ItemViewUpgradeUIMediator/p_btn_continue").Sees("p_text_max_level");
  EXPECT_EQ(ChipIn("item_royal_boots", 0), "item_chip_assault_standard_2");
  // Replacing changes the chip in the slot directly, without removing the old one first.
  player.Tap("p_item_slot#2").Tap("p_btn_replace").Sees("p_btn_remove");
  EXPECT_EQ(ChipIn("item_royal_boots", 0), "item_chip_assault_superior_1");
  player.Tap("p_btn_remove").Sees("p_btn_equip");
  EXPECT_EQ(ChipIn("item_royal_boots", 0), "");
  // Read just before the sale, since raising the chip has changed the dust already.
  const int64_t dust = ChipDust();
  player.Tap("p_btn_decompose")
      .Tap("ItemDecomposeUIMediator/p_btn_confirm")
      .SeesNo("ItemDecomposeUIMediator");
  EXPECT_GT(ChipDust(), dust);
}

TEST_F(EquipmentStory, ASpareChipStaysChosenWhenItIsRaisedOrSold) {
  // The spare chip shares its kind with the one in the boots, so this shows that the right one was
  // raised.
  const std::string worn = ChipIn("item_royal_boots", 0);
  OpenChips()
      .Tap("p_item_slot#3")
      .Sees("p_text_name_top_right", "Standard assault chip")
      .Tap("p_btn_enhance_2");
  player.Tap("ItemViewUpgradeUIMediator/p_btn_continue").SeesNo("p_btn_remove");
  player.Sees("p_text_name_top_right", "Solid assault chip");
  EXPECT_EQ(ChipIn("item_royal_boots", 0), worn);

  // Three such chips were spare and one has been raised, so the stack now counts 2.
  player.Tap("p_btn_depot").Tap("EquipmentGemComponent[x 2]").Tap("p_btn_left");
  player.Slide("EquipmentStoneSellUIMediator/p_group_slider", 1).Tap("p_btn_sell").Wait(3s);
  player.Sees("EquipmentsStoneUIMediator/[id_uppercase_microchip_sell]");
}

TEST_F(EquipmentStory, TheChosenSlotIsEmptiedAndFilledByItsOwnWindows) {
  const char* slot = "p_content_center/p_btn_chips#1";
  // The first slot is chosen on opening, so one tap already opens its window; an empty slot leads
  // to the one for inserting.
  OpenChips().Tap(slot).Tap("EquipmentStoneOperationUIMediator/p_btn_left");
  EXPECT_EQ(ChipIn("item_royal_boots", 0), "");
  player.Tap(slot).Tap("p_gem#1").Tap("p_btn_insert").SeesNo("EquipmentGemInstallUIMediator");
  EXPECT_EQ(ChipIn("item_royal_boots", 0), "item_chip_assault_superior_1");

  const char* empty = "p_content_center/p_btn_chips#3";
  // The third slot needs two taps, one to choose it and one to open it. It is opened again while
  // the inserting is out, and the answer must close that window, as the slot is no longer empty.
  player.Tap(empty).Tap(empty).Tap("p_gem#1").Hurry("Gem:").Tap("p_btn_insert").Back().Tap(empty).Calm();
  player.SeesNo("EquipmentGemInstallUIMediator");
}

TEST_F(EquipmentStory, AChipIsRemovedThoughItIsBeingRaised) {
  // Dust enough to pay for the raising, so that this order is a valid one.
  player.Put("user_info_ext", Json::Object({{"uid", Uid()}, {"lord_gem_exp", 5'000}}));
  // Raising and removing are both on their way before either is answered. The removal must still
  // reach the chip, though it has become another item.
  player.Open("EquipmentsStoneUIMediator").Hurry("Gem:").Tap("p_btn_right").Tap("p_btn_left").Calm();
  player.Sees("ItemViewUpgradeUIMediator");
  EXPECT_EQ(ChipIn("item_royal_boots", 0), "");
}

TEST_F(EquipmentStory, ANewPieceIsShownOnceThePlayerIsFree) {
  OpenForge().Tap("p_item_slot_0").Tap("p_btn_enhance").Tap("EquipmentEnhanceMediator/p_btn_enhance");
  // The player is reading mail when the answer comes. The new piece waits, and is shown after the
  // way back.
  player.Hurry("Player:").Tap("DiamondConsumeUIMediator/p_btn_confirm").CloseWindows().Tap("[Mail]").Calm();
  player.Wait(1s).SeesNo("ForgeSuccessfullyMediator").Back().Sees("ForgeSuccessfullyMediator");
}

TEST_F(EquipmentStory, NewsOfARaisedChipDoNotFollowThePlayer) {
  OpenChips().Hurry("Gem:").Tap("p_btn_enhance_2").CloseWindows().Tap("[Mail]").Calm().Wait(1s);
  // Unlike a new piece, a raised chip is not announced later; only its effect remains.
  player.Sees("MailMainUIMediator").SeesNo("ItemViewUpgradeUIMediator");
  EXPECT_EQ(ChipIn("item_royal_boots", 0), "item_chip_assault_standard_2");
}

TEST_F(EquipmentStory, TheDepotOfChipsSellsAsManyAsTheSliderSays) {
  const auto itemsOf = [](const std::vector<EquipmentStoneModule::PackageRow>& rows) {
    std::vector<std::string> items;
    for (const auto& row : rows) {
      // The size of the literal counts its closing zero, so 10 characters go and the underscore
      // after "item_chip" with them: "item_chip_craft_superior_0" becomes "craft_superior_0".
      items.push_back(ConfigRefer::ItemlistConfig().i2s(row->i_item).substr(std::size("item_chip")));
    }
    return items;
  };
  const EquipmentStoneModule& chips = ModuleRefer::EquipmentStoneModule();
  // Superior chips come before standard ones, and the level does not decide between kinds:
  // assault_standard_0 stands before armour_standard_1.
  EXPECT_THAT(itemsOf(chips.GetGemOrderList()),
              testing::ElementsAre("assault_superior_1", "craft_superior_0", "assault_standard_0",
                                   "armour_standard_1", "supply_standard_0"));
  EXPECT_THAT(itemsOf(chips.GetGemOrderListByType("assault")),
              testing::ElementsAre("assault_superior_1", "assault_standard_0"));

  const int64_t dust = ChipDust();
  OpenChips().Tap("p_btn_depot").Tap("EquipmentGemComponent[x 3]").Tap("p_btn_left");
  // Sliding to 1 takes the whole stack.
  player.Slide("EquipmentStoneSellUIMediator/p_group_slider", 1)
      .Tap("p_btn_sell")
      .Sees("HudItemCollectionMediator");
  // Three chips at 40 each bring 120 dust.
  EXPECT_EQ(ChipDust(), dust + 3 * 40);
  EXPECT_EQ(Owned("item_chip_assault_standard_0"), 0);
}
