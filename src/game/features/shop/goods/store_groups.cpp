// The four shops' limits.
#include "game/features/shop/goods/store_groups.h"

#include "data/config/beast_rank.h"
#include "data/config/shop.h"
#include "data/db/user_info_ext.h"
#include "game/base/module_refer.h"
#include "game/base/shop_constant.h"
#include "game/features/beast/military/beast_military_module.h"
#include "game/features/dungeon/beast_dungeon_module.h"
#include "game/features/player/player_module.h"
#include "util/localization/i18n.h"

namespace {

/// A shop whose limit is a numbered level.
class StoreGroupByLevel : public IStoreGroup {
 public:
  // Stores the bare pointers and no copies, so both keys must outlive the object. The groups below
  // pass string literals, which last as long as the program.
  StoreGroupByLevel(const char* nameKey, const char* lockKey) : _nameKey(nameKey), _lockKey(lockKey) {}

  std::string GetLockHintText(const ShopLinkConfigCell& link) const override {
    return Utils::I18N(_lockKey, "0", link.MinBuyLevel());
  }
  std::string GetLimitPropertyName() const override { return Utils::I18N(_nameKey); }
  // The level fills the placeholder "1" here, but "0" in the lock hints; argument and text have to
  // agree.
  std::string GetLimitPropertyLevelText(int32_t level) const override {
    return Utils::I18N("id_lv_num", "1", level);
  }

 private:
  const char* _nameKey;
  const char* _lockKey;
};

struct StoreGroup_Item : StoreGroupByLevel {
  StoreGroup_Item() : StoreGroupByLevel("id_stronghold_level", "id_requires_hq_num") {}
  // Delivers only the player's number. StoreModule hands it to the table to find the tier that has
  // been reached.
  int32_t GetLimitProperty() const override { return ModuleRefer::PlayerModule().StrongholdLevel(); }
};

struct StoreGroup_Dungeon : StoreGroupByLevel {
  StoreGroup_Dungeon() : StoreGroupByLevel("dungeon_region_name", "dungeon_store_unlock_item_tip") {}
  int32_t GetLimitProperty() const override { return ModuleRefer::BeastDungeonModule().MaxDifficulty(); }
};

struct StoreGroup_Achievement : StoreGroupByLevel {
  StoreGroup_Achievement() : StoreGroupByLevel("id_achievement_level", "achievement_store_unlock_tip") {}
  int32_t GetLimitProperty() const override {
    const auto& player = ModuleRefer::PlayerModule().UserInfoExt();
    // Without a UserInfoExt the level counts as 0, the same number StoreModule uses for a shop
    // that has no group.
    return player ? player->achievement_level : 0;
  }
};

struct StorceGroup_BeastMine : StoreGroupByLevel {
  StorceGroup_BeastMine() : StoreGroupByLevel("id_beast_control_rank", "beast_mine_store_unlock_item_tip") {}
  // Levels of this shop are ranks with names, so the hint gets the rank's name where the base
  // would put the number. The key is written out again because _lockKey is private to the base.
  std::string GetLockHintText(const ShopLinkConfigCell& link) const override {
    return Utils::I18N("beast_mine_store_unlock_item_tip", "0",
                       GetLimitPropertyLevelText(link.MinBuyLevel()));
  }
  int32_t GetLimitProperty() const override { return ModuleRefer::BeastMilitaryModule().CurRank(); }
  std::string GetLimitPropertyLevelText(int32_t level) const override {
    const auto* rank = ConfigRefer::BeastMilitaryRankConfig().GetRankConfigCell(level);
    // A level that has no rank in the table reads as "id_none".
    return rank ? rank->LocName() : Utils::I18N("id_none");
  }
};

}  // namespace

const IStoreGroup* StoreGroupUtils::GetStoreGroup(std::string_view shopGroup) {
  // The groups are built at the first call and live until the program ends, so callers may keep
  // the pointer and must not delete it. They hold nothing but their keys, so one object of each
  // serves all callers. A new shop needs an object here and an entry in the map.
  static const StoreGroup_Item items;
  static const StoreGroup_Dungeon dungeon;
  static const StoreGroup_Achievement achievements;
  static const StorceGroup_BeastMine beastMine;
  static const std::map<std::string_view, const IStoreGroup*> groups{
      {ShopGroupName::ITEM_SHOP, &items},
      {ShopGroupName::DUNGEON_SHOP, &dungeon},
      {ShopGroupName::ACHIEVEMENT_SHOP, &achievements},
      {ShopGroupName::BEAST_MINE_SHOP, &beastMine}};
  const auto found = groups.find(shopGroup);
  return found == groups.end() ? nullptr : found->second;
}

const IStoreGroup* StoreGroupUtils::GetStoreGroup(int32_t shopGroup) {
  // Turns the number into the shop's name, so both overloads share one map.
  return GetStoreGroup(ConfigRefer::ShopGroupConfig().i2s(shopGroup));
}
