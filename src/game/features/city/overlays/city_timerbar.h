// The bar under a building while one of its jobs runs: how far it is, what it is, and help or a free finish.
#pragma once

#include <memory>
#include <string>

#include "data/job.h"
#include "framework/core/event_manager.h"
#include "game/ui/scene/scene_ui_mediator.h"

class TimerbarUIMediator : public SceneUIMediator {
 public:
  using Self = TimerbarUIMediator;
  class TimerbarUIParameter : public SceneUIParameter {
   public:
    std::shared_ptr<IJob> jobData;
  };

  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>& parameter) override;
  void Tick(float delta) override;
  static void Describe(WindowDescription<Self>& window);

 protected:
  int64_t _jobID = 0;

 private:
  void OnTimerbarRemove(const IEvent& event);

  Ref<engine::Slider> _slider;
  Ref<engine::Text> _textTime;
  std::shared_ptr<TimerbarUIParameter> _para;
};

class CityTimerbarUIMediator : public TimerbarUIMediator {
 public:
  using Self = CityTimerbarUIMediator;
  class CityTimerbarUIParameter : public TimerbarUIParameter {
   public:
    std::string tipImageName;          // the kind of work; empty for none
    std::string tipInfo;               // what is being made
    Delegate<void()> onFreeHelpShow;   // a button takes the place over the building
    Delegate<void()> onFreeHelpClose;  // and leaves it
  };

  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>& parameter) override;
  void Tick(float delta) override;
  engine::Camera* GetActiveSceneCamera() override { return _cityCamera.Find(); }
  bool NeedCombineCanvas() const override { return true; }
  static void Describe(WindowDescription<Self>& window);

 private:
  void UpdateUI();
  std::string DescribeJob() const;
  void ShowTopButton(engine::Button* button);
  void OnHelpBtnClick();
  void OnFreeBtnClick();
  void OnJobDelete(const IEvent& event);

  Ref<engine::Button> _buttonHelp;
  Ref<engine::Text> _helpText;
  Ref<engine::Button> _buttonFree;
  Ref<engine::Text> _freeText;
  Ref<engine::Image> _imageLeftTip;
  Ref<engine::SceneObject> _ongoingDescGo;
  Ref<engine::Text> _ongoingDesc;
  std::shared_ptr<CityTimerbarUIParameter> _para;
  CityCameraFinder _cityCamera;
};

using CityTimerbarParameter = CityTimerbarUIMediator::CityTimerbarUIParameter;
