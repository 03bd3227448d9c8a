// Names of all widgets, for headers that only refer to them.
#pragma once

namespace engine {

class Button;
class Canvas;
class CanvasGroup;
class ContentSizeFitter;
class Graphic;
class GridLayoutGroup;
class HorizontalLayoutGroup;
class Image;
class InputField;
class LayoutElement;
class LayoutGroup;
class Mask;
class RawImage;
class RectTransform;
class SceneObject;
class Scrollbar;
class ScrollView;
class Selectable;
class Slider;
class Text;
class Toggle;
class ToggleGroup;
class VerticalLayoutGroup;

}  // namespace engine
