// Events of items, shops, talents, equipment, benefits, leaderboards, the alliance's economy and a new day.
#pragma once

#include <algorithm>
#include <cstdint>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "game/base/event_constant.h"
#include "game/base/generic_event.h"

class EquipmentMainConfigCell;

class ItemUseEvent : public NamedEvent<ItemUseEvent> {
 public:
  static constexpr const char* NAME = "itemUseEvent";
  explicit ItemUseEvent(int32_t i_item) : i_item(i_item) {}

  int32_t i_item;
};

/// The player has more or less of some resource, item or kind of troops than before.
class GoodsChangedEvent : public NamedEvent<GoodsChangedEvent> {
 public:
  static constexpr const char* NAME = "goodsChanged";
};

/// What boosts the player has changed: a talent, a building, a buff, VIP or the alliance.
class BenefitsChangedEvent : public NamedEvent<BenefitsChangedEvent> {
 public:
  static constexpr const char* NAME = "benefitsChanged";
};

/// It is midnight, UTC: what belongs to a day begins anew.
class DayChangedEvent : public NamedEvent<DayChangedEvent> {
 public:
  static constexpr const char* NAME = "dayChanged";
};

class ShopBuyEvent : public NamedEvent<ShopBuyEvent> {
 public:
  static constexpr const char* NAME = "itemBuyEvent";
  explicit ShopBuyEvent(int64_t i_shop) : i_shop(i_shop) {}

  int64_t i_shop;
};

class ShopChangedEvent : public NamedEvent<ShopChangedEvent> {
 public:
  static constexpr const char* NAME = "shopChangedEvent";
};

class NpcStoreEvent : public GivenNameEvent {
 public:
  static constexpr const char* ONG_GOOD_CHANGED = "npcStoreOneChanged";
  using GivenNameEvent::GivenNameEvent;

  int32_t Index = -1;
};

class TalentEvent : public GivenNameEvent {
 public:
  static constexpr const char* TALENT_CHANGED = "talentChanged";
  static constexpr const char* TALENT_DATA_READY = "talentDataReady";
  static constexpr const char* TALENT_GROUP_CHANGED = "lordTalentGroupChangedEvent";
  using GivenNameEvent::GivenNameEvent;

  int32_t TalentGroupId = 0;
  int64_t TalentId = 0;
  int32_t TreeId = 0;
};

class LeaderBoardEvent : public GivenNameEvent {
 public:
  static constexpr const char* ALL_RANK_DATA_READY = "kingdomDataReady";
  static constexpr const char* ALLIANCE_RANK_DATA_READY = "allianceDataReady";
  static constexpr const char* USER_RANK_DATA_READY = "userRankDataReady";
  using GivenNameEvent::GivenNameEvent;
};

class AllianceDonationRankUpdateEvent : public NamedEvent<AllianceDonationRankUpdateEvent> {
 public:
  static constexpr const char* NAME = "allianceDonationRankUpdateEvent";
  explicit AllianceDonationRankUpdateEvent(int32_t tag) : tag(tag) {}

  int32_t tag;
};

/// Rides on the request that sends an alliance gift: the sending window triggers it when the answer is there.
class AllianceGiftSendEvent : public Brimwork::IEvent {
 public:
  static constexpr const char* Name = "AllianceGiftSend";
  AllianceGiftSendEvent(bool isAll, int64_t giftID) : isAll(isAll), giftId(giftID) {}
  std::string GetEventType() const override { return Name; }

  bool isAll;
  int64_t giftId;
};

class BenefitCalculateResultChangeEvent : public NamedEvent<BenefitCalculateResultChangeEvent> {
 public:
  static constexpr const char* NAME = "benefitCalculateResultChanged";
  explicit BenefitCalculateResultChangeEvent(std::vector<std::string> data) : _data(std::move(data)) {}

  std::vector<std::string> _data;

  bool Contains(const std::string& calcId) const { return std::ranges::find(_data, calcId) != _data.end(); }
};

class SuitMarqueeEvent : public GivenNameEvent {
 public:
  static constexpr const char* CHANGE_SUIT = EventConstant::USER_EQUIPMENT_CHANGE_SUIT;
  using GivenNameEvent::GivenNameEvent;

  int32_t suit_count = 0;
  EquipmentMainConfigCell* equip_config = nullptr;
  bool isAdd = false;
};
