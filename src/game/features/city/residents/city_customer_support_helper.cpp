// CityCustomerSupportHelper: the signpost in the city that leads to help, and sparkles when support has
// written.
#include "engine/scene/component_type.h"
#include "framework/core/scene_contracts.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/features/city/interactive_trigger.h"
#include "game/features/player/account/parameters.h"
#include "game/features/player/support/customer_support_module.h"
#include "game/ui/kit.h"
#include "util/mesh/u2d_text_mesh.h"

// Text and effect follow one flag, whether support has a message. It is read on enabling and again
// at every response event until the component is disabled.
class CityCustomerSupportHelper : public BrimBehaviour, public IInteractiveableReceiver {
 public:
  using Self = CityCustomerSupportHelper;
  static void Describe(engine::ComponentDescription<Self>& type);

  // The trigger is used unchecked, so the scene has to assign it; text and effect may be left out.
  void OnBegin() override { _trigger->SetReceiver(*this); }
  void OnEnable() override;
  void OnDisable() override { _listeners.End(); }
  void Release() override {}

  void OnClick(engine::SceneObject&) override { Open<CustomerSupportUIMediator>(); }

 private:
  void CheckMessage();

  Ref<InteractiveTrigger> _trigger;
  Ref<U2DTextMesh> _text;
  Ref<engine::SceneObject> effect;
  Listeners _listeners{this};
};

REGISTER_COMPONENT(CityCustomerSupportHelper);

void CityCustomerSupportHelper::Describe(engine::ComponentDescription<Self>& type) {
  type.Field("trigger", &Self::_trigger);
  type.Field("text", &Self::_text);
  type.Field("effect", &Self::effect);
}

void CityCustomerSupportHelper::OnEnable() {
  // Listening starts before SetSupportResponse, so that an event raised during that call already
  // finds its listener.
  _listeners.Event(EventConstant::CUSTOMER_SUPPORT_RESPONSE_CALLBACK, &Self::CheckMessage);
  ModuleRefer::CustomerSupportModule().SetSupportResponse();
  // Shows the state known now, since the event tells only of later changes.
  CheckMessage();
}

void CityCustomerSupportHelper::CheckMessage() {
  // Both are needed: if one is missing, the other keeps the look it has in the scene.
  if (!effect || !_text) {
    return;
  }
  const bool hasMessage = ModuleRefer::CustomerSupportModule().HaveMsg();
  effect->SetActive(hasMessage);
  _text->SetText(Utils::I18N(hasMessage ? "account_customer_service_message_tip" : "id_help_&_support"));
}
