// FieldCodec: how a setting of a component is read from a template and copied with its object. Other types
// join in by a specialisation beside their own declaration.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <tuple>
#include <type_traits>
#include <vector>

#include "base/json.h"
#include "base/ref.h"
#include "engine/assets/find_asset.h"
#include "engine/math/vector.h"
#include "engine/rect.h"
#include "engine/render/color.h"

namespace engine {

// Moves settings from JSON into components and from components into their copies, with the codec
// picked by the member's type at compile time. Records and lists hand each part to the codec of
// its own type, so settings can be nested. Read uses a TemplateReader to find objects and report
// problems. Copy uses a CopyMap, which must hold the pairs of the copied tree before references
// are copied, or these keep leading to the originals.
class SceneObject;

/// Where the originals of a copied tree went.
class CopyMap {
 public:
  struct Entry {
    const Tracked* from;
    Tracked* to;
  };

  void Add(const Tracked& from, Tracked& to) {
    // The place is kept in the original itself, so Find needs no search. An object added to a
    // second map may no longer be found in the first.
    from.listPlace = static_cast<uint32_t>(_copies.size());
    _copies.push_back({&from, &to});
  }
  Tracked* Find(const Tracked* from) const {
    // The place may be left from another map, so the entry must also name this object. With three
    // pairs, an outsider with place 1 meets another original there and gets null; place 7 is out
    // of range.
    const bool isKnown =
        from != nullptr && from->listPlace < _copies.size() && _copies[from->listPlace].from == from;
    return isKnown ? _copies[from->listPlace].to : nullptr;
  }

 private:
  std::vector<Entry> _copies;
};

/// What a setting may ask while its template is read.
class TemplateReader {
 public:
  virtual ~TemplateReader() = default;
  /// An object of the template by its path from the component's own object; "/" at the start means the whole
  /// tree.
  virtual SceneObject* Find(std::string_view path) = 0;
  virtual void Warn(std::string_view problem) = 0;
};

template <class T>
struct FieldCodec;

/// One setting of a record. A record inside a component's setting lists its own:
///   struct KeyFrame {
///     float time;
///     std::shared_ptr<Sprite> sprite;
///     static constexpr auto Fields() { return std::tuple(RecordField("time", &KeyFrame::time), ...); }
///   };
template <class T, class M>
struct RecordField {
  std::string_view name;
  M T::*member;

