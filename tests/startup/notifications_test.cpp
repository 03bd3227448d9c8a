// The reminders that the game leaves with the device when it goes away, and the way back from one.
#include "data/config/building_type.h"
#include "data/config/buildings.h"
#include "data/config/equipment.h"
#include "data/config/items.h"
#include "data/config/research.h"
#include "data/config/resources.h"
#include "data/config/troops.h"
#include "data/db/city_tile.h"
#include "engine/camera/camera.h"
#include "engine/platform/app_events.h"
#include "framework/assets/io_utils.h"
#include "framework/service/tables_ahead.h"
#include "game/base/job_constant.h"
#include "game/base/module_refer.h"
#include "game/features/alliance_economy/tech/alliance_tech_module.h"
#include "game/startup/settings/setting_module.h"
#include "sdk/device/pl_android_impl.h"
#include "sdk/distribution_manager.h"
#include "sdk/pl_internal.h"
#include "support/game_in_city.h"

namespace {

using testing::AllOf;
using testing::ElementsAre;
using testing::Ge;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Le;

// Checks the reminders that the game hands to the device when it is paused, and where the camera
// goes when one of them opens the game. A recording device takes the place of the phone's native
// side: records are changed as if the server had sent them, Leave pauses the game, and the
// reminders of one kind are compared by slot, delay and words. Each pause rebuilds the whole list
// from the current records, so a test can change a record and leave again without coming back in
// between.
constexpr int64_t PlayerUid = 5001;

// The slot is 0 for what belongs to no building place, such as research or a timer. The delay
// counts in seconds from the moment of leaving.
struct Reminder {
  std::string kind;
  std::string message;
  int slot;
  int delay;
};

/// A device that keeps what it is told to show.
struct Device : NativeBridge {
  // Arguments are read by position: 2 is the message, 3 the data as JSON text and 5 the delay.
  // std::get throws if one of them has another type, so a changed call signature shows up here at
  // once. Other methods are ignored and get an empty answer.
  std::string CallStatic(std::string_view method, std::initializer_list<NativeArg> arguments) override {
    const NativeArg* argument = arguments.begin();
    if (method == "cancelLocalNotifications") {
      reminders.clear();
    } else if (method == "displayLocalNotification") {
      const Json data = Json::Parse(std::get<std::string>(argument[3]))["dave"];
      reminders.push_back({data["no_id"].AsText(), std::get<std::string>(argument[2]),
                           data["slot_id"].AsInt(), std::get<int32_t>(argument[5])});
    }
    return {};
  }

  std::vector<Reminder> reminders;
};

class NotificationsTest : public GameInCity {
 protected:
  void SetUp() override {
    GameInCity::SetUp();
    // Comes after the base class's set-up, so that the platform chosen here is the one in use when
    // the test pauses the game.
    PLInternal::Use(std::make_shared<PLAndroidImpl>(phone));
  }

  std::vector<Reminder> Leave(std::string_view kind) const {
    engine::AppEvents::Pause()(true);
    // Works on a copy, so phone->reminders still holds all kinds for tests that count the whole
    // list.
    std::vector<Reminder> found = phone->reminders;
    std::erase_if(found, [kind](const Reminder& reminder) { return reminder.kind != kind; });
    return found;
  }

  /// The server's clock goes on while a test runs.
  static auto Is(int slot, int delay, const std::string& words = "") {
    // The delay may fall short by up to 100 seconds but may not exceed the given one: 900 accepts
    // 800 to 900. Without words the message is not checked, as every text contains the empty one.
    return AllOf(testing::Field(&Reminder::slot, slot), testing::Field(&Reminder::message, HasSubstr(words)),
                 testing::Field(&Reminder::delay, AllOf(Le(delay), Ge(delay - 100))));
  }

  // The job number depends on the type alone, 9000 + type, so starting a type again replaces its
  // job instead of adding a second one. With 0 seconds it is over at once.
  static void StartJob(int type, int64_t seconds, const Json& trace) {
    Receive("user_job", Json::Object({{"uid", PlayerUid},
                                      {"job_id", 9000 + type},
                                      {"event_type", type},
                                      {"state", "running"},
                                      {"time_start", Now()},
                                      {"time_end", Now() + seconds},
                                      {"trace", trace}}));
  }

  static void Change(const char* table, const char* column, const Json& value) {
    Receive(table, Json::Object({{"uid", PlayerUid}, {column, value}}));
  }

