// How toasts come and go.
#include "game/ui/notices/toast_windows.h"

#include "engine/time.h"
#include "game/base/module_refer.h"
#include "game/ui/kit.h"
#include "game/ui/toast_module.h"
#include "util/localization/localization.h"

using engine::Vector2;

REGISTER_WINDOW(StandardToastMediator);
REGISTER_WINDOW(SimpleToastMediator);

namespace {

/// Left of the middle: a card lies between the back button and the title of a window that fills the screen.
constexpr float LeftOfTitles = 164;

ToastArgs ArgsOf(const std::any& args) {
  // The pointer form of any_cast gives null for an empty or differently typed value instead of
  // throwing, so such a toast falls back to a default ToastArgs.
  const auto* toast = std::any_cast<ToastArgs>(&args);
  return toast ? *toast : ToastArgs();
}

ToastParam SampleToast(ToastData data) {
  return {.args = ToastArgs{std::move(data), std::nullopt}};
}

}  // namespace

// The order matters for the card: Init puts it at its start and works out where the slides go,
// SetArgs fills it, and Play then sets it moving.
void BaseToastMediator::OnOpen(const ToastParam& given) {
  ModuleRefer::ToastModule().SetCurrentToast(this);
  Init();
  SetArgs(given.args);
  Play();
}

void BaseToastMediator::Init() {
  isplaying = false;
  played = false;
}

void StandardToastMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::TopMostHud).Priority(3000).Plain().Prefab("Prefab/UI/ui_toast_standard");
  window.Sample([] { return SampleToast({0, "", "sp_icon_gift", "A new chest", "Open it in your bag"}); });
  Pane card = window.CardRow(BIND(bg, "p_toast_bg")).Size(400, 64).At(Edge::BottomRight, {LeftOfTitles, 0});
  // A tap goes straight to Hide, where an upward drag ends as well, so both share its guard
  // against starting twice.
  card.AlignLeft().OnClick(&Self::Hide);
  card.Image(BIND(icon, "p_toast_icon")).Size(44, 44);
  Pane texts = card.Column().Spacing(0).Small();
  texts.Text(BIND(title, "p_toast_title")).Bold();
  texts.Text(BIND(content, "p_toast_content"));
}

void StandardToastMediator::OnClose() {
  ReleaseSprite(icon);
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
  tarPos = {0, -engine::RectOf(bg->Object())->Size().y};
  rect.SetAnchoredPosition(initPos);
}

void StandardToastMediator::SetArgs(const std::any& args) {
  const ToastArgs toast = ArgsOf(args);
  title->SetText(Localization::Instance().Get(toast.data.title));
  // The pairs in para become named parameters of the content; the title is looked up without them.
  if (toast.para) {
    const Localization::Parameters named(toast.para->begin(), toast.para->end());
    content->SetText(Localization::Instance().GetWithPara(toast.data.content, named));
  } else {
    content->SetText(Localization::Instance().Get(toast.data.content));
  }
  ShowSprite(icon, toast.data.icon);
}

void StandardToastMediator::Start(engine::Routine animation) {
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
  rect.SetAnchoredPosition(to);
}

engine::Routine StandardToastMediator::Animate(float hold) {
  // Interrupted and AnimateInterrupted measure from this moment. With the default times Play takes
  // 0.5 + 3 + 0.5 = 4 seconds, FastPlay 0.5 + 1 + 0.5 = 2.
  begintime = engine::Time::Now();
  co_await Slide(initPos, tarPos, movetime);
  co_await engine::Seconds(hold);
  co_await Slide(tarPos, initPos, movetime);
  Finish();
}

void StandardToastMediator::Interrupted() {
  // True during the first 3 + 0.5 - 1 = 2.5 seconds with the default times. Later, a toast begun
  // by Play has at most 1 second of its hold left, so restarting would gain nothing.
  const bool hasTimeLeft = engine::Time::Now() - begintime < showtime + movetime - fastshowtime;
  if (isplaying && !_isHiding && hasTimeLeft) {  // a toast that the player has sent away doesn't stay
    Start(AnimateInterrupted(fastshowtime));
  }
}

