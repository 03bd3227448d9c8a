// What a desktop's players take for granted in text fields.
#include "engine/system/clipboard.h"
#include "engine/ui/typed_text.h"
#include "tests/ui/field_fixture.h"

using namespace engine;

// Drives an InputField through queued keys, letters, compositions, clicks and scrolling, and
// checks the text, caret or selection that results. An event takes effect only when a frame runs,
// so the helpers queue one and then call Frame. A field has to be tapped or clicked before it gets
// keys, which is why the tests start that way. Undone and Selected read the field's state by
// pressing keys, so they change it: the first leaves the text undone, the second overwrites the
// clipboard.
class FieldEditingTest : public FieldTest {
 protected:
  static void Press(Key key, bool isShiftDown = false) {
    InputQueue::KeyDown(key, isShiftDown);
    Frame();
  }
  // Sends one byte per frame, so it is for ASCII only. An emoji or a Chinese word would be torn
  // into broken UTF-8 and has to go through InputQueue::Type in one piece.
  static void TypeLetters(std::string_view letters) {
    for (const char letter : letters) {
      InputQueue::Type(std::string(1, letter));
      Frame();
    }
  }
  /// What each undoing leaves, until nothing changes any more.
  static std::string Undone(const InputField& field) {
    std::string all;
    for (std::string before; before != field.GetText();) {
      before = field.GetText();
      Press(Key::Undo);
      // An undoing that empties the field shows as a bare "|", while the last one, which changes
      // nothing, adds nothing. So "abcd||" means back to "abcd", then back to empty.
      all += before == field.GetText() ? "" : field.GetText() + "|";
    }
    return all;
  }
  static std::string Selected() {
    // A mark that stays when Copy finds nothing selected, so a result of "-" means no selection.
    Clipboard::SetText("-");
    Press(Key::Copy);
    return Clipboard::GetText();
  }
  static void Click(Vector2 place, int count = 1) {
    InputQueue::MouseMove(place);
    // The pause keeps these clicks apart from those of an earlier call, which could otherwise add
    // up to a double or triple click.
    Frame(60);
    for (int i = 0; i < count; ++i) {
      TapAgain(place + Vector2(0, i * 2));  // the hand slips
    }
  }
  /// On a letter of the drawn text.
  static Vector2 PlaceOn(const InputField& field, size_t letter, float shareOfWidth = 0.7f) {
    field.textComponent->Mesh();
    const auto& generator = field.textComponent->CachedTextGenerator();
    const auto& character = generator.Characters()[letter];
    const auto lines = generator.Lines();
    // Knows two lines at most: a letter on a third line would be looked for at the height of the
    // second.
    const size_t line = lines.size() > 1 && std::cmp_less_equal(lines[1].startCharIdx, letter) ? 1 : 0;
    // At 0.7 the place is past the letter's middle, so a single click there puts the caret behind
    // the letter. Five below the top keeps it inside the line.
    const Vector2 inText(character.cursorPos.x + character.charWidth * shareOfWidth, lines[line].topY - 5);
    // The generator measures in pixels, the transform in units, so the place is scaled before it
    // goes to world and then to screen coordinates.
    const float unit = 1 / field.textComponent->PixelsPerUnit();
    const Vector3 world = field.textComponent->Place().ToWorld(Vector3(inText * unit, 0));
    return Canvas::Around(field.Object())->WorldToScreen(world);
  }
};

// A step of undoing is a word with the space behind it, not a letter. Typing over a selection
// belongs to the step of the first word typed, so "cut" gives way to the whole "an old letter" at
// once. Each call of Undone ends on an empty field, from which the next part starts.
TEST_F(FieldEditingTest, WhatWasTypedIsTakenBackStepByStep) {
  InputField& field = AddField();
  Tap(At(0, 0));
  TypeLetters("an old letter");
  Press(Key::SelectAll);
  TypeLetters("cut");
  EXPECT_EQ(Undone(field), "an old letter|an old |an ||");

  TypeLetters("ab ");
  // The emoji is a hand and a skin tone, two code points that have to come and go together. The
  // space typed after it is a step of its own, unlike the one after "ab".
  InputQueue::Type("👍🏽");
  Frame();
  TypeLetters(" ");
  // What is still being composed makes no steps: "n" and "ni" don't appear in the list expected
  // below, only the finished word does.
  for (const char* letters : {"n", "ni"}) {
    InputQueue::Compose(letters);
    Frame();
  }
  InputQueue::Type("你好");
  InputQueue::Compose("");
  Frame();
  field.Append("[smile]");
  EXPECT_EQ(Undone(field), "ab 👍🏽 你好|ab 👍🏽 |ab 👍🏽|ab ||");

  TypeLetters("abcd");
  // Two Backspaces in a row are one step, from "ab" straight back to "abcd". Cut and Paste are one
  // step each, which gives the empty entry first and then "ab".
  Press(Key::Backspace);
  Press(Key::Backspace);
  Press(Key::SelectAll);
  Press(Key::Cut);
  Press(Key::Paste);
  EXPECT_EQ(Undone(field), "|ab|abcd||");

  InputQueue::Type("two emoji🔥🔥");
  Frame();
  // Each Backspace takes one whole emoji, and a single undoing brings both back.
  Press(Key::Backspace);
  Press(Key::Backspace);
  EXPECT_EQ(Undone(field), "two emoji🔥🔥||");
}

