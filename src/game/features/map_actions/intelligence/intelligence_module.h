// IntelligenceModule: the intelligence station - the courier who brings a parcel now and then, and treasure
// maps.
#pragma once

#include <cstdint>
#include <vector>

#include "framework/core/module_manager.h"
#include "framework/core/ticker.h"
#include "framework/service/service_manager.h"
#include "framework/ui/ui_mediator.h"
#include "util/coordinate.h"

class ListenerSwitch;

/// What the window of the courier's parcel is opened with.
class IntelligenceCollectParameter : public UIMediator::UIParameter {
 public:
  int32_t itemId = 0;
  int32_t count = 0;
};

class IntelligenceModule : public BaseModule, public ITicker {
 public:
  static constexpr int32_t TIMES_FOR_ONE_DAY = 10;  // treasure-map digs
  using OnParcel = Delegate<void(int32_t itemId, int32_t count)>;

  static bool IsIntelligenceActive();
  /// The courier's time has come.
  bool Triggered() const;
  /// Seconds until then.
  int64_t LeftTime() const;
  /// The player has a treasure map, and may still dig today.
  bool NeedShowBubble() const;
  /// Tells what the parcel holds: at once, and without a request, when that is known.
  ServiceResult GetInfo(Ref<engine::RectTransform> lockable, OnParcel callback);

  /// Fetches the player's treasure maps.
  void GetMapList(Delegate<void(bool success, const BaseServiceResponse&)> callback);
  /// Has the server draw where a treasure map leads.
  void Open(int32_t item_id, Delegate<void()> callback);

  /// Marks where a treasure map says to dig, if that tile is free. Only this client sees the mark.
  void CreateBunkerAim(const Coordinate& location, int64_t mapId);
  /// Takes those marks off the map again.
  void ClearBunkers();

  void OnRegister() override;
  void OnRemove() override;
  void Tick(float) override { UpdateTimer(); }

 private:
  void Listen(const ListenerSwitch& turn);
  void UpdateTimer();
  void OnGetInfoCallback(bool success, const BaseServiceResponse& response);
  void OnGainCallback(bool success, const BaseServiceResponse& response);

  bool _lastTigger = false;
  int32_t _itemId = 0;  // 0 until the server has told it
  int32_t _count = 0;
  std::vector<Coordinate> _bunkers;
};
