// VaultUIMediator: all schemes in which diamonds can be deposited.
#include <cmath>

#include "data/config/resources.h"
#include "data/db/vault.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/economy/vault/parameters.h"
#include "game/features/economy/vault/vault_texts.h"
#include "game/features/player/player_module.h"
#include "game/ui/kit.h"
#include "game/ui/message_boxes.h"
#include "game/ui/shop_links.h"

// Works out the state of each scheme from the config and the player's vault row, and shows the
// schemes as a grid. UpdateVaultData fills the infos on opening and after each change of the vault
// table; between changes, Tick moves the countdown and turns a matured deposit into a due one. The
// detail window receives the very info object of the clicked cell, so both windows act on one
// state. The text helpers that both share are defined here too.
std::string VaultTexts::Title(const VaultConfigCell& scheme) {
  return Utils::I18N("treasury_num_days_scheme", "0", scheme.Duration);
}

std::string VaultTexts::Interest(const VaultConfigCell& scheme) {
  // Rounding to tenths of a percent comes before the split: 0.125 gives 125 and so "12.5%".
  // Cutting instead could turn a value stored slightly low into one tenth less.
  const auto tenths = std::llround(scheme.Interests * 1000);
  return Format("{0}.{1}%", tenths / 10, tenths % 10);
}

std::string VaultTexts::Picture(const VaultConfigCell& scheme) {
  // Only the ids treasury_1 to treasury_4 have a picture. A new scheme gets an empty name until
  // its number is added here.
  for (const char* number : {"1", "2", "3", "4"}) {
    if (scheme.Id == std::string("treasury_") + number) {
      return std::string("sp_icon_vault_duration_") + number;
    }
  }
  return {};
}

class VaultItemCell : public Part<VaultItemInfo> {
 public:
  using Self = VaultItemCell;
  static void Describe(WindowDescription<Self>& cell);

  bool IsOngoing() const { return Item().State == VaultItemState::VAULT_ONGOING; }
  // Public because the window's Tick calls it for running deposits without feeding the whole cell
  // again.
  void UpdateTime();

 private:
  void OnFeed(const VaultItemInfo& info) override;
  void OnClick();

  Ref<engine::Image> _icon;
  Ref<engine::Text> _title;
  Ref<engine::Text> _interest;
  Ref<StateSwitch> _states;
  Ref<engine::Slider> _progress;
  Ref<engine::Text> _time;
};
REGISTER_PART(VaultItemCell);

void VaultItemCell::Describe(WindowDescription<Self>& cell) {
  Pane card = cell.Card().Centered().Name("p_btn_vault").OnClick(&Self::OnClick);
  card.Image(BIND(_icon, "p_icon_vault")).Size(140, 140);
  card.Heading(BIND(_title, "p_text_title"));
  card.Text(BIND(_interest, "p_text_interest"));
  Pane states = card.States(BIND(_states, "p_states")).Size(0, 48);  // in the order of VaultItemState
  states.Row().Centered().Amount("sp_icon_lock", {}).Name("p_locked");
  states.Column().Centered().Text("treasury_open").Bold();
  states.Column().Bar(BIND(_progress, "p_progress")).Caption(BIND(_time, "p_text_time"));
  states.Column().Centered().Text("treasury_other_scheme").Small();
  states.Column().Centered().Text("treasury_due").Bold();
}

void VaultItemCell::OnFeed(const VaultItemInfo& info) {
  const auto* scheme = ConfigRefer::VaultConfig().Find(info.VaultConfigId);
  // An unknown scheme leaves the cell with its former content.
  if (scheme == nullptr) {
    return;
  }
  _title->SetText(VaultTexts::Title(*scheme));
  _interest->SetText(Format("{0} {1}", Utils::I18N("id_interest"), VaultTexts::Interest(*scheme)));
  // Without a picture of its own, the scheme keeps the sprite that the image already has.
  if (const std::string picture = VaultTexts::Picture(*scheme); !picture.empty()) {
    ShowSprite(_icon, picture);
  }
  _states->Show(info.State);
  UpdateTime();
}

void VaultItemCell::UpdateTime() {
  // The countdown and bar belong to the pane of a running deposit, so other states need no update.
  if (IsOngoing()) {
    _time->SetText(Utils::FormatSimpleTime(Item().DepositeLeftTimeInSeconds()));
    _progress->SetValue(Item().Progress());
  }
}

