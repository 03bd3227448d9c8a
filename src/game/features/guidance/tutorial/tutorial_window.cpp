// TutorialUIMediator: what the tutorial shows over everything else: a hand at the control that is to be
// tapped, what characters say, and a mask that takes all other taps: they only end what is being said. It
// tells the nodes of taps and decides nothing.
#include "data/config/dialog.h"
#include "engine/animation/tween.h"
#include "engine/camera/camera.h"
#include "engine/input/input.h"
#include "engine/time.h"
#include "engine/ui/widgets.h"
#include "framework/assets/visual_effect.h"
#include "framework/core/n_logger.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/guide_events.h"
#include "game/features/guidance/dialogs/speaker_panel.h"
#include "game/features/guidance/tutorial/newbie_module.h"
#include "game/features/guidance/tutorial/talk_ex.h"
#include "game/features/guidance/tutorial/tutorial_data.h"
#include "game/ui/kit.h"
#include "game/ui/particles_above_window.h"
#include "game/ui/preview/model_preview.h"

// Draws the tutorial's hand, spoken lines and click mask on the topmost HUD layer. Events drive
// it: OnOpen hides the hand and both kinds of talk and subscribes; from then on NewbieEvent places
// or removes the hand, TalkEvent and TalkExEvent bring up speech, and EnableMask switches the
// background. Taps travel the other way, as raised events. While a control is followed, OnFrame
// moves the hand along by the offset that ShowHighlight stored.
class TutorialUIMediator : public Window<> {
 public:
  using Self = TutorialUIMediator;
  static void Describe(WindowDescription<Self>& window);
  bool IsPreventESC() override { return true; }
  void OnFrame() override;

 private:
  void OnOpen() override;
  void OnClose() override;
  void OnHighlight(const NewbieEvent& event);
  void ShowHighlight(const NewbieEvent& event);
  void HideHighlight();
  void Pulse(engine::Vector2 size);
  void TurnHand(int32_t handDir);
  void OnTalk(const TalkEvent& talk);
  void OnTalkEx(const TalkExEvent& talk);
  void OnTalkExEnd();
  void OnTutorialClicked();
  void OnTalkClicked();
  void OnBGClicked();
  static void TraceShown(const StepData& node);

  Ref<engine::Button> _tutorialBtn;
  Ref<engine::Image> _clickImage;  // the ring that widens
  Ref<engine::RectTransform> _collider;
  Ref<engine::SceneObject> _upImage;
  Ref<engine::SceneObject> _rightImage;
  Ref<engine::Button> _bg;
  Ref<engine::Button> _talkRoot;
  Ref<ModelPreview> _talkNpcImage;
  Ref<engine::Text> _talkText;
  Ref<engine::SceneObject> _clickEffect;
  Ref<TalkEx> _talkEx;

  // Null while nothing is followed; OnFrame then leaves the button where it was put.
  Ref<engine::Transform> _followed;
  engine::Vector3 _offset{0};  // of the hand, from what it follows
  engine::Tween _widen;
  engine::Tween _return;
  double _talkBegan = 0;
  double _lastEffectTime = 0;
};

REGISTER_WINDOW(TutorialUIMediator);

void TutorialUIMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::TopMostHud).Plain().DoNotUseZBlock();
  window.Bind(FIELD(_bg), "p_bg").Click(&Self::OnBGClicked, false);
  window.Bind(FIELD(_clickEffect), "p_clickBlank_effect");
  window.Bind(FIELD(_tutorialBtn), "p_tutorial_click").Click(&Self::OnTutorialClicked, false);
  window.Bind(FIELD(_clickImage), "p_click_Image");
  window.Bind(FIELD(_collider), "p_collider");
  window.Bind(FIELD(_upImage), "p_up_image");
  window.Bind(FIELD(_rightImage), "p_right_image");
  window.Bind(FIELD(_talkRoot), "p_talk").Click(&Self::OnTalkClicked);
  window.Bind(FIELD(_talkNpcImage), "p_npc_image");
  window.Bind(FIELD(_talkText), "p_npc_talk");
  window.Bind(FIELD(_talkEx), "p_talk_ex");
}

void TutorialUIMediator::OnOpen() {
  HideHighlight();
  SetVisible(_talkRoot, false);
  SetVisible(_talkEx, false);
  Object().GetOrAdd<ParticlesAboveWindow>().Apply(CachedCanvas()->SortingOrder());
  Listen().Event<NewbieEvent>(&Self::OnHighlight);
  Listen().Event<TalkEvent>(&Self::OnTalk);
  Listen().Event<TalkExEvent>(&Self::OnTalkEx);
  Listen().Event<EnableMask>([this](const EnableMask& mask) { SetVisible(_bg, mask.enableMask); });
  Listen().Event(EventConstant::TUTORIAL_END, &Self::CloseSelf);
  Listen().Event(EventConstant::TUTORIAL_CANCEL, &Self::CloseSelf);
}

