// Offers the items that fit the job, and no more of them than the job takes.
#include "game/features/hud/jobs/speedup_ui_mediator.h"

#include <algorithm>
#include <cmath>

#include "data/config/items.h"
#include "data/db/package.h"
#include "data/job.h"
#include "engine/animation/tween.h"
#include "engine/ui/widgets.h"
#include "framework/core/game_facade.h"
#include "framework/core/n_logger.h"
#include "framework/service/service_manager.h"
#include "framework/ui/ui_manager.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/hud/jobs/job_module.h"
#include "game/features/player/player_module.h"
#include "game/ui/base_icon.h"
#include "game/ui/base_slider_component.h"
#include "game/ui/ui_component_helper.h"
#include "net/requests/item.h"
#include "util/localization/i18n.h"
#include "util/localization/time_texts.h"
#include "util/ui/brim_gui_utils.h"

// Runs the window in which a player picks an item and an amount to shorten one job. OnOpen keeps
// the job's id, UpdateItems builds the list, and UpdateView shows it and passes one entry to
// OnSelected, which leads to SetupSlider. OnUse sends the choice, and OnUsed rebuilds the list
// once the server has answered. A tick each second refreshes the countdown, lowers the amount as
// the need shrinks and closes the window when the job is gone or can be finished for free.
REGISTER_WINDOW(SpeedupUIMediator);
REGISTER_PART(SpeedupItemCell);

int64_t SpeedupItemData::GetRealtimeItemAmount() const {
  // Asks the package database at each call instead of keeping a count, so the same entry shows the
  // new amount after items were used.
  return DBRefer::PackageDatabase().GetUserItemCount(itemConfig->InternalId);
}

void SpeedupUIMediator::Describe(WindowDescription<Self>& window) {
  window.Size(900, 0);
  window.Child<engine::Text>("p_dlg_title_text").Label("id_uppercase_speedup");
  window.Bind(FIELD(_timeSlider), "p_progress_bar_time").Size(820, 32);
  window.Bind(FIELD(_countdownText), "p_progress_bar_time_value");
  window.Bind(FIELD(_useHintText), "p_text_use_hint").Label("speedup_select_description");
  window.Bind(FIELD(_table), "p_item_table").Cells<SpeedupItemCell>(1, true).Size(820, 210);
  // Starts hidden; UpdateView shows it when there are items.
  window.Bind(FIELD(_arrowRoot), "p_arrow_display").Hidden();
  window.Bind(FIELD(_sliderZone), "p_slider_zone");
  window.Bind(FIELD(_slider), "p_slider_widget").In("p_slider_zone");
  window.Bind(FIELD(_totalTimeText), "p_text_total_time");
  window.Bind(FIELD(_useButton), "p_btn_use").Click(&Self::OnUse);
  window.Child<engine::Text>("p_text_use").Label("id_uppercase_use");
}

void SpeedupUIMediator::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  // The cast gives null both for no parameter and for one of another type, so one check covers
  // both.
  const auto given = std::dynamic_pointer_cast<Parameter>(parameter);
  if (!given) {
    NLogger::Error("[SpeedupUIMediator] param is null");
    return;
  }
  _jobId = given->jobId;
  // With no former item, the first OnSelected sets the slider up directly instead of turning it
  // over.
  _selectedItem = nullptr;
  UpdateItems();
  // The first entry may be an alliance item that is listed although the player has none. With such
  // an item at 0 and a second entry after it, the window starts on index 1.
  const bool lacksFirst =
      _useableItemsList.size() > 1 && _useableItemsList.front()->GetRealtimeItemAmount() == 0;
  UpdateView(lacksFirst ? 1 : 0);
  UpdateProgress();
  // Registered after the first fill, so a tick finds the list and the slider already set up.
  // OnClose undoes this and the callback below.
  GameFacade::Instance().AddTicker(this);
  ServiceManager::Instance().AddResponseCallback(ItemUseItemParameter::SERVICE_EVENT_NAME,
                                                 To<&Self::OnUsed>(this));
}

void SpeedupUIMediator::OnClose(const std::shared_ptr<UIParameter>&) {
  GameFacade::Instance().RemoveTicker(this);
  // Names the same event and the same method as in OnOpen, which is what identifies the callback
  // to remove.
  ServiceManager::Instance().RemoveResponseCallback(ItemUseItemParameter::SERVICE_EVENT_NAME,
                                                    To<&Self::OnUsed>(this));
}

