// From descriptions to pictures.
#include "sprite_description.h"

#include <charconv>
#include <map>
#include <optional>
#include <stdexcept>

#include "emoji_font.h"
#include "letter_font.h"
#include "painter.h"

using engine::Rect;

namespace {

// Draws the sprites of a description and returns them with their names and details. DrawSprites
// goes through the entries, DrawPicture gathers the layers of one, those of its style first, and
// SpriteReader turns each into a Layer that Paint puts onto the canvas at once. One Pictures
// object serves the whole run. Layers only point to its pictures, and the lists of layers point
// into the JSON, so both must outlive the drawing.
float Number(const Json& value, float otherwise = 0) {
  return static_cast<float>(value.AsDouble(otherwise));
}

/// Reads "#RGB", "#RGBA", "#RRGGBB" and "#RRGGBBAA".
std::optional<engine::Color> ParseColor(std::string_view text) {
  if (!text.starts_with('#')) {
    return std::nullopt;
  }
  std::string digits;
  // Short forms double their digits; the 5 includes the #. "#F80" becomes FF8800, and FF is added
  // below for full alpha.
  for (const char digit : text.substr(1)) {
    digits.append(text.size() <= 5 ? 2 : 1, digit);
  }
  if (digits.size() == 6) {
    digits += "FF";
  }
  uint32_t value = 0;
  const char* end = digits.data() + digits.size();
  // from_chars stops at the first wrong digit, so only eight digits that are read to the end pass.
  if (digits.size() != 8 || std::from_chars(digits.data(), end, value, 16).ptr != end) {
    return std::nullopt;
  }
  const auto byte = [value](int shift) { return static_cast<uint8_t>(value >> shift); };
  return engine::Color32{byte(24), byte(16), byte(8), byte(0)};
}

/// The files, characters and letters that sprites are made from. Pictures are read once.
class Pictures {
 public:
  explicit Pictures(const Json& files) : _files(files) {}

  const Picture& Get(const std::string& name) {
    const auto known = _pictures.find(name);
    // A std::map doesn't move its entries, so the reference stays valid while more pictures are
    // added.
    return known != _pictures.end() ? known->second : _pictures.emplace(name, Read(name)).first->second;
  }

  std::vector<std::vector<glm::vec2>> Letters(const std::string& text, const Rect& box) {
    return _letters.Draw(text, box);
  }

 private:
  Picture Read(const std::string& name) {
    if (const Json* file = _files.Find(name)) {
      return Picture::Read(file->AsText());
    }
    // A name of plain ASCII is taken for a missing file rather than a character to draw; an empty
    // name ends here too.
    if (std::ranges::all_of(name, [](unsigned char byte) { return byte < 0x80; })) {
      throw std::runtime_error("there is no picture \"" + name + "\"");
    }
    return _font.Draw(name);
  }

  const Json& _files;
  EmojiFont _font{EMOJI_FONT};
  LetterFont _letters{LETTER_FONT};
  std::map<std::string, Picture> _pictures;
};

/// The layers of one sprite, with the colours and styles of its file.
class SpriteReader {
 public:
  SpriteReader(const Json& file, const Json& sprite, Pictures& pictures, glm::vec2 size)
      : _file(file), _sprite(sprite), _pictures(pictures), _size(size) {}

  Layer Read(const Json& json) const {
    Layer layer;
    layer.box = {0, 0, _size.x, _size.y};
    if (const Json& inset = json["inset"]; inset.IsArray()) {
      layer.box = Rect::MinMax(Number(inset[0]), Number(inset[1]), _size.x - Number(inset[2]),
                               _size.y - Number(inset[3]));
    } else if (inset.IsNumber()) {
      const float all = Number(inset);
      layer.box = Rect::MinMax(all, all, _size.x - all, _size.y - all);
    }
    // Must follow the inset, because a text, or an ellipse without numbers of its own, uses the
    // box as it is by then. A "box" replaces the inset.
    ReadShape(json, layer);
    layer.radius = Number(json["radius"]);
    layer.stroke = Number(json["stroke"]);
    // Coverage fades over this width, which mustn't be 0 there.
    layer.soft = std::max(Number(json["soft"], 1), 0.01f);
    layer.alpha = Number(json["alpha"], 1);
    layer.angle = Number(json["angle"]);
    layer.flips = json["flip"].AsBool();
    layer.isRadial = json["radial"].AsBool();
    layer.isInside = json["inside"].AsBool();
    const Json& fill = json["fill"];
    // A single colour is read as a list of one, and a missing one as an empty list, for which
    // FillAt gives white.
    for (const Json& color : fill.IsArray() ? fill.Items() : std::span(&fill, fill.IsNull() ? 0 : 1)) {
      layer.fill.push_back(ReadColor(color.AsText()));
    }
    if (json.Has("tint")) {
      layer.tint = ReadColor(json["tint"].AsText());
    }
    return layer;
  }