// The composition starts over the selected "old", is cleared, and is committed a frame later. Were
// the clearing a step of its own, one Undo would leave the field empty instead of showing "old".
TEST_F(FieldEditingTest, WhatAnInputMethodReplacesComesBackInOneStep) {
  InputField& field = AddField();
  Tap(At(0, 0));
  TypeLetters("old");
  Press(Key::SelectAll);
  InputQueue::Compose("ni");
  Frame();
  InputQueue::Compose("");  // some clear it first
  Frame();
  InputQueue::Type("你");
  Frame();
  Press(Key::Undo);
  EXPECT_EQ(field.GetText(), "old");
  // Takes the caret behind "old", so that the next composition is added to it.
  Press(Key::End);
  InputQueue::Compose("ni");
  Frame();
  Press(Key::Undo);
  EXPECT_EQ(field.GetText(), "old");
  // Undo has ended the composition, so the text that the input method still delivers for it must
  // be dropped and not typed.
  InputQueue::Type("ni");  // handed over behind the key
  Frame();
  EXPECT_EQ(field.GetText(), "old");
}

// SetText from the game cuts off the steps before it. Enter counts as such a case, because the
// button of AddSend clears the field with SetText.
TEST_F(FieldEditingTest, NothingComesBackFromBeforeTheGamesOwnText) {
  InputField& field = AddField();
  std::string sent;
  AddSend(field, sent);
  Tap(At(0, 0));
  TypeLetters("secret");
  Press(Key::Enter);
  EXPECT_EQ(Undone(field), "");
  TypeLetters("secret");
  Press(Key::SelectAll);
  Press(Key::Delete);
  field.SetText("");  // another conversation, which is empty, too
  EXPECT_EQ(Undone(field), "");
  TypeLetters("a");
  // The caret stood at 1, behind "a". In the new text that index would lie inside the emoji, so
  // the caret has to move to its end before "b" is typed.
  field.SetText("👍🏽");
  TypeLetters("b");
  EXPECT_EQ(field.GetText(), "👍🏽b") << "behind the emoji, not in it";
}

// Here SetText is called by the listener while the player types, and so must not cut off the
// steps. "1234" becomes "1,234", the 5 follows at the caret, and one Undo goes from "1,2345" back
// to "300", which the typing had replaced.
TEST_F(FieldEditingTest, ANumberComesBackFromItsListenersForm) {
  InputField& field = AddField();
  field.contentType = InputField::ContentType::IntegerNumber;
  field.SetText("300");
  field.onValueChanged.Add([&field](const std::string& typed) {
    if (typed == "1234") {
      field.SetText("1,234");
      field.SetCaretPosition(5);
    }
  });
  Tap(At(0, 0));
  TypeLetters("12345");
  EXPECT_EQ(field.GetText(), "1,2345");
  Press(Key::Undo);
  EXPECT_EQ(field.GetText(), "300");
}

TEST_F(FieldEditingTest, NothingToPasteErasesNothing) {
  InputField& field = AddField();
  Tap(At(0, 0));
  TypeLetters("text");
  // Selected once for both rounds: the second one also relies on the first paste having left the
  // selection alone.
  Press(Key::SelectAll);
  for (const char* copied : {"", "\n"}) {
    Clipboard::SetText(copied);
    Press(Key::Paste);
    EXPECT_EQ(field.GetText(), "text");
  }
}

TEST_F(FieldEditingTest, EnterWithShiftSendsNoLine) {
  InputField& field = AddField();
  std::string sent;
  AddSend(field, sent);
  Tap(At(0, 0));
  // The order matters, since sent is not cleared between the rounds. With sendsLines, Enter with
  // Shift adds a space and sends nothing; without it, "one" is sent and the field emptied before
  // "two".
  for (const bool sendsLines : {true, false}) {
    field.Get<EnterButton>()->sendsLines = sendsLines;
    TypeLetters("one");
    Press(Key::Enter, true);
    TypeLetters("two");
    EXPECT_EQ(field.GetText() + "|" + sent, sendsLines ? "one two|" : "two|one") << "searching is no sending";
    field.SetText("");
  }
}