void TutorialUIMediator::OnClose() {
  // The two tweens start each other over and over, so both have to be stopped.
  _widen.Stop();
  _return.Stop();
  _talkNpcImage->Clear();
  _talkEx->Release();
}

void TutorialUIMediator::OnFrame() {
  Window::OnFrame();
  if (_followed) {
    _tutorialBtn->Place().SetPosition(_followed->Position() + _offset);
  }
}

void TutorialUIMediator::TraceShown(const StepData& node) {
  // Sends 0 for a node that is shown, where TutorialStep::Update sends 1 for one that has
  // finished.
  NewbieModule::TraceBiEvent(node.order, node.baseData.id, 0);
}

// The hand.

void TutorialUIMediator::OnHighlight(const NewbieEvent& event) {
  if (event.enable) {
    ShowHighlight(event);
  } else {
    HideHighlight();
  }
}

void TutorialUIMediator::ShowHighlight(const NewbieEvent& event) {
  auto& hand = *_tutorialBtn->Get<engine::RectTransform>();
  hand.SetPosition(event.triggerWorldPos);
  _followed = event.parent;
  SetVisible(_tutorialBtn, true);
  // Null without a parent, and also when the parent is no RectTransform; such a parent can still
  // be followed, but has no pivot or size to copy.
  const auto* parent = dynamic_cast<const engine::RectTransform*>(event.parent.Get());
  if (event.parent) {
    // With the parent at (100, 50) and the target at (130, 50) the offset is (30, 0); once the
    // parent has moved to (100, 80), OnFrame puts the hand at (130, 80).
    _offset = event.triggerWorldPos - event.parent->Position();
  }
  // A local position other than zero takes precedence over the parent's frame. With a parent it
  // replaces the hand's local position, without one it is added to the place that triggerWorldPos
  // gave. Pivot and size are copied from the parent only when it is zero.
  if (event.triggerLocalPos != engine::Vector3(0)) {
    hand.SetLocalPosition(event.parent ? event.triggerLocalPos
                                       : hand.LocalPosition() + event.triggerLocalPos);
  } else if (parent != nullptr) {
    hand.SetPivot(parent->Pivot());
    hand.SetSize(parent->GetRect().Size());
  }
  // A control whose layout names no size is ringed as it is.
  const bool hasSize = event.triggerSize.x > 0 || parent == nullptr;
  // An event with triggerSize (0, 0) on a control of 200 by 80 gives an area of 200 by 80. Without
  // a RectTransform to measure, the event's size is used even if it is zero.
  const engine::Vector2 area = hasSize ? engine::Vector2(event.triggerSize) : parent->GetRect().Size();
  _collider->SetSize(area);
  const bool isFromTheSide = event.stepData && event.stepData->baseData.arrow_mode == "right";
  SetVisible(_rightImage, isFromTheSide);
  SetVisible(_upImage, !isFromTheSide);
  _clickImage->Get<engine::RectTransform>()->SetSize(hasSize ? engine::Vector2(event.maskSzie) : area);
  Pulse(area);
  TurnHand(event.handDir);
  if (event.stepData) {
    TraceShown(*event.stepData);
  }
}

/// A hand that points up at the foot of the screen would lie below it: there it points down.
void TutorialUIMediator::TurnHand(int32_t handDir) {
  constexpr float HandLength = 90;
  // Reset before measuring: a turn left from the previous highlight would mirror the collider, and
  // its YMin edge would then be the upper one.
  _collider->SetLocalScale(engine::Vector3(1));
  const auto& screen = *Get<engine::RectTransform>();
  const float foot = screen.ToLocal(_collider->ToWorld({0, _collider->GetRect().YMin(), 0})).y;
  // If the screen's lower edge is at -640, a foot at -600 needs -690 and has no room, while one at
  // -500 needs -590 and has. With the up image hidden the question does not arise, so room is
  // assumed; this is why the images must be switched before TurnHand is called.
  const bool hasRoom = !_upImage->ActiveSelf() || foot - HandLength >= screen.GetRect().YMin();
  // A handDir of 1 turns the hand even where there is room. Mirroring both axes amounts to half a
  // turn.
  const float side = handDir == 1 || !hasRoom ? -1.0f : 1.0f;
  _collider->SetLocalScale({side, side, 1});  // round its middle, wherever the control has its pivot
}