  const std::shared_ptr<Device> phone = std::make_shared<Device>();
};

TEST_F(NotificationsTest, EachLeavingReplacesTheRemindersAndAReturnClearsThem) {
  // The result is dropped on purpose: if the second leaving added to the list instead of replacing
  // it, each day below would appear twice.
  Leave("callback");
  std::vector<int> days;
  for (const Reminder& reminder : Leave("callback")) {
    // Whole division rounds down, so a delay even one second short of 5 days would give 4 and
    // fail.
    days.push_back(reminder.delay / 86400);
  }
  EXPECT_THAT(days, ElementsAre(1, 2, 3, 5, 10, 15, 20));
  engine::AppEvents::Pause()(false);
  EXPECT_THAT(phone->reminders, IsEmpty());
  EXPECT_EQ(SettingModule::CreateMsgData("build_finish", 12),
            R"({"dave":{"no_id":"build_finish","slot_id":12}})");
}

TEST_F(NotificationsTest, JobsNameWhatTheyMakeAndWhere) {
  const auto any = [](const auto&) { return true; };
  const int32_t wall = DBRefer::CityTileDatabase().GetWall(PlayerUid)->i_building;
  const std::string wallName = ConfigRefer::BuildingsConfig().Find(wall)->Type2Cell()->LocName();
  const auto* unit = ConfigRefer::UnitStatsConfig().First(any);
  const auto* resource = ConfigRefer::ResourceMainConfig().First(any);
  const auto* research = ConfigRefer::ResearchMainConfig().First(any);
  const auto* sword = ConfigRefer::ItemlistConfig().Find("item_guard_sword");
  // An equipment entry is found by the number of its item, written as text. That is why the
  // finished piece is expected under the item's name.
  const auto* forged = ConfigRefer::EquipmentMainConfig().Find(std::to_string(sword->InternalId));
  using namespace UserJobConstant;
  // Each case gives the job type, its trace, the kind of reminder, the slot and the expected
  // words. Research and forging have no i_slot in their trace and are expected with slot 0. Troops
  // read as name and count, resources as count and name.
  const std::tuple<int, Json, const char*, int, std::string> cases[] = {
      {BUILDING_CONSTRUCTION, Json::Object({{"i_building", wall}, {"i_slot", 12}}), "build_finish", 12,
       wallName},
      {BUILDING_TRANSFORM, Json::Object({{"i_to_building", wall}, {"i_slot", 13}}), "transform_finish", 13,
       wallName},
      {TRAIN_TROOP, Json::Object({{"i_troop", unit->InternalId}, {"troop_count", 50}, {"i_slot", 14}}),
       "train_finish", 14, unit->LocName() + " x 50"},
      {RESOURCE_COMBINE, Json::Object({{"i_resource", resource->InternalId}, {"count", 7}, {"i_slot", 15}}),
       "manufacture_finish", 15, "7 " + resource->LocName()},
      {RESEARCH, Json::Object({{"i_research", research->InternalId}}), "research_finish", 0,
       research->Group2Cell()->LocName()},
      {FORGE_EQUIPMENT, Json::Object({{"i_equipment", forged->InternalId}}), "forge_finish", 0,
       sword->LocName()}};
  for (const auto& [type, trace, kind, slot, words] : cases) {
    StartJob(type, 900, trace);
    EXPECT_THAT(Leave(kind), ElementsAre(Is(slot, 900, words))) << kind;
    // The same job number again, now ending immediately, takes the place of the running one.
    StartJob(type, 0, trace);
    EXPECT_THAT(Leave(kind), IsEmpty()) << kind << " is over";
    // This trace has a slot but no product, so no reminder is made, even though the job still runs
    // for 900 seconds.
    StartJob(type, 900, Json::Object({{"i_slot", 12}}));
    EXPECT_THAT(Leave(kind), IsEmpty()) << kind << " makes nothing that is known";
  }
}

TEST_F(NotificationsTest, TimersRemindWhileTheirGroupIsOn) {
  constexpr int Shield = 99;  // any job that reminds of nothing by itself
  Change("user_info_ext", "stamina_recover_time", Now() + 1000);
  Change("timer_quest", "next_start_time", Now() + 2000);
  Receive("user_vault", Json::Object({{"uid", PlayerUid}, {"i_vault", 1}, {"expire_time", Now() + 3000}}));
  // The second value tells whether donating is still possible. With 1 there is nothing to remind
  // of despite the cooldown; with 0 its end is announced.
  ModuleRefer::AllianceTechModule().SetTechCd(AllianceTechCD{static_cast<int32_t>(Now() + 4000), 1});
  EXPECT_THAT(Leave("alliance_donate_cd_finish"), IsEmpty()) << "he can go on donating";
  ModuleRefer::AllianceTechModule().SetTechCd(AllianceTechCD{static_cast<int32_t>(Now() + 4000), 0});
  StartJob(Shield, 5000, Json::Object());
  // The shield's reminder is found through this column, which must name the job started just
  // above, 9099.
  Change("city", "peace_shield_job_id", 9000 + Shield);
  const std::pair<const char*, int> cases[] = {{"lord_stamina_full_for_normal", 1000},
                                               {"limit_mission_can_get", 2000},
                                               {"treasury_can_get", 3000},
                                               {"alliance_donate_cd_finish", 4000},
                                               {"protection_time_up", 5000}};
  for (const auto& [kind, delay] : cases) {
    EXPECT_THAT(Leave(kind), ElementsAre(Is(0, delay))) << kind;
  }

  Change("user_info", "notification_config", Json::Object({{"3", false}, {"8", false}}));
  EXPECT_EQ(Leave("protection_time_up").size(), 1);
  // The 7 are the "callback" reminders for the days 1 to 20. With the one for the shield that
  // makes 8, so the other four timers have fallen silent with their groups 3 and 8.
  EXPECT_EQ(phone->reminders.size(), 1 + 7);
}

TEST_F(NotificationsTest, OnlyTheStoreThatFillsNextReminds) {
  const auto stores =
      DBRefer::CityTileDatabase().All([](const auto& tile) { return tile.IsBasicResource(); });
  // Has to stop the test, because the third store is used by index below.
  ASSERT_GE(stores.size(), 3);
  for (size_t i = 0; i < stores.size(); ++i) {
    const int64_t left = i == 0 ? -5 : i == 2 ? 300 : 900;  // the first one is full already
    // MaxStorage serves as the number of seconds a store takes to fill. With 3600 and 300 left,
    // the last collection was 3300 seconds ago. The first store gets -5 and has been full for 5
    // seconds, so the third, with 300 against 900, is the next one.
    const int64_t collected =
        Now() + left - ConfigRefer::BuildingsConfig().Find(stores[i]->i_building)->MaxStorage;
    Receive("city_tile", Json::Object({{"uid", PlayerUid},
                                       {"i_slot", stores[i]->i_slot},
                                       {"in_building", Json::Object({{"update_time", collected}})}}));
  }
  EXPECT_THAT(Leave("resource_building_full"), ElementsAre(Is(stores[2]->i_slot, 300)));
}

TEST_F(NotificationsTest, TheSpyNamesTheFirstOfHisRewards) {
  const auto* sword = ConfigRefer::ItemlistConfig().Find("item_guard_sword");
  // The order of writing counts: the sword stands first and is named, although the other reward
  // has the larger count.
  const Json rewards = Json::Object({{std::to_string(sword->InternalId), 3}, {"1", 9}});
  IOUtils::WriteGameAsset(
      "GameAssets/Config/intelligence_refresh.json",
      Json::Array({Json::Object({{"InternalId", 6400001}, {"Id", "1"}, {"RewardId", rewards}})}).Write());
  TablesAhead::Current().reset();  // it has read the file of before
  // The reward is not in this record: i_intelligence points to the entry written above, and
  // active_time sets the delay of 600 seconds.
  Receive("intelligence",
          Json::Object({{"uid", PlayerUid}, {"i_intelligence", 6400001}, {"active_time", Now() + 600}}));
  EXPECT_THAT(Leave("intelligence_refresh"), ElementsAre(Is(0, 600, sword->LocName() + " x 3")));
}

TEST_F(NotificationsTest, AReminderThatOpensTheGameLeadsToItsPlace) {
  const auto cameraAfter = [](const char* kind, int slot) {
    PLInternal::receivePushNotificationMessage(SettingModule::CreateMsgData(kind, slot));
    // Gives the camera time to reach its place before its position is read. The notification must
    // be used up by then, or it would still be pending for the next one.
    Pass(3);
    EXPECT_TRUE(DistributionManager::Instance().NotificationData.IsNull());
    return SceneRefer::CityScene()->EngineCamera()->Place().Position();
  };
  const auto& tiles = DBRefer::CityTileDatabase();
  const engine::Vector3 atWall = cameraAfter("build_finish", tiles.GetWall(PlayerUid)->i_slot);
  const int store = tiles.All([](const auto& tile) { return tile.IsBasicResource(); }).front()->i_slot;
  // A store's slot is sent along, but the view is the wall's: for an attack the slot is not
  // followed.
  EXPECT_LT(glm::distance(cameraAfter("be_attacked", store), atWall), 0.01f);
  EXPECT_GT(glm::distance(cameraAfter("resource_building_full", store), atWall), 0.5f);
  // The step before has moved the camera to the store, so this one shows a real return to the
  // wall's view. In another order it would prove less.
  EXPECT_LT(glm::distance(cameraAfter("limit_mission_can_get", 0), atWall), 0.01f);
}

}  // namespace
