// What the UI manager knows of a window before it opens it: its template, its layer and how it is treated.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "framework/core/brim_object.h"

namespace Brimwork {

/// The layer that a window lives on. Values combine into masks.
enum class UIMediatorType : int32_t {
  SceneUI = 1,
  Hud = 2,
  Dialog = 4,
  Popup = 8,
  Tip = 16,
  TopMostHud = 32,
  SystemMsg = 64,
};

constexpr UIMediatorType operator|(UIMediatorType a, UIMediatorType b) {
  return static_cast<UIMediatorType>(static_cast<int32_t>(a) | static_cast<int32_t>(b));
}
constexpr bool IsInMask(UIMediatorType type, UIMediatorType mask) {
  return (static_cast<int32_t>(type) & static_cast<int32_t>(mask)) != 0;
}

/// The type's name; its number when it is no single type.
std::string ToText(UIMediatorType type);

/// The render layers of the UI.
namespace UILayer {
inline constexpr int UI_LAYER = 5;         // drawn by the UI camera
inline constexpr int UI_CACHE_LAYER = 18;  // not drawn
}  // namespace UILayer

class UIMediatorProperty {
 public:
  UIMediatorProperty() = default;
  UIMediatorProperty(std::string uiName, std::string prefabPath, UIMediatorType type, int priority = 0,
                     bool fullScreen = false, bool cullScene = false, bool useCache = false,
                     bool doNotUseZBlock = false, bool useOpenAnimation = false, bool reserveCanvas = true);

  const std::string& UIName() const { return _uiName; }
  const std::string& PrefabPath() const { return _prefabPath; }
  bool FullScreen() const { return _fullScreen; }
  bool CullScene() const { return _cullScene; }
  bool UseCache() const { return _useCache; }
  bool DoNotUseZBlock() const { return _doNotUseZBlock; }
  UIMediatorType Type() const { return _type; }
  int Priority() const { return _priority; }
  bool UseOpenAnimation() const { return _useOpenAnimation; }
  bool ReserveCanvas() const { return _reserveCanvas; }
  bool HidePrevious() const { return _fullScreen; }
  bool RecordToOpenStack() const { return _type == UIMediatorType::Dialog; }

  /// The field names in the order of the registry file's columns.
  static std::vector<std::string> GetHeaders();
  std::vector<std::string> GetValues(const std::vector<std::string>& names) const;
  /// Sets each named field from the value in the same place. Names that are no fields are ignored; a field
  /// without a value keeps what it has. False when a window type is unknown.
  bool SetValues(const std::vector<std::string>& names, const std::vector<std::string>& values);

 private:
  friend struct UIMediatorPropertyFields;

  std::string _uiName;
  std::string _prefabPath;
  bool _fullScreen = false;
  bool _cullScene = false;
  bool _useCache = false;
  bool _doNotUseZBlock = false;
  UIMediatorType _type = {};
  int _priority = 0;
  bool _useOpenAnimation = false;
  bool _reserveCanvas = true;
};

}  // namespace Brimwork
