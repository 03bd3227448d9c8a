// Counts what is typed in bytes and in letters.
#include "game/ui/widgets/input_room.h"

#include <algorithm>

#include "base/unicode.h"
#include "engine/ui/typed_text.h"
#include "framework/ui/shrink_text.h"
#include "game/ui/kit.h"

namespace {

constexpr float CounterWidth = 64;
constexpr float CounterHeight = 24;
constexpr float Margin = 10;

bool BeginsLetter(char byte) {
  // In UTF-8 the bytes after a letter's first have the form 10xxxxxx. "é" is C3 A9: C3 counts, A9
  // does not, which makes one letter.
  return (byte & 0xC0) != 0x80;
}

size_t CountLetters(std::string_view text) {
  return static_cast<size_t>(std::ranges::count_if(text, &BeginsLetter));
}

/// The two halves of a pair count four bytes together, and the first one brings them all.
size_t BytesOf(char16_t character) {
  const bool isFirstHalf = character >= 0xD800 && character < 0xDC00;
  const bool isSecondHalf = character >= 0xDC00 && character < 0xE000;
  return character < 0x80 ? 1 : character < 0x800 ? 2 : isFirstHalf ? 4 : isSecondHalf ? 1 : 3;
}

/// Bytes of the widest letter that the player types, or reads in the empty field.
size_t WidestLetter(const engine::InputField& field) {
  std::string text = field.GetText();
  if (const auto* hint = field.placeholder ? field.placeholder->Object().Get<engine::Text>() : nullptr;
      text.empty() && hint) {
    text = hint->GetText();
  }
  // Starts at 1 for an empty field without a hint, as MostLetters and Rule divide by the result.
  size_t widest = 1;
  for (const char16_t character : ToUtf16(text)) {
    // The first half of a pair would give 4. Three is the most that a letter outside the pairs
    // takes.
    widest = std::max(widest, std::min<size_t>(BytesOf(character), 3));
  }
  return widest;
}

/// The letters that are typed, and those that still find room if they are as wide as the widest.
size_t MostLetters(const engine::InputField& field, size_t bytes) {
  const std::string text = field.GetText();
  // With 15 bytes and four Cyrillic letters typed, 8 bytes are used and (15 - 8) / 2 = 3 more fit,
  // so the result is 7. The comparison keeps the unsigned subtraction from wrapping when the text
  // is already too long.
  const size_t left = bytes > text.size() ? (bytes - text.size()) / WidestLetter(field) : 0;
  return CountLetters(text) + left;
}

}  // namespace

REGISTER_COMPONENT(InputRoom);

InputRoom& InputRoom::Of(engine::InputField& field) {
  auto& room = field.Object().GetOrAdd<InputRoom>();
  // A field gets its counter and its listener once. Later calls reuse the room, or the text would
  // be narrowed again.
  if (!room._field) {
    room._field = &field;
    room.AddCounter(field);
    field.onValueChanged.Add(Weakly<const std::string&>(&room, &InputRoom::ShowCount));
  }
  return room;
}

void InputRoom::Limit(engine::InputField& field, size_t bytes, Filter isAllowed) {
  InputRoom& room = Of(field);
  room._bytes = bytes;
  field.onValidateInput = [bytes, isAllowed](const std::string& text, int, char16_t added) {
    // A zero character refuses the input. At a limit of 16 with 15 bytes typed, a Latin letter
    // still fits, but a Cyrillic one would make 17.
    return text.size() + BytesOf(added) <= bytes && isAllowed(added) ? added : u'\0';
  };
  room.ShowCount();
}

void InputRoom::LimitCharacters(engine::InputField& field, int characters) {
  field.characterLimit = characters;
  Of(field).ShowCount();
}

void InputRoom::CountIn(engine::Text& counter, engine::InputField& field) {
  InputRoom& room = Of(field);
  // The counter made inside the field is switched off, or the count would show twice.
  room._counter->Object().SetActive(false);
  room._counter = &counter;
  room.ShowCount();
}

std::string InputRoom::Rule(const engine::InputField& field, std::string_view key, size_t least,
                            size_t most) {
  const size_t width = WidestLetter(field);
  // The least is rounded up, so that this many letters do reach it: 3 bytes at two a letter give
  // (3 + 1) / 2 = 2 letters, where rounding down would promise that one is enough.
  return Utils::I18N(key, "0", (least + width - 1) / width, "1", MostLetters(field, most));
}

/// It stands at the end of a line, and below several lines. The text makes room for it.
void InputRoom::AddCounter(engine::InputField& field) {
  const bool isBelow = field.lineType == engine::InputField::LineType::MultiLine;
  const auto* view = field.textComponent->Object().GetInParents<engine::TypedView>(true);
  // Either may be null, in a field without a view or a hint, and is then skipped.
  for (const engine::Component* text :
       std::initializer_list<const engine::Component*>{view, field.placeholder.Get()}) {
    if (text) {
      engine::RectTransform& rect = *engine::RectOf(text->Object());
      rect.SetOffsets(rect.OffsetMin() + engine::Vector2(0, isBelow ? CounterHeight : 0),
                      rect.OffsetMax() - engine::Vector2(isBelow ? 0 : CounterWidth, 0));
    }
  }
  engine::SceneObject& object = engine::SceneObject::CreateRect("text_room", &field.Place());
  object.SetLayer(field.Object().Layer());
  engine::RectTransform& rect = *engine::RectOf(object);
  const engine::Vector2 corner(1, isBelow ? 0.f : 0.5f);
  // Anchors and pivot share one point, so the position below is simply the distance from that
  // point of the field.
  rect.SetAnchors(corner, corner);
  rect.SetPivot(corner);
  rect.SetSize({CounterWidth, CounterHeight});
  rect.SetAnchoredPosition({-Margin, isBelow ? Margin / 2 : 0});
  auto& counter = object.Add<engine::Text>();
  counter.SetFont(field.textComponent->GetFont());
  counter.SetFontSize(18);
  counter.SetColor(field.placeholder ? field.placeholder->GetColor() : field.textComponent->GetColor());
  counter.SetAlignment(engine::TextAnchor::MiddleRight);
  counter.SetHorizontalOverflow(engine::HorizontalWrapMode::Overflow);  // "300/300" is wider
  counter.raycastTarget = false;
  _counter = &counter;
}

void InputRoom::ShowCount() {
  const std::string text = _field->GetText();
  const size_t letters = CountLetters(text);
  // The limit counts UTF-16 units, of which an emoji takes two. With a limit of 10, three Latin
  // letters and an emoji use 5 and leave 5, shown as "4/9".
  const int left = std::max(0, _field->characterLimit - static_cast<int>(Utf16Length(text)));
  // A byte limit, once set, goes before the character limit.
  const size_t most = _bytes > 0 ? MostLetters(*_field, _bytes) : letters + static_cast<size_t>(left);
  const auto shown = [](size_t count) { return AmountFormat::Whole(static_cast<int64_t>(count)); };
  _counter->SetText(shown(letters) + "/" + shown(most));
}
