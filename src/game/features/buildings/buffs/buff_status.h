// CityBuffStatus: what the running buff of a group gives and how long, and how long the peace shield cools
// down.
#pragma once

#include "game/ui/kit.h"

class CityBuffGroupConfigCell;

class CityBuffStatus : public BaseComponent {
 public:
  using Self = CityBuffStatus;
  static void Describe(WindowDescription<Self>& part);

  /// From now on it keeps itself current.
  void ShowGroup(const CityBuffGroupConfigCell& group);
  bool IsCoolingDown() const { return _isCoolingDown; }

 private:
  void Refresh();
  void ShowAmplitude(int32_t buffId);
  void ShowCoolDown();

  const CityBuffGroupConfigCell* _group = nullptr;
  bool _isCoolingDown = false;
  Ref<engine::Text> buffAmplitude;
  Ref<engine::Slider> progressBar;
  Ref<engine::Text> sliderValue;
  Ref<engine::Text> buffCdTime;
};
