// RadarDetailUIMediator: all that the watchtower sees of one march or rally. The server says what that is.
#include "data/city_constant.h"
#include "data/config/building_type.h"
#include "data/db/city_tile.h"
#include "data/db/march.h"
#include "game/base/march_events.h"
#include "game/base/module_refer.h"
#include "game/features/mail/components/mail_builder.h"
#include "game/features/military/radar/parameters.h"
#include "game/features/military/radar/radar_module.h"
#include "game/features/player/player_module.h"
#include "game/ui/kit.h"

// Shows one entry, handed over at opening, and lays out the server's answer with the parts that
// mails are built from. While open it follows the march: it loads anew or closes as the march
// changes.
class RadarDetailUIMediator : public Window<RadarDetailParameter> {
 public:
  using Self = RadarDetailUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const RadarDetailParameter& given) override;
  void ShowTitle();
  void Load();
  void OnMarchChanged(const std::shared_ptr<MarchDatabaseCell>& march);

  Ref<engine::Text> _title;
  Ref<engine::SceneObject> _root;
};

REGISTER_WINDOW(RadarDetailUIMediator);

namespace {

/// A march that is on its way to the player.
RadarDetailParameter SampleAttack() {
  const auto entry = std::make_shared<RadarInfoItemData>();
  if (const auto march = DBRefer::MarchDatabase().First([](const MarchDatabaseCell& one) {
        return one.opp_uid == ModuleRefer::PlayerModule().Uid() && one.uid != one.opp_uid;
      })) {
    entry->uid = march->uid;
    entry->entity_id = march->march_id;
    entry->type = march->type;
  }
  return {.data = entry};
}

}  // namespace

void RadarDetailUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup().Title(BIND(_title)).Size(960, 0).Sample(&SampleAttack);
  window.Scroll().Column(BIND(_root, "p_root"));
}

void RadarDetailUIMediator::OnOpen(const RadarDetailParameter&) {
  ShowTitle();
  Listen().Event<RadarDetailInfoCloseEvent>(&Self::CloseSelf);
  Listen().On(DBRefer::MarchDatabase().OnChanged, &Self::OnMarchChanged);
  Load();
}

// Also called while details are already shown. The old ones stay until the answer is there, and
// only then make room, so the window isn't blank in between.
void RadarDetailUIMediator::Load() {
  ModuleRefer::RadarModule()
      .SendGetIncommingMarchDetail(*Given().data)
      .Then(this, [this](const BaseServiceResponse& response) {
        for (const auto& outdated : _root->Place().Children()) {
          // Hidden first, so that the old parts are out of sight beside the new ones even if their
          // destruction takes a moment.
          outdated->SetActive(false);
          engine::Destroy(Ref<engine::SceneObject>(outdated.get()));
        }
        MailBuilder(*_root, nullptr).BuildComponents(response.payload, false);
      });
}

/// It hurries, or turns back.
void RadarDetailUIMediator::OnMarchChanged(const std::shared_ptr<MarchDatabaseCell>& march) {
  const RadarInfoItemData& shown = *Given().data;
  // For a rally entity_id is the id of the rally, so it can't be compared with a march_id; rallies
  // are therefore not followed here. A march must match in both its sender and its id.
  if (shown.type == MarchDatabaseCell::EnumType::rally || march->uid != shown.uid ||
      march->march_id != shown.entity_id) {
    return;
  }
  // Still marching means that its details may be new. Any other state ends the approach, and the
  // window with it.
  if (march->state == MarchDatabaseCell::EnumState::marching) {
    Load();
  } else {
    CloseSelf();
  }
}

void RadarDetailUIMediator::ShowTitle() {
  const auto* type = ConfigRefer::BuildingTypeConfig().Find(CityConstant::WATCHTOWER);
  // The tower is looked up by the type's InternalId, so it needs the type. If either is missing
  // the window still gets a title, with level 0.
  const auto tower = type ? DBRefer::CityTileDatabase().GetByBuildingType(type->InternalId) : nullptr;
  _title->SetText(Format("{0} Lv.{1}", type ? type->LocName() : "", tower ? tower->level : 0));
}
