// What the windows of alliances are opened with.
#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "data/db/alliance_answers.h"
#include "framework/ui/kit/window_parameter.h"

/// The tabs of the alliance window.
enum class AlliancePage { AllianceMain = 0, AllianceMember = 1, AllianceSetting = 2 };

struct AllianceWindowParameter {
  AlliancePage StartPage = AlliancePage::AllianceMain;
};
// The second argument is the type that the window is opened with: void where it takes nothing,
// std::optional where the opener may leave it out. A window with an optional parameter has to cope
// with an empty one.
DECLARE_WINDOW(AllianceUIMediator, std::optional<AllianceWindowParameter>);
DECLARE_WINDOW(AllianceAnnouncementUIMediator, void);
DECLARE_WINDOW(AllianceAnnouncementEditUIMediator, void);
DECLARE_WINDOW(AllianceBenefitStatsUIMediator, void);
DECLARE_WINDOW(AllianceHelpMainUIMediator, void);
DECLARE_WINDOW(AllianceSpeedUIMediator, void);
DECLARE_WINDOW(AllianceSpeedInfoUIMediator, void);
DECLARE_WINDOW(AllianceLogUIMediator, void);
DECLARE_WINDOW(AllianceSettingMediator, void);

struct AllianceSymbolSettingParameter {
  // Hands the code back to the opener. The whole parameter is optional for this window, so there
  // may be no delegate to call.
  Delegate<void(int32_t symbolCode)> OnAllianceSymbolSet;
};
DECLARE_WINDOW(AllianceSymbolSettingMediator, std::optional<AllianceSymbolSettingParameter>);

// ---- Members ----

struct AllianceMemberParameter {
  // Both ids stay 0 unless the opener fills them in, and this window's parameter is not optional.
  int64_t userId = 0;
  int64_t allianceId = 0;
};
DECLARE_WINDOW(AllianceMemberUIMediator, AllianceMemberParameter);

// Names an alliance but no member, unlike AllianceMemberParameter. Mind the spelling of the field:
// `allianceid` here, `allianceId` above and `AllianceId` further down.
struct OtherAllianceMemberParameter {
  int64_t allianceid = 0;
};
DECLARE_WINDOW(OtherAllianceMemberUIMediator, OtherAllianceMemberParameter);
DECLARE_WINDOW(MemberPermissionUIMediator, void);
DECLARE_WINDOW(AllianceInviteUIMediator, void);

/// Finished texts, not keys.
struct AllianceLeaderShipParameter {
  std::string title;
  std::string content;
  int32_t need_diamond = 0;
  // Returns nothing, so unlike confirm_callback it has no say in whether the window stays open.
  Delegate<void()> cancel_callback;
  Delegate<bool()> confirm_callback;  // the window stays open unless it gives true
};
DECLARE_WINDOW(AllianceLeaderShipUIMediator, AllianceLeaderShipParameter);

// ---- Joining ----

DECLARE_WINDOW(JoinAllianceUIMediator, void);
DECLARE_WINDOW(CreateAllianceUIMediator, void);
DECLARE_WINDOW(AllianceGuideUIMediator, void);
DECLARE_WINDOW(AllianceInviteAndApplyUIMediator, void);

// Two windows share this type, so a field added for one of them reaches the other as well.
struct AllianceIdParameter {
  int64_t AllianceId = 0;
};
DECLARE_WINDOW(ViewAllianceUIMediator, AllianceIdParameter);
DECLARE_WINDOW(ApplicationMessageUIMediator, AllianceIdParameter);

struct AllianceRecommendParameter {
  // Held by value, not as a reference to the opener's object.
  RecommendAllianceData allianceData;
};
DECLARE_WINDOW(AllianceRecommendUIMediator, AllianceRecommendParameter);

/// For a feature that needs an alliance: the key of its title, and its help.
struct AllianceJoinHintParameter {
  std::string titleKey;
  std::string helpButtonId;
};
DECLARE_WINDOW(AllianceJoinHintMediator, std::optional<AllianceJoinHintParameter>);
