// Named, typed values that the states of one machine share.
#pragma once

#include <any>
#include <cstdint>
#include <string>
#include <unordered_map>

#include "engine/math/vector.h"

namespace Brimwork::FSM {

// Keeps values by name, each with a tag that tells which storage holds it. Setters build a
// StateParam, whose constructor writes tag and value together, and pass it to Set. Getters go
// through Find, which compares the tag before the union is read, and fall back to a fixed value
// when nothing fits.
enum class ParamType : int32_t {
  PT_char = 0,
  PT_int = 1,
  PT_double = 2,
  PT_vec2 = 3,
  PT_vec3 = 4,
  PT_bool = 5,
  PT_float = 6,
  PT_string = 7,
  PT_object = 8,
};

/// One storage for all plain kinds.
union ParamValue {
  // A union may have an initializer for one member only; an object parameter leaves Value in this
  // state.
  engine::Vector3 _vec3val{0};
  char16_t _cval;
  int32_t _ival;
  double _dval;
  engine::Vector2 _vec2val;
  bool _bval;
  float _fval;
};

/// A value keeps the kind that it was made with: writing another kind changes nothing, reading one gives
/// nothing.
struct StateParam {
  // The argument's type alone picks the constructor and with it the tag. The setters' parameter
  // types fix it beforehand: SetFloat("speed", 2) converts to 2.0f and gives PT_float.
  explicit StateParam(std::any object) : ptType(ParamType::PT_object), objectValue(std::move(object)) {}
  explicit StateParam(int32_t value) : ptType(ParamType::PT_int) { Value._ival = value; }
  explicit StateParam(const engine::Vector3& value) : ptType(ParamType::PT_vec3) { Value._vec3val = value; }
  explicit StateParam(bool value) : ptType(ParamType::PT_bool) { Value._bval = value; }
  explicit StateParam(float value) : ptType(ParamType::PT_float) { Value._fval = value; }

  ParamType ptType;
  ParamValue Value;
  std::any objectValue;
};

class StateParamDic {
 public:
  void SetInt(const std::string& name, int32_t value) { Set(name, StateParam(value)); }
  void SetFloat(const std::string& name, float value) { Set(name, StateParam(value)); }
  void SetBool(const std::string& name, bool value) { Set(name, StateParam(value)); }
  void SetVector3(const std::string& name, const engine::Vector3& value) { Set(name, StateParam(value)); }
  void SetObject(const std::string& name, std::any value) { Set(name, StateParam(std::move(value))); }

  int32_t GetInt(const std::string& name) const {
    const StateParam* param = Find(name, ParamType::PT_int);
    // A stored -1 can't be told from a missing name or one of another kind.
    return param ? param->Value._ival : -1;
  }
  float GetFloat(const std::string& name) const {
    const StateParam* param = Find(name, ParamType::PT_float);
    return param ? param->Value._fval : 0;
  }
  bool GetBool(const std::string& name) const {
    const StateParam* param = Find(name, ParamType::PT_bool);
    return param && param->Value._bval;
  }
  engine::Vector3 GetVector3(const std::string& name) const {
    const StateParam* param = Find(name, ParamType::PT_vec3);
    return param ? param->Value._vec3val : engine::Vector3(0);
  }
  /// An empty text when there is none.
  std::any GetObject(const std::string& name) const {
    const StateParam* param = Find(name, ParamType::PT_object);
    // The fallback holds a string, so has_value() is true even for a missing name; check the type
    // instead.
    return param ? param->objectValue : std::any(std::string());
  }
  // Frees the name for another kind: after SetInt("a", 1), SetFloat("a", 2) has no effect until
  // "a" is removed.
  void Remove(const std::string& name) { m_StateParam.erase(name); }

 private:
  void Set(const std::string& name, StateParam param) {
    // try_emplace leaves an existing entry as it is, so replacing it is a separate step that needs
    // equal tags.
    const auto [entry, isNew] = m_StateParam.try_emplace(name, param);
    if (!isNew && entry->second.ptType == param.ptType) {
      entry->second = std::move(param);
    }
  }
  const StateParam* Find(const std::string& name, ParamType type) const {
    const auto found = m_StateParam.find(name);
    // The pointer leads into the map and holds until the entry is removed; the getters copy the
    // value out at once.
    return found != m_StateParam.end() && found->second.ptType == type ? &found->second : nullptr;
  }

  std::unordered_map<std::string, StateParam> m_StateParam;
};

}  // namespace Brimwork::FSM