/// The ring widens while it fades, and comes back.
void TutorialUIMediator::Pulse(engine::Vector2 size) {
  constexpr float Outwards = 0.6f, Back = 0.2f, Gap = 10;
  // A new highlight brings another size, which the lambdas below capture by value, so the old pair
  // must not go on resizing the ring.
  _widen.Stop();
  _return.Stop();
  // An area of 200 by 80 gives a growth of 20: with the gap of 10 the ring goes from 210 by 90 to
  // 230 by 110 while its alpha falls from 1 to 0.
  const float growth = size.y * 0.25f;
  const auto fade = [this](float alpha) {
    engine::Color color = _clickImage->GetColor();
    color.a = alpha;
    _clickImage->SetColor(color);
  };
  const auto resize = [this, size](float more) {
    _clickImage->Get<engine::RectTransform>()->SetSize(size + engine::Vector2(more + Gap));
  };
  _widen = engine::TweenValue(_clickImage.Get(), 0, 1, Outwards, [=](float share) {
             resize(growth * share);
             fade(1 - share);
           }).SetEase(engine::Ease::InOutQuad);
  // The share runs backwards here, from 1 to 0, so 1 - share raises the alpha from 0 to 1. The
  // size has been set back by then, when _widen completed and the ring was invisible.
  _return = engine::TweenValue(_clickImage.Get(), 1, 0, Back, [=](float share) { fade(1 - share); });
  _widen.OnComplete(Weakly(this, [resize] { resize(0); })).Then(_return);
  _return.OnComplete(Weakly(this, [this] { _widen.Restart(); }));
}

void TutorialUIMediator::HideHighlight() {
  _followed = nullptr;
  // Undoes the pivot that ShowHighlight may have copied from a control, so that a hand shown later
  // without one is centred again.
  _tutorialBtn->Get<engine::RectTransform>()->SetPivot(engine::Vector2(0.5f));
  SetVisible(_tutorialBtn, false);
}

void TutorialUIMediator::OnTutorialClicked() {
  NewbieModule::TraceExLog("OnTutorialClicked");
  RaiseEvent(EventConstant::TUTORIAL_CLICK);
}

void TutorialUIMediator::OnBGClicked() {
  constexpr double LeastPause = 0.5, LeastTalk = 0.5;
  auto* effect = _clickEffect ? _clickEffect->GetInChildren<IVisualEffect>() : nullptr;
  // After an effect at 10.0 s, a click at 10.3 s does not restart it and one at 10.6 s does.
  // Clicks without an effect still reach the check of the spoken line below.
  if (const double now = engine::Time::Now(); effect != nullptr && now - _lastEffectTime > LeastPause) {
    _lastEffectTime = now;
    // Without a UI camera the effect plays wherever it stood last.
    if (const auto camera = UIManager::Instance().UICamera()) {
      const engine::Vector3 place = camera->ScreenToWorld({engine::Input::PointerPosition(), 0});
      _clickEffect->Place().SetPosition({place.x, place.y, 0});
    }
    effect->Reset();
  }
  NewbieModule::TraceExLog("OnBGClicked");
  // He clicks what the line is about, or wants to go on: all looks usable behind it.
  if (_talkRoot->Object().ActiveSelf() && engine::Time::Now() - _talkBegan >= LeastTalk) {
    // A line less than half a second old survives a tap on the mask; a tap on _talkRoot itself
    // comes here without that wait.
    OnTalkClicked();
  }
}

// What characters say.

void TutorialUIMediator::OnTalk(const TalkEvent& talk) {
  // Set anew for each line, so the least time also holds when one line directly replaces another.
  _talkBegan = engine::Time::Now();
  SetVisible(_talkRoot, true);
  ShowSpeaker(*_talkNpcImage, talk.npcImagePath, "Idle", true);
  _talkText->SetText(Utils::I18N(talk.talkKey));
  if (talk.stepData) {
    TraceShown(*talk.stepData);
  }
}

void TutorialUIMediator::OnTalkClicked() {
  // Hidden before the event is raised: if a listener answers at once with the next line, hiding
  // afterwards would take that one away.
  SetVisible(_talkRoot, false);
  _talkNpcImage->Clear();
  RaiseEvent(EventConstant::TALK_CLICKED);
}

void TutorialUIMediator::OnTalkEx(const TalkExEvent& talk) {
  SetVisible(_talkEx, true);
  // Step data is required here, since param1 names the dialogue group; in OnTalk it is optional
  // and serves only the trace.
  const std::string& group = talk.stepData->baseData.param1;
  const int32_t dialog = ConfigRefer::DialogGroupConfig().s2i(group);
  if (dialog < 1) {
    NLogger::Error("配置了错误的对话{0}", group);  // a wrong dialogue is named
  }
  TraceShown(*talk.stepData);
  _talkEx->FeedData(std::make_shared<TalkExData>(
      TalkExData{.i_dialog = dialog, .completeCallBack = Weakly(this, &Self::OnTalkExEnd)}));
}

void TutorialUIMediator::OnTalkExEnd() {
  // Released and hidden first, so that a listener which starts another dialogue straight away does
  // not have it closed again.
  _talkEx->Release();
  SetVisible(_talkEx, false);
  RaiseEvent(EventConstant::TUTORIAL_TALK_EX_END);
}
