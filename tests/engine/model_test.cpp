// Models without a renderer: their trees, clips and attach points, and files that are broken.
#include <gmock/gmock.h>

#include <random>

#include "engine/animation/animator.h"
#include "engine/assets/resources.h"
#include "engine/frame.h"
#include "engine/model/model_file.h"
#include "engine/render/mesh_renderer.h"
#include "support/log_capture.h"
#include "support/scene_test.h"
#include "support/small_model.h"
#include "support/temporary_folder.h"

using namespace engine;
using testing::ElementsAre;

namespace {

// Collects the strengths that clip events send. The prefab below adds it by its type name, which
// is why it is registered.
struct HitListener : Component {
  std::vector<int> hits;
  void OnHit(int strength) { hits.push_back(strength); }
  static void Describe(ComponentDescription<HitListener>& type) {
    type.Message("OnHit", &HitListener::OnHit);
  }
};
REGISTER_COMPONENT(HitListener);

// Compares by distance, so the three coordinates share one tolerance of 0.01.
MATCHER_P3(IsAt, x, y, z, "") {
  *result_listener << arg.x << ' ' << arg.y << ' ' << arg.z;
  return glm::distance(arg, Vector3(x, y, z)) < 0.01f;
}

class Models : public SceneTest {
 protected:
  static SceneObject& Show(const std::string& bytes) { return Instantiate(*ReadModel("board", bytes)); }
  // Asks for the world position afresh at each call, and this asking is also what gets the bones
  // posed.
  Vector3 Weapon() const { return model.Place().Find("hips/head/weapon")->Position(); }