// Makes new SpeedupItemData objects at each call. Pointers to former entries no longer match any
// in the list, so a caller has to clear _selectedItem and choose again through UpdateView.
void SpeedupUIMediator::UpdateItems() {
  _useableItemsList.clear();
  const bool isInAlliance = ModuleRefer::PlayerModule().IsInAllince();
  for (const auto* item :
       ConfigRefer::ItemlistConfig().FilterItems(ModuleRefer::JobModule().GetSpeedupItemType(_jobId))) {
    const auto data = std::make_shared<SpeedupItemData>();
    data->itemConfig = item;
    data->onSelectAction = To<&Self::OnSelected>(this);
    // Items that the player lacks are left out, except alliance ones while he is in an alliance: a
    // click on those leads to the alliance's window.
    if (data->GetRealtimeItemAmount() > 0 || (isInAlliance && item->IsAllianceSpeedUp())) {
      _useableItemsList.push_back(data);
    }
  }
  // Lowest Priority first. The sort is stable, so items of equal Priority keep the order in which
  // the config gave them.
  std::ranges::stable_sort(_useableItemsList, {},
                           [](const Item& item) { return item->itemConfig->Priority; });
}

void SpeedupUIMediator::UpdateView(size_t selection) {
  const bool hasItems = !_useableItemsList.empty();
  _table->clear();
  _useHintText->SetText(Utils::I18N(hasItems ? "speedup_select_description" : "speedup_no_item"));
  _sliderZone->SetActive(hasItems);
  _arrowRoot->SetActive(hasItems);
  BrimGUIUtils::ButtonEnable(*_useButton, hasItems);
  // Without items there is nothing to select, and the code below would index an empty list.
  if (!hasItems) {
    _totalTimeText->SetText("");
    return;
  }
  _table->SetDataList(_useableItemsList);
  // The list may have become shorter since the index was determined; one past the end falls back
  // to the first entry.
  const Item& item = _useableItemsList[selection < _useableItemsList.size() ? selection : 0];
  // Set before OnSelected, whose updateChild redraws the cell from this flag.
  item->selected = true;
  OnSelected(item);
}

void SpeedupUIMediator::OnSelected(const Item& item) {
  if (!item) {
    NLogger::Error("[SpeedupUIMediator] select item is null");
    return;
  }
  // The former item is needed below to take its mark away and to see whether the choice changed at
  // all.
  const Item before = std::exchange(_selectedItem, item);
  _table->updateChild(item);
  if (!before || before == item) {
    SetupSlider();
    return;
  }
  before->selected = false;
  _table->updateChild(before);
  // The slider turns over.
  engine::Transform& zone = _sliderZone->Place();
  engine::TweenScaleAxis(zone, 1, 0, 0.1f)
      .Then(engine::TweenScaleAxis(zone, 1, 1, 0.1f).OnComplete(To<&Self::SetupSlider>(this)));
}

// Leaves out the stretch at the end that costs nothing: with 1000 seconds left and 300 of them
// free, items have to cover 700. The result is negative once less is left than is free.
float SpeedupUIMediator::NeededTime() const {
  const JobModule& jobs = ModuleRefer::JobModule();
  const float freeTime = jobs.CanUseFreeBuildingSpeedup(_jobId) ? jobs.BuildingFreeSppedupTime() : 0;
  return static_cast<float>(jobs.GetJobLeftTime(_jobId)) - freeTime;
}

// Divides the needed time by what one item gives, rounds by the item's own rule and limits the
// result to what the player has. For 700 seconds and items of 300 the quotient is 2.33: 2 for
// TRUNC_MANTISSA, otherwise 3; with 2 owned it is 2 either way.
int64_t SpeedupUIMediator::GetMaxUseAmount(const Item& item, bool mustSelect) const {
  const auto itemTime = static_cast<float>(item->itemConfig->Value);
  // An item without a positive value would divide by zero; it counts as not needed.
  const float exact = itemTime > 0 ? NeededTime() / itemTime : 0;
  const bool roundsDown = item->itemConfig->GetSpeedItemRoundOffType() == RoundOffType::TRUNC_MANTISSA;
  // The lower bound of 0 catches a negative NeededTime.
  auto needed = static_cast<int64_t>(std::max(roundsDown ? std::floor(exact) : std::ceil(exact), 0.f));
  if (mustSelect) {
    // A chosen item offers at least one piece, even where rounding down gave 0. The limit by the
    // owned amount still applies afterwards.
    needed = std::max<int64_t>(needed, 1);
  }
  const int64_t owned = item->GetRealtimeItemAmount();
  const int64_t amount = std::min(needed, owned);
  const bool isFirst = !_useableItemsList.empty() && item == _useableItemsList.front();
  // The first entry stays usable with one piece if the player has any, so the search in OnUsed can
  // end there even when nothing more is needed.
  return amount == 0 && isFirst ? std::min<int64_t>(owned, 1) : amount;
}