engine::Routine StandardToastMediator::AnimateInterrupted(float hold) {
  const float elapsed = engine::Time::Now() - begintime;
  if (elapsed < movetime) {
    co_await Slide(engine::RectOf(Object())->AnchoredPosition(), tarPos, movetime - elapsed);
  }
  co_await engine::Seconds(hold);
  co_await Slide(tarPos, initPos, movetime);
  Finish();
}

// Reports the end through the two flags alone; the window itself isn't closed here.
void StandardToastMediator::Finish() {
  isplaying = false;
  played = true;
}

void StandardToastMediator::OnDrag(engine::PointerEvent& event) {
  // The comparison is with the press point, not the last event: a finger that went down first has
  // to pass its start before this counts.
  if (event.position.y > event.pressPosition.y) {
    Hide();
  }
}

void StandardToastMediator::Hide() {
  // Drag events go on coming while the finger moves; without the flag each one above the press
  // point would start the slide over.
  if (!_isHiding) {
    NLogger::Warn(" start hide fast");
    _isHiding = true;
    Start(HideFast());
  }
}

engine::Routine StandardToastMediator::HideFast() {
  // Leaves a little faster than a toast whose time is up: 0.5 * 0.8 = 0.4 seconds by default.
  co_await Slide(tarPos, initPos, movetime * 0.8f);
  _isHiding = false;
  Finish();
}

void SimpleToastMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::TopMostHud).Priority(3001).Plain().Prefab("Prefab/UI/ui_toast_simple");
  window.Sample([] { return SampleToast({0, "", "", "", "The march is on its way"}); });
  Pane plate = window.Card(BIND(BG, "p_toast_bg")).On("sp_panel_dark").At(Edge::Middle);
  plate.Paragraph(BIND(realContent, "p_toast_content")).Lines(1);
}

/// It doesn't wait in the queue, so it isn't the queue's current one.
void SimpleToastMediator::OnOpen(const ToastParam& given) {
  SetArgs(given.args);
  Play();
}

void SimpleToastMediator::OnClose() {
  // Stops whichever stage is running, since its callbacks hold this and lead on to CloseSelf.
  curTweener.Stop();
  ModuleRefer::ToastModule().ResetSimpleToast();
}

void SimpleToastMediator::SetArgs(const std::any& args) {
  constexpr float Widest = 840;  // longer texts take more lines
  realContent->SetText(ArgsOf(args).data.content);
  auto& wish = *realContent->Get<engine::LayoutElement>();
  // A text that would be 300 wide on one line keeps 300; one of 2000 is held to 840 and has to
  // wrap.
  wish.preferredSize.x = std::min(realContent->PreferredWidth(), Widest);
  wish.Apply();
}

void SimpleToastMediator::ShowAlpha(float text, float background) {
  realContent->SetAlpha(text);
  BG->SetAlpha(background);
}

void SimpleToastMediator::Play() {
  isplaying = true;
  curTweener.Stop();
  // The background fades in from nothing while the text starts half visible: at x = 0.5 they stand
  // at 0.5 and 0.75.
  curTweener =
      engine::TweenValue(this, 0, 1, showBGDuration, [this](float x) { ShowAlpha(0.5f + 0.5f * x, x); });
  // Fading in, staying and FadeOut follow one another through these callbacks, 0.3 + 2 + 0.3 = 2.6
  // seconds in all before CloseSelf.
  curTweener.OnComplete(
      [this] { curTweener = engine::DelayedCall(this, showTextDuration, [this] { FadeOut(); }); });
}

void SimpleToastMediator::FadeOut() {
  curTweener = engine::TweenValue(this, 1, 0, hideAllDuration, [this](float x) { ShowAlpha(x, x); });
  curTweener.OnComplete([this] { CloseSelf(); });
}
