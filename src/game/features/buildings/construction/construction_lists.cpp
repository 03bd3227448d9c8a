// Finds out what is missing, and where to get it.
#include "game/features/buildings/construction/construction_lists.h"

#include "data/config/building_type.h"
#include "data/config/buildings.h"
#include "data/config/common.h"
#include "data/config/items.h"
#include "data/config/research.h"
#include "data/config/resources.h"
#include "data/config/shop.h"
#include "data/db/package.h"
#include "data/job.h"
#include "engine/ui/widgets.h"
#include "framework/core/n_logger.h"
#include "framework/ui/ui_manager.h"
#include "framework/ui/window_description.h"
#include "game/base/common_constant.h"
#include "game/base/module_refer.h"
#include "game/features/buildings/buildings_module.h"
#include "game/features/economy/research/research_module.h"
#include "game/features/economy/resources/parameters.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/features/hud/jobs/job_module.h"
#include "game/features/shop/goods/item_offer.h"
#include "game/ui/amount_format.h"
#include "game/ui/costs/ask_for_diamonds.h"
#include "game/ui/shop_links.h"
#include "game/ui/tips_module.h"
#include "game/ui/toast_module.h"
#include "util/localization/i18n.h"
#include "util/sprites/sprite_manager.h"
#include "util/ui/brim_gui_utils.h"

// Turns the requirements of a level into rows that show what is there, what is needed and a button
// to get the rest, and turns a building's level into rows of gains. ConstructionRequire is fed an
// IConfigRequire; UpdateUI clears the list and lets one Add method per kind build Row records,
// which AddRow feeds to ConstructionRequireComponent. Along the way the kinds that can block the
// start are gathered into IsButtonAvaliable, so its value is current only after a feed.
// ConstructionReward works alike, comparing a level with the one below it.
REGISTER_PART(ConstructionRequireComponent);
REGISTER_PART(ConstructionRequire);
REGISTER_PART(ConstructionRewardComponent);
REGISTER_PART(ConstructionReward);

namespace {

constexpr std::string_view Good = ColorConstant::TEXT_GREEN;
constexpr std::string_view Bad = ColorConstant::TEXT_RED;

// An empty colour means that the text is returned without any colour markup; callers use this for
// the normal case.
std::string Colored(const std::string& text, std::string_view color) {
  return color.empty() ? text : BrimGUIUtils::GetColoredText(color, text);
}

/// "3/5", with what is there in red when it isn't enough.
std::string CountText(int64_t owned, int64_t needed) {
  // The comparison is strict: with 5 of 5 nothing is red. Only the owned part is coloured, never
  // the needed one.
  return Colored(AmountFormat::Shortest(owned), owned < needed ? Bad : "") + "/" +
         AmountFormat::Shortest(needed);
}

std::string LevelText(const std::string& name, int32_t level, bool isMet) {
  return Colored(Format("{0} {1}{2}", name, Utils::I18N("id_uppercase_lv"), level), isMet ? "" : Bad);
}

void FinishForDiamonds(int64_t jobId) {
  // The price is read when the request is sent, not when the player was asked, so it fits the time
  // that is left by then.
  ModuleRefer::BuildingsModule().SendSpeedUpByDiamond(
      jobId, ModuleRefer::JobModule().GetJobSpeedupDiamond(jobId), {});
}

/// The last minutes of a construction cost nothing.
void FinishConstruction(int64_t jobId) {
  // Runs at once or only after the player agrees, so it holds the job id by value and looks at the
  // price again: a job that cost diamonds when the question appeared may have become free in the
  // meantime, and then goes out as a free request.
  const auto finish = [jobId] {
    if (ModuleRefer::JobModule().GetJobSpeedupDiamond(jobId) > 0) {
      FinishForDiamonds(jobId);
    } else {
      ModuleRefer::BuildingsModule().SendSpeedUpFree(jobId, {});
    }
  };
  if (ModuleRefer::JobModule().GetJobSpeedupDiamond(jobId) > 0) {
    AskToFinishJob(jobId, finish);
  } else {
    finish();
  }
}

// Data must derive from BaseIconData and have an ItemId. The caller picks it to tell items from
// resources, since both are passed as plain numbers.
template <class Data>
std::shared_ptr<BaseIcon::BaseIconData> TipsOf(int32_t id) {
  const auto data = std::make_shared<Data>();
  data->ItemId = id;
  return data;
}

}  // namespace