void SpeedupUIMediator::SetupSlider() {
  if (!_selectedItem) {
    return;
  }
  // The slider starts at its upper end: the default is to use as many as the job takes.
  _maxCanUseAmount = _selectedAmount = GetMaxUseAmount(_selectedItem, true);
  // Taken off and put back around Setup, so that it isn't registered twice over repeated calls and
  // doesn't hear of changes that Setup makes.
  _slider->RemoveChangedListener(To<&Self::OnSliderChanged>(this));
  _slider->Setup(_maxCanUseAmount, _maxCanUseAmount, 1);
  _slider->AddChangedListener(To<&Self::OnSliderChanged>(this));
  UpdateTotalTime();
}

void SpeedupUIMediator::OnSliderChanged(int64_t amount) {
  _selectedAmount = amount;
  BrimGUIUtils::ButtonEnable(*_useButton, amount > 0);
  UpdateTotalTime();
}

void SpeedupUIMediator::UpdateTotalTime() {
  const JobModule& jobs = ModuleRefer::JobModule();
  // Shown as a separate summand: three items of 300 seconds with 300 free ones appear as 900 plus
  // 300, each formatted as a time.
  const float freeTime = jobs.CanUseFreeBuildingSpeedup(_jobId) ? jobs.BuildingFreeSppedupTime() : 0;
  const float gained =
      static_cast<float>(_selectedItem->itemConfig->Value) * static_cast<float>(_selectedAmount);
  _totalTimeText->SetText(Format("{0}: {1} + {2}", Utils::I18N("speedup_total_speedup_time"),
                                 Utils::FormattedSeconds(static_cast<int64_t>(gained)),
                                 Utils::FormattedSeconds(static_cast<int64_t>(freeTime))));
}

void SpeedupUIMediator::UpdateProgress() {
  // The job is looked up anew each time, since it can end or be removed while the window is open.
  const auto job = ModuleRefer::JobModule().GetUserJob(_jobId);
  if (!job) {
    engine::DelayedCall(this, 0, Delegate<void()>::While(this, [this] { CloseSelf(); }));
    return;
  }
  _countdownText->SetText(Utils::FormattedSeconds(job->LeftTime()));
  const auto duration = static_cast<float>(job->Duration());
  // A job without a duration would divide by zero, and the clamp keeps the bar between empty and
  // full.
  _timeSlider->SetValue(duration > 0 ? std::clamp(static_cast<float>(job->PastTime()) / duration, 0.f, 1.f)
                                     : 0);
}

void SpeedupUIMediator::Tick(float) {
  // From here on the rest of the job costs nothing, so no item should be spent on it.
  if (ModuleRefer::JobModule().CanFreeSpeedup(_jobId)) {
    engine::DelayedCall(this, 0, Delegate<void()>::While(this, [this] { CloseSelf(); }));
    return;
  }
  if (_selectedItem) {
    const auto itemTime = static_cast<float>(_selectedItem->itemConfig->Value);
    // Rounds up whatever the item's rule is and only reacts when the result falls below the
    // slider's maximum. With items of 300 seconds and a maximum of 3, the slider is set up again
    // once 600 seconds are needed. An amount that the player lowered himself stays until then.
    const auto needed = static_cast<int64_t>(itemTime > 0 ? std::ceil(NeededTime() / itemTime) : 0);
    if (std::min(needed, _selectedItem->GetRealtimeItemAmount()) < _maxCanUseAmount) {
      SetupSlider();
    }
  }
  UpdateProgress();
}

void SpeedupUIMediator::OnUse() {
  if (!_selectedItem) {
    NLogger::Error("[SpeedupUIMediator] OnUse, selected item is null");
    return;
  }
  const int32_t item = _selectedItem->itemConfig->InternalId;
  ModuleRefer::JobModule().SendSpeedup(_jobId, item, _selectedAmount,
                                       _useButton->Get<engine::RectTransform>(), SpeedupSender{item});
}

