// An open window shows the present: whatever changes under it, it looks like the same window opened anew.
//
//   WINDOWS='Training*,DismissUIMediator' ctest -L windows -R Present     only these
#include "data/config/resources.h"
#include "data/db/city.h"
#include "data/db/city_ext.h"
#include "data/db/package.h"
#include "engine/input/input.h"
#include "game/base/economy_events.h"
#include "game/base/module_refer.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/features/player/player_module.h"
#include "support/story.h"
#include "windows/window_shares.h"

namespace {

/// These two grow by themselves, and experience never sinks.
bool IsSteady(const ResourceMainConfigCell& resource) {
  constexpr std::string_view Others[] = {"resource_reservist", "resource_beast_mine", "resource_lord_exp",
                                         "resource_beast_exp"};
  return std::ranges::find(Others, resource.Id) == std::end(Others);
}

/// The player's resources, items and troops by their numbers.
Json GoodsOfPlayer() {
  Json goods = DBRefer::CityExtDatabase().FindCell(ModuleRefer::PlayerModule().Uid())->city_troop;
  for (const auto* item : DBRefer::PackageDatabase().Rows()) {
    goods.Set(std::to_string(item->i_item), item->quantity);
  }
  for (const auto* resource : ConfigRefer::ResourceMainConfig().Rows()) {
    const int64_t owned = ModuleRefer::ResourceModule().GetResourceAmount(resource->InternalId);
    if (IsSteady(*resource) && owned > 0) {
      goods.Set(std::to_string(resource->InternalId), owned);
    }
  }
  return goods;
}

/// Things of which there are few are gone.
Json ThirdOf(const Json& goods) {
  Json third = Json::Object();
  for (const Json::Member& one : goods.Members()) {
    third.Set(one.Key(), one.value.AsLong() / 3);
  }
  return third;
}

constexpr size_t PresentShares = 24;

/// The bag's new things come first until it is opened again, and the menu belongs to the tile in the middle
/// of the view, which it moves. The others play something or count crystals, and are never twice the same.
constexpr std::string_view Exceptions[] = {
    "InventoryMediator",    "KingdomTouchCircleUIMediator", "ChapterQuestGuideUIMediator",
    "TalkDialogUIMediator", "HeroicSummonResultUIMediator", "PowerAdditionMediator",
    "MarqueeUIMediator",    "ChooseChestUIMediator",        "HeroMineMainUIMediator"};

/// The bar of a job comes with another job each time, the chosen speed-ups stay chosen while their job nears
/// its end, the expedition's map only fills the window that comes with it, and its sample of a battle is
/// always of today.
constexpr std::string_view ExceptionsFromTheDay[] = {"CityTimerbarUIMediator", "SpeedupUIMediator",
                                                     "CityPVEUIMediator", "PveCityBattleResultUIMediator"};

void ExpectPresent(Driver& player, const std::vector<const ClassDescription*>& windows,
                   const std::vector<std::function<void()>>& changes, bool mayClose = false) {
  for (const ClassDescription* window : windows) {
    if (std::ranges::find(Exceptions, window->name) == std::end(Exceptions)) {
      for (const WindowFault& fault : WindowTour::FindOutdated(player, *window, changes)) {
        if (!mayClose || fault.kind != "closed") {
          ADD_FAILURE() << fault.ToString();
        }
      }
    }
  }
}

class Present : public Story, public testing::WithParamInterface<size_t> {
 protected:
  void SetUp() override {
    windows = WindowShares::Get(GetParam(), PresentShares);
    if (windows.empty()) {
      GTEST_SKIP() << "the other shares have all windows";
    }
    Story::SetUp();
  }

