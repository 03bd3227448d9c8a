// The buttons that every building has.
#include "game/features/city/menus/circle_menu_creator.h"

#include "data/config/building_type.h"
#include "data/config/city_buff.h"
#include "data/db/city_tile.h"
#include "framework/core/n_logger.h"
#include "framework/ui/ui_manager.h"
#include "game/base/circle_button_name_const.h"
#include "game/base/city_events.h"
#include "game/base/common_constant.h"
#include "game/base/job_constant.h"
#include "game/base/module_refer.h"
#include "game/features/buildings/buildings_module.h"
#include "game/features/city/city_tile.h"
#include "game/features/city/window_parameters.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/features/hud/jobs/job_module.h"
#include "game/features/player/player_module.h"
#include "game/ui/costs/ask_for_diamonds.h"
#include "util/localization/i18n.h"
#include "util/ui/brim_gui_utils.h"

// Builds the standard menu of a tapped building from the state of its database cell and carries
// out the clicks on it. GetMenuButtons() runs the virtual CreateMenuButtons(), whose Add methods
// ask the Can methods whether a button applies, and then sorts the result. Subclasses change the
// menu by overriding these hooks. A null tile or a slot without a cell leaves TileData null. The
// menu is then empty, and the hooks, which use TileData unchecked, are not reached.
BaseCircleMenuCreator::BaseCircleMenuCreator(CityTile* tile) {
  NLogger::Assert(tile != nullptr, "[BaseCircleMenuCreator] CityTile is null");
  if (tile != nullptr) {
    AttachRoot = tile->GetAttachRoot();
    TileData = DBRefer::CityTileDatabase().FindCell(ModuleRefer::PlayerModule().Uid(), tile->GetSlotId());
  }
  NLogger::Assert(TileData != nullptr, "[BaseCircleMenuCreator] TileData is null");
}

ICircleMenuCreator::Buttons BaseCircleMenuCreator::GetMenuButtons() {
  Buttons list;
  if (TileData) {
    CreateMenuButtons(list);
    SortButtons(list);
  }
  return list;
}

std::string BaseCircleMenuCreator::GetTitle() {
  const BuildingTypeConfigCell* type =
      TileData ? ConfigRefer::BuildingTypeConfig().Find(TileData->i_building_type) : nullptr;
  return type ? type->LocNameUppercase() : "";
}

void BaseCircleMenuCreator::SortButtons(Buttons& list) {
  // Stable, so buttons of equal priority keep the order in which they were added: priorities 2, 1,
  // 2 become 1, then the first 2, then the second.
  std::stable_sort(list.begin(), list.end(),
                   [](const auto& a, const auto& b) { return a->priority < b->priority; });
}

void BaseCircleMenuCreator::CreateMenuButtons(Buttons& list) {
  AddAttributeButton(list);
  AddUpgradeButton(list);
  AddTransformButton(list);
  AddDiamondSpeedupButton(list);
  AddItemSpeedupButton(list);
  AddFunctionalButton(list);
}

std::shared_ptr<SceneUIButtonComponentData> BaseCircleMenuCreator::TryAddCircleMenu(
    const char* menuName, Buttons& list, std::function<void()> onClick) {
  const CircleMenuButtonConfigCell* row = ConfigRefer::CircleMenuButtonConfig().Find(menuName);
  // A name that is missing from the table is treated like a closed feature, so callers have to
  // test the result before they decorate the button.
  if (row == nullptr || !row->IsFeatureOpen()) {
    return nullptr;
  }
  // The captured `keep` owns the creator for as long as the button holds this handler. That is why
  // the handlers passed in may capture a bare `this`. An empty `onClick` is allowed and makes a
  // button that does nothing.
  const auto click = [keep = Shared(this), onClick = std::move(onClick)](const std::any&) {
    if (onClick) {
      onClick();
    }
  };
  return list.emplace_back(std::make_shared<SceneUIButtonComponentData>(row, click));
}

