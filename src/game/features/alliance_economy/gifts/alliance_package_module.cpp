// Counts the player's alliance gifts, and looks into them.
#include "game/features/alliance_economy/gifts/alliance_package_module.h"

#include "data/config/alliance_level.h"
#include "data/config/drop.h"
#include "data/config/items.h"
#include "data/config/purchase.h"
#include "data/db/alliance_gift.h"
#include "game/base/module_catalogue.h"
#include "game/features/alliance_economy/economy_kit.h"
#include "game/ui/shop_links.h"

// Turns rows of the two gift tables into list data, counts them for the badges, and decides who
// may open or buy gifts. It holds no state: answers are worked out from the database, the config
// and the server time when asked. The contents of a gift are found through its item, whose row
// leads to a drop group and on to the possible drops. The chest of honour takes the same path with
// its reward item.
REGISTER_MODULE(AlliancePackageModule);

namespace {

// The part that both kinds of gift share. The defaults it leaves, no claim, Sendable and no
// expiry, already describe a gift to send, so just the received kind fills in more.
AlliancePackageData GiftOf(int32_t item, int64_t id) {
  const auto* row = ConfigRefer::ItemlistConfig().Find(item);
  return {.packageName = row ? row->Name : "", .icon = row ? row->ImageCentral : "", .id = id};
}

// Goes from the item through Para1 to the drop group, and by that group's InternalId to its drops.
// A missing row on the way gives an empty list.
AlliancePackageModule::Contents ContentsOf(int32_t item) {
  const auto* row = ConfigRefer::ItemlistConfig().Find(item);
  const auto* group = row ? ConfigRefer::DropGroupConfig().Find(row->Para1) : nullptr;
  return group ? ConfigRefer::DropMainConfig().GetDropMainCellListByDropGroupId(group->InternalId)
               : AlliancePackageModule::Contents();
}

}  // namespace

AlliancePackageData AlliancePackageData::Of(const AllianceIapGiftReceivedDatabaseCell& gift) {
  AlliancePackageData data = GiftOf(gift.i_item, gift.alliance_iap_gift_id);
  data.claim = true;
  data.packageType = gift.gift_type;
  data.expireTime = gift.expiration_time;
  return data;
}

AlliancePackageData AlliancePackageData::Of(const AllianceIapGiftCanSendDatabaseCell& gift) {
  return GiftOf(gift.i_item, gift.alliance_iap_gift_id);
}

bool AlliancePackageModule::CanOpenGifts() const {
  constexpr int64_t NewcomerWait = 259200;  // three days
  const PlayerModule& player = ModuleRefer::PlayerModule();
  const auto member = ModuleRefer::AllianceModule().GetAllianceMemberData(player.AllianceID(), player.Uid());
  // Someone who joined at 1000000 can open gifts from 1259200 on. Without a member row there is no
  // wait.
  return !member || ServerTime::Now() - member->join_time >= NewcomerWait;
}

int32_t AlliancePackageModule::GetRedPoint() const {
  // Newcomers get 0 here, so no badge calls them to gifts that they cannot open yet.
  return CanOpenGifts() ? static_cast<int32_t>(DBRefer::AllianceIapGiftReceivedDatabase().Count()) : 0;
}

int32_t AlliancePackageModule::GetYellowPoint() const {
  return static_cast<int32_t>(DBRefer::AllianceIapGiftCanSendDatabase().Count());
}

bool AlliancePackageModule::CanUseAllianceIAP(bool displayToast) const {
  const PlayerModule& player = ModuleRefer::PlayerModule();
  const auto* wait =
      ConfigRefer::GameConfigsConfig().Find(GameConfigNameConstant::ALLIANCE_IAP_PACKAGE_ENABLE);
  const auto* group = ConfigRefer::IapPackageGroupConfig().Find("iap_package_alliance_group_1");
  const auto member = ModuleRefer::AllianceModule().GetAllianceMemberData(player.AllianceID(), player.Uid());
  // Unlike in CanOpenGifts, a missing member row means no here, and no toast explains it.
  if (!wait || !group || !member) {
    return false;
  }
  const int32_t seconds = EconomyConstant(GameConfigNameConstant::ALLIANCE_IAP_PACKAGE_ENABLE);
  if (ServerTime::Now() - member->join_time >= seconds &&
      player.StrongholdLevel() >= group->DisplayMinLevel) {
    return true;
  }
  if (displayToast) {
    // The wait is told in whole hours: 86400 seconds read as 24, and 5400 as 1.
    Toast("alliance_purcase_alliance_pack_in_time", "0", seconds / 3600, "1", group->DisplayMinLevel);
  }
  return false;
}

void AlliancePackageModule::BuyGifts() const {
  if (CanUseAllianceIAP(true)) {
    Utils::OpenIapPackageAllianceGroup(true);
  }
}

AlliancePackageModule::Contents AlliancePackageModule::GetDropMains(
    const AlliancePackageData& packageData) const {
  const int64_t uid = ModuleRefer::PlayerModule().Uid();
  // The claim flag picks the table to search. The row is looked up afresh, so a gift that has gone
  // in the meantime gives an empty list.
  if (packageData.claim) {
    const auto gift = DBRefer::AllianceIapGiftReceivedDatabase().FindCell(uid, packageData.id);
    return gift ? ContentsOf(gift->i_item) : Contents();
  }
  const auto gift = DBRefer::AllianceIapGiftCanSendDatabase().FindCell(uid, packageData.id);
  return gift ? ContentsOf(gift->i_item) : Contents();
}

const AllianceHonorPackageConfigCell* AlliancePackageModule::ChestOfHonour() const {
  const auto alliance = ModuleRefer::PlayerModule().Alliance();
  // Null without an alliance or without a chest being filled. A result therefore proves that both
  // exist, which UpdateHonorGift in the gift window relies on.
  const auto& filling = alliance ? alliance->GloryGiftData() : nullptr;
  return filling ? ConfigRefer::AllianceHonorPackageConfig().Find(static_cast<int32_t>(filling->i_glory_gift))
                 : nullptr;
}

AlliancePackageModule::Contents AlliancePackageModule::ContentsOfChest() const {
  const auto* chest = ChestOfHonour();
  return chest ? ContentsOf(chest->RewardItem) : Contents();
}