void ConstructionRequireComponent::Describe(WindowDescription<Self>& part) {
  Pane row = part.CardRow();
  row.Image(BIND(icon, "p_icon_require")).Size(52, 52).OnClick(&Self::OnIconClick);
  Pane texts = row.Column().Spacing(0);  // beside the name, a long amount would have no room
  texts.Text(BIND(lblName, "p_text_name")).Small();
  texts.Text(BIND(lblDesc, "p_text_description"));
  // Tick and cross are both laid out here; OnFeedData leaves exactly one of them active.
  row.Image(BIND(greenTickGo, "p_icon_tick"), "sp_sign_check").Size(32, 32);
  row.Image(BIND(redCrossGo, "p_icon_cross"), "sp_icon_close").Size(32, 32);
  row.Button(BIND(getMoreBtn, "p_btn_get_more"), "", &Self::OnBtnClick)
      .Caption(BIND(getMoreText, "p_text_get_more"))
      .Size(140, 48);
}

void ConstructionRequireComponent::OnFeedData(const DataObject& data) {
  // Kept for later taps, as the button and the icon read the record only then. After a feed of
  // another type it is null, the row keeps its old look and both tap handlers do nothing.
  _componentData = data.Shared<ConstructionRequireComponentData>();
  if (!_componentData) {
    return;
  }
  const bool isMet = _componentData->isConditionSatisfied;
  lblName->SetText(_componentData->name);
  SetVisible(lblName, !_componentData->name.empty());
  lblDesc->SetText(_componentData->description);
  greenTickGo->SetActive(isMet);
  redCrossGo->SetActive(!isMet);
  // A met row has no button, and an unmet one can still refuse it through canGetMore, as the shop
  // item rows do.
  getMoreBtn->Object().SetActive(!isMet && _componentData->canGetMore);
  getMoreText->SetText(_componentData->btnText);
  SpriteManager::Instance().LoadSprite(_componentData->image, icon, "sp_icon_missing");
  // The rows for queues, buildings and researches set no ui_tips and so skip this.
  if (_componentData->ui_tips) {
    ModuleRefer::TipsModule().MakeItemTipsData(*icon->Get<engine::RectTransform>(), _componentData->ui_tips,
                                               {}, {}, true);
  }
}

void ConstructionRequireComponent::Release() {
  BaseComponent::Release();
  // Counterpart of the LoadSprite in OnFeedData; without it the sprite would stay loaded for an
  // icon that is gone.
  SpriteManager::Instance().UnLoadSprite(icon);
}

void ConstructionRequireComponent::OnBtnClick() {
  if (_componentData && _componentData->callBack) {
    _componentData->callBack();
  }
}

void ConstructionRequireComponent::OnIconClick() {
  // Only resource rows of one subtype fill in tips; for the others a touch on the icon shows no
  // toast.
  if (_componentData && !_componentData->tips.empty()) {
    ModuleRefer::ToastModule().AddSimpleToast(_componentData->tips);
  }
}

void ConstructionRequire::Describe(WindowDescription<Self>& part) {
  part.Repeat<ConstructionRequireComponent>(BIND(_rows, "p_require_rows"));
}

void ConstructionRequire::OnFeedData(const DataObject& data) {
  // The pointer is null when the data is something else. Then only the error is logged, and the
  // rows and IsButtonAvaliable stay as the previous feed left them.
  if (const auto* level = data.As<IConfigRequire>()) {
    UpdateUI(*level);
  } else {
    NLogger::Error("cell is empty");
  }
}

void ConstructionRequire::Release() {
  BaseComponent::Release();
  // Lets go of the owner's handler and whatever it captured, so a released list can't call back
  // into it.
  OnGoToBuildingAction = nullptr;
}

