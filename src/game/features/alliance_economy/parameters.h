// What the windows of the alliance's economy are opened with.
#pragma once

#include <cstdint>
#include <optional>

#include "framework/ui/kit/window_parameter.h"

class AllianceShopConfigCell;
class AllianceStoreDatabaseCell;

// ---- Technology ----

/// Its rows come with AllianceTechModule::LoadGetAllianceResearch.
DECLARE_WINDOW(AllianceTechUIMediator, void);

struct TechnologyToDonateTo {
  int32_t curLevel = 0;          // that the alliance has
  int32_t targetResearchId = 0;  // the next one's row
  int32_t i_research_group = 0;
};
DECLARE_WINDOW(AllianceTechDonateUIMediator, TechnologyToDonateTo);

struct ResearchToSpeedUp {
  int64_t techJobId = 0;
};
DECLARE_WINDOW(AllianceTechSpeedupUIMediator, ResearchToSpeedUp);
DECLARE_WINDOW(AllianceTechClearCDUIMediator, void);
DECLARE_WINDOW(AllianceDonationRankUIMediator, void);

// ---- Aid ----

enum class AllianceTradePage { Trade_Item = 0, Trade_Res = 1 };
/// Of the page of resources: the player's own request, or those of the others.
enum class AllianceAidPage { Left = 0, Right = 1 };

/// AllianceTradeModule opens it once the members' requests have come.
struct AllianceTradeParameter {
  AllianceTradePage tradePage = AllianceTradePage::Trade_Item;
  AllianceAidPage resPageToggle = AllianceAidPage::Left;
};
DECLARE_WINDOW(AllianceTradeUIMediator, std::optional<AllianceTradeParameter>);
DECLARE_WINDOW(AllianceTradeLogUIMediator, void);
DECLARE_WINDOW(AllianceTradeItemRequsetUIMediator, void);

/// Without an item, the member's first request is chosen.
struct AllianceTradeItemSendParameter {
  int64_t uid = 0;
  int64_t i_item_selected = 0;
};
DECLARE_WINDOW(AllianceTradeItemSendUIMediator, AllianceTradeItemSendParameter);

// ---- The store ----

struct AllianceStoreParameter {
  bool isHonorPage = true;
};
DECLARE_WINDOW(AllianceStoreUIMediator, std::optional<AllianceStoreParameter>);

/// Buys from the store with honour, or without a stock row buys for it with the alliance's funds.
struct AllianceStorePurchaseParameter {
  const AllianceShopConfigCell* configCell = nullptr;
  std::shared_ptr<AllianceStoreDatabaseCell> databaseCell;
};
DECLARE_WINDOW(AllianceStorePurchaseUIMediator, AllianceStorePurchaseParameter);

// ---- Gifts ----

DECLARE_WINDOW(AlliancePackageUIMediator, void);
