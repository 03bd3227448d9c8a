// AllianceLogCell: a line of the log. A tap leads to where it has happened.
#pragma once

#include "game/features/alliance/log/alliance_log_module.h"
#include "game/ui/kit.h"

class AllianceLogCell : public ListCell<AllianceLogModule::AllianceLogPageData> {
 public:
  using Self = AllianceLogCell;
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnFeed(const AllianceLogModule::AllianceLogPageData& line) override;
  void OnGotoBtnPressed();

  Ref<engine::Image> _background;
  Ref<engine::Image> logIcon;
  Ref<engine::Text> logContent;
  Ref<engine::Text> time;
};
