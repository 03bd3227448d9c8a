// Helpers for scene objects, texts in widgets, and devices.
#include <gmock/gmock.h>

#include <thread>

#include "engine/animation/timeline.h"
#include "engine/effects/particle_system.h"
#include "engine/frame.h"
#include "engine/render/lightmaps.h"
#include "engine/render/sprite_renderer.h"
#include "engine/scene/transform.h"
#include "engine/screen.h"
#include "engine/system/image_picker.h"
#include "engine/system/preferences.h"
#include "engine/system/system_info.h"
#include "engine/ui/text.h"
#include "framework/core/coroutine_manager.h"
#include "support/log_capture.h"
#include "support/scene_test.h"
#include "support/temporary_folder.h"
#include "util/localization/text_helpers.h"
#include "util/platform/image_importer.h"
#include "util/platform/platform_adaptor.h"
#include "util/scene/delayed_actions.h"
#include "util/scene/object_helpers.h"
#include "util/scene/scene_behaviours.h"
#include "util/skeleton/share_skeleton.h"

namespace {

using engine::SceneObject;
using engine::Vector3;

// Runs helpers on small scenes that are built inside the tests: scaling effects, copying and
// finding objects, delaying actions, fitting texts, joining lightmaps, playing cut scenes, sharing
// skeletons and picking pictures. The fixture gives each TEST_F a root of its own to hang objects
// under. Time moves when a test calls engine::Step, so delays and animations are driven by hand
// and checked between steps. The picture tests go through ChoosePicture, which steps frames until
// the importer has answered. The last two tests need no scene and stand outside the fixture.
class SceneHelpersTest : public SceneTest {
 protected:
  // Returns the new child, so calls can be nested to build a chain, as for the head below the
  // spine.
  static SceneObject& Child(SceneObject& parent, const char* name) {
    SceneObject& child = SceneObject::Create(name);
    child.Place().SetParent(&parent.Place(), false);
    return child;
  }