std::shared_ptr<SceneUIButtonComponentData> BaseCircleMenuCreator::AddWindowButton(
    const char* menuName, Buttons& list, const char* window,
    std::shared_ptr<UIMediator::UIParameter> parameter, bool notice) {
  // Copies the two name pointers, not their text, so both must outlive the button, as string
  // constants do. Each click hands over the same parameter object.
  return TryAddCircleMenu(menuName, list, [=, this] {
    if (notice) {
      RaiseClickNotice(menuName);
    }
    UIManager::Instance().Open(window, parameter);
  });
}

void BaseCircleMenuCreator::RaiseClickNotice(const char* menuName) const {
  RaiseEvent(CircleMenuClickEvent(TileData->i_slot, menuName));
}

std::string BaseCircleMenuCreator::DiamondText(int64_t amount) {
  const std::string text = AmountFormat::Whole(amount);
  // Exactly enough is not red: with 50 diamonds a price of 50 stays plain and 51 is coloured.
  return ModuleRefer::ResourceModule().Diamond() < amount
             ? BrimGUIUtils::GetColoredText(ColorConstant::TEXT_RED, text)
             : text;
}

int64_t BaseCircleMenuCreator::ExtraJob() const {
  return TileData->GetExtraJob();
}

bool BaseCircleMenuCreator::CanUpgrade() const {
  // Any of the three jobs blocks the upgrade, and the cell must allow it as well.
  return ExtraJob() == 0 && TileData->job_id == 0 && TileData->task_job_id == 0 && TileData->CanUpgrade();
}

bool BaseCircleMenuCreator::CanTransfrom() const {
  const BuildingTypeConfigCell* type = ConfigRefer::BuildingTypeConfig().Find(TileData->i_building_type);
  // A building type without a config row, or with Transform at 0, can't be switched.
  return type && type->Transform != 0 && TileData->job_id == 0 && TileData->task_job_id == 0;
}

bool BaseCircleMenuCreator::CanDiamondSpeedup() const {
  return TileData->job_id > 0 || TileData->task_job_id > 0 || ExtraJob() > 0;
}

bool BaseCircleMenuCreator::CanItemSpeedup() const {
  const auto job = ModuleRefer::JobModule().GetUserJob(TileData->job_id);
  // A running transform can be finished with diamonds but not with items. The rest is left to the
  // virtual CanDiamondSpeedup(), so a subclass that narrows that one narrows this button too.
  return !(job && job->JobType() == UserJobConstant::BUILDING_TRANSFORM) && CanDiamondSpeedup();
}

int64_t BaseCircleMenuCreator::GetSpeedupDiamond() const {
  // The building's own job goes first, then the task job, then the extra one. With 0, 7 and 9 the
  // price is that of job 7.
  const int64_t job = TileData->job_id > 0        ? TileData->job_id
                      : TileData->task_job_id > 0 ? TileData->task_job_id
                                                  : ExtraJob();
  return ModuleRefer::JobModule().GetJobSpeedupDiamond(job);
}

void BaseCircleMenuCreator::AddAttributeButton(Buttons& list) {
  TryAddCircleMenu(CircleButtonNameConst::CITY_BUILDING_INFORMATION, list, [this] {
    NLogger::Trace("[BaseCircleMenuCreator] OnAttributeButtonClick");
    Open<BuildingInfoUIMediator>({.i_slot = TileData->i_slot, .targetObj = AttachRoot});
  });
}

void BaseCircleMenuCreator::AddUpgradeButton(Buttons& list) {
  if (CanUpgrade()) {
    TryAddCircleMenu(CircleButtonNameConst::CITY_BUILDING_UPGRADE, list, [this] { OnUpgradeClick(); });
  }
}