  // Stands above the model so that it already listens while the model is read.
  LogCapture log;
  SceneObject& model = Show(SmallModel().Bytes());
  Animator& animator = *model.Get<Animator>();
};

TEST_F(Models, AClipMovesAttachPointsAndBendsTheSkin) {
  EXPECT_THAT(Weapon(), IsAt(-1, 1, 0));  // still at the left of a figure that faces +z
  animator.Play("bow");
  Step(0.5f);
  // The clip swings the weapon by a quarter turn around the head at (0, 1), from (-1, 1) to (0,
  // 2). Halfway that is 45 degrees: x = -0.707, y = 1 + 0.707.
  EXPECT_THAT(Weapon(), IsAt(-0.707f, 1.707f, 0));
  model.Place().SetPosition({10, 0, 0});
  const std::vector<Vector3> vertices = model.GetInChildren<MeshRenderer>()->WorldVertices();
  // The skin moves with the figure: vertex 0 is simply shifted by 10, while vertex 5 is bent by
  // the clip as well.
  EXPECT_THAT(vertices[0], IsAt(10.5f, 0, 0));
  EXPECT_THAT(vertices[5], IsAt(10.354f, 2.061f, 0));
  EXPECT_THAT(log.lines, testing::IsEmpty());
}

TEST_F(Models, ClipsSendEventsTellTheirEndsAndLeadOn) {
  const HitListener& listener = model.Add<HitListener>();
  std::vector<std::string> ended;
  animator.onStateEnded.Add([&](const std::string& state) { ended.push_back(state); });
  animator.speed = 2;
  animator.SetTrigger("Click");
  // 13 frames of 0.125 seconds at double speed are 3.25 seconds of clip time: through "Click" once
  // and then through the looping "idle" twice.
  for (int frame = 0; frame < 13; ++frame) {
    Step(0.125f);
  }
  EXPECT_THAT(listener.hits, ElementsAre(2));
  EXPECT_THAT(ended, ElementsAre("Click", "idle", "idle"));
  EXPECT_THAT(Weapon(), IsAt(-1, 1, 0));
}

TEST_F(Models, OnePoseFadesIntoTheNext) {
  // Starts the clip at its end, where the weapon stands upright above the head.
  animator.Play("bow", 0, 1);
  EXPECT_THAT(Weapon(), IsAt(0, 2, 0));
  animator.CrossFade("idle", 0.5f);
  // A fade begins at the old pose: nothing may jump before time passes.
  EXPECT_THAT(Weapon(), IsAt(0, 2, 0));
  // Half of the fade of 0.5 seconds gives the pose midway between the two, by angle and not along
  // a straight line.
  Step(0.25f);
  EXPECT_THAT(Weapon(), IsAt(-0.707f, 1.707f, 0));
  Step(0.25f);
  EXPECT_THAT(Weapon(), IsAt(-1, 1, 0));
}

TEST_F(Models, AHigherLayerMovesItsBonesWhileItRuns) {
  // On layer 1, above the "idle" of layer 0, which goes on beneath it.
  animator.Play("bow", 1);
  Step(0.5f);
  EXPECT_THAT(Weapon(), IsAt(-0.707f, 1.707f, 0));
  // 1.1 seconds in all: the clip is over, and the bones fall back to the pose of layer 0.
  Step(0.6f);
  EXPECT_THAT(Weapon(), IsAt(-1, 1, 0));
  Step(0.5f);
  EXPECT_EQ(animator.StateName(1), "bow");  // "idle" would loop over layer 0 for ever
  EXPECT_GT(animator.NormalizedTime(1), 1);
}

// Posing is put off until a bone is read. The revision counts changes, so it shows whether work
// was done without itself asking for a pose.
TEST_F(Models, BonesThatNobodyAsksForAreNotPosed) {
  const Transform& head = *model.Place().Find("hips/head");
  Step(0.1f);
  const uint32_t revision = head.Revision();
  Step(0.1f);
  EXPECT_EQ(head.Revision(), revision);
  // The result is dropped: the weapon hangs on the head, so reading its place asks for the pose of
  // the head too.
  Weapon();
  Step(0.1f);
  EXPECT_NE(head.Revision(), revision);
}

TEST_F(Models, TheMeshFollowsTheBonesOfEachFigureOfAKind) {
  SceneObject& other = Instantiate(model);
  // Another place and another scale, so that a mix-up of the two figures or a forgotten root would
  // show in the matrices.
  other.Place().SetPosition({7, 0, 0});
  other.Place().SetLocalScale(Vector3(2));
  // Goes back to 0.25 at the end, so that matrices kept from the later pose would be noticed.
  for (const float time : {0.25f, 0.5f, 0.25f}) {
    for (const SceneObject* figure : {&model, &other}) {
      // Otherwise Play would blend from the pose of the round before.
      figure->Get<Animator>()->fadeSeconds = 0;
      figure->Get<Animator>()->Play("bow", 0, time);
      const auto& renderer = *figure->GetInChildren<SkinnedMeshRenderer>();
      std::array<Matrix, 2> joints;
      // With the identity as the view, the joints come out in world space and can be compared with
      // the bones directly.
      renderer.PlaceJoints(Matrix(1), joints);
      for (size_t joint = 0; joint < joints.size(); ++joint) {
        const auto& [bone, inverseBind] = renderer.mesh->GetSkin().joints[joint];
        const Vector4 corner(1, 2, 0, 1);
        // The slow way as a reference: from the mesh into the space of the bone, then with the
        // bone into the world. Both PlaceJoints and JointToWorld have to agree with it.
        const Vector3 place = renderer.bones[bone]->LocalToWorld() * inverseBind * corner;
        EXPECT_THAT(Vector3(joints[joint] * corner), IsAt(place.x, place.y, place.z));
        EXPECT_THAT(Vector3(renderer.JointToWorld(joint) * corner), IsAt(place.x, place.y, place.z));
      }
    }
  }
}

TEST_F(Models, BonesKeepTheirPoseWhenTheAnimatorGoes) {
  animator.Play("bow");
  Step(0.5f);
  Destroy(&animator);
  // Destroy takes effect with a step; a step of no time completes it without moving the clip on.
  Step(0);
  Step(0.3f);
  EXPECT_THAT(Weapon(), IsAt(-0.707f, 1.707f, 0));
}

TEST_F(Models, ATemplateAddsComponentsObjectsAndEventsToAModel) {
  const TemporaryFolder folder;
  // Model and template share a base name: "board.glb" asks for the bare model, "board" finds the
  // template that refines it.
  folder.Write("board.glb", SmallModel().Bytes());
  folder.Write("board.prefab", R"({"model": "board",
    "components": [{"type": "HitListener"},
                   {"type": "Animator", "fields": {"events": {"bow": [{"time": 0.2, "call": "OnHit", "with": 1}]}}}],
    "children": [{"name": "weapon", "children": [{"name": "flame"}]}]})");
  Resources::SetFolder(folder.path);
  const auto plain = FindAsset<ObjectTemplate>("board.glb");
  SceneObject& refined = Instantiate(*FindAsset<ObjectTemplate>("board"));
  SceneObject& unchanged = Instantiate(*plain);
  // The bare model has no listener of its own, so it gets one to show which events its clip sends.
  unchanged.Add<HitListener>();
  for (SceneObject* figure : {&refined, &unchanged}) {
    figure->Get<Animator>()->Play("bow");
  }
  Step(0.5f);
  // The event that the template adds at 0.2 comes before the one that the clip has itself.
  EXPECT_THAT(refined.Get<HitListener>()->hits, ElementsAre(1, 2));
  // The added event belongs to the template alone: the clip of the bare model must stay as it was.
  EXPECT_THAT(unchanged.Get<HitListener>()->hits, ElementsAre(2));
  // The child named "weapon" is merged into the bone of that name, so the flame moves with the
  // clip.
  EXPECT_THAT(refined.Place().Find("hips/head/weapon/flame")->Position(), IsAt(-0.707f, 1.707f, 0));
  EXPECT_THAT(log.lines, testing::IsEmpty());
}

