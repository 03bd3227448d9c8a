// MiniMapModule: asks the server what a kingdom's mini map shows, and keeps which kinds of markers are on.
#pragma once

#include <string>

#include "framework/core/module_manager.h"
#include "game/features/kingdom/mini_map/mini_map_param.h"

enum class MiniMapItemType {
  None = 0,
  Alliance = 1,
  TradePost = 2,
  MiniWonder = 4,
  SuperMine = 8,
  Resource = 16
};

class MiniMapModule : public BaseModule {
 public:
  /// Changes to the mini map. The parameter stays for a return from the world map.
  static void OpenMiniMap(const MiniMapParam& param);

  /// The rows reach their databases; `callback` is called only after a success.
  void GetMapData(int64_t kid, Delegate<void(bool)> callback);

  bool CheckOption(MiniMapItemType type) const { return (_options & static_cast<int>(type)) != 0; }
  bool IsShow(MiniMapItemType type) const { return CheckOption(type); }
  /// Raises the kind's event when this changes something.
  void SetOption(MiniMapItemType type, bool isShown);
  /// Raises it once more in any case.
  void Show(MiniMapItemType type, bool isShown);
  void HideAll();
  void ShowOnly(MiniMapItemType type);
  static std::string GetEventName(MiniMapItemType type);

 private:
  int _options = 0;
};
