// One function for each kind of fault; each says what is wrong with a widget, or nothing.
#include "game/driver/inspection.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <optional>
#include <regex>
#include <span>

#include "base/unicode.h"
#include "engine/text/display_order.h"
#include "engine/ui/widgets.h"
#include "framework/ui/kit/part_list.h"
#include "framework/ui/scrolling_table.h"
#include "framework/ui/ui_mediator.h"
#include "game/driver/reach.h"
#include "game/driver/screen_reading.h"
#include "util/sprites/sprite_reference.h"

namespace {

using Complaint = std::optional<std::string>;

constexpr float SmallestLetters = 13;  // pixels, on the smallest screen
constexpr float SmallestWidth = 1280;
constexpr float SmallestHeight = 720;
constexpr float LeastContrast = 3;  // of letters or their outline to the panel below
constexpr float BesideCaption = 8;  // pixels between a caption and its button's ends, on that screen
constexpr float EdgeTolerance = 3;  // pixels that may lie beyond an edge
constexpr std::string_view MissingSprite = "sp_icon_missing";

// Line breaks become blanks, so that a complaint stays on one line. Beyond 60 UTF-16 units the
// text is cut and ends in dots.
std::string Quoted(const engine::Text& text) {
  constexpr size_t Longest = 60;
  std::u16string plain = ToUtf16(ScreenReading::PlainText(text));
  std::ranges::replace(plain, u'\n', u' ');
  return '"' + ToUtf8(plain.substr(0, Longest)) + (plain.size() > Longest ? "...\"" : "\"");
}

/// Whether a list around a widget can bring it into view along an axis.
bool IsScrolledAlong(const engine::SceneObject& widget, int axis) {
  // Looks at every list around the widget, not only the nearest, since an outer one may scroll
  // along the other axis. The widget has to lie in the list's content: what stands beside it, such
  // as a scroll bar, doesn't move along. A list whose own window can't be seen doesn't help
  // either.
  for (const auto* around = widget.Place().Parent(); around != nullptr; around = around->Parent()) {
    const auto* list = around->Get<engine::ScrollView>();
    if (list && list->IsEnabled() && list->content && (axis == 0 ? list->horizontal : list->vertical) &&
        widget.Place().IsChildOf(*list->content) &&
        ScreenReading::WhyUnseen(Reach::WindowOf(*list)).empty()) {
      return true;
    }
  }
  return false;
}

/// How many pixels of an area of a widget lie beyond the screen or a mask, where no list scrolls to.
float Overhang(const engine::SceneObject& widget, const engine::Rect& area) {
  // The widget has to lie below a UIMediator, as the result is used without a test.
  if (widget.GetInParents<UIMediator>()->Property.Type() == UIMediatorType::SceneUI) {
    return 0;  // it hangs in the scene, which the player can move
  }
  const engine::Rect clip = ScreenReading::ClipOf(widget);
  // For each axis the larger excess of the two ends, negative if the area lies inside. With a clip
  // from 0 to 1280 and an area from 1200 to 1300, x is 20. An axis with a list counts as 0, so the
  // other one alone can still give a complaint.
  const engine::Vector2 beyond = glm::max(clip.Min() - area.Min(), area.Max() - clip.Max());
  return std::max(IsScrolledAlong(widget, 0) ? 0 : beyond.x, IsScrolledAlong(widget, 1) ? 0 : beyond.y);
}

/// Small letters and digits with underscores between them, as keys are written.
bool LooksLikeKey(std::string_view word) {
  // `quest_title_2` passes; `Quest_title` fails for its capital and `a_b` for its length.
  return word.size() > 3 && word.front() >= 'a' && word.front() <= 'z' &&
         word.find('_') != std::string_view::npos &&
         word.find_first_not_of("abcdefghijklmnopqrstuvwxyz0123456789_") == std::string_view::npos;
}

Complaint RawKey(engine::Text& text) {
  const std::string plain = ScreenReading::PlainText(text);
  // Goes from word to word. Two separators in a row give an empty word, which LooksLikeKey
  // refuses, and after the last word `at` lies beyond the end.
  for (size_t at = 0; at < plain.size();) {
    const size_t end = std::min(plain.find_first_of(" \n:,.()[]/+", at), plain.size());
    if (LooksLikeKey(std::string_view(plain).substr(at, end - at))) {
      return "shows a key: " + Quoted(text);
    }
    at = end + 1;
  }
  const size_t brace = plain.find('{');
  // The first brace has to close before any blank, as in `{0}`. Braces around several words are
  // taken for ordinary text.
  if (brace != std::string::npos && plain.find_first_of("} ", brace) == plain.find('}', brace) &&
      plain.find('}', brace) != std::string::npos) {
    return "has a gap that nothing fills: " + Quoted(text);
  }
  return std::nullopt;
}

/// Counts from 1,000 on have separators, and a blank stands between a word and its number. Places on the map,
/// ids, dates, players' names and what is typed are written as they are.
Complaint UnevenNumber(const engine::Text& text) {
  // These are taken out before the searches. The back references ask for the same separator twice,
  // so `2000-10-20` is a date and `2000-10/20` is not.
  static const std::regex exceptions(R"(Lord\d+|\d{4}([-/.])\d\d?\1\d\d?|\d\d?([-/.])\d\d?\2\d{4})");
  // Four digits in a row count unless a digit or one of the listed signs stands before them:
  // `1500` is found, `1,500` and `#1500` are not.
  static const std::regex plainNumber(R"((^|[^\d.,:#])\d{4,})");
  // Finds `Level5` and `5min`, but lets short forms such as `x5`, `5m` and `3rd` pass.
  static const std::regex gluedNumber(R"([A-Za-z]{2}\d|\d[A-Za-z]{3})");
  if (text.Object().GetInParents<engine::InputField>() != nullptr) {
    return std::nullopt;
  }
  const std::string plain = std::regex_replace(ScreenReading::PlainText(text), exceptions, "");
  if (std::regex_search(plain, plainNumber)) {
    return "has a number without separators: " + Quoted(text);
  }
  if (std::regex_search(plain, gluedNumber)) {
    return "lacks a blank between a word and its number: " + Quoted(text);
  }
  return std::nullopt;
}

/// The box around the glyphs that are drawn.
std::optional<engine::Rect> InkOf(engine::Text& text) {
  // The vertices are in the text's own coordinates, so the box is measured there first and only
  // its two corners are taken to the screen.
  const auto vertices = text.Mesh().Vertices();
  if (vertices.empty()) {
    return std::nullopt;
  }
  engine::Vector2 low(vertices.front().position);
  engine::Vector2 high = low;
  for (const engine::Vertex& vertex : vertices) {
    low = glm::min(low, engine::Vector2(vertex.position));
    high = glm::max(high, engine::Vector2(vertex.position));
  }
  const engine::Canvas& canvas = *text.GetCanvas();
  const engine::Vector2 a = canvas.WorldToScreen(text.Place().ToWorld({low, 0}));
  const engine::Vector2 b = canvas.WorldToScreen(text.Place().ToWorld({high, 0}));
  // Sorted once more, because a mirrored or turned text can swap the corners on the screen.
  return engine::Rect::MinMax(std::min(a.x, b.x), std::min(a.y, b.y), std::max(a.x, b.x), std::max(a.y, b.y));
}

Complaint CutText(engine::Text& text) {
  // Comes first also because building the mesh lays out the text, and the count of visible
  // characters below is read from that layout.
  const std::optional<engine::Rect> ink = InkOf(text);
  if (text.Object().GetInParents<engine::InputField>() != nullptr) {
    return std::nullopt;  // it shows the part around the caret
  }
  const std::u16string whole = ToUtf16(text.GetText());
  // Some Arabic letters are drawn as one.
  const size_t joined = whole.size() - engine::DisplayOrder(whole, std::array{0}).Text().size();
  const size_t shown = static_cast<size_t>(text.CachedTextGenerator().CharacterCountVisible()) + joined;
  // One missing character is tolerated, and so is a rest of blanks and line breaks. With 20
  // characters, 12 visible and 1 joined, 13 count as shown, and the search for a lost letter
  // starts at index 14.
  if (shown + 1 < whole.size() && whole.find_first_not_of(u" \n", shown + 1) != std::u16string::npos) {
    return Format("has room for {0} of {1} characters: {2}", shown, whole.size(), Quoted(text));
  }
  if (const float beyond = ink ? Overhang(text.Object(), *ink) : 0; beyond > EdgeTolerance) {
    return Format("lies {0} pixels beyond its mask or the screen: {1}", std::lround(beyond), Quoted(text));
  }
  return std::nullopt;
}

Complaint SmallText(engine::Text& text) {
  text.Mesh();  // finds the size that fits
  const engine::Canvas& canvas = *text.GetCanvas();
  // The size is in the text's own units. The distance on the screen between two points that far
  // apart turns it into pixels, with every scale above the text included.
  const auto units = static_cast<float>(text.CachedTextGenerator().FontSizeUsedForBestFit());
  const float pixels = glm::distance(canvas.WorldToScreen(text.Place().ToWorld({0, units, 0})),
                                     canvas.WorldToScreen(text.Place().ToWorld({0, 0, 0})));
  const engine::Rect screen = ScreenReading::WholeScreen();
  // Converted to the smallest screen by the larger of the two ratios. On 2560 by 1440 both are
  // 0.5, so letters of 24 pixels count as 12 and are reported.
  const float size =
      std::round(pixels * std::max(SmallestWidth / screen.width, SmallestHeight / screen.height));
  if (size < SmallestLetters) {
    return Format("has letters of {0} pixels, less than {1}: {2}", size, SmallestLetters, Quoted(text));
  }
  return std::nullopt;
}

/// The colour of an image, if it is a panel: a plain area or a sprite with borders.
std::optional<engine::Color> PanelColor(const engine::Image& image) {
  // Without a sprite the image is a plain area in its own colour. A sprite without borders is a
  // picture, for which no single colour could stand.
  const engine::Sprite* sprite = image.GetSprite().get();
  if (sprite == nullptr) {
    return image.GetColor();
  }
  if (sprite->GetBorder().IsEmpty()) {
    return std::nullopt;
  }
  // The middle of the part inside the borders stands for the whole panel; the image's colour tints
  // it as in drawing.
  const engine::Vector2 middle = sprite->InnerUv().Center();
  return sprite->GetTexture()->Sample(middle.x, middle.y) * image.GetColor();
}

/// What the eye sees of a colour, from 0 to 1.
float LuminanceOf(const engine::Color& color) {
  const auto seen = [](float channel) { return std::pow(channel, 2.2f); };
  // The weights add up to 1, so white gives 1 and black 0.
  return 0.2126f * seen(color.r) + 0.7152f * seen(color.g) + 0.0722f * seen(color.b);
}

/// From 1, for the same brightness, to 21, for black on white.
float ContrastTo(const engine::Color& panel, const engine::Color& color) {
  const float a = LuminanceOf(panel);
  // A translucent colour is first mixed with the panel behind it. Letters with an alpha of 0 thus
  // have a contrast of 1, however bright their colour is.
  const float b = LuminanceOf(color * color.a + panel * (1 - color.a));
  return (std::max(a, b) + 0.05f) / (std::min(a, b) + 0.05f);
}

/// `below`: what is drawn before the text. An outline counts as a part of the letters.
Complaint FaintText(engine::Text& text, std::span<engine::Graphic* const> below) {
  const std::optional<engine::Rect> ink = InkOf(text);
  // A text whose middle is masked or off the screen isn't judged here.
  if (!ink || !ScreenReading::ClipOf(text.Object()).Contains(ink->Center())) {
    return std::nullopt;
  }
  // Searched from the back, so this is the topmost graphic other than a text that covers the
  // middle of the letters. One that is masked at that point doesn't count.
  const auto ground = std::find_if(below.rbegin(), below.rend(), [&ink](const engine::Graphic* graphic) {
    return !dynamic_cast<const engine::Text*>(graphic) &&
           ScreenReading::RectOnScreen(graphic->Object()).Contains(ink->Center()) &&
           ScreenReading::ClipOf(graphic->Object()).Contains(ink->Center());
  });
  const auto* image = ground != below.rend() ? dynamic_cast<const engine::Image*>(*ground) : nullptr;
  const std::optional<engine::Color> panel = image ? PanelColor(*image) : std::nullopt;
  // Through a panel with an alpha below 0.7 too much of what lies behind it shows, and a filled
  // image may cover only a part of its area. Neither is a ground to measure against.
  if (!panel || panel->a < 0.7f || image->GetImageType() == engine::Image::ImageType::Filled) {
    return std::nullopt;
  }
  // The best vertex decides. The mesh holds those of an outline too, so dark letters on a dark
  // panel pass if their outline is bright enough.
  float contrast = 1;
  for (const engine::Vertex& vertex : text.Mesh().Vertices()) {
    contrast = std::max(contrast, ContrastTo(*panel, vertex.color));
  }
  return contrast >= LeastContrast
             ? std::nullopt
             : Complaint(Format("has a contrast of only {0} to {1}: {2}", std::round(contrast * 10) / 10,
                                image->Object().Name(), Quoted(text)));
}

/// A caption on a button that is drawn, not on a picture or a card.
Complaint TightCaption(engine::Text& text) {
  const auto* button = text.Object().GetInParents<engine::Button>();
  // Only an image on the button's own object counts as its face, not one on a child.
  const auto* face = button ? button->Get<engine::Image>() : nullptr;
  const std::optional<engine::Rect> ink = InkOf(text);
  if (!face || !ink || !face->GetSprite() || !face->GetSprite()->Name().starts_with("sp_btn_") ||
      face->GetSprite()->GetBorder().IsEmpty()) {
    return std::nullopt;
  }
  const engine::Rect rect = ScreenReading::RectOnScreen(button->Object());
  const float scale = std::max(SmallestWidth / ScreenReading::WholeScreen().width,
                               SmallestHeight / ScreenReading::WholeScreen().height);
  // The narrower of the two sides, as on the smallest screen, and negative if the letters stick
  // out. On 2560 by 1440 a gap of 12 pixels counts as 6, which is less than the 8 required.
  const float room = std::min(ink->XMin() - rect.XMin(), rect.XMax() - ink->XMax()) * scale;
  return room >= BesideCaption ? std::nullopt : Complaint("reaches its button's ends: " + Quoted(text));
}

/// Texts of one name in the rows of a list, which have different sizes.
Complaint UnevenRows(const engine::Transform& rows) {
  // The first text of each name and nominal size sets the measure for those in later rows. The
  // size is a part of the key, so texts that are meant to differ aren't compared.
  std::map<std::pair<std::string, int>, engine::Text*> first;
  for (const auto& row : rows.Children()) {
    for (auto* text : row->GetAllInChildren<engine::Text>()) {
      if (!ScreenReading::IsDrawn(*text) || text->Mesh().Indices().empty() || !text->BestFit()) {
        continue;
      }
      // A reference into the map: the first text fills its own slot and is then compared with
      // itself, which finds no difference.
      engine::Text*& other = first[{text->Object().Name(), text->FontSize()}];
      other = other ? other : text;
      const int size = text->CachedTextGenerator().FontSizeUsedForBestFit();
      if (const int usual = other->CachedTextGenerator().FontSizeUsedForBestFit(); usual != size) {
        return Format("has letters of {0} and of {1}: {2}, {3}", usual, size, Quoted(*other), Quoted(*text));
      }
    }
  }
  return std::nullopt;
}

Complaint MissingPicture(engine::Image& image) {
  const engine::Sprite* sprite = image.GetSprite().get();
  const auto* reference = image.Get<SpriteReference>();
  const std::string wanted = reference ? reference->wantedName : "";
  // Either name will do: that of the sprite shown or the one that the reference gives for it.
  const bool hasArrived =
      sprite && (sprite->Name() == wanted || (reference && reference->SpriteName() == wanted));
  // Without a reference nothing is wanted, and only the checks below apply.
  if (!wanted.empty() && !hasArrived) {
    return "lacks " + wanted;
  }
  if (sprite && sprite->Name().starts_with(MissingSprite)) {
    return "shows the sprite for missing ones";
  }
  if (!sprite && image.GetColor() == engine::Color()) {
    return "is a white box without a sprite";
  }
  return std::nullopt;
}

/// A text or a picture, as opposed to a frame or a plain area.
bool SaysSomething(const engine::Graphic& graphic) {
  if (const auto* text = dynamic_cast<const engine::Text*>(&graphic)) {
    return !text->GetText().empty();
  }
  const auto* image = dynamic_cast<const engine::Image*>(&graphic);
  // A graphic that is neither text nor image is given the benefit of the doubt. An image speaks
  // only through a sprite without borders, as one with borders is a frame.
  return image == nullptr || (image->GetSprite() && image->GetSprite()->GetBorder().IsEmpty());
}

/// `drawn`: the window's graphics in the order of their drawing.
Complaint BlankButton(engine::Selectable& button, const std::vector<engine::Graphic*>& drawn) {
  const auto isOwn = [&button](const engine::Graphic* graphic) {
    return graphic->Place().IsChildOf(button.Place());
  };
  const auto face = std::ranges::find_if(drawn, isOwn);
  const engine::Rect rect = ScreenReading::RectOnScreen(button.Object());
  // Something taller than nine tenths of the screen is taken for a backdrop that is tapped, not
  // for a button that needs a caption.
  const bool isBackdrop = rect.height > ScreenReading::WholeScreen().height * 0.9f;
  if (face == drawn.end() || isBackdrop) {
    return std::nullopt;
  }
  // The search starts at the button's first own graphic, since what is drawn earlier lies beneath
  // it. A caption needn't be a child of the button: it also counts if its middle lies within the
  // button's area.
  const bool isMarked = std::any_of(face, drawn.end(), [&](const engine::Graphic* graphic) {
    return SaysSomething(*graphic) &&
           (isOwn(graphic) || rect.Contains(ScreenReading::RectOnScreen(graphic->Object()).Center()));
  });
  return isMarked ? std::nullopt : Complaint("has neither a caption nor a picture");
}

Complaint OffScreen(const engine::SceneObject& control) {
  const engine::Rect rect = ScreenReading::RectOnScreen(control);
  const engine::Vector2 middle = rect.Center();
  // A quarter of the size to each side of the middle, but at most 20 pixels. For a control of 200
  // by 40 the core is 40 wide and 20 high. Its outer parts may lie beyond the edge without a
  // complaint.
  const engine::Vector2 core = glm::min(rect.Size() / 4.f, engine::Vector2(20));  // a finger needs this much
  const float beyond = Overhang(control, engine::Rect::MinMax(middle.x - core.x, middle.y - core.y,
                                                              middle.x + core.x, middle.y + core.y));
  if (beyond > 0) {
    // The height is given from the top, as in pictures.
    return Format("lies at {0},{1}, where no finger gets and no list scrolls", std::lround(middle.x),
                  std::lround(ScreenReading::WholeScreen().height - middle.y));
  }
  return std::nullopt;
}

}  // namespace

