// ActivityBaseCenterData: how a timed event shows itself in the calendar and in the event centre. Each kind
// of event derives one class and makes it known by the name of its events:
//
//   const ActivityKind<TradePostCenterData> tradePost(ActivityConstant::ACTIVITY_TRADE_POST);
#pragma once

#include <memory>
#include <string>

#include "game/features/activity/center/activity_module.h"

class ActivityCenterConfigCell;

/// What a table's row says of an event; all empty without a row.
struct ActivityLook {
  std::string icon;
  std::string image;  // the large picture
  std::string name;
  std::string description;

  template <class Row>
  static ActivityLook Of(const Row* row) {
    return row ? ActivityLook{row->Icon, row->Image, row->LocName(), row->LocDescriptionBig()}
               : ActivityLook();
  }
};

/// The lines below an event's name. Empty ones are hidden.
struct ActivityStatus {
  std::string started;    // while it runs
  std::string unstarted;  // while it is still to come
  std::string state;      // what else there is to say
};

class ActivityBaseCenterData {
 public:
  /// The look of a day in the calendar.
  enum class State {
    OpenSinge = 0,  // open, with a text
    Forecast = 1,   // announced, with a text
    OpenImage = 2,  // open, with a picture
    _None = 3,
  };

  ActivityBaseCenterData(std::shared_ptr<ActivityData> data, ActivityLook look);
  virtual ~ActivityBaseCenterData() = default;
  /// Null for an event that has no page.
  static std::shared_ptr<ActivityBaseCenterData> Create(const std::shared_ptr<ActivityData>& data);

  const ActivityData& Activity() const { return *activityData; }
  const std::string& GetImage() const { return _look.icon; }
  const std::string& GetName() const { return _look.name; }
  const std::string& Picture() const { return _look.image; }
  const std::string& LongDescription() const { return _look.description; }
  /// Below the name in the list of events.
  virtual std::string Description() const { return LongDescription(); }
  /// In the list of events, and on the large picture.
  virtual ActivityStatus Status() const = 0;
  virtual ActivityStatus SlideStatus() const { return Status(); }
  /// A red point of the event's own; empty for one that has none.
  virtual std::string RedPointId() const { return ""; }

  /// The badge, which shows once a day while the event runs.
  std::string PointID() const;
  int32_t GetPointNum() const;
  /// The player has tapped the event in the calendar.
  void OnCellButtonPressOn();
  /// Opens the event's window, if it has one now.
  virtual void OpenEvent() = 0;

  /// The text and the look of a day; `time` is now on day 0, and as many days later on the others.
  virtual std::string GetStateString(int64_t time, int32_t dayIndex, State& state) const = 0;
  virtual bool InActivity(int64_t timestamp) const;
  virtual bool InForeshow(int64_t timestamp) const;

 protected:
  static std::string StartsIn(int64_t seconds);
  static std::string FinishesIn(int64_t seconds);
  /// "Starts in ..."
  std::string GetForeshowString() const { return StartsIn(activityData->start_time - ServerTime::Now()); }
  static std::string BegingString();
  /// Whether a moment lies within the UTC day of `time`, which begins with midnight itself.
  static bool IsCurDayTime(int64_t time, int64_t moment);

  std::shared_ptr<ActivityData> activityData;

 private:
  ActivityLook _look;
};

struct ActivityKinds {
  using Make = std::shared_ptr<ActivityBaseCenterData> (*)(const std::shared_ptr<ActivityData>&);
  static void Add(std::string_view eventName, Make make);
};

template <class CenterData>
struct ActivityKind {
  explicit ActivityKind(std::string_view eventName) {
    ActivityKinds::Add(
        eventName, [](const std::shared_ptr<ActivityData>& data) -> std::shared_ptr<ActivityBaseCenterData> {
          return std::make_shared<CenterData>(data);
        });
  }
};

/// The row of an event that is named like it.
ActivityLook LookOfActivity(const ActivityData& data);