TEST_F(Models, AModelThatContainsItselfIsShownOnce) {
  const TemporaryFolder folder;
  folder.Write("board.glb",
               SmallModel().With("scenes/0/extras", R"({"children": [{"model": "board"}]})").Bytes());
  Resources::SetFolder(folder.path);
  // The model names itself as its own child. The inner one is left out, which ends what would be
  // an endless nesting.
  EXPECT_EQ(Instantiate(*FindAsset<ObjectTemplate>("board")).GetAllInChildren<MeshRenderer>().size(), 1u);
  EXPECT_EQ(log.Count("names itself"), 1);
}

TEST_F(Models, WhatIsNotSupportedIsNamedInOneLine) {
  SceneObject& shown = Show(SmallModel()
                                .With("meshes/0/primitives/0/targets", R"([{"POSITION": 0}])")
                                .With("extensionsUsed", R"(["X_fur"])")
                                .Bytes());
  // Unsupported parts don't cost the model: it is shown without them, and one line names them all.
  EXPECT_NE(shown.GetInChildren<SkinnedMeshRenderer>(), nullptr);
  ASSERT_EQ(log.lines.size(), 1u);
  EXPECT_EQ(log.Count("X_fur; morph targets"), 1);
}

// A model with one vertex for each bone, bound to it with full weight. The skin lists node 0 again
// and again, since only the number of joints matters.
SmallModel WithManyBones(size_t count) {
  SmallModel model;
  std::vector<uint8_t> joints;
  std::vector<float> weights;
  Json skin = Json::Array();
  // The counter is a byte, as joints are in the file, so count must stay below 256 or the loop
  // would not end.
  for (uint8_t bone = 0; bone < count; ++bone) {
    joints.insert(joints.end(), {bone, 0, 0, 0});
    weights.insert(weights.end(), {1, 0, 0, 0});
    skin.Add(0);
  }
  return model.Set(SmallModel::Positions, "VEC3", std::vector<float>(count * 3))
      .Set(SmallModel::Uvs, "VEC2", std::vector<float>(count * 2))
      .Set(SmallModel::Joints, "VEC4", joints)
      .Set(SmallModel::Weights, "VEC4", weights)
      .With("skins", R"([{"joints": )" + skin.Write() + "}]");
}

