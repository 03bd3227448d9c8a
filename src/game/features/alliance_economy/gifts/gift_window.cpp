// AlliancePackageUIMediator: the gifts that the player has received and those that he can send, beside the
// alliance's chest of honour, which every gift fills.
#include "data/config/alliance_level.h"
#include "data/db/alliance_gift.h"
#include "engine/animation/tween.h"
#include "framework/assets/visual_effect.h"
#include "game/base/common_constant.h"
#include "game/base/economy_events.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/alliance_economy/economy_kit.h"
#include "game/features/alliance_economy/gifts/gift_cells.h"
#include "game/ui/particles_above_window.h"

// Shows received and sendable gifts on two pages beside the chest of honour, and plays the lights
// that fly between them. OnOpen subscribes to both gift tables and to the send event, then fills
// the lists once. Table changes refill a list and refresh the badges, while a check on each frame
// drops expired rows and moves the chest's progress. After a send, the light starts from the old
// row before the list is refilled. Effects are owned by the window until it closes, because they
// are made with callbacks that refer back to them.
class AlliancePackageUIMediator : public Window<void, MembersOnly> {
 public:
  using Self = AlliancePackageUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  // Numbered in the order in which Describe adds the pages. The values also address the badges.
  enum class LabelType { Claim = 0, Send = 1 };

  void OnOpen() override;
  void OnClose() override { _allEffects.clear(); }

  void FillClaimTable();
  void FillSendTable();
  void UpdateRedPoint();
  void OnReceiveAdded(const std::shared_ptr<AllianceIapGiftReceivedDatabaseCell>& gift);
  void OnAddSend();
  void OnSendResultEvent(const AllianceGiftSendEvent& event);

  void UpdateHonorGift();
  void UpdateGloryPackage(float progress);

  void ShootThreeTimes();
  void ShootAtChest(const engine::Transform& start);
  /// A light that flies from one place to the other and bursts there.
  void ShootEffect(const char* effect, const engine::Transform& start, const engine::Transform& end,
                   const char* endEffect);
  void AddEffect(const char* effect, engine::Transform& parent, engine::Vector3 place);

  void OnClaimAll() { Open<AlliancePackageClaimMediator>({.isAll = true}); }
  void OnSendAll() { Open<AlliancePackageSendAllMediator>(); }
  void OnBuyPackage() { ModuleRefer::AlliancePackageModule().BuyGifts(); }
  void OnIconClick() { Open<AlliancePackagePreviewMediator>(); }

  Ref<TabPages> _pages;
  Ref<TableView> _clainTableview;
  Ref<engine::Button> _clianBtn;
  Ref<TableView> _sendTableview;
  Ref<engine::Button> _sendAllBtn;
  Ref<engine::Image> _chestHonor;
  Ref<engine::Slider> _propressSlider;
  Ref<engine::Text> _fillPercent;
  Ref<engine::Text> _honorLeftTime;

  std::vector<AlliancePackageData> _allData;  // the rows of the claim list
  // The picture shown last. UpdateGloryPackage runs on each frame and loads a sprite just when
  // this changes.
  std::string _chestSprite;
  // Held by pointer so that an effect keeps its address while the vector grows; the callback in
  // AddEffect refers to it. Entries stay until OnClose.
  std::vector<std::unique_ptr<EffectCreater>> _allEffects;
};

REGISTER_WINDOW(AlliancePackageUIMediator);

void AlliancePackageUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("id_uppercase_alliance_packages");
  auto [chest, gifts] = window.Columns(2, 3);
  chest.Heading("alliance_pack_glory_pack").Name("p_text_chest_honor").Centered();
  chest.Stage().Grow().Image(BIND(_chestHonor, "p_icon_chest_honor")).OnClick(&Self::OnIconClick);
  Pane progress = chest.Card();
  progress.Paragraph("alliance_pack_auto_send").Name("p_text_bubble");
  progress.Bar(BIND(_propressSlider, "p_progress_bar"))
      .On("sp_bar_yellow")
      .Caption(BIND(_fillPercent, "p_progress_bar_value"));
  progress.Figure("alliance_pack_time_remaining", BIND(_honorLeftTime, "p_value_remaing_time"),
                  "sp_icon_time");
  chest.Foot()
      .Button("alliance_pack_buy_packs_button", &Self::OnBuyPackage)
      .Name("p_btn_buy_package")
      .Yellow();

  Pane pages = gifts.Tabs(BIND(_pages));
  Pane claim = pages.Page("alliance_pack_claim_subtitle", "p_tab_1_nml");
  claim.List<AlliancePackageTableCell>(BIND(_clainTableview, "p_item_table_claim"))
      .Empty("alliance_pack_no_packs_tip");
  claim.Foot().Button(BIND(_clianBtn, "p_btn_claim_all"), "alliance_pack_claim_one_click", &Self::OnClaimAll);
  Pane send = pages.Page("alliance_pack_send_subtitle", "p_tab_2_nml");
  send.List<AlliancePackageTableCell>(BIND(_sendTableview, "p_item_table_send"))
      .Empty("alliance_pack_no_packages_sent_tip");
  send.Foot().Button(BIND(_sendAllBtn, "p_btn_send_all"), "alliance_pack_send_one_click", &Self::OnSendAll);
}

