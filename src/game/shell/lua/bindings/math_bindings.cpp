// For scripts: vectors, rotations, colours, shapes, curves and lists of numbers. All are values: what a
// script gets is a copy of its own.
#include <algorithm>
#include <glm/geometric.hpp>

#include "engine/animation/animation_clip.h"
#include "engine/math/shapes.h"
#include "engine/render/color.h"
#include "game/shell/lua/runtime/lua_binding.h"

namespace {

using engine::AnimationCurve;
using engine::Bounds;
using engine::Color;
using engine::Quaternion;
using engine::Ray;
using engine::Vector2;
using engine::Vector3;
using engine::Vector4;
using OptionalFloat = std::optional<float>;

/// An operand: a vector, or a number that stands for all of its parts.
template <class V>
V Operand(const LuaValue& value) {
  // A boxed V is used as it is. Anything else is converted to a number that fills every part: for
  // a Vector3, 2 becomes (2, 2, 2).
  const auto box = ObjectOf<LuaBox<V>>(value);
  return box ? box->value : V(lua_conversion::From<float>(value));
}

template <class T>
bool IsSameValue(const T& value, const LuaValue& other) {
  // The other operand is taken as a raw value, so that comparing with another type gives false and
  // needs no conversion. The comparison itself is exact, without tolerance for rounding.
  const auto box = ObjectOf<LuaBox<T>>(other);
  return box && box->value == value;
}

template <class V>
V Normalized(const V& vector) {
  // A vector of length 0 is returned unchanged, because normalizing it would divide by zero and
  // give NaN parts. (3, 4) becomes (0.6, 0.8).
  return glm::length(vector) > 0 ? glm::normalize(vector) : vector;
}

// Serves all three vector sizes, so whatever is bound here must compile for each of them.
// Functions for one size only are chained on where that size is bound.
template <class V>
LuaBinding VectorBinding(const std::string& name) {
  // New goes through Vector4 and drops the parts that V lacks: for Vector3, New(1, 2) gives (1, 2,
  // 0). __mul takes raw values because the number may stand on either side, and two vectors
  // multiply part by part: (1, 2) * (3, 4) is (3, 8). Lerp clamps its share, so 1.5 gives b. The
  // binding is kept in a local because the loop below adds to it.
  LuaBinding binding =
      LuaBinding::Of<V>(name)
          .Function("New",
                    [](OptionalFloat x, OptionalFloat y, OptionalFloat z, OptionalFloat w) {
                      return V(Vector4(x.value_or(0), y.value_or(0), z.value_or(0), w.value_or(0)));
                    })
          .Function("Dot", [](V a, V b) { return glm::dot(a, b); })
          .Function("Distance", [](V a, V b) { return glm::distance(a, b); })
          .Function("Lerp", [](V a, V b, float share) { return a + (b - a) * std::clamp(share, 0.0f, 1.0f); })
          .Function("__add", [](V a, V b) { return a + b; })
          .Function("__sub", [](V a, V b) { return a - b; })
          .Function("__unm", [](V a) { return -a; })
          .Function("__mul",
                    [](const LuaValue& a, const LuaValue& b) { return Operand<V>(a) * Operand<V>(b); })
          .Function("__div", [](V a, float b) { return a / b; })
          .Function("__eq", &IsSameValue<V>)
          .Property("magnitude", [](V self) { return glm::length(self); })
          .Property("normalized", &Normalized<V>);
  for (int i = 0; i < V::length(); ++i) {
    // The index is captured by value, since the lambdas are called long after the loop has ended.
    // Each part gets a one-letter property: a Vector2 has x and y and no z.
    binding.Property(
        std::string(1, "xyzw"[i]), [i](const V& self) { return self[i]; },
        [i](V& self, float value) { self[i] = value; });
  }
  return binding;
}

const LuaBinding vector2 = VectorBinding<Vector2>("Vector2");
// Cross and Angle are added here and not in VectorBinding because the cross product is defined for
// three parts only and Angle is bound for Vector3 alone.
const LuaBinding vector3 = VectorBinding<Vector3>("Vector3")
                               .Function("Cross", [](Vector3 a, Vector3 b) { return glm::cross(a, b); })
                               .Function("Angle", &engine::Angle);
const LuaBinding vector4 = VectorBinding<Vector4>("Vector4");

// There is no New: rotations come from Euler, LookRotation or other rotations. In a * b, b is
// applied first and then a. Turning a vector has its own function, Rotate, because __mul takes two
// quaternions. Slerp passes its share on unclamped, unlike Lerp of the vectors.
const LuaBinding quaternion =
    LuaBinding::Of<Quaternion>("Quaternion")
        .Function("Euler",
                  [](float x, float y, float z) {
                    return engine::Euler({x, y, z});
                  })
        .Function("LookRotation",
                  [](Vector3 direction, std::optional<Vector3> upwards) {
                    // Without an upwards direction, the engine's own up is used.
                    return engine::LookRotation(direction, upwards.value_or(engine::up));
                  })
        .Function("Inverse", [](Quaternion self) { return glm::inverse(self); })
        .Function("Slerp", [](Quaternion a, Quaternion b, float share) { return glm::slerp(a, b, share); })
        .Function("Rotate", [](Quaternion self, Vector3 vector) { return self * vector; })
        .Function("__mul", [](Quaternion a, Quaternion b) { return a * b; })
        .Function("__eq", &IsSameValue<Quaternion>)
        .Property("eulerAngles", &engine::EulerAngles);

// Alpha may be left out of New and is then 1. In a product the colour comes first and the number
// second, so a number on the left isn't accepted as it is for vectors.
const LuaBinding color =
    LuaBinding::Of<Color>("Color")
        .Function("New",
                  [](float r, float g, float b, OptionalFloat a) { return Color(r, g, b, a.value_or(1)); })
        .Function("Lerp", [](Color from, Color to, float share) { return engine::Lerp(from, to, share); })
        .Function("__add", [](Color a, Color b) { return a + b; })
        .Function("__sub", [](Color a, Color b) { return a - b; })
        .Function("__mul", [](Color a, float factor) { return a * factor; })
        .Function("__eq", &IsSameValue<Color>)
        .Field("r", &Color::r)
        .Field("g", &Color::g)
        .Field("b", &Color::b)
        .Field("a", &Color::a);

const LuaBinding bounds =
    LuaBinding::Of<Bounds>("Bounds")
        .Function("New",
                  [](Vector3 center, Vector3 size) {
                    // Scripts give the full size while Bounds stores half of it: a size of (2, 4,
                    // 6) is kept as extents (1, 2, 3).
                    return Bounds{center, size / 2.0f};
                  })
        .Function("Contains", &Bounds::Contains)
        .Function("Intersects", &Bounds::Intersects)
        .Function("IntersectRay", &Bounds::Raycast)
        .Function("Encapsulate", [](Bounds& self, Vector3 point) { self.Encapsulate(point); })
        .Field("center", &Bounds::center)
        .Field("extents", &Bounds::extents)
        .Property("min", &Bounds::Min)
        .Property("max", &Bounds::Max)
        .Property("size", &Bounds::Size);

// The flat counterpart of Ray. RayBinding relies on the names origin, direction and At, and on the
// order of the two members, since it fills them by position.
struct Ray2D {
  Vector2 origin;
  Vector2 direction;
  // The distance is a true length only while direction has length 1, as New leaves it. From (1, 0)
  // along (0, 1), a distance of 3 gives (1, 3).
  Vector2 At(float distance) const { return origin + direction * distance; }
};

template <class R, class V>
LuaBinding RayBinding(const std::string& name) {
  // The origin is bound as a field, but direction has only a getter, so a script can't replace the
  // normalized direction with one of another length.
  return LuaBinding::Of<R>(name)
      .Function("New",
                [](V origin, V direction) {
                  // A zero direction stays zero, and for Ray2D every distance then gives the
                  // origin.
                  return R{origin, Normalized(direction)};
                })
      .Function("GetPoint", &R::At)
      .Field("origin", &R::origin)
      .Property("direction", [](const R& self) { return self.direction; });
}

const LuaBinding ray = RayBinding<Ray, Vector3>("Ray");
const LuaBinding ray2D = RayBinding<Ray2D, Vector2>("Ray2D");

// What scripts handle in place of AnimationCurve::Key: one time and one plain number, where the
// curve's own key holds a sequence of values. AddKey turns the one into the other.
struct Keyframe {
  float time;
  float value;
};

const LuaBinding keyframe = LuaBinding::Of<Keyframe>("Keyframe")
                                .Function("New",
                                          [](float time, float value) {
                                            return Keyframe{time, value};
                                          })
                                .Field("time", &Keyframe::time)
                                .Field("value", &Keyframe::value);

// For scripts a curve has a single value at each time, so Evaluate returns only the first of what
// At gives. An empty curve yields 0, and At isn't called for it.
const LuaBinding curve =
    LuaBinding::Of<AnimationCurve>("AnimationCurve")
        .Function("New", [] { return AnimationCurve(); })
        .Function("AddKey",
                  [](AnimationCurve& self, Keyframe key) {
                    // Keeps the keys in order of time, which this search itself requires. A key
                    // with a time already present goes after the old one: with keys at 0, 1 and 2,
                    // a new one at 1 lands at place 2.
                    const auto place =
                        std::ranges::upper_bound(self.keys, key.time, {}, &AnimationCurve::Key::time);
                    self.keys.insert(place, {key.time, {key.value}});
                  })
        .Function("Evaluate", [](const AnimationCurve& self,
                                 float time) { return self.keys.empty() ? 0 : self.At(time).front(); })
        .Property("length", [](const AnimationCurve& self) { return self.keys.size(); });

/// Places count from 0, as in the client's own lists.
struct IntList {
  std::vector<int32_t> items;

