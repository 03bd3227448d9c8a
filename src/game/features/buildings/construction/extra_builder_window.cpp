// ExtraBuilderUIMediator: hires the second builder for as many days as the waiting work needs. The first time
// it is free.
#include "data/config/items.h"
#include "data/config/shop.h"
#include "data/db/package.h"
#include "framework/core/n_logger.h"
#include "game/base/common_constant.h"
#include "game/base/economy_events.h"
#include "game/base/module_refer.h"
#include "game/base/shop_constant.h"
#include "game/features/buildings/construction/parameters.h"
#include "game/features/city/city_module.h"
#include "game/features/hud/jobs/job_module.h"
#include "game/features/inventory/inventory_module.h"
#include "game/ui/shop_links.h"
#include "net/requests/city.h"
#include "net/requests/item.h"

// Works out how many units of a builder item cover the waiting time, prices them and hires by
// using the player's own units before buying the rest. OnOpen chooses the layout and the replies
// to listen for; ReadOffer has to come before UpdateUI, which relies on unitTime, unitPrice and
// i_item. A hire can take two requests: OnHireButtonClick stores the shortfall in _missing and
// uses the owned units, the reply to that calls Buy, and the reply to the purchase closes the
// window. A free hire skips the offer entirely.
class ExtraBuilderUIMediator : public Window<std::optional<ExtraBuilderParameter>> {
 public:
  using Self = ExtraBuilderUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const ExtraBuilderParameter& given) override;
  bool IsFree() const;
  void ReadOffer();
  void UpdateUI();
  void OnHireButtonClick();
  /// How many of the wanted ones the player has already.
  int64_t Owned() const;
  void Buy(int64_t count);

  Ref<engine::SceneObject> _caseNormal;
  Ref<engine::SceneObject> _caseLack;
  Ref<engine::Text> _timeRemainText;
  Ref<engine::Text> _timeRequireText;
  Ref<engine::Button> _hireButton;
  Ref<engine::Text> _hireDaysText;
  Ref<PriceTag> _price;
  Ref<engine::SceneObject> _normalPriceGo;
  Ref<engine::SceneObject> _guideFreeGo;

  int32_t i_shop = 0;  // the offer of what hires the builder
  int32_t i_item = 0;
  int64_t unitPrice = 0;
  float unitTime = 0;  // seconds
  int64_t unitDays = 0;
  int64_t itemCount = 1;
  int64_t _missing = 0;  // to be bought once those that the player has are used
};

REGISTER_WINDOW(ExtraBuilderUIMediator);

namespace {

constexpr int64_t Day = 86400;

std::string TimeLine(const char* key, int64_t seconds, std::string_view color) {
  return Utils::I18N(key) + ": " + BrimGUIUtils::GetColoredText(color, Utils::FormatSimpleTime(seconds));
}

}  // namespace

void ExtraBuilderUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_hire_builder").Size(820, 0);
  Pane offer = window.Row();
  offer.Image("sp_icon_idle_queue_builder").Size(150, 150);
  Pane texts = offer.Column();
  texts.Column(BIND(_caseNormal, "p_case_normal"))
      .Paragraph("base_tip_building_slot_item")
      .Name("p_text_description_0");
  Pane lack = texts.Column(BIND(_caseLack, "p_case_lack"));
  lack.Paragraph("construction_hire_description").Name("p_text_description_1");
  lack.Text(BIND(_timeRemainText, "p_text_time_remain"));
  lack.Text(BIND(_timeRequireText, "p_text_time_require"));
  texts.Row(BIND(_normalPriceGo, "p_group_price")).Heading(BIND(_hireDaysText, "p_text_hire_days"));
  texts.CardRow(BIND(_guideFreeGo, "p_group_free")).Paragraph("base_tip_12_description");
  window.Foot()
      .Button(BIND(_hireButton, "p_btn_hire"), "id_uppercase_hire", &Self::OnHireButtonClick)
      .Price(BIND(_price, "p_text_hire_cost"));
}

bool ExtraBuilderUIMediator::IsFree() const {
  return ModuleRefer::CityModule().FirstUsingExtraBuildingQueue;
}

