/*
 * Draws the entries of the war list: one opponent against another, a rally with its two sides, or
 * an attack of rebels in either form. Describe lays out and binds the parts of a cell, and OnFeed
 * then fills them from the entry's war. The common base shows the progress at once and again every
 * second, reading it from the cell's current item. The rally slot does the work that rallies share
 * and leaves the two sides and the way to the details to virtual methods, which the rebels' slot
 * overrides. Numbers of members come from the figures loaded by WarListModule, or else from the
 * war's own member lists.
 */
#include "game/features/military/wars/war_list_slots.h"

#include "game/base/module_refer.h"
#include "game/features/map_actions/search/coordinate_jumper.h"
#include "game/features/military/rally/rally_module.h"
#include "game/features/military/rally/rally_summary.h"
#include "game/features/military/wars/rally_data.h"
#include "game/features/military/wars/war_list_module.h"
#include "game/features/military/wars/war_member_picture.h"

REGISTER_PART(WarListMemberSlot);
REGISTER_PART(WarListOneVSOneSlot);
REGISTER_PART(WarListRallyGroup);
REGISTER_PART(WarListRallySlot);
REGISTER_PART(WarListRebelRallySlot);
REGISTER_PART(WarListEventSlot);

namespace {

constexpr engine::Color DefenseColor{0, 0.42f, 0.62f, 1};
constexpr engine::Color AttackColor{0.78f, 0, 0, 1};
constexpr int32_t MostFaces = 5;

// The values of both enums follow the order in which Describe adds the states: the bar before the
// demolition text, the march before the rally. Keep the two in step.
enum class Phase { Rally, Demolition };
enum class Kind { March, Rally };

// Goes by the object's class and not by a field of its row.
bool IsFakeFotressRally(const IWarData& war) {
  return dynamic_cast<const FakeRallyDataMarchFortress*>(&war) != nullptr;
}

/// Only these are defended by several players.
bool HasDefenders(TileType target) {
  return target == TileType::City || target == TileType::MiniWonder || target == TileType::AllianceFortress ||
         target == TileType::AllianceTower;
}

/// What the server has told, or else what the rows tell.
WarListModule::RallyWarData FiguresOf(const IRallyData& rally, const WarListModule::RallyWarData* loaded) {
  return loaded ? *loaded
                : WarListModule::RallyWarData{
                      .AttackNumer = static_cast<int32_t>(rally.GetAttackMembers().size()),
                      .DefendNumer = static_cast<int32_t>(rally.GetDefendMembers().size())};
}

}  // namespace

void WarListMemberSlot::Describe(WindowDescription<Self>& part) {
  part.Part(BIND(_playerIcon)).Size(0, 92);
  part.Text(BIND(_playerName, "p_text_player_name")).Bold().Centered();
  Pane place = part.Row();
  place.Space();
  place.Part(BIND(_coord)).Size(180, 0);
  place.Space();
}

void WarListMemberSlot::OnFeed(const WarMember& member) {
  _playerIcon->Feed(member);
  _playerName->SetText(member.Name);
  _coord->FeedData(DataObject::Of(member.Location()));
}

void WarListBaseSlot::DescribeProgress(Pane place) {
  place.Text(BIND(_title)).Bold().Centered();
  place.Bar(BIND(_progress)).Caption(BIND(_remainTime));
}

// Progress and remaining time move with the clock and not only with the data, hence the timer. A
// derived slot that overrides this must call it, or its bar stands still.
void WarListBaseSlot::OnFeed(const WarListEntry&) {
  RefreshProgress();
  Listen().EverySecond([this] { RefreshProgress(); });
}

// Takes the text key for a defence first, then the one for an attack. A defence is blue, an attack
// red.
void WarListBaseSlot::ShowTitle(const char* defense, const char* offense) {
  const bool isDefense = War().IsDefense();
  _title->SetText(Utils::I18N(isDefense ? defense : offense));
  _title->SetColor(isDefense ? DefenseColor : AttackColor);
}

void WarListBaseSlot::RefreshProgress() {
  _progress->SetValue(War().Progress());
  _remainTime->SetText(War().StatusDescription());
}

void WarListOneVSOneSlot::Describe(WindowDescription<Self>& cell) {
  Pane card = cell.Size(0, 190).CardRow();
  card.Part(BIND(_left)).Share(2);
  Pane middle = card.Column().Share(3);
  middle.Space();
  DescribeProgress(middle);
  middle.Space();
  card.Part(BIND(_right)).Share(2);
}

