// Moving the bars.
#include "util/mesh/u2d_slider.h"

#include <limits>

#include "engine/scene/component_type.h"
#include "engine/time.h"

// Drives the width of a sprite from a progress between 0 and 1. The setters of U2DSlider only note
// that something changed, and its next frame writes the width. U2DDelayedSlider takes a new
// progress as the start of a slide, which waits for the delay, moves evenly and then calls
// OnTweenFinished.
REGISTER_COMPONENT(U2DSlider);
REGISTER_COMPONENT(U2DDelayedSlider);

void U2DSlider::Describe(engine::ComponentDescription<U2DSlider>& type) {
  type.Field("spriteMesh", &U2DSlider::m_SpriteMesh);
  type.Field("length", &U2DSlider::m_Length);
  type.Field("progress", &U2DSlider::m_Progress);
}

void U2DDelayedSlider::Describe(engine::ComponentDescription<U2DDelayedSlider>& type) {
  type.Field("spriteMesh", &U2DDelayedSlider::_spriteMesh);
  type.Field("length", &U2DDelayedSlider::_length);
  type.Field("duration", &U2DDelayedSlider::_duration);
  type.Field("delay", &U2DDelayedSlider::_delay);
  type.Field("progress", &U2DDelayedSlider::_progress);
}

void U2DSlider::SetSpriteMesh(Ref<U2DSpriteMesh> spriteMesh) {
  // The comparison has to come before the assignment, or no change would be seen.
  m_Dirty |= !(spriteMesh == m_SpriteMesh);
  m_SpriteMesh = spriteMesh;
}

void U2DSlider::SetLength(float length) {
  m_Dirty |= length != m_Length;
  m_Length = length;
}

void U2DSlider::SetProgress(float progress) {
  progress = std::clamp(progress, 0.f, 1.f);
  m_Dirty |= progress != m_Progress;
  m_Progress = progress;
}

void U2DSlider::OnBegin() {
  // Forces the first width, since fields filled through Describe bypass the setters.
  m_Dirty = true;
  OnFrame();
}

void U2DSlider::OnFrame() {
  if (m_Dirty && m_SpriteMesh) {
    m_SpriteMesh->SetWidth(m_Progress * m_Length);
  }
  // Cleared even without a sprite; setting one later raises the flag again.
  m_Dirty = false;
}

void U2DDelayedSlider::SetProgress(float progress) {
  progress = std::clamp(progress, 0.f, 1.f);
  if (std::abs(progress - _progress) > std::numeric_limits<float>::denorm_min()) {
    _progress = progress;
    _dirty = true;
  }
}

void U2DDelayedSlider::SetWidth(float width) {
  if (_spriteMesh && _spriteMesh->width() != width) {
    _spriteMesh->SetWidth(width);
    _spriteMesh->SetDirty();
  }
}

void U2DDelayedSlider::OnFrame() {
  if (!_spriteMesh) {
    return;
  }
  const double now = engine::Time::RealSinceStartup();
  if (_dirty) {
    _dirty = false;
    // Starting from the present width lets a change in mid-slide go on without a jump, though the
    // delay begins anew.
    _sourceWidth = _spriteMesh->width();
    _targetWidth = std::max(_progress * _length, 0.f);
    _tween = true;
    _start = now;
  }
  const float elapsed = static_cast<float>(now - _start) * engine::Time::Scale();
  if (!_tween || elapsed <= _delay) {
    return;
  }
  const float share = _duration > 0 ? (elapsed - _delay) / _duration : 1;
  if (share < 1) {
    // From 100 to 50, a share of 0.5 gives 75.
    SetWidth(_sourceWidth + share * (_targetWidth - _sourceWidth));
    return;
  }
  // The slide is closed and the final width set before listeners are called.
  _tween = false;
  SetWidth(_targetWidth);
  OnTweenFinished();
}
