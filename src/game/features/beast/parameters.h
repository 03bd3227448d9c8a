// What the windows of beasts are opened with. Those of potentials stand in potential/parameters.h.
#pragma once

#include <cstdint>
#include <memory>

#include "base/delegate.h"
#include "framework/ui/kit/window_parameter.h"

// Ties windows to the data they are opened with: DECLARE_WINDOW names a window and its parameter
// type, or void where it takes none. Depending on the window, a beast is passed by id, by config
// row or by shared database cell. Forward declarations are enough here because the parameters hold
// these classes through pointers; a member held by value would need the full header.
class BeastConfigCell;
class BeastDatabaseCell;
class BeastRankConfigCell;

DECLARE_WINDOW(BeastMainPageUIMediator, void);
DECLARE_WINDOW(BeastLevelUpUIMediator, void);
DECLARE_WINDOW(BeastMilitaryRankUIMediator, void);
DECLARE_WINDOW(BeastHospitalUIMeidator, void);

struct BeastSummonParameter {
  // Points to the row without owning it, so the row has to outlive the parameter's use.
  const BeastConfigCell* staticBeast = nullptr;
};
DECLARE_WINDOW(BeastSummonUIMediator, BeastSummonParameter);

struct BeastSquadLevelupParameter {
  int32_t level = 0;
};
DECLARE_WINDOW(BeastSquadLevelupUIMediator, BeastSquadLevelupParameter);

struct BeastDetailParameter {
  int64_t Uid = 0;
  int32_t BeastInternalId = 0;
};
DECLARE_WINDOW(BeastDetailUIMediator, BeastDetailParameter);

struct BeastBenefitDetailParameter {
  int32_t BeastInternalId = 0;
};
DECLARE_WINDOW(BeastBenefitDetailUIMediator, BeastBenefitDetailParameter);

struct BeastRankLevelUpParameter {
  int32_t BeastInternalId = 0;
  Delegate<void()> callback;  // the rank has risen, and the window is closed
};
DECLARE_WINDOW(BeastRankLevelUpUIMediator, BeastRankLevelUpParameter);

struct BeastQuickUpgradeParameter {
  const BeastRankConfigCell* RankConfigCell = nullptr;  // of the beast's present rank
  // Shared ownership keeps the cell alive for as long as the parameter exists.
  std::shared_ptr<BeastDatabaseCell> dbConfig;
  Delegate<void()> callBack{};
};
DECLARE_WINDOW(BeastQuickUpgradeUIMediator, BeastQuickUpgradeParameter);

struct BeastStarLevelUpParameter {
  int32_t BeastId = 0;
};
DECLARE_WINDOW(BeastStarLevelUpUIMediator, BeastStarLevelUpParameter);

struct BeastSkillListParameter {
  int64_t uid = 0;
  int32_t beastInternalId = 0;
};
DECLARE_WINDOW(BeastSkillListMediator, BeastSkillListParameter);

// The last two ids have the same type, so a brace list that puts the skill type before the beast
// still compiles.
struct BeastSkillLevelUpParameter {
  int64_t uid = 0;
  int32_t beastInternalId = 0;
  int32_t beastSkillTypeInternalId = 0;
};
DECLARE_WINDOW(BeastSkillLevelUpMediator, BeastSkillLevelUpParameter);

struct BeastEquipmentForgeParameter {
  int32_t beastEquipmentInternalId = 0;
  int32_t slotIndex = 0;
  std::shared_ptr<BeastDatabaseCell> beast;
};
DECLARE_WINDOW(BeastEquipmentForgeUIMediator, BeastEquipmentForgeParameter);

struct BeastMaterialParameter {
  int32_t itemId = 0;
  int64_t required = 0;
};
DECLARE_WINDOW(BeastMaterialUIMediator, BeastMaterialParameter);

enum class ArmorySkillStorePage { Page_Armory = 0, page_Potential = 1 };
enum class BeastArmoryPage { Beast_Plugin = 0, Beast_Material = 1 };

// The defaults choose Page_Armory and Beast_Plugin. To lead to a material, set page to
// Beast_Material along with materialId.
struct OpenBeastArmoryParam {
  ArmorySkillStorePage armoyPage = ArmorySkillStorePage::Page_Armory;
  BeastArmoryPage page = BeastArmoryPage::Beast_Plugin;
  int32_t materialId = 0;  // to select on the page of materials
  bool needShowGoback = false;
};
// The optional lets a caller open the window without a parameter, and the window can tell that
// apart from a parameter left at its defaults.
DECLARE_WINDOW(BeastArmoryUIMediator, std::optional<OpenBeastArmoryParam>);
