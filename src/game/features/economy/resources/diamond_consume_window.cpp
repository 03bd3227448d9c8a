// DiamondConsumeUIMediator: asks before diamonds are spent, with a price that follows a running job.
#include "game/base/module_refer.h"
#include "game/features/city/window_parameters.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/features/hud/jobs/job_module.h"
#include "game/ui/do_when_free.h"
#include "game/ui/kit.h"
#include "game/ui/shop_links.h"

// Shows a question with a price and runs the asker's callback once the player agrees. OnOpen fills
// the texts and starts a tick per second if a job or an end time is given; Tick then refreshes
// price and time, and closes the window when the time has run out. A click passes through
// DoWhenFree to Confirm, which compares the price with the player's diamonds, closes the window
// and calls back.
class DiamondConsumeUIMediator : public Window<DiamondConsumeParameter> {
 public:
  using Self = DiamondConsumeUIMediator;
  static void Describe(WindowDescription<Self>& window);

  int64_t Price() const;

 private:
  void OnOpen(const DiamondConsumeParameter& given) override;
  void Tick();
  void UpdateTimeArea();
  void ShowTimeLeft(int64_t seconds);
  void OnConfirm();
  void Confirm();

  Ref<engine::Text> _title;
  Ref<engine::Text> _content;
  Ref<engine::SceneObject> _remaining;
  Ref<engine::Text> _timeout;
  Ref<engine::Button> _confirm;
  Ref<PriceTag> _price;
};

REGISTER_WINDOW(DiamondConsumeUIMediator);

/// A job that has ended meanwhile has closed its window itself.
static void TellTooLate(int64_t job) {
  if (job == 0 || ModuleRefer::JobModule().GetJobLeftTime(job) > 0) {
    Toast("toast_closed_too_soon");
  }
}

void DiamondConsumeUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup().Title(BIND(_title, "p_text_title")).Sample([] {
    DiamondConsumeParameter question;
    question.title = "CONFIRM";
    question.content = "Finish this at once?";
    question.price = 120;
    return question;
  });
  window.Paragraph(BIND(_content, "p_text_content")).Centered().Lines(3);
  Pane remaining = window.Row(BIND(_remaining, "p_group_remaining")).Centered();
  remaining.Amount("sp_icon_time", BIND(_timeout, "p_text_timeout"));
  window.Foot()
      .Button(BIND(_confirm, "p_btn_confirm"), "id_uppercase_confirm", &Self::OnConfirm)
      .Price(BIND(_price, "p_text_price"));
}

// A job's price is asked of the job module on each call, so it can change between two ticks.
// Without a job the price given at opening stands.
int64_t DiamondConsumeUIMediator::Price() const {
  return Given().jobId == 0 ? Given().price : ModuleRefer::JobModule().GetJobSpeedupDiamond(Given().jobId);
}

void DiamondConsumeUIMediator::OnOpen(const DiamondConsumeParameter& given) {
  _title->SetText(given.title);
  _content->SetText(given.content);
  UpdateTimeArea();
  if (given.jobId > 0 || given.use_time) {
    Listen().EverySecond(&Self::Tick);
  }
}

void DiamondConsumeUIMediator::ShowTimeLeft(int64_t seconds) {
  SetVisible(_remaining, seconds > 0);
  _timeout->SetText(Utils::FormatSimpleTime(seconds));
}

// The price tag reads as free if the job module allows a free speedup or the price is zero or
// less.
void DiamondConsumeUIMediator::UpdateTimeArea() {
  const JobModule& jobs = ModuleRefer::JobModule();
  if (jobs.CanFreeSpeedup(Given().jobId) || Price() <= 0) {
    _price->ShowFree();
  } else {
    _price->ShowDiamonds(Price());
  }
  ShowTimeLeft(jobs.GetJobLeftTime(Given().jobId));
}

void DiamondConsumeUIMediator::Tick() {
  if (Given().jobId != 0) {
    if (ModuleRefer::JobModule().GetJobLeftTime(Given().jobId) <= 0) {
      CloseSelf();
      return;
    }
    UpdateTimeArea();
  }
  // This comes after the job's part, so if both are given the end time decides what is shown. An
  // end 90 seconds ahead of the server's clock shows 90.
  if (Given().use_time) {
    const int64_t left = Given().time - ServerTime::Now();
    if (left > 0) {
      ShowTimeLeft(left);
    } else {
      CloseSelf();
    }
  }
}

void DiamondConsumeUIMediator::OnConfirm() {
  // The order may run after the window has gone, so the window is tested then, and the job id is
  // copied beforehand for the message.
  DoWhenFree(_confirm, [window = Ref<Self>(this), job = Given().jobId] {
    window ? window->Confirm() : TellTooLate(job);
  });
}

void DiamondConsumeUIMediator::Confirm() {
  // A price equal to what the player has passes. If diamonds are short, the shop opens and the
  // question stays open behind it.
  if (Price() > ModuleRefer::ResourceModule().Diamond()) {
    Utils::OpenIAPDefaultShop();
    return;
  }
  // Callback and job are copied before CloseSelf, so that nothing after it reads from the closed
  // window.
  const Delegate<void()> agreed = Given().callback;
  const int64_t job = Given().jobId;
  CloseSelf();
  if (agreed.IsAlive()) {
    agreed();
  } else if (agreed) {
    TellTooLate(job);  // an order before has closed the window that has asked
  }
}
