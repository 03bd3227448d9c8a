// The windows in which gifts are opened and sent, and the look into the chest of honour.
#include "data/config/items.h"
#include "data/db/alliance_gift.h"
#include "framework/core/data_utils.h"
#include "game/base/economy_events.h"
#include "game/base/ui_name_constant.h"
#include "game/features/alliance_economy/economy_kit.h"
#include "game/features/alliance_economy/gifts/gift_cells.h"
#include "game/ui/icons/icon_of.h"
#include "game/ui/notices/game_popup_module.h"
#include "net/requests/alliance_iap_gift.h"

namespace {

// Runs the claiming and sending of gifts, one at a time or all together, and shows what they hold.
// A window gets a GiftParameter or reads the gift tables, collects the ids when a button is tapped
// and sends one request. It closes itself whether the request succeeds or fails. Follow-up work,
// the rewards window after a claim and the event after a send, is bound to AlliancePackageModule
// and not to the closing window. The gift window listens for that event to play its lights.
template <class Database>
Json IdsOfAll(const Database& gifts) {
  Json ids = Json::Array();
  for (const auto& gift : gifts.All()) {
    ids.Add(gift->alliance_iap_gift_id);
  }
  return ids;
}

template <class Database>
GiftParameter FirstGift(const Database& gifts) {
  // An empty table gives a default parameter, so the sample never reads a front that is not there.
  const auto all = gifts.All();
  return all.empty() ? GiftParameter() : GiftParameter{.packageData = AlliancePackageData::Of(*all.front())};
}

}  // namespace

// Defined ahead of its window, because ShowRewards already has to build one.
struct ClaimedGifts {
  OrderedMap<int32_t, int64_t> rewards;  // items and resources
};
DECLARE_WINDOW(AlliancePackageClaimConfirmMediator, ClaimedGifts);

/// Opens one received gift, or all of them.
class AlliancePackageClaimMediator : public Window<GiftParameter, MembersOnly> {
 public:
  using Self = AlliancePackageClaimMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  // In the order in which Describe adds the columns: the single gift first, the list second.
  enum class Case { One, All };

  void OnOpen(const GiftParameter& given) override;
  void OnClaim();
  void ShowAll();
  // Static, since it has to work from the response alone when the window may already be closed.
  static void ShowRewards(const BaseServiceResponse& response);

  Ref<engine::Text> _dialogTitleTxt;
  Ref<StateSwitch> _cases;
  Ref<TableView> _contents;
  Ref<TableView> _allTable;
  Ref<engine::Button> _claimBtn;
};

REGISTER_WINDOW(AlliancePackageClaimMediator);

void AlliancePackageClaimMediator::Describe(WindowDescription<Self>& window) {
  window.Popup().Title(BIND(_dialogTitleTxt, "p_dlg_title_text")).Size(720, 0).Sample([] {
    return FirstGift(DBRefer::AllianceIapGiftReceivedDatabase());
  });
  Pane cases = window.States(BIND(_cases)).Size(0, 260);
  Pane one = cases.Column();
  one.Text("id_chance_to_get").Name("p_text_hint").Centered();
  one.List<GiftContentCell>(BIND(_contents, "p_item_table"), 4).Centered().On("sp_card");
  Pane all = cases.Column();
  all.Text("alliance_pack_open_tip").Name("p_text_hint_all").Centered();
  all.List<AlliancePackageTableCell>(BIND(_allTable, "p_item_table_all"));
  window.Foot().Button(BIND(_claimBtn, "p_btn_claim"), "id_uppercase_claim", &Self::OnClaim);
}

// Serves both modes. A single gift shows its possible contents and closes the window when its row
// disappears; the list of all stays open and is filled again after each change.
void AlliancePackageClaimMediator::OnOpen(const GiftParameter& given) {
  _cases->Show(given.isAll ? Case::All : Case::One);
  _dialogTitleTxt->SetText(
      Utils::I18N(given.isAll ? "alliance_pack_claim_one_click" : "alliance_pack_claim_pack"));
  if (!given.isAll) {
    // The grey is a hint to newcomers. OnClaim checks the wait again and answers the tap with a
    // toast.
    SetGray(_claimBtn, !ModuleRefer::AlliancePackageModule().CanOpenGifts());
    _contents->SetItems(IconsOf(ModuleRefer::AlliancePackageModule().GetDropMains(given.packageData)));
    // He may have opened it again while it was being collected.
    Listen().On(DBRefer::AllianceIapGiftReceivedDatabase().OnBatchChanged, [this, id = given.packageData.id] {
      if (!DBRefer::AllianceIapGiftReceivedDatabase().FindCell(ModuleRefer::PlayerModule().Uid(), id)) {
        CloseSelf();
      }
    });
    return;
  }
  ShowAll();
  Listen().On(DBRefer::AllianceIapGiftReceivedDatabase().OnBatchChanged, &Self::ShowAll);
}