void VaultItemCell::OnClick() {
  // A locked scheme explains itself in a message box whose button leads to the shop. Every other
  // state, even a deposit in another scheme, opens the detail window.
  if (Item().State != VaultItemState::VAULT_LOCKED) {
    // Passes the shared pointer itself. A copy would cut the detail window off from later updates
    // of this info.
    UIManager::Instance().Open(UINameConstant::VaultDetailUIMediator,
                               std::dynamic_pointer_cast<VaultItemInfo>(Item().shared_from_this()));
    return;
  }
  Open<MessageBoxOneMediator>({.Title = Utils::I18N("treasury_value_scheme"),
                               .Content = Utils::I18N("treasury_value_scheme_tip"),
                               .ButtonText = Utils::I18N("treasury_go_to_unlock_button"),
                               .ConfirmCallback = &Utils::OpenIAPDefaultShop});
}

class VaultUIMediator : public Window<> {
 public:
  using Self = VaultUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void UpdateVaultData();
  void Tick();

  Ref<engine::Text> _description;
  Ref<PartList> _grid;
  std::vector<std::shared_ptr<VaultItemInfo>> _infos;  // stay the same: an open detail window shares one
};
REGISTER_WINDOW(VaultUIMediator);

void VaultUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_treasury").Size(1080, 0);
  window.Paragraph(BIND(_description, "p_text_description")).Centered();
  window.Repeat<VaultItemCell>(BIND(_grid, "p_grid"), 4);
}

void VaultUIMediator::OnOpen() {
  UpdateVaultData();
  Listen().On(DBRefer::UserVaultDatabase().OnModify, &Self::UpdateVaultData);
  Listen().EveryFrame(&Self::Tick);
}

// Reuses the info objects by position and creates one only when the list is too short. Each is
// reset in place, which clears the figures of an earlier deposit while an open detail window keeps
// a valid pointer and sees the new state.
void VaultUIMediator::UpdateVaultData() {
  using enum VaultItemState;
  const auto vault = DBRefer::UserVaultDatabase().FindCell(ModuleRefer::PlayerModule().Uid());
  bool isAnyOngoing = false;
  size_t place = 0;
  for (const VaultConfigCell* scheme : ConfigRefer::VaultConfig().Rows()) {
    if (place == _infos.size()) {
      _infos.push_back(std::make_shared<VaultItemInfo>());
    }
    const auto& info = _infos[place++];
    *info = {};
    info->VaultConfigId = scheme->InternalId;
    const std::string id = std::to_string(scheme->InternalId);
    // The lock is tested first: no vault row, no entry for this scheme, or an entry of 1 all count
    // as locked. Only then does it matter where a deposit lies.
    if (!vault || !vault->lock_info.Has(id) || vault->lock_info[id].AsInt() == 1) {
      info->State = VAULT_LOCKED;
    } else if (!vault->IsVaultId()) {
      info->State = VAULT_ABLE_DEPOSITE;
    } else if (vault->i_vault != scheme->InternalId) {
      info->State = VAULT_UNABLE_DEPOSITE;
    } else {
      info->Diamond = vault->diamond;
      info->StartDepositeTime = vault->start_time;
      info->EndDepositeTime = vault->expire_time;
      // Needs EndDepositeTime from the line above, since the time left is counted from it.
      info->State = info->IsCanWithDraw() ? VAULT_WITHDRAW : VAULT_ONGOING;
    }
    isAnyOngoing |= info->State == VAULT_ONGOING;
  }
  _description->SetText(Utils::I18N(isAnyOngoing ? "treasury_invest_status" : "treasury_invest_tip"));
  _grid->SetItems(_infos);
}

void VaultUIMediator::Tick() {
  for (size_t i = 0; i < _infos.size(); ++i) {
    if (_infos[i]->State != VaultItemState::VAULT_ONGOING) {
      continue;
    }
    // The grid was given _infos in this order, so the index of an info is also that of its cell.
    auto& cell = _grid->At<VaultItemCell>(i);
    if (_infos[i]->IsCanWithDraw()) {
      _infos[i]->State = VaultItemState::VAULT_WITHDRAW;
      // A full feed is needed to switch the pane. While the deposit still runs, updating the time
      // and bar is enough.
      cell.Feed(_infos[i]);
    } else {
      cell.UpdateTime();
    }
  }
}
