// Portrait, name, alliance, kingdom and motto.
#include "game/features/player/profile/profile_window_base.h"

#include "data/db/alliance.h"
#include "data/db/user_info.h"
#include "game/features/alliance/symbol/alliance_symbol.h"
#include "util/platform/device_utils.h"
#include "util/ui/ui_utils.h"

// Lays out the identity part that profile windows share and fills it from a lord's data. Describe
// names its panes, and a derived window adds its own content to them by those names. ShowIdentity
// then sets all the texts and pictures in one go, so it can be called again after each change.
void ProfileWindowBase::Describe(WindowDescription<Self>& window) {
  window.Screen("id_uppercase_profile");
  auto [left, right] = window.Columns(5, 6);
  Pane stage = left.Name("left").Stage().On("sp_card").Name("stage");
  stage.Image(BIND(_2DPreview));
  stage.Part(BIND(_symbol)).Size(70, 80).At(Edge::TopLeft);

  Pane facts = right.Name("right").Card().Name("facts").Spacing(4);
  Pane name = facts.Row().Name("name");
  name.Heading(BIND(_playerName)).AlignLeft();
  name.IconButton(BIND(_copyNameButton, "p_btn_copy"), "sp_icon_copy", &Self::OnCopyNameClicked).Size(48, 48);
  Pane motto = facts.Row().Name("motto").Small();
  motto.Text("id_motto").Fit();
  motto.Text(BIND(_mottoText)).AlignRight();
  facts.Line();
  facts.Figure("id_alliance", BIND(_allianceName));
  facts.Figure("id_kingdom", BIND(_kingdomName));
}

// The kingdom is passed separately and is not read from the lord here, so the caller decides which
// one is shown.
void ProfileWindowBase::ShowIdentity(const UserInfoDatabaseCell& lord, int64_t kid) {
  const auto alliance = lord.alliance();
  _playerName->SetText(lord.name);
  _allianceName->SetText(alliance ? alliance->NameWithAcronym() : Utils::I18N("id_none"));
  _kingdomName->SetText(std::to_string(kid));
  _mottoText->SetText(UIUtils::AsWritten(lord.signature));
  ShowSprite(_2DPreview, lord.PortraitPath());
  // Hidden without an alliance, otherwise the symbol from an earlier call would remain.
  SetVisible(_symbol, alliance != nullptr);
  if (alliance) {
    _symbol->SetSymbol(alliance->symbol_code);
  }
}

void ProfileWindowBase::OnCopyNameClicked() {
  Toast("toast_player_profile_copy_name_success");
  // Copies the name as shown, so no lord has to be kept.
  ClipboardBridge::SetValue(_playerName->GetText());
}