  std::vector<const ClassDescription*> windows;
};

/// The day passes after all of that: the jobs and events that some windows are about end with it, and so may
/// these.
TEST_P(Present, IsWhatAnOpenWindowShows) {
  const Json all = GoodsOfPlayer();
  const Json few = ThirdOf(all);
  ExpectPresent(player, windows, {[&] { player.Own(few); }, [&] { player.Own(all); }});
  std::erase_if(windows, [](const ClassDescription* window) {
    return std::ranges::find(ExceptionsFromTheDay, window->name) != std::end(ExceptionsFromTheDay);
  });
  ExpectPresent(player, windows, {[this] { player.Skip(24h); }}, true);
}

INSTANTIATE_TEST_SUITE_P(, Present, testing::Range<size_t>(0, PresentShares),
                         [](const auto& info) { return "Share" + std::to_string(info.param + 1); });

/// What VIP opens and boosts.
class PresentOfVip : public Story {};

TEST_F(PresentOfVip, BeginsAndEndsUnderAnOpenWindow) {
  const auto windows = WindowTour::Choose({"CityBuffConfigureConfirmUIMediator", "CommonLockUIMediator",
                                           "MarchSoliderSelectUIMediator", "PlayerProfileMoreInfoUIMediator",
                                           "PveCitySpecialLevelDetailUIMediator"});
  Own("item_vip_time_1h", 10);
  player.Put("user_info_ext", Json::Object({{"uid", Uid()}, {"vip_points", 200'000}}));
  const auto begin = [this] {
    player.As(std::to_string(Uid()), "Item:UseItem",
              Json::Object({{"i_item", ItemId("item_vip_time_1h")}, {"amount", 1}}));
  };
  ExpectPresent(player, windows, {begin, [this] { player.Skip(1h); }});
}

/// What others do.
class PresentOfOthers : public Story {
 protected:
  static constexpr int64_t Bors = 103;

  void AllyLeaves() {
    player.As(std::to_string(Bors), "Alliance:LeaveAlliance", Json::Object({{"alliance_id", 1}}));
  }
  void AllyReturns() {
    player.As(std::to_string(Bors), "Alliance:ApplyAlliance", Json::Object({{"alliance_id", 1}}));
    player.As(std::to_string(Uid()), "Alliance:DenyOrAcceptApplyByAlliance",
              Json::Object({{"alliance_id", 1}, {"apply_uid", Bors}, {"type", "accept"}}));
  }
  void SendLetterAndScout() {
    player.As("Arwen", "Mail:SendUserMail",
              Json::Object({{"to_uids", Json::Array({Uid()})}, {"text", "Watch your walls."}}));
    const auto& city = ModuleRefer::PlayerModule().City();
    player.As("Morgana", "March:StartMarch",
              Json::Object(
                  {{"x", city->map_x}, {"y", city->map_y}, {"type", "scout"}, {"troops", Json::Object()}}));
  }
};

TEST_F(PresentOfOthers, IsInTheListsOfAnOpenWindow) {
  const auto windows =
      WindowTour::Choose({"AllianceHelpMainUIMediator", "AllianceUIMediator", "HudCityMarchMediator",
                          "MailMainUIMediator", "RadarMainUIMediator"});
  const auto act = [this] {
    SendLetterAndScout();
    AllyLeaves();
  };
  const auto passHour = [this] {
    AllyReturns();
    player.Skip(1h);  // the scouts come home
  };
  ExpectPresent(player, windows, {act, passHour});
}

using PresentOfLists = Story;

TEST_F(PresentOfLists, IsNotCalledEmptyBeforeTheServerHasAnswered) {
  constexpr std::pair<std::string_view, std::string_view> Lists[] = {
      {"ActivityCenterTableUIMediator", "[event_none_now]"},
      {"ActivityCenterUIMediator", "[event_none_now]"},
      {"IntelligenceMapListUIMediator", "[intel_no_intel_tip]"},
      {"PensionUIMediator", "[pension_no_gold]"}};
  for (const auto& [window, whyEmpty] : Lists) {
    player.Hurry().Open(window).Wait(2s);
    EXPECT_EQ(player.Count(whyEmpty), 0) << window;
    player.Calm().CloseWindows();
  }
}

/// News fill a list again while the player is typing a number into one of its rows.
TEST_F(PresentOfLists, LeavesAFieldInUseAlone) {
  const auto type = [this](std::string_view text) {
    engine::InputQueue::Type(text);
    player.Wait(100ms);
  };
  int64_t gold = 1'000'000;
  for (const char* window : {"QuickUseUIMediator", "DugoutHideUIMediator", "MarchSoliderSelectUIMediator",
                             "HospitalUIMediator", "BeastLevelUpUIMediator"}) {
    const std::string field = std::string(window) + "/p_input_count";
    player.Open(window).Type(field, "").Tap(field);
    type("1");
    player.Put("city_ext", Json::Object({{"uid", Uid()}, {"gold", ++gold}}));
    RaiseEvent(BenefitsChangedEvent());
    player.Wait(100ms);
    type("2");
    EXPECT_EQ(player.Read(field), "12") << window;
    player.CloseWindows();
  }
}

}  // namespace
