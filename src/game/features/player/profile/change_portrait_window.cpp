// PlayerChangePortraitUIMediator: chooses one of the game's portraits, and leads to uploading one's own.
#include "data/config/lord.h"
#include "data/db/user_info.h"
#include "game/base/common_constant.h"
#include "game/base/economy_events.h"
#include "game/base/item_constant.h"
#include "game/base/module_refer.h"
#include "game/features/player/player_module.h"
#include "game/features/player/profile/parameters.h"
#include "game/features/shop/goods/quick_shop_item.h"
#include "game/ui/costs/ask_for_diamonds.h"
#include "game/ui/kit.h"
#include "net/requests/item.h"
#include "net/requests/player.h"
#include "util/ui/ui_utils.h"

// Lets the player put on one of the game's portraits, paid with an item or with diamonds, and
// shows how an uploaded picture is faring. Selecting a cell calls back into the window, which
// notes the id, rebuilds the list with the new highlight and sets the preview and the buttons. A
// change is sent only from the use or purchase button, after a question where one is due. The
// result comes back through the user's row, whose changes refresh the buttons and the notice. The
// cooldown of uploads is counted separately, once a second.
struct PlayerPortraitData {
  std::string id;
  std::string model;   // the large sprite
  std::string sprite;  // the one in the list
  bool selected = false;
  Delegate<void(const PlayerPortraitData&)> OnSelected;
};

class PlayerPortraitCell : public ListCell<PlayerPortraitData> {
 public:
  using Self = PlayerPortraitCell;
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnFeed(const PlayerPortraitData& data) override;
  void Release() override;
  // Hands over a copy, because the window feeds the list anew during this call, which may replace
  // the item that the cell holds.
  void OnClicked() { Item().OnSelected(PlayerPortraitData(Item())); }

  Ref<engine::Image> _portrait;
  Ref<engine::SceneObject> _toggle;
};

REGISTER_PART(PlayerPortraitCell);

void PlayerPortraitCell::Describe(WindowDescription<Self>& cell) {
  Pane card = cell.Size(0, 132).Card().Name("p_btn_portrait").OnClick(&Self::OnClicked);
  // The highlight is always part of the card; OnFeed only shows or hides it.
  card.Cover(BIND(_toggle), "sp_card_on");
  card.Image(BIND(_portrait)).Size(108, 108).At(Edge::Middle);
}

void PlayerPortraitCell::OnFeed(const PlayerPortraitData& data) {
  SetVisible(_toggle, data.selected);
  ShowSprite(_portrait, data.sprite);
}

// Gives back the sprite that OnFeed has put up, so that a cell out of use doesn't hold on to it.
void PlayerPortraitCell::Release() {
  ListCell::Release();
  ReleaseSprite(_portrait);
}

class PlayerChangePortraitUIMediator : public Window<> {
 public:
  using Self = PlayerChangePortraitUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  /// The values of user_info.review_icon_status.
  enum Review { Refused = 1, UnderReview = 2, Passed = 3 };

  // Dereferences without a test, so the user's row must be there for as long as the window is
  // open.
  static const UserInfoDatabaseCell& Lord() { return *ModuleRefer::PlayerModule().UserInfo(); }
  // The time until the next upload is allowed. Zero or less means that it is allowed now, which is
  // how the callers test it.
  static int64_t CoolDownMilliseconds();
  static std::string UploadNotice();

  void OnOpen() override;
  void OnSelected(const PlayerPortraitData& portrait);
  void UpdatePortraitChangeButton();
  void UpdateUploadIconStatus();
  void OnUserInfoChanged(const std::shared_ptr<UserInfoDatabaseCell>& row);

  /// Also one that is still under review: a portrait of the game's takes its place.
  static bool HasOwnPicture() { return !Lord().icon.empty() || Lord().review_icon_status == UnderReview; }
  void OnUseClicked();
  void OnBuyAndUseClicked();
  void OnUploadClicked();
  void OnUseDefaultClicked();

