// A model small enough to work out by hand, as a glTF binary whose description and data a test may change.
#pragma once

#include <cstring>
#include <string>
#include <vector>

#include "base/json.h"

/// A white board, 1 wide and 2 high, that faces +z. Its upper edge hangs on the bone "head" (at height 1),
/// the rest on "hips". "weapon" is 1 beside the head. In "bow" the head rolls by 90 degrees in one second.
class SmallModel {
 public:
  enum Accessor { Positions, Joints, Weights, Indices, InverseBinds, Times, Still, Roll, Uvs };

  Json description = Json::Parse(R"({"asset": {"version": "2.0"}, "scenes": [{"nodes": [0, 3]}],
    "nodes": [{"name": "hips", "children": [1]}, {"name": "head", "translation": [0, 1, 0], "children": [2]},
              {"name": "weapon", "translation": [1, 0, 0]}, {"name": "board_skin", "mesh": 0, "skin": 0}],
    "meshes": [{"primitives": [{"attributes": {"POSITION": 0, "JOINTS_0": 1, "WEIGHTS_0": 2, "TEXCOORD_0": 8},
                                "indices": 3, "material": 0}]}],
    "materials": [{"name": "skin"}], "skins": [{"joints": [0, 1], "inverseBindMatrices": 4}],
    "animations": [
      {"name": "idle", "extras": {"loop": true}, "samplers": [{"input": 5, "output": 6}],
       "channels": [{"sampler": 0, "target": {"node": 0, "path": "rotation"}}]},
      {"name": "bow", "samplers": [{"input": 5, "output": 7}],
       "extras": {"next": "idle", "also": ["Click"], "events": [{"time": 0.5, "call": "OnHit", "with": 2}]},
       "channels": [{"sampler": 0, "target": {"node": 1, "path": "rotation"}}]}]})");

  SmallModel() {
    Set<float>(Positions, "VEC3", {-.5, 0, 0, .5, 0, 0, -.5, 1, 0, .5, 1, 0, -.5, 2, 0, .5, 2, 0});
    Set<uint8_t>(Joints, "VEC4", {0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 1, 0, 0, 0, 1, 0, 0, 0});
    Set<float>(Weights, "VEC4", {1, 0, 0, 0, 1, 0, 0, 0, 1, 0, 0, 0, 1, 0, 0, 0, 1, 0, 0, 0, 1, 0, 0, 0});
    Set<uint8_t>(Indices, "SCALAR", {0, 1, 3, 0, 3, 2, 2, 3, 5, 2, 5, 4});
    Set<float>(InverseBinds, "MAT4", {1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0,  0, 1,  //
                                      1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, -1, 0, 1});
    Set<float>(Times, "SCALAR", {0, 1});
    Set<float>(Still, "VEC4", {0, 0, 0, 1, 0, 0, 0, 1});
    Set<float>(Roll, "VEC4", {0, 0, 0, 1, 0, 0, 0.70710678f, 0.70710678f});
    Set<float>(Uvs, "VEC2", {0, 1, 1, 1, 0, .5, 1, .5, 0, 0, 1, 0});
  }

  /// The same board as a part, which can take over the skeleton of a model.
  static SmallModel Part() {
    SmallModel part;
    part.description.Remove("animations");
    return part.With("scenes/0/extras", R"({
      "components": [{"type": "CharacterCustomization", "fields": {"renderers": ["board_skin"]}}],
      "children": [{"name": "board_skin",
                    "components": [{"type": "SkeletonInformation", "fields": {"bones": ["hips", "head"]}}]}]})");
  }

  /// Sets a member of the description, by a path such as "nodes/1/children".
  SmallModel& With(std::string_view path, std::string_view json) {
    Json* at = &description;
    for (size_t slash = path.find('/'); slash != path.npos; slash = path.find('/')) {
      const std::string step(path.substr(0, slash));
      at = at->IsArray() ? &at->Items()[std::stoul(step)] : at->Find(step);
      path.remove_prefix(slash + 1);
    }
    at->Set(path, Json::Parse(json));
    return *this;
  }

  /// Gives an accessor other numbers: floats or bytes.
  template <class T>
  SmallModel& Set(size_t accessor, std::string_view type, const std::vector<T>& numbers) {
    const size_t width = type == "SCALAR" ? 1 : type == "MAT4" ? 16 : type.back() - '0';
    const int view = AddView({reinterpret_cast<const char*>(numbers.data()), numbers.size() * sizeof(T)});
    Json& accessors = ListOf("accessors");
    (accessor < accessors.Size() ? accessors.Items()[accessor] : accessors.Add({})) =
        Json::Object({{"bufferView", view},
                      {"type", type},
                      {"count", numbers.size() / width},
                      {"componentType", sizeof(T) == 1 ? 5121 : 5126}});
    return *this;
  }

  int AddView(std::string_view bytes) {
    ListOf("bufferViews")
        .Add(Json::Object({{"buffer", 0}, {"byteOffset", _data.size()}, {"byteLength", bytes.size()}}));
    _data = Padded(_data.append(bytes));
    description.Set("buffers", Json::Array({Json::Object({{"byteLength", _data.size()}})}));
    return static_cast<int>(description["bufferViews"].Size()) - 1;
  }

  std::string Bytes() const {
    const std::string text = Padded(description.Write());
    return "glTF" + Word(2) + Word(28 + text.size() + _data.size()) + Word(text.size()) + "JSON" + text +
           Word(_data.size()) + std::string("BIN", 4) + _data;
  }

 private:
  Json& ListOf(std::string_view name) {
    return description.Has(name) ? *description.Find(name) : description.Set(name, Json::Array());
  }
  static std::string Padded(const std::string& bytes) { return bytes + std::string(-bytes.size() % 4, ' '); }
  static std::string Word(size_t value) { return {reinterpret_cast<const char*>(&value), 4}; }

  std::string _data;
};
