// ResistanceDonationCenterData: the donations in the calendar and the event centre.
#include "game/base/activity_constant.h"
#include "game/base/common_constant.h"
#include "game/base/module_refer.h"
#include "game/features/activity/center/center_data.h"
#include "game/features/economy/donation/parameters.h"
#include "game/features/economy/donation/resistance_donation_module.h"
#include "util/localization/i18n.h"
#include "util/localization/time_texts.h"
#include "util/ui/ui_utils.h"

// Presents the donation rounds as an entry that counts as active on every day and is never
// foreshown. The time in its texts comes from GetActivityLeftTime, which works from the fixed
// round length and the server clock, so it needs no record of the round. The constant at the end
// ties the class to its activity type.
class ResistanceDonationCenterData : public ActivityBaseCenterData {
 public:
  explicit ResistanceDonationCenterData(const std::shared_ptr<ActivityData>& data)
      : ActivityBaseCenterData(data, LookOfActivity(*data)) {}

  void OpenEvent() override { Open<ResistanceDonationUIMediator>(); }
  bool InActivity(int64_t) const override { return true; }
  bool InForeshow(int64_t) const override { return false; }
  ActivityStatus Status() const override {
    return {.unstarted = UIUtils::Colorful(FinishesIn(SecondsLeft()), ColorConstant::TEXT_RED)};
  }
  std::string GetStateString(int64_t, int32_t dayIndex, State& state) const override {
    // Day 0 alone carries a text; every other day takes the image state and an empty string.
    state = dayIndex == 0 ? State::OpenSinge : State::OpenImage;
    if (dayIndex != 0) {
      return "";
    }
    const std::string text =
        Utils::I18N("event_donation_next_round_start_in", "0", Utils::FormatSimpleTime(SecondsLeft()));
    // Exactly half an hour left is already red.
    return SecondsLeft() <= Utils::HALFHOURBYSECOND ? UIUtils::Colorful(text, ColorConstant::TEXT_RED) : text;
  }

 private:
  static int64_t SecondsLeft() { return ModuleRefer::ResistanceDonationModule().GetActivityLeftTime(); }
};

namespace {

const ActivityKind<ResistanceDonationCenterData> donations(ActivityConstant::ACTIVITY_RESISTANCE_DONATION);

}  // namespace
