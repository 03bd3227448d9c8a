// EquipmentEnhanceMediator: a piece becomes that of the next tier.
#include "data/config/equipment.h"
#include "data/config/items.h"
#include "data/db/user_info.h"
#include "game/base/common_constant.h"
#include "game/base/module_refer.h"
#include "game/features/equipment/equipment_data_extensions.h"
#include "game/features/equipment/equipment_module.h"
#include "game/features/equipment/equipment_samples.h"
#include "game/features/equipment/forge/parameters.h"
#include "game/features/player/player_module.h"
#include "game/ui/benefits/benefit_rows.h"
#include "game/ui/costs/ask_for_diamonds.h"
#include "game/ui/costs/requirement_item.h"
#include "game/ui/icons/icon_of.h"
#include "game/ui/kit.h"
#include "net/requests/player.h"
#include "util/ui/ui_utils.h"

/// A piece with the lord's level that it asks for.
class EnhancePieceComponent : public BaseComponent {
 public:
  using Self = EnhancePieceComponent;
  static void Describe(WindowDescription<Self>& part) {
    Pane column = part.Column().Light().Centered().Spacing(2);
    column.Part(BIND(_icon)).Size(104, 104);
    column.Text(BIND(_name)).Bold();
    column.Text(BIND(_requirement)).Small();
  }

  void Show(const EquipmentMainConfigCell& piece) {
    // The item may be missing from the config; the name is then left empty.
    const auto* item = EquipmentDataExtensions::GetEquipmentItem(piece);
    const auto& lord = ModuleRefer::PlayerModule().UserInfo();
    _icon->FeedData(IconOf::Item(EquipmentDataExtensions::GetItemInternalID(piece)));
    _name->SetText(item ? item->LocColorName() : "");
    const std::string level = Utils::I18N("id_requires_lord_level_num", "0", piece.EquipLevelReq);
    // The level is red only for a known lord below it: level 9 against a required 10 is red, level
    // 10 is not.
    _requirement->SetText(lord && lord->level < piece.EquipLevelReq
                              ? UIUtils::Colorful(level, ColorConstant::TEXT_RED)
                              : level);
  }

 private:
  Ref<BaseIcon> _icon;
  Ref<engine::Text> _name;
  Ref<engine::Text> _requirement;
};

// Both buttons share one handler, and the price decides which of them is visible. What is shown
// comes from the given piece and the next one; the lord's level and the owned materials decide
// only whether enhancing is open.
class EquipmentEnhanceMediator : public Window<EquipmentEnhanceParameter> {
 public:
  using Self = EquipmentEnhanceMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const EquipmentEnhanceParameter& given) override;
  void SetHeadContent();
  void SetBenefits();
  void SetMaterials();
  void ShowPrice();
  bool IsLackingForGood() const;
  void OnRightButtonPressed();
  void SendUpgrade(int64_t price);
  const EquipmentMainConfigCell& Piece() const { return *Given().equipmentMain; }
  // The table is searched by text here, so the number is converted first. The result is null when
  // UpgradeNext names no row, as for a piece with no further tier, so callers must check it.
  const EquipmentMainConfigCell* NextPiece() const {
    return ConfigRefer::EquipmentMainConfig().Find(std::to_string(Piece().UpgradeNext));
  }

  Ref<EnhancePieceComponent> oldPiece;
  Ref<EnhancePieceComponent> newPiece;
  Ref<PartList> benefitParent;
  Ref<PartList> materialParent;
  Ref<engine::Button> buttonLeft;
  Ref<PriceTag> leftValue;
  Ref<engine::Button> buttonRight;
};

REGISTER_PART(EnhancePieceComponent);
REGISTER_WINDOW(EquipmentEnhanceMediator);

void EquipmentEnhanceMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_enhance").Size(1040, 620).Sample([] {
    return EquipmentEnhanceParameter{.equipmentMain = &EquipmentSamples::Piece("item_guard_helmet")};
  });
  auto [left, right] = window.Columns(1, 1);
  Pane pieces = left.Row().On("sp_panel_dark").Light();
  pieces.Part(BIND(oldPiece));
  pieces.Image("sp_sign_right").Size(36, 36).Tinted(engine::Color::White());
  pieces.Part(BIND(newPiece));
  Pane benefits = left.Scroll();
  benefits.Heading("id_benefits").Small();
  benefits.Repeat<EnhanceBenefitItem>(BIND(benefitParent)).Spacing(0);
  right.Heading("id_required_materials").Small();
  right.Scroll().Repeat<RequirementItem>(BIND(materialParent, "material_content"));
  Pane foot = window.Foot();
  foot.Button(BIND(buttonLeft, "p_btn_instant"), "id_uppercase_instant", &Self::OnRightButtonPressed)
      .Yellow()
      .Price(BIND(leftValue));
  foot.Button(BIND(buttonRight, "p_btn_enhance"), "id_uppercase_enhance", &Self::OnRightButtonPressed)
      .Green();
}

void EquipmentEnhanceMediator::OnOpen(const EquipmentEnhanceParameter&) {
  Listen().On(ModuleRefer::EquipmentModule().OnItemStateChange, [this] {
    // This test comes first, since the rest of the window is pointless for a piece that is gone.
    if (!ModuleRefer::EquipmentModule().IsOwned(Piece().EquipmentGroup)) {
      return CloseSelf();  // enhanced by an order of before it opened
    }
    SetHeadContent();  // the lord may have reached the level that it asks for
    // The price depends on what is owned and may have changed too. The benefits and the list of
    // needs come from the piece's config row, so they are not built again.
    ShowPrice();
  });
  SetHeadContent();
  SetBenefits();
  SetMaterials();
  ShowPrice();
}

