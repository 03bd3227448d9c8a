// The bar under a building while one of its jobs runs: how far it is, what it is, and help or a free finish.
#pragma once

#include <memory>
#include <string>

#include "data/job.h"
#include "game/base/job_events.h"
#include "game/ui/kit.h"
#include "game/ui/scene/scene_ui_mediator.h"

class TimerbarUIParameter : public SceneUIMediator::SceneUIParameter {
 public:
  std::shared_ptr<IJob> jobData;
};

/// Progress and time of a job. `Taken` is a TimerbarUIParameter, or derived from it.
template <class Taken = TimerbarUIParameter>
class TimerbarUIMediator : public Window<Taken, SceneUIMediator> {
 public:
  void Tick(float) override {
    if (const auto& job = this->Given().jobData) {
      _slider->SetValue(job->PastPercent());
      _textTime->SetText(Utils::FormatSimpleTime(job->LeftTime()));
    }
  }

 protected:
  void OnOpen() override {
    TimerbarUIMediator::Tick(0);  // what derived windows add waits for the next second
    this->Listen().template Event<TimerBarRemoveEvent>([this](const TimerBarRemoveEvent& event) {
      if (event.Job && event.Job->JobId() == JobId()) {
        this->CloseSelf();
      }
    });
  }
  int64_t JobId() const { return this->Given().jobData ? this->Given().jobData->JobId() : 0; }

  Ref<engine::Slider> _slider;
  Ref<engine::Text> _textTime;
};

class CityTimerbarUIParameter : public TimerbarUIParameter {
 public:
  std::string tipImageName;          // the kind of work; empty for none
  std::string tipInfo;               // what is being made
  Delegate<void()> onFreeHelpShow;   // a button takes the place over the building
  Delegate<void()> onFreeHelpClose;  // and leaves it
};

class CityTimerbarUIMediator : public TimerbarUIMediator<CityTimerbarUIParameter> {
 public:
  using Self = CityTimerbarUIMediator;
  void Tick(float delta) override;
  engine::Camera* GetActiveSceneCamera() override { return _cityCamera.Find(); }
  bool NeedCombineCanvas() const override { return true; }
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void OnClose() override;
  void UpdateUI();
  std::string DescribeJob() const;
  void ShowTopButton(engine::Button* button);
  void OnHelpBtnClick();
  void OnFreeBtnClick();
  void OnJobDelete();

  Ref<engine::Button> _buttonHelp;
  Ref<engine::Button> _buttonFree;
  Ref<engine::Image> _imageLeftTip;
  Ref<engine::SceneObject> _ongoingDescGo;
  Ref<engine::Text> _ongoingDesc;
  CityCameraFinder _cityCamera;
};