  SceneObject& root = SceneObject::Create("root");
};

TEST_F(SceneHelpersTest, EffectsAreScaledFromTheirFirstSize) {
  auto& particles = Child(root, "sparks").Add<engine::ParticleSystem>();
  particles.scalingMode = engine::ParticleSystem::ScalingMode::Local;
  particles.Place().SetLocalScale(Vector3(0.5f));
  // Both calls have to start from the first scale: 0.5 * 3 = 1.5. Building on the result of the
  // first call would give 0.5 * 2 * 3 = 3.
  Utils::SetParticleScaleAndLayer(root, 2, 4);
  Utils::SetParticleScaleAndLayer(root, 3, 4);
  EXPECT_EQ(particles.Place().LocalScale(), Vector3(1.5f));
  // The helper was called on the root, so the layer has to reach the objects below it too.
  EXPECT_EQ(particles.Object().Layer(), 4);
}

TEST_F(SceneHelpersTest, CopiesStandWhereTheirSourceDoes) {
  root.SetLayer(9);
  SceneObject& source = Child(root, "source");
  source.Place().SetLocalPosition({1, 2, 3});
  SceneObject& copy = Utils::DuplicateGameObject(source);
  EXPECT_EQ(copy.Place().Parent(), &root.Place());
  EXPECT_EQ(copy.Place().LocalPosition(), Vector3(1, 2, 3));
  EXPECT_EQ(copy.Layer(), 9);
  // The copy already hangs beside its source, and the search still has to return the source.
  EXPECT_EQ(Utils::FindChild(&root, "source"), &source);
  // The search includes the object it starts from, while an empty name matches nothing and gives
  // null.
  EXPECT_EQ(Utils::FindChild(&root, "root"), &root);
  EXPECT_EQ(Utils::FindChild(&root, ""), nullptr);
}

TEST_F(SceneHelpersTest, DelayedActionsRunUntilTheyAreStopped) {
  std::string order;
  Utils::ExecuteNextFrame([&] { order += 'n'; });
  Utils::ExecuteInSecs(1, [&] { order += 's'; });
  // The first run comes after one interval, not at once: runs are due at 0.75 s and 1.5 s, around
  // the single action at 1 s. With the next-frame action in front this gives "nisi" after eight
  // steps of 0.25 s.
  const auto repeated = Utils::ExecuteInIntervalTime(0.75f, [&] { order += 'i'; });
  EXPECT_EQ(order, "");
  for (int i = 0; i < 8; ++i) {
    engine::Step(0.25f);
  }
  // The next run would be due at 2.25 s, within the following step from 2 s to 3 s, so a failed
  // stop would add another letter.
  Utils::StopCoroutine(repeated);
  engine::Step(1);
  EXPECT_EQ(order, "nisi");
}

TEST_F(SceneHelpersTest, NothingIsDelayedWhileTheHostIsSwitchedOff) {
  bool hasRun = false;
  CoroutineManager::Instance().SetEnabled(false);
  // A host that is switched off starts nothing and returns 0 instead of a number to stop the
  // action by.
  EXPECT_EQ(Utils::ExecuteInSecs(0, [&] { hasRun = true; }), 0);
  // Switched on again before the steps, so that an action that had merely been put off would show
  // up.
  CoroutineManager::Instance().SetEnabled(true);
  engine::Step(1);
  engine::Step(1);
  EXPECT_FALSE(hasRun);
}

TEST_F(SceneHelpersTest, LongTextsAreSplitBetweenLines) {
  SceneObject& line = SceneObject::CreateRect("line", &root.Place());
  line.Add<engine::Text>();
  std::string text;
  for (int i = 0; i < 3000; ++i) {
    // One character and then 2999 pairs make 5999 characters.
    text += i == 0 ? "x" : "\nx";
  }
  Utils::SplitText(text, line);
  // The line itself and three pieces, which is why the sizes are compared from the second child
  // on.
  ASSERT_EQ(root.Place().ChildCount(), 4);
  // Each x with its newline takes two characters: 1001 + 1001 + 998 lines. The sum is 6000, one
  // more than the text has, so the last line ends with a newline as well.
  const size_t sizes[] = {2002, 2002, 1996};
  for (size_t i = 0; i < 3; ++i) {
    EXPECT_EQ(root.Place().Child(i + 1).Get<engine::Text>()->GetText().size(), sizes[i]);
  }
}

TEST_F(SceneHelpersTest, ALineThatIsTooLongEndsWithDots) {
  SceneObject& object = SceneObject::CreateRect("line", &root.Place());
  auto& text = object.Add<engine::Text>();
  auto* rectangle = engine::RectOf(object);
  const std::string line(40, 'n');
  text.SetText(line);
  // Measured instead of written down, so that the test holds for whatever font is in use.
  const float width = text.PreferredWidth();
  rectangle->SetSize({width * 2, 50});
  Utils::TextOutOfWrap(text, line);
  EXPECT_EQ(text.GetText(), line);
  // Half the width has room for 20 of the 40 letters; 19 of them stay and the dots follow.
  rectangle->SetSize({width / 2, 50});
  Utils::TextOutOfWrap(text, line);
  EXPECT_EQ(text.GetText(), line.substr(0, 19) + "...");
  std::string accents;
  for (int i = 0; i < 20; ++i) {
    // The letter and its combining accent take 1 + 2 = 3 bytes in UTF-8 but are seen as one
    // character.
    accents += "e\u0301";
  }
  // Widths from a twentieth to just under half of the line, in steps of a fortieth, make the cut
  // fall at different places.
  for (float part = width / 20; part < width / 2; part += width / 40) {
    rectangle->SetSize({part, 50});
    Utils::TextOutOfWrap(text, accents);
    // The dots are three bytes too, so the size divides by three as long as whole characters are
    // kept. A cut between a letter and its accent would leave a remainder of 1.
    EXPECT_EQ(text.GetText().size() % 3, 0u) << text.GetText() << ": an accent is lost";
  }
  rectangle->SetSize({0, 50});
  Utils::TextOutOfWrap(text, line);
  EXPECT_EQ(text.GetText(), "...");
}

TEST_F(SceneHelpersTest, LightOfSeveralPartsIsJoined) {
  std::vector<LightmapSave*> parts;
  for (const int textures : {2, 3}) {
    auto& part = SceneObject::Create("part").Add<LightmapSave>();
    part.textureData.resize(static_cast<size_t>(textures));
    // The saved index 1 counts within the part's own textures.
    part.rendererData.push_back({&part.Object().Add<engine::SpriteRenderer>(), 1, {}});
    parts.push_back(&part);
  }
  LightmapLoad::LoadLightmap(parts);
  EXPECT_EQ(engine::SceneLightmaps().size(), 5);
  // The two textures of the first part come before those of the second, so index 1 there becomes 2
  // + 1 = 3.
  EXPECT_EQ(parts[1]->rendererData[0].renderer->lightmapIndex, 3);
  // An empty list takes away what the call before has set.
  LightmapLoad::LoadLightmap({});
  EXPECT_TRUE(engine::SceneLightmaps().empty());
}

TEST_F(SceneHelpersTest, ACutSceneMovesWhatIsBoundToIt) {
  auto& director = root.Add<engine::TimelineDirector>();
  director.timeline = engine::Timeline::Read("intro", Json::Parse(R"({"tracks": [
      {"name": "hero", "length": 1, "curves": [{"property": "position", "keys": [[0, [0, 0, 0]], [1, [8, 0, 0]]]}]},
      {"name": "beast", "length": 0.5, "events": [{"time": 0.4, "call": "OnAnimationEnd"}]},
      {"name": "nobody", "length": 0.1}]})"));
  SceneObject& hero = SceneObject::Create("hero");
  SceneObject& beast = SceneObject::Create("beast");
  int calls = 0;
  beast.Add<AnimationEndEventHandler>().onAnimationEnd = [&] { ++calls; };
  auto& information = root.Add<TimelineAssetInformation>();
  // There are three tracks but two objects: the track "nobody" stays unbound and must not stop the
  // others from playing.
  information.bindings = {&hero, &beast};
  information.Bind(&director);
  bool hasEnded = false;
  director.onEnded.Add([&] { hasEnded = true; });
  director.Play();
  // Halfway through its second the hero has gone 8 * 0.5 = 4, and the event at 0.4 s has fired.
  // The beast's track is over, but the director goes on until the longest one ends.
  engine::Step(0.5f);
  EXPECT_NEAR(hero.Place().LocalPosition().x, 4, 0.01);
  EXPECT_EQ(calls, 1);
  EXPECT_FALSE(hasEnded);
  engine::Step(0.6f);
  EXPECT_TRUE(hasEnded);
}