void EquipmentEnhanceMediator::SetHeadContent() {
  oldPiece->Show(Piece());
  SetVisible(newPiece, NextPiece() != nullptr);
  if (NextPiece() != nullptr) {
    newPiece->Show(*NextPiece());
  }
}

void EquipmentEnhanceMediator::SetBenefits() {
  // Joins both tiers by benefit id. If the old piece has A 5 and B 2 and the next has A 7 and C 1,
  // the rows are A with 5 and 7, B with only an old value, and C with only a new one.
  OrderedMap<int32_t, EnhanceBenefitData> rows;  // by benefit
  for (const Benefit& benefit : Piece().Benefit) {
    // Should the piece list a benefit twice, the first entry is the one that is kept.
    if (!rows.contains(benefit.benefit_id)) {
      rows[benefit.benefit_id].oldBft = benefit;
    }
  }
  if (NextPiece() != nullptr) {
    for (const Benefit& benefit : NextPiece()->Benefit) {
      rows[benefit.benefit_id].newBft = benefit;
    }
  }
  std::vector<EnhanceBenefitData> list;
  for (auto& [id, row] : rows) {
    // Taken before the push, so the index equals the row's place in the list: 0 for the first, 1
    // for the second.
    row.index = static_cast<int32_t>(list.size());
    list.push_back(row);
  }
  benefitParent->SetItems(list);
}

void EquipmentEnhanceMediator::SetMaterials() {
  // Items and resources are shown in one list, items first. Entries with a need of zero or less
  // are dropped afterwards, so they leave no empty cost lines.
  auto needs = RequirementItem::Of(Piece().ItemEquipmentUpgrade);
  std::ranges::copy(RequirementItem::Of(Piece().ResourceEquipmentUpgrade), std::back_inserter(needs));
  std::erase_if(needs, [](const RequirementItem::Data& need) { return need.Value <= 0; });
  materialParent->SetItems(needs);
}

void EquipmentEnhanceMediator::ShowPrice() {
  const int64_t price = Piece().EnhanceDiamond();
  // Closed by a material that can't be bought here or by the lord's level. OnRightButtonPressed
  // tests the same two conditions again, to tell the player which one failed.
  const bool isOpen = !IsLackingForGood() && ModuleRefer::EquipmentModule().IsLevelEnoughForEnhance(Piece());
  leftValue->ShowDiamonds(price);
  SetVisible(buttonLeft, price > 0);  // one way is enough: at once with diamonds for what is lacking, or free
  SetVisible(buttonRight, price <= 0);
  // Both buttons are greyed alike although one is hidden, so the state is right whichever is shown
  // after the price changes.
  SetGray(buttonLeft, !isOpen);
  SetGray(buttonRight, !isOpen);
}

/// Whether a material is lacking that diamonds can't buy here.
bool EquipmentEnhanceMediator::IsLackingForGood() const {
  const EquipmentModule& module = ModuleRefer::EquipmentModule();
  // Only the item costs are looked at. Lacking resources don't close the upgrade here.
  return module.IsLackIPAItem(Piece().ItemEquipmentUpgrade) ||
         module.IsLackShopItem(Piece().ItemEquipmentUpgrade);
}

// Serves both buttons. The level is tested before the materials, so when both fail the player is
// told of the level.
void EquipmentEnhanceMediator::OnRightButtonPressed() {
  if (!ModuleRefer::EquipmentModule().IsLevelEnoughForEnhance(Piece())) {
    return Toast("id_requires_lord_level_num", "0", NextPiece()->EquipLevelReq);
  }
  if (IsLackingForGood()) {
    return Toast("toast_not_enough_material");
  }
  // Read once and carried through the question into the request, so the amount sent is the one the
  // player was asked about, even if the owned materials change while the question is open.
  const int64_t price = Piece().EnhanceDiamond();
  const auto* next = Piece().EquipmentUpgrade2Cell();
  AskForDiamonds("id_uppercase_enhance_equipment",
                 Utils::I18N("forge_materials_lacking_confirm", "0", AmountFormat::Whole(price), "1",
                             next ? next->LocColorName() : ""),
                 price, Weakly(this, [this, price] { SendUpgrade(price); }));
}

void EquipmentEnhanceMediator::SendUpgrade(int64_t price) {
  const EquipmentMainConfigCell* next = NextPiece();
  // Whether the next tier belongs to a line that the lord doesn't own yet. It is worked out before
  // sending, because after the answer the line would already be owned.
  const bool isNew = next && !ModuleRefer::EquipmentModule().IsOwned(next->EquipmentGroup);
  // The request carries the agreed price and is tied to the button that is visible at that price.
  // The next piece goes along as user data only for a new line, which makes
  // OnPlyaerEquipmentUpgradeCallBack announce it; empty user data leads to the plain toast. The
  // pointer keeps its const type, as the callback asks for exactly that.
  SendRequest(PlayerUpgradeEquipmentParameter(Piece().InternalId, price),
              price > 0 ? buttonLeft : buttonRight, isNew ? std::any(next) : std::any())
      .Then(this, &Self::CloseSelf);
}
