// KingdomWarGitUIMediator: the gifts that the chief may give, how many are left, and who has got one.
#include "data/config/kingdom_war.h"
#include "game/base/module_refer.h"
#include "game/features/player/player_module.h"
#include "game/features/throne/headquarters/leader_search.h"
#include "game/features/throne/parameters.h"
#include "game/features/throne/wonders/wonder_module.h"
#include "game/ui/icons/reward_icons.h"
#include "game/ui/kit.h"
#include "game/ui/whereabouts.h"
#include "game/ui/windows/common_log_window.h"
#include "util/localization/quality_color.h"

// Shows three gifts side by side and lets one of them be given to a player. The window looks up
// three config rows by name and feeds each slot its row together with the receiver's uid. The slot
// then reads the throne's row to tell how many are left and whether the receiver has had a gift
// already. A change of the wonder table feeds the slots anew, so the counts follow that row. A
// click on Give sends the request, while the log button fetches the past gifts and hands them to
// the common log window.
struct KingdomWarGitSlotData {
  const KingdomWarKingGiftConfigCell* config_cell = nullptr;  // null for a row that is missing
  // -1 means that nobody has been picked. The slot then hides its Give button and the window
  // serves for looking only.
  int64_t to_uid = -1;
};

class KingdomWarGitSlotComponent : public Part<KingdomWarGitSlotData> {
 public:
  using Self = KingdomWarGitSlotComponent;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnFeed(const KingdomWarGitSlotData& data) override;
  void OnGiveClicked();

  Ref<engine::Image> _image;
  Ref<engine::Text> _name;
  Ref<engine::Text> _count;
  Ref<PartList> _rewards;
  Ref<engine::Button> _give;
};

class KingdomWarGitUIMediator : public Window<KingdomWarGitParameter> {
 public:
  using Self = KingdomWarGitUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const KingdomWarGitParameter& given) override;
  void ShowGifts();
  void OnLogClicked();
  void OnSearchClicked() { OpenLeaderSearch(); }

  Ref<KingdomWarGitSlotComponent> _slot1;
  Ref<KingdomWarGitSlotComponent> _slot2;
  Ref<KingdomWarGitSlotComponent> _slot3;
  Ref<engine::Button> _searchButton;
};

REGISTER_PART(KingdomWarGitSlotComponent);
REGISTER_WINDOW(KingdomWarGitUIMediator);

namespace {

/// A gift that somebody has got.
struct PackageLog : ICommonIconLogItemCellData {
  // Find gives null for a gift that the config does not know. The content and the icon below then
  // fall back to empty text, so an old entry still gets its line.
  explicit PackageLog(const Json& entry)
      : time(entry["time"].AsLong()),
        king_name(entry["king_name"].AsText()),
        name(entry["name"].AsText()),
        gift(ConfigRefer::KingdomWarKingGiftConfig().Find(entry["i_king_gift"].AsInt())) {}

  CommonLogItemStyle GetStyle() const override { return CommonLogItemStyle::SimpleIcon; }
  std::string GetDisplayTitle() const override {
    return Utils::UnixTimeStmapToFormattedTime(time, Utils::FORMAT_YYYYMMDD);
  }
  std::string GetDisplayContent() const override {
    // The arguments after the key go in pairs, placeholder and value: "0" is the king, "1" the
    // receiver and "2" the gift's name in the colour of its quality.
    return Utils::I18N("throne_pack_log_description", "0", king_name, "1", name, "2",
                       gift ? Utils::GetQualityColoredText(gift->Quality, Utils::I18N(gift->Name)) : "");
  }
  std::string GetIcon() const override { return gift ? gift->Image : ""; }

  int64_t time;
  std::string king_name;
  std::string name;  // of the receiver
  const KingdomWarKingGiftConfigCell* gift;
};

struct PackageLogTitle : ICommonLogDelegate {
  std::string GetDisplayTitle() const override { return Utils::I18N("throne_pack_log"); }
};

}  // namespace

void KingdomWarGitSlotComponent::Describe(WindowDescription<Self>& part) {
  Pane card = part.Card();
  card.Row().Centered().Image(BIND(_image, "p_icon_gift")).Size(110, 110);
  card.Heading(BIND(_name, "p_text_name")).Centered();
  card.Figure("throne_pack_left", BIND(_count, "p_text_count"));
  card.Repeat<BaseIcon>(BIND(_rewards, "p_rewards")).Sideways().Size(0, 88);
  card.Space();
  card.Button(BIND(_give, "p_btn_give"), "id_uppercase_give", &Self::OnGiveClicked).Green();
}

