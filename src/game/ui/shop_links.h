// Ways to the shop for whatever the player lacks.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "base/delegate.h"
#include "game/base/amounts.h"

namespace Utils {

/// Whether all of them can be bought; true for none at all.
bool ItemsAllInShopLink(const Amounts& itemMap);
bool ResourceAllInShopLink(const Amounts& itemMap);
bool ResourceAllInShopLink(const std::vector<int32_t>& resource);

// Show what is missing, with its price, or only say so when it can't be bought.
/// Told whether the player has agreed, and the price in diamonds.
using ShortageAnswer = Delegate<void(bool isAgreed, int64_t diamonds)>;
void OpenItemNotEnoughMediator(const std::string& title, const std::string& description,
                               const std::string& button, const Amounts& itemMap, ShortageAnswer callBack);
void OpenResourceNotEnoughMediator(const std::string& title, const std::string& description,
                                   const std::string& button, const Amounts& itemMap,
                                   ShortageAnswer callBack);
/// Told only when the player has agreed.
void OpenItemNotEnoughMediator(const std::string& title, const std::string& description,
                               const std::string& button, const Amounts& itemMap, Delegate<void()> callBack);
void OpenResourceNotEnoughMediator(const std::string& title, const std::string& description,
                                   const std::string& button, const Amounts& itemMap,
                                   Delegate<void()> callBack);

void ShowGetMoreDiamond();
void ShowGetMoreDiamond(Delegate<void()> confirmBack, Delegate<void()> closeBack);
// The popups that are open come back after the shop.
/// On the page that the game's settings choose.
void OpenIAPDefaultShop();
void OpenIAPPackageShop();
void OpenIAPDiamondShop();
/// Recommends the package for members of alliances, if one is on offer.
void OpenIapPackageAllianceGroup(bool backToPrevious);

}  // namespace Utils