void ConstructionRequire::UpdateUI(const IConfigRequire& level) {
  _rows->Clear();
  // A full build queue adds a row but has no say in IsButtonAvaliable, unlike a full research
  // queue.
  if (level.CheckBuildingQueue()) {
    AddBuildQueue();
  }
  // Plain assignment, which drops the result of the previous feed. A level that doesn't check the
  // research queue counts as met here and gets no row for it.
  IsButtonAvaliable = !level.CheckResearchingQueue() || AddResearchQueue();
  // With &= the right side runs even when the value is already false. A short-circuiting && would
  // leave out the rows of the later kinds once one kind is lacking.
  IsButtonAvaliable &= AddBuildings(level);
  IsButtonAvaliable &= AddResearches(level);
  AddShopItems(level);
  IsButtonAvaliable &= AddItems(level);
  AddResources(level);
}

void ConstructionRequire::AddRow(std::shared_ptr<Row> row) {
  _rows->Add<ConstructionRequireComponent>().FeedData(std::move(row));
}

void ConstructionRequire::AddBuildQueue() {
  if (ModuleRefer::JobModule().HasIdleBuildQueue()) {
    return;
  }
  // isConditionSatisfied keeps its default of false, and canGetMore its default of true, so this
  // row shows the cross and the button.
  const auto row = std::make_shared<Row>();
  row->image = "sp_icon_item_build_queue_middle";
  row->description = Utils::I18N("id_uppercase_queue_full");
  row->btnText = Utils::I18N("id_uppercase_instant");
  row->callBack = [] {
    // The job is looked up at the tap, because the queue may have moved on since the row was made;
    // 0 means that there is nothing to finish.
    if (const int64_t job = ModuleRefer::JobModule().GetFreeBuildQueueJobId(); job != 0) {
      FinishConstruction(job);
    }
  };
  AddRow(row);
}

bool ConstructionRequire::AddResearchQueue() {
  if (!ModuleRefer::ResearchModule().GetJob()) {
    return true;
  }
  const auto row = std::make_shared<Row>();
  row->image = "sp_icon_research_queue";
  row->description = Utils::I18N("id_uppercase_queue_full");
  row->btnText = Utils::I18N("id_uppercase_instant");
  row->callBack = [] {
    // Asked again at the tap, as the research may have ended since. The inner lambda copies the
    // id, so it doesn't depend on the job object while the player decides.
    if (const auto job = ModuleRefer::ResearchModule().GetJob()) {
      AskToFinishJob(job->JobId(), [id = job->JobId()] { FinishForDiamonds(id); });
    }
  };
  AddRow(row);
  return false;
}

bool ConstructionRequire::AddBuildings(const IConfigRequire& level) {
  // Starts as true, so a level that needs no buildings is met; a single lacking one turns it false
  // for good.
  bool isMet = true;
  for (const int32_t id : level.RequireBuildings()) {
    const auto* needed = ConfigRefer::BuildingsConfig().Find(id);
    const auto* type = needed ? needed->Type2Cell() : nullptr;
    // Either the building entry or its type is missing, and the log names the id that couldn't be
    // resolved. The entry gets no row and leaves isMet as it was.
    if (type == nullptr) {
      NLogger::Error(needed ? "GetBuildingTypeConfigCell {0} null" : "GetBuildingConfigCell {0} null",
                     needed ? needed->Type : id);
      continue;
    }
    const auto row = std::make_shared<Row>();
    // One building of the type at the needed level is enough; the others may be lower.
    row->isConditionSatisfied =
        ModuleRefer::BuildingsModule().AnyBuildingsReachedLevel(needed->Type, needed->Level);
    row->image = type->ImagePath;
    row->description = LevelText(type->LocName(), needed->Level, row->isConditionSatisfied);
    row->btnText = Utils::I18N("id_uppercase_go_to");
    row->callBack = Delegate<void()>::While(this, [this, needed] {
      // Read at the tap, so a handler that is set after the feed still works, and a list without
      // one ignores the tap.
      if (OnGoToBuildingAction) {
        OnGoToBuildingAction(needed->Type, needed->Level);
      }
    });
    isMet &= row->isConditionSatisfied;
    AddRow(row);
  }
  return isMet;
}

