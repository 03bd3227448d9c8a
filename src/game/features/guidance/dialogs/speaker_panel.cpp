// The speaker's model, and the typing.
#include "game/features/guidance/dialogs/speaker_panel.h"

#include "data/config/dialog.h"
#include "engine/animation/animator.h"
#include "engine/ui/widgets.h"
#include "framework/core/n_logger.h"
#include "game/ui/preview/model_preview.h"
#include "util/localization/i18n.h"

// Shows one speaker with a line of dialog. FeedData keeps the tap handler, gives the model to
// ShowSpeaker and the translated text to the typer, which writes each partial text back into the
// label. The panel doesn't decide what a tap does to the text: it passes the tap to the handler
// that came with the data. Release stops the typing before it clears the preview.
REGISTER_PART(ChapterQuestGuidePanel);
REGISTER_PART(ChapterQuestGuideRightPanel);

void ShowSpeaker(ModelPreview& preview, const std::string& character, const std::string& motion,
                 bool looksRight) {
  constexpr float Turn = 25;
  const auto move = [motion](engine::SceneObject* model) {
    auto* animator = model->GetInChildren<engine::Animator>();
    if (animator == nullptr) {
      return;
    }
    if (animator->GetController() && animator->GetController()->Find(motion)) {
      animator->Play(motion);
    } else {
      NLogger::Error("Faild to play {0} : {1}", animator->Object().Name(), motion);
    }
  };
  // The same character keeps his model and gets just the new motion, so looksRight has no effect
  // here.
  if (preview.Has3DModel() && preview.ModelPath() == character) {
    move(&preview.GetRoot()->Object());  // he speaks on
    return;
  }
  preview.m_StartOffset = looksRight ? Turn : -Turn;
  preview.SetModel(character, engine::Vector3(0), engine::Vector3(1), move);
}

void ChapterQuestGuidePanel::Describe(WindowDescription<Self>& part) {
  part.Child<engine::Button>("p_btn_response").Click(&Self::OnResponseClick);
  part.Bind(FIELD(_root), "p_portrait_root");
  part.Bind(FIELD(_name), "p_text_name");
  part.Bind(FIELD(_chatText), "p_text_talk");
}

void ChapterQuestGuidePanel::FeedData(const DataObject& data) {
  constexpr float SecondsPerLetter = 0.03f;
  const auto* given = data.As<Data>();
  // Incomplete data changes nothing: the former line and its handler stay.
  if (given == nullptr || given->dialogMainCell == nullptr || !given->OnClick) {
    return;
  }
  _onClick = given->OnClick;
  const DialogMainConfigCell& line = *given->dialogMainCell;
  // Both sides share this method, so the object's own type tells the side: the left panel turns by
  // 25, the right one by -25.
  const bool isOnTheLeft = dynamic_cast<ChapterQuestGuideRightPanel*>(this) == nullptr;
  ShowSpeaker(*_root, line.CharacterImage, line.GetMotion(), isOnTheLeft);
  _name->SetText(line.CharacterName);
  // The typing may have to wait for the curtain, and the former line would be seen until then.
  _chatText->SetText("");
  _typerStyle.Initialize(
      Utils::I18N(line.DialogKey), [this](const std::string& shown) { _chatText->SetText(shown); },
      SecondsPerLetter);
  _typerStyle.StartTyping();
}

void ChapterQuestGuidePanel::OnResponseClick() {
  if (_onClick) {
    _onClick();
  }
}

void ChapterQuestGuidePanel::Release() {
  _typerStyle.StopTyping();
  _root->Clear();
}
