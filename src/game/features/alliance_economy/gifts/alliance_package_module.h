// AlliancePackageModule: the gifts that the members of an alliance send each other.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "framework/core/module_manager.h"

class AllianceHonorPackageConfigCell;
class AllianceIapGiftCanSendDatabaseCell;
class AllianceIapGiftReceivedDatabaseCell;
class DropMainConfigCell;

/// A gift in a list: one that the player has received, or one that he can send.
struct AlliancePackageData {
  enum Type { Sendable = 0, Normal = 1, Glory = 2 };

  std::string packageName;  // a key; empty when the item's row is missing
  int64_t expireTime = 0;   // in server seconds; 0 for a gift to send
  std::string icon;
  int64_t id = 0;
  bool claim = false;
  int32_t packageType = Sendable;

  static AlliancePackageData Of(const AllianceIapGiftReceivedDatabaseCell& gift);
  static AlliancePackageData Of(const AllianceIapGiftCanSendDatabaseCell& gift);
};

class AlliancePackageModule : public BaseModule {
 public:
  /// New members have to wait.
  bool CanOpenGifts() const;
  /// Gifts that the player can open.
  int32_t GetRedPoint() const;
  /// Gifts that he can send.
  int32_t GetYellowPoint() const;

  /// Whether he may buy gifts now. New members have to wait, and small cities to grow; a toast can say so.
  bool CanUseAllianceIAP(bool displayToast) const;
  /// To the shop, if he may.
  void BuyGifts() const;

  using Contents = std::vector<DropMainConfigCell*>;
  /// What a gift may hold.
  Contents GetDropMains(const AlliancePackageData& packageData) const;
  /// The chest of honour that the alliance fills now; null without one.
  const AllianceHonorPackageConfigCell* ChestOfHonour() const;
  /// What that chest may hold.
  Contents ContentsOfChest() const;
};