/// Each of them can also be opened by itself, over this list.
void AlliancePackageClaimMediator::ShowAll() {
  std::vector<AlliancePackageData> gifts;
  // Takes the received rows without a look at their expiry, the same set that IdsOfAll puts into
  // the request.
  for (const auto& gift : DBRefer::AllianceIapGiftReceivedDatabase().All()) {
    gifts.push_back(AlliancePackageData::Of(*gift));
  }
  _allTable->SetItems(gifts);
  // With nothing to claim the button is disabled. The grey for newcomers follows afterwards, so
  // that it has the last word.
  BrimGUIUtils::ButtonEnable(*_claimBtn, !gifts.empty());
  if (!ModuleRefer::AlliancePackageModule().CanOpenGifts()) {
    SetGray(_claimBtn, true);
  }
}

// Membership and the wait are checked at the tap, because both can change while the window is
// open. Someone without an alliance just sees it close; a newcomer gets a toast and the window
// stays.
void AlliancePackageClaimMediator::OnClaim() {
  if (!ModuleRefer::PlayerModule().IsInAllince()) {
    CloseSelf();
    return;
  }
  if (!ModuleRefer::AlliancePackageModule().CanOpenGifts()) {
    Toast("toast_alliance_pack_new_member_tip");
    return;
  }
  // The ids are read now and not when the window opened, so gifts that arrived since then are
  // claimed too.
  Json ids = Given().isAll ? IdsOfAll(DBRefer::AllianceIapGiftReceivedDatabase())
                           : Json::Array({Given().packageData.id});
  // Nothing is sent for an empty list, as when the last gift has gone before the tap.
  if (ids.Size() > 0) {
    // CloseSelf stands in both branches, so a failed claim closes the window as well. ShowRewards
    // hangs on the module because the window may be gone by the time it runs.
    SendRequest(AllianceIapGiftReceiveGiftsParameter(std::move(ids)), _claimBtn)
        .Then(this, &Self::CloseSelf)
        .Else(this, &Self::CloseSelf)
        .Then(&ModuleRefer::AlliancePackageModule(), &ShowRewards);  // also to a player who has left before
  }
}

void AlliancePackageClaimMediator::ShowRewards(const BaseServiceResponse& response) {
  // An answer without an object carries no rewards to read, so no window is shown for it.
  if (!response.payload.IsObject()) {
    return;
  }
  // The rewards arrive as a map from item id to amount. The pop-up module brings up the window,
  // not this one, which is closing.
  ModuleRefer::GamePopupModule().ShowAwaited(
      UINameConstant::AlliancePackageUIMediator, UINameConstant::AlliancePackageClaimConfirmMediator,
      AsParameter(
          ClaimedGifts{DataUtils::ToObject<OrderedMap<int32_t, int64_t>>(response.payload["rewards"])}));
}

/// What has been found in the gifts.
class AlliancePackageClaimConfirmMediator : public Window<ClaimedGifts> {
 public:
  using Self = AlliancePackageClaimConfirmMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const ClaimedGifts& given) override;
  void OnBuyPackage() { ModuleRefer::AlliancePackageModule().BuyGifts(); }

  Ref<TableView> _rewards;
};

REGISTER_WINDOW(AlliancePackageClaimConfirmMediator);

void AlliancePackageClaimConfirmMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("alliance_pack_claim_pack").Size(720, 0).Sample([] {
    const auto& items = ConfigRefer::ItemlistConfig();
    return ClaimedGifts{{{items.s2i("item_energy_10k"), 3}, {items.s2i("item_building_speedup_15m"), 1}}};
  });
  window.Heading("alliance_pack_congrats_tip").Name("p_text_title").Centered();
  window.List<GiftContentCell>(BIND(_rewards, "p_item_table"), 4).Centered().On("sp_card").Size(0, 176);
  window.Text("alliance_pack_buy_pack_tip").Name("p_text_hint").Centered();
  window.Foot().Button("alliance_pack_buy_button", &Self::OnBuyPackage).Name("p_btn_buy_package").Yellow();
}

void AlliancePackageClaimConfirmMediator::OnOpen(const ClaimedGifts& given) {
  std::vector<std::shared_ptr<BaseIcon::BaseIconData>> icons;
  for (const auto& [id, count] : given.rewards) {
    // The amount is passed along because these goods have been received. IconsOf leaves it out, as
    // it shows what may drop.
    icons.push_back(IconOf::Named(IconOf::Goods(id, count)));
  }
  _rewards->SetItems(icons);
}