void AlliancePackageUIMediator::OnOpen() {
  ParticlesAboveWindow::Follow(*this);
  auto& received = DBRefer::AllianceIapGiftReceivedDatabase();
  auto& sendable = DBRefer::AllianceIapGiftCanSendDatabase();
  Listen().On(received.OnBatchChanged, &Self::FillClaimTable);
  Listen().On(received.OnAdd, &Self::OnReceiveAdded);
  // New gifts to send and changed ones refill the list through these two. Rows that were sent wait
  // for OnSendResultEvent, which still needs them as starting points.
  Listen().On(sendable.OnBatchAdd, &Self::OnAddSend);
  Listen().On(sendable.OnBatchModify, &Self::FillSendTable);
  Listen().Event<AllianceGiftSendEvent>(AllianceGiftSendEvent::Name, &Self::OnSendResultEvent);
  // Also the clock of the claim list, since it finds the rows that have run out.
  Listen().EveryFrame(&Self::UpdateHonorGift);
  FillClaimTable();
  FillSendTable();
  UpdateHonorGift();
  // The send page wins if there is anything to send or nothing at all: 2 to send and 3 received
  // opens Send, 0 and 3 opens Claim, 0 and 0 opens Send.
  _pages->Select(sendable.Count() > 0 || received.Count() == 0 ? LabelType::Send : LabelType::Claim);
}

/// Expired gifts are no longer shown, although they count until the server takes them away.
void AlliancePackageUIMediator::FillClaimTable() {
  const int64_t now = ServerTime::Now();
  _allData.clear();
  for (const auto& gift : DBRefer::AllianceIapGiftReceivedDatabase().All()) {
    // A gift that ends exactly now is already left out.
    if (gift->expiration_time > now) {
      _allData.push_back(AlliancePackageData::Of(*gift));
    }
  }
  // The rows are kept in _allData as well, so that UpdateHonorGift can look for expired ones
  // without going back to the table.
  _clainTableview->SetItems(_allData);
  SetVisible(_clianBtn, !_allData.empty());
  UpdateRedPoint();
}

void AlliancePackageUIMediator::FillSendTable() {
  std::vector<AlliancePackageData> gifts;
  for (const auto& gift : DBRefer::AllianceIapGiftCanSendDatabase().All()) {
    gifts.push_back(AlliancePackageData::Of(*gift));
  }
  _sendTableview->SetItems(gifts);
  SetVisible(_sendAllBtn, !gifts.empty());
  UpdateRedPoint();
}

// The numbers come from the module and not from the lists. A newcomer can thus see rows on the
// claim page while its badge stays at 0.
void AlliancePackageUIMediator::UpdateRedPoint() {
  const AlliancePackageModule& gifts = ModuleRefer::AlliancePackageModule();
  _pages->SetBadgeCount(LabelType::Claim, gifts.GetRedPoint());
  _pages->SetBadgeCount(LabelType::Send, gifts.GetYellowPoint());
  ModuleRefer::AllianceModule().TriggerRedPointEvent();
}

void AlliancePackageUIMediator::OnReceiveAdded(
    const std::shared_ptr<AllianceIapGiftReceivedDatabaseCell>& gift) {
  // Just the light for a gift from the chest, flying from the chest to the pages. The list itself
  // is refilled by the OnBatchChanged listener.
  if (gift->gift_type == AlliancePackageData::Glory) {
    ShootEffect(PrefabPathConstant::VFX_UI_ALLIANCE_PACKAGE_03, _chestHonor->Place(), _pages->Place(),
                PrefabPathConstant::VFX_UI_ALLIANCE_PACKAGE_04);
  }
}

void AlliancePackageUIMediator::OnAddSend() {
  FillSendTable();
  // Brings the player to the new gift even if he was on the claim page.
  _pages->Select(LabelType::Send);
}

/// The list still shows what has been sent, so that its light can rise from there.
void AlliancePackageUIMediator::OnSendResultEvent(const AllianceGiftSendEvent& event) {
  // On the claim page the rows are out of sight, so no light is shot and the list is merely
  // refilled.
  if (_pages->Selected<LabelType>() == LabelType::Send) {
    if (event.isAll) {
      ShootThreeTimes();
    }
    // Finds the row by the gift's id. The loop does nothing after sending all, where no single row
    // could be the start.
    for (int i = 0; !event.isAll && i < _sendTableview->GetDataCount(); ++i) {
      if (const auto* gift = _sendTableview->GetChild<AlliancePackageData>(i);
          gift && gift->id == event.giftId) {
        const auto* cell = _sendTableview->GetCell<AlliancePackageTableCell>(i);
        // A row that has no cell at the moment lets the light rise from the list as a whole.
        ShootAtChest(cell ? cell->Place() : _sendTableview->Place());
      }
    }
  }
  // Has to come last: the refill removes the row that the light was aimed from.
  FillSendTable();
}

