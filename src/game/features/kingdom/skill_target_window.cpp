// The two buttons over the city that the king has chosen as the target of a skill.
#include "data/db/user_info.h"
#include "framework/core/n_logger.h"
#include "game/base/module_refer.h"
#include "game/base/scene_refer.h"
#include "game/features/kingdom/kingdom_camera.h"
#include "game/features/kingdom/kingdom_mediator.h"
#include "game/features/kingdom/kingdom_scene.h"
#include "game/features/kingdom/parameters.h"
#include "game/features/player/player_module.h"
#include "game/features/throne/skills/kingdom_skill_module.h"
#include "game/ui/back_key.h"
#include "game/ui/kit.h"

// Stands over the target city and offers to cancel or to use the skill. Use looks up the target's
// row and asks for confirmation; only a yes leads to Cast, which closes the window after the
// request and ends the choosing on the map. Cancel and the back key close it without a cast and
// remove the tile highlight. Opening starts a tween of the view to make room, and closing stops
// it.
class KingdomSkillChooseCastleTouchUIMediator : public Window<KingdomSkillTargetParameter, SceneUIMediator>,
                                                public IBackKeyWindow {
 public:
  using Self = KingdomSkillChooseCastleTouchUIMediator;
  void OnBackKey() override { OnClick_btn_cancel(); }
  static void Describe(WindowDescription<Self>& window);
  engine::Camera* GetActiveSceneCamera() override {
    const auto map = SceneRefer::KingdomScene();
    // Without a kingdom scene there is no camera to place the window by.
    return map ? map->EngineCamera() : nullptr;
  }

 private:
  using SceneUIMediator::OnClose;
  void OnOpen(const KingdomSkillTargetParameter&) override;
  void OnClose() override { _turn.Stop(); }
  void OnClick_btn_use();
  void OnClick_btn_cancel();
  void Cast();

  // Serves both as the window's size and as the room that the view makes for it, so the two can't
  // drift apart.
  static constexpr engine::Vector2 Size{420, 360};
  engine::Tween _turn;  // of the view
};
REGISTER_WINDOW(KingdomSkillChooseCastleTouchUIMediator);

void KingdomSkillChooseCastleTouchUIMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::SceneUI).Plain().Size(Size.x, Size.y).Scene("KingdomScene").Sample([] {
    return KingdomSkillTargetParameter(SceneRefer::KingdomScene()->KingdomCamera()->GetLookAtPosition(), 0,
                                       ModuleRefer::PlayerModule().Uid());
  });
  Pane buttons = window.CardRow().On("sp_panel_dark_solid").Size(404, 0).At(Edge::Bottom);
  buttons.Button("id_uppercase_cancel", &Self::OnClick_btn_cancel).Name("p_btn_cancel").Red();
  buttons.Button("id_uppercase_deploy", &Self::OnClick_btn_use).Name("p_btn_use").Green();
}

void KingdomSkillChooseCastleTouchUIMediator::OnOpen(const KingdomSkillTargetParameter&) {
  // Has to come before MakeRoomFor, which is given the window's place.
  OnLateFrame();  // puts it over its city
  // The room reaches from (-210, -180) to (210, 180) around that place.
  _turn = SceneRefer::KingdomScene()->KingdomCamera()->MakeRoomFor(Place(), -Size / 2.f, Size / 2.f);
}

void KingdomSkillChooseCastleTouchUIMediator::OnClick_btn_use() {
  if (!DBRefer::UserInfoDatabase().FindCell(Given().uid)) {
    NLogger::Error(
        "KingdomSkillChooseCastleTouchUIMediator target user not found in UserInfoDatabase, uid:{0}",
        Given().uid);
    // The window stays open, so the player can still cancel.
    return;
  }
  Ask("id_uppercase_confirm", "throne_skill_deploy_confirm", "0",
      ModuleRefer::KingdomSkillModule().GetSkillDisplayName(Given().skillId))
      .OnYes(this, &Self::Cast);
}

void KingdomSkillChooseCastleTouchUIMediator::Cast() {
  ModuleRefer::KingdomSkillModule().CastSkill(Given().skillId, Given().uid).Then(this, [this] {
    CloseSelf();
    // The map is looked up anew, as it may be gone by the time the request is through.
    if (const auto map = KingdomMediator::Find()) map->StopKingdomSkill();
  });
}

void KingdomSkillChooseCastleTouchUIMediator::OnClick_btn_cancel() {
  CloseSelf();
  // Unlike Cast, this leaves StopKingdomSkill uncalled and takes away only the highlight.
  if (const auto map = KingdomMediator::Find()) map->HideTileHighlight();
}
