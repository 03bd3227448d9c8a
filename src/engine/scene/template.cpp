// Reads object templates from JSON trees.
#include "base/json.h"
#include "engine/assets/asset_bundle.h"
#include "engine/assets/object_template.h"
#include "engine/assets/resources.h"
#include "engine/assets/template_models.h"
#include "engine/log.h"
#include "engine/scene/component_type.h"
#include "engine/scene/layers.h"
#include "engine/scene/transform.h"
#include "engine/scene/world.h"

namespace engine {

namespace {

/// With its extension, since the template that refines a model often has the same name.
std::string ModelFileOf(const Json& tree) {
  const std::string name = tree["model"].AsText();
  // "hero" becomes "hero.glb", while "hero.glb" stays as it is.
  return name.ends_with(".glb") ? name : name + ".glb";
}

/// As FindAsset, in one of the next frames.
std::shared_ptr<AssetRequest> FindAssetAsync(std::string_view name) {
  // The first loaded bundle that has the asset wins; Resources is asked only when none has it.
  for (const std::shared_ptr<AssetBundle>& bundle : AssetBundle::AllLoaded()) {
    if (bundle->Has(name)) {
      return bundle->LoadAsync(name);
    }
  }
  return Resources::LoadAsync(name);
}

// Collects one request for each mention in the tree, so a model named twice is requested twice.
void RequestModelsOf(const Json& tree, std::vector<std::shared_ptr<AssetRequest>>& requests) {
  if (tree.Has("model")) {
    requests.push_back(FindAssetAsync(ModelFileOf(tree)));
  }
  for (const Json& child : tree["children"].Items()) {
    RequestModelsOf(child, requests);
  }
}

Component* ComponentOfType(const SceneObject& object, const ComponentType& type) {
  for (const auto& component : object.Components()) {
    // Compares the exact type, so a component of a derived class does not count.
    if (&component->Type() == &type) {
      return component.get();
    }
  }
  return nullptr;
}

/// Each step of the path may leave out objects in between, such as the bones above "head".
Transform* FindAtAnyDepth(const Transform& top, std::string_view path) {
  // A path that fits exactly is preferred to a match further down.
  Transform* found = top.Find(path);
  if (const size_t slash = path.find('/'); found == nullptr && slash != std::string_view::npos) {
    // For "body/head" with the head at body/spine/neck/head, "body" is found first and "head" is
    // then searched for below it. The first match for "body" is final; no other is tried.
    const Transform* first = FindAtAnyDepth(top, path.substr(0, slash));
    return first ? FindAtAnyDepth(*first, path.substr(slash + 1)) : nullptr;
  }
  for (size_t i = 0; found == nullptr && i < top.ChildCount(); ++i) {
    found = FindAtAnyDepth(top.Child(i), path);
  }
  return found;
}

/// Settings are read once all objects of the tree exist, since they may name any of them.
class Reader : public TemplateReader {
 public:
  explicit Reader(std::string_view name) : _name(name) {}

  // Makes the objects of a tree and queues their settings in `_settings`; ReadSettings has to
  // follow once the outermost call is done.
  std::shared_ptr<SceneObject> Build(const Json& tree) {
    const std::string name = tree["name"].AsText(_name);
    const auto model = tree.Has("model") ? FindAsset<ObjectTemplate>(ModelFileOf(tree)) : nullptr;
    // The model is copied, so filling the object in leaves the loaded asset as it was.
    const auto object = model ? World::CopyTree(model->Object()) : World::Make(name, tree.Has("rect"));
    object->SetName(name);
    // Sets this object alone; the objects below a copied model keep their layers.
    object->SetLayer(tree.Has("rect") ? SceneObject::LayerUI : SceneObject::LayerDefault);
    if (tree.Has("model") && !model) {
      // Warn names the current object, so it has to be set before the call.
      _object = object.get();
      Warn("there is no model \"" + ModelFileOf(tree) + "\"");
    }
    Fill(*object, tree, model != nullptr);
    return object;
  }