void AlliancePackageUIMediator::UpdateHonorGift() {
  const int64_t now = ServerTime::Now();
  // A refill keeps just the rows that end later than now, so this does not fire again on the next
  // frame unless another gift runs out.
  if (std::ranges::any_of(_allData, [now](const auto& gift) { return gift.expireTime < now; })) {
    FillClaimTable();
  }
  const auto* chest = ModuleRefer::AlliancePackageModule().ChestOfHonour();
  // Both numbers are divisors below, so neither may be 0. Without a usable chest the display stays
  // as it was.
  if (!chest || chest->OpenPoint <= 0 || chest->OpenPointTime <= 0) {
    return;
  }
  // No null checks are needed here, because ChestOfHonour gave a chest only after finding both the
  // alliance and its gift data.
  const int64_t end = ModuleRefer::PlayerModule().Alliance()->GloryGiftData()->end_time;
  const int64_t left = std::max<int64_t>(0, end - now);
  // The whole span is OpenPoint times OpenPointTime. With 100 and 60 that is 6000 seconds; 1500
  // left make a share of 0.25 and a progress of 0.75. The cast keeps the division from dropping
  // fractions.
  const double share = static_cast<double>(left) / chest->OpenPointTime / chest->OpenPoint;
  // A remainder longer than the span counts as an empty chest. Past the end, left is 0 and the
  // chest is full.
  const float progress = 1 - std::clamp(static_cast<float>(share), 0.f, 1.f);
  UpdateGloryPackage(progress);
  _propressSlider->SetValue(progress);
  _fillPercent->SetText(NumUtils::FormatBenefit(progress, "percent"));
  _honorLeftTime->SetText(Utils::FormatSimpleTime(left));
}

/// The fuller the chest, the richer its picture.
void AlliancePackageUIMediator::UpdateGloryPackage(float progress) {
  // Picture 1 is for an empty chest, 2 for anything below 0.6, 3 from 0.6 and 4 from 0.9. A
  // progress of 0.75 shows picture 3.
  const int box = progress <= 0 ? 1 : progress < 0.6f ? 2 : progress < 0.9f ? 3 : 4;
  const std::string sprite = "sp_icon_alliance_package_box" + std::to_string(box);
  // The exchange stores the new name and compares the old one in a single step.
  if (std::exchange(_chestSprite, sprite) != sprite) {
    ShowSprite(_chestHonor, sprite);
  }
}

void AlliancePackageUIMediator::ShootThreeTimes() {
  constexpr float SecondsBetweenShots = 0.2f;
  for (int shot = 0; shot < 3; ++shot) {
    // The shots start after 0, 0.2 and 0.4 seconds. They rise from the list as a whole, as they
    // stand for all its gifts.
    Listen().After(static_cast<float>(shot) * SecondsBetweenShots,
                   [this] { ShootAtChest(_sendTableview->Place()); });
  }
}

void AlliancePackageUIMediator::ShootAtChest(const engine::Transform& start) {
  ShootEffect(PrefabPathConstant::VFX_UI_ALLIANCE_PACKAGE_01, start, _chestHonor->Place(),
              PrefabPathConstant::VFX_UI_ALLIANCE_PACKAGE_02);
}

void AlliancePackageUIMediator::ShootEffect(const char* effect, const engine::Transform& start,
                                            const engine::Transform& end, const char* endEffect) {
  constexpr float FlightSeconds = 1;
  engine::SceneObject& light = engine::SceneObject::CreateRect("effectParent", &Place());
  // Start and end are set through Position and not LocalPosition, because the two places can have
  // different parents.
  light.Place().SetPosition(start.Position());
  AddEffect(effect, light.Place(), {});
  engine::TweenPosition(light.Place(), end.Position(), FlightSeconds)
      .SetEase(engine::Ease::InOutCubic)
      .OnComplete(Weakly(this, [this, endEffect, light = Ref(&light)] {
        // The flight lasts a second, in which the light can disappear, so the reference is tested
        // before use.
        if (light) {
          // The light is hidden and the burst is hung on the window instead. The local position
          // fits there, since the light is a child of the window too.
          light->SetActive(false);
          AddEffect(endEffect, Place(), light->Place().LocalPosition());
        }
      }));
}

void AlliancePackageUIMediator::AddEffect(const char* effect, engine::Transform& parent,
                                          engine::Vector3 place) {
  // The reference points to the effect itself and not into the vector, so it stays valid when
  // later effects are added.
  EffectCreater& made = *_allEffects.emplace_back(std::make_unique<EffectCreater>());
  const Delegate<void()> onMade = [this, &made, place] {  // not after the window has dropped the effect
    if (made.Effect() != nullptr) {
      // The place can be set just now, as there is no object to move before the effect has been
      // made.
      made.Effect()->AttachedObject()->Place().SetLocalPosition(place);
      // Called again because the call in OnOpen came before these particles existed.
      ParticlesAboveWindow::Follow(*this);
    }
  };
  made.Create(effect, PoolUsage::HUD, &parent, onMade, false);
}
