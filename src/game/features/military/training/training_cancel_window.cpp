// TrainingCancelUIMediator: asks before a training is broken off.
#include "data/config/troops.h"
#include "game/base/module_refer.h"
#include "game/features/military/training/parameters.h"
#include "game/features/military/training/training_module.h"
#include "game/ui/kit.h"

// Names the unit in training and, on a yes, sends the request that cancels the training in the
// given building slot. OnOpen only fills the text and picture; the request is built from the slot
// alone.
class TrainingCancelUIMediator : public Window<TrainingCancelParameter> {
 public:
  using Self = TrainingCancelUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const TrainingCancelParameter& given) override;
  void OnButtonConfirmClicked();

  Ref<engine::Image> _imageIcon;
  Ref<engine::Text> _textContent;
  Ref<engine::Button> _buttonConfirm;
};

REGISTER_WINDOW(TrainingCancelUIMediator);

void TrainingCancelUIMediator::Describe(WindowDescription<Self>& window) {
  // The sample gives only a unit, which is all that OnOpen reads.
  window.Popup("id_uppercase_cancel_training").Sample([] {
    return TrainingCancelParameter{.unitInternalId = ConfigRefer::UnitStatsConfig().s2i("infantry_t1")};
  });
  Pane row = window.Row();
  row.Stage().Size(170, 170).Image(BIND(_imageIcon));
  row.Paragraph(BIND(_textContent));
  window.Foot().Button("id_uppercase_no", &Self::CloseSelf);
  window.Foot().Button(BIND(_buttonConfirm), "id_uppercase_yes", &Self::OnButtonConfirmClicked).Red();
}

void TrainingCancelUIMediator::OnOpen(const TrainingCancelParameter& given) {
  // For an unknown unit the text and picture are left as they are; the yes button still works, as
  // it doesn't need the unit.
  if (const auto* unit = ConfigRefer::UnitStatsConfig().Find(given.unitInternalId)) {
    _textContent->SetText(Utils::I18N("cancel_training_confirm", "0", unit->LocName()));
    ShowSprite(_imageIcon, unit->ImagePath());
  }
}

void TrainingCancelUIMediator::OnButtonConfirmClicked() {
  const SentRequest request =
      ModuleRefer::TrainingModule().SendCancelTrainingRequest(Given().buildingSlotId, _buttonConfirm);
  // Tells that the request has gone out, not that the server has agreed. With any other result the
  // window stays open, so the player can press again.
  if (request.Result() == ServiceResult::Sent) {
    CloseSelf();
  }
}