namespace {

/// The last button of the foot is the green one.
template <class W>
void DescribeSendButtons(Pane foot) {
  // Shared by both send windows. W has to offer the two handlers as public members, since this
  // function names them from outside the class.
  foot.Button("alliance_pack_send_anonymous_button", &W::OnSendAnonymity).Name("p_btn_send_anonymity");
  foot.Button("alliance_pack_send_public_button", &W::OnSendSignature).Name("p_btn_send_signature");
}

}  // namespace

/// Sends one gift to the whole alliance, with the player's name on it or without.
class AlliancePackageSendMediator : public Window<GiftParameter, MembersOnly> {
 public:
  using Self = AlliancePackageSendMediator;
  static void Describe(WindowDescription<Self>& window) {
    window.Popup("alliance_pack_send_pack").Size(720, 0).Sample([] {
      return FirstGift(DBRefer::AllianceIapGiftCanSendDatabase());
    });
    window.Text("alliance_pack_allies_may_find").Centered();
    window.List<GiftContentCell>(BIND(_sendTable, "p_item_table"), 4).Centered().On("sp_card").Size(0, 176);
    DescribeSendButtons<Self>(window.Foot());
  }

  // Public for DescribeSendButtons. The flag passed on says whether the sender stays anonymous.
  void OnSendSignature() { Send(false); }
  void OnSendAnonymity() { Send(true); }

 private:
  void OnOpen(const GiftParameter& given) override {
    // A gift to send has claim unset, so GetDropMains searches the table of sendable gifts.
    _sendTable->SetItems(IconsOf(ModuleRefer::AlliancePackageModule().GetDropMains(given.packageData)));
  }

  // Two buttons lead here, so the request locks the whole screen and not just the one that was
  // tapped. On success the event goes out before the window closes; on failure it closes without
  // an event.
  void Send(bool isAnonymous) {
    // Copied out of the parameter, because the handler that raises the event belongs to the module
    // and must not depend on this window.
    const int64_t id = Given().packageData.id;
    SendRequest(AllianceIapGiftSendGiftsParameter(Json::Array({id}), isAnonymous), Lockable::Screen())
        .Then(&ModuleRefer::AlliancePackageModule(), [id] { RaiseEvent(AllianceGiftSendEvent(false, id)); })
        .Then(this, &Self::CloseSelf)
        .Else(this, &Self::CloseSelf);
  }

  Ref<TableView> _sendTable;
};

REGISTER_WINDOW(AlliancePackageSendMediator);

class AlliancePackageSendAllMediator : public Window<void, MembersOnly> {
 public:
  using Self = AlliancePackageSendAllMediator;
  static void Describe(WindowDescription<Self>& window) {
    window.Popup("alliance_pack_send_pack");
    window.Paragraph("alliance_pack_send_all_confirm").Name("p_text_tips").Centered();
    DescribeSendButtons<Self>(window.Foot());
  }

  // Public for the same reason as in AlliancePackageSendMediator.
  void OnSendSignature() { Send(false); }
  void OnSendAnonymity() { Send(true); }

 private:
  // Sends the ids that are in the table at the moment of the tap, under a single choice of name or
  // no name for the lot.
  void Send(bool isAnonymous) {
    SendRequest(
        AllianceIapGiftSendGiftsParameter(IdsOfAll(DBRefer::AllianceIapGiftCanSendDatabase()), isAnonymous),
        Lockable::Screen())
        .Then(&ModuleRefer::AlliancePackageModule(), [] { RaiseEvent(AllianceGiftSendEvent(true, 0)); })
        .Then(this, &Self::CloseSelf)
        .Else(this, &Self::CloseSelf);
  }
};

REGISTER_WINDOW(AlliancePackageSendAllMediator);

/// What the alliance's chest of honour may hold.
class AlliancePackagePreviewMediator : public Window<> {
 public:
  using Self = AlliancePackagePreviewMediator;
  static void Describe(WindowDescription<Self>& window) {
    window.Popup("alliance_pack_glory_pack").Size(720, 0);
    window.Text("id_chance_to_get").Centered();
    window.List<GiftContentCell>(BIND(_previewTable, "p_item_table"), 4)
        .Centered()
        .On("sp_card")
        .Size(0, 176);
    window.Text("alliance_pack_glory_pack_tip").Name("p_text_hint").Centered();
    window.Foot().Button("alliance_pack_send_pack", &Self::OnBuyPackage).Name("p_btn_buy_package");
  }

 private:
  void OnOpen() override {
    // Without a chest being filled the list is simply empty.
    _previewTable->SetItems(IconsOf(ModuleRefer::AlliancePackageModule().ContentsOfChest()));
  }
  // BuyGifts checks the conditions itself and explains a refusal with a toast, so the button needs
  // no state of its own.
  void OnBuyPackage() { ModuleRefer::AlliancePackageModule().BuyGifts(); }

  Ref<TableView> _previewTable;
};

REGISTER_WINDOW(AlliancePackagePreviewMediator);
