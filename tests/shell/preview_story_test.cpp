// A preview in a real window, played by touches.
#include "game/ui/preview/model_preview.h"
#include "support/story.h"
#include "util/skeleton/share_skeleton.h"

namespace {

using PreviewStory = Story;

// The drag of 100 to the left turns the beast by 100 degrees from its start offset, one degree for
// each unit.
TEST_F(PreviewStory, ABeastTurnsUnderTheFingerAndFadesInItsArmour) {
  if (!engine::Application::IsDevelopmentBuild()) {
    GTEST_SKIP() << "a release doesn't have the window";
  }
  player.Open("PreviewSampleUIMediator").Sees("_drag");
  const Ref<CustomizationPreview> preview = engine::FindActive("_beast")->Get<CustomizationPreview>();
  player.Until("the beast is there", [&] { return preview->Has3DModel(); }).Drag("_drag", {-100, 0});
  EXPECT_NEAR(preview->GetRoot()->LocalEulerAngles().y, preview->m_StartOffset + 100, 1);

  player.Tap("_buttonRankUp").Until("the armour is there", [&] {
    return !preview->GetCustomizations().empty();
  });
  // A Ref becomes empty when its object is destroyed, which the last line uses to see that the
  // armour goes with the window.
  const Ref<engine::MeshRenderer> armour =
      preview->GetCustomizations().front()->Object().GetInChildren<engine::MeshRenderer>();
  // Read as soon as the armour appears, while it is still fading in; two seconds later the amount
  // must be exactly 0.
  EXPECT_GT(armour->SharedMaterial()->GetFloat("_DissolveAmount"), 0);
  player.Wait(2s);
  EXPECT_EQ(armour->SharedMaterial()->GetFloat("_DissolveAmount"), 0);

  player.Back().SeesNo("_drag");
  EXPECT_FALSE(armour);
}

}  // namespace
