// Reads clips and runs them on scene objects.
#include "engine/animation/animation_clip.h"

#include "engine/log.h"
#include "engine/scene/component_type.h"
#include "engine/scene/scene_object.h"
#include "engine/scene/transform.h"

namespace engine {

namespace {

// Turns JSON descriptions into clips and runs them on scene objects. AnimationClip::Read collects
// events and curves; AnimationPlayback::Advance then moves the time, and Apply samples the curves
// with At and passes the values to Set, which writes them into the object. Advance returns the due
// events without sending them, which is left to its caller. It copies them in list order, so a
// clip's events must stay sorted by time.
std::any ToArgument(const Json& value) {
  if (value.IsText()) {
    return value.AsText();
  }
  if (value.IsInteger()) {
    return value.AsInt();
  }
  return value.IsNumber() ? std::any(static_cast<float>(value.AsDouble())) : std::any();
}

std::vector<float> ToValues(const Json& value) {
  if (!value.IsArray()) {
    return {value.IsBool() ? static_cast<float>(value.AsBool()) : static_cast<float>(value.AsDouble())};
  }
  std::vector<float> values;
  for (const Json& number : value.Items()) {
    values.push_back(static_cast<float>(number.AsDouble()));
  }
  return values;
}

// A single value becomes a plain number and not a list of one, the reverse of what ToValues does.
Json ToJson(const std::vector<float>& values) {
  if (values.size() == 1) {
    return Json(static_cast<double>(values.front()));
  }
  Json array = Json::Array();
  for (const float value : values) {
    array.Add(Json(static_cast<double>(value)));
  }
  return array;
}

// Lets Set use the fields' own readers outside a template. No object can be looked up here, so
// Find answers null.
class SettingReader : public TemplateReader {
 public:
  SceneObject* Find(std::string_view) override { return nullptr; }
  void Warn(std::string_view problem) override {
    Log(LogKind::Warning, "Animation: " + std::string(problem));
  }
};

void Set(SceneObject& object, const std::string& property, const std::vector<float>& value) {
  if (property == "active") {
    // Curves blend between keys, so a linear change from 0 to 1 switches the object just after
    // half-way.
    object.SetActive(value.front() > 0.5f);
    return;
  }
  const size_t dot = property.find('.');
  const std::string component = dot == std::string::npos ? "" : property.substr(0, dot);
  const std::string setting = dot == std::string::npos ? property : property.substr(dot + 1);
  SettingReader reader;
  for (const auto& candidate : object.Components()) {
    // Without a dot the first component is taken. The search ends at the first match, even if that
    // component has no such field.
    if (component.empty() || candidate->Type().Name() == component) {
      if (const auto* field = candidate->Type().FindField(setting)) {
        field->read(*candidate, ToJson(value), reader);
      }
      return;
    }
  }
}

}  // namespace

std::vector<float> AnimationCurve::At(float time) const {
  // Needs at least one key, which Read ensures by dropping curves without any. The key found lies
  // strictly after the time and the one before it does not, so the division below never meets 0,
  // even with two keys at one time.
  const auto next =
      std::find_if(keys.begin(), keys.end(), [time](const Key& key) { return key.time > time; });
  if (next == keys.begin() || next == keys.end()) {
    return next == keys.end() ? keys.back().value : next->value;
  }
  const Key& last = *(next - 1);
  // With linear ease and keys of -900 at 0 s and 0 at 0.4 s, time 0.1 gives the share 0.25 and the
  // value -675.
  const float share = Evaluate(ease, (time - last.time) / (next->time - last.time));
  std::vector<float> value = last.value;
  for (size_t i = 0; i < std::min(value.size(), next->value.size()); ++i) {
    value[i] += (next->value[i] - value[i]) * share;
  }
  return value;
}

std::shared_ptr<AnimationClip> AnimationClip::Read(const std::string& name, const Json& description) {
  auto clip = std::make_shared<AnimationClip>(name);
  // Has to be known before AddEvents, which limits event times to it.
  clip->length = std::max(0.0f, static_cast<float>(description["length"].AsDouble(1)));
  clip->loop = description["loop"].AsBool(false);
  clip->AddEvents(description["events"]);
  for (const Json& curve : description["curves"].Items()) {
    AnimationCurve read{
        curve["target"].AsText(), curve["property"].AsText(), EaseOf(curve["ease"].AsText()), {}};
    for (const Json& key : curve["keys"].Items()) {
      read.keys.push_back({static_cast<float>(key[0].AsDouble(0)), ToValues(key[1])});
    }
    if (read.keys.empty()) {
      Log(LogKind::Warning, "Animation \"" + name + "\": the curve of \"" + read.property + "\" has no keys");
    } else {
      clip->curves.push_back(std::move(read));
    }
  }
  return clip;
}

void AnimationClip::AddEvents(const Json& descriptions) {
  for (const Json& event : descriptions.Items()) {
    // An event placed later than the end would never be passed, so it moves to the end.
    const float time = std::min(static_cast<float>(event["time"].AsDouble(0)), length);
    events.push_back({time, event["call"].AsText(), ToArgument(event["with"])});
  }
  // Stable, so events at the same time are called in the order in which they were added.
  std::stable_sort(events.begin(), events.end(),
                   [](const AnimationEvent& a, const AnimationEvent& b) { return a.time < b.time; });
}

std::shared_ptr<AnimationClip> AnimationClip::Clone() const {
  auto copy = std::make_shared<AnimationClip>(Name(), length);
  copy->loop = loop;
  copy->curves = curves;
  copy->events = events;
  copy->motions = motions;
  return copy;
}

std::shared_ptr<AnimationClip> AnimationClip::Default(const std::string& name) {
  constexpr int hit = 2;
  constexpr int end = 3;
  auto clip = std::make_shared<AnimationClip>(name, 0.8f);
  clip->events = {{0.4f, "OnAnimation", hit}, {0.8f, "OnAnimation", end}, {0.8f, "OnAnimationEnd", {}}};
  return clip;
}

std::vector<AnimationEvent> AnimationPlayback::Advance(SceneObject& object, float delta) {
  std::vector<AnimationEvent> due;
  if (!clip) {
    return due;
  }
  const double length = clip->length;
  const bool isLooping = clip->loop && length > 0;
  const double step = double{delta} * speed;
  const double from = time;
  // A looping clip's time keeps growing and its runs are told apart by division; otherwise the
  // time stops at 0 or at the length.
  time = isLooping ? time + step : std::clamp(time + step, 0.0, length);
  // Comes before the events are returned, so their receivers find the object in its new state.
  Apply(object);

  const auto takeEvents = [&](double start, double end, bool withStart) {
    const auto isDue = [=](const AnimationEvent& event) {
      // The start is left out and the end is included: steps from 0.2 to 0.3 and from 0.3 to 0.4
      // call an event at 0.3 once.
      const bool isPassed =
          start <= end ? event.time > start && event.time <= end : event.time < start && event.time >= end;
      return isPassed || (withStart && event.time == start);
    };
    std::copy_if(clip->events.begin(), clip->events.end(), std::back_inserter(due), isDue);
  };
  // The first step must include its start, or an event at time 0 would be missed.
  const bool isFirst = !std::exchange(_hasStarted, true);
  if (!isLooping) {
    takeEvents(from, time, isFirst);
    return due;
  }
  // One run after the other; a step over very many of them calls the events of the last few only.
  constexpr double mostRuns = 4;
  const double firstRun = std::max(std::floor(from / length), std::floor(time / length) - mostRuns);
  for (double run = firstRun; run * length <= time && step > 0; ++run) {
    const double start = std::max(from - run * length, 0.0);
    // With length 1, a step from 0.9 to 1.2 takes 0.9 to 1 in run 0, then 0 to 0.2 in run 1. Run 1
    // began after 0.9, so its events at 0 count too.
    takeEvents(start, std::min(time - run * length, length), start == 0 && (isFirst || run * length > from));
  }
  return due;
}

float AnimationPlayback::TimeInRun() const {
  const double length = clip->length;
  // Rounding down also suits negative times: at length 1, 2.5 gives 0.5 and -0.2 gives 0.8.
  return static_cast<float>(clip->loop && length > 0 ? time - std::floor(time / length) * length : time);
}

void AnimationPlayback::Apply(SceneObject& object) const {
  for (const AnimationCurve& curve : clip->curves) {
    // Looked up anew at each call; a curve whose target is not found is skipped. The clip itself
    // must be set.
    Transform* target = curve.target.empty() ? &object.Place() : object.Place().Find(curve.target);
    if (target != nullptr) {
      Set(target->Object(), curve.property, curve.At(TimeInRun()));
    }
  }
}

float AnimationPlayback::NormalizedTime() const {
  // No clip or a length of 0 counts as finished, which also avoids dividing by 0.
  return clip && clip->length > 0 ? static_cast<float>(time / clip->length) : 1;
}

bool AnimationPlayback::IsAtEnd() const {
  return !clip || (!clip->loop && (speed < 0 ? time <= 0 : time >= clip->length));
}

}  // namespace engine
