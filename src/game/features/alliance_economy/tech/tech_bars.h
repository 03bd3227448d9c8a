// AllianceDonateBar: how far the donations to a technology have come. AllianceResearchingBar: how long a
// research still takes.
#pragma once

#include <array>
#include <cstdint>
#include <memory>

#include "game/ui/kit.h"

class AllianceResearchMainConfigCell;
class IJob;

struct AllianceDonateBarData {
  int32_t i_research_group = 0;
};

class AllianceDonateBar : public Part<AllianceDonateBarData> {
 public:
  using Self = AllianceDonateBar;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnFeed(const AllianceDonateBarData& data) override;
  std::array<engine::Slider*, 5> Parts() const;

  Ref<engine::Slider> _progress1;
  Ref<engine::Slider> _progress2;
  Ref<engine::Slider> _progress3;
  Ref<engine::Slider> _progress4;
  Ref<engine::Slider> _progress5;
  Ref<engine::Text> _donateValue;
};

struct AllianceResearchingBarData {
  int64_t i_job = 0;      // of the player's alliance
  bool showDesc = false;  // tells what is being researched
};

class AllianceResearchingBar : public Part<AllianceResearchingBarData> {
 public:
  using Self = AllianceResearchingBar;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnFeed(const AllianceResearchingBarData& data) override;
  void Tick();

  Ref<engine::Text> _researchingDesc;
  Ref<engine::Slider> _slider;
  Ref<engine::Text> _researchingTime;
  std::shared_ptr<IJob> _job;
};

/// Of a level's first benefit, as "+4%"; empty without one.
std::string BenefitOfLevel(const AllianceResearchMainConfigCell* level);
/// "Building speed: +4%"
std::string DescribeTechnology(int32_t i_research_group, const AllianceResearchMainConfigCell* level);
