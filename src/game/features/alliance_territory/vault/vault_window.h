// The vault's window, which the windows of its chests tell what was opened.
#pragma once

#include "framework/service/successor_request.h"
#include "game/features/alliance/parts/members_only.h"
#include "game/features/alliance_territory/vault/parameters.h"
#include "game/ui/kit.h"

class AlliacenVaultSuperMinePage;
class HelpButton;

class AllianceVaultUIMediator : public Window<AllianceVaultParameter, MembersOnly> {
 public:
  using Self = AllianceVaultUIMediator;
  static void Describe(WindowDescription<Self>& window);

  // This and SetPackageOpened change only the parameter held here and redraw; they send nothing,
  // so the caller has to have settled the matter with the server first.
  void SetRewardOpened(int32_t index);
  void SetPackageOpened(int32_t index, int64_t receiver);

 private:
  void OnOpen(const AllianceVaultParameter& given) override;
  void OnClose() override;
  void Refresh();
  void ShowPoints(int64_t last);
  void Tick();
  void AskAnew();
  void OnVaultInfo(const BaseServiceResponse& response);
  void OnRecordClick();

  Ref<HelpButton> _help;
  Ref<engine::Text> _textRefreshTime;
  Ref<engine::Button> _btnRecord;
  Ref<engine::Slider> _pointSlider;
  // Emptied and filled anew by each Refresh, so a reference to one of its cells must not be kept
  // beyond that.
  Ref<PartList> _slots;
  Ref<engine::Text> _textPoint;
  Ref<AlliacenVaultSuperMinePage> _superMinePage;
  SuccessorRequest _successor;
};
