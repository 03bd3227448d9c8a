// The rows and texts that the tests of the common UI work with. A name is its own text.
#pragma once

#include <cstdint>

#include "tests/support/tables_folder.h"

namespace Rows {

// Writes the tables and texts that the UI tests read, and names the ids of their rows. Write is
// the entry point: it adds the items, then the effects linked to them, then heroes, resources and
// the rest. The rows refer to one another by id or by name, so a change in one table usually needs
// its partner changed too. The enum counts up from 200001 and has to keep the order of the item
// rows, which carry their numbers as plain text: PlanShred is the seventh and so 200007.
enum Item : int32_t {
  Hammer = 200001,
  Ghost,
  Chest,
  Choice,
  Sword,
  SwordPlan,
  PlanShred,
  Badge,
  GreatBadge,
  Gem,
  GreatGem,
  Study,
  Saddle,
  Hero,
  HeroChip,
  LostHero,
  ChoiceShred,
  Relic,
};
// Ids from tables other than the item list, which is why they stand outside the enum.
inline constexpr int32_t Wood = 100001, Reservists = 100002;
inline constexpr int32_t Attack = 900001, Health = 900002;
inline constexpr int32_t Archers = 300001, Torch = 18500001, Drawing = 24800001;

// Placeholders go by position or by name. A key missing here is shown as it is, and some tests
// rely on that, such as the one expecting "id_not_activated".
inline constexpr const char* Texts = R"json({
  "id_lv_num": "Lv. {1}", "id_requires_lord_level_num": "needs level {0}", "id_item_probability_num": "{0} at {1}",
  "banner_activate_building_level_num": "from level {0}", "gift_from": "from {name}", "needs_vip": "{0} to {1}"})json";

// Para1 holds the name of a row elsewhere, and the type decides in which table: "loot" is a drop
// group, "offer" a choice group, "to_plan" a recipe, "mira_3" a hero at a level and "mira" the
// hero as such. "nobody" leads nowhere, which the test of missing rows needs.
inline void WriteItems(const TablesFolder& tables) {
  tables.Write("itemlist", R"([
    {"InternalId": 200001, "Id": "hammer", "Type": "speedup", "Quality": 2, "Name": "Hammer", "Description": "Builds",
     "Image": "sp_item_frame_2", "ImageCentral": "sp_icon_build", "ImageChip": "sp_icon_time", "ImageChip_2": "sp_icon_vip",
     "ImageCentralScaling": 0.5, "GetWay": ["Shop", "Quests"]},
    {"InternalId": 200002, "Id": "ghost", "Type": "abnormal", "Name": "Ghost"},
    {"InternalId": 200003, "Id": "chest", "Type": "chest", "Para1": "loot", "Description": "Shut"},
    {"InternalId": 200004, "Id": "choice", "Type": "choose_chest", "Para1": "offer", "Description": "Choose"},
    {"InternalId": 200005, "Id": "sword", "Type": "equipment", "Name": "Sword", "Description": "Sharp"},
    {"InternalId": 200006, "Id": "plan", "Type": "equipment_scroll", "Name": "Plan", "Description": "Drawn"},
    {"InternalId": 200007, "Id": "shred", "Type": "equipment_scroll_chip", "UseType": 2, "Para1": "to_plan", "Description": "Torn"},
    {"InternalId": 200008, "Id": "badge", "Type": "badge", "Name": "Badge", "Description": "Shiny"},
    {"InternalId": 200009, "Id": "great_badge", "Type": "badge"},
    {"InternalId": 200010, "Id": "gem", "Type": "gem", "Description": "Red"},
    {"InternalId": 200011, "Id": "great_gem", "Type": "gem"},
    {"InternalId": 200012, "Id": "study", "Type": "beast_study", "Description": "Wise"},
    {"InternalId": 200013, "Id": "saddle", "Type": "beast_equipment", "Description": "Soft"},
    {"InternalId": 200014, "Id": "hero", "Type": "hero", "Para1": "mira_3", "ImageChip_2": "sp_icon_vip", "GetWay": ["Summon"]},
    {"InternalId": 200015, "Id": "chip", "Type": "hero_chip", "Para1": "mira", "Description": "A token"},
    {"InternalId": 200016, "Id": "lost", "Type": "hero", "Para1": "nobody"},
    {"InternalId": 200017, "Id": "choice_shred", "Type": "piece", "UseType": 2, "Para1": "to_choice", "Description": "Bit"},
    {"InternalId": 200018, "Id": "relic", "Type": "collect"}])");
  // The result maps an item id to an amount: shred 200007 names "to_plan", which gives one 200006,
  // the sword's plan.
  tables.Write("item_compose", R"([{"InternalId": 8900001, "Id": "to_plan", "ResultItem": {"200006": 1}},
                                   {"InternalId": 8900002, "Id": "to_choice", "ResultItem": {"200004": 1}}])");
  tables.Write("drop_group", R"([{"InternalId": 3000001, "Id": "loot"}])");
  // The rows belong to the chest through group 3000001. They differ on purpose in shape: a fixed
  // amount of 5, a chance of 0, no amounts at all, and a range from 1 to 3.
  tables.Write("drop_main", R"([
    {"InternalId": 2900001, "Id": "a", "DropGroup": 3000001, "ItemId": 200001, "Chance": 2500, "MinValue": 5, "MaxValue": 5},
    {"InternalId": 2900002, "Id": "b", "DropGroup": 3000001, "ItemId": 200001, "Chance": 0, "MinValue": 1, "MaxValue": 1},
    {"InternalId": 2900003, "Id": "c", "DropGroup": 3000001, "ItemId": 200001, "Chance": 100},
    {"InternalId": 2900004, "Id": "d", "DropGroup": 3000001, "ItemId": 200005, "Chance": 5, "MinValue": 1, "MaxValue": 3}])");
  tables.Write("choose_chest_group", R"([{"InternalId": 12300001, "Id": "offer"}])");
  // The choice names "offer", whose number 12300001 is repeated here, and so offers four hammers.
  tables.Write(
      "choose_chest_main",
      R"([{"InternalId": 12200001, "Id": "a", "GroupId": 12300001, "Item": 200001, "Quantity": 4}])");
}

