// A button for each message box, toast and marquee.
#include "framework/ui/ui_manager.h"
#include "game/base/ui_name_constant.h"
#include "game/ui/marquee_module.h"
#include "game/ui/message_boxes.h"
#include "main/gallery/gallery_window.h"

// Offers a button for each kind of notice, so that one can be called up again and again. Describe
// ties each button to a method, and that method opens a message box or passes texts to the toast
// or marquee module. The answers to the boxes come back as toasts through Say.
class NoticeGallery : public GalleryWindow {
 public:
  using Self = NoticeGallery;

  static void Describe(WindowDescription<Self>& window) {
    window.FullScreen().Title("NOTICES");
    Pane notices = window.Foot();
    notices.Button("Tell", &Self::Tell);
    notices.Button("Ask", &Self::Ask);
    notices.Button("Toast line", &Self::ToastLine);
    notices.Button("Toast cards", &Self::ToastCards);
    notices.Button("Announce", &Self::Announce);
  }

  // There is nothing to fill: each notice is made when its button is pressed.
  void OnOpen(const std::shared_ptr<UIParameter>&) override {}

 private:
  void Tell() {
    Open<MessageBoxOneMediator>({.Title = "NOTICE",
                                 .Content = "Your alliance has moved its fortress to the northern hills.",
                                 .ConfirmCallback = [] { Say("Confirmed"); }});
  }

  /// In each of the four layouts in turn.
  void Ask() {
    // The old value of _asked picks the layout and is then raised: the first four presses give 0,
    // 1, 2 and 3, and the fifth has 4 % 4, which is 0 again.
    Open<MessageBoxTwoMediator>(
        {.title = "CONFIRM",
         .content = "Finish the construction now for 120 diamonds?",
         .onPopupCloseCallback = [](bool isConfirmed) { Say(isConfirmed ? "Yes" : "No"); },
         .buttonState = static_cast<MessageBoxButtonState>(_asked++ % 4)});
  }

  void ToastLine() {
    Say("Your builders are busy. Wait until one of them has finished, speed up his work, or hire a second "
        "builder.");
  }

  void ToastCards() {
    // Both cards are added by one press, so the second arrives right behind the first.
    ModuleRefer::ToastModule().AddBasicToast("sp_icon_gift", "A new chest", "Open it in your bag");
    ModuleRefer::ToastModule().AddBasicToast("sp_icon_item_shield", "Peace shield",
                                             "Your city is safe for 8 h");
  }

  void Announce() {
    // One press hands over two horizontal and three vertical messages without waiting in between.
    MarqueeModule& marquee = ModuleRefer::MarqueeModule();
    marquee.AddMarqueeHorizontal("The realm will be closed for ten minutes at noon.");
    marquee.AddMarqueeHorizontal("The Ravens have taken the throne.");
    marquee.AddMarqueeVertical({"Set bonus: attack +5%", {0.6f, 1, 0.4f}});
    marquee.AddMarqueeVertical({"Set bonus: load +10%", {0.6f, 1, 0.4f}});
    marquee.AddMarqueeVertical({"Set bonus lost: speed", {1, 0.5f, 0.4f}});
  }

  // Belongs to the window object, so a new one begins with layout 0.
  int _asked = 0;
};

REGISTER_WINDOW(NoticeGallery);
