// The two builders' buttons on the main screen: what they build, how long it still takes, or that they have
// nothing to do.
#pragma once

#include <memory>
#include <string>

#include "engine/animation/tween.h"
#include "game/ui/kit.h"
#include "game/ui/widgets/pulse.h"

class IJob;
class JobChangedEvent;

class BaseQueueButton : public BaseComponent {
 public:
  enum class Status { None = 0, Idle = 1, Locked = 2, Working = 3 };

  virtual void OnTick(float delta) = 0;
  virtual void OnRegister() = 0;
  virtual void OnRemove() = 0;
  virtual void OnButtonClick() = 0;
  virtual bool HasJob() const { return false; }
  virtual std::shared_ptr<IJob> GetJob() const { return nullptr; }
  void Release() override {}

 protected:
  virtual void UpdateStatus() {}
  /// Shows the other face after a turn.
  virtual void ProcessFlip() = 0;

  engine::Tween curTweenr;  // the turn
  bool _positive = false;   // whether the front is shown
  Status _status = Status::None;
};

class BuildingQueueButton : public BaseQueueButton {
 public:
  static constexpr const char* QUEUE_FREE = "free";
  static constexpr const char* QUEUE_PAY = "pay";

  void OnTick(float delta) override;
  void OnRegister() override;
  void OnRemove() override;
  void OnButtonClick() override;
  void OnEnable() override;
  virtual std::string GetBuilderQueueType() const { return ""; }

 protected:
  enum class ButtonState { none = 0, idle = 1, busy = 2 };

  template <class T>
  static Pane DescribeFaces(WindowDescription<T>& part, const char* name);
  void OnBound() override;
  /// Draws attention to a builder who has nothing to do.
  void ShowIdleEffect(bool isShown);
  void ProcessFlip() override;
  void UpdateView();
  void Turn();
  /// From the edge on, with the other face.
  void TurnOn();

  Ref<engine::Button> _button;
  Ref<engine::SceneObject> _frontSide;
  Ref<engine::Image> _unfreeProgressImg;
  Ref<engine::Image> _freeProgressImg;
  Ref<engine::Image> _hammerIcon;
  Ref<engine::Text> _freeText;
  Ref<engine::Text> _valueText;
  Ref<engine::SceneObject> _backSide;
  Ref<engine::Image> _buildIcon;
  Ref<engine::Transform> _rotator;
  Ref<engine::SceneObject> _effect;
  ButtonState _state = ButtonState::none;
  Pulse _pulse;

 private:
  void OnJobChanged(const JobChangedEvent& event);
};

/// The builder that every player has.
class BuildingQueueOriginButton : public BuildingQueueButton {
 public:
  using Self = BuildingQueueOriginButton;
  bool HasJob() const override;
  std::shared_ptr<IJob> GetJob() const override;
  std::string GetBuilderQueueType() const override { return QUEUE_FREE; }
  static void Describe(WindowDescription<Self>& part);

 protected:
  void UpdateStatus() override;
};

/// The builder that is hired for a time.
class BuildingQueueExtraButton : public BuildingQueueButton {
 public:
  using Self = BuildingQueueExtraButton;
  void OnTick(float delta) override;
  void OnButtonClick() override;
  bool HasJob() const override;
  std::shared_ptr<IJob> GetJob() const override;
  std::string GetBuilderQueueType() const override { return QUEUE_PAY; }
  static void Describe(WindowDescription<Self>& part);

 protected:
  void UpdateStatus() override;

 private:
  /// Whether the first one would come for nothing.
  bool IsOffered() const;

  Ref<engine::SceneObject> _effect2;  // not hired
};