void WarListOneVSOneSlot::OnFeed(const WarListEntry& entry) {
  WarListBaseSlot::OnFeed(entry);
  const IWarData& war = *entry.war;
  ShowTitle("id_defense", "id_offense");
  // The defender stands on the left in a defence and the attacker otherwise, so the player's side
  // keeps the left place.
  _left->Feed(war.IsDefense() ? war.GetDefendLeader() : war.GetAttackLeader());
  _right->Feed(war.IsDefense() ? war.GetAttackLeader() : war.GetDefendLeader());
}

void WarListRallyGroup::Describe(WindowDescription<Self>& part) {
  Pane row = part.Row();
  row.Part(BIND(_playerIcon)).Size(60, 60);
  Pane texts = row.Column().Share(2);
  texts.Text(BIND(_playerName)).Bold();
  texts.Amount("sp_icon_friends", BIND(_memberCount, "p_value_members"));
  row.Repeat<WarMemberPicture>(BIND(_subMemberContainer)).Sideways().Size(230, 42);
  row.Text(BIND(_more), "id_more_members").Fit();
}

void WarListRallyGroup::OnFeed(const WarListRallyGroupData& group) {
  WarMember face = group.Leader;
  // WarMemberPicture prefers a prefab to a portrait, so the prefab is emptied for a leader who has
  // a portrait or a custom icon. It stays for one who has neither.
  face.Prefab = face.Portrait.empty() && face.CustomIcon.empty() ? face.Prefab : "";
  _playerIcon->Feed(face);
  _playerName->SetText(group.Leader.Name);
  _memberCount->SetText(std::to_string(group.MemberCount));
  // Without this the pictures of the previous feed would remain beside the new ones.
  _subMemberContainer->Clear();
  // The leader has a picture already and is taken off the count. Four members give three faces,
  // nine give five, and a count of 0 gives -1, for which the loop doesn't run.
  const int32_t faces = group.areMembersShown ? std::min(group.MemberCount - 1, MostFaces) : 0;
  // Starts at 1, as entry 0 of the details is taken for the leader. With four members and two
  // details, the first picture shows entry 1 and the other two are placeholders.
  for (int32_t i = 1; i <= faces; ++i) {
    auto& picture = _subMemberContainer->Add<WarMemberPicture>();
    if (group.showFackMember || i >= std::ssize(group.MemberDetails)) {
      picture.ShowPlaceholder(group.IsDefense);  // the server may count members whose rows haven't come
    } else {
      WarMember member = group.MemberDetails[static_cast<size_t>(i)];
      // Makes the picture use the member's portrait or icon; a member with neither gets a
      // placeholder.
      member.Prefab.clear();
      picture.Feed(member);
    }
  }
  SetVisible(_more, group.areMembersShown && group.MemberCount > MostFaces);
}

void WarListRallySlot::Describe(WindowDescription<Self>& cell) {
  Pane card = cell.Size(0, 262).CardRow();
  card.Part(BIND(_target)).Share(2);
  Pane sides = card.Column().Share(5);
  Pane head = sides.Row();
  head.Text(BIND(_title)).Bold();
  head.Button(BIND(_viewDetail, "p_btn_view_detail"), "id_uppercase_view", &Self::OnViewDetail);
  sides.Part(BIND(_aboveGroup));
  Pane phase = sides.States(BIND(_phase)).Size(0, 40);
  phase.Bar(BIND(_progress)).Caption(BIND(_remainTime));
  phase.Text(BIND(_demolishText)).Bold().Centered();
  sides.Part(BIND(_bottomGroup));
}

void WarListRallySlot::OnFeed(const WarListEntry& entry) {
  WarListBaseSlot::OnFeed(entry);
  const IWarData& war = *entry.war;
  const bool isDemolition = IsFakeFotressRally(war);
  if (isDemolition) {
    ShowTitle("id_defense", "id_offense");
  } else {
    ShowTitle("id_uppercase_defense", "id_uppercase_rally");
  }
  _target->Feed(war.GetDefendLeader());
  _phase->Show(isDemolition ? Phase::Demolition : Phase::Rally);
  _demolishText->SetText(
      Utils::I18N(war.IsDefense() ? "id_uppercase_being_sabotaged" : "id_uppercase_sabotaging"));
  // A demolition has no known second side. ShowSides still feeds this group, but it stays hidden.
  SetVisible(_bottomGroup, !isDemolition);
  if (const auto* rally = dynamic_cast<const IRallyData*>(&war)) {
    ShowSides(*rally);
  }
}

