// A row whose progress has changed slides out, and comes back with what is true now.
#include "game/features/player/achievements/achievement_item.h"

#include "data/config/achievement.h"
#include "data/db/user_job.h"
#include "framework/ui/tap_meaning.h"
#include "game/base/common_constant.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/player/achievements/achievement_module.h"
#include "game/ui/icons/icon_of.h"
#include "util/ui/ui_utils.h"

// Draws one achievement group as a card with stars, progress, rewards and a claim button. OnFeed
// either refreshes the card directly or, for an item flagged as changed, slides the old contents
// out first; OnSlidOut then refreshes the card or hands a finished group to the item's
// RemoveCallBack. The config row to show is looked up from the claimed rank on each refresh, so
// the card keeps no copy of it. A claim goes through AchievementModule, and the card changes once
// its item is fed again.
class AchievementItemSlot : public Part<Reward> {
 public:
  using Self = AchievementItemSlot;
  static void Describe(WindowDescription<Self>& part) { part.Size(76, 76).Part(BIND(_icon)).Size(76, 76); }

 private:
  void OnFeed(const Reward& reward) override { _icon->FeedData(IconOf::Resource(reward.i_id, reward.num)); }

  Ref<BaseIcon> _icon;
};

/// Is fed with whether its rank is claimed.
class AchievementStar : public Part<bool> {
 public:
  using Self = AchievementStar;
  static void Describe(WindowDescription<Self>& part) { part.Size(24, 24).Image(BIND(_image)).Size(24, 24); }

 private:
  void OnFeed(const bool& isClaimed) override {
    ShowSprite(_image, isClaimed ? "sp_dino_star_on" : "sp_dino_star_off");
  }

  Ref<engine::Image> _image;
};

REGISTER_PART(AchievementItemSlot);
REGISTER_PART(AchievementStar);
REGISTER_PART(AchievementItem);

namespace {

// The numbers fill the text's placeholders in the order of ParamValues, so the translated texts
// depend on that order.
std::string DescriptionOf(const AchievementMainConfigCell& rank) {
  std::vector<std::string> numbers;
  for (const int32_t number : rank.ParamValues()) {
    numbers.push_back(AmountFormat::Whole(number));
  }
  return Utils::I18N(rank.Description, numbers);
}

}  // namespace

void AchievementItem::Describe(WindowDescription<Self>& cell) {
  Pane card = cell.Size(0, 128).CardRow(BIND(_card));
  card.Image(BIND(_icon)).Size(72, 72);
  Pane goal = card.Column().Spacing(2);
  Pane name = goal.Row();
  name.Text(BIND(_title)).Bold();
  name.Repeat<AchievementStar>(BIND(_stars)).Sideways().Spacing(0).Size(120, 24);
  goal.Text(BIND(_description)).Small();
  goal.Bar(BIND(_progressBar)).Caption(BIND(_progressText));
  card.Repeat<AchievementItemSlot>(BIND(_rewards)).Sideways().Spacing(4).Size(156, 76);
  card.Button(BIND(_claimButton), "id_uppercase_claim", &Self::OnClaimClicked)
      .Green()
      .With<AnyRowButton>()
      .Size(130, 0);
}

// Counts from claimed ranks, not from the rank wanted: 0 gives the row of rank 1, and 5 gives null
// in a group of five.
const AchievementMainConfigCell* AchievementItem::RowAfter(int32_t claimedRanks) const {
  return ModuleRefer::AchievementModule().GetAchievementMainConfig(Progress().i_group_id, claimedRanks);
}

void AchievementItem::OnFeed(const AchievementItemData&) {
  _claimButton->Get<AnyRowButton>()->Serve(Progress().i_group_id);
  // Has to come before _restingPlace is read below. A card fed again in mid-slide would otherwise
  // take its shifted position for its place of rest.
  StopSliding();
  if (!std::exchange(Item().UseAnimaiton, false)) {  // only once, however often it scrolls into view
    Refresh();
    return;
  }
  _restingPlace = _card->LocalPosition();
  _moveAssistant.emplace(_card.Get());
  _moveAssistant->SetData(747, -738, UIMoveAssistant::Mode::horizontal);
  _moveAssistant->OnEnterStartAction = Weakly(this, &Self::OnSlidOut);
  // No Refresh here: the old contents stay on the card until OnSlidOut replaces them.
  _moveAssistant->Exit(0);
}

void AchievementItem::Release() {
  ListCell::Release();
  ReleaseSprite(_icon);
  StopSliding();
}

// The resting place means something only once a slide has been set up, hence the test for the
// mover before the card is put back.
void AchievementItem::StopSliding() {
  if (_moveAssistant && _card) {
    _card->SetLocalPosition(_restingPlace);
  }
  _moveAssistant.reset();
}

void AchievementItem::OnSlidOut() {
  // A group with a further rank stays and shows it. A finished one leaves through the callback,
  // unless the list has cleared that, in which case it is refreshed in place.
  if (RowAfter(Progress().rank) || !Item().RemoveCallBack) {
    Refresh();
  } else {
    // Removing the row ends the slide that is calling.
    Listen().After(0, [remove = Item().RemoveCallBack, group = Progress().i_group_id] { remove(group); });
  }
}

void AchievementItem::Refresh() {
  const auto* next = RowAfter(Progress().rank);
  // A finished group falls back to its last row: with 2 ranks claimed the card shows rank 3, with
  // all 5 claimed it shows rank 5 as maxed. If the table has neither row, the card is hidden.
  const auto* rank = next ? next : RowAfter(Progress().rank - 1);
  SetVisible(_card, rank != nullptr);
  if (rank == nullptr) {
    return;
  }
  const AchievementGroupConfigCell* group = rank->Group2Cell();
  _title->SetText(group ? Utils::I18N(group->Name) : "");
  ShowSprite(_icon, group ? group->Image : "");
  _description->SetText(DescriptionOf(*rank));
  ShowProgress(*rank, next == nullptr);
  _stars->Clear();
  for (int32_t star = 0; star < Ranks; ++star) {
    // With 2 ranks claimed, stars 0 and 1 are lit and 2 to 4 stay dark.
    _stars->Add<AchievementStar>().Feed(star < Progress().rank);
  }
  _rewards->SetItems(rank->Reward);
}

void AchievementItem::ShowProgress(const AchievementMainConfigCell& rank, bool isMaxed) {
  const AchievementModule& achievements = ModuleRefer::AchievementModule();
  BrimGUIUtils::ButtonEnable(*_claimButton, achievements.CheckValidAchievementData(Progress()));
  // A finished group has no next rank, for which OrderCAchievementData gives 0, so the full bar
  // has to be set here.
  _progressBar->SetValue(isMaxed ? 1 : achievements.OrderCAchievementData(Progress()));
  // The goal is rounded up when shortened, so that it doesn't look lower than it is.
  _progressText->SetText(isMaxed ? UIUtils::Colorful(Utils::I18N("id_maxed"), ColorConstant::TEXT_RED)
                                 : AmountFormat::Short(Progress().complete_num) + "/" +
                                       AmountFormat::Short(rank.MaxCount(), RoundOffType::ROUND_UP));
}

void AchievementItem::OnClaimClicked() {
  // While a row slides out it still shows the rank that has just been claimed.
  if (ModuleRefer::AchievementModule().CheckValidAchievementData(Progress())) {
    // The row isn't null here, because CheckValidAchievementData has just looked up the same one
    // and fails without it.
    ModuleRefer::AchievementModule().SendGainReward(Progress().i_group_id, _claimButton,
                                                    *RowAfter(Progress().rank));
  }
}
