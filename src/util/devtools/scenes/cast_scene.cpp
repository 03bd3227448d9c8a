// The scene "Cast": every figure of the loaded bundles on a field, playing one clip after the other.
#include "engine/animation/animator.h"
#include "engine/assets/asset_bundle.h"
#include "engine/assets/asset_path.h"
#include "engine/assets/object_template.h"
#include "engine/camera/camera.h"
#include "engine/gui/tool_gui.h"
#include "engine/time.h"
#include "framework/core/animation/sprite_actor.h"
#include "util/devtools/scenes/tool_panel.h"
#include "util/skeleton/share_skeleton.h"

namespace {

using engine::SceneObject;
using engine::Vector3;

/// One figure of the show: a model or a flip-book.
class Performer {
 public:
  // Takes the names from the Animator when there is one, else from the SpriteActor, which must
  // then be there. Play chooses in the same order, so the names reach the component they came
  // from.
  explicit Performer(SceneObject& object) : _object(&object) {
    if (const auto* animator = object.Get<engine::Animator>()) {
      std::ranges::for_each(animator->Clips(), [this](const auto& clip) { AddClip(clip->Name()); });
    } else {
      for (const Ref<SpriteAction>& action : object.Get<SpriteActor>()->actions) {
        AddClip(action->Object().Name());
      }
    }
  }

  /// Without the prefix of a flip-book's actions, so that one choice moves models and flip-books alike.
  const std::vector<std::string>& Clips() const { return _clips; }

  /// Its first clip when it has none of that name.
  void Play(const std::string& wanted) const {
    const auto found = std::ranges::find(_clips, wanted);
    // The lists run in parallel: the place of the wanted name in _clips is that of the figure's
    // own name in _states. A name not found takes place 0, so there must be at least one clip.
    const std::string& clip = _states[found == _clips.end() ? 0 : found - _clips.begin()];
    if (auto* animator = _object->Get<engine::Animator>()) {
      animator->Play(clip, 0, 0);
    } else {
      _object->Get<SpriteActor>()->SetAction(clip);
      _object->Get<SpriteActor>()->Play();
    }
  }

  void Face(float yaw, const engine::Camera& camera) const {
    const engine::Quaternion turned = engine::Euler({0, yaw, 0});
    auto* flipBook = _object->Get<SpriteActor>();
    // A model is turned itself. A flip-book takes the rotation of the camera, and the yaw is
    // passed to it as a direction instead.
    _object->Place().SetRotation(flipBook ? camera.Place().Rotation() : turned);
    if (flipBook != nullptr) {
      flipBook->SetDirection(turned * engine::forward);
    }
  }

 private:
  void AddClip(const std::string& state) {
    constexpr std::string_view prefix = "action_";
    // Duplicates are judged by the figure's own name, and both lists grow together. "action_run"
    // is kept as such in _states and as "run" in _clips.
    if (std::ranges::count(_states, state) == 0) {
      _states.push_back(state);
      _clips.push_back(state.substr(state.starts_with(prefix) ? prefix.size() : 0));
    }
  }

  Ref<SceneObject> _object;
  std::vector<std::string> _clips;
  std::vector<std::string> _states;  // what the figure itself calls each of the clips
};

class CastShow : public ToolPanel {
 public:
  void OnBegin() override {
    FindFigures();
    ShowGroup(0);
  }

  void OnFrame() override {
    _timeLeft -= engine::Time::Delta();
    // ShowGroup and the clip buttons set the time to 0, so a new choice begins with the next frame
    // instead of after the rest of the 2.4 seconds.
    if (_timeLeft <= 0) {
      _timeLeft = SecondsForAClip;
      for (const Performer& performer : _performers) {
        // Choice 0 is "every clip": each figure goes round its own list. In round 4 a figure with
        // three clips plays place 1, one with five plays place 4.
        performer.Play(_clip > 0 ? _clips[_clip] : performer.Clips()[_round % performer.Clips().size()]);
      }
      ++_round;
    }
    _yaw += _turns ? 40 * engine::Time::Delta() : 0;
    for (const Performer& performer : _performers) {
      performer.Face(_yaw, *_camera);
    }
  }

  static void Describe(engine::ComponentDescription<CastShow>& type) {
    type.Field("camera", &CastShow::_camera);
  }

 private:
  static constexpr float SecondsForAClip = 2.4f;

  struct Figure {
    std::string group;
    std::shared_ptr<engine::ObjectTemplate> original;
  };