TEST_F(Models, AnInconsistentFileGivesOneLineAndTheStandIn) {
  using M = SmallModel;
  // Each case pairs a part of the expected message with a file that has one thing wrong. The
  // numbers lie just outside: the mesh has 6 vertices, so index 6 is one too many, and with 2
  // joints so is joint 2. The huge count is 2 to the power of 62, which times 4 bytes wraps to 0
  // in 64 bits, so a plain product would pass the check of the size. A scale of 1e300 is a valid
  // double but no float.
  const std::pair<std::string, SmallModel> cases[] = {
      {"names a vertex", M().Set<uint8_t>(M::Indices, "SCALAR", {0, 1, 6})},
      {"names a joint", M().Set(M::Joints, "VEC4", std::vector<uint8_t>(24, 2))},
      {"hangs on no bone", M().Set(M::Weights, "VEC4", std::vector<float>(24))},
      {"more or less of WEIGHTS_0", M().Set<float>(M::Weights, "VEC4", {1, 0, 0, 0})},
      {"no number", M().Set(M::Positions, "VEC3", std::vector<float>(18, NAN))},
      {"don't fit their times", M().Set<float>(M::Times, "SCALAR", {1, 0})},
      {"don't fit their times", M().Set<float>(M::Times, "SCALAR", {0, 1, 2})},
      {"more than 36 bones", WithManyBones(Skin::MostJoints + 1)},
      {"no tree", M().With("nodes/2/children", "[0]")},
      {"no node 9", M().With("skins/0/joints", "[0, 9]")},
      {"not in the scene", M().With("scenes/0/nodes", "[3]")},
      {"no bind matrix", M().With("accessors/4/count", "1")},
      {"no mesh 1", M().With("meshes/0/extras", R"({"far": 1})")},
      {"no material 1", M().With("meshes/0/primitives/0/material", "1")},
      {"no sound place", M().With("nodes/1/scale", "[1e300, 1, 1]")},
      {"beyond its buffer view", M().With("accessors/0/count", "4611686018427387904")},
      {"beyond its buffer", M().With("bufferViews/0/byteOffset", "100000")},
      {"other files", M().With("buffers/0/uri", R"("/etc/passwd")")},
      {"needs the extension", M().With("extensionsRequired", R"(["X_fur"])")}};
  for (const auto& [problem, file] : cases) {
    log.lines.clear();
    SceneObject& shown = Show(file.Bytes());
    // Stops the test here, as the next line reads the first entry.
    ASSERT_EQ(log.lines.size(), 1u) << problem;
    EXPECT_THAT(log.lines[0].second, testing::HasSubstr(problem));
    EXPECT_EQ(shown.Get<MeshRenderer>()->SharedMaterial()->GetTexture("_MainTex"), Texture::Missing());
  }
  // The other side of the border: exactly the permitted number of bones passes without a word.
  log.lines.clear();
  Show(WithManyBones(Skin::MostJoints).Bytes());
  EXPECT_THAT(log.lines, testing::IsEmpty());
}

TEST_F(Models, NoCutOrGarbledFileDoesHarm) {
  const std::string whole = SmallModel().Bytes();
  // Cuts the file at every 37th byte, from an empty file on. The whole file is never among them,
  // so each has to be refused with one line.
  for (size_t size = 0; size < whole.size(); size += 37) {
    log.lines.clear();
    ReadModel("board", std::string(whole, 0, size));
    EXPECT_EQ(log.Count("cannot be read"), 1) << size;
  }
  // A fixed seed, so each run garbles the same bytes and a failure can be repeated.
  std::mt19937 random(1);
  for (int round = 0; round < 400; ++round) {
    std::string garbled = whole;
    for (int change = 0; change < 6; ++change) {  // digits for digits, or the parser would stop nearly all
      char& byte = garbled[random() % garbled.size()];
      // Other bytes above the line feed stay as they are, which keeps the JSON text readable.
      // Those up to it are mostly binary data and may become anything; where char is signed, bytes
      // from 128 up are negative and belong to them.
      byte = static_cast<char>(byte >= '0' && byte <= '9' ? '0' + random() % 10
                               : byte > '\n'              ? byte
                                                          : random());
    }
    log.lines.clear();
    SceneObject& shown = Show(garbled);
    // A change may do no damage at all, so no line is fine too, but never more than one.
    EXPECT_LE(log.lines.size(), 1u);
    // Reading is just half of it: wrong times, joints or weights that got through would do their
    // harm when the clip is played and the skin is bent.
    shown.Get<Animator>()->Play("bow");
    Step(0.3f);
    for (const MeshRenderer* renderer : shown.GetAllInChildren<MeshRenderer>()) {
      renderer->WorldVertices();
    }
    // At once, so that the figures of 400 rounds don't pile up and take part in each later step.
    DestroyNow(&shown);
  }
}

}  // namespace