void ExtraBuilderUIMediator::OnOpen(const ExtraBuilderParameter& given) {
  const bool isFree = IsFree();
  // Free goes first: even with requireTime above 0 the time lines stay hidden then.
  const bool isWaiting = !isFree && given.requireTime > 0;
  SetVisible(_caseNormal, !isWaiting);
  SetVisible(_caseLack, isWaiting);
  SetVisible(_normalPriceGo, !isFree);
  SetVisible(_guideFreeGo, isFree);
  if (isFree) {
    _price->ShowFree();
    // Also when he was hired before the window was opened again: the next one isn't free.
    Listen().Success<CityEarlyFreeQueueParameter>(&Self::CloseSelf);
    return;
  }
  ReadOffer();
  if (isWaiting) {
    _timeRequireText->SetText(TimeLine("construction_hire_desired_upgrade_requirement", given.requireTime,
                                       ColorConstant::TEXT_RED));
    // The paid time runs down while the window is open, so the count needed can rise. Without
    // waiting work the count stays at 1, and no tick is needed.
    Listen().EverySecond(&Self::UpdateUI);
  }
  // A change in the player's goods can move the price between diamonds and items.
  Listen().Event<GoodsChangedEvent>(&Self::UpdateUI);
  // Here, too: another tap would pay for more days.
  Listen().Success<ItemUseItemParameter>([this](const BaseServiceResponse& response) {
    // The reply may belong to another item used elsewhere, hence the check. The exchange empties
    // _missing, so the same shortfall is not bought twice; a shortfall of 0 makes Buy close the
    // window.
    if (response.ParamAs<ItemUseItemParameter>()->i_item == i_item) {
      Buy(std::exchange(_missing, 0));
    }
  });
  Listen().Success<ItemBuyAndUseGoodsParameter>([this](const BaseServiceResponse& response) {
    if (response.ParamAs<ItemBuyAndUseGoodsParameter>()->i_shop == i_shop) {
      CloseSelf();
    }
  });
  UpdateUI();
}

void ExtraBuilderUIMediator::ReadOffer() {
  const auto* quick = ConfigRefer::ShopQuickConfig().Find(ShopQuickName::SHOP_QUICK_ITEM_BUILD_QUEUE_MIDDLE);
  const auto* goods = quick ? quick->ShopId2Cell() : nullptr;
  const auto* offer = goods ? goods->Group2Cell() : nullptr;
  // Stays 0 when any link of the config chain is missing, which the check below treats as no
  // offer.
  i_shop = offer ? goods->Group : 0;
  if (i_shop <= 0) {
    NLogger::Error("shop item internal_id invalid");
    return;
  }
  const auto* item = offer->Itemid2Cell();
  i_item = offer->Itemid;
  unitPrice = offer->Price;
  unitTime = item ? static_cast<float>(item->Value) : 0;
  // Whole days only, as the division drops the remainder: 259200 seconds give 3.
  unitDays = static_cast<int64_t>(unitTime) / Day;
  if (unitTime <= 0) {
    NLogger::Error("extra builder unitTime invalid");
  }
}

void ExtraBuilderUIMediator::UpdateUI() {
  const int64_t left = ModuleRefer::JobModule().GetPaidBuildQueueValidTime();
  _timeRemainText->SetText(TimeLine("construction_hire_remaining_time", left, ColorConstant::TEXT_GREEN));
  const auto seconds = static_cast<float>(Given().requireTime - left);
  // Rounds up so that the work is covered: 500000 seconds required with 100000 left and units of
  // 172800 give 2.31, hence 3 units. When the paid time already suffices the quotient is zero or
  // negative and the minimum of 1 applies; a unitTime of 0 would otherwise be divided by.
  itemCount = unitTime > 0 ? std::max<int64_t>(1, static_cast<int64_t>(std::ceil(seconds / unitTime))) : 1;
  _hireDaysText->SetText(Utils::I18N("id_num_days", "0", unitDays * itemCount));
  // Only the shortfall is priced: 3 units needed, 1 owned and a unit price of 200 show 400
  // diamonds.
  if (const int64_t missing = itemCount - Owned(); missing > 0) {
    _price->ShowDiamonds(unitPrice * missing);
  } else {
    _price->ShowItem(i_item, itemCount);
  }
}

int64_t ExtraBuilderUIMediator::Owned() const {
  // Capped at itemCount, so a larger stock is never used up beyond the need and the shortfall
  // can't become negative.
  return std::min(itemCount, DBRefer::PackageDatabase().GetUserItemCount(i_item));
}

void ExtraBuilderUIMediator::OnHireButtonClick() {
  if (IsFree()) {
    // Asked before any item is used; otherwise the player's units would be gone while the rest
    // couldn't be paid for.
    ModuleRefer::CityModule().SendFreeExtreBuilder(_hireButton);
  } else if (_price->IsLacking()) {
    Utils::OpenIAPDefaultShop();
  } else if (const int64_t owned = Owned(); owned > 0) {
    // Set before the request goes out, since the reply handler reads it.
    _missing = itemCount - owned;
    ModuleRefer::InventoryModule().UseItemNotBagView(i_item, owned, _hireButton);
  } else {
    Buy(itemCount);
  }
}

void ExtraBuilderUIMediator::Buy(int64_t count) {
  if (count > 0) {
    ModuleRefer::CityModule().SendBuyExtraBuilder(i_shop, count, _hireButton);
  } else {
    CloseSelf();
  }
}