  constexpr RecordField(std::string_view name, M T::*member) : name(name), member(member) {}
  void Read(const Json& json, T& record, TemplateReader& reader) const {
    // A setting that the template leaves out keeps the value that the record had.
    if (const Json* value = json.Find(name)) {
      FieldCodec<M>::Read(*value, record.*member, reader);
    }
  }
  void Copy(const T& from, T& to, const CopyMap& map) const {
    FieldCodec<M>::Copy(from.*member, to.*member, map);
  }
};

template <class T>
concept Record = requires {
  T::Fields();
};

template <class T>
struct FieldCodec {
  static void Read(const Json& json, T& value, TemplateReader& reader) {
    if constexpr (Record<T>) {
      std::apply([&](const auto&... fields) { (fields.Read(json, value, reader), ...); }, T::Fields());
    } else if constexpr (std::is_same_v<T, bool>) {
      value = json.AsBool(value);
    } else if constexpr (std::is_enum_v<T>) {
      value = static_cast<T>(json.AsLong(static_cast<int64_t>(value)));
    } else if constexpr (std::is_integral_v<T>) {
      value = static_cast<T>(json.AsLong(static_cast<int64_t>(value)));
    } else if constexpr (std::is_floating_point_v<T>) {
      value = static_cast<T>(json.AsDouble(value));
    } else if constexpr (std::is_same_v<T, std::string>) {
      value = json.AsText(value);
    } else if constexpr (std::is_same_v<T, Json>) {
      value = json;
    } else {
      // The condition depends on T, so it fails only when a type with no case here is really used.
      static_assert(sizeof(T) == 0, "this type needs a FieldCodec of its own");
    }
    (void)reader;
  }
  static void Copy(const T& from, T& to, const CopyMap& map) {
    if constexpr (Record<T>) {
      std::apply([&](const auto&... fields) { (fields.Copy(from, to, map), ...); }, T::Fields());
    } else {
      to = from;
    }
    (void)map;
  }
};

/// "#RRGGBB" or "#RRGGBBAA".
template <>
struct FieldCodec<Color> {
  static void Read(const Json& json, Color& value, TemplateReader& reader);
  static void Copy(const Color& from, Color& to, const CopyMap&) { to = from; }
};

template <>
struct FieldCodec<Rect> {
  static void Read(const Json& json, Rect& value, TemplateReader&) {
    value = {static_cast<float>(json[0].AsDouble()), static_cast<float>(json[1].AsDouble()),
             static_cast<float>(json[2].AsDouble()), static_cast<float>(json[3].AsDouble())};
  }
  static void Copy(const Rect& from, Rect& to, const CopyMap&) { to = from; }
};

template <glm::length_t N>
struct FieldCodec<glm::vec<N, float>> {
  static void Read(const Json& json, glm::vec<N, float>& value, TemplateReader&) {
    for (glm::length_t i = 0; i < N; ++i) {
      value[i] = static_cast<float>(json[static_cast<size_t>(i)].AsDouble(value[i]));
    }
  }
  static void Copy(const glm::vec<N, float>& from, glm::vec<N, float>& to, const CopyMap&) { to = from; }
};

/// References inside the copied tree lead to the copies, all others stay.
template <class T>
struct FieldCodec<Ref<T>> {
  static void Read(const Json& json, Ref<T>& value, TemplateReader& reader);
  static void Copy(const Ref<T>& from, Ref<T>& to, const CopyMap& map) {
    // T may be an interface, so one cast leads over to Tracked for the lookup and another back to
    // T. A button that refers to a label in its own tree gets the copied label; one that refers to
    // an object outside keeps it.
    Tracked* copy = from ? map.Find(dynamic_cast<const Tracked*>(from.Get())) : nullptr;
    to = copy ? Ref<T>(dynamic_cast<T*>(copy)) : from;
  }
};

/// Assets are named.
template <class T>
struct FieldCodec<std::shared_ptr<T>> {
  static void Read(const Json& json, std::shared_ptr<T>& value, TemplateReader& reader) {
    const std::string name = json.AsText();
    // An empty name clears the setting without a warning; a name that finds nothing clears it too,
    // but is reported.
    value = name.empty() ? nullptr : FindAsset<T>(name);
    if (!value && !name.empty()) {
      reader.Warn("there is no asset \"" + name + "\" of this kind");
    }
  }
  static void Copy(const std::shared_ptr<T>& from, std::shared_ptr<T>& to, const CopyMap&) { to = from; }
};

template <class T>
struct FieldCodec<std::vector<T>> {
  static void Read(const Json& json, std::vector<T>& value, TemplateReader& reader) {
    // The list is replaced, not merged: each element starts from T(), so what a record leaves out
    // gets its default and not the old element's value.
    value.assign(json.Size(), T());
    for (size_t i = 0; i < value.size(); ++i) {
      FieldCodec<T>::Read(json[i], value[i], reader);
    }
  }
  static void Copy(const std::vector<T>& from, std::vector<T>& to, const CopyMap& map) {
    // Sized first, then filled through the element's codec; plain assignment of the list would
    // leave references in it at the originals.
    to.assign(from.size(), T());
    for (size_t i = 0; i < from.size(); ++i) {
      FieldCodec<T>::Copy(from[i], to[i], map);
    }
  }
};

}  // namespace engine

#include "engine/scene/scene_object.h"

namespace engine {

// Defined down here since it needs the whole SceneObject, which the top only declares. An empty
// path clears the reference silently; an object without the wanted component gives null and a
// warning.
template <class T>
void FieldCodec<Ref<T>>::Read(const Json& json, Ref<T>& value, TemplateReader& reader) {
  const std::string path = json.AsText();
  SceneObject* object = path.empty() ? nullptr : reader.Find(path);
  if constexpr (std::is_same_v<T, SceneObject>) {
    value = object;
  } else {
    value = object ? object->template Get<T>() : nullptr;
  }
  if (!value && !path.empty()) {
    reader.Warn("\"" + path + "\" leads to nothing of this kind");
  }
}

}  // namespace engine
