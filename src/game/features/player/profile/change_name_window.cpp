// PlayerChangeNameUIMediator: renames the lord. The server is asked about a name while it is typed.
#include "data/db/user_info.h"
#include "engine/ui/typed_letters.h"
#include "game/base/module_refer.h"
#include "game/features/player/player_module.h"
#include "game/features/player/profile/parameters.h"
#include "game/features/shop/goods/quick_shop_item.h"
#include "game/ui/kit.h"
#include "game/ui/widgets/input_room.h"
#include "net/requests/city.h"
#include "net/requests/item.h"

// Lets the player type a new lord's name, has the server check it, and pays with a rename item or
// with diamonds. Each change of the text ends the pending check and judges the length; a name that
// passes is sent after a short pause. The answer sets the mark beside the field, and that mark is
// the window's whole state: the buttons work only while it is a tick. UpdateButtons reads it every
// frame, together with the number of items owned. The window closes when the server has accepted
// the use or the purchase.
class PlayerChangeNameUIMediator : public Window<> {
 public:
  using Self = PlayerChangeNameUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  static constexpr const char* ITEM_ID = "item_lord_rename";
  // Bytes of UTF-8.
  static constexpr size_t ShortestName = 3;
  // Bytes, not letters: a common Chinese character takes three, so a single one reaches the
  // minimum and five of them, 15 bytes, still fit.
  static constexpr size_t LongestName = 16;
  static constexpr float SecondsBeforeCheck = 0.5f;

  // The first three stand in the order in which Describe adds the pictures. None has no picture,
  // and ShowMark hides the switch for it.
  enum class Mark { Spin, Tick, Cross, None };

  bool IsOkay() const { return _marks->Shown<Mark>() == Mark::Tick; }

  void OnOpen() override;
  void OnClose() override { _pendingCheck.End(); }
  void UpdateButtons();
  void ShowMark(Mark mark);
  void ShowRule(Mark mark);
  void ShowError(Mark mark, const char* key);
  void OnNameChanged();
  void SendCheck();
  void CheckNameCallback(const std::string& name, bool isFree);
  void CloseOnceDone(const std::optional<SentRequest>& request);
  void OnUseClicked();
  void OnBuyAndUseClicked();

  Ref<engine::InputField> _input;
  Ref<StateSwitch> _marks;
  Ref<engine::Transform> _spin;
  Ref<engine::Text> _message;
  Ref<engine::Text> _own;
  Ref<engine::Text> _ammount;
  Ref<engine::Button> _useButton;
  Ref<engine::Button> _buyAndUseButton;
  Ref<PriceTag> _price;
  const QuickShopItem _item{ITEM_ID};
  int64_t _owned = 0;  // when the buttons were last shown
  // Kept apart from the window's other listeners, so that a new letter can end the waiting check
  // without stopping the updates of every frame.
  Listeners _pendingCheck{this};
};

REGISTER_WINDOW(PlayerChangeNameUIMediator);

namespace {

std::string Trimmed(const std::string& text) {
  constexpr const char* Blanks = " \t\r\n";
  // In "  Ann " the first letter is at 2 and the last at 4, which gives a length of 3. Text of
  // blanks alone has no first letter and becomes empty, which OnNameChanged finds too short.
  const size_t first = text.find_first_not_of(Blanks);
  return first == std::string::npos ? "" : text.substr(first, text.find_last_not_of(Blanks) - first + 1);
}

std::string PresentName() {
  const auto& lord = ModuleRefer::PlayerModule().UserInfo();
  return lord ? lord->name : "";
}

}  // namespace

void PlayerChangeNameUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_change_name");
  Pane entry = window.Row();
  entry.Input(BIND(_input), "id_name", &Self::OnNameChanged);
  Pane marks = entry.States(BIND(_marks)).Size(44, 44);
  marks.Image(BIND(_spin), "sp_spinner").Size(44, 44);
  marks.Image("sp_sign_check").Name("_tick").Size(44, 44);
  marks.Image("sp_icon_name_refused").Name("_cross").Size(44, 44);
  window.Paragraph(BIND(_message)).Lines(2).Small();
  Pane item = window.CardRow();
  item.Image("sp_icon_item_rename").Size(56, 56);
  item.Text(BIND(_own));
  item.Text(BIND(_ammount)).Bold().Large().AlignRight();
  window.Foot().Button(BIND(_useButton), "id_uppercase_use", &Self::OnUseClicked).Green();
  window.Foot()
      .Button(BIND(_buyAndUseButton), "id_uppercase_get_and_use", &Self::OnBuyAndUseClicked)
      .Price(BIND(_price));
}

