// Shops: groups, quick-shop rows, locations, sale types, visibility rules, purchase packages.
#pragma once

#include <cstdint>

namespace ShopGroupName {
inline constexpr const char* ITEM_SHOP = "item_shop";
inline constexpr const char* DUNGEON_SHOP = "dungeon_shop";
inline constexpr const char* ACHIEVEMENT_SHOP = "achievement_shop";
inline constexpr const char* BEAST_MINE_SHOP = "beast_mine_shop";
}  // namespace ShopGroupName

// Rows of the quick shop, each leading to the good that lets the player buy the item on the spot.
namespace ShopQuickName {
inline constexpr const char* SHOP_QUICK_ITEM_BUILD_QUEUE_MIDDLE = "shop_quick_item_build_queue_middle";
inline constexpr const char* SHOP_QUICK_ITEM_TARGETTELE = "shop_quick_item_targettele";
inline constexpr const char* SHOP_QUICK_ITEM_EXTINGUISHER = "shop_quick_item_extinguisher";
inline constexpr const char* SHOP_QUICK_ITEM_MARCH_RECALL = "shop_quick_item_marchrecall";
inline constexpr const char* SHOP_QUICK_ITEM_LORD_PORTRAIT_CHANGE = "shop_quick_item_lord_portrait_change";
inline constexpr const char* SHOP_QUICK_ITEM_LORD_NAME = "shop_quick_item_lord_rename";
inline constexpr const char* SHOP_QUICK_ITEM_MARCH_SPEED_25PT = "shop_quick_item_marchspeed_25%";
inline constexpr const char* SHOP_QUICK_ITEM_MARCH_SPEED_100PT = "shop_quick_item_marchspeed_100%";
}  // namespace ShopQuickName

namespace ShopLocation {
inline constexpr const char* QUICK_SHOP = "shop";
inline constexpr const char* QUICK_RESOURCE = "quickresource";
inline constexpr const char* QUICK_VIP = "quickvip";
inline constexpr const char* QUICK_VIP_ACTIVE = "quickvipactive";
}  // namespace ShopLocation

// Sale types: they decide how a good's limit and countdown are shown.
namespace ShopConstant {
inline constexpr const char* saleType_normal = "normal";
inline constexpr const char* saleType_week = "week";
inline constexpr const char* saleType_month = "month";
inline constexpr const char* saleType_limitsale = "limitsale";
inline constexpr const char* saleType_limitdiscount = "limitdiscount";
inline constexpr const char* saleType_day = "day";
}  // namespace ShopConstant

enum class ShopItemVisible : int32_t { RULE_0 = 0, RULE_1 = 1, RULE_2 = 2, RULE_3 = 3, RULE_4 = 4 };

// Kinds of purchase packages. There is no 3.
namespace PaymentConstant {
inline constexpr int32_t PAYMENT_TYPE_PACKAGE = 0;
inline constexpr int32_t PAYMENT_TYPE_GOLD = 1;
inline constexpr int32_t PAYMENT_TYPE_DAILY = 2;
inline constexpr int32_t PAYMENT_TYPE_SAVINGPOT = 4;
}  // namespace PaymentConstant
