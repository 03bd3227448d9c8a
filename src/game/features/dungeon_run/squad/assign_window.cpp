// BeastDungeonAssignUIMediator: the beasts that may go into one place of the squad, or those that are in it.
#include <algorithm>

#include "data/db/beast_dungeon.h"
#include "framework/ui/kit/late_rows.h"
#include "game/base/module_refer.h"
#include "game/features/beast/beast_module.h"
#include "game/features/beast/detail/beast_detail_pages.h"
#include "game/features/beast/parts/beast_icon_component.h"
#include "game/features/dungeon/beast_dungeon_module.h"
#include "game/features/dungeon_run/parameters.h"
#include "game/features/dungeon_run/skills/beast_dungeon_skills.h"
#include "game/features/player/player_module.h"

/// One beast, with what it can do in the dungeon.
class BeastDungeonBeastDetailRenderer : public BaseComponent {
 public:
  using Self = BeastDungeonBeastDetailRenderer;

  /// Without buttons for slot -1.
  void SetData(const BeastPointer& beast, int32_t slot, int32_t secret);
  void UpdateUI();
  static void Describe(WindowDescription<Self>& part);

 private:
  // The handlers change nothing in the row itself. The tag and the buttons follow when the window
  // hears of the changed progress and calls UpdateUI.
  void OnRemove() { ModuleRefer::BeastDungeonModule().RemoveBeast(_slot, _secret); }
  void OnAssign() { ModuleRefer::BeastDungeonModule().AssigenBeast(_beast->i_beast, _slot, _secret); }
  void OnSkillClick() { Open<BeastDungeonSkillUIMediator>({.beastInternalId = Beasts::IdOf(*_beast)}); }

  Ref<BeastIconComponent> _beastIcon;
  Ref<engine::Text> _beastNameText;
  Ref<engine::SceneObject> _assigened;
  Ref<engine::Text> _healthText;
  Ref<engine::Text> _powerText;
  Ref<PartList> _items;
  Ref<engine::Button> _removeButton;
  Ref<engine::Button> _assignButton;
  Ref<engine::Button> _skillButton;
  // Set by SetData, which has to come before UpdateUI or a click, as these dereference it.
  BeastPointer _beast;
  // The place that the buttons act on; -1 marks a row that is just for looking at.
  int32_t _slot = -1;
  // Picks the dungeon progress that the row reads, and goes along with each assign or remove
  // request.
  int32_t _secret = 0;
};

// Has two uses, told apart by the slot it is given: -1 lists the beasts in the squad, another
// value lists those that may go into that place.
class BeastDungeonAssignUIMediator : public Window<BeastDungeonAssignParameter> {
 public:
  using Self = BeastDungeonAssignUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const BeastDungeonAssignParameter& given) override;
  void ListSquad(const BeastDungeonDatabaseCell& progress);
  void ListCandidates(const BeastDungeonDatabaseCell& progress);
  void OnBeastDungeonChanged(const std::shared_ptr<BeastDungeonDatabaseCell>& row);

  Ref<engine::Text> _titleText;
  Ref<PartList> _items;
};

REGISTER_PART(BeastDungeonBeastDetailRenderer);
REGISTER_WINDOW(BeastDungeonAssignUIMediator);

void BeastDungeonBeastDetailRenderer::Describe(WindowDescription<Self>& part) {
  Pane card = part.Card();
  Pane head = card.Row();
  head.Part(BIND(_beastIcon, "p_avatar_beast"));
  Pane facts = head.Column();
  Pane name = facts.Row();
  name.Heading(BIND(_beastNameText, "p_text_beast_name"));
  name.Text(BIND(_assigened, "p_item_tag_assigned"), "id_assigned").Small().Bold().Fit();
  Pane values = facts.Row();
  values.Amount("sp_icon_health", BIND(_healthText, "p_text_hp")).Share(1);
  values.Amount("sp_icon_attack", BIND(_powerText, "p_text_power")).Share(1);
  Pane buttons = head.Column().Size(170, 0);
  // Both buttons are laid out in the same column, but UpdateUI shows at most one of them,
  // depending on whether the beast is assigned.
  buttons.Button(BIND(_assignButton, "p_btn_assign"), "id_uppercase_assign", &Self::OnAssign).Green();
  buttons.Button(BIND(_removeButton, "p_btn_remove"), "id_uppercase_remove", &Self::OnRemove).Red();
  buttons.Button(BIND(_skillButton, "p_skill_response"), "id_uppercase_skills", &Self::OnSkillClick);
  card.Repeat<BeastDungeonSkillRenderer>(BIND(_items, "p_skill_layout"), 2);
}

// Fills the parts that stay the same for a beast, its icon and skills, then leaves to UpdateUI
// what can change while the window is open. The three fields are stored first because UpdateUI
// reads them.
void BeastDungeonBeastDetailRenderer::SetData(const BeastPointer& beast, int32_t slot, int32_t secret) {
  _beast = beast;
  _slot = slot;
  _secret = secret;
  _beastIcon->SetDungeonData(beast, {});
  BeastExploreComponent::UpdateSkills(beast, *_items);
  UpdateUI();
}

