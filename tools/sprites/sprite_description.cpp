// From descriptions to pictures.
#include "sprite_description.h"

#include <fstream>
#include <stdexcept>

#include "base/unicode.h"
#include "engine/text/rich_text.h"
#include "painter.h"

using engine::Rect;
using engine::Texture;

namespace {

float Number(const Json& value, float otherwise = 0) {
  return static_cast<float>(value.AsDouble(otherwise));
}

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
    ReadShape(json, layer);
    layer.radius = Number(json["radius"]);
    layer.stroke = Number(json["stroke"]);
    layer.soft = std::max(Number(json["soft"], 1), 0.01f);
    layer.alpha = Number(json["alpha"], 1);
    layer.angle = Number(json["angle"]);
    layer.flips = json["flip"].AsBool();
    layer.isRadial = json["radial"].AsBool();
    layer.isInside = json["inside"].AsBool();
    const Json& fill = json["fill"];
    for (const Json& color : fill.IsArray() ? fill.Items() : std::span(&fill, fill.IsNull() ? 0 : 1)) {
      layer.fill.push_back(ReadColor(color.AsText()));
    }
    if (json.Has("tint")) {
      layer.tint = ReadColor(json["tint"].AsText());
    }
    return layer;
  }

 private:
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
      for (int i = 0; i + 1 < static_cast<int>(points.Size()); i += 2) {
        layer.points.emplace_back(Number(points[i]), Number(points[i + 1]));
      }
    }
    if (json.Has("noise")) {
      layer.shape = Layer::Shape::Noise;
      layer.grain = Number(json["noise"], 8);
    }
    if (json.Has("picture")) {
      layer.shape = Layer::Shape::Picture;
      layer.picture = _pictures.Get(FillIn(json["picture"].AsText()));
    }
  }

  /// What a sprite says for a "$name" of its style.
  std::string FillIn(std::string text) const {
    if (text.starts_with('$')) {
      const Json* value = _sprite.Find(text.substr(1));
      if (value == nullptr) {
        throw std::runtime_error("nothing is given for " + text);
      }
      return value->AsText();
    }
    return text;
  }

  engine::Color ReadColor(std::string text) const {
    text = FillIn(std::move(text));
    std::string alpha;
    if (const size_t slash = text.find('/'); slash != std::string::npos) {  // "gold/0.5": half transparent
      alpha = text.substr(slash + 1);
      text.resize(slash);
    }
    const std::string named = _file["colors"][text].AsText(text);
    engine::Color32 color;
    if (!engine::ReadColor(ToUtf16(named), color)) {
      throw std::runtime_error("\"" + text + "\" is no colour");
    }
    const engine::Color result = color;
    return alpha.empty() ? result : result.WithAlpha(result.a * std::stof(alpha));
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
    if (layer.IsText()) {
      AddStyle(file, layer.AsText(), layers);
    } else {
      layers.push_back(&layer);
    }
  }
}

DrawnSprite DrawSprite(const std::string& name, const Json& file, const Json& written, Pictures& pictures) {
  const Json sprite = written.IsText()
                          ? Json::Object({{"layers", Json::Array({Json::Object({{"picture", written}})})}})
                          : written;
  const Json& size = sprite.Has("size") ? sprite["size"] : file["size"];
  const int width = size.IsArray() ? size[0].AsInt() : size.AsInt(128);
  const int height = size.IsArray() ? size[1].AsInt() : width;

  std::vector<const Json*> layers;
  if (sprite.Has("use")) {
    AddStyle(file, sprite["use"].AsText(), layers);
  }
  for (const Json& layer : sprite["layers"].Items()) {
    layers.push_back(&layer);
  }
  DrawnSprite drawn;
  drawn.name = name;
  drawn.picture = std::make_shared<Texture>(width, height);
  const SpriteReader reader(file, sprite, pictures, {width, height});
  for (const Json* layer : layers) {
    Paint(*drawn.picture, reader.Read(*layer));
  }
  for (const char* detail : {"border", "pivot", "pixelsPerUnit"}) {
    if (const Json* value = sprite.Has(detail) ? &sprite[detail] : file.Find(detail)) {
      drawn.details.Set(detail, *value);
    }
  }
  return drawn;
}

}  // namespace

std::shared_ptr<Texture> Pictures::Get(const std::string& name) {
  std::shared_ptr<Texture>& picture = _pictures[name];
  if (!picture) {
    std::ifstream file(_folder / (name + ".webp"), std::ios::binary);
    const std::string bytes(std::istreambuf_iterator<char>(file), {});
    picture = Texture::Decode({reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()}, name);
    if (!picture) {
      throw std::runtime_error("there is no picture \"" + name + "\"");
    }
  }
  return picture;
}

std::vector<DrawnSprite> DrawSprites(const Json& description, Pictures& pictures) {
  std::vector<DrawnSprite> drawn;
  for (const Json::Member& member : description["sprites"].Members()) {
    const std::string name(member.Key());
    try {
      drawn.push_back(DrawSprite(name, description, member.value, pictures));
    } catch (const std::exception& problem) {
      throw std::runtime_error(name + ": " + problem.what());
    }
  }
  return drawn;
}
