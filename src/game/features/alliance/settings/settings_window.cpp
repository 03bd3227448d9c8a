// AllianceSettingMediator: the alliance's banner, and the sections that the player's title lets him change.
#include "data/db/alliance_roster.h"
#include "framework/service/if_not_done.h"
#include "game/features/alliance/alliance_kit.h"
#include "game/features/alliance/settings/name_sections.h"
#include "game/features/alliance/settings/officer_sections.h"
#include "game/features/alliance/settings/renaming_sections.h"
#include "game/ui/do_when_free.h"

// Shows the alliance's banner beside a scrolling list of sections, and lets a leader change the
// banner. OnOpen draws both; after that, roster changes decide anew what is visible, and alliance
// changes redraw the symbol. A choice from the symbol window goes to OnSymbolChosen, which shows
// it at once, waits for its turn and sends a code merged from the choice and the stored one. The
// sections load and save their own data; the window only places and hides them.
class AllianceSettingMediator : public Window<void, MembersOnly> {
 public:
  using Self = AllianceSettingMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void ShowSections();
  void ShowSymbol();
  void OnButtonCustomizeClicked();
  void OnSymbolChosen(int32_t former, int32_t chosen);

  Ref<AllianceSymbol> _allianceSymbol;
  Ref<engine::Button> _buttonCustomize;
  Ref<AllianceChangeNameComponent> _changeName;
  Ref<AllianceChangeTagComponent> _changeTag;
  Ref<AllianceChangeMottoComponent> _changeMotto;
  Ref<AllianceChangeRecruitmentComponent> _changeRecruitment;
  Ref<AllianceChangeRequirementComponent> _changeRequirement;
  Ref<AllianceChangeLanguageComponent> _changeLanguage;
  Ref<AllianceChangeRankComponent> _changeRank;
  Ref<AllianceChangeBuildingComponent> _changeBuilding;
  // Written by ShowSymbol alone, so a banner that is only being previewed is not in it.
  int32_t _symbol = 0;  // the alliance's, when it was last shown
};

REGISTER_WINDOW(AllianceSettingMediator);

void AllianceSettingMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("id_uppercase_alliance_settings");
  auto [banner, list] = window.Columns(1, 2);
  banner.Stage().Grow().Part(BIND(_allianceSymbol, "p_alliance_symbol")).Size(210, 280).At(Edge::Middle);
  banner.Foot().Button(BIND(_buttonCustomize, "p_btn_customize"), "id_uppercase_customize",
                       &Self::OnButtonCustomizeClicked);
  Pane sections = list.Scroll();
  sections.Part(BIND(_changeName, "p_item_change_name"));
  sections.Part(BIND(_changeTag, "p_item_change_tag"));
  sections.Part(BIND(_changeMotto, "p_item_change_motto"));
  sections.Part(BIND(_changeRecruitment, "p_item_change_recruitment"));
  sections.Part(BIND(_changeRequirement, "p_item_change_requirement"));
  sections.Part(BIND(_changeLanguage, "p_item_change_language"));
  sections.Part(BIND(_changeRank, "p_item_change_rank"));
  // ShowSections leaves this one out, so it stays hidden for a leader too.
  sections.Part(BIND(_changeBuilding, "p_item_change_building")).Hidden();
}

void AllianceSettingMediator::OnOpen() {
  ShowSections();
  ShowSymbol();
  Listen().On(DBRefer::AllianceRosterDatabase().OnBatchChanged, &Self::ShowSections);
  Listen().On(DBRefer::AllianceDatabase().OnModify, [this] {
    // During a preview _symbol still equals the stored code, so an edit of the motto, for example,
    // doesn't take the chosen banner off the screen.
    if (const auto alliance = OwnAlliance(); alliance && alliance->symbol_code != _symbol) {
      ShowSymbol();  // by an answer to what was chosen before the window opened
    }
  });
}

/// The lead may pass on while the window is open.
void AllianceSettingMediator::ShowSections() {
  // Set in both directions, so a player who gains or loses the title sees the change without
  // reopening. The sections not named here don't depend on the title.
  const bool isLeader = AllianceTitle::IsR5OrAbove(OwnAllianceTitle());
  SetVisible(_changeName, isLeader);
  SetVisible(_changeTag, isLeader);
  SetVisible(_changeRank, isLeader);
  SetVisible(_buttonCustomize, isLeader);
}

void AllianceSettingMediator::ShowSymbol() {
  if (const auto alliance = OwnAlliance()) {
    _symbol = alliance->symbol_code;
    _allianceSymbol->SetSymbol(alliance->symbol_code);
  }
}

void AllianceSettingMediator::OnButtonCustomizeClicked() {
  if (const auto alliance = OwnAlliance()) {
    // The former code is taken when the symbol window opens, because the player chooses against
    // that banner. By the time of the choice the alliance may have another.
    Open<AllianceSymbolSettingMediator>(
        {.OnAllianceSymbolSet = Weakly<int32_t>(this, [this, former = alliance->symbol_code](int32_t chosen) {
           OnSymbolChosen(former, chosen);
         })});
  }
}

/// The flag and the pattern are sent together, so the one that stays is read when it's their turn: the order
/// before may have changed it.
void AllianceSettingMediator::OnSymbolChosen(int32_t former, int32_t chosen) {
  _allianceSymbol->SetSymbol(chosen);
  // The window is held as a Ref because it may be closed while the order waits. The symbol is sent
  // all the same; only the redrawing needs the window.
  DoWhenFree(_buttonCustomize, [former, chosen, window = Ref<Self>(this), button = _buttonCustomize] {
    const auto alliance = OwnAlliance();
    if (!alliance) {
      return;
    }
    // A part that the player left as it was comes from the stored code, a changed one from the
    // choice. Take flag 1 and pattern 2 as former, flag 1 and pattern 5 as chosen: if the stored
    // flag has become 3 meanwhile, flag 3 and pattern 5 are sent.
    const auto wanted = [&](int32_t (*part)(int32_t)) {
      return part(part(chosen) == part(former) ? alliance->symbol_code : chosen);
    };
    const SentRequest request = ModuleRefer::AllianceModule().SendEditAllianceSymbol(
        alliance->alliance_id,
        AllianceSymbol::GetSymbol(wanted(&AllianceSymbol::GetFlag), wanted(&AllianceSymbol::GetShield),
                                  wanted(&AllianceSymbol::GetPattern)),
        button);
    if (window) {
      // Both outcomes draw the stored code: a refusal takes the preview back, and a success brings
      // _symbol up to date.
      IfNotDone(request, window.Get(), &Self::ShowSymbol).Then(window.Get(), &Self::ShowSymbol);
    }
  });
}
