// Typing, caret and selection.
#include "engine/ui/input_field.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "base/unicode.h"
#include "engine/input/input.h"
#include "engine/platform/window.h"
#include "engine/scene/component_type.h"
#include "engine/screen.h"
#include "engine/text/arabic_letters.h"
#include "engine/text/letter_bounds.h"
#include "engine/text/word_bounds.h"
#include "engine/time.h"
#include "engine/ui/canvas.h"
#include "engine/ui/caret_graphic.h"
#include "engine/ui/caret_places.h"
#include "engine/ui/enter_button.h"
#include "engine/ui/event_system.h"
#include "engine/ui/text.h"
#include "engine/ui/typed_letters.h"
#include "engine/ui/typed_text.h"

namespace engine {

// Keeps a field's text in UTF-16 units with a caret and an anchor; what lies between the two is
// the selection. While the field is focused, OnUpdateSelected takes typed text, then the state of
// an input method, then keys. Typed and composed letters both pass through Insert, which asks
// Accept about each unit and hands the result to ChangedByPlayer, where listeners are told and the
// undo step is recorded. SetText is the way for the program and clears the steps. Focus follows
// the selection in EventSystem, and a list shared by all fields remembers which ones the player
// has typed into.
REGISTER_COMPONENT(InputField);
REGISTER_COMPONENT(EnterButton);

namespace {

constexpr double BlinkTime = 0.5;  // seconds

/// For devices that have none of their own.
void ShowKeyboard(bool isShown) {
  if (Window* window = Window::Current()) {
    window->ShowKeyboard(isShown);
  }
}

/// The fields that the player has typed into.
std::vector<Ref<InputField>>& TypedInto() {
  // An entry can outlast its field; HoldsTypedLetters sweeps such entries out before it looks at
  // the rest.
  static std::vector<Ref<InputField>> fields;
  return fields;
}

bool IsTypedInto(const InputField& field) {
  return std::ranges::any_of(TypedInto(),
                             [&](const Ref<InputField>& other) { return other.Get() == &field; });
}

InputField* WithKeyboard() {
  const Ref<SceneObject> selected = EventSystem::Selected();
  auto* field = selected ? selected->Get<InputField>() : nullptr;
  // Being selected isn't enough: DeactivateInputField drops the focus before it gives up the
  // selection.
  return field != nullptr && field->IsFocused() ? field : nullptr;
}

/// Has got the keyboard without being clicked.
Ref<InputField> offered;

bool HoldsLetters(const InputField& field) {
  return std::ranges::any_of(field.GetText(), [](char byte) {
    // The text is UTF-8, where each byte of a character outside ASCII is 0x80 or more, so any such
    // character counts as a letter. The cast is needed because isalpha is undefined for negative
    // values.
    const auto code = static_cast<unsigned char>(byte);
    return std::isalpha(code) != 0 || code >= 0x80;
  });
}

/// Letters that an input method was putting together when it had to begin anew. They stay in the text, and some
/// input methods hand them over all the same, a little later: wherever somebody types then.
struct {
  std::u16string letters;
  double time = 0;
} interrupted;

std::u16string WithoutInterrupted(std::u16string typed) {
  constexpr double LongestWait = 1;  // seconds
  const size_t place = typed.find(interrupted.letters);
  if (place != std::u16string::npos && Time::RealSinceStartup() - interrupted.time <= LongestWait) {
    // The exchange forgets the letters as they are removed, so they are taken out only once. After
    // "ka" was interrupted, "kan" arriving within the second leaves "n".
    typed.erase(place, std::exchange(interrupted.letters, {}).size());
  }
  return typed;
}

bool IsLineBreak(char16_t character) {
  return character == u'\n' || character == u'\r';
}

/// Some characters take two units.
bool IsFirstHalf(char16_t unit) {
  // UTF-16 writes characters above U+FFFF as a high surrogate, D800 to DBFF, followed by a low
  // one, DC00 to DFFF.
  return unit >= 0xD800 && unit < 0xDC00;
}

bool IsSecondHalf(char16_t unit) {
  return unit >= 0xDC00 && unit < 0xE000;
}

/// Keyboards for Arabic and for Persian have digits of their own, those for Japanese wide ones.
char16_t AsLatinDigit(char16_t character) {
  // In each of these sets the ten digits follow their zero without a gap, so U+06F5 is 5 behind
  // U+06F0 and becomes '5'.
  for (const char16_t zero : {u'\u0660', u'\u06F0', u'\uFF10'}) {
    if (character >= zero && character <= zero + 9) {
      return static_cast<char16_t>(u'0' + (character - zero));
    }
  }
  return character;
}

}  // namespace

bool HoldsTypedLetters(const SceneObject& window) {
  // Dead fields must go first, since the search below uses each entry unchecked. A field without
  // letters goes too and comes back with the next thing typed.
  std::erase_if(TypedInto(), [](const Ref<InputField>& field) { return !field || !HoldsLetters(*field); });
  return std::ranges::any_of(TypedInto(), [&window](const Ref<InputField>& field) {
    return field->Place().IsChildOf(window.Place());
  });
}

bool EndTyping() {
  InputField* field = WithKeyboard();
  if (field == nullptr) {
    return false;
  }
  // A field that was only offered the keyboard and never typed into is closed as well, but the
  // answer is then false.
  const bool isTyping = offered.Get() != field || IsTypedInto(*field);
  field->DeactivateInputField();
  return isTyping;
}

void OfferTyping(InputField& field, const Ref<Button>& onEnter) {
  if (!Input::HasMouse()) {
    return;
  }
  if (onEnter) {
    field.Object().GetOrAdd<EnterButton>().button = onEnter;
  }
  if (WithKeyboard() == nullptr) {
    // Set before the activation, because OnSelect looks at it to decide whether the whole text
    // gets selected.
    offered = &field;
    field.ActivateInputField();
  }
}

std::string InputField::GetText() const {
  return ToUtf8(_text);
}

void InputField::SetText(std::string_view text) {
  // Done even if the text turns out to be the same: after this call the player can't go back past
  // it.
  _steps = {};
  std::u16string wide = ToUtf16(text);
  if (wide == _text) {
    return;
  }
  // Must come before the new text, as the letters being composed are read from the selection in
  // the old one.
  EndComposing();
  _text = std::move(wide);
  const auto caret = static_cast<size_t>(_caret);
  // The caret keeps its index as far as the new text allows; where that would fall inside a
  // letter, it goes on to the next bound.
  _caret = _anchor = static_cast<int>(IsLetterBound(_text, caret) ? std::min(caret, _text.size())
                                                                  : NextLetterBound(_text, caret));
  Changed();
}

void InputField::Append(std::string_view chosen) {
  EndComposing();
  // Taken after the composing has ended and before the text grows, so that undoing brings back
  // just this state. Neither Accept nor characterLimit is asked here.
  TypedState before = State();
  _text += ToUtf16(chosen);
  _caret = _anchor = static_cast<int>(_text.size());
  ChangedByPlayer(std::move(before), UndoSteps::Kind::Whole);
}

void InputField::Changed() {
  // The flag belongs to a line break of the former text, which may be elsewhere now.
  _endsLine = false;
  ShowText();
  onValueChanged(GetText());
}

/// Listeners may give it another form, as separators between thousands: that belongs to the player's step.
void InputField::ChangedByPlayer(TypedState before, UndoSteps::Kind kind, bool goesOn) {
  // The steps are put aside because a listener that calls SetText would clear them. State() is
  // read only after the listeners: if typing a 0 behind "100" makes "1000" and a listener turns it
  // into "1,000", one undo leads back to "100".
  UndoSteps steps = std::exchange(_steps, {});
  Changed();
  steps.Add(std::move(before), State(), kind, goesOn);
  _steps = std::move(steps);
}

void InputField::Undo() {
  UndoSteps steps = std::exchange(_steps, {});
  const std::optional<TypedState> before = steps.TakeBack(_text);
  if (before) {
    _text = before->text;
    _caret = before->caret;
    _anchor = before->anchor;
    _focusTime = Time::RealSinceStartup();
    Changed();
  }
  // The steps return if there was nothing to take back or the restored text has stayed. If a
  // listener has replaced it, they no longer fit and are dropped.
  if (!before || _text == before->text) {  // else a listener has begun anew
    _steps = std::move(steps);
  }
}

void InputField::ShowText() {
  if (textComponent) {
    // One star for each UTF-16 unit, not for each letter, so that places in the shown text are the
    // same as in _text.
    textComponent->SetText(contentType == ContentType::Password ? std::string(_text.size(), '*') : GetText());
  }
  if (placeholder) {
    placeholder->SetEnabled(_text.empty());
  }
  ShowCaret();
}

void InputField::OnEnable() {
  Selectable::OnEnable();
  if (textComponent) {
    // Without this, typed tags could be taken for markup, and the places on the screen would no
    // longer match the text.
    textComponent->SetSupportsRichText(false);
    if (_text.empty()) {
      // A text already set in the component becomes the starting value, without a notice to
      // listeners.
      _text = ToUtf16(textComponent->GetText());
    }
  }
  ShowText();
}

void InputField::OnDisable() {
  DeactivateInputField();
  Selectable::OnDisable();
}

void InputField::ActivateInputField() {
  if (IsActiveAndEnabled() && IsInteractable()) {
    // Only asks for the selection; the focus itself is set in OnSelect.
    EventSystem::Select(&Object());
  }
}

void InputField::OnSelect() {
  _isFocused = true;
  interrupted.time = Time::RealSinceStartup();  // they may have waited for the next field
  ShowKeyboard(true);
  _anchor = 0;
  const CaretPlace end = static_cast<int>(_text.size());
  const bool isSuggested = offered == this && lineType == LineType::SingleLine && !IsTypedInto(*this);
  // With the anchor at 0, keeping it selects everything, so the next key replaces a number or a
  // suggested text. Otherwise the caret goes to the place of the press, or to the end if there was
  // none.
  HoldsNumber() || isSuggested ? MoveCaret(end, true) : MoveCaret(_pressed.value_or(end), false);
}

void InputField::OnDeselect() {
  DeactivateInputField();
}

void InputField::DeactivateInputField() {
  // Giving up the selection below can lead back here through OnDeselect; the exchange ends that
  // second call, so onEndEdit is raised once.
  if (!std::exchange(_isFocused, false)) {
    return;
  }
  // The focus is already gone here, so EndComposing doesn't bring the keyboard up again.
  EndComposing();
  ShowKeyboard(false);
  ShowCaret();
  if (EventSystem::Selected() == &Object()) {
    EventSystem::Select(nullptr);
  }
  onEndEdit(GetText());
}

CaretPlace InputField::CharacterAt(const PointerEvent& event) const {
  if (!textComponent) {
    return 0;
  }
  textComponent->Mesh();  // lays the text out
  Vector2 point = Canvas::ScreenToLocal(textComponent->Place(), event.position);
  const auto* view = textComponent->Object().GetInParents<TypedView>();
  if (view != nullptr &&
      RectOf(Object())->GetRect().Contains(Canvas::ScreenToLocal(Place(), event.position))) {
    // Beside it, nobody means letters that he doesn't see. Its rim still belongs to the next line.
    constexpr float Rim = 3;
    const Rect seen = view->Seen(*textComponent);
    point = glm::clamp(point, seen.Min() + Rim, seen.Max() - Rim);
  }
  // From canvas units to the pixels in which the text generator keeps its lines and letters.
  point *= textComponent->PixelsPerUnit();
  const auto characters = textComponent->CachedTextGenerator().Characters();
  const auto lines = textComponent->CachedTextGenerator().Lines();
  if (characters.empty() || lines.empty()) {
    return 0;
  }
  size_t line = 0;
  // The y axis points up, so a point below the top of the next line belongs further down. Points
  // above the text end in the first line, points below it in the last.
  while (line + 1 < lines.size() && point.y < lines[line + 1].topY) {
    ++line;
  }
  return PlaceInLine(*this, line, point.x);
}

void InputField::OnPointerDown(PointerEvent& event) {
  const bool isNew = !_isFocused;
  _pressed = CharacterAt(event);  // a long text would move to its end first
  // This can give the field the keyboard, and OnSelect then reads _pressed, so it must be set
  // before and cleared after.
  Selectable::OnPointerDown(event);
  _pressed.reset();
  const Touch* touch = Input::FindTouch(event.pointerId);
  // Shift extends a selection only in a field that already had the focus; such a press also starts
  // the count of quick presses anew.
  const bool isSelecting = !isNew && touch != nullptr && touch->isShiftDown;
  _presses = isSelecting ? 0 : CountPresses(event);
  // A number that has just got the keyboard stays selected as a whole instead of getting a caret
  // at the press.
  if (!_isFocused || (isNew && HoldsNumber())) {
    return;
  }
  EndComposing();
  MoveCaret(CharacterAt(event), isSelecting);
  if (_presses > 1) {
    SelectAround(event);
  }
}

/// Lists around it move where it has nothing to show.
void InputField::OnScroll(PointerEvent& event) {
  // Only a multi-line field tries to move its own text; where Turn reports no movement, the event
  // goes on to the parents.
  const bool isLong = lineType == LineType::MultiLine && _caretRect &&
                      _caretRect->Get<CaretGraphic>()->Turn(event.scrollDelta.y);
  if (!isLong && Place().Parent() != nullptr) {
    EventSystem::ExecuteUpwards(&Place().Parent()->Object(), &IScrollHandler::OnScroll, event);
  }
}

/// Fingers have no double-click.
int InputField::CountPresses(const PointerEvent& event) {
  constexpr double QuickTime = 0.5;  // seconds, as on desktops
  const double now = Time::RealSinceStartup();
  // Both exchanges store this press for the next one, whatever the outcome. Three presses 0.3
  // seconds apart at one place count 1, 2, 3.
  const float way = glm::distance(std::exchange(_pressPlace, event.position), event.position);
  const bool isQuick = now - std::exchange(_pressTime, now) < QuickTime;
  const bool goesOn = isQuick && way < EventSystem::DragInches * Screen::Dpi();
  return goesOn && Input::IsMouse(event.pointerId) ? _presses + 1 : 1;
}

/// The word below the mouse, at the third press the line. Of a number, nobody wants a part.
void InputField::SelectAround(const PointerEvent& event) {
  if (HoldsNumber()) {
    _anchor = 0;
    return MoveCaret(static_cast<int>(_text.size()), true);
  }
  if (_presses > 2) {
    // Asked for before the caret moves to the start, since EndOfLine works from the field as it
    // stands.
    const CaretPlace end = EndOfLine(*this, false);
    MoveCaret(EndOfLine(*this, true), false);
    return MoveCaret(end, true);
  }
  if (!textComponent || _text.empty()) {
    return;
  }
  const float x = Canvas::ScreenToLocal(textComponent->Place(), event.position).x;
  const int letter = LetterBelow(*this, SpotOf(*this).line, x * textComponent->PixelsPerUnit());
  const auto [start, end] = WordAt(Words(), static_cast<size_t>(letter));
  _anchor = static_cast<int>(start);
  MoveCaret(static_cast<int>(end), true);
}

void InputField::OnDrag(PointerEvent& event) {
  if (!_isFocused || _presses > 1) {  // the hand slips in a double-click, too
    return;
  }
  const CaretPlace place = CharacterAt(event);
  if (HoldsNumber()) {  // the touch may have selected all of it
    PointerEvent press = event;
    press.position = event.pressPosition;
    // The selection starts where the press was, not at the old anchor: in "12345", pressing at
    // place 2 and dragging to 4 selects "34".
    const int start = CharacterAt(press).unit;
    if (start == place.unit) {
      return;  // a click that has slipped
    }
    _anchor = start;
  }
  MoveCaret(place, true);
}

void InputField::SetCaretPosition(int position) {
  MoveCaret(position, false);
}

void InputField::MoveCaret(CaretPlace place, bool keepsAnchor) {
  _caret = std::clamp(place.unit, 0, static_cast<int>(_text.size()));
  _endsLine = place.endsLine;
  if (const auto caret = static_cast<size_t>(_caret); !IsLetterBound(_text, caret)) {
    // The caret never stays inside a letter made of several units; it is moved forward, not back.
    _caret = static_cast<int>(NextLetterBound(_text, caret));
  }
  // Callers that keep the anchor must have set it before, as it isn't checked here.
  _anchor = keepsAnchor ? _anchor : _caret;
  // The blinking counts from here, so the caret is visible right after each move.
  _focusTime = Time::RealSinceStartup();
  ShowCaret();
}

bool InputField::HoldsNumber() const {
  return contentType == ContentType::IntegerNumber || contentType == ContentType::DecimalNumber;
}

std::u16string InputField::Words() const {
  const bool isOne = contentType == ContentType::Password || HoldsNumber();
  // As long as the text itself, so the bounds of words found in it can be used as places in _text.
  return isOne ? std::u16string(_text.size(), u'*') : _text;
}

std::u16string InputField::SelectedText() const {
  const auto [from, to] = std::minmax(_caret, _anchor);
  return _text.substr(static_cast<size_t>(from), static_cast<size_t>(to - from));
}

bool InputField::EraseSelection() {
  if (_caret == _anchor) {
    return false;
  }
  const int from = std::min(_caret, _anchor);
  _text.erase(static_cast<size_t>(from), static_cast<size_t>(std::abs(_caret - _anchor)));
  // Nobody is told here: the caller keeps the state from before and reports the change.
  _caret = _anchor = from;
  return true;
}

char16_t InputField::Accept(char16_t character) const {
  character = HoldsNumber() ? AsLatinDigit(character) : character;
  const bool isDigit = character >= u'0' && character <= u'9';
  const bool isLetter = (character >= u'a' && character <= u'z') || (character >= u'A' && character <= u'Z');
  bool isAllowed = character >= u' ' || (IsLineBreak(character) && lineType == LineType::MultiLine);
  switch (contentType) {
    case ContentType::IntegerNumber:
      // Insert has erased the selection by now, so a minus can replace a number that was selected
      // as a whole.
      isAllowed = isDigit || (character == u'-' && _caret == 0);
      break;
    case ContentType::DecimalNumber:
      isAllowed = isDigit || (character == u'-' && _caret == 0) ||
                  (character == u'.' && _text.find(u'.') == std::u16string::npos);
      break;
    case ContentType::Alphanumeric:
      isAllowed = isDigit || isLetter;
      break;
    case ContentType::Standard:
    case ContentType::Password:
      break;
  }
  if (!isAllowed) {
    return 0;
  }
  // Asked last, with Latin digits already in place and only for what the content type allows. It
  // may return another character, or 0 to refuse.
  return onValidateInput ? onValidateInput(GetText(), _caret, character) : character;
}

bool InputField::Insert(std::u16string_view typed, UndoSteps::Kind kind) {
  const bool wasComposing = std::exchange(_isComposing, false);
  // Includes the selection that is erased next, so one undo brings back both the old text and what
  // was selected.
  TypedState before = State();
  bool hasChanged = EraseSelection();
  const int start = _caret;
  const auto endsInFirstHalf = [this] {
    return _caret > 0 && IsFirstHalf(_text[static_cast<size_t>(_caret) - 1]);
  };
  for (const char16_t character : SeparateArabicLetters(typed)) {
    // Checked for each unit: with a limit of 5 and four letters there, the first half of an emoji
    // still fits and the second doesn't. The lone half is erased after the loop.
    if (characterLimit > 0 && static_cast<int>(_text.size()) >= characterLimit) {
      break;
    }
    // If the first half was refused, its second half must not enter alone.
    const bool isRest = IsSecondHalf(character) && !endsInFirstHalf();
    if (const char16_t accepted = isRest ? u'\0' : Accept(character)) {
      _text.insert(_text.begin() + _caret, accepted);
      _anchor = ++_caret;
      hasChanged = true;
    }
  }
  // A pair that the limit has cut in half would not be a character.
  if (endsInFirstHalf()) {
    _text.erase(static_cast<size_t>(--_caret), 1);
    _anchor = _caret;
  }
  const bool isTaken = _caret > start;
  // While composing, an empty state means that the letters were withdrawn, so their removal
  // stands.
  if (!isTaken && !wasComposing) {  // what is refused, or empty, takes the place of nothing
    _text = std::move(before.text);
    _caret = before.caret;
    _anchor = before.anchor;
    return false;
  }
  if (hasChanged) {
    _focusTime = Time::RealSinceStartup();
    if (!IsTypedInto(*this)) {
      TypedInto().emplace_back(this);
    }
    ChangedByPlayer(std::move(before), kind, wasComposing);
  }
  return isTaken;
}

/// What an input method has put together so far stands selected in the text: its next state, and what is typed
/// in the end, take its place.
void InputField::Compose(std::u16string_view letters) {
  if (letters.empty() && !_isComposing) {
    return;
  }
  interrupted.letters.clear();
  // Remembered before Insert, which leaves caret and anchor together at the end. With "ab" and the
  // caret at 2, composing "k" selects 2 to 3; "ka" then replaces it and selects 2 to 4.
  const int start = std::min(_caret, _anchor);
  _isComposing = Insert(letters, UndoSteps::Kind::Composing);
  if (_isComposing) {
    _anchor = start;
    ShowCaret();
  }
}

bool InputField::KeepComposed() {
  if (!std::exchange(_isComposing, false)) {
    return false;
  }
  // The composed letters are just what is selected, so they are copied from there and stay in the
  // text.
  interrupted = {SelectedText(), Time::RealSinceStartup()};
  return true;
}

/// What stands there stays, and the input method begins anew.
void InputField::EndComposing() {
  if (KeepComposed()) {
    // Hiding the keyboard and showing it again is what makes the input method start over.
    ShowKeyboard(false);
    if (_isFocused) {
      ShowKeyboard(true);
    }
  }
}

void InputField::OnUpdateSelected() {
  if (!_isFocused || !IsInteractable()) {
    return;
  }
  if (!Input::TypedText().empty()) {
    // Late letters of an interrupted composition are taken out first; if nothing else was typed,
    // the selection stays untouched.
    if (const std::u16string typed = WithoutInterrupted(ToUtf16(Input::TypedText())); !typed.empty()) {
      Insert(typed, UndoSteps::Kind::Typing);
    }
  }
  // An empty composed text differs from none: it is passed on, so that Compose can remove what was
  // there.
  if (Input::ComposedText()) {
    Compose(ToUtf16(*Input::ComposedText()));
  }
  HandleKeys();
  if (_caretRect) {
    // Visible for the first half second of each full one: 1.2 seconds after the last move the
    // phase is 0.2 and it shows, at 1.7 it doesn't. With a selection it stays visible.
    const double phase = std::fmod(Time::RealSinceStartup() - _focusTime, 2 * BlinkTime);
    _caretRect->Get<CaretGraphic>()->SetTint(
        Color::White().WithAlpha(phase < BlinkTime || _caret != _anchor ? 1.f : 0.f));
  }
}

void InputField::ShowCaret() {
  if (!textComponent || !IsActiveAndEnabled()) {
    return;
  }
  if (!_caretRect) {
    SceneObject& object = SceneObject::CreateRect("caret", &textComponent->Place());
    object.SetLayer(Object().Layer());
    _caretRect = RectOf(object);
    _caretRect->Stretch();
    // Stretched over the text and with the same pivot, so that local places in the text hold for
    // the caret, too.
    _caretRect->SetPivot(textComponent->Rectangle().Pivot());
    auto& caret = object.Add<CaretGraphic>();
    caret.field = this;
    // Otherwise the caret's graphic could catch presses meant for the field.
    caret.raycastTarget = false;
    caret.SetColor(textComponent->GetColor());
  }
  _caretRect->Get<CaretGraphic>()->SetVerticesDirty();
  _caretRect->Get<CaretGraphic>()->Follow();
}

void InputField::Describe(ComponentDescription<InputField>& type) {
  type.Base<Selectable>();
  type.Field("textComponent", &InputField::textComponent);
  type.Field("placeholder", &InputField::placeholder);
  type.Field("contentType", &InputField::contentType);
  type.Field("lineType", &InputField::lineType);
  type.Field("characterLimit", &InputField::characterLimit);
}

}  // namespace engine
