// DiamondConsumeUIMediator: asks before diamonds are spent, with a price that follows a running job.
#pragma once

#include <cstdint>

#include "framework/core/ticker.h"
#include "framework/ui/ui_mediator.h"
#include "framework/ui/window_description.h"
#include "game/features/city/window_parameters.h"

// Declares a window that asks before diamonds are spent and that also ticks, so the time left and
// the price can follow a running job. The question it was opened with is kept in _param, and
// IsTimed reads it without a null check, so _param has to be set first. A job id above zero or the
// use_time flag makes the question a timed one.
class DiamondConsumeUIMediator : public UIMediator, public ISecondTicker {
 public:
  using Self = DiamondConsumeUIMediator;
  using Parameter = DiamondConsumeParameter;

  int64_t Price() const;

  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>& parameter) override;
  void Tick(float delta) override;
  static void Describe(WindowDescription<Self>& window);

 private:
  bool IsTimed() const { return _param->jobId > 0 || _param->use_time; }
  void UpdateTimeArea();
  void ShowTimeLeft(int64_t seconds);
  void OnConfirm();

  Ref<engine::Text> _title;
  Ref<engine::Text> _content;
  Ref<engine::SceneObject> _remaining;
  Ref<engine::Text> _timeout;
  Ref<engine::Button> _confirm;
  Ref<engine::Image> _diamondIcon;
  Ref<engine::Text> _price;
  Ref<engine::Text> _freeText;
  std::shared_ptr<Parameter> _param;
};