  int64_t IndexOf(int32_t item) const {
    // Finds the first match only. The result is signed so that -1 can stand for an item that is
    // missing.
    const auto found = std::ranges::find(items, item);
    return found == items.end() ? -1 : found - items.begin();
  }
  // One more place than there are items is allowed, so that inserting at the end appends. In a
  // list of three, place 3 works and 4 throws.
  void Insert(size_t place, int32_t item) { items.insert(At(place, items.size() + 1), item); }
  void RemoveAt(size_t place) { items.erase(At(place, items.size())); }
  bool Remove(int32_t item) {
    // Removes the first match and leaves later ones: taking 5 from 5, 7, 5 leaves 7, 5 and returns
    // true. An item that is missing changes nothing and returns false.
    const int64_t place = IndexOf(item);
    if (place >= 0) {
      RemoveAt(static_cast<size_t>(place));
    }
    return place >= 0;
  }
  // The caller passes the number of allowed places: the size for reading and erasing, one more for
  // inserting, where the end is a valid position. Places are unsigned, so only the upper bound is
  // tested.
  std::vector<int32_t>::iterator At(size_t place, size_t count) {
    return place < count ? items.begin() + static_cast<ptrdiff_t>(place)
                         : throw std::out_of_range("no such place in the list");
  }
};

// Get and Set go through At and throw for a place outside the list. ToArray returns a copy of the
// items, so changing the result leaves the list alone.
const LuaBinding intList =
    LuaBinding::Of<IntList>("IntList")
        .Function("New", [] { return IntList(); })
        .Function("Add", [](IntList& self, int32_t item) { self.items.push_back(item); })
        .Function("Get", [](IntList& self, size_t place) { return *self.At(place, self.items.size()); })
        .Function("Set", [](IntList& self, size_t place,
                            int32_t item) { *self.At(place, self.items.size()) = item; })
        .Function("Insert", &IntList::Insert)
        .Function("Remove", &IntList::Remove)
        .Function("RemoveAt", &IntList::RemoveAt)
        .Function("IndexOf", &IntList::IndexOf)
        .Function("Contains", [](const IntList& self, int32_t item) { return self.IndexOf(item) >= 0; })
        .Function("Sort", [](IntList& self) { std::ranges::sort(self.items); })
        .Function("Clear", [](IntList& self) { self.items.clear(); })
        .Function("ToArray", [](const IntList& self) { return self.items; })
        .Property("Count", [](const IntList& self) { return self.items.size(); });

}  // namespace
