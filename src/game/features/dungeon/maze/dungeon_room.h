// DungeonRoom: a room of a maze with its contents.
#pragma once

#include <memory>
#include <unordered_set>
#include <vector>

#include "data/db/beast_dungeon.h"
#include "game/features/dungeon/maze/dungeon_theme.h"

/// A rebuilt room gets new elements; whoever still needs an old one keeps it by its pointer.
class IDungeonElement {
 public:
  virtual ~IDungeonElement() = default;
  virtual DungeonElementType GetElementType() const = 0;
};

struct DungeonMonsterData {
  WorldCoordinate location;
  std::shared_ptr<DungeonActorData> actorData;
};

class DungeonElementMonster : public IDungeonElement {
 public:
  static constexpr DungeonElementType Type = DungeonElementType::Monster;
  DungeonElementType GetElementType() const override { return Type; }

  OrderedMap<WorldCoordinate, std::shared_ptr<DungeonMonsterData>> monsters;  // by cell
};

class DungeonElementTreasure : public IDungeonElement {
 public:
  static constexpr DungeonElementType Type = DungeonElementType::Treasure;
  DungeonElementType GetElementType() const override { return Type; }

  WorldCoordinate location;
  OrderedMap<int32_t, int32_t> rewards;  // items in the server's order
  bool active = false;                   // is being opened, or has been
};

class DungeonElementGear : public IDungeonElement {
 public:
  static constexpr DungeonElementType Type = DungeonElementType::Gear;
  DungeonElementType GetElementType() const override { return Type; }

  WorldCoordinate location;
  int32_t targetRoomIndex = -1;  // the treasure room that it opens
  bool isAsked = false;          // the server's answer is under way
  bool active = false;           // has been triggered
};

class DungeonRoom {
 public:
  int32_t index = -1;
  DungeonRoomType type = DungeonRoomType::None;
  WorldCoordinate location;
  int32_t seed = -1;  // decides where the contents stand
  std::vector<std::shared_ptr<IDungeonElement>> elements;
  std::unordered_set<WorldCoordinate> random;  // cells that are taken
  bool hasGodLight = false;
  std::optional<DungeonGodLightData> godLight;
  bool hasClosedHatch = false;  // the entrance's, once the squad has come out

  /// The first element of a type, or null.
  std::shared_ptr<IDungeonElement> GetElement(DungeonElementType elementType) const {
    for (const auto& element : elements) {
      if (element->GetElementType() == elementType) return element;
    }
    return nullptr;
  }
  template <class Element>
  std::shared_ptr<Element> GetElement() const {
    return std::static_pointer_cast<Element>(GetElement(Element::Type));
  }
  bool IsFightRoom() const { return type == DungeonRoomType::Monster || type == DungeonRoomType::Boss; }
};