void KingdomWarGitSlotComponent::OnFeed(const KingdomWarGitSlotData& data) {
  // A slot without a config row hides its whole card and leaves before the row is dereferenced
  // below.
  Object().SetActive(data.config_cell != nullptr);
  if (data.config_cell == nullptr) {
    return;
  }
  const KingdomWarKingGiftConfigCell& gift = *data.config_cell;
  const auto throne = ModuleRefer::WonderModule().OwnnerDBConfig();
  // The counts are keyed by the gift's id written as text, hence the to_string. Without a throne
  // row nothing counts as sent.
  const int64_t sent = throne ? throne->SentNum.Get(std::to_string(gift.InternalId)) : 0;
  SetVisible(_give, data.to_uid != -1);
  // The list of receivers is not split by gift. A player found in it has the Give button disabled
  // on all three slots, whichever gift he got.
  const bool hasGift = throne && std::ranges::count(throne->SentUsers, data.to_uid) > 0;
  // Hidden and disabled differ: without a receiver the button is gone, but with one it stays
  // visible and turns off when the gift has run out or he already has one. With Max 10 and 10
  // sent, 10 < 10 fails and the button is off.
  BrimGUIUtils::ButtonEnable(*_give, sent < gift.Max && !hasGift);
  ShowSprite(_image, gift.Image);
  _name->SetText(Utils::I18N(gift.Name));
  // What is left comes first, then the total: with Max 10 and 3 sent the text is "7/10".
  _count->SetText(std::to_string(gift.Max - sent) + "/" + std::to_string(gift.Max));
  RewardIcons::Icons icons;
  RewardIcons::AddItems(icons, gift.Reward);
  _rewards->SetItems(icons);
}

void KingdomWarGitSlotComponent::OnGiveClicked() {
  // Item() holds what the slot was last fed, so a click acts on the same receiver and row that the
  // card shows.
  if (Item().to_uid > 0 && Item().config_cell) {
    const SentRequest request =
        ModuleRefer::WonderModule().SendAssignGift(Item().to_uid, Item().config_cell->InternalId);
    // A request that did not go out leaves the window open, and the chief can press again.
    if (request.Result() == ServiceResult::Sent) {
      CloseWindow<KingdomWarGitUIMediator>();
    }
  }
}

void KingdomWarGitUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("throne_pack_title").Size(1060, 0).Sample([] {
    return KingdomWarGitParameter{.to_uid = 102};
  });
  Pane gifts = window.Row();
  gifts.Part(BIND(_slot1, "p_slot_1"));
  gifts.Part(BIND(_slot2, "p_slot_2"));
  gifts.Part(BIND(_slot3, "p_slot_3"));
  window.Text("throne_pack_counts_tip").Small().Centered();
  Pane foot = window.Foot();
  foot.Button("throne_pack_log", &Self::OnLogClicked).Name("p_btn_log");
  foot.Button(BIND(_searchButton, "p_btn_search"), "id_uppercase_search_leader", &Self::OnSearchClicked);
}

void KingdomWarGitUIMediator::ShowGifts() {
  // All three slots get the same receiver. A name that the config lacks gives a null row, and
  // OnFeed hides that card.
  const auto feed = [this](const Ref<KingdomWarGitSlotComponent>& slot, const char* gift) {
    slot->Feed({ConfigRefer::KingdomWarKingGiftConfig().Find(gift), Given().to_uid});
  };
  feed(_slot1, "kingdom_war_king_gift_1");
  feed(_slot2, "kingdom_war_king_gift_2");
  feed(_slot3, "kingdom_war_king_gift_3");
}

void KingdomWarGitUIMediator::OnOpen(const KingdomWarGitParameter&) {
  ShowGifts();
  Listen().On(DBRefer::WonderDatabase().OnChanged, &Self::ShowGifts);
  const auto throne = ModuleRefer::WonderModule().OwnnerDBConfig();
  // Looking is open to others too, but the search for a receiver is shown just to the king in the
  // throne's row. Without such a row it stays hidden.
  SetVisible(_searchButton, throne && throne->king_uid == ModuleRefer::PlayerModule().Uid());
}

void KingdomWarGitUIMediator::OnLogClicked() {
  // The place is noted when the log button is pressed and compared when the answer comes. A late
  // answer must not open the log over something else that the player has gone to.
  ModuleRefer::WonderModule().SendGetPackageLog([here = Whereabouts()](bool ok,
                                                                       const BaseServiceResponse& response) {
    if (!ok || !here.IsSame()) return;
    std::vector<std::shared_ptr<PackageLog>> entries;
    for (const Json& entry : response.payload["list"].Items()) {
      entries.push_back(std::make_shared<PackageLog>(entry));
    }
    CommonLogUIMediator::Show(entries, std::make_shared<PackageLogTitle>(), CommonLogItemStyle::SimpleIcon);
  });
}
