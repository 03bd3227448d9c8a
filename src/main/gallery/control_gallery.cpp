// Ranks, badges and an input that is checked while it is typed.
#include "game/ui/red_point_badges.h"
#include "game/ui/widgets/common_input_processor.h"
#include "game/ui/widgets/ranking_component.h"
#include "main/gallery/gallery_window.h"

// Shows rank marks, badges and a name input with sample values. Describe lays out the widgets and
// binds them to the members; OnOpen then copies the hidden parts and hands the input's widgets to
// a CommonInputProcessor. The window is that processor's Delegate, so the overrides further down
// are its way back into the window. OnClose lets go of the processor before the widgets.
class ControlGallery : public GalleryWindow, public ICommonInputProcessorDelegate {
 public:
  using Self = ControlGallery;

  static void Describe(WindowDescription<Self>& window) {
    window.Layer(UIMediatorType::Popup).Title("CONTROLS").Size(760, 0);
    Pane marks = window.Row();
    // The parts of this row are only templates, hence hidden: what is seen are the copies that
    // OnOpen makes with CopyOf.
    marks.Part(BIND(_rank)).Hidden();
    marks.Part(BIND(_redPoint)).Hidden();
    marks.Part(BIND(_priorityPoint)).Hidden();
    Pane name = window.Row();
    name.Input(BIND(_input));
    name.Image(BIND(_ok), "sp_toggle_mark").Size(48, 48);
    name.Image(BIND(_fail), "sp_icon_warning").Size(48, 48);
    window.Text(BIND(_tip));
    window.Foot().Button(BIND(_confirm), "id_uppercase_confirm");
  }

  void OnOpen(const std::shared_ptr<UIParameter>&) override {
    for (const int rank : {1, 2, 3, 4}) {
      CopyOf(_rank).SetRank(rank);
    }
    CopyOf(_redPoint).FeedData("gallery_few", 3);
    CopyOf(_redPoint).FeedData("gallery_many", 128);
    CopyOf(_redPoint).FeedData("gallery_dot", 1, true);
    CopyOf(_priorityPoint).FeedData("gallery_yellow", 0, 2);
    CopyOf(_priorityPoint).FeedData("gallery_red", 1, 2);
    // The least length of 3 stands in lenRange, in the words of waitTip and in OtherCheck; change
    // them together.
    _check = CommonInputProcessor::Create({.inputField = _input,
                                           .inputTip = _tip,
                                           .confirmButton = _confirm,
                                           .OkIcon = _ok,
                                           .failIcon = _fail,
                                           .waitTip = "Three to twelve letters",
                                           .okTip = "A good name",
                                           .failTip = "That is too short",
                                           .lenRange = {3, 12},
                                           .updateStatus = true,
                                           .showIcon = true,
                                           .Delegate = this});
  }

  void OnClose(const std::shared_ptr<UIParameter>& parameter) override {
    // The processor has this window as its Delegate and works on its widgets, so it is released
    // before the base class releases the components.
    _check->Release();
    GalleryWindow::OnClose(parameter);
  }

  void OnInputValueChanged(const std::string&) override {}
  // "Al" has the size 2 and doesn't pass, "Ana" has 3 and does.
  bool OtherCheck() const override { return _input->GetText().size() >= 3; }
  bool IsInCD() const override { return false; }
  std::string GetCDStr() const override { return ""; }
  bool RequireConfirm() const override { return true; }
  void OnConfirm(const std::string& text) override { Say("Your name is " + text); }
  MessageBoxTwoParameter GetMessageBoxParameter() const override {
    // Reads the input at the moment of the call, so the question names what is typed by then.
    return {.title = "NEW NAME", .content = "Do you want to be called " + _input->GetText() + "?"};
  }

 private:
  Ref<RankingComponent> _rank;
  Ref<HudRedPoint> _redPoint;
  Ref<HudPriorityPoint> _priorityPoint;
  Ref<engine::InputField> _input;
  Ref<engine::SceneObject> _ok;
  Ref<engine::SceneObject> _fail;
  Ref<engine::Text> _tip;
  Ref<engine::Button> _confirm;
  // Made by OnOpen; OnClose uses it without a test, so a window must have been opened before it is
  // closed.
  std::shared_ptr<CommonInputProcessor> _check;
};

REGISTER_WINDOW(ControlGallery);
