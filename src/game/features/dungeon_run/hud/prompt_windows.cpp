// Windows over the maze that keep touches away from it and put a question: during cut scenes, and while an
// exploration skill waits for the player to choose a place.
#include "engine/ui/event_trigger.h"
#include "game/base/dungeon_events.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/guide_events.h"
#include "game/features/dungeon_run/parameters.h"
#include "game/features/guidance/tutorial/newbie_module.h"
#include "game/features/guidance/tutorial/tutorial_data.h"
#include "game/ui/kit.h"

/// The one who asks also closes the window; its buttons only report the answer.
class DungeonPromptWindow : public Window<std::optional<DungeonPromptParameter>> {
 public:
  using Self = DungeonPromptWindow;
  static void Describe(WindowDescription<Self>& window);
  // Closing is left to the one who asks, so the back key is held off here. DungeonSkillUIMediator
  // relaxes this while its cancel button can be seen.
  bool IsPreventESC() override { return true; }

 protected:
  void OnOpen(const DungeonPromptParameter& given) override;
  /// Whoever else closes it leaves the question without an answer, and the squad would wait for ever.
  void OnClose() override { OnCancel(); }
  // A tap on the maze ends here without effect unless a derived window overrides this, as
  // DungeonSkillUIMediator does to report it.
  virtual void OnBGClicked() {}
  // Looks at the whole hierarchy because the button sits inside the message box: while the box is
  // hidden this is false, even if the button itself is still switched on.
  bool CanCancel() const { return _cancelBtn->Object().ActiveInHierarchy(); }

 private:
  void OnMessageBox(const DungeonSkillMessagebox& question);
  void OnCancel() { Answer(false); }
  void OnConfirm() { Answer(true); }
  // Both buttons and the closing of the window end up here. A confirmed question thus yields true
  // and later, when the window closes, false as well, so a listener has to expect a second result
  // after the real answer.
  void Answer(bool isConfirmed) { RaiseEvent(DungeonSkillMessageBoxResult(isConfirmed)); }

  Ref<engine::Button> _bg;
  Ref<engine::SceneObject> _messagebox;
  Ref<engine::Text> _message;
  Ref<engine::Button> _cancelBtn;
  Ref<engine::Button> _confirmBtn;
};

// Takes layout and behaviour unchanged from the base under a window type of its own: during a cut
// scene taps on the maze do nothing, the back key stays blocked, and a question can still be put.
class DungeonCutSceneUIMediator : public DungeonPromptWindow {
 public:
  using Self = DungeonCutSceneUIMediator;
  static void Describe(WindowDescription<Self>& window) { window.Base<DungeonPromptWindow>(); }
};

// Adds what choosing a place needs: taps on the maze are reported instead of dropped, and a talk
// panel and a pointing finger can guide the player. Both start hidden on each opening.
class DungeonSkillUIMediator : public DungeonPromptWindow {
 public:
  using Self = DungeonSkillUIMediator;
  static void Describe(WindowDescription<Self>& window);
  /// The back key does what CANCEL does.
  bool IsPreventESC() override { return !CanCancel(); }
  /// Of the pointing finger, for animations.
  void SetScale(float x) { _clickIamge->Place().SetLocalScale(engine::Vector3(x)); }

 private:
  void OnOpen(const DungeonPromptParameter& given) override;
  void OnBGClicked() override { RaiseEvent(DungeonSkillBGClick()); }
  void OnTalkEvent(const TalkEvent& talk);
  void OnTalkClicked();
  void OnTutorialClicked();

  Ref<engine::Button> _tutorialBtn;
  Ref<engine::Image> _clickIamge;
  Ref<engine::Button> _talkRoot;
  Ref<engine::Image> _talkNpcImage;
  Ref<engine::Text> _talkText;
};

REGISTER_WINDOW(DungeonCutSceneUIMediator);
REGISTER_WINDOW(DungeonSkillUIMediator);