bool ConstructionRequire::AddResearches(const IConfigRequire& level) {
  bool isMet = true;
  for (const int32_t id : level.RequireResearchs()) {
    const auto* needed = ConfigRefer::ResearchMainConfig().Find(id);
    const auto* group = needed ? needed->Group2Cell() : nullptr;
    if (group == nullptr) {
      NLogger::Error("GetResearchMainConfigCell {0} null", id);
      continue;
    }
    const auto row = std::make_shared<Row>();
    row->isConditionSatisfied = ModuleRefer::ResearchModule().IsLearn(id);
    row->image = group->Image;
    row->description = LevelText(group->LocName(), needed->Level, row->isConditionSatisfied);
    row->btnText = Utils::I18N("id_uppercase_go_to");
    // Copies the group number alone, so the action needs neither this component nor the config
    // entry when it runs.
    row->callBack = [group = needed->Group] {
      UIManager::Instance().BackToPrevious();
      ModuleRefer::ResearchModule().OpenGroup(group);
    };
    isMet &= row->isConditionSatisfied;
    AddRow(row);
  }
  return isMet;
}

// Returns nothing on purpose of the callers: a lacking shop item is marked as unmet in its row but
// doesn't lower IsButtonAvaliable.
void ConstructionRequire::AddShopItems(const IConfigRequire& level) {
  for (const auto& [link, count] : level.RequireShopItems()) {
    const auto* offer = ConfigRefer::ShopLinkConfig().Find(link);
    const auto* item = offer ? offer->Itemid2Cell() : nullptr;
    if (item == nullptr) {
      continue;
    }
    const int64_t owned = DBRefer::PackageDatabase().GetUserItemCount(offer->Itemid);
    const auto row = std::make_shared<Row>();
    row->isConditionSatisfied = owned >= count;
    row->image = item->ImageCentral;
    row->description = CountText(owned, count);
    row->canGetMore = false;  // bought together with the level
    row->btnText = Utils::I18N("id_uppercase_buy");
    row->callBack = [] { Utils::OpenIAPPackageShop(); };
    row->ui_tips = TipsOf<BaseIcon::ItemIconData>(offer->Itemid);
    AddRow(row);
  }
}

bool ConstructionRequire::AddItems(const IConfigRequire& level) {
  bool isMet = true;
  for (const auto& [id, count] : level.RequireItems()) {
    const int64_t owned = DBRefer::PackageDatabase().GetUserItemCount(id);
    const auto* item = ConfigRefer::ItemlistConfig().Find(id);
    const auto row = std::make_shared<Row>();
    row->isConditionSatisfied = owned >= count;
    // Unlike the other kinds, an item without a config entry still gets its row and still counts
    // in isMet; only its image path stays empty.
    row->image = item ? item->ImageCentral : "";
    row->description = CountText(owned, count);
    row->btnText = Utils::I18N("id_uppercase_get_more");
    // The init capture copies the number, so the lambda doesn't refer to the loop's binding, which
    // is gone by the time of the tap.
    row->callBack = [id = id] { OfferItem(id); };
    row->ui_tips = TipsOf<BaseIcon::ItemIconData>(id);
    isMet &= row->isConditionSatisfied;
    AddRow(row);
  }
  return isMet;
}

