// How toasts come and go.
#include "game/ui/notices/toast_mediators.h"

#include <algorithm>

#include "engine/time.h"
#include "engine/ui/widgets.h"
#include "framework/core/n_logger.h"
#include "framework/ui/window_description.h"
#include "game/base/module_refer.h"
#include "game/ui/sprite_helper.h"
#include "game/ui/toast_module.h"
#include "util/localization/localization.h"

using engine::Vector2;

REGISTER_WINDOW(StandardToastMediator);
REGISTER_WINDOW(SimpleToastMediator);

namespace {

/// The arguments that a toast was opened with.
ToastArgs ArgsOf(const std::any& args) {
  const auto* toast = std::any_cast<ToastArgs>(&args);
  return toast ? *toast : ToastArgs();
}

std::any ArgsOf(const std::shared_ptr<UIMediator::UIParameter>& parameter) {
  // A null parameter or one of another class yields an empty std::any, which the overload above
  // turns into a default ToastArgs.
  const auto param = std::dynamic_pointer_cast<BaseToastMediator::ToastParam>(parameter);
  return param ? param->args : std::any();
}

std::shared_ptr<UIMediator::UIParameter> SampleToast(const ToastData& data) {
  const auto param = std::make_shared<BaseToastMediator::ToastParam>();
  param->args = ToastArgs{data, std::nullopt};
  return param;
}

}  // namespace

void BaseToastMediator::OnOpen(const std::shared_ptr<UIParameter>&) {
  ModuleRefer::ToastModule().SetCurrentToast(this);
}

void BaseToastMediator::Init() {
  isplaying = false;
  played = false;
}

void StandardToastMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::TopMostHud).Priority(3000).Plain().Prefab("Prefab/UI/ui_toast_standard");
  window.Bind(FIELD(bg), "p_toast_bg");
  window.Bind(FIELD(icon), "p_toast_icon").In("p_toast_bg");
  window.Bind(FIELD(title), "p_toast_title").In("p_toast_bg");
  window.Bind(FIELD(content), "p_toast_content").In("p_toast_bg");
  window.Sample([] { return SampleToast({0, "", "sp_icon_gift", "A new chest", "Open it in your bag"}); });
}

// Init has to come before Play, since it sets the two positions that the slides run between;
// SetArgs fills the card before it moves.
void StandardToastMediator::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  BaseToastMediator::OnOpen(parameter);
  Init();
  SetArgs(ArgsOf(parameter));
  Play();
}

void StandardToastMediator::OnClose(const std::shared_ptr<UIParameter>&) {
  ReleaseSprite(icon);
  // Closing may cut HideFast short before it clears the flag; left set, it would make Hide ignore
  // the next tap if the window is opened again.
  _isHiding = false;
  NLogger::Warn("the standard to toast is closed");
}

void StandardToastMediator::Init() {
  BaseToastMediator::Init();
  // Waits just above the upper edge of the screen.
  engine::RectTransform& rect = *engine::RectOf(Object());
  rect.SetAnchors({0.5f, 1}, {0.5f, 1});
  rect.SetPivot({0.5f, 0});
  initPos = {0, 0};
  // The pivot is at the lower edge, so going down by the height of bg brings the card into view: a
  // height of 120 gives (0, -120).
  tarPos = {0, -engine::RectOf(bg->Object())->Size().y};
  rect.SetAnchoredPosition(initPos);
}

void StandardToastMediator::SetArgs(const std::any& args) {
  const ToastArgs toast = ArgsOf(args);
  title->SetText(Localization::Instance().Get(toast.data.title));
  if (toast.para) {
    const Localization::Parameters named(toast.para->begin(), toast.para->end());
    content->SetText(Localization::Instance().GetWithPara(toast.data.content, named));
  } else {
    content->SetText(Localization::Instance().Get(toast.data.content));
  }
  ShowSprite(icon, toast.data.icon);
}

void StandardToastMediator::Start(engine::Routine animation) {
  // Two routines moving the same rectangle would fight over its position. The stop has to precede
  // StartRoutine, or it would end the new one too.
  StopAllRoutines();
  isplaying = true;
  StartRoutine(std::move(animation));
}

engine::Routine StandardToastMediator::Slide(Vector2 from, Vector2 to, float seconds) {
  engine::RectTransform& rect = *engine::RectOf(Object());
  for (float t = 0; t < seconds; t += engine::Time::Delta()) {
    rect.SetAnchoredPosition(from + (to - from) * std::clamp(t / seconds, 0.f, 1.f));
    co_await engine::NextFrame();
  }
  // The loop ends short of the target, because t stays below seconds; this puts the card exactly
  // there. With seconds at zero or less it is the whole move.
  rect.SetAnchoredPosition(to);
}