  Ref<engine::Image> _2DPreview;
  Ref<engine::Text> _textCoolDownTime;
  Ref<engine::Button> _uploadButton;
  Ref<engine::Button> _useDefaultButton;
  Ref<TableView> _tableView;
  Ref<engine::Button> _useButton;
  Ref<engine::Button> _buyAndUseButton;
  Ref<PriceTag> _cost;
  const QuickShopItem _item{ItemName::ITEM_LORD_PORTRAIT_CHANGE};
  std::string _selectedPortrait;
};

REGISTER_WINDOW(PlayerChangePortraitUIMediator);

void PlayerChangePortraitUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("id_uppercase_change_portrait");
  auto [left, right] = window.Columns(2, 3);
  left.Stage().On("sp_card").Image(BIND(_2DPreview));
  left.Text(BIND(_textCoolDownTime)).Centered();
  left.Foot().Button(BIND(_useDefaultButton), "id_uppercase_use_default", &Self::OnUseDefaultClicked);
  left.Foot().Button(BIND(_uploadButton), "id_uppercase_upload", &Self::OnUploadClicked).Blue();
  right.List<PlayerPortraitCell>(BIND(_tableView), 5);
  right.Foot().Button(BIND(_useButton), "id_uppercase_use", &Self::OnUseClicked).Green();
  right.Foot()
      .Button(BIND(_buyAndUseButton), "id_uppercase_get_and_use", &Self::OnBuyAndUseClicked)
      .Price(BIND(_cost));
}

void PlayerChangePortraitUIMediator::OnOpen() {
  Listen().Event<ItemUseEvent>(&Self::UpdatePortraitChangeButton);
  Listen().Answer<PlayerResetIconParameter>([this] { SetVisible(_useDefaultButton, false); });
  // Reports changes of other players' rows too, which OnUserInfoChanged sorts out by uid.
  Listen().On(DBRefer::UserInfoDatabase().OnChanged, &Self::OnUserInfoChanged);
  // The notice contains a running countdown, and the upload button has to wake when it ends,
  // without any change of the row.
  Listen().EverySecond(&Self::UpdateUploadIconStatus);
  _cost->ShowDiamonds(_item.Price());
  UpdateUploadIconStatus();
  // Starts with the portrait in use, so both buttons are disabled until another one is chosen. The
  // id and the large sprite are enough here, because OnSelected reads nothing else.
  OnSelected({.id = Lord().portrait, .model = Lord().PortraitPath()});
}

void PlayerChangePortraitUIMediator::OnSelected(const PlayerPortraitData& portrait) {
  _selectedPortrait = portrait.id;
  // The list is built from the configuration each time, so the highlight can't linger on the
  // portrait chosen before.
  std::vector<PlayerPortraitData> portraits;
  for (const LordProfileConfigCell* row : ConfigRefer::LordProfileConfig().Rows()) {
    // The values go in by position. Portrait is the large sprite and Image the one in the list,
    // and as both fields are strings, swapping them would still compile.
    portraits.push_back({row->Id, row->Portrait, row->Image, row->Id == portrait.id,
                         Weakly<const PlayerPortraitData&>(this, &Self::OnSelected)});
  }
  ShowSprite(_2DPreview, portrait.model);
  _tableView->SetItems(portraits);
  UpdatePortraitChangeButton();
}

void PlayerChangePortraitUIMediator::UpdatePortraitChangeButton() {
  // One item in stock is enough for the plain button; with none, the one that buys takes its
  // place. Both work only if the choice differs from the portrait in use.
  SetVisible(_useButton, _item.Owned() > 0);
  SetVisible(_buyAndUseButton, _item.Owned() <= 0);
  BrimGUIUtils::ButtonEnable(*_useButton, _selectedPortrait != Lord().portrait);
  BrimGUIUtils::ButtonEnable(*_buyAndUseButton, _selectedPortrait != Lord().portrait);
}