TEST_F(SceneHelpersTest, PartsFollowTheBonesOfTheirModel) {
  Child(Child(root, "spine"), "head");
  SceneObject& part = SceneObject::Create("hat");
  auto& mesh = part.Add<engine::SkinnedMeshRenderer>();
  auto& hat = part.Add<CharacterCustomization>();
  hat.Add(&mesh);
  hat.dummyPoint = "head";
  const LogCapture log;
  hat.BindSkeleton(&root.Place());
  // Without a SkeletonInformation beside it the part has no list of bones to look up, which is
  // logged instead of bound.
  EXPECT_EQ(log.Count("can not share skeleton"), 1);
  auto& bones = part.Add<SkeletonInformation>();
  bones.Add("head");
  hat.BindSkeleton(&root.Place());
  ASSERT_EQ(mesh.bones.size(), 1);
  // Besides getting its bones, the part itself is hung below the object that dummyPoint names.
  EXPECT_EQ(part.Place().Parent()->Object().Name(), "head");
  bones.Add("tail");
  hat.BindSkeleton(&root.Place());
  // The missing tail is logged and left out, and binding again replaces the head instead of adding
  // it twice.
  EXPECT_EQ(mesh.bones.size(), 1);
  EXPECT_EQ(log.Count("can not find bone with name tail in hat"), 1);
}

/// What the listeners get.
std::string ChoosePicture() {
  std::string chosen;
  // An empty string means that no answer has come yet, so a failure has to be turned into a word
  // or the loop below would never end.
  ImageImporter::Instance().ImportCallback.Add(
      [&](bool result, std::string path) { chosen = result ? path : "none"; });
  ImageImporter::Instance().requestPickImage(128, 128, "", "");
  while (chosen.empty()) {
    // The dialogs are programs of their own and need real time, which engine::Step doesn't give
    // them.
    std::this_thread::sleep_for(std::chrono::milliseconds(5));
    engine::Step(0.01f);
  }
  // The listener refers to the local string, so the importer that holds it has to go before this
  // function returns.
  engine::DestroyNow(&ImageImporter::Instance().Object());
  return chosen;
}

