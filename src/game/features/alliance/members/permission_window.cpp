// MemberPermissionUIMediator: the table of what each rank may do.
#include "game/features/alliance/alliance_kit.h"

namespace {

// Draws a fixed table of permissions against the ranks 1 to 5, with a tick wherever a rank has the
// permission. Each entry holds a range of ranks, and the window adds one row per entry when it
// opens. A row lays out a tick for every rank in Describe, and SetData later finds them by name
// and shows those within the range. The table only informs: nothing here grants or checks a right.
struct PermissionData {
  const char* PermissionName;
  int32_t MinRank;
  int32_t MaxRank;
};

// Both ends of a range count: 5 to 5 is the highest rank alone, and 1 to 4 is everybody but him.
// The rows appear in this order. MemberRights has its own conditions for promoting, demoting and
// kicking out, so a change there has to be repeated here.
constexpr PermissionData Permissions[] = {{"id_change_alliance_banner", 5, 5},
                                          {"id_change_alliance_tag", 5, 5},
                                          {"id_change_alliance_name", 5, 5},
                                          {"id_transfer_leadership", 5, 5},
                                          {"id_disband_alliance", 5, 5},
                                          {"id_kick_out_member", 4, 5},
                                          {"id_edit_alliance_board", 4, 5},
                                          {"id_change_open_recruitment", 4, 5},
                                          {"id_manage_alliance_invites", 4, 5},
                                          {"id_change_alliance_motto", 4, 5},
                                          {"id_change_alliance_language", 4, 5},
                                          {"id_use_alliance_funds", 4, 5},
                                          {"id_alliance_tech", 4, 5},
                                          {"id_promote_member", 3, 5},
                                          {"id_demote_member", 3, 5},
                                          {"id_leave_alliance", 1, 4},
                                          {"id_alliance_help", 1, 5},
                                          {"id_alliance_trade", 1, 5},
                                          {"id_view_alliance_member", 1, 5},
                                          {"id_mail_all_members", 1, 5}};

constexpr int32_t MAX_RANK_LEVEL = 5;
// Shared by the heading and the rows, so that the ticks stand under their badges.
constexpr float RankColumnWidth = 56;

std::string TickOfRank(int32_t rank) {
  // Rank 3 gives p_green_tick_r3. Describe and SetData both take the name from here, as the lookup
  // fails if they differ.
  return Format("p_green_tick_r{0}", rank);
}

}  // namespace

class MemberPermissionItem : public BaseComponent {
 public:
  using Self = MemberPermissionItem;
  static void Describe(WindowDescription<Self>& part);

  void SetData(const PermissionData& permission, bool bgTag);

 private:
  Ref<engine::Image> _stripe;
  Ref<engine::Text> _textPermission;
};

REGISTER_PART(MemberPermissionItem);

void MemberPermissionItem::Describe(WindowDescription<Self>& part) {
  Pane row = part.Size(0, 42).Row();
  row.Cover(BIND(_stripe, "p_zebra_stripe_0"), "sp_card");
  row.Slot({}).Size(4, 4);
  row.Text(BIND(_textPermission, "p_text_permission_details"));
  for (int32_t rank = 1; rank <= MAX_RANK_LEVEL; ++rank) {
    row.Stack()
        .Size(RankColumnWidth, 30)
        .Image("sp_sign_check")
        .Name(TickOfRank(rank))
        .Size(28, 28)
        .At(Edge::Middle);
  }
}

void MemberPermissionItem::SetData(const PermissionData& permission, bool bgTag) {
  SetVisible(_stripe, bgTag);
  _textPermission->SetText(Utils::I18N(permission.PermissionName));
  for (int32_t rank = 1; rank <= MAX_RANK_LEVEL; ++rank) {
    // Each tick is set on or off, so none keeps an earlier state. A range of 4 to 5 hides 1, 2 and
    // 3 and shows 4 and 5.
    GetTransformWithUniqueName(TickOfRank(rank))
        ->Object()
        .SetActive(permission.MinRank <= rank && rank <= permission.MaxRank);
  }
}

class MemberPermissionUIMediator : public Window<> {
 public:
  using Self = MemberPermissionUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;

  Ref<PartList> _rows;
};

REGISTER_WINDOW(MemberPermissionUIMediator);

void MemberPermissionUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_permissions").Size(820, 640);
  Pane ranks = window.Row();
  ranks.Space();
  for (int32_t rank = 1; rank <= MAX_RANK_LEVEL; ++rank) {
    Pane column = ranks.Column().Size(RankColumnWidth, 0).Centered();
    column.Image(AllianceTexts::BadgeOfTitle(rank)).Size(40, 40);
    column.Text("alliance_rank_short_" + std::to_string(rank)).Bold();
  }
  ranks.Slot({}).Size(4, 4);
  window.Scroll().Repeat<MemberPermissionItem>(BIND(_rows, "p_permission_item"));
}

void MemberPermissionUIMediator::OnOpen() {
  for (const PermissionData& permission : Permissions) {
    // Counted before the row is added: the first sees 0 and is striped, the second sees 1 and is
    // not.
    const bool isStriped = _rows->Count() % 2 == 0;
    _rows->Add<MemberPermissionItem>().SetData(permission, isStriped);
  }
}
