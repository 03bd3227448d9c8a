// The question, its price and its time.
#include "game/features/economy/resources/diamond_consume_ui_mediator.h"

#include "engine/ui/widgets.h"
#include "framework/core/game_facade.h"
#include "framework/core/server_time.h"
#include "game/base/module_refer.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/features/hud/jobs/job_module.h"
#include "game/ui/shop_links.h"
#include "util/format/num_utils.h"
#include "util/localization/time_texts.h"
#include "util/ui/brim_gui_utils.h"

// Asks the player to confirm spending diamonds and runs the caller's callback on agreement. The
// price is either a fixed sum from the parameter or, for a job, looked up anew from its current
// state. A question tied to a job or a deadline counts down and closes itself when the time is up.
// Confirming without enough diamonds leads to the shop instead of the callback.
REGISTER_WINDOW(DiamondConsumeUIMediator);

void DiamondConsumeUIMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::Popup).Size(660, 0);
  window.Bind(FIELD(_title), "p_text_title");
  window.Bind(FIELD(_content), "p_text_content").Size(580, 100);
  window.Bind(FIELD(_remaining), "p_group_remaining").Row();
  window.Child<engine::Image>("p_icon_time").In("p_group_remaining").Sprite("sp_icon_time").Size(40, 40);
  window.Bind(FIELD(_timeout), "p_text_timeout").In("p_group_remaining");
  window.Bind(FIELD(_confirm), "p_btn_confirm").Click(&Self::OnConfirm);
  window.Child("p_group_price").In("p_btn_confirm").Row();
  window.Bind(FIELD(_diamondIcon), "p_icon_diamond")
      .In("p_group_price")
      .Sprite("sp_icon_diamond")
      .Size(40, 40);
  window.Bind(FIELD(_price), "p_text_price").In("p_group_price");
  window.Bind(FIELD(_freeText), "p_text_free").In("p_group_price").Label("id_uppercase_free");
  window.Sample([] {
    const auto parameter = std::make_shared<Parameter>();
    parameter->title = "CONFIRM";
    parameter->content = "Finish this at once?";
    parameter->price = 120;
    return parameter;
  });
}

// A jobId of 0 means that no job is involved, and the caller's price holds. Otherwise the
// parameter's price is ignored.
int64_t DiamondConsumeUIMediator::Price() const {
  return _param->jobId == 0 ? _param->price : ModuleRefer::JobModule().GetJobSpeedupDiamond(_param->jobId);
}

void DiamondConsumeUIMediator::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  _param = std::dynamic_pointer_cast<Parameter>(parameter);
  // A default parameter stands in for a missing or unfitting one, because the other methods use
  // _param without a check.
  if (!_param) {
    _param = std::make_shared<Parameter>();
  }
  _title->SetText(_param->title);
  _content->SetText(_param->content);
  UpdateTimeArea();
  if (IsTimed()) {
    GameFacade::Instance().AddTicker(this);
  }
}

void DiamondConsumeUIMediator::OnClose(const std::shared_ptr<UIParameter>&) {
  // The same test as in OnOpen, so the ticker is removed exactly when it was added, provided the
  // parameter is not changed in between.
  if (IsTimed()) {
    GameFacade::Instance().RemoveTicker(this);
  }
}

void DiamondConsumeUIMediator::ShowTimeLeft(int64_t seconds) {
  // The whole row disappears at 0 or less, as for a question without a time limit.
  _remaining->SetActive(seconds > 0);
  _timeout->SetText(Utils::FormattedSeconds(seconds));
}

void DiamondConsumeUIMediator::UpdateTimeArea() {
  const JobModule& jobs = ModuleRefer::JobModule();
  const bool isFree = jobs.CanFreeSpeedup(_param->jobId);
  BrimUtils::SetVisible(_freeText, isFree);
  BrimUtils::SetVisible(_diamondIcon, !isFree);
  BrimUtils::SetVisible(_price, !isFree);
  const int64_t price = Price();
  const std::string text = NumUtils::Format(price, NumRuleType::SHOW_ADVANCED_ABBR, RoundOffType::ROUND_UP);
  // Compares the exact price, not the shortened and rounded text. A price equal to the balance is
  // not coloured.
  _price->SetText(price > ModuleRefer::ResourceModule().Diamond()
                      ? BrimGUIUtils::GetColoredText("#FF0000FF", text)
                      : text);
  ShowTimeLeft(jobs.GetJobLeftTime(_param->jobId));
}

// A finished job closes the window and returns at once, so nothing is drawn or closed a second
// time. If a deadline is set as well, it is handled last and its time replaces the job's on
// screen.
void DiamondConsumeUIMediator::Tick(float) {
  if (_param->jobId != 0) {
    if (ModuleRefer::JobModule().GetJobLeftTime(_param->jobId) <= 0) {
      CloseSelf();
      return;
    }
    UpdateTimeArea();
  }
  if (_param->use_time) {
    // The deadline is in server seconds: with time 1000 and a server time of 940, 60 seconds are
    // shown; at 1000 the window closes.
    const int64_t left = _param->time - ServerTime::Instance().ServerTimestampInSeconds();
    if (left > 0) {
      ShowTimeLeft(left);
    } else {
      CloseSelf();
    }
  }
}

void DiamondConsumeUIMediator::OnConfirm() {
  // The callback and the price check are taken before CloseSelf, so nothing after it depends on
  // _param. Closing first also lets the callback open or leave windows without this one in the
  // way.
  const Delegate<void()> agreed = _param->callback;
  const bool isAffordable = Price() <= ModuleRefer::ResourceModule().Diamond();
  CloseSelf();
  if (!isAffordable) {
    Utils::OpenIAPDefaultShop();
  } else if (agreed) {
    agreed();
  }
}