TEST_F(SceneHelpersTest, TheChosenPictureReachesTheListeners) {
  setenv("GAME_PICTURE", "/tmp/face.png", 1);
  EXPECT_EQ(ChoosePicture(), "/tmp/face.png");
  // The environment belongs to the whole process; the next picture test has to get its answer from
  // a dialog.
  unsetenv("GAME_PICTURE");
}

TEST_F(SceneHelpersTest, OneOfTheDesktopsDialogsAsksForThePicture) {
  // Copied into a string, because the pointer from getenv may not outlive the setenv below.
  const std::string path = std::getenv("PATH");
  const TemporaryFolder programs;
  const auto install = [&programs](const char* dialog, const char* script) {
    // A script has to be executable before it can be started as a program.
    std::filesystem::permissions(programs.Write(dialog, script), std::filesystem::perms::owner_all);
  };
  // With this folder as the whole path, dialogs installed on the machine can't be found. The
  // scripts therefore name /bin/sh and /bin/sleep in full.
  setenv("PATH", programs.path.c_str(), 1);
  EXPECT_FALSE(engine::HasImagePicker());
  install("kdialog", "#!/bin/sh\necho /tmp/DSC01.JPG\n");
  EXPECT_TRUE(engine::HasImagePicker());
  EXPECT_EQ(ChoosePicture(), "/tmp/DSC01.JPG");
  // Writes a line to the log in its own folder, stays open for 0.2 s so that a second request
  // meets it running, and then fails as a cancelled dialog does.
  install("zenity", "#!/bin/sh\necho asked >> ${0%/*}/log\n/bin/sleep 0.2\nexit 1\n");
  // The first tap; ChoosePicture sends the second one while this dialog is still open.
  ImageImporter::Instance().requestPickImage(128, 128, "", "");
  EXPECT_EQ(ChoosePicture(), "none") << "who cancels the first one isn't asked again by the second";
  EXPECT_EQ(programs.Read("log"), "asked\n") << "a second tap opens no second dialog";
  setenv("PATH", path.c_str(), 1);
}

TEST(SystemInfo, KnowsHowMuchMemoryIsLeft) {
  EXPECT_GT(engine::SystemInfo::FreeMemoryMegabytes(), 0) << "otherwise the game would clear up all the time";
  EXPECT_LT(engine::SystemInfo::FreeMemoryMegabytes(), engine::SystemInfo::SystemMemoryMegabytes());
}

TEST(PlatformAdaptor, KeepsTheFrameRateAndCapsLargeScreens) {
  const TemporaryFolder folder;
  engine::Application::SetPersistentDataPath(folder.path);
  // Drops preferences read earlier, so that the new, empty folder counts and the start falls back
  // to 30 frames.
  engine::Preferences::Reload();
  PlatformAdaptor::NotifyApplicationStart();
  EXPECT_EQ(engine::Application::TargetFrameRate(), 30);
  PlatformAdaptor::CurrentAdaptor()->SetFrameRate(60);
  PlatformAdaptor::NotifyApplicationQuit();
  EXPECT_EQ(PlatformAdaptor::CurrentAdaptor(), nullptr);
  // The 60 set before quitting has to come back from the stored preferences.
  PlatformAdaptor::NotifyApplicationStart();
  EXPECT_EQ(engine::Application::TargetFrameRate(), 60);

  // Size before and after: the shorter side is capped at 1080 and the longer one shrinks with it,
  // 2960 * 1080 / 1440 = 2220. A screen that is 1080 wide stays as it is, however long.
  const std::array<int, 4> cases[] = {
      {1440, 2960, 1080, 2220}, {2960, 1440, 2220, 1080}, {1080, 2400, 1080, 2400}};
  for (const auto& [width, height, newWidth, newHeight] : cases) {
    engine::Screen::SetSize(width, height);
    PlatformAdaptor::CreateAdaptor(engine::Platform::Android)->OnApplicationStart();
    EXPECT_EQ(engine::Screen::Width(), newWidth);
    EXPECT_EQ(engine::Screen::Height(), newHeight);
  }
  // The size outlives this test, so the last case's portrait screen must not be left behind.
  engine::Screen::SetSize(1280, 720);
}

}  // namespace
