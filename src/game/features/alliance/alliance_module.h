// AllianceModule: membership, pages and commands of the alliance.
#pragma once

#include <cstdint>

#include "base/delegate.h"
#include "base/ref.h"
#include "framework/core/module_manager.h"
#include "framework/service/service_response.h"

namespace engine {
class RectTransform;
}

class AllianceModule : public BaseModule {
 public:
  /// Ranks of members.
  struct AllianceTitle {
    static constexpr int32_t CANDIDATE = 0;
    static constexpr int32_t VASSAL = 1;
    static constexpr int32_t KNIGHT = 2;
    static constexpr int32_t BARON = 3;
    static constexpr int32_t DUKE = 4;
    static constexpr int32_t TEMP_LORD = 5;
    static constexpr int32_t LORD = 6;

    static constexpr bool IsR4orAbove(int32_t title) { return title > BARON; }
    static constexpr bool IsR5OrAbove(int32_t title) { return title > DUKE; }
  };

  using OnAnswer = Delegate<void(bool success, const BaseServiceResponse& response)>;

  /// Calls for help that the player can still answer.
  int32_t GetValidHelpCount() const;
  bool IsAllianceHelpRequested(int64_t allianceId, int64_t uid, int64_t jobId) const;
  void SendAllianceAskHelp(int64_t jobId, Ref<engine::RectTransform> lockable, OnAnswer callback);
  /// Answers all calls for help, and forgets them.
  void SendAllianceHelpMembers(Ref<engine::RectTransform> lockable);

  /// Asks for the goods of the alliance store, after forgetting the old ones.
  void GetGoodList(Ref<engine::RectTransform> lockable);
  /// Takes the fortress at a place of the map back.
  void TakeBackAllianceBuilding(int64_t x, int64_t y);

  void OnRegister() override;
  void OnRemove() override;

 private:
  void OnResponse(bool success, const BaseServiceResponse& response);
};