void SpeedupUIMediator::OnUsed(bool result, const BaseServiceResponse& response) {
  const auto* sender = response.UserDataAs<SpeedupSender>();
  // Failed uses, and responses that don't carry this window's SpeedupSender, leave the list as it
  // is.
  if (!result || sender == nullptr) {
    return;
  }
  // Searched in the old list, before UpdateItems replaces it, because the position of the used
  // item is needed.
  const auto used = std::ranges::find_if(_useableItemsList, [sender](const Item& item) {
    return item->itemConfig->InternalId == sender->itemId;
  });
  // The nearest item before it, or it itself, that still helps.
  auto selection = used == _useableItemsList.end() ? -1 : used - _useableItemsList.begin();
  // The index is signed so that it can reach -1, the sign that nothing was found. If the item at 2
  // is used up and the one at 1 still helps, this stops at 1.
  while (selection >= 0 && GetMaxUseAmount(_useableItemsList[static_cast<size_t>(selection)], false) <= 0) {
    --selection;
  }
  // Belongs to the old list; clearing it keeps UpdateView from treating the new entry as a change
  // of choice and turning the slider over.
  _selectedItem = nullptr;
  UpdateItems();
  UpdateView(static_cast<size_t>(std::max<std::ptrdiff_t>(selection, 0)));
}

void SpeedupItemCell::Describe(WindowDescription<Self>& part) {
  part.Plain().Size(150, 190);
  part.Bind(FIELD(_clickArea), "p_btn_slot").Click(&Self::OnItemClick).Size(150, 190);
  part.Bind(FIELD(_selectedUI), "p_slot_selected").In("p_btn_slot").Sprite("sp_card_on");
  part.Bind(FIELD(_iconRoot), "p_item_avatar").In("p_btn_slot").Size(110, 110);
  part.Bind(FIELD(_iconName), "p_item_name").In("p_btn_slot");
  part.Bind(FIELD(_allianceSpeed), "p_icon_alliance").In("p_btn_slot").Hidden();
  part.Bind(FIELD(_allianceSpeedPlus), "p_icon_plus").In("p_btn_slot").Hidden();
}

void SpeedupItemCell::OnFeedData(const DataObject& data) {
  _itemData = data.Shared<SpeedupItemData>();
  // Nothing is drawn without data, and OnItemClick checks for the same case.
  if (!_itemData) {
    return;
  }
  const int64_t owned = _itemData->GetRealtimeItemAmount();
  const bool isAlliance = _itemData->itemConfig->IsAllianceSpeedUp();
  _selectedUI->SetActive(_itemData->selected);
  _iconName->SetText(_itemData->itemConfig->LocColorName());
  _allianceSpeed->SetActive(isAlliance);
  // The plus marks the entry whose click leads to the alliance's window.
  _allianceSpeedPlus->SetActive(isAlliance && owned == 0);
  // Created at the first feed and used again for later ones, as a cell is fed each time its entry
  // is updated.
  if (!_baseIcon) {
    _baseIcon =
        UIComponentHelper::CreateInstanceReplaceChildren<BaseIcon>("child_item_standard_s", *_iconRoot);
  }
  if (_baseIcon) {
    const auto icon = std::make_shared<BaseIcon::ItemIconData>();
    icon->ItemId = _itemData->itemConfig->InternalId;
    icon->ItemCount = owned;
    icon->IsShowCount = true;
    // With none owned, the red 0 from CustomCount takes the place of the usual count.
    icon->IsShowCustomCount = owned == 0;
    icon->CustomCount = "x " + BrimGUIUtils::GetColoredText("#FF0000FF", "0");
    _baseIcon->FeedData(icon);
  }
}

void SpeedupItemCell::Release() {
  TableViewCellBase::Release();
  if (_baseIcon) {
    _baseIcon->Release();
  }
  // Lets go of the entry, after which a late click does nothing.
  _itemData = nullptr;
}

void SpeedupItemCell::OnItemClick() {
  if (!_itemData) {
    return;
  }
  // A copy of the pointer keeps the entry alive even if the callback makes the cell drop its own.
  const auto data = _itemData;
  // A click on the entry that is already chosen doesn't select it again, so the amount on the
  // slider is kept.
  if (!data->selected) {
    data->selected = true;
    if (data->onSelectAction) {
      data->onSelectAction(data);
    }
  }
  if (data->itemConfig->IsAllianceSpeedUp() && data->GetRealtimeItemAmount() == 0) {
    UIManager::Instance().Close(UINameConstant::SpeedupUIMediator);
    UIManager::Instance().Open(UINameConstant::AllianceSpeedUIMediator);
  }
}
