// Makes the numbers over a fighter.
#include "game/features/dungeon_run/hud/number_controller.h"

#include "engine/time.h"
#include "engine/ui/text.h"
#include "util/mesh/u2d_text_mesh.h"

// Spawns a copy of the prefab that fits the style for each number, lifts it above those that came
// just before, and writes text and colour into it. The controller keeps only the frame of the
// latest number and the height reached; each copy lives on its own until its animation ends and
// NumberAnimation destroys it.
REGISTER_COMPONENT(NumberController);
REGISTER_COMPONENT(NumberAnimation);

void NumberController::Describe(engine::ComponentDescription<NumberController>& type) {
  type.Field("normalStylePrefab", &NumberController::NormalStylePrefab);
  type.Field("skillStylePrefab", &NumberController::SkillStylePrefab);
}

void NumberAnimation::Describe(engine::ComponentDescription<NumberAnimation>& type) {
  type.Message("OnAnimationEnd", &NumberAnimation::OnAnimationEnd);
}

void NumberController::Play(const std::string& text, engine::Color color, NumberStyle style) {
  constexpr float LineHeight = 2.2f;
  constexpr float Aside = -11;
  const int64_t frame = engine::Time::FrameCount();
  // The gap is measured from the latest number, not the first of the pile. After one at frame 100,
  // a number at frame 110 still goes a step higher, while one at 111 starts at the bottom again. A
  // steady stream therefore keeps climbing.
  _overlapCount = frame > _updateFrame + STAGGER_FRAMES ? 0 : _overlapCount + 1;
  _updateFrame = frame;

  engine::SceneObject& number = engine::Instantiate(*GetPrefabGo(style), &Place());
  number.SetActive(true);
  engine::Transform& place = number.Place();
  // With a count of 2 the number starts 4.4 above the prefab's usual place.
  place.SetPosition(place.Position() + engine::up * (LineHeight * static_cast<float>(_overlapCount)));
  const float yaw = _attachPoint ? engine::EulerAngles(_attachPoint->Rotation()).y : 0;
  // Both bounds are exclusive. Without an attach point the yaw counts as 0, so the number isn't
  // moved aside.
  if (yaw > 45 && yaw < 225) {
    place.SetLocalPosition(place.LocalPosition() + engine::right * Aside);
  }
  // A prefab may hold a mesh text, a UI text or both; whichever is found gets filled.
  if (auto* mesh = number.GetInChildren<U2DTextMesh>()) {
    mesh->SetText(text);
    mesh->SetColor(color);
  }
  if (auto* widget = number.GetInChildren<engine::Text>()) {
    widget->SetText(text);
    widget->SetColor(color);
  }
}