void PlayerChangeNameUIMediator::OnOpen() {
  // Replaces the general placeholder with the name in use. The field itself starts empty.
  _input->placeholder->Object().Get<engine::Text>()->SetText(PresentName());
  InputRoom::Limit(*_input, LongestName, [](char16_t added) {
    return added != u'#' && added != u'<' && Utils::isValidateCharacter(added);
  });
  _own->SetText(Utils::I18N("id_own_num", "1", ""));
  _price->ShowDiamonds(_item.Price());
  ShowRule(Mark::None);
  UpdateButtons();
  // The mark changes with the server's answers and the stock with orders, so the buttons are read
  // anew each frame instead of being told by each of them.
  Listen().EveryFrame(&Self::UpdateButtons);
  Listen().EveryFrame([this](float seconds) {
    // One full turn a second at whatever frame rate, for example 6 degrees a frame at 60 frames.
    _spin->SetLocalEulerAngles(_spin->LocalEulerAngles() - engine::Vector3(0, 0, 360 * seconds));
  });
  engine::OfferTyping(*_input);
}

/// An order from before the window opened may take the last item. The other button, which costs diamonds, then
/// waits until the name has been checked anew.
void PlayerChangeNameUIMediator::UpdateButtons() {
  const int64_t owned = _item.Owned();
  // The exchange stores the new number and yields the old one, so a fall from 1 to 0 is seen in a
  // single frame. OnNameChanged takes the tick away before the buttons are enabled below. As
  // _owned starts at 0, the first call can't take this path.
  if (std::exchange(_owned, owned) > 0 && owned <= 0 && IsOkay()) {
    OnNameChanged();
  }
  SetVisible(_useButton, owned > 0);
  SetVisible(_buyAndUseButton, owned <= 0);
  BrimGUIUtils::ButtonEnable(*_useButton, IsOkay());
  BrimGUIUtils::ButtonEnable(*_buyAndUseButton, IsOkay());
  _ammount->SetText(AmountFormat::Whole(owned));
  _ammount->SetColor(owned > 0 ? engine::Color::White() : engine::Color(1, 0, 0));
}

/// The field is as wide as the window until it has a mark.
void PlayerChangeNameUIMediator::ShowMark(Mark mark) {
  SetVisible(_marks, mark != Mark::None);
  _marks->Show(mark);
}

void PlayerChangeNameUIMediator::ShowRule(Mark mark) {
  ShowMark(mark);
  _message->SetText(InputRoom::Rule(*_input, "id_name_conditions", ShortestName, LongestName));
  _message->SetColor({28 / 255.f, 26 / 255.f, 24 / 255.f});
}

void PlayerChangeNameUIMediator::ShowError(Mark mark, const char* key) {
  ShowMark(mark);
  _message->SetText(InputRoom::Rule(*_input, key, ShortestName, LongestName));
  _message->SetColor(engine::Color(1, 0, 0));
}

void PlayerChangeNameUIMediator::OnNameChanged() {
  // Comes before every branch, so that a check planned for the earlier text isn't sent even if the
  // new text is too short.
  _pendingCheck.End();
  const std::string name = Trimmed(_input->GetText());
  if (name.size() < ShortestName || name.size() > LongestName) {
    ShowError(Mark::Cross, "id_char_limit_16");
  } else if (name == PresentName()) {
    // The present name gets the red message but no cross. Without a tick the buttons stay disabled
    // all the same.
    ShowError(Mark::None, "alliance_change_name_must_be_different_conditions");
  } else {
    ShowRule(Mark::Spin);
    // Letters typed 0.2 seconds apart keep putting the check off, so one request goes out half a
    // second after the last of them.
    _pendingCheck.After(SecondsBeforeCheck, &Self::SendCheck);
  }
}

void PlayerChangeNameUIMediator::SendCheck() {
  const std::string name = _input->GetText();
  // The name that was sent travels with both outcomes, so that CheckNameCallback can tell a late
  // answer from one about the present text.
  SendRequest(CityCheckCityNameParameter(name))
      .Then(this, [this, name] { CheckNameCallback(name, true); })
      .Else(this, [this, name] { CheckNameCallback(name, false); });
}

void PlayerChangeNameUIMediator::CheckNameCallback(const std::string& name, bool isFree) {
  if (name == _input->GetText()) {  // otherwise the player has typed on
    isFree ? ShowRule(Mark::Tick) : ShowError(Mark::Cross, "id_name_conditions");
  }
}

void PlayerChangeNameUIMediator::OnUseClicked() {
  CloseOnceDone(_item.Use<ItemUseLordRenameParameter>(_useButton, _input->GetText()));
}

void PlayerChangeNameUIMediator::OnBuyAndUseClicked() {
  // If this says no, nothing is sent and the window keeps the typed name.
  if (AffordDiamonds(_item.Price())) {
    CloseOnceDone(_item.BuyAndUse<ItemBuyAndUseLordRenameParameter>(_buyAndUseButton, _input->GetText()));
  }
}

/// A refused name stays to be changed, and one that couldn't be sent to be confirmed again.
void PlayerChangeNameUIMediator::CloseOnceDone(const std::optional<SentRequest>& request) {
  if (request) {
    request->Then(this, &Self::CloseSelf);
  }
}