/// The player's own side stands above, with faces. Of a demolition only those who tear down are known.
void WarListRallySlot::ShowSides(const IRallyData& rally) {
  // Only a true rally has a row whose id finds loaded figures; for others the member lists are
  // counted.
  const auto* real = dynamic_cast<const ITrueRallyData*>(&rally);
  const auto figures = FiguresOf(
      rally, real ? ModuleRefer::WarListModule().GetRallyWarData(real->RallyCell()->rally_id) : nullptr);
  const bool isDefense = rally.IsDefense();
  const bool isDemolition = IsFakeFotressRally(rally);
  const WarMember target = rally.GetDefendLeader();
  WarListRallyGroupData attackers{.Leader = rally.GetAttackLeader(),
                                  .MemberCount = figures.AttackNumer,
                                  .MemberDetails = rally.GetAttackMembers(),
                                  .showFackMember = isDefense && !isDemolition};
  WarListRallyGroupData defenders{.IsDefense = true,
                                  .Leader = target,
                                  .MemberCount = figures.DefendNumer,
                                  .MemberDetails = rally.GetDefendMembers(),
                                  .showFackMember = !isDefense};
  // This is a reference, so the flag changes attackers or defenders themselves and must be set
  // before either is fed. In an attack on a target that HasDefenders rejects, the lower group
  // shows its leader and the count, but no faces.
  WarListRallyGroupData& below = isDefense ? attackers : defenders;
  below.areMembersShown = HasDefenders(target.Type);
  // In a demolition the attackers stand above even if the player's side defends, which is also why
  // their real faces are allowed there.
  _aboveGroup->Feed(isDefense && !isDemolition ? defenders : attackers);
  _bottomGroup->Feed(below);
}

void WarListRallySlot::OnViewDetail() {
  const RallyModule& rallies = ModuleRefer::RallyModule();
  const auto rally = std::dynamic_pointer_cast<ITrueRallyData>(Item().war);
  // The made-up rally has to be told apart first, since CreateFakeFortressRally gives its row no
  // rally_id to open the details with.
  if (rally && IsFakeFotressRally(*rally)) {
    rallies.OpenFakeRallyDetail(rally);
  } else if (rally) {
    rallies.OpenRallyDetail(rally->RallyCell()->rally_id, _viewDetail);
  }
}

// Figures of rebels are kept by the id of their march, in a map apart from that of the rallies. No
// member details are passed on, so all faces beside the leaders are placeholders.
void WarListRebelRallySlot::ShowSides(const IRallyData& rally) {
  const auto figures =
      FiguresOf(rally, ModuleRefer::WarListModule().GetKnightWarData(MarchOf(rally)->march_id));
  _aboveGroup->Feed(WarListRallyGroupData{.IsDefense = true,
                                          .Leader = rally.GetDefendLeader(),
                                          .MemberCount = figures.DefendNumer,
                                          .showFackMember = true});
  _bottomGroup->Feed(WarListRallyGroupData{
      .Leader = rally.GetAttackLeader(), .MemberCount = figures.AttackNumer, .showFackMember = true});
}

// Opens the details by the march, which is also what the figures of rebels are kept by.
void WarListRebelRallySlot::OnViewDetail() {
  ModuleRefer::RallyModule().OpenRallyDetail(MarchOf(*Item().war));
}

void WarListEventSlot::Describe(WindowDescription<Self>& cell) {
  // Both kinds share the height of a rally slot. A march's card takes 190 of the 262, and the
  // space below it fills the other 72.
  Pane kinds = cell.Size(0, 262).States(BIND(_kinds));
  Pane march = kinds.Column();
  march.Part(BIND(_march));
  march.Space();
  kinds.Part(BIND(_rebelRally));
}

void WarListEventSlot::OnFeed(const WarListEntry& entry) {
  // The class of the war decides, and only the slot that is shown gets fed.
  if (std::dynamic_pointer_cast<IRallyData>(entry.war)) {
    _kinds->Show(Kind::Rally);
    _rebelRally->Feed(entry);
  } else {
    _kinds->Show(Kind::March);
    _march->Feed(entry);
  }
}
