// The three events of the war for the throne in the calendar and the event centre: the first occupation by
// monsters, the daily monster while the throne is at peace, and the fights between players.
#include "data/db/wonder.h"
#include "game/base/activity_constant.h"
#include "game/base/common_constant.h"
#include "game/base/module_refer.h"
#include "game/features/activity/center/center_data.h"
#include "game/features/activity/kingdom_war/parameters.h"
#include "game/features/throne/wonders/wonder_module.h"
#include "util/localization/i18n.h"
#include "util/localization/time_texts.h"
#include "util/ui/ui_utils.h"

namespace {

// Tells the calendar and the event centre how the throne's activities stand: whether they run,
// whether they are announced, and which text and state a day gets. The classes add no fields of
// their own; they work out each answer from the throne module when asked. Peace is the switch: the
// PVE class is active under protection and announced otherwise, and the PVP class is the other way
// round.
const WonderModule& Throne() {
  return ModuleRefer::WonderModule();
}

bool IsAtPeace() {
  return Throne().EventState() == WonderModule::EventStatus::Protect;
}

// The pair holds the attacks left and their total, so 3 of 5 reads as the label followed by "3/5".
std::string AttacksLeft() {
  const Number2I attacks = Throne().GetAttackTimesInfo();
  return Format("{0} {1}/{2}", Utils::I18N("id_attacks_remaining"), attacks.First, attacks.Second);
}

}  // namespace

class KingdomWarCenterData : public ActivityBaseCenterData {
 public:
  // The data is read while the base is built, so the pointer must not be null.
  explicit KingdomWarCenterData(const std::shared_ptr<ActivityData>& data)
      : ActivityBaseCenterData(data, LookOfActivity(*data)) {}

  void OpenEvent() override { Open<KingdomWarPVEUIMediator>(); }
  ActivityStatus Status() const override {
    const auto throne = Throne().OwnnerDBConfig();
    // Until the throne's row is there, the text stays empty.
    return {.state = throne ? Utils::I18N("event_throne_first_occupied_status", "0", throne->lock_num) : ""};
  }
  ActivityStatus SlideStatus() const override { return {}; }
  std::string GetStateString(int64_t, int32_t dayIndex, State& state) const override {
    // Day 0 gets a state of its own. The text is the same on all days, unlike in the PVE class
    // below.
    state = dayIndex == 0 ? State::OpenSinge : State::OpenImage;
    return AttacksLeft();
  }
};

class KingdomWarPVECenterData : public KingdomWarCenterData {
 public:
  using KingdomWarCenterData::KingdomWarCenterData;

  // The time is ignored: the throne's phase decides, not a schedule. The two tests are exact
  // opposites, so one of them holds at any moment.
  bool InActivity(int64_t) const override { return IsAtPeace(); }
  bool InForeshow(int64_t) const override { return !IsAtPeace(); }
  ActivityStatus Status() const override {
    return {.state = Utils::I18N(IsAtPeace() ? "event_throne_monster_active_status"
                                             : "event_throne_monster_hidden_status")};
  }
  std::string GetStateString(int64_t, int32_t dayIndex, State& state) const override {
    if (!IsAtPeace()) {
      // While the monster is hidden, only day 0 carries the forecast; the other days stay blank.
      state = dayIndex == 0 ? State::Forecast : State::_None;
      return dayIndex == 0 ? Utils::I18N("event_throne_monster_hidden_status") : "";
    }
    state = dayIndex == 0 ? State::OpenSinge : State::OpenImage;
    return dayIndex == 0 ? AttacksLeft() : "";
  }
};

class KingdomWarPVPCenterData : public ActivityBaseCenterData {
 public:
  explicit KingdomWarPVPCenterData(const std::shared_ptr<ActivityData>& data)
      : ActivityBaseCenterData(data, LookOfActivity(*data)) {}

  void OpenEvent() override { Open<KingdomWarPVPUIMediator>(); }
  bool InActivity(int64_t) const override { return !IsAtPeace(); }
  bool InForeshow(int64_t) const override { return IsAtPeace(); }
  ActivityStatus Status() const override {
    const std::string text = Throne().GetPvpStateString();
    // An unoccupied throne reports its text as the state, and in all other cases it goes into
    // started.
    return IsUnoccupied() ? ActivityStatus{.state = text} : ActivityStatus{.started = text};
  }
  ActivityStatus SlideStatus() const override { return {}; }

  std::string GetStateString(int64_t time, int32_t dayIndex, State& state) const override {
    // The default for each path below that returns an empty text.
    state = State::_None;
    const auto throne = Throne().OwnnerDBConfig();
    const auto phase = Throne().EventState();
    if (phase == WonderModule::EventStatus::Protect && dayIndex == 0) {
      state = State::Forecast;
      return Utils::I18N("id_protected_status_num", "0",
                         Utils::FormatSimpleTime(throne->protected_end_time - time));
    }
    // Day 0 has returned above, so under protection this marks the later day on which the peace
    // ends and the fights begin.
    if (phase == WonderModule::EventStatus::Protect && IsCurDayTime(time, throne->protected_end_time)) {
      state = State::OpenSinge;
      return BegingString();
    }
    if (phase != WonderModule::EventStatus::Fighting || dayIndex != 0) {
      return "";
    }
    state = State::OpenSinge;
    const int64_t left = throne->state_change_time - time;
    const std::string text = Throne().GetPvpStateString();
    // The last half hour before the state changes is red, but only if someone holds the throne.
    return !IsUnoccupied() && left <= Utils::HALFHOURBYSECOND
               ? UIUtils::Colorful(text, ColorConstant::TEXT_RED)
               : text;
  }

 private:
  static bool IsUnoccupied() {
    const auto throne = Throne().OwnnerDBConfig();
    // The phase is tested first, so the throne's row is read only during the fights. A uid below 1
    // means that there is no owner.
    return Throne().EventState() == WonderModule::EventStatus::Fighting && throne->owner_uid < 1;
  }
};

namespace {

// Nothing here reads these objects. Building them pairs an activity constant with the class that
// answers for it.
const ActivityKind<KingdomWarCenterData> firstOccupation(ActivityConstant::ACTIVITY_WONDER_MONSTER);
const ActivityKind<KingdomWarPVECenterData> dailyMonster(ActivityConstant::ACTIVITY_WONDER_PVE);
const ActivityKind<KingdomWarPVPCenterData> throneWar(ActivityConstant::ACTIVITY_WONDER_PVP);

}  // namespace