TEST_F(FieldEditingTest, KeysGoByWords) {
  InputField& field = AddField();
  field.lineType = InputField::LineType::MultiLine;
  field.textComponent = &Add<TypedText>("typed", {300, 200}, &field.Place());
  field.textComponent->raycastTarget = false;
  Tap(At(0, 0));
  const auto way = [&field](Key key) {
    std::vector<int> places;
    // Starting at -1 makes sure of one press even at place 0. The last press doesn't move the
    // caret and records its place twice, hence the pop_back.
    for (int before = -1; before != field.CaretPosition();) {
      before = field.CaretPosition();
      Press(key);
      places.push_back(field.CaretPosition());
    }
    places.pop_back();
    return places;
  };
  field.SetText("I don't, 你好 👍🏽!\nno");
  field.SetCaretPosition(0);
  // Places count UTF-16 units, so the emoji takes 12 to 16. To the right the caret stops behind
  // words, to the left before them: "don't" is left at 7 one way and at 2 the other. The comma,
  // the line break and each Chinese character are stops, too.
  EXPECT_EQ(way(Key::WordRight), (std::vector{1, 7, 8, 10, 11, 16, 17, 18, 20}));
  EXPECT_EQ(way(Key::WordLeft), (std::vector{18, 17, 16, 12, 10, 9, 7, 2, 0}));
  field.SetText("שלום ab עולם");
  field.SetCaretPosition(0);
  // The text begins in Hebrew, so left is onwards: from 0 the caret ends at 12, the length of the
  // text.
  EXPECT_EQ(way(Key::WordLeft).back(), 12) << "where it points";
  EXPECT_EQ(way(Key::WordRight).back(), 0);

  field.SetText("one two  three");
  field.SetCaretPosition(9);
  // From 9 it takes "two" and both spaces behind it. WordDelete then takes "three", and each is
  // undone as its own step.
  Press(Key::WordBackspace);
  EXPECT_EQ(field.GetText(), "one three");
  Press(Key::WordDelete);
  EXPECT_EQ(field.GetText(), "one ");
  EXPECT_EQ(Undone(field), "one three|one two  three|");
  field.SetText("I have 1,234.5");
  field.SetCaretPosition(14);
  Press(Key::WordBackspace);
  EXPECT_EQ(field.GetText(), "I have ");
  field.SetText("one two  three");
  field.contentType = InputField::ContentType::Password;
  field.SetCaretPosition(9);
  // In a password all nine characters before the caret go, not only "two" and its spaces.
  Press(Key::WordBackspace);
  EXPECT_EQ(field.GetText(), "three") << "nobody is to see where its words are";
}

// One letter is passed over before two are selected, so the selection runs from 1 to 3. An arrow
// without Shift then goes to the edge on its side and no letter further. In Hebrew the left edge
// is 3 and the right one 1.
TEST_F(FieldEditingTest, ArrowsLeaveWhatIsSelectedAtItsEdges) {
  InputField& field = AddField();
  field.textComponent = &Add<TypedText>("typed", {300, 50}, &field.Place());
  Tap(At(0, 0));
  for (const auto& [text, left, right] : {std::tuple("abcd", 1, 3), {"אבגד", 3, 1}}) {
    field.SetText(text);
    for (const auto& [key, place] : {std::pair(Key::Left, left), {Key::Right, right}}) {
      field.SetCaretPosition(1);
      const Key onwards = left < right ? Key::Right : Key::Left;
      Press(onwards, true);
      Press(onwards, true);
      Press(key);
      EXPECT_EQ(field.CaretPosition(), place) << text;
      EXPECT_EQ(field.SelectionAnchor(), place);
    }
  }
}

TEST_F(FieldEditingTest, SeveralClicksTakeTheWordAndTheLine) {
  InputField& field = AddField();
  field.lineType = InputField::LineType::MultiLine;
  RectOf(field).SetSizeDelta({300, 200});
  field.textComponent->Rectangle().SetSizeDelta({300, 200});
  field.SetText("first line\nsecond, 你好");
  Frame();
  // A click on the space at 5 takes the word before it, and the two Chinese characters are words
  // of their own.
  for (const auto& [letter, word] : {std::pair(0, "first"),
                                     {4, "first"},
                                     {5, "first"},
                                     {6, "line"},
                                     {11, "second"},
                                     {17, ","},
                                     {19, "你"},
                                     {20, "好"}}) {
    Click(PlaceOn(field, static_cast<size_t>(letter)), 2);
    EXPECT_EQ(Selected(), word);
  }
  Click(PlaceOn(field, 13), 3);
  EXPECT_EQ(Selected(), "second, 你好");
  Click(PlaceOn(field, 12));
  // Comes without the pause of Click, so only the distance between the places keeps this from
  // being a double click.
  TapAgain(PlaceOn(field, 16));
  EXPECT_EQ(Selected(), "-") << "two places are two clicks";
  InputQueue::TouchDown(0, PlaceOn(field, 1), true);
  Frame();
  InputQueue::TouchUp(0, PlaceOn(field, 1));
  Frame();
  // The caret was behind letter 16, the "d" of "second", and the click with Shift lands behind
  // letter 1, so what is selected runs from 2 to 17.
  EXPECT_EQ(Selected(), "rst line\nsecond") << "with Shift";
}