  /// Of a model, components and objects that are there already are filled instead of added.
  void Fill(SceneObject& object, const Json& tree, bool isModel) {
    object.SetTag(tree["tag"].AsText(object.Tag()));
    if (tree.Has("layer")) {
      // A layer may be given by name or by number. In a model it goes to the whole tree, whose
      // objects exist already.
      object.SetLayer(LayerByName(tree["layer"].Text()).value_or(tree["layer"].AsInt()), isModel);
    }
    object.SetActive(tree["active"].AsBool(object.ActiveSelf()));
    // Queued before the components and children, so placement is read first. The pointer leads
    // into the JSON tree, which must outlive ReadSettings.
    _settings.push_back({&object.Place(), &tree[tree.Has("rect") ? "rect" : "transform"]});
    for (const Json& entry : tree["components"].Items()) {
      const std::string typeName = entry["type"].AsText();
      const ComponentType* type = ComponentType::Find(typeName);
      if (type == nullptr || type->IsAbstract()) {
        _object = &object;
        Warn("there is no component \"" + typeName + "\"");
        // Only this entry is dropped; the other components and the children are still read.
        continue;
      }
      Component* known = isModel ? ComponentOfType(object, *type) : nullptr;
      Component& component = known ? *known : object.Add(*type);
      component.SetEnabled(entry["enabled"].AsBool(true));
      _settings.push_back({&component, &entry["fields"]});
    }
    for (const Json& child : tree["children"].Items()) {
      // In a model, a child entry may name an object at any depth, and that object is refined
      // where it stands. A name not found there makes a new child.
      if (Transform* known = isModel ? FindAtAnyDepth(object.Place(), child["name"].Text()) : nullptr) {
        Fill(known->Object(), child, true);
      } else {
        World::PutBelow(Build(child), object);
      }
    }
  }

  void ReadSettings(SceneObject& root) {
    _root = &root;
    for (const auto& [component, fields] : _settings) {
      // Both Find and Warn work from the current object, so it changes with each entry.
      _object = &component->Object();
      for (const Json::Member& member : fields->Members()) {
        if (const auto* field = component->Type().FindField(member.Key())) {
          field->read(*component, member.value, *this);
        } else {
          Warn(component->Type().Name() + " has no setting \"" + std::string(member.Key()) + "\"");
        }
      }
    }
  }

  // Resolves a path from the current object, or from the root of the template if it starts with a
  // slash. Null when the path climbs above the top or nothing matches.
  SceneObject* Find(std::string_view path) override {
    const Transform* at = &_object->Place();
    if (path.starts_with('/')) {
      at = &_root->Place();
      path.remove_prefix(1);
    }
    while (at != nullptr && (path == ".." || path.starts_with("../"))) {
      at = at->Parent();
      // Drops "../", or just ".." at the end. "../../door" climbs twice and leaves "door", which
      // is then searched for at any depth.
      path.remove_prefix(std::min<size_t>(path.size(), 3));
    }
    // An empty rest or "." means the object reached so far, so "/" alone gives the root.
    if (at != nullptr && !path.empty() && path != ".") {
      at = FindAtAnyDepth(*at, path);
    }
    return at ? &at->Object() : nullptr;
  }

  void Warn(std::string_view problem) override {
    std::string text("template \"" + _name + "\", object \"" + _object->Name() + "\": ");
    Log(LogKind::Warning, text.append(problem));
  }

 private:
  // Owns neither: the component belongs to its object and the fields to the JSON tree.
  struct Settings {
    Component* component;
    const Json* fields;
  };

  std::string _name;
  std::vector<Settings> _settings;
  SceneObject* _root = nullptr;
  SceneObject* _object = nullptr;
};

}  // namespace

std::shared_ptr<SceneObject> ReadTemplate(const Json& tree, std::string_view name) {
  Reader reader(name);
  const auto root = reader.Build(tree);
  reader.ReadSettings(*root);
  return root;
}

std::vector<std::shared_ptr<AssetRequest>> RequestModels(AssetSource& source) {
  std::vector<std::shared_ptr<AssetRequest>> requests;
  if (source.path.ends_with(".prefab")) {
    std::optional<std::string> file = source.read(WholeFile);
    // A plain text search spares parsing the files that never mention a model.
    if (file && file->find("\"model\"") != std::string::npos) {  // few have one
      RequestModelsOf(Json::Parse(*file), requests);
    }
    // The text has been read already, so later reads get it from memory, whole whatever size is
    // asked for. A failed read stays failed. Moving comes last, after the parse above has used the
    // text.
    source.read = [file = std::move(file)](size_t) { return file; };
  }
  return requests;
}

void RefineTemplate(SceneObject& object, const Json& tree) {
  Reader reader(object.Name());
  // Treats the object as a model, so entries fill matching parts before new ones are added.
  reader.Fill(object, tree, true);
  reader.ReadSettings(object);
}

}  // namespace engine