 private:
  // The keys are tried in this order and the last one present sets the shape: a layer with
  // "ellipse" and "text" draws the text, in the ellipse's box.
  void ReadShape(const Json& json, Layer& layer) const {
    const auto boxOf = [](const Json& box) {
      return Rect{Number(box[0]), Number(box[1]), Number(box[2]), Number(box[3])};
    };
    if (const Json& box = json["box"]; box.IsArray()) {
      layer.box = boxOf(box);
    }
    if (const Json& ellipse = json["ellipse"]; !ellipse.IsNull()) {
      layer.shape = Layer::Shape::Ellipse;
      layer.box = ellipse.IsArray() ? boxOf(ellipse) : layer.box;
    }
    if (const Json& points = json["polygon"]; points.IsArray()) {
      layer.shape = Layer::Shape::Polygon;
      std::vector<glm::vec2>& outline = layer.outlines.emplace_back();
      // Numbers go in pairs of x and y; an odd one at the end is left out.
      for (int i = 0; i + 1 < static_cast<int>(points.Size()); i += 2) {
        outline.emplace_back(Number(points[i]), Number(points[i + 1]));
      }
    }
    if (json.Has("text")) {
      layer.shape = Layer::Shape::Polygon;
      layer.outlines = _pictures.Letters(FillIn(json["text"].AsText()), layer.box);
    }
    if (json.Has("noise")) {
      layer.shape = Layer::Shape::Noise;
      layer.grain = Number(json["noise"], 8);
    }
    if (json.Has("picture")) {
      layer.shape = Layer::Shape::Picture;
      layer.picture = &_pictures.Get(FillIn(json["picture"].AsText()));
    }
  }

  /// What a sprite says for a "$name" of its style.
  std::string FillIn(std::string text) const {
    if (text.starts_with('$')) {
      const Json* value = _sprite.Find(text.substr(1));
      if (value == nullptr) {
        throw std::runtime_error("nothing is given for " + text);
      }
      // Returned as it is: a value that itself begins with $ isn't filled in again.
      return value->AsText();
    }
    return text;
  }

  engine::Color ReadColor(std::string text) const {
    // Filled in before the slash is looked for, so that a sprite can give "gold/0.5" for "$light".
    text = FillIn(std::move(text));
    std::string alpha;
    if (const size_t slash = text.find('/'); slash != std::string::npos) {  // "gold/0.5": half transparent
      alpha = text.substr(slash + 1);
      text.resize(slash);
    }
    // A text that isn't among the named colours stands for itself, which lets "#F2B544" through.
    const std::optional<engine::Color> color = ParseColor(_file["colors"][text].AsText(text));
    if (!color) {
      throw std::runtime_error("\"" + text + "\" is no colour");
    }
    return alpha.empty() ? *color : color->WithAlpha(color->a * std::stof(alpha));
  }

  const Json& _file;
  const Json& _sprite;
  Pictures& _pictures;
  glm::vec2 _size;
};

/// Layers that a style has, or another style that it begins with.
void AddStyle(const Json& file, const std::string& name, std::vector<const Json*>& layers) {
  const Json* style = file["styles"].Find(name);
  if (style == nullptr) {
    throw std::runtime_error("there is no style \"" + name + "\"");
  }
  for (const Json& layer : style->Items()) {
    // The other style's layers come in at this very place, so a style that begins with a name
    // paints its own layers over those.
    if (layer.IsText()) {
      AddStyle(file, layer.AsText(), layers);
    } else {
      layers.push_back(&layer);
    }
  }
}

Picture DrawPicture(const Json& file, const Json& sprite, Pictures& pictures) {
  const Json& size = sprite["size"];
  // One number makes a square, and without a size it is 128 wide and high.
  const int width = size.IsArray() ? size[0].AsInt() : size.AsInt(128);
  const int height = size.IsArray() ? size[1].AsInt() : width;
  if (width <= 0 || height <= 0) {
    throw std::runtime_error("its size is empty");
  }
  std::vector<const Json*> layers;
  if (sprite.Has("use")) {
    AddStyle(file, sprite["use"].AsText(), layers);
  }
  for (const Json& layer : sprite["layers"].Items()) {
    layers.push_back(&layer);
  }
  Picture picture(width, height);
  const SpriteReader reader(file, sprite, pictures, {width, height});
  for (const Json* layer : layers) {
    // The order matters: a layer with isInside shows only over what was painted before it.
    Paint(picture, reader.Read(*layer));
  }
  return picture;
}

Json DetailsOf(const Json& sprite) {
  Json details = Json::Object();
  for (const char* detail : {"border", "pivot", "pixelsPerUnit"}) {
    if (const Json* value = sprite.Find(detail)) {
      details.Set(detail, *value);
    }
  }
  return details;
}

}  // namespace

std::vector<DrawnSprite> DrawSprites(const Json& description) {
  Pictures pictures(description["pictures"]);
  std::map<std::string, std::shared_ptr<const Picture>> byDescription;
  std::vector<DrawnSprite> drawn;
  for (const Json::Member& member : description["sprites"].Members()) {
    const std::string name(member.Key());
    // The entry's JSON text is the key, so sprites with equal entries share one picture, whatever
    // their names. The pointer is empty the first time, which starts the drawing.
    std::shared_ptr<const Picture>& picture = byDescription[member.value.Write()];
    try {
      if (!picture) {
        picture = std::make_shared<Picture>(DrawPicture(description, member.value, pictures));
      }
    } catch (const std::exception& problem) {
      // Other exceptions, such as those of std::stof in ReadColor, become std::runtime_error here
      // as well, with the sprite's name in front.
      throw std::runtime_error(name + ": " + problem.what());
    }
    drawn.push_back({name, picture, DetailsOf(member.value)});
  }
  return drawn;
}
