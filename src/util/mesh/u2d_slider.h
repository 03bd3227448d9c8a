// Progress bars in the scene: a sprite whose width follows a progress, at once or after a moment.
#pragma once

#include "base/delegate.h"
#include "util/mesh/u2d_sprite_mesh.h"

class U2DSlider : public BrimBehaviour {
 public:
  Ref<U2DSpriteMesh> spriteMesh() const { return m_SpriteMesh; }
  void SetSpriteMesh(Ref<U2DSpriteMesh> spriteMesh);
  /// The bar's width at progress 1.
  float length() const { return m_Length; }
  void SetLength(float length);
  /// 0..1.
  float progress() const { return m_Progress; }
  void SetProgress(float progress);

  void Release() override {}
  void OnBegin() override;
  void OnFrame() override;
  static void Describe(engine::ComponentDescription<U2DSlider>& type);

 private:
  Ref<U2DSpriteMesh> m_SpriteMesh;
  float m_Length = 100;
  float m_Progress = 1;
  bool m_Dirty = false;
};

class U2DDelayedSlider : public BrimBehaviour {
 public:
  /// Called when the bar has reached its new width.
  Delegate<void()> OnTweenFinished;

  Ref<U2DSpriteMesh> spriteMesh() const { return _spriteMesh; }
  void SetSpriteMesh(Ref<U2DSpriteMesh> spriteMesh) { _spriteMesh = spriteMesh; }
  float length() const { return _length; }
  void SetLength(float length) { _length = length; }
  /// Seconds that the bar takes to its new width.
  float duration() const { return _duration; }
  void SetDuration(float duration) { _duration = duration; }
  /// Seconds before it begins.
  float delay() const { return _delay; }
  void SetDelay(float delay) { _delay = delay; }
  float progress() const { return _progress; }
  void SetProgress(float progress);

  /// Shows the full bar at once. The progress, and a slide under way, stay as they are.
  void Reset() { SetWidth(_length); }
  void SetWidth(float width);

  void Release() override {}
  void OnBegin() override { _dirty = true; }
  void OnFrame() override;
  static void Describe(engine::ComponentDescription<U2DDelayedSlider>& type);

 private:
  Ref<U2DSpriteMesh> _spriteMesh;
  float _length = 100;
  float _duration = 0.1f;
  float _delay = 0.5f;
  float _progress = 1;
  bool _dirty = false;
  bool _tween = false;
  double _start = 0;
  float _sourceWidth = 0;
  float _targetWidth = 0;
};
