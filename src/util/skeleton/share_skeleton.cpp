// Binding parts of figures to a model.
#include "util/skeleton/share_skeleton.h"

#include "engine/scene/transform.h"
#include "framework/core/n_logger.h"
#include "util/scene/object_helpers.h"

namespace Brimwork {

// Binds separately loaded parts to a model's skeleton by bone name. BindSkeleton passes each
// skinned renderer to ShareSkeletonWithTarget, which looks up the names from SkeletonInformation
// among the objects below the model's root, and then moves the part itself below its dummy point.
// The renderer lists also serve to set material values on the whole part.
REGISTER_COMPONENT(SkeletonInformation);
REGISTER_COMPONENT(CharacterCustomization);
REGISTER_COMPONENT(SimpleVisualEffect);

namespace {

void CollectTransform(engine::Transform& transform, std::map<std::string, engine::Transform*>& allTransform) {
  // emplace keeps an existing entry, and a parent is entered before its children, so the first
  // namesake in the hierarchy wins.
  allTransform.emplace(transform.Object().Name(), &transform);
  for (const auto& child : transform.Children()) {
    CollectTransform(child->Place(), allTransform);
  }
}

}  // namespace

std::map<std::string, engine::Transform*> ShareSkeletonUtils::CollectAllTransformToDictionary(
    engine::Transform& target) {
  std::map<std::string, engine::Transform*> all;
  CollectTransform(target, all);
  return all;
}

void ShareSkeletonUtils::ShareSkeletonWithTarget(engine::SkinnedMeshRenderer& target,
                                                 engine::Transform& skeletonRoot) {
  const std::string& name = target.Object().Name();
  const auto* information = target.Get<SkeletonInformation>();
  if (information == nullptr) {
    NLogger::Error("can not share skeleton with others without skeleton information '{0}'.", name);
    return;
  }
  const auto transforms = CollectAllTransformToDictionary(skeletonRoot);
  std::vector<Ref<engine::Transform>> bones;
  // Keeps the order of the names, because the mesh refers to its bones by their place in the list.
  for (const std::string& bone : information->AllNameOfBone()) {
    const auto found = transforms.find(bone);
    if (found == transforms.end()) {
      NLogger::Error("share skeleton failed, can not find bone with name {0} in {1}", bone, name);
      return;
    }
    bones.push_back(found->second);
  }
  // Assigned only once every name has been found, so that a failure halfway can't leave a mixed
  // skeleton.
  target.bones = std::move(bones);
}

void SkeletonInformation::Describe(engine::ComponentDescription<SkeletonInformation>& type) {
  type.Field("bones", &SkeletonInformation::_allNameOfBone);
}

void CharacterCustomization::Describe(engine::ComponentDescription<CharacterCustomization>& type) {
  type.Field("dummyPoint", &CharacterCustomization::dummyPoint);
  type.Field("renderers", &CharacterCustomization::_renderers);
  type.Field("meshRenderers", &CharacterCustomization::_meshRenderers);
}

void CharacterCustomization::BindSkeleton(engine::Transform* root) {
  if (root == nullptr) {
    return;
  }
  // Stored before the renderers are bound, so GetRoot answers even if one of them fails and only
  // logs an error.
  _root = root;
  for (const auto& renderer : _renderers) {
    if (renderer) {
      ShareSkeletonUtils::ShareSkeletonWithTarget(*renderer, *root);
    }
  }
  // With an empty or unknown dummyPoint the part keeps its present parent.
  if (engine::SceneObject* point = Utils::FindChild(&root->Object(), dummyPoint)) {
    Place().SetParent(&point->Place(), false);
  }
}

void CharacterCustomization::SetMaterialFloat(std::string_view name, float value) {
  for (const auto& renderer : _renderers) {
    if (renderer) {
      renderer->OwnMaterial().SetFloat(name, value);
    }
  }
  for (const auto& renderer : _meshRenderers) {
    if (renderer) {
      renderer->OwnMaterial().SetFloat(name, value);
    }
  }
}

// Forgets the renderers but not the root: a later BindSkeleton has no meshes to bind until new
// ones are added.
void CharacterCustomization::Clear() {
  _renderers.clear();
  _meshRenderers.clear();
}

engine::SceneObject* CharacterCustomization::GetRoot() const {
  return _root ? &_root->Object() : nullptr;
}

}  // namespace Brimwork
