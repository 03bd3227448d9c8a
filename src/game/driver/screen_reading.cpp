// Places, texts and names of objects as they are in this frame.
#include "game/driver/screen_reading.h"

#include <algorithm>

#include "base/unicode.h"
#include "engine/camera/camera.h"
#include "engine/screen.h"
#include "engine/text/rich_text.h"
#include "engine/ui/widgets.h"
#include "framework/ui/ui_manager.h"

namespace ScreenReading {
namespace {

// What is fainter than this counts as unseen, for whole objects as for single graphics.
constexpr float LeastSeenAlpha = 0.05f;
constexpr char16_t NoBreakSpace = 0xA0;
constexpr char16_t LeftToRight = 0x200E;
constexpr char16_t RightToLeft = 0x200F;

std::string LineOf(const engine::SceneObject& object) {
  std::string line = NameOf(object);
  if (const auto* text = object.Get<engine::Text>()) {
    std::string shown = PlainText(*text);
    // Each object has to stay on one line of the tree, whatever its text holds.
    std::ranges::replace(shown, '\n', ' ');
    line += " \"" + shown + '"';
  }
  if (const auto* image = object.Get<engine::Image>(); image && image->GetSprite()) {
    line += " <" + image->GetSprite()->Name() + '>';
  }
  if (const auto* control = object.Get<engine::Selectable>()) {
    line += Format(" ({0}{1})", control->Type().Name(),
                   control->IsEnabled() && control->IsInteractable() ? "" : ", disabled");
  }
  return line;
}

std::string PlaceOf(const engine::SceneObject& object) {
  // Others have no rectangle or no canvas, and RectOnScreen would follow a null pointer.
  if (!IsWidget(object)) {
    return "";
  }
  const engine::Rect rect = RectOnScreen(object);
  // The screen's y grows upwards from the lower edge, while "tap X Y" counts from the upper left
  // corner. On a screen 1080 high, a top edge at 1000 is printed as 80.
  return Format(" at {0},{1} {2}x{3}", std::lround(rect.x), std::lround(WholeScreen().height - rect.YMax()),
                std::lround(rect.width), std::lround(rect.height));
}

std::pair<long, long> CornerOf(const std::shared_ptr<engine::SceneObject>& object) {
  if (!IsWidget(*object)) {
    return {};
  }
  const engine::Rect rect = RectOnScreen(*object);
  // A sort key in reading order. The negated top edge puts higher objects first, -900 before -700,
  // and the left edge decides within a row. Rounding keeps fractions of a pixel from splitting a
  // row.
  return {-std::lround(rect.YMax()), std::lround(rect.x)};
}

void AppendTree(const engine::SceneObject& object, size_t depth, bool hasPlaces, std::string& tree) {
  // Ends the whole branch, since nothing below an inactive object is active in the hierarchy.
  if (!object.ActiveInHierarchy()) {
    return;
  }
  tree.append(depth * 2, ' ').append(LineOf(object)).append(hasPlaces ? PlaceOf(object) : "").append("\n");
  auto children = object.Place().Children();
  if (!hasPlaces) {
    // Without places the order has to tell where things are. Objects with the same corner keep
    // their order in the scene.
    std::ranges::stable_sort(children, {}, &CornerOf);
  }
  for (const auto& child : children) {
    AppendTree(*child, depth + 1, hasPlaces, tree);
  }
}

}  // namespace

engine::Rect WholeScreen() {
  return {0, 0, static_cast<float>(engine::Screen::Width()), static_cast<float>(engine::Screen::Height())};
}

bool IsWidget(const engine::SceneObject& object) {
  return engine::RectOf(object) != nullptr && engine::Canvas::Around(object) != nullptr;
}

// For widgets only: the canvas and the rectangle are used without a test, so IsWidget must hold.
// The result is the upright box around the four corners, so a turned square of 100 pixels can come
// out about 141 wide.
engine::Rect RectOnScreen(const engine::SceneObject& widget) {
  const engine::Canvas& canvas = *engine::Canvas::Around(widget);
  // Starts with the extremes the wrong way round, so that the first corner replaces both.
  engine::Vector2 low(std::numeric_limits<float>::max());
  engine::Vector2 high = -low;
  for (const engine::Vector3& corner : engine::RectOf(widget)->WorldCorners()) {
    low = glm::min(low, canvas.WorldToScreen(corner));
    high = glm::max(high, canvas.WorldToScreen(corner));
  }
  return engine::Rect::MinMax(low.x, low.y, high.x, high.y);
}

engine::Rect ClipOf(const engine::SceneObject& widget) {
  engine::Rect clip = WholeScreen();
  // Begins at the parent, because a mask cuts what is below it and not its own object. Nested
  // masks narrow each other: 0 to 100 and 50 to 200 leave 50 to 100.
  for (const auto* around = widget.Place().Parent(); around != nullptr; around = around->Parent()) {
    if (const auto* mask = around->Get<engine::Mask>(); mask && mask->IsEnabled()) {
      clip = clip.Intersection(RectOnScreen(around->Object()));
    }
  }
  return clip;
}

bool IsDrawn(const engine::SceneObject& object) {
  if (!object.ActiveInHierarchy()) {
    return false;
  }
  float alpha = 1;
  for (const engine::Transform* place = &object.Place(); place != nullptr; place = place->Parent()) {
    const auto* group = place->Get<engine::CanvasGroup>();
    // The groups multiply up to the root: two of 0.2 make 0.04, which is below LeastSeenAlpha
    // although neither is alone.
    alpha *= group && group->IsEnabled() ? group->alpha : 1;
  }
  const engine::Canvas* canvas = engine::Canvas::Around(object);
  const engine::Camera* camera = canvas ? canvas->Root().camera.Get() : nullptr;
  const engine::Vector3 scale = object.Place().LossyScale();
  // A camera draws a layer if the bit with that number is set, bit 5 for layer 5. Without a camera
  // this test falls away.
  return alpha >= LeastSeenAlpha && scale.x != 0 && scale.y != 0 &&
         (camera == nullptr || (camera->layers >> object.Layer() & 1) != 0);
}

// Of several graphics on one object, the last enabled one displaces the others. IsEnabled has to
// be asked before last is followed: if this graphic is enabled, the search has found one.
bool IsDisplaced(const engine::Graphic& graphic) {
  const auto all = graphic.Object().GetAll<engine::Graphic>();
  const auto last =
      std::find_if(all.rbegin(), all.rend(), [](const auto* other) { return other->IsEnabled(); });
  return graphic.IsEnabled() && *last != &graphic;
}

bool IsDrawn(const engine::Graphic& graphic) {
  const auto* mask = graphic.Get<engine::Mask>();
  return graphic.IsEnabled() && graphic.GetColor().a >= LeastSeenAlpha && (!mask || mask->showMaskGraphic) &&
         !IsDisplaced(graphic) && IsDrawn(graphic.Object());
}

// An empty answer means that nothing here hides the object. The tests go from the object itself to
// the screen and then to the masks, and a partial overlap is enough to count as seen.
std::string WhyUnseen(const engine::SceneObject& object) {
  if (!IsDrawn(object)) {
    return "is hidden";
  }
  if (!IsWidget(object)) {
    return "";
  }
  const engine::Rect rect = RectOnScreen(object);
  if (!rect.Overlaps(WholeScreen())) {
    return "is off the screen";
  }
  return rect.Overlaps(ClipOf(object)) ? "" : "is cut off by a mask";
}

std::string PlainText(const engine::Text& text) {
  const std::u16string whole = ToUtf16(text.GetText());
  const auto characters = engine::ReadRichText(whole, {}, text.SupportsRichText());
  std::u16string plain;
  for (size_t i = 0; i < whole.size(); ++i) {
    // The second half of a surrogate pair is kept without a look at characters. U+1F600 is D83D
    // DE00, and without DE00 ToUtf8 would get half a character.
    const bool endsPair = whole[i] >= 0xDC00 && whole[i] <= 0xDFFF;
    const bool isSeen = whole[i] != LeftToRight && whole[i] != RightToLeft;
    // Drops the units for which the rich text has no character or a square instead, and the
    // direction marks. A no-break space becomes a plain blank, so that a pattern typed with blanks
    // can match.
    if (endsPair || (isSeen && characters[i].character != 0 && characters[i].squareWidth == 0)) {
      plain += whole[i] == NoBreakSpace ? u' ' : whole[i];
    }
  }
  return ToUtf8(plain);
}

std::vector<std::string> TextsOf(const engine::SceneObject& object) {
  std::vector<std::string> texts;
  for (const engine::Text* text : object.GetAllInChildren<engine::Text>()) {
    if (std::string plain = PlainText(*text); !plain.empty() && IsDrawn(*text)) {
      texts.push_back(std::move(plain));
    }
  }
  return texts;
}

// Without a star the whole text has to be equal; a part of it is not enough.
bool Matches(std::string_view pattern, std::string_view text) {
  const size_t star = pattern.find('*');
  if (star == std::string_view::npos) {
    return pattern == text;
  }
  if (!text.starts_with(pattern.substr(0, star))) {
    return false;
  }
  for (size_t rest = star; rest <= text.size(); ++rest) {
    if (Matches(pattern.substr(star + 1), text.substr(rest))) {
      return true;
    }
  }
  return false;
}

std::vector<UIMediator*> OpenWindows() {
  std::vector<UIMediator*> windows;
  if (const auto root = UIManager::Instance().UIRoot()) {
    for (const auto& layer : root->Place().Children()) {
      for (const auto& child : layer->Place().Children()) {
        auto* window = child->Get<UIMediator>();
        // An object may still be in the scene while the manager no longer has it, or has another,
        // under its id; such a window is not open.
        if (window != nullptr && UIManager::Instance().GetUIMediator(window->RuntimeId) == window) {
          windows.push_back(window);
        }
      }
    }
  }
  return windows;
}

const std::string& NameOf(const engine::SceneObject& object) {
  const auto* window = object.Get<UIMediator>();
  return window && !window->Property.UIName().empty() ? window->Property.UIName() : object.Name();
}

std::string PathOf(const engine::SceneObject& object) {
  std::string path = NameOf(object);
  const engine::Transform* place = &object.Place();
  // Climbs until it has reached a window, which is still looked at itself, or the root. An object
  // that is a window gets its bare name.
  while (place->Get<UIMediator>() == nullptr && (place = place->Parent()) != nullptr) {
    // Plain containers are left out to keep paths short. For an object without a rectangle, every
    // ancestor on the way is named.
    if (place->Get<AttributeHelper>() || place->Get<engine::Selectable>() || !engine::RectOf(object)) {
      path = NameOf(place->Object()) + '/' + path;
    }
  }
  return path;
}

std::string TreeOf(const engine::SceneObject& object) {
  std::string tree;
  AppendTree(object, 0, true, tree);
  return tree;
}

std::string LookOf(const engine::SceneObject& object) {
  std::string tree;
  // Free of pixel numbers, so a small shift that leaves the order alone gives the same text.
  AppendTree(object, 0, false, tree);
  return tree;
}

std::string DescribeScreen() {
  using enum UIMediatorType;
  // With a dialog, popup or system message open, the HUD and scene windows count as behind it and
  // are listed by name instead of as trees.
  const bool isHudBehind = UIManager::Instance().HasOpenUIMediator(Dialog | Popup | SystemMsg);
  std::string behind;
  std::string trees;
  for (const UIMediator* window : OpenWindows()) {
    const engine::SceneObject& object = window->Object();
    if (!IsDrawn(object) || (isHudBehind && IsInMask(window->Property.Type(), Hud | SceneUI))) {
      behind += ' ' + NameOf(object);
    } else {
      trees += TreeOf(object);
    }
  }
  return behind.empty() ? trees : "Open, but behind or hidden:" + behind + '\n' + trees;
}

}  // namespace ScreenReading
