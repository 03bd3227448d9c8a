// IntelligenceModule: the intelligence station - the courier who brings a parcel now and then, and treasure
// maps.
#pragma once

#include <cstdint>
#include <vector>

#include "framework/core/module_manager.h"
#include "framework/service/send_request.h"
#include "util/coordinate.h"

class IntelligenceModule : public BaseModule {
 public:
  using Self = IntelligenceModule;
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

  /// Takes the parcel.
  SentRequest Collect();

  /// Fetches the player's treasure maps.
  void GetMapList(Delegate<void(bool success, const BaseServiceResponse&)> callback);
  /// Has the server draw where a treasure map leads.
  void Open(int32_t item_id, Delegate<void()> callback);

  SentRequest Discard(int64_t item_id, int64_t map_id);
  /// For a place that somebody else has taken.
  void ChangePlace(int64_t map_id, Delegate<void(int64_t mapId)> callback);

  /// Marks where a treasure map says to dig, if that tile is free. Only this client sees the mark.
  void CreateBunkerAim(const Coordinate& location, int64_t mapId);
  /// Takes those marks off the map, until it is shown again.
  void ClearBunkers();
  /// Brings back those whose land has come into view, unless their treasure has been found or moved.
  void ShowBunkers();

  void OnRegister() override;
  void OnRemove() override;

 private:
  void UpdateTimer();
  void OnInfo(const BaseServiceResponse& response, const OnParcel& callback);
  void OnCollected();

  bool _lastTigger = false;
  int32_t _itemId = 0;  // 0 until the server has told it
  int32_t _count = 0;
  struct Bunker {
    Coordinate location;
    int64_t mapId = 0;
  };
  std::vector<Bunker> _bunkers;
};
