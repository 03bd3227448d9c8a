// FormationLayout: which figures stand for a march's troops, and where. Their number doesn't grow with the
// troops beyond three sizes of grid for each family.
#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/math.h"
#include "game/features/march/troops.h"

/// The band of one class of troops round the target.
struct FormationInfo {
  std::string type;
  int64_t count = 0;
  float beginRadius = 0;
  float radius = 0;
};
using FormationBands = std::map<std::string, FormationInfo, std::less<>>;

struct FigurePlace {
  std::string id;                  // a class of troops, or a beast
  engine::Vector3 localOffset{0};  // x to the right of the march, z along it; all rows lie behind the origin
  float localScale = 1;
  int row = 0;  // the size of its grid
  int column = 0;
  int rowIndex = 0;
  int columnIndex = 0;  // infantry counts on through its class, over all rows
  bool isBeast = false;
};

class FormationLayout {
 public:
  FormationLayout() = default;
  /// Infantry leads, then cavalry, the beast and the ranged troops. `beast` is its text id, or empty.
  FormationLayout(const Troops& troops, const std::string& beast);

  const std::vector<FigurePlace>& Figures() const { return _figures; }
  /// From its front to its rear.
  float Depth() const { return -_zOffset; }
  const FormationBands& Bands() const { return _bands; }
  int64_t GetTroopCountByType(const std::string& troopType) const { return _troopTypeCount.Get(troopType); }
  int64_t GetTroopCountByParentType(const std::string& parentType) const {
    return _parentTypeCount.Get(parentType);
  }

  // From so many troops on, a family has its middle and its large grid.
  static int32_t MarchTroopTwoRowsRequire();
  static int32_t MarchTroopThreeRowsRequire();
  static engine::Vector3 GetBeastOffset(const std::string& id);

 private:
  struct Family;

  void CollectTroopCount(const Troops& troops);
  void MakeBands();
  void AddFamily(const Family& family);
  /// The classes of its figures, from the left.
  std::vector<std::string> FillRow(const Family& family, std::string_view cells) const;
  void AddRow(const std::vector<std::string>& classes, FigurePlace place, bool countsByClass);
  void AddBeast(const std::string& id);

  OrderedMap<std::string, int64_t> _troopTypeCount;
  OrderedMap<std::string, int64_t> _parentTypeCount;
  FormationBands _bands;
  std::vector<FigurePlace> _figures;
  float _zOffset = 0;  // where the next row begins
};