void DungeonPromptWindow::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::Popup).DoNotUseZBlock().Plain();
  // Grows over the whole window, so taps meant for the maze land on this pane and reach
  // OnBGClicked instead.
  Pane maze = window.Stack(BIND(_bg, "p_bg")).Name("p_bg").Grow().OnClick(&Self::OnBGClicked);
  maze.With<engine::EventTrigger>();  // whoever tries to drag the view has chosen no place
  Pane box = window.Card(BIND(_messagebox, "p_messagebox")).Size(560, 0).At(Edge::Bottom, {0, 60}).Hidden();
  box.Paragraph(BIND(_message, "p_message")).Bold().Centered();
  Pane buttons = box.Foot();
  buttons.Button(BIND(_cancelBtn, "p_button_cancel"), "id_uppercase_cancel", &Self::OnCancel).Blue();
  buttons.Button(BIND(_confirmBtn, "p_button_confirm"), "id_uppercase_confirm", &Self::OnConfirm);
}

void DungeonPromptWindow::OnOpen(const DungeonPromptParameter& given) {
  // The text is fixed on opening. A later DungeonSkillMessagebox event only reveals the box and
  // picks its buttons, so a different question needs the window opened again with another message.
  _message->SetText(given.message);
  SetVisible(_messagebox, false);
  _messagebox->Get<engine::Image>()->raycastTarget = true;  // a tap on it is none on the maze
  Listen().Event<DungeonSkillMessagebox>(&DungeonPromptWindow::OnMessageBox);
}

void DungeonPromptWindow::OnMessageBox(const DungeonSkillMessagebox& question) {
  SetVisible(_messagebox, true);
  // Each button follows its own flag. A question without Cancel also makes CanCancel false, which
  // keeps the back key blocked in DungeonSkillUIMediator.
  SetVisible(_cancelBtn, question.Cancel);
  SetVisible(_confirmBtn, question.Confirm);
}

void DungeonSkillUIMediator::Describe(WindowDescription<Self>& window) {
  // The base layout brings the maze pane, the message box and their handlers; what follows only
  // adds to it.
  window.Base<DungeonPromptWindow>().Sample([] { return DungeonPromptParameter{"Choose a room."}; });
  Pane pointer = window.Stack(BIND(_tutorialBtn)).Size(92, 92).OnClick(&Self::OnTutorialClicked);
  pointer.At(Edge::Middle).Hidden().Image(BIND(_clickIamge), "sp_icon_finger");
  Pane talk = window.CardRow(BIND(_talkRoot)).Size(560, 140).At(Edge::Top, {0, 80}).Hidden();
  talk.OnClick(&Self::OnTalkClicked);
  talk.Image(BIND(_talkNpcImage)).Size(110, 110);
  talk.Paragraph(BIND(_talkText));
}

void DungeonSkillUIMediator::OnOpen(const DungeonPromptParameter& given) {
  // The base has to run too: it sets the message, hides the box and starts listening for the
  // question. Without it no question would ever show up here.
  DungeonPromptWindow::OnOpen(given);
  SetVisible(_tutorialBtn, false);
  SetVisible(_talkRoot, false);
  Listen().Event<TalkEvent>(&DungeonSkillUIMediator::OnTalkEvent);
}

void DungeonSkillUIMediator::OnTalkEvent(const TalkEvent& talk) {
  SetVisible(_talkRoot, true);
  ShowSprite(_talkNpcImage, talk.npcImagePath);
  _talkText->SetText(Utils::I18N(talk.talkKey));
  // Step data is optional. A talk without it is shown all the same, but isn't traced.
  if (talk.stepData) {
    NewbieModule::TraceBiEvent(talk.stepData->order, talk.stepData->baseData.id, 0);
  }
}

void DungeonSkillUIMediator::OnTalkClicked() {
  // Hidden before the event goes out: should a listener answer at once with the next TalkEvent,
  // OnTalkEvent shows the panel again. In the opposite order this line would hide that new talk.
  SetVisible(_talkRoot, false);
  RaiseEvent(EventConstant::TALK_CLICKED);
}

void DungeonSkillUIMediator::OnTutorialClicked() {
  // Only reports the tap; the finger stays as it is until something else hides it or the window is
  // opened anew.
  NewbieModule::TraceExLog("OnTutorialClicked");
  RaiseEvent(EventConstant::TUTORIAL_CLICK);
}
