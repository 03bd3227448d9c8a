// Works out how many days the waiting work needs.
#include "game/features/buildings/construction/extra_builder_window.h"

#include <algorithm>
#include <cmath>

#include "data/config/items.h"
#include "data/config/shop.h"
#include "engine/ui/widgets.h"
#include "framework/core/game_facade.h"
#include "framework/core/n_logger.h"
#include "framework/service/service_manager.h"
#include "game/base/module_refer.h"
#include "game/features/city/city_module.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/features/hud/jobs/job_module.h"
#include "game/ui/shop_links.h"
#include "net/requests/city.h"
#include "net/requests/item.h"
#include "util/format/num_utils.h"
#include "util/localization/i18n.h"
#include "util/localization/time_texts.h"
#include "util/ui/brim_gui_utils.h"

REGISTER_WINDOW(ExtraBuilderUIMediator);

namespace {

constexpr int64_t kDay = 86400;

std::string TimeLine(const char* key, int64_t seconds, std::string_view color) {
  return Utils::I18N(key) + ": " + BrimGUIUtils::GetColoredText(color, Utils::FormattedSeconds(seconds));
}

}  // namespace

void ExtraBuilderUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_hire_builder").Size(820, 0);
  Pane offer = window.Row();
  offer.Image("sp_icon_idle_queue_builder").Size(220, 220);
  Pane texts = offer.Column();
  texts.Column(BIND(_caseNormal, "p_case_normal"))
      .Paragraph("base_tip_building_slot_item")
      .Name("p_text_description_0");
  Pane lack = texts.Column(BIND(_caseLack, "p_case_lack"));
  lack.Paragraph("construction_hire_description").Name("p_text_description_1");
  lack.Text(BIND(_timeRemainText, "p_text_time_remain"));
  lack.Text(BIND(_timeRequireText, "p_text_time_require"));
  texts.CardRow(BIND(_normalPriceGo, "p_group_price"))
      .Text(BIND(_hireDaysText, "p_text_hire_days"))
      .Large()
      .Bold()
      .Centered();
  texts.CardRow(BIND(_guideFreeGo, "p_group_free")).Paragraph("base_tip_12_description");
  window.Foot()
      .Button(BIND(_hireButton, "p_btn_hire"), "id_uppercase_hire", &Self::OnHireButtonClick)
      .Price(BIND(_price, "p_text_hire_cost"));
}

bool ExtraBuilderUIMediator::IsFree() const {
  return _parameter->fromUpgrade && ModuleRefer::CityModule().FirstUsingExtraBuildingQueue;
}

void ExtraBuilderUIMediator::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  _parameter = std::dynamic_pointer_cast<Parameter>(parameter);
  if (!_parameter) {
    _parameter = std::make_shared<Parameter>();
  }
  const bool isFree = IsFree();
  const bool isWaiting = !isFree && _parameter->requireTime > 0;
  _caseNormal->SetActive(!isWaiting);
  _caseLack->SetActive(isWaiting);
  _normalPriceGo->SetActive(!isFree);
  _guideFreeGo->SetActive(isFree);
  ServiceManager::Instance().AddResponseCallback(isFree ? CityEarlyFreeQueueParameter::SERVICE_EVENT_NAME
                                                        : ItemBuyAndUseGoodsParameter::SERVICE_EVENT_NAME,
                                                 To<&Self::OnHired>(this));
  if (isFree) {
    _price->ShowFree();
    return;
  }
  ReadOffer();
  if (isWaiting) {
    _timeRequireText->SetText(
        TimeLine("construction_hire_desired_upgrade_requirement", _parameter->requireTime, "#FF0000FF"));
    GameFacade::Instance().AddTicker(this);
  }
  UpdateUI();
}

void ExtraBuilderUIMediator::OnClose(const std::shared_ptr<UIParameter>&) {
  GameFacade::Instance().RemoveTicker(this);
  for (const char* answer :
       {CityEarlyFreeQueueParameter::SERVICE_EVENT_NAME, ItemBuyAndUseGoodsParameter::SERVICE_EVENT_NAME}) {
    ServiceManager::Instance().RemoveResponseCallback(answer, To<&Self::OnHired>(this));
  }
}

void ExtraBuilderUIMediator::ReadOffer() {
  const auto* quick = ConfigRefer::ShopQuickConfig().Find("shop_quick_item_build_queue_middle");
  const auto* goods = quick ? quick->ShopId2Cell() : nullptr;
  const auto* offer = goods ? goods->Group2Cell() : nullptr;
  i_shop = offer ? goods->Group : 0;
  if (i_shop <= 0) {
    NLogger::Error("shop item internal_id invalid");
    return;
  }
  const auto* item = offer->Itemid2Cell();
  unitPrice = offer->Price;
  unitTime = item ? static_cast<float>(item->Value) : 0;
  unitDays = static_cast<int64_t>(unitTime) / kDay;
  if (unitTime <= 0) {
    NLogger::Error("extra builder unitTime invalid");
  }
}

void ExtraBuilderUIMediator::UpdateUI() {
  const int64_t left = ModuleRefer::JobModule().GetPaidBuildQueueValidTime();
  _timeRemainText->SetText(TimeLine("construction_hire_remaining_time", left, "#00FF00FF"));
  const auto missing = static_cast<float>(_parameter->requireTime - left);
  itemCount = unitTime > 0 ? std::max<int64_t>(1, static_cast<int64_t>(std::ceil(missing / unitTime))) : 1;
  _hireDaysText->SetText(Utils::I18N("id_num_days", "0", unitDays * itemCount));
  _price->ShowDiamonds(unitPrice * itemCount);
}

void ExtraBuilderUIMediator::OnHireButtonClick() {
  const Ref<engine::RectTransform> lockable = _hireButton->Get<engine::RectTransform>();
  if (IsFree()) {
    ModuleRefer::CityModule().SendFreeExtreBuilder(lockable);
  } else if (_price->IsLacking()) {
    Utils::OpenIAPDefaultShop();
  } else {
    ModuleRefer::CityModule().SendBuyExtraBuilder(i_shop, itemCount, lockable);
  }
}

void ExtraBuilderUIMediator::OnHired(bool result, const BaseServiceResponse&) {
  if (result) {
    ModuleRefer::CityModule().FirstUsingExtraBuildingQueue = false;
    CloseSelf();
  }
}