  /// Models are grouped by the first word of their names. Templates around them are left out.
  void FindFigures() {
    for (const auto& bundle : engine::AssetBundle::AllLoaded()) {
      for (const std::string& path : bundle->Paths()) {
        if (!path.ends_with(".glb") && !path.ends_with(".prefab")) {
          continue;
        }
        // The cast is not checked at run time and relies on both suffixes above standing for
        // templates. A null result is passed over.
        const auto original = std::static_pointer_cast<engine::ObjectTemplate>(bundle->Load(path));
        if (!original) {
          continue;
        }
        const std::string& name = original->Name();
        const auto* flipBook = original->Object().Get<SpriteActor>();
        // Parts are tested for first: one that has an Animator as well would otherwise be listed
        // as a figure.
        if (original->Object().Get<CharacterCustomization>()) {
          _parts.push_back(original);
        } else if (flipBook && !flipBook->renderers.empty()) {
          _figures.push_back({"flip-books", original});
        } else if (const auto* animator = original->Object().Get<engine::Animator>();
                   animator && !animator->Clips().empty() && path.ends_with(".glb")) {
          // "archer_red" goes to the group "archer". A name without an underscore is its own
          // group, since substr then takes all of it.
          _figures.push_back({name.substr(0, name.find('_')), original});
        }
      }
    }
    // Sorting makes the figures of a group neighbours, so comparing with the last entry of _groups
    // is enough below. Being stable, it keeps the order in which they were found within a group.
    std::ranges::stable_sort(_figures, {}, &Figure::group);
    for (const Figure& figure : _figures) {
      if (figure.group != _groups.back()) {
        _groups.push_back(figure.group);
      }
    }
  }

  void ShowGroup(int group) {
    constexpr Vector3 spacing(4.4f, 0, 6.5f);
    _group = group;
    _clip = _round = 0;
    _timeLeft = 0;
    // Keeps "every clip" at place 0, on which OnFrame relies, and drops the clips of the previous
    // group.
    _clips.resize(1);
    _performers.clear();
    // Figures and their parts are all put below the field, so destroying it clears the show.
    engine::Destroy(_field);
    _field = &SceneObject::Create("field");
    _field->Place().SetParent(&Place());

    std::vector<Figure> shown = _figures;
    std::erase_if(shown, [&](const Figure& figure) { return group > 0 && figure.group != _groups[group]; });
    const int count = static_cast<int>(shown.size());
    // Ten figures give the root of 15, about 3.87, so 4 columns, and 13 / 4 = 3 rows. Without
    // figures there is still one column, which keeps the division for the rows valid.
    const int columns = std::max(1, static_cast<int>(std::ceil(std::sqrt(1.5f * count))));
    const int rows = (count + columns - 1) / columns;
    for (int i = 0; i < count; ++i) {
      SceneObject& figure = engine::Instantiate(*shown[i].original, &_field->Place());
      // Centres the grid on the field; i / columns is a division of integers and gives the row.
      // With 4 columns and 3 rows, figure 9 is in column 1 of row 2: x is -0.5 * 4.4 = -2.2 and z
      // is -1 * 6.5 = -6.5.
      figure.Place().SetPosition(
          spacing * Vector3(i % columns - (columns - 1) / 2.f, 0, (rows - 1) / 2.f - i / columns));
      figure.Place().SetLocalScale(Vector3(1));
      Dress(figure, i);
      for (const std::string& clip : _performers.emplace_back(figure).Clips()) {
        if (std::ranges::count(_clips, clip) == 0) {
          _clips.push_back(clip);
        }
      }
    }
    _camera->orthographicSize = 1.6f + 1.8f * rows;
  }

  /// Parts are named after their figure. Each figure wears another of its own.
  void Dress(SceneObject& figure, size_t choice) const {
    std::vector<std::shared_ptr<engine::ObjectTemplate>> own;
    std::ranges::copy_if(_parts, std::back_inserter(own),
                         [&](const auto& part) { return part->Name().starts_with(figure.Name() + "_"); });
    if (!own.empty()) {
      // The choice wraps round: with three parts of its own, figure 4 wears part 1.
      engine::Instantiate(*own[choice % own.size()], &_field->Place())
          .Get<CharacterCustomization>()
          ->BindSkeleton(&figure.Place());
    }
  }

  void DrawGUI() override {
    namespace Gui = engine::ToolGui;
    {
      const Gui::Row row;
      if (const int group = Gui::SelectionGrid(_group, _groups, static_cast<int>(_groups.size()));
          group != _group) {
        ShowGroup(group);
      }
      _turns = Gui::Toggle(_turns, "turn");
    }
    if (const int clip = Gui::SelectionGrid(_clip, _clips, 12); clip != _clip) {
      _clip = clip;
      _timeLeft = 0;
    }
  }

  Ref<engine::Camera> _camera;
  Ref<SceneObject> _field;
  std::vector<Figure> _figures;
  std::vector<std::shared_ptr<engine::ObjectTemplate>> _parts;
  std::vector<Performer> _performers;
  std::vector<std::string> _groups{"all"};
  std::vector<std::string> _clips{"every clip"};
  int _group = 0;
  int _clip = 0;
  size_t _round = 0;
  float _timeLeft = 0;
  float _yaw = 220;
  bool _turns = false;
};

REGISTER_COMPONENT(CastShow);

}  // namespace