TEST_F(FieldEditingTest, ADoubleClickTakesTheWordBelowTheMouseAlsoBesideHebrew) {
  InputField& field = AddField();
  field.textComponent = &Add<TypedText>("typed", {300, 50}, &field.Place());
  field.textComponent->raycastTarget = false;
  field.SetText("abc שלום def");
  for (const auto& [letter, word] : {std::pair(0, "abc"), {2, "abc"}, {4, "שלום"}, {7, "שלום"}, {9, "def"}}) {
    // Both halves of a letter are tried, because the caret place nearest to the mouse may be one
    // that borders on the neighbouring word. The letter below the mouse has to decide.
    for (const float share : {0.2f, 0.8f}) {
      Click(PlaceOn(field, static_cast<size_t>(letter), share), 2);
      EXPECT_EQ(Selected(), word) << letter << " at " << share;
    }
  }
}

TEST_F(FieldEditingTest, ADoubleClickTakesTheWholeNumber) {
  InputField& field = AddField();
  field.contentType = InputField::ContentType::IntegerNumber;
  for (const int clicks : {1, 2, 3}) {
    field.SetText("1,234");
    // Even a single click selects the whole number, so the 5 replaces it.
    Click(At(-140, 0), clicks);
    TypeLetters("5");
    EXPECT_EQ(field.GetText(), "5");
    field.DeactivateInputField();
  }
}

// Typing shows where the caret went: had the text jumped on the click, the mark would stand in
// another line. The second round keeps the "?" of the first, so their order matters.
TEST_F(FieldEditingTest, ALongTextStaysWhereItIsClickedAndFollowsTheWheel) {
  InputField& field = AddField();
  field.lineType = InputField::LineType::MultiLine;
  field.textComponent->SetVerticalOverflow(VerticalWrapMode::Overflow);
  field.SetText("one\n2\n3\n4\n5\n6\n7\n8");
  Click(PlaceOn(field, 2));
  TypeLetters("!");
  EXPECT_EQ(field.GetText(), "one!\n2\n3\n4\n5\n6\n7\n8");
  for (const auto& [notches, text] :
       {std::pair(-10, "one!\n2\n3\n4\n5\n6\n7\n8?"), {10, "one!?\n2\n3\n4\n5\n6\n7\n8?"}}) {
    field.DeactivateInputField();
    InputQueue::Scroll(static_cast<float>(notches));
    Frame();
    Click(At(140, notches < 0 ? -20 : 20));
    TypeLetters("?");
    EXPECT_EQ(field.GetText(), text);
  }
}

TEST_F(FieldEditingTest, ALongTextIsSeenInWholeLines) {
  InputField& field = AddField();
  RectOf(field).SetSizeDelta({300, 100});
  field.lineType = InputField::LineType::MultiLine;
  auto& view = Add<TypedView>("view", {300, 70}, &field.Place());
  field.textComponent = &Add<TypedText>("typed", {300, 70}, &view.Place());
  field.textComponent->raycastTarget = false;
  field.textComponent->SetVerticalOverflow(VerticalWrapMode::Overflow);
  field.SetText("1\n2\n3\n4\n5\n6");
  // The view reaches from -35 to 35 and the field from -50 to 50, so 45 lies in the field but
  // beside the text. A click below goes to the last line seen, "2", and one above, once scrolled
  // to the end, to the first one seen, "5".
  for (const auto& [notches, place, text] : {std::tuple(0, -45.f, "1\n2!\n3\n4\n5\n6"),  //
                                             {-10, 45.f, "1\n2!\n3\n4\n5!\n6"}}) {
    InputQueue::MouseMove(At(140, place));
    InputQueue::Scroll(static_cast<float>(notches));
    Frame(60);
    const Rect seen = view.Seen(*field.textComponent);
    for (const auto& line : field.textComponent->CachedTextGenerator().Lines()) {
      const float part = seen.Intersection({0, line.topY - line.height, 1, line.height}).height;
      // Each line is either seen in full or not at all, give or take 3.
      EXPECT_NEAR(part, part > line.height / 2 ? line.height : 0, 3);
    }
    Drag(At(140, place), At(140, place * 0.8f));  // a click beside them that slips
    TypeLetters("!");
    EXPECT_EQ(field.GetText(), text);
  }
}