engine::Routine StandardToastMediator::Animate(float hold) {
  begintime = engine::Time::Now();
  co_await Slide(initPos, tarPos, movetime);
  co_await engine::Seconds(hold);
  co_await Slide(tarPos, initPos, movetime);
  Finish();
}

void StandardToastMediator::Interrupted() {
  // With the default times the limit is 3 + 0.5 - 1 = 2.5 seconds after the start. Play begins the
  // way back at 3.5, so a new hold of 1 second can't lengthen that toast's stay.
  const bool hasTimeLeft = engine::Time::Now() - begintime < showtime + movetime - fastshowtime;
  if (isplaying && !_isHiding && hasTimeLeft) {  // a toast that the player has sent away doesn't stay
    Start(AnimateInterrupted(fastshowtime));
  }
}

engine::Routine StandardToastMediator::AnimateInterrupted(float hold) {
  // begintime keeps the original start, so a card interrupted at 0.2 seconds goes on from where it
  // is and takes the remaining 0.3 to arrive.
  const float elapsed = engine::Time::Now() - begintime;
  if (elapsed < movetime) {
    co_await Slide(engine::RectOf(Object())->AnchoredPosition(), tarPos, movetime - elapsed);
  }
  co_await engine::Seconds(hold);
  co_await Slide(tarPos, initPos, movetime);
  Finish();
}

void StandardToastMediator::Finish() {
  isplaying = false;
  played = true;
}

void StandardToastMediator::OnPointerClick(engine::PointerEvent&) {
  Hide();
}

void StandardToastMediator::OnDrag(engine::PointerEvent& event) {
  if (event.position.y > event.pressPosition.y) {
    Hide();
  }
}

void StandardToastMediator::Hide() {
  if (!_isHiding) {
    NLogger::Warn(" start hide fast");
    _isHiding = true;
    Start(HideFast());
  }
}

engine::Routine StandardToastMediator::HideFast() {
  co_await Slide(tarPos, initPos, movetime * 0.8f);
  _isHiding = false;
  Finish();
}

void SimpleToastMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::TopMostHud).Priority(3001).Plain().Prefab("Prefab/UI/ui_toast_simple");
  window.Bind(FIELD(BG), "p_toast_bg");
  window.Bind(FIELD(sizeContent), "p_toast_size").In("p_toast_bg");
  window.Bind(FIELD(realContent), "p_toast_content").In("p_toast_bg");
  window.Sample([] { return SampleToast({0, "", "", "", "The march is on its way"}); });
}

// Unlike the card, this window skips the base OnOpen, so it doesn't register itself with
// ToastModule as the current toast.
void SimpleToastMediator::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  SetArgs(ArgsOf(parameter));
  Play();
}

void SimpleToastMediator::OnClose(const std::shared_ptr<UIParameter>&) {
  // The pending callbacks hold this and end in CloseSelf, so they mustn't run on once the window
  // has closed.
  curTweener.Stop();
  ModuleRefer::ToastModule().ResetSimpleToast();
}

void SimpleToastMediator::SetArgs(const std::any& args) {
  const std::string content = ArgsOf(args).data.content;
  // The text is shown as given, without the lookup in Localization that the card does.
  realContent->SetText(content);
  sizeContent->SetText(content);
  FitBackground();
}

void SimpleToastMediator::FitBackground() {
  constexpr float kWidest = 900;  // longer texts take more lines
  constexpr float kSlack = 12;    // the shown text breaks its lines a little earlier than the measured one
  engine::RectTransform& background = BG->Rectangle();
  const Vector2 margins = background.Size() - sizeContent->Rectangle().Size();
  // The margins are what lies around sizeContent before the resize. If they are 40 wide, a text of
  // 300 gives 300 + 12 + 40 = 352, and one of 2000 stops at 900 + 40 = 940.
  const float width = std::min(sizeContent->PreferredWidth() + kSlack, kWidest) + margins.x;
  // The width is set first, since the height that a wrapped text prefers depends on it.
  background.SetSize({width, background.Size().y});
  background.SetSize({width, sizeContent->PreferredHeight() + margins.y});
}

void SimpleToastMediator::ShowAlpha(float text, float background) {
  realContent->SetAlpha(text);
  BG->SetAlpha(background);
}

void SimpleToastMediator::Play() {
  isplaying = true;
  curTweener.Stop();
  curTweener =
      engine::TweenValue(this, 0, 1, showBGDuration, [this](float x) { ShowAlpha(0.5f + 0.5f * x, x); });
  // Each stage puts its own tween into curTweener, so a single Stop ends the sequence at whichever
  // stage it has reached.
  curTweener.OnComplete(
      [this] { curTweener = engine::DelayedCall(this, showTextDuration, [this] { FadeOut(); }); });
}

void SimpleToastMediator::FadeOut() {
  curTweener = engine::TweenValue(this, 1, 0, hideAllDuration, [this](float x) { ShowAlpha(x, x); });
  curTweener.OnComplete([this] { CloseSelf(); });
}
