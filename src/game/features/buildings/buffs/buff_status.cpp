/*
 * Shows how one group of city buffs stands: the benefit and the time left of the running buff, and
 * the cooldown of the peace shield. ShowGroup chooses the group and starts a refresh in each
 * frame. Each refresh reads the job and the buff anew from the modules, so the group is the only
 * input that is kept between frames.
 */
#include "game/features/buildings/buffs/buff_status.h"

#include "data/config/city_buff.h"
#include "data/job.h"
#include "game/base/module_refer.h"
#include "game/features/buildings/buffs/city_buff_module.h"
#include "game/features/economy/benefits/benefit_text.h"
#include "game/features/hud/jobs/job_module.h"

REGISTER_PART(CityBuffStatus);

void CityBuffStatus::Describe(WindowDescription<Self>& part) {
  Pane rows = part.Column().Spacing(2);
  rows.Text(BIND(buffAmplitude, "p_text_amplitude")).Bold().Small();
  rows.Bar(BIND(progressBar, "p_progress_bar_time")).Caption(BIND(sliderValue, "p_progress_bar_time_value"));
  rows.Text(BIND(buffCdTime, "p_text_buff_cd_time")).Small();
}

void CityBuffStatus::ShowGroup(const CityBuffGroupConfigCell& group) {
  // Must be set before Refresh, which reads it unchecked. Only the address is kept, so the row has
  // to outlive this part.
  _group = &group;
  Refresh();
  Listen().EveryFrame(&Self::Refresh);
}

void CityBuffStatus::Refresh() {
  const CityBuffModule& buffs = ModuleRefer::CityBuffModule();
  const auto job = ModuleRefer::JobModule().GetUserJob(buffs.GetJobId(_group->InternalId));
  SetVisible(progressBar, job != nullptr);
  if (job) {
    sliderValue->SetText(Utils::FormatSimpleTime(job->LeftTime()));
    progressBar->SetValue(job->LeftPercent());
  }
  // Without a job the id is 0, which stands for no buff and hides the benefit.
  ShowAmplitude(job ? buffs.GetActiveBuffMainId(_group->InternalId) : 0);
  ShowCoolDown();
}

void CityBuffStatus::ShowAmplitude(int32_t buffId) {
  const auto* buff = ConfigRefer::CityBuffMainConfig().Find(buffId);
  // The test for emptiness protects the read of the first benefit below; further benefits of the
  // buff aren't shown.
  const bool hasBenefit = buff && !buff->Benefit.empty();
  SetVisible(buffAmplitude, hasBenefit);
  if (hasBenefit) {
    const auto& [id, value] = *buff->Benefit.begin();
    const Benefit benefit{id, value};
    buffAmplitude->SetText(benefit.LocName() + " " + BenefitExtension::GetValueStrColor(benefit));
  }
}

void CityBuffStatus::ShowCoolDown() {
  // Groups other than the peace shield count as having 0 left, which hides the text. The cooldown
  // doesn't depend on the job, so it can show while no buff is running.
  const int64_t left =
      IsPeaceShieldGroup(_group) ? ModuleRefer::CityBuffModule().GetPeaceShiledCDLeftTime() : 0;
  _isCoolingDown = left > 0;
  SetVisible(buffCdTime, _isCoolingDown);
  if (_isCoolingDown) {
    buffCdTime->SetText(Utils::I18N("id_cooldown") + " " + Utils::FormatSimpleTime(left));
  }
}
