// The view of the beast hospital: the beast that is being healed lies beside it, and a bubble collects healed
// ones.
#include "data/city_constant.h"
#include "data/config/beast.h"
#include "data/db/beast.h"
#include "data/db/city_tile.h"
#include "engine/animation/animator.h"
#include "engine/scene/transform.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_refer.h"
#include "game/base/scene_refer.h"
#include "game/features/battle/actor_type_data.h"
#include "game/features/beast/beast_module.h"
#include "game/features/city/city_scene.h"
#include "game/features/city/city_utils.h"
#include "game/features/city/views/bubble_tile_view.h"
#include "game/features/city/views/tile_view_factory.h"
#include "game/features/player/player_module.h"
#include "net/requests/city.h"

namespace {

// Shows the state of beast healing at the building. TryAddBeast compares the beast in healing with
// _beastId and, if it is another one, loads its model; OnDinoModelLoaded then moves the model out
// of the slot to the city root. Changes in the player's beast rows lead back to TryAddBeast. Apart
// from this, a bubble appears while the building holds healed beasts, and a click on it sends the
// request to collect them.
class DinosaurHospitalView : public BubbleTileView {
 public:
  void OnClickBubble(engine::SceneObject&) override {
    // If the request was not sent, nothing changes and the player can click again. The bubble
    // itself stays until the success of CityCollectBeastParameter hides it.
    if (ModuleRefer::BeastModule().CollectHealBeast(SlotId(), {}) == ServiceResult::Sent) {
      _bubbleView->HideLocker();
      RaiseEvent(EventConstant::BEAST_RECOVER_END);
    }
  }

 protected:
  void ListenWhileCreated(Listeners& listen) override {
    listen.Success<CityCollectBeastParameter>(&DinosaurHospitalView::HideBubble);
  }

  void ListenWhileShown(Listeners& listen) override {
    listen.On(DBRefer::BeastDatabase().OnChanged, &DinosaurHospitalView::OnBeastChanged);
  }

  void DoAddHeadIcon() override {
    // A locked building gives null, which counts like an empty list: no bubble.
    const auto healed = IsBuildingUnlock() ? TileData()->GetForgeInBuilding() : nullptr;
    if (healed && !healed->empty()) {
      ShowBubble("sp_icon_scene_city_building_beast_info");
    }
  }

  void TryAddBeast() override {
    const auto beast = DBRefer::BeastDatabase().GetBeastHealing();
    if (!beast) {
      TryRemoveBeast();
    } else if (beast->i_beast != _beastId) {
      // Set before the model is made, because CreateDinoModel finds the beast through it. A
      // further change of the same beast's row then matches the id and does not load the model
      // again.
      _beastId = beast->i_beast;
      CreateDinoModel();
    }
  }

  void TryRemoveBeast() override {
    DeleteDinoModel();
    // Without this, the same beast coming back for healing would match the old id and get no
    // model.
    _beastId = 0;
  }

 private:
  const BeastConfigCell* Patient() const {
    return _beastId == 0 ? nullptr : ConfigRefer::BeastConfig().Find(static_cast<int32_t>(_beastId));
  }

  void CreateDinoModel() {
    DeleteDinoModel();
    const BeastConfigCell* beast = Patient();
    // If the beast has no config or no actor data, no model is requested, but _beastId stays set,
    // so later changes of the row do not try again.
    if (const ActorData* actor = beast ? ActorTypeData::Instance().GetActorData(beast->Id) : nullptr) {
      _modelHelper.CreateGameObject(ActorResourceUtils::GetActorPath(actor->prefab), AttachPlace(),
                                    To<&DinosaurHospitalView::OnDinoModelLoaded>(this));
    }
  }

  void OnDinoModelLoaded(engine::SceneObject* model) {
    if (model == nullptr) {
      return;
    }
    _dinosaur = model;
    // Patient is used without a null check: a model is requested only for a beast that was found,
    // and TryRemoveBeast cancels the creation before it clears the id.
    const bool flies = Patient()->Id == "beast_pterosaur";
    // A slot is scaled flat, which a solid must not be. The beast lies in the pen, before the building's
    // picture.
    engine::Transform& place = model->Place();
    place.SetLocalPosition({-15, flies ? 5 : -15, 0});
    // The place is read in world space while the model still hangs in the slot. The new parent is
    // set without keeping the world position, so this value puts the model back once scale and
    // angles are set.
    const engine::Vector3 pen = place.Position();
    place.SetParent(&SceneRefer::CityScene()->CityRoot->Place(), false);
    place.SetLocalScale(engine::Vector3(0.2f));
    place.SetLocalEulerAngles({25, -130, 19});
    place.SetPosition(pen);
    // Comes after the final position is set; the shift of half a unit against forward is then
    // added on top of the order this gives.
    CityUtils::UpdateZOrder(place);
    place.SetPosition(place.Position() - engine::forward * 0.5f);
    model->SetLayer(GetAttachRoot()->Layer(), true);
    if (auto* animator = model->GetInChildren<engine::Animator>(true)) {
      animator->Play("action_fail");
    }
    SceneRefer::CityScene()->ShowDinoWalk();  // another beast has to roam now
  }

  void DeleteDinoModel() {
    GameObjectCreateHelper::DestoryGameObject(std::exchange(_dinosaur, nullptr).Get());
    // Stops a load still on its way, which would otherwise deliver the former beast after this one
    // was removed.
    _modelHelper.CancelAllCreate();
  }

  void OnBeastChanged(const std::shared_ptr<BeastDatabaseCell>& row) {
    // Rows of other players can change too; they say nothing about this hospital.
    if (row->uid == ModuleRefer::PlayerModule().Uid()) {
      TryAddBeast();
    }
  }

  int64_t _beastId = 0;  // whose model is shown, or on its way
  Ref<engine::SceneObject> _dinosaur;
  GameObjectCreateHelper _modelHelper;
};

const TileViewFactory::Entry<DinosaurHospitalView> dinosaurHospitalView({CityConstant::DINOSAUR_HOSPITAL});

}  // namespace
