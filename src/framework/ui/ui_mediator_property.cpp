// The columns of a window registration: one table serves reading, writing and the header.
#include "framework/ui/ui_mediator_property.h"

#include <algorithm>
#include <array>
#include <utility>
#include <variant>

#include "base/parse_number.h"

namespace Brimwork {
namespace {

// Turns a window registration into text cells and back. UIMediatorPropertyFields::All pairs each
// column name with a pointer to its member; GetHeaders lists the names, while GetValues and
// SetValues look each one up with Find and let std::visit pick the conversion by the member's
// type. A new column of a type already in Field therefore needs only a row there to be read,
// written and listed. The Types table plays the same part for window types, so that ParseType
// reads back what ToText writes.
constexpr std::array<std::pair<const char*, UIMediatorType>, 7> Types{{
    {"SceneUI", UIMediatorType::SceneUI},
    {"Hud", UIMediatorType::Hud},
    {"Dialog", UIMediatorType::Dialog},
    {"Popup", UIMediatorType::Popup},
    {"Tip", UIMediatorType::Tip},
    {"TopMostHud", UIMediatorType::TopMostHud},
    {"SystemMsg", UIMediatorType::SystemMsg},
}};

bool ParseBool(std::string_view text) {
  constexpr std::string_view TrueText = "true";
  // Just the input is folded to lower case, so TrueText must stay lower case. True and TRUE count
  // as true; 1, yes and an empty text are false.
  return std::equal(text.begin(), text.end(), TrueText.begin(), TrueText.end(),
                    [](char a, char b) { return (a >= 'A' && a <= 'Z' ? a + ('a' - 'A') : a) == b; });
}

bool ParseType(std::string_view text, UIMediatorType& type) {
  for (const auto& [name, value] : Types) {
    if (text == name) {
      type = value;
      return true;
    }
  }
  // Names are matched first and exactly, case included. A failed read also gives 0, so the text 0
  // itself is what tells a real zero from a failure.
  const int number = ReadNumber<int>(text).value_or(0);
  // Set even when the result is false, and not compared with the enum: 12 becomes Dialog and Popup
  // together, 4 + 8.
  type = static_cast<UIMediatorType>(number);
  return number != 0 || text == "0";
}

}  // namespace

std::string ToText(UIMediatorType type) {
  for (const auto& [name, value] : Types) {
    if (type == value) {
      return name;
    }
  }
  // A mask such as Dialog | Popup matches no row and is written as 12, which ParseType takes by
  // its number.
  return std::to_string(static_cast<int32_t>(type));
}

struct UIMediatorPropertyFields {
  using Field = std::variant<std::string UIMediatorProperty::*, bool UIMediatorProperty::*,
                             int UIMediatorProperty::*, UIMediatorType UIMediatorProperty::*>;
  // The array's size must equal the number of rows: a spare entry would hold a null name, which
  // Find cannot compare.
  static constexpr std::array<std::pair<const char*, Field>, 10> All{{
      {"_uiName", &UIMediatorProperty::_uiName},
      {"_prefabPath", &UIMediatorProperty::_prefabPath},
      {"_fullScreen", &UIMediatorProperty::_fullScreen},
      {"_cullScene", &UIMediatorProperty::_cullScene},
      {"_useCache", &UIMediatorProperty::_useCache},
      {"_doNotUseZBlock", &UIMediatorProperty::_doNotUseZBlock},
      {"_type", &UIMediatorProperty::_type},
      {"_priority", &UIMediatorProperty::_priority},
      {"_useOpenAnimation", &UIMediatorProperty::_useOpenAnimation},
      {"_reserveCanvas", &UIMediatorProperty::_reserveCanvas},
  }};

  static const Field* Find(std::string_view name) {
    const auto entry =
        std::find_if(All.begin(), All.end(), [&](const auto& field) { return name == field.first; });
    return entry == All.end() ? nullptr : &entry->second;
  }
};

UIMediatorProperty::UIMediatorProperty(std::string uiName, std::string prefabPath, UIMediatorType type,
                                       int priority, bool fullScreen, bool cullScene, bool useCache,
                                       bool doNotUseZBlock, bool useOpenAnimation, bool reserveCanvas)
    : _uiName(std::move(uiName)),
      _prefabPath(std::move(prefabPath)),
      _fullScreen(fullScreen),
      _cullScene(cullScene),
      _useCache(useCache),
      _doNotUseZBlock(doNotUseZBlock),
      _type(type),
      _priority(priority),
      _useOpenAnimation(useOpenAnimation),
      _reserveCanvas(reserveCanvas) {}

std::vector<std::string> UIMediatorProperty::GetHeaders() {
  std::vector<std::string> names;
  for (const auto& [name, field] : UIMediatorPropertyFields::All) {
    names.emplace_back(name);
  }
  return names;
}

std::vector<std::string> UIMediatorProperty::GetValues(const std::vector<std::string>& names) const {
  std::vector<std::string> values;
  for (const std::string& name : names) {
    // Added before the lookup, so that an unknown name leaves an empty text and the values stay
    // level with the names.
    std::string& text = values.emplace_back();
    const auto* field = UIMediatorPropertyFields::Find(name);
    if (field == nullptr) {
      continue;
    }
    text = std::visit(
        [this](auto member) -> std::string {
          const auto& value = this->*member;
          using Value = std::remove_cvref_t<decltype(value)>;
          if constexpr (std::is_same_v<Value, std::string>) {
            return value;
          } else if constexpr (std::is_same_v<Value, bool>) {
            return value ? "True" : "False";
          } else if constexpr (std::is_same_v<Value, int>) {
            return std::to_string(value);
          } else {
            return ToText(value);
          }
        },
        *field);
  }
  return values;
}

bool UIMediatorProperty::SetValues(const std::vector<std::string>& names,
                                   const std::vector<std::string>& values) {
  bool isSound = true;
  for (size_t i = 0; i < std::min(names.size(), values.size()); ++i) {
    const auto* field = UIMediatorPropertyFields::Find(names[i]);
    if (field == nullptr) {
      continue;
    }
    std::visit(
        [&](auto member) {
          auto& value = this->*member;
          using Value = std::remove_cvref_t<decltype(value)>;
          if constexpr (std::is_same_v<Value, std::string>) {
            value = values[i];
          } else if constexpr (std::is_same_v<Value, bool>) {
            value = ParseBool(values[i]);
          } else if constexpr (std::is_same_v<Value, int>) {
            value = ReadNumber<int>(values[i]).value_or(0);
          } else {
            // ParseType stands first so that it runs even after an earlier failure; the other way
            // round, && would skip it and leave this type unset.
            isSound = ParseType(values[i], value) && isSound;
          }
        },
        *field);
  }
  return isSound;
}

}  // namespace Brimwork