std::vector<WindowFault> InspectWindow(const UIMediator& window) {
  std::vector<WindowFault> faults;
  const auto note = [&](const char* kind, const engine::SceneObject& widget, const Complaint& complaint) {
    if (!complaint) {
      return;
    }
    const std::string path = ScreenReading::PathOf(widget);
    // Drops the first part of the path, as the fault names the window already. Without a slash
    // `find` gives npos, which plus 1 is 0, so the whole path stays.
    WindowFault fault{window.Property.UIName(), kind, path.substr(path.find('/') + 1) + ' ' + *complaint};
    // Rows of a list can give the same path and complaint; such a fault is noted once.
    if (std::ranges::find(faults, fault) == faults.end()) {
      faults.push_back(std::move(fault));
    }
  };

  std::vector<engine::Graphic*> drawn = window.Object().GetAllInChildren<engine::Graphic>();
  // Has to look at all texts before the next step, which removes those that aren't drawn from the
  // list.
  for (const engine::Text* text : window.Object().GetAllInChildren<engine::Text>()) {
    if (ScreenReading::IsDisplaced(*text) && !text->GetText().empty()) {
      note("cut", text->Object(), "is never drawn, since its object has a second graphic: " + Quoted(*text));
    }
  }
  // The order of the others is kept. FaintText and BlankButton depend on it to tell what lies
  // above what.
  std::erase_if(drawn, [](engine::Graphic* graphic) {
    return !ScreenReading::IsDrawn(*graphic) || graphic->Mesh().Indices().empty();
  });
  for (size_t i = 0; i < drawn.size(); ++i) {
    engine::Graphic* graphic = drawn[i];
    if (auto* image = dynamic_cast<engine::Image*>(graphic)) {
      note("sprite", image->Object(), MissingPicture(*image));
    } else if (auto* text = dynamic_cast<engine::Text*>(graphic)) {
      note("key", text->Object(), RawKey(*text));
      note("number", text->Object(), UnevenNumber(*text));
      note("cut", text->Object(), CutText(*text));
      note("small", text->Object(), SmallText(*text));
      note("tight", text->Object(), TightCaption(*text));
      // The graphics before index i are those drawn before this text.
      note("faint", text->Object(), FaintText(*text, std::span(drawn).first(i)));
    }
  }
  for (const ScrollingTable* table : window.Object().GetAllInChildren<ScrollingTable>()) {
    if (const engine::Transform* rows = table->Place().Find("TableViewBox/cellHome")) {
      note("uneven", table->Object(), UnevenRows(*rows));
    }
  }
  for (const PartList* list : window.Object().GetAllInChildren<PartList>()) {
    note("uneven", list->Object(), UnevenRows(list->Place()));
  }
  // Goes through all components, because something that handles clicks needn't be a Selectable.
  // `control` is null for those.
  for (engine::Component* part : window.Object().GetAllInChildren<engine::Component>()) {
    auto* control = dynamic_cast<engine::Selectable*>(part);
    const bool takesTaps = control || dynamic_cast<engine::IPointerClickHandler*>(part);
    if (!takesTaps || !part->IsEnabled() || !ScreenReading::IsWidget(part->Object()) ||
        !ScreenReading::IsDrawn(part->Object())) {
      continue;
    }
    note("offscreen", part->Object(), OffScreen(part->Object()));
    // Relies on buttons and toggles being Selectables, so that `control` is set here. Other things
    // that take taps may do without a caption.
    if (dynamic_cast<engine::Button*>(part) || dynamic_cast<engine::Toggle*>(part)) {
      note("caption", part->Object(), BlankButton(*control, drawn));
    }
  }
  return faults;
}