void BaseCircleMenuCreator::OnUpgradeClick() {
  // Asked again at the click, since the button was made earlier. The jobs that CanUpgrade() looks
  // at are not tested a second time.
  if (!TileData->CanUpgrade()) {
    NLogger::Warn("[BaseCircleMenuCreator] Cannot upgrade, level limit");
    return;
  }
  RaiseClickNotice(CircleButtonNameConst::CITY_BUILDING_UPGRADE);
  // The window gets the level to reach, not the present one: a building at level 4 opens it with
  // 5.
  Open<BuildingConstructionUIMediator>({.i_slot_id = TileData->i_slot,
                                        .i_building_type = TileData->i_building_type,
                                        .targetSlot = AttachRoot,
                                        .mode = BuildingConstructionParameter::Mode::Upgrade,
                                        .target_level = TileData->level + 1});
}

void BaseCircleMenuCreator::AddTransformButton(Buttons& list) {
  if (CanTransfrom()) {
    TryAddCircleMenu(CircleButtonNameConst::CITY_BUILDING_SWITCH, list, [this] { OnTransformClick(); });
  }
}

void BaseCircleMenuCreator::OnTransformClick() {
  RaiseClickNotice(CircleButtonNameConst::CITY_BUILDING_SWITCH);
  Open<BuildingSelectUIMediator>({.i_slot_id = TileData->i_slot,
                                  .i_building_type = TileData->i_building_type,
                                  .targetSlot = AttachRoot,
                                  .isTransform = true});
}

void BaseCircleMenuCreator::AddDiamondSpeedupButton(Buttons& list) {
  if (!CanDiamondSpeedup()) {
    return;
  }
  const auto button = TryAddCircleMenu(CircleButtonNameConst::CITY_BUILDING_DIAMOND_SPEEDUP, list,
                                       [this] { OnDiamondSpeedupClick(); });
  if (button) {
    // The price at the moment the menu is built. The click asks for it anew, so the amount charged
    // can differ from this one.
    button->SetTopTip(DiamondText(GetSpeedupDiamond()));
  }
}

void BaseCircleMenuCreator::AddItemSpeedupButton(Buttons& list) {
  if (CanItemSpeedup()) {
    TryAddCircleMenu(CircleButtonNameConst::CITY_BUILDING_ITEM_SPEEDUP, list,
                     [this] { OnItemSpeedupClick(); });
  }
}

int64_t BaseCircleMenuCreator::WorkingJob() const {
  const int64_t own = TileData->job_id;
  const int64_t task = TileData->task_job_id;
  const int64_t extra = ExtraJob();
  const bool hasNone = own == 0 && task == 0 && extra == 0;
  const bool hasAll = own > 0 && task > 0 && extra > 0;
  // Both speed-up clicks come through here and do nothing on 0. One or two running jobs are
  // accepted: 0, 12, 0 gives 12, and 5, 12, 0 gives 5, while three at once are refused.
  if (hasNone || hasAll) {
    NLogger::Log("[BaseCircleMenuCreator] OnDiamondSpeedupButtonClick, error job state");
    return 0;
  }
  return own > 0 ? own : task != 0 ? task : extra;
}

void BaseCircleMenuCreator::OnItemSpeedupClick() {
  NLogger::Trace("[BaseCircleMenuCreator] OnItemSpeedupButtonClick");
  if (const int64_t job = WorkingJob()) {
    RaiseClickNotice(CircleButtonNameConst::CITY_BUILDING_ITEM_SPEEDUP);
    Open<SpeedupUIMediator>({.jobId = job});
  }
}

void BaseCircleMenuCreator::OnDiamondSpeedupClick() {
  const int64_t job = WorkingJob();
  if (job == 0) {
    return;
  }
  // Time passes while the player is asked: the price may have gone by then.
  const auto finish = [job] {
    const int64_t price = ModuleRefer::JobModule().GetJobSpeedupDiamond(job);
    if (price <= 0) {
      ModuleRefer::BuildingsModule().SendSpeedUpFree(job, {});
    } else {
      ModuleRefer::BuildingsModule().SendSpeedUpByDiamond(job, price, {});
    }
  };
  // A job that costs nothing any more is finished at once, without a question.
  if (ModuleRefer::JobModule().GetJobSpeedupDiamond(job) <= 0) {
    finish();
    return;
  }
  AskToFinishJob(job, finish);
}
