// FormationGenerator: puts the figures of a FormationLayout into the scene, from the pool "march".
#pragma once

#include "engine/camera/camera.h"
#include "game/features/march/units/formation_layout.h"
#include "game/features/march/units/march_pool.h"

class FormationGenerator {
 public:
  struct Order {
    Troops troops;
    int32_t beastID = 0;
    Ref<engine::Camera> camera;  // which the soldiers face
    Ref<engine::Transform> parent;
    engine::Vector3 startPosition{0};  // what they will fight
    engine::Vector3 direction{0};
    std::optional<engine::Plane> wall;  // of their city; who is behind it isn't seen
    bool isReturning = false;           // the rows walk ahead of the parent, else behind it
    int action = 0;
    const engine::ComponentType* component = nullptr;  // a MarchUnitExtension for every figure
  };

  /// Replaces the figures made before. At a low frame rate the beast is a flat bubble.
  void Generate(Order order);
  /// The beast leaves its city and enters it as the soldiers do.
  void ShowBeast() const;
  float Depth() const { return _layout.Depth(); }
  /// Gives all figures back, also those that have yet to arrive.
  void Release();

  const std::vector<Ref<engine::SceneObject>>& GetAllSoldier() const { return _figures.Objects(); }
  void SendMessageToSoldier(std::string_view message, const std::any& param = {}) const;
  const FormationLayout& Layout() const { return _layout; }

  /// Turns a flip-book on the map to the camera, and lets it play an action in a direction.
  static void StandUp(engine::SceneObject& figure, const engine::Camera* camera, engine::Vector3 direction,
                      int action);

 private:
  void OnUnitCreated(engine::SceneObject& figure, const FigurePlace& place);
  void OnBeast2DCreated(engine::SceneObject& bubble, const std::string& id);
  /// Seen from the parent.
  engine::Vector3 PlaceInRows(engine::Vector3 offset) const;
  void AddExtension(engine::SceneObject& figure, const FigurePlace& place) const;

  Order _order;
  FormationLayout _layout;
  MarchPool _figures;
  Ref<engine::SceneObject> _beast;  // that walks
};