// Reads the progress afresh on each call instead of keeping it, so it can be called again after
// any change without new data for the row.
void BeastDungeonBeastDetailRenderer::UpdateUI() {
  const int32_t id = Beasts::IdOf(*_beast);
  const auto progress = DBRefer::BeastDungeonDatabase().GetMyBeastDungeon(_secret);
  // Without progress the beast counts as not assigned. The test covers every place of the squad,
  // not just _slot.
  const bool isAssigned = progress && progress->IsAssigned(id);
  SetVisible(_assigened, isAssigned);
  // The two conditions exclude each other: for slot 2 an assigned beast gets the remove button and
  // a free one the assign button; for slot -1 both stay hidden.
  SetVisible(_removeButton, isAssigned && _slot != -1);
  SetVisible(_assignButton, !isAssigned && _slot != -1);
  _beastNameText->SetText(Beasts::NameOf(id));
  _healthText->SetText(BeastExploreComponent::HealthText(id));
  _powerText->SetText(BeastExploreComponent::AttackText(id));
}

void BeastDungeonAssignUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup().Title(BIND(_titleText, "p_dlg_title_text")).Size(1000, 620).Sample([] {
    return BeastDungeonAssignParameter{.slot = 1, .title = Utils::I18N("id_uppercase_beast_squad")};
  });
  window.Scroll()
      .Repeat<BeastDungeonBeastDetailRenderer>(BIND(_items, "p_item_content"))
      .Empty("dungeon_no_beast_for_squad");
}

void BeastDungeonAssignUIMediator::OnOpen(const BeastDungeonAssignParameter& given) {
  _titleText->SetText(given.title);
  Listen().On(DBRefer::BeastDungeonDatabase().OnChanged, &Self::OnBeastDungeonChanged);
  // Emptied before the progress is looked up, so without progress the list stays empty rather than
  // showing earlier rows.
  _items->Clear();
  if (const auto progress = DBRefer::BeastDungeonDatabase().GetMyBeastDungeon(given.secret)) {
    given.slot == -1 ? ListSquad(*progress) : ListCandidates(*progress);
  }
}

void BeastDungeonAssignUIMediator::ListSquad(const BeastDungeonDatabaseCell& progress) {
  // Places count from 1 to 3, and the rows follow that order. A place for which no owned beast is
  // found gives no row.
  for (int32_t slot = 1; slot <= 3; ++slot) {
    if (const auto beast = Beasts::Own(static_cast<int32_t>(progress.GetSlot2BeastMap().Get(slot)))) {
      // Passing -1 instead of the loop's slot hides the assign and remove buttons; the skill
      // button still works.
      _items->Add<BeastDungeonBeastDetailRenderer>().SetData(beast, -1, Given().secret);
    }
  }
}

/// The place's own beast first, then the strongest. Those in other places are not offered.
void BeastDungeonAssignUIMediator::ListCandidates(const BeastDungeonDatabaseCell& progress) {
  const int64_t uid = ModuleRefer::PlayerModule().Uid();
  // Maps a beast's id to its place, the reverse of the map that ListSquad reads.
  const auto slots = progress.GetBeast2SlotMap();
  auto beasts = DBRefer::BeastDatabase().GetAllBeastsByUid(uid);
  std::erase_if(beasts, [&](const BeastPointer& beast) {
    // The wanted place is also the default for beasts that are not in the map. For place 2, a free
    // beast yields 2 and stays, the beast in place 2 stays, and one in place 3 yields 3 and is
    // dropped.
    return slots.Get(Beasts::IdOf(*beast), Given().slot) != Given().slot;
  });
  // Compares pairs from high to low, the flag before the power. After the filter, just the place's
  // own beast can have the flag set, so with power 100 it still comes before a free one with 900.
  // Equal pairs keep their order.
  std::ranges::stable_sort(beasts, std::ranges::greater(), [&](const BeastPointer& beast) {
    const int32_t id = Beasts::IdOf(*beast);
    return std::pair(slots.contains(id), ModuleRefer::BeastModule().CalculateDungeonPower(uid, id));
  });
  // Here the rows get the real place, so each one offers either assign or remove.
  AddAsSeen(_items, 1, std::move(beasts), [this](const BeastPointer& beast) {
    _items->Add<BeastDungeonBeastDetailRenderer>().SetData(beast, Given().slot, Given().secret);
  });
}

// Refreshes the rows where they stand instead of listing again, so the order doesn't jump under
// the player's finger after a click. A beast that has lost its place gets its assign button back
// in the same pass.
void BeastDungeonAssignUIMediator::OnBeastDungeonChanged(
    const std::shared_ptr<BeastDungeonDatabaseCell>& row) {
  // Changes to other players' progress are of no interest. The secret isn't compared, as each row
  // looks up its own.
  if (row->uid != ModuleRefer::PlayerModule().Uid()) {
    return;
  }
  for (size_t i = 0; i < _items->Count(); ++i) {
    _items->At<BeastDungeonBeastDetailRenderer>(i).UpdateUI();
  }
}