int64_t PlayerChangePortraitUIMediator::CoolDownMilliseconds() {
  // icon_cd is a moment in seconds and the server's clock runs in milliseconds, so it is scaled
  // before subtracting. With 1000 milliseconds to the second, a cooldown ending at 1000 seconds
  // leaves 10,000 milliseconds at 990 seconds.
  return Lord().icon_cd * Utils::SECOND - ServerTime::Instance().ServerTimestampInMilliseconds();
}

std::string PlayerChangePortraitUIMediator::UploadNotice() {
  constexpr const char* Red = ColorConstant::TEXT_RED;
  const int32_t review = Lord().review_icon_status;
  // After the cooldown only a refusal is still worth a word. The empty text in the other cases
  // makes UpdateUploadIconStatus hide the line.
  if (CoolDownMilliseconds() <= 0) {
    return review == Refused ? UIUtils::Colorful(Utils::I18N("avatar_upload_check_not_pass"), Red) : "";
  }
  // While the cooldown runs, "passed" is said only if a picture is really there. A picture that
  // was passed and later reset falls through to the plain cooldown, as does a refused one.
  const char* state = review == Passed && !Lord().icon.empty() ? "avatar_upload_check_pass"
                      : review == UnderReview                  ? "avatar_upload_check_process"
                                                               : "id_cooldown";
  return Format("{0} {1}", Utils::I18N(state),
                UIUtils::Colorful(Utils::FormattedMilliseconds(CoolDownMilliseconds()), Red));
}

void PlayerChangePortraitUIMediator::UpdateUploadIconStatus() {
  const std::string notice = UploadNotice();
  _textCoolDownTime->SetText(notice);
  SetVisible(_textCoolDownTime, !notice.empty());
  BrimGUIUtils::ButtonEnable(*_uploadButton, CoolDownMilliseconds() <= 0);
  // Depends on the accepted picture alone. One that is still under review doesn't bring this
  // button up, though HasOwnPicture counts it.
  SetVisible(_useDefaultButton, !Lord().icon.empty());
}

void PlayerChangePortraitUIMediator::OnUserInfoChanged(const std::shared_ptr<UserInfoDatabaseCell>& row) {
  if (row->uid == Lord().uid) {
    UpdateUploadIconStatus();
    UpdatePortraitChangeButton();
  }
}

void PlayerChangePortraitUIMediator::OnUseClicked() {
  // The portrait is captured at the click, so the answer to the question applies to the one that
  // was chosen then.
  const auto change = [this, portrait = _selectedPortrait] {
    _item.Use<ItemUseLordPortraitChangeParameter>(_useButton, portrait);
  };
  // The question is needed only when a picture of the player's own would be lost; otherwise the
  // item is used at once.
  if (HasOwnPicture()) {
    Ask("id_uppercase_confirm", "avatar_use_confirm").Buttons("id_uppercase_use").OnYes(this, change);
  } else {
    change();
  }
}

void PlayerChangePortraitUIMediator::OnBuyAndUseClicked() {
  const auto change = [this, portrait = _selectedPortrait] {
    _item.BuyAndUse<ItemBuyAndUseLordPortraitChangeParameter>(_buyAndUseButton, portrait);
  };
  // A purchase is always confirmed, since it costs diamonds. Only the wording depends on whether a
  // picture of the player's own is replaced.
  AskForDiamonds("id_uppercase_confirm",
                 Utils::I18N(HasOwnPicture() ? "avatar_replace_confirm" : "avatar_change_confirm"),
                 _item.Price(), Weakly(this, change));
}

void PlayerChangePortraitUIMediator::OnUseDefaultClicked() {
  Ask("id_uppercase_confirm", "avatar_default_confirm").Buttons("id_uppercase_use").OnYes(this, [this] {
    SendRequest(PlayerResetIconParameter(), _useDefaultButton);
  });
}

void PlayerChangePortraitUIMediator::OnUploadClicked() {
  // Tested again because the button is refreshed by the second and by changes of the row, and may
  // lag behind the clock.
  if (CoolDownMilliseconds() <= 0) {
    Open<UploadCustomIconUIMediator>();
  }
}