void ConstructionRequire::AddResources(const IConfigRequire& level) {
  for (const auto& [id, amount] : level.FixedResourceCost()) {
    const auto* resource = ConfigRefer::ResourceMainConfig().Find(id);
    if (resource == nullptr) {
      continue;
    }
    const int64_t owned = ModuleRefer::ResourceModule().GetResourceAmount(id);
    // The usual cost serves only to colour the actual one. With a usual cost of 1000, an amount of
    // 900 is green, 1000 stays plain and 1200 is red.
    const int64_t usual = level.RequireResources().Get(id);
    const auto row = std::make_shared<Row>();
    row->isConditionSatisfied = owned >= amount;
    row->image = resource->IconPath();
    // The two sides round apart so that a small gap stays visible. Rounded to the nearest tenth of
    // a thousand, 1990 and 2010 would both read 2.0K; cut off and rounded up, they read 1.9K and
    // 2.1K.
    row->description =
        Colored(NumUtils::Format(owned, NumRuleType::SHOW_ADVANCED_ABBR, RoundOffType::TRUNC_MANTISSA),
                owned < amount ? Bad : "") +
        "/" +
        Colored(NumUtils::Format(amount, NumRuleType::SHOW_ADVANCED_ABBR, RoundOffType::ROUND_UP),
                amount < usual   ? Good
                : amount > usual ? Bad
                                 : "");
    const auto* subType = resource->SubType2Cell();
    row->tips = subType && subType->Id == "light_weapon" ? subType->LocName() : "";
    row->btnText = Utils::I18N("id_uppercase_get_more");
    row->callBack = [resource] { Open<ResourceUseOrBuyUIMediator>({.resType = resource->Id}); };
    row->ui_tips = TipsOf<BaseIcon::ResourceIconData>(id);
    AddRow(row);
  }
}

void ConstructionRewardComponent::Describe(WindowDescription<Self>& part) {
  Pane row = part.Row();
  row.Image(BIND(_icon, "p_icon_reward")).Size(40, 40);
  row.Text(BIND(_rewardName, "p_text_reward_name"));
  row.Text(BIND(_rewardAmount, "p_value_reward")).Bold().AlignRight();
}

void ConstructionRewardComponent::OnFeedData(const DataObject& data) {
  if (const auto* reward = data.As<ConstructionRewardComponentData>()) {
    SpriteManager::Instance().LoadSprite(reward->imagePath, _icon, "sp_icon_missing");
    // rewardName is a localization key and is translated here, while the names and descriptions of
    // requirement rows arrive as finished text.
    _rewardName->SetText(Utils::I18N(reward->rewardName));
    _rewardAmount->SetText(NumUtils::Format(reward->rewardAmount, NumRuleType::SHOW_ADVANCED_ABBR,
                                            RoundOffType::TRUNC_MANTISSA));
  }
}

void ConstructionRewardComponent::Release() {
  BaseComponent::Release();
  SpriteManager::Instance().UnLoadSprite(_icon);
}

void ConstructionReward::Describe(WindowDescription<Self>& part) {
  part.Heading("id_rewards");
  part.Card().Repeat<ConstructionRewardComponent>(BIND(_rows, "p_reward_rows"));
}

void ConstructionReward::OnFeedData(const DataObject& data) {
  const auto* level = data.As<const BuildingsConfigCell>();
  // Looks for the same type one level lower: for level 7 that is level 6. Data of another type and
  // a level without a predecessor both end as null, and the whole part is hidden.
  const auto* before = level ? ConfigRefer::BuildingsConfig().GetBy(level->Type, level->Level - 1) : nullptr;
  SetVisible(*this, before != nullptr);  // a new building only costs
  if (before == nullptr) {
    return;
  }
  _rows->Clear();
  // Gains of zero or less get no row, so a level that leaves a power unchanged doesn't mention it.
  const auto add = [this](const char* image, const char* name, int32_t amount) {
    if (amount > 0) {
      _rows->Add<ConstructionRewardComponent>().FeedData(std::make_shared<ConstructionRewardComponentData>(
          ConstructionRewardComponentData{image, name, amount}));
    }
  };
  // Experience is taken as the level states it, but the powers are totals of which only the growth
  // counts: 500 at the level before and 620 at this one show as 120.
  add("sp_icon_player_exp", "id_lord_exp", level->HeroXpReward());
  add("sp_hud_icon_combat_power", "id_battle_power",
      level->BattlePowerReward() - before->BattlePowerReward());
  add("sp_hud_icon_economy_power", "id_economy_power",
      level->EconomicPowerReward() - before->EconomicPowerReward());
}