inline void WriteEffects(const TablesFolder& tables) {
  const std::string weak = R"([{"benefit_id": 900001, "benefit_value": 1}])";
  // Two benefits against the single one in weak. This is where the 2 comes from that the item tips
  // expect for sword, plan and shred.
  const std::string strong =
      R"([{"benefit_id": 900001, "benefit_value": 6}, {"benefit_id": 900002, "benefit_value": 4}])";
  // Puts a comma before the columns and the brace after them, so columns must not be empty or end
  // in a comma.
  const auto row = [](int32_t id, const std::string& name, const std::string& columns) {
    return "{\"InternalId\": " + std::to_string(id) + ", \"Id\": \"" + name + "\", " + columns + "}";
  };
  // Makes two levels, the first pointing to the second. For the badge they are named "200008" and
  // "200009", so the greater item has to follow directly in the enum. The second has no "Next" and
  // ends the chain. Whatever is passed as more goes right before "Next" and therefore must end in
  // a comma.
  const auto levels = [&](int32_t item, const std::string& more) {
    return "[" +
           row(1, std::to_string(item),
               more + "\"Next\": " + std::to_string(item + 1) + ", \"Benefits\": " + weak) +
           "," + row(2, std::to_string(item + 1), "\"Benefits\": " + strong) + "]";
  };
  tables.Write("benefits", R"([{"InternalId": 900001, "Id": "attack", "Type": "integer", "LocKey": "Attack"},
                               {"InternalId": 900002, "Id": "health", "Type": "integer", "LocKey": "Health"}])");
  tables.Write("building_badge_main", levels(Badge, R"("UnlockLevel": [5, 10], )"));
  tables.Write("lord_gem_main", levels(Gem, ""));
  // One row, so the study shows a single level. Its name is the item's number written out, and it
  // must change along with the enum.
  tables.Write("beast_study_main", "[" + row(1, "200012", R"("Level": 2, "Benefits": )" + weak) + "]");
  // Unlike the study, the saddle is tied to its item by the column "ItemId", not by the name of
  // the row.
  tables.Write("beast_equipment", "[" + row(1, "saddle", R"("ItemId": 200013, "Benefits": )" + weak) + "]");
  // "ForgeScroll" ties the plan 200006 to the sword, and the required level 10 is the one the
  // requirement test goes around. The column is called "Benefit" here, without the s of the other
  // tables.
  tables.Write(
      "equipment_main",
      "[" + row(1, "200005", R"("EquipLevelReq": 10, "ForgeScroll": 200006, "Benefit": )" + strong) + "]");
  // Level 3 of the hero. "Group" leads to hero 21, whose "DefaultHero" 11 leads back to this row.
  tables.Write("hero_main", "[" + row(11, "mira_3", R"("Group": 21, "Level": 3, "Benefits": )" + weak) + "]");
}

// Tables that a single test needs, such as "function_open" or "phone_type", are not here; that
// test writes them itself.
inline void Write(const TablesFolder& tables) {
  WriteItems(tables);
  WriteEffects(tables);
  // 31 and 41 are the rows of the two type tables that follow.
  tables.Write(
      "hero",
      R"([{"InternalId": 21, "Id": "mira", "Name": "Mira", "Description": "Reads stars", "DefaultHero": 11,
                            "ParliamentType": 31, "MineType": 41}])");
  tables.Write("hero_parliament_type", R"([{"InternalId": 31, "Id": "a", "Name": "Scholar"}])");
  tables.Write("hero_mine_type", R"([{"InternalId": 41, "Id": "a", "Name": "Digger"}])");
  // The second resource has neither name, text nor icon.
  tables.Write("resource_main", R"([
    {"InternalId": 100001, "Id": "resource_wood", "Name": "Wood", "Description": "Burns", "Icon": "sp_icon_resource_wood"},
    {"InternalId": 100002, "Id": "resource_reservist"}])");
  tables.Write(
      "unit_stats",
      R"([{"InternalId": 300001, "Id": "a", "Tier": 4, "LocNameId": "Archers", "Image": "sp_icon_troop_range"}])");
  // The torch has no description, and the reward test expects the reward's own text for it.
  tables.Write("dungeon_item",
               R"([{"InternalId": 18500001, "Id": "a", "Name": "Torch", "Icon": "sp_icon_wall_fire"}])");
  tables.Write("item_drawing",
               R"([{"InternalId": 24800001, "Id": "a", "Description": "Sketch", "Icon": "sp_icon_quest"}])");
}

}  // namespace Rows
